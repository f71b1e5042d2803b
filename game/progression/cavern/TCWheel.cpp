/*
 * Runs the wheel page, from the rules to the reward. Display asks for the rules, and OnRules sets
 * up the wheel and the countdown. Play sends the request, the answer is saved, and the wheel turns
 * to the section the server chose; EndRotation then goes to the retry dialog, the replay result or
 * the reward. The state _isPlaying covers that whole path, and _savedResult carries the answer
 * along it. Clean stops whatever still runs and raises _visit, which disarms the dialogs of the
 * visit that ended.
 */
#include "game/progression/cavern/TCWheel.h"

#include "engine/scene/Rest.h"
#include "engine/ui/Display.h"
#include "engine/ui/Motion.h"
#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/MiniGameCalls.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/AnimationCurves.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/NotificationHandler.h"
#include "game/progression/cavern/WheelVibrations.h"
#include "game/services/AudioManager.h"
#include "game/services/OneSignalHelper.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/rating/RatingPopupManager.h"
#include "game/ui/rewards/CurrencyParticles.h"
#include "game/ui/shared/ReferencesHolderManager.h"

using Vudide::LocalizedString;
using namespace APIJSON::WHEELTCGAME;

COMPONENT(TCWheel)
COMPONENT(TCWheelPopupsRef)

namespace {

constexpr int CircleDegrees = 360;
constexpr int ParticleRatioTC = 50;  // one flying symbol stands for so many cards

std::string WriteCards(double amount) { return Wording::Amount(amount, ":tc:"); }

// The dialog models sit on the object of the shared references holder, which must therefore exist
// before a dialog is opened.
TCWheelPopupsRef& PopupsRef() { return ReferencesHolderManager::Instance()->Object()->Require<TCWheelPopupsRef>(); }

// A day after each spin the wheel can be turned again.
class TCWheelLocalNotificationScheduler : public Component {
  Ref<DirozirizoroRizavuva::NotificationChannelData> _channel;
  FIELDS(TCWheelLocalNotificationScheduler, Component, _channel)

  void OnCreated() override {
    // Follows the server's answer, not the end of the animation, so the reminder is set even if
    // the player leaves while the wheel turns. A replay publishes too and schedules it anew.
    Object()->Require<TCWheel>().OnWheelTurned() | Subscribe(Lifetime(), [this] { ScheduleLocalNotification(); });
  }
  void ScheduleLocalNotification() const {
    constexpr double oneDay = 86400;
    NotificationHandler::ScheduleNotification(NotificationIdentifier::TurnWheel,
                                              Translation("TCWheel/Notification/Title"),
                                              Translation("TCWheel/Notification/Body"), *_channel, oneDay,
                                              NotificationHandler::NotificationReferenceTime::UtcNow);
  }
};
COMPONENT(TCWheelLocalNotificationScheduler)

}  // namespace

void TCWheel::Wheel::Activate(const std::vector<int>& gains) const {
  _parent->SetActive(true);
  // Labels without a prize are blanked, so no text of earlier rules remains. Prizes beyond the
  // last label aren't written.
  for (std::size_t i = 0; i < _gains.size(); ++i) _gains[i]->SetText(i < gains.size() ? WriteCards(gains[i]) : "");
}

// ---------------------------------------------------------------- The page

void TCWheel::OnCreated() {
  CVPopupCat::OnCreated();
  _adsDisplayer = &Object()->Require<AdsDisplayer>();
  _vibrations = &Object()->Require<WheelVibrations>();
  // Asks the tween itself, so the condition ends with the turn, whether it finished or was killed.
  Single<Engine::Rest>().NotWhile(Lifetime(), "the wheel turns", [this] { return _turn.Running(); });
}

CVPopupCat* TCWheel::Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) {
  CVPopupCat::Display(parent, catParams, withLoading);
  _wonMoreThanThresholdGain = false;
  _playParent->SetActive(false);  // until the rules are there
  RequestRules();
  return this;
}

