/*
 * Builds, from one reply on freezing a hub, the tree of categories and rows that the panel shows.
 * The constructor does the whole job: it calls one Add method per top category, and these create
 * their node through NewCategory, NewCondition or NewStaff before they hang rows and
 * sub-categories on it. What they share is the counter behind GetStableId, so an id depends on how
 * many nodes and rows came before it. The button's click leaves the tree and goes to the manager
 * of the panel. The functions at the end read ids from rows and turn route names and hub ids into
 * codes and flags.
 */
#include "game/network/subsidiary/AffiliateTree.h"

#include "game/foundation/text/NotAvailable.h"
#include "game/network/subsidiary/AffiliatePanel.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"

using Vudide::LocalizedString;

namespace {

// The number comes from the reply for the three conditions that quote it: with 7 days there,
// #VALUE becomes a written 7, whatever figure the key or the field's name mentions.
LocalizedString QuotingDays(const char* key, const AffiliateDetails& details) {
  return LocalizedString::FromKey(key).Replace("#VALUE", WriteNumber(details.DaysDuringNoModificationAllowed));
}

// The row may outlive its panel.
void ResolveRoutesConflictOfPanel() {
  if (AffiliateManager* manager = AffiliateManager::Instance()) manager->ResolveRoutesConflict();
}

}  // namespace

AffiliateAdapterData::AffiliateAdapterData(const AffiliateFreezeDetailsDataModel& data) {
  const AffiliateEligibilityDetails& conditions = data.Details.EligibilityDetails;
  // Calls in a braced list run from left to right, so this order fixes both the order of the
  // categories and their ids: the first takes 1, its three rows 2 to 4, the bonus condition 5.
  _categories = {
      AddAirlineSituation(data.Details),
      AddCompanyBonusNotModifiedForFewDays(data.Details),
      AddHubNotModifiedForFewDays(data.Details),
      AddNoDeliveryForThisHub(conditions),
      AddNoRouteLinkedToAnotherHub(conditions, data.Icons),
      AddCompanyCharacteristics(data.IATA.Total),
      AddAffiliatedStaff(data.IATA, data.Icons),
  };
}

// A node draws its id before its children exist, so a parent's number is lower than theirs. The
// fields left out keep their defaults: no chip, no value.
AffiliateAdapterData::Category AffiliateAdapterData::NewCategory(LocalizedString text) {
  return Make<AffiliateCategoryModel>(AffiliateCategoryModel{GetStableId(), std::move(text)});
}

// ---------------------------------------------------------------- Conditions

AffiliateAdapterData::Category AffiliateAdapterData::NewCondition(LocalizedString text, bool isMet) {
  const Category category = NewCategory(std::move(text));
  category->AffiliateHasAuthorization = true;
  category->AffiliateIsAuthorized = isMet;
  return category;
}

// Starts as met, then each row added takes part in the verdict: with true, false and true the
// category ends as not met. A failed row doesn't stop the others from being listed.
AffiliateAdapterData::Category AffiliateAdapterData::AddAirlineSituation(const AffiliateDetails& details) {
  const Category category =
      NewCondition(LocalizedString::FromKey("Popup/SubsidiaryDetailsRetrieveConditionsPopup/CompanyStatus"), true);
  const auto add = [&](const AffiliateCondition& condition, LocalizedString text) {
    category->Elements.emplace_back(AffiliateAuthorizationModel{GetStableId(), condition.IsValid, std::move(text)});
    category->AffiliateIsAuthorized &= condition.IsValid;
  };
  const AffiliateEligibilityDetails& conditions = details.EligibilityDetails;
  add(conditions.HasMoreThanOneNormalHub,
      LocalizedString::FromKey("Popup/CreateSubsidiaryConditions/Conditions/HaveTwoHubs"));
  add(conditions.PlayerActiveSevenDays,
      QuotingDays("Popup/CreateSubsidiaryConditions/Conditions/Active60Days", details));
  add(conditions.Income, LocalizedString::FromKey("Popup/CreateSubsidiaryConditions/Conditions/CAPositive"));
  return category;
}

AffiliateAdapterData::Category AffiliateAdapterData::AddCompanyBonusNotModifiedForFewDays(
    const AffiliateDetails& details) {
  return NewCondition(QuotingDays("Popup/CreateSubsidiaryConditions/Conditions/BonusNotModified", details),
                      details.EligibilityDetails.BonusNotModifiedSevenDays.IsValid);
}

AffiliateAdapterData::Category AffiliateAdapterData::AddHubNotModifiedForFewDays(const AffiliateDetails& details) {
  return NewCondition(QuotingDays("Popup/CreateSubsidiaryConditions/Conditions/HubNotModified", details),
                      details.EligibilityDetails.HubNotModifiedSevenDays.IsValid);
}

