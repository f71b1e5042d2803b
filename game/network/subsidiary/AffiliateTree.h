#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "game/world/models/Seats.h"
#include "game/world/models/Subsidiaries.h"

// What the subsidiary panel unfolds: the server's verdicts on each condition, the company's characteristics, and the
// staff that the subsidiary takes over.

struct AffiliateAuthorizationModel {
  std::string StableId;
  bool AffiliateIsAuthorized = false;
  Vudide::LocalizedString LocalizedText;
};

struct AffiliateButtonModel {
  std::string StableId;
  Vudide::LocalizedString LocalizedText;
  Vudide::LocalizedString ButtonLocalizedText;
  bool AffiliateHasAuthorization = false;  // it can be pressed
  Action ClickAction;
};

struct AffiliateDetailModel {
  std::string StableId;
  Vudide::LocalizedString LocalizedText;
  float AffiliateValue = 0;
};

struct AffiliateGaugeModel {
  std::string StableId;
  Vudide::LocalizedString LocalizedText;
  std::string ImagePath;
  float AffiliateValue = 0;
  float MinGaugeValue = 0;
  float MaxGaugeValue = 0;
  float CurrentGaugeValue = 0;
};

struct AffiliateRouteModel {
  std::string StableId;
  Vudide::LocalizedString LocalizedText;
  std::optional<FlagPath> DepartureFlagPath;
  std::optional<FlagPath> ArrivalFlagPath;
};

struct AffiliateTitleModel {
  std::string StableId;
  Vudide::LocalizedString LocalizedText;
};

using AffiliateElement = std::variant<AffiliateAuthorizationModel, AffiliateButtonModel, AffiliateDetailModel,
                                      AffiliateGaugeModel, AffiliateRouteModel, AffiliateTitleModel>;

struct AffiliateCategoryModel {
  std::string StableId;
  Vudide::LocalizedString LocalizedText;
  float AffiliateValue = 0;
  bool AffiliateIsAuthorized = true;
  bool AffiliateHasAuthorization = false;  // it shows a chip
  bool AffiliateHasCategoryValue = false;  // it shows its value, a number of workers
  std::string ImagePath = {};
  std::vector<AffiliateElement> Elements = {};
  std::vector<Ptr<AffiliateCategoryModel>> Categories = {};
};

// The tree of one reply, for the selected hub. No two are equal, so that each one rebuilds the list.
class AffiliateAdapterData {
 public:
  using Category = Ptr<AffiliateCategoryModel>;

  explicit AffiliateAdapterData(const AffiliateFreezeDetailsDataModel& data);

  const std::vector<Category>& AffiliateCategories() const { return _categories; }

 private:
  Category AddAirlineSituation(const AffiliateDetails& details);
  Category AddCompanyBonusNotModifiedForFewDays(const AffiliateDetails& details);
  Category AddHubNotModifiedForFewDays(const AffiliateDetails& details);
  Category AddNoDeliveryForThisHub(const AffiliateEligibilityDetails& conditions);
  Category AddNoRouteLinkedToAnotherHub(const AffiliateEligibilityDetails& conditions, const AffiliateIcons& icons);
  Category AddLinkedRouteSubCategory(const AffiliateEligibilityDetails& conditions, const AffiliateIcons& icons);
  Category AddCompanyCharacteristics(const AffiliateTotalIATA& total);
  Category AddAffiliatedStaff(const AffiliateIATA& iata, const AffiliateIcons& icons);
  Category AddAffiliatedStaffSubCategory(const AffiliateStaffIATA& staff, const AffiliateIcons& icons);

  Category NewCategory(Vudide::LocalizedString text);
  Category NewCondition(Vudide::LocalizedString text, bool isMet);
  Category NewStaff(Vudide::LocalizedString text, int workers, const AffiliateIcons& icons);
  void AddCourses(AffiliateCategoryModel& category, const AffiliateStaffLevel& level);
  void AddGauges(AffiliateCategoryModel& category, const std::vector<AffiliateIATACharacteristics>& characteristics);
  std::string GetStableId() { return WriteNumber(++_stableIdCount); }

  int _stableIdCount = 0;
  std::vector<Category> _categories;
};

namespace AffiliateExtensions {

bool HasChildren(const AffiliateCategoryModel& category);
const std::string& GetStableId(const AffiliateElement& element);
std::string GetSeparatorStableId(const AffiliateElement& element);  // of the line above it
// Of "CDG/JFK": departure and arrival. A name without a slash has neither.
std::optional<std::pair<std::string, std::string>> ToAirportCodes(std::string_view routeNames);
std::pair<std::optional<FlagPath>, std::optional<FlagPath>> ToFlagPaths(std::string_view routeNames);
std::string HubCodeOrNA(int hubId);

}  // namespace AffiliateExtensions
