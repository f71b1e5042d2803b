// The last step of the older purchase: what it costs, alone or with the alliance's help.
#include <optional>

#include "game/api/AircraftCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/fleet/cabin/NameAndHub.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/WidgetMarkup.h"
#include "game/foundation/text/Wording.h"
#include "game/services/TrackingTools.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/AircraftConfigurationUtils.h"
#include "game/world/DataContainer.h"
#include "game/world/LoadingContainer.h"

namespace {

using Engine::Label;

// The colour is wrapped into the string itself, so a gain can stand inside a longer label without
// colouring the rest of it.
std::string AsGain(const std::string& text) {
  return Razezuruds::WithRazezurudColor(text, CVColors::PositiveNumberColor);
}

// The coin part is added only from 1 coin up, so an order without a coin price reads as plain
// dollars. With colored set, only the dollars are marked as a gain; the coins stay as they are.
std::string GetCompositePrice(std::int64_t dollarsPrice, int cvcPrice, bool colored = false) {
  const std::string dollars = colored ? AsGain(Wording::Dollars(dollarsPrice)) : Wording::Dollars(dollarsPrice);
  return cvcPrice >= 1 ? dollars + " + " + Wording::Coins(cvcPrice) : dollars;
}

std::string FormatDiscountValue(double value) { return WriteNumber(value, {0, 2}, Culture::OfPlayer().numbers) + "%"; }
std::string WithDiscount(std::string_view key, double value) {
  return ReplaceAll(Translation(key), "#DISCOUNT", FormatDiscountValue(value));
}

// The discount is in percent, the same figure that WithDiscount writes into the labels. The price
// is wrapped as Dollars for the shared reduction and comes back as a plain number.
std::int64_t Reduced(std::int64_t price, double discount) {
  return AircraftConfigurationUtils::ApplyReductionOnPrice(Models::Dollars(price), discount).Value();
}

// ---------------------------------------------------------------- Buying with the alliance

class AircraftPurchaseWithAllianceAssistanceButton : public RazezurudButton, public ICountdownDisplayer {
 public:
  // The callback is kept until ClickAction lets it through; a locked button answers a click with
  // an explanation instead.
  void Init(const std::optional<DateTime>& lockedUntil, Action onBuyButton) {
    _onBuyButton = std::move(onBuyButton);
    // Puts the label back, since the ticks of an earlier countdown may have replaced it with the
    // time left.
    _buttonText->SetText(Translation(LabelKey));
    if (!_isInAlliance) return;
    // The lock is measured against the server's time. No date, or one that is not later than now,
    // means no cooldown.
    _isInCooldown = lockedUntil && *lockedUntil > Single<ServerTime>().Time();
    if (!_isInCooldown) return;
    _styleApplier->SetStyle(_lockedStyle);
    // The button is its own countdown displayer: the time left comes in through OnCountdownTick,
    // and OnCountdownExpires lifts the lock.
    CountdownUtils::StartCountdown(*this, *lockedUntil);
  }

  FIELDS(AircraftPurchaseWithAllianceAssistanceButton, RazezurudButton, _buttonText, _styleApplier, _lockedStyle,
         _defaultStyle)

 private:
  static constexpr const char* LabelKey = "PurchaseSummary/BuyWithAlliance/Label";

  void OnCreated() override {
    RazezurudButton::OnCreated();
    // The subscription is tied to Lifetime() because the lambda holds a bare this.
    Doors::InAlliance() | Subscribe(Lifetime(), [this](bool isInAlliance) {
      _isInAlliance = isInAlliance;
      UpdateButtonState(isInAlliance && !_isInCooldown);
    });
  }

  // The label is put back only for an active button. A locked one keeps its text, so a change of
  // alliance does not write over the time left.
  void UpdateButtonState(bool active) {
    _styleApplier->SetStyle(active ? _defaultStyle : _lockedStyle);
    if (active) _buttonText->SetText(Translation(LabelKey));
  }

  void ClickAction() override {
    // A locked button still takes clicks, so that the player learns why it is locked. Having no
    // alliance is the first reason given; the cooldown is named only to a member.
    if (_isInAlliance && !_isInCooldown) return _onBuyButton();
    HomePopupManager::Tell(LabelKey,
                           Translation(_isInAlliance ? "PurchaseSummary/PurchaseByAlliance/Popup/Content/Cooldown"
                                                     : "PurchaseSummary/PurchaseByAlliance/Popup/Content/NoAlliance"));
  }

  void OnCountdownTick(TimeSpan timeLeft) override { _buttonText->SetText(Wording::TimeLeft(timeLeft)); }
  void OnCountdownExpires() override {
    // ClickAction looks at this flag and not at the style. If it stayed set, the button would look
    // active but still answer with the cooldown text.
    _isInCooldown = false;
    UpdateButtonState(true);
  }

