// The first aircraft: its model, then its cabin.
#include "game/api/AircraftCalls.h"
#include "game/api/DuvCalls.h"
#include "game/fleet/cabin/NameAndHub.h"
#include "game/fleet/cabin/SeatConfiguration.h"
#include "game/fleet/catalogue/ModelCard.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Wording.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/chapters/BackAfterError.h"
#include "game/tutorials/chapters/TutoReturnableElement.h"
#include "game/ui/controls/NumberedLists.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataContainer.h"
#include "game/world/ResourcesContainer.h"

namespace {

using APIJSON::AIRCRAFTS::Aircraft;

// ---------------------------------------------------------------- The model

// Rated on the route that was just opened.
class TutoAircraftSelection : public ATutoElement {
  static constexpr const char* LongHaul = "long";

  Helper::GridWithScrollView _grid;
  Ref<Engine::Object> _item;
  Ref<Engine::Object> warning;  // nothing is for sale
  // Set by the first choice, so that a second tap can't advance the tutorial twice.
  bool _isSelecting = false;

  FIELDS(TutoAircraftSelection, ATutoElement, _grid, _item, warning)

  void Init() override {
    ATutoElement::Init();
    // -1 stands for a hub that isn't known yet. The data already loaded is tried first, and only
    // when that has no hub either is the list requested.
    if (_myManager->_hubId != -1 || _myManager->RefreshHubIdUsingDUVData()) return LoadRoute();
    Request(Api::DuvCalls::Hubs(), [this](const APIJSON::DUV_HUBS::HubsListResult&) {
      // The reply itself isn't used; the hub is looked up again in the DUV data, now that the call
      // has succeeded.
      _myManager->RefreshHubIdUsingDUVData();
      LoadRoute();
    });
  }

  void StartAfterReset() override {
    ATutoElement::StartAfterReset();
    // Coming back to this step has to allow a new choice, or every button would stay dead after
    // the first.
    _isSelecting = false;
  }

  void SetIlsabet() override { Say("Popup/Tuto/AircraftSelection/Ilsabet"); }

  template <class T, class OnReply>
  void Request(const Observable<T>& call, OnReply onReply) {
    // A failure shows the default popup, and once that is closed BackAfterError goes back a slide.
    call | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), onReply, BackAfterError(Lifetime()));
  }

  void LoadRoute() {
    const auto& routes = Single<DUVContainer>().MinimalRoutes().Value();
    // The first route is taken, without a request when the container already has one.
    if (!routes.empty()) return LoadModels(routes.front());
    Request(Api::DuvCalls::AllRoutes(), [this](const ALL_ROUTES::AllRoutesResult& reply) {
      // With no route at all the models are still listed, without a line to rate them on.
      LoadModels(reply.lineList.empty() ? nullptr : reply.lineList.front());
    });
  }

  void LoadModels(const Ptr<ALL_ROUTES::MinimalRoute>& route) {
    _myManager->Line = route;
    Request(Api::AircraftCalls::BuyList(LongHaul), [this](const APIJSON::AIRCRAFTS::AircraftBuyList& reply) {
      Single<ResourcesContainer>().ActualizeResources();
      warning->SetActive(reply.aircrafts.empty());
      // The list is copied, because the routine goes on over later frames, when the reply is gone.
      Start(CreateItems({reply.aircrafts.begin(), reply.aircrafts.end()}));
    });
  }

  // One row for each frame, which spreads the cost of a long catalogue instead of holding up a
  // single frame.
  Routine CreateItems(std::vector<Aircraft> aircrafts) {
    for (int i = 0; i < static_cast<int>(aircrafts.size()); ++i) {
      CreateItem(aircrafts[static_cast<std::size_t>(i)], i);
      co_await Frames(1);
    }
  }

  void CreateItem(const Aircraft& aircraft, int index) {
    auto& row = NumberedLists::Add<AircraftPurchaseEntry>(_grid, *_item, index);
    // Without a line the distance counts as 0.
    row.SetAircraftInfos(aircraft, _myManager->Line ? _myManager->Line->Distance() : 0, _myManager->_hubId,
                         AircraftOwnMode::Buy, {});
    // Whatever handlers the button already has are removed, so that a tap only does what the
    // tutorial wants.
    row.ChooseButton().Clicked().Clear();
    // The aircraft is captured by value: the parameter refers into the routine's list, which ends
    // with the routine, while the button lives on.
    row.ChooseButton().Clicked().Add(row.Lifetime(), [this, aircraft] { RequestBuyFromEntry(aircraft); });
    row.ChooseButton().SetInteractable(aircraft.unlocked);  // there is no way to the research yet
    row.EndLoading();
  }

  void RequestBuyFromEntry(const Aircraft& aircraft) {
    if (std::exchange(_isSelecting, true)) return;
    // Saved for the next step, whose Init reads it back through AircraftSave.
    TutoManager::SetAircraftSave(aircraft);
    _myManager->_aircraftId = aircraft.id;
    Advance();
  }

  void Advance() override {
    TrackingTools::TrackEvent("step14_aircraft_list");
    GoOn();
  }
};
COMPONENT(TutoAircraftSelection)

