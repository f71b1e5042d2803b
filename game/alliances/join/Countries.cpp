// Countries on the map of a player who looks for an alliance or for a place to found one: their figures, their lists,
// and how the map follows.
#include "game/alliances/map/Panels.h"
#include "game/alliances/map/Points.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/text/Currency.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Wording.h"
#include "game/map/clusters/PlanisphereClusterAutoFocuser.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/recycler/Adapter.h"
#include "game/ui/views/View.h"

namespace {

using AlliancesMapPoints::Country;

// ---------------------------------------------------------------- The selected one

// A figure of the selected region, which for an undivided country is the country.
class RegionTextView : public Component {
 public:
  // Takes the function that turns a region into text, so a new figure needs just a writer and a
  // VIEW line, not another class.
  explicit RegionTextView(std::string (*write)(const Country&)) : _write(write) {}
  FIELDS(RegionTextView, Component, _clusterCountryData)

 private:
  void OnStart() override {
    // Nulls are not filtered out: without a region the label goes back to "-" instead of keeping
    // the figure of the previous one.
    _clusterCountryData->RegionCountryCluster() | Subscribe(Lifetime(), [this](const Ptr<Country>& region) {
      Object()->Require<Engine::Label>().SetText(region ? _write(*region) : "-");
    });
  }

  std::string (*_write)(const Country&);
  Ref<AlliancesClusterCountryScriptable> _clusterCountryData;
};

// A missing territory and an empty name both give "-", so the label is never left blank.
std::string WriteTerritoryName(const Country& region) {
  return region.Territory && !region.Territory->Name().empty() ? region.Territory->Name() : "-";
}
std::string WriteAllianceCount(const Country& region) { return WriteNumber(region.AllianceCount); }
std::string WriteTaxCoefficient(const Country& region) { return AlliancesExtensions::GetTaxCoeffText(region.TaxCoef); }
std::string WriteGeneratedMiles(const Country& region) {
  return Format("{0} {1}", Wording::Count(region.HQMiles), EmojiConstants::Miles);
}
// The discount is kept as a positive number and written as a reduction: 15 gives "-15%", while 0
// gives "0%" without the sign.
std::string WriteHubSubsidies(const Country& region) {
  return Format("{0}{1}%", region.HubDiscount == 0 ? "" : "-", region.HubDiscount);
}
// The value is wrapped in AlliancesDollars first, so that the converter writes it as that currency
// and not as a bare number.
std::string WriteDailyTax(const Country& region) {
  return Converters::CurrencyConverter::ToStandardView(Models::AlliancesDollars(region.TaxValue)).ToString();
}

// Two names share one writer; a change to it shows in both views.
VIEW("ClusterCountryTerritoryNameTextView", RegionTextView, &WriteTerritoryName)
VIEW("SetTerritoryNameFromClusterCountry", RegionTextView, &WriteTerritoryName)
VIEW("CountryClusterAlliancesCountTextView", RegionTextView, &WriteAllianceCount)
VIEW("CountryClusterCoefficientTaxTextView", RegionTextView, &WriteTaxCoefficient)
VIEW("CountryClusterGeneratedMilesTextView", RegionTextView, &WriteGeneratedMiles)
VIEW("CountryClusterHubsSubsidiesTextView", RegionTextView, &WriteHubSubsidies)
VIEW("CountryClusterDailyTaxView", RegionTextView, &WriteDailyTax)

// What follows the selected country keeps its last state when none is selected.
class SelectedCountryView : public Component {
 public:
  FIELDS(SelectedCountryView, Component, _clusterCountryData)

 protected:
  // Show() may already run from within this call if a country is selected by then. A subclass that
  // overrides OnCreated must therefore prepare its object before calling this one.
  void OnCreated() override {
    _clusterCountryData->CountryCluster() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<Country>& country) { Show(*country); });
  }
  // The country is there, but its Territory may be null, so subclasses have to check it before
  // reading a name or a flag.
  virtual void Show(const Country& country) = 0;

 private:
  Ref<AlliancesClusterCountryScriptable> _clusterCountryData;
};

