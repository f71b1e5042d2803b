/*
 * Makes LeaveGreeting available to roads as the step "greeting ends".
 */
#include "game/app/GreetingSteps.h"

#include "engine/host/Road.h"

namespace {

const Engine::RoadSteps greetingSteps{
    {"greeting ends", [](Engine::Road& road, const Engine::Words&) { LeaveGreeting(road.Player()); }}};

}  // namespace