void TCWheel::Clean() {
  CVPopupCat::Clean();
  // Raised before the dialog is told to leave: its closing may call back, and that action must
  // already find itself outdated, or it would show the reward on a page the player has left.
  ++_visit;
  // A turn left running would end in EndRotation and open a dialog or the reward after the page is
  // gone.
  _turn.Kill();
  _countdown.Stop();
  if (_retryPopup) _retryPopup->Leave();
  // Leaving in the middle of a spin skips ShowReward and its particles, so the balance is brought
  // up to date here. This must come before _isPlaying is cleared.
  if (_isPlaying.Value()) Single<ResourcesContainer>().ActualizeResources();  // the prize is paid already
  _isPlaying.SetValue(false);
  // Asked for on leaving, so that it doesn't cover the wheel. The exchange clears the flag, and a
  // second Clean opens nothing.
  if (std::exchange(_wonMoreThanThresholdGain, false)) RatingPopupManager::OpenRatingPopup();
}

void TCWheel::RequestRules() {
  const auto leaveIfRefused = [](const std::exception_ptr& error) {
    // Tells a refusal by the server from other failures. Those take the default handling; a
    // refusal shows the server's own message, and closing that message closes the page as well.
    const auto refusal = Api::WebRequest::RefusalBehind(error);
    if (!refusal) return Api::WebRequest::HandleDefaultError(error);
    ErrorPopup::DisplayErrorFromServer(refusal->BaseMessage);
    ErrorPopup::Instance().AddActionOnClose([] { CVPopupManager::ClosePopup(); });
  };
  Api::WheelTCGamesCalls::Rules() | RetryWithDefaultPopup() |
      Subscribe(
          Disposable(), [this](const RulesResult& reply) { OnRules(reply); }, leaveIfRefused);
}

void TCWheel::OnRules(const RulesResult& reply) {
  const Rules& rules = reply.rules;
  _platinumCard->SetActive(rules.hasPlatinium);
  (rules.hasPlatinium ? _standardWheel : _platinumWheel)._parent->SetActive(false);
  (rules.hasPlatinium ? _platinumWheel : _standardWheel).Activate(rules.winnings);
  // Needed later to turn the index of a section into an angle. It comes from the same list as the
  // prizes on the wheel, so both agree.
  _wheelSections = static_cast<int>(rules.winnings.size());
  _multipliers->SetMultiplier(rules.multiplierList, rules.multiplierBonus);

  // The play area and the notice that today's spin is used exclude each other: both follow
  // isAllowToPlay.
  _playParent->SetActive(rules.isAllowToPlay);
  _adsLabel->SetText(Translation("Popup/TCWheelPopup/NoAd"));
  _adsSprite->SetActive(false);
  _alreadyLaunchedParent->SetActive(!rules.isAllowToPlay);
  _rewardParent->SetActive(false);

  // Rules can arrive more than once in a visit. Without the stop, two countdowns would write to
  // the same label and both ask for rules at midnight.
  _countdown.Stop();
  _countdown = Start(CountDownToTomorrow());
}

// Then there are new rules. Who turns the wheel just then sees his prize first.
Routine TCWheel::CountDownToTomorrow() {
  constexpr double timeToReadPrize = 5;
  // Midnight by the server's clock. At 22:30 server time the label starts at an hour and a half.
  const DateTime midnight = Single<ServerTime>().Time().Date().AddDays(1);
  // Reads the clock anew in each round instead of counting seconds, so late frames don't add up.
  // The loop ends only once midnight has passed, not at the exact moment.
  for (DateTime now = Single<ServerTime>().Time(); now <= midnight; now = Single<ServerTime>().Time()) {
    _nextLaunch->SetText(Wording::Sentence("Popup/TCWheelPopup/Wait", {{"#TIME", Wording::TimeLeft(midnight - now)}}));
    co_await Seconds(1);
  }
  if (_isPlaying.Value()) {
    // New rules hide the reward area, so they wait until the spin is over, and then a few seconds
    // more.
    co_await Until([this] { return !_isPlaying.Value(); });
    co_await Seconds(timeToReadPrize);
  }
  RequestRules();
}

// ---------------------------------------------------------------- A spin

void TCWheel::Play() {
  // A second tap during a spin is dropped here; the state is set before the request goes out, so
  // waiting for the server counts as playing.
  if (_isPlaying.Value()) return;
  _isPlaying.SetValue(true);
  _playParent->SetActive(false);
  RequestPlay(false, false);
  OneSignalHelper::SendTag(OneSignalTags::TravelCardsWheelRoll,
                           DateTimeExtensions::ToStringJapaneseIntegerFormat(Game::Current().Clock().UtcNow()));
}

