/*
 * Shows one auction and keeps it current while it runs. The reply in the popup's model holder
 * drives it: a new model opens the popup and redraws the views, and a refresh puts the next reply
 * into the same holder. Refreshes come from the player's button, which rests after each reply, or
 * from the countdown when it runs out. Both go through RefreshCurrentAuction, which allows one
 * request at a time and also passes the reply on to the market's list.
 */
#include "game/fleet/auctions/overview/AuctionOverviewPopup.h"

#include "engine/motion/TweenSlot.h"
#include "engine/ui/Motion.h"
#include "game/api/AuctionCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"

using APIJSON::Auction::AuctionResponse;

COMPONENT(AuctionOverviewPopup)

void AuctionOverviewPopup::OnCreated() {
  MicroPopup::OnCreated();
  // Giving the holder a model is enough to open the popup. The test keeps a refresh from opening
  // it again.
  GetModelObservableNotNull<AuctionResponse>(this) | Subscribe(Lifetime(), [this] {
    if (!IsOpenProperty().Value()) Open();
  });
}

Ptr<AuctionResponse> AuctionOverviewPopup::Shown() const {
  return GetModelHolder(this).Cast<AuctionResponse>().Model();
}

void AuctionOverviewPopup::RefreshCurrentAuction() {
  // Button and countdown can both ask; the second is dropped while the first is on its way. A
  // model must have been set before this is called.
  if (_refresh.Count() > 0) return;
  Api::AuctionCalls::Auction(Shown()->auction.id) |
      SubscribeWithDefaultErrorAndRetryPopup(_refresh, [this](const AuctionResponse& reply) {
        const auto response = Make<AuctionResponse>(reply);
        // The player may have left it meanwhile.
        if (IsOpenProperty().Value() && Shown()->auction.id == reply.auction.id)
          GetModelHolder(this).SetModel(response);
        // Done even if the popup was closed or shows another auction by now, as the list and the
        // totals can still use the reply.
        AuctionsData::Above(*this).RefreshAuction(response);
      });
}

// ---------------------------------------------------------------- The auction goes on without the player

namespace {

class AuctionOverviewRefreshAuctionButton : public BasicButton {
  void OnButtonClicked() override { AuctionOverviewPopup::Above(*this).RefreshCurrentAuction(); }
};
COMPONENT(AuctionOverviewRefreshAuctionButton)

class AuctionOverviewRefreshButtonDisplayView : public AuctionOverviewView {
  void Show(const AuctionResponse& shown) override {
    Object()->SetActive(!AuctionViews::HasEnded(shown.auction));
    // Hides the button at the end even if no reply comes. UntilNextModel drops this timer when a
    // model with another end date arrives.
    DueTimeObservable(shown.auction.EndDate(), false) |
        Subscribe(UntilNextModel(), [this] { Object()->SetActive(false); });
  }
};
COMPONENT(AuctionOverviewRefreshButtonDisplayView)

// After each reply the button rests for as long as the server asks, and fills up meanwhile.
class AuctionOverviewRefreshButtonEnablerView : public AuctionOverviewView {
 public:
  void EnableRefreshButton(bool enable) {
    Object()->Require<UIElementToggler>().Enable(enable);
    _normalSprite->Object()->SetActive(enable);
    _loadingSprite->Object()->SetActive(!enable);
  }
  void DisableButtonAfterRefresh() {
    EnableRefreshButton(false);
    _loadingSprite->SetFill(0);
    // Fills from 0 to 1 in the server's refreshMinTime, and the end of the motion is what enables
    // the button again. A new reply replaces the running motion and so starts the rest anew.
    _refill.Replace(FillTo(*_loadingSprite, 1, SpamDelay())).OnEnd([this] { EnableRefreshButton(true); });
  }

  FIELDS(AuctionOverviewRefreshButtonEnablerView, Component, _loadingSprite, _normalSprite)
  OPERATIONS(AuctionOverviewRefreshButtonEnablerView, EnableRefreshButton, DisableButtonAfterRefresh)

 private:
  static int SpamDelay() { return AuctionRulesData::Rules().refreshMinTime; }
  void Show(const AuctionResponse&) override { DisableButtonAfterRefresh(); }

  Ref<Engine::Image> _loadingSprite;
  Ref<Engine::Image> _normalSprite;
  Engine::TweenSlot _refill;
};
COMPONENT(AuctionOverviewRefreshButtonEnablerView)

// When the time is up it asks for the result. A server that isn't done yet is given a rest before the next time.
class AuctionOverviewTimeLeftView : public AuctionOverviewView, public AuctionCountdown {
  static constexpr int ShortestRestInSeconds = 5;

  Ref<Engine::Object> _content;
  Ref<Engine::Label> _timeLeftLabel;
  // The auction that was asked about because its time was up; none once the next model has been
  // shown.
  std::optional<std::uint64_t> _fetchedAtItsEnd;
  // In seconds of the real-time clock, the same that Now() reads. 0 means no rest.
  double _nextFetchAt = 0;
  FIELDS(AuctionOverviewTimeLeftView, Component, _content, _timeLeftLabel)

  static double Now() { return Game::Current().Clock().RealTime(); }
  Engine::Label& CountdownLabel() const override { return *_timeLeftLabel; }

  void Show(const AuctionResponse& shown) override {
    // True when this model answers the request made at the end of this same auction. The exchange
    // also empties the field, so a reply to the player's own click doesn't count as asked too
    // early.
    const bool hasAskedTooEarly = std::exchange(_fetchedAtItsEnd, std::nullopt) == shown.auction.id;
    // If the server's minimum is 3 seconds the rest is 5; if it is 20 the rest is 20. Without it
    // an unfinished auction past its end would be asked about again after each reply, with no
    // pause.
    _nextFetchAt =
        hasAskedTooEarly ? Now() + std::max(AuctionRulesData::Rules().refreshMinTime, ShortestRestInSeconds) : 0;
    _content->SetActive(!shown.auction.IsFinished());
    // Finished by the server's word, not by the clock: until then the countdown stays and leads to
    // another request.
    if (shown.auction.IsFinished()) return CountdownDisposable().Clear();
    CountdownUtils::StartCountdown(*this, AuctionViews::EndOfCountdown(shown.auction));
  }

  void OnCountdownExpires() override {
    AuctionCountdown::OnCountdownExpires();
    // After a normal countdown _nextFetchAt is 0, so nothing is left to wait for. A model that
    // arrives during a rest cancels this timer, and its own countdown takes over.
    Timer(RealSeconds(_nextFetchAt - Now())) | Subscribe(UntilNextModel(), [this] {
      AuctionOverviewPopup& popup = AuctionOverviewPopup::Above(*this);
      // Noted before the request, as Show compares it with the reply's id.
      _fetchedAtItsEnd = popup.Shown()->auction.id;
      popup.RefreshCurrentAuction();
    });
  }

  void OnDisabled() override {
    // Both the countdown and a waiting request are dropped, so a hidden view doesn't go on asking
    // the server.
    CountdownDisposable().Clear();
    UntilNextModel().Clear();
  }
};
COMPONENT(AuctionOverviewTimeLeftView)

}  // namespace
