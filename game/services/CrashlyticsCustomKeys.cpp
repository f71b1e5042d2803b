/*
 * Attaches facts about the player's present situation to crash reports. Most setters go through
 * Set, which logs the value and passes it to SetCustomKeySafe, where it is dropped unless the
 * reporter is available. The current and previous screen are also remembered here, whether or not
 * the reporter took them.
 */
#include "game/services/CrashlyticsCustomKeys.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/logging/WithoutSecrets.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/services/Records.h"

namespace CrashlyticsCustomKeys {
namespace {

struct ScreenNames {
  std::string current;
  std::string previous;
};

void Set(std::string_view line, std::string_view key, std::string_view value) {
  Logs::Firebase.Write(Format("Setting Crashlytics {0} key {1}", line, value));
  SetCustomKeySafe(key, value);
}

}  // namespace

void SetCustomKeySafe(std::string_view key, std::string_view value) {
  if (Single<FirebaseCurrentDependencyStatus>().Status() != DependencyStatus::Available) return;
  Single<CrashReporter>().SetCustomKey(key, value);
}

void SetScreenKey(std::string_view screenName) {
  Set("Screen", Screen, screenName);
  ScreenNames& names = Single<ScreenNames>();
  // With HomeScreen as current, setting VizGame makes VizGame current and HomeScreen previous.
  names.previous = std::exchange(names.current, std::string(screenName));
}

// The copy keeps the argument apart from the stored name, which SetScreenKey overwrites.
void SetPreviousScreenKey() { SetScreenKey(std::string(Single<ScreenNames>().previous)); }

std::string GetCurrentScreenKey() { return Single<ScreenNames>().current; }

void SetGuidedTourKey(std::string_view guidedTourKey) { Set("Guided Tour", GuidedTour, guidedTourKey); }
void SetResolutionKey(std::string_view resolution) { Set("Resolution", Resolution, resolution); }
void SetLocalizationKey(std::string_view local) { Set("Localization", Localization, local); }
void SetTeachingFunnelKey(std::string_view funnelLabel) { Set("Teaching funnel", TeachingFunnel, funnelLabel); }

void SetUrlCalledKey(const std::vector<std::string>& urlCalled) {
  std::vector<std::string> urls;
  // Each URL is stripped before Set, because Set writes the value to the log as well.
  std::ranges::transform(urlCalled, std::back_inserter(urls), WithoutSecrets);
  Set("UrlCalled", UrlCalled, Join(urls, ", "));
}

void SetABTestingSegmentsKey(const std::vector<std::string>& segments) {
  Set("ABTestingSegments", ABTestingSegment, Join(segments, ", "));
}

void SetDeviceLocaleKey() { Set("Device locale", DeviceLocale, LocalizationHelper::GetDeviceLocale()); }

// This one bypasses Set, so the URL isn't logged here.
void SetDeeplinkingKey(std::string_view url) { SetCustomKeySafe(DeepLinkingURL, url); }

}  // namespace CrashlyticsCustomKeys
