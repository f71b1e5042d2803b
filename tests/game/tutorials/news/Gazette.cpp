/*
 * Tests the gazette in the right side panel: an article that runs out, a list of bonuses and a
 * choice between two answers that each bring something. The fixture builds the panel and a full
 * reply, which a test changes before Open() hands it to the server and opens the gazette. A
 * confirmed answer goes to the server, and the panel then makes way for a popup with the gain or
 * with the reason for a refusal.
 */
#include <gmock/gmock.h>

#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/Doors.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/world/records/News.h"
#include "tests/support/PopupTest.h"
#include "tests/support/Screens.h"

namespace {

using namespace APIJSON::GAZETTE;

struct Gazettes : PopupTest {
  Gazettes() {
    game.ShowWritten(R"(<object at="fill"><object name="RightPanel" at="right tall" width="880">
      <RightOverlayPanelManager panel="#RightPanel" headerHandler="#PanelHeader" events="ui/home/sideOverlay"><overlays><item value="#Gazette"/></overlays></RightOverlayPanelManager>
      <object name="PanelHeader" at="top wide" height="128"><SideOverlayHeaderHandler titleLabel="#PanelTitle" closeButton="#CloseIt"/>
        <text name="PanelTitle" at="fill"/><button name="CloseIt" at="right"/></object>
      <object at="fill 0 128 0 0"><object template="tutorials/news/gazette"/></object>
    </object></object>)");
    Put("tutorials/popups", 60);
    Put("ui/rewards/popups", 65);
    reply.gazette.hasEvent = true;
    reply.gazette.gazette = {.timeRemaining = 300, .title = "Runways of gold", .subTitle = "Below it"};
    // Only the second answer pays money and names a target, so the two cover both forms of the
    // message and of the payment.
    reply.gazette.gazette.reaction = {
        {.id = 5, .type = "aircraftPrice", .title = "Haggle", .bonusLabel = "-8 %"},
        {.id = 7, .type = "airlineDollars", .title = "Sell", .bonusLabel = "+1", .targetLabel = "Cash"}};
  }
  // Registers the reply at each call, so changes to it count from the next Open(). It returns the
  // game so that taps can follow directly.
  GameTest& Open() {
    Answer("/gazette/v2/article", reply);
    Doors::OpenGazette();
    return game.Seconds(0.5);
  }

  GazetteRequest reply;
};

TEST_F(Gazettes, TheArticleRunsOutAlsoWhileTheAppSleeps) {
  Open().WaitFor("Runways of gold");
  // One frame of 290 seconds stands for the time asleep. With the half second from opening, the
  // article still has a few of its 300 seconds left, and the next 10 take it past the end. The
  // short frame after each lets the panel catch up.
  game.Game().Frame(290);
  game.Frames(1);
  EXPECT_TRUE(CanRead("Runways of gold"));
  game.Game().Frame(10);
  game.Frames(1);
  EXPECT_FALSE(CanRead("Runways of gold"));
  EXPECT_TRUE(CanRead(Translation("Gazette/None")));
}

TEST_F(Gazettes, WithoutAnArticleThereAreStillBonuses) {
  reply.gazette.hasEvent = false;
  // The group without bonuses leaves nothing behind, not even a separator. Of "Never" only the
  // text "for a day" is shown, and "R$" must not appear in its raw form.
  reply.bonus = {{"a", "", {{"Aircraft", "5 R$"}, {"Never", "for a day"}}}, {"empty", "", {}}};
  Open().WaitFor(Translation("Gazette/None"));
  game.Tap("BonusesTab").WaitFor("Aircraft");
  EXPECT_TRUE(CanRead("*for a day"));
  EXPECT_FALSE(CanRead("Never") || CanRead("*R$*") || CanRead("Separator"));
  EXPECT_FALSE(CanRead("ActiveHead"));
}

TEST_F(Gazettes, AnAnswerIsShownInsteadOfTheChoice) {
  // The id 7 belongs to "Sell", which is shown in place of the choice. The id 9 matches neither
  // answer, so neither a made choice nor an open one appears.
  reply.gazette.reactionChoice = 7;
  Open().WaitFor("Sell");
  EXPECT_FALSE(CanRead("Reaction"));
  reply.gazette.reactionChoice = 9;  // nobody knows it
  Open();
  EXPECT_FALSE(CanRead("ChoiceMade") || CanRead("Reaction"));
}

TEST_F(Gazettes, AnAnswerIsSentOnceItIsConfirmedAndPays) {
  // Adds up over both rounds and is not reset. The expected 0 and then 1 hold only because
  // "Haggle", which pays no money, comes first.
  std::size_t bursts = 0;
  Lifetime doors;
  Doors::PrepareCurrencyParticles.Open(doors, [&](const auto& parameters, bool) { bursts += parameters.size(); });
  game.Server().Answer("/gazette/v2/validate", R"({"status":1})");
  for (const auto& [title, id, paysMoney, said] :
       {std::tuple{"Haggle", "5", 0u, "-8 %"}, {"Sell", "7", 1u, "Cash: +1"}}) {
    Open().Tap(title).Tap("NotYet");
    // Counted after the question was put off once, so the one request more belongs to the
    // confirmed tap.
    const int calls = game.Server().Count("/gazette/v2/validate");
    // Without a target the message ends in the bonus alone, "-8 %". With one it is target, colon
    // and bonus: "Cash: +1".
    game.Tap(title).Tap(Translation("Gazette/Confirm/Yes")).WaitFor("*" + std::string(said));
    EXPECT_EQ(game.Server().Count("/gazette/v2/validate"), calls + 1);
    EXPECT_EQ(game.Server().Last("/gazette/v2/validate").Field("reactionId"), id);
    EXPECT_EQ(bursts, paysMoney);
    EXPECT_FALSE(RightOverlayPanelManager::Instance()->IsOpen());
    // The popup has to be gone before the next round opens the panel again.
    game.Tap(Translation("BaseTranslation/Ok")).Seconds(1);
  }
}

TEST_F(Gazettes, TheQuestionGoesWithThePlayer) {
  Open().Tap("Haggle").WaitFor(Translation("Gazette/Confirm/Yes"));
  // A logout takes the open question away without an answer to it.
  Connection::LogoutSubject().Next();
  game.WaitUntilGone(Translation("Gazette/Confirm/Yes"));
}

TEST_F(Gazettes, ARefusedAnswerClosesThePanelWithItsReason) {
  game.Server().Answer("/gazette/v2/validate", R"({"status":0,"errorCode":20,"message":"Too late"})");
  // The refusal is logged twice under different tags, so both lines are expected. The player sees
  // only the message.
  game.ExpectError("[Web]: Too late");
  game.ExpectError("[WebRelease]: Too late");
  Open().Tap("Haggle").Tap(Translation("Gazette/Confirm/Yes")).WaitFor("Too late");
  EXPECT_FALSE(RightOverlayPanelManager::Instance()->IsOpen());
}

}  // namespace
