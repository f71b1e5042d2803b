/*
 * Puts the purchase on the buy button of a tile and switches the tile between two looks, which
 * name a button, a price and a countdown. ShopPurchasablePromotion hands a look to ShopPurchasable
 * through Take, and Initialize then works on the button that was handed over last, so Take has to
 * come first. The look follows the visibility of the promotion's layout, and returns to the usual
 * one when the end date comes.
 */
#include "game/shop/home/ShopPurchasable.h"

#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/Layouts.h"
#include "game/world/records/CardHolders.h"

void ButtonPricesAndCountdown::SetCountdownPos() const {
  if (!countdownTransform) return;
  // The looks differ in height alone; x stays as the layout has it.
  countdownTransform->SetPosition({countdownTransform->Position().x, static_cast<float>(countdownPosY)});
}

void ShopPurchasable::Initialize() {
  const Action purchase(this, &ShopPurchasable::BuyPurchasable);
  Signal<>& clicked = _buyButton->Clicked();
  if (Doors::GuidedTourInProgress()) {
    // Takes off the purchase alone, so that what the tour has added stays. Without this, a second
    // Initialize on the same button would make one tap buy twice.
    clicked.Remove(purchase);
  } else {
    clicked.Clear();
  }
  clicked.Add(Lifetime(), purchase);
}

void ShopPurchasable::SetButtonPriceAndCountdown(const ButtonPricesAndCountdown& look) {
  _buyButton = look.button;
  _countdownLabel = look.countdown;
  _buyPrice = look.price;
}

namespace {

// What can be cheaper for a while: a bonus of the workshop or a pack of cards.
struct Promotable {
  int RawAmount = 0;
  bool IsAvailable = false;
  std::optional<DateTime> PromoEndDate;

  // The two records used in Of have these three fields under the same names, so one constructor
  // serves both.
  template <class Record>
  explicit Promotable(const Record& record) : RawAmount(record.rawAmount), IsAvailable(record.isAvailable) {
    // The end date may be missing in the record; PromoEndDate then stays empty and no timer is
    // started.
    if (record.promoEndDate) PromoEndDate = record.promoEndDate.GetDateTime();
  }
  // Gives nullopt for other kinds of model, and OnDataChanged then leaves the tile as it is.
  static std::optional<Promotable> Of(const AnyModel& model) {
    if (const auto bonus = model.As<APIJSON::OLD_SHOP::WORKSHOP::WorkshopBonus>()) return Promotable(*bonus);
    if (const auto pack = model.As<APIJSON::OLD_SHOP::CARDHOLDER::CardHolder>()) return Promotable(*pack);
    return std::nullopt;
  }
};

// Switches a tile between its usual look and that of its promotion.
class ShopPurchasablePromotion : public Component {
  ButtonPricesAndCountdown _default;
  ButtonPricesAndCountdown _promotion;
  Ref<Engine::Label> _rawPrice;  // before the promotion
  Ref<LoneLayout> _promotionLayout;
  Ref<UIElementToggler> _promoButtonToggler;  // or none
  FIELDS(ShopPurchasablePromotion, Component, _default, _promotion, _rawPrice, _promotionLayout, _promoButtonToggler)

  void OnCreated() override {
    _shopPurchasable = &Object()->RequireUpward<ShopPurchasable>();
    GetModelObservable(this) | Subscribe(Lifetime(), [this](const AnyModel& model) { OnDataChanged(model); });
    _promotionLayout->IsVisible() | Subscribe(Lifetime(), [this](bool visible) { OnVisibilityChanged(visible); });
  }

  void OnDataChanged(const AnyModel& model) {
    const std::optional<Promotable> promotable = Promotable::Of(model);
    if (!promotable) return;
    if (_promoButtonToggler) _promoButtonToggler->Enable(promotable->IsAvailable);
    _rawPrice->SetText(Wording::Amount(promotable->RawAmount, ":tc:"));
    // Without an end date, or with one that is past by the server's clock, there is no moment to
    // wait for.
    if (!promotable->PromoEndDate || *promotable->PromoEndDate < Single<ServerTime>().Time()) return;
    _disposable.Set(DueTimeObservable(promotable->PromoEndDate, true) | Subscribe([this] {
                      Take(_default);
                      _shopPurchasable->Initialize();
                    }));
  }

  void OnVisibilityChanged(bool visible) {
    Take(visible ? _promotion : _default);
    if (visible) _shopPurchasable->Initialize();
  }

  void Take(const ButtonPricesAndCountdown& look) {
    _shopPurchasable->SetButtonPriceAndCountdown(look);
    look.SetCountdownPos();
  }

  Ref<ShopPurchasable> _shopPurchasable;
  LifetimeSlot _disposable;
};
COMPONENT(ShopPurchasablePromotion)

}  // namespace
