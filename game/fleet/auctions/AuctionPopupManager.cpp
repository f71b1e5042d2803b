/*
 * Each accessor finds the manager through Instance() and asks the factory of its popup for the
 * instance, handing over the manager's own object.
 */
#include "game/fleet/auctions/AuctionPopupManager.h"

COMPONENT(AuctionPopupManager)

AuctionMarketLockedPopup* AuctionPopupManager::AuctionMarketLockedPopup() {
  return Instance()._auctionMarketLockedPopupFactory.PopupInstance(*Instance().Object());
}
AuctionAircraftSellChoicePopup* AuctionPopupManager::AuctionSellChoicePopup() {
  return Instance()._auctionAircraftSellChoicePopup.PopupInstance(*Instance().Object());
}
AuctionPutOnAircraftPopup* AuctionPopupManager::AuctionPutOnAircraftPopup() {
  return Instance()._auctionPutOnAircraftPopup.PopupInstance(*Instance().Object());
}
