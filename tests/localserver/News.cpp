/*
 * Plays the news articles and their answers against the local server, and tests the upload of a
 * support picture. An article offers reactions; answering one by its id may lower prices for a
 * time, which the tests observe by reading offers before the answer, after it and once time has
 * passed. Articles change as the game clock moves, so the helpers wait two days between readings.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Secrets.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/News.h"
#include "localserver/world/Tables.h"
#include "tests/localserver/Visitor.h"

namespace {

using APIJSON::GAZETTE::GazetteRequest;
using APIJSON::GLOBAL::BaseMessage;

struct ServerNews : testing::Test {
  // The text is the inside of a JSON object, without its outer braces. One hub and no aircraft
  // keep the balance easy to follow.
  ServerNews() { visitor.PlayAirline(R"("hubs": [{"iata": "CDG"}])"); }

  GazetteRequest Read() { return visitor.Get<GazetteRequest>("/gazette/v2/article"); }
  BaseMessage Answer(int reaction) {
    return visitor.Post<BaseMessage>("/gazette/v2/validate",
                                     Engine::WebForm().Add("reactionId", WriteNumber(reaction)));
  }
  // Waits for an article that has such an answer, and gives it.
  void AnswerWith(std::string_view type) {
    // Six tries match the six different articles that the first test finds. The id is taken from
    // the article just read, since an answer applies to the current one.
    for (int issue = 0; issue < 6; ++issue) {
      for (const auto& reaction : Read().gazette.gazette.reaction) {
        if (reaction.type == type) return void(Answer(reaction.id));
      }
      visitor.Wait(2 * Local::Day);
    }
    // FAIL returns from this helper only, so the calling test still runs on after it.
    FAIL() << type;
  }
  APIJSON::AIRCRAFTS::AircraftBuy Offer() {
    return visitor.Get<APIJSON::AIRCRAFTS::AircraftBuyList>("/aircraft/buy/list/all_haul").aircrafts.at(0);
  }

  Visitor visitor;
};

TEST_F(ServerNews, SixArticlesTakeTurnsWithAllKindsOfAnswers) {
  std::set<std::string> titles, types;
  // Twelve readings for six titles make the articles come round again, so a seventh would be
  // noticed.
  for (int issue = 0; issue < 12; ++issue) {
    const GazetteRequest read = Read();
    titles.insert(read.gazette.gazette.title);
    for (const auto& reaction : read.gazette.gazette.reaction) types.insert(reaction.type);
    visitor.Wait(2 * Local::Day);
  }
  EXPECT_EQ(titles.size(), 6u);
  EXPECT_EQ(types.size(), 6u);
}

TEST_F(ServerNews, AnAnswerCountsOnce) {
  const auto reactions = Read().gazette.gazette.reaction;
  EXPECT_EQ(Answer(reactions[1].id).status, 1);
  // Neither the same answer again nor another one is accepted, and the stored choice stays the
  // first.
  EXPECT_NE(Answer(reactions[1].id).status, 1);
  EXPECT_NE(Answer(reactions[0].id).status, 1);
  EXPECT_EQ(Read().gazette.reactionChoice, reactions[1].id);
}

TEST_F(ServerNews, AnAnswerChangesPricesForAWhile) {
  const auto before = Offer();
  AnswerWith("aircraftPrice");
  EXPECT_LT(Offer().price.final, before.price.final);
  EXPECT_EQ(Read().activeBonus.size(), 1u);
  // Four days outlast the bonus, so the price must return to exactly what it was. The next answer
  // can then be compared with the same first offer.
  visitor.Wait(4 * Local::Day);
  EXPECT_EQ(Offer().price.final, before.price.final);
  EXPECT_TRUE(Read().activeBonus.empty());

  AnswerWith("aircraftGuarantee");
  EXPECT_LT(Offer().aircraftRetailerOffer.guaranteePrice, before.aircraftRetailerOffer.guaranteePrice);
  EXPECT_EQ(Offer().aircraftRetailerOffer.rentPerWeek, before.aircraftRetailerOffer.rentPerWeek);
}

TEST_F(ServerNews, WhoWasShownADiscountHasAnHourToOrder) {
  const auto offers = [&] { return visitor.Get<APIJSON::HUBS::HubToBuy>("/hubtobuy/FR").hubs; };
  // Gives what was really paid: the balance before the order less the one in its reply.
  const auto buy = [&](const std::string& iata) {
    const auto before = visitor.Get<BaseMessage>("/maintenance/auto").ressources.dollar;
    return before - visitor.Post<BaseMessage>("/hub/buy", Engine::WebForm().Add("iata", iata)).ressources.dollar;
  };
  AnswerWith("hubPurchasePrice");
  const auto reduced = offers();
  // After 3 days and 59 minutes the list already shows full prices, but the hub seen at a discount
  // still sells for the reduced one. Two minutes later, at 61 minutes past the third day, the hour
  // is over and the full price is due. The second hub is used there because the first is already
  // bought.
  visitor.Wait(3 * Local::Day + 59 * Local::Minute);
  const auto full = offers();
  EXPECT_LT(reduced[0].priceToPay, full[0].priceToPay);
  EXPECT_EQ(buy(reduced[0].iata), reduced[0].priceToPay);
  visitor.Wait(2 * Local::Minute);
  EXPECT_EQ(buy(full[1].iata), full[1].priceToPay);
}

TEST(ServerSupport, TakesOnlyASignedPicture) {
  Visitor visitor("");
  visitor.base = "/pro";
  // The hash covers the signing text and the action, not the file. The file always claims to be a
  // JPEG, so "<html>" with a valid hash tests that the content itself is looked at.
  const auto send = [&](const std::string& signing, const std::string& file) {
    Engine::WebForm form;
    form.Add("action", "upload").Add("hash", CVTools::HashStringArray({signing, "upload"}));
    form.AddFile({"file", "support.jpg", "image/jpg", file});
    return visitor.Ask(Engine::HttpMethod::Post, "/cvapi/uploadImageForSupport", form).body;
  };
  const std::string signing = ConnectionSettings().requestSigningText;
  const std::string picture = Engine::Picture(8, 8).ToJpeg();
  EXPECT_THAT(send("another", picture), testing::Not(testing::HasSubstr("/support/")));
  EXPECT_THAT(send(signing, "<html>"), testing::Not(testing::HasSubstr("/support/")));
  const std::string reply = send(signing, picture);
  // The reply is searched as text: the path runs from "/support/" to the next quotation mark. The
  // base is then emptied so that this path is asked for as it stands, and the picture must come
  // back byte for byte.
  const std::size_t start = reply.find("/support/");
  ASSERT_NE(start, std::string::npos) << reply;
  visitor.base = "";
  EXPECT_EQ(visitor.Ask(Engine::HttpMethod::Get, reply.substr(start, reply.find('"', start) - start)).body, picture);
}

}  // namespace
