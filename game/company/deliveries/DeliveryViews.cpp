/*
 * Drives the two views of a running delivery: a row of the waiting list, and the overlay shown
 * after a purchase for one or more events. Both share IDelivery, which stores the delivery, fills
 * in texts and icon, starts the countdown and keeps the button's mode. Pressing the button
 * delivers at once when that is free, and otherwise checks the coins and asks for confirmation
 * before the request goes out. When the request ends without the delivery being validated, the
 * view takes the returned event and sets its dates again. The first-run tutorial and the teaching
 * funnel change several of these steps.
 */
#include "game/company/deliveries/DeliveryViews.h"

#include <algorithm>

#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Wording.h"
#include "game/services/AudioManager.h"
#include "game/services/SoundConstants.h"
#include "game/services/TrackingTools.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/navigation/NamedAnimator.h"
#include "game/world/AirlineInfo.h"
#include "game/world/ResourcesContainer.h"

using Vudide::LocalizedString;

COMPONENT(WaitingList::Delivery)
COMPONENT(WaitingList::DeliveryOverlay)

namespace {

// The longest time the overlay waits for the waiting list before it asks its question anyway.
constexpr double LongestWaitForList = 2;  // seconds

bool InFirstTutorial() { return Single<API_CV_Info>().IsInTuto; }

// True also means the missing resources overlay has been opened, so a caller has only to stop.
bool LacksCoins(std::int64_t price) {
  return MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::ZURedod, price);
}

void ShowIlsabetExplanation() {
  Doors::ShowGuideText(LocalizedString::FromKey("Popup/Tuto/Delivery/Ilsabet")
                           .Replace("#AMOUNT", Wording::Coins(Single<ResourcesContainer>().ZuRedod.Value())));
}

}  // namespace

std::string PayingConfirmationText(std::int64_t coins, const std::string& task) {
  return LocalizedString::FromKey("MenuRoot/WaitingList/PopupValidation/Paying/Label")
      .Replace("#AMOUNT", WriteNumber(coins))
      .Replace("#TASK", task);
}

// ---------------------------------------------------------------- Both

template <class T>
void IDelivery<T>::OnCreated() {
  _speedUpHandler->OnSpeedUpRequestFinished().Add(
      Lifetime(), [this](const SpeedUpHandler::Response& response) { OnSpeedUpRequestFinished(response); });
}

template <class T>
const DeliveryData::DeliveryPathsAndKeys& IDelivery<T>::PathsAndKeys() const {
  return DeliveryData::GetDeliveryPathsAndKeys(_deliveryData->Type());
}

// The delivery has to be stored first, because PathsAndKeys, InitDates and the speed-up handler
// all work from _deliveryData.
template <class T>
void IDelivery<T>::Show(T delivery, const DateTime& serverDateTime) {
  _deliveryData = std::move(delivery);
  CVTools::ApplySprite(*_sprite, PathsAndKeys().GetSprite());
  _statusLabel->SetText(PathsAndKeys().GetCatchPhrase());
  _textLabel->SetText(_deliveryData->Text());
  InitDates(serverDateTime);
  _speedUpHandler->Init(*_deliveryData);
}

// Also runs again after a request that left the delivery running, so it resets the button, the
// countdown and the label together.
template <class T>
void IDelivery<T>::InitDates(const DateTime& serverDateTime) {
  SetDeliverButton(DeliverButtonMode::Pay, _deliveryData->Cost());
  StartCountdown(*_deliveryClock, *_deliveryData, serverDateTime);
  _remainingTimeLabel->SetText(Translation("Deliveries/TimeLeft"));
  // Comes after SetDeliverButton, which writes to the same object; the other way round, the price
  // would replace the tutorial's text.
  if (InFirstTutorial() && _deliveryData->Type() != DeliveryType::Fake) {
    SetTextOf(*_payButton->Object(), Translation("MenuRoot/AnchorDrawer/Delivery/Aircraft/Tuto"));
  }
}

template <class T>
void IDelivery<T>::SetDeliverButton(DeliverButtonMode buttonMode, std::int64_t amount) {
  // Only the Pay mode appends the price; in Free mode the amount passed in is ignored.
  const std::string price = buttonMode == DeliverButtonMode::Pay ? " " + Wording::Coins(amount) : "";
  SetTextOf(*_payButton->Object(), PathsAndKeys().GetDeliverPhrase() + price);
  // The mode is stored before the refresh, so that the deliver-all system finds the new state.
  _currentButtonMode = buttonMode;
  WaitingList::RefreshDeliverAllSystem();
}

template <class T>
void IDelivery<T>::ShowEnded() {
  SetDeliverButton(DeliverButtonMode::Free, 0);
  _remainingTimeLabel->SetText(Translation("MenuRoot/WaitingList/Delivery/Ended"));
}

