#pragma once

#include <vector>

#include "game/world/records/Events.h"

// The two checks: A clears an aircraft's wear, D its age too.
namespace Checks {

inline constexpr const char* CheckAKey = "BaseTranslation/CheckA";
inline constexpr const char* CheckDKey = "BaseTranslation/CheckD";

constexpr const char* Type(bool isCheckA) { return isCheckA ? "A" : "D"; }
constexpr const char* TitleKey(bool isCheckA) { return isCheckA ? CheckAKey : CheckDKey; }

void CloseQuestion();  // if it has been asked
// The server has taken the aircraft in: all popups make way for the deliveries.
void ShowStarted(bool isCheckA, const std::vector<APIJSON::EVENT::Event>& events, const DateTime& serverTime);

}  // namespace Checks
