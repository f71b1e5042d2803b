/*
 * Joins pictures to texts and turns the old colon tags into pictures. Both kinds of text share one
 * table of replacements: a plain one is wrapped in a LocalizedString, given the table and read at
 * once.
 */
#include "game/foundation/text/EmojiConstants.h"

#include <vector>

namespace EmojiConstants {
namespace {

// Both spellings of the dollar tag lead to one picture. The closing colon keeps ":dollar:" from
// matching inside ":dollars:".
const std::vector<Vudide::LocalizedString::Parameter> OldEmojis = {
    {":dollars:", std::string(Dollars)},
    {":dollar:", std::string(Dollars)},
    {":rdollars:", std::string(ResearchDollars)},
    {":tc:", std::string(TravelCards)},
    {":cvc:", std::string(ZURedod)},
};

}  // namespace

std::string WithEmoji(std::string_view value, std::string_view emoji) {
  return std::string(value).append(" ").append(emoji);
}

std::string WithEmojiColor(std::string_view emoji, const Color& color) {
  // Cuts off the closing bracket, adds the colour and closes the tag again, so the emoji must end
  // with that bracket and nothing after it.
  return std::string(emoji.substr(0, emoji.size() - 1)) + ", color=#" + color.ToHexWithAlpha() + ">";
}

std::string_view GetPAXEmoji(Seats seat) {
  switch (seat) {
    case Seats::Business: return Business;
    case Seats::First: return First;
    case Seats::Cargo: return Cargo;
    default: return Eco;
  }
}

std::string FormatOldEmojisToNews(std::string_view text) {
  return FormatOldEmojisToNews(Vudide::LocalizedString::FromText(std::string(text))).ToString();
}

// Only adds the table behind the parameters already there. The work is done in ToString, so tags
// inside earlier values are turned too.
Vudide::LocalizedString FormatOldEmojisToNews(const Vudide::LocalizedString& text) { return text.Replace(OldEmojis); }

}  // namespace EmojiConstants
