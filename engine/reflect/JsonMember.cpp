/*
 * Looks a key up with simdjson's DOM parser and prints its value.
 */
#include "engine/reflect/JsonMember.h"

#include <simdjson.h>

namespace Engine {

std::optional<std::string> JsonMember(std::string_view object, std::string_view key) {
  simdjson::dom::parser parser;
  simdjson::dom::element member;
  // An error in parsing carries through to get; true lets simdjson copy unpadded text.
  if (parser.parse(object.data(), object.size(), true).at_key(key).get(member)) return std::nullopt;
  return std::string(simdjson::minify(member));
}

}  // namespace Engine
