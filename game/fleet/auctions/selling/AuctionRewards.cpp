// What the player's auctions have come to: the popups that celebrate it, and his totals on the market's tabs.
#include "game/company/deliveries/WaitingList.h"
#include "game/fleet/auctions/market/AuctionViews.h"
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/settings/Connection.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/badges/WaitingListNotificationBadge.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/rewards/PopupScheduler.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/ResourcesContainer.h"

namespace {

// Keeps one waiting popup for each of two kinds of news, sale and purchase. A flag goes up when
// the popup is handed to the scheduler and comes down when it is displayed or when the player logs
// out.
class AuctionRewardManager : public Component {
  Ref<PopupScheduler> _popupScheduler;
  bool _soldOnAuctionMarketPopupEnqueued = false;
  bool _buyOnAuctionMarketPopupEnqueued = false;
  FIELDS(AuctionRewardManager, Component, _popupScheduler)

  void OnStart() override {
    const Ref handler = GameNotificationHandler::Instance();
    Celebrate(handler->HasNewAircraftSoldOnAuctionMarket(), _soldOnAuctionMarketPopupEnqueued,
              PopupPriority::SoldAuctionMarket, &DisplayAircraftSoldAuctionMarketPopup);
    Celebrate(handler->HasNewAircraftPurchasedOnAuctionMarket(), _buyOnAuctionMarketPopupEnqueued,
              PopupPriority::WinAuctionMarket, &DisplayAircraftPurchasedAuctionMarketPopup);
    // The queue is emptied then.
    Connection::OnLogout() |
        Subscribe(Lifetime(), [this] { _soldOnAuctionMarketPopupEnqueued = _buyOnAuctionMarketPopupEnqueued = false; });
  }

  // `isEnqueued` must be one of this component's own fields, because the lambdas keep a reference
  // to it beyond this call. The scheduler may run `onDisplay` after the component is gone, so the
  // flag is written only while `self` still holds; `display` is static and needs no instance.
  void Celebrate(const Observable<bool>& hasNews, bool& isEnqueued, int priority, void (*display)()) {
    const auto onDisplay = [self = Ref(this), &isEnqueued, display] {
      // Lowered before the popup shows, so news that comes from then on can queue another.
      if (self) isEnqueued = false;
      display();
    };
    hasNews | WhereTrue() | Subscribe(Lifetime(), [this, &isEnqueued, priority, onDisplay] {
      // Stands before the duplicate test, so the resources are refreshed even when no new popup is
      // queued.
      Single<ResourcesContainer>().ActualizeResources();  // the price has changed hands
      // The first news finds false, raises the flag and enqueues. A second one before the display
      // finds true and stops here, so two quick sales give one popup.
      if (std::exchange(isEnqueued, true)) return;
      _popupScheduler->EnqueueCustomPopup(onDisplay, priority, {PopupSetupEvent::FlightRadar});
    });
  }

  static void DisplayAircraftSoldAuctionMarketPopup() {
    RewardPopupManager::ShowReward(RewardType::AircraftSoldAuctionMarket, {.actionFooter = &OnMySales});
  }
  // The small reward is closed first, then the auctions open on the player's own sales.
  static void OnMySales() {
    RewardPopupManager::CloseSmallReward();
    PopupOpener::HashOpenAuctionsPopup({{"view", AuctionsView::View::MySales}});
  }

  static void DisplayAircraftPurchasedAuctionMarketPopup() {
    // The badge is refreshed when the popup is displayed, not when the news arrives.
    WaitingListNotificationBadge::RefreshWaitinglist();
    RewardPopupManager::ShowReward(RewardType::AircraftPurchasedAuctionMarket, {.actionFooter = &GoToDelivery});
  }
  static void GoToDelivery() {
    RewardPopupManager::CloseSmallReward();
    WaitingList::Open();
  }
};
COMPONENT(AuctionRewardManager)

class AuctionTabsView : public Component {
  Ref<Engine::Label> _sumOfBidding;
  Ref<Engine::Label> _myAuctions;
  Ref<Engine::Label> _mySales;
  FIELDS(AuctionTabsView, Component, _sumOfBidding, _myAuctions, _mySales)

  void OnCreated() override {
    // Placeholders until the first totals that are not null: a remaining sum of zero and two blank
    // counts.
    ShowRemaining(0);
    _myAuctions->SetText("");
    _mySales->SetText("");
    AuctionsData::Above(*this).AirlineAuctions() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<AuctionsData::Totals>& totals) { OnAirlineAuctionsLoaded(*totals); });
  }

  void OnAirlineAuctionsLoaded(const AuctionsData::Totals& totals) {
    const APIJSON::LOADING::AuctionRules& rules = AuctionRulesData::Rules();
    ShowRemaining(AuctionRulesData::LeftThisWeek(totals));
    // With 3 bids and a limit of 10 this reads "3/10", and without a limit just "3", where the
    // second argument goes unread. The sales below work alike.
    _myAuctions->SetText(
        Format(rules.IsBiddingUnlimited() ? "{0}" : "{0}/{1}", totals.countOfBidding, rules.maxBidByDay));
    _mySales->SetText(
        Format(rules.IsAuctionUnlimited() ? "{0}" : "{0}/{1}", totals.countAuction, rules.countMaxAuction));
  }

  void ShowRemaining(std::int64_t dollars) {
    _sumOfBidding->SetText(AuctionViews::ShortDollars(static_cast<double>(dollars)) + "\n " +
                           Translation("Popup/Auction/Remaining"));
  }
};
COMPONENT(AuctionTabsView)

}  // namespace
