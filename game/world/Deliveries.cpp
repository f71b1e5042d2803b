/*
 * Wraps a server event as something to wait for, hands it to the notification door and derives its
 * kind and the time saved.
 */
#include "game/world/Deliveries.h"

#include <utility>

#include "game/world/Doors.h"

SingleDeliveryData::SingleDeliveryData(const APIJSON::EVENT::Event& event) : _event(event) {
  // The event is stored by now, so the door can read its dates. Copying a delivery doesn't come
  // through here and schedules nothing.
  Doors::ScheduleDeliveryNotification(*this);
}

int SingleDeliveryData::DeltaSpeedUpSec() const {
  // An end moved from 12:00 to 11:45 gives 900. Without an initial end date both dates are equal
  // and the result is 0.
  return Engine::ToInt32((InitialEndDate() - EndDate()).TotalSeconds());
}

DeliveryType SingleDeliveryData::GetTypeFromString(std::string_view type, bool isRental) {
  if (type == "aircraft") return isRental ? DeliveryType::RentedAircraft : DeliveryType::BoughtAircraft;
  static constexpr std::pair<std::string_view, DeliveryType> Types[] = {
      {"loan", DeliveryType::Loan},
      {"research", DeliveryType::Research},
      {"maintenance", DeliveryType::Maintenance},
      {"iataTraining", DeliveryType::Training},
      {"mafia", DeliveryType::Laboratory},
      {"freeze", DeliveryType::Subsidiary},
      {"unfreeze", DeliveryType::HubRecovery},
  };
  for (const auto& [name, kind] : Types) {
    if (name == type) return kind;
  }
  return DeliveryType::Fake;
}
