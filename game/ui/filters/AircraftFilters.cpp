/*
 * Decides which aircraft, models and liveries a list keeps and in what order. Handlers tie footer
 * events to their fields and override the stages they need, each of which takes a list and returns
 * one. What a stage does depends on the class: CopyAircraftFilterHandler sorts in PrepareForFilter
 * and drops aircraft in FilterByType. The sort lists go by position and have to match the
 * FilterType enums. AircraftsListFilterHandler overrides no stage and only turns the chosen type
 * into a request key.
 */
#include "game/ui/filters/AircraftFilters.h"

#include <array>

#include "game/ui/filters/SelectingFilters.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/footers/FooterInput.h"
#include "game/world/ApiExtensions.h"

namespace {

using HaulId = FooterSwitchAircraftHaulButton::FilterId;

// The largest int never wins a minimum against a smaller category, and no category lies above it,
// so it works as "no limit" without a special case.
constexpr int AnyCategory = std::numeric_limits<int>::max();

// An airport that the world doesn't have sets no limit.
int SmallerCategory(const Ptr<APIJSON::DUV_WORLD::Airport>& one, const Ptr<APIJSON::DUV_WORLD::Airport>& other) {
  // The smaller airport decides, as the aircraft has to use both: 3 and 7 give 3, a missing one
  // and 7 give 7, and two missing ones give AnyCategory.
  return std::min(one ? one->cat : AnyCategory, other ? other->cat : AnyCategory);
}

std::int64_t PriceOfModel(const SortableAircraftBuyModel& model) { return model.aircraft.price.final; }
int RangeOfModel(const SortableAircraftBuyModel& model) { return model.aircraft.range; }
std::string MakerOfModel(const SortableAircraftBuyModel& model) { return model.aircraft.manufacturer.name; }

}  // namespace

// ---------------------------------------------------------------- Models for sale

std::string AircraftModelsFilterHandler::GetAircraftWebCategory() const {
  return std::string(HaulId::GetWebCategory(_haulType));
}

bool AircraftModelsFilterHandler::IsOfHaul(const APIJSON::AIRCRAFTS::AircraftBuy& aircraft) const {
  const std::string_view haul = HaulId::GetWebCategory(_haulType);
  // A full cargo model can belong to two hauls, the one it names and cargo, so it isn't lost from
  // the cargo list when its haul says something else.
  return haul == HaulId::AllHauls || aircraft.haul == haul || (haul == "cargo" && aircraft.isFullCargo);
}

void AircraftModelsFilterHandler::AddFooterButtonsListeners() {
  Follow(FooterSelectCategoryButton::OnCategoryChanged(), categoryFilter);
  Follow(FooterSelectFilterTypeButton::OnFilterTypeChanged(), typeFilter);
  Follow(FooterSwitchAircraftHaulButton::OnAircraftHaulTypeChanged(), _haulType);
}

void RoutesFinderAircraftSelectionFilterHandler::AddFooterButtonsListeners() {
  // Without the base call this list would no longer follow the haul, category and type buttons.
  AircraftModelsFilterHandler::AddFooterButtonsListeners();
  Follow(FooterSelectOwnModeButton::OnOwnModeChanged(), _ownMode);
}

auto RoutesFinderAircraftSelectionFilterHandler::PrepareForFilter(List content) const -> List {
  // Without a departure, or with one that isn't a hub, nothing can be on the hub, so the list is
  // empty and not unfiltered.
  if (_ownMode == AircraftOnHubOnly && !(_departureAirport && ApiExtensions::IsHub(*_departureAirport))) return {};
  return Kept(std::move(content), [this](const SortableAircraftBuyModel& model) {
    // A departure of category 5 keeps models up to 5 and drops those of 6. The destination plays
    // no part here.
    if (_departureAirport && model.GetCategory() > _departureAirport->cat) return false;
    if (_ownMode == UnlockedAircraft && !model.aircraft.unlocked) return false;
    if (_ownMode == AircraftOnHubOnly && std::ranges::count(_aircraftModelOnHubUniqueIds, model.GetID()) == 0)
      return false;
    return IsOfHaul(model.aircraft);
  });
}

auto RoutesFinderAircraftSelectionFilterHandler::FilterByType(List content) const -> List {
  // Same order as FilterType: RangeDescending is 2, and the third entry sorts the range downwards.
  // A new order has to go into both at the same position.
  return SortedByType(std::move(content), {Up(PriceOfModel), Down(PriceOfModel), Down(RangeOfModel), Up(RangeOfModel),
                                           Up(MakerOfModel), Down(MakerOfModel)});
}

