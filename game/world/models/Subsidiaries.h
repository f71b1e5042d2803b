/*
 * Describes the freezing of a hub in three parts: terms and price, icons, and staff.
 * AffiliateFreezeDetailsDataModel is the entry point and builds all three from one request record.
 * The structs hold plain copies, so they stay usable after the record is gone.
 */
#pragma once

#include <string>
#include <vector>

#include "game/foundation/text/Currency.h"
#include "game/world/records/Subsidiaries.h"

// On what terms a hub can be frozen into a subsidiary, and what it takes over.

struct AffiliateCondition {
  // False until a record says otherwise.
  bool IsValid = false;
};

struct AffiliateConditionRoutes : AffiliateCondition {
  std::vector<std::string> RouteNames;  // those that still link it to another hub: "CDG/JFK"
};

struct AffiliateEligibilityDetails {
  // Valid means that the condition is met, whatever the member's name suggests.
  AffiliateCondition HasMoreThanOneNormalHub;
  AffiliateCondition PlayerActiveSevenDays;
  AffiliateCondition Income;
  AffiliateCondition BonusNotModifiedSevenDays;
  AffiliateCondition HubNotModifiedSevenDays;
  AffiliateCondition HasOnGoingLiveryOrTraining;  // valid: there is none
  AffiliateConditionRoutes Lines;

  explicit AffiliateEligibilityDetails(const APIJSON::HUBS::EligibilityDetailsFreeze& details);
};

// Has no default constructor, so the members without initial values are always set from a record.
struct AffiliateDetails {
  bool Eligible;
  Models::Dollars Price;  // without what the subsidies pay
  Models::Dollars FrozenIncome;
  DateTime ComputeStartDate;
  DateTime ComputeEndDate;
  Models::Dollars ComputedGainOnPeriod;
  float ManagementFeesPercentage;
  Models::Dollars ManagementFeesCost;
  // The price before the subsidies, next to Price, which is what remains.
  Models::Dollars RawPrice;
  float SubsidiesPercentage;
  Models::Dollars SubsidiesReduction;
  int DaysDuringNoModificationAllowed;
  AffiliateEligibilityDetails EligibilityDetails;

  explicit AffiliateDetails(const APIJSON::HUBS::FreezeDetails& details);
};

struct AffiliateIcons {
  std::string Pin;
  std::string Worker;
};

// A value with its maximum and picture, as used for staff groups and for the total.
struct AffiliateIATACharacteristics {
  std::string Label;
  std::string ImagePath;
  float Value = 0;
  float Max = 0;
};

// For a single course: it has a name in place of the picture and the maximum.
struct AffiliateIATALightCharacteristics {
  std::string Name;
  std::string Label;
  float Value = 0;
};

struct AffiliateStaffCourse {
  std::string Label;
  int Workers = 0;
  std::vector<AffiliateIATALightCharacteristics> Characteristics;
};

// The middle step of the staff tree: a group has levels, a level has courses.
struct AffiliateStaffLevel {
  std::string Label;
  std::vector<AffiliateStaffCourse> Courses;
};

struct AffiliateStaffIATA {
  std::string Label;
  int Workers = 0;
  std::vector<AffiliateStaffLevel> Levels;
  std::vector<AffiliateIATACharacteristics> Characteristics;

  // Their pictures and limits are those of the whole staff.
  AffiliateStaffIATA(const APIJSON::HUBS::Staff& staff, const APIJSON::HUBS::TotalIata& total);
};

// Its characteristics bring their own pictures and maximums, which the staff groups borrow.
struct AffiliateTotalIATA {
  int Workers = 0;
  std::vector<AffiliateIATACharacteristics> Characteristics;
};

struct AffiliateIATA {
  int AgencyWorkers = 0;
  int Recruits = 0;
  std::vector<AffiliateStaffIATA> Staffs;
  AffiliateTotalIATA Total;

  explicit AffiliateIATA(const APIJSON::HUBS::Iata& iata);
};

// The request record is only read while constructing; no reference to it is kept.
struct AffiliateFreezeDetailsDataModel {
  AffiliateDetails Details;
  AffiliateIcons Icons;
  AffiliateIATA IATA;

  explicit AffiliateFreezeDetailsDataModel(const APIJSON::HUBS::FreezeDetailsRequest& rawData)
      : Details(rawData.freezeDetails), Icons{rawData.picto.pin, rawData.picto.worker}, IATA(rawData.iata) {}
};
