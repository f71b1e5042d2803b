// The cards of the market, and the rows of the player's biddings and sales.
#include "game/api/AuctionCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/company/ServerPicture.h"
#include "game/fleet/auctions/market/AuctionViews.h"
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/fleet/auctions/market/AuctionsPopup.h"
#include "game/fleet/condition/AircraftUtils.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"

namespace {

using AuctionViews::HasEnded;
using AuctionViews::Profile;
using AuctionItemView = AuctionViewOf<Profile>;

// What a card and a row both show.
class AuctionAircraftItemView : public AuctionItemView {
 public:
  FIELDS(AuctionAircraftItemView, Component, _modelName, _picture, _price)

 protected:
  // Fills the shared part only. A derived view that overrides Show has to call this one itself, or
  // name, picture and price keep the values of the previous auction.
  void Show(const Profile& auction) override {
    _modelName->SetText(auction.aircraft.ModelName());
    ShowServerPicture(auction.aircraft.skin.picturePath.big, *_picture);
    _price->SetText(Wording::Dollars(auction.currentPrice));
  }

 private:
  Ref<Engine::Label> _modelName;
  Ref<Engine::RawImage> _picture;
  Ref<Engine::Label> _price;
};

// Opens the overview of an auction, from a stored reply if AuctionsData has one and otherwise
// after asking the server. Both ways end in OpenOverview.
class AuctionItemOverviewButton : public BasicButton {
  std::uint64_t _auctionId = 0;
  Engine::Lifetime _request;

  void OnCreated() override {
    BasicButton::OnCreated();
    GetModelObservableNotNull<Profile>(this) | Subscribe(Lifetime(), [this](const Ptr<Profile>& auction) {
      // Kept for the later click, and renewed with each model, so that the button follows the
      // auction its item shows now.
      _auctionId = auction->id;
      // A concluded auction has no overview to open from here, so the whole button disappears.
      Object()->SetActive(!auction->isConcluded);
    });
  }

  void OnButtonClicked() override {
    if (const auto stored = AuctionsData::Above(*this).GetStoredData(_auctionId)) return OpenOverview(stored);
    // While the first request is still under way, further clicks do nothing. Otherwise a quick
    // double click would send two requests and open the overview twice.
    if (_request.Count() > 0) return;
    Api::AuctionCalls::Auction(_auctionId) |
        SubscribeWithDefaultErrorAndRetryPopup(_request, [this](const AuctionsData::Response& response) {
          // The reply is copied into an object of its own, which the popup and AuctionsData can
          // both keep after this callback has returned.
          OpenOverview(Make<AuctionsData::Response>(response));
        });
  }

  // The popup is given its model first; then the same reply goes to AuctionsData, so that the list
  // behind the popup can follow what the server has just said.
  void OpenOverview(const Ptr<AuctionsData::Response>& response) {
    GetModelHolder(&Object()->RequireUpward<AuctionsPopup>(true).AuctionOverviewPopup()).SetModel(response);
    AuctionsData::Above(*this).RefreshAuction(response);
  }
};
COMPONENT(AuctionItemOverviewButton)

class AuctionBackgroundItemStyleView : public AuctionItemView {
  Ref<UISpriteStyleData> _mainStyle;
  Ref<UISpriteStyleData> _outdatedStyle;
  FIELDS(AuctionBackgroundItemStyleView, Component, _mainStyle, _outdatedStyle)

  void Show(const Profile& auction) override {
    // The style is set for each model, also back to the main one, since the item may have shown a
    // finished auction before.
    Apply(auction.isConcluded ? _outdatedStyle : _mainStyle);
    // Bound to UntilNextModel, so the end of an earlier auction cannot change the style once the
    // item shows another.
    DueTimeObservable(auction.EndDate(), false) | Subscribe(UntilNextModel(), [this] { Apply(_outdatedStyle); });
  }
  void Apply(const Ref<UISpriteStyleData>& style) { Object()->Require<UISpriteStyleApplier>().SetStyle(style); }
};
COMPONENT(AuctionBackgroundItemStyleView)

// ---------------------------------------------------------------- A card of the market

class AuctionMarketItemView : public AuctionAircraftItemView {
  Ref<Engine::Label> _category;
  Ref<Engine::Object> _ridiridoLiverySticker;
  Ref<Engine::Object> _liverySticker;
  Ref<Engine::Object> _classicSticker;
  Ref<Engine::Label> _wear;
  Ref<Engine::Graphic> _wearIcon;
  Ref<Engine::Label> _mark;
  Ref<Engine::Graphic> _markIcon;
  Ref<Engine::Object> _wearAndMarkBlock;
  Ref<Engine::Object> _currentPriceBlock;
  Ref<Engine::Label> _participantCount;
  FIELDS(AuctionMarketItemView, AuctionAircraftItemView, _category, _ridiridoLiverySticker, _liverySticker,
         _classicSticker, _wear, _wearIcon, _mark, _markIcon, _wearAndMarkBlock, _currentPriceBlock, _participantCount)

