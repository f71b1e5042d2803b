/*
 * Opens the market popup on the view that its parameters name, and lets tab buttons move between
 * the views. Buttons and views don't know each other: both follow the switcher's property, so a
 * change from either the parameters or a click marks the right tab. Entering the market is also
 * reported for tracking, once the first totals are there.
 */
#include "game/fleet/auctions/market/AuctionsPopup.h"

#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/services/TrackingTools.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"

COMPONENT(AuctionsPopup)

void AuctionsPopup::InitWithParams(const Parameters& hash) {
  CVPopupStandard::InitWithParams(hash);
  // Without the parameter the switcher keeps the view it has.
  if (const auto* view = hash.Find<AuctionsView::View>("view")) {
    Object()->Require<AuctionsViewsSwitcher>().SwitchToViews(*view);
  }
}

namespace {

class SwitchToAuctionViewButton : public BasicButton {
  AuctionsView::View _switchToView = AuctionsView::View::AuctionsMarket;
  FIELDS(SwitchToAuctionViewButton, BasicButton, _switchToView)

  AuctionsViewsSwitcher& Switcher() const { return Object()->RequireUpward<AuctionsViewsSwitcher>(true); }

  void OnCreated() override {
    BasicButton::OnCreated();
    // The tab is marked from the property and not in the click, so it also follows a view chosen
    // by InitWithParams.
    Switcher().ViewInfoProperty() | Subscribe(Lifetime(), [this](AuctionsView::View view) {
      Object()->Require<ButtonTabSelector>().ChangeButtonState(view == _switchToView);
    });
  }
  void OnButtonClicked() override { Switcher().SwitchToViews(_switchToView); }
};
COMPONENT(SwitchToAuctionViewButton)

class AuctionEnterMarketEvent : public Component {
  void OnCreated() override {
    // The totals are null until the first reply, so the event waits for them. First() then ends
    // the subscription, and later refreshes don't count as another entry.
    AuctionsData::Above(*this).AirlineAuctions() | NotNull() | First() |
        Subscribe(Lifetime(), [](const Ptr<AuctionsData::Totals>& totals) {
          TrackingTools::TrackEvent("OpenAuction", {FirebaseConstants::Parameters::GetStarParameter(),
                                                    {"sumOfWeekBidding", totals->sumOfWeekBidding},
                                                    {"countAuction", totals->countAuction},
                                                    {"countOfBidding", totals->countOfBidding}});
        });
  }
};
COMPONENT(AuctionEnterMarketEvent)

}  // namespace
