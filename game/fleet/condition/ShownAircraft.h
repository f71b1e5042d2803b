#pragma once

#include <optional>

// The aircraft that was opened from the fleet list, and what has happened to it since: back in front, the list looks at
// that one row only. There is one: Single<AircraftCurrentDetailsScriptable>().
struct AircraftCurrentDetailsScriptable {
  std::optional<int> Id;
  bool MarkedDeleted = false;       // it has been put up for auction
  bool MarkedReconfigured = false;  // its name, cabin or hub may have changed

  void SetCurrentAircraftDetailId(std::optional<int> id) { *this = {id}; }
  void MarkIsDeleted() { MarkedDeleted = true; }
  void MarkIsReconfigured() { MarkedReconfigured = true; }
};
