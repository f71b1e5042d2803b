/*
 * Works out where one aircraft is on its round trip. The constructor turns the plan, the model's
 * speed and the distance into a timeline; ManualUpdate then turns a time into the share of the
 * current leg that is flown, and that into two coordinates, from which angle and colour follow.
 * What the constructor needs of the world comes in through the catalogue, so it doesn't touch
 * DUVContainer itself. ReportIfLiveryIsMissing does, and so is a separate call for the main
 * thread.
 */
#include "game/map/radar/FlightHandler.h"

#include "game/foundation/Doors.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/foundation/text/FlightConstants.h"
#include "game/world/DUVContainer.h"

// Reads the live world, so it belongs on the main thread, before the copy goes to a worker. Of two
// entries with the same key the first is kept.
RadarCatalogue RadarCatalogue::OfTheWorld() {
  const DUVContainer& world = Single<DUVContainer>();
  RadarCatalogue catalogue;
  for (const auto& model : world.Models().Value()) catalogue.speeds.emplace(model->n, model->sp);
  for (const auto& skin : world.Skins().Value()) {
    catalogue.liveries.emplace(skin->id, skin->picturePath.GetDefaultResolution());
  }
  return catalogue;
}

FlightHandler::FlightHandler(APIJSON::FLIGHT::Aircraft aircraft, Ptr<AirportOnMap> departure, Ptr<AirportOnMap> arrival,
                             const RadarCatalogue& catalogue)
    : _aircraft(std::move(aircraft)),
      _route{std::move(departure), std::move(arrival)},
      _isOutbound(_aircraft.flight->direction == FlightConstants::OutboundDirection) {
  const APIJSON::FLIGHT::Flight& plan = *_aircraft.flight;
  // None when the text can't be read as a date. The take-off shown then falls back to the Unix
  // epoch plus boarding, and no timeline is made.
  const std::optional<DateTime> start = DateTime::Parse(plan.takeOffTime);
  const auto livery = catalogue.liveries.find(_aircraft.skinId);
  _hasLivery = livery != catalogue.liveries.end();
  _flight = {
      .timeTravel = static_cast<float>(plan.duration),
      .model = _aircraft.model,
      .immat = _aircraft.name,
      .aircraftId = std::to_string(_aircraft.id),
      .skin = _hasLivery ? livery->second : "",
      .takeOffTime = start.value_or(DateTime::FromUnixSeconds(0)).AddSeconds(FlightConstants::BoardingDurationSec)};

  const auto speed = catalogue.speeds.find(_aircraft.model);
  // A speed of zero is turned away here, before the division below.
  if (start && speed != catalogue.speeds.end() && speed->second > 0) {
    const auto kilometres = static_cast<int>(
        WorldCoordinateExtensions::ComputeDistanceInKmTo(FlightDeparture().coord, FlightArrival().coord));
    // For example, 1800 km at 900 km/h take 1800 * 3600 / 900 = 7200 seconds. The plan's end
    // counts from the start of boarding, not from the take-off.
    const float oneWay = static_cast<float>(kilometres) * 3600 / static_cast<float>(speed->second);
    _timeline = {oneWay, GetTakeOffTimeOfInboundFlight(_flight.takeOffTime, oneWay), start->AddSeconds(plan.duration)};
  }
  // Needed here even without a timeline, for ManualUpdate then returns before it sets any
  // coordinates.
  RefreshCoordinates();
}

// The aircraft lands, empties, refuels and boards again before it flies back.
DateTime FlightHandler::GetTakeOffTimeOfInboundFlight(const DateTime& outboundTakeOff, float oneWaySeconds) {
  using namespace FlightConstants;
  return outboundTakeOff.AddSeconds(oneWaySeconds + DisembarkingDurationSec + FuelDurationSec + BoardingDurationSec);
}

void FlightHandler::ManualUpdate() { ManualUpdate(Single<GameTime>().Time()); }

void FlightHandler::ManualUpdate(const DateTime& now) {
  if (!_timeline) return;
  // The turn happens once and is not undone by an earlier time. It must come before the
  // percentage, which is measured from the take-off of the current leg.
  const bool turns = _isOutbound && now >= _timeline->inboundTakeOff;
  if (turns) _isOutbound = false;
  const float percent = ComputeFlightPercent(now);
  // The turn counts on its own, because the percentage may stay the same while the two ends swap:
  // a first update right at the inbound take-off goes from 0 to 0, yet the aircraft now stands at
  // the other airport.
  if (std::exchange(_percent, percent) != percent || turns) RefreshCoordinates();
}

// Before the take-off it is 0, and after landing it stays 1 until the turn. On a leg of 7200
// seconds, 1800 flown give 0.25. A leg of zero seconds gives 1 without a division, as 0 is not
// below 0.
float FlightHandler::ComputeFlightPercent(const DateTime& now) const {
  if (now >= _timeline->endOfPlanning) return 1;
  const double flown = (now - (_isOutbound ? _flight.takeOffTime : _timeline->inboundTakeOff)).TotalSeconds();
  if (flown < 0) return 0;
  return flown < _timeline->oneWaySeconds ? static_cast<float>(flown / _timeline->oneWaySeconds) : 1;
}

void FlightHandler::RefreshCoordinates() {
  using WorldCoordinateExtensions::Interpolate;
  _actualCoord = Interpolate(CurrentWayDeparture().coord, CurrentWayArrival().coord, _percent);
  // At the end of a leg this asks for 1.05, a point past the arrival.
  _nextCoord = Interpolate(CurrentWayDeparture().coord, CurrentWayArrival().coord, NextFlightPercent());
}

// With x before y, atan2 gives 0 for straight up and 90 for a way to the right. The remainder
// folds x into half a map's width either way: on a map 1000 wide, going from 990 to 10 is -980,
// which becomes 20, so the aircraft still points right.
float FlightHandler::ParticleAngle() const {
  const Vector2 way = _nextCoord.GetTextureCoordinates() - _actualCoord.GetTextureCoordinates();
  // The next place may lie beyond the date line.
  return std::atan2(std::remainder(way.x, float{PlanisphereProperties::WIDTH_PX}), way.y) * Engine::RadiansToDegrees;
}

Color FlightHandler::ParticleColor() const {
  if (_isSelected) return SelectedFlightColor;
  // Both ends are excluded, so an aircraft that waits at an airport has the inactive colour.
  return _percent > 0 && _percent < 1 ? ActiveFlightColor : InactiveFlightColor;
}

void FlightHandler::ReportIfLiveryIsMissing() const {
  if (_hasLivery) return;
  DUVContainer& world = Single<DUVContainer>();
  // With no skins at all, a missing one says nothing about this aircraft.
  if (world.Skins().Value().empty()) return;
  std::vector<std::string> operations, ids;
  // Takes the log and leaves it empty, so the next report holds only what happened since.
  for (const auto& [time, text] : std::exchange(world.CrashliticsDebugSkinsLog, {})) {
    operations.push_back(Format("[{0} : {1}]", time.ToString("yyyy-MM-dd HH:mm:ss"), text));
  }
  for (const auto& skin : world.Skins().Value()) ids.push_back(WriteNumber(skin->id));
  Doors::ReportException(SkinCustomException(
      Format("Could not find skin with id: {0} for aircraft: {1} with name: {2} from company: {3}\n Users skin "
             "operations : [{4}]\n Current Skins ID: {5}",
             _aircraft.skinId, _flight.aircraftId, _flight.immat, Single<API_CV_Info>()._id_player,
             Join(operations, ", "), Join(ids, " ,"))));
}