class AlliancesSelectedCountryFlagView : public SelectedCountryView {
 protected:
  // A country without a territory still goes to ShowFlag, with an empty path, instead of leaving
  // the previous flag untouched.
  void Show(const Country& country) override {
    AlliancesPanels::ShowFlag(Object()->Require<Engine::RawImage>(),
                              country.Territory ? country.Territory->FlagPath() : "");
  }
};
COMPONENT(AlliancesSelectedCountryFlagView)

class ClusterCountryFlagRawImageView : public AlliancesSelectedCountryFlagView {
  // Unlike its base, it skips a country without a territory, so the flag shown before stays.
  void Show(const Country& country) override {
    if (country.Territory) AlliancesSelectedCountryFlagView::Show(country);
  }
};
COMPONENT(ClusterCountryFlagRawImageView)

class SelectedCountryNameTextView : public SelectedCountryView {
  void Show(const Country& country) override {
    // Names the selected country, whereas the views made with RegionTextView name the selected
    // region; for a divided country the two can differ.
    Object()->Require<Engine::Label>().SetText(WriteTerritoryName(country));
  }
};
COMPONENT(SelectedCountryNameTextView)

class ShowWhenTerritoryIsRegion : public SelectedCountryView {
  void OnCreated() override {
    // Hidden before the base subscribes. The other way round, this line could hide an object that
    // Show() had just made visible.
    Object()->SetActive(false);
    SelectedCountryView::OnCreated();
  }
  void Show(const Country& country) override { Object()->SetActive(AlliancesMapPoints::IsDivided(country)); }
};
COMPONENT(ShowWhenTerritoryIsRegion)

class AllianceClearClusterCountrySelectionButton : public BaseButton {
  Ref<AlliancesClusterCountryScriptable> _clusterCountryData;
  FIELDS(AllianceClearClusterCountrySelectionButton, BaseButton, _clusterCountryData)

  void OnClick() override { _clusterCountryData->ClearCountry(); }
};
COMPONENT(AllianceClearClusterCountrySelectionButton)

// ---------------------------------------------------------------- Above its alliances

class AlliancesJoinListFromClusterFlagDisplayerView : public Component {
  Ref<ScreenElement> _alliancePropositionScreen;
  FIELDS(AlliancesJoinListFromClusterFlagDisplayerView, Component, _alliancePropositionScreen)

  void OnStart() override {
    _alliancePropositionScreen->IsVisible() |
        Subscribe(Lifetime(), [this](bool invites) { Object()->Require<Engine::RawImage>().SetEnabled(!invites); });
  }
};
COMPONENT(AlliancesJoinListFromClusterFlagDisplayerView)

class AlliancesJoinAllianceListFromClusterIconBackView : public Component {
  Ref<Engine::Object> _backIcon;
  Ref<Engine::Object> _closeIcon;
  Ref<ScreenElement> _countryListScreenElement;
  FIELDS(AlliancesJoinAllianceListFromClusterIconBackView, Component, _backIcon, _closeIcon, _countryListScreenElement)

  void OnCreated() override {
    AlliancesPanels::ShowWayBack(Lifetime(), *_countryListScreenElement, _backIcon, _closeIcon);
  }
};
COMPONENT(AlliancesJoinAllianceListFromClusterIconBackView)

// ---------------------------------------------------------------- Lists

class AlliancesCountryListAdapter : public RidiridoRV::Adapter {
  Ref<AlliancesCountryListScriptable> _countryListScriptable;
  Ref<ScreenElement> _screenElement;
  Ref<RidiridoRV::ViewHolder> _countryModel;
  FIELDS(AlliancesCountryListAdapter, Adapter, _countryListScriptable, _screenElement, _countryModel)

