// What stands behind "ui/demo/footers".
#include "game/foundation/text/Texts.h"
#include "game/ui/demo/DemoWorld.h"
#include "game/ui/footers/FooterBarHandler.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/footers/FooterInput.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/popups/Footer.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/TypedAdapters.h"

namespace {

using APIJSON::DUV_MODEL::Model;

// Fills the buttons below it, and writes what each tells its screen.
class DemoFooterButtons : public Component {
  Ref<Engine::Object> _buttons;  // inactive until the world is there
  Ref<Engine::Label> _told;
  FIELDS(DemoFooterButtons, Component, _buttons, _told)

  void OnCreated() override {
    const DemoWorld& world = DemoWorldOf(*this);
    // Numbers the airports as well, and Fill later passes those ids on, so this has to come before
    // it.
    world.Install();
    _buttons->SetActive(true);
  }

  void OnStart() override {
    // Filling comes before listening, so a signal raised on the spot while the buttons are being
    // filled isn't written to the label.
    Fill(DemoWorldOf(*this));
    Listen();
    Footer::LoadFooter("default");
    Footer::ShowFooter(true);
  }

  void Fill(const DemoWorld& world) {
    APIJSON::AIRCRAFTS::ModelList models;
    // Each pointer is dereferenced, so the sample must not hold an empty aircraft entry.
    for (const Ptr<Model>& model : world.aircraft) models.models.emplace_back(*model);
    _buttons->RequireDownward<FooterSelectAircraftModelButton>().SetModels(models);
    auto& countries = _buttons->RequireDownward<FooterSelectCountryButton>();
    // The airport's id stands in for a country id. Two airports in the same country therefore make
    // two calls with different ids and the same name.
    for (const auto& airport : world.airports) countries.AddCountry(airport->id, airport->country);
    // Called once after the loop, when the countries of all airports have been added.
    countries.UpdateFilterValues();
    _buttons->RequireDownward<FooterSelectLineButton>().LoadRoutes();
    _buttons->RequireDownward<FooterSelectDayButton>().SetToday(2);
    FooterSwitchCatButton::SelectButton(0);
  }

  // The argument types are deduced from the signal, so one template serves signals of different
  // shapes. Arguments 2 and 5 of a signal called Name are shown as "Name(2, 5)". The handler keeps
  // only the pointer to the name, which therefore has to outlive it, as the string literals in
  // Listen do. The subscription is tied to the component's Lifetime.
  template <class... Arguments>
  void Tell(const char* name, Signal<Arguments...>& event) {
    event.Add(Lifetime(), [this, name](const Arguments&... arguments) {
      _told->SetText(Format("{0}({1})", name, Join({TextOf(arguments)...}, ", ")));
    });
  }
  // The fallback for whatever Format can write itself. Overload resolution prefers the two
  // versions below for records and for duration ranges, so a new kind of argument needs an
  // overload only if Format can't take it.
  template <class T>
  static std::string TextOf(const T& value) {
    return Format("{0}", value);
  }
  // Shows a record by its id alone, so a record type without an id won't compile here. An empty
  // pointer, such as a cleared choice, reads "none".
  template <class T>
  static std::string TextOf(const Ptr<T>& record) {
    return record ? TextOf(record->id) : "none";
  }
  // Not a template, so it wins over the general version for this one type. A range of 2 to 6 reads
  // "2 to 6", and an absent range "none".
  static std::string TextOf(const std::optional<FooterSelectDurationButton::Duration>& range) {
    return range ? Format("{0} to {1}", range->MinimumDuration, range->MaximumDuration) : "none";
  }

  // The signals are reached through the button classes and not through instances, so no button has
  // to be looked up, and a button that is missing below this component makes no difference. The
  // name is passed by hand and has to be kept in step with the signal beside it.
  void Listen() {
    Tell("OnPopupDisplay", AutoPlanningButton::OnPopupDisplay());
    Tell("OnGoingToCopyPlanningPopup", CopyPlanningButton::OnGoingToCopyPlanningPopup());
    Tell("OnPlanningDeleteAction", PlanningDeleteButton::OnPlanningDeleteAction());
    Tell("OnPlanningFinishPressed", PlanningFinishButton::OnPlanningFinishPressed());
    Tell("OnCategorySwitched", FooterSwitchCatButton::OnCategorySwitched());
    Tell("OnDisplayChanged", FooterSwitchDisplayButton::OnDisplayChanged());
    Tell("OnOwnTypeAvailableAircraftChanged", FooterSwitchOwnTypeAircraftButton::OnOwnTypeAvailableAircraftChanged());
    Tell("OnSearchChanged", FooterSearchButton::OnSearchChanged());
    Tell("OnSearchSubmitted", FooterSearchButton::OnSearchSubmitted());
    Tell("OnAccountBookParametersChanged", FooterSelectAccountBookParametersButton::OnAccountBookParametersChanged());
    Tell("OnModelChanged", FooterSelectAircraftModelButton::OnModelChanged());
    Tell("OnCashAccountPeriodChanged", FooterSelectCashAccountPeriodButton::OnCashAccountPeriodChanged());
    Tell("OnCategoryChanged", FooterSelectCategoryButton::OnCategoryChanged());
    Tell("OnCountryChanged", FooterSelectCountryButton::OnCountryChanged());
    Tell("OnDayChanged", FooterSelectDayButton::OnDayChanged());
    Tell("OnDurationChanged", FooterSelectDurationButton::OnDurationChanged());
    Tell("OnFilterTypeChanged", FooterSelectFilterTypeButton::OnFilterTypeChanged());
    Tell("OnHubChanged", FooterSelectHubButton::OnHubChanged());
    Tell("OnLineChanged", FooterSelectLineButton::OnLineChanged());
    Tell("OnLiverySelectionChanged", FooterSelectLiveryButton::OnLiverySelectionChanged());
    Tell("OnOwnModeChanged", FooterSelectOwnModeButton::OnOwnModeChanged());
    Tell("OnAircraftHaulTypeChanged", FooterSwitchAircraftHaulButton::OnAircraftHaulTypeChanged());
  }
};
COMPONENT(DemoFooterButtons)

// ---------------------------------------------------------------- The footer of a list

struct DemoLivery {
  int id = 0;
  std::string name;
  std::string model;
  // Computed on demand from two stored fields, for example "A320-200 · #4", so it can't drift from
  // them.
  std::string About() const { return Format("{0} · #{1}", model, id); }
  FIELDS(DemoLivery, void, id, name, model)
  ENTRIES(DemoLivery, void, About)
};
using DemoLiveries = FilterData<DemoLivery>;

// A livery for each airport of the sample.
class DemoLiveryList : public RidiridoRV::SingleViewTypeAdapter<DemoLivery> {
  Ref<Engine::Object> _noResult;
  FIELDS(DemoLiveryList, SingleViewTypeAdapter<DemoLivery>, _noResult)