  void Show(const Profile& auction) override {
    AuctionAircraftItemView::Show(auction);
    const APIJSON::Auction::AircraftProfile& aircraft = auction.aircraft;
    _category->SetText(AuctionViews::CategoryText(aircraft));
    AuctionViews::ShowStickers(aircraft, *_ridiridoLiverySticker, *_liverySticker, *_classicSticker);
    AircraftUtils::FormatWearLabel(*_wear, aircraft.wear);
    _wearIcon->SetColor(AircraftUtils::GetWearColor(aircraft.wear));
    _mark->SetText(AuctionViews::MarkText(aircraft.mark));
    _markIcon->SetColor(AircraftUtils::GetAgeColor(aircraft.mark));
    // Exactly one of these two blocks is active: the player's own sale shows its price, any other
    // auction its wear and mark.
    _wearAndMarkBlock->SetActive(!auction.isAirlineSeller);
    _currentPriceBlock->SetActive(auction.isAirlineSeller);
    _participantCount->SetText(WriteNumber(auction.countParticipant));
  }
};
COMPONENT(AuctionMarketItemView)

class AuctionMarketItemButtonView : public AuctionItemView {
  Ref<Engine::Object> _hammerAndPriceBlock;
  Ref<Engine::Object> _centeredBlock;
  FIELDS(AuctionMarketItemButtonView, Component, _hammerAndPriceBlock, _centeredBlock)

  void Show(const Profile& auction) override {
    // Returns before the subscription below, so the player's own sale keeps this text after the
    // auction has ended.
    if (auction.isAirlineSeller) return Say(*_centeredBlock, Translation("Popup/Auction/MySale"));
    // The price is written before the subscription, so the notice of the end replaces it and not
    // the other way round.
    Say(*_hammerAndPriceBlock, Wording::Dollars(auction.currentPrice));
    DueTimeObservable(auction.EndDate(), false) |
        Subscribe(UntilNextModel(), [this] { Say(*_centeredBlock, Translation("Popup/Auction/AuctionEnded")); });
  }

  // Shows one block and hides the other by comparing addresses. The argument therefore has to be
  // one of the two members; any other object would leave both hidden.
  void Say(Engine::Object& block, const std::string& text) {
    _hammerAndPriceBlock->SetActive(&block == _hammerAndPriceBlock.Get());
    _centeredBlock->SetActive(&block == _centeredBlock.Get());
    block.RequireDownward<Engine::Label>(true).SetText(text);
  }
};
COMPONENT(AuctionMarketItemButtonView)

class AuctionMarketItemHammerView : public AuctionItemView {
 public:
  // Colours the same graphic as Show does, so a colour set here lasts until the next model
  // arrives.
  void SetHammerColor(Color color) { Object()->Require<Engine::Graphic>().SetColor(color); }

  FIELDS(AuctionMarketItemHammerView, Component)
  OPERATIONS(AuctionMarketItemHammerView, SetHammerColor)

 private:
  void Show(const Profile& auction) override { AuctionViews::ShowPoolColor(*this, auction); }
};
COMPONENT(AuctionMarketItemHammerView)

// Seen once the player has bid; red while another leads.
void ShowOwnBid(const Component& mark, const Profile& auction, const Color& whileLeading) {
  auto& graphic = mark.Object()->Require<Engine::Graphic>();
  graphic.SetEnabled(auction.airlineHasBid);
  graphic.SetColor(auction.IsAirlineWinner() ? whileLeading : CVColors::NegativeRedColor);
}

class AuctionMarketItemHighlighter : public AuctionItemView {
  void Show(const Profile& auction) override { ShowOwnBid(*this, auction, CVColors::GoldColor); }
};
COMPONENT(AuctionMarketItemHighlighter)

class AuctionMarketItemSpot : public AuctionItemView {
  void Show(const Profile& auction) override { ShowOwnBid(*this, auction, CVColors::PositiveGreenColor); }
};
COMPONENT(AuctionMarketItemSpot)

class AuctionMarketItemTimeLeftView : public AuctionItemView, public AuctionCountdown {
 protected:
  // This and Show are protected because MyAuctionAndMySaleItemTimeView, further down, calls both.
  Engine::Label& CountdownLabel() const override { return Object()->Require<Engine::Label>(); }
  void Show(const Profile& auction) override {
    // The view passes itself as the countdown, and the end is counted from the server's time
    // rather than from the device's clock.
    CountdownUtils::StartCountdown(*this, AuctionViews::EndOfCountdown(auction));
  }
};
COMPONENT(AuctionMarketItemTimeLeftView)

// ---------------------------------------------------------------- A row of the player's own lists

class MyAuctionItemView : public AuctionAircraftItemView {
  Ref<Engine::Label> _airline;
  FIELDS(MyAuctionItemView, AuctionAircraftItemView, _airline)

  void Show(const Profile& auction) override {
    AuctionAircraftItemView::Show(auction);
    // While nobody has bid, the row shows a dash in place of a name.
    AuctionViews::ShowWinner(*_airline, auction, "-");
  }
};
COMPONENT(MyAuctionItemView)

class MySaleItemView : public AuctionAircraftItemView {
  Ref<Engine::Label> _airline;
  FIELDS(MySaleItemView, AuctionAircraftItemView, _airline)

