/*
 * Gives static access to three popups of the market. The component registers itself with
 * SceneSingle when it is created, and the static methods reach it again through Instance() to use
 * the factory that belongs to each popup.
 */
#pragma once

#include "game/fleet/auctions/market/MarketEntry.h"
#include "game/fleet/auctions/selling/SellingPopups.h"
#include "game/ui/micro/HomePopupManager.h"

using AuctionMarketLockedPopupFactory = HomePopupFactory<AuctionMarketLockedPopup>;
using AuctionAircraftSellChoicePopupFactory = HomePopupFactory<AuctionAircraftSellChoicePopup>;
using AuctionPutOnAircraftPopupFactory = HomePopupFactory<AuctionPutOnAircraftPopup>;

// The market's small popups, handed out as HomePopupManager does. Its layout is "fleet/auctions/popups".
class AuctionPopupManager : public Component {
 public:
  // The leading :: is needed to name the class, since inside this class the method of the same
  // name hides it.
  static ::AuctionMarketLockedPopup* AuctionMarketLockedPopup();
  static AuctionAircraftSellChoicePopup* AuctionSellChoicePopup();
  static ::AuctionPutOnAircraftPopup* AuctionPutOnAircraftPopup();

  FIELDS(AuctionPopupManager, Component, _auctionMarketLockedPopupFactory, _auctionAircraftSellChoicePopup,
         _auctionPutOnAircraftPopup)

 protected:
  // Wins::First settles which manager counts if a second one is created.
  void OnCreated() override { SceneSingle<AuctionPopupManager>::Register(this, Wins::First); }

 private:
  static AuctionPopupManager& Instance() { return *Ref(SceneSingle<AuctionPopupManager>::Get()); }

  AuctionMarketLockedPopupFactory _auctionMarketLockedPopupFactory;
  AuctionAircraftSellChoicePopupFactory _auctionAircraftSellChoicePopup;
  AuctionPutOnAircraftPopupFactory _auctionPutOnAircraftPopup;
};
