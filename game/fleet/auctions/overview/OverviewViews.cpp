// The aircraft of an auction, its seller, and how the bidding stands.
#include "game/company/ServerPicture.h"
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/fleet/auctions/overview/AuctionOverviewPopup.h"
#include "game/fleet/condition/AircraftUtils.h"
#include "game/fleet/condition/SeatDistribution.h"
#include "game/foundation/platform/Browser.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/Animations.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/home/PlayerPages.h"
#include "game/ui/portraits/Portraits.h"

using APIJSON::Auction::AuctionResponse;

namespace {

// Fills the parts of the popup that only inform: the aircraft, its seller, its condition and the
// state of the bidding. Nearly all are views that copy values from each AuctionResponse into
// labels and pictures when Show runs. Two work differently. The figures of the aircraft are spread
// over panels whose index lives in a shared holder, changed by the navigation buttons and followed
// by the switcher. The counter of bids or auctions listens to the lists' totals and looks at the
// popup only to learn whether the player is the seller.
class AuctionOverviewTitleView : public AuctionOverviewView {
  Ref<Engine::Label> _title;
  FIELDS(AuctionOverviewTitleView, Component, _title)

  void Show(const AuctionResponse& shown) override { _title->SetText(shown.auction.aircraft.ModelName()); }
};
COMPONENT(AuctionOverviewTitleView)

class AuctionOverviewHeaderView : public AuctionOverviewView {
  Ref<Engine::Label> _sellerName;
  Ref<Engine::Object> _auctionFinishedContainer;
  FIELDS(AuctionOverviewHeaderView, Component, _sellerName, _auctionFinishedContainer)

  void Show(const AuctionResponse& shown) override {
    // The player's own auction carries a fixed phrase in place of a name.
    _sellerName->SetText(shown.auction.isAirlineSeller ? Translation("Popup/Auction/YouAreTheSeller")
                                                       : shown.auction.seller.name);
    _auctionFinishedContainer->SetActive(shown.auction.IsFinished());
  }
};
COMPONENT(AuctionOverviewHeaderView)

class AuctionOverviewAirlineHammerView : public AuctionOverviewView {
 public:
  // Not called by Show itself, which hands the whole view to ShowPoolColor; OPERATIONS makes the
  // method available from outside.
  void SetHammerColor(Color color) { Object()->Require<Engine::Graphic>().SetColor(color); }

  FIELDS(AuctionOverviewAirlineHammerView, Component)
  OPERATIONS(AuctionOverviewAirlineHammerView, SetHammerColor)

 private:
  void Show(const AuctionResponse& shown) override { AuctionViews::ShowPoolColor(*this, shown.auction); }
};
COMPONENT(AuctionOverviewAirlineHammerView)

class AuctionOverviewHelpButton : public BasicButton {
  // Joined to the site's address as it stands, so a slash between the two has to come from one of
  // them.
  std::string _article;  // below the help site
  FIELDS(AuctionOverviewHelpButton, BasicButton, _article)

  void OnButtonClicked() override { OpenInBrowser(PlayerPages::Instance().helpSite + _article); }
};
COMPONENT(AuctionOverviewHelpButton)

// ---------------------------------------------------------------- The aircraft

class AuctionOverviewAircraftShowView : public AuctionOverviewView {
  Ref<Engine::RawImage> _aircraftTexture;
  Ref<Engine::RawImage> _wheelTexture;
  Ref<Engine::Label> _modelName;
  Ref<Engine::Label> _category;
  Ref<Engine::Label> _liveryName;
  Ref<Engine::Object> _liverySticker;
  Ref<Engine::Object> _classicSticker;
  Ref<Engine::Object> _ridiridoLiverySticker;
  // The auction whose pictures were last asked for. A refresh of the same one finds its own id
  // here and leaves the textures in place, so they don't vanish at each new response.
  std::optional<std::uint64_t> _pictured;
  FIELDS(AuctionOverviewAircraftShowView, Component, _aircraftTexture, _wheelTexture, _modelName, _category,
         _liveryName, _liverySticker, _classicSticker, _ridiridoLiverySticker)

  void Show(const AuctionResponse& shown) override {
    const APIJSON::Auction::AircraftProfile& aircraft = shown.auction.aircraft;
    // Another auction's aircraft must not stand in while this one's picture is on its way.
    if (std::exchange(_pictured, shown.auction.id) != shown.auction.id) {
      _aircraftTexture->SetTexture(nullptr);
      _wheelTexture->SetTexture(nullptr);
    }
    ShowServerPicture(aircraft.skin.picturePath.big, *_aircraftTexture);
    ShowServerPicture(aircraft.wheelPicturePath, *_wheelTexture);
    _modelName->SetText(aircraft.ModelName());
    _category->SetText(AuctionViews::CategoryText(aircraft));
    _liveryName->SetText(aircraft.skin.name);
    AuctionViews::ShowStickers(aircraft, *_ridiridoLiverySticker, *_liverySticker, *_classicSticker);
  }
};
COMPONENT(AuctionOverviewAircraftShowView)

class AuctionOverviewAircraftGeneralStatsView : public AuctionOverviewView {
  Ref<Engine::Label> _purchasedAt;
  Ref<Engine::Label> _range;
  Ref<Engine::Label> _consumption;
  Ref<Engine::Label> _wear;
  Ref<Engine::Label> _mark;
  Ref<Engine::Label> _wearCoefficient;
  FIELDS(AuctionOverviewAircraftGeneralStatsView, Component, _purchasedAt, _range, _consumption, _wear, _mark,
         _wearCoefficient)

