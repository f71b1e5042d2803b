#include "game/app/MonkeySteps.h"

#include <algorithm>

#include "engine/ui/Reading.h"
#include "game/app/LocalServerProcess.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/MicroPopup.h"

namespace {

// The titles of the questions that he never confirms: quitting, logout, reset, and leaving for the other mode.
constexpr const char* GraveQuestions[] = {
    "MenuRoot/ConfirmationPopup/Close/Title",
    "MenuRoot/Overlay/SidePanel/Settings/Logout/Title",
    "MicroPopup/GuestWarning/Title",
    "MenuRoot/Overlay/SidePanel/AccountManagement/Reset/Title",
    "Popup/SwitchModePopup/Title",
};

// Also one that hasn't faded in yet, but none that lies behind another question. The greeting opens behind one.
bool AsksGraveQuestion() {
  return std::ranges::any_of(Engine::FindAll<Engine::Label>(), [](const Engine::Label* label) {
    const auto* popup = label->Object()->GetUpward<MicroPopup>();
    return (!popup || popup == MicroPopup::CurrentPopup() || Engine::IsInFront(*popup->Object())) &&
           std::ranges::any_of(GraveQuestions, [&](const char* key) { return label->Text() == Translation(key); });
  });
}

bool IsHome() {
  const Engine::Target settings = Engine::FindTarget("Settings", {.wholeOnly = true});
  return settings.object && settings.object->Name() == "Settings" && settings.problem.empty();
}

bool IsBeingGuided() {
  return Single<API_CV_Info>().IsInTuto || Doors::GuidedTourInProgress() || Doors::InTeachingFunnel();
}

std::vector<std::string> WaysOut() {
  return {"Close",
          "CloseAdvert",
          Translation("Adverts/House/Skip"),
          Translation("Adverts/Consent/Refuse"),
          Translation("Adverts/Consent/Validate"),
          Translation("BaseTranslation/Retry"),
          Translation("BaseTranslation/Ok"),
          Translation("BaseTranslation/Yes"),
          Translation("BaseTranslation/Keep"),  // what the wheel has brought
          "Action1"};                           // the last confirms a question that has other words
}

// What the player is told and the client logs, though his own server has refused nothing.
constexpr const char* KnownErrors[] = {
    "[Auction]",                            // a bid that won't do
    "The e-mail or the password is wrong",  // those of an account in the other mode
    "Chat is not initialized",              // its connection has ended while he was away
};

// The client logs what the server refuses, such as the sale of the only hub.
bool IsRefusal(const Engine::Road& road, const std::string& error) {
  if (std::ranges::any_of(KnownErrors, [&](const char* known) { return Contains(error, known); })) return true;
  const std::string refusal = OrderServer(road.Client().server, std::vector<std::string>{"refusal"});
  return !refusal.empty() && Contains(error, refusal);
}

void PlayMonkey(Engine::Road& road, const Engine::Words& words) {
  LetMonkeyPlay(road, static_cast<int>(words.Number(0)), RulesOfTheMonkey());
}

const Engine::RoadSteps monkeySteps{{"monkey N", &PlayMonkey}};

}  // namespace

bool IsInTheGame() { return !Doors::AskToLeaveLaunchScreen.IsOpen() && !Doors::LoadingScreenIsThere(); }

Engine::MonkeyRules RulesOfTheMonkey() {
  return {.isHome = &IsHome,
          .mustFindHome = [] { return IsInTheGame() && !IsBeingGuided(); },
          .asksWhatCannotBeUndone = &AsksGraveQuestion,
          .waysOut = &WaysOut,
          .isRefusal = &IsRefusal};
}
