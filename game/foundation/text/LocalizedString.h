#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/foundation/Engine.h"

namespace Vudide {

// A text that is looked up each time it is read, so that it follows the player's language. One without key and text is
// none at all.
class LocalizedString {
 public:
  using Parameter = std::pair<std::string, std::string>;  // a placeholder and what takes its place

  LocalizedString() = default;
  LocalizedString(std::string localizationKey, std::string localizedString, std::vector<Parameter> parameters = {})
      : _localizationKey(std::move(localizationKey)),
        _localizedString(std::move(localizedString)),
        _parameters(std::move(parameters)) {}
  static LocalizedString FromKey(std::string key) { return {std::move(key), ""}; }
  static LocalizedString FromText(std::string text) { return {"", std::move(text)}; }

  // With one more, or several. They are put in one after another: a later one sees what earlier ones wrote.
  LocalizedString Replace(std::string key, std::string value) const {
    return Replace(std::vector<Parameter>{{std::move(key), std::move(value)}});
  }
  LocalizedString Replace(const std::vector<Parameter>& parameters) const;

  std::string ToString() const;
  operator std::string() const { return ToString(); }
  explicit operator bool() const { return !_localizationKey.empty() || !_localizedString.empty(); }
  bool operator==(const LocalizedString&) const = default;

 private:
  std::string _localizationKey;
  std::string _localizedString;
  std::vector<Parameter> _parameters;
};

inline std::string operator+(const LocalizedString& a, std::string_view b) { return a.ToString().append(b); }
inline std::string operator+(std::string_view a, const LocalizedString& b) { return std::string(a) + b.ToString(); }

}  // namespace Vudide

namespace ApiExtensions {
// Of a text that the server names.
inline Vudide::LocalizedString LocalizedStringFromWebKey(const std::string& key) {
  return Vudide::LocalizedString::FromKey("Web/" + key);
}
}  // namespace ApiExtensions

// A choice in a list: what it is called and what it stands for. The text is looked up when this is made.
template <class T>
struct LocalizedDataOf {
  std::string Text;
  T Data{};

  const std::string& ToString() const { return Text; }
  bool operator==(const LocalizedDataOf&) const = default;
};

// Two that differ in their colour alone are equal.
template <class T>
struct LocalizedDataWithColorOf : LocalizedDataOf<T> {
  Engine::Color Color;

  friend bool operator==(const LocalizedDataWithColorOf& a, const LocalizedDataWithColorOf& b) {
    return static_cast<const LocalizedDataOf<T>&>(a) == b;
  }
};

const std::string& Translation(std::string_view key);

namespace LocalizedData {

template <class T>
LocalizedDataOf<T> FromTranslatedText(std::string text, T data) {
  return {std::move(text), std::move(data)};
}
template <class T>
LocalizedDataOf<T> FromTranslationKey(std::string_view translationKey, T data) {
  return {Translation(translationKey), std::move(data)};
}

}  // namespace LocalizedData

namespace LocalizedDataWithColor {

template <class T>
LocalizedDataWithColorOf<T> FromTranslatedText(std::string text, T data, Color color) {
  return {{std::move(text), std::move(data)}, color};
}
template <class T>
LocalizedDataWithColorOf<T> FromTranslationKey(std::string_view translationKey, T data, Color color) {
  return {{Translation(translationKey), std::move(data)}, color};
}

}  // namespace LocalizedDataWithColor
