// The amount of a bid, and which of the two buttons it calls for.
#include "game/api/ConsumeCalls.h"
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/fleet/auctions/market/Millions.h"
#include "game/fleet/auctions/overview/AuctionOverviewPopup.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/ButtonLooks.h"

using APIJSON::Auction::AuctionResponse;

namespace {

// Turns what the player types into a bid in dollars, and brings up the button that suits it. The
// input view reads whole millions, caps them and puts dollars into the
// AuctionOverviewCurrentBidDataHolder above; the views built on BidPanelView listen to that amount
// and choose between bidding and buying at once. A new AuctionResponse starts the round again
// through Show, with a fresh proposal in the field. The auction's end date withdraws both buttons
// and the price label, and the seller doesn't get the panel at all.
class AuctionOverviewBidPanelDisplayView : public AuctionOverviewView {
  Ref<Engine::Object> _bidPanel;
  FIELDS(AuctionOverviewBidPanelDisplayView, Component, _bidPanel)

  void Show(const AuctionResponse& shown) override { _bidPanel->SetActive(!shown.auction.isAirlineSeller); }
};
COMPONENT(AuctionOverviewBidPanelDisplayView)

// Proposes an amount, and keeps what is typed within the buy-it-now price and the week's cap.
class AuctionOverviewBidInputView : public AuctionOverviewView {
  static constexpr float SuffixAlpha = 0.7f;

  Ref<UIElementToggler> _inputToggler;
  Ref<Engine::Label> _inputSuffixLabel;
  Ref<Engine::InputField> _input;
  // The player's bids of today, as last told by a response or by the lists. Kept so that totals
  // with the same count leave the field alone.
  int _currentBidCount = 0;
  FIELDS(AuctionOverviewBidInputView, Component, _inputToggler, _inputSuffixLabel)

  Ptr<AuctionResponse> Shown() const { return AuctionOverviewPopup::Above(*this).Shown(); }
  AuctionOverviewCurrentBidDataHolder& BidData() const { return AuctionOverviewCurrentBidDataHolder::Above(*this); }

  void OnCreated() override {
    // Show writes into the field, so it has to be found before the base class is set up.
    _input = &Object()->RequireDownward<Engine::InputField>(true);
    _input->Changed().Add(Lifetime(), [this] { ValidateCurrentInput(); });
    _input->Submitted().Add(Lifetime(), [this] { OnInputValueSubmit(); });
    _input->Began().Add(Lifetime(), [this] { BidData().SetBidErrorMessage(""); });
    AuctionOverviewView::OnCreated();
    // The totals of a bid reach the lists later than the popup: by then the player may be typing again.
    AuctionsData::Above(*this).AirlineAuctions().Changes() | NotNull() | Where([this] { return ActiveAndEnabled(); }) |
        Subscribe(Lifetime(), [this](const Ptr<AuctionsData::Totals>& totals) {
          // RefreshView replaces what has been typed with the proposal, so it runs only when the
          // count has moved: after a Show with 3, totals of 3 change nothing and totals of 4
          // rewrite the field.
          if (std::exchange(_currentBidCount, totals->countOfBidding) != totals->countOfBidding) RefreshView();
        });
  }

  void Show(const AuctionResponse& shown) override {
    _currentBidCount = shown.airlineAuctions.countOfBidding;
    RefreshView();
  }

  void RefreshView() {
    const Ptr<AuctionResponse> shown = Shown();
    const APIJSON::Auction::AuctionProfile& auction = shown->auction;
    const bool canBid = AuctionBids::IsWithinDailyLimit(auction, _currentBidCount) && !AuctionViews::HasEnded(auction);
    _inputToggler->Enable(canBid);
    _inputSuffixLabel->SetText(canBid ? Millions::Zeros() : "");
    // Without a right to bid there is no amount to propose, so the field stays empty and the steps
    // below are skipped.
    if (!canBid) return _input->SetText("", false);
    _inputSuffixLabel->SetAlpha(SuffixAlpha);
    _input->TextLabel()->SetColor(CVColors::BaseColor);
    // A leader starts from his own bid, which he then has to raise, anyone else from the lowest
    // bid allowed.
    InitBidValue(auction.IsAirlineWinner() ? auction.airlineCurrentBid : auction.minBidAllowed);
  }

  void InitBidValue(std::int64_t bidValue) {
    Logs::Auction.Write("InitFirstValue");
    Millions::Write(*_input, bidValue / Millions::One);
    // Submitting puts the proposal through the same limits as a typed amount and stores it in the
    // holder, so the buttons match the field before the player touches it.
    OnInputValueSubmit();
  }

  void OnInputValueSubmit() {
    Logs::Auction.Write("OnInputValueSubmit " + _input->Text());
    ValidateCurrentInput();
  }

