/*
 * Turns a call's template and its arguments into an address or a list of form fields. Both ways
 * cut the template at its separators first and fill each piece afterwards, so a separator inside
 * an argument can't cut a piece in two. Filling gives a list of versions: one as a rule, several
 * for a list, none when the piece is to vanish together with its separator. Only address parts are
 * percent-encoded; form values are passed on as they are.
 */
#include "game/api/CallTemplate.h"

#include <stdexcept>

#include "engine/base/Url.h"

namespace Api {

namespace {

using Texts = std::vector<std::string>;

// What stands in one pair of braces; nothing when its field is left out.
std::optional<Texts> TextsOf(std::string_view place, const CallArgument& argument) {
  if (place.empty()) return argument.Texts();
  if (place == "|" && argument.IsMissing()) return std::nullopt;
  // IsMissing has to be asked first: an empty list has no first text to compare with "0".
  if (place == "+" && (argument.IsMissing() || argument.Texts()[0] == "0")) return std::nullopt;
  if (place == "+") return argument.Texts();
  if (place[0] == '|') return argument.IsMissing() ? Texts{std::string(place.substr(1))} : argument.Texts();
  // An empty vector drops the field, but an optional holding an empty vector has one empty text,
  // so "ids={0,}" is then sent as "ids=".
  if (place == "," && argument.Texts().empty()) return std::nullopt;
  if (place == ",") return Texts{Join(argument.Texts(), ",")};
  // Throws std::out_of_range when the list is shorter than the place expects.
  if (place[0] == '.') return Texts{argument.Texts().at(place[1] - '0')};
  if (place == ":True") return Texts{argument.IsTrue() ? "True" : "False"};
  if (place == ":1") return Texts{argument.IsTrue() ? "1" : "0"};
  throw std::invalid_argument("Unknown place in a call: " + std::string(place));
}

// Every version of a field or path segment: none when it is left out, several for a list.
template <class Escape>
Texts Fill(std::string_view piece, const CallArguments& arguments, Escape escape) {
  Texts versions{""};
  while (!piece.empty()) {
    const std::size_t open = piece.find('{');
    for (std::string& version : versions) version += piece.substr(0, open);
    if (open == std::string_view::npos) break;

    const std::size_t close = piece.find('}', open);
    const CallArgument& argument = arguments.at(piece[open + 1] - '0');
    const auto texts = TextsOf(piece.substr(open + 2, close - open - 2), argument);
    // One left-out place drops the whole piece, whatever its other places hold.
    if (!texts) return {};
    Texts longer;
    // Each version so far is combined with each text: two versions and three texts give six. An
    // empty list in a plain {0} leaves no versions, so that piece vanishes too.
    for (const std::string& version : versions) {
      for (const std::string& text : *texts) longer.push_back(version + escape(argument, text));
    }
    versions = std::move(longer);
    piece.remove_prefix(close + 1);
  }
  return versions;
}

Texts FillAddressPart(std::string_view part, std::string_view separator, const CallArguments& arguments) {
  const auto escape = [](const CallArgument& argument, const std::string& text) {
    // Colons and commas are harmless here, and the server's dates and lists are full of them.
    return argument.IsText() ? ReplaceAll(ReplaceAll(Engine::EscapeUrlPart(text), "%3A", ":"), "%2C", ",") : text;
  };
  Texts filled;
  for (const std::string& piece : Split(part, separator)) {
    for (std::string& version : Fill(piece, arguments, escape)) filled.push_back(std::move(version));
  }
  return filled;
}

}  // namespace

// "/duv/aircraft/{0+}" with -1 or 0 gives "/duv/aircraft", with 12 "/duv/aircraft/12". The
// question mark goes too when no field is left.
std::string CallTemplate::WriteAddress(const CallArguments& arguments) const {
  const std::size_t question = _text.find('?');
  const std::string path = Join(FillAddressPart(_text.substr(0, question), "/", arguments), "/");
  if (question == std::string_view::npos) return path;
  const Texts fields = FillAddressPart(_text.substr(question + 1), "&", arguments);
  return fields.empty() ? path : path + "?" + Join(fields, "&");
}

Engine::UrlFields CallTemplate::WriteFields(const CallArguments& arguments) const {
  Engine::UrlFields fields;
  if (_text.empty()) return fields;
  for (const std::string& piece : Split(_text, "&")) {
    // Only what follows the first "=" is filled; the name before it is kept, except for "#", which
    // becomes the index of the value.
    const std::size_t equals = piece.find('=');
    const Texts values = Fill(std::string_view(piece).substr(equals + 1), arguments,
                              [](const CallArgument&, const std::string& text) { return text; });
    for (std::size_t i = 0; i < values.size(); ++i) {
      fields.emplace_back(ReplaceAll(piece.substr(0, equals), "#", WriteNumber(i)), values[i]);
    }
  }
  return fields;
}

}  // namespace Api
