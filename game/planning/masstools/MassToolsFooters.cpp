// What narrows and orders the four lists of the mass tools.
#include "game/planning/masstools/MassToolsLists.h"
#include "game/ui/footers/FooterBarHandler.h"
#include "game/world/DUVContainer.h"

namespace {

// Each once, by the codes of their names' letters.
template <class T, class Id, class Name>
std::vector<T> DistinctByName(const std::vector<T>& all, Id idOf, Name nameOf) {
  // insert().second is false for an id that was seen before, so the first of equals stays: ids 3,
  // 1, 3 leave the first 3 and the 1, which are then sorted by name.
  std::set<std::int64_t> seen;
  std::vector<T> distinct;
  for (const T& one : all) {
    if (seen.insert(std::invoke(idOf, one)).second) distinct.push_back(one);
  }
  std::ranges::stable_sort(distinct, {}, nameOf);
  return distinct;
}

// The rows of the view's own list are the source of the choices, and picking one acts on that same
// list. AddButtons is put off until the view is active: CreateButtons raises a flag, and OnEnabled
// tries again.
template <class T>
class MassToolsFooterBar : public InAppStortingFooterBar<Ptr<T>> {
 public:
  FIELDS(MassToolsFooterBar, InAppStortingFooterBar<Ptr<T>>)

 protected:
  using Models = std::vector<MassTools::AircraftModel>;

  virtual void AddButtons() = 0;

  // All rows rather than the filtered ones, so the choices don't shrink with the filter in force.
  const std::vector<Ptr<T>>& AllRows() const { return this->Result().ModelList(); }

  // The condition is copied into the action, because that runs when the player picks the item,
  // after AddButtons has returned.
  template <class Passes>
  Action Keeping(Passes passes) {
    return [this, passes] { this->Result().Keep([&](const Ptr<T>& row) { return passes(*row); }); };
  }

  // The most flights first, unless the player chooses otherwise.
  void AddPlanningOrder(int (*getPlanningCount)(const T&)) {
    // Sorts a copy of the rows now in view and sets it as the new view, so rows that a filter took
    // out stay out. The sort is stable: counts 3, 7, 7 become 7, 7, 3, and the two 7s keep their
    // order.
    const auto ordering = [this, getPlanningCount](auto order) -> Action {
      return [this, getPlanningCount, order] {
        std::vector<Ptr<T>> rows = this->Result().ViewDataList();
        std::ranges::stable_sort(rows, order, [&](const Ptr<T>& row) { return getPlanningCount(*row); });
        this->Result().SetView(std::move(rows));
      };
    };
    const std::string& planning = Translation("Popup/PopupDetailAvion/Buttons/Planning");
    this->AddDropdown({{Format("{0} :arrowDown:", planning), ordering(std::greater<>())},
                       {Format("{0} :arrowUp:", planning), ordering(std::less<>())}},
                      EButtonSize::Large);
  }

  void AddModelFilter(const Models& models, bool (*hasModel)(const T&, std::int64_t modelId)) {
    using Model = MassTools::AircraftModel;
    std::vector<DropdownItemButton> items{DropdownItemButton::FromKey("Filters/AllAircrafts")};
    for (const Model& model : DistinctByName(models, &Model::id, &Model::name)) {
      items.emplace_back(model.name, Keeping([hasModel, id = model.id](const T& row) { return hasModel(row, id); }));
    }
    this->AddDropdown(items, EButtonSize::Large);
  }

  void OnEnabled() override {
    if (_waitsToBeShown) CreateButtons();
  }

 private:
  // Those of a hidden view would stand in the footer of the one that is shown.
  void CreateButtons() final {
    // Cleared when OnEnabled comes back here with the view active, so that a later showing doesn't
    // add the buttons a second time.
    _waitsToBeShown = !this->Object()->ActiveInHierarchy();
    if (!_waitsToBeShown) AddButtons();
  }

