/*
 * Buys, applies, lists, sells and removes liveries through the web calls of the shop. Found must
 * come first in a test: it sets up the airline, its 150 zuRedod, its painter with two drawings,
 * and four aircraft of two models. A livery's id is made from a model and a scheme, so the helpers
 * take a scheme and apply it to the A320. Results are read from the balance in the replies and
 * from the pictures that the fleet wears.
 */
#include <gtest/gtest.h>

#include "game/foundation/text/Secrets.h"
#include "game/world/records/Liveries.h"
#include "game/world/records/LiveryMarket.h"
#include "localserver/fleet/LiveryShop.h"
#include "localserver/world/World.h"
#include "tests/localserver/Visitor.h"

namespace {

namespace SKINSSHOP = APIJSON::SKINSSHOP;
using APIJSON::GLOBAL::BaseMessage;
using Engine::WebForm;

struct LiveryShop : testing::Test, Visitor {
  // Drawn and AlsoDrawn must match the schemes of the drawings in Found. Dear costs 100, more than
  // is left after one such purchase.
  static constexpr int Dear = 7, Drawn = 19, AlsoDrawn = 20;

  void Found(std::string_view painter) {
    // The doubled braces come out as single ones, and {0} takes the painter's first members. That
    // text must not be empty, since a comma follows it.
    PlayAirline(Format(R"("zuRedod":150,"hubs":[{{"iata":"CDG"}}],"painter":{{{0},"drawings":[
        {{"model":"A320","scheme":19}},{{"model":"A320","scheme":20}}]}},
        "aircraft":[{{"model":"A320","count":3,"isPlanned":false}},{{"model":"E190","isPlanned":false}}])",
                       painter));
  }
  int Livery(int scheme) const { return Local::LiveryId(model, scheme); }
  BaseMessage Do(const std::string& what, int scheme, WebForm form = {}) {
    // The form is the caller's copy, so the same one can be sent again without gathering a second
    // skin_id.
    return Post<BaseMessage>("/shop/skin/" + what, form.Add("skin_id", WriteNumber(Livery(scheme))));
  }
  SKINSSHOP::SkinsResult List(int page, const Engine::UrlFields& query) {
    // The request is built by hand, so it must carry the token itself; base and token are there
    // once Found has run.
    LocalServer::Request request{
        Engine::HttpMethod::Get, "", Format("{0}/shop/skin/getSkins/{1}", base, page), query, {}, {}};
    request.query.emplace_back("access_token", token);
    return Engine::FromJson<SKINSSHOP::SkinsResult>(server.Answer(request).body);
  }
  std::vector<SKINSSHOP::PlayerAircraft> Fleet() {
    // Asks for one model, so the E190 is not in the list and the three A320 are the whole fleet
    // here.
    return Get<SKINSSHOP::AircraftsListResult>(Format("/shop/skin/getAircraftsForId/{0}/1", model)).playerAircrafts;
  }
  std::ptrdiff_t Wearing(int scheme) {
    // An aircraft is matched by its picture, which the shop sends in place of the scheme.
    return std::ranges::count(Fleet(), Local::LiveryPictures(Livery(scheme)), &SKINSSHOP::PlayerAircraft::skinPicture);
  }

  const int model = Local::TheWorld().Model("A320").id;
};

TEST_F(LiveryShop, ChargesALiveryOnceAndPaintsTheChosenAircraft) {
  Found(R"("daysToNextFree":3)");
  const auto fleet = Fleet();
  // Takes the first and the third, so that painting simply the first two would be noticed by their
  // ids.
  const WebForm two = WebForm()
                          .Add("aircraftsSelectedCount", "2")
                          .Add("aircraft_ids[0]", WriteNumber(fleet[0].id))
                          .Add("aircraft_ids[1]", WriteNumber(fleet[2].id));
  // Refused because the livery hasn't been bought yet; the same form succeeds further down.
  EXPECT_EQ(Do("apply", Dear, two).status, 0);

  EXPECT_EQ(Do("buy", Dear).ressources.zuRedod, 50);
  // Buying it again succeeds without a charge: 150 - 100 = 50, and it stays 50.
  EXPECT_EQ(Do("buy", Dear).ressources.zuRedod, 50);
  EXPECT_TRUE(Get<APIJSON::DUV_SKINS::SkinsListResult>("/duv/aircraft/skin").GetSkinWithID(Livery(Dear)));
  EXPECT_EQ(Do("buy", 12).status, 0);  // as dear
  EXPECT_EQ(Do("buy", 24).status, 0);  // nobody has drawn it

  EXPECT_EQ(Do("apply", Dear, two).status, 1);
  EXPECT_EQ(Wearing(Dear), 2);
  // Scheme 0 needs no purchase, and apply_to_all takes the place of the list of ids.
  EXPECT_EQ(Do("apply", 0, WebForm().Add("apply_to_all", "1")).status, 1);
  EXPECT_EQ(Wearing(0), 3);
}

