/*
 * Keeps the player's airline up to date in memory between full replies from the server.
 * RefreshAirlineInfo has to bring a profile first; until then most changes are dropped, because
 * they write into that profile. Later events for hubs, routes and aircraft adjust its lists and
 * counts in place. Changes to the fleet also send the new aircraft number out as a push tag.
 * IsGuest stands apart and works on the stored login.
 */
#include "game/world/AirlineInfo.h"

#include <algorithm>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/world/Doors.h"
#include "game/world/GuestLogin.h"
#include "game/world/UserInfoContainer.h"
#include "game/world/records/HubTrade.h"

const AirlineInfo::Profile& AirlineInfo::Known() const {
  // Static, so that the returned reference outlives the call. Callers can read fields without
  // asking IsKnown, but should not keep the reference across a refresh, which replaces the resume.
  static const Profile none;
  return IsKnown() ? *_airlineResume->profile : none;
}

void AirlineInfo::RefreshAirlineInfo(const Airline& airline) {
  // Ignores a reply without a profile and one for a different airline. While Id() is 0, the first
  // profile to come is accepted.
  if (!airline.profile || (Id() != 0 && Id() != airline.profile->id)) return;
  const auto resume = Make<Airline>();
  resume->profile = airline.profile;
  resume->inGameDateTime = airline.inGameDateTime;
  resume->irlDateTime = airline.irlDateTime;
  // Set before the others are told, so that whoever reads back during the notification finds the
  // new airline. TellAircraftNumber needs it too.
  _airlineResume = resume;

  const auto reply = Make<Airline>(airline);
  Single<UserInfoContainer>().UpdateAirline(reply);
  _airlineInfoProperty.SetValue(reply);
  TellAircraftNumber();
}

void AirlineInfo::RefreshAirlineStats(const APIJSON::EVENT::AirlineStats& stats) {
  if (!IsKnown()) return;
  // The two parts come independently; one that is absent leaves the earlier figures in place.
  if (stats.cargoStats) _airlineResume->profile->cargoStats = *stats.cargoStats;
  if (stats.passengerStats) _airlineResume->profile->passengerStats = *stats.passengerStats;
}

void AirlineInfo::SetHasCargo(bool hasCargo) {
  // Unlike the other setters here, this one logs when there is no airline to change.
  if (!IsKnown()) return Logs::Error.Error().Write("Cannot set hasCargo");
  _airlineResume->profile->hasCargo = hasCargo;
}

void AirlineInfo::SetProfilePicture(int avatar) {
  if (IsKnown()) _airlineResume->profile->picture = "avatar" + WriteNumber(avatar);
}

// ---------------------------------------------------------------- Hubs and routes

void AirlineInfo::UpdateHubCount(int count) {
  if (IsKnown()) _airlineResume->profile->network.hub.count = count;
}

// The hub itself is not kept, only counted.
void AirlineInfo::AddHub(const APIJSON::DUV_HUBS::Hub&) { UpdateHubCount(HubCount() + 1); }

void AirlineInfo::RemoveHub(const APIJSON::HUBS::HubSell& hubSold, int) {
  UpdateHubCount(HubCount() - 1);
  // The reply carries the airline's new total, so it replaces the old one instead of being
  // subtracted. Without it the total stays.
  if (hubSold.lineDistance) _routeKm = hubSold.lineDistance->airlineTotal;
  std::vector<int> closed;
  for (const auto& line : hubSold.lineClosed) closed.push_back(line.id);
  // Lines that closed with the hub go in one pass, which also corrects the line count.
  RemoveLines(closed);
}

void AirlineInfo::AddRoute(const APIJSON::DUV_LINE::Route& route, const APIJSON::LINE::LineOpenResult& lineOpen) {
  // Comes before the check, so the distance is taken over even while no airline is known.
  if (lineOpen.lineDistance) _routeKm = lineOpen.lineDistance->airlineTotal;
  if (!IsKnown()) return;
  Profile& profile = *_airlineResume->profile;
  profile.lines.emplace_back(route);
  // Taken from the list instead of being raised by one, so the two agree afterwards.
  profile.network.line.count = static_cast<int>(profile.lines.size());
}

void AirlineInfo::RemoveRoute(const APIJSON::LINE::LineClose& lineClose, int id) {
  if (lineClose.lineDistance) _routeKm = lineClose.lineDistance->airlineTotal;
  RemoveLines({id});
}

void AirlineInfo::RemoveLines(const std::vector<int>& ids) {
  // With nothing to remove, the count is left exactly as the server gave it. IDs that match no
  // line are simply passed over.
  if (!IsKnown() || ids.empty()) return;
  Profile& profile = *_airlineResume->profile;
  std::erase_if(profile.lines,
                [&](const auto& line) { return std::find(ids.begin(), ids.end(), line.id) != ids.end(); });
  profile.network.line.count = static_cast<int>(profile.lines.size());
}

// ---------------------------------------------------------------- Fleet

void AirlineInfo::AddAircraftToFleet(const AircraftProfile& aircraft) {
  if (!IsKnown()) return;
  auto& fleet = _airlineResume->profile->fleet;
  // The total over all models, raised whether or not the model is already owned.
  fleet.count += aircraft.aircraft.count;
  const auto same = std::find_if(fleet.profile.begin(), fleet.profile.end(),
                                 [&](const auto& owned) { return owned.filePath == aircraft.filePath; });
  if (same != fleet.profile.end()) {
    // Models are merged by filePath: 2 more of one with 3 make a single entry of 5.
    same->aircraft.count += aircraft.aircraft.count;
  } else {
    fleet.profile.push_back(aircraft);
  }
  TellAircraftNumber();
}

void AirlineInfo::RemoveAircraftFromFleet(const std::string& model) {
  if (!IsKnown()) return;
  auto& fleet = _airlineResume->profile->fleet;
  const auto isOfModel = [&](const AircraftProfile& owned) { return owned.aircraft.model == model; };
  const auto found = std::find_if(fleet.profile.begin(), fleet.profile.end(), isOfModel);
  if (found != fleet.profile.end()) {
    --fleet.count;
    // Takes away one aircraft per call and drops the entry when its last one goes. The iterator is
    // invalid after the erasure and must not be used again.
    if (--found->aircraft.count == 0) std::erase_if(fleet.profile, isOfModel);
  }
  TellAircraftNumber();
}

// Reads through Known, so it can also be called without an airline. Call it after the count has
// changed, since it sends what is stored at that moment.
void AirlineInfo::TellAircraftNumber() const { Doors::SendPushTag("AircraftNumber", WriteNumber(Known().fleet.count)); }

// ---------------------------------------------------------------- Guests

std::pair<std::string, bool> AirlineInfo::IsGuest() {
  const std::string login = DatabaseHandler::GetCurrentLogin();
  Logs::Web.Write("User email: " + login);
  const bool isGuestLogin = IsGuestLogin(login);
  // More than a question: a login that isn't a guest's also clears the push tag and the stored
  // key. This must come before the return, which asks for that key.
  if (!isGuestLogin) {
    Doors::DeletePushTag("Guest");
    SettingsPlayerPrefs::DeleteGuestKey();
  }
  // A leftover key marks a guest even if the login does not.
  return {login, isGuestLogin || SettingsPlayerPrefs::HasGuestKey()};
}
