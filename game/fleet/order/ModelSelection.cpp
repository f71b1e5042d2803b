// Where the models to pick from come from, and what picking one does.
#include "game/fleet/order/ModelSelection.h"

#include <algorithm>

#include "game/api/AircraftCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/world/ApiExtensions.h"
#include "game/world/DataFlowManager.h"

ASSET(AircraftPurchaseModelReactiveVariable)
ASSET(AircraftPurchaseFlowModelVariable)

namespace {

using ALL_ROUTES::MinimalRoute;
using APIJSON::AIRCRAFTS::AircraftBuyList;
using Vudide::LocalizedString;

// 0 without a route, or without a hub at its start.
int HubIdAtStartOf(const Ptr<MinimalRoute>& route) {
  const auto airport = route ? route->Airport1() : nullptr;
  const auto hub = airport ? ApiExtensions::GetHub(*airport) : nullptr;
  return hub ? hub->id : 0;
}

// ---------------------------------------------------------------- The two lists

class AircraftPurchaseSelectionData : public Component, public IAircraftPurchaseFlowModelContainer {
 public:
  const ReadOnlyProperty<Ptr<AircraftPurchaseFlowModel>>& AircraftPurchaseFlowData() const override {
    return _aircraftPurchaseFlowData;
  }
  FIELDS(AircraftPurchaseSelectionData, Component, _modelVariable, _routeFilter, _purchasePayloadVariable, _stack)

 private:
  void OnStart() override {
    // The route is first listened to in OnCatalogueLoaded, so no list is built before the
    // catalogue is there.
    Api::AircraftCalls::BuyList("all_haul") | RetryWithDefaultPopup() |
        Subscribe(
            Lifetime(), [this](const AircraftBuyList& reply) { OnCatalogueLoaded(reply); },
            [this](const std::exception_ptr& error) {
              Api::WebRequest::HandleDefaultError(error);
              // Without a catalogue there is nothing to pick from, so the screen closes, but not
              // before the dialogs are done.
              VezududUIScreenOpenUtils::CloseAfterDialogs(*_stack, *this);
            });
  }

  void OnCatalogueLoaded(const AircraftBuyList& reply) {
    // The discounts go into the shared order before any model is offered, because the order's
    // price methods read them from there.
    _purchasePayloadVariable->Value().SetDiscount(AircraftPurchaseDiscountModel(reply.data));
    // A change of route builds the whole list anew from the captured reply, with that route's hub
    // and distance, so no second call is needed. Several changes within one frame lead to one
    // list, at its end.
    _routeFilter->SelectedItemObservable() | LastOfFrame() |
        Subscribe(Lifetime(), [this, reply](const Ptr<MinimalRoute>& route) {
          const auto models = Make<AircraftPurchaseFlowModel>(reply, ProposedHubId(route), route ? route->dis : 0);
          _aircraftPurchaseFlowData.SetValue(models);
          // The shared variable gets the same catalogue as this component's own property; the list
          // on the configuration side starts from it.
          _modelVariable->SetValue(models);
        });
  }

  // The hub at the route's start comes first, then the first hub with status Normal, then the
  // first hub whatever its status, and 0 without hubs. With no route and hubs 4 (not Normal) and 9
  // (Normal) it gives 9; if neither is Normal, it gives 4.
  static int ProposedHubId(const Ptr<MinimalRoute>& route) {
    if (const int hubId = HubIdAtStartOf(route)) return hubId;
    const auto& hubs = Single<DUVContainer>().Hubs().Value();
    for (const auto& hub : hubs) {
      if (hub->Status() == APIJSON::DUV_HUBS::HubStatus::Normal) return hub->id;
    }
    return hubs.empty() ? 0 : hubs.front()->id;
  }

