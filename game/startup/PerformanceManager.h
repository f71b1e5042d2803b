#pragma once

#include <string_view>
#include <vector>

#include "game/foundation/storage/StoredPreferences.h"
#include "game/ui/controls/Checkboxes.h"

// How finely the game is drawn: the player chooses, and until he does, his device decides.
class PerformanceManager : public Component {
 public:
  static constexpr int MaxConcurrentDownload = 5;

  static bool HasEnoughMemoryForConcurrentTextureDownload();
  static bool ShouldForceMediumResolution();

  struct ScreenSize {
    int width = 0;
    int height = 0;
    bool operator==(const ScreenSize&) const = default;
  };
  struct Resolution {
    ::ResolutionName ResolutionName = ::ResolutionName::High;
    float ResolutionPercentage = 1;  // of the screen's own
    ScreenSize ResolutionValue = {};
    FIELDS(Resolution, void, (ResolutionName, "name"), (ResolutionPercentage, "percentage"))
  };
  static const Resolution& OriginalResolution();  // known once the manager has started
  static Signal<ScreenSize>& OnScreenResolutionChanged();

  void ChangeResolution(::ResolutionName name);
  void ChangeResolution(std::string_view name);  // any other name changes nothing

  FIELDS(PerformanceManager, Component, _resolutionSelectors)

 protected:
  void OnStart() override;

 private:
  struct ResolutionSelector {
    Ref<::Selector> Selector;
    PerformanceManager::Resolution Resolution;
    FIELDS(ResolutionSelector, void, (Selector, "selector"), (Resolution, "resolution"))
  };

  std::vector<ResolutionSelector> _resolutionSelectors;  // High, Medium, Low
};

// Some tablets tell a resolution in which everything would be too small.
namespace TabletResolutionHelper {

void ForceDeviceInTabletsResolutionModeIfNeeded();

}  // namespace TabletResolutionHelper
