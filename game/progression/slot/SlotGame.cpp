// One game, from the pull of the lever to its result.
#include <array>

#include "engine/ui/EndlessStrip.h"
#include "engine/ui/Motion.h"
#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Wording.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/progression/slot/SlotMachine.h"
#include "game/progression/slot/SlotTickets.h"
#include "game/services/AudioManager.h"
#include "game/services/OneSignalHelper.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/rewards/CurrencyParticles.h"
#include "game/ui/rewards/RewardPopupManager.h"

namespace {

using State = SlotCockpitStates::State;
using Particles::CurrenciesParticlesManager;

void SetMachineSound(const char* param, float value) {
  AudioManager::Instance().SetSoundParam(SoundConstants::SlotCockpit, param, value);
}

// ---------------------------------------------------------------- The lever

// Dragged down and let go, or pulled by the button and by auto-play. Heights are from the top.
class LeverHandler : public Component {
  Ref<Engine::TouchTrigger> _eventListener;
  Ref<Engine::Rect> _handle;
  Ref<Engine::Rect> _lever;
  Ref<UIElementToggler> _leverToggler;
  // Resting height of the handle. Heights are negative, so the maximum, the lever fully down, is
  // the smaller number of the two.
  float _minYPosition = -144;
  float _maxYPosition = -528;
  Engine::Tween _handleTween;
  Engine::Tween _leverTween;
  FIELDS(LeverHandler, Component, _eventListener, _handle, _lever, _leverToggler, _minYPosition, _maxYPosition)

  static constexpr double PullDuration = 0.25;
  static constexpr double BackDuration = 0.15;

  void OnCreated() override {
    _eventListener->Dragged().Add(Lifetime(), [this](Vector2 delta) { OnDrag(delta.y); });
    _eventListener->DragEnded().Add(Lifetime(), [this] { OnDragEnd(); });
    // The toggler is on in Idle alone. AnimatingLever is set from outside, by auto-play for
    // instance, and this subscription turns it into movement.
    SlotStatesOf(*this).PlayingState() | Subscribe(Lifetime(), [this](State state) {
      _leverToggler->Enable(state == State::Idle);
      if (state == State::AnimatingLever) Start(LeverAnimationFromButton());
    });
  }

  float Height() const { return _handle->AnchoredPosition().y; }

  void OnDrag(float delta) {
    if (!SlotStatesOf(*this).IsIdle()) return;
    // A lever still springing back would pull against the finger, so both tweens stop first.
    Kill();
    // _maxYPosition is the lower bound, being the more negative one; std::clamp requires its
    // bounds in that order.
    const float y = std::clamp(Height() + delta, _maxYPosition, _minYPosition);
    _handle->SetAnchoredPosition({0, y});
    // The scale runs from 1 at rest to -1 fully down, so the lever flips over. Halfway, at -336,
    // it is 1 - 2 * (-192) / (-384) = 0.
    _lever->SetScale({1, 1 - 2 * (y - _minYPosition) / (_maxYPosition - _minYPosition), 1});
  }

  void OnDragEnd() {
    SlotCockpitStates& states = SlotStatesOf(*this);
    if (!states.IsIdle()) return;
    // Three quarters of -528 is -396: a handle let go at -396 or lower counts as pulled, one at
    // -390 only springs back.
    const bool isPulled = Height() <= 0.75f * _maxYPosition;
    GoTo(_minYPosition, 1, BackDuration);
    // During auto-play a drag moves the lever but starts no game, since Roll starts the next one
    // itself.
    if (isPulled && !states.ShouldAutoPlay().Value()) states.SetState(State::CheckingPlayable);
  }

  Routine LeverAnimationFromButton() {
    GoTo(_maxYPosition, -1, PullDuration);
    co_await Seconds(PullDuration);
    GoTo(_minYPosition, 1, BackDuration);
    // The state changes while the lever is still on its way back, so the check doesn't wait for
    // the return.
    SlotStatesOf(*this).SetState(State::CheckingPlayable);
  }

  void Kill() {
    _handleTween.Kill();
    _leverTween.Kill();
  }
  void GoTo(float height, float scale, double seconds) {
    // Old tweens end before new ones start, or two would move the same handle.
    Kill();
    _handleTween = MoveAnchoredTo(*_handle, {0, height}, seconds);
    _leverTween = ScaleTo(*_lever, Vector3(1, scale, 1), seconds);
  }
};
COMPONENT(LeverHandler)

// ---------------------------------------------------------------- May he play?

class SlotCockpitPlay : public Component {
  Ref<NotEnoughTickets> _notEnoughTickets;
  FIELDS(SlotCockpitPlay, Component, _notEnoughTickets)
  OPERATIONS(SlotCockpitPlay, RequestResult)

