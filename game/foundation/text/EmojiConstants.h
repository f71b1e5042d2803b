/*
 * Holds the sprite tags for rich texts and the helpers that put them beside a text, colour them or
 * choose one for a seat class. The tags are plain string views, so they can be joined to a text as
 * they are. FormatOldEmojisToNews takes several kinds of text, and the overloads for plain ones
 * all end in the one for string views.
 */
#pragma once

#include <string>
#include <string_view>

#include "game/foundation/Engine.h"
#include "game/foundation/text/LocalizedString.h"

// GetPAXEmoji names all but Economic and lets the rest fall to the economy picture. A class added
// here shows as economy until it gets its own case there.
enum class Seats { Economic, Business, First, Cargo };

// Pictures inside the rich texts.
namespace EmojiConstants {

// Each constant is one whole tag that ends with its bracket, which WithEmojiColor relies on. None
// brings a blank of its own, WithEmoji puts it in.
inline constexpr std::string_view AllianceDollars = R"(<sprite name="Emoji_DollarsAlliance">)";
inline constexpr std::string_view Dollars = R"(<sprite name="Emoji_Dollars">)";
inline constexpr std::string_view ZURedod = R"(<sprite name="Emoji_ZURedod">)";
inline constexpr std::string_view TravelCards = R"(<sprite name="Emoji_TravelCards">)";
inline constexpr std::string_view ResearchDollars = R"(<sprite name="Emoji_ResearchDollars">)";
inline constexpr std::string_view Miles = R"(<sprite name="Emoji_Miles">)";
inline constexpr std::string_view PositionPing = R"(<sprite name="Emoji_PositionPing">)";
inline constexpr std::string_view ControlTower = R"(<sprite name="Emoji_ControlTower">)";
inline constexpr std::string_view People = R"(<sprite name="Emoji_People">)";
inline constexpr std::string_view AircraftWear = R"(<sprite name="Emoji_AircraftWear">)";
inline constexpr std::string_view ArrowUp = R"(<sprite name="Emoji_ArrowUp">)";
inline constexpr std::string_view ArrowDown = R"(<sprite name="Emoji_ArrowDown">)";
inline constexpr std::string_view ArrowUpRight = R"(<sprite name="Emoji_ArrowUp_Right">)";
inline constexpr std::string_view ArrowDownRight = R"(<sprite name="Emoji_ArrowDown_Right">)";
inline constexpr std::string_view FreeTicket = R"(<sprite name="Emoji_FreeTicket">)";
inline constexpr std::string_view Eco = R"(<sprite name="Emoji_PAXEconomy">)";
inline constexpr std::string_view Business = R"(<sprite name="Emoji_PAXBusiness">)";
inline constexpr std::string_view First = R"(<sprite name="Emoji_PAXFirst">)";
inline constexpr std::string_view Cargo = R"(<sprite name="Emoji_Cargo">)";

std::string WithEmoji(std::string_view value, std::string_view emoji);
std::string WithEmojiColor(std::string_view emoji, const Color& color);
std::string_view GetPAXEmoji(Seats seat);

// Turns the tags of the widget screens (":dollars:") into pictures.
std::string FormatOldEmojisToNews(std::string_view text);
// Keeps the key of the text, so the result still follows the player's language.
Vudide::LocalizedString FormatOldEmojisToNews(const Vudide::LocalizedString& text);
// A literal would convert equally well to a string view and to a std::string. This exact match
// settles the choice. The pointer must not be null.
inline std::string FormatOldEmojisToNews(const char* text) { return FormatOldEmojisToNews(std::string_view(text)); }
// The cast picks the overload for string views, without it this would call itself.
inline std::string FormatOldEmojisToNews(const std::string& text) {
  return FormatOldEmojisToNews(std::string_view(text));
}

}  // namespace EmojiConstants
