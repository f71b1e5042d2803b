/*
 * Shows and hides a currency together with its whole object, and offers buttons that clear the
 * selected hub or route in DataFlowManager.
 */
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/home/HeaderResources.h"
#include "game/ui/recycler/ViewHolder.h"
#include "game/world/DataFlowManager.h"

namespace {

// Like the balances of a header, but it is gone at once when its currency is hidden.
class CurrencyDisplayer : public ResourceView {
  FIELDS(CurrencyDisplayer, ResourceView)

  void Display() override {
    // Hide leaves the object inactive, so it is activated before the base class shows anything.
    Object()->SetActive(true);
    ResourceView::Display();
  }
  void Hide() override {
    // The base class finishes hiding while the object is still active.
    ResourceView::Hide();
    Object()->SetActive(false);
  }
};
COMPONENT(CurrencyDisplayer)

constexpr int NothingSelected = -1;

// The route filter takes a hub id below 1 as no hub, so after this it offers routes from
// everywhere.
class ResetSelectedHubDataRazezurudButton : public RazezurudButton {
  FIELDS(ResetSelectedHubDataRazezurudButton, RazezurudButton)
  void ClickAction() override { Single<DataFlowManager>().SelectedHubId = NothingSelected; }
};
COMPONENT(ResetSelectedHubDataRazezurudButton)

class ResetSelectedRouteDataRazezurudButton : public RazezurudButton {
  FIELDS(ResetSelectedRouteDataRazezurudButton, RazezurudButton)
  void ClickAction() override { Single<DataFlowManager>().SelectedRouteId = NothingSelected; }
};
COMPONENT(ResetSelectedRouteDataRazezurudButton)

}  // namespace