  void RequestResult() { SlotDataOf(*this).Play(); }  // unchecked

  static constexpr double QuietTime = 0.05;  // seconds without another state
  LifetimeSlot _reportingGame;

  void OnCreated() override {
    SlotCockpitStates& states = SlotStatesOf(*this);
    // Only a state that stands for 0.05 s gets through. If CheckingPlayable is replaced sooner,
    // Play isn't called.
    states.PlayingState() | Debounce(Seconds(QuietTime)) | Subscribe(Lifetime(), [this](State state) {
      if (state == State::CheckingPlayable) Play();
    });
    states.ShouldAutoPlay() | Subscribe(Lifetime(), [&states](bool autoPlay) {
      // This starts only the first automatic game; the later ones come from the end of Roll, which
      // sets AnimatingLever again.
      if (autoPlay && states.IsIdle()) states.SetState(State::AnimatingLever);
    });
    SlotDataOf(*this).PlayResultsProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const auto& reply) { OnPlayed(reply->result); });
  }

  void Play() {
    SlotCockpitData& data = SlotDataOf(*this);
    const auto& reply = data.RulesResultProperty().Value();
    const int gameLeft = data.GameLeft().Value();
    // The reply is tested first because it may be null before the rules have arrived; the rest of
    // the condition reads through it.
    if (reply && reply->rules.isAllowToPlay && data.Tickets() >= 1 && gameLeft >= 1) {
      SlotStatesOf(*this).SetState(State::Rolling);
      AudioManager::Instance().PlaySound(SoundConstants::SlotCockpit);
      SetMachineSound("slot", 1);
      OneSignalHelper::SendTag(OneSignalTags::SlotCockpitRoll,
                               DateTimeExtensions::ToStringJapaneseIntegerFormat(Game::Current().Clock().UtcNow()));
      return data.Play();
    }
    // At most one message appears: this one needs tickets, the next needs none. With neither
    // tickets nor games left, the ticket popup is shown. If the rules are missing, or forbid
    // playing despite tickets and games, the machine goes back to Idle without a word.
    if (reply && data.Tickets() != 0 && gameLeft == 0) SayNoGamesLeft(reply->rules.maxGameByDay);
    if (reply && data.Tickets() == 0) {
      _notEnoughTickets->OpenNotEnoughTickets(reply->rules.nbTicketsToWinWithVideo);
    }
    SlotStatesOf(*this).SetState(State::Idle);
    // A refusal ends auto-play too. Left on, it would keep OnDragEnd from starting a game by hand.
    SlotStatesOf(*this).SetAutoPlay(false);
  }

  static void SayNoGamesLeft(int gamesADay) {
    HomePopupManager::Tell(
        "", Wording::Sentence("Popup/SlotCockpitPopup/NoGamesLeft", {{"#NBGAME", Wording::Count(gamesADay)}}));
  }

  void OnPlayed(const APIJSON::SlotCockpitGame::Results& result) {
    // The reward for a first game doesn't cover the reels.
    _reportingGame.Set(SlotStatesOf(*this).PlayingState() |
                       Where([](State state) { return state == State::EndRolling; }) | First() | Subscribe([] {
                         if (Doors::AgendaHasObjective("cas_play"))
                           Api::AgendaCalls::ObjectiveList(false) | SubscribeSilently();
                       }));
    SlotCockpitData& data = SlotDataOf(*this);
    // The count is lowered here without waiting for new rules, and never goes below 0: 3 becomes
    // 2, while 0 stays 0 and isn't written again.
    const int left = std::max(data.GameLeft().Value() - 1, 0);
    if (left != data.GameLeft().Value()) data.SetGameLeft(left);
    if (auto* notifications = GameNotificationHandler::Instance()) {
      notifications->SetCockpitAllowedToPlay(result.isAllowToPlay);
      notifications->UpdateCockpitLeftGame(left);
    }
  }
};
COMPONENT(SlotCockpitPlay)

// ---------------------------------------------------------------- A reel

