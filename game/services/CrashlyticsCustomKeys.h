#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"

// Whether the crash reporter works on this device: known once the first scene has asked it.
enum class DependencyStatus { Available = 0, UnavailableOther = 7 };
ENUM_NAMES(DependencyStatus, Available, UnavailableOther)

// Single<FirebaseCurrentDependencyStatus>()
class FirebaseCurrentDependencyStatus {
 public:
  DependencyStatus Status() const { return _status; }
  void SetStatus(DependencyStatus status) { _status = status; }

 private:
  DependencyStatus _status = DependencyStatus::UnavailableOther;
};

// What a crash report tells beside the crash. Until the reporter works, keys are dropped.
namespace CrashlyticsCustomKeys {

inline constexpr const char* Email = "email";
inline constexpr const char* Screen = "Screen";
inline constexpr const char* GuidedTour = "GuidedTour";
inline constexpr const char* Resolution = "Resolution";
inline constexpr const char* UrlCalled = "UrlCalled";
inline constexpr const char* Localization = "Localization";
inline constexpr const char* DeviceLocale = "Device_Local";
inline constexpr const char* ABTestingSegment = "ABTestingSegments";
inline constexpr const char* TeachingFunnel = "TeachingFunnel";
inline constexpr const char* DeepLinkingURL = "DeeplinkingUrl";

// Screens that several features name.
inline constexpr const char* HomeScreen = "HomeScreen";
inline constexpr const char* VizGame = "VizGame";
inline constexpr const char* InteractiveMap = "InteractiveMap";
inline constexpr const char* RoutesFinderMap = "RoutesFinderMap";
inline constexpr const char* RoutesFinderMap_AircraftTypeSelection = "RoutesFinderMap_AircraftType";
inline constexpr const char* RoutesFinderMap_AircraftSelection = "RoutesFinderMap_AircraftSelection";
inline constexpr const char* HelpPanel = "HelpPanel";
inline constexpr const char* CardOpeningPopup = "CardOpeningPopup";
inline constexpr const char* LaunchScreen = "LaunchScreen";

void SetCustomKeySafe(std::string_view key, std::string_view value);

void SetScreenKey(std::string_view screenName);
void SetPreviousScreenKey();  // twice in a row comes back to the present one
std::string GetCurrentScreenKey();

void SetGuidedTourKey(std::string_view guidedTourKey);
void SetResolutionKey(std::string_view resolution);
void SetLocalizationKey(std::string_view local);
void SetTeachingFunnelKey(std::string_view funnelLabel);
void SetUrlCalledKey(const std::vector<std::string>& urlCalled);  // without the tokens in their queries
void SetABTestingSegmentsKey(const std::vector<std::string>& segments);
void SetDeviceLocaleKey();
void SetDeeplinkingKey(std::string_view url);

}  // namespace CrashlyticsCustomKeys
