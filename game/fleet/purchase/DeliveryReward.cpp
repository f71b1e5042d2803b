/*
 * Builds the reward popup from the caller's texts and the component's own picture, then shows it.
 * The closing action hangs on the popup's destruction, not on a button, so it doesn't depend on
 * which one was pressed. The neutral button opens the waiting list.
 */
#include "game/fleet/purchase/DeliveryReward.h"

#include "game/company/deliveries/WaitingList.h"
#include "game/ui/dialogs/Popup.h"

using Vudide::LocalizedString;

COMPONENT(DeliveryRewardDisplayer)

void DeliveryRewardDisplayer::DisplayReward(const std::vector<APIJSON::EVENT::Event>&, const LocalizedString& title,
                                            const LocalizedString& message, const Action& closeAction) const {
  Popup::CreateReward(Popups::RewardPopupType::SmallReward)
      .SetImage(_defaultDeliveryTexture)
      .OnDestroyed(closeAction)
      .SetTitle(title)
      .SetMessage(message)
      .SetPositiveButton(LocalizedString::FromKey("TODO deliver"))
      .SetNegativeButton(LocalizedString::FromKey("TODO speed up"))
      .SetNeutralButton(LocalizedString::FromKey("MenuRoot/Overlay/SidePanel/Delivery/Title"), &WaitingList::Open)
      .Show();
}