class SlotCockpitSlot : public Component {
 public:
  void StartAnimation(int index, float scrollDuration) {
    // Reset before the routine starts, or Roll could take the true of the last game for the end of
    // this one.
    _isAnimationFinished = false;
    Start(Scroll(index, scrollDuration));
  }
  bool IsAnimationFinished() const { return _isAnimationFinished; }
  int CellCount() const { return _wrapContent->CellCount(); }

  FIELDS(SlotCockpitSlot, Component, _wrapContent, _sprites)

 private:
  static constexpr double CellDuration = 0.1;
  static constexpr float RollingStrength = 8;
  static constexpr float StoppingStrength = 4;

  void OnCreated() override {
    // The names are taken once, while the sharp sprites are on. Blur always builds on them, so
    // repeated calls can't add "_flou" twice.
    for (const auto& sprite : _sprites) _spriteNames.push_back(sprite->Sprite()->Name());
  }
  void Blur(bool isBlurred) const {
    for (std::size_t i = 0; i < _sprites.size(); ++i) {
      _sprites[i]->SetSprite(isBlurred ? _spriteNames[i] + "_flou" : _spriteNames[i]);
    }
  }

  // It goes on from where it stopped, and always forwards to the cell that was drawn.
  Routine Scroll(int index, float scrollDuration) {
    const int count = CellCount();
    Blur(true);
    _wrapContent->SetStrength(RollingStrength);
    // One cell in each 0.1 s, so a duration of 2 moves on by about 20 cells. The centre is wrapped
    // at each step and stays within 0 to count - 1.
    for (double elapsed = 0; elapsed < scrollDuration; elapsed += CellDuration) {
      _currentCenter = (_currentCenter + 1) % count;
      _wrapContent->CenterOn(_currentCenter);
      co_await Seconds(CellDuration);
    }
    _wrapContent->SetStrength(StoppingStrength);
    Blur(false);
    SetMachineSound("slot", 1);
    // Aiming at index + count keeps the movement forwards. With 8 cells, centre 5 and index 2 the
    // target is 10: five steps over cells 6, 7, 0, 1 and 2. If the centre is already on index, it
    // makes one full turn.
    while (_currentCenter < index + count) {
      _wrapContent->CenterOn(++_currentCenter % count);
      co_await Seconds(CellDuration);
    }
    // The loop ends at index + count, so the centre is brought back into range for the next game,
    // from 10 to 2 in that example.
    _currentCenter = index;
    // The last CenterOn only sets the goal; the reel counts as finished when the strip has come to
    // rest.
    co_await Until([this] { return _wrapContent->AtRest(); });
    _isAnimationFinished = true;
  }

  Ref<Engine::EndlessStrip> _wrapContent;
  std::vector<Ref<Engine::Image>> _sprites;
  std::vector<std::string> _spriteNames;
  int _currentCenter = 0;
  bool _isAnimationFinished = true;
};
COMPONENT(SlotCockpitSlot)

// ---------------------------------------------------------------- All three, and what they won

class SlotCockpitRollingAnimation : public Component {
  std::vector<Ref<SlotCockpitSlot>> _slots;
  FIELDS(SlotCockpitRollingAnimation, Component, _slots)
  OPERATIONS(SlotCockpitRollingAnimation, AbortAnimationsAndDisplayWinningsSlots)

  // The result is told at once; the reels run out by themselves.
  void AbortAnimationsAndDisplayWinningsSlots() {
    // Roll must stop first, or it would set states of its own later. EndRolling is passed through
    // before Idle, because OnPlayed waits for it to refresh the agenda.
    _rolling.Stop();
    SlotStatesOf(*this).SetState(State::EndRolling);
    SlotStatesOf(*this).SetState(State::Idle);
  }

  using Results = APIJSON::SlotCockpitGame::Results;
  using Gain = APIJSON::SlotCockpitGame::Gain;
  enum class Importance { NoGain, NormalGain, Jackpot };

  static constexpr double LongestScroll = 3;  // seconds, of the last reel
  static constexpr double PauseAfterWin = 1.5;
  static constexpr double PauseAfterJackpot = 1;
  static constexpr double PauseBeforeNextGame = 1;

  void OnCreated() override {
    SlotDataOf(*this).PlayResultsProperty() | NotNull() | Subscribe(Lifetime(), [this](const auto& reply) {
      // Roll uses the wheels as indices without checking, so a reply that doesn't fit is turned
      // away here.
      if (!CanShow(reply->result.wheels)) {
        LogWarning("The slot machine can't show the wheels of this reply");
        SlotDataOf(*this).GiveUpGame();
        return Single<ResourcesContainer>().ActualizeResources();
      }
      _rolling.Stop();
      _rolling = Start(Roll(reply->result));
    });
  }

