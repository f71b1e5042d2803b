#pragma once

#include <vector>

#include "game/progression/cards/CardImages.h"
#include "game/ui/popups/CVPopupWithCat.h"

class CardPackDetails;
class CardWalletActiveBonus;
class ShopPurchasableCardPack;

enum class BonusEffectOrigin { WorkshopOrigin, CardsWalletOrigin };

// The page on which card packs are opened. All pages share the server's last answer, so that coming back costs no
// request.
class CardWalletPopupCat : public CVPopupCat {
 public:
  static constexpr const char* CardHolderOpenEventName = "cardHolder_menu_open";
  static constexpr std::size_t MaxActiveBonuses = 8;

  // What runs for the player, as of that answer; empty without one.
  static std::vector<APIJSON::OLD_SHOP::CurrentBonus> GetBonusEffects(BonusEffectOrigin origin);

  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) override;
  void Init();
  void OpenBonusEffectsPopup();
  void OpenAllCardsCollection();
  void ReloadCardsWalletAfterSuccessfulBuy();
  void ResetCache();

  FIELDS_DECLARED(CardWalletPopupCat)
  OPERATIONS(CardWalletPopupCat, OpenBonusEffectsPopup, OpenAllCardsCollection)

 protected:
  void OnDestroyed() override;
  void Clean() override;

 private:
  void HandleReply(const APIJSON::OLD_SHOP::CARDHOLDER::CardHolderList& reply);
  void FillTiles();
  void ShowActiveBonuses();

  Ref<CardPackImageDataHolder> _packImageDataHolder;
  std::vector<Ref<ShopPurchasableCardPack>> shopCategoryPurchasableItems;
  Ref<Engine::Object> container;
  Ref<CardWalletActiveBonus> _activeBonusPrefab;
  Ref<Engine::Object> _noBonusHint;
  Ref<CardPackDetails> _cardPackDetails;
};
