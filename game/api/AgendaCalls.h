#pragma once

#include <string>

#include "game/api/ServerCall.h"
#include "game/world/records/Agenda.h"

// The objectives that the player works on.
namespace Api::AgendaCalls {

// During the first-run tutorial nothing is sent, and no reply comes.
Observable<APIJSON::AGENDA::AgendaBase> ObjectiveList(bool withLoading);

// clang-format off
// The player has seen a screen that an objective may ask for.
inline constexpr ServerCall<APIJSON::GLOBAL::BaseMessage(std::string route)>
    Route{"AGENDA_AgendaRoute", "POST /agenda/route/visited", "route={0}", {.loader = false}};
// clang-format on
// Sent only when the agenda has such an objective.
Observable<APIJSON::GLOBAL::BaseMessage> RouteIfNeeded(const std::string& route);

// The objective that visiting the route completes; empty for none.
std::string_view GetObjective(std::string_view route);

}  // namespace Api::AgendaCalls
