/*
 * Plays the part of an advert provider inside the game, with layouts for adverts and timers for
 * loading. LoadAd starts a timer, FinishLoad decides by the current supply whether the unit
 * becomes ready, and ShowAd uses up that readiness and puts the layout on screen. ReportReward and
 * CloseAdvert then speak for the unit shown last. Everything is reported through OnAdEvent, as
 * AdsManager expects it.
 */
#include "game/services/providers/HouseAdverts.h"

#include "engine/assets/Layout.h"
#include "game/foundation/utils/PlayerPref.h"
#include "game/services/providers/Providers.h"

using Rurodoru::AdErrorCode;
using Rurodoru::AdErrorInfo;
using Rurodoru::AdEvent;

ASSET(HouseAdvertsSettings)

namespace {

const PlayerPrefBool HouseConsent("HouseAdvertsConsent", false);

}  // namespace

Rurodoru::AdsMediation& Rurodoru::Mediation() { return ProviderOr<AdsMediation, HouseAdverts>(); }

// ---------------------------------------------------------------- Start and consent

void HouseAdverts::Initialize(const std::string&) {
  // The wait of one frame lets Initialize return before OnInitialized is told.
  _starting.Set(Timer(Frames(1)) | Subscribe([this] {
                  _isInitialized = true;
                  OnInitialized.Next(Configuration());
                }));
}

Rurodoru::MediationConfiguration HouseAdverts::Configuration() const {
  if (!_isInitialized) return {};
  return {HouseAdvertsSettings::Instance().region};
}

void HouseAdverts::SetHasUserConsent(bool hasConsent) { HouseConsent.SetValue(hasConsent); }
bool HouseAdverts::HasUserConsent() const { return HouseConsent.Value(); }

void HouseAdverts::ShowCmpForExistingUser(ActionOf<std::optional<Rurodoru::CmpError>> onCompleted) {
  // Answers before it returns, and with an error each time.
  onCompleted(Rurodoru::CmpError{.code = "FormUnavailable", .message = "The house has no consent form."});
}

// ---------------------------------------------------------------- Loading

void HouseAdverts::LoadAd(AdFormat format, const std::string& adUnitId) {
  // Copied into a key of its own, because the timer fires after the caller's string may be gone.
  const UnitKey unit{format, adUnitId};
  _units[unit].loading.Set(Timer(Seconds(HouseAdvertsSettings::Instance().loadTime)) |
                           Subscribe([this, unit] { FinishLoad(unit); }));
}

void HouseAdverts::FinishLoad(const UnitKey& unit) {
  // Neither success nor failure is told, so the caller's own timeout has to end the wait.
  if (_supply.Value() == Supply::Hang) return;
  // Supply::Broken counts as loaded here and fails only in ShowAd, which makes the two kinds of
  // failure separately reachable.
  _units[unit].isReady = _supply.Value() != Supply::NoFill;
  if (_units[unit].isReady) return Tell(AdEvent::Loaded, unit);
  Tell(AdEvent::LoadFailed, unit, AdErrorInfo{AdErrorCode::NoFill, "No advert is to be had."});
}

bool HouseAdverts::IsAdReady(AdFormat format, const std::string& adUnitId) const {
  // Looked up with find, so that asking about a unit doesn't add it to the list of DescribeUnits.
  const auto found = _units.find({format, adUnitId});
  return found != _units.end() && found->second.isReady;
}

void HouseAdverts::SetSupply(Supply supply) {
  // Adverts loaded under the old supply are withdrawn. A load still under way is judged by the new
  // supply, as FinishLoad reads it at the end.
  for (auto& [unit, state] : _units) state.isReady = false;
  _supply.SetValue(supply);
}

// ---------------------------------------------------------------- Showing

void HouseAdverts::ShowAd(AdFormat format, const std::string& adUnitId) {
  const UnitKey unit{format, adUnitId};
  // One load serves one showing. The flag is taken back even if the supply turns out to be broken,
  // so another try needs another load.
  if (!std::exchange(_units[unit].isReady, false)) {
    return Tell(AdEvent::DisplayFailed, unit, AdErrorInfo{AdErrorCode::AdNotReady, "It isn't loaded."});
  }
  if (_supply.Value() == Supply::Broken) {
    return Tell(AdEvent::DisplayFailed, unit, AdErrorInfo{AdErrorCode::AdDisplayFailed, "It can't be played."});
  }
  // That one of the same unit is hidden would be taken for the end of this one.
  if (_advert && _shownUnit == unit) std::exchange(_advert, nullptr)->Destroy();
  // An advert of another unit is closed with its Hidden event. This must come before _shownUnit
  // changes, or the event would name the new unit.
  CloseAdvert();
  _shownUnit = unit;
  _advert = Engine::ShowLayout(HouseAdvertsSettings::Instance().advertLayout);
  Tell(AdEvent::Displayed, unit);
}

void HouseAdverts::ReportReward() {
  AdEvent event = EventOf(AdEvent::ReceivedReward, _shownUnit);
  event.reward = Rurodoru::AdReward{"reward", 1};
  OnAdEvent.Next(event);
}

void HouseAdverts::CloseAdvert() {
  if (!_advert) return;
  // The pointer is emptied before the layout goes and listeners are told, so a second call from
  // there finds nothing to close. _shownUnit stays, so a reward reported afterwards still names
  // the right unit.
  std::exchange(_advert, nullptr)->Destroy();
  Tell(AdEvent::Hidden, _shownUnit);
}

AdEvent HouseAdverts::EventOf(AdEvent::Kind kind, const UnitKey& unit) const {
  // The words stand in the order of AdEvent::Kind, which indexes them below.
  constexpr const char* Happenings[] = {"loaded",  "load failed", "display failed", "displayed",
                                        "clicked", "rewarded",    "hidden"};
  if (_isVerbose) LogInformation(Format("House advert {0}: {1}", unit.second, Happenings[kind]));
  return {kind, unit.first, {unit.second, HouseAdvertsSettings::Instance().networkName}};
}

void HouseAdverts::Tell(AdEvent::Kind kind, const UnitKey& unit, std::optional<AdErrorInfo> error) const {
  AdEvent event = EventOf(kind, unit);
  event.error = std::move(error);
  OnAdEvent.Next(event);
}

// ---------------------------------------------------------------- For developers

void HouseAdverts::ShowMediationDebugger() {
  if (!_debugger) _debugger = Engine::ShowLayout(HouseAdvertsSettings::Instance().debuggerLayout);
}

std::string HouseAdverts::DescribeUnits() const {
  std::vector<std::string> lines;
  for (const auto& [unit, state] : _units) {
    // Ready wins over loading: a unit that is loaded again while it is still ready shows as
    // "ready".
    const char* const condition = state.isReady ? "ready" : state.loading.Occupied() ? "loading" : "not loaded";
    lines.push_back(Format("{0} ({1}): {2}", unit.second,
                           unit.first == AdFormat::Rewarded ? "rewarded" : "interstitial", condition));
  }
  return lines.empty() ? "No unit has been asked for yet." : Join(lines, "\n");
}
