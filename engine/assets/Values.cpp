#include <cstring>
#include <limits>
#include <optional>

#include "engine/assets/Layout.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Engine {
namespace {

[[noreturn]] void Refuse(std::string_view text, std::string_view wanted) {
  throw LayoutError("\"" + std::string(text) + "\" is no " + std::string(wanted));
}

// The lowest bytes, on the little-endian machines that we build for.
void StoreInteger(std::int64_t number, std::uint32_t size, void* value) { std::memcpy(value, &number, size); }

void ReadInteger(std::string_view text, const Type& type, void* value) {
  const int bits = static_cast<int>(type.size) * 8;
  if (type.kind == Kind::Unsigned) {
    const std::optional<std::uint64_t> number = ParseUInt64(text);
    if (!number || (bits < 64 && *number >> bits)) Refuse(text, "whole number of this size");
    StoreInteger(static_cast<std::int64_t>(*number), type.size, value);
    return;
  }
  const std::optional<std::int64_t> number = ParseInt64(text);
  const std::int64_t most = std::numeric_limits<std::int64_t>::max() >> (64 - bits);
  if (!number || *number > most || *number < -most - 1) Refuse(text, "whole number of this size");
  StoreInteger(*number, type.size, value);
}

// One name, or several of a set of flags: "Left|Right".
void ReadEnum(std::string_view text, const Type& type, void* value) {
  std::int64_t sum = 0;
  for (const std::string& name : Split(text, "|")) {
    const EnumName* found = nullptr;
    for (const EnumName& known : type.names ? type.names() : std::span<const EnumName>()) {
      if (known.name == Trim(name)) found = &known;
    }
    const std::optional<std::int64_t> number = found ? found->value : ParseInt64(name);
    if (!number) Refuse(name, "name of this enumeration");
    sum |= *number;
  }
  StoreInteger(sum, type.size, value);
}

void ReadBool(std::string_view text, bool& value) {
  if (text != "true" && text != "false") Refuse(text, "\"true\" or \"false\"");
  value = text == "true";
}

template <class T>
T NumberOf(std::string_view text) {
  const std::optional<double> number = ParseDouble(text);
  if (!number) Refuse(text, "number");
  return static_cast<T>(*number);
}

}  // namespace

void ReadValue(std::string_view text, const Type& type, void* value) {
  switch (type.kind) {
    case Kind::Bool: return ReadBool(text, *static_cast<bool*>(value));
    case Kind::Integer:
    case Kind::Unsigned: return ReadInteger(text, type, value);
    case Kind::Float: *static_cast<float*>(value) = NumberOf<float>(text); return;
    case Kind::Double: *static_cast<double*>(value) = NumberOf<double>(text); return;
    case Kind::Text: *static_cast<std::string*>(value) = text; return;
    case Kind::Enum: return ReadEnum(text, type, value);
    case Kind::Value:
      if (!type.text->read(text, value)) Refuse(text, "value of this kind");
      return;
    default: throw LayoutError("this can't be written as one text");
  }
}

}  // namespace Engine
