/*
 * Two views of a delivery share one template base: a row that holds a single delivery, and a popup
 * that holds a list of them. The base keeps the data, the countdown, the speed-up handler and the
 * pay button, and leaves to the subclasses what collecting requests and what follows a speed-up
 * reply. The data has to be there before the id, the cost or a request is asked for, since these
 * read it without a test. Time left comes from the clock rather than from the data, so the
 * countdown must have been started before rows are sorted by it.
 */
#pragma once

#include <optional>

#include "game/company/deliveries/DeliveryData.h"
#include "game/company/deliveries/SpeedUpHandler.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/views/ElementWithParticlesView.h"

// A delivery as a row of the waiting list, and as the small popup after a purchase.

enum class DeliverButtonMode { None, Pay, Free };

std::string PayingConfirmationText(std::int64_t coins, const std::string& task);

// What both show: the kind, the countdown and the button that collects.
template <class T>  // SingleDeliveryData or ListDeliveryData
class IDelivery : public Component {
 public:
  virtual void Deliver() = 0;
  TimeSpan RemainingTimeSpan() const { return _deliveryClock->RemainingTimeSpan(); }
  // The mode is tested first, so a button already switched to Free answers without reading the
  // data. In the other modes a cost of 0 also counts as free, and the data must be set.
  bool IsFree() const { return _currentButtonMode == DeliverButtonMode::Free || _deliveryData->Cost() == 0; }

  FIELDS(IDelivery, Component, _deliveryClock, _speedUpHandler, _sprite, _statusLabel, _textLabel, _remainingTimeLabel,
         _payButton)

 protected:
  void OnCreated() override;
  virtual void InitDates(const DateTime& serverDateTime);
  virtual void SetDeliverButton(DeliverButtonMode buttonMode, std::int64_t amount);
  virtual void OnSpeedUpRequestFinished(const SpeedUpHandler::Response& response) = 0;
  virtual void RequestDelivery() const = 0;

  void Show(T delivery, const DateTime& serverDateTime);
  void ShowEnded();
  std::string GetDefaultConfirmationText() const;
  ConfirmationPopup& OpenConfirmationPopup(const std::string& confirmation);

  // Empty until a delivery is given to the view. Code that dereferences it relies on that having
  // happened.
  std::optional<T> _deliveryData;
  Ref<SpeedUpHandler> _speedUpHandler;
  Ref<Engine::Button> _payButton;

 private:
  const DeliveryData::DeliveryPathsAndKeys& PathsAndKeys() const;
  void AccelerateDelivery();

  Ref<UIClock> _deliveryClock;
  Ref<Engine::Image> _sprite;
  Ref<Engine::Label> _statusLabel;
  Ref<Engine::Label> _textLabel;
  Ref<Engine::Label> _remainingTimeLabel;
  DeliverButtonMode _currentButtonMode = DeliverButtonMode::None;
};

class WaitingList::Delivery : public IDelivery<SingleDeliveryData> {
 public:
  void Init(const SingleDeliveryData& delivery);
  void Deliver() override;
  void OnDeliveryFinishedEvent() { ShowEnded(); }

  // Needs the row's data. WaitingList::FindRow compares this id on the rows it searches.
  int Id() const { return _deliveryData->Id(); }
  const ReadOnlyProperty<int>& ZURedodActionIdProperty() const { return _zuRedodActionIdProperty; }
  bool BelongToCurrentFunnel() const;
  bool Highlight() const { return _highlightSprite->Active(); }
  void SetHighlight(bool highlight) { _highlightSprite->SetActive(highlight); }
  void EnableDeliverButton(bool enable) { _payButton->SetInteractable(enable); }
  // Works from the row's own copy of the data, so it must run before the row's object is
  // destroyed.
  void CancelNotificationInstant() const { DeliveryData::CancelNotification(*_deliveryData); }

  FIELDS(Delivery, IDelivery<SingleDeliveryData>, _highlightSprite, _particleView, _payStyle, _freeStyle)
  OPERATIONS(Delivery, Deliver, OnDeliveryFinishedEvent)

 private:
  void SetDeliverButton(DeliverButtonMode buttonMode, std::int64_t amount) override;
  void OnSpeedUpRequestFinished(const SpeedUpHandler::Response& response) override;
  void RequestDelivery() const override { ValidateTaskSingle(Id()); }

  Ref<Engine::Object> _highlightSprite;
  Ref<UISpriteStyleData> _payStyle;
  Ref<UISpriteStyleData> _freeStyle;
  Ref<ElementWithParticlesView> _particleView;
  Property<int> _zuRedodActionIdProperty{-1};
};

class WaitingList::DeliveryOverlay : public IDelivery<ListDeliveryData> {
 public:
  // Null while no overlay is registered in the scene, which callers have to test.
  static DeliveryOverlay* Instance() { return SceneSingle<DeliveryOverlay>::Registered(); }

  void OpenWithoutLoading(const std::vector<Event>& events, const DateTime& serverDateTime,
                          const std::string& titleKey);
  void Deliver() override;
  void GoToDelivery();
  Engine::Button& DeliverButton() const { return *_payButton; }

  FIELDS(DeliveryOverlay, IDelivery<ListDeliveryData>, _popup, _countLabel)
  OPERATIONS(DeliveryOverlay, Deliver, GoToDelivery)

 private:
  void OnCreated() override;
  void InitDates(const DateTime& serverDateTime) override;
  void OnSpeedUpRequestFinished(const SpeedUpHandler::Response& response) override;
  // The whole group goes out as one request. The list of ids must not be empty, because
  // ValidateMultipleTasks takes its label from the first.
  void RequestDelivery() const override { ValidateMultipleTasks(_deliveryData->Ids()); }
  Routine ConfirmOverWaitingList();
  void ClosePopup();

  Ref<MicroPopup> _popup;
  Ref<Engine::Label> _countLabel;  // of a group
  LifetimeSlot _allDue;
  RoutineHandle _confirming;
};
