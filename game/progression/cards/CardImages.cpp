/*
 * Keeps the picture paths of the card rarities, shows pictures by path and rewrites the currency
 * tags in the server's effect texts.
 */
#include "game/progression/cards/CardImages.h"

#include "game/foundation/images/ImageStorageExtensions.h"

COMPONENT(CardPackImageDataHolder)

void CardPackImageDataHolder::SetData(const std::vector<APIJSON::OLD_SHOP::CARDHOLDER::ImageByRarity>& images) {
  // Rarities missing from the new list keep their former paths.
  for (const auto& image : images) {
    const auto rarity = static_cast<CardRarity>(image.rarity);
    _frontCards[rarity] = image.imageFront;
    _backCards[rarity] = image.imageBack;
  }
}

std::string CardPackImageDataHolder::Find(const Paths& paths, CardRarity rarity) {
  const auto found = paths.find(rarity);
  return found == paths.end() ? "" : found->second;
}

void CardImages::Show(const std::string& path, const Engine::RawImage& picture) {
  if (!path.empty()) ImageStorageExtensions::DisplayImageFromUrl(path, picture);
}

std::string CardImages::FormatEffect(std::string label) {
  // The closing colon is part of each search, so tags already in the plural stay as they are.
  return ReplaceAll(ReplaceAll(label, ":dollar:", ":dollars:"), ":rdollar:", ":rdollars:");
}
