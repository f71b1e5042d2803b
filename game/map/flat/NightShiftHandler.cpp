/*
 * Keeps a running date for the night and turns it into the place where the sun stands overhead.
 * SetUp takes the date when the radar map first starts, and OnLateUpdate then advances it by real
 * seconds times the user's multiplier. Other code only raises a flag through ForceUpdate; the
 * shade itself is set in OnLateUpdate alone.
 */
#include "game/map/flat/NightShiftHandler.h"

#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Clocks.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/world/records/Account.h"

COMPONENT(NightShiftHandler)

namespace {

constexpr double NightRefreshSeconds = 10;
constexpr float NoonOfUnshiftedNight = -175;  // degrees east

double NightClock() { return Game::Current().Clock().UnscaledTime(); }
const auto& NightsUser() { return APIJSON::USER::AuthenticatedUser::Instance(); }

}  // namespace

NightShiftHandler::Season NightShiftHandler::GetSeason(const DateTime& date) {
  // Month and day as one number that sorts by date: 20 March is 320 and still winter, 21 March is
  // 321 and spring. Winter spans the turn of the year, hence its two conditions.
  const int day = date.Month() * 100 + date.Day();
  if (day < 321 || day >= 1222) return Season::Winter;
  return day < 621 ? Season::Spring : day < 923 ? Season::Summer : Season::Autumn;
}

void NightShiftHandler::ForceUpdate() {
  if (NightShiftHandler* handler = Instance()) handler->_instantLateUpdate = true;
}

float NightShiftHandler::Division() const { return static_cast<float>(_date.TimeOfDay().TotalDays()); }

void NightShiftHandler::OnCreated() {
  SceneSingle<NightShiftHandler>::Register(this, Wins::Latest);
  _flightRadarMapEvents->State() | Subscribe(Lifetime(), [this](MapState state) {
    if (state == MapState::Inactive) Object()->SetActive(false);
    if (state != MapState::Starting) return;
    Object()->SetActive(true);
    _hasBeenInitialized ? ForceUpdate() : SetUp();
  });
  FlightRadarMapOptions::Instance().NightVisibility() | Where([](bool visible) { return visible; }) |
      Subscribe(Lifetime(), [] { ForceUpdate(); });
  // The next start of the radar map then reads the date afresh, and until then the night stands
  // still.
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { _hasBeenInitialized = false; });
}

void NightShiftHandler::SetUp() {
  const DateTime date = Single<GameTime>().Time();
  // Taken from the unshifted date, and kept until the next SetUp.
  _season = GetSeason(date);
  _date = date.AddHours(24 - 1);  // an hour behind: only the time of day counts from here on
  _startTime = NightClock() - NightRefreshSeconds;
  _hasBeenInitialized = _instantLateUpdate = true;
}

void NightShiftHandler::OnLateUpdate() {
  const double elapsed = NightClock() - _startTime;
  // Without a user there is no multiplier. The flag stays raised in that case, so a forced update
  // is put off and not lost.
  if (!_hasBeenInitialized || !(elapsed > NightRefreshSeconds || _instantLateUpdate) || !NightsUser()) return;
  _instantLateUpdate = false;
  // After 10.7 seconds the date moves on by 10 and the remaining 0.7 stays in the next elapsed
  // time, so no time is lost to rounding.
  const double seconds = std::floor(elapsed);  // the rest counts next time
  _startTime += seconds;
  _date = _date.AddSeconds(NightsUser()->multiplier * seconds);
  // The latitudes have to stand in the order of Season, one for each, or at() throws. The sun
  // moves west by 15 degrees an hour: at 12:00 the result is -355, which is 5 degrees east.
  _nightTexture->SetSun({_sunLatitudes.at(static_cast<std::size_t>(_season)), NoonOfUnshiftedNight - 360 * Division()});
}