  // Works in whole millions up to the last line, which stores dollars. With a buy-it-now price of
  // 50,000,000 and enough left in the week, a typed 80 is written back as 50 and stored as
  // 50,000,000, which switches the panel to buying.
  void ValidateCurrentInput() {
    Logs::Auction.Write("Validate current input: " + _input->Text());
    const std::optional<std::int64_t> typed = Millions::Read(_input->Text());
    // Text that gives no number counts as a bid of 0, which IsBidCorrectAmount refuses.
    if (!typed) return BidData().SetBid(0);
    const std::int64_t newBid = ClampedToCap(std::min(*typed, Shown()->auction.binPrice / Millions::One));
    Millions::Write(*_input, newBid);
    BidData().SetBid(newBid * Millions::One);
  }

  // With 30 million left this week and 20 million engaged here, the cap is 50 million: 45 passes
  // as it is, while 60 comes back as 50 with the message.
  std::int64_t ClampedToCap(std::int64_t newBid) {
    const Ptr<AuctionResponse> shown = Shown();
    const std::int64_t left = AuctionRulesData::LeftThisWeek(shown->airlineAuctions);
    // A sum below zero counts as 0, so the field can't be given a negative amount.
    const std::int64_t cap = std::max<std::int64_t>(left + AuctionBids::EngagedFor(shown->auction), 0);
    // The division rounds down, so a cap of 50,700,000 lets 50 through but not 51.
    if (newBid <= cap / Millions::One) return newBid;
    BidData().SetBidErrorMessage(Wording::Sentence("Popup/Auction/Overview/CapReachedError",
                                                   {{"#CAP", AuctionViews::ShortDollars(static_cast<double>(cap))}}));
    return cap / Millions::One;
  }
};
COMPONENT(AuctionOverviewBidInputView)

// ---------------------------------------------------------------- To bid, or to buy

// Looks again at each new auction, at each amount, and at the end.
class BidPanelView : public AuctionOverviewView {
 protected:
  void OnCreated() override {
    AuctionOverviewView::OnCreated();
    AuctionOverviewCurrentBidDataHolder::Above(*this).CurrentBidProperty().Changes() |
        Subscribe(Lifetime(), [this] { Refresh(); });
  }
  void Show(const AuctionResponse& shown) override {
    _buyItNowPrice = shown.auction.binPrice;
    _isOffered = IsOffered(shown) && !AuctionViews::HasEnded(shown.auction);
    Refresh();
    // Bound to the present model, so that the end of an auction shown earlier can't withdraw the
    // buttons of the next one.
    DueTimeObservable(shown.auction.EndDate(), false) | Subscribe(UntilNextModel(), [this] {
      _isOffered = false;
      Refresh();
    });
  }

  virtual bool IsOffered(const AuctionResponse& shown) const { return !shown.auction.isAirlineSeller; }
  virtual void Refresh() = 0;
  bool IsInBuyItNowMode() const {
    // The field stops at the buy-it-now price, so reaching it is enough: at a price of 50,000,000
    // a bid of 49,000,000 is still a bid, and one of 50,000,000 buys.
    return AuctionOverviewCurrentBidDataHolder::Above(*this).CurrentBid() >= _buyItNowPrice;
  }

  // False until the first Show, so a Refresh that comes earlier hides the button although the
  // price is still 0.
  bool _isOffered = false;

 private:
  std::int64_t _buyItNowPrice = 0;
};

class AuctionOverviewBidButtonDisplayView : public BidPanelView {
  // The opposite test to the buy-it-now button's: while the auction is offered one of the two is
  // active, otherwise neither.
  void Refresh() override { Object()->SetActive(_isOffered && !IsInBuyItNowMode()); }
};
COMPONENT(AuctionOverviewBidButtonDisplayView)

class AuctionOverviewBinButtonDisplayView : public BidPanelView {
  void Refresh() override { Object()->SetActive(_isOffered && IsInBuyItNowMode()); }
};
COMPONENT(AuctionOverviewBinButtonDisplayView)

class AuctionOverviewBuyItNowLabelView : public BidPanelView {
 public:
  void SetColor(Color color) { Object()->Require<Engine::Label>().SetColor(color); }

  FIELDS(AuctionOverviewBuyItNowLabelView, Component)
  OPERATIONS(AuctionOverviewBuyItNowLabelView, SetColor)

 private:
  void Show(const AuctionResponse& shown) override {
    Object()->Require<Engine::Label>().SetText(Wording::Sentence(
        "Popup/Auction/Overview/BuyItNowFor", {{"#DOLLARS", Wording::Dollars(shown.auction.binPrice)}}));
    BidPanelView::Show(shown);
  }
  // Replaces the seller test of the base by the daily limit, so the label also goes once the day's
  // bids are used up, unless the player leads.
  bool IsOffered(const AuctionResponse& shown) const override {
    return AuctionBids::IsWithinDailyLimit(shown.auction, shown.airlineAuctions.countOfBidding);
  }
  void Refresh() override {
    // The label stays in both modes and only turns gold when the amount reaches the price.
    SetColor(IsInBuyItNowMode() ? CVColors::GoldColor : Color::White());
    Object()->SetActive(_isOffered);
  }
};
COMPONENT(AuctionOverviewBuyItNowLabelView)

}  // namespace