void TCWheel::RequestPlay(bool withAds, bool replay) {
  AudioManager::Instance().PlayOneShot(SoundConstants::Menus::FW);
  // Both calls take the same argument, so only the function differs. The replay flag also travels
  // to the error handler, which treats the two cases differently.
  const auto call = replay ? &Api::WheelTCGamesCalls::Replay : &Api::WheelTCGamesCalls::Play;
  call(withAds) | RetryWithDefaultPopup() |
      Subscribe(
          Disposable(), [this](const PlayResult& reply) { OnWheelTCGamePlayRequestFinished(reply); },
          [this, replay](const std::exception_ptr& error) { OnPlayFailed(error, replay); });
}

void TCWheel::OnPlayFailed(const std::exception_ptr& error, bool replay) {
  Api::WebRequest::HandleDefaultError(error);
  // The saved result still holds the first spin, as only a successful answer replaces it, so the
  // player gets that prize.
  if (replay) return ShowReward();  // of the first spin
  // After a failed first spin the play area comes back. Were _isPlaying left true, Play would
  // ignore each further tap.
  _playParent->SetActive(true);
  _isPlaying.SetValue(false);
}

void TCWheel::OnWheelTCGamePlayRequestFinished(const PlayResult& reply) {
  _onWheelTurned.Next({});
  // Exactly 1000 doesn't count, 1001 does. A later, smaller gain in the same visit doesn't take
  // the flag back.
  if (reply.result.gain > ThresholdGainRatingPopup) _wonMoreThanThresholdGain = true;
  // Saved before the turn starts, since EndRotation and the dialogs read it once the wheel stands
  // still.
  _savedResult = reply;

  constexpr int turns = WheelTurnCount + 1;
  const int index = reply.result.indexScore;
  // Without sections the angle is 0, which avoids a division by zero. Eight sections make 45
  // degrees each.
  const int degreesOfSection = _wheelSections > 0 ? CircleDegrees / _wheelSections : 0;
  // The first argument is the number of sections that go by. With four turns, eight sections and
  // index 3 it is 4 * 8 - 3 = 29, and 29 * 45 is the 1305 degrees turned below.
  _vibrations->Init(turns * _wheelSections - index, RotateAnimationDurationSec,
                    AnimationCurves::GetReverse(_wheelCurve, ReverseAnimationCurvePoints));
  // Back to zero first, because the turn below is relative: from where the last spin ended it
  // would stop at another section.
  _masterPivot->SetRotation(0);
  // For index 3 of eight sections: 45 * 3 - 4 * 360 = -1305 degrees, which looks the same as 135,
  // the start of section 3. Index 0 makes four full turns.
  _turn = RotateBy(*_masterPivot, static_cast<float>(degreesOfSection * index - turns * CircleDegrees),
                   RotateAnimationDurationSec);
  _turn.With(_wheelCurve)
      .OnStart([this] {
        _vibrations->Play();
        AudioManager::Instance().PlayOneShot("event:/Specials/FW");
      })
      .OnEnd([this] { EndRotation(); });
  RefreshBadges();
}

// With a new answer, and without a loader over the wheel.
void TCWheel::RefreshBadges() {
  // There may be no handler; the badges then stay as they are and the spin goes on.
  auto* badges = GameNotificationHandler::Instance();
  if (badges) badges->RefreshQuietly({.forceCall = true}) | Subscribe(Lifetime());
}

void TCWheel::EndRotation() {
  // A permitted replay comes first, whatever was won. Otherwise a replay gets its summary dialog,
  // and a single spin goes straight to the reward.
  if (_savedResult.result.isAllowToReplay) return OpenTryAgainPopup();
  _savedResult.result.IsAReplay() ? OpenReplayResultPopup() : ShowReward();
}

// ---------------------------------------------------------------- Again?

LocalizedString TCWheel::FormatRetryMessage(const char* key) const {
  // The count is at least 1, even when the answer lists no scores. The non-breaking space keeps
  // the x and its number on one line.
  const Result& result = _savedResult.result;
  return LocalizedString::FromKey(key).Replace(
      {{"#COUNT", WriteNumber(std::max<std::size_t>(1, result.scores.size()))},
       {"#KEPT_SCORE", Wording::Amount(result.keptScore, EmojiConstants::TravelCards)},
       {"#MULTIPLIER", "x\u00A0" + TCWheelMultiplier::Write(result.multiplierBonus)}});
}