  Ref<Label> _buttonText;
  Ref<UISpriteStyleApplier> _styleApplier;
  Ref<UISpriteStyleData> _lockedStyle;
  Ref<UISpriteStyleData> _defaultStyle;
  bool _isInAlliance = false;
  bool _isInCooldown = false;
  Action _onBuyButton;
};
COMPONENT(AircraftPurchaseWithAllianceAssistanceButton)

// ---------------------------------------------------------------- The three panels

struct OrderAmounts {
  int quantity = 0;
  std::int64_t subtotal = 0;  // after the promotion
  std::int64_t rawSubtotal = 0;
  int promoPercentage = 0;
  std::int64_t promoDiscount = 0;
  // Neither coin price is multiplied by the quantity. The aircraft's is 0 for a player who has the
  // licence, the livery's is 0 when the order does not unlock it.
  int aircraftCvcPrice = 0;
  int liveryPrice = 0;

  int TotalCvcPrice() const { return aircraftCvcPrice + liveryPrice; }
};

class AircraftSummaryGeneralDiscountPanel : public Component {
 public:
  void Init(const OrderAmounts& order) {
    _subtotal->SetText(GetCompositePrice(order.subtotal, order.TotalCvcPrice()));
    _aircraftCount->SetText(
        Format("{0} {1}", Translation("Popup/PopupAircraftPurchaseConfiguration/BuyNumber"), order.quantity));
    // The livery's coins are left out here because they have a line of their own; the subtotal
    // above includes them.
    _rawSubtotal->SetText(GetCompositePrice(order.rawSubtotal, order.aircraftCvcPrice));
    _eventDiscount->SetText(ReplaceAll(Translation("PurchaseSummary/PriceGeneralDiscount/Label"), "#PRICE",
                                       FormatDiscountValue(order.promoPercentage)));
    _eventDiscountPrice->SetText("-" + Wording::Dollars(order.promoDiscount));
    // An order that unlocks no livery has a livery price of 0, so this line reads as free.
    _liveryPrice->SetText(order.liveryPrice < 1 ? Translation("BaseTranslation/Free")
                                                : "+" + Wording::Coins(order.liveryPrice));
  }

  FIELDS(AircraftSummaryGeneralDiscountPanel, Component, _subtotal, _aircraftCount, _rawSubtotal, _eventDiscount,
         _eventDiscountPrice, _liveryPrice)

 private:
  Ref<Label> _subtotal;
  Ref<Label> _aircraftCount;
  Ref<Label> _rawSubtotal;
  Ref<Label> _eventDiscount;
  Ref<Label> _eventDiscountPrice;
  Ref<Label> _liveryPrice;
};
COMPONENT(AircraftSummaryGeneralDiscountPanel)

class AircraftSummaryAllianceDiscountPanel : public Component {
 public:
  // Applies two discounts in turn: the alliance's fixed one to the subtotal, then the greatest
  // support to what is left. With plain percentages of 5 and 10, 1,000,000 becomes 950,000 and
  // then 855,000, not 850,000. The panel would show 50,000 as the fixed discount and up to 95,000
  // as support.
  void Init(const OrderAmounts& order, const APIJSON::AIRCRAFTS::Data& discounts, Action onBuyButton) {
    const double support = discounts.purchaseAssistanceAllianceMax;
    const std::int64_t afterFixedDiscount = Reduced(order.subtotal, discounts.discountAlliance);
    // Kept beyond the display, since OnBuyButton checks the player's dollars against it. It counts
    // the support in full, so it is the lowest price of the range shown.
    _finalDollarsPrice = Reduced(afterFixedDiscount, support);

    _finalPrice->SetText(GetCompositePrice(_finalDollarsPrice, order.TotalCvcPrice(), true));
    _fixedDiscount->SetText(WithDiscount("PurchaseSummary/FixedDiscount/Label", discounts.discountAlliance));
    _fixedDiscountPrice->SetText("-" + Wording::Dollars(order.subtotal - afterFixedDiscount));
    _aidExplanation->SetText(WithDiscount("PurchaseSummary/AidExplanation/Label", support));
    _aidRange->SetText(WithDiscount("PurchaseSummary/AidRange/Label", support));
    _maxSupportPrice->SetText(ReplaceAll(ReplaceAll(Translation("PurchaseSummary/AidRange/Price"), "#FROM_VALUE", "0"),
                                         "#TO_VALUE", "-" + Wording::Dollars(afterFixedDiscount - _finalDollarsPrice)));
    const auto& cooldown = discounts.purchaseAssistanceEndDate;
    // The end date is read only if there is one; otherwise the button gets an empty optional and
    // starts no countdown.
    _buyButton->Init(cooldown ? std::optional(cooldown.GetDateTime()) : std::nullopt, std::move(onBuyButton));
  }
  std::int64_t FinalDollarsPrice() const { return _finalDollarsPrice; }

