#pragma once

#include <string>
#include <string_view>

#include "engine/device/Preferences.h"
#include "game/foundation/Engine.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/Doors.h"
#include "game/foundation/utils/PlayerPref.h"

// What the device remembers from run to run. Most of it is read with Value() and changed with SetValue().

inline Engine::Preferences& StoredPreferences() { return Game::Current().Platform().preferences; }

// What it remembers of the account and its airlines.
namespace CVPlayerPrefs {

inline const PlayerPrefString FbAdditionalData("FBAdditionalData", "");                      // goes into a registration
inline const PlayerPrefInt AuctionFirstInformativePopup("AuctionFirstInformativePopup", 0);  // the version shown last
inline const PlayerPrefInt TutorialAirlineId("TutoAirlineID", 0);

// Keys that the airline's id is a part of.
inline std::string AirlineId() { return WriteNumber(Single<API_CV_Info>()._id_player); }
inline std::string LastAirlineCallPlayerPrefsKey() { return "LastAirlineCall " + AirlineId(); }
inline std::string SawFinderRewardKey() { return AirlineId() + "_sawFinderReward"; }
inline std::string LastConnexionKey() { return AirlineId() + "_LastConnexion"; }

// When this airline was last fetched, in seconds since 1970; empty: never.
inline std::string LastAirlineCall() { return StoredPreferences().GetText(LastAirlineCallPlayerPrefsKey()); }
inline void SetLastAirlineInfoCall(const DateTime& dateTime) {
  StoredPreferences().SetText(LastAirlineCallPlayerPrefsKey(), WriteNumber(dateTime.UnixSeconds()));
}

inline bool HasSeenFinderReward() { return PlayerPrefsUtils::GetBool(SawFinderRewardKey(), false); }
inline void SawFinderReward() { PlayerPrefsUtils::SetBool(SawFinderRewardKey(), true); }
const ReadOnlyProperty<bool>& HasTriedRoutesFinderFeature();
void FlagHasTriedRoutesFinder();

// The local notifications that are waiting, as JSON.
inline constexpr const char* NotificationsKey = "Notifications";
inline bool HasNotificationKey() { return StoredPreferences().Has(NotificationsKey); }
inline std::string Notifications() { return StoredPreferences().GetText(NotificationsKey); }
inline void SetNotificationKey(std::string_view value) { StoredPreferences().SetText(NotificationsKey, value); }
inline void ClearNotifications() { StoredPreferences().Delete(NotificationsKey); }

inline constexpr const char* StartedTutorialKey = "StartedTutorial";
inline bool StartedTutorial() { return StoredPreferences().Has(StartedTutorialKey); }
inline void AddTutorialStartedPrefIfNeeded() {
  if (!StartedTutorial()) StoredPreferences().SetText(StartedTutorialKey, "true");
}
inline bool HasAlreadyAnAccount() { return StoredPreferences().Has("IsSpeed"); }

// Those of the account that is left.
inline void DeleteAllAccountKeys() {
  for (const std::string& key :
       {std::string("GUEST"), TutorialAirlineId.Key(), std::string("LastIDAsked"), LastConnexionKey()}) {
    StoredPreferences().Delete(key);
  }
  Doors::DeletePushTag("Guest");
}

// Remembers when a guest on his first airline was last asked who he is: every two hours at most.
void HandleCredentialChanges();

}  // namespace CVPlayerPrefs

enum class ResolutionName { High, Medium, Low };
ENUM_NAMES(ResolutionName, High, Medium, Low)
enum class ListDisplayMode { Horizontal, Vertical };
ENUM_NAMES(ListDisplayMode, Horizontal, Vertical)

