/*
 * The overlay that lists pending deliveries mirrors a shared reactive collection: its add, remove,
 * replace and reset events create, update or destroy rows. Row creation is spread over frames, so
 * a delivery may sit in a queue before it has a row, and code that looks for one has to consider
 * both places. When a burst of changes is over, the rows are sorted and the buttons and the
 * grouped notification are brought up to date. Collecting goes through server requests whose
 * replies refresh the resources first and then go to DeliveryHelper. Static entry points look up
 * the registered instance and do nothing to the overlay when there is none.
 */
#include "game/company/deliveries/WaitingList.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/EventCalls.h"
#include "game/api/LoadingCalls.h"
#include "game/company/deliveries/DeliveryHelper.h"
#include "game/company/deliveries/DeliveryViews.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/Collections.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/notifications/NotificationHandler.h"
#include "game/notifications/badges/WaitingListNotificationBadge.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DataContainer.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"

namespace EVENT = APIJSON::EVENT;

COMPONENT(WaitingList)
FIELDS_DEFINED(WaitingList, SideOverlay, _rowTemplate, _grid, _scrollView, _noDeliveryLabel,
               _finishedEventsDeliveryButtonToggler, _deliverAllButtonToggler, _deliveryChanel)

namespace {

constexpr double BurstOfChanges = 0.3;  // seconds
constexpr int RowsAFrame = 10;

// What the tutorial switches off doesn't stay off for the next account.
struct WaitingListSwitches : ReactiveSingleton {
  WaitingListSwitches() : ReactiveSingleton(true) {}
  void Drop() override {
    ReactiveSingleton::Drop();
    enableRequestOnDisplay = isUIEnabled = true;
  }
  bool enableRequestOnDisplay = true;
  bool isUIEnabled = true;
};

const ReadOnlyCollection<SingleDeliveryData>& DeliveryList() { return Single<DataContainer>().DeliveryList(); }

std::string LabelOf(int id) {
  const auto found = std::ranges::find(DeliveryList(), id, &SingleDeliveryData::Id);
  // An id that is no longer in the list gives an empty label instead of an error.
  return found == DeliveryList().end() ? "" : found->Text();
}

std::string DeliverAllText(const std::string& amount) {
  return ReplaceAll(Translation("MenuRoot/WaitingList/DeliveryAll"), "#AMOUNT", amount);
}

// For nothing it has no price: that stands behind the colon.
std::string DeliverAllCaption(std::int64_t amount) {
  const std::string text = DeliverAllText(Wording::Count(amount));
  // With an amount of 0, a text such as "Collect: 0" is cut to "Collect". A translation without a
  // colon is kept whole, because substr then runs to the end.
  return amount == 0 ? std::string(Trim(text.substr(0, text.find(':')))) : text;
}

class DeliverEventFinishedButton : public RazezurudButton {
  void ClickAction() override {
    Api::EventCalls::ValidateEnded() |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [](const EVENT::ValidateEndedEventResponse& reply) {
          Single<ResourcesContainer>().ActualizeResources();
          DeliveryHelper::OnEventEndedValidated(reply);
        });
  }
};
COMPONENT(DeliverEventFinishedButton)

}  // namespace

void WaitingList::OnStart() {
  // A list from a newly loaded scene takes the place of an earlier one, so the static methods
  // reach the newest.
  SceneSingle<WaitingList>::Register(this, Wins::Latest);
  const auto& list = DeliveryList();
  // The deliveries already present are replayed as additions, so first rows and later ones are
  // made in the same way.
  ObserveAddStartingWithCurrentItems(list) |
      Subscribe(Lifetime(), [this](const auto& added) { OnDeliveryInserted(added.index, added.value); });
  list.ObserveRemove() | Subscribe(Lifetime(), [this](const auto& removed) { OnDeliveryRemoved(removed.value); });
  list.ObserveReplace() | Subscribe(Lifetime(), [this](const auto& change) { OnDeliveryReplaced(change.newValue); });
  list.ObserveReset() | Subscribe(Lifetime(), [this] { OnDeliveriesAllFinished(); });
  // The first signal is dropped because OnStart calls the same handler itself below. After that,
  // the handler waits until 0.3 seconds have passed without a change, so forty additions in quick
  // succession cause one sort instead of forty.
  ObserveCollectionChanges(list) | Skip(1) | Debounce(Seconds(BurstOfChanges)) |
      Subscribe(Lifetime(), [this] { OnDeliveriesModificationsFinished(); });
  // Several price changes within a frame end in a single refresh, at the end of that frame.
  _pricesChanged | LastOfFrame() | Subscribe(Lifetime(), [this] { RefreshButtons(); });
  Single<Texts>().LanguageChanges() | Subscribe(Lifetime(), [this] {
    // Replacing a delivery by itself runs the row's Init again, which lets it take its texts in
    // the new language.
    for (const SingleDeliveryData& delivery : DeliveryList()) OnDeliveryReplaced(delivery);
    RefreshButtons();
  });
  // EnableUI may have switched navigation off for the tutorial, and a logout in the middle of it
  // mustn't leave it off.
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { Panel().EnableNavigationButtons(true); });
  OnDeliveriesModificationsFinished();
}

