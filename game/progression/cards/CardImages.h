#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/world/records/CardHolders.h"

using APIJSON::OLD_SHOP::CARDHOLDER::CardRarity;

// How the fronts and backs of each rarity look, as the server last said. It stands above all that shows cards.
class CardPackImageDataHolder : public Component {
 public:
  void SetData(const std::vector<APIJSON::OLD_SHOP::CARDHOLDER::ImageByRarity>& images);
  // Empty for a rarity of which the server has told none.
  std::string GetFrontImagePath(CardRarity rarity) const { return Find(_frontCards, rarity); }
  std::string GetBackImagePath(CardRarity rarity) const { return Find(_backCards, rarity); }

  FIELDS(CardPackImageDataHolder, Component)

 private:
  using Paths = std::map<CardRarity, std::string>;
  static std::string Find(const Paths& paths, CardRarity rarity);

  Paths _frontCards;
  Paths _backCards;
};

namespace CardImages {

// Without a path the picture keeps its own look.
void Show(const std::string& path, const Engine::RawImage& picture);
// The server's words for what a card gives, with the tags that our texts know.
std::string FormatEffect(std::string label);

// An aircraft has a picture of its own.
template <class Card>
const std::string& PictureOf(const Card& card) {
  return card.aircraftPath.empty() ? card.imagePath : card.aircraftPath;
}

}  // namespace CardImages
