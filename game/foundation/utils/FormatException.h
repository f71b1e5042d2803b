#pragma once

#include <stdexcept>

// A text that isn't the number or the date that it should be.
class FormatException : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};
