#pragma once

#include <string>
#include <vector>

#include "game/world/records/Guidance.h"
#include "localserver/Answers.h"

// Lessons of data/funnels.csv and data/funnelsteps.csv. Some keep a feature locked until they have been taught. An
// airline has those that were opened for it: at the end of the first tutorial, or by the key "funnels" of its state.
namespace Local {

void OpenFunnels(State& state, const Airline& airline);
void OpenFunnels(State& state, const Airline& airline, const std::vector<std::string>& labels);

// As clients are told of them, with how far the airline has come in each.
std::vector<APIJSON::GUIDED_TOUR::Funnel> FunnelsOf(const State& state, const Airline& airline);
std::vector<std::string> LockedFeatures(const State& state, const Airline& airline);

}  // namespace Local
