#pragma once

#include <exception>
#include <string>
#include <string_view>

namespace Engine {

enum class LogLevel { Information, Warning, Error, Exception };

struct LogLine {
  LogLevel level;
  std::string text;
  std::string where;  // of an exception: the object and the hook that it escaped from. The text begins with it
};

void Log(LogLevel level, std::string_view text);
inline void LogInformation(std::string_view text) { Log(LogLevel::Information, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }

// What an exception says of itself.
std::string Describe(std::exception_ptr exception);
void LogException(std::exception_ptr exception, std::string_view where = {});

// Hears every line while it lives, the latest listener first. One that answers true keeps the line from the others
// and from the console: so a test takes the errors that it expects.
class LogListener {
 public:
  LogListener();
  virtual ~LogListener();
  LogListener(const LogListener&) = delete;
  LogListener& operator=(const LogListener&) = delete;

  virtual bool OnLine(const LogLine& line) = 0;
};

// While one lives, no line reaches the console. Listeners hear them all the same.
class ConsoleSilence {
 public:
  ConsoleSilence();
  ~ConsoleSilence();
  ConsoleSilence(const ConsoleSilence&) = delete;
  ConsoleSilence& operator=(const ConsoleSilence&) = delete;
};

}  // namespace Engine
