/*
 * Plays short roads, which are scripts of taps, typing, waiting and pictures, against small
 * screens. Play in RoadTest writes the steps to a file, runs them and returns the output if they
 * fail, so an empty string is success. Steps for the tests leave their words in the shared list
 * "said", and list buttons the name of their row, which shows what was reached and in which order.
 */
#include "engine/base/Text.h"
#include "engine/host/RoadWebClient.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Rest.h"
#include "engine/ui/Button.h"
#include "engine/ui/Display.h"
#include "tests/engine/host/RoadTest.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Stands outside the fixture because the steps below are set up before any test runs and capture
// nothing; the fixture's constructor empties it.
std::vector<std::string> said;

const RoadSteps testSteps{
    {"say WORDS...", [](Road&, const Words& words) { said.push_back(Join(words.all, "|")); }},
    {"say nothing", [](Road&, const Words&) { said.emplace_back("-"); }},
};

struct Roads : RoadTest {
  Roads() { said.clear(); }

  // Thirty rows, of which the third has no button.
  Object& ShowList() {
    std::string rows;
    for (int i = 1; i <= 30; ++i) {
      rows += Format(R"(<row name="Row{0}" size="800 120"><text text="Airport {0}."/>{1}</row>)", i,
                     i == 3 ? "" : R"(<button text="Buy"/>)");
    }
    Object& list = game.ShowWritten(R"(<scroll size="800 600"><column>)" + rows + "</column></scroll>");
    for (Button* button : list.GetAllDownward<Button>()) {
      button->Clicked().Add([button] { said.push_back(button->Object()->Parent()->Name()); });
    }
    return list;
  }

  Lifetime lifetime;
};

TEST_F(Roads, DriveTheScreenLikeAPerson) {
  game.Show("ui/demo/controls");
  EXPECT_EQ(Play("# a comment\n"
                 "tap \"Notify me\"  # another one\n"
                 "type \"Filled\" \"Air \\\"One\\\"!\"\n"
                 "key backspace\n"
                 "expect Filled \"Air \\\"One\\\"\"\n"
                 "expect Filled \"A*One*\"\n"
                 "restart\n"
                 "shot done\n"),
            "");
  // Steps count from 0 and the comment line isn't one, so restart is step 5. It hands over the
  // number of the step after it, where a new run would go on.
  EXPECT_EQ(restartedAt, 6);
  EXPECT_THAT(shots, ElementsAre("done"));
}

