/*
 * Describes the lessons that the client plays to the player. A funnel holds its steps and what may
 * trigger it, and each step brings its own message, screen events and trackers. FunnelResponse,
 * FunnelTerminateResponse and WelcomeEndResult hand over the same Funnel type together with the
 * locked features, so one way of handling funnels can serve all three.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// Teaching funnels: guided steps through the game.
namespace APIJSON::GUIDED_TOUR {

struct ScreenEvent {
  std::string screenElement;
  std::string status;
  // A number here, whereas Tracker::value is text.
  float value = 0;

  FIELDS_DECLARED(ScreenEvent)
};

struct Tracker {
  std::string label;
  std::string value;

  FIELDS_DECLARED(Tracker)
};

struct Funnel {
  struct TriggerableBy {
    int id = 0;
    std::string label;
    std::string triggerOn;

    FIELDS_DECLARED(TriggerableBy)
  };

  struct Step {
    int id = 0;
    int step = 0;
    std::string message;
    std::string avatar;
    std::string dialogPosition;
    std::string elementType;
    std::string endStepTrigger;
    std::string screen;
    std::vector<ScreenEvent> screenEvents;
    std::vector<Tracker> trackers;
    bool isValidationRequired = false;
    bool isValidated = false;
    std::vector<int> incomingEventActionIds;

    FIELDS_DECLARED(Step)
  };

  int id = 0;
  std::string label;
  int startStep = 0;
  int triggerId = 0;
  std::vector<TriggerableBy> triggerableBy;
  std::vector<Step> steps;
  bool canBeSkipped = false;

  FIELDS_DECLARED(Funnel)
};

struct FunnelResponse : GLOBAL::BaseMessage {
  std::vector<std::string> featuresLocked;
  std::vector<Funnel> funnels;

  FIELDS_DECLARED(FunnelResponse)
};

struct FunnelTerminateResponse : GLOBAL::BaseMessage {
  std::vector<std::string> featuresLocked;
  std::vector<Funnel> funnels;

  FIELDS_DECLARED(FunnelTerminateResponse)
};

}  // namespace APIJSON::GUIDED_TOUR

// The welcome steps of the first-run tutorial.
namespace APIJSON::WELCOME {

struct Welcome {
  int step = 0;    // where the tutorial goes on
  int status = 0;  // not 0 while the player is in the tutorial

  FIELDS_DECLARED(Welcome)
};

struct Company : GLOBAL::BaseMessage {
  std::string nameExample;

  FIELDS_DECLARED(Company)
};

// A single record and not a sequence, although Step2 calls the field that holds it `list`. Step9
// is built the same way.
struct Step2List {
  std::int64_t startingMoneyAmount = 0;

  FIELDS_DECLARED(Step2List)
};

struct Step2 : GLOBAL::BaseMessage {
  Step2List list;

  FIELDS_DECLARED(Step2)
};

struct Step9List {
  int zuRedodAmount = 0;

  FIELDS_DECLARED(Step9List)
};

struct Step9 : GLOBAL::BaseMessage {
  Step9List list;

  FIELDS_DECLARED(Step9)
};

// Takes Funnel from GUIDED_TOUR, so that namespace must stay above this one.
struct WelcomeEndResult : GLOBAL::BaseMessage {
  std::vector<GUIDED_TOUR::Funnel> funnels;
  std::vector<std::string> featuresLocked;

  FIELDS_DECLARED(WelcomeEndResult)
};

}  // namespace APIJSON::WELCOME
