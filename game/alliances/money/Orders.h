#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/alliances/state/AllianceStore.h"
#include "game/world/models/Alliances.h"
#include "game/world/records/AllianceMoney.h"

// Aircraft that a member has ordered, and that the others may help to pay for.

struct PurchaseAssistanceAircraftData {
  std::string SkinPath;
  std::string ModelName;
  int Quantity = 0;
  std::int64_t Price = 0;
  std::vector<int> PastillesId;  // badges

  explicit PurchaseAssistanceAircraftData(const APIJSON::ALLIANCE::CV_JSON_Alliance::PurchaseAssistanceAircraft& raw)
      : SkinPath(raw.s.picturePath), ModelName(raw.n), Quantity(raw.q), Price(raw.p), PastillesId(raw.pa) {}

  bool SameAs(const PurchaseAssistanceAircraftData& other) const { return *this == other; }
  bool operator==(const PurchaseAssistanceAircraftData&) const = default;
  ENTRIES(PurchaseAssistanceAircraftData, void, SkinPath, ModelName, Quantity)
};

// One open order. Amounts are dollars.
struct PurchaseAssistanceViewData {
  std::int64_t Id = 0;
  std::int64_t AirlineId = 0;     // who has ordered
  std::int64_t AirlineMoney = 0;  // what the player has given
  std::int64_t CurrentMoney = 0;  // what all have given
  std::int64_t TotalMoney = 0;
  bool FullyPaid = false;
  int Stars = 0;
  std::string AvatarName;
  bool UserProfileWings = true;
  Vudide::LocalizedString RoleName;
  Vudide::LocalizedString UserName;
  APIJSON::GLOBAL::DateTime EndDate;
  std::vector<PurchaseAssistanceAircraftData> AircraftList;

  PurchaseAssistanceViewData(const APIJSON::ALLIANCE::CV_JSON_Alliance::PurchaseAssistanceElementRaw& raw,
                             const Models::Alliance::Member& member);

  int GetTimeLeftFromServerTime() const;  // seconds; below 0 once it is over
  int GetTimeLeftFrom(const DateTime& now) const;
  std::int64_t RemainingMoney() const { return TotalMoney - CurrentMoney; }
  void AddAirlineMoney(std::int64_t money);

  std::string SkinPath() const { return AircraftList.empty() ? "" : AircraftList.front().SkinPath; }
  std::string Contents() const;  // "2 × A320, 1 × A330"
  Models::Dollars GivenByPlayer() const { return Models::Dollars(AirlineMoney); }
  Models::Dollars Remaining() const { return Models::Dollars(RemainingMoney()); }
  ENTRIES(PurchaseAssistanceViewData, void, UserName, Stars, AvatarName, UserProfileWings, RoleName, FullyPaid,
          SkinPath, Contents, GivenByPlayer, Remaining)
};

// The open orders of the player's alliance.
class AlliancesPurchaseAssistanceDataScriptable : public StoreOfAlliance<> {
 public:
  using Order = Ptr<PurchaseAssistanceViewData>;

  const ReadOnlyCollection<Order>& PurchaseAssistance() const { return _purchaseAssistance; }
  void SetPurchaseAssistanceCollection(std::vector<Order> data);
  void SetPurchaseAssistanceElement(const Order& data);  // in the place of the same one
  void RemoveElement(const Order& data);
  Order Find(std::int64_t id) const;  // may be none

 private:
  void Forget() override { _purchaseAssistance.Clear(); }

  Collection<Order> _purchaseAssistance;
};
