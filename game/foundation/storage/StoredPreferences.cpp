/*
 * Handles the stored preferences that need more than a plain read or write: a flag that can be
 * watched, mute settings that raise a signal, choices kept as a name or a bool, and the date of a
 * guest's last question. Setters store first and only then tell the shared property or signal, so
 * a listener that reads the preference finds the new value.
 */
#include "game/foundation/storage/StoredPreferences.h"

#include "game/foundation/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/FeatureExceptions.h"

namespace {

constexpr const char* HasTriedRoutesFinderKey = "hasTriedRoutesFinderFeature";
constexpr const char* ResolutionSettingsKey = "ResolutionSettings";
constexpr const char* LastIdAsked = "LastIDAsked";
constexpr const char* MailChanged = "MailChanged";
constexpr const char* PasswordChanged = "PasswordChanged";

constexpr const char* DatePattern = "MM/dd/yyyy HH:mm";
constexpr double HoursBetweenQuestions = 2;
constexpr double DaysSinceAnInventedQuestion = 5;

struct TriedRoutesFinder {
  // The key's presence counts as tried, whatever is stored under it.
  Property<bool> value{StoredPreferences().Has(HasTriedRoutesFinderKey)};
};
struct SoundSignals {
  Signal<> music;
  Signal<> sounds;
};

// Accepts only text that comes out the same when written again with DatePattern, so 9:05 in place
// of 09:05 is refused even if Parse can read it.
std::optional<DateTime> ParseQuestionDate(std::string_view text) {
  const auto date = DateTime::Parse(text);
  return date && date->ToString(DatePattern) == text ? date : std::nullopt;
}

bool IsGuestOnFirstAirline() {
  const PlayerPrefInt& first = CVPlayerPrefs::TutorialAirlineId;
  // Without the check for the key, its default of 0 would match an airline id that is still 0.
  return SettingsPlayerPrefs::HasGuestKey() && StoredPreferences().Has(first.Key()) &&
         first.Value() == Single<API_CV_Info>()._id_player;
}

}  // namespace

const ReadOnlyProperty<bool>& CVPlayerPrefs::HasTriedRoutesFinderFeature() { return Single<TriedRoutesFinder>().value; }

void CVPlayerPrefs::FlagHasTriedRoutesFinder() {
  PlayerPrefsUtils::SetBool(HasTriedRoutesFinderKey, true);
  Single<TriedRoutesFinder>().value.SetValue(true);
}

void CVPlayerPrefs::HandleCredentialChanges() {
  if (!IsGuestOnFirstAirline()) return;
  Engine::Preferences& stored = StoredPreferences();
  const DateTime now = Game::Current().Clock().UtcNow();
  if (!stored.Has(LastIdAsked)) {
    // Five days are well past the two hours tested below, so a first call isn't held back by the
    // wait.
    stored.SetText(LastIdAsked, now.AddDays(-DaysSinceAnInventedQuestion).ToString(DatePattern));
  }
  if (!stored.Has(MailChanged)) {
    stored.SetInt(MailChanged, 0);
    stored.SetInt(PasswordChanged, 0);
  }

  const std::string text = stored.GetText(LastIdAsked);
  const auto lastAsked = ParseQuestionDate(text);
  if (!lastAsked) {
    Logs::Error.Error().Write("The date key LastIDAsked couldn't be parsed, deleting current PlayerPref");
    Doors::ReportException(DateCustomException(
        Format("The date key LastIDAsked couldn't be parsed in Reconnection, value is: {0}, deleting now!", text)));
    // With the key gone, the next call invents a date again and goes on from there.
    stored.Delete(LastIdAsked);
    return;
  }
  // The stored date has no seconds, so the wait can be almost a minute short: asked at 10:00:50,
  // it is kept as 10:00 and passes from 12:00:00.
  const bool mayAskAgain = (now - *lastAsked).TotalHours() >= HoursBetweenQuestions;
  if (stored.GetInt(MailChanged) == 0 && mayAskAgain && !Single<API_CV_Info>().IsInTuto) {
    stored.SetText(LastIdAsked, now.ToString(DatePattern));
  }
}

Signal<>& SettingsPlayerPrefs::OnEnableMusicChanged() { return Single<SoundSignals>().music; }
Signal<>& SettingsPlayerPrefs::OnEnableSoundChanged() { return Single<SoundSignals>().sounds; }

void SettingsPlayerPrefs::SetMuteMusicSettings(bool value) {
  MuteMusicSettings.SetValue(value);
  // The signal carries no value and is raised even when the setting stays the same.
  OnEnableMusicChanged()();
}
void SettingsPlayerPrefs::SetMuteSoundsSettings(bool value) {
  MuteSoundsSettings.SetValue(value);
  OnEnableSoundChanged()();
}

std::string SettingsPlayerPrefs::ResolutionSettings() { return StoredPreferences().GetText(ResolutionSettingsKey); }
void SettingsPlayerPrefs::SetResolutionSettings(ResolutionName resolutionName) {
  // The enum's value is the index into its names, so both must keep the same order, starting at 0.
  StoredPreferences().SetText(ResolutionSettingsKey,
                              EnumNames(resolutionName)[static_cast<std::size_t>(resolutionName)].name);
}

// The popup's name is itself the key, so it must differ from the other keys in use. A popup
// without a saved choice is Horizontal.
ListDisplayMode SettingsPlayerPrefs::GetPopupDisplayPreference(std::string_view popupName) {
  return PlayerPrefsUtils::GetBool(popupName, true) ? ListDisplayMode::Horizontal : ListDisplayMode::Vertical;
}
void SettingsPlayerPrefs::SavePopupDisplayPreference(const std::string& popupName, ListDisplayMode displayMode) {
  PlayerPrefsUtils::SetBool(popupName, displayMode == ListDisplayMode::Horizontal);
}
