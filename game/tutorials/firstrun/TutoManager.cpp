/*
 * Leads a player through the tutorial's popups by one number, _currentStep, a position in the step
 * list that begins as -1 and returns to it at logout. StartTuto derives it from the server's step.
 * The moves between steps change it and then call Begin, which replaces any waiting routine by one
 * that opens or uncovers the popup once the popup manager is at rest. The home page is shown bit
 * by bit through _homepageLayout, and both EndTuto and OnLogout give the normal one back.
 */
#include "game/tutorials/firstrun/TutoManager.h"

#include <utility>

#include "engine/reflect/Json.h"
#include "engine/scene/Waiting.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/firstrun/IlsabetHelp.h"
#include "game/tutorials/firstrun/TutoHomepageLayout.h"
#include "game/ui/Doors.h"
#include "game/ui/home/HeaderResources.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DUVContainer.h"
#include "game/world/ResourcesContainer.h"

COMPONENT(TutoManager)
FIELDS_DEFINED(TutoManager, Component, _endOfTutoSetup, _steps, _homepageLayout)

namespace {

const PlayerPrefString SavedAircraft("tuto_aircraft_save", "");
const PlayerPrefInt SavedCoins("tutoCVC", 0);

// The way to the shop, from the balances that the tutorial shows.
void EnableAddButtons(bool enable) {
  const auto* header = RazezurudResourcesViewAccessor::Instance();
  if (!header) return;
  for (const CurrencyType currency : {CurrencyType::Dollars, CurrencyType::ZURedod}) {
    header->GetAddButton(currency)->SetEnabled(enable);  // it looks as ever: what it says is read
  }
}

// False while there is no popup manager, too, so whoever has waited for this may use
// CVPopupManager::Instance() without a check.
bool PopupsAreAtRest() {
  const CVPopupManager* popups = CVPopupManager::Instance();
  return popups && !popups->IsCreating() && !popups->PopupMoving() && !popups->IsDestroyingPopup();
}

}  // namespace

void TutoManager::OnCreated() {
  SceneSingle<TutoManager>::Register(this, Wins::Latest);
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { OnLogout(); });
  Doors::ComesFromTutorialEnd.Open(Lifetime(), [this] { return _isFromTutoEnd; });
  Doors::NextTutorialSlide.Open(Lifetime(), [this] { GoToNextSlide(); });
}

// ---------------------------------------------------------------- The beginning

void TutoManager::StartTuto(const APIJSON::WELCOME::Welcome& tutoStep) {
  _currentStep = 1;
  // Assigns only the TutoChoices part of this object: _hubId is -1 and _isFirstSkip true again,
  // while the step and the routines stay untouched.
  static_cast<TutoChoices&>(*this) = {};

  auto& balances = Single<ResourcesContainer>();
  balances.ShowResources(false);
  balances.Dollars.SetVisibility(true);
  _onTutorialStarted.Next();
  TrackingTools::TrackEvent("level_start", {{"item_name", "Tutorial"},
                                            {"GameMode", Single<API_CV_Info>().Multiplier() > 1 ? "Magnate" : "Pro"}});
  _homepageLayout->SetTutoLayout(true);

  // This only starts the routine. It waits at least a frame for the header, while the first popup
  // is prepared right away.
  Start(InitializeCurrencies(tutoStep.step));
  CVPlayerPrefs::TutorialAirlineId.SetValue(Single<API_CV_Info>()._id_player);
  OpenFirstPopup(tutoStep.step);
}

// The header slides its balances in and out as soon as it is there.
Routine TutoManager::InitializeCurrencies(int serverStep) {
  constexpr int LastStepWithoutCoins = 13;
  constexpr int FirstStepWithMoney = 3;

  do {
    co_await Frames(1);
  } while (!RazezurudResourcesViewAccessor::Instance());
  EnableAddButtons(false);
  auto& balances = Single<ResourcesContainer>();
  // With server step 13 the coins are still hidden; from 14 on their visibility is left alone.
  if (serverStep <= LastStepWithoutCoins) balances.ZuRedod.SetVisibility(false);
  if (serverStep >= FirstStepWithMoney) balances.Dollars.SetVisibility(true);
  balances.ResearchDollars.SetVisibility(false);
  balances.TravelCards.SetVisibility(false);
  balances.ActualizeResources();
}

