/*
 * Fixed looks for the shop's cards and category tabs: colours, background sprites and animator
 * trigger names. The colours and names are compile-time constants, while the sprites are
 * functions, because each call asks the SpritesLibrary instance that exists only at run time.
 */
#pragma once

#include "game/foundation/text/Colors.h"
#include "game/ui/controls/SpritesLibrary.h"

// How the cards of the shop look.
namespace Shop::Constants {

namespace Colors {
// Most colours here are packed as one hex number with two digits each for red, green, blue and
// alpha, so a final FF is fully opaque.
inline constexpr Color LayoutBarDefaultColor = Color::FromRgba(0xBE780FFF);
inline constexpr Color BigOfferPriceColor = Color::FromRgba(0xFFD400FF);
inline constexpr Color BaseTimerColor = Color::FromRgba(0x13293DFF);
inline constexpr Color PromoPriceColor = Color::FromRgba(0x66FF00FF);
inline constexpr Color LayoutPromoColor = Color::FromRgba(0x006400FF);
inline constexpr Color SelectedColor = CVColors::GoldColor;
inline constexpr Color BaseColor = Color::FromRgba(0xFFFFFFFF);
inline constexpr Color BaseDarkColor = Color::FromRgba(0x000000FF);
// Channels are given directly as fractions from 0 to 1, so this is white at 60 per cent opacity.
inline constexpr Color OfferImageColorWithLowOpacity{1, 1, 1, 0.6f};
}  // namespace Colors

namespace Sprites {
inline const Ref<Engine::Sprite>& ContentLayout() { return SpritesLibrary::Instance().MetalCommon(); }
inline const Ref<Engine::Sprite>& PromoLayout() { return SpritesLibrary::Instance().MetalGreen(); }
inline const Ref<Engine::Sprite>& DefaultLayout() { return SpritesLibrary::Instance().MetalYellow(); }
}  // namespace Sprites

// Triggers of the animators in the cards and the category tabs.
namespace Animations {
inline constexpr const char* PricePromo = "Promo";
inline constexpr const char* PriceIdle = "Idle";
inline constexpr const char* CategoryPressed = "Pressed";
inline constexpr const char* CategoryIdle = "Normal";
}  // namespace Animations

}  // namespace Shop::Constants