// ---------------------------------------------------------------- The cabin

class TutoAircraftConfiguration : public TutoReturnableElement {
  using NameDisplay = AircraftConfigurationAircraftDetailsDisplay;

  static constexpr const char* ConfirmationTitleKey = "MenuRoot/HomePage/Transition/Avion/AchatAvion";

  Ref<AircraftModelBanner> _banner;
  Ref<AircraftConfigurationSeatDistributionManager> _seatManager;
  Ref<NameDisplay> _hubNameDisplay;
  Ref<Engine::Label> _price;
  Ref<ConfigurationConfirmation> _buyPopup;
  // Null until Init has found the saved aircraft. Price and Name read it without asking, so they
  // may only be called after a check such as that in OpenConfirmationPopup.
  Ptr<Aircraft> _aircraft;

  FIELDS(TutoAircraftConfiguration, TutoReturnableElement, _banner, _seatManager, _hubNameDisplay, _price, _buyPopup)
  OPERATIONS(TutoAircraftConfiguration, OpenConfirmationPopup)

  void Init() override {
    TutoReturnableElement::Init();
    // The purchase needs the hub's id, so it is looked up here if the step before left it unknown.
    if (_myManager->_hubId == -1) _myManager->RefreshHubIdUsingDUVData();
    _aircraft = TutoManager::AircraftSave();
    // Without a choice there is no cabin to configure, so the player goes back to the list of
    // models.
    if (!_aircraft) return _myManager->GoToPrevSlide();
    _banner->Init(*_aircraft);
    _seatManager->Init(CabinOf(_aircraft->seats, 0), _aircraft->payload, _aircraft->seatsNbr, false);
    _hubNameDisplay->Init();
    _price->SetText(Wording::Dollars(_aircraft->price.final));
  }

  void SetIlsabet() override { Say("Popup/Tuto/AircraftConfiguration/Ilsabet"); }
  void Advance() override { GoOn(); }

  void ReturnButtonUse() override {
    // The first press closes an open confirmation, and only the next one leaves the step.
    if (_buyPopup->IsOpenProperty().Value()) return _buyPopup->Close();
    TutoReturnableElement::ReturnButtonUse();
  }

  std::string Price() const { return Wording::Count(_aircraft->price.final); }

  // Without a name of its own it goes by that of its model.
  std::string Name() const {
    const std::string& given = _hubNameDisplay->AircraftName();
    // Manufacturer "Aero" and model "A1" give "AERO / A1" under the default name; named "Bella"
    // and classic, it is "AERO / Bella (CLASSIC)".
    return ToUpper(_aircraft->manufacturer.name) + " / " +
           (given == NameDisplay::DefaultName ? _aircraft->name : given) + (_aircraft->isClassic ? " (CLASSIC)" : "");
  }

  void OpenConfirmationPopup() {
    if (!_aircraft) return;
    const std::string question = Vudide::LocalizedString::FromKey("Popup/Tuto/AircraftConfiguration/Confirmation")
                                     .Replace("#NAME", Name())
                                     .Replace("#PRICE", Price());
    _buyPopup->UpdatePopupContentLabel(question);
    // Taken when the popup opens, so it matches the seats as they are set at that moment.
    _buyPopup->SetEmptiness(_seatManager->GetEmptiness());
    _buyPopup->Ask(ConfirmationTitleKey, Action(this, &TutoAircraftConfiguration::RequestBuyAircraft));
  }

  void RequestBuyAircraft() {
    // The names are bound by position, so they must keep the order of Cabin(), which is also the
    // order that Buy is given.
    const auto& [eco, business, first, cargo] = _seatManager->Cabin();
    // One aircraft, with -1 for no livery. A failure goes back to the models, where
    // StartAfterReset allows another choice.
    Api::AircraftCalls::Buy(_aircraft->id, 1, _hubNameDisplay->AircraftName(), {eco, business, first, cargo},
                            _myManager->_hubId, false, -1) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [this](const APIJSON::AIRCRAFTS::BoughtAircraft& reply) { OnBought(reply.events); },
            [this](const std::exception_ptr&) { _myManager->GoToPrevSlide(); });
  }

  void OnBought(const std::vector<APIJSON::EVENT::Event>& events) {
    Single<DataContainer>().AddEventsToDeliveryList(events);
    // TutoDelivery opens this event. When the reply has none, that step falls back on the first
    // entry of the loading list.
    if (!events.empty()) _myManager->_boughtAircraftEvent = events.front();
    // The tracking also notes whether the player changed the suggested seats.
    TrackingTools::TrackEvent("step15_aircraft_buy", "has_changed", _seatManager->ConfigHasChanged());
    Advance();
  }
};
COMPONENT(TutoAircraftConfiguration)

}  // namespace