  void OnStart() override {
    // Once the screen has left the stack, its countries are dropped and the adapter is told, so
    // the next opening does not start with old rows.
    _screenElement->IsInStack().Changes() | WhereFalse() | Subscribe(Lifetime(), [this] {
      _countryListScriptable->Clear();
      NotifyDataSetChanged();
    });
    // Each new list redraws the rows; the adapter keeps no copy, so there is nothing else to
    // update.
    _countryListScriptable->CountryList() | Subscribe(Lifetime(), [this] { NotifyDataSetChanged(); });
  }
  int Count() const override { return static_cast<int>(Listed().size()); }
  // Reads the current list just as Count() does, so the two agree. With three countries the valid
  // positions are 0 to 2.
  AnyModel GetItemAt(int position) const override { return Listed().at(static_cast<std::size_t>(position)); }
  // Rows are all of one kind, so the type is ignored.
  RidiridoRV::ViewHolder& GetPrefabForType(std::uint32_t) const override { return *_countryModel; }

  // Dereferenced without a check: the store has to hold a list at all times, an empty one if there
  // are no countries.
  const AlliancesMapPoints::Countries& Listed() const { return *_countryListScriptable->CountryList().Value(); }
};
COMPONENT(AlliancesCountryListAdapter)

class AlliancesJoinRegionListAdapter : public AlliancesCountryListAdapter {};
COMPONENT(AlliancesJoinRegionListAdapter)

class AlliancesCountryViewHolder : public RidiridoRV::ViewHolder {
  Ref<Engine::RawImage> _flagImage;
  Ref<Engine::Label> _countryNameText;
  FIELDS(AlliancesCountryViewHolder, ViewHolder, _flagImage, _countryNameText)

  void BindData(const AnyModel& data) override {
    // Data of another type gives null, and the row is then left as it is.
    const Ptr<Country> country = data.As<Country>();
    if (!country) return;
    // Hands the country to the row's model holder, where CountryRowButton looks for it on a click.
    // Without this step the buttons of the row would do nothing, or act on the country shown there
    // before.
    GetModelHolder(this).ShowModel(country);
    // The name is not checked for being empty here, so a territory with no name gives an empty
    // label.
    _countryNameText->SetText(country->Territory ? country->Territory->Name() : "Error");
    AlliancesPanels::ShowFlagInRow(*_flagImage, country->Territory ? country->Territory->FlagPath() : "");
  }
};
COMPONENT(AlliancesCountryViewHolder)

class CountryRowButton : public BaseButton {
 protected:
  // Called with a country that is not null, so subclasses may dereference it at once.
  virtual void OnChosen(const Ptr<Country>& country) = 0;

 private:
  // Final, so that the check for an empty row cannot be bypassed; a click on a row without a
  // country does nothing.
  void OnClick() final {
    if (const Ptr<Country> country = GetModelHolder(this).Cast<Country>().Model()) OnChosen(country);
  }
};

// A divided country shows its regions first.
class AlliancesOnBoardingJoinSelectCountryFromItemButton : public CountryRowButton {
  Ref<AlliancesClusterCountryScriptable> _alliancesClusterCountryScriptable;
  Ref<AlliancesCountryListScriptable> _regionListScriptable;
  Ref<Clusters::ClusterListsData> _data;
  Ref<ScreenElement> _alliancesListScreenElement;
  Ref<ScreenElement> _regionListScreenElement;
  FIELDS(AlliancesOnBoardingJoinSelectCountryFromItemButton, BaseButton, _alliancesClusterCountryScriptable,
         _regionListScriptable, _data, _alliancesListScreenElement, _regionListScreenElement)

  void OnChosen(const Ptr<Country>& country) override {
    // For a divided country the selection stays untouched: its regions are listed and the method
    // ends there. An undivided one, or a region that is not divided itself, goes on to be selected
    // and opens its alliances.
    if (AlliancesMapPoints::IsDivided(*country)) {
      // The regions are set before their panel comes up, so it has its rows from the start.
      _regionListScriptable->SetCountryList(AlliancesMapPoints::RegionsWithAlliances(*country, *_data));
      return _regionListScreenElement->Replace(ScreenLayer::LeftPanel);
    }
    // Selected before the panel opens, so that what reads the selection there finds the new
    // country and not the last one.
    _alliancesClusterCountryScriptable->SelectCountry(country);
    _alliancesListScreenElement->Open(ScreenLayer::LeftPanel);
  }
};
COMPONENT(AlliancesOnBoardingJoinSelectCountryFromItemButton)

