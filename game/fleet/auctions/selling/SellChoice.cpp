/*
 * Lets the player choose between scrapping an aircraft and putting it up for auction. Open keeps
 * the caller's two callbacks, works out what bars an auction, writes the offers and then shows the
 * popup. The buttons find the popup above them and report the choice, which runs the matching
 * callback and closes it. The auction button and the livery notice observe the popup's two flags,
 * so they follow each new aircraft without being told.
 */
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/fleet/auctions/market/MarketEntry.h"
#include "game/fleet/auctions/selling/SellingPopups.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/text/Wording.h"

COMPONENT(AuctionAircraftSellChoicePopup)

void AuctionAircraftSellChoicePopup::Open(const APIJSON::AIRCRAFTS::AircraftProfile& profile, int countAuction,
                                          Action trashCallback, Action auctionCallback) {
  const APIJSON::LOADING::AuctionRules& rules = AuctionRulesData::Rules();
  _trashCallback = std::move(trashCallback);
  _auctionCallback = std::move(auctionCallback);
  _liveryNotOnMarket.SetValue(profile.liveryNotOnMarket);
  // The limit counts as reached at equality: with 5 allowed, a fifth running auction bars the
  // next. Without a limit the number in the rules isn't looked at.
  _maxAuctionReached.SetValue(!rules.IsAuctionUnlimited() && countAuction >= rules.countMaxAuction);

  _trashLabel->SetText(
      Wording::Sentence("Popup/Auction/SellForScrap", {{"#DOLLARS", Wording::Dollars(profile.sellPrice)}}));
  _auctionLabel->SetText(Wording::Sentence("Popup/Auction/SellToAuctionMarket",
                                           {{"#DOLLARS", Wording::Dollars(profile.minAuctionSellPrice)}}));
  _aircraftAuctioned->SetText(Wording::Sentence(
      rules.IsAuctionUnlimited() ? "Popup/Auction/AircraftAuctionedCount" : "Popup/Auction/AircraftAuctionedCountMax",
      {{"#CURRENT", WriteNumber(countAuction)}, {"#MAX", WriteNumber(rules.countMaxAuction)}}));
  // Reads the flag set above, so it has to come after it.
  _aircraftAuctioned->SetColor(_maxAuctionReached.Value() ? Color{1, 0, 0, 1} : Color::White());
  Open();
}

// A second tap while it fades out is none.
void AuctionAircraftSellChoicePopup::Choose(Action callback) {
  if (!IsOpenProperty().Value()) return;
  if (callback) callback();
  Close();
}

namespace {

AuctionAircraftSellChoicePopup& SellChoiceAbove(const Component& part) {
  return part.Object()->RequireUpward<AuctionAircraftSellChoicePopup>(true);
}

class AuctionPutOnAircraftChoiceButton : public AuctionMarketCheckAvailabilityButton {
  void OnCreated() override {
    AuctionMarketCheckAvailabilityButton::OnCreated();
    const AuctionAircraftSellChoicePopup& popup = SellChoiceAbove(*this);
    // One reason is enough to bar the auction. Both flags start as true, so the button doesn't
    // begin enabled before Open has judged an aircraft.
    Any({popup.MaxAuctionReached(), popup.LiveryNotOnMarket()}) |
        Subscribe(Lifetime(), [this](bool isBarred) { SetEnable(!isBarred); });
  }
  void DoActionOnClicked() override {
    // The choice is handed over as a continuation, so the popup stays open until that runs.
    AfterGoodUseInformation([this] { SellChoiceAbove(*this).ChooseAuction(); });
  }
};
COMPONENT(AuctionPutOnAircraftChoiceButton)

class AuctionTrashChoiceButton : public BasicButton {
  void OnButtonClicked() override { SellChoiceAbove(*this).ChooseTrash(); }
};
COMPONENT(AuctionTrashChoiceButton)

class AuctionSellChoiceLiveryNotOnMarket : public Component {
  void OnCreated() override {
    // Tells the player which of the two bars applies; the other one shows as the red count of
    // auctions.
    SellChoiceAbove(*this).LiveryNotOnMarket() |
        Subscribe(Lifetime(), [this](bool isNotOnMarket) { Object()->SetActive(isNotOnMarket); });
  }
};
COMPONENT(AuctionSellChoiceLiveryNotOnMarket)

}  // namespace
