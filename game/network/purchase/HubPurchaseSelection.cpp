// Where the player wants a new hub: first the continent, then the country.
#include "game/network/purchase/CountrySelection.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"

namespace {

class HubPurchaseContinentSelection : public CVPopupStandard, public IContinentSelection {
  FIELDS(HubPurchaseContinentSelection, CVPopupStandard)

  void GoToCountrySelection(const std::string& continent) override {
    PopupOpener::HashOpenHubPurchaseCountrySelection({{"continent", continent}});
  }
};
COMPONENT(HubPurchaseContinentSelection)

class HubPurchaseCountrySelection : public CountrySelectionPopup {
  FIELDS(HubPurchaseCountrySelection, CountrySelectionPopup)
};
COMPONENT(HubPurchaseCountrySelection)

}  // namespace