  void OnStart() override {
    // This override replaces the adapter's own OnStart, which therefore has to be called, and
    // before the rows are touched below.
    SingleViewTypeAdapter::OnStart();
    const DemoWorld& world = DemoWorldOf(*this);
    std::vector<DemoLivery> all;
    // The ids copied here are those that DemoWorld::Install has written, so the world must be
    // installed before this runs.
    for (const auto& airport : world.airports) {
      // The size before the insertion is the index of the new livery, so the aircraft are dealt
      // out in turn: with three of them, the fifth livery has index 4 and takes aircraft 1. A
      // sample with airports needs at least one aircraft for the remainder to exist.
      all.push_back(
          {airport->id, "Spirit of " + airport->ct, world.aircraft.at(all.size() % world.aircraft.size())->n});
    }
    // The list goes into the model holder, and the rows are then drawn only from what the holder's
    // observable delivers. Filtering and sorting thus need no call to this class.
    GetModelHolder(this).SetModel(Make<DemoLiveries>(all));
    GetModelObservable<DemoLiveries>(this) | Subscribe(Lifetime(), [this](const Ptr<DemoLiveries>& liveries) {
      Replace(liveries->ViewDataList());
      // The scroll is queued until the views have been updated, so that it works on the new rows
      // and not on those being replaced.
      RecyclerView()->AddPostUpdateViewsCall([this] { RecyclerView()->ScrollToBeginning(); });
      // Checked after Replace, so the count is that of the filtered list and the notice shows
      // exactly when no row is left.
      _noResult->SetActive(Count() == 0);
    });
  }
};
COMPONENT(DemoLiveryList)

class DemoLiveryFooterBar : public InAppStortingFooterBar<DemoLivery> {
  FIELDS(DemoLiveryFooterBar, InAppStortingFooterBar<DemoLivery>)

  void CreateButtons() override {
    using Item = DropdownItemButton;
    // Makes the action of a drop-down entry. The action runs long after CreateButtons has
    // returned, so it holds rest by value. Splitting by id % 3 puts each livery under exactly one
    // of the three kinds: id 3 falls under 0, id 4 under 1 and id 5 under 2.
    const auto kind = [this](int rest) {
      return [this, rest] { Result().Keep([rest](const DemoLivery& livery) { return livery.id % 3 == rest; }); };
    };
    // Makes a sorting action in the same way, with its own copy of the order.
    const auto by = [this](Sorting::By<DemoLivery> order) { return [this, order] { Result().Sort(order); }; };

    AddSpacer();
    AddInput("Filters/LiveryName", [this](const std::string& text) {
      // The predicate only borrows the text, so it must not be kept beyond this handler's call.
      Result().Keep(
          [&](const DemoLivery& livery) { return Engine::ContainsIgnoringCaseAndAccents(livery.name, text); });
    });
    // The first entry has no action and so adds no filter; the other three each keep one remainder
    // of the id.
    AddDropdown({Item::FromKey("Filters/AllLiveries"), Item::FromKey("Filters/OwnedLiveries", kind(0)),
                 Item::FromKey("Filters/RidiridoLiveries", kind(1)),
                 Item::FromKey("Popup/Auction/Filter/ConstructorLivery", kind(2))});
    // Liveries have no date, so the id stands for age: the highest counts as the most recent.
    AddDropdown({Item::FromKey("Filters/MostRecent", by({&DemoLivery::id, Sorting::Descending})),
                 Item::FromKey("Filters/MostOld", by({&DemoLivery::id})),
                 Item::FromKey("Filters/AtoZ", by({&DemoLivery::name})),
                 Item::FromKey("Filters/ZtoA", by({&DemoLivery::name, Sorting::Descending}))});
    AddAircraftSearch([this](const Ptr<Model>& model) {
      // Without a chosen model no filter is added. The comparison is by name because a livery
      // stores its model's name and not its id.
      if (model) Result().Keep([&](const DemoLivery& livery) { return livery.model == model->n; });
    });
    AddSpacer();
  }
};
COMPONENT(DemoLiveryFooterBar)

}  // namespace
