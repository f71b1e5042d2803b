#include "engine/host/Road.h"
#include "game/app/LocalServerProcess.h"

namespace {

using Engine::Road;
using Engine::Words;

const Engine::RoadSteps serverSteps{
    {"server WORDS...", [](Road& road, const Words& words) { OrderServer(road.Client().server, words.all); }},
};

}  // namespace
