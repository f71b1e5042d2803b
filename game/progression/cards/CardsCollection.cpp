/*
 * Shows the cards of the game in columns of two, grouped by rarity. SetCardsLists stores the cards
 * and the image holder in a single shared collection, and has to run before the popup is first
 * opened. Init then starts BuildCards, which adds the columns over several frames and finally
 * tells the selectors where each rarity begins.
 */
#include "game/progression/cards/CardsCollection.h"

#include <array>
#include <map>
#include <optional>

using namespace APIJSON::OLD_SHOP::CARDHOLDER;

class CardInCollectionCardView : public Component {
 public:
  void Init(const CardHolderBonus& card, const std::string& frontCardTexturePath) {
    // Only the first call fills the view; later ones return at once and leave the first card in
    // place.
    if (std::exchange(_cardInitialized, true)) return;
    CardImages::Show(CardImages::PictureOf(card), *_bonusTexture);
    CardImages::Show(frontCardTexturePath, *_cardRarityTexture);
    _label->SetText(CardImages::FormatEffect(card.label));
  }

  FIELDS(CardInCollectionCardView, Component, _bonusTexture, _label, _cardRarityTexture)

 private:
  Ref<Engine::RawImage> _bonusTexture;
  Ref<Engine::Label> _label;
  Ref<Engine::RawImage> _cardRarityTexture;
  bool _cardInitialized = false;
};
COMPONENT(CardInCollectionCardView)

// One above the other.
class CardInCollection : public Component {
 public:
  static constexpr std::size_t Size = 2;

  // Any index other than 0 gives the second card, so callers keep to 0 and 1.
  CardInCollectionCardView& Get(std::size_t index) const { return index == 0 ? *_firstCard : *_secondCard; }
  void Hide(std::size_t index) const { Get(index).Object()->SetActive(false); }

  FIELDS(CardInCollection, Component, _firstCard, _secondCard)

 private:
  Ref<CardInCollectionCardView> _firstCard;
  Ref<CardInCollectionCardView> _secondCard;
};
COMPONENT(CardInCollection)

FIELDS_DEFINED(ShopCardsCollectionPopup, CVPopupStandard, _cardInCollectionPrefab, _separator, _gridContainer,
               _scrollingButtonSelectors, _goldCardsButtonSelector, _silverCardsButtonSelector,
               _bronzeCardsButtonSelector, _greenCardsButtonSelector)
COMPONENT(ShopCardsCollectionPopup)

namespace {

// Must match the order of the selectors in Init, since places are handed over by position: the
// second place belongs to silver in both lists.
constexpr std::array RaritiesInOrder{CardRarity::Gold, CardRarity::Silver, CardRarity::Bronze, CardRarity::Common};
constexpr int ColumnsAFrame = 4;  // more would be felt

struct CardsCollection {
  std::map<CardRarity, std::vector<CardHolderBonus>> allCards;
  Ref<CardPackImageDataHolder> packImageData;
};

}  // namespace

void ShopCardsCollectionPopup::SetCardsLists(const std::vector<CardHolderBonus>& allCardsList,
                                             CardPackImageDataHolder& packImageData) {
  auto& collection = Single<CardsCollection>();
  // Replaced on each call, unlike the cards, because the holder comes from the page that is open
  // now and an earlier page may be gone.
  collection.packImageData = &packImageData;
  if (!collection.allCards.empty()) return;
  for (const CardHolderBonus& card : allCardsList) collection.allCards[card.rarity].push_back(card);
}

void ShopCardsCollectionPopup::Init() {
  CVPopupStandard::Init();
  _scrollingButtonSelectors->InitializeSelectors(
      {_goldCardsButtonSelector, _silverCardsButtonSelector, _bronzeCardsButtonSelector, _greenCardsButtonSelector});
  // The grid is filled on the first Init only, otherwise each opening would add all the columns
  // again.
  if (std::exchange(_isBuilt, true)) return;
  _loaderScreen.Open();
  Start(BuildCards());
}

Routine ShopCardsCollectionPopup::BuildCards() {
  std::vector<Engine::Object*> firstOfRarity;
  // Counts over all rarities, so the pause of a frame comes after columns 4, 8, 12 and so on,
  // wherever a rarity ends.
  int columns = 0;
  for (const CardRarity rarity : RaritiesInOrder) {
    Engine::Object* first = nullptr;
    // The first rarity has no separator before it, so its start is null until a column is added.
    if (!firstOfRarity.empty()) first = _separator->Copy(_gridContainer.Get());
    Engine::Object* const separator = first;
    // The reference stays valid across the waits below: a std::map doesn't move its elements when
    // others are added.
    const std::vector<CardHolderBonus>& cards = Single<CardsCollection>().allCards[rarity];
    for (std::size_t i = 0; i < cards.size(); i += CardInCollection::Size) {
      Engine::Object* column = AddColumn(cards, i);
      // True for the first column only, which then becomes the start of the rarity. A rarity
      // without cards keeps its separator as its start, or null if it comes first.
      if (first == separator) first = column;
      if (++columns % ColumnsAFrame == 0) co_await Frames(1);
    }
    firstOfRarity.push_back(first);
  }
  // Gives the grid a frame to lay out the last columns before their positions are read.
  co_await Frames(1);
  std::vector<float> places;
  for (Engine::Object* object : firstOfRarity) {
    const Engine::Rect* rect = object ? object->Get<Engine::Rect>() : nullptr;
    // The first rarity starts at 0. The others start at the left edge of their object, taking its
    // position as its middle: x 500 and width 120 give 440.
    places.push_back(rect && !places.empty() ? rect->LocalPosition().x - rect->Size().x / 2 : 0);
  }
  _scrollingButtonSelectors->InitializeSeparatorPositions(places);
  _loaderScreen.Close();
}

Engine::Object* ShopCardsCollectionPopup::AddColumn(const std::vector<CardHolderBonus>& cards, std::size_t first) {
  const auto& images = Single<CardsCollection>().packImageData;
  const CardInCollection* column = Engine::Copy(*_cardInCollectionPrefab, _gridContainer.Get());
  for (std::size_t line = 0; line < CardInCollection::Size; ++line) {
    if (first + line >= cards.size()) {
      column->Hide(line);
      continue;
    }
    const CardHolderBonus& card = cards[first + line];
    column->Get(line).Init(card, images ? images->GetFrontImagePath(card.rarity) : "");
  }
  return column->Object();
}
