/*
 * Stores the choice as a mute flag in the player preferences, the opposite of the property that
 * others watch: enabling vibrations saves false.
 */
#include "game/ui/shared/VibrationsSettings.h"

#include "game/foundation/utils/PlayerPref.h"

// With nothing saved the answer is false, so vibrations start enabled.
bool VibrationsSettings::MuteVibrationsSettings() { return PlayerPrefsUtils::GetBool(MuteVibrationsKey, false); }

void VibrationsSettings::SetMuteVibrationsSettings(bool value) {
  PlayerPrefsUtils::SetBool(std::string(MuteVibrationsKey), value);
}

void VibrationsSettings::SetVibrationsEnabled(bool enabled) {
  _vibrationsEnabled.SetValue(enabled);
  SetMuteVibrationsSettings(!enabled);
}
