/*
 * Turns vectors, rectangles and dates into one text and back. Numbers are first read into a local
 * array and reach the value only when every one of them was good, so a failed Read leaves the
 * value untouched, as TextOperations demands. Writing keeps the order that reading expects.
 */
#include "engine/reflect/ValueForms.h"

#include <array>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Engine {
namespace {

// Exactly that many, with blanks between them.
template <std::size_t count>
bool ReadFloats(std::string_view text, std::array<float, count>& numbers) {
  const std::vector<std::string> words = SplitWords(text);
  // Too many words fail just like too few: "1 2 3" is no Vector2.
  if (words.size() != count) return false;
  for (std::size_t i = 0; i < count; ++i) {
    const std::optional<float> number = ParseFloat(words[i]);
    if (!number) return false;
    // After "5 x" the 5 is already stored although the result is false, so callers must pass a
    // scratch array.
    numbers[i] = *number;
  }
  return true;
}

template <class... Numbers>
std::string WriteFloats(Numbers... numbers) {
  // The braces keep the order of the arguments: 880 and 96 become "880 96".
  return Join({WriteNumber(numbers)...}, " ");
}

}  // namespace

bool TextForm<Vector2>::Read(std::string_view text, Vector2& value) {
  std::array<float, 2> read;
  if (!ReadFloats(text, read)) return false;
  value = {read[0], read[1]};
  return true;
}

std::string TextForm<Vector2>::Write(const Vector2& value) { return WriteFloats(value.x, value.y); }

bool TextForm<Vector3>::Read(std::string_view text, Vector3& value) {
  std::array<float, 3> read;
  if (!ReadFloats(text, read)) return false;
  value = {read[0], read[1], read[2]};
  return true;
}

std::string TextForm<Vector3>::Write(const Vector3& value) { return WriteFloats(value.x, value.y, value.z); }

bool TextForm<Rectangle>::Read(std::string_view text, Rectangle& value) {
  std::array<float, 4> read;
  if (!ReadFloats(text, read)) return false;
  value = {read[0], read[1], read[2], read[3]};
  return true;
}

std::string TextForm<Rectangle>::Write(const Rectangle& value) {
  return WriteFloats(value.x, value.y, value.width, value.height);
}

bool TextForm<DateTime>::Read(std::string_view text, DateTime& value) {
  const std::optional<DateTime> date = DateTime::Parse(text);
  // A text that doesn't parse leaves the old date in place.
  if (date) value = *date;
  return date.has_value();
}

}  // namespace Engine
