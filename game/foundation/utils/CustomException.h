#pragma once

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

// An inconsistency that a feature reports. Making one logs its message as an error, thrown or not.
class CustomException : public std::exception {
 public:
  CustomException(std::string_view message, std::exception_ptr exception, std::string stackTrace,
                  std::source_location madeAt = std::source_location::current());

  // The message, what the other exception says of itself, and where this one was made.
  const char* what() const noexcept override { return _text.c_str(); }
  const std::string& StackTrace() const { return _stackTrace; }

 private:
  std::string _text;
  std::string _stackTrace;
};

std::string WriteTrace(const std::source_location& place);  // "game/api/Hubs.cpp:12"
