#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Geometry.h"

// The language of roads. A road is a text file, a step a line; tests/roads/README.md lists the steps.
namespace Engine {

class Road;

// What a step has in the places of its form's capitals.
struct Words {
  std::vector<std::string> all;

  std::string_view operator[](std::size_t index) const;  // empty for one that was left out
  // These throw std::runtime_error for what is no number.
  double Number(std::size_t index) const;
  std::optional<double> OptionalNumber(std::size_t index) const;
  Vector2 Pair(std::size_t index) const;  // that number and the next; 0, 0 when they were left out
};

struct StepKind {
  // "tap WHAT in ROW": words in capitals are free, "[DX DY]" at the end may be left out, "WORDS..." takes the rest. Of
  // two forms that fit a line, the one with more fixed words is meant.
  std::string_view form;
  void (*play)(Road& road, const Words& words);  // fails by throwing
  bool outlastsRestart = false;                  // the client that a restart begins plays it again

  std::string_view Name() const { return form.substr(0, form.find(' ')); }
};

// A feature adds its steps in a source file of its own:
//
//   const RoadSteps mapSteps{{"map shows CODE", [](Road& road, const Words& words) { ... }}};
struct RoadSteps {
  RoadSteps(std::initializer_list<StepKind> kinds);
};

struct RoadStep {
  std::string place;  // "login.steps:3, from hubs.road:2"
  std::string text;
  StepKind kind;
  Words words;
};

// With the steps of all that it includes. Both throw std::runtime_error that names what can't be understood.
std::vector<RoadStep> ReadRoad(const Path& file);
RoadStep ReadStep(const std::string& line);

std::string AsWord(std::string_view text);  // in quotes, as a step would have it

}  // namespace Engine