void TutoManager::OpenFirstPopup(int serverStep) {
  // Stops at the first step whose _serverStep is not below the server's, or at the last step if
  // there is none. With server steps 1, 3, 3, 5 in the list and 3 from the server, it goes from
  // position 1 to 2 and stays there.
  while (_currentStep < _steps->Count() && _steps->At(_currentStep)._serverStep < serverStep) {
    ++_currentStep;
    LogInformation(Format("Current popup server step:{0}", _steps->At(_currentStep)._serverStep));
  }
  Single<ResourcesContainer>().ActualizeResources();
  // Strictly greater: the profile is there only when the step of that popup is over. A name that
  // the list lacks gives -1, which any started step exceeds.
  if (_currentStep > _steps->GetPopupStep("Tuto Choose Director")) DisplayProfile();
  if (_currentStep > _steps->GetPopupStep("Tuto Money Congrats")) DisplayResources();
  Begin(Move::Open);
}

// ---------------------------------------------------------------- From step to step

void TutoManager::OpenNextTuto() {
  if (TutoManager* manager = Instance()) manager->GoToNextSlide();
}

void TutoManager::GoToNextSlide() {
  ++_currentStep;
  LogCurrentStep();
  Begin(Move::Open);
}

void TutoManager::SkipToPopup(std::string_view popupName) {
  _currentStep = _steps->GetPopupStep(popupName);
  Begin(Move::Open);
}

void TutoManager::GoToPrevSlide() {
  // _returns keeps its value after the routine has ended, so Running() is asked as well. If two
  // requests fail at step 5 while the first return still waits, the step becomes 4 and not 3. A
  // waiting Open does not stop a return; Begin replaces it.
  if (_returns && _moving.Running()) return;  // two requests may fail
  --_currentStep;
  LogCurrentStep();
  Begin(Move::Return);
}

void TutoManager::SetStep(int step) {
  LogInformation(Format("TutoManager setStep: {0}", step));
  _currentStep = step;
}

void TutoManager::LogCurrentStep() const {
  LogInformation(Format("current step: {0} for popup {1}", _currentStep, GetCurrentStepPopupName()));
}

std::string TutoManager::GetCurrentStepPopupName() const {
  // Position 0 and below have no entry in the list. A step beyond Count() must not get here, since
  // vector::at throws for it.
  return _currentStep < 1 ? "" : _steps->At(_currentStep).PopupName;
}

void TutoManager::Begin(Move move) {
  // Without this a routine still waiting for the popups to rest would open its own popup as well.
  _moving.Stop();
  _returns = move == Move::Return;
  _moving = Start(ShowCurrentPopup(move));
}

// While a popup slides, the manager of the popups takes no orders.
Routine TutoManager::ShowCurrentPopup(Move move) {
  // The name is taken before the wait, so a later SetStep does not change what this routine opens.
  const std::string name = GetCurrentStepPopupName();
  co_await Until(&PopupsAreAtRest);
  CVPopupManager& popups = *CVPopupManager::Instance();
  if (move == Move::Return && popups.GetCurrentPopup()) {
    // Looked up before the closing, while the popup in front still covers it. If the one below is
    // the wanted step, closing is all there is to do; opening it too would show it twice.
    const CVPopup* below = popups.GetPreviousPopup();
    const bool isBelow = below && below->Data()->name == name;
    CVPopupManager::ClosePopup();
    if (isBelow) co_return;
    co_await First(popups.PopupClosedObservable());
    // A popup that has closed doesn't mean that the manager takes orders again, so its state is
    // checked once more before the opening.
    co_await Until(&PopupsAreAtRest);
  }
  popups.OpenPopup(name);
}

// ---------------------------------------------------------------- The home page meanwhile

bool TutoManager::HasReached(std::string_view popupName) const {
  // Counts the step of that popup itself, unlike the comparisons in OpenFirstPopup. DisplayProfile
  // gives one star from the reward step on and none before.
  return _currentStep >= _steps->GetPopupStep(popupName);
}

