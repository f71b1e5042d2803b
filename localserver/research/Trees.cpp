/*
 * Builds the research trees at their first use and then answers lookups in them. The locked
 * services come first, then the rows of research.csv, and both go through AddItem and AddStep,
 * which number items and steps by their place. Airlines and deliveries keep these step ids, so
 * moving, adding or removing an entry can change what a stored id means. Codes are a second name
 * for steps, by which other code asks for them through FindResearchStep.
 */
#include "localserver/research/Trees.h"

#include "localserver/ground/Refusal.h"
#include "localserver/research/Research.h"
#include "localserver/world/IconPictures.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

namespace RESEARCH = APIJSON::RESEARCH;

constexpr Money FirstStepPrices[ResearchLevels] = {40'000, 150'000, 500'000, 1'500'000, 4'000'000};
constexpr Time FirstStepTimes[ResearchLevels] = {Hour, 3 * Hour, 8 * Hour, 16 * Hour, 30 * Hour};
// In the order of ResearchTreeSlugs, since IndexOfTree picks the hue. A new tree needs one here,
// too.
constexpr int TreeHues[] = {205, 275, 195, 8, 150};
constexpr int CheapHue = 160;
constexpr int ExpensiveHue = 275;
constexpr int FirstModelCode = 5000;
// Plus the step's id, this gives a code to steps that have no other: step 3221 gets 23221.
constexpr int FirstUnnamedCode = 20000;

int IndexOfTree(const std::string& slug) {
  const auto found = std::ranges::find(ResearchTreeSlugs(), slug);
  if (found == ResearchTreeSlugs().end()) throw std::runtime_error("There is no research tree " + slug);
  return static_cast<int>(found - ResearchTreeSlugs().begin());
}

// The reference leads into the vector and may end with the next item added, so callers finish one
// item before they ask for another.
ResearchItem& AddItem(std::vector<ResearchItem>& items, const std::string& tree, int level, bool isBonus) {
  const auto before = std::ranges::count_if(items, [&](const ResearchItem& item) {
    return item.tree == tree && item.level == level && !item.told.isresearchlvlbonus;
  });
  // A bonus takes no ordinary tile and may join a full level. A mistake here lies in the data and
  // not in a request, hence no Refusal.
  if (level > ResearchLevels || (!isBonus && before >= TilesALevel)) {
    throw std::runtime_error(Format("There is no room in level {0} of the research tree {1}", level, tree));
  }
  ResearchItem& item = items.emplace_back(ResearchItem{.tree = tree, .level = level});
  // Hundreds for the tree, tens for the level, ones for the place: the third ordinary item in
  // level 2 of "avions", the third tree, is 322. A bonus has the digit after the last tile.
  item.told.id = (IndexOfTree(tree) + 1) * 100 + level * 10 + (isBonus ? TilesALevel : static_cast<int>(before));
  item.told.isresearchlvlbonus = isBonus;
  return item;
}

// Each one costs and takes half of the first one more.
RESEARCH::Step& AddStep(ResearchItem& item, std::string name, std::string type) {
  const int order = static_cast<int>(item.told.steps.size());
  // Counted in halves to stay with whole numbers. In level 1 the steps cost 40,000, 60,000 and
  // 80,000, while a bonus begins at double the price, 80,000.
  const int halves = (item.told.isresearchlvlbonus ? 4 : 2) + order;
  // Leaves one digit for the order, so an item has room for ten steps, 0 to 9.
  const int id = item.told.id * 10 + order;
  return item.told.steps.emplace_back(
      RESEARCH::Step{.stepId = id,
                     .displayOrder = order,
                     .name = std::move(name),
                     .price = FirstStepPrices[item.level - 1] * halves / 2,
                     .duration = static_cast<float>(FirstStepTimes[item.level - 1] * halves / 2),
                     .researchType = std::move(type),
                     .researchCode = FirstUnnamedCode + id});
}

void AddModel(ResearchItem& item, const AircraftModel& model) {
  item.told.title = model.n;
  item.told.subtitle = model.Manufacturer.n;
  item.told.picturePath = LiveryPath(model.ds);
  item.told.description = Format(
      "Have your crews and hangars certified for the {0}. You can then buy it, and lease it where it is offered.",
      model.n);
  RESEARCH::Step& step = AddStep(item, "Type certification", "aircraft");
  // Replaces the code from AddStep, so that ResearchCodeOf can find the step from the model's id
  // alone.
  step.researchCode = FirstModelCode + model.id;
  step.effects = {{"Range", static_cast<float>(model.r)},
                  model.snb > 0 ? RESEARCH::Effect{"Seats", static_cast<float>(model.snb)}
                                : RESEARCH::Effect{"Payload", static_cast<float>(model.p)}};
}

void AddRow(std::vector<ResearchItem>& items, const Cells& row) {
  // The columns of research.csv in their order there, as the names serve as indices.
  enum Column { Tree, Level, Bonus, Type, Title, Subtitle, Icon, Code, Steps, Effect, Value, Description };
  ResearchItem& item = AddItem(items, row.at(Tree), Whole(row.at(Level)), !row.at(Bonus).empty());
  // For aircraft the title names the model, and texts, picture and effects come from it. The other
  // columns aren't read.
  if (row.at(Type) == "aircraft") return AddModel(item, TheWorld().Model(row.at(Title)));
  item.told.title = row.at(Title);
  item.told.subtitle = row.at(Subtitle);
  item.told.picturePath = IconPicturePath(row.at(Icon), TreeHues[IndexOfTree(item.tree)]);
  item.told.description = row.at(Description);
  for (const std::string& name : Split(row.at(Steps), "|")) {
    RESEARCH::Step& step = AddStep(item, name, row.at(Type));
    // Each step brings the full value: three steps of 5 add up to 15 when all are done.
    if (!row.at(Effect).empty()) step.effects.push_back({row.at(Effect), Fraction(row.at(Value))});
  }
  // The code belongs to the first step. Those after it keep the ones from AddStep.
  if (!row.at(Code).empty()) item.told.steps.front().researchCode = Whole(row.at(Code));
}

void AddServices(std::vector<ResearchItem>& items) {
  std::vector<LockedService> services;
  ListingLockedServices(services);
  for (int index = 0; const LockedService& service : services) {
    for (const auto& [bonus, hue] : {std::pair(service.cheap, CheapHue), std::pair(service.expensive, ExpensiveHue)}) {
      // The index counts bonuses and not services, so a service takes two tiles in a row, cheap
      // before expensive, and a new level begins after TilesALevel of them.
      ResearchItem& item = AddItem(items, "service", index++ / TilesALevel + 1, false);
      item.service = {service.categoryId, service.serviceId};
      item.told.title = bonus.label;
      item.told.subtitle = service.label;
      item.told.picturePath = IconPicturePath(bonus.icon, hue);
      item.told.description = bonus.description;
      AddStep(item, bonus.label, "service").researchCode = bonus.researchCode;
    }
  }
}

}  // namespace

