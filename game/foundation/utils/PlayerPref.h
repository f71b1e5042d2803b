#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "game/foundation/Engine.h"
#include "game/foundation/utils/FormatException.h"

// One entry of the stored preferences with its type: PlayerPref::Bool("IsSpeed", false).Value().
// T is std::string, int, float, bool or DateTime. A stored date that can't be read throws FormatException.
template <class T>
class PlayerPrefOf {
 public:
  PlayerPrefOf(std::string key, T defaultValue) : _key(std::move(key)), _defaultValue(std::move(defaultValue)) {}

  const std::string& Key() const { return _key; }
  const T& DefaultValue() const { return _defaultValue; }

  T Value() const;
  void SetValue(const T& value) const;
  void Clear() const;

 private:
  std::string _key;
  T _defaultValue;
};

using PlayerPrefString = PlayerPrefOf<std::string>;
using PlayerPrefInt = PlayerPrefOf<int>;
using PlayerPrefFloat = PlayerPrefOf<float>;
using PlayerPrefBool = PlayerPrefOf<bool>;
using PlayerPrefDateTime = PlayerPrefOf<DateTime>;

namespace PlayerPref {

inline PlayerPrefString String(std::string key, std::string defaultValue) {
  return {std::move(key), std::move(defaultValue)};
}
inline PlayerPrefInt Int(std::string key, int defaultValue) { return {std::move(key), defaultValue}; }
inline PlayerPrefFloat Float(std::string key, float defaultValue) { return {std::move(key), defaultValue}; }
inline PlayerPrefBool Bool(std::string key, bool defaultValue) { return {std::move(key), defaultValue}; }
inline PlayerPrefDateTime DateTime(std::string key, DateTime defaultValue) { return {std::move(key), defaultValue}; }

}  // namespace PlayerPref

namespace PlayerPrefsUtils {

bool GetBool(std::string_view key, bool defaultValue);
void SetBool(const std::string& key, bool value);
// As written, without a zone: 03/07/2024 14:05:09 is the seventh of March. Throws FormatException.
std::optional<DateTime> GetDateTime(std::string_view key);
void SetDateTime(const std::string& key, const DateTime& value);

}  // namespace PlayerPrefsUtils
