// Where the player wants a new hub: first the continent, then the country.
#include "game/network/purchase/CountrySelection.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"

namespace {

class HubPurchaseContinentSelection : public CVPopupStandard {
  FIELDS(HubPurchaseContinentSelection, CVPopupStandard)
  OPERATIONS(HubPurchaseContinentSelection, GoToCountrySelection)

  void GoToCountrySelection(std::string continent) {
    PopupOpener::HashOpenHubPurchaseCountrySelection({{"continent", std::move(continent)}});
  }
};
COMPONENT(HubPurchaseContinentSelection)

class HubPurchaseCountrySelection : public CVPopupStandard {
  Ref<CountrySelection> _countrySelection;
  Ref<ScreenElement> _hubPurchaseList;
  FIELDS(HubPurchaseCountrySelection, CVPopupStandard, _countrySelection, _hubPurchaseList)

  void OnCreated() override {
    CVPopupStandard::OnCreated();
    // The list asks which country it is, so the choice must have been recorded.
    _countrySelection->OnCountrySelected().Calls() | LastOfFrame() | Subscribe(Lifetime(), [this] {
      VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(*_hubPurchaseList, this);
    });
  }
  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _countrySelection->Initialize(nullptr, hash.Get<std::string>("continent"), nullptr);
  }
  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    _countrySelection->StartAfterReset();
  }
  void Clean() override {
    CVPopupStandard::Clean();
    if (_countrySelection) _countrySelection->Unsubscribe();
  }
};
COMPONENT(HubPurchaseCountrySelection)

}  // namespace