  bool _waitsToBeShown = false;
};

class ActiveRoutesFooterBar : public MassToolsFooterBar<ActiveRouteData> {
  void AddButtons() override {
    Models models;
    for (const auto& row : AllRows()) {
      for (const MassTools::RouteAircraft& aircraft : row->Route->aircraftList) {
        // Aircraft without flights on the route are left out by the same test that the filter
        // below uses, so a model that is offered has at least one route behind it.
        if (aircraft.totalFlight > 0) models.push_back(aircraft.model);
      }
    }
    AddSpacer();
    AddPlanningOrder([](const ActiveRouteData& row) { return row.Route->totalFlight; });
    AddModelFilter(models, [](const ActiveRouteData& row, std::int64_t modelId) {
      return std::ranges::any_of(row.Route->aircraftList, [=](const MassTools::RouteAircraft& aircraft) {
        return aircraft.totalFlight > 0 && aircraft.model.id == modelId;
      });
    });
    AddSpacer();
    AddSpacer(WidgetResizerMode::Fixe);
  }
};
COMPONENT(ActiveRoutesFooterBar)

// After its list in the layout: that has the rows of the route by the time this is enabled.
class SelectedRouteFooterBar : public MassToolsFooterBar<SelectedRouteData> {
  void OnEnabled() override {
    // Takes the place of the base's waiting: the buttons are refreshed at each showing, since
    // another route may bring other models. Without a list there are no rows to read, so nothing
    // is done.
    if (FilterResultHolder().Model()) HardRefreshButtons();
  }

  void AddButtons() override {
    Models models;
    for (const auto& row : AllRows()) {
      if (row->RouteAircraft.totalFlight > 0) models.push_back(row->RouteAircraft.model);
    }
    AddSpacer();
    AddPlanningOrder([](const SelectedRouteData& row) { return row.RouteAircraft.totalFlight; });
    AddModelFilter(models, [](const SelectedRouteData& row, std::int64_t modelId) {
      return row.RouteAircraft.model.id == modelId;
    });
    AddSpacer();
  }
};
COMPONENT(SelectedRouteFooterBar)

class InactiveRoutesFooterBar : public MassToolsFooterBar<InactiveRouteData> {
  using Territory = DUVContainer::Territory;

  void AddButtons() override {
    std::vector<DropdownItemButton> items{DropdownItemButton::FromKey("Filters/NoCountry")};
    for (const Ptr<Territory>& territory : GetCountryList()) {
      // The territories come from the world data but are matched to the rows by country code, so
      // Code() and code2 have to use the same codes.
      items.emplace_back(territory->Name(), Keeping([code = territory->Code()](const InactiveRouteData& row) {
                           return row.Route.airportTwo.country.code2 == code;
                         }));
    }
    AddSpacer();
    AddDropdown(items, EButtonSize::Large);
    AddSpacer();
    AddSpacer(WidgetResizerMode::Fixe);
  }

  std::vector<Ptr<Territory>> GetCountryList() const {
    std::vector<Ptr<Territory>> territories;
    for (const auto& row : AllRows()) {
      const auto airport = Single<DUVContainer>().GetAirportWithIATA(row->Route.airportTwo.iata);
      // A route whose airport or territory isn't found adds no country to the choices; it still
      // stands in the unfiltered list.
      if (const auto territory = airport ? airport->Territory() : nullptr) territories.push_back(territory);
    }
    return DistinctByName(territories, &Territory::id, &Territory::n);
  }
};
COMPONENT(InactiveRoutesFooterBar)

class InactiveAircraftFooterBar : public MassToolsFooterBar<InactiveAircraftData> {
  void AddButtons() override {
    Models models;
    for (const auto& row : AllRows()) models.push_back(row->Model);
    AddSpacer();
    AddModelFilter(models, [](const InactiveAircraftData& row, std::int64_t id) { return row.Model.id == id; });
    // The first choice keeps aircraft that aren't in maintenance; it doesn't look at sale marks,
    // whatever its key says.
    AddDropdown({DropdownItemButton::FromKey("Popup/MassTools/Filters/OnSell", FilterFromIsInMaintenance(false)),
                 DropdownItemButton::FromKey("Popup/MassTools/InactiveAircraft/UnderMaintenance",
                                             FilterFromIsInMaintenance(true))});
    AddSpacer();
    AddSpacer(WidgetResizerMode::Fixe);
  }

  Action FilterFromIsInMaintenance(bool forInMaintenance) {
    return Keeping([=](const InactiveAircraftData& row) { return row.Aircraft.isInMaintenance == forInMaintenance; });
  }
};
COMPONENT(InactiveAircraftFooterBar)

}  // namespace
