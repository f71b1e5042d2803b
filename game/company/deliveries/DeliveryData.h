#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/world/Deliveries.h"

// What the screens know of a delivery beyond its record: the texts and the icon of its kind, and groups.
namespace DeliveryData {

// A key is empty where the kind has no such text.
struct DeliveryPathsAndKeys {
  std::string_view _typeCatchPhraseLocKey;
  std::string_view TypeDeliverPhraseLocKey;
  std::string_view _typeIconSpriteName;
  std::string_view TypeTaskLocKey;
  std::string_view NotificationTitleKey = {};
  std::string_view NotificationBodyKey = {};

  std::string GetCatchPhrase() const;
  std::string GetDeliverPhrase() const;
  std::string GetTask() const;
  std::string_view GetSprite() const { return _typeIconSpriteName; }
};
const DeliveryPathsAndKeys& GetDeliveryPathsAndKeys(DeliveryType type);

void ScheduleNotificationWhenNecessary(const SingleDeliveryData& delivery, const DateTime& serverTime);
void CancelNotification(const SingleDeliveryData& delivery);

}  // namespace DeliveryData

// Events that were made together, such as the aircraft of one order. The first one stands for all.
class ListDeliveryData {
 public:
  using Event = APIJSON::EVENT::Event;

  explicit ListDeliveryData(std::vector<Event> events);  // at least one

  DeliveryType Type() const;
  DateTime CreationDate() const { return GetFirstEvent().createdAt.GetDateTime(); }
  DateTime EndDate() const { return GetFirstEvent().finishAt.GetDateTime(); }
  DateTime InitialEndDate() const;
  DateTime LastEndDate() const;
  int DeltaSpeedUpSec() const;
  const std::string& Text() const { return GetFirstEvent().label; }
  std::int64_t Cost() const;  // of all of them
  std::vector<int> Ids() const;

  const Event& GetFirstEvent() const { return _events.front(); }
  void RefreshFirstEvent(const Event& event) { _events.front() = event; }

  bool operator==(const ListDeliveryData&) const = default;

 private:
  std::vector<Event> _events;
};
