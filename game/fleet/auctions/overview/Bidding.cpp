// Placing a bid. One of the buy-it-now price is a purchase.
#include "game/api/AuctionCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/fleet/auctions/overview/AuctionOverviewPopup.h"
#include "game/foundation/logging/Logs.h"
#include "game/notifications/AuctionNotificationManager.h"
#include "game/notifications/NotificationHandler.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/DataContainer.h"

using APIJSON::Auction::AuctionProfile;
using APIJSON::Auction::AuctionResponse;

// Judges an amount, sends it as a bid and spreads the outcome. A click checks the player's dollars
// against this bid and then against all that he leads, and only then sends the request. A reply
// without events becomes the popup's new model and updates the lists' totals; one with events is a
// purchase, which closes the popup and queues the delivery. Refusals travel through the data
// holder to the message view, which clears them whenever a new model is shown, so a message has to
// be set after the model.
COMPONENT(AuctionOverviewCurrentBidDataHolder)

void AuctionOverviewCurrentBidDataHolder::SetBidErrorMessage(const std::string& message) {
  if (!message.empty()) Logs::Auction.Error().Write(message);
  _bidRequestErrorMessage.SetValue(message);
}

// ---------------------------------------------------------------- May he?

bool AuctionBids::IsWithinDailyLimit(const AuctionProfile& auction, int countOfBidding) {
  const APIJSON::LOADING::AuctionRules& rules = AuctionRulesData::Rules();
  // With maxBidByDay at 5, a count of 4 still allows a bid and a count of 5 does so only for the
  // leader.
  return rules.IsBiddingUnlimited() || countOfBidding < rules.maxBidByDay || auction.IsAirlineWinner();
}

bool AuctionBids::IsBidCorrectAmount(const AuctionProfile& auction, std::int64_t bid) {
  // As maxBidAllowed, it means that there is no upper limit.
  constexpr std::int64_t Infinite = -1;
  const bool isLeading = auction.IsAirlineWinner();
  // A leader has to go above his own bid, while anyone else may offer exactly the minimum.
  const bool isHighEnough = isLeading ? bid > auction.airlineCurrentBid : bid >= auction.minBidAllowed;
  // From the buy-it-now price upwards the minimum no longer counts; below it, the bid has to be
  // high enough.
  if (bid <= 0 || (bid < auction.binPrice && !isHighEnough)) return false;
  // With a minimum of 10 and a maximum of 20, someone who doesn't lead may bid 10 to 20, and 21 is
  // refused. A leader may pass the maximum as long as he raises his own bid. A maximum of -1 fails
  // the first comparison for any positive bid, so the second half decides.
  return bid <= auction.maxBidAllowed || (isHighEnough && (isLeading || auction.maxBidAllowed == Infinite));
}

std::int64_t AuctionBids::EngagedFor(const AuctionProfile& auction) {
  // Counts the auction's current price, not the leader's own bid. Both the weekly cap and the
  // check of his dollars rely on this same figure.
  return auction.IsAirlineWinner() ? auction.currentPrice : 0;
}

namespace {

class AuctionOverviewBidButtonTogglerView : public AuctionOverviewView {
  // Follows the lists' totals, so the button reacts to a new count without a new response.
  int _currentBiddingCount = 0;

  void OnCreated() override {
    AuctionOverviewView::OnCreated();
    AuctionOverviewCurrentBidDataHolder::Above(*this).CurrentBidProperty() |
        Subscribe(Lifetime(), [this] { RefreshButtonView(); });
    AuctionsData::Above(*this).AirlineAuctions() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<AuctionsData::Totals>& totals) {
          _currentBiddingCount = totals->countOfBidding;
          RefreshButtonView();
        });
  }
  void OnEnabled() override { RefreshButtonView(); }
  void Show(const AuctionResponse&) override { RefreshButtonView(); }

  void RefreshButtonView() { Object()->Require<UIElementToggler>().Enable(CanBid()); }
  bool CanBid() const {
    const Ptr<AuctionResponse> shown = AuctionOverviewPopup::Above(*this).Shown();
    const std::int64_t bid = AuctionOverviewCurrentBidDataHolder::Above(*this).CurrentBid();
    // Shown may still be empty, so it is tested before anything is read from it.
    return shown && AuctionBids::IsWithinDailyLimit(shown->auction, _currentBiddingCount) &&
           AuctionBids::IsBidCorrectAmount(shown->auction, bid) && !shown->auction.IsFinished();
  }
};
COMPONENT(AuctionOverviewBidButtonTogglerView)

