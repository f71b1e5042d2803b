#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// The airline's staff.
namespace APIJSON::IATA {

struct IATACarac {
  std::string name;
  float value = 0;
  int points = 0;
  std::string label;
  int max = 0;
  bool isMax = false;

  FIELDS_DECLARED(IATACarac)
};

struct Workers {
  std::string key;
  std::string label;
  std::int64_t count = 0;

  FIELDS_DECLARED(Workers)
};

struct RetireInformations {
  std::vector<Workers> workers;
  std::int64_t sparedSalary = 0;
  std::vector<IATACarac> lostCaracs;

  FIELDS_DECLARED(RetireInformations)
};

// Who is left without a position by a sale, and what retiring them would do.
struct IATAIdleWorker {
  std::int64_t idleWorkers = 0;
  RetireInformations retireInformations;

  FIELDS_DECLARED(IATAIdleWorker)
};

}  // namespace APIJSON::IATA