// ---------------------------------------------------------------- Opening and closing

void WaitingList::Open() {
  WaitingList* list = Instance();
  if (!list) return;
  list->Panel().Open(true);
  // Opening the panel may not succeed, so the overlay is shown just when the panel really is open.
  if (list->Panel().IsOpen()) list->Panel().DisplayOverlay(*list);
}

void WaitingList::Display() {
  SideOverlay::Display();
  if (Single<WaitingListSwitches>().enableRequestOnDisplay) StartRefreshWaitingListRequest();
  // Adverts are renewed once their refresh time has been reached. Before that, showing the list
  // costs no such request.
  if (Single<ServerTime>().Time() < Single<LoadingContainer>().TimeUntilSpeedupRefresh()) return;
  // The slot holds the running call, so showing the list again meanwhile doesn't send a second
  // one.
  if (!_renewingAdverts.Occupied()) _renewingAdverts.Set(Api::LoadingCalls::UpdateAds() | SubscribeSilently());
}

void WaitingList::Close() {
  SideOverlay::Close();
  if (IsOpen()) {
    // The rows and the remembered ids are cleared together. If the ids stayed, the next
    // replacement of a row would highlight it again.
    for (const Ref<Delivery>& row : _deliveries) row->SetHighlight(false);
    _idsOfDeliveriesToHighlight.clear();
  }
  // The member is emptied before the question is closed, so whatever the closing sets off finds no
  // question here. One that the player has already answered is merely forgotten.
  const Ref<ConfirmationPopup> question = std::exchange(_confirmationPopup, nullptr);
  if (question && question->IsOpenProperty().Value()) question->Close();
}

void WaitingList::ClosePanelIfShown() const {
  if (IsOpen()) Panel().CloseIfOpened();
}

void WaitingList::StartRefreshWaitingListRequest() {
  // EventList may give no call, in which case nothing is requested.
  if (const auto call = Api::EventCalls::EventList()) *call | SubscribeWithDefaultErrorAndRetryPopup(Lifetime());
}

void WaitingList::OpenDeliveryOverlayWithEvent(const Event& event, const DateTime& serverTime,
                                               const std::string& titleKey) {
  OpenDeliveryOverlayWithEvents({event}, serverTime, titleKey);
}

void WaitingList::OpenDeliveryOverlayWithEvents(const std::vector<Event>& events, const DateTime& serverTime,
                                                const std::string& titleKey) {
  DeliveryOverlay* overlay = DeliveryOverlay::Instance();
  if (overlay && !events.empty()) overlay->OpenWithoutLoading(events, serverTime, titleKey);
}

// ---------------------------------------------------------------- Rows

WaitingList::Delivery* WaitingList::FindRow(int id) const {
  // Searches finished rows, not the queue. A null result can therefore mean that the delivery is
  // still waiting for its row.
  const auto row = std::ranges::find(_deliveries, id, [](const Ref<Delivery>& one) { return one->Id(); });
  return row == _deliveries.end() ? nullptr : row->Get();
}

