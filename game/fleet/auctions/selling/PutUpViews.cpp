// What the seller is about to part with, and what the market pays for it.
#include "game/company/ServerPicture.h"
#include "game/fleet/auctions/market/AuctionViews.h"
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/fleet/auctions/selling/SellingPopups.h"
#include "game/fleet/condition/AircraftUtils.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Wording.h"

namespace {

// Base of the views that depend on the aircraft: it does the observing, and a derived view only
// says how to show one. Show runs again whenever another aircraft is put into the popup, so it
// must overwrite what the last one left.
class PutUpView : public Component {
 protected:
  Engine::Label& Label() const { return Object()->Require<Engine::Label>(); }

 private:
  virtual void Show(const AircraftToPutUp& aircraft) = 0;
  void OnCreated() override {
    AircraftToPutUp::Above(*this) |
        Subscribe(Lifetime(), [this](const Ptr<AircraftToPutUp>& aircraft) { Show(*aircraft); });
  }
};

class AuctionPutOnAircraftPictureView : public PutUpView {
  void Show(const AircraftToPutUp& aircraft) override {
    ShowServerPicture(aircraft.profile.skins.picturePath, Object()->Require<Engine::RawImage>());
  }
};
COMPONENT(AuctionPutOnAircraftPictureView)

class AuctionPutOnAircraftNameLabelView : public PutUpView {
  void Show(const AircraftToPutUp& aircraft) override {
    const std::string& model = aircraft.profile.model.name;
    const std::string& livery = aircraft.profile.skins.name;
    // A livery whose name contains the model's loses it, so that the model isn't read twice: model
    // "X1" with livery "Blue" gives "X1 Blue". With an empty model there is nothing to search for,
    // and the livery is taken whole.
    Label().SetText(model + " " + (model.empty() ? livery : ReplaceAll(livery, model, "")));
  }
};
COMPONENT(AuctionPutOnAircraftNameLabelView)

class AuctionPutOnAircraftWearLabelView : public PutUpView {
  void Show(const AircraftToPutUp& aircraft) override {
    AircraftUtils::UpdateWearLabel(Label(), aircraft.profile.wear);
  }
};
COMPONENT(AuctionPutOnAircraftWearLabelView)

class AuctionPutOnAircraftMarkLabelView : public PutUpView {
  void Show(const AircraftToPutUp& aircraft) override {
    Label().SetText(aircraft.profile.mark);
    // The mark is written as it came, readable or not. Only one that can be read decides the
    // colour; otherwise the label keeps the colour it has.
    if (const auto mark = AircraftUtils::ReadMark(aircraft.profile.mark)) {
      Label().SetColor(AircraftUtils::GetAgeColor(*mark));
    }
  }
};
COMPONENT(AuctionPutOnAircraftMarkLabelView)

class AuctionPutOnAircraftBrutPriceLabelView : public PutUpView {
  void Show(const AircraftToPutUp& aircraft) override {
    // In full dollars, unlike the input fields. The buy-it-now field falls back on this same price
    // when the market's is no higher than the starting price.
    Label().SetText(Wording::Dollars(aircraft.profile.model.price.final));
  }
};
COMPONENT(AuctionPutOnAircraftBrutPriceLabelView)

class AuctionPutOnAircraftTrendPriceLabelView : public PutUpView {
  void Show(const AircraftToPutUp& aircraft) override {
    const std::int64_t value = aircraft.aircraftAuctionValue;
    // Two values mean that the market has no price for such an aircraft, zero and the API's own
    // marker. Both show as a dash, so the marker never appears as an amount.
    const bool isKnown = value != 0 && value != Tools::Constants::ApiConstants::AuctionNoTrendPrice;
    Label().SetText(isKnown ? Wording::Dollars(value) : "-");
  }
};
COMPONENT(AuctionPutOnAircraftTrendPriceLabelView)

class AuctionPutOnAircraftCountAuctionnedLabelView : public PutUpView {
  void Show(const AircraftToPutUp& aircraft) override {
    const APIJSON::LOADING::AuctionRules& rules = AuctionRulesData::Rules();
    // With 2 running auctions and a limit of 5 this reads "2 / 5", without a limit "2".
    Label().SetText(
        Format(rules.IsAuctionUnlimited() ? "{0}" : "{0} / {1}", aircraft.countAuction, rules.countMaxAuction));
  }
};
COMPONENT(AuctionPutOnAircraftCountAuctionnedLabelView)

class AuctionPutOnAircraftPoolMarketLabelView : public Component {
  // The title depends on the airline's pool and not on the aircraft, so it is written once and
  // needs no observing.
  void OnCreated() override {
    AuctionViews::ShowAveragePriceTitle(Object()->Require<Engine::Label>(), AuctionRulesData::Rules().airlinePool);
  }
};
COMPONENT(AuctionPutOnAircraftPoolMarketLabelView)

}  // namespace