// The region is chosen later, in the form.
class AlliancesOnBoardingCreateSelectCountryFromItemButton : public CountryRowButton {
  Ref<AlliancesClusterCountryScriptable> _clusterCountryData;
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesOnBoardingCreateSelectCountryFromItemButton, BaseButton, _clusterCountryData, _screenElement)

  void OnChosen(const Ptr<Country>& country) override {
    // Selects what WithFigures makes of the row's country, not the row's own object. There is no
    // check for a divided country here, so it is selected as a whole.
    _clusterCountryData->SelectCountry(AlliancesMapPoints::WithFigures(country));
    _screenElement->Open(ScreenLayer::LeftPanel);
  }
};
COMPONENT(AlliancesOnBoardingCreateSelectCountryFromItemButton)

// ---------------------------------------------------------------- The map

class AlliancesJoinClustersProxy : public Component {
  Ref<Clusters::ClusterListsData> _data;
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesJoinClustersProxy, Component, _data, _screenElement)

  void OnCreated() override { AlliancesMapPoints::ShowWhileVisible(Lifetime(), *_data, *_screenElement); }
};
COMPONENT(AlliancesJoinClustersProxy)

class AlliancesAutoFocusProxy : public Component {
 public:
  // A property and not a plain reference, since the focuser belongs to a scene object that can
  // come and go. Its value can be null, and readers must check it.
  const ReadOnlyProperty<Ref<PlanisphereClusterAutoFocuser>>& AutoFocuser() const { return _autoFocuser; }
  FIELDS(AlliancesAutoFocusProxy, Component, _sceneObjectHolderAutoFocuserCluster)

 private:
  void OnStart() override {
    _sceneObjectHolderAutoFocuserCluster->SceneObject() |
        Subscribe(Lifetime(), [this](const Ref<Engine::Object>& root) {
          // When the holder has no object, the stored focuser is reset to null, so no button keeps
          // using one from a scene that is gone.
          _autoFocuser.SetValue(root ? root->Get<PlanisphereClusterAutoFocuser>() : nullptr);
        });
  }

  Ref<ObjectHolderScriptable> _sceneObjectHolderAutoFocuserCluster;
  Property<Ref<PlanisphereClusterAutoFocuser>> _autoFocuser;
};
COMPONENT(AlliancesAutoFocusProxy)

class AlliancesFocusOnCountryButton : public CountryRowButton {
  Ref<ClustererParameters> _parameters;
  FIELDS(AlliancesFocusOnCountryButton, BaseButton, _parameters)

  void OnChosen(const Ptr<Country>& country) override {
    // The proxy must be somewhere above this button. It is asked on each click, because the
    // focuser may have changed since the row was made.
    const auto& focuser = Object()->RequireUpward<AlliancesAutoFocusProxy>(true).AutoFocuser().Value();
    const BigClusterParameters& big = _parameters->BigClusterParameters;
    // The view starts at 0, 0 and takes its size from CountryView, the longitude before the
    // latitude; swapping them would turn a wide view into a tall one.
    const Rectangle view{0, 0, AlliancesMapPoints::CountryView.Longitude, AlliancesMapPoints::CountryView.Latitude};
    // Without a focuser the click has no effect on the map.
    if (focuser) focuser->FocusOnCluster(PlaceOf(*country), view, big.DragAnimation, big.ZoomAnimation);
  }
};
COMPONENT(AlliancesFocusOnCountryButton)

class UnfocusClusterOnScreenVisible : public Component {
  Ref<ScreenElement> _screenElement;
  FIELDS(UnfocusClusterOnScreenVisible, Component, _screenElement)

  void OnCreated() override {
    // Debounce has to stand before WhereTrue. If the screen shows and hides again within a frame,
    // the last value is false and the map keeps its focus; with the two swapped, the brief true
    // would still reset it.
    _screenElement->IsVisible() | Debounce(Frames(1)) | WhereTrue() | Subscribe(Lifetime(), [this] {
      Object()->RequireUpward<Clusters::IClustererProxy>(true).ResetPlanisphereFocus();
    });
  }
};
COMPONENT(UnfocusClusterOnScreenVisible)

}  // namespace
