/*
 * Plays the repair game against a scripted server, from the intro through the falling nut to the
 * result and the list of repaired aircraft. The fixture holds one set of rules and canned replies
 * for the rules, the play and the end of a game; a test changes the rules, sends them again and
 * then opens the intro or starts a game. The nut is mostly put where a test needs it, and a
 * multiplier other than zero in the shared score tells that it has landed. The percentages come
 * from the server's reply at the end of a game, while those during the fall are computed from the
 * rules.
 */
#include <gmock/gmock.h>

#include <map>

#include "engine/ui/Display.h"
#include "game/fleet/viz/Balancing.h"
#include "game/fleet/viz/Nut.h"
#include "game/fleet/viz/Playfield.h"
#include "game/fleet/viz/VizCamera.h"
#include "game/fleet/viz/VizGameCreator.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/VizScoreComputationHelper.h"
#include "game/world/records/Account.h"
#include "tests/support/PopupTest.h"
#include "tests/support/ScriptedAdverts.h"
#include "tests/support/ScriptedShop.h"

namespace {

using namespace APIJSON::MAINTENANCE;
using Engine::FindAsset;
using Engine::Rect;

// In the place of the cavern, which stands on a higher floor.
class RepairGameCavern : public CVPopupWithCat {
  FIELDS(RepairGameCavern, CVPopupWithCat)
  void InitWithParams(const Parameters& hash) override {
    // The base reads the parameters first; the same ones then choose the category.
    CVPopupWithCat::InitWithParams(hash);
    SwitchCat(hash);
  }
};
COMPONENT(RepairGameCavern)

struct RepairGame : PopupTest {
  // Everything a game asks for has an answer before the first screen opens, so a test replaces
  // just the replies it cares about.
  RepairGame() {
    game.AddAsset("progression/cavern/cavern", R"(<object name="Zuz Cavern" at="fill">
      <RepairGameCavern popupCategories="#Viz"/>
      <object at="fill 436 24 32 24"><object template="fleet/viz/intro"/></object>
    </object>)");
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    game.Server().Answer("/videoLog", R"({"status":1})");
    Put("ui/home/backkey", 0);
    host = Put("fleet/viz/host", 20);
    offer.irlDateTime = {"2026-06-01 12:00:00"};
    rules = {.isAuthorizeToPlay = true,
             .isFreeGame = true,
             .nextFreeGame = {"2026-06-01 15:30:00"},
             .costToPlay = 2,
             .nbOfAircraftsConcerned = 1200,
             .explainConversion = {{3, 1.5f}, {4, 1}},
             .travelCardBonus = {},
             .workshop = {}};
    Answer("/rules", offer);
    AnswerPlay({});
    VizEndGameResult ending;
    // The result page shows this as 8.00%, which many tests wait for as the sign that the reply
    // has come.
    ending.resume.repairRate = 8;
    // The name holds a tag on purpose: the list must show it as written and not read it as markup.
    ending.resume.aircraftsChecked = {{"<b>Ada", 4.5f, "2.0/5", {"A320"}, 12.5f}};
    Answer("/endGame", ending);
  }
  // Replaces the reply to the next start of a game; an empty config leaves its defaults.
  void AnswerPlay(GameConfig config) {
    VizPlayResult reply;
    reply.irlDateTime = offer.irlDateTime;
    reply.resume.gameConfig = std::move(config);
    Answer("/play", reply);
  }
  void OpenIntro() {
    // Sent anew each time, since tests change the rules after the constructor has registered them.
    Answer("/rules", offer);
    PopupOpener::OpenVizIntro();
    game.Seconds(1).WaitForRest();
  }
  void Begin() {
    // Goes past the intro, so neither cards nor adverts are asked for here.
    VizGameCreator::StartGame(false, rules);
    game.WaitFor("Drop").WaitForRest();
  }
  // Straight into that box.
  void Land(const char* box) {
    // The nut must be released before it is moved. It is put 150 above the box, and the wait ends
    // once the score has a multiplier.
    game.Tap("Drop");
    PutNut(Rect::Of(Part(box)).LocalPosition().XY() + Vector2(0, 150));
    game.Player().WaitUntil([&] { return score.Multiplier().Value() != 0; }, [] { return "It doesn't land"; });
  }
  void PutNut(Vector2 place) {
    auto& body = Part("Nut").Require<Engine::Body2D>();
    // Simulation is off during the move, so that the body starts again from its new place.
    body.SetSimulated(false);
    Rect::Of(body).SetLocalPosition(place);
    body.SetSimulated(true);
  }
  // Looks below the host, so it needs a running game: after the game is left the host has no
  // children.
  Object& Part(const char* name) const { return *Ref(host->FindBelow(name)); }
  VizGameManager& Manager() const { return host->RequireDownward<VizGameManager>(); }