void AircraftPurchaseModelFilterHandler::AddFooterButtonsListeners() {
  AircraftModelsFilterHandler::AddFooterButtonsListeners();
  // Listens with a method of its own because one event sets three fields, while Follow ties an
  // event to a single one.
  Listen(FooterSelectLineButton::OnLineChanged(),
         [this](const Ptr<ALL_ROUTES::MinimalRoute>& line) { LineChanged(line); });
}

// Sets the fields without a filter pass. The hub counts only together with a line; without one the
// category limit is lifted, the distance is 0 and the hub is -1.
void AircraftPurchaseModelFilterHandler::InitLineData(const Ptr<APIJSON::DUV_LINE::Route>& line, int hubId) {
  lineCategory = line ? SmallerCategory(line->Departure(), line->Destination()) : AnyCategory;
  Distance = line ? line->dis : 0;
  SelectedHubId = line ? hubId : -1;
}

void AircraftPurchaseModelFilterHandler::LineChanged(const Ptr<ALL_ROUTES::MinimalRoute>& line) {
  lineCategory = line ? SmallerCategory(line->Airport1(), line->Airport2()) : AnyCategory;
  Distance = line ? line->dis : 0;
  SelectedHubId = line ? line->h : -1;
  // Comes after all three fields, so that no pass mixes the old line with the new one.
  ApplyFilter();
}

void AircraftPurchaseModelFilterHandler::Reset() {
  FilterHandler::Reset();
  // Clears the line through InitLineData, because LineChanged would start a pass in the middle of
  // the reset, before the haul is back at its default.
  InitLineData(nullptr, -1);
  _haulType = DefaultHaulType;
}

bool AircraftPurchaseModelFilterHandler::IsAircraftAvailable(const APIJSON::AIRCRAFTS::Aircraft& aircraft) const {
  // Renting has a flag of its own, so a model that isn't unlocked can still count as available in
  // rental mode.
  return ownMode == AircraftOwnMode::Buy ? aircraft.unlocked : aircraft.isAlsoAvailableForRent;
}

auto AircraftPurchaseModelFilterHandler::PrepareForFilter(List content) const -> List {
  return Kept(std::move(content), [this](const SortableAircraftBuyModel& model) {
    // With a distance of 3000 and a line category of 4, a model of range 3000 and category 4
    // passes; range 2999 or category 5 fails. Availability is checked only when the chosen haul
    // asks for it, so otherwise locked models stay in the list.
    return IsOfHaul(model.aircraft) && model.aircraft.range >= Distance && model.GetCategory() <= lineCategory &&
           (!HaulId::IsOnlyAvailable(_haulType) || IsAircraftAvailable(model.aircraft));
  });
}

auto AircraftPurchaseModelFilterHandler::FilterByCategory(List content) const -> List {
  return SelectingCategoryFilter<SortableAircraftBuyModel>(categoryFilter).FilterContent(std::move(content));
}

auto AircraftPurchaseModelFilterHandler::FilterByType(List content) const -> List {
  const auto speed = [](const auto& model) { return model.aircraft.speed; };
  const auto seats = [](const auto& model) { return model.aircraft.seatsNbr; };
  const auto payload = [](const auto& model) { return model.aircraft.payload; };
  // Twelve entries in the order of this class's own FilterType, which differs from the routes
  // finder's: 2 is speed here and range there.
  return SortedByType(std::move(content), {Up(PriceOfModel), Down(PriceOfModel), Down(speed), Up(speed),
                                           Down(RangeOfModel), Up(RangeOfModel), Down(seats), Up(seats), Down(payload),
                                           Up(payload), Up(MakerOfModel), Down(MakerOfModel)});
}

// ---------------------------------------------------------------- The player's aircraft

SortableOwnAircraft::SortableOwnAircraft(Ptr<Profile> aircraft)
    : AircraftProfile(std::move(aircraft)), Model(AircraftProfile->Model()) {
  // The model was read through the AircraftProfile member, as the parameter had already been moved
  // from. That works because AircraftProfile is declared before Model. The profile itself must not
  // be null.
  if (Model) {
    _category = Model->Category();
  } else {
    // Stands in for the missing model so that GetName and the filters can read Model without a
    // check. The category stays 0.
    Model = Make<APIJSON::DUV_MODEL::Model>();
  }
}

std::string SortableOwnAircraft::GetName() const {
  return AircraftProfile->n + " - " + Model->n + " - " + Model->Manufacturer.n;
}

auto CopyAircraftFilterHandler::PrepareForFilter(List content) const -> List {
  const auto name = &SortableContent::GetName;
  const auto use = [](const auto& aircraft) { return aircraft.AircraftProfile->up; };
  const auto benefits = [](const auto& aircraft) { return aircraft.AircraftProfile->bs; };
  const auto category = &SortableContent::GetCategory;
  // The class has no enum for these positions: 0 is the name upwards, 4 the benefits downwards.
  return SortedByType(std::move(content), {Up(name), Down(name), Down(use), Up(use), Down(benefits), Up(benefits),
                                           Down(category), Up(category)});
}

