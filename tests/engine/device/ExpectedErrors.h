#pragma once

#include <string>
#include <vector>

#include "engine/base/Log.h"

// Takes the error lines while it lives, so that a test can look at them.
class ExpectedErrors : Engine::LogListener {
 public:
  std::vector<std::string> texts;

 private:
  bool OnLine(const Engine::LogLine& line) override {
    if (line.level < Engine::LogLevel::Error) return false;
    texts.push_back(line.text);
    return true;
  }
};