class AuctionOverviewBidErrorMessageView : public AuctionOverviewView {
  Ref<Engine::Label> _label;
  FIELDS(AuctionOverviewBidErrorMessageView, Component, _label)

  void OnCreated() override {
    AuctionOverviewView::OnCreated();
    AuctionOverviewCurrentBidDataHolder::Above(*this).BidRequestErrorMessage() |
        Subscribe(Lifetime(), [this](const std::string& message) {
          _label->SetText(message);
          // The object hides itself here, so the subscription has to last as long as the component
          // and not just while it is enabled.
          Object()->SetActive(!message.empty());
        });
  }
  void Show(const AuctionResponse&) override {
    AuctionOverviewCurrentBidDataHolder::Above(*this).SetBidErrorMessage("");
  }
};
COMPONENT(AuctionOverviewBidErrorMessageView)

// ---------------------------------------------------------------- The bid

class AuctionOverviewBidButton : public BasicButton {
  // The one refusal that may bring the auction's present state with it; the others end as a plain
  // message.
  static constexpr int ErrorCodeBidNotHighEnough = 170002;

  Ref<AuctionsData> _auctionsData;
  Ref<AuctionOverviewPopup> _popup;
  Ref<AuctionOverviewCurrentBidDataHolder> _bidData;
  // The reply to the last bid, held back for the lists until the button is disabled. A newer model
  // or a purchase drops it.
  Ptr<AuctionResponse> _lastBidResponse;
  // Holds the running request; its count keeps a second click from sending another bid.
  Engine::Lifetime _request;

  void OnCreated() override {
    BasicButton::OnCreated();
    _auctionsData = &AuctionsData::Above(*this);
    _popup = &AuctionOverviewPopup::Above(*this);
    _bidData = &AuctionOverviewCurrentBidDataHolder::Above(*this);
    // A refresh brings the lists something newer.
    GetModelObservableNotNull<AuctionResponse>(this) | Subscribe(Lifetime(), [this](const Ptr<AuctionResponse>& shown) {
      // Compares pointers: BidOnSuccess stores its reply before making it the model, so that very
      // response passes and is kept.
      if (shown != _lastBidResponse) _lastBidResponse = nullptr;
    });
  }

  // The lists hear of the bids once, when the button goes.
  void OnDisabled() override {
    // Taken out before it is handed over, so that a later call can't pass the same reply again.
    const Ptr<AuctionResponse> response = std::exchange(_lastBidResponse, nullptr);
    // The data is unset until OnCreated has run, and there is nobody to tell when the lists are
    // inactive or the button is being destroyed.
    if (_auctionsData && _auctionsData->ActiveAndEnabled() && !Object()->Destroyed()) {
      _auctionsData->RefreshAuction(response);
    }
  }

  void OnButtonClicked() override {
    if (_request.Count() > 0 || !_popup->IsOpenProperty().Value()) return;
    _bidData->SetBidErrorMessage("");
    const std::int64_t bid = _bidData->CurrentBid();
    // A bid that the player can't pay on its own leads to the missing dollars; one that fails only
    // together with his other bids gets a message below.
    if (const std::int64_t missing = MissingAmount(bid); missing > 0) {
      return MissingRessourcesPopupManager::MissingRessourcesOverlay()->OpenMissingResource(CurrencyType::Dollars,
                                                                                            missing);
    }
    const Ptr<AuctionResponse> shown = _popup->Shown();
    if (IsSumOfBiddingReached(*shown, bid)) {
      const auto engaged = static_cast<double>(shown->airlineAuctions.sumOfBidding);
      return _bidData->SetBidErrorMessage(ReplaceAll(Translation("Popup/Auction/Error/NotEnoughMoneyWithSumOfBiddings"),
                                                     "#VALUE", AuctionViews::ShortDollars(engaged)));
    }
    StartBidRequest(shown->auction.id, bid);
  }

  static std::int64_t MissingAmount(std::int64_t dollars) {
    return Single<ResourcesContainer>().MissingAmount(CurrencyType::Dollars, dollars);
  }

