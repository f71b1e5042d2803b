#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/utils/ListElement.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/records/Fleet.h"

// Whoever shows the layout "network/purchase/continents", and hears the short code of the one that is tapped.
class IContinentSelection {
 public:
  virtual ~IContinentSelection() = default;
  virtual void GoToCountrySelection(const std::string& continent) = 0;
};

// A country to pick: its flag, and its name where there is room.
class LineCreationCountryElement : public ListElement {
 public:
  void Init(const APIJSON::DUV_WORLD::Territory& territory);
  Engine::Button& Button() const { return *_button; }

  FIELDS(LineCreationCountryElement, ListElement, _flag, _name, _button)

 private:
  Ref<Engine::RawImage> _flag;
  Ref<Engine::Label> _name;  // may be none
  Ref<Engine::Button> _button;
};

// The countries of a continent, as cards or as lines. It stands in the full-screen popups that ask for one: which of
// them is open decides what comes next.
class CountrySelection : public Component {
 public:
  using Territory = APIJSON::DUV_WORLD::Territory;
  using Hub = APIJSON::DUV_HUBS::Hub;
  using SimpleAircraftProfile = APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;

  // A continent is known by its short code. Hub and aircraft may be none.
  void Initialize(const Ptr<Hub>& hub, const std::string& continent, const Ptr<SimpleAircraftProfile>& aircraft);

  // With "hub", "country" and "aircraft", before DataFlowManager knows of the choice.
  Signal<Parameters>& OnCountrySelected() { return _onCountrySelected; }
  void CountrySelected(const Parameters& hash) const { _onCountrySelected(hash); }
  void SelectCountry(const Ptr<Territory>& territory) const;

  // The switch in the footer belongs to the popup in front.
  void StartAfterReset() { Subscribe(); }
  void Unsubscribe() { _displaySwitch.Clear(); }

  FIELDS(CountrySelection, Component, _horizontal, _vertical)

 private:
  void Subscribe();
  void OnCountryFinished();
  void OnDisplayModeChanged(bool horizontal);
  ListData& ListOf(ListDisplayMode mode) { return mode == ListDisplayMode::Horizontal ? _horizontal : _vertical; }
  void StopCreation();
  Routine CreateItems(ListData& list);

  ListData _horizontal;
  ListData _vertical;

  Ptr<Hub> _hub;
  std::vector<Ptr<Territory>> _countries;
  Ptr<SimpleAircraftProfile> _aircraft;
  Signal<Parameters> _onCountrySelected;
  std::vector<Ref<LineCreationCountryElement>> _elements;
  LoaderScreen _loaderScreen;
  LifetimeSlot _displaySwitch;
  RoutineHandle _creation;
};

// A popup that asks for a country of "continent", and opens the list of what is for sale there. "hub" and "aircraft"
// may be missing.
class CountrySelectionPopup : public CVPopupStandard {
 public:
  void InitWithParams(const Parameters& hash) override;
  void StartAfterReset() override;

  FIELDS(CountrySelectionPopup, CVPopupStandard, _countrySelection, _offerList)

 protected:
  void OnCreated() override;
  void Clean() override;

 private:
  Ref<CountrySelection> _countrySelection;
  Ref<ScreenElement> _offerList;
};
