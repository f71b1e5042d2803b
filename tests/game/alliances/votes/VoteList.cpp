/*
 * Drives the alliance's vote tab on a scripted server and checks what a player can read, tap and
 * send. Tests put votes into pages and open the tab; a cast vote goes to a second handler, which
 * returns it with changed numbers that the screen must then follow. Both handlers read pages when
 * a request comes in, not when they are set up, so a test can change the votes and load them again
 * by reopening the tab.
 */
#include "game/alliances/state/Selections.h"
#include "game/alliances/votes/Votes.h"
#include "tests/game/alliances/money/TreasuryTabs.h"

namespace {

using APIJSON::VOTES::VoteRaw;

struct VotesTab : TreasuryTabs {
  static constexpr const char* Choose = "/votes/choose";

  VotesTab() {
    game.Show("notifications/handlers");
    Answer("/arroundtheworld", CV_JSON_Alliance::ClustersByCountriesBase());
    game.Server().AnswerWith("/votes/list", [this](const auto& call) {
      APIJSON::VOTES::VoteListBase reply;
      reply.voteTypes = {{"leader"}, {"headquarter"}, {"campaign_rerollpool"}, {"campaign_invest"}};
      reply.paging.pageCount = static_cast<int>(pages.size());
      // Pages count from 1: page 2 reads pages[1]. With pages left empty, page 1 is already past
      // the end and the reply carries no votes.
      const auto page = static_cast<std::size_t>(Engine::ParseInt32(call.Query("page")).value());
      if (page <= pages.size()) reply.votes = pages[page - 1];
      return Engine::ScriptedWebClient::Reply(Told(reply));
    });
    game.Server().AnswerWith(Choose, [this](const auto& call) {
      APIJSON::VOTES::VoteChooseBase reply;
      // Only the last page is searched, so a vote that a test casts has to be there.
      reply.vote = *std::ranges::find(pages.back(), Engine::ParseInt32(call.Field("voteId")), &VoteRaw::id);
      reply.vote.selfVote = reply.vote.currentBest = Engine::ParseInt32(call.Field("choiceValue")).value();
      reply.vote.airlineCanVote = false;
      // Turnout rises from 5 of 8 (62.5%, read as 62%) to 7 of 8 (87.5%, read as 88%), which is
      // how tests see that the reply reached the screen.
      reply.vote.countVoters = 7;
      return Engine::ScriptedWebClient::Reply(Told(reply));
    });
  }

  // The value of "Yes" is the entity itself, 70 for entity 70, or 1 when the default -1 says there
  // is none. "No" is 0.
  static VoteRaw Dual(int id, const char* kind, int entity = -1) {
    return {.id = id,
            .typeKey = kind,
            .expireIn = -1,
            .entityId = entity,
            .choices = {{"No", 0, 10}, {"Yes", std::max(entity, 1), 30}},
            .maxVoters = 8,
            .countVoters = 5,
            .cost = 1000,
            .airlineCanVote = true};
  }
  static VoteRaw Election(int id) {
    VoteRaw vote = Dual(id, "leader");
    vote.choices = {{"<b>Ada", 8, 1}, {"Émile", 912, 3}};
    return vote;
  }
  void Open() { TreasuryTabs::Open("votes", "votes/tab"); }

