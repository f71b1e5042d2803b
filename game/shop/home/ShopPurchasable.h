#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// One look of a tile's button and price.
struct ButtonPricesAndCountdown {
  Ref<Engine::Button> button;
  Ref<Engine::Label> countdown;
  Ref<Engine::Label> price;
  Ref<Engine::Rect> countdownTransform;  // or none
  int countdownPosY = 0;

  void SetCountdownPos() const;

  FIELDS(ButtonPricesAndCountdown, void, button, countdown, price, countdownTransform, countdownPosY)
};

// The tile of a thing to buy in the older popups. Its kinds say how it is bought.
class ShopPurchasable : public Component {
 public:
  // The buy button carries the purchase, and what a running guided tour has put there.
  virtual void Initialize();
  virtual void BuyPurchasable() = 0;
  void Refresh() { Initialize(); }
  void EnablePurchasable(bool enabled) { Object()->SetActive(enabled); }
  void SetButtonPriceAndCountdown(const ButtonPricesAndCountdown& look);

  FIELDS(ShopPurchasable, Component, _purchasableTexture, _buyButton, _buyPrice, _title, _countdownLabel)

 protected:
  Ref<Engine::RawImage> _purchasableTexture;
  Ref<Engine::Button> _buyButton;
  Ref<Engine::Label> _buyPrice;
  Ref<Engine::Label> _title;
  Ref<Engine::Label> _countdownLabel;
};
