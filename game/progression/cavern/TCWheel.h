/*
 * Declares the wheel page and the component that supplies its dialog models. Other code can follow
 * a spin through IsPlaying and OnWheelTurned: the first covers the whole spin, the second fires
 * once for each successful answer. The various play methods for layouts all end in RequestPlay and
 * differ only in whether an advert is reported. Dialog actions are wrapped by InThisVisit, because
 * a dialog may close after its page.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/motion/Curve.h"
#include "game/foundation/utils/Components.h"
#include "game/ui/adverts/AdsDisplayer.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/ui/rewards/TCWheelMultiplier.h"
#include "game/world/records/MiniGames.h"

class TCWheelPopupsRef;
class WheelVibrations;

// The wheel of travel cards, turned once a day. The server has drawn already: the wheel only stops there.
class TCWheel : public CVPopupCat {
 public:
  static constexpr int ThresholdGainRatingPopup = 1000;
  static constexpr int ReverseAnimationCurvePoints = 100;
  // The code adds one to this, so the wheel makes up to four turns, less the angle of the section
  // it stops at.
  static constexpr int WheelTurnCount = 3;  // besides the one in which it stops
  static constexpr float RotateAnimationDurationSec = 6;

  // The prizes around it.
  struct Wheel {
    void Activate(const std::vector<int>& gains) const;

    Ref<Engine::Object> _parent;
    std::vector<Ref<Engine::Label>> _gains;
    FIELDS(Wheel, void, _parent, _gains)
  };

  // From the tap until the reward is shown, or the play has failed.
  const ReadOnlyProperty<bool>& IsPlaying() const { return _isPlaying; }
  // The server has drawn; the wheel starts to turn.
  Observable<Unit> OnWheelTurned() const { return _onWheelTurned; }

  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) override;
  void Play();
  // The first flag is passed to the server call; the second chooses between the call for a first
  // spin and the one for a replay.
  void RequestPlay(bool withAds, bool replay);
  // For layouts.
  void StartPlayRequestWithNoAds(bool replay) { RequestPlay(false, replay); }
  void RequestPlayNoAds(bool replay) { RequestPlay(false, replay); }
  void StartPlayRequestWidthAds(bool replay) { RequestPlay(true, replay); }
  void RequestPlayWithAds(bool replay) { RequestPlay(true, replay); }
  void OnAdCompleted(bool replay) { RequestPlay(true, replay); }
  // Ends in RequestPlay with adverts, after the advert or after its error message is closed.
  void ShowAdMobile(bool replay);

  FIELDS(TCWheel, CVPopupCat, _masterPivot, _wheelCurve, _standardWheel, _platinumWheel, _platinumCard, _playParent,
         _adsLabel, _adsSprite, _alreadyLaunchedParent, _nextLaunch, _multipliers, _rewardParent, _rewardAndMultiplier,
         _rewardTotal)
  OPERATIONS(TCWheel, Play, StartPlayRequestWithNoAds, RequestPlayNoAds, StartPlayRequestWidthAds, RequestPlayWithAds,
             OnAdCompleted)

 protected:
  void OnCreated() override;
  void Clean() override;

 private:
  using Rules = APIJSON::WHEELTCGAME::Rules;
  using PlayResult = APIJSON::WHEELTCGAME::PlayResult;

  void RequestRules();
  void OnRules(const APIJSON::WHEELTCGAME::RulesResult& reply);
  Routine CountDownToTomorrow();
  void OnPlayFailed(const std::exception_ptr& error, bool replay);
  void OnWheelTCGamePlayRequestFinished(const PlayResult& reply);
  void RefreshBadges();
  void EndRotation();
  void OpenTryAgainPopup();
  void OpenReplayResultPopup();
  void ShowReward();
  void SendParticles(int keptGain) const;
  Vudide::LocalizedString FormatRetryMessage(const char* key) const;
  // What a dialog does: nothing once the player has left the page.
  template <class F>
  auto InThisVisit(F action) {
    // Keeps the number of the visit by value: a dialog opened in visit 2 does nothing once Clean
    // has made it 3, even if the same page is open again. The reference is tested first, as the
    // page may be destroyed by then.
    return [self = Ref(this), visit = _visit, action = std::move(action)] {
      if (self && self->_visit == visit) action();
    };
  }

  Ref<Engine::Rect> _masterPivot;
  Engine::Curve _wheelCurve;
  Wheel _standardWheel;
  Wheel _platinumWheel;
  Ref<Engine::Object> _platinumCard;
  Ref<Engine::Object> _playParent;
  Ref<Engine::Label> _adsLabel;
  Ref<Engine::Object> _adsSprite;
  Ref<Engine::Object> _alreadyLaunchedParent;
  Ref<Engine::Label> _nextLaunch;
  Ref<TCWheelMultiplier> _multipliers;
  Ref<Engine::Object> _rewardParent;
  Ref<Engine::Label> _rewardAndMultiplier;
  Ref<Engine::Label> _rewardTotal;

  // Must return to false on each way out of a spin, since Play and the countdown both wait for
  // that: the reward, a failed first play and Clean see to it.
  Property<bool> _isPlaying;
  Subject<Unit> _onWheelTurned;
  Ref<AdsDisplayer> _adsDisplayer;
  Ref<WheelVibrations> _vibrations;
  // Kept so that Clean can close the dialog still open; null until the first one is shown.
  Ref<Popup> _retryPopup;
  // The last successful answer. A failed replay leaves it alone, so the first spin's prize can
  // still be shown.
  PlayResult _savedResult;
  RoutineHandle _countdown;
  Engine::Tween _turn;
  // Zero until rules have arrived; the angle calculation checks for that.
  int _wheelSections = 0;
  // Goes up by one in each Clean and is compared by InThisVisit, so it must not be reset between
  // visits.
  int _visit = 0;
  bool _wonMoreThanThresholdGain = false;
};

// The dialogs of a spin, beside the other references.
class TCWheelPopupsRef : public Component {
 public:
  // Both models are dereferenced without a test, so they have to be assigned before a dialog is
  // opened.
  PopupModel& AdsChoice() const { return *_adsChoicePopupModel; }
  PopupModel& Informative() const { return *_informativePopupModel; }

  FIELDS(TCWheelPopupsRef, Component, _adsChoicePopupModel, _informativePopupModel)

 private:
  Ref<PopupModel> _adsChoicePopupModel;
  Ref<PopupModel> _informativePopupModel;
};
