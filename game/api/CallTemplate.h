#pragma once

#include <concepts>
#include <cstddef>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/device/WebRequest.h"
#include "engine/reflect/Json.h"
#include "game/foundation/Engine.h"

namespace Api {

// One argument of a call, as texts: numbers and dates are written the same in every language, records as JSON.
class CallArgument {
 public:
  CallArgument(bool value) : _kind(Kind::Bool), _texts{value ? "true" : "false"} {}
  CallArgument(const std::string& text) : _kind(Kind::Text), _texts{text} {}
  CallArgument(const char* text) : _kind(Kind::Text), _texts{text} {}
  template <class T>
  requires(std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) CallArgument(T number)
      : _kind(number < 0 ? Kind::Negative : Kind::Number), _texts{WriteNumber(number)} {}
  template <Engine::Reflected T>
  CallArgument(const T& record) : _kind(Kind::Text), _texts{Engine::ToJson(record)} {}
  template <class T>
  requires std::is_enum_v<T> CallArgument(T value) : CallArgument(static_cast<int>(value)) {}
  // A list that is given but empty is one empty text: the server then finds nothing, where no list would mean all.
  template <class T>
  CallArgument(const std::optional<T>& value) : _kind(Kind::List) {
    if (value) *this = CallArgument(*value);
    if (value && _texts.empty()) _texts.emplace_back();
  }
  template <class T>
  CallArgument(const std::vector<T>& values) : _kind(Kind::List) {
    if constexpr (Engine::Reflected<T>) {
      *this = CallArgument(Engine::ToJson(values));
    } else {
      for (const T& value : values) _texts.push_back(CallArgument(value)._texts.front());
    }
  }

  // An empty text or list, no value, or a number below 0, by which callers say "none".
  bool IsMissing() const {
    return _texts.empty() || _kind == Kind::Negative || (_kind == Kind::Text && _texts[0].empty());
  }
  bool IsTrue() const { return _kind == Kind::Bool && _texts[0] == "true"; }
  bool IsText() const { return _kind == Kind::Text || _kind == Kind::List; }
  const std::vector<std::string>& Texts() const { return _texts; }

 private:
  enum class Kind { Bool, Number, Negative, Text, List };

  Kind _kind;
  std::vector<std::string> _texts;
};
using CallArguments = std::vector<CallArgument>;

// How a call's address and form are written, with places for its arguments:
//
//   "/duv/paged/aircraft?page={0}&hubId={1|}"        "hubId={0}&name={1|default}&ids[]={2}"
//
//   {0}         the first argument; texts are percent-encoded in an address
//   {0|none}    "none" when it is missing
//   {0|}        its whole field or path segment is left out when it is missing; {0+} also when it is 0
//   {0:True}    a bool as True or False; {0:1} as 1 or 0
//   {0.2}       the third of a list
//   {0,}        all of a list, with commas between them
//   ids[]={0}   the field once for each of a list; ids[#]={0} numbers them: ids[0], ids[1]
//
// A call with any other mark, or with a place without its argument, doesn't compile.
class CallTemplate {
 public:
  constexpr CallTemplate() = default;
  constexpr explicit CallTemplate(std::string_view text) : _text(text) {}

  constexpr std::string_view Text() const { return _text; }
  std::string WriteAddress(const CallArguments& arguments) const;
  Engine::UrlFields WriteFields(const CallArguments& arguments) const;

  // Whether each place is closed, has its argument and a mark that fits it. `isBool` tells that of each argument.
  static constexpr bool Fits(std::string_view text, std::initializer_list<bool> isBool) {
    for (std::size_t open = text.find_first_of("{}"); open != text.npos; open = text.find_first_of("{}")) {
      const std::size_t close = text.find_first_of("{}", open + 1);
      if (text[open] != '{' || close == text.npos || text[close] != '}' || !IsDigit(text[open + 1])) return false;
      const auto argument = static_cast<std::size_t>(text[open + 1] - '0');
      if (argument >= isBool.size()) return false;
      if (!IsMark(text.substr(open + 2, close - open - 2), isBool.begin()[argument])) return false;
      text.remove_prefix(close + 1);
    }
    return true;
  }

 private:
  static constexpr bool IsDigit(char c) { return c >= '0' && c <= '9'; }
  static constexpr bool IsMark(std::string_view mark, bool ofBool) {
    if (mark == ":True" || mark == ":1") return ofBool;
    if (mark.starts_with('.')) return mark.size() == 2 && IsDigit(mark[1]);
    return mark.empty() || mark == "+" || mark == "," || mark.starts_with('|');
  }

  std::string_view _text;
};

}  // namespace Api
