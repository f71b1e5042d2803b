#include "game/company/staff/StaffPopups.h"

namespace StaffPopups {

Level* FindLevel(Domain& domain, int level) {
  return level >= 0 && level < std::ssize(domain.levels) ? &domain.levels[static_cast<std::size_t>(level)] : nullptr;
}

}  // namespace StaffPopups
