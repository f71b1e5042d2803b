/*
 * Maps each kind of delivery to its texts and icon, plans the phone notification for its end, and
 * answers questions about a group of events as if it were one delivery. Notifications come in
 * through a door opened by a resident component, look up their texts in the table of kinds, and
 * are tied to the delivery's id so that they can be cancelled later. A group takes its type and
 * current end from its first event, while cost, ids and last end are gathered from all its events.
 */
#include "game/company/deliveries/DeliveryData.h"

#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Texts.h"
#include "game/notifications/NotificationHandler.h"
#include "game/world/Doors.h"

// ---------------------------------------------------------------- Kinds

namespace DeliveryData {
namespace {

// One row of the table below, found by its type.
struct Kind {
  DeliveryType type;
  DeliveryPathsAndKeys pathsAndKeys;
};
// The strings follow the field order of DeliveryPathsAndKeys: catch phrase, deliver phrase, icon,
// task, notification title, notification body. Rows with four strings leave the last two empty,
// and those kinds then get no notification. The Fake row must stay, because the lookup falls back
// on it.
constexpr Kind DeliveryPathsAndKeysByType[] = {
    {DeliveryType::BoughtAircraft,
     {"MenuRoot/WaitingList/Delivery/TitleBoughtAircraft", "MenuRoot/AnchorDrawer/Delivery/Aircraft/EndButton",
      "Delivery_picto_avion", "MenuRoot/WaitingList/PopupValidation/Aircraft",
      "MenuRoot/WaitingList/Delivery/Notification/Aircraft/Title",
      "MenuRoot/WaitingList/Delivery/Notification/Aircraft/Content"}},
    {DeliveryType::RentedAircraft,
     {"MenuRoot/WaitingList/Delivery/TitleRentedAircraft", "MenuRoot/AnchorDrawer/Delivery/Aircraft/EndButton",
      "Delivery_picto_avion", "MenuRoot/WaitingList/PopupValidation/Aircraft",
      "MenuRoot/WaitingList/Delivery/Notification/Aircraft/Title",
      "MenuRoot/WaitingList/Delivery/Notification/Aircraft/Content"}},
    {DeliveryType::Loan,
     {"MenuRoot/WaitingList/Delivery/TitleLoan", "MenuRoot/AnchorDrawer/Delivery/Loan/EndButton",
      "Delivery_picto_emprunt", "MenuRoot/WaitingList/PopupValidation/Loan",
      "MenuRoot/WaitingList/Delivery/Notification/Loan/Title",
      "MenuRoot/WaitingList/Delivery/Notification/Loan/Content"}},
    {DeliveryType::Research,
     {"MenuRoot/WaitingList/Delivery/TitleResearch", "MenuRoot/AnchorDrawer/Delivery/Research/EndButton",
      "Delivery_R_D", "MenuRoot/WaitingList/PopupValidation/Research",
      "MenuRoot/WaitingList/Delivery/Notification/Research/Title",
      "MenuRoot/WaitingList/Delivery/Notification/Research/Content"}},
    {DeliveryType::Maintenance,
     {"MenuRoot/WaitingList/Delivery/TitleMaintenance", "MenuRoot/AnchorDrawer/Delivery/Maintenance/EndButton",
      "Delivery_Picto_maintenance", "MenuRoot/WaitingList/PopupValidation/Maintenance"}},
    {DeliveryType::Training,
     {"MenuRoot/WaitingList/Delivery/TitleIATA", "MenuRoot/AnchorDrawer/Delivery/Training/EndButton",
      "Delivery_logo_staff", "MenuRoot/WaitingList/PopupValidation/Training",
      "MenuRoot/WaitingList/Delivery/Notification/Training/Title",
      "MenuRoot/WaitingList/Delivery/Notification/Training/Content"}},
    {DeliveryType::Laboratory,
     {"MenuRoot/WaitingList/Delivery/TitleLab", "MenuRoot/AnchorDrawer/Delivery/Lab/EndButton", "Picto_R&D",
      "MenuRoot/WaitingList/PopupValidation/Lab", "MenuRoot/WaitingList/Delivery/Notification/Lab/Title",
      "MenuRoot/WaitingList/Delivery/Notification/Lab/Content"}},
    {DeliveryType::Subsidiary,
     {"MenuRoot/WaitingList/Delivery/Subsidiary/Title", "MenuRoot/WaitingList/Delivery/Subsidiary/ButtonEnd",
      "Icon_Filiale", "MenuRoot/WaitingList/PopupValidation/Subsidiary"}},
    {DeliveryType::HubRecovery,
     {"MenuRoot/WaitingList/Delivery/HubRecovery/Title", "MenuRoot/WaitingList/Delivery/HubRecovery/ButtonEnd",
      "Icon_Filiale", "MenuRoot/WaitingList/PopupValidation/HubRecovery"}},
    {DeliveryType::Fake, {"", "MenuRoot/AnchorDrawer/Delivery/Fake/EndButton", "Delivery_picto_avion", ""}},
};

// Keeps an empty key away from Translation: a kind without such a text gives an empty string.
std::string TranslationOrNothing(std::string_view key) { return key.empty() ? "" : Translation(key); }

// A resident: the first deliveries come with the login, before any screen.
class DeliveryNotificationDoor : public Component {
  void OnCreated() override {
    // The door stays open for the component's lifetime. The server time is read at each call, so
    // the delay is counted from when the delivery comes in.
    Doors::ScheduleDeliveryNotification.Open(Lifetime(), [](const SingleDeliveryData& delivery) {
      ScheduleNotificationWhenNecessary(delivery, Single<ServerTime>().Time());
    });
  }
};
COMPONENT(DeliveryNotificationDoor)

}  // namespace

std::string DeliveryPathsAndKeys::GetCatchPhrase() const { return TranslationOrNothing(_typeCatchPhraseLocKey); }
std::string DeliveryPathsAndKeys::GetDeliverPhrase() const { return Translation(TypeDeliverPhraseLocKey); }
std::string DeliveryPathsAndKeys::GetTask() const { return TranslationOrNothing(TypeTaskLocKey); }

// Returns a reference into the constant table, valid for the whole run of the program. A type
// without a row is looked up once more as Fake; if the Fake row were gone, that second call would
// repeat without end.
const DeliveryPathsAndKeys& GetDeliveryPathsAndKeys(DeliveryType type) {
  const Kind* kind = std::ranges::find(DeliveryPathsAndKeysByType, type, &Kind::type);
  return kind == std::end(DeliveryPathsAndKeysByType) ? GetDeliveryPathsAndKeys(DeliveryType::Fake)
                                                      : kind->pathsAndKeys;
}

// Does nothing for a kind without a notification title or for a delivery that is already due.
void ScheduleNotificationWhenNecessary(const SingleDeliveryData& delivery, const DateTime& serverTime) {
  const DeliveryPathsAndKeys& keys = GetDeliveryPathsAndKeys(delivery.Type());
  // Seconds from the server's time to the end: an end at 12:10 seen at 12:00 gives 600, and an end
  // at 11:59 gives -60, which is turned away below.
  const double remaining = (delivery.EndDate() - serverTime).TotalSeconds();
  if (keys.NotificationTitleKey.empty() || remaining <= 0) return;
  NotificationHandler::ScheduleNotification(
      NotificationIdentifier::Delivery(delivery.Id()), Translation(keys.NotificationTitleKey),
      Translation(keys.NotificationBodyKey), NotificationsConstants::DeliveryChannel, Engine::ToInt32(remaining));
}

void CancelNotification(const SingleDeliveryData& delivery) {
  // Builds the identifier from the delivery's id exactly as the scheduling does; if the two
  // differed, the notification would still go off.
  NotificationHandler::CancelNotification(NotificationIdentifier::Delivery(delivery.Id()));
}

}  // namespace DeliveryData

