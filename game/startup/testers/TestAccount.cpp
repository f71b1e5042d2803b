// One tap makes a tester a whole flying airline, by the calls that the tutorial would make.
#include "engine/ui/UICanvas.h"
#include "game/api/AccountCalls.h"
#include "game/api/AircraftCalls.h"
#include "game/api/AuthenticationCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/api/EventCalls.h"
#include "game/api/GuidanceCalls.h"
#include "game/api/HubCalls.h"
#include "game/api/LineCalls.h"
#include "game/api/PlanningCalls.h"
#include "game/devtools/DebugCanvas.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/map/state/MapEvents.h"
#include "game/startup/Maintenance.h"
#include "game/startup/testers/TestCredentials.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/AirlineInfo.h"

namespace {

// Range has to leave out its upper bound, here the size of the list, for the index to stay inside
// it. With an empty list at() throws std::out_of_range, whatever index was drawn. The result
// refers into the list, so the list has to outlive it.
template <class T>
const T& AnyOf(const std::vector<T>& list) {
  return list.at(static_cast<std::size_t>(Single<Random>().Range(0, static_cast<int>(list.size()))));
}

// Five characters become digits. Blanks stay, so that the lines do.
void Scramble(std::u32string& text) {
  // The five draws are independent: they may hit a blank, or the same character twice, so a call
  // changes at most five. A digit that is hit again becomes a digit again, and a text passed in
  // again and again drifts towards 0s and 1s.
  Random& dice = Single<Random>();
  for (int i = 0; i < 5 && !text.empty(); ++i) {
    char32_t& character = text[static_cast<std::size_t>(dice.Range(0, static_cast<int>(text.size())))];
    if (character != ' ' && character != '\n') character = dice.Range(0, 2) ? '1' : '0';
  }
}

// The take-offs of one week, in seconds from its start: 3600, 18000, 32400 and so on up to 3600 +
// 14400 * 41 = 594000. A 43rd would fall at 608400, which is the 604800 seconds of a week plus
// 3600, and so the first one again.
std::vector<int> EveryFourHours() {
  std::vector<int> takeOffTimes;
  for (int k = 0; k < 42; ++k) takeOffTimes.push_back(3600 + 14400 * k);
  return takeOffTimes;
}

// A click chains the steps into one observable, in which each step is called only when the one
// before has delivered. What a later step needs from an earlier one, such as the hub's id or the
// director's name, travels in the fields at the end of the class.
class HackTutorialDefaultCompanyButton : public BaseButton {
 public:
  FIELDS(HackTutorialDefaultCompanyButton, BaseButton, _loadingManager, _email, _password, _loginSetup,
         _maintenanceChecker, _credentialsStorageDebugScriptable, _mapEvents, _hackSpeed, _aircraftId,
         (_IATAHub, "hub"), (_IATALine, "line"), _idAvatars, _aircraftNameList1, _aircraftNameList2, _pilotWords,
         _titles, _loadingText)

 protected:
  void OnCreated() override {
    if (StaysOnlyInDevelopment(*this)) BaseButton::OnCreated();
  }

  void OnClick() override {
    // The first tap finds false and leaves true, so further taps do nothing. Nothing in this class
    // sets it back, not even after a run that failed.
    if (std::exchange(_hack, true)) return;
    Object()->RequireUpward<Engine::UICanvas>().SetEnabled(false);  // it would cover the loader and the dialogs
    ShowLoader();
    using Self = HackTutorialDefaultCompanyButton;
    // Somebody who is logged in is logged out first. Otherwise a single Unit gets the chain going,
    // for without a value the first FlatMap would never call its step.
    Observable<Unit> run = APIJSON::USER::AuthenticatedUser::Instance() ? LoadingManager::Logout() : Just(Unit());
    // The order counts. LogIn needs the account of Register, OpenRoute the hub of BuyHub, PlanWeek
    // both the route and the aircraft, and SetEmail the name that NameDirector drew.
    for (const auto step : {&Self::Register, &Self::LogIn, &Self::NameDirector, &Self::BuyHub, &Self::OpenRoute,
                            &Self::BuyAircraft, &Self::FindAircraft, &Self::PlanWeek, &Self::NameCompany,
                            &Self::EndWelcome, &Self::EnterGame, &Self::SetPassword, &Self::SetEmail}) {
      // The step is captured by value, since the loop variable is gone by the time the call is
      // made. The method itself runs inside the FlatMap, so it reads the fields after the earlier
      // replies have filled them.
      run = run | FlatMap([this, step] { return (this->*step)(); });
    }
    // Finally runs after a failure as well as a success, so the loader never outlasts the run.
    // Celebrate is reached only when the last step has delivered.
    run | Finally([this] {
      _whileLoading.Clear();
      DebugCanvas::Hide();
    }) | SubscribeWithDefaultError(Lifetime(), [this] { Celebrate(); });
  }

