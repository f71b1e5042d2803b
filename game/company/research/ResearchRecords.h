#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/world/records/Research.h"
#include "game/world/records/Services.h"

// The research centre's copy of the trees, and what its pages look up in it.

enum class ResearchSubMenu { None, Home, General, Services, Aircrafts, Cargo, HumanResources };
ENUM_NAMES(ResearchSubMenu, None, Home, General, Services, Aircrafts, Cargo, HumanResources)

enum class ResearchCategory { Cheap, Expensive, Normal };  // chooses the colours of a research

namespace ResearchCenterConstants {

namespace RESEARCH = APIJSON::RESEARCH;

// What the server calls the kinds of step. Only a service is shown in another way.
namespace ResearchType {
inline constexpr std::string_view Service = "service";
inline constexpr std::string_view Bank = "banque";
inline constexpr std::string_view Audit = "Audit";
inline constexpr std::string_view Cargo = "Cargo";
inline constexpr std::string_view Research = "research";
inline constexpr std::string_view Simulation = "Simulation";
inline constexpr std::string_view IncomeTax = "incomeTax";
inline constexpr std::string_view Aircraft = "aircraft";
inline constexpr std::string_view BulkPurchase = "bulkPurchase";
inline constexpr std::string_view LowWearSpeed = "lowWearSpeed";
inline constexpr std::string_view LowIncidentCost = "lowIncidentCost";
inline constexpr std::string_view NoIncidentUntil = "noIncidentUntil";
inline constexpr std::string_view LowMarkSpeed = "lowMarkSpeed";
inline constexpr std::string_view LowCheckPrice = "lowCheckPrice";
inline constexpr std::string_view Salary = "salary";
inline constexpr std::string_view CaractFromStaffByDomain = "caractFromStaffByDomain";
}  // namespace ResearchType

enum class ResearchTypeCode {
  Service = 10,
  ResearchDollar = 20,
  Audit = 30,
  Simulation = 40,
  AircraftPassagers = 50,
  AircraftCargo = 60,
  BulkPurchase = 70,
  Maintenance = 80,
  HumanResources = 81,
  IncomeTax = 82,
  IATAStaff = 90,
  Bank = IATAStaff,
  NotImplemented = 99,
};

namespace ResearchCodeUnique {
inline constexpr std::int64_t Cargo = 10400;
}

std::string_view GetTitleTranslationKey(std::string_view treeSlug);     // empty for an unknown one
ResearchSubMenu GetSubMenuFromTreeLabel(std::string_view treeSlug);     // the home for an unknown one
std::string_view GetTreeLabelFromSubMenuType(ResearchSubMenu subMenu);  // empty for what is no tree

ResearchCategory GetResearchCategory(std::string_view treeSlug, const RESEARCH::Item& item, int itemIndex);
int GetCurrentStep(const RESEARCH::Item& item);        // the number of its steps when all are done
std::string ProgressText(const RESEARCH::Item& item);  // "1/3"
std::string StepText(const RESEARCH::Item& item, const RESEARCH::Step& step);  // "2/3 - Wind tunnel"

namespace Utils {
bool IsServiceStep(const RESEARCH::Step& step);
// Both leave out what has no name.
std::vector<APIJSON::SERVICES_3_0::CaracFull> GetServicesCaracList(
    const RESEARCH::Step& step, const APIJSON::SERVICES_3_0::ServicesFullTreeResult& servicesFullTree);
std::vector<RESEARCH::ResearchEffectFull> GetResearchStepEffects(
    const RESEARCH::Step& step, const std::vector<RESEARCH::ResearchEffect>& researchEffects);
}  // namespace Utils

}  // namespace ResearchCenterConstants

// Where something stands. It points into the trees, and is empty for what none of them holds.
struct ResearchPlace {
  const APIJSON::RESEARCH::ResearchTree* tree = nullptr;
  const APIJSON::RESEARCH::Level* level = nullptr;
  const APIJSON::RESEARCH::Item* item = nullptr;
  const APIJSON::RESEARCH::Step* step = nullptr;

  explicit operator bool() const { return item != nullptr; }
  int LevelNumber() const;  // 1 when its name is no number
  ResearchCategory Category() const;
};

// Each search gives its first match.
class ResearchTreeDictionary {
 public:
  ResearchTreeDictionary() = default;
  explicit ResearchTreeDictionary(const std::vector<APIJSON::RESEARCH::ResearchTree>& trees);  // the first of a slug

  const APIJSON::RESEARCH::ResearchTree* GetTree(std::string_view slug) const;
  ResearchPlace FindItem(int itemId) const;
  ResearchPlace FindStep(int stepId) const;
  ResearchPlace FindCode(int researchCode) const;

 private:
  ResearchPlace FindStepBy(int APIJSON::RESEARCH::Step::*field, int value) const;

  std::vector<APIJSON::RESEARCH::ResearchTree> _trees;
};

// What one opening of the research centre has loaded. Copies share it, so a page that changes the profile changes it
// for all.
struct ResearchRecords {
  Ptr<APIJSON::RESEARCH::ResearchProfile> profile;
  Ptr<ResearchTreeDictionary> trees;
  Ptr<std::vector<APIJSON::RESEARCH::ResearchEffect>> effects;
  Ptr<APIJSON::SERVICES_3_0::ServicesFullTreeResult> servicesFullTree;

  ResearchPlace RunningResearch() const;

  Parameters ToTable() const;
  static ResearchRecords FromTable(const Parameters& table);
};
