/*
 * Takes the game out of an account. Logout() resets the balances, the stored credentials where
 * asked, the airline and the scenes, and announces the logout last, so that listeners find all
 * this already reset. If the push token has to go too, the account's details wait in LeftAccount
 * until that is done, and only then are its tokens deleted on the server. LogoutDoor offers the
 * same way out to code that only knows Doors.
 */
#include "game/startup/Logout.h"

#include "game/api/ABTestingEvents.h"
#include "game/api/AccountCalls.h"
#include "game/api/Analytics.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/OlderRequests.h"
#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Numbers.h"
#include "game/services/AudioManager.h"
#include "game/startup/LoginStep.h"
#include "game/ui/popups/SceneNames.h"
#include "game/world/AirlineInfo.h"
#include "game/world/ResourcesContainer.h"

namespace Connection {

namespace {

// The login whose tokens go when its push token has gone.
struct LeftAccount {
  // Holds one account at a time: saving another replaces it.
  int id = 0;
  std::string baseURL;
  std::string token;
  Lifetime waiting;
};

void OnPushTokenUnregistered() {
  LeftAccount& account = Single<LeftAccount>();
  // Ends the registration first, so that a later event does not send the deletion again.
  account.waiting.Clear();
  Api::AccountCalls::DeleteTokens(account.id, account.baseURL, account.token) | SubscribeSilently();
}

void UnregisterPushToken(int id, const std::string& baseURL, const std::string& token) {
  SaveAccountDetails(id, baseURL, token);
  API_CV_USER& user = CV::API().User;
  Lifetime& waiting = Single<LeftAccount>().waiting;
  // Drops a handler left by an earlier logout; with two of them one event would be handled twice.
  waiting.Clear();
  // Added before the request goes out, so that an immediate answer is not missed.
  user.OnPushTokenUnregistered.Add(waiting, &OnPushTokenUnregistered);
  user.UnregisterPushToken(id, baseURL, token);
}

// The next player's count up from nothing.
void ForgetBalances() {
  ResourcesContainer& balances = Single<ResourcesContainer>();
  balances.ShowResources(false);
  for (CurrencyResource* balance : {&balances.ZuRedod, &balances.Dollars, &balances.ResearchDollars, &balances.Tickets,
                                    &balances.TravelCards, &balances.AllianceDollars}) {
    balance->SetValue(0);
  }
}

void UnloadScenes() {
  for (const char* scene : {SceneNames::Chat, SceneNames::VezududUIMainMenu, SceneNames::Shop}) {
    // Each scene is unloaded on its own, and the logout goes on without waiting.
    SceneManagerUtils::TryUnloadSceneAsync(scene) | Subscribe();
  }
}

}  // namespace

void SaveAccountDetails(int id, const std::string& baseURL, const std::string& token) {
  LeftAccount& account = Single<LeftAccount>();
  account.id = id;
  account.baseURL = baseURL;
  account.token = token;
}

void Logout(int id, const std::string& logoutBaseURL, const std::string& token, LogoutOptions options) {
  CV::SendEvent("Logout");
  AudioManager::Instance().StartIntroTheme();
  ForgetBalances();
  if (options.unregisterPushToken) UnregisterPushToken(id, logoutBaseURL, token);
  // Stands before AirlineInfo is cleared further down, since the answer is about the account being
  // left.
  if (options.deleteLoginAndPassword && !AirlineInfo::IsGuest().second) {
    CVPlayerPrefs::DeleteAllAccountKeys();
    DatabaseHandler::DeleteLoginAndPassword();
    // The login step takes filled variables for typed ones, so leaving them would log the same
    // account in again.
    Engine::TheAsset<LoginLoadingStep>()->ChangeCredentials("", "");
  }
  Single<ABTestingEvents>().Clear();
  Single<AirlineInfo>().Clear();
  CVTools::ClearLocalizationValues();
  UnloadScenes();
  LogoutSubject().Next();
}

namespace {

class LogoutDoor : public Component {
  void OnCreated() override {
    Doors::Logout.Open(Lifetime(), [](const Doors::LogoutOrder& order) {
      // The options are filled by position and both are bool: swapping them would compile and
      // delete the wrong thing.
      Logout(order.airlineId, order.baseUrl, order.token, {order.deleteLoginAndPassword, order.unregisterPushToken});
    });
  }
};
COMPONENT(LogoutDoor)

}  // namespace

}  // namespace Connection