  void Show(const Profile& auction) override {
    AuctionAircraftItemView::Show(auction);
    _airline->SetText(GetWinnerText(auction));
  }

  // The cases are tried in order: still running, then purchased, then what is left without a
  // buyer. The order matters, since a running auction with a leader must show the name before
  // isPurchased is asked.
  static std::string GetWinnerText(const Profile& auction) {
    // The winner is read without a check, so it has to be set for every auction. That nobody has
    // bid is told by an empty name, not by a null pointer.
    const std::string& winner = auction.winner->name;
    if (!auction.isConcluded && !HasEnded(auction)) {
      return winner.empty() ? Translation("Popup/Auction/Filter/BeingSold") : winner;
    }
    if (auction.isPurchased) return winner.empty() ? "-" : winner;
    // Not concluded means that the server has not yet given its result, so the row speaks of
    // waiting; a concluded sale without a purchase has failed.
    const bool isWaiting = !auction.isConcluded && auction.EndDate() < Single<ServerTime>().Time();
    return Translation(isWaiting ? "Popup/Auction/InWaitingForValidation" : "Popup/Auction/SaleFail");
  }
};
COMPONENT(MySaleItemView)

// How it has ended for the player.
class AuctionItemChipsView : public AuctionItemView {
 public:
  FIELDS(AuctionItemChipsView, Component, _greenChip, _redChip)

 private:
  // Asked only once the auction is concluded, so an implementation need not deal with one that is
  // still running.
  virtual bool IsSuccess(const Profile& auction) const = 0;
  void Show(const Profile& auction) override {
    // While the auction is not concluded both chips are off; afterwards exactly one is on.
    _greenChip->SetActive(auction.isConcluded && IsSuccess(auction));
    _redChip->SetActive(auction.isConcluded && !IsSuccess(auction));
  }

  Ref<Engine::Object> _greenChip;
  Ref<Engine::Object> _redChip;
};

class MyAuctionItemChipsView : public AuctionItemChipsView {
  // For a bidder, success is to be the winner.
  bool IsSuccess(const Profile& auction) const override { return auction.IsAirlineWinner(); }
};
COMPONENT(MyAuctionItemChipsView)

class MySaleItemChipsView : public AuctionItemChipsView {
  // For the seller, success is that somebody has bought the aircraft, whoever it was.
  bool IsSuccess(const Profile& auction) const override { return auction.isPurchased; }
};
COMPONENT(MySaleItemChipsView)

class MyAuctionAndMySaleButtonView : public AuctionItemView {
  void Show(const Profile& auction) override {
    // Set for each model, so a row that was disabled by an earlier auction becomes usable again.
    Enable(!auction.isConcluded);
    // The end date closes the button by itself, without waiting for the server to mark the auction
    // as concluded.
    DueTimeObservable(auction.EndDate(), false) | Subscribe(UntilNextModel(), [this] { Enable(false); });
  }
  void Enable(bool enable) { Object()->Require<UIElementToggler>().Enable(enable); }
};
COMPONENT(MyAuctionAndMySaleButtonView)

class MyAuctionAndMySaleItemTimeView : public AuctionMarketItemTimeLeftView {
  void Show(const Profile& auction) override {
    if (!auction.isConcluded) return AuctionMarketItemTimeLeftView::Show(auction);
    // A countdown of the previous auction may still be running in this row. If it were not
    // stopped, it would write over the date set on the next line.
    CountdownDisposable().Clear();
    CountdownLabel().SetText(CVTools::GetStringFormatedFromDateWithFormat("d", auction.EndDate()));
  }
  // Only an auction that was not concluded has a countdown here, so this text stands until the
  // server's result arrives with a new model.
  void OnCountdownExpires() override { CountdownLabel().SetText(Translation("Popup/Auction/AuctionEnded")); }
};
COMPONENT(MyAuctionAndMySaleItemTimeView)

// Between its end and the server's word, nobody knows who has won.
class MyAuctionInformations : public AuctionItemView {
  Ref<Engine::Object> _priceBlock;
  Ref<Engine::Object> _winnerBlock;
  Ref<Engine::Object> _messageBlock;
  FIELDS(MyAuctionInformations, Component, _priceBlock, _winnerBlock, _messageBlock)

  void Show(const Profile& auction) override {
    // Puts the three blocks right for this auction at once, whatever the previous one left behind.
    // The subscription below only deals with an end that comes while the row is shown.
    ShowMessage(!auction.isConcluded && HasEnded(auction));
    // One that was bought at once has its result before its end date.
    if (auction.isConcluded) return;
    DueTimeObservable(auction.EndDate(), true) | Subscribe(UntilNextModel(), [this] { ShowMessage(true); });
  }

  // The message takes the place of price and winner, so it is never seen together with them.
  void ShowMessage(bool show) {
    _messageBlock->SetActive(show);
    _priceBlock->SetActive(!show);
    _winnerBlock->SetActive(!show);
  }
};
COMPONENT(MyAuctionInformations)

}  // namespace
