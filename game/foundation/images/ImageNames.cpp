/*
 * Derives a picture's file name from the last two pieces of its address, so that equal names in
 * different folders stay apart.
 */
#include "game/foundation/images/ImageNames.h"

#include "engine/base/Url.h"
#include "game/foundation/Doors.h"
#include "game/foundation/text/FeatureExceptions.h"

namespace CVTools {

std::string GetImageNameFromURL(std::string_view url) {
  // Unescaped before the split, so an escaped slash, %2F, separates pieces too.
  const std::vector<std::string> pieces = Engine::Split(Engine::UnescapeUrlPart(url), "/");
  if (pieces.size() < 2) {
    const std::string_view why =
        url.empty() ? "Image path was probably null \n" : "Image path was probably not the right format    url:";
    Doors::ReportException(ImageCustomException(std::string(why).append(url)));
    return "";
  }
  const std::string name = pieces[pieces.size() - 2] + "-" + pieces.back();
  const bool hasKind = Contains(name, "png") || Contains(name, "jpg");
  // "hub-12" becomes "hub-12.png".
  return hasKind ? name : name + ".png";
}

}  // namespace CVTools
