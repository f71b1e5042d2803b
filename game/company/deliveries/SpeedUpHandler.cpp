/*
 * A rewarded advert shortens a delivery, and the gain is then played on a second gauge. The path
 * runs from FetchAdsSpeedup through the advert to a server request, whose reply either ends the
 * delivery or brings its new data and restarts the countdown. Listeners are told last, in both
 * cases. The buttons work apart from this: they are worked out again in each update from the
 * remaining time and the shared offer settings. Init must come before an advert can be requested,
 * and the animation needs both gauges and the shared animation data, without which just the
 * countdown changes.
 */
#include "game/company/deliveries/SpeedUpHandler.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/VideoLogCalls.h"
#include "game/company/deliveries/DeliveryData.h"
#include "game/company/deliveries/DeliveryHelper.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/world/LoadingContainer.h"

using Vudide::LocalizedString;

COMPONENT(SpeedUpHandler)
FIELDS_DEFINED(SpeedUpHandler, Component, _speedupParent, _speedUpToggler, _speedUpTime, _noMoreAds, _deliveryTooLong,
               _enabledAdSprite, _disabledAdSprite, _deliveryClock, _deliveryGauge, _speedupGauge, _gaugeParent,
               _adsDisplayer)

namespace {

constexpr bool AutoValidateSpeedUp = true;

// ---------------------------------------------------------------- What all handlers share

// Times are in seconds.
class SpeedUpAnimation : public Engine::Asset {
 public:
  float waitDuration = 0;  // for the countdown to show its new length
  float scaleDuration = 0;
  float scaleStrength = 0;
  int scaleVibrato = 10;
  float waitBarDuration = 0;
  float fillDuration = 0;
  Engine::Ease fillEase = Engine::Ease::OutQuad;

  FIELDS(SpeedUpAnimation, Engine::Asset, waitDuration, scaleDuration, scaleStrength, scaleVibrato, waitBarDuration,
         fillDuration, fillEase)
};
ASSET(SpeedUpAnimation)

template <class T>
class FirstOfItsKind : public Component {
 public:
  static T* Instance() { return SceneSingle<T>::Registered(); }

 private:
  void OnCreated() override {
    // The first one registered stays. A later copy is refused by Register and removes itself, so
    // Instance keeps pointing at the first.
    if (!SceneSingle<T>::Register(static_cast<T*>(this), Wins::First)) Destroy();
  }
};

class SpeedUpAnimationDataContainer : public FirstOfItsKind<SpeedUpAnimationDataContainer> {
 public:
  const Ref<SpeedUpAnimation>& Animation() const { return _animation; }
  FIELDS(SpeedUpAnimationDataContainer, Component, _animation)

 private:
  Ref<SpeedUpAnimation> _animation;
};
COMPONENT(SpeedUpAnimationDataContainer)

class SpeedUpParticlesInstancier : public FirstOfItsKind<SpeedUpParticlesInstancier> {
 public:
  Engine::ParticleSet* InstanciateParticles(Engine::Object& parent) const {
    // The copy hangs under the given parent and the template stays untouched. Callers should keep
    // the copy, as each call makes another.
    Engine::ParticleSet* particles = Engine::Copy(*_particles, &parent);
    particles->SetAboveEverything(true);
    return particles;
  }
  FIELDS(SpeedUpParticlesInstancier, Component, _particles)

 private:
  Ref<Engine::ParticleSet> _particles;
};
COMPONENT(SpeedUpParticlesInstancier)

void ExplainMissingAdvert(const std::string& content) {
  HomePopupManager::Tell("MenuRoot/WaitingList/Delivery/NoMoreAdsPopup/Title", content);
}

}  // namespace

void SpeedUpHandler::Init(const SingleDeliveryData& delivery) {
  _deliveryData = delivery;
  ResetSpeedupGauge();
}

