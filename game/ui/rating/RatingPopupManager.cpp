/*
 * Asks the player for a rating in steps. OpenRatingPopup checks the stored date and version, then
 * asks whether he likes the app. Yes leads to the question about rating and on to the store, no
 * leads to the offer to write to the support. The answers are kept in the stored preferences,
 * which MayAsk reads the next time.
 */
#include "game/ui/rating/RatingPopupManager.h"

#include "engine/device/Device.h"
#include "game/api/LiveryApp.h"
#include "game/api/VersionCode.h"
#include "game/foundation/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/platform/ApplicationVersion.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/ui/home/PlayerPages.h"

COMPONENT(RatingPopupManager)

void RatingPopupManager::OnCreated() {
  // The first one registered stays, and a later one destroys its own object.
  if (!SceneSingle<RatingPopupManager>::Register(this, Engine::Wins::First)) Object()->Destroy();
}

// ---------------------------------------------------------------- What the device remembers

namespace {

constexpr const char* KeyRatingAsked = "RatingAsked";
constexpr const char* KeyLastRatingAskedDate = "LastRatedAskedDate";
constexpr const char* KeyLastRatedVersion = "LastRatedVersion";
constexpr const char* KeyLikeApp = "LoveAPP";
constexpr const char* DateFormat = "MM/dd/yyyy HH:mm";

// "3.6.92" is 30692, and "4.0" 40000.
int APIVersionCode() {
  std::vector<std::string> parts = Split(CV::GetVersionCode(), ".");
  // Missing parts become empty and count as 0, and parts after the third are dropped.
  parts.resize(3);
  int code = 0;
  // "3.6.92" goes 3, 306, 30692. Each part must stay below 100, or codes no longer sort like
  // versions.
  for (const std::string& part : parts) code = code * 100 + Engine::ParseInt32(part).value_or(0);
  return code;
}

std::optional<DateTime> ReadLastAskedDate() {
  const std::string stored = StoredPreferences().GetText(KeyLastRatingAskedDate);
  const auto date = DateTime::Parse(stored);
  // Written out again, the date must give the stored text; this rejects a value that parses but is
  // in another format.
  if (date && date->ToString(DateFormat) == stored) return date;
  Logs::Exception.Write("The date key LastRatedAskedDate couldn't be parsed, deleting current PlayerPref");
  Doors::ReportException(DateCustomException(
      Format("The date key LastRatedAskedDate couldn't be parsed in RatingPopupManager, value is: {0}, deleting now!",
             stored)));
  // Deleted so that the same bad value isn't reported again on the next check.
  StoredPreferences().Delete(KeyLastRatingAskedDate);
  return {};
}

// Both barriers must be passed: enough days since the last question, and a version newer than the
// one last answered for. An unreadable date doesn't block. Saying yes also clears the RatingAsked
// mark, so this isn't a mere query.
bool MayAsk() {
  Engine::Preferences& stored = StoredPreferences();
  if (stored.Has(KeyLastRatingAskedDate)) {
    const auto lastAsked = ReadLastAskedDate();
    const DateTime now = Game::Current().Clock().UtcNow();
    if (lastAsked && (now - *lastAsked).TotalDays() <= RatingPopupManager::DaysNumberToAllowAnotherDisplay) {
      return false;
    }
  }
  if (stored.Has(KeyLastRatedVersion) && stored.GetInt(KeyLastRatedVersion) >= APIVersionCode()) return false;
  stored.Delete(KeyRatingAsked);
  return true;
}

// Stores the present version, so MayAsk refuses until a newer one is installed.
void DontWantToRate() { StoredPreferences().SetInt(KeyLastRatedVersion, APIVersionCode()); }

void SetRatingAskedPlayerPrefs() {
  StoredPreferences().SetInt(KeyRatingAsked, 1);
  StoredPreferences().SetInt(KeyLastRatedVersion, APIVersionCode());
}

// ---------------------------------------------------------------- Where the answers lead

void OpenStoreUrl() {
  // Stored before the player leaves for the store, since the game may not get to run afterwards.
  SetRatingAskedPlayerPrefs();
  ExternalAppDeepLinkingManager::OpenPlayStorePage();
}

// In the support's language.
void SendMailToSupport() {
  SetRatingAskedPlayerPrefs();
  Engine::Device& device = Game::Current().Platform().device;
  const std::string body = Format(
      "App Version : {0}{1}\nAppareil : {2}\nOS : {3}\nMon nom d'utilisateur est : {4} \n\nMon avis sur l'application "
      ":",
      ApplicationVersion, API_CV_Info::IsSpeed() ? " Magnate" : " Pro", device.facts.model,
      device.facts.operatingSystem, DatabaseHandler::GetCurrentLogin());
  device.WriteMail(PlayerPages::Instance().supportAddress, "Avis Rezuriv", body);
}

// The second answer, the cross and the back key all decline.
void Ask(TwoChoicesMicroPopup& popup, Action yes) {
  // On yes, the close callbacks are skipped, because DontWantToRate is one of them and a yes isn't
  // a refusal. The popup is held by reference and must still exist when the button is pressed.
  popup.SetAction1([&popup, yes = std::move(yes)] {
    yes();
    popup.CloseWithoutCloseCallbacks();
  });
  popup.SetAction2(Action(&popup, &MicroPopup::Close));
  popup.AddCloseAction(&DontWantToRate);
  popup.Open();
}

}  // namespace

// ---------------------------------------------------------------- The questions

void RatingPopupManager::OpenRatingPopup() {
  if (!MayAsk()) return;
  const Ref manager = SceneSingle<RatingPopupManager>::Get();
  manager->OpenLikeAppPopup();
  // Stored in the same format that ReadLastAskedDate compares with; changing the format makes
  // older values unreadable.
  StoredPreferences().SetText(KeyLastRatingAskedDate, Game::Current().Clock().UtcNow().ToString(DateFormat));
}

void RatingPopupManager::OpenLikeAppPopup() {
  TwoChoicesMicroPopup& popup = *_ratingStep1Factory.PopupInstance(*Object());
  Ask(popup, [this] {
    StoredPreferences().SetInt(KeyLikeApp, 1);
    OpenRateAppPopup();
  });
  // Has to come after Ask, which sets the second action to a plain close. Here a no leads to
  // another question, so the close callbacks are skipped; the cross still declines.
  popup.SetAction2([this, &popup] {
    OpenDontLikeAppPopup();
    popup.CloseWithoutCloseCallbacks();
  });
}

// A yes opens the store page; a refusal is remembered for this version.
void RatingPopupManager::OpenRateAppPopup() { Ask(*_ratingStep2Factory.PopupInstance(*Object()), &OpenStoreUrl); }

void RatingPopupManager::OpenDontLikeAppPopup() {
  Ask(*_dontLikeAppFactory.PopupInstance(*Object()), &SendMailToSupport);
}
