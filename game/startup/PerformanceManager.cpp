/*
 * Chooses the resolution the game draws in and applies it. OnStart() works out the size of each
 * choice from the device's screen, connects the selectors, then applies the stored choice or,
 * without one, a default that depends on the device. Each change ends in
 * ChangeResolution(ResolutionName), which sets the size, tells the listeners and marks the
 * selector. The helper for tablets sets a fixed size past all this.
 */
#include "game/startup/PerformanceManager.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "game/foundation/assets/AssetBundleManager.h"
#include "game/foundation/platform/DeviceMemory.h"
#include "game/foundation/utils/EnumDescription.h"
#include "game/startup/BadPerfPhones.h"
#include "game/startup/Doors.h"

COMPONENT(PerformanceManager)

namespace {

Engine::Device& TheDevice() { return Game::Current().Platform().device; }

template <class List>
bool NamesDevice(const List& models) {
  return std::any_of(std::begin(models), std::end(models),
                     [](std::string_view model) { return Contains(TheDevice().facts.model, model); });
}

struct Resolutions {
  const Vector2 screen = TheDevice().screen.size;  // as the device has it; what is drawn may be less from now on
  PerformanceManager::Resolution original;
  Signal<PerformanceManager::ScreenSize> changed;
};

}  // namespace

// ---------------------------------------------------------------- What the device can do

bool PerformanceManager::HasEnoughMemoryForConcurrentTextureDownload() {
  // Exactly 2048 is not enough.
  return TheDevice().facts.memoryMegabytes > 2048;
}

bool PerformanceManager::ShouldForceMediumResolution() {
  const Engine::DeviceScreen& screen = TheDevice().screen;
  // Low memory is reason enough by itself; the other three must hold together. A listed model 1920
  // wide at 320 dpi is forced to medium, the same model 1280 wide is not, unless its memory is
  // low.
  return IsDeviceLowInMemory() || (screen.size.x > 1919 && screen.dotsPerInch.x > 300 && NamesDevice(BadPerfPhones));
}

// ---------------------------------------------------------------- Resolutions

const PerformanceManager::Resolution& PerformanceManager::OriginalResolution() {
  return Single<Resolutions>().original;
}
Signal<PerformanceManager::ScreenSize>& PerformanceManager::OnScreenResolutionChanged() {
  return Single<Resolutions>().changed;
}

void PerformanceManager::OnStart() {
  // The percentages refer to this one measure and not to the current size: half of 1920 stays 960,
  // where measuring again after a reduction to 960 could give 480.
  const Vector2 screen = Single<Resolutions>().screen;
  std::vector<Ref<Selector>> selectors;
  // Collected in full beforehand, since each selector is given the whole list, itself included.
  for (const auto& one : _resolutionSelectors) selectors.push_back(one.Selector);
  for (auto& [selector, resolution] : _resolutionSelectors) {
    selector->SetOtherSelectors(selectors);
    // The cast cuts off the fraction: 0.75 of 1366 is 1024.5 and becomes 1024.
    resolution.ResolutionValue = {static_cast<int>(resolution.ResolutionPercentage * screen.x),
                                  static_cast<int>(resolution.ResolutionPercentage * screen.y)};
    // The name is captured by value because the handler runs long after the loop. The choice is
    // saved here, on a tap; the default below is not saved by OnStart(), so it is worked out again
    // at the next start.
    selector->AddAction([this, name = resolution.ResolutionName] {
      ChangeResolution(name);
      SettingsPlayerPrefs::SetResolutionSettings(name);
    });
  }
  // Only after the loop, which fills in the size that is copied here.
  Single<Resolutions>().original = _resolutionSelectors.at(0).Resolution;

  const std::string chosen = SettingsPlayerPrefs::ResolutionSettings();
  // What the player has chosen wins over the check of the device, even on a weak one.
  if (!chosen.empty()) return ChangeResolution(chosen);
  const bool isForced = ShouldForceMediumResolution();
  if (isForced) {
    LogInformation(Format("Bad perf phone detected ({0}x{1} ; {2}dpi), Setting the resolution to medium.", screen.x,
                          screen.y, TheDevice().screen.dotsPerInch.x));
  }
  ChangeResolution(isForced ? ResolutionName::Medium : ResolutionName::High);
}

void PerformanceManager::ChangeResolution(std::string_view name) {
  // Translates a stored name into its enum value. A name that matches none changes nothing, and
  // the resolution stays as it is.
  for (const Engine::EnumName& resolution : EnumNames(ResolutionName())) {
    if (resolution.name == name) ChangeResolution(static_cast<ResolutionName>(resolution.value));
  }
}

void PerformanceManager::ChangeResolution(ResolutionName name) {
  // The enum value serves as the index, so the list of selectors has to keep the order of the enum
  // and have an entry for each value used.
  const auto& [selector, resolution] = _resolutionSelectors.at(static_cast<std::size_t>(name));
  const ScreenSize& size = resolution.ResolutionValue;
  LogInformation(
      Format("Setting Resolution: {0} - {1} x {2}", CVTools::GetEnumDescription(name), size.width, size.height));
  Doors::SetScreenResolution(size.width, size.height, true);
  // Raised after the size has been set, so listeners hear of a change already asked for.
  OnScreenResolutionChanged()(size);
  selector->Select();
}

// ---------------------------------------------------------------- Tablets

void TabletResolutionHelper::ForceDeviceInTabletsResolutionModeIfNeeded() {
  // Bypasses ChangeResolution(), so no listener is told and no selector is marked.
  if (HdChecker::IsForcedTablet()) Doors::SetScreenResolution(2048, 1536, false);
}
