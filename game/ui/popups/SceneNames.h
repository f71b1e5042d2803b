/*
 * Gives the scene names as compile-time constants, so that a misspelt identifier fails to compile,
 * while a misspelt literal would not.
 */
#pragma once

// The game's scenes: files of assets/scenes/.
namespace SceneNames {

// These are plain pointers: == between two of them compares addresses, so compare the text through
// std::string_view.
inline constexpr const char* LoadingScene = "LoadingScene";
inline constexpr const char* Main = "Main";
inline constexpr const char* Maintenance = "Maintenance";
inline constexpr const char* VezududUIMainMenu = "VezududUIMainMenu";
inline constexpr const char* Planet = "Planet";
inline constexpr const char* ExpansionMap = "ExpansionMap";
inline constexpr const char* FinderMap = "FinderMap";
inline constexpr const char* Shop = "Shop";
inline constexpr const char* PurchaseRecoveries = "PurchaseRecoveries";
inline constexpr const char* Alliances = "Alliances";
inline constexpr const char* AlliancesOnBoarding = "AlliancesOnBoarding";
inline constexpr const char* Chat = "Chat";

}  // namespace SceneNames
