#pragma once

#include "game/foundation/Engine.h"

// Every line of the log from the subscription on, on the main thread and a frame later at most. What a listener logs
// itself doesn't come back to it.
Observable<Engine::LogLine> ApplicationLogLines();
