/*
 * Draws repeatable numbers by mixing a 64-bit state that moves on with each draw, and apart from
 * that takes secret bytes from OpenSSL for GUIDs.
 */
#include "engine/base/Random.h"

#include <openssl/rand.h>

#include <random>

#include "engine/base/Ciphers.h"

namespace Engine {

Random::Random() : Random(std::random_device()() | std::uint64_t{std::random_device()()} << 32) {}

// SplitMix64: small, quick, and good for any seed.
std::uint64_t Random::Next() {
  // The odd step leads the state through all 2^64 values before one returns; the lines below mix
  // only a copy.
  std::uint64_t mixed = _state += 0x9E3779B97F4A7C15u;
  mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9u;
  mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EBu;
  return mixed ^ mixed >> 31;
}

int Random::Range(int min, int end) {
  if (end <= min) return min;
  // Widened before subtracting: from -2000000000 to 2000000000 is 4000000000, too much for an int.
  const auto count = static_cast<std::uint64_t>(std::int64_t{end} - min);
  return static_cast<int>(min + static_cast<std::int64_t>(Next() % count));
}

float Random::Range(float min, float max) {
  // Keeps the top 24 bits, which a float holds exactly, so the part stays below 1.
  const float part = static_cast<float>(Next() >> 40) / static_cast<float>(1 << 24);
  return min + (max - min) * part;
}

std::string SecretBytes(std::size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1) {
    throw CipherError("The machine has no random numbers to give");
  }
  return bytes;
}

std::string NewGuid() {
  std::string bytes = SecretBytes(16);
  bytes[6] = static_cast<char>((bytes[6] & 0x0F) | 0x40);  // version 4: random
  bytes[8] = static_cast<char>((bytes[8] & 0x3F) | 0x80);
  std::string text = ToHex(bytes);
  // Each place counts the hyphens already put in: 13 is 12 digits and one hyphen.
  for (const std::size_t place : {8, 13, 18, 23}) text.insert(place, "-");
  return text;
}

}  // namespace Engine