template <class T>
std::string IDelivery<T>::GetDefaultConfirmationText() const {
  return PayingConfirmationText(_deliveryData->Cost(), PathsAndKeys().GetTask());
}

// Returns the opened popup, to which the caller can still add a close action.
template <class T>
ConfirmationPopup& IDelivery<T>::OpenConfirmationPopup(const std::string& confirmation) {
  // A refresh may take the row away while the player reads.
  return WaitingList::OpenConfirmationPopup(std::string(PathsAndKeys().TypeDeliverPhraseLocKey), confirmation,
                                            [view = Ref(this)] {
                                              if (view) view->AccelerateDelivery();
                                            });
}

template <class T>
void IDelivery<T>::AccelerateDelivery() {
  AudioManager::Instance().PlayOneShot(SoundConstants::AccelerateDelivery);
  RequestDelivery();
}

// The template's bodies are in this source file, so other files can link only against the
// instances named here. A further delivery type needs its own line.
template class IDelivery<SingleDeliveryData>;
template class IDelivery<ListDeliveryData>;

// ---------------------------------------------------------------- A row

void WaitingList::Delivery::Init(const SingleDeliveryData& delivery) {
  Show(delivery, Single<ServerTime>().Time());
  _zuRedodActionIdProperty.SetValue(delivery.ZuRedodActionId());
  // Rows with a negative id get no particles in the tutorial.
  if (InFirstTutorial() && Id() >= 0) _particleView->ShowParticules();
}

bool WaitingList::Delivery::BelongToCurrentFunnel() const {
  return Doors::InTeachingFunnel() && Doors::FunnelHasAction(_deliveryData->ZuRedodActionId());
}

// The base call records the mode first, and the style is chosen after it. The tutorial uses the
// free style even while the mode is Pay.
void WaitingList::Delivery::SetDeliverButton(DeliverButtonMode buttonMode, std::int64_t amount) {
  IDelivery::SetDeliverButton(buttonMode, amount);
  const bool costsNothing = IsFree() || InFirstTutorial();
  _payButton->Object()->Require<UISpriteStyleApplier>().SetStyle(costsNothing ? _freeStyle : _payStyle);
}

// Free deliveries go out without a question. In the tutorial the coins are still checked, but the
// question has its own text, without price or task, and closing it brings up the next explanation.
void WaitingList::Delivery::Deliver() {
  if (IsFree()) return RequestDelivery();
  if (LacksCoins(_deliveryData->Cost())) return;
  if (!InFirstTutorial()) {
    OpenConfirmationPopup(GetDefaultConfirmationText());
    return;
  }
  ConfirmationPopup& question =
      OpenConfirmationPopup(Translation("MenuRoot/AnchorDrawerWaitingList/PopupValidation/Free/Label"));
  TrackingTools::AnalyticsTrackEvent("step15_3");
  Doors::ShowGuideText("");
  question.AddCloseAction([] {
    if (Single<AirlineInfo>().Id() != 0) ShowIlsabetExplanation();  // a logout closes it, too
  });
}

void WaitingList::Delivery::OnSpeedUpRequestFinished(const SpeedUpHandler::Response& response) {
  // Nothing to update here: a validated delivery is finished, and this row only has to deal with
  // one that still runs.
  if (response.SpeedUpEventHasBeenValidated()) return;
  // The price and the countdown are then set from the new record, with the response's time as the
  // present.
  _deliveryData.emplace(response.incomingEvent);
  InitDates(response.GetIrlDateTime());
}

// ---------------------------------------------------------------- After a purchase

void WaitingList::DeliveryOverlay::OnCreated() {
  IDelivery::OnCreated();
  // When a new overlay is created while an older one is registered, the new one takes its place.
  SceneSingle<DeliveryOverlay>::Register(this, Wins::Latest);
  Doors::CloseDeliveryPopup.Open(Lifetime(), [this] { ClosePopup(); });
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { ClosePopup(); });
}

void WaitingList::DeliveryOverlay::OpenWithoutLoading(const std::vector<Event>& events, const DateTime& serverDateTime,
                                                      const std::string& titleKey) {
  // An empty list throws here, before front() and size() - 1 below can go wrong on it.
  Show(ListDeliveryData(events), serverDateTime);
  // Only the first is named: the others are more of it, or others.
  const auto isLikeFirst = [&](const Event& event) { return event.label == events.front().label; };
  // Three events with one label show "×3"; three with different labels show "+2", for the two
  // beside the one named. A single event shows no count.
  const std::string count =
      std::ranges::all_of(events, isLikeFirst) ? Format("×{0}", events.size()) : Format("+{0}", events.size() - 1);
  _countLabel->SetText(events.size() > 1 ? count : "");
  // In the teaching funnel the popup isn't opened; the player is taken straight to the waiting
  // list.
  if (Doors::InTeachingFunnel()) return GoToDelivery();
  if (_popup->IsOpen()) _popup->CloseWithoutAnimation();
  _popup->Open(titleKey);
  if (InFirstTutorial()) _payButton->Object()->Require<Engine::Image>().SetAlpha(1);
}

