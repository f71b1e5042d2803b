// At the foot of the finder: the departure, the aircraft, and the lists that narrow what is shown.
#include <algorithm>
#include <string>
#include <vector>

#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/map/clusters/PlanisphereClusterAutoFocuser.h"
#include "game/map/finder/AircraftSelectionState.h"
#include "game/map/finder/FinderParameters.h"
#include "game/map/markers/ClusterSelectionHolder.h"
#include "game/map/routes/AirportSearch.h"
#include "game/ui/network/AirportViews.h"

namespace RoutesFinderFooterDurationHelper {
namespace {

std::string CreateTextFromData(TimeSpan duration) { return LocalizationHelper::GetHoursMinutesText(duration); }

// Counts from min to the top in whole steps: 120, step 30 and a top of 240 give 120, 150, 180, 210
// and 240. A top below min gives an empty list. The step must be above zero, or the loop does not
// end.
std::vector<LocalizedDataOf<TimeSpan>> CreateItems(int step, int min, int max,
                                                   const Ptr<RoutesFinderParameters::Aircraft>& aircraft) {
  std::vector<LocalizedDataOf<TimeSpan>> items;
  for (int minutes = min, top = GetMaxDurationInMinutes(step, max, aircraft); minutes <= top; minutes += step) {
    const TimeSpan duration = TimeSpan::FromMinutes(minutes);
    items.push_back({CreateTextFromData(duration), duration});
  }
  return items;
}

}  // namespace
}  // namespace RoutesFinderFooterDurationHelper

namespace {

using Sought = RoutesFinderParameters;
using SoughtHolder = RoutesFinderParametersPropertyDataHolder;

// ---------------------------------------------------------------- The four lists

// Shows one of the parameters, and alters it by what is picked.
template <class T>
class FinderDropdown : public DropdownButton<T> {
 public:
  using Field = T Sought::*;
  using Change = ParameterWrapper<T> Sought::Changes::*;
  // The field is read and the change is written; both must name the same parameter, or a pick
  // would alter one value and show another.
  FinderDropdown(Field field, Change change) : _field(field), _change(change) {}

  FIELDS(FinderDropdown, DropdownButton<T>, _routesFinderParameters)

 protected:
  void OnCreated() override {
    DropdownButton<T>::OnCreated();
    ShowParameter();  // without a choice its first items would make one
    // What other lists or a reset do to the parameter comes back through this binding.
    this->BindChanges(_routesFinderParameters->Property(), [field = _field](const Sought& p) { return p.*field; });
  }
  void ShowParameter() { this->SetSelectionFromData(_routesFinderParameters->Value().*_field); }
  void OnItemSelected(const std::string& text, const T& data) override {
    DropdownButton<T>::OnItemSelected(text, data);
    Sought::Changes changes;
    // One member is filled in and the rest stay empty, so Copy keeps the other parameters, except
    // that a new minimum duration may push up the maximum.
    changes.*_change = data;
    _routesFinderParameters->AlterValue(changes);
  }

  Ref<SoughtHolder> _routesFinderParameters;

 private:
  Field _field;
  Change _change;
};

class FinderDurationDropdown : public FinderDropdown<TimeSpan> {
 public:
  using FinderDropdown::FinderDropdown;

 protected:
  // Where the list begins, in minutes. The list of maxima overrides it to begin at the chosen
  // minimum.
  virtual int ShortestOffered() const { return RoutesFinderMapOptions::MinimumFlightDurationInMinutes; }

  std::string CreateTextFromData(const TimeSpan& duration) const override {
    return RoutesFinderFooterDurationHelper::CreateTextFromData(duration);
  }
  // A change of the step alters the parameters, too. The language may have changed since it was last seen.
  void OnEnabled() override {
    FinderDropdown::OnEnabled();
    // One alteration can set off others; the debounce waits for two quiet frames and then builds
    // the items once, from the last parameters.
    _routesFinderParameters->Property() | Debounce(Frames(2)) |
        Subscribe(EnabledLifetime(), [this](const Sought& sought) {
          // The selection is set before the items, as in OnCreated, so that new items meet a
          // choice already made.
          ShowParameter();
          SetItems(RoutesFinderFooterDurationHelper::CreateItems(
              RoutesFinderMapOptions::Instance().DurationSelectionMinutesMultiplier().Value(), ShortestOffered(),
              RoutesFinderMapOptions::MaximumFlightDurationInMinutes, sought.AircraftModel));
        });
  }
};

class RoutesFinderFooterMinDurationDropdownView : public FinderDurationDropdown {
 public:
  // May be picked above the present maximum, which Copy then lifts: 600 minutes against a maximum
  // of 480 leaves 600 for both.
  RoutesFinderFooterMinDurationDropdownView()
      : FinderDurationDropdown(&Sought::FlightDurationMin, &Sought::Changes::flightDurationMin) {}
};
COMPONENT(RoutesFinderFooterMinDurationDropdownView)

class RoutesFinderFooterMaxDurationDropdownView : public FinderDurationDropdown {
 public:
  RoutesFinderFooterMaxDurationDropdownView()
      : FinderDurationDropdown(&Sought::FlightDurationMax, &Sought::Changes::flightDurationMax) {}

