/*
 * Draws the flights of one haul into two particle sets, one for the selected and one for the rest.
 * A new list, a tick, a change of the map's state, of visibility or of the selection leads to one
 * refresh at the end of the frame. That refresh moves each flight to the game's time, asks the
 * subclass to place it, and thins out the unselected ones by cell. SelectWhere goes the other way,
 * from a tap to the shared selector.
 */
#include "game/map/radar/AircraftParticlesView.h"

#include <unordered_set>

#include "game/foundation/text/Clocks.h"
#include "game/map/radar/FlightRadarMapOptions.h"

namespace FlightConstants::FlightHaul {
ENUM_NAMES(FlightHaulType, Short, Medium, Long)
}

FIELDS_DEFINED(AircraftParticlesView, Component, _particleSystem, _selectedSystem, _haul, _selector, _flightsData,
               _mapEvents)

namespace {

// 21 bits an axis: a million cells to each side. Halves go to the even cell.
std::uint64_t ToRoundPosition(const Vector3& position, float cell) {
  std::uint64_t key = 0;
  for (const float along : {position.x, position.y, position.z}) {
    // The mask cuts a negative cell to its low 21 bits; its upper ones would otherwise overwrite
    // the axes already in the key. With cells of 0.5, x = 1.2 gives cell 2 and y = -0.6 gives cell
    // -1, kept as 0x1FFFFF. Three axes fill 63 of the 64 bits.
    key = key << 21 | (static_cast<std::uint64_t>(std::llrint(along / cell)) & 0x1FFFFF);
  }
  return key;
}

}  // namespace

void AircraftParticlesView::OnEnabled() {
  const auto nothing = Map([] { return Unit(); });
  const auto lists =
      _flightsData->GetFlightHandlersData(_haul) | Do([this](const FlightHandlers& flights) { _flights = flights; });
  // At the end of the frame: by then those of a new list or selection are marked.
  Merge(lists | nothing, GetUpdateIntervalFrame() | nothing, _mapEvents->State() | nothing,
        FlightRadarMapOptions::Instance().AircraftVisibilityProperty() | nothing,
        _selector->OnFlightsSelected() | nothing) |
      LastOfFrame() | Subscribe(EnabledLifetime(), [this] { RefreshPlaneParticles(); });
}

// Without flights a refresh only clears, so once enabled again the view stays empty until a list
// arrives.
void AircraftParticlesView::OnDisabled() {
  _flights.clear();
  Clear();
}

void AircraftParticlesView::Clear() {
  if (_particleSystem) _particleSystem->Clear();
  if (_selectedSystem) _selectedSystem->Clear();
}

void AircraftParticlesView::RefreshPlaneParticles() {
  const bool isWanted = FlightRadarMapOptions::Instance().AircraftVisibilityProperty().Value();
  // Clears rather than just returning, or the last particles would stay on the map.
  if (_flights.empty() || !isWanted || _mapEvents->State().Value() != MapState::Resumed) return Clear();

  const DateTime now = Single<GameTime>().Time();
  const float size = GetStartSize();
  Particles unselected, selected;
  unselected.reserve(_flights.size());
  for (const Ptr<FlightHandler>& flight : _flights) {
    // Comes before Place and ParticleColor, which read the progress that it sets. All flights get
    // the same time, read once above.
    flight->ManualUpdate(now);
    Engine::Particle& particle = (flight->IsSelected() ? selected : unselected).emplace_back();
    Place(*flight, particle);
    particle.color = flight->ParticleColor();
    particle.size = size;
  }
  const auto show = [](Engine::ParticleSet& set, const Particles& particles) {
    set.SetMaximum(static_cast<int>(particles.size()));
    set.SetParticles(particles);
  };
  // Only the unselected are thinned, so a selected aircraft shows even in a crowded cell or past
  // the limit.
  show(*_particleSystem, ClusterizeParticles(unselected, RoundPosition(), LimitAircraft()));
  show(*_selectedSystem, selected);
}

// The order of the input decides who stays. With cells of 1, a limit of 2 and particles at x =
// 0.2, 0.4 and 1.1, the first takes cell 0, the second finds it taken and the third takes cell 1.
// A limit of 0 keeps none.
auto AircraftParticlesView::ClusterizeParticles(const Particles& particles, float cell, std::size_t limit)
    -> Particles {
  std::unordered_set<std::uint64_t> taken(particles.size());
  Particles kept;
  for (const Engine::Particle& particle : particles) {
    if (kept.size() == limit) break;
    if (taken.insert(ToRoundPosition(particle.place, cell)).second) kept.push_back(particle);
  }
  return kept;
}

void AircraftParticlesView::SelectWhere(const std::function<bool(const FlightHandler&)>& isHit) const {
  if (!FlightRadarMapOptions::Instance().AircraftVisibilityProperty().Value()) return;
  // A copy to cut down, since _flights must stay whole for the next refresh.
  FlightHandlers hit = _flights;
  std::erase_if(hit, [&](const Ptr<FlightHandler>& flight) { return !isHit(*flight); });
  _selector->AddToSelector(hit);
}
