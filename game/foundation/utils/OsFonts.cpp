/*
 * Adds fonts installed on the device as fallbacks for the game's own, and separately opens the
 * links in labels. OsFontInitializer sets off the search when it is created: the collection asks
 * its finders in their order, and a finder that has names lists the font folder and compares
 * simplified file names with those it wants. If no font could be added, an event with the device's
 * model and operating system is tracked.
 */
#include "game/foundation/utils/OsFonts.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/draw/Fonts.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/Doors.h"
#include "game/foundation/platform/Browser.h"

using Engine::Path;

ASSET(OsFontFinder)

namespace {

std::vector<Path> InstalledFonts() {
  std::error_code ignored;  // a device without such a folder has no fonts
  std::vector<Path> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Engine::FontFolder, ignored)) {
    if (entry.is_regular_file()) files.push_back(entry.path());
  }
  // A directory is listed in no particular order. Sorting makes the choice among several fitting
  // files the same each time.
  std::sort(files.begin(), files.end());
  return files;
}

// What other scripts fall back to, in their order.
class OsFontCollection : public Engine::Asset {
 public:
  void AddOsFontsToMainFont() const {
    bool hasFound = false;
    for (const Ref<OsFontFinder>& finder : _singleFontFinders) {
      const auto font = finder->FindSystemFont();
      // The right side of |= runs even when hasFound is already true, so later finders add their
      // fonts too; || would stop at the first success.
      hasFound |= font && Engine::TheFonts().AddFallback(*font);
    }
    if (!hasFound) TrackNoFontFound();
  }

  FIELDS(OsFontCollection, Engine::Asset, _singleFontFinders)

 private:
  static void TrackNoFontFound() {
    const Engine::DeviceFacts& facts = Game::Current().Platform().device.facts;
    Doors::TrackEvent("CJKFallbackFontNotFound", facts.model + " | " + facts.operatingSystem);
  }

  std::vector<Ref<OsFontFinder>> _singleFontFinders;
};
ASSET(OsFontCollection)

class OsFontInitializer : public Component {
  void OnCreated() override { _fontCollection->AddOsFontsToMainFont(); }

  Ref<OsFontCollection> _fontCollection;
  FIELDS(OsFontInitializer, Component, _fontCollection)
};
COMPONENT(OsFontInitializer)

// Opens the links of its label, whose texts are their addresses. Their ids may all be the same.
class TextUrlLinkOpener : public Component, public Engine::TouchHandler {
  void OnTap(Engine::PointerEvent& event) override {
    const auto& label = Object()->Require<Engine::Label>();
    const auto& rect = Engine::Rect::Of(label);
    const Rectangle box = rect.Local();
    const Vector2 place = rect.ToLocal(event.place);
    // The layout counts x from the left edge of the box, and y from Bottom() against the local
    // direction. With box.x = -50 and Bottom() = 20, a tap at (-10, 5) is looked up at (40, 15).
    const auto* link = label.Layout().LinkAt({place.x - box.x, box.Bottom() - place.y});
    if (link) OpenInBrowser(link->text);
  }
};
COMPONENT(TextUrlLinkOpener)

}  // namespace

std::optional<Path> OsFontFinder::FindSystemFont() const {
  // Without names nothing can fit, so the folder isn't read at all.
  if (_targetFontNames.empty()) return std::nullopt;
  return FindTargetFont(InstalledFonts(), _targetFontNames);
}

// "Abc Def-Regular" becomes "abcdefregular". Both sides of a comparison go through here, so the
// words sought in the passes below must be in lower case too.
std::string OsFontFinder::CleanTargetName(std::string_view name) {
  return ToLower(ReplaceAll(Join(Engine::SplitWords(name), ""), "-", ""));
}

std::optional<Path> OsFontFinder::FindTargetFont(const std::vector<Path>& fontPaths,
                                                 const std::vector<std::string>& targetFontNames) {
  using Fits = bool (*)(const std::string& font, const std::string& target);
  // From strict to loose. For "abcdef" the last pass takes "abcdeflight" but refuses "abcdefbold".
  static constexpr Fits Passes[] = {
      [](const std::string& font, const std::string& target) { return font == target; },
      [](const std::string& font, const std::string& target) {
        return Contains(font, target) && Contains(font, "regular");
      },
      [](const std::string& font, const std::string& target) {
        return Contains(font, target) && !Contains(font, "bold") && !Contains(font, "italic") &&
               !Contains(font, "oblique");
      },
  };
  std::vector<std::string> names;
  for (const Path& path : fontPaths) {
    const std::string file = path.filename().string();
    // Cuts at the first dot: "Abc-Bold.ttf" is compared as "abcbold". Each path adds one name, so
    // that an index into names is also one into fontPaths.
    names.push_back(CleanTargetName(file.substr(0, file.find('.'))));
  }
  // A pass tries all targets before the next one begins, so an exact match of the last target
  // beats a partial match of the first. Within a pass the order of the targets decides, then that
  // of the files.
  for (const Fits fits : Passes) {
    for (const std::string& target : targetFontNames) {
      const std::string wanted = CleanTargetName(target);
      const auto found = std::find_if(names.begin(), names.end(), [&](const auto& name) { return fits(name, wanted); });
      if (found != names.end()) return fontPaths[static_cast<std::size_t>(found - names.begin())];
    }
  }
  return std::nullopt;
}
