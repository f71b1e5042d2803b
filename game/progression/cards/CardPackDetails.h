/*
 * Declares the popup in which a pack of the wallet is looked at and bought, and the small view
 * that it repeats for the rarities inside. A tile hands over the pack, its picture, the price text
 * and the gift progress in one call, with an action for after the purchase. The pack bought there
 * goes on to the opening popup, which this one holds by reference.
 */
#pragma once

#include <string>
#include <vector>

#include "game/api/AircraftModelsContainer.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/progression/cards/CardImages.h"
#include "game/services/AdjustUtils.h"
#include "game/ui/micro/MicroPopup.h"

// Named ahead because the popup holds them by Ref; a source that calls their methods needs the
// full types.
class CardDetailsCardNumberByRarityView;
class CardPackOpening;

// What a pack holds at least, what it adds to the gift, and its purchase.
class CardPackDetails : public MicroPopup {
 public:
  using CardHolder = APIJSON::OLD_SHOP::CARDHOLDER::CardHolder;
  using CardHolderBuy = APIJSON::OLD_SHOP::CARDHOLDER::CardHolderBuy;

  static constexpr const char* FreeCardPopupOpenEventName = "cardHolder_free_popUp";
  static constexpr const char* CardHolderBoughtEventName = "cardHolder_bought";
  // As a float it keeps the division by it from being one of whole numbers: 250 points of 1000
  // make 0.25, where two ints would make 0.
  static constexpr float MaxPointsUntilGift = 1000;  // the gauge is full

  // `afterBuyDelegate` is taken at the first call only.
  void InitializeCardPackDetailsAndShow(const Ptr<CardHolder>& cardPack, const Ptr<Engine::Texture>& cardPackTexture,
                                        const std::string& priceText, int giftProgressValue, Action afterBuyDelegate);
  void BuyCardPack(const Ptr<CardHolder>& cardPack);

  FIELDS_DECLARED(CardPackDetails)

 protected:
  void OnCreated() override;

 private:
  void ShowGiftGauge(const CardHolder& cardPack, int giftProgressValue);
  void ShowContent(const CardHolder& cardPack);
  void EnableButtons(bool enabled);
  void StartPurchaseCardPackRequest(const Ptr<CardHolder>& cardPack);
  void OnCardPackPurchaseSuccess(const CardHolder& cardPack, const CardHolderBuy& cardPackBought);
  void LogAnalyticsAdjustPurchaseEvent(bool isFree) const;

  Ref<AircraftModelsContainer> _modelsContainer;
  Ref<Engine::Label> _titleLabel;
  Ref<Engine::Label> _buyButtonLabel;
  Ref<Engine::RawImage> _purchasableElementTexture;
  Ref<Engine::Button> _buyButton;
  Ref<Engine::Button> _cardListButton;
  Ref<Engine::Image> _currentGiftProgressBar;
  Ref<Engine::Image> _afterBuyGiftProgressBar;  // behind the other
  Ref<CardPackOpening> _cardPackOpeningPopup;
  std::vector<Ref<CardDetailsCardNumberByRarityView>> _contentPerRarityViews;
  Ref<Adjust::AdjustToken> _cardWalletBoughtToken;
  Ref<Adjust::AdjustToken> _cardWalletGiftToken;
  Ref<Adjust::AdjustToken> _giftToken;
  Ref<Adjust::AdjustToken> _spentTCToken;

  Ref<ModelHolder> _dataHolder;
  Ref<CardPackImageDataHolder> _imageData;
  Action _afterBuyDelegate;
  // Holding a tween leaves a handle to stop it by, so a new gauge movement need not run against an
  // old one.
  Engine::Tween _currentGiftTween;
  Engine::Tween _afterBuyGiftTween;
};

// How many cards of one rarity there are at least.
class CardDetailsCardNumberByRarityView : public Component {
 public:
  void Init(const APIJSON::OLD_SHOP::CARDHOLDER::CardByRarity& cardByRarity, const CardPackImageDataHolder& imageData);

  FIELDS(CardDetailsCardNumberByRarityView, Component, _label, _backCardTexture)

 private:
  void OnEnabled() override;

  Ref<Engine::Label> _label;
  Ref<Engine::RawImage> _backCardTexture;
  // A string of its own, so it does not depend on the arguments of Init, which are mere
  // references.
  std::string _backCardPath;
};
