#pragma once

#include <vector>

#include "game/world/records/Events.h"

// The two checks: A clears an aircraft's wear, D its age too.
namespace Checks {

constexpr const char* Type(bool isCheckA) { return isCheckA ? "A" : "D"; }
constexpr const char* TitleKey(bool isCheckA) { return isCheckA ? "BaseTranslation/CheckA" : "BaseTranslation/CheckD"; }

void CloseQuestion();  // if it has been asked
// The server has taken the aircraft in: all popups make way for the deliveries.
void ShowStarted(bool isCheckA, const std::vector<APIJSON::EVENT::Event>& events, const DateTime& serverTime);

}  // namespace Checks