 private:
  using Step = Observable<Unit>;

  // Hands the reply to onReply, then drops it for a Unit, so that calls with different replies all
  // fit the one type of a step.
  template <class T, class F>
  static Step Then(const Observable<T>& call, F onReply) {
    return call | Do(std::move(onReply)) | Map([] { return Unit(); });
  }
  template <class T>
  static Step Done(const Observable<T>& call) {
    return Then(call, [] {});
  }

  void ShowLoader() {
    // The loader and the callback for each frame share this lifetime, so the one Clear at the end
    // of the run stops both.
    Loader::StartLoadingIfExists(_whileLoading, _loadingText);
    // Late, for each call that ends puts the first text back.
    Game::Current().EachFrame(Engine::Phase::LateUpdate, _whileLoading,
                              [text = Engine::ToCodePoints(_loadingText)]() mutable {
                                // The lambda is mutable and keeps its own text, so each frame
                                // scrambles what the last one left. It works on code points, so a
                                // replaced character can't cut a multi-byte one in half.
                                Scramble(text);
                                std::string shown;
                                for (const char32_t character : text) shown += Engine::FromCodePoint(character);
                                if (Loader* loader = Loader::Instance()) loader->SetLabel(shown);
                              });
  }

  // ---------------------------------------------------------------- The steps, in their order

  Step Register() {
    API_CV_Info::SetIsSpeed(_hackSpeed);
    // After a logout the landing page asks for the servers as well, and shares its answer.
    return Done(_maintenanceChecker->RefreshServersAvailabilities()) |
           FlatMap([] { return Done(Api::AuthenticationCalls::Register()); });
  }

  // Puts the account that Register has just obtained where the login looks for it, before the
  // login starts.
  Step LogIn() {
    _email->SetValue(Api::AuthenticationCalls::LastRegistration().email);
    _password->SetValue(Api::AuthenticationCalls::LastRegistration().password);
    Single<API_CV_Info>().IsInTuto = false;
    // Last lets only the final value through. If the login reports several, each would otherwise
    // start the rest of the chain once more.
    return Done(_loginSetup->Start() | Engine::Last());
  }

  Step NameDirector() {
    const int avatarIndex = AnyOf(_idAvatars);
    // The two words are drawn separately and can be the same. The name is kept, for the e-mail
    // address and the final popup use it too.
    _name = AnyOf(_pilotWords) + " ";
    _name += AnyOf(_pilotWords);
    return Done(Api::WelcomeCalls::Step1Ceo(_name, Format("avatar{0}", avatarIndex)));
  }

  Step BuyHub() {
    return Then(Api::HubCalls::RequestBuyHub(_IATAHub) | RetryWithDefaultPopup(),
                [this](const APIJSON::HUBS::HubBuy& bought) { _hubId = bought.hub->id; });
  }

  Step OpenRoute() {
    return Then(Api::LineCalls::OpenLine(_hubId, _IATALine) | RetryWithDefaultPopup(),
                [this](const APIJSON::LINE::LineOpenResult& opened) { _routeId = opened.line.id; });
  }

  Step BuyAircraft() {
    // Half the time the lists change places, and the second word is put in lower case: "Red" and
    // "Comet" give "Red comet" or "Comet red".
    const bool swapped = Single<Random>().Range(0, 2) == 1;
    _aircraftName = AnyOf(swapped ? _aircraftNameList2 : _aircraftNameList1) + " ";
    _aircraftName += ToLower(AnyOf(swapped ? _aircraftNameList1 : _aircraftNameList2));
    // Economy, business, first and cargo, in the order that the purchase expects: 29, 14 and 6
    // seats and no cargo.
    const std::vector<int> cabin{29, 14, 6, 0};
    constexpr int noLivery = -1;
    return Api::AircraftCalls::Buy(_aircraftId, 1, _aircraftName, cabin, _hubId, false, noLivery) |
           FlatMap([](const APIJSON::AIRCRAFTS::BoughtAircraft& bought) {
             // Throwing ends the chain as a failed call would. Otherwise the delivery has to be
             // validated here, before FindAircraft looks for the aircraft in the hub.
             if (bought.events.empty()) throw std::runtime_error("The purchase came without its delivery");
             return Done(Api::EventCalls::Validate({bought.events[0].id}));
           });
  }

  // _aircraftId is only the model that was bought. The planning needs the id of the airline's own
  // aircraft, and in a new hub the first in the list is the one just delivered.
  Step FindAircraft() {
    return Then(Api::DuvCalls::AllAircraftOptimized(_hubId),
                [this](const APIJSON::DUV_AIRCRAFT::AircraftsListResult& fleet) {
                  if (fleet.aircraftList.empty()) throw std::runtime_error("The hub has no aircraft");
                  _ownAircraftId = fleet.aircraftList[0]->id;
                });
  }