void WaitingList::MakeRow(std::size_t index, const SingleDeliveryData& delivery) {
  ++_rowsMadeInFrame;
  Delivery& row = _rowTemplate->Copy(_grid.Get())->Require<Delivery>();
  // This vector is in order of creation. The order on screen is that of the grid's children, set
  // on the next line and later by SortRows.
  _deliveries.emplace_back(&row);
  row.Object()->SetSiblingIndex(static_cast<int>(index));
  row.Init(delivery);
  // Comes from the remembered ids, so a delivery that had to wait for its row still appears as
  // new.
  row.SetHighlight(_idsOfDeliveriesToHighlight.contains(delivery.Id()));
}

void WaitingList::OnUpdate() {
  // The allowance is renewed once a frame. Of 25 deliveries arriving together on a fresh
  // allowance, 10 get their rows at once, 10 in the next frame and 5 in the one after.
  _rowsMadeInFrame = 0;
  if (_waitingForRow.empty()) return;
  for (; !_waitingForRow.empty() && _rowsMadeInFrame < RowsAFrame; _waitingForRow.pop_front()) {
    MakeRow(_deliveries.size(), _waitingForRow.front());
  }
  // Queued rows were added at the end, so they are sorted when the last of them exists. Sorting
  // after each batch would be wasted work.
  if (_waitingForRow.empty()) SortRows();
}

void WaitingList::OnDeliveryInserted(std::size_t index, const SingleDeliveryData& delivery) {
  if (!_isIgnoringHighlightForInitialisation) _idsOfDeliveriesToHighlight.insert(delivery.Id());
  // The index is lost when the delivery is queued. That does no harm, as SortRows places the row
  // once the queue is empty.
  _rowsMadeInFrame < RowsAFrame ? MakeRow(index, delivery) : _waitingForRow.push_back(delivery);
}

void WaitingList::OnDeliveryRemoved(const SingleDeliveryData& delivery) {
  // A delivery still in the queue has no row to destroy, so cancelling its notification is enough.
  if (std::erase_if(_waitingForRow, [&](const SingleDeliveryData& one) { return Same(one, delivery); }) > 0) {
    return DeliveryData::CancelNotification(delivery);
  }
  Delivery* row = FindRow(delivery.Id());
  if (!row) return;
  row->CancelNotificationInstant();
  // Taken out of the vector before its object is destroyed, so a later search can't return a dying
  // row.
  std::erase_if(_deliveries, [row](const Ref<Delivery>& one) { return one.Get() == row; });
  row->Object()->Destroy();
}

void WaitingList::OnDeliveryReplaced(const SingleDeliveryData& delivery) {
  if (Delivery* row = FindRow(delivery.Id())) {
    row->Init(delivery);
    return row->SetHighlight(_idsOfDeliveriesToHighlight.contains(delivery.Id()));
  }
  // Without a row, the waiting copy is exchanged in place. It keeps its turn, and its row will be
  // made from the new data.
  const auto waiting = std::ranges::find(_waitingForRow, delivery.Id(), &SingleDeliveryData::Id);
  if (waiting != _waitingForRow.end()) {
    *waiting = delivery;
    return;
  }
  Logs::Warning.Warning().Write(
      Format("Cannot find delivery with id: {0}\nThe event will added by force in the list at index {1}", delivery.Id(),
             _deliveries.size()));
  // A replacement for an unknown id is treated as an arrival, including the highlight and the
  // limit of rows per frame.
  OnDeliveryInserted(_deliveries.size(), delivery);
}

void WaitingList::OnDeliveriesAllFinished() {
  // Both containers are emptied before their former contents are worked through, so a call back
  // into this list during the loops finds them already empty.
  for (const SingleDeliveryData& delivery : std::exchange(_waitingForRow, {}))
    DeliveryData::CancelNotification(delivery);
  for (const Ref<Delivery>& row : std::exchange(_deliveries, {})) {
    row->CancelNotificationInstant();
    row->Object()->Destroy();
  }
}

void WaitingList::OnDeliveriesModificationsFinished() {
  _noDeliveryLabel->SetActive(DeliveryList().Empty());
  // Collecting everything at once isn't offered in the tutorial, even when there are deliveries.
  _deliverAllButtonToggler->Enable(!DeliveryList().Empty() && !Single<API_CV_Info>().IsInTuto);
  RefreshButtons();
  SortRows();
  // Movement is stopped first, since a scroll still in motion could carry the view away from the
  // place set next.
  _scrollView->Stop();
  _scrollView->SetPlace({0, 1});
  // While this flag is set, insertions aren't remembered for highlighting. From here on, a
  // delivery that arrives counts as new.
  _isIgnoringHighlightForInitialisation = false;
  WaitingListNotificationBadge::RefreshWaitinglist();
  ScheduleNotificationForGroupedMaintenances();
}