  // His dollars must cover all that he leads at once.
  static bool IsSumOfBiddingReached(const AuctionResponse& shown, std::int64_t bid) {
    const Models::Dollars engaged(static_cast<std::int64_t>(shown.airlineAuctions.sumOfBidding));
    // The new bid takes the place of what this auction holds already. With 40 million engaged, 20
    // of them here, a bid of 30 needs 40 + 30 - 20 = 50 million.
    return MissingAmount((engaged + bid - AuctionBids::EngagedFor(shown.auction)).Value()) > 0;
  }

  void StartBidRequest(std::uint64_t auctionId, std::int64_t bid) {
    Api::AuctionCalls::BidOn(auctionId, bid) | RetryWithDefaultPopup() |
        Catch<Api::WebRequest::ApiException>([this](const auto& refusal) { return HandleApiException(refusal); }) |
        SubscribeWithDefaultError(_request, [this](const AuctionResponse& response) {
          // The reply decides, not the amount sent: events mean that the aircraft was bought.
          response.events.empty() ? BidOnSuccess(Make<AuctionResponse>(response)) : BuyItNowSuccess(response);
        });
  }

  // Who was outbid a moment ago is sent the auction as it is now.
  Observable<AuctionResponse> HandleApiException(const Api::WebRequest::ApiException& refusal) {
    const Ptr<AuctionResponse> response = refusal.Reply.As<AuctionResponse>();
    if (refusal.BaseMessage.errorCode != ErrorCodeBidNotHighEnough) {
      _bidData->SetBidErrorMessage(ApiExtensions::GetErrorMessage(refusal.BaseMessage));
    } else if (response && response->auction.id == _popup->Shown()->auction.id) {
      // Goes on as if the bid had been answered normally: without events it reaches BidOnSuccess,
      // which shows the new state and, if the player isn't leading, tells him so.
      return Just(*response);
    } else {
      SayNotHighEnough();
    }
    // Ends the request without a value, so neither success method runs.
    return Empty<AuctionResponse>();
  }

  void BidOnSuccess(const Ptr<AuctionResponse>& response) {
    _lastBidResponse = response;
    // Comes before any message, because the message view clears the line when a new model is
    // shown.
    GetModelHolder(this).SetModel(response);
    _auctionsData->SetTotals(response->airlineAuctions);
    // If the button went while the request was running, its OnDisabled came too early for this
    // reply, so the lists are told now.
    if (!ActiveAndEnabled()) OnDisabled();
    const AuctionProfile& auction = response->auction;
    // An accepted request doesn't prove that he leads, and the reminder of the end is only for a
    // leader.
    if (!auction.IsAirlineWinner()) return SayNotHighEnough();
    AuctionNotificationManager::LaunchBiddingEndingNotification(static_cast<std::int64_t>(auction.id),
                                                                auction.EndDate());
  }
  void SayNotHighEnough() { _bidData->SetBidErrorMessage(Translation("Popup/Auction/Overview/BidNotHighEnoughError")); }

  void BuyItNowSuccess(const AuctionResponse& response) {
    // Dropped before the popup closes, or the disabled button could hand the lists a reply from
    // before the purchase.
    _lastBidResponse = nullptr;
    _popup->Close();
    // An earlier bid may have set a reminder for the end of this auction, which is pointless once
    // the aircraft is his.
    NotificationHandler::CancelNotification(
        NotificationIdentifier::BiddingEnding(static_cast<std::int64_t>(response.auction.id)));
    Single<DataContainer>().AddEventsToDeliveryList(response.events);
    _auctionsData->RefreshShownView();
    Single<ResourcesContainer>().ActualizeResources();
    RewardPopupManager::ShowReward(RewardType::AircraftPurchasedAuctionMarket,
                                   {.buttonArrowVisible = true, .actionFooter = &GoToDeliveries});
  }

  static void GoToDeliveries() {
    // Removed before it is added, so that a second tap doesn't register it twice. It has to be in
    // place before the popups start to close, since it waits for the last of them.
    CVPopupManager::OnAllPopupsClosed().Remove(&OnRedirectionToFlightRiderEnded);
    CVPopupManager::OnAllPopupsClosed().Add(&OnRedirectionToFlightRiderEnded);
    CVPopupManager::CloseAllPopup();
    RewardPopupManager::CloseSmallReward();
  }
  static void OnRedirectionToFlightRiderEnded() {
    // Works once: left registered, it would open the waiting list each time all popups close.
    CVPopupManager::OnAllPopupsClosed().Remove(&OnRedirectionToFlightRiderEnded);
    WaitingList::Open();
  }
};
COMPONENT(AuctionOverviewBidButton)

}  // namespace