  bool CanShow(const std::vector<int>& wheels) const {
    if (wheels.size() < _slots.size()) return false;
    for (std::size_t i = 0; i < _slots.size(); ++i) {
      // Wheels count from 1: a reel with 8 cells takes 1 to 8. Wheels beyond the number of reels
      // are ignored.
      if (wheels[i] < 1 || wheels[i] > _slots[i]->CellCount()) return false;
    }
    return true;
  }

  Importance ImportanceOf(const Gain& gain) const {
    // The amount decides first: a jackpot of 0 is no gain, while JackpotHack makes any positive
    // gain a jackpot.
    if (gain.gainAmount <= 0) return Importance::NoGain;
    return gain.isJackpot || SlotStatesOf(*this).JackpotHack().Value() ? Importance::Jackpot : Importance::NormalGain;
  }

  bool AutoPlays() const { return SlotStatesOf(*this).ShouldAutoPlay().Value(); }

  // The result is taken by value, because the routine runs on after the reply's handler has
  // returned.
  Routine Roll(Results result) {
    for (std::size_t i = 0; i < _slots.size(); ++i) {
      // The reels scroll for 1, 2, 3 seconds and so on, and stop one after another. Wheel 3
      // becomes cell index 2.
      _slots[i]->StartAnimation(result.wheels[i] - 1, static_cast<float>(i + 1));
    }
    co_await Seconds(LongestScroll);
    co_await Until(
        [this] { return std::ranges::all_of(_slots, [](const auto& slot) { return slot->IsAnimationFinished(); }); });

    SlotStatesOf(*this).SetState(State::EndRolling);
    SetMachineSound("slot", 0);
    const Importance importance = ImportanceOf(result.gain);
    if (importance == Importance::NormalGain) SetMachineSound("win", 1);
    if (importance == Importance::Jackpot) {
      SetMachineSound("bigWin", 1);
      ShowJackpot(result.gain);
    }
    if (importance == Importance::NoGain) {
      StopSound();
      Single<ResourcesContainer>().ActualizeResources();  // a game whose reply was lost may have won
    }
    if (auto* particles = CurrenciesParticlesManager::Instance()) particles->Emit();

    if (importance == Importance::NormalGain) co_await Seconds(PauseAfterWin);
    if (importance == Importance::Jackpot) {
      // In auto-play the next game waits until onClose clears the flag. By hand the popup may stay
      // open while the machine goes on to Idle.
      if (AutoPlays()) co_await Until([this] { return !_isAutoPaused; });
      co_await Seconds(PauseAfterJackpot);
    }
    StopSound();
    if (AutoPlays()) {
      // The particles manager is fetched anew at each check, as it may disappear meanwhile; none
      // at all counts as finished.
      co_await Until([] {
        const auto* particles = CurrenciesParticlesManager::Instance();
        return !particles || !particles->AnyRunning();
      });
      co_await Seconds(PauseBeforeNextGame);
    }
    // Auto-play is read again here, since it may have been switched off during the waits above.
    SlotStatesOf(*this).SetState(AutoPlays() ? State::AnimatingLever : State::Idle);
  }

  static void StopSound() {
    AudioManager::Instance().StopSound(SoundConstants::SlotCockpit, Engine::SoundStop::AtOnce);
  }

  void ShowJackpot(const Gain& gain) {
    const auto tag = SlotCockpitConstants::TagOfGain(gain.gainType, ":dollars:");
    // Set before the popup opens, so that closing it has the last word on the flag.
    _isAutoPaused = true;
    RewardPopupManager::ShowReward(
        RewardType::Jackpot, {.description = Wording::Sentence("Popup/SlotCockpitPopup/YouWon",
                                                               {{"#AMOUNT", Wording::Amount(gain.gainAmount, tag)}}),
                              .buttonArrowVisible = true,
                              .onClose = [machine = Ref(this)] {
                                // The popup may outlive the machine, so the reference is tested;
                                // the resources are refreshed either way.
                                if (machine) machine->_isAutoPaused = false;
                                Single<ResourcesContainer>().ActualizeResources();
                              }});
  }

  RoutineHandle _rolling;
  bool _isAutoPaused = false;  // the jackpot's popup is open
};
COMPONENT(SlotCockpitRollingAnimation)

}  // namespace
