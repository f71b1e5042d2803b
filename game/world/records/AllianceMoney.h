#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Alliances.h"

// The treasury of an alliance, and what its members pay for one another.
namespace APIJSON::ALLIANCE::CV_JSON_Alliance {

struct AllianceDonationBaseRaw : GLOBAL::BaseMessage {
  std::int64_t allianceMoney = 0;  // the treasury now
  DonationRaw donationProfile;

  FIELDS_DECLARED(AllianceDonationBaseRaw)
};

struct AllianceFinanceHistoryElement {
  std::int64_t id = 0;
  int categoryId = 0;  // a TransactionCategory
  GLOBAL::DateTime createdAt;
  std::string details;
  std::string category;
  std::string operation;
  std::string title;
  std::int64_t amount = 0;
  std::string image;

  FIELDS_DECLARED(AllianceFinanceHistoryElement)
};

struct AllianceFinanceHistoryRaw : GLOBAL::BaseMessage {
  std::vector<AllianceFinanceHistoryElement> transactionDollars;

  FIELDS_DECLARED(AllianceFinanceHistoryRaw)
};

struct PurchaseAssistanceAircraftSkin {
  int id = 0;
  std::string picturePath;

  FIELDS_DECLARED(PurchaseAssistanceAircraftSkin)
};

// So many aircraft of one model that a member wants to buy.
struct PurchaseAssistanceAircraft {
  PurchaseAssistanceAircraftSkin s;
  std::string n;
  int q = 0;
  std::int64_t p = 0;
  std::vector<int> pa;  // badges shown on it

  FIELDS_DECLARED(PurchaseAssistanceAircraft)
};

struct PurchaseAssistanceElementRaw {
  std::int64_t id = 0;
  std::int64_t airlineId = 0;  // who asks
  GLOBAL::DateTime endDate;
  std::int64_t givenMoney = 0;
  std::int64_t totalMoney = 0;
  std::int64_t airlineGivenMoney = 0;  // by the player
  bool fullyPaid = false;
  std::vector<PurchaseAssistanceAircraft> aircraftArray;

  FIELDS_DECLARED(PurchaseAssistanceElementRaw)
};

struct PurchaseAssistanceBaseRaw : GLOBAL::BaseMessage {
  std::vector<PurchaseAssistanceElementRaw> purchaseAssistanceList;

  FIELDS_DECLARED(PurchaseAssistanceBaseRaw)
};

}  // namespace APIJSON::ALLIANCE::CV_JSON_Alliance
