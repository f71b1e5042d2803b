/*
 * Answers the questions that the research pages ask of the loaded data: which tree belongs to
 * which menu, how far an item has come, what a step gives, and where an item or step stands. The
 * searches go through trees, levels and items in order and return a ResearchPlace of plain
 * pointers into the dictionary's own copy. Such a place is therefore valid only while that
 * dictionary lives. The records travel between pages as a parameter table, which ToTable writes
 * and FromTable reads back.
 */
#include "game/company/research/ResearchRecords.h"

namespace RESEARCH = APIJSON::RESEARCH;
namespace SERVICES = APIJSON::SERVICES_3_0;

namespace ResearchCenterConstants {
namespace {

struct TreeNames {
  ResearchSubMenu subMenu;
  std::string_view slug;
  std::string_view titleKey;
};
// One row for each menu entry that stands for a tree. The slugs are compared with those of the
// loaded trees, so they have to match them exactly. Home and None have no row and end in the
// fallback of NamesOf.
constexpr TreeNames Trees[] = {
    {ResearchSubMenu::General, "general", "Popup/ResearchCenterPopup/General/Title"},
    {ResearchSubMenu::Services, "service", "Popup/ResearchCenterPopup/Services/Title"},
    {ResearchSubMenu::Aircrafts, "avions", "Popup/ResearchCenterPopup/Aircraft/Title"},
    {ResearchSubMenu::Cargo, "cargo", "Popup/ResearchCenterPopup/Cargo/Title"},
    {ResearchSubMenu::HumanResources, "humanresources", "Popup/ResearchCenterPopup/HumanResources/Title"},
};

// Looks a row up by whichever member is passed, so one table serves both directions: the slug
// "cargo" leads to the Cargo menu, and the Cargo menu leads back to "cargo". The row is returned
// by value, but its texts are views of literals, so callers may keep them.
template <class T>
TreeNames NamesOf(T TreeNames::*field, T value) {
  const TreeNames* names = std::ranges::find(Trees, value, field);
  return names == std::end(Trees) ? TreeNames{ResearchSubMenu::Home, "", ""} : *names;
}

}  // namespace

std::string_view GetTitleTranslationKey(std::string_view treeSlug) {
  return NamesOf(&TreeNames::slug, treeSlug).titleKey;
}
ResearchSubMenu GetSubMenuFromTreeLabel(std::string_view treeSlug) {
  return NamesOf(&TreeNames::slug, treeSlug).subMenu;
}
std::string_view GetTreeLabelFromSubMenuType(ResearchSubMenu subMenu) {
  return NamesOf(&TreeNames::subMenu, subMenu).slug;
}

// Each service has its cheap research, then its expensive one.
ResearchCategory GetResearchCategory(std::string_view treeSlug, const RESEARCH::Item& item, int itemIndex) {
  // The bonus of a level belongs to no pair, so it stays Normal even in the service tree.
  if (treeSlug != "service" || item.isresearchlvlbonus) return ResearchCategory::Normal;
  // Depends on the order of the level's items: 0 is cheap, 1 expensive, 2 cheap again. An item
  // inserted in the middle would shift all that follow it.
  return itemIndex % 2 == 0 ? ResearchCategory::Cheap : ResearchCategory::Expensive;
}

// Counts the steps before the first locked one, which is also the index of the step to do next.
// Unlocked, unlocked, locked gives 2; unlocked, locked, unlocked gives 1, since whatever follows a
// gap does not count.
int GetCurrentStep(const RESEARCH::Item& item) {
  return static_cast<int>(std::ranges::find(item.steps, false, &RESEARCH::Step::unlocked) - item.steps.begin());
}

std::string ProgressText(const RESEARCH::Item& item) {
  return Format("{0}/{1}", GetCurrentStep(item), item.steps.size());
}

std::string StepText(const RESEARCH::Item& item, const RESEARCH::Step& step) {
  // The display order starts at 0, so 1 of 3 steps is written "2/3". It is widened before the
  // addition, which then cannot overflow an int.
  return Format("{0}/{1} - {2}", std::int64_t{step.displayOrder} + 1, item.steps.size(), step.name);
}

bool Utils::IsServiceStep(const RESEARCH::Step& step) { return step.researchType == ResearchType::Service; }

std::vector<SERVICES::CaracFull> Utils::GetServicesCaracList(const RESEARCH::Step& step,
                                                             const SERVICES::ServicesFullTreeResult& servicesFullTree) {
  std::vector<SERVICES::CaracFull> caracs;
  const auto bonus = SERVICES::Utils::GetBonus(servicesFullTree, step.researchCode);
  // Empty for a step that is no service, and also for a service whose code has no bonus in the
  // tree.
  if (!IsServiceStep(step) || !bonus) return caracs;
  for (const auto& carac : SERVICES::Utils::GetCaracFull(bonus->caracList, servicesFullTree.caracList)) {
    if (carac) caracs.push_back(*carac);
  }
  return caracs;
}

std::vector<RESEARCH::ResearchEffectFull> Utils::GetResearchStepEffects(
    const RESEARCH::Step& step, const std::vector<RESEARCH::ResearchEffect>& researchEffects) {
  std::vector<RESEARCH::ResearchEffectFull> effects;
  for (const RESEARCH::Effect& effect : step.effects) {
    // The step knows only slug and value; name and type come from the general list. Effects keep
    // the step's order, but the result can be shorter than step.effects, so the two must not be
    // matched by index.
    const auto named = std::ranges::find(researchEffects, effect.slug, &RESEARCH::ResearchEffect::slug);
    if (named != researchEffects.end()) effects.emplace_back(*named, effect.value);
  }
  return effects;
}

}  // namespace ResearchCenterConstants

