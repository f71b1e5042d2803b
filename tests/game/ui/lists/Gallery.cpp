// Rows and the controls of lists as pictures, for eyes: build/looks/.
#include "engine/draw/Fonts.h"
#include "engine/draw/Window.h"
#include "engine/ui/Display.h"
#include "game/ui/lists/FilterDropdowns.h"
#include "game/ui/views/Samples.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/HubTrade.h"
#include "tests/game/ui/recycler/ListTest.h"

namespace {

struct Screen {
  const char* name;
  Vector2 size;
};

// Twenty hubs like those of the server.
class SampleHubAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<HubPurchaseModel>> {
 public:
  FIELDS(SampleHubAdapter, SingleViewTypeAdapter<Ptr<HubPurchaseModel>>)

 protected:
  void OnStart() override {
    SingleViewTypeAdapter::OnStart();
    const char* const places[][3] = {
        {"CDG", "Paris", "Charles de Gaulle International Airport"}, {"ORY", "Paris", "Paris-Orly Airport"},
        {"NCE", "Nice", "Nice Côte d'Azur Airport"},                 {"LYS", "Lyon", "Lyon Saint-Exupéry Airport"},
        {"MRS", "Marseille", "Marseille Provence Airport"},          {"TLS", "Toulouse", "Toulouse-Blagnac Airport"},
    };
    for (int i = 0; i < 20; ++i) {
      APIJSON::HUBS::HubToBuyHub hub;
      hub.id = i;
      hub.iata = places[i % 6][0];
      hub.city = places[i % 6][1];
      hub.name = places[i % 6][2];
      hub.flagPath = "/images/flags/FR.png";
      hub.category = 10 - i / 2;
      hub.price = 48'500'000 - 2'300'000 * i;
      hub.promoPercentage = i % 3 == 0 ? 25 : 0;
      hub.priceToPay = hub.price * (100 - hub.promoPercentage) / 100;
      hub.externalAuditCostWFB = 25'000;
      if (i % 2 == 0) hub.auditPercentiles = {92.f - 4 * i, 74.f - 3 * i, 48.f - 2 * i, 66.f - 2 * i};
      hub.tax = i % 2 == 0 ? 1'250 - 50 * i : 0;
      Add(Make<HubPurchaseModel>(hub));
    }
  }
};
COMPONENT(SampleHubAdapter)

struct ListGallery : LayoutTest, testing::WithParamInterface<Screen> {
  ListGallery() {
    game.Device().screen.size = GetParam().size;
    game.Device().screen.safeArea = {0, 0, GetParam().size.x, GetParam().size.y};
    game.Server().Answer("/images/flags/FR.png", Engine::TheFonts().EmojiPicture("🇫🇷").ToPng());
  }
  void Save(const std::string& name) {
    game.Seconds(0.4);
    const Vector2 size = GetParam().size;
    Engine::Window window(
        {.width = static_cast<int>(size.x), .height = static_cast<int>(size.y), .onScreen = false});
    const Engine::Picture picture =
        window.Capture(1, [](Engine::Canvas& canvas) { Single<Engine::Display>().Draw(canvas); });
    std::filesystem::create_directories("build/looks");
    Engine::WriteFile(Format("build/looks/{0}-{1}.png", name, GetParam().name), picture.ToPng());
  }
};
INSTANTIATE_TEST_SUITE_P(Screens, ListGallery,
                         testing::Values(Screen{"phone", {1920, 1080}}, Screen{"tablet", {2048, 1536}}));

TEST_P(ListGallery, ShowsRows) {
  for (const char* row : {"hubcard", "hubline"}) {
    ShowLayoutWithSample(std::string("rows/") + row);
    Save(row);
  }
}

TEST_P(ListGallery, ShowsAWholeScreen) {
  ShowLayoutWithSample("rows/hubcard");  // where flags come from
  canvas->Get<Engine::UICanvas>()->SetOrder(1);
  Show(R"(
    <object at="fill" color="ground">
      <CardsLinesViewSwitcher prefKey="HubLayout" cards="#Cards" lines="#Lines" cardRecyclerView="#CardList"
                              linesRecyclerView="#LineList"/>
      <object template="layouts/common/header"><part name="Title" text="Buy a hub"/></object>
      <row at="top wide 48 136" height="88" spacing="24" align="MiddleLeft">
        <object template="layouts/lists/search"/>
        <object template="layouts/lists/dropdown" name="Categories"><CategoriesFilterDropdown/></object>
        <space/>
        <object template="layouts/lists/viewswitch"/>
      </row>
      <object name="Cards" at="fill 24 240 24 0"><UICanvas/>
        <gridlist name="CardList" at="fill" cellCount="3" spacing="24 24" padding="24 0 24 24">
          <SampleHubAdapter itemViewHolder="rows/hubcard"/>
        </gridlist>
      </object>
      <object name="Lines" at="fill 24 240 24 0"><UICanvas/>
        <list name="LineList" at="fill" spacing="16" padding="24 24">
          <SampleHubAdapter itemViewHolder="rows/hubline"/>
        </list>
      </object>
    </object>)");
  Save("hublist-cards");
  game.Tap("Categories");
  Save("hublist-dropdown");
  game.Tap("Category 1").Tap("ViewSwitch");
  Save("hublist-lines");
}

TEST_P(ListGallery, SaysWhyAListIsEmpty) {
  Show(R"(<object at="fill" color="ground"><object template="layouts/lists/empty"/></object>)");
  Save("list-empty");
}

}  // namespace