  Object* host = nullptr;
  VizRulesResult offer;
  // A reference into the offer, which must therefore be declared first. Changes reach the game
  // with the next Answer or StartGame.
  VizRules& rules = offer.rulesOfTheGame;
  VizScoreData& score = *FindAsset<VizScoreData>("fleet/viz/score");
};

TEST(RepairScore, CountsTicketsAndObstaclesAndDividesByNoZero) {
  using VizScoreComputationHelper::ComputeRepairPourcent;
  // 6 / 3 × 1.5 gives 3 and the eight add 1, which makes 4.
  EXPECT_FLOAT_EQ(ComputeRepairPourcent({{3, 1.5f}, {4, 1}}, 6, 8), 4);
  // A pair with a count of 0 adds nothing instead of being divided by, so the 3 remains.
  EXPECT_FLOAT_EQ(ComputeRepairPourcent({{3, 1.5f}, {0, 1}}, 6, 8), 3);
  EXPECT_FLOAT_EQ(ComputeRepairPourcent({}, 6, 8), 0);
}

// ---------------------------------------------------------------- Before a game

TEST_F(RepairGame, IntroOffersWhatTheRulesAllow) {
  const struct {
    bool isAuthorized, isFree;
    int aircraft;
    const char* says;
    // The paid flag stands for two buttons, cards and advert, which come and go together.
    bool free, paid;
  } cases[] = {{true, true, 1200, "*1,200 aircraft*", true, false},
               {true, false, 3, "*03h 30m*", false, true},
               {true, true, 0, "None of your aircraft*", false, false},
               {false, false, 3, "*Closed today", false, false}};
  offer.fullErrorMessage = "Closed today";
  for (const auto& one : cases) {
    rules.isAuthorizeToPlay = one.isAuthorized;
    rules.isFreeGame = one.isFree;
    rules.nbOfAircraftsConcerned = one.aircraft;
    OpenIntro();
    EXPECT_TRUE(CanRead(one.says)) << Engine::DescribeScreen();
    EXPECT_EQ(CanRead("PlayFree"), one.free) << one.says;
    EXPECT_EQ(CanRead("PlayForCards"), one.paid) << one.says;
    EXPECT_EQ(CanRead("PlayAfterAdvert"), one.paid) << one.says;
  }
}

TEST_F(RepairGame, AToolboxFromTheShopIsThereAtOnce) {
  ScriptedShop shop;
  OpenIntro();
  // The two times lie on either side of the server's 12:00, so the bonus is valid now.
  rules.travelCardBonus = {2.5f, {"2026-06-01 14:00:00"}, {"2026-06-01 11:00:00"}};
  // Must come before the purchase, after which the open intro has to show the new bonus.
  Answer("/rules", offer);
  shop.Buy();
  game.WaitFor("*by 2.5.");
  EXPECT_EQ(game.Audio().Started(SoundConstants::Menus::Viz), 1) << "only the page's opening has its sound";
}

TEST_F(RepairGame, OnlyAWatchedAdvertOrEnoughCardsPayForAGame) {
  ScriptedAdverts& adverts = ScriptedAdverts::Use();
  // One card less than the game costs, so even a confirmed "Yes" may not start it.
  Single<ResourcesContainer>().TravelCards.SetValue(1);
  rules.isFreeGame = false;
  rules.travelCardBonus = {2.5f, {"2026-06-01 14:00:00"}, {"2026-06-01 11:00:00"}};
  OpenIntro();
  game.WaitFor("*by 2.5.").SavePicture("repair-game-toolbox");
  game.Tap("PlayForCards").Tap("Yes").Seconds(1).Back();
  adverts.outcome = ScriptedAdverts::Skipped;
  game.Tap("PlayAfterAdvert").Seconds(3);
  // Neither the missing card nor the skipped advert has led to a request.
  EXPECT_EQ(game.Server().Count("/play"), 0);
  adverts.outcome = ScriptedAdverts::Watched;
  game.Tap("PlayAfterAdvert")
      .WaitFor("Drop")
      .WaitFor("Repairs ×2.5")
      .WaitForRest()
      .SavePicture("repair-game-toolbox-course");
  EXPECT_EQ(game.Server().Last("/play").Field("hasSeenAds"), "True");
}

// ---------------------------------------------------------------- The course

TEST_F(RepairGame, EveryDropLandsAndEveryBoxIsHit) {
  Begin();
  // Counted before the drops and compared after them, to show that starting anew doesn't pile up
  // objects.
  const std::size_t objects = host->GetAllDownward<Rect>(true).size();
  // A fixed seed gives the same 200 drops in each run.
  Random& dice = Single<Random>() = Random(7);
  std::map<int, int> boxes;
  int slow = 0;
  constexpr int Drops = 200;
  for (int drop = 0; drop < Drops; ++drop) {
    // Routines of the previous drop must end before the course is set up again, or they would go
    // on into the new one.
    Manager().StopRoutines();
    Manager().InitGame();
    Manager().StartGame();
    PutNut({dice.Range(-610.f, 610.f), 520});
    // Long frames: only the steps cost.
    double seconds = 0;
    // Gives a drop up to 30 seconds of game time; the check below names the place where a nut got
    // stuck.
    for (; seconds < 30 && score.Multiplier().Value() == 0; seconds += 0.1) game.Game().Frame(0.1);
    ASSERT_NE(score.Multiplier().Value(), 0)
        << Rect::Of(Part("Nut")).LocalPosition().x << " " << Rect::Of(Part("Nut")).LocalPosition().y;
    slow += seconds > 5;
    // Turns x into one of seven boxes, each 200 wide from -700 on: -610 gives 0.45 and so box 0,
    // 610 gives 6.55 and so box 6.
    ++boxes[static_cast<int>((Rect::Of(Part("Nut")).LocalPosition().x + 700) / 200)];
  }
  EXPECT_GE(slow, Drops / 2);
  EXPECT_EQ(boxes.size(), 7u);
  EXPECT_EQ(host->GetAllDownward<Rect>(true).size(), objects);
  // More bodies than colliders would mean that earlier drops left some behind in the physics
  // world.
  EXPECT_LE(Part("Course").Require<Engine::PhysicsWorld>().BodyCount(),
            std::ssize(host->GetAllDownward<Engine::Collider2D>(true)));
}

TEST_F(RepairGame, PiecesCountOnceAndTheViewFollowsToTheBottom) {
  AnswerPlay({1, std::vector<CvCoinConfig>(6, {"anywhere"})});
  Begin();
  const auto& pieces = Part("Course").Require<VizInitGameManager>();
  const auto placeOf = [](const Component* piece) { return Rect::Of(*piece).LocalPosition().XY(); };
  game.Tap("Drop");
  // The second round touches the same two pieces again and must not change the percentage.
  for (int twice = 0; twice < 2; ++twice) {
    for (const Vector2 place :
         {placeOf(pieces.BonusHandlers()[0]), placeOf(pieces.ObstacleHandlers()[0]) + Vector2(0, 43)}) {
      PutNut(place);
      // A few frames for the physics to notice the contact.
      game.Frames(3);
    }
  }
  // One bonus is worth 0.5 and one obstacle 0.125; their sum 0.625 is shown as 0.63%. Counted
  // twice it would be 1.25%.
  EXPECT_EQ(Engine::ReadText(Part("Percent")), "0.63%");
  PutNut(Rect::Of(Part("Piston")).LocalPosition().XY());
  game.Frames(1);
  // Below the boxes' entrance, which ends the game and makes it send its result.
  PutNut({0, -900});
  game.WaitFor("8.00%");
  const auto& sent = game.Server().Last("/endGame");
  EXPECT_EQ(sent.Field("finalMultiplier") + sent.Field("zuredod") + sent.Field("withPiston"), "44True");
  EXPECT_EQ(Part("Course").Require<VizCameraManager>().Position().y, -518);
}

TEST_F(RepairGame, OneTapOfAFallTakesAnObstacleAway) {
  Begin();
  const auto pegs = Part("Course").Require<VizInitGameManager>().ObstacleHandlers();
  // Touches a little beside the peg's middle and tells whether its collider has been switched off.
  const auto tap = [&](std::size_t peg) {
    game.Player().TouchNow(Rect::Of(*pegs[peg]).Position().XY() + Vector2(30, 0));
    return !pegs[peg]->Object()->Require<Engine::Collider2D>().Enabled();
  };
  // Before the drop a tap takes nothing away.
  EXPECT_FALSE(tap(20));
  game.Tap("Drop");
  // A touch that meets no peg doesn't use up the one tap: peg 21 can still be removed after it.
  game.Player().TouchNow({960, 1000});
  EXPECT_TRUE(tap(21));
  EXPECT_FALSE(tap(22));
  EXPECT_FALSE(Part("Tip").Active());
  game.Frames(3).SavePicture("repair-game-smoke");
}

TEST_F(RepairGame, ANutThatLiesStillGetsAPush) {
  Begin();
  game.Tap("Drop");
  PutNut({-560, 380 + 42});  // balanced on a peg
  // The nut still lies on the peg after 6.5 seconds; within the next three it must have been
  // pushed off.
  game.Seconds(6.5);
  EXPECT_GT(Rect::Of(Part("Nut")).LocalPosition().y, 420);
  game.Seconds(3);
  EXPECT_LT(Rect::Of(Part("Nut")).LocalPosition().y, 400);
}

// ---------------------------------------------------------------- After a game

TEST_F(RepairGame, BackKeyWaitsForTheResultAndKeepsTheTotal) {
  Begin();
  Land("Box1");
  // Back is pressed while the result is still on its way, and must not lose it. The later Back
  // closes just the list of repairs, so the game goes on.
  game.BackNow().WaitFor("8.00%").Tap("SeeRepairs").WaitFor("A320 - <b>Ada").Back().WaitUntilGone("12.50%");
  EXPECT_TRUE(VizGameCreator::IsPlaying());
  game.Back().Frames(2);
  EXPECT_FALSE(VizGameCreator::IsPlaying());
  EXPECT_EQ(AudioManager::Instance().CurrentMiniGamePlayed(), AudioManager::MiniGamePlaying::None);
  // Leaving takes the whole course away from the host.
  EXPECT_EQ(host->ChildCount(), 0);

  Begin();
  // The total outlives a game that was left by the back key; LeaveGame below sets it to 0.
  EXPECT_EQ(Engine::ReadText(Part("Total")), "8.00%");
  Land("Box2");
  game.WaitFor("Repairs done").Tap("LeaveGame").Frames(2);
  EXPECT_EQ(score.TotalRepairPercent().Value(), 0);
}

TEST_F(RepairGame, PlaysAgainForExactlyEnoughCardsUntilAllIsRepaired) {
  Single<ResourcesContainer>().TravelCards.SetValue(2);
  Begin();
  Land("Box1");
  game.WaitFor("8.00%").Tap("AgainForCards").Tap("Yes").WaitFor("Drop");
  // The two cards are exactly the price, so nothing is left.
  EXPECT_EQ(Single<ResourcesContainer>().TravelCards.Value(), 0);
  // With no aircraft left in the rules, the next result may not offer another game.
  rules.nbOfAircraftsConcerned = 0;
  Answer("/rules", offer);
  Land("Box4");
  game.WaitFor("*as good as new*");
  EXPECT_FALSE(CanRead("AgainForCards") || CanRead("AgainAfterAdvert"));
  // Two games of 8 each; playing again keeps the sum.
  EXPECT_EQ(score.TotalRepairPercent().Value(), 16);
}

TEST_F(RepairGame, ListsAFleetOfThousandsFromItsTopEachTime) {
  VizEndGameResult ending;
  for (int i = 0; i < 3'000; ++i) ending.resume.aircraftsChecked.push_back({Format("No. {0}", i), 1, "", {"A320"}, 2});
  Answer("/endGame", ending);
  Begin();
  Land("Box1");
  game.WaitFor("SeeRepairs").Tap("SeeRepairs").WaitFor("A320 - No. 0");
  Part("RepairList").Require<RecyclerView>().ScrollToExtremity(RecyclerView::Direction::End);
  game.WaitFor("A320 - No. 2999");
  // Of 3,000 rows fewer than 30 exist as objects, because rows that scroll out are used again.
  EXPECT_LT(Part("RepairList").GetAllDownward<RidiridoRV::ViewHolder>(true).size(), 30u);
  // Opened again, the list starts at its top although it was left at the end.
  game.Back().Tap("SeeRepairs").WaitFor("A320 - No. 0");
}

TEST_F(RepairGame, ItsMusicLowersTheLobbysOnceAndEndsWithEveryWayOut) {
  constexpr const char* theme = "event:/Musiques/mainTenance_game";
  ScriptedAdverts::Use().outcome = ScriptedAdverts::Watched;
  // Four ways out: before the drop, during the fall, after a second game, and by logging out.
  const std::function<void()> waysOut[] = {[&] { game.Back(); }, [&] { game.Tap("Drop").Back(); },
                                           [&] {
                                             Land("Box1");
                                             game.WaitFor("8.00%").Tap("AgainAfterAdvert").WaitFor("Drop");
                                             Land("Box1");
                                             game.WaitFor("8.00%").Tap("LeaveGame");
                                           },
                                           [] { Connection::LogoutSubject().Next(); }};
  for (int visits = 0; const auto& leave : waysOut) {
    Begin();
    EXPECT_TRUE(game.Audio().IsPlaying(theme) && game.Audio().IsPlaying("snapshot:/openFlight")) << visits;
    leave();
    game.Frames(2);
    EXPECT_FALSE(game.Audio().IsPlaying(theme) || game.Audio().IsPlaying("snapshot:/openFlight")) << visits;
    // Counts this visit and compares in one step. The third way plays two games but may start the
    // music just once.
    EXPECT_EQ(game.Audio().Started(theme), ++visits);
  }
}

TEST_F(RepairGame, EndsWithARefusalAndWithTheLogout) {
  Begin();
  game.Tap("Drop");
  Connection::LogoutSubject().Next();
  EXPECT_FALSE(VizGameCreator::IsPlaying());

  // A status of 0 refuses the game; its message is shown and no game stays open.
  game.Server().Answer("/play", R"({"status":0,"errorCode":20,"message":"Not today"})");
  game.ExpectError("Not today");
  VizGameCreator::StartGame(false, rules);
  game.WaitFor("Not today");
  EXPECT_FALSE(VizGameCreator::IsPlaying());
}

TEST_F(RepairGame, BalancingPlaysOnWithoutTheServer) {
  Begin();
  // From here the game plays by itself to gather statistics.
  Manager().PlayGameDebugMode();
  PutNut({0, -900});
  game.Seconds(7);
  // One landing has been counted, and by now the next nut is already falling.
  EXPECT_EQ(FindAsset<VizDebugData>("fleet/viz/statistics")->Multipliers, (std::array{0, 0, 1}));
  EXPECT_TRUE(FindAsset<BooleanVariable>("fleet/viz/isFalling")->Value);
  EXPECT_EQ(game.Server().Count("/endGame"), 0);
}

}  // namespace
