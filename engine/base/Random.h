#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <utility>

namespace Engine {

// For dice, not for secrets. The same seed gives the same numbers on every machine.
class Random {
 public:
  Random();  // another seed each time
  explicit Random(std::uint64_t seed) : _state(seed) {}

  int Range(int min, int end);  // min included, end not; min when there is nothing between them
  float Range(float min, float max);
  float Value() { return Range(0.f, 1.f); }

  template <class List>
  void Shuffle(List& list) {
    for (int n = static_cast<int>(list.size()); n > 1; --n) std::swap(list[n - 1], list[Range(0, n)]);
  }

 private:
  std::uint64_t Next();

  std::uint64_t _state;
};

// Nobody can guess these.
std::string SecretBytes(std::size_t count);
std::string NewGuid();  // 8a6e0804-2bd0-4672-b79d-d97027f9071a

}  // namespace Engine
