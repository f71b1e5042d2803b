// The screens of the network as pictures, for eyes: build/looks/.
#include "engine/reflect/Json.h"
#include "game/foundation/text/Clocks.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/HubTrade.h"
#include "tests/game/network/purchase/HubScreens.h"

namespace {

// Each test runs once per screen size given below. The balances and the date are fixed so that the
// pictures stay comparable from run to run.
struct NetworkGallery : HubScreens, testing::WithParamInterface<Vector2> {
  NetworkGallery() {
    game.Device().screen.size = GetParam();
    game.Device().screen.safeArea = {0, 0, GetParam().x, GetParam().y};
    auto& balances = Single<ResourcesContainer>();
    balances.Dollars.SetValue(128'450'900);
    balances.ZuRedod.SetValue(1'250);
    balances.ResearchDollars.SetValue(84'300);
    balances.TravelCards.SetValue(36);
    balances.ActualizeResources();
    Single<GameTime>().SetTime(DateTime(2026, 6, 1, 14, 5, 0));
    for (const std::string& line : Split(Engine::ReadFile("localserver/data/countries.csv").value(), "\n")) {
      const std::vector<std::string> fields = Split(Trim(line), ",");
      // Lines without exactly three fields, such as a blank last one, are passed over. The new
      // countries reach the screens only through UpdateAirports() after the loop.
      if (fields.size() == 3 && fields[2] == "EU") AddCountry(fields[0], fields[1], "europe");
    }
    Single<DUVContainer>().UpdateAirports(world);
  }
  // The width keeps the sizes apart: "hubs-cards" becomes "hubs-cards-1920" and "hubs-cards-2048".
  void Save(std::string_view name) { game.SavePicture(Format("{0}-{1}", name, GetParam().x)); }
};
INSTANTIATE_TEST_SUITE_P(Screens, NetworkGallery, testing::Values(Vector2(1920, 1080), Vector2(2048, 1536)));

// As the server would offer them.
std::string HubsOfFrance() {
  APIJSON::HUBS::HubToBuy reply;
  reply.status = 1;
  for (const std::string& line : Split(Engine::ReadFile("localserver/data/airports.csv").value(), "\n")) {
    const std::vector<std::string> fields = Split(Trim(line), ",");
    if (fields.size() != 9 || fields[3] != "FR") continue;
    // Taken before the hub is added, so it starts at 0 and drives the variety below: large
    // airports get the categories 10, 9, 8 in turn, others 1 to 6, and one in four has a
    // promotion.
    const int count = static_cast<int>(reply.hubs.size());
    APIJSON::HUBS::HubToBuyHub& hub = reply.hubs.emplace_back();
    hub.id = count;
    hub.iata = fields[0];
    hub.name = fields[1];
    hub.city = fields[2];
    hub.category = fields[8] == "large" ? 10 - count % 3 : 1 + count % 6;
    hub.flagPath = "/images/flags/FR.png";
    hub.price = 4'850'000 * hub.category;
    hub.promoPercentage = count % 4 == 0 ? 25 : 0;
    // Multiplies before it divides, as 75 / 100 alone would be 0 in whole numbers. Category 10
    // costs 48,500,000, or 36,375,000 with 25 percent off.
    hub.priceToPay = hub.price * (100 - hub.promoPercentage) / 100;
    hub.externalAuditCostWFB = 25'000;
    hub.countFreeAudit = 1;
    // One hub in three comes with audit results, so that the pictures hold both kinds of row.
    if (count % 3 == 0) hub.auditPercentiles = {92.f - static_cast<float>(count), 74, 48, 66};
  }
  return Engine::ToJson(reply);
}

TEST_P(NetworkGallery, ShowsTheWayToAHub) {
  game.Server().Answer("/hubtobuy/FR", HubsOfFrance());
  PopupOpener::OpenHubPurchaseContinentSelection();
  game.Seconds(1);
  Save("hub-continents");
  game.Tap("Europe").Seconds(4);
  Save("hub-countries-cards");
  game.Tap("List").Seconds(4);
  Save("hub-countries-lines");
  game.Tap("France").Seconds(2);
  Save("hubs-cards");
  game.Tap("ViewSwitch").Seconds(1);
  Save("hubs-lines");
  game.Type("Search", "xyz").Seconds(1);
  Save("hubs-no-result");
  game.Type("Search", "cdg").Seconds(1).Tap("Buy").Seconds(1);
  Save("hubs-confirmation");
  // 38,800,000 less than the opening balance, the full price of a category 8 hub. Airport 101 is
  // the one HubScreens gives to France.
  game.Server().Answer("/hub/buy", R"({"status":1,"hub":{"id":77,"a1":101},"ressources":{"dollar":89650900}})");
  game.Tap("Yes").Seconds(2);
  Save("hubs-reward");
}

TEST_P(NetworkGallery, SaysThatAllHubsAreOwned) {
  game.Server().Answer("/hubtobuy/FR", R"({"status":0,"errorCode":306})");
  PopupOpener::HashOpenHubPurchaseCountrySelection({{"continent", "europe"}});
  game.Seconds(4).Tap("France").Seconds(1);
  Save("hubs-all-owned");
}

}  // namespace
