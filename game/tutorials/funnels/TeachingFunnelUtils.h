#pragma once

#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/world/records/Guidance.h"

namespace TeachingFunnelUtils {

using Funnel = APIJSON::GUIDED_TOUR::Funnel;

inline constexpr float DelayToGoToNextStepInSecondPerWord = 1.f / 6;

// While a funnel runs, presses reach only these objects and what is in them, dialogs, small popups and rewards, and the
// funnel's own controls. The latest call holds.
void PreventClickDifferentThanTargetsOrFunnelExceptions(std::vector<Ref<Engine::Object>> targets);
void PreventAnyClickExceptFunnelExceptions();
void ReleasePressedInterception();

float GetDelayToAllowNextStepAction(std::string_view text);  // seconds, for reading it

inline bool IsForced(const Funnel& funnel) { return funnel.triggerId > 0; }
bool IsStartedButNotFinished(const Funnel& funnel);

}  // namespace TeachingFunnelUtils