// IsValid is the verdict on the condition, as for the others, and goes on unchanged; the field's
// name alone would suggest the reverse.
AffiliateAdapterData::Category AffiliateAdapterData::AddNoDeliveryForThisHub(
    const AffiliateEligibilityDetails& conditions) {
  return NewCondition(LocalizedString::FromKey("Popup/CreateSubsidiaryConditions/Conditions/NoDelivery"),
                      conditions.HasOnGoingLiveryOrTraining.IsValid);
}

AffiliateAdapterData::Category AffiliateAdapterData::AddNoRouteLinkedToAnotherHub(
    const AffiliateEligibilityDetails& conditions, const AffiliateIcons& icons) {
  const bool isMet = conditions.Lines.IsValid;
  const Category category =
      NewCondition(LocalizedString::FromKey("Popup/CreateSubsidiaryConditions/Conditions/NoRoute"), isMet);
  category->ImagePath = icons.Pin;
  // The button is there in both cases but can be pressed only while the condition fails. Its
  // action is a plain function that looks the manager up at each call, so the row holds no pointer
  // to the panel. The hub in the text is the one selected while the tree is built.
  category->Elements.emplace_back(AffiliateButtonModel{
      .StableId = GetStableId(),
      .LocalizedText = LocalizedString::FromKey("Popup/CreateSubsidiaryConditions/Conditions/NoRouteDetail")
                           .Replace("#HUB", AffiliateExtensions::HubCodeOrNA(Single<DataFlowManager>().SelectedHubId)),
      .ButtonLocalizedText = LocalizedString::FromKey("Popup/CreateSubsidiaryConditions/AutomatedDeletion"),
      .AffiliateHasAuthorization = !isMet,
      .ClickAction = &ResolveRoutesConflictOfPanel});
  // Present only when the condition fails, which also shifts the ids after it: the button has 9,
  // and 10 goes to this sub-category or, without it, to the company's characteristics.
  if (!isMet) category->Categories.push_back(AddLinkedRouteSubCategory(conditions, icons));
  return category;
}

AffiliateAdapterData::Category AffiliateAdapterData::AddLinkedRouteSubCategory(
    const AffiliateEligibilityDetails& conditions, const AffiliateIcons& icons) {
  const Category category = NewCategory(LocalizedString::FromKey("Affiliate/Title/LinkedRoutes"));
  category->ImagePath = icons.Pin;
  for (const std::string& name : conditions.Lines.RouteNames) {
    // A name that can't be split still gets its row, with the text as sent and neither flag.
    const auto [departure, arrival] = AffiliateExtensions::ToFlagPaths(name);
    category->Elements.emplace_back(
        AffiliateRouteModel{GetStableId(), LocalizedString::FromText(name), departure, arrival});
  }
  return category;
}

// ---------------------------------------------------------------- What the subsidiary takes over

AffiliateAdapterData::Category AffiliateAdapterData::AddCompanyCharacteristics(const AffiliateTotalIATA& total) {
  const Category category = NewCategory(LocalizedString::FromKey("Affiliate/Recap/Title/CompanyCaracteristic"));
  AddGauges(*category, total.Characteristics);
  return category;
}

AffiliateAdapterData::Category AffiliateAdapterData::NewStaff(LocalizedString text, int workers,
                                                              const AffiliateIcons& icons) {
  const Category category = NewCategory(std::move(text));
  category->AffiliateHasCategoryValue = true;
  // A float holds whole numbers exactly up to 16,777,216; a larger count of workers could be
  // rounded.
  category->AffiliateValue = static_cast<float>(workers);
  category->ImagePath = icons.Worker;
  return category;
}

AffiliateAdapterData::Category AffiliateAdapterData::AddAffiliatedStaff(const AffiliateIATA& iata,
                                                                        const AffiliateIcons& icons) {
  // The total is the one in the reply, not a sum of the rows and sub-categories below, so the two
  // agree only as far as the server makes them.
  const Category category =
      NewStaff(LocalizedString::FromKey("Affiliate/Title/Category/AffiliatedStaff"), iata.Total.Workers, icons);
  const auto add = [&](const char* key, int workers) {
    category->Elements.emplace_back(
        AffiliateDetailModel{GetStableId(), LocalizedString::FromKey(key), static_cast<float>(workers)});
  };
  add("Affiliate/Title/Element/AgencyWorkersTransferred", iata.AgencyWorkers);
  add("Affiliate/Title/Element/RecruitsTransfered", iata.Recruits);
  for (const AffiliateStaffIATA& staff : iata.Staffs) {
    category->Categories.push_back(AddAffiliatedStaffSubCategory(staff, icons));
  }
  return category;
}