// The countdown is that of the first event, but the price is that of all.
void WaitingList::DeliveryOverlay::InitDates(const DateTime& serverDateTime) {
  IDelivery::InitDates(serverDateTime);
  // The whole group becomes free only when its last event is due. If that has already passed, the
  // wait is 0 rather than negative.
  const double seconds = std::max((_deliveryData->LastEndDate() - serverDateTime).TotalSeconds(), 0.0);
  _allDue.Set(Timer(RealSeconds(seconds)) | Subscribe([this] { ShowEnded(); }));
}

// Stops a confirmation that is still waiting for the list, so that no question turns up after the
// popup has been dismissed.
void WaitingList::DeliveryOverlay::ClosePopup() {
  _confirming.Stop();
  if (_popup->IsOpenProperty().Value()) _popup->Close();
}

void WaitingList::DeliveryOverlay::GoToDelivery() {
  ClosePopup();
  WaitingList::Open();
}

void WaitingList::DeliveryOverlay::Deliver() {
  // Ignores a press on a closed popup and a second press while the first is still waiting for the
  // list.
  if (!_popup->IsOpenProperty().Value() || _confirming) return;
  if (InFirstTutorial()) return GoToDelivery();
  if (IsFree()) {
    RequestDelivery();
    return ClosePopup();
  }
  if (!LacksCoins(_deliveryData->Cost())) _confirming = Start(ConfirmOverWaitingList());
}

// Opens the waiting list, waits a frame at a time until it is shown, and then asks the question
// over it. If the list doesn't appear in time, the question is asked all the same.
Routine WaitingList::DeliveryOverlay::ConfirmOverWaitingList() {
  WaitingList::Open();
  const Engine::Clock& clock = Game::Current().Clock();
  const double latest = clock.RealTime() + LongestWaitForList;
  const auto isShown = [] { return WaitingList::Instance() && WaitingList::Instance()->IsOpen(); };
  while (!isShown() && clock.RealTime() < latest) co_await Frames(1);
  // The popup may have been closed during the wait, for example by a logout; the question is then
  // dropped.
  if (!_popup->IsOpenProperty().Value()) co_return;
  OpenConfirmationPopup(GetDefaultConfirmationText());
  // Closes the popup directly, since ClosePopup would also stop _confirming, the very routine that
  // is running here.
  _popup->Close();
}

void WaitingList::DeliveryOverlay::OnSpeedUpRequestFinished(const SpeedUpHandler::Response& response) {
  if (response.SpeedUpEventHasBeenValidated()) return ClosePopup();
  // Only the first event is replaced. The others keep their dates, which LastEndDate still takes
  // into account when the timer is set again.
  _deliveryData->RefreshFirstEvent(response.incomingEvent);
  InitDates(response.GetIrlDateTime());
}

namespace {

// While the first-run tutorial runs, only its button leaves it.
class DeliveryPopup : public MicroPopup {
 public:
  void Open(const std::string& overrideTitleTranslationKey, const std::string& spriteName) override {
    MicroPopup::Open(overrideTitleTranslationKey, spriteName);
    // Applied after the base class has opened the popup, at each opening, as the tutorial may be
    // over by the next one.
    if (InFirstTutorial()) DisableManualClose();
  }
  FIELDS(DeliveryPopup, MicroPopup, _animator, _goToDelivery)

 private:
  void AnimatePopupOpening() override {
    MicroPopup::AnimatePopupOpening();
    _animator->Play("Small&DeliveryRewardOpen");
    // The extra way to the waiting list is offered only outside the tutorial, where the main
    // button already leads there.
    if (_goToDelivery) _goToDelivery->SetActive(!InFirstTutorial());
  }
  void AnimatePopupClosing() override {
    MicroPopup::AnimatePopupClosing();
    _animator->Play("Small&DeliveryRewardClose");
    if (_goToDelivery) _goToDelivery->SetActive(false);
  }
  // Swallows the back action during the tutorial, which would otherwise get round the disabled
  // manual close.
  void BackAction() override {
    if (!InFirstTutorial()) MicroPopup::BackAction();
  }

  Ref<NamedAnimator> _animator;
  Ref<Engine::Object> _goToDelivery;  // may be missing
};
COMPONENT(DeliveryPopup)

}  // namespace