// ---------------------------------------------------------------- Groups

ListDeliveryData::ListDeliveryData(std::vector<Event> events) : _events(std::move(events)) {
  // GetFirstEvent reads front() unchecked, so an empty group has to be refused here, before
  // another method can touch it.
  if (_events.empty()) throw std::invalid_argument("A group of deliveries is empty");
}

DeliveryType ListDeliveryData::Type() const {
  // The rental flag goes in with the type's name, as the table has separate rows for bought and
  // rented aircraft.
  return SingleDeliveryData::GetTypeFromString(GetFirstEvent().type, GetFirstEvent().isRental);
}

// Takes the first initial end date found in the group, in the events' order; when no event carries
// one, the current end stands in and DeltaSpeedUpSec comes to 0.
DateTime ListDeliveryData::InitialEndDate() const {
  for (const Event& event : _events) {
    if (event.initialEndDate) return event.initialEndDate.GetDateTime();
  }
  return EndDate();
}

// The moment when the whole group is due. Events may end apart: with ends at 10:00, 10:30 and
// 10:15 this is 10:30, while EndDate stays at 10:00.
DateTime ListDeliveryData::LastEndDate() const {
  DateTime last = EndDate();
  for (const Event& event : _events) last = std::max(last, event.finishAt.GetDateTime());
  return last;
}

// How many seconds the end has moved forward: from 12:00 to 11:30 gives 1800.
int ListDeliveryData::DeltaSpeedUpSec() const { return Engine::ToInt32((InitialEndDate() - EndDate()).TotalSeconds()); }

std::int64_t ListDeliveryData::Cost() const {
  std::int64_t cost = 0;
  for (const Event& event : _events) cost += event.amount;
  return cost;
}

std::vector<int> ListDeliveryData::Ids() const {
  std::vector<int> ids;
  for (const Event& event : _events) ids.push_back(event.id);
  return ids;
}