  Step PlanWeek() {
    return Done(Api::PlanningCalls::PlanningAuto(WriteNumber(_ownAircraftId), EveryFourHours(), _routeId, false));
  }

  Step NameCompany() {
    return Done(Api::WelcomeCalls::CompanyName(Format("_{0}", Single<AirlineInfo>().Id())) | RetryWithDefaultPopup());
  }

  Step EndWelcome() { return Done(Api::WelcomeCalls::WelcomeEnd() | RetryWithDefaultPopup()); }

  // When this login fails, the landing page says why.
  Step EnterGame() {
    // A cancelled login ends the wait for the map, which would otherwise never end. No value comes
    // through then, so SetPassword and SetEmail aren't called.
    const auto failed = _loadingManager->LoadingState() |
                        Where([](LoadingSetup::EState state) { return state == LoadingSetup::EState::Cancelled; });
    _loadingManager->TriggerAutoLogin();
    return Done(_mapEvents->State() | MapStateExtensions::Filter({MapState::Resumed}) | TakeUntil(failed) | First());
  }

  Step SetPassword() {
    const std::string password = Single<ConnectionSettings>().testAccountPassword;
    // The login's variable changes only once the server has accepted the password, so after a
    // failure it still holds the one that works.
    return Then(Api::AccountCalls::UpdatePassword(password), [this, password] { _password->SetValue(password); });
  }

  Step SetEmail() {
    _title = AnyOf(_titles);
    // Airline 1234 with _hackSpeed, the name "Ace Sky" and the title "Captain" gets
    // "m1234_ace_sky_captain" before the @. The airline's id keeps two testers with the same words
    // apart.
    const std::string address =
        Format("{0}{1}_{2}@{3}", _hackSpeed ? 'm' : 'p', Single<AirlineInfo>().Id(),
               ToLower(ReplaceAll(_name + "_" + _title, " ", "_")), Single<ConnectionSettings>().testMailDomain);
    return Then(Api::AccountCalls::UpdateEmail(address, ""), [this, address] { _email->SetValue(address); });
  }

  void Celebrate() {
    using Vudide::LocalizedString;
    // This stores what the login's variables hold now, so it has to come after SetPassword and
    // SetEmail have updated them.
    _credentialsStorageDebugScriptable->StoreCurrentCredential();
    Popup::CreateReward(Popups::RewardPopupType::BigAircraftReward)
        .SetImageFromURI("/common/images/Aircrafts/skins/big/christmasSled.png")
        .SetTitle(LocalizedString::FromText("CONGRHACKTULATION !"))
        .SetMessage(LocalizedString::FromText(
            Format("Welcome aboard captain '{0}, {1}'.\nYour sledge '{2}' are ready !", _name, _title, _aircraftName)))
        .SetParticlesAtClose({{CurrencyType::Dollars, 1000},
                              {CurrencyType::TravelCards, 1000},
                              {CurrencyType::ZURedod, 1000},
                              {CurrencyType::ResearchDollars, 1000},
                              {CurrencyType::Tickets, 10000}})
        .SetPositiveButton(LocalizedString::FromText("BOUM !"))
        .Show();
  }

  Ref<LoadingManager> _loadingManager;
  Ref<StringReactiveVariable> _email;
  Ref<StringReactiveVariable> _password;
  Ref<LoadingSetup> _loginSetup;
  Ref<MaintenanceCheckerScriptable> _maintenanceChecker;
  Ref<CredentialsStorageDebugScriptable> _credentialsStorageDebugScriptable;
  Ref<MapEvents> _mapEvents;
  bool _hackSpeed = true;
  int _aircraftId = 45;
  std::string _IATAHub = "CDG";
  std::string _IATALine = "MRS";
  std::vector<int> _idAvatars{3, 4, 1, 11, 10, 9, 7, 6, 2, 5};
  std::vector<std::string> _aircraftNameList1;
  std::vector<std::string> _aircraftNameList2;
  std::vector<std::string> _pilotWords;
  std::vector<std::string> _titles;
  std::string _loadingText;

  bool _hack = false;
  // Lasts from the click to the end of the run, unlike the component's own Lifetime().
  Engine::Lifetime _whileLoading;
  std::string _name;
  std::string _title;
  std::string _aircraftName;
  // These three stay 0 until BuyHub, OpenRoute and FindAircraft have had their replies.
  int _hubId = 0;
  int _routeId = 0;
  int _ownAircraftId = 0;
};
COMPONENT(HackTutorialDefaultCompanyButton)

}  // namespace
