/*
 * Lists the members of the guided tour's records and then of the welcome steps. The types nested
 * in Funnel are named through it, as in Funnel::Step, since their lists stand outside the class.
 * FunnelResponse and FunnelTerminateResponse have the same two members but are separate types,
 * each with a list of its own.
 */
#include "game/world/records/Guidance.h"

namespace APIJSON::GUIDED_TOUR {

FIELDS_DEFINED(ScreenEvent, void, screenElement, status, value)
FIELDS_DEFINED(Tracker, void, label, value)
FIELDS_DEFINED(Funnel::TriggerableBy, void, id, label, triggerOn)
FIELDS_DEFINED(Funnel::Step, void, id, step, message, avatar, dialogPosition, elementType, endStepTrigger, screen,
               screenEvents, trackers, isValidationRequired, isValidated, incomingEventActionIds)
FIELDS_DEFINED(Funnel, void, id, label, startStep, triggerId, triggerableBy, steps, canBeSkipped)
FIELDS_DEFINED(FunnelResponse, GLOBAL::BaseMessage, featuresLocked, funnels)
FIELDS_DEFINED(FunnelTerminateResponse, GLOBAL::BaseMessage, featuresLocked, funnels)

}  // namespace APIJSON::GUIDED_TOUR

namespace APIJSON::WELCOME {

FIELDS_DEFINED(Welcome, void, step, status)
FIELDS_DEFINED(Company, GLOBAL::BaseMessage, nameExample)
FIELDS_DEFINED(Step2List, void, startingMoneyAmount)
FIELDS_DEFINED(Step2, GLOBAL::BaseMessage, list)
FIELDS_DEFINED(Step9List, void, zuRedodAmount)
FIELDS_DEFINED(Step9, GLOBAL::BaseMessage, list)
FIELDS_DEFINED(WelcomeEndResult, GLOBAL::BaseMessage, funnels, featuresLocked)

}  // namespace APIJSON::WELCOME
