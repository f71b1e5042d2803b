/*
 * Describes research as nested records: a tree has levels, these have items, and an item has the
 * steps that are bought. A step's effects carry only a slug and a size, while their names and
 * types come once per message in researchEffects; ResearchEffectFull puts both together. Buying a
 * step and setting the laboratory's budget each have a result with an event.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Events.h"

// The research centre: trees of items whose steps unlock aircraft and bonuses.
namespace APIJSON::RESEARCH {

// The amount of research dollars is a double, but budget and budgetMax are ints and have no
// fractions.
struct ResearchProfile {
  double researchDollars = 0;
  int budget = 0;
  int budgetMax = 0;
  float rate = 0;
  bool isUnderResearch = false;
  std::string picturePath;
  std::string description;
  EVENT::Event incomingEvent;

  FIELDS_DECLARED(ResearchProfile)
};

struct ResearchRequest : GLOBAL::BaseMessage {
  ResearchProfile profile;

  FIELDS_DECLARED(ResearchRequest)
};

// The slug is the link to the ResearchEffect that has the name to show.
struct Effect {
  std::string slug;
  float value = 0;

  FIELDS_DECLARED(Effect)
};

struct Step {
  int stepId = 0;
  bool isAvailable = false;
  bool unlocked = false;
  int displayOrder = 0;
  std::string name;
  std::int64_t price = 0;
  float duration = 0;
  float durationCvplus = 0;  // the one that players are shown
  std::string researchType;
  int researchCode = 0;  // aircraft models and service bonuses name the step by it
  std::vector<Effect> effects;

  FIELDS_DECLARED(Step)
};

struct Item {
  int id = 0;
  bool isAvailable = false;
  bool isresearchlvlbonus = false;
  bool isNotImplemented = false;  // not offered yet
  std::string picturePath;
  std::string title;
  std::string subtitle;
  std::string description;
  std::vector<Step> steps;

  FIELDS_DECLARED(Item)
};

struct Level {
  std::string name;
  bool isAvailable = false;
  int nbStepToUnlock = 0;
  std::vector<Item> items;

  FIELDS_DECLARED(Level)
};

struct ResearchTree {
  std::string slug;
  int unlockedSteps = 0;
  std::vector<Level> lvls;

  FIELDS_DECLARED(ResearchTree)
};

struct ResearchEffect {
  std::string slug;
  std::string name;
  std::string type;

  FIELDS_DECLARED(ResearchEffect)
};

// Holds several trees, in spite of its name, and the effects that their steps refer to.
struct ResearchTreeSlug : GLOBAL::BaseMessage {
  std::vector<ResearchTree> researchTree;
  std::vector<ResearchEffect> researchEffects;

  FIELDS_DECLARED(ResearchTreeSlug)
};

struct ResearchEffectFull : ResearchEffect {
  float value = 0;

  ResearchEffectFull() = default;
  // Copies slug, name and type from the effect and takes the size from the step's Effect, so the
  // caller has to pair the two by slug first.
  ResearchEffectFull(const ResearchEffect& effect, float size) : ResearchEffect(effect), value(size) {}

  FIELDS_DECLARED(ResearchEffectFull)
};

struct ResearchBuyResult : GLOBAL::BaseMessage {
  EVENT::Event incomingEvent;

  FIELDS_DECLARED(ResearchBuyResult)
};

struct MafiaMinMax {
  float min = 0;
  float max = 0;

  FIELDS_DECLARED(MafiaMinMax)
};

// The bounds come from the base, so this can be passed wherever a MafiaMinMax is read, without its
// step.
struct MafiaMinMaxStep : MafiaMinMax {
  int step = 0;

  FIELDS_DECLARED(MafiaMinMaxStep)
};

// The laboratory, where research dollars and travel cards become a delivery.
struct Mafia {
  // The two amounts have a step beside their bounds; the rate has bounds alone.
  MafiaMinMaxStep rd;
  MafiaMinMax rate;
  MafiaMinMaxStep tc;

  FIELDS_DECLARED(Mafia)
};

struct MafiaResult : GLOBAL::BaseMessage {
  Mafia mafia;

  FIELDS_DECLARED(MafiaResult)
};

struct MafiaBudgetResult : GLOBAL::BaseMessage {
  EVENT::Event incomingEvent;

  FIELDS_DECLARED(MafiaBudgetResult)
};

}  // namespace APIJSON::RESEARCH