// ---------------------------------------------------------------- Look-ups

int ResearchPlace::LevelNumber() const { return level ? Engine::ParseInt32(level->name).value_or(1) : 1; }

ResearchCategory ResearchPlace::Category() const {
  if (!item) return ResearchCategory::Normal;
  // The index comes from the distance to the start of the level's items, so item and level have to
  // belong together. FirstItem sees to that by setting both from the same level.
  return ResearchCenterConstants::GetResearchCategory(tree->slug, *item, static_cast<int>(item - level->items.data()));
}

ResearchTreeDictionary::ResearchTreeDictionary(const std::vector<RESEARCH::ResearchTree>& trees) {
  for (const RESEARCH::ResearchTree& tree : trees) {
    // GetTree searches the trees taken over so far, so a second tree with the same slug is
    // dropped.
    if (!GetTree(tree.slug)) _trees.push_back(tree);
  }
}

const RESEARCH::ResearchTree* ResearchTreeDictionary::GetTree(std::string_view slug) const {
  const auto tree = std::ranges::find(_trees, slug, &RESEARCH::ResearchTree::slug);
  return tree == _trees.end() ? nullptr : &*tree;
}

namespace {

// Returns pointers into the vector it is given, so callers pass the dictionary's member and not a
// temporary. The step is left null, and no match gives an empty place.
template <class IsWanted>
ResearchPlace FirstItem(const std::vector<RESEARCH::ResearchTree>& trees, const IsWanted& isWanted) {
  for (const RESEARCH::ResearchTree& tree : trees) {
    for (const RESEARCH::Level& level : tree.lvls) {
      const auto item = std::ranges::find_if(level.items, isWanted);
      if (item != level.items.end()) return {&tree, &level, &*item};
    }
  }
  return {};
}

}  // namespace

ResearchPlace ResearchTreeDictionary::FindItem(int itemId) const {
  return FirstItem(_trees, [itemId](const RESEARCH::Item& item) { return item.id == itemId; });
}

ResearchPlace ResearchTreeDictionary::FindStep(int stepId) const { return FindStepBy(&RESEARCH::Step::stepId, stepId); }

ResearchPlace ResearchTreeDictionary::FindCode(int researchCode) const {
  return FindStepBy(&RESEARCH::Step::researchCode, researchCode);
}

ResearchPlace ResearchTreeDictionary::FindStepBy(int RESEARCH::Step::*field, int value) const {
  // The item has to come in by reference: the iterator that is returned points into its steps, and
  // a copy would be gone by then.
  const auto stepOf = [=](const RESEARCH::Item& item) { return std::ranges::find(item.steps, value, field); };
  ResearchPlace place = FirstItem(_trees, [&](const RESEARCH::Item& item) { return stepOf(item) != item.steps.end(); });
  // FirstItem only tells which item has a matching step, so the search is repeated in that item to
  // get the step itself.
  if (place) place.step = &*stepOf(*place.item);
  return place;
}

// The object id of the running event is looked up as a step id. The place is also empty when a
// research is running but no tree holds its step, so callers have to test it.
ResearchPlace ResearchRecords::RunningResearch() const {
  return profile->isUnderResearch ? trees->FindStep(profile->incomingEvent.objectid) : ResearchPlace();
}

Parameters ResearchRecords::ToTable() const {
  return {{"researchProfile", profile},
          {"researchTreeDictionary", trees},
          {"researchEffects", effects},
          {"servicesFullTree", servicesFullTree}};
}

// Keys and types have to be the same as in ToTable, and the values follow the order in which the
// struct declares its members. The pointers are passed on, so the page works on the same profile
// as the one that made the table.
ResearchRecords ResearchRecords::FromTable(const Parameters& table) {
  return {table.Get<decltype(profile)>("researchProfile"), table.Get<decltype(trees)>("researchTreeDictionary"),
          table.Get<decltype(effects)>("researchEffects"), table.Get<decltype(servicesFullTree)>("servicesFullTree")};
}
