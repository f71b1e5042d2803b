/*
 * Shows one egg and the caller that fetches the season's gifts, then checks when the gifts are
 * requested and when the egg can be seen, tapped and taken. AddGift fills the reply, and Load
 * registers it and updates the loading data, which sets off the first request. Gifts are judged
 * against the reply's clock, noon on 1 June, so the dates in each test are to be read relative to
 * that. A logout empties the data, and Load has to run again before an egg can return.
 */
#include "engine/ui/Display.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/progression/festivities/FestivitiesData.h"
#include "game/ui/Doors.h"
#include "game/world/LoadingContainer.h"
#include "game/world/records/Account.h"
#include "tests/support/PopupTest.h"
#include "tests/support/ScriptedAdverts.h"

namespace {

using namespace API_CV::CV_JSON::CV_JSON_FestivityEvent;

struct SeasonGifts : PopupTest {
  SeasonGifts() {
    APIJSON::USER::AuthenticatedUser::SetInstance({});
    game.Server().Answer("/videoLog", R"({"status":1})");
    Put("ui/home/backkey", 0);
    adverts = &ScriptedAdverts::Use();
    reply.irlDateTime = {"2026-06-01 12:00:00"};
    game.ShowWritten(R"(<object at="fill"><FestivitiesEventsCaller/>
      <object template="progression/festivities/egg" at="center" matchingGiftId="1"/></object>)");
  }
  // The first call also creates the event that holds the gifts. The returned reference points into
  // a vector, so adding another gift can invalidate it.
  FestivityEventGift& AddGift(int id, const char* start, const char* end) {
    if (reply.events.empty()) reply.events.push_back({.type = "easter"});
    FestivityEventGift gift{.id = id, .startDate = {start}, .endDate = {end}};
    gift.conf = {-1, "tc"};
    gift.effect.effectType = "travelCardBonus";
    gift.effect.label = "5 cards";
    return reply.events.front().gifts.emplace_back(gift);
  }
  void Load() {
    Answer("/festivity-event/", reply);
    Single<LoadingContainer>().UpdateLoading2({});
    game.Seconds(0.5);
  }
  int Asked() { return game.Server().Count("/festivity-event/"); }

