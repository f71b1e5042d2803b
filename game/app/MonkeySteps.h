#pragma once

#include "engine/host/Monkey.h"

Engine::MonkeyRules RulesOfTheMonkey();

// Whether an airline is being played: neither the landing page nor the loading is there.
bool IsInTheGame();