// The dialog can't be dismissed by a click beside it or cancelled, because only its two buttons
// lead on: one to the reward, the other to an advert and a second spin. It is stored so that Clean
// can close it.
void TCWheel::OpenTryAgainPopup() {
  _retryPopup =
      Popup::Create(PopupsRef().AdsChoice())
          .SetTitle(LocalizedString::FromKey("BaseTranslation/Retry"))
          .SetMessage(FormatRetryMessage("TCWheel/Popup/Retry/Body"))
          .SetPositiveButton(LocalizedString::FromKey("BaseTranslation/Keep"), InThisVisit([this] { ShowReward(); }))
          .SetNegativeButton(LocalizedString::FromKey("BaseTranslation/TryAgain"), InThisVisit([this] {
                               // Puts the wheel back at its start before the advert, so it doesn't
                               // still point at the first result while the second is awaited.
                               _masterPivot->SetRotation(0);
                               ShowAdMobile(true);
                             }))
          .SetCloseOnBackgroundClick(false)
          .SetCancellable(false)
          .Show();
}

// The reward hangs on the destruction of the dialog, not on its button, so it follows however the
// dialog is closed.
void TCWheel::OpenReplayResultPopup() {
  _retryPopup = Popup::Create(PopupsRef().Informative())
                    .SetTitle(LocalizedString::FromKey("BaseTranslation/Gains"))
                    .SetMessage(FormatRetryMessage("TCWheel/Popup/Retry/Gains/Body"))
                    .SetPositiveButton(LocalizedString::FromKey("BaseTranslation/Validate"))
                    .OnDestroyed(InThisVisit([this] { ShowReward(); }))
                    .Show();
}

// Who couldn't be shown an advert turns the wheel all the same.
void TCWheel::ShowAdMobile(bool replay) {
  // Shared by both outcomes: after a completed advert it runs at once, after a failed one when the
  // error message is closed. The message may outlive the page, hence the check of the visit in
  // that case.
  const auto turn = [this, replay] { RequestPlay(true, replay); };
  _adsDisplayer->Show() | Subscribe(
                              Disposable(), [] {},
                              [this, turn](const std::exception_ptr& error) {
                                AdsErrorHandler::DisplayErrorPopup(error);
                                ErrorPopup::Instance().AddActionOnClose(InThisVisit(turn));
                              },
                              turn);
}

// ---------------------------------------------------------------- The reward

void TCWheel::ShowReward() {
  const Result& result = _savedResult.result;
  const float multiplier = _multipliers->MultiplierBonus();
  _rewardParent->SetActive(true);
  // Shown only when the multiplier changes something; at 1 the total alone is enough.
  _rewardAndMultiplier->Object()->SetActive(multiplier > 1);
  // The kept gain already contains the multiplier, so it is divided out for display: 300 with a
  // multiplier of 1.5 gives 200. A multiplier of 0 gives 0 instead of a division by zero.
  const double withoutBonus = result.multiplierBonus > 0 ? result.keptGain / result.multiplierBonus : 0;
  _rewardAndMultiplier->SetText(WriteCards(withoutBonus) + " x" + TCWheelMultiplier::Write(multiplier));
  _rewardTotal->SetText(WriteCards(result.keptGain));
  // The end of the spin for everyone who watches it; a countdown that passed midnight meanwhile
  // now goes on.
  _isPlaying.SetValue(false);
  // The server is told about the play only when one of these two objectives is on the agenda.
  if (Doors::AgendaHasObjective("tcwheel_play") || Doors::AgendaHasObjective("tcwheel_multiplicator"))
    Api::AgendaCalls::Route("home_wheelTCGame_play") | SubscribeSilently();
  SendParticles(result.keptGain);
  AudioManager::Instance().PlayOneShot(SoundConstants::TCWheelWin);
}

void TCWheel::SendParticles(int keptGain) const {
  auto* particles = Particles::CurrenciesParticlesManager::Instance();
  // No particles can fly without the manager, so the balance is refreshed directly.
  if (!particles) return Single<ResourcesContainer>().ActualizeResources();
  Single<Engine::Display>().Refresh();  // the label's place depends on its text
  // The amount is a whole-number division: 1200 cards make 24 symbols, and fewer than 50 make
  // none.
  particles->InitCurrencyParticles({.Type = CurrencyType::TravelCards,
                                    .Amount = keptGain / ParticleRatioTC,
                                    .StartPosition = _rewardTotal->Rect().Position()},
                                   true);
  particles->Emit();
}