 private:
  int ShortestOffered() const override {
    // A minimum of 300 minutes starts this list at 300. As the holder snaps the minimum to the
    // step, the entries fall on whole steps, too.
    const int shortest = Engine::ToInt32(_routesFinderParameters->Value().FlightDurationMin.TotalMinutes());
    return std::max(shortest, FinderDurationDropdown::ShortestOffered());
  }
};
COMPONENT(RoutesFinderFooterMaxDurationDropdownView)

std::vector<LocalizedDataOf<int>> CategoriesFrom(int lowest) {
  std::vector<LocalizedDataOf<int>> items;
  // Held between 1 and 10: 4 gives the seven items 4 to 10, and a lowest above 10 gives none.
  for (int category = std::max(lowest, Sought::LowestCategory); category <= Sought::HighestCategory; ++category) {
    items.push_back({WriteNumber(category), category});
  }
  return items;
}

class RoutesFinderFooterMinCategoryDropdownView : public FinderDropdown<int> {
 public:
  RoutesFinderFooterMinCategoryDropdownView() : FinderDropdown(&Sought::CategoryMin, &Sought::Changes::categoryMin) {}

 private:
  void OnCreated() override {
    FinderDropdown::OnCreated();
    // A model of category 4 takes 1 to 3 out of the list; without a model it begins at 1 again.
    _routesFinderParameters->AircraftModels() | Subscribe(Lifetime(), [this](const Ptr<Sought::Aircraft>& model) {
      SetItems(CategoriesFrom(model ? model->category : Sought::LowestCategory));
    });
  }
};
COMPONENT(RoutesFinderFooterMinCategoryDropdownView)

class RoutesFinderFooterMaxCategoryDropdownView : public FinderDropdown<int> {
 public:
  RoutesFinderFooterMaxCategoryDropdownView() : FinderDropdown(&Sought::CategoryMax, &Sought::Changes::categoryMax) {}

 private:
  void OnCreated() override {
    FinderDropdown::OnCreated();
    // The property speaks at each alteration; Distinct has the list rebuilt just when the minimum
    // has another value.
    _routesFinderParameters->Property() | Map([](const Sought& sought) { return sought.CategoryMin; }) | Distinct() |
        Subscribe(Lifetime(), [this](int lowest) { SetItems(CategoriesFrom(lowest)); });
    // Each model, the present one at subscribing included, puts the selection at 10. The
    // subscription above comes first, so the list is filled by then, and it holds 10 for any valid
    // minimum.
    _routesFinderParameters->AircraftModels() |
        Subscribe(Lifetime(), [this] { SetSelectionFromData(Sought::HighestCategory); });
  }
};
COMPONENT(RoutesFinderFooterMaxCategoryDropdownView)

// ---------------------------------------------------------------- The departure

class RoutesFinderAirportSelectionAutoCompleteView : public AirportSelectionAutoCompleteView {
  Ref<SoughtHolder> _routesFinderParameters;
  Ref<AirportSelectionHolder> _airportSelection;
  Ref<ClusterSelectionHolder> _clusterSelection;
  FIELDS(RoutesFinderAirportSelectionAutoCompleteView, AirportSelectionAutoCompleteView, _routesFinderParameters,
         _airportSelection, _clusterSelection)

  void OnStart() override {
    // Brings in departures that were not picked in this field, such as the empty one after a
    // logout.
    _routesFinderParameters->DepartureAirports() |
        Subscribe(Lifetime(), [this](const Ptr<Airport>& airport) { OnAirportChanged(airport); });
  }
  void OnAirportSelected(const Ptr<Airport>& airport) override {
    // The map moves just for a real airport, while no destination is set and the option is on. The
    // departure below is altered in any case.
    if (airport && !_airportSelection->HasDestination() && RoutesFinderMapOptions::Instance().AutoFocus().Value()) {
      const AirportSelectionParameters& focus = *_clusterSelection->SelectionParameters();
      _clusterSelection->AutoFocuser().ZoomOutAndFocusOnAirport(*airport, focus.ZoomRange(), focus.ZoomOutAnimation,
                                                                focus.FocusAnimation);
    }
    _routesFinderParameters->AlterValue({.departureAirport = airport});
  }
  void SubmittedEmpty() override {
    AirportSelectionAutoCompleteView::SubmittedEmpty();
    // Null skips the focus and clears the departure.
    OnAirportSelected(nullptr);
  }
};
COMPONENT(RoutesFinderAirportSelectionAutoCompleteView)

class RoutesFinderAirportInfoView : public Component {
  Ref<SoughtHolder> _routesFinderParameters;
  Ref<Engine::Label> _countryLabel;
  Ref<Engine::RawImage> _countryFlag;
  Ref<Engine::Label> _categoryLabel;
  FIELDS(RoutesFinderAirportInfoView, Component, _routesFinderParameters, _countryLabel, _countryFlag, _categoryLabel)