  void Show(const AuctionResponse& shown) override {
    const APIJSON::Auction::AircraftProfile& aircraft = shown.auction.aircraft;
    // May be empty when the model isn't known, which leaves the range blank.
    const auto model = aircraft.Model();
    // An aircraft without a purchase date gets a blank line and not the date that a zero would
    // give.
    _purchasedAt->SetText(aircraft.purchasedAt ? Culture::OfDevice().Write(aircraft.PurchasedAt(), "d") : "");
    _range->SetText(model ? DomainFormatter::FormatKilometres(model->r) : "");
    _consumption->SetText(DomainFormatter::WithUnit(Wording::OnDevice(aircraft.consumption, {2, 2}),
                                                    "BaseTranslation/LitersPerPaxPerKM"));
    AircraftUtils::UpdateWearLabel(*_wear, aircraft.wear);
    _mark->SetText(AuctionViews::MarkText(aircraft.mark));
    _mark->SetColor(AircraftUtils::GetAgeColor(aircraft.mark));
    _wearCoefficient->SetText(Wording::OnDevice(aircraft.modelWearSpeed, {2, 2}) + "/100h");
  }
};
COMPONENT(AuctionOverviewAircraftGeneralStatsView)

class AuctionOverviewAircraftSeatDistributionView : public AuctionOverviewView {
  // Deliberately leaves out the base's set-up, which OnStart does instead. Show calls Init on
  // another component of the same object, and this keeps that call out of the creation phase, when
  // the other one may not be ready.
  void OnCreated() override {}
  void OnStart() override { AuctionOverviewView::OnCreated(); }

  void Show(const AuctionResponse& shown) override {
    const APIJSON::Auction::AircraftProfile& aircraft = shown.auction.aircraft;
    // Without a model the last figure passed to Init is 0.
    const auto model = aircraft.Model();
    Object()->Require<AircraftSeatDistributionView>().Init(aircraft.seats.eco, aircraft.seats.business,
                                                           aircraft.seats.first, static_cast<float>(aircraft.payload),
                                                           model ? static_cast<float>(model->p) : 0);
  }
};
COMPONENT(AuctionOverviewAircraftSeatDistributionView)

// Its figures stand on several panels, in a ring.
class AuctionOverviewAircraftStatsPanelIndexDataHolder : public Component {
 public:
  const ReadOnlyProperty<int>& Index() const { return _index; }
  // Steps past either end come out at the other: with two panels, 1 + 1 gives 0 and 0 - 1 gives 1.
  // A larger step isn't carried over, so with three panels 2 + 2 also gives 0.
  void SetPanelIndex(int index) { _index.ForceSet(index >= _nPanels ? 0 : index < 0 ? _nPanels - 1 : index); }

  FIELDS(AuctionOverviewAircraftStatsPanelIndexDataHolder, Component, _nPanels)

 private:
  // Has to agree with the number of panels in the switcher: an index beyond its list would hide
  // them all.
  int _nPanels = 2;
  Property<int> _index;
};
COMPONENT(AuctionOverviewAircraftStatsPanelIndexDataHolder)

class AuctionOverviewAircraftStatsPanelSwitcherView : public Component {
  // Their order in the list is their index.
  std::vector<Ref<Engine::Object>> _panels;
  FIELDS(AuctionOverviewAircraftStatsPanelSwitcherView, Component, _panels)

  void OnCreated() override {
    Object()->Require<AuctionOverviewAircraftStatsPanelIndexDataHolder>().Index() |
        Subscribe(Lifetime(), [this](int shown) {
          // Goes through all the panels each time, so the one shown before is switched off in the
          // same pass.
          for (int index = 0; const Ref<Engine::Object>& panel : _panels) panel->SetActive(index++ == shown);
        });
  }
};
COMPONENT(AuctionOverviewAircraftStatsPanelSwitcherView)

class AuctionOverviewAircraftStatsNavigationButton : public BasicButton {
  // 1 goes forward and -1 back; the holder takes care of the ends.
  int _increment = 1;
  FIELDS(AuctionOverviewAircraftStatsNavigationButton, BasicButton, _increment)