  Ref<AircraftPurchaseFlowModelVariable> _modelVariable;
  Ref<ReferenceRouteFilterDropdown> _routeFilter;
  Ref<AircraftPurchasePayloadVariable> _purchasePayloadVariable;
  Ref<ScreenStack> _stack;
  Property<Ptr<AircraftPurchaseFlowModel>> _aircraftPurchaseFlowData;
};
COMPONENT(AircraftPurchaseSelectionData)

// An order holds the models of one maker.
class AircraftPurchaseSelectionInConfigurationData : public Component, public IAircraftPurchaseFlowModelContainer {
 public:
  const ReadOnlyProperty<Ptr<AircraftPurchaseFlowModel>>& AircraftPurchaseFlowData() const override {
    return _aircraftPurchaseFlowData;
  }
  FIELDS(AircraftPurchaseSelectionInConfigurationData, Component, _modelVariable, _payload, _routeFilter)

 private:
  using ModelList = std::vector<Ptr<AircraftPurchaseModel>>;

  // The catalogue and the order's maker are read anew at each enabling, and the filtered list then
  // serves until the next one. Without a catalogue the list is empty.
  void OnEnabled() override {
    ModelList models = _modelVariable->Value() ? _modelVariable->Value()->AircraftList : ModelList();
    // The maker is that of the line which the empty order got first, so this list relies on a line
    // having been added before.
    std::erase_if(models, [&](const auto& model) { return model->Manufacturer != _payload->Value().Manufacturer(); });
    _routeFilter->SelectedItemObservable() |
        Subscribe(EnabledLifetime(), [this, models](const Ptr<MinimalRoute>& route) { Offer(models, route); });
  }

  // The list is taken by value: the loop swaps its pointers for new models, while the captured
  // list and the shared catalogue keep theirs. The next route thus starts from the same models
  // again.
  void Offer(ModelList models, const Ptr<MinimalRoute>& route) {
    const int hubId = HubIdAtStartOf(route);
    // Without a route both the hub id and the distance are 0. Unlike in the first list, no other
    // hub is proposed.
    for (auto& model : models) model = Make<AircraftPurchaseModel>(*model, hubId, route ? route->dis : 0);
    _aircraftPurchaseFlowData.SetValue(Make<AircraftPurchaseFlowModel>(std::move(models)));
  }

  Ref<AircraftPurchaseFlowModelVariable> _modelVariable;
  Ref<AircraftPurchasePayloadVariable> _payload;
  Ref<ReferenceRouteFilterDropdown> _routeFilter;
  Property<Ptr<AircraftPurchaseFlowModel>> _aircraftPurchaseFlowData;
};
COMPONENT(AircraftPurchaseSelectionInConfigurationData)

// Its drop-down is as the player left it.
class DropdownInitializerFromPlayerPref : public Component {
  Ref<StringVariable> _playerPrefKey;
  FIELDS(DropdownInitializerFromPlayerPref, Component, _playerPrefKey)

  void OnEnabled() override {
    auto& dropdown = Object()->Require<CustomDropdown>();
    // With nothing stored under the key, the drop-down keeps the value it opens with.
    if (StoredPreferences().Has(_playerPrefKey->Value())) {
      // First() makes this a single restoration, so later choices of the player aren't
      // overwritten. Waiting for the end of the frame lets options that are filled in during it
      // count in the range check.
      dropdown.Value() | LastOfFrame() | First() |
          Subscribe(EnabledLifetime(), [this, &dropdown] { SetValueFromPlayerPref(dropdown); });
    }
    // This runs without a stored value too, so that the player's first choice creates one.
    dropdown.Value().Changes() | Subscribe(EnabledLifetime(), [this](int value) { SavePlayerPref(value); });
  }

  void SetValueFromPlayerPref(CustomDropdown& dropdown) const {
    const int stored = StoredPreferences().GetInt(_playerPrefKey->Value(), -1);
    // The stored index may come from a time with more options. Of four options, 3 is restored,
    // while 4 is ignored, as is the -1 that stands for no value.
    if (stored >= 0 && stored < dropdown.OptionCount()) dropdown.SetValue(stored, true);
  }
  void SavePlayerPref(int value) const { StoredPreferences().SetInt(_playerPrefKey->Value(), value); }
};
COMPONENT(DropdownInitializerFromPlayerPref)

// ---------------------------------------------------------------- Buttons

// From a menu: for no hub and no route in particular.
class OpenAircraftPurchaseScreenButton : public OpenGameScreenVezududUIButton {
  FIELDS(OpenAircraftPurchaseScreenButton, OpenGameScreenVezududUIButton)

