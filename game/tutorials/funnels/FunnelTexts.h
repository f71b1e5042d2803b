#pragma once

#include <string>
#include <string_view>

#include "game/foundation/Engine.h"

// Figures of the player's airline that the texts of a teaching funnel name by words such as "#HIRING_COST":
// Single<FunnelDataToDisplayStorage>().
class FunnelDataToDisplayStorage {
 public:
  void Store(std::string_view key, std::string_view value) { _data[std::string(key)] = value; }
  std::string GetData(std::string_view key) const;  // empty: there is none
  void Clear() { _data.Clear(); }

 private:
  OrderedMap<std::string, std::string> _data;
};

namespace TeachingFunnelUtils {

// With the stored figures in the place of these words. One without a figure stays, and is logged.
std::string ReplaceFunnelTextWithLocalData(std::string text);

}  // namespace TeachingFunnelUtils