// What the player has chosen.
namespace SettingsPlayerPrefs {

inline const PlayerPrefBool EnableHDMap("EnableHDMap", false);

// The flight radar. The first is also where the chat's profanity filter begins.
inline const PlayerPrefBool EnableAircraftSettings("EnableAircrafts", true);
inline const PlayerPrefBool EnableRoutesSettings("EnableRoutes", true);
inline const PlayerPrefBool EnableUnfrozenHubsSettings("EnableUnfrozenHubs", true);
inline const PlayerPrefBool EnableFrozenHubsSettings("EnableFrozenHubs", true);
inline const PlayerPrefBool EnableNightSettings("EnableNight", true);
inline const PlayerPrefBool EnablePlanetSettings("EnablePlanet", true);
inline const PlayerPrefBool EnableFavoriteHubsOnlySettings("EnableFavoriteHubsOnly", true);

// The interactive map.
inline const PlayerPrefBool ShowOwnedHubsInteractiveMapSettings("ShowOwnedHubs", true);
inline const PlayerPrefBool ShowFrozenHubsInteractiveMapSettings("ShowFrozenHub", true);
inline const PlayerPrefBool AutoFocusInteractiveMapSettings("AutoFocus", true);

// The routes finder.
inline const PlayerPrefBool ShowOwnedHubsFinderSettings("ShowOwnedHubsFinder", true);
inline const PlayerPrefBool AutoFocusFinderSettings("AutoFocusFinder", true);
inline const PlayerPrefInt DurationSelectionFinder("DurationFinder", 60);  // minutes

// The alliance's map.
inline const PlayerPrefBool ShowAllianceRoutes("ShowAllianceRoutes", false);
inline const PlayerPrefBool ShowAllianceUniqueRoutes("ShowAllianceUniquesRoutes", true);
inline const PlayerPrefBool ShowAllianceCommonRoutes("ShowAllianceCommonRoutes", true);
inline const PlayerPrefBool ShowMyCommonRoutes("ShowMyCommonRoutes", false);
inline const PlayerPrefBool ShowMyUniqueRoutes("ShowMyUniqueRoutes", false);

inline const PlayerPrefInt AircraftPurchaseHaulFilterIndex("aircraftPurchaseHaulFilter3", 9);

// Those who play sounds hear of a change at once.
inline const PlayerPrefBool MuteMusicSettings("MuteMusic", false);
inline const PlayerPrefBool MuteSoundsSettings("MuteSounds", false);
void SetMuteMusicSettings(bool value);
void SetMuteSoundsSettings(bool value);
Signal<>& OnEnableMusicChanged();
Signal<>& OnEnableSoundChanged();

std::string ResolutionSettings();  // the name of the resolution; empty: not chosen yet
void SetResolutionSettings(ResolutionName resolutionName);

// How a screen shows its list, by the name of its class.
ListDisplayMode GetPopupDisplayPreference(std::string_view popupName);
void SavePopupDisplayPreference(const std::string& popupName, ListDisplayMode displayMode);

// Whether the account is one that the game made by itself.
inline constexpr const char* GuestKey = "GUEST";
inline bool HasGuestKey() { return StoredPreferences().Has(GuestKey); }
inline void SetGuestKey(const std::string& value) { StoredPreferences().SetText(GuestKey, value); }
inline void DeleteGuestKey() { StoredPreferences().Delete(GuestKey); }

// Which assets the bundle cache was filled for; empty: none.
inline const PlayerPrefString AssetBundleVersion("BundleVersion", "");

}  // namespace SettingsPlayerPrefs

// The names under which the first steps of a new player are counted.
namespace TrackingConstants {

inline constexpr const char* Step1SplashScreenKey = "step1_splashscreen_1";
inline constexpr const char* Step3GameModeKey = "step3_gamemode";
inline constexpr const char* GuidedTourObjectiveCompletedKey = "guidedTour_objective_completed";
inline constexpr const char* SelectedModeKey = "selected_mode";
inline constexpr const char* ProModeValue = "pro";
inline constexpr const char* MagnateModeValue = "magnate";

// The first of them was sent.
inline constexpr const char* Step1TrackingKey = "Step1Tracking";
inline bool HasStep1TrackingKey() { return StoredPreferences().Has(Step1TrackingKey); }
inline void SetStep1TrackingKey(bool value) { PlayerPrefsUtils::SetBool(Step1TrackingKey, value); }

}  // namespace TrackingConstants
