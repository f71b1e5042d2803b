#pragma once

#include <string>

// Where the player came into the shop from, for the report of the visit: Single<ShopOriginTracker>(). It outlives a
// logout; leaving the shop or the card wallet clears it.
class ShopOriginTracker {
 public:
  const std::string& Origin() const { return _origin; }
  void SetOrigin(const std::string& origin);
  void ClearOrigin();

 private:
  std::string _origin;
};