  void OnCreated() override {
    _routesFinderParameters->DepartureAirports() | Subscribe(Lifetime(), [this](const Ptr<Sought::Airport>& airport) {
      const std::string unset(DomainFormatter::UnsetLabel);
      // The airport, its territory or the territory's name can be absent; each case ends in the
      // unset label.
      const auto territory = airport ? airport->Territory() : nullptr;
      _countryLabel->SetText(territory && !territory->Name().empty() ? territory->Name() : unset);
      _categoryLabel->SetText(airport ? WriteNumber(airport->cat) : unset);
      const std::string flag = airport ? FlagPathOf(*airport) : "";
      ShowFlag(flag, *_countryFlag);
      // Without a path the image is switched off, so the flag of the former departure does not
      // stay in view.
      _countryFlag->SetEnabled(!flag.empty());
    });
  }
};
COMPONENT(RoutesFinderAirportInfoView)

class RoutesFinderFooterDepartureBackgroundView : public Component {
  Ref<Engine::Object> _selectedBackground;
  Ref<AirportSelectionHolder> _airportSelection;
  FIELDS(RoutesFinderFooterDepartureBackgroundView, Component, _selectedBackground, _airportSelection)

  void OnCreated() override {
    // End(true) is the origin's end of the selection. The handler asks the holder instead of using
    // the airport it is sent.
    _airportSelection->End(true) |
        Subscribe(Lifetime(), [this] { _selectedBackground->SetActive(_airportSelection->HasOrigin()); });
  }
};
COMPONENT(RoutesFinderFooterDepartureBackgroundView)

// ---------------------------------------------------------------- The aircraft

class RoutesFinderAircraftInfoView : public Component {
  // Goes to the formatters in place of a range or speed while no model is chosen.
  static constexpr int Unset = -1;

  Ref<SoughtHolder> _routesFinderParameters;
  Ref<Engine::Label> _rangeLabel;
  Ref<Engine::Label> _speedLabel;
  FIELDS(RoutesFinderAircraftInfoView, Component, _routesFinderParameters, _rangeLabel, _speedLabel)

  void OnEnabled() override {
    // A new subscription gets the present model at once, so both labels are written anew whenever
    // the view is enabled.
    _routesFinderParameters->AircraftModels() |
        Subscribe(EnabledLifetime(), [this](const Ptr<Sought::Aircraft>& model) {
          _rangeLabel->SetText(DomainFormatter::FormatDistance(model ? model->range : Unset));
          _speedLabel->SetText(DomainFormatter::FormatSpeed(model ? model->speed : Unset));
        });
  }
};
COMPONENT(RoutesFinderAircraftInfoView)

class RoutesFinderFooterAircraftSelectionBackgroundView : public Component {
  Ref<Engine::Object> _selectedBackground;
  Ref<SoughtHolder> _routesFinderParameters;
  FIELDS(RoutesFinderFooterAircraftSelectionBackgroundView, Component, _selectedBackground, _routesFinderParameters)

  void OnCreated() override {
    _routesFinderParameters->AircraftModels() | Subscribe(Lifetime(), [this](const Ptr<Sought::Aircraft>& model) {
      _selectedBackground->SetActive(static_cast<bool>(model));
    });
  }
};
COMPONENT(RoutesFinderFooterAircraftSelectionBackgroundView)

// It makes room for the panel of models.
class RoutesFinderFooterView : public Component {
  Ref<RoutesFinderAircraftSelectionEvents> _aircraftSelectionEvents;
  Ref<Engine::Object> _content;
  FIELDS(RoutesFinderFooterView, Component, _aircraftSelectionEvents, _content)

  void OnCreated() override {
    // Content and aircraft selection take turns: at a change of state the content is shown just
    // when the selection is not open.
    _aircraftSelectionEvents->State().Changes() |
        Subscribe(Lifetime(), [this] { _content->SetActive(!_aircraftSelectionEvents->IsOpen()); });
  }
};
COMPONENT(RoutesFinderFooterView)

}  // namespace
