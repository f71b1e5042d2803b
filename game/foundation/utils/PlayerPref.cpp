/*
 * Reads and writes typed entries in the platform's preferences. Text, int and float go to the
 * store directly, while a bool is kept as an int and a date as text by way of PlayerPrefsUtils.
 * PlayerPrefOf picks the way by its type at compile time and keeps no copy of the stored value, so
 * each Value() asks the store again.
 */
#include "game/foundation/utils/PlayerPref.h"

#include <type_traits>

#include "engine/device/Preferences.h"

namespace {

Engine::Preferences& Stored() { return Game::Current().Platform().preferences; }

}  // namespace

namespace PlayerPrefsUtils {

// Exactly 1 is true; another stored number, such as 2, reads as false. The default passes through
// the same comparison as 1 or 0.
bool GetBool(std::string_view key, bool defaultValue) { return Stored().GetInt(key, defaultValue) == 1; }
void SetBool(const std::string& key, bool value) { Stored().SetInt(key, value); }

std::optional<DateTime> GetDateTime(std::string_view key) {
  if (!Stored().Has(key)) return std::nullopt;
  const std::string text = Stored().GetText(key);
  const auto date = DateTime::Parse(text);
  if (!date) throw FormatException("No date: " + text);
  return date;
}

void SetDateTime(const std::string& key, const DateTime& value) {
  // The pattern must stay one that DateTime::Parse reads, or GetDateTime throws. Fractions of a
  // second are not kept.
  Stored().SetText(key, value.ToString("MM/dd/yyyy HH:mm:ss"));
}

}  // namespace PlayerPrefsUtils

template <class T>
T PlayerPrefOf<T>::Value() const {
  if constexpr (std::is_same_v<T, std::string>) {
    return Stored().GetText(_key, _defaultValue);
  } else if constexpr (std::is_same_v<T, int>) {
    return Stored().GetInt(_key, _defaultValue);
  } else if constexpr (std::is_same_v<T, float>) {
    return Stored().GetFloat(_key, _defaultValue);
  } else if constexpr (std::is_same_v<T, bool>) {
    return PlayerPrefsUtils::GetBool(_key, _defaultValue);
  } else {
    // The default stands in for a missing entry alone; a text that is no date throws instead.
    return PlayerPrefsUtils::GetDateTime(_key).value_or(_defaultValue);
  }
}

template <class T>
void PlayerPrefOf<T>::SetValue(const T& value) const {
  if constexpr (std::is_same_v<T, std::string>) {
    Stored().SetText(_key, value);
  } else if constexpr (std::is_same_v<T, int>) {
    Stored().SetInt(_key, value);
  } else if constexpr (std::is_same_v<T, float>) {
    Stored().SetFloat(_key, value);
  } else if constexpr (std::is_same_v<T, bool>) {
    PlayerPrefsUtils::SetBool(_key, value);
  } else {
    PlayerPrefsUtils::SetDateTime(_key, value);
  }
}

template <class T>
void PlayerPrefOf<T>::Clear() const {
  Stored().Delete(_key);
}

// The method bodies are in this file, so other files can link only the types listed here. A new
// type also needs a branch of its own above, since the last one takes it for a date.
template class PlayerPrefOf<std::string>;
template class PlayerPrefOf<int>;
template class PlayerPrefOf<float>;
template class PlayerPrefOf<bool>;
template class PlayerPrefOf<DateTime>;
