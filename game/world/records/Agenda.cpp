/*
 * Lists the fields of the agenda records, nested from the reply through agenda and achievement
 * down to the single step.
 */
#include "game/world/records/Agenda.h"

namespace APIJSON::AGENDA {

FIELDS_DEFINED(Step, void, displayOrder, successValue, rewardType, rewardAmount)
FIELDS_DEFINED(Achievement, void, objectiveName, isCompleted, currentValue, successValue, currentStep, maxSteps,
               description, libele, rewardType, rewardAmount, appName, stepList)
FIELDS_DEFINED(Agenda, void, agendaId, isTuto, achievementList)
FIELDS_DEFINED(AgendaBase, GLOBAL::BaseMessage, agenda)

}  // namespace APIJSON::AGENDA
