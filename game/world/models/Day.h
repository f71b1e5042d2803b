#pragma once

namespace Models {

// Of the week: Monday is 0.
struct Day {
  int Value = 0;
  bool operator==(const Day&) const = default;
};

}  // namespace Models