  FestivityEventRaw reply;
  ScriptedAdverts* adverts = nullptr;
};

TEST_F(SeasonGifts, AreAskedForEveryFiveMinutesWhileThePlayerIsThere) {
  // Regaining focus before the first loading must not send a request.
  game.Game().SetFocus(false);
  game.Game().SetFocus(true);
  game.Frames(5);
  EXPECT_EQ(Asked(), 0);
  Load();
  EXPECT_EQ(Asked(), 1);
  // One second more than the five minutes between two requests.
  game.Seconds(301);
  EXPECT_EQ(Asked(), 2);
  game.Game().SetFocus(false);
  game.Seconds(301);
  EXPECT_EQ(Asked(), 2);
  // While the focus was away the interval passed without a request; its return asks within a few
  // frames instead of waiting for the next interval.
  game.Game().SetFocus(true);
  game.Frames(5);
  EXPECT_EQ(Asked(), 3);
  Connection::LogoutSubject().Next({});
  game.Seconds(301);
  EXPECT_EQ(Asked(), 3);
  EXPECT_FALSE(FestivitiesEventsDataScriptable::Instance().Data().Value());
}

TEST_F(SeasonGifts, APlaceShowsTheGiftThatHasBegunFirst) {
  // At noon the rows stand for: a gift for any place (-1), for this egg's place 1, for another
  // place, already taken, over since 11:00, and not begun until 12:30.
  const struct {
    const char* start;
    const char* end;
    int place;
    bool isTaken, isShown;
  } cases[] = {{"2026-06-01 11:00:00", "2026-06-01 13:00:00", -1, false, true},
               {"2026-06-01 11:00:00", "2026-06-01 13:00:00", 1, false, true},
               {"2026-06-01 11:00:00", "2026-06-01 13:00:00", 2, false, false},
               {"2026-06-01 11:00:00", "2026-06-01 13:00:00", -1, true, false},
               {"2026-06-01 10:00:00", "2026-06-01 11:00:00", -1, false, false},
               {"2026-06-01 12:30:00", "2026-06-01 13:00:00", -1, false, false}};
  for (const auto& one : cases) {
    reply.events.clear();
    FestivityEventGift& gift = AddGift(1, one.start, one.end);
    gift.conf.giftId = one.place;
    if (one.isTaken) gift.consumedAt = {"2026-06-01 11:30:00"};
    Load();
    EXPECT_EQ(CanRead("Egg"), one.isShown) << one.start << " " << one.place;
  }
}

TEST_F(SeasonGifts, AnEggAppearsWhenItsTimeHasCome) {
  AddGift(1, "2026-06-01 12:00:05", "2026-06-01 13:00:00");
  Load();
  EXPECT_FALSE(CanRead("Egg"));
  // Load has used half a second, so this reaches 12:00:06.5, past the start at 12:00:05. That is
  // far below five minutes, so the egg has to appear from data already loaded.
  game.Seconds(6);
  EXPECT_TRUE(CanRead("Egg"));
}

TEST_F(SeasonGifts, OneTapOpensOneDialogAndAFailedAdvertStillGives) {
  AddGift(7, "2026-06-01 11:00:00", "2026-06-01 13:00:00");
  Load();
  game.Tap("Egg").TapNow("Egg").WaitFor("You have found an egg!").WaitForRest();
  // Going back once must remove the text altogether; a second dialog opened by the quick second
  // tap would still show it.
  game.Back().WaitUntilGone("You have found an egg!");
  game.Tap("Egg").WaitFor("You have found an egg!");
  reply.events.front().gifts.front().consumedAt = {"2026-06-01 12:00:00"};
  Answer("/festivity-event/consume", reply);
  adverts->outcome = ScriptedAdverts::NoFill;
  game.Tap("Keep").Tap("OK").WaitFor("Congratulations!").WaitFor("*5 cards*");
  EXPECT_EQ(game.Server().Last("/festivity-event/consume").Field("giftId"), "7");
  // The advert had no fill, yet the request reports it as seen and the gift is given.
  EXPECT_EQ(game.Server().Last("/festivity-event/consume").Field("hasSeenAds"), "True");
  game.Tap("OK").WaitForRest();
  EXPECT_FALSE(CanRead("Egg"));
}

TEST_F(SeasonGifts, ATakenGiftStaysAwayWhenAnOlderQuestionIsAnsweredLate) {
  AddGift(7, "2026-06-01 11:00:00", "2026-06-01 13:00:00");
  Load();
  game.Server().Hold("/festivity-event/");
  game.Game().SetFocus(false);
  game.Game().SetFocus(true);  // as after an advert
  game.Frames(2);
  // The late answer has to be pending at this point, or the rest would prove nothing. Held
  // requests count as soon as they are sent.
  ASSERT_EQ(Asked(), 2);
  // A copy, so that the held reply still describes the gift as free when it is released after the
  // newer data.
  FestivityEventRaw taken = reply;
  taken.events.front().gifts.front().consumedAt = {"2026-06-01 12:00:00"};
  FestivitiesEventsDataScriptable::Instance().SetData(FestivitiesEventsDataScriptable::Model(taken));
  game.Server().Release();
  game.Server().Hold("/images/");
  game.Seconds(0.5);
  EXPECT_FALSE(CanRead("Egg"));
}

TEST_F(SeasonGifts, AnEggCanBeTappedAgainAfterALogoutDuringItsRequest) {
  AddGift(7, "2026-06-01 11:00:00", "2026-06-01 13:00:00");
  Load();
  game.Server().Hold("/festivity-event/consume");
  game.Tap("Egg").Tap("Keep").Seconds(3);
  EXPECT_EQ(game.Server().Count("/festivity-event/consume"), 1);
  // The request is still unanswered. Logging out must end the egg's wait for it, or the tap after
  // the new loading would open nothing.
  Connection::LogoutSubject().Next({});
  Load();
  game.Tap("Egg").WaitFor("You have found an egg!");
}

TEST_F(SeasonGifts, ARefusedGiftCanBeTappedAgainAndTheTutorialLocksIt) {
  AddGift(7, "2026-06-01 11:00:00", "2026-06-01 13:00:00");
  Load();
  KeepPopupsAfterFailures();
  game.ExpectError("Too late");
  game.Server().Answer("/festivity-event/consume", R"({"status":0,"message":"Too late"})");
  game.Tap("Egg").Tap("Keep").WaitFor("Too late").Tap("OK").Tap("Egg").WaitFor("You have found an egg!").Back();
  game.WaitForRest();
  // The same egg opened its dialog a moment ago, so only the tutorial flag can keep it shut now.
  Single<API_CV_Info>().IsInTuto = true;
  game.Tap("Egg").Seconds(1);
  EXPECT_FALSE(CanRead("You have found an egg!"));
}

}  // namespace