  FIELDS(AircraftSummaryAllianceDiscountPanel, Component, _finalPrice, _fixedDiscount, _fixedDiscountPrice,
         _aidExplanation, _aidRange, _maxSupportPrice, _buyButton)

 private:
  Ref<Label> _finalPrice;
  Ref<Label> _fixedDiscount;
  Ref<Label> _fixedDiscountPrice;
  Ref<Label> _aidExplanation;
  Ref<Label> _aidRange;
  Ref<Label> _maxSupportPrice;
  Ref<AircraftPurchaseWithAllianceAssistanceButton> _buyButton;
  std::int64_t _finalDollarsPrice = 0;
};
COMPONENT(AircraftSummaryAllianceDiscountPanel)

class AircraftSummaryPersonalDiscountPanel : public Component {
 public:
  void Init(const OrderAmounts& order, double variableDiscountRate) {
    // Rounds to whole dollars, a half going to the even neighbour: a subtotal of 5 at 50 percent
    // gives 2.5 and becomes 2. The discount line is worked out from the rounded price, here 3, so
    // that price and discount add up to the subtotal. This price is only shown; OnBuyButton checks
    // the aircraftDollarPrice parameter.
    const std::int64_t dollars = Engine::ToInt64(
        Engine::RoundHalfToEven((1 - variableDiscountRate / 100) * static_cast<double>(order.subtotal)));
    const std::string rate = FormatDiscountValue(variableDiscountRate);
    _finalPrice->SetText(GetCompositePrice(dollars, order.TotalCvcPrice(), true));
    // A rate of 0 is written without the colour of a gain.
    _variableDiscount->SetText(ReplaceAll(Translation("PurchaseSummary/VariableDiscount/Label"), "#DISCOUNT",
                                          variableDiscountRate > 0 ? AsGain(rate) : rate));
    _variableDiscountPrice->SetText("-" + Wording::Dollars(order.subtotal - dollars));
  }

  FIELDS(AircraftSummaryPersonalDiscountPanel, Component, _finalPrice, _variableDiscount, _variableDiscountPrice)

 private:
  Ref<Label> _finalPrice;
  Ref<Label> _variableDiscount;
  Ref<Label> _variableDiscountPrice;
};
COMPONENT(AircraftSummaryPersonalDiscountPanel)

// ---------------------------------------------------------------- The popup

class AircraftPurchaseConfirmation : public CVPopupStandard {
  Ref<Label> aircraftNameLabel;
  Ref<Engine::RawImage> aircraftTexture;
  Ref<AircraftSummaryGeneralDiscountPanel> _generalDiscountPanel;
  Ref<AircraftSummaryAllianceDiscountPanel> _allianceDiscountPanel;
  Ref<AircraftSummaryPersonalDiscountPanel> _personalDiscountPanel;

  FIELDS(AircraftPurchaseConfirmation, CVPopupStandard, aircraftNameLabel, aircraftTexture, _generalDiscountPanel,
         _allianceDiscountPanel, _personalDiscountPanel)

  Parameters _order;
  // Worked out once in InitWithParams, then shared by the panels, the check of funds and the
  // purchase call.
  OrderAmounts _amounts;
  // Decides three things: whether the livery's coins are charged, which skin is ordered and
  // whether the livery is tracked after the purchase.
  bool _unlockLivery = false;

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    // The parameters are kept whole because the check of funds and the purchase read more of them
    // later. SetTitle takes modelName from here too, so this must come before it.
    _order = hash;
    _unlockLivery = hash.Get<bool>("unlockLivery");
    const auto& price = hash.Get<APIJSON::AIRCRAFTS::Price>("aircraftPrice");
    const int quantity = hash.Get<int>("quantity");
    // The raw price is multiplied before it is made whole, so fractions count for each aircraft.
    // With a raw price of 1,000.5, a final one of 900 and a quantity of 2, the raw subtotal is
    // 2,001, the subtotal 1,800 and the promotion's discount 201.
    _amounts = {.quantity = quantity,
                .subtotal = price.final * quantity,
                .rawSubtotal = Engine::ToInt64(price.raw * quantity),
                .promoPercentage = hash.Get<int>("promoPercentage"),
                .promoDiscount = Engine::ToInt64(price.raw * quantity - static_cast<double>(price.final * quantity)),
                .aircraftCvcPrice = hash.Get<bool>("hasLicense") ? 0 : hash.Get<int>("aircraftCVCPrice"),
                .liveryPrice = _unlockLivery ? hash.Get<int>("liveryPrice") : 0};