// Those of a teaching funnel, then the new ones, then the nearest.
void WaitingList::SortRows() {
  using Rank = std::tuple<bool, bool, TimeSpan>;
  std::vector<std::pair<Rank, Engine::Object*>> rows;
  for (Engine::Object* object : _grid->Children()) {
    const Delivery& row = object->Require<Delivery>();
    // The flags are negated because false sorts before true. A funnel row with 300 seconds left
    // thus precedes a highlighted one with 20, which precedes a plain one with 5.
    rows.push_back({{!row.BelongToCurrentFunnel(), !row.Highlight(), row.RemainingTimeSpan()}, object});
  }
  // Rows of equal rank keep their present order, so they don't swap places from one sort to the
  // next.
  std::ranges::stable_sort(rows, {}, [](const auto& row) { return row.first; });
  for (int index = 0; const auto& [rank, object] : rows) {
    // Places are settled from the front, so a row that is already right isn't touched, and moving
    // one doesn't disturb those before it.
    if (_grid->Child(index) != object) object->SetSiblingIndex(index);
    ++index;
  }
}

// Maintenance comes by the dozen, so there is one notification for all of it.
void WaitingList::ScheduleNotificationForGroupedMaintenances() const {
  const DateTime now = Single<ServerTime>().Time();
  // Starts at the present, so maintenance that has ended can't move it. With ends in 600 and 1800
  // seconds, the notification is due in 1800. If nothing lies ahead, the value stays at now and
  // the notification is cancelled below.
  DateTime last = now;
  for (const SingleDeliveryData& delivery : DeliveryList()) {
    if (delivery.Type() == DeliveryType::Maintenance) last = std::max(last, delivery.EndDate());
  }
  if (last == now) return NotificationHandler::CancelNotification(NotificationIdentifier::GroupedMaintenances);
  NotificationHandler::ScheduleNotification(
      NotificationIdentifier::GroupedMaintenances,
      Translation(NotificationsConstants::GroupedMaintenanceLocalisationTitleKey),
      Translation(NotificationsConstants::GroupedMaintenanceLocalisationContentKey), _deliveryChanel,
      Engine::ToInt32((last - now).TotalSeconds()));
}

// ---------------------------------------------------------------- The two buttons

bool WaitingList::IsThereAnyFinishedDelivery() const {
  return std::ranges::any_of(_deliveries, [](const Ref<Delivery>& row) { return row->IsFree(); });
}

void WaitingList::RefreshDeliverAllSystem() {
  // Sends a signal instead of refreshing directly, so many callers in one frame share one refresh.
  if (WaitingList* list = Instance()) list->_pricesChanged.Next({});
}

void WaitingList::RefreshButtons() {
  SetTextOf(*_deliverAllButtonToggler->Object(), DeliverAllCaption(DeliveryHelper::GetTotalDeliveryPrice()));
  // Asks the tutorial's switch as well, or a price change would bring back a button that EnableUI
  // has hidden.
  _finishedEventsDeliveryButtonToggler->Enable(Single<WaitingListSwitches>().isUIEnabled &&
                                               IsThereAnyFinishedDelivery());
}

void WaitingList::ValidateAllTasks() {
  // A lone delivery is collected through its own row. The queue is checked too, since a single row
  // may have others still waiting behind it.
  _deliveries.size() == 1 && _waitingForRow.empty() ? _deliveries.front()->Deliver() : StartValidateAll();
}

void WaitingList::StartValidateAll() {
  const std::int64_t total = DeliveryHelper::GetTotalDeliveryPrice();
  // Nothing to pay means nothing to confirm, so the request goes out directly.
  if (total < 1) return ValidateAll();
  // Stops here when the overlay for missing resources has opened, so the player isn't asked to
  // confirm a price they can't pay.
  if (MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::ZURedod, total)) return;
  OpenConfirmationPopup(DeliverAllText(WriteNumber(total)),
                        PayingConfirmationText(total, Translation("MenuRoot/WaitingList/PopupValidation/Tasks")),
                        Action(this, &WaitingList::ValidateAll));
}