  void OnButtonClicked() override {
    // The holder is looked for upwards, so the button has to sit on its object or below it.
    auto& holder = Object()->RequireUpward<AuctionOverviewAircraftStatsPanelIndexDataHolder>();
    holder.SetPanelIndex(holder.Index().Value() + _increment);
  }
};
COMPONENT(AuctionOverviewAircraftStatsNavigationButton)

// ---------------------------------------------------------------- The bidding

class AuctionOverviewAirlineInfoView : public AuctionOverviewView {
  Ref<Engine::Label> _biderCountLabel;
  Ref<Engine::Label> _bestBidderLabel;
  Ref<Engine::Label> _bestPriceLabel;
  Ref<UserProfilePicture> _profilePicture;
  Ref<Engine::Object> _noBidderContainer;
  FIELDS(AuctionOverviewAirlineInfoView, Component, _biderCountLabel, _bestBidderLabel, _bestPriceLabel,
         _profilePicture, _noBidderContainer)

  void Show(const AuctionResponse& shown) override {
    const APIJSON::Auction::AuctionProfile& auction = shown.auction;
    // An empty name stands for an auction without a bid, and decides between the profile picture
    // and the notice below.
    const bool hasBidder = !auction.winner->name.empty();
    _bestPriceLabel->SetText(Wording::Dollars(auction.currentPrice));
    _biderCountLabel->SetText(Wording::Count(auction.countParticipant));
    AuctionViews::ShowWinner(*_bestBidderLabel, auction, Translation("BaseTranslation/None"));
    _noBidderContainer->SetActive(!hasBidder);
    _profilePicture->Object()->SetActive(hasBidder);
    // Without a bidder there is no picture or stars to set, and the hidden widget keeps what it
    // had.
    if (hasBidder) _profilePicture->Set(auction.winner->picture, auction.winner->stars, false);
  }
};
COMPONENT(AuctionOverviewAirlineInfoView)

// The seller has nothing to do here but to look.
class AuctionOverviewReturnButtonView : public AuctionOverviewView {
  // The opposite test to the bid panel's, so the seller gets this button where others get the
  // means to bid.
  void Show(const AuctionResponse& shown) override { Object()->SetActive(shown.auction.isAirlineSeller); }
};
COMPONENT(AuctionOverviewReturnButtonView)

// The player's bids of today against their limit, or the seller's auctions against theirs.
class AuctionOverviewMaxAuctionView : public Component {
 public:
  // Hides the container and not the component's own object, so the view goes on listening to the
  // totals and can bring it back.
  void Show(bool show) { _container->SetActive(show); }

  FIELDS(AuctionOverviewMaxAuctionView, Component, _container, _label, _caption, _iconSprite)
  OPERATIONS(AuctionOverviewMaxAuctionView, Show)

 private:
  void OnCreated() override {
    // Several changes of the totals within a frame lead to one redraw.
    AuctionsData::Above(*this).AirlineAuctions() | NotNull() | Debounce(Frames(1)) |
        Subscribe(Lifetime(), [this] { Redraw(); });
  }
  // The totals alone trigger a redraw while it is open, so opening needs one of its own: the
  // auction shown may be another by then.
  void OnEnabled() override { Redraw(); }

  void Redraw() {
    auto& pulse = Object()->RequireDownward<WidgetAnimationScale>(true);
    // Stopped before the early returns, or a pulse from an earlier state would go on after the
    // limit no longer applies.
    pulse.StopAnimation();
    const Ptr<AuctionsData::Totals> totals = AuctionsData::Above(*this).AirlineAuctions().Value();
    const Ptr<AuctionResponse> shown = AuctionOverviewPopup::Above(*this).Shown();
    // Either may still be on its way; the totals' arrival redraws the counter.
    if (!totals || !shown) return Show(false);

    const APIJSON::LOADING::AuctionRules& rules = AuctionRulesData::Rules();
    const bool isSeller = shown->auction.isAirlineSeller;
    // Count and limit are picked by the same test, so that a seller's auctions are never measured
    // against the limit for bids.
    const int current = isSeller ? totals->countAuction : totals->countOfBidding;
    const int maximum = isSeller ? rules.countMaxAuction : rules.maxBidByDay;
    Show(maximum != rules.Unlimited);
    // There is no sensible figure to write after the slash, so the labels stay as they were in the
    // hidden container.
    if (maximum == rules.Unlimited) return;

    // Reaching the limit is enough: with a maximum of 5, 4/5 keeps the base colour, while 5/5
    // turns red and pulses.
    const Color color = current < maximum ? CVColors::BaseColor : CVColors::NegativeRedColor;
    _caption->SetText(Translation(isSeller ? "Popup/Auction/RunningAuctions" : "Popup/Auction/BidsToday"));
    _label->SetText(Wording::Count(current) + "/" + Wording::Count(maximum));
    _label->SetColor(color);
    _iconSprite->SetColor(color);
    if (current >= maximum) pulse.PlayAnimation();
  }

  Ref<Engine::Object> _container;
  Ref<Engine::Label> _label;
  Ref<Engine::Label> _caption;
  Ref<Engine::Graphic> _iconSprite;
};
COMPONENT(AuctionOverviewMaxAuctionView)

}  // namespace