TEST_F(LiveryShop, GivesOneDrawingForFreeEveryTwoWeeks) {
  Found(R"("isArtist":false)");
  EXPECT_EQ(Do("buy", Drawn).ressources.zuRedod, 150);
  EXPECT_FALSE(List(1, {}).vazirudoz.isFreePeriodicSkinAvailable);
  // The free one has been used, so this drawing costs 30: 150 - 30 = 120.
  EXPECT_EQ(Do("buy", AlsoDrawn).ressources.zuRedod, 120);
  Wait(2 * Local::Week);
  EXPECT_TRUE(List(1, {}).vazirudoz.isFreePeriodicSkinAvailable);
  EXPECT_EQ(Do("marketSubmit", Drawn).message, "Only artists sell liveries.");
}

TEST_F(LiveryShop, ListsHonourTheirFiltersAndPages) {
  Found(R"("isArtist":true)");
  const std::pair<std::string, std::string> ofModel{"aircraftId", WriteNumber(model)};
  // The sources add up: 9 from the market and 10 from the other make 19 for a model, hence 38 for
  // two. The search is sent in capitals to show that case doesn't matter.
  const std::pair<Engine::UrlFields, std::size_t> cases[] = {
      {{ofModel, {"from", "marketAndRidirido"}}, 19},
      {{ofModel, {"from", "market"}}, 9},
      {{ofModel, {"from", "ridirido"}}, 10},
      {{{"from", "vazirudoz"}}, 2},
      {{ofModel, {"onlyFree", "1"}}, 3},
      {{ofModel, {"type", "cargo"}}, 0},
      {{ofModel, {"search", ToUpper(Local::PaintOf(Livery(Dear)).name)}}, 1},
      {{{"aircraftIds", "1,2"}}, 38},
  };
  for (const auto& [query, count] : cases) EXPECT_EQ(List(1, query).skins.size(), count) << query.back().second;

  const auto last = List(2, {{"aircraftIds", "1,2,3"}, {"orderBy", "name"}, {"order", "asc"}});
  EXPECT_EQ(last.paging.pageCount, 2);
  // Three models have 3 * 19 = 57 liveries. A page holds 48, which leaves 9 for the second.
  EXPECT_EQ(last.skins.size(), 57u - 48);
  EXPECT_TRUE(std::ranges::is_sorted(last.skins, {}, &SKINSSHOP::Skin::name));
}

TEST_F(LiveryShop, AnArtistSellsEarnsAndDeletes) {
  Found(R"("isArtist":true)");
  // Offering a drawing costs 100 of the 150, and a second offer of the same one is refused.
  EXPECT_EQ(Do("marketSubmit", Drawn).ressources.zuRedod, 50);
  EXPECT_EQ(Do("marketSubmit", Drawn).status, 0);
  Do("apply", Drawn, WebForm().Add("apply_to_all", "1"));
  Wait(26 * Local::Day);
  const auto sales = Get<SKINSSHOP::HistoryResult>("/shop/skin/history/1");
  EXPECT_EQ(sales.gate, (SKINSSHOP::Gate{25, 50, 26, 25}));
  EXPECT_EQ(sales.history.at(0).purchaseCount, 26);
  // Of the 26 sales, 25 have reached the balance: 50 + 25 = 75.
  EXPECT_EQ(sales.ressources.zuRedod, 75);

  EXPECT_EQ(Do("remove", Drawn, WebForm().Add("hash", "forged")).status, 0);
  // The hash covers the signing text, the livery's id with a colon and the airline's id, in this
  // order. Another order or a lacking colon gives another hash, which is refused like the forged
  // one.
  const std::string hash = CVTools::HashStringArray(
      {ConnectionSettings().liverySigningText, WriteNumber(Livery(Drawn)) + ":", WriteNumber(airline)});
  EXPECT_EQ(Do("remove", Drawn, WebForm().Add("hash", hash)).status, 1);
  // Removing the livery has also stripped it from the aircraft that wore it.
  EXPECT_EQ(Wearing(0), 3);
  EXPECT_EQ(List(1, {{"from", "vazirudoz"}}).skins.size(), 1u);
}

}  // namespace
