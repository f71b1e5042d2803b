/*
 * Declares the popup that lists the cards by rarity, with a button selector for each one. The
 * cards don't come through Init but through the static SetCardsLists, called beforehand by whoever
 * has the server's answer.
 */
#pragma once

#include <vector>

#include "game/progression/cards/CardImages.h"
#include "game/ui/controls/ScrollingButtonSelectors.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/popups/CVPopupStandard.h"

class CardInCollection;

// Every card of the game, the rarest first.
class ShopCardsCollectionPopup : public CVPopupStandard {
 public:
  using CardHolderBonus = APIJSON::OLD_SHOP::CARDHOLDER::CardHolderBonus;

  // The cards are those of the first call, until the game ends.
  static void SetCardsLists(const std::vector<CardHolderBonus>& allCardsList, CardPackImageDataHolder& packImageData);

  void Init() override;

  FIELDS_DECLARED(ShopCardsCollectionPopup)

 private:
  // A routine that waits between frames, so the popup is already open, under its loader, while
  // columns are still being added.
  Routine BuildCards();
  // The second argument is the index in cards of the upper card; the lower one is the next, if
  // there is one.
  Engine::Object* AddColumn(const std::vector<CardHolderBonus>& cards, std::size_t first);

  Ref<CardInCollection> _cardInCollectionPrefab;
  Ref<Engine::Object> _separator;
  Ref<Engine::Object> _gridContainer;
  Ref<ScrollingButtonSelectors> _scrollingButtonSelectors;
  Ref<ButtonSelector> _goldCardsButtonSelector;
  Ref<ButtonSelector> _silverCardsButtonSelector;
  Ref<ButtonSelector> _bronzeCardsButtonSelector;
  Ref<ButtonSelector> _greenCardsButtonSelector;

  // Set by the first Init and not reset, so the columns last as long as the popup object.
  bool _isBuilt = false;
  LoaderScreen _loaderScreen;
};
