/*
 * Checks whether the player can pay for an offer or its audit, and brings a list back to its
 * beginning after an update.
 */
#include "game/network/purchase/AirportOffers.h"

#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/recycler/RecyclerView.h"

namespace AirportOffers {

bool CanPay(const Component& button, std::int64_t price) {
  // A price of 500 with 300 in hand leaves 200 missing, the amount the popup shows. An exact match
  // gives 0 and passes.
  const std::int64_t missing = price - Single<ResourcesContainer>().Dollars.Value();
  if (missing <= 0) return true;
  MissingRessourcesUtils::DisplayMissingDollarsPopup(missing,
                                                     button.Object()->GetUpward<VezududUIToRazezurudScreenSwitcher>());
  return false;
}

bool CanPayAudit(const Component& button, const AuditFreeAndCost& audit) {
  // With a free audit left, the cost isn't looked at and no popup can appear.
  return audit.Free > 0 || CanPay(button, audit.Cost);
}

// With the same offers as before nothing else would have the rows looked at.
void ScrollBackOnceShown(RidiridoRV::RecyclerView* list) {
  if (!list) return;
  list->SetViewsDirty();
  list->AddPostUpdateViewsCall([list] { list->ScrollToBeginning(); });
}

}  // namespace AirportOffers