// ---------------------------------------------------------------- Collecting

void WaitingList::ValidateAll() {
  Api::EventCalls::ValidateAll() |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const EVENT::ValidateAllEvent& reply) {
        Single<ResourcesContainer>().ActualizeResources();
        DeliveryHelper::OnAllEventsValidated(reply);
        ClosePanelIfShown();
      });
}

void WaitingList::ValidateMultipleTasks(const std::vector<int>& ids) {
  WaitingList* list = Instance();
  if (!list) return;
  // The label is looked up now, because the delivery may have left the list when the reply
  // arrives. The first id names the whole group, so the ids mustn't be empty.
  const auto onValidated = [list, label = LabelOf(ids.front())](const EVENT::ValidatedEventResponse& reply) {
    Single<ResourcesContainer>().ActualizeResources();
    DeliveryHelper::OnEventValidated(reply, label);
    if (Doors::InTeachingFunnel()) list->ClosePanelIfShown();
  };
  // When a reply was lost, the second attempt is refused because the first one has collected them.
  const auto wasLost = Make<bool>(false);
  // Once set, the flag survives later attempts: a timeout followed by a refusal still counts as a
  // lost reply. Both callbacks share the one value.
  const auto onAttemptFailed = [wasLost](const std::exception_ptr& error) { *wasLost = *wasLost || IsTimeout(error); };
  const auto onError = [list, wasLost](const std::exception_ptr& error) {
    Api::WebRequest::HandleDefaultError(error);
    // After a lost reply the list may still show deliveries that are already collected, so it is
    // loaded again, unless the tutorial has switched such requests off.
    if (*wasLost && Single<WaitingListSwitches>().enableRequestOnDisplay) list->StartRefreshWaitingListRequest();
    if (Doors::InTeachingFunnel()) ErrorPopup::Instance().ClearCloseActions();  // its step starts again in this panel
  };
  // The order matters: DoOnError stands before the retry and sees the failure of each attempt,
  // while onError stands behind it and gets what the retry lets through.
  Api::EventCalls::Validate(ids) | Engine::DoOnError(onAttemptFailed) | RetryWithDefaultPopup() |
      Subscribe(list->Lifetime(), onValidated, onError);
}

ConfirmationPopup& WaitingList::OpenConfirmationPopup(const std::string& title, const std::string& content,
                                                      Action action) {
  ::ConfirmationPopup& question = HomePopupManager::Ask(title, content, std::move(action));
  // Remembered so that Close can take the question away together with the list. A newer question
  // replaces an older one here.
  if (WaitingList* list = Instance()) list->_confirmationPopup = &question;
  return question;
}

// ---------------------------------------------------------------- For the tutorial

void WaitingList::DisableWaitingListRefreshOnDisplay() { Single<WaitingListSwitches>().enableRequestOnDisplay = false; }

void WaitingList::EnableWaitingListRefreshOnDisplay(bool refreshWaitingList) {
  // The switch is set even when no list exists, so one that is displayed later requests its data
  // again.
  Single<WaitingListSwitches>().enableRequestOnDisplay = true;
  if (refreshWaitingList && Instance()) Instance()->StartRefreshWaitingListRequest();
}

void WaitingList::EnableUI(bool enable, bool showDeliveryButtons) {
  WaitingList* list = Instance();
  if (!list) return;
  // Stored as well as applied, because RefreshButtons runs again later and would otherwise decide
  // without it.
  Single<WaitingListSwitches>().isUIEnabled = enable;
  list->Panel().EnableNavigationButtons(enable);
  // The rows follow their own parameter, so a tutorial step can lock the panel and still leave
  // single deliveries collectable.
  for (const Ref<Delivery>& row : list->_deliveries) row->EnableDeliverButton(showDeliveryButtons);
  list->_deliverAllButtonToggler->Enable(enable);
  list->_finishedEventsDeliveryButtonToggler->Enable(enable);
}

// ---------------------------------------------------------------- Leaving a purchase

void CloseAllScreensAndPopups() {
  // The stack holder may be absent. The popups are closed in either case.
  if (const auto* holder = RazezurudScreenStackHolder::Instance()) VirazazExtensions::PopAll(holder->Stack());
  CVPopupManager::CloseAllPopup();
}