// A group is represented by its first event, so the advert is requested for that one's id.
void SpeedUpHandler::Init(const ListDeliveryData& deliveries) { Init(SingleDeliveryData(deliveries.GetFirstEvent())); }

// ---------------------------------------------------------------- The buttons

bool SpeedUpHandler::IsOffered() {
  return Single<LoadingContainer>().IsSpeedUpActive() && !Single<API_CV_Info>().IsInTuto;
}

bool SpeedUpHandler::CanSpeedUp() const {
  const LoadingContainer& offer = Single<LoadingContainer>();
  const double remaining = RemainingTimeSpan().TotalSeconds();
  // Both bounds are exclusive. With a threshold of 7200 seconds, 7199 left can be shortened, while
  // 7200 can't, and neither can a delivery with 0 left.
  return offer.IsSpeedUpAvailable() && remaining < offer.SpeedUpThreshold() && remaining > 0;
}

void SpeedUpHandler::UpdateSpeedUpButton() {
  _speedupParent->SetActive(IsOffered());
  // When the offer is hidden, its children needn't be kept up to date. They are set again in the
  // first update after it returns.
  if (!_speedupParent->Active()) return;
  const bool canSpeedUp = CanSpeedUp();
  const int saved = Single<API_CV_Info>().CurrentSpeedUpTime;
  const double remaining = RemainingTimeSpan().TotalSeconds();
  _speedUpToggler->Enable(canSpeedUp);
  _enabledAdSprite->SetActive(canSpeedUp);
  _disabledAdSprite->SetActive(!canSpeedUp);
  // The saved time is a negative number of seconds, so dividing by -60 gives positive whole
  // minutes: -900 becomes 15, and -100 becomes 1.
  _speedUpTime->SetText(canSpeedUp ? WriteNumber(saved / -60) + Translation("Duration/Minute/Short") : "");
  // This explanation and the next don't exclude each other: with nothing saved and a wait above
  // the threshold, both are active. An ended delivery gets neither of them.
  _noMoreAds->SetActive(!canSpeedUp && saved == 0 && remaining > 0);
  _deliveryTooLong->SetActive(!canSpeedUp && remaining > Single<LoadingContainer>().SpeedUpThreshold());
}

void SpeedUpHandler::ShowDeliveryTooLongPopup() {
  // Whole hours, rounded down: 10800 seconds gives 3, and 9000 gives 2.
  const int hours = Single<LoadingContainer>().SpeedUpThreshold() / 3600;
  ExplainMissingAdvert(LocalizedString::FromKey("MenuRoot/WaitingList/Delivery/DeliveryTooLongPopup/Content")
                           .Replace("#THRESHOLD#", Wording::Count(hours)));
}

void SpeedUpHandler::ShowNoMoreAdsPopup() {
  const TimeSpan wait = Single<LoadingContainer>().TimeUntilSpeedupRefresh() - Single<ServerTime>().Time();
  // The refresh time may have passed already, which would make the wait negative. It is then shown
  // as zero.
  ExplainMissingAdvert(LocalizedString::FromKey("MenuRoot/WaitingList/Delivery/NoMoreAdsPopup/Content")
                           .Replace("#TIME", Wording::TimeLeft(std::max(wait, TimeSpan()))));
}

// ---------------------------------------------------------------- The advert

void SpeedUpHandler::FetchAdsSpeedup() {
  // Tested before the advert starts, because SetupRequestSpeedUp reads the id from this data once
  // the advert is over.
  if (!_deliveryData) return;
  // An advert that reports false ends here without a request, and an error goes to the advert's
  // own popup.
  _adsDisplayer->ShowForReward() | WhereTrue() |
      Subscribe(
          Lifetime(), [this] { SetupRequestSpeedUp(); }, &AdsErrorHandler::DisplayErrorPopup);
}

void SpeedUpHandler::SetupRequestSpeedUp() {
  Api::VideoLogCalls::SpeedUpOnce(_deliveryData->Id(), AutoValidateSpeedUp) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const Response& reply) { OnSpeedUpRequested(reply); });
}