  std::vector<std::vector<VoteRaw>> pages;
};

TEST_F(VotesTab, AVoteWithoutATemplateHasNoRow) {
  pages = {{Dual(1, "campaign_invest"), Dual(2, "unknown")}, {Dual(3, "headquarter", 70)}};
  Open();
  game.WaitFor("France").WaitFor("62%").Seconds(1);
  EXPECT_EQ(game.Server().Count("/votes/list"), 2);
  EXPECT_FALSE(CanRead("Waiting"));
}

TEST_F(VotesTab, TwoReadersOfTheListTakeTurns) {
  int answers = 0;
  // Both readers want page 1 before the tab asks for it too; neither may be dropped when the other
  // is served.
  for (int i = 0; i < 2; ++i) VotesListInTurn(1) | Subscribe([&] { ++answers; });
  Open();
  game.WaitFor("There has been no vote yet");
  EXPECT_EQ(answers, 2);
}

TEST_F(VotesTab, ACastVoteShowsInItsRowAndInTheDetails) {
  pages = {{Dual(3, "headquarter", 70)}};
  Open();
  game.Tap("France").WaitFor("CDG").Tap("VoteInFavor", "VoteDetails").WaitUntilGone("62%").WaitFor("88%");
  EXPECT_EQ(Sent(Choose, "choiceValue"), "70");
  // The reply to the cast vote sets airlineCanVote to false, so the other button must stop working
  // as well.
  EXPECT_FALSE(Works("VoteAgainst"));
  EXPECT_FALSE(CanRead("Not enough money"));
  Back().Frames(3);
  EXPECT_FALSE(TheStore<SelectedVote>().Value());
}

TEST_F(VotesTab, WhoVotesForWhatTheTreasuryCannotPayIsWarned) {
  // One less than the 1000 a vote costs. The warning doesn't hold the vote back: its choice is
  // still sent.
  own.allianceProfile.money = 999;
  pages = {{Dual(4, "campaign_rerollpool")}};
  Open();
  game.Tap("VoteInFavor").WaitFor("Not enough money");
  EXPECT_EQ(Sent(Choose, "choiceValue"), "1");
}

TEST_F(VotesTab, TheChosenMemberBelongsToHisVote) {
  pages = {{Election(5), Election(6)}};
  // 1 voter of 8 reads as 12%, which tells this row from the first one with its 62%.
  pages[0][1].countVoters = 1;
  Open();
  EXPECT_FALSE(Works("VoteForCandidate", "62%"));
  game.Tap("Candidate", "62%");
  EXPECT_FALSE(CanRead("Doria"));
  // Émile is picked in vote 6 after Ada in vote 5. Sending vote 5 must still send Ada's 8, so a
  // pick in one vote may not replace that in another.
  game.Tap("<b>Ada").Tap("Candidate", "12%").Tap("Émile").Tap("VoteForCandidate", "62%");
  game.WaitFor("Your choice: <b>Ada").WaitFor("2/2");
  EXPECT_EQ(Sent(Choose, "voteId"), "5");
  EXPECT_EQ(Sent(Choose, "choiceValue"), "8");
  EXPECT_FALSE(Works("Candidate", "88%"));
}

TEST_F(VotesTab, AVoteExpiresOnlyWhenItsCountdownEnds) {
  pages = {{Dual(3, "headquarter", 70)}};
  pages[0][0].expireIn = 6;
  Open();
  game.Tap("France");
  // Leaving the details and coming back while the 6 are still running must not end the vote early.
  Back().Tap("France").Frames(5);
  EXPECT_TRUE(CanRead("Vote in progress"));
  EXPECT_FALSE(CanRead("Completed"));
  game.WaitUntilGone("Vote in progress").WaitFor("Completed");
}

TEST_F(VotesTab, AFinishedVoteSaysHowItEnded) {
  const auto finished = [](int best, const char* canceledBy) {
    VoteRaw vote = Dual(3, "headquarter", 70);
    // With maxVoters at 0 and countVoters still 5, the turnout has to read 0% instead of coming
    // from a division by zero.
    vote.expireIn = vote.maxVoters = 0;
    vote.currentBest = best;
    vote.canceledBy = canceledBy;
    vote.isValidated = vote.canceledBy.empty();
    return vote;
  };
  Open();
  for (const auto& [vote, status] : {std::pair(finished(70, ""), "Accepted: *"),
                                     {finished(0, ""), "Rejected: *"},
                                     {finished(70, "no_money"), "Cancelled: *"}}) {
    pages = {{vote}};
    Tab("votes").Close();
    game.Frames(2);
    Tab("votes").Open(ScreenLayer::LeftPanel);
    game.Tap("France").Seconds(2);
    EXPECT_TRUE(CanRead(status)) << status;
    EXPECT_TRUE(CanRead("0%"));
  }
}

TEST_F(VotesTab, AResultThatIsNewBringsTheAllianceUpToDate) {
  pages = {{Dual(3, "headquarter", 70)}};
  Open();
  game.WaitFor("France");
  // Closing the tab, letting two frames pass and opening it again makes it load the list anew.
  const auto comeBack = [&] {
    Tab("votes").Close();
    game.Frames(2);
    Tab("votes").Open(ScreenLayer::LeftPanel);
    game.Seconds(1);
  };
  comeBack();
  EXPECT_EQ(game.Server().Count("/alliance/myAlliance"), 1);

  pages[0][0].isValidated = true;
  // The first return finds the result new and fetches the alliance a second time; the next one
  // sees the same result and must not fetch it again.
  comeBack();
  comeBack();
  EXPECT_EQ(game.Server().Count("/alliance/myAlliance"), 2);
}

}  // namespace
