#pragma once

#include <stdexcept>
#include <string>

namespace Local {

// Error codes that clients know, and that more than one room sends.
inline constexpr int InternalError = 10;
inline constexpr int TokenExpired = 11;
inline constexpr int InMaintenance = 12;
inline constexpr int Refused = 20;  // the message tells why

inline constexpr int Unauthorized = 202;  // an HTTP status

// Ends a call: nothing that it has changed stays.
struct Refusal : std::runtime_error {
  explicit Refusal(const std::string& message) : Refusal(Refused, message) {}
  Refusal(int code, const std::string& message, int httpStatus = 200)
      : std::runtime_error(message), errorCode(code), status(httpStatus) {}

  int errorCode;
  int status;
};

}  // namespace Local
