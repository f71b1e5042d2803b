#pragma once

#include <optional>

#include "engine/ui/Particles.h"
#include "game/foundation/text/UIClock.h"
#include "game/ui/adverts/AdsDisplayer.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/UIGauge.h"
#include "game/world/Deliveries.h"
#include "game/world/records/SpeedUp.h"

class ListDeliveryData;

// Shortens a delivery for a watched advert, and shows the gain on its gauge. It comes with the countdown:
// "company/deliveries/countdown".
class SpeedUpHandler : public Component {
 public:
  using Response = APIJSON::BUSINESS::SpeedUpResponse;

  void Init(const SingleDeliveryData& delivery);
  void Init(const ListDeliveryData& deliveries);  // the first of them
  void ResetSpeedupGauge();

  static bool IsOffered();  // to this player at all
  bool CanSpeedUp() const;
  TimeSpan RemainingTimeSpan() const { return _deliveryClock->RemainingTimeSpan(); }

  void FetchAdsSpeedup();
  void ShowDeliveryTooLongPopup();
  void ShowNoMoreAdsPopup();
  // After each good reply, also the one that has ended the delivery.
  Signal<Response>& OnSpeedUpRequestFinished() { return _onSpeedUpRequestFinished; }

  FIELDS_DECLARED(SpeedUpHandler)
  OPERATIONS(SpeedUpHandler, FetchAdsSpeedup, ShowDeliveryTooLongPopup, ShowNoMoreAdsPopup)

 protected:
  void OnEnabled() override { UpdateSpeedUpButton(); }
  void OnDisabled() override;
  virtual void RefreshDeliveryGauge(const DateTime& serverDateTime);

 private:
  void OnUpdate() override { UpdateSpeedUpButton(); }
  void UpdateSpeedUpButton();
  void SetupRequestSpeedUp();
  void OnSpeedUpRequested(const Response& reply);
  Routine AnimateGain(float initialFill);
  void PlaySparks(float fill);

  Ref<Engine::Object> _speedupParent;
  Ref<UIElementToggler> _speedUpToggler;
  Ref<Engine::Label> _speedUpTime;
  Ref<Engine::Object> _noMoreAds;
  Ref<Engine::Object> _deliveryTooLong;
  Ref<Engine::Object> _enabledAdSprite;
  Ref<Engine::Object> _disabledAdSprite;
  Ref<UIClock> _deliveryClock;
  Ref<UIGauge> _deliveryGauge;
  Ref<UIGauge> _speedupGauge;  // on its own bar, behind the other one
  Ref<Engine::Rect> _gaugeParent;
  Ref<AdsDisplayer> _adsDisplayer;

  std::optional<SingleDeliveryData> _deliveryData;
  RoutineHandle _gainAnimation;
  Engine::Tween _gainFill;
  Ref<Engine::ParticleSet> _particleSystem;
  Signal<Response> _onSpeedUpRequestFinished;
};

// The countdown shows what is really left, while its gauge spans the whole wait as it was before any speed-up.
template <class Delivery>
void StartCountdown(UIClock& clock, const Delivery& delivery, const DateTime& serverDateTime) {
  clock.Init(serverDateTime.AddSeconds(delivery.DeltaSpeedUpSec()), delivery.CreationDate(), delivery.InitialEndDate(),
             "", "", false);
}