    _generalDiscountPanel->Init(_amounts);
    const bool hasAlliances = Single<LoadingContainer>().IsAllianceEnabled();
    _allianceDiscountPanel->Object()->SetActive(hasAlliances);
    // Without alliances the panel is hidden and not set up, and discountData is not read at all.
    // OnBuyButton(true) is reached only through the callback given here.
    if (hasAlliances) {
      _allianceDiscountPanel->Init(_amounts, hash.Get<APIJSON::AIRCRAFTS::Data>("discountData"),
                                   [this] { OnBuyButton(true); });
    }
    _personalDiscountPanel->Init(_amounts, hash.Get<double>("variableDiscountRate"));
    SetTitle(hash.Get<std::string>("aircraftName"), hash.Get<std::string>("skinName"));
    ImageStorageExtensions::DisplayImageFromUrl(hash.Get<std::string>("skinPath"), *aircraftTexture);
  }

  // Builds the title from model, own name and skin. A skin name may repeat the model, so that part
  // is cut out: "M1", "Bluebird" and "M1 - Red" give "M1 - Bluebird - Red". An aircraft that still
  // has the default name gives "M1 - Red".
  void SetTitle(const std::string& aircraftName, const std::string& skinName) {
    const std::string model = _order.Get<std::string>("modelName") + " - ";
    const bool isNamed = aircraftName != AircraftConfigurationAircraftDetailsDisplay::DefaultName;
    aircraftNameLabel->SetText(model + (isNamed ? aircraftName + " - " : "") + ReplaceAll(skinName, model, ""));
  }

  void OnPersonalBuyButton() { OnBuyButton(false); }

  // Checks the player's means before anything is sent. Both ways of buying need the same coins and
  // differ only in the dollars.
  void OnBuyButton(bool purchaseAssistance) {
    const auto lacks = [](CurrencyType currency, std::int64_t amount) {
      return MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(currency, amount);
    };
    const std::int64_t dollars = purchaseAssistance ? _allianceDiscountPanel->FinalDollarsPrice()
                                                    : _order.Get<std::int64_t>("aircraftDollarPrice");
    // Coins are checked first, and a shortage there skips the check of dollars, so the player
    // meets one overlay at a time. Either shortage ends the attempt before the request.
    if (lacks(CurrencyType::ZURedod, _amounts.TotalCvcPrice()) || lacks(CurrencyType::Dollars, dollars)) return;
    PurchaseAircraft(purchaseAssistance);
  }

  void PurchaseAircraft(bool purchaseAssistance) {
    // Without an unlocked livery the order goes out with defaultSkinID, even if the popup was
    // opened with another skinID.
    Api::AircraftCalls::Buy(_order.Get<int>("aircraftID"), _amounts.quantity, _order.Get<std::string>("aircraftName"),
                            _order.Get<std::vector<int>>("seats"), _order.Get<int>("hubID"), purchaseAssistance,
                            _order.Get<int>(_unlockLivery ? "skinID" : "defaultSkinID")) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const APIJSON::AIRCRAFTS::BoughtAircraft& reply) {
          OnBuyAircraftRequestFinished(reply);
        });
  }

  void OnBuyAircraftRequestFinished(const APIJSON::AIRCRAFTS::BoughtAircraft& reply) {
    // The purchase has changed what the player owns, so the resources are brought up to date
    // before the deliveries are shown.
    Single<ResourcesContainer>().ActualizeResources();
    if (_unlockLivery) {
      TrackingTools::TrackEvent("boughtLiveryInAircraftPurchase", FirebaseConstants::Parameters::Cvc,
                                _amounts.liveryPrice);
    }
    // The events of the reply go both to the lasting delivery list and to the overlay.
    Single<DataContainer>().AddEventsToDeliveryList(reply.events);
    // The overlay names the model from the reply, not the name that the player gave the aircraft.
    WaitingList::OpenDeliveryOverlayWithEvents(
        reply.events, reply.GetIrlDateTime(),
        ReplaceAll(Translation("MenuRoot/HomePage/DeliveryOverlay/AircraftPurchase"), "#NAME", reply.modelName));
    CVPopupManager::CloseAllPopup();
  }

  OPERATIONS(AircraftPurchaseConfirmation, OnPersonalBuyButton)
};
COMPONENT(AircraftPurchaseConfirmation)

}  // namespace
