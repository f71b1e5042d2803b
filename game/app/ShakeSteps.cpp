/*
 * Makes the local server fail one request path and lets a monkey play on through Shake, which is
 * handed functions that judge what the player sees and what may follow. ShakeWith gathers them:
 * the screen is read through the Engine's searches, the server is questioned through Ask, and open
 * rewards are closed before balances are compared. Whether the fault has struck is known to the
 * server and asked anew each time, not remembered here. The table at the end makes the steps known
 * to the roads.
 */
#include <algorithm>
#include <cstdio>

#include "engine/host/Shake.h"
#include "engine/ui/Reading.h"
#include "game/app/LocalServerProcess.h"
#include "game/app/MonkeySteps.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/map/flat/Zoom.h"
#include "game/ui/dialogs/PopupModel.h"
#include "game/ui/micro/ErrorPopup.h"

// The steps that tests/roads/shake puts around a road.
namespace {

using Engine::Road;
using Engine::Words;

constexpr std::string_view Maintenance = "12";
constexpr std::string_view LostReply = "lost";

// Whatever else goes wrong meanwhile is the game's own mistake.
constexpr const char* WordsOfFaults[] = {
    "[Web",  // the channels of requests
    "Network error in request",
    "Internal Server Error",
    "in maintenance",
    "Unreadable JSON",
    "refresh_token",
    "The access token is no longer valid",  // told to a logout
    "transfer closed",
    "timed out",
    "Error when registering flight",
};

// The answer comes back as text, which is why callers compare it with "0" and not with a number.
std::string Ask(const Road& road, const std::vector<std::string>& words) {
  return OrderServer(road.Client().server, words);
}

bool TellsOfFault(const std::string& error) {
  // A missing reference is ruled out first, so an error that holds both "missing reference" and
  // "timed out" isn't put down to the fault.
  return !Contains(error, "missing reference") &&
         std::ranges::any_of(WordsOfFaults, [&](const char* words) { return Contains(error, words); });
}

// Of a form.
bool IsToldUnderFields() {
  return std::ranges::any_of(Engine::FindAll<Engine::Label>(), [](const Engine::Label* label) {
    return label->Object()->Name() == "Error" && !label->Text().empty();
  });
}

bool IsPlayerTold() {
  // The model may have no value yet. That counts as closed, and the other places are still looked
  // at.
  const auto& isDialogOpen = PopupModels::Instance().ErrorModel().IsInStack();
  const bool isTold = (isDialogOpen.HasValue() && isDialogOpen.Value()) ||
                      dynamic_cast<const ErrorPopup*>(MicroPopup::CurrentPopup()) ||
                      Engine::FindTarget("FailText", {.wholeOnly = true}).object ||  // of the banner
                      Engine::FindTarget(Translation("Popup/Informative/BigCompany/Title")).object ||
                      IsToldUnderFields();
  if (!isTold) return false;
  // Being told isn't enough: once a message is found, the whole screen is searched for these
  // words, and one of them throws instead of returning true.
  for (const char* jargon : {"JSON", "<html", "Exception"}) {
    if (Contains(Engine::DescribeScreen(), jargon)) throw std::runtime_error("The player reads a developer's words");
  }
  return true;
}

std::vector<std::string> Answers() {
  return {Translation("BaseTranslation/Retry"), Translation("BaseTranslation/Ok"), Translation("BaseTranslation/Exit")};
}

// A map, or a story.
bool IsPictureInFront() {
  return Engine::FindTarget("StoryPicture").object || std::ranges::any_of(Engine::FindAll<Zoom>(), [](const Zoom* map) {
           return Engine::IsInFront(*map->Object());
         });
}

// What a reward brings flies to the counters when it is closed, and when a spin is kept. One may hide another.
bool CloseRewards(Road& road) {
  // An empty entry stands for no button at all. Validate is listed only while Gains is on the
  // screen, so that a Validate elsewhere isn't tapped.
  const std::string answers[] = {
      Translation("BaseTranslation/Keep"), Translation("BaseTranslation/Ok"),
      Engine::FindTarget(Translation("BaseTranslation/Gains")).object ? Translation("BaseTranslation/Validate") : "",
      Translation("Popup/PopupShop/TransactionContinue"),
      Wording::Sentence("MicroPopup/RewardPopup/ObjectiveCompleted/Button", {{"#REWARD#", "*"}})};
  const auto isOpen = [](const std::string& answer) {
    if (answer.empty()) return false;
    const Engine::Target target = Engine::FindTarget(answer, {.wholeOnly = true});
    return target.object && target.problem.empty();
  };
  // Each tap starts the search again from the first answer, since another reward may have come up.
  // Two rewards mean two taps and true on the third pass; false means that nothing was there to
  // close.
  for (bool hasClosed = false;; hasClosed = true) {
    const auto* const answer = std::ranges::find_if(answers, isOpen);
    if (answer == std::end(answers)) return hasClosed;
    road.Play("tap \"" + *answer + "\"");
    road.Play("rest 3");
  }
}

void CheckBalancesAfterRewards(Road& road) {
  CloseRewards(road);
  try {
    road.Play("server expect balance");
  } catch (const Engine::PlayerStuck&) {
    // With no reward to close, nothing explains the difference and the first failure goes on.
    // Otherwise the balance gets one more try, whose failure isn't caught.
    if (!CloseRewards(road)) throw;  // of a game that went on meanwhile
    road.Play("server expect balance");
  }
}

// Coming back after a long while brings a reply with the balances, unless a page is open.
void CheckBalancesAfterNextReply(Road& road) {
  if (!RulesOfTheMonkey().isHome()) return;
  for (const char* step : {"focus lost", "frames 1", "focus gained after 600", "frames 2", "rest"}) road.Play(step);
  road.Play("server expect balance");
}

void ShakeWith(Road& road, const Words& words) {
  const std::string path(words[0]);
  const bool isLost = words[1] == LostReply;
  const auto hasStruck = [&road, path] { return Ask(road, {"calls", path}) != "0"; };
  // The step outlasts a restart and may be played again after the fault has struck; no second one
  // is ordered then.
  if (!hasStruck()) Ask(road, {"fail", path, "with", words.all[1], "times", "1"});
  if (isLost) road.PassOver("server expect calls");  // the second try is one more
  Shake(road, {
                  .monkey = RulesOfTheMonkey(),
                  .hasStruck = hasStruck,
                  .tellsOfFault = &TellsOfFault,
                  .isPlayerTold = &IsPlayerTold,
                  .answers = &Answers,
                  .repeats = isLost ? Translation("BaseTranslation/Retry") : "",
                  .showsPicture = &IsPictureInFront,
                  .mayEndTheGame = words[1] == Maintenance,
                  .checkAfterAnswer =
                      [&road, path] {
                        // Without a booking counted for this path there is no change of balance to
                        // compare.
                        if (!IsInTheGame() || Ask(road, {"bookings", path}) == "0") return;
                        CheckBalancesAfterRewards(road);
                      },
                  .checkAtHome = [&road] { CheckBalancesAfterNextReply(road); },
              });
}

void TellChoices(Road& road, const Words&) {
  for (const char* what : {"asked", "faults"}) {
    for (const std::string& line : Split(Ask(road, {what}), "\n")) std::printf("%s %s\n", what, line.c_str());
  }
}

const Engine::RoadSteps shakeSteps{
    {.form = "shake PATH with FAULT", .play = &ShakeWith, .outlastsRestart = true},
    {"shake choices", &TellChoices},
    {"shake ends here", [](Engine::Road&, const Engine::Words&) {}},
};

}  // namespace
