/*
 * Plays the repair game against the local server: who may start one, what it costs and how a
 * result lowers an aircraft's wear. Tests set up an airline with Begin, send encrypted forms to
 * the play and endGame addresses, and judge the replies, the rules or the card balance. A form
 * that is kept and sent again counts as a repeat of one request, while a newly built form counts
 * as a new one. The server keeps its state between calls, so the order of steps within a test
 * matters.
 */
#include <gtest/gtest.h>

#include "game/api/PayloadEncryption.h"
#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/Viz.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace APIJSON::MAINTENANCE;

struct RepairGames : testing::Test, Visitor {
  // The extra fields go in front of the fixed ones, so a text that isn't empty has to end in a
  // comma.
  void Begin(const std::string& more = "") {
    PlayAirline(more + R"("travelCards":3,"zuRedod":0,"hubs":[{"iata":"CDG"}],
        "aircraft":[{"hub":"CDG","model":"A320","name":"Ada","wear":20,"isPlanned":false}])");
  }
  template <class Data>
  static Engine::WebForm Form(const Data& data) {
    return Engine::WebForm().Add("data", OpenSSLEncryptionWebAPIUtils::GetEncryptedFullHash(
                                             Engine::ToJson(data), ConnectionSettings().prodServerKey));
  }
  Engine::WebForm Asking(bool afterAdvert = false) const {
    return Form(VizPlayData{airline, afterAdvert ? "true" : "false"});
  }
  VizRulesResult Rules() { return Get<VizRulesResult>("/maintenance/viz/2.0.1/rules"); }
  VizPlayResult Start(const Engine::WebForm& form) { return Post<VizPlayResult>("/maintenance/viz/2.0.1/play", form); }
  VizEndGameResult End(const Engine::WebForm& form) {
    return Post<VizEndGameResult>("/maintenance/viz/2.0.1/endGame", form);
  }
  Local::Money Cards() {
    Local::Money cards = 0;
    WithAirline([&](Local::State& state, const Local::Airline& own) {
      cards = Balance(state, own, CurrencyType::TravelCards);
    });
    return cards;
  }
};

TEST_F(RepairGames, OneADayIsFreeAndARepeatedRequestIsPaidOnce) {
  Begin();
  EXPECT_TRUE(Get<APIJSON::LOADING::BadgeNotification>("/loading/notification").vizIsFree);
  Start(Asking());
  EXPECT_FALSE(Rules().rulesOfTheGame.isFreeGame);
  Start(Asking(true));
  EXPECT_EQ(Cards(), 3);
  const Engine::WebForm paid = Asking();
  // This takes 2 of the 3 cards. The repeat below succeeds without taking more, which leaves 1,
  // too few for the new request after it.
  Start(paid);
  EXPECT_EQ(Start(paid).status, 1);
  EXPECT_EQ(Cards(), 1);
  EXPECT_EQ(Start(Asking()).status, 0);
  // Seventeen more games after adverts use up what a day allows, so even an advert opens no
  // further one.
  for (int game = 3; game < 20; ++game) Start(Asking(true));
  EXPECT_FALSE(Rules().rulesOfTheGame.isAuthorizeToPlay);
  EXPECT_NE(Rules().fullErrorMessage, "");
  Wait(Local::Day);
  EXPECT_TRUE(Rules().rulesOfTheGame.isFreeGame && Rules().rulesOfTheGame.isAuthorizeToPlay);
}

TEST_F(RepairGames, CountsEachGameOnceAndOnlyWhatWasOnItsCourse) {
  Begin(R"("toolBoxHours":2,)");
  const Engine::WebForm score = Form(VizEndGameData{airline, 1, 4, 2});
  EXPECT_EQ(End(score).status, 0);
  Start(Asking());
  // None of these may count or use up the started game, because the proper score still has to be
  // accepted below.
  for (const VizEndGameData& impossible :
       {VizEndGameData{airline, 1, 4, 3}, {airline, 1, 4, 1, 1}, {airline, 99, 4, 2}, {airline + 1, 1, 4, 2}}) {
    EXPECT_EQ(End(Form(impossible)).status, 0);
  }
  EXPECT_EQ(End(Engine::WebForm().Add("data", "nonsense")).status, 0);
  // The repeat must get the same answer: wear goes from 20 to 14 at a rate of 6, and would reach 8
  // if the game counted twice.
  for (int twice = 0; twice < 2; ++twice) {
    const VizEndGameResume resume = End(score).resume;
    EXPECT_FLOAT_EQ(resume.repairRate, 6);
    ASSERT_EQ(resume.aircraftsChecked.size(), 1u);
    EXPECT_FLOAT_EQ(resume.aircraftsChecked[0].wear, 14);
  }
  // The same numbers in a new form are a second result for a game already counted.
  EXPECT_EQ(End(Form(VizEndGameData{airline, 1, 4, 2})).status, 0);
}

TEST_F(RepairGames, TheWorkshopSellsTheToolBoxThatTheRulesSpeakOf) {
  Begin();
  ASSERT_TRUE(Rules().rulesOfTheGame.workshop.hasSuperVizAvailable);
  EXPECT_FALSE(Rules().rulesOfTheGame.travelCardBonus.endDate);
  // Together with the 3 cards from Begin this makes 13, so that the purchase doesn't fail for want
  // of cards.
  WithAirline([](Local::State& state, const Local::Airline& own) {
    static const Local::Category gifts{"repairgame.test", "gift", "Test"};
    Book(state, own, gifts, 10, {.currency = CurrencyType::TravelCards});
  });
  Ask(Engine::HttpMethod::Post, "/shop2023/in-game/purchase/item", Engine::WebForm().Add("offerId", "607"));
  EXPECT_FLOAT_EQ(Rules().rulesOfTheGame.travelCardBonus.multiplier, 3);
  Wait(3 * Local::Day);
  EXPECT_FALSE(Rules().rulesOfTheGame.travelCardBonus.endDate);
}

}  // namespace
