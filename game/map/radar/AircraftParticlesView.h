#pragma once

#include "engine/ui/Particles.h"
#include "game/map/radar/ShownFlights.h"
#include "game/map/state/MapEvents.h"

// The aircraft of one haul while the radar runs. Those that share a cell of space show as one, unless they are
// selected. The flat map and the globe say where, how large and how often.
class AircraftParticlesView : public Component {
 public:
  using Particles = std::vector<Engine::Particle>;

  // The first of each cell, of the first `limit` cells.
  static Particles ClusterizeParticles(const Particles& particles, float cell, std::size_t limit);
  void RefreshPlaneParticles();

  FIELDS_DECLARED(AircraftParticlesView)

 protected:
  static constexpr int TargetFrameRate = 30;

  void OnEnabled() override;  // overriding ones call this first
  void OnDisabled() override;

  virtual Observable<std::int64_t> GetUpdateIntervalFrame() const = 0;
  virtual float GetStartSize() const = 0;
  virtual void Place(const FlightHandler& flight, Engine::Particle& particle) const = 0;  // and turn
  virtual float RoundPosition() const = 0;
  virtual std::size_t LimitAircraft() const = 0;

  // Announces the aircraft of this haul that a tap has hit, also when there are none.
  void SelectWhere(const std::function<bool(const FlightHandler&)>& isHit) const;

  Ref<FlightRadarSelectorScriptable> _selector;

 private:
  void Clear();

  Ref<Engine::ParticleSet> _particleSystem;
  Ref<Engine::ParticleSet> _selectedSystem;
  FlightConstants::FlightHaul::FlightHaulType _haul{};
  Ref<FlightRadarFlightsDataScriptable> _flightsData;
  Ref<MapEvents> _mapEvents;

  FlightHandlers _flights;
};