AffiliateAdapterData::Category AffiliateAdapterData::AddAffiliatedStaffSubCategory(const AffiliateStaffIATA& staff,
                                                                                   const AffiliateIcons& icons) {
  const Category category = NewStaff(LocalizedString::FromText(staff.Label), staff.Workers, icons);
  // Levels, courses and gauges all land in one flat list, where only the order and the titles tell
  // them apart. Two levels with 3 and 1 courses, then 4 gauges, give 6 rows, the bonus title and 4
  // more: 11 in all.
  for (const AffiliateStaffLevel& level : staff.Levels) AddCourses(*category, level);
  category->Elements.emplace_back(AffiliateTitleModel{
      GetStableId(), LocalizedString::FromKey("Popup/CreateSubsidiaryWorkersMoreInfos/BonusFrozen")});
  AddGauges(*category, staff.Characteristics);
  return category;
}

void AffiliateAdapterData::AddCourses(AffiliateCategoryModel& category, const AffiliateStaffLevel& level) {
  // The title comes first because the courses under it carry no mark of their level. A level
  // without courses leaves a title alone.
  category.Elements.emplace_back(AffiliateTitleModel{GetStableId(), LocalizedString::FromText(level.Label)});
  for (const AffiliateStaffCourse& course : level.Courses) {
    category.Elements.emplace_back(AffiliateDetailModel{GetStableId(), LocalizedString::FromText(course.Label),
                                                        static_cast<float>(course.Workers)});
  }
}

void AffiliateAdapterData::AddGauges(AffiliateCategoryModel& category,
                                     const std::vector<AffiliateIATACharacteristics>& characteristics) {
  for (const AffiliateIATACharacteristics& one : characteristics) {
    // MinGaugeValue is left out and stays 0. The same value serves as the figure and as the
    // gauge's position, and it isn't limited to Max here.
    category.Elements.emplace_back(AffiliateGaugeModel{.StableId = GetStableId(),
                                                       .LocalizedText = LocalizedString::FromText(one.Label),
                                                       .ImagePath = one.ImagePath,
                                                       .AffiliateValue = one.Value,
                                                       .MaxGaugeValue = one.Max,
                                                       .CurrentGaugeValue = one.Value});
  }
}

// ---------------------------------------------------------------- Helpers

namespace AffiliateExtensions {

bool HasChildren(const AffiliateCategoryModel& category) {
  return !category.Categories.empty() || !category.Elements.empty();
}

// The lambda names its return type because a deduced one would copy the string and leave the
// caller with a dangling reference. The result points into the element, so it lasts no longer than
// that element; adding to the vector that holds it may move it. A new kind of row needs a StableId
// to compile.
const std::string& GetStableId(const AffiliateElement& element) {
  return std::visit([](const auto& model) -> const std::string& { return model.StableId; }, element);
}

// The suffix keeps a line's id apart from those of rows, which are bare numbers: row 12 has
// 12_separator.
std::string GetSeparatorStableId(const AffiliateElement& element) { return GetStableId(element) + "_separator"; }

std::optional<std::pair<std::string, std::string>> ToAirportCodes(std::string_view routeNames) {
  const std::vector<std::string> codes = Split(routeNames, "/");
  // "CDG" gives one part and so no codes; "CDG / JFK" gives both, trimmed. Parts after the second
  // are ignored.
  if (codes.size() < 2) return std::nullopt;
  return std::pair{std::string(Trim(codes[0])), std::string(Trim(codes[1]))};
}

std::pair<std::optional<FlagPath>, std::optional<FlagPath>> ToFlagPaths(std::string_view routeNames) {
  const auto codes = ToAirportCodes(routeNames);
  // Here both flags are empty. Past this point both are filled, whatever the lookup answers for a
  // code, so a filled flag doesn't prove that the airport is known.
  if (!codes) return {};
  const DUVContainer& world = Single<DUVContainer>();
  return {FlagPath{world.GetFlagPathWithAirportIATA(codes->first)},
          FlagPath{world.GetFlagPathWithAirportIATA(codes->second)}};
}

// Three cases end in the placeholder: no hub with that id, a hub without an airport, and an
// airport whose code is empty.
std::string HubCodeOrNA(int hubId) {
  const auto hub = Single<DUVContainer>().GetHubWithId(hubId);
  const auto airport = hub ? hub->Airport() : nullptr;
  return airport && !airport->IATA().empty() ? airport->IATA() : std::string(ViewRelatedExtensions::NAView);
}

}  // namespace AffiliateExtensions