TEST_F(Roads, FailAtAPictureThatReadsBadly) {
  game.ShowWritten(R"(<text text="Only #PRICE"/>)");
  EXPECT_EQ(Play("shot now sliding"), "");
  game.ExpectError("has a placeholder left");
  EXPECT_THAT(Play("shot still"), testing::HasSubstr("has a placeholder left"));
}

TEST_F(Roads, FailWhereAPersonWouldBeStuck) {
  game.ShowWritten(R"(<column><text name="Title" text="Buy a hub"/><button text="Sell" interactable="false"/>
                      <button text="Go"/></column>)");
  vocabulary = {.texts = {"Buy", "Buy a hub"}, .names = {"Loader"}};
  // "a hub" is found as a part of the title, but Buy is a whole text of the vocabulary and so
  // isn't taken for "Buy a hub". Loader passes as gone because the vocabulary knows the name,
  // unlike Loadr below.
  EXPECT_EQ(Play("wait \"a hub\"\ngone Buy\ngone Loader\nwait \"Buy*\""), "");
  const std::pair<const char*, const char*> cases[] = {
      {"tap Sell", "is disabled"},
      {"tap Lease", "isn't on the screen"},
      {"tap Title", "Nothing took the tap"},
      {"type Go abc", "takes no text"},
      {"back", "Nothing took the back key"},
      {"wait Buy", "didn't appear"},
      {"gone Title 1", "is still there"},
      {"gone Loadr", "no such text or name"},
      {"expect Title \"Buy*route\"", "says \"Buy a hub\""},
      {"scroll to Lease", "No list leads"},
      {"release", "No finger is down"},
  };
  for (const auto& [step, complaint] : cases) {
    shots.clear();
    const std::string told = Play("frames 1\n" + std::string(step));
    EXPECT_THAT(told, testing::AllOf(HasSubstr("test.road:2: "), HasSubstr("\"Sell\""), HasSubstr(complaint))) << step;
    EXPECT_THAT(shots, ElementsAre("failed"));
  }
}

TEST_F(Roads, AreReadWithWhatTheyInclude) {
  WriteFile(game.Folder() / "twice.steps", "say $1\nsay \"$2 costs $100\"");
  // Starting at step 1 skips the bare "say nothing"; the quoted word isn't the keyword, so it goes
  // to the general step. "a b" stays one word when it replaces $1, and $100 isn't read as $1 with
  // two zeros.
  EXPECT_EQ(Play("say nothing\nsay \"nothing\"\ninclude twice \"a b\" c\nsay x y", 1), "");
  EXPECT_THAT(said, ElementsAre("nothing", "a b", "c costs $100", "x|y"));

  for (const char* mistake :
       {"fly away", "tap \"open", "tap a b", "move a 1", "include twice a", "include test.road"}) {
    WriteFile(game.Folder() / "test.road", mistake);
    EXPECT_THROW(ReadRoad(game.Folder() / "test.road"), std::runtime_error) << mistake;
  }
}

TEST_F(Roads, WaitForRestButNotForEndlessMotion) {
  ShowList();
  const Clock& clock = game.Game().Clock();
  double busyUntil = 1;
  Single<Rest>().NotWhile(lifetime, "the map flies", [&] { return clock.Time() < busyUntil; });
  // This tween loops without end, so a road that waited for it would never come to rest.
  Animate(lifetime, 0.f, 1.f, 0.5, [](float) {}).Loops(-1);

  EXPECT_EQ(Play("tap now Buy\nshot now early"), "");
  EXPECT_LT(clock.Time(), 0.5);
  const Tween slide = Animate(lifetime, 0.f, 1.f, 1.5, [](float) {});
  EXPECT_EQ(Play("shot late"), "");
  EXPECT_FALSE(slide.Running());
  // The slide starts before 0.5 and takes 1.5 seconds, so it ends before 2.0. The picture has to
  // wait for it, but not much longer.
  EXPECT_LT(clock.Time(), 2.2);

  busyUntil = 100;
  EXPECT_THAT(Play("tap Buy"), HasSubstr("doesn't come to rest: the map flies"));
  // The one entry comes from "tap now"; the tap that waited in vain never reached the button.
  EXPECT_EQ(said.size(), 1u);
}

TEST_F(Roads, ChooseRowsAndScrollToThem) {
  game.ShowWritten(R"(<input name="Search" at="top 0 0"/>)");
  ShowList();
  // Row 30 lies far below the 600 units that the list shows, as its rows are 120 high. What was
  // typed into the search field mustn't pass for it.
  EXPECT_THAT(Play("type Search \"airport 30.\"\nwait \"Airport 30.\""), HasSubstr("didn't appear"));
  // Row 3 has no button, and the tap has to fail rather than take that of a neighbour.
  EXPECT_THAT(Play("tap Buy in \"Airport 3.\""), HasSubstr("isn't on the screen"));
  EXPECT_EQ(Play("double tap Buy in \"Airport 2.\"\n"
                 "scroll to \"Airport 27.\"\ntap Buy in \"Airport 27.\"\n"
                 "scroll to \"Airport 4.\"\ntap Buy in \"Airport 4.\""),
            "");
  EXPECT_THAT(said, ElementsAre("Row2", "Row2", "Row27", "Row4"));
}

TEST_F(Roads, MoveFingers) {
  game.Device().screen.size = {2436, 1125};
  game.ShowWritten(R"(<object at="fill"><button text="From" at="center -300 0"/><text text="To" at="center 300 0"/>
                      </object>)");
  std::vector<std::vector<Vector2>> frames;  // of those with fingers
  game.Game().EachFrame(Phase::Update, lifetime, [&] {
    std::vector<Vector2> fingers;
    // The touches are in pixels of a 2436 × 1125 screen; the expected places below are in design
    // units.
    for (const Touch& touch : Single<Display>().Input().Touches()) fingers.push_back(Player::InDesign(touch.place));
    if (!fingers.empty()) frames.push_back(fingers);
  });

  EXPECT_EQ(Play("press From\nmove To 0 100\nrelease"), "");
  // The centre is at 960, 540 in design units: From stands at 960 − 300 = 660, and the finger ends
  // at 960 + 300 = 1260 and 540 + 100 = 640.
  EXPECT_LT(Distance(frames.front()[0], {660, 540}), 20);
  EXPECT_LT(Distance(frames.back()[0], {1260, 640}), 20);

  frames.clear();
  EXPECT_EQ(Play("pinch 2"), "");
  EXPECT_NEAR(Distance(frames.back()[0], frames.back()[1]) / Distance(frames[0][0], frames[0][1]), 2, 0.01);

  frames.clear();
  EXPECT_EQ(Play("hold From 2"), "");
  EXPECT_NEAR(frames.size(), 62, 2);
}

TEST(RoadWebClient, TellsTheTimeAndHoldsASlowReplyForTheGamesSeconds) {
  GameTest game;
  RoadWebClient web(game.Server());
  game.Server().AnswerWith("/slow", [](const auto&) {
    WebReply reply = ScriptedWebClient::Reply("late");
    reply.headers.push_back({RoadWebClient::HoldHeader, "5"});
    return reply;
  });
  const auto request = web.Send(WebCall::Get("http://server/slow"));
  EXPECT_EQ(request->Call().headers.at(0).value, "1780315200000");
  // The reply is held for 5 seconds of the game's clock: at 4.9 a poll must leave the request
  // open, and at 5.1 the next one delivers it.
  game.Seconds(4.9);
  web.Poll();
  EXPECT_FALSE(request->IsDone());
  game.Seconds(0.2);
  web.Poll();
  EXPECT_EQ(request->Body(), "late");
}

}  // namespace
