#pragma once

#include <string>
#include <string_view>

#include "game/world/records/Events.h"

enum class DeliveryType {
  BoughtAircraft,
  RentedAircraft,
  Loan,
  Research,
  Maintenance,
  Training,
  Laboratory,
  Subsidiary,
  HubRecovery,
  Fake,  // of a kind that this client doesn't know
};
ENUM_NAMES(DeliveryType, BoughtAircraft, RentedAircraft, Loan, Research, Maintenance, Training, Laboratory, Subsidiary,
           HubRecovery, Fake)

// One thing that the player waits for. Making one from the server's event schedules its notification.
class SingleDeliveryData {
 public:
  explicit SingleDeliveryData(const APIJSON::EVENT::Event& event);

  int Id() const { return _event.id; }
  DeliveryType Type() const { return GetTypeFromString(_event.type, _event.isRental); }
  DateTime CreationDate() const { return _event.createdAt.GetDateTime(); }
  DateTime EndDate() const { return _event.finishAt.GetDateTime(); }
  DateTime InitialEndDate() const { return _event.initialEndDate ? _event.initialEndDate.GetDateTime() : EndDate(); }
  int DeltaSpeedUpSec() const;  // what speed-ups have cut off
  const std::string& Text() const { return _event.label; }
  int Cost() const { return _event.amount; }  // coins to end it now
  int ZuRedodActionId() const { return _event.cvcoinsactionid; }

  static DeliveryType GetTypeFromString(std::string_view type, bool isRental);

  bool SameAs(const SingleDeliveryData& other) const { return Id() == other.Id(); }
  bool operator==(const SingleDeliveryData&) const = default;

 private:
  APIJSON::EVENT::Event _event;
};
