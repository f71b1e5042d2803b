#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/foundation/Engine.h"

namespace CVColors {

inline constexpr Color PositiveNumberColor = Color::FromRgba(0x66FF00FF);
inline constexpr Color NegativeRedColor = Color::FromRgba(0xFE070FFF);
inline constexpr Color BaseColor = Color::FromRgba(0xFFFFFFFF);
inline constexpr Color BaseDarkColor = Color::FromRgba(0x13293DFF);
inline constexpr Color BaseImportantColor = Color::FromRgba(0xFEC00DFF);
inline constexpr Color BaseGreyedOutColor = Color::FromRgba(0x4B4B4BFF);
inline constexpr Color BaseGreyedTextColor = Color::FromRgba(0x778997FF);
inline constexpr Color GreenGaugeColor = Color::FromRgba(0x82C223FF);
inline constexpr Color YellowGaugeColor = Color::FromRgba(0xFEC00DFF);
inline constexpr Color RedGaugeColor = Color::FromRgba(0xFE070FFF);
inline constexpr Color LineGrey = Color::FromRgba(0xABABABFF);
inline constexpr Color LineCyan = Color::FromRgba(0xAEFCFEFF);
inline constexpr Color PositiveGreenColor = Color::FromRgba(0x83C323FF);
inline constexpr Color AuctionPoolYellowColor = Color::FromRgba(0xFFE60BFF);
inline constexpr Color AuctionPoolSilverColor = Color::FromRgba(0xC6DAF1FF);
inline constexpr Color AuctionPoolBronzeColor = Color::FromRgba(0xF76F33FF);
inline constexpr Color GoldColor = Color::FromRgba(0xFFD400FF);
inline constexpr Color YellowFrameColor = GoldColor;
inline constexpr Color YellowImportantColor = GoldColor;
inline constexpr Color AuctionPoolGoldColor = GoldColor;

}  // namespace CVColors

namespace CVTools {

// With or without "#"; transparent black when it is no colour.
Color HexToColor(std::string_view hexa);
inline std::string RGBToHex(const Color& color) { return color.ToHex(); }
inline char GetHex(int dec) { return std::string_view("0123456789ABCDEF").at(static_cast<std::size_t>(dec)); }

}  // namespace CVTools

// Tags of the rich texts.
namespace DizaduzExtensions {

std::string WithDizaduzColor(std::string_view str, const Color& color);
std::string WithSize(std::string_view str, int size);

}  // namespace DizaduzExtensions

// The four pools of the auction market, by the stars that an aircraft's owner may have.
namespace AuctionPoolHelper {

int GetPoolIndex(int stars);  // in auctionRules.pools of the start-up reply
Color GetPoolColor(int stars);

}  // namespace AuctionPoolHelper
