/*
 * Swaps apostrophes for the server's notation and back, searches the texts of a dictionary and
 * makes a file name out of a picture's address.
 */
#include "game/foundation/utils/Helpers.h"

#include "engine/base/Url.h"
#include "game/foundation/Doors.h"
#include "game/foundation/text/FeatureExceptions.h"

namespace CVTools {

std::string EscapeCharacters(std::string_view origin) { return ReplaceAll(origin, "'", "&#39"); }

// The form with the semicolon has to go first; the other way round "&#39;s" would end as "';s".
std::string UnEscapeCharacters(std::string_view origin) {
  // Servers write it with and without its semicolon.
  std::string text = ReplaceAll(ReplaceAll(origin, "&#39;", "'"), "&#39", "'");
  return ReplaceAll(ReplaceAll(text, "&#345;", "r"), "&#039;", "'");
}

std::vector<int> FindValuesInDictionary(std::string_view searchvalue, const OrderedMap<int, std::string>& elements) {
  const std::string wanted = Engine::Folded(searchvalue);
  std::vector<int> found;
  for (const auto& [key, text] : elements) {
    // A text matches as it was typed or with both sides folded. The keys come out in the
    // dictionary's order.
    if (Contains(text, searchvalue) || Contains(Engine::Folded(text), wanted)) found.push_back(key);
  }
  return found;
}

std::string GetImageNameFromURL(std::string_view url) {
  // Unescaping comes before the split, so that an escaped slash parts the pieces too.
  const std::vector<std::string> pieces = Engine::Split(Engine::UnescapeUrlPart(url), "/");
  if (pieces.size() < 2) {
    const std::string_view why =
        url.empty() ? "Image path was probably null \n" : "Image path was probably not the right format    url:";
    Doors::ReportException(ImageCustomException(std::string(why).append(url)));
    return "";
  }
  const std::string name = pieces[pieces.size() - 2] + "-" + pieces.back();
  const bool hasKind = Contains(name, "png") || Contains(name, "jpg");
  // A name without a known kind gets one: "img/hub/12" becomes "hub-12.png".
  return hasKind ? name : name + ".png";
}

}  // namespace CVTools
