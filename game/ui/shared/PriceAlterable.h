#pragma once

#include <cstdint>

namespace TeachingFunnels {

// A screen whose price a step of a teaching funnel may set, to 0 as a rule.
class IPriceAlterable {
 public:
  virtual ~IPriceAlterable() = default;
  virtual void SetPrice(std::int64_t newPrice) = 0;
  virtual void ResetPrice() = 0;  // to what everybody pays
};

}  // namespace TeachingFunnels
