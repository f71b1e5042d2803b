// The panel over the finder on which the player chooses an aircraft model.
#include <algorithm>
#include <optional>
#include <unordered_map>
#include <vector>

#include "game/api/AircraftCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/fleet/cabin/CabinDisplays.h"
#include "game/fleet/catalogue/ModelCard.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Texts.h"
#include "game/map/finder/AircraftSelectionState.h"
#include "game/map/finder/FinderParameters.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/Footer.h"
#include "game/world/ApiExtensions.h"

namespace {

using PanelState = RoutesFinderAircraftSelectionState;
using PanelEvents = RoutesFinderAircraftSelectionEvents;
using OfferedModel = RoutesFinderParameters::Aircraft;

// ---------------------------------------------------------------- In and out

class RoutesFinderAircraftSelectionOpenButtonView : public RazezurudButton {
  // The buttons only raise an event. The background, the footer and the list each follow the state
  // of the panel on their own, so none of these views calls another.
  Ref<PanelEvents> _events;
  FIELDS(RoutesFinderAircraftSelectionOpenButtonView, RazezurudButton, _events)

  void ClickAction() override { _events->OpenAircraftSelection(); }
};
COMPONENT(RoutesFinderAircraftSelectionOpenButtonView)

class RoutesFinderAircraftSelectionButtonLabelView : public Component {
  Ref<RoutesFinderParametersPropertyDataHolder> _routesFinderParameters;
  FIELDS(RoutesFinderAircraftSelectionButtonLabelView, Component, _routesFinderParameters)

  void OnEnabled() override {
    // Bound to the time the label is enabled, and subscribed anew at each enabling. A model
    // without a name gets the same hint as no model at all.
    _routesFinderParameters->AircraftModels() | Subscribe(EnabledLifetime(), [this](const Ptr<OfferedModel>& model) {
      Object()->Require<Engine::Label>().SetText(
          model && !model->name.empty() ? model->name : Translation("FinderRoutesMap/SelectAircraft/Hint"));
    });
  }
};
COMPONENT(RoutesFinderAircraftSelectionButtonLabelView)

class RoutesFinderAircraftSelectionBackButtonView : public RazezurudButton {
  Ref<PanelEvents> _aircraftSelection;
  FIELDS(RoutesFinderAircraftSelectionBackButtonView, RazezurudButton, _aircraftSelection)

  void ClickAction() override { _aircraftSelection->CloseSelectionPanel(); }
};
COMPONENT(RoutesFinderAircraftSelectionBackButtonView)

class RoutesFinderAircraftSelectionBackgroundView : public Component {
 public:
  void CloseAircraftSelectionPanel() { _events->CloseSelectionPanel(); }

  FIELDS(RoutesFinderAircraftSelectionBackgroundView, Component, _content, _events)
  OPERATIONS(RoutesFinderAircraftSelectionBackgroundView, CloseAircraftSelectionPanel)

 private:
  void OnCreated() override {
    // The content is shown in the Aircraft state alone; any other state hides it.
    _events->State() | AircraftSelectionStateExtensions::AsBooleanWithTrueWhenStateIs({PanelState::Aircraft}) |
        Subscribe(Lifetime(), [this](bool isOpen) { _content->SetActive(isOpen); });
    // Lets code outside the finder close the panel and learn from the result whether there was
    // anything to close.
    Doors::CloseAircraftSelectionOfMap.Open(Lifetime(), [this] {
      // Read before closing, since closing changes the very state it reports.
      const bool wasOpen = _events->IsOpen();
      CloseAircraftSelectionPanel();
      return wasOpen;
    });
  }

  Ref<Engine::Object> _content;
  Ref<PanelEvents> _events;
};
COMPONENT(RoutesFinderAircraftSelectionBackgroundView)

// Borrows the footer of the full-screen popups, and keeps what was chosen on it.
class RoutesFinderFooterAircraftSelectionView : public Component {
  static constexpr const char* AircraftSelectionFooter = "RoutesFinderAircraftSelectionFooter";

  Ref<PanelEvents> _aircraftSelectionEvents;
  FIELDS(RoutesFinderFooterAircraftSelectionView, Component, _aircraftSelectionEvents)

