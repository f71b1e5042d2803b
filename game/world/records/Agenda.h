#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// The objectives that the player works on.
namespace APIJSON::AGENDA {

struct Step {
  int displayOrder = 0;
  std::int64_t successValue = 0;
  std::string rewardType;
  int rewardAmount = 0;

  FIELDS_DECLARED(Step)
};

struct Achievement {
  std::string objectiveName;
  bool isCompleted = false;
  std::int64_t currentValue = 0;
  std::int64_t successValue = 0;
  int currentStep = 0;
  int maxSteps = 0;
  std::string description;
  std::string libele;  // its title
  std::string rewardType;
  int rewardAmount = 0;
  std::string appName;  // what screens and guided tours call it
  std::vector<Step> stepList;

  FIELDS_DECLARED(Achievement)
};

struct Agenda {
  int agendaId = 0;
  bool isTuto = false;
  std::vector<Achievement> achievementList;

  FIELDS_DECLARED(Agenda)
};

struct AgendaBase : GLOBAL::BaseMessage {
  std::vector<Agenda> agenda;  // the first one counts

  AgendaBase() = default;
  explicit AgendaBase(const Agenda& only) : agenda{only} {}

  FIELDS_DECLARED(AgendaBase)
};

}  // namespace APIJSON::AGENDA