  void OpenScreen() override {
    auto& selection = Single<DataFlowManager>();
    // Both ids are reset before the screen opens, so that it doesn't start from a hub or route
    // chosen earlier.
    selection.SelectedHubId = selection.SelectedRouteId = -1;
    OpenGameScreenVezududUIButton::OpenScreen();
  }
};
COMPONENT(OpenAircraftPurchaseScreenButton)

class AircraftClassicInfoOpenButton : public BaseButton {
  Ref<PopupModel> _model;
  FIELDS(AircraftClassicInfoOpenButton, BaseButton, _model)

  void OnClick() override {
    Popup::Create(*_model)
        .SetTitle(LocalizedString::FromKey("Prefab/PopupAircraftPurchaseModelChoice/ClassicInfos/Title"))
        .SetMessage(LocalizedString::FromKey("Prefab/PopupAircraftPurchaseModelChoice/ClassicInfos/Desc"))
        .SetNeutralButton(LocalizedString::FromKey("BaseTranslation/Ok"))
        .Show();
  }
};
COMPONENT(AircraftClassicInfoOpenButton)

// None when it is locked.
Ptr<AircraftPurchaseModel> ModelToPick(const Component& button) {
  const auto model = GetModelHolder(&button).Cast<AircraftPurchaseModel>().Model();
  return model && model->IsUnlocked ? model : nullptr;
}

class SelectAircraftPurchaseModelButton : public BaseButton {
  Ref<AircraftPurchaseModelReactiveVariable> _selectedAircraft;
  FIELDS(SelectAircraftPurchaseModelButton, BaseButton, _selectedAircraft)

  void OnClick() override {
    // A click on a locked model leaves the earlier choice as it was.
    if (const auto model = ModelToPick(*this)) _selectedAircraft->SetValue(model);
  }
};
COMPONENT(SelectAircraftPurchaseModelButton)

// Asks before a filled order is left. It outlives the button, whose row may be gone by then.
struct OrderBackGuard {
  Ref<PopupModel> confirmation;
  Ref<AircraftPurchasePayloadVariable> order;
  Ref<FreeLiveryCounter> counter;
  Ref<ScreenElement> screen;

  // True lets the screen go at once, false keeps it open. After false, it is the popup's yes that
  // closes the screen, through Leave; on no, the order stays as it is.
  bool OnTryPop() const {
    if (order->Value().AircraftList().Empty()) return true;
    Popup::Create(*confirmation)
        .SetTitle(LocalizedString::FromKey("MassTools/Pricing/Popup/BackWarning/Title"))
        .SetMessage(LocalizedString::FromKey("MultiplePurchase/Warning/Content"))
        .SetYesAndNo([guard = *this] { guard.Leave(); })
        .Show();
    return false;
  }
  void Leave() const {
    // The counter has to go with the order, since its uses belong to the lines dropped here. A
    // cleared counter also tells the livery screen to forget the skins it has stored.
    counter->Clear();
    // The order is emptied before the screen closes, so OnTryPop would find no lines and not ask
    // again.
    order->Value().Clear();
    screen->Close();
  }
};

class OpenAircraftConfigurationScreenButton : public OpenGameScreenButton {
  Ref<PopupModel> _confirmationModel;
  Ref<AircraftPurchasePayloadVariable> _payload;
  Ref<FreeLiveryCounter> _freeVazirudozCounter;
  FIELDS(OpenAircraftConfigurationScreenButton, OpenGameScreenButton, _confirmationModel, _payload,
         _freeVazirudozCounter)

  void OnClick() override {
    // A locked model opens no screen, and no guard is set either.
    if (!ModelToPick(*this)) return;
    OpenScreen();
    const OrderBackGuard guard{_confirmationModel, _payload, _freeVazirudozCounter, &ScreenElement()};
    // The lambda holds its own copy of the guard and nothing of the button.
    ScreenElement().SetPopFunction([guard] { return guard.OnTryPop(); });
  }
};
COMPONENT(OpenAircraftConfigurationScreenButton)

}  // namespace
