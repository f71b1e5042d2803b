/*
 * Turns the server's record of an aircraft order, joined with the member who placed it, into the
 * view that the screens bind to, and keeps such views in one observable collection. Orders are
 * told apart by Id, and a lookup gives either the held pointer or an empty one. Money given by the
 * player is added to the view itself, so whoever holds the same pointer sees the new amounts.
 */
#include "game/alliances/money/Orders.h"

#include "game/foundation/reactive/Collections.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Dates.h"

PurchaseAssistanceViewData::PurchaseAssistanceViewData(
    const APIJSON::ALLIANCE::CV_JSON_Alliance::PurchaseAssistanceElementRaw& raw,
    const Models::Alliance::Member& member)
    : Id(raw.id),
      AirlineId(raw.airlineId),
      AirlineMoney(raw.airlineGivenMoney),
      CurrentMoney(raw.givenMoney),
      TotalMoney(raw.totalMoney),
      FullyPaid(raw.fullyPaid),
      Stars(member.Stars),
      AvatarName(member.AvatarName),
      RoleName(member.Role ? member.Role->Name : member.RoleName),
      UserName(member.UserName),
      EndDate(raw.endDate),
      AircraftList(raw.aircraftArray.begin(), raw.aircraftArray.end()) {}

int PurchaseAssistanceViewData::GetTimeLeftFromServerTime() const {
  return GetTimeLeftFrom(Single<ServerTime>().Time());
}

// The seconds are clamped while still a double, since casting one that doesn't fit an int is
// undefined. The cast drops the fraction: 90.7 gives 90.
int PurchaseAssistanceViewData::GetTimeLeftFrom(const DateTime& now) const {
  const double seconds = (CVTools::GetDateTime(EndDate.date) - now).TotalSeconds();
  return static_cast<int>(
      std::clamp<double>(seconds, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

void PurchaseAssistanceViewData::AddAirlineMoney(std::int64_t money) {
  // The player's share is part of the common sum, so both grow by the same amount. With 80 of 100
  // given, adding 20 reaches the total and sets FullyPaid.
  AirlineMoney += money;
  CurrentMoney += money;
  if (CurrentMoney >= TotalMoney) FullyPaid = true;
}

std::string PurchaseAssistanceViewData::Contents() const {
  std::vector<std::string> lines;
  for (const auto& aircraft : AircraftList)
    lines.push_back(Format("{0}\u00A0×\u00A0{1}", aircraft.Quantity, aircraft.ModelName));
  return Join(lines, ", ");
}

// ---------------------------------------------------------------- The store

void AlliancesPurchaseAssistanceDataScriptable::SetPurchaseAssistanceCollection(std::vector<Order> data) {
  Replace(_purchaseAssistance, std::move(data));
}

void AlliancesPurchaseAssistanceDataScriptable::SetPurchaseAssistanceElement(const Order& data) {
  ReplaceItem(_purchaseAssistance, data);
}

void AlliancesPurchaseAssistanceDataScriptable::RemoveElement(const Order& data) {
  // The pointer that is held may be another object than the one passed in, so it is looked up by
  // Id first. An unknown Id removes nothing.
  if (const Order held = Find(data->Id)) _purchaseAssistance.Remove(held);
}

auto AlliancesPurchaseAssistanceDataScriptable::Find(std::int64_t id) const -> Order {
  const auto found = std::ranges::find(_purchaseAssistance.All(), id, [](const Order& order) { return order->Id; });
  return found == _purchaseAssistance.end() ? Order() : *found;
}

ASSET(AlliancesPurchaseAssistanceDataScriptable)
