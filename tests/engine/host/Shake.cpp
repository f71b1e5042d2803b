/*
 * Runs Shake against a tiny shop whose only call fails, once for each way the shop may behave
 * afterwards. The parameterised test stores the flaw and the two widgets in the shop singleton,
 * then plays a script whose "test shake" step passes Shake a set of rules built from that same
 * singleton. The text that comes back is compared with the complaint listed for the flaw. The shop
 * must be filled in before the script plays, because the rules and the click handlers read it.
 */
#include "engine/host/Shake.h"

#include "engine/base/Text.h"
#include "engine/scene/Rest.h"
#include "engine/ui/Button.h"
#include "engine/ui/Reading.h"
#include "tests/engine/host/RoadTest.h"

using namespace Engine;
using testing::HasSubstr;

namespace {

// None, Recovers and IsMadeGood must bring no complaint, the others must. Under None nothing
// writes "Bought", yet the table expects silence: the dialog has opened and its button offers no
// second try.
enum class Flaw {
  None,
  Recovers,
  SaysNothing,
  IsMadeGood,
  RefusesSecondTry,
  LeavesPageBlank,
  StaysBlocked,
  LogsMore,
  KeepsOldBalance,
  Quits
};

// A shop whose one call fails.
struct ShakenShop {
  Flaw flaw = Flaw::None;
  bool hasStruck = false;
  Ref<Object> page;
  Ref<Object> dialog;
  Lifetime lifetime;

  void Buy() {
    // The exchange sets the flag and returns its old value, so a second tap neither sends nor logs
    // again. The hasStruck rule reads the same flag.
    if (std::exchange(hasStruck, true)) return;
    Game::Current().Platform().web.Send(WebCall::Get("http://server/buy"));
    LogError("the connection was lost");
    // Returning here leaves the dialog hidden, so the changed label is the only sign to the
    // player.
    if (flaw == Flaw::Recovers) return page->GetDownward<Label>()->SetText("Bought");
    if (flaw != Flaw::SaysNothing) dialog->SetActive(true);
  }

  bool OffersSecondTry() const { return flaw == Flaw::IsMadeGood || flaw == Flaw::RefusesSecondTry; }

  void OnAnswer() {
    dialog->SetActive(false);
    if (flaw == Flaw::IsMadeGood) page->GetDownward<Label>()->SetText("Bought");
    if (flaw == Flaw::LeavesPageBlank) page->SetActive(false);
    if (flaw == Flaw::StaysBlocked) Single<Rest>().NotWhile(lifetime, "a loader", [] { return true; });
    if (flaw == Flaw::LogsMore) LogError("the list is gone");
    if (flaw == Flaw::Quits) Game::Current().Quit();
  }
};

ShakeRules RulesOf(ShakenShop& shop) {
  return {.monkey = {.isHome = [] { return true; },
                     .mustFindHome = [] { return true; },
                     .asksWhatCannotBeUndone = [] { return false; },
                     .waysOut = [] { return std::vector<std::string>(); }},
          .hasStruck = [&] { return shop.hasStruck; },
          .tellsOfFault = [](const std::string& error) { return Contains(error, "connection"); },
          .isPlayerTold = [&] { return shop.dialog->Active(); },
          .answers =
              [] {
                return std::vector<std::string>{"Try again", "OK"};
              },
          .repeats = "Try again",
          .checkAtHome =
              [&] {
                if (shop.flaw == Flaw::KeepsOldBalance) throw std::runtime_error("the old balance");
              }};
}

const RoadSteps testSteps{{"test shake", [](Road& road, const Words&) { Shake(road, RulesOf(Single<ShakenShop>())); }}};

struct Cell : RoadTest, testing::WithParamInterface<std::pair<Flaw, std::string>> {};

TEST_P(Cell, IsSoundOrSaysWhatIsWrong) {
  const auto& [flaw, complaint] = GetParam();
  ShakenShop& shop = Single<ShakenShop>();
  shop.flaw = flaw;
  game.ShowWritten(R"(<text text="All categories" at="top 0 160"/>)");
  shop.page = &game.ShowWritten(R"(<button text="Buy" at="center -400 0"/>)");
  shop.dialog = &game.ShowWritten(R"(<button text="OK" at="center 400 0"/>)");
  shop.page->Require<Button>().Clicked().Add([&] { shop.Buy(); });
  shop.dialog->Require<Button>().Clicked().Add([&] { shop.OnAnswer(); });
  // The text must equal the one in the rules' repeats. Otherwise the button keeps "OK", the other
  // of the two answers.
  if (shop.OffersSecondTry()) shop.dialog->GetDownward<Label>()->SetText("Try again");
  // The dialog has to start hidden, since isPlayerTold takes an active dialog as the sign that the
  // player was told.
  shop.dialog->SetActive(false);
  game.Server().Answer("/buy", "", 500);
  if (flaw == Flaw::LogsMore) game.ExpectError("the list is gone");

  const std::string told = Play("test shake\ntap Buy\nwait Bought");
  // HasSubstr finds an empty complaint in any text, so without this comparison a case that should
  // pass could fail unnoticed.
  EXPECT_EQ(told.empty(), complaint.empty()) << told;
  EXPECT_THAT(told, HasSubstr(complaint));
}

const std::pair<Flaw, std::string> Flaws[] = {
    {Flaw::None, ""},
    {Flaw::Recovers, ""},
    {Flaw::SaysNothing, "\"Bought\" didn't appear"},
    {Flaw::IsMadeGood, ""},
    {Flaw::RefusesSecondTry, "\"Bought\" didn't appear"},
    {Flaw::LeavesPageBlank, "The page is blank"},
    {Flaw::StaysBlocked, "doesn't come to rest"},
    {Flaw::LogsMore, "An error was logged: the list is gone"},
    {Flaw::KeepsOldBalance, "the old balance"},
    {Flaw::Quits, "The game has ended"},
};
INSTANTIATE_TEST_SUITE_P(Shake, Cell, testing::ValuesIn(Flaws));

}  // namespace
