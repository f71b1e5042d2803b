#pragma once

#include <stdexcept>
#include <string>

#include "engine/base/Files.h"

// What a server answers, as tests/replies/ has it: every key that is documented, each with some value.
inline std::string ReadSample(const std::string& name) {
  if (auto text = Engine::ReadFile("tests/replies/" + name + ".json")) return *std::move(text);
  throw std::runtime_error("There is no sample " + name);
}

// With the keys that every reply of the game server has around its own ones.
inline std::string ReadSampleInEnvelope(const std::string& name) {
  const std::string envelope = ReadSample("Envelope");
  const std::string own = ReadSample(name);
  return envelope.substr(0, envelope.rfind('}')) + "," + own.substr(own.find('{') + 1);
}