auto CopyAircraftFilterHandler::FilterByType(List content) const -> List {
  return Kept(std::move(content), [this](const SortableAircraftCopy& aircraft) {
    // The range is a minimum but the speed must be equal. For minRange 5000 and speed 900, an
    // aircraft with 6000 and 900 stays and one with 6000 and 950 goes. The last test keeps the
    // aircraft from being offered as its own copy.
    return aircraft.Model->r >= CurrentAircraft.minRange && aircraft.Model->sp == CurrentAircraft.speed &&
           aircraft.GetID() != CurrentAircraft.id;
  });
}

void AircraftPlanningFilterHandler::AddFooterButtonsListeners() {
  FilterHandler::AddFooterButtonsListeners();
  Follow(FooterSelectLineButton::OnLineChanged(), _referralLine);
}

void AircraftPlanningFilterHandler::Reset() {
  FilterHandler::Reset();
  _referralLine = nullptr;
}

auto AircraftPlanningFilterHandler::PrepareForFilter(List content) const -> List {
  if (!_referralLine) return content;
  // Worked out once, ahead of the loop over the aircraft. The lambda below holds it by reference,
  // so it has to be used before this method returns.
  const int category = SmallerCategory(_referralLine->Airport1(), _referralLine->Airport2());
  return Kept(std::move(content), [&](const SortableAircraftPlanning& aircraft) {
    return aircraft.Model->r >= _referralLine->dis && aircraft.GetCategory() <= category;
  });
}

auto AircraftPlanningFilterHandler::FilterByType(List content) const -> List {
  const auto use = &SortableAircraftPlanning::GetUtilization;
  const auto category = &SortableContent::GetCategory;
  const auto name = &SortableContent::GetName;
  // IDs stand in for the time of purchase: a higher one is taken as bought later, so sorting
  // downwards puts the newest first.
  const auto purchase = &SortableContent::GetID;
  return SortedByType(std::move(content), {Up(use), Down(use), Down(category), Up(category), Up(name), Down(name),
                                           Down(purchase), Up(purchase)});
}

void AircraftsListFilterHandler::AddFooterButtonsListeners() {
  Follow(FooterSearchButton::OnSearchSubmitted(), nameFilter);
  Follow(FooterSelectCategoryButton::OnCategoryChanged(), categoryFilter);
  Follow(FooterSelectFilterTypeButton::OnFilterTypeChanged(), typeFilter);
}

std::string AircraftsListFilterHandler::GetTypeFilterRequestKey() const {
  constexpr std::array keys = {"nameMinus",    "namePlus",  "wearPlus",   "wearMinus", "profitsPlus",
                               "profitsMinus", "useMinus",  "usePlus",    "short",     "medium",
                               "long",         "rangePlus", "rangeMinus", "cargo"};
  // The type is the index: 0 gives nameMinus, 8 short and 13 cargo. A negative type or one from 14
  // up gives an empty key.
  return typeFilter >= 0 && typeFilter < std::ssize(keys) ? keys[static_cast<std::size_t>(typeFilter)] : "";
}

bool AircraftsListFilterHandler::IsAnAircraftTypeFilter() const {
  // Compares keys and not a span of numbers, because the hauls aren't in one piece: short to long
  // are 8 to 10, cargo is 13, and two range orders lie between.
  const std::string key = GetTypeFilterRequestKey();
  return key == "short" || key == "medium" || key == "long" || key == "cargo";
}

// ---------------------------------------------------------------- Liveries

void AircraftsResultsFilterHandler::AddFooterButtonsListeners() {
  // Follows the text while it changes, whereas the fleet's list waits for the search to be
  // submitted.
  Follow(FooterSearchButton::OnSearchChanged(), nameFilter);
  Follow(FooterSelectCategoryButton::OnCategoryChanged(), categoryFilter);
}

auto AircraftsResultsFilterHandler::FilterByCategory(List content) const -> List {
  // All, which is 0, and any value outside the enum leave the list whole. The check also keeps the
  // index below within the four types: Longhaul is 3, less ShortHaul gives 2, which is "lc".
  if (categoryFilter < ShortHaul || categoryFilter > Cargo) return content;
  constexpr std::array types = {"cc", "mc", "lc", "cargo"};
  return Kept(std::move(content), [type = types[static_cast<std::size_t>(categoryFilter - ShortHaul)]](
                                      const SortableAircraft& model) { return model.aircraft.type == type; });
}
