/*
 * Declares the tile that shows a pack in the wallet and leads to its details. It can be filled
 * again and again with new data, while the one-time set-up runs until FullInitializationRequired
 * asks for it anew. The views below it read the pack from the holder, not from the tile.
 */
#pragma once

#include <string>

#include "game/foundation/reactive/ModelHolder.h"
#include "game/shop/home/ShopPurchasable.h"
#include "game/ui/controls/Animations.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/world/records/CardHolders.h"

class CardPackDetails;
class CardWalletPopupCat;

// One pack of the wallet. The views below it follow the pack in its model holder.
class ShopPurchasableCardPack : public ShopPurchasable {
 public:
  using CardHolder = APIJSON::OLD_SHOP::CARDHOLDER::CardHolder;

  void SetParametersAndInitialize(const Ptr<CardHolder>& cardPack, int giftProgressValue, CardWalletPopupCat& page,
                                  CardPackDetails& cardPackDetails);
  // Changes nothing by itself; the next SetParametersAndInitialize then runs Initialize again.
  void FullInitializationRequired() { _initialized = false; }

  void Initialize() override;
  void BuyPurchasable() override;
  void ShowCardPackDetails();

  FIELDS(ShopPurchasableCardPack, ShopPurchasable, _cardWalletTexture, _freeNotification, _freeNotificationScale,
         _christmasSkinObject, _purchaseButtonToggler)

 protected:
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void RefreshState(const DateTime& now);
  void ShowPrice();
  void ShowPicture();

  Ref<Engine::RawImage> _cardWalletTexture;
  Ref<Engine::Object> _freeNotification;
  Ref<WidgetAnimationScale> _freeNotificationScale;
  Ref<Engine::Object> _christmasSkinObject;
  Ref<UIElementToggler> _purchaseButtonToggler;

  Ref<ModelHolder> _dataHolder;
  Ref<CardWalletPopupCat> _cardWalletPopup;
  Ref<CardPackDetails> _cardPackDetails;
  // Shared with the model holder and the details popup, not a copy.
  Ptr<CardHolder> _myCardPack;
  int _playerGiftProgressValue = 0;
  bool _initialized = false;
  // True while a picture is owed because the tile was filled when hidden.
  bool _shouldRefreshTexture = false;
};