  void OnCreated() override {
    // Taken directly because the subscription below hears only of changes; without it _state would
    // stay Closed until the first one.
    _state = _aircraftSelectionEvents->State().Value();
    // Waits for 0.15 seconds of calm, so a panel opened and closed again within that time leads to
    // a single refresh with the last state.
    _aircraftSelectionEvents->State().Changes() | Debounce(Seconds(0.15)) |
        Subscribe(Lifetime(), [this](PanelState state) {
          // Saved first, while the footer on screen is still the panel's own; Refresh may load a
          // new one over it.
          SaveButtons();
          _state = state;
          Refresh();
        });
    // A popup takes the footer for itself, so the choices are saved as it opens and put back by
    // Refresh once the last popup is closed.
    CVPopupManager::OnPopupOpened().Add(Lifetime(), [this] { SaveButtons(); });
    CVPopupManager::OnAllPopupsClosed().Add(Lifetime(), [this] {
      if (_state == PanelState::Aircraft) Refresh();
    });
    // The saved choices belong to the player who leaves. The button is let go too, or the next
    // SaveButtons could store them again.
    Connection::OnLogout() | Subscribe(Lifetime(), [this] {
      _savedFooterButtons.reset();
      _ownButton = nullptr;
    });
  }

  // _ownButton tells whose footer is on screen. Without it the current choices are somebody
  // else's, and saving them would overwrite the player's own.
  void SaveButtons() {
    if (_ownButton) _savedFooterButtons = Footer::CurrentChoices();
  }
  // Can be run again at any time, as it works from _state alone. While a popup is open it does
  // nothing, but _state has been updated by then, so the refresh after the last popup closes uses
  // the newest one.
  void Refresh() {
    if (CVPopupManager::IsPopupOpen()) return;  // the footer is that one's
    if (_state == PanelState::Aircraft) {
      Footer::LoadFooter(AircraftSelectionFooter);
      // Needs the footer loaded just above to put the choices on. On the first opening nothing is
      // saved, and the footer keeps its defaults.
      if (_savedFooterButtons) Footer::ReloadFooter(*_savedFooterButtons);
      // Looked up only after loading, since each load may bring new buttons; from here on
      // SaveButtons is allowed to save.
      _ownButton = Footer::Find<FooterButtonBehaviour>();
    }
    Footer::ShowFooter(_state == PanelState::Aircraft);
  }

  PanelState _state = PanelState::Closed;
  std::optional<Footer::Choices> _savedFooterButtons;
  Ref<FooterButtonBehaviour> _ownButton;  // gone once somebody else has the footer
};
COMPONENT(RoutesFinderFooterAircraftSelectionView)

// ---------------------------------------------------------------- A card

class RoutesFinderAircraftSelectionAircraftElementSelectionButtonView : public RazezurudButton {
 public:
  // Keeps its own copy of the model, so the button does not depend on the list it was built from.
  void Init(const OfferedModel& aircraft) { _aircraft = Make<OfferedModel>(aircraft); }

  FIELDS(RoutesFinderAircraftSelectionAircraftElementSelectionButtonView, RazezurudButton, _events, _parameters)

 private:
  void ClickAction() override {
    // The longest flight offered depends on the model and on the chosen multiplier, so it is
    // worked out anew at each click, within the limit of the map options.
    const int longest = RoutesFinderFooterDurationHelper::GetMaxDurationInMinutes(
        RoutesFinderMapOptions::Instance().DurationSelectionMinutesMultiplier().Value(),
        RoutesFinderMapOptions::MaximumFlightDurationInMinutes, _aircraft);
    // Model, duration and category change in one step, so that subscribers never see the new model
    // with the limits of the old one. The aircraft's own category becomes the lowest one searched
    // for.
    _parameters->AlterValue({.aircraftModel = _aircraft,
                             .flightDurationMax = TimeSpan::FromMinutes(longest),
                             .categoryMin = _aircraft->category});
    // Comes last: closing makes the list clear its grid, and this button's card is in it.
    _events->CloseSelectionPanel();
  }

  Ref<PanelEvents> _events;
  Ref<RoutesFinderParametersPropertyDataHolder> _parameters;
  Ptr<OfferedModel> _aircraft;
};
COMPONENT(RoutesFinderAircraftSelectionAircraftElementSelectionButtonView)

class RoutesFinderAircraftSelectionAircraftListElementView : public ListElement {
 public:
  static constexpr int MaxAircraftNameLength = 20;

