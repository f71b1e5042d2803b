#pragma once

#include <string_view>

#include "localserver/world/sideviews/Canvas.h"

// What the shop sells, on transparent ground. Everything stands on one light: from above, a little from the left.
namespace Local::ShopPictures {

// A heap of "coins", "cards", "dollars", "research" or "tickets", made of the symbol that this currency has everywhere;
// 1 is a handful, 4 a fortune. Anything else throws std::invalid_argument.
Canvas DrawPile(std::string_view currency, int size);
Canvas DrawMedallion(std::string_view icon, int hue);  // a bonus
Canvas DrawGift(int hue);
Canvas DrawBackground(int hue);                       // of a card: soft, and dark enough for white letters
Canvas DrawSticker(std::string_view shape, int hue);  // "disc" or "ribbon"

}  // namespace Local::ShopPictures
