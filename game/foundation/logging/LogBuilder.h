#pragma once

#include <concepts>
#include <exception>
#include <string>
#include <string_view>
#include <utility>

#include "game/foundation/Engine.h"

enum class LogType { Error, Assert, Warning, Log, Exception };

// A log channel, or a line on its way to one. Each operation leaves the builder as it is and gives a new one:
//
//   Logs::Web.Error().Write("No answer");
//
// assets/settings/logs.xml decides which channels print which levels.
class LogBuilder {
 public:
  explicit LogBuilder(std::string_view key) : _key(key) {}

  LogBuilder Warning() const { return At(LogType::Warning); }
  LogBuilder Assert() const { return At(LogType::Assert); }  // never printed
  LogBuilder Error() const { return At(LogType::Error); }
  // Prints the exception and not the text.
  LogBuilder Exception(std::exception_ptr exception) const;
  template <std::derived_from<std::exception> E>
  LogBuilder Exception(const E& exception) const {
    return Exception(std::make_exception_ptr(exception));
  }

  LogBuilder Append(std::string_view text) const;
  LogBuilder Return() const { return Append("\n"); }
  LogBuilder Separate() const;
  LogBuilder Introduce() const;
  // The object that the line is about.
  LogBuilder Context(const Object* object) const;

  void Write(std::string_view message = {}) const;

 private:
  LogBuilder At(LogType type) const;

  std::string_view _key;
  std::string _message;
  LogType _logType = LogType::Log;
  std::string _context;
  std::exception_ptr _exception;
};