  // Must be called before the card can be clicked, as it also hands the model to the selection
  // button.
  void Init(const OfferedModel& aircraft) {
    using DomainFormatter::WithUnit;
    _modelLabel->SetText(ModelUtils::ShortenAircraftNameIfNeeded(NameWithMaker(aircraft), MaxAircraftNameLength));
    // Without a picture address no load is started, and the texture stays as the card came with
    // it.
    if (const std::string picture = aircraft.image.GetDefaultResolution(); !picture.empty()) {
      ImageStorageExtensions::DisplayImageFromUrl(picture, *_aircraftTexture);
    }
    _categoryLabel->SetText(WriteNumber(aircraft.category));
    _rangeLabel->SetText(DomainFormatter::FormatKilometres(aircraft.range));
    _roundTripLabel->SetText(Format("? ({0})", WithUnit(WriteNumber(aircraft.speed), "BaseTranslation/Speed/Short")));
    _fuelUsageLabel->SetText(WithUnit(WriteNumber(aircraft.consumption, {0, 2}, Culture::OfPlayer().numbers),
                                      "BaseTranslation/LitersPerPaxPerKM"));
    // The pattern keeps one decimal, so a wear of 1.5 is written "1.5%/100" before the unit is
    // added.
    _wearLabel->SetText(WithUnit(WriteByPattern(aircraft.modelWearSpeed, "0.0") + "%/100", "Duration/Hour/Short"));
    _unlockButton->Init(aircraft);

    // A model without seats counts as cargo. Both the payload and the seat labels are filled
    // below, but only the element for the right kind is shown.
    const bool isCargo = aircraft.seatsNbr == 0;
    _cargoSeatElement->SetActive(isCargo);
    _notCargoSeatElement->SetActive(!isCargo);
    _cargoSeatNumberLabel->SetText(WithUnit(WriteByPattern(aircraft.payload, "0.0"), "BaseTranslation/Tons/Short"));
    _seatsNumberLabel->SetText(WriteNumber(aircraft.seatsNbr));
    _selectionButton->Init(aircraft);
  }

  FIELDS(RoutesFinderAircraftSelectionAircraftListElementView, ListElement, _modelLabel, _categoryLabel,
         _seatsNumberLabel, _rangeLabel, _roundTripLabel, _fuelUsageLabel, _wearLabel, _cargoSeatNumberLabel,
         _aircraftTexture, _unlockButton, _selectionButton, _cargoSeatElement, _notCargoSeatElement)

 private:
  Ref<Engine::Label> _modelLabel;
  Ref<Engine::Label> _categoryLabel;
  Ref<Engine::Label> _seatsNumberLabel;
  Ref<Engine::Label> _rangeLabel;
  Ref<Engine::Label> _roundTripLabel;
  Ref<Engine::Label> _fuelUsageLabel;
  Ref<Engine::Label> _wearLabel;
  Ref<Engine::Label> _cargoSeatNumberLabel;
  Ref<Engine::RawImage> _aircraftTexture;
  Ref<AircraftUnlockInRDButtonView> _unlockButton;
  Ref<RoutesFinderAircraftSelectionAircraftElementSelectionButtonView> _selectionButton;
  Ref<Engine::Object> _cargoSeatElement;
  Ref<Engine::Object> _notCargoSeatElement;
};
COMPONENT(RoutesFinderAircraftSelectionAircraftListElementView)

// ---------------------------------------------------------------- The list

class RoutesFinderAircraftSelectionAircraftListView : public Component {
  using Card = RoutesFinderAircraftSelectionAircraftListElementView;
  using Filter = RoutesFinderAircraftSelectionFilterHandler;
  static constexpr std::size_t MaxItemsInList = 16;  // a page
  static constexpr float NextPageAt = 0.8f;

  Ref<Engine::Object> _content;
  Helper::GridWithScrollView _grid;
  Ref<Engine::Object> _noPlaneMessageObject;
  Ref<Engine::Object> _card;
  Ref<PanelEvents> _events;
  Ref<RoutesFinderParametersPropertyDataHolder> _parameters;
  Ref<MapEvents> _mapEvents;
  FIELDS(RoutesFinderAircraftSelectionAircraftListView, Component, _content, _grid, _noPlaneMessageObject, _card,
         _events, _parameters, _mapEvents)

  void OnCreated() override {
    // Everything the list does starts here. Opening asks for the models for sale, then for those
    // at the departure hub, and the filter's result comes back through Show; closing undoes all of
    // it.
    _events->State().Changes() | Subscribe(Lifetime(), [this] { _events->IsOpen() ? Open() : Close(); });
    // What is owned at a hub may change between two visits to the map, so the cache lasts for one
    // visit only.
    _mapEvents->State() | MapStateExtensions::Filter({MapState::Stopping}) |
        Subscribe(Lifetime(), [this] { _aircraftModelOwnedCache.clear(); });
    Connection::OnLogout() | Subscribe(Lifetime(), [this] {
      // Must come before the new filter is made: Close cleans the old one and ends the
      // subscription to its event.
      Close();
      _filter.emplace();
    });
  }

