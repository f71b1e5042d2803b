/*
 * Lists the fields of the research records, which nest from tree to level, item, step and effect.
 * Where a record extends another, its base stands second and the list has just the added fields:
 * ResearchEffectFull names ResearchEffect and then only value.
 */
#include "game/world/records/Research.h"

namespace APIJSON::RESEARCH {

// Names are spelt as the members are, with their mixed capitals, as in isresearchlvlbonus and
// durationCvplus beside isUnderResearch.
FIELDS_DEFINED(ResearchProfile, void, researchDollars, budget, budgetMax, rate, isUnderResearch, picturePath,
               description, incomingEvent)
FIELDS_DEFINED(ResearchRequest, GLOBAL::BaseMessage, profile)
FIELDS_DEFINED(Effect, void, slug, value)
FIELDS_DEFINED(Step, void, stepId, isAvailable, unlocked, displayOrder, name, price, duration, durationCvplus,
               researchType, researchCode, effects)
FIELDS_DEFINED(Item, void, id, isAvailable, isresearchlvlbonus, isNotImplemented, picturePath, title, subtitle,
               description, steps)
FIELDS_DEFINED(Level, void, name, isAvailable, nbStepToUnlock, items)
FIELDS_DEFINED(ResearchTree, void, slug, unlockedSteps, lvls)
FIELDS_DEFINED(ResearchEffect, void, slug, name, type)
FIELDS_DEFINED(ResearchTreeSlug, GLOBAL::BaseMessage, researchTree, researchEffects)
FIELDS_DEFINED(ResearchEffectFull, ResearchEffect, value)
FIELDS_DEFINED(ResearchBuyResult, GLOBAL::BaseMessage, incomingEvent)
FIELDS_DEFINED(MafiaMinMax, void, min, max)
FIELDS_DEFINED(MafiaMinMaxStep, MafiaMinMax, step)
FIELDS_DEFINED(Mafia, void, rd, rate, tc)
FIELDS_DEFINED(MafiaResult, GLOBAL::BaseMessage, mafia)
FIELDS_DEFINED(MafiaBudgetResult, GLOBAL::BaseMessage, incomingEvent)

}  // namespace APIJSON::RESEARCH