const std::vector<std::string>& ResearchTreeSlugs() {
  // The place in this list goes into the ids and picks the hue, so a new order would renumber the
  // items.
  static const std::vector<std::string> slugs{"general", "service", "avions", "cargo", "humanresources"};
  return slugs;
}

const std::vector<ResearchItem>& ResearchItems() {
  static const std::vector<ResearchItem> items = [] {
    std::vector<ResearchItem> all;
    // Before the table, so that rows there for the same tree get the places after the services and
    // don't shift them.
    AddServices(all);
    for (const Cells& row : ReadTable("research.csv")) AddRow(all, row);
    return all;
  }();
  return items;
}

const std::vector<RESEARCH::ResearchEffect>& ResearchEffects() {
  static const std::vector<RESEARCH::ResearchEffect> effects = [] {
    std::vector<RESEARCH::ResearchEffect> all;
    for (const Cells& row : ReadTable("researcheffects.csv")) all.push_back({row.at(0), row.at(1), row.at(2)});
    return all;
  }();
  return effects;
}

const ResearchItem& ResearchItemOf(int itemId) {
  const auto item = std::ranges::find(ResearchItems(), itemId, [](const ResearchItem& one) { return one.told.id; });
  // Ids also come from clients, as in BuyResearch, so an unknown one is refused as a request.
  if (item == ResearchItems().end()) throw Refusal("There is no such research");
  return *item;
}

const RESEARCH::Step& ResearchStepOf(int stepId) {
  const std::vector<RESEARCH::Step>& steps = ResearchItemOf(ItemOfStep(stepId)).told.steps;
  const auto step = std::ranges::find(steps, stepId, &RESEARCH::Step::stepId);
  if (step == steps.end()) throw Refusal("There is no such research");
  return *step;
}

std::optional<StepPlace> FindResearchStep(int researchCode) {
  // If two steps had the same code, the one built first would be found.
  for (const ResearchItem& item : ResearchItems()) {
    for (const RESEARCH::Step& step : item.told.steps) {
      if (step.researchCode == researchCode) return StepPlace{step.stepId, item.told.id, item.level, item.tree};
    }
  }
  return std::nullopt;
}

int ResearchCodeOf(const AircraftModel& model) {
  // A model that has no step in the trees gives NoResearch, which IsResearched takes as open from
  // the start.
  return FindResearchStep(FirstModelCode + model.id) ? FirstModelCode + model.id : NoResearch;
}

}  // namespace Local