  void Open() {
    _content->SetActive(true);
    _noPlaneMessageObject->SetActive(false);
    Init();
  }
  void Init() {
    _filter->SetDepartureAirport(_parameters->Value().DepartureAirport);
    // Clears the ids of the hub used at the last opening; they are set again only if the departure
    // is a hub.
    _filter->SetAircraftModelOnHubUniqueIds({});
    _filter->Init();
    Ask(Api::AircraftCalls::BuyList("all_haul"), [this](const APIJSON::AIRCRAFTS::AircraftBuyList& reply) {
      _filter->SetContent(reply.aircrafts);
      // Added before the filter is first applied below. Show has no other caller, so a handler
      // added later would miss the first list.
      _filter->OnFilterChanged().Add(_disposable, [this](const Filter::List& models) { Show(models); });
      const auto& departure = _parameters->Value().DepartureAirport;
      const auto hub = departure ? ApiExtensions::GetHub(*departure) : nullptr;
      // The cast gives both branches the type void, as the conditional operator needs. Without a
      // departure, or with one that is no hub of the player, the filter is applied with no owned
      // ids.
      hub ? FilterWithModelsAt(hub->id) : void(_filter->ApplyFilter());
    });
  }
  void Close() {
    _content->SetActive(false);
    _filter->Clean();
    // Ends the requests still under way as well as the filter subscription, so a late reply can't
    // fill a panel that is already closed.
    _disposable.Clear();
    ClearGrid();
  }

  // Ties a request to the time the panel is open. On failure it closes the panel through the
  // events rather than by calling Close, so that the background and the footer follow too.
  template <class Reply, class OnReply>
  void Ask(const Observable<Reply>& request, OnReply onReply) {
    request |
        SubscribeWithDefaultErrorAndRetryPopup(_disposable, std::move(onReply),
                                               [this](const std::exception_ptr&) { _events->CloseSelectionPanel(); });
  }

  void FilterWithModelsAt(int hubId) {
    if (const auto cached = _aircraftModelOwnedCache.find(hubId); cached != _aircraftModelOwnedCache.end()) {
      _filter->SetAircraftModelOnHubUniqueIds(cached->second);
      _filter->ApplyFilter();
      return;
    }
    // The first pass asks and fills the cache; the reply then calls this method again, which finds
    // the entry and applies the filter. It therefore goes round once at most.
    Ask(Api::DuvCalls::AllAircraftOptimized(hubId),
        [this, hubId](const APIJSON::DUV_AIRCRAFT::AircraftsListResult& reply) {
          // Creates the entry even if the reply holds no aircraft. Without it the second pass
          // would find nothing and ask again, endlessly.
          std::vector<int>& ids = _aircraftModelOwnedCache[hubId];
          for (const auto& aircraft : reply.aircraftList) {
            // Several aircraft may share a model, and entries may be null: al_id 7, null, 7, 9
            // gives 7, 9.
            if (aircraft && std::ranges::count(ids, aircraft->al_id) == 0) ids.push_back(aircraft->al_id);
          }
          FilterWithModelsAt(hubId);
        });
  }

  void Show(const Filter::List& models) {
    ClearGrid();
    // Kept as a copy, because later pages are made from it long after this call.
    _currentFilteredAircrafts = models;
    _noPlaneMessageObject->SetActive(models.empty());
    if (models.empty()) return;
    CreatePage();
    _grid.ResetPosition();
    // Added after the reset, so that the jump back to the start can't load a page. ClearGrid
    // removes it before the next list, so there is one handler at a time.
    _grid.ScrollView().Changed().Add(_scrolling, [this](Vector2 place) {
      if (place.x > NextPageAt) CreatePage();
    });
  }
  // Continues from _cardCount. With 40 models the calls stop at 16, 32 and 40; a further one finds
  // the end equal to the count and adds nothing.
  void CreatePage() {
    const std::size_t end = std::min(_cardCount + MaxItemsInList, _currentFilteredAircrafts.size());
    for (; _cardCount < end; ++_cardCount) {
      Card& card = *_grid.AddSceneObject<Card>(*_card);
      card.Init(_currentFilteredAircrafts[_cardCount]->aircraft);
      card.EndLoading();
    }
  }
  // The scroll handler goes first. Emptying the grid may move the scroll position, and the handler
  // would then make cards again from the old list.
  void ClearGrid() {
    _scrolling.Clear();
    _cardCount = 0;
    _grid.Clear();
  }

  // Never empty, since it is built in place and only ever replaced, so it is used without a check.
  std::optional<Filter> _filter{std::in_place};  // each login has its own
  Filter::List _currentFilteredAircrafts;
  std::size_t _cardCount = 0;
  std::unordered_map<int, std::vector<int>> _aircraftModelOwnedCache;  // by hub
  Engine::Lifetime _disposable;                                        // while it is open
  Engine::Lifetime _scrolling;
};
COMPONENT(RoutesFinderAircraftSelectionAircraftListView)

}  // namespace