void TutoManager::DisplayProfile() { _homepageLayout->SetProfile(true, HasReached("Tuto First Star Reward") ? 1 : 0); }
void TutoManager::DisplayResources() { _homepageLayout->SetResources(true); }
void TutoManager::DisplayBackground(bool display, bool showTransparentBackground) {
  _homepageLayout->SetBackground(display, showTransparentBackground);
}
void TutoManager::HideTutoLayout() {
  // The buttons belong to the header and not to the manager, so they are enabled even when no
  // manager is registered.
  EnableAddButtons(true);
  if (TutoManager* manager = Instance()) manager->_homepageLayout->SetTutoLayout(false);
}

// ---------------------------------------------------------------- What the steps ask

bool TutoManager::RefreshHubIdUsingDUVData() {
  const auto& hubs = Single<DUVContainer>().Hubs().Value();
  // Without hubs in the world data an earlier _hubId stays, so the answer can still be true by a
  // choice made in this tutorial.
  if (!hubs.empty()) _hubId = hubs.front()->id;
  return _hubId != -1;
}

bool TutoManager::AircraftSkinIsLoaded(int aircraftId) const {
  return static_cast<bool>(Single<DUVContainer>().GetSkinWithID(aircraftId));
}

Ptr<APIJSON::AIRCRAFTS::Aircraft> TutoManager::AircraftSave() {
  auto aircraft = Engine::TryFromJson<APIJSON::AIRCRAFTS::Aircraft>(SavedAircraft.Value());
  // Text that can't be read and a record with id 0 both end as null, so callers have one case to
  // check.
  return aircraft && aircraft->id != 0 ? Make<APIJSON::AIRCRAFTS::Aircraft>(std::move(*aircraft)) : nullptr;
}
void TutoManager::SetAircraftSave(const APIJSON::AIRCRAFTS::Aircraft& aircraft) {
  SavedAircraft.SetValue(Engine::ToJson(aircraft));
}
void TutoManager::SetZuRedod(int amount) { SavedCoins.SetValue(amount); }

// ---------------------------------------------------------------- The end

void TutoManager::EndTuto() {
  LoadingManager::DisplayLoadingScreen(*_endOfTutoSetup) | Subscribe(Lifetime());
  _onTutorialFinished.Next();
  const auto closeAll = [] {
    IlsabetHelp::Hide();
    CVPopupManager::CloseAllPopupWithoutAnimation(false);
    HideTutoLayout();
  };
  // closeAll runs when the setup is subscribed to and not when it completes, so popups and
  // tutorial layout are gone while it loads. The slot lets OnLogout cancel the whole ending.
  _ending.Set(_endOfTutoSetup->Start() | Engine::DoOnSubscribe(closeAll) |
              Subscribe(
                  Lifetime(), [] {},
                  [this](const std::exception_ptr& error) {
                    LogException(error);
                    OnEndFailed();
                  }));
}

void TutoManager::OnEndFailed() {
  ErrorPopup& popup = ErrorPopup::DisplayErrorWithContent("Tutorial/Error/PopupContent");
  // The logout waits until the player closes the popup, and the account data is read only then.
  popup.AddActionOnClose([] {
    const API_CV_Info& info = Single<API_CV_Info>();
    Doors::Logout({.airlineId = info._id_player, .baseUrl = info.BASE_URL()});
  });
}

bool TutoManager::IsFromTutoEnd() { return Instance() && Instance()->_isFromTutoEnd; }
void TutoManager::SetIsFromTutoEnd(bool isFromTutoEnd) {
  if (TutoManager* manager = Instance()) manager->_isFromTutoEnd = isFromTutoEnd;
}

// The next player may be past the tutorial: he finds the home page as it should be.
void TutoManager::OnLogout() {
  _isFromTutoEnd = false;
  _ending.Clear();
  // Resets the step and tells in one go whether a tutorial had begun; without one the home page
  // and the popups are left alone.
  if (std::exchange(_currentStep, -1) == -1) return;
  // Has to come before the Start below, or it would stop the routine that closes the popups.
  StopRoutines();
  IlsabetHelp::Hide();
  HideTutoLayout();
  // The lambda captures nothing, so the routine needs nothing of it when it resumes after the
  // wait.
  Start([]() -> Routine {
    co_await Until(&PopupsAreAtRest);
    CVPopupManager::CloseAllPopupWithoutAnimation(false);
  });
}