// The row of an ended delivery has been removed by now, but lasts until the end of the frame.
void SpeedUpHandler::OnSpeedUpRequested(const Response& reply) {
  // A validated event in the reply means that the speed-up has finished the delivery. Otherwise
  // the reply carries the delivery with its new times, which replace the old data before the
  // countdown reads them.
  if (const auto validated = DeliveryHelper::GetValidatedEventResponse(reply)) {
    DeliveryHelper::OnEventValidated(*validated, _deliveryData->Text());
  } else {
    _deliveryData.emplace(reply.incomingEvent);
    RefreshDeliveryGauge(reply.GetIrlDateTime());
  }
  _onSpeedUpRequestFinished(reply);
}

// ---------------------------------------------------------------- The gain

void SpeedUpHandler::RefreshDeliveryGauge(const DateTime& serverDateTime) {
  StartCountdown(*_deliveryClock, *_deliveryData, serverDateTime);
  if (!_deliveryGauge || !_speedupGauge || !SpeedUpAnimationDataContainer::Instance()) return;
  // A second speed-up can arrive while the first gain is still playing. Routine and fill are both
  // stopped, or two of them would write to the same gauge.
  _gainAnimation.Stop();
  _gainFill.Kill();
  _gainAnimation = Start(AnimateGain(_deliveryGauge->FillAmount()));
}

Routine SpeedUpHandler::AnimateGain(float initialFill) {
  // Kept in a local for the whole routine, which goes on reading it after its waits.
  // RefreshDeliveryGauge has checked that the container exists.
  const Ref<SpeedUpAnimation> animation = SpeedUpAnimationDataContainer::Instance()->Animation();
  _speedupGauge->SetGaugeFill(initialFill);
  co_await Seconds(animation->waitDuration);

  // Read after the wait, when the countdown has moved its gauge to the new length. The fill thus
  // runs from the old amount to this one.
  const float target = _deliveryGauge->FillAmount();
  PlaySparks(initialFill);
  const float strength = animation->scaleStrength;
  ShakeScale(*_gaugeParent, {strength, strength, 0}, animation->scaleDuration, animation->scaleVibrato);
  co_await Seconds(animation->waitBarDuration);

  _gainFill = Engine::Animate(EnabledLifetime(), initialFill, target, animation->fillDuration, [this](float fill) {
                _speedupGauge->SetGaugeFill(fill);
              }).With(animation->fillEase);
  co_await _gainFill.UntilOver();
  // The gain is over, so its bar is emptied and the countdown's gauge alone shows the progress.
  _speedupGauge->SetGaugeFill(0);
}

void SpeedUpHandler::PlaySparks(float fill) {
  Engine::Object& bar = *_speedupGauge->Object();
  const SpeedUpParticlesInstancier* instancier = SpeedUpParticlesInstancier::Instance();
  // Made at the first gain and reused for later ones. Without an instancier the gain plays without
  // sparks.
  if (!_particleSystem && instancier) _particleSystem = instancier->InstanciateParticles(bar);
  if (!_particleSystem) return;
  // The fill is a percentage of the bar's width: 40 on a bar 300 wide puts the sparks at 120.
  _particleSystem->Rect().SetAnchoredPosition({fill / 100 * Engine::Rect::Of(bar).Size().x, 0});
  _particleSystem->Play();
}

void SpeedUpHandler::ResetSpeedupGauge() {
  // A running gain is left alone, so that a repeated Init doesn't wipe it halfway.
  if (_speedupGauge && !_gainAnimation) _speedupGauge->SetGaugeFill(0);
}

// A gain that was cut short doesn't stay on the bar.
void SpeedUpHandler::OnDisabled() {
  // Must come before the reset, which does nothing while a gain is running.
  _gainAnimation.Stop();
  ResetSpeedupGauge();
}
