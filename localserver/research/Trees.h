#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Research.h"

// The five trees as they are for everybody: of data/research.csv, and of the locked services.
namespace Local {

inline constexpr int ResearchLevels = 5;
inline constexpr int TilesALevel = 6;  // clients look for a level's bonus behind them

struct ResearchItem {
  std::string tree;
  int level = 0;                 // from 1
  APIJSON::RESEARCH::Item told;  // with nothing available and nothing unlocked
  APIJSON::EVENT::ServiceTarget service;
};

const std::vector<std::string>& ResearchTreeSlugs();
const std::vector<ResearchItem>& ResearchItems();  // those of a level in their order
const std::vector<APIJSON::RESEARCH::ResearchEffect>& ResearchEffects();

// Both refuse what there isn't.
const ResearchItem& ResearchItemOf(int itemId);
const APIJSON::RESEARCH::Step& ResearchStepOf(int stepId);
constexpr int ItemOfStep(int stepId) { return stepId / 10; }

}  // namespace Local
