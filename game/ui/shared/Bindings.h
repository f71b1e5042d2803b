#pragma once

#include <string>
#include <vector>

#include "game/foundation/Engine.h"

// Constants that an event hands to the operation it calls: onClick="#Opener.Open(#Parameters)".

class BoolBinding : public Component {
 public:
  bool isTrue = false;
  FIELDS(BoolBinding, Component, isTrue)
};
class FloatBinding : public Component {
 public:
  float floatToPass = 0;
  FIELDS(FloatBinding, Component, floatToPass)
};
class IntBinding : public Component {
 public:
  int IntToPass = 0;
  FIELDS(IntBinding, Component, (IntToPass, "intToPass"))
};
class StringBinding : public Component {
 public:
  std::string property;
  FIELDS(StringBinding, Component, property)
};

class HashtableBinding : public Component {
 public:
  struct HashEntry {
    std::string key;
    std::string value;
    FIELDS(HashEntry, void, key, value)
  };
  std::vector<HashEntry> entries;

  Parameters hash() const;  // a key that comes twice throws std::invalid_argument

  FIELDS(HashtableBinding, Component, entries)
};
