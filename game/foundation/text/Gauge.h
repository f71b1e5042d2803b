#pragma once

#include <optional>
#include <string>

// What shows how far something has come, with a text beside it.
class IGauge {
 public:
  virtual ~IGauge() = default;
  // Of 100, or of 1 with `alreadyAPercentage`. Without a text the old one stays.
  virtual void SetGaugeFill(float fill, std::optional<std::string> str, bool alreadyAPercentage) = 0;
};
