// On an idle machine: no frame takes 100 ms from the tap to the grey shapes; the cards of 200 offers stand within two
// frames of the reply, no frame of filling the list with 50 takes 100 ms, and 1,000 offers scroll at the cost of 50,
// within 10 %, in frames of less than 8 ms.
#include <benchmark/benchmark.h>

#include "engine/assets/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UICanvas.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/shop/screen/ShopOffersAdapter.h"
#include "game/ui/navigation/ScreenStack.h"
#include "tests/benchmarks/BenchedPopups.h"
#include "tests/benchmarks/InTurn.h"

namespace {

namespace Raw = APIJSON::Shop;

constexpr int OffersASubCategory = 10;
// The size for which the limit on a filling frame holds, and the smaller side of the scrolling
// comparison.
constexpr int LocalCatalogue = 50;

Raw::CategoriesRaw Categories(int offers) {
  Raw::CategoriesRaw reply;
  reply.categories.push_back({.id = 1, .name = "All", .displayOrder = 1, .isVisibleInFooter = true});
  // Goes up to and including the quotient, so that a started ten has its sub-category: 55 offers
  // reach id 5. With 50, ids 0 to 4 are filled and 5 stays empty.
  for (int id = 0; id <= offers / OffersASubCategory; ++id) {
    reply.categories[0].subCategories.push_back({.id = id, .name = "More", .displayOrder = id, .isVisible = true});
  }
  return reply;
}

// Templates take turns by id, so offer 7 is a "pack" like offer 0, and a list of 50 mixes cards of
// different kinds. Ten ids in a row share a sub-category, which matches the ids that Categories
// hands out.
Raw::OffersRaw Offers(int count) {
  constexpr const char* Templates[] = {"pack", "iapSmall", "iapSmall", "workshopBig", "swap", "big", "gift"};
  Raw::OffersRaw reply;
  for (int id = 0; id < count; ++id) {
    const Raw::ContentRaw content{
        .amount = 10, .labelShort = "10", .labelLong = "10 coins", .effectType = "cvCoinBonus"};
    reply.offers.push_back({.id = id,
                            .legacyOfferType = "shop",
                            .subCategoryId = id / OffersASubCategory,
                            .withFx = id % 5 == 0,
                            .template_ = Templates[id % std::size(Templates)],
                            .purchaseCost = 100,
                            .purchaseCurrency = "cvc",
                            .isAvailable = true,
                            .title = "An offer",
                            .content = {content, content, content}});
  }
  return reply;
}

class FullShop {
 public:
  // Opens the page and lets it settle for 30 frames before offers come, so that the opening
  // doesn't count in slowestFrame. With 0 offers it stays empty until Show is called.
  explicit FullShop(int offers = 0) {
    Object* canvas = Object::New("Canvas");
    canvas->Add<Engine::UICanvas>();
    Object* page = Engine::ShowLayout("shop/screen/page", canvas);
    Engine::FindAsset<ScreenElement>("shop/screen/screen")->Open(ScreenLayer::FullScreen);
    _list = &page->RequireDownward<ShopOffersAdapter>(true);
    for (int i = 0; i < 30; ++i) _screen.Frame();
    if (offers) Show(offers);
  }

  // Gives the shop its data directly and watches the next 30 frames. When called again,
  // framesToCards keeps the number of the first time, and slowestFrame the maximum of all calls.
  void Show(int offers) {
    auto& shop = Single<ShopDataContainer>();
    // Categories go first, as the offers refer to them by id.
    shop.UpdateCategories(Categories(offers));
    shop.UpdateOffers(Offers(offers));
    for (int frame = 1; frame <= 30; ++frame) {
      slowestFrame = std::max(slowestFrame, _screen.Frame());
      // Frames count from 1, so that 0 can mean that the first offer hasn't been seen in the list.
      if (!framesToCards && _list->GetOfferPosition(shop.GetOffer(0)) >= 0) framesToCards = frame;
    }
  }

  // Through the fifty offers that each shop has.
  std::vector<double> Scroll() {
    constexpr float unitsAFrame = 60;
    auto& view = _list->Object()->RequireUpward<Engine::ScrollView>(true);
    std::vector<double> frames(50);
    for (std::size_t i = 0; i < frames.size(); ++i) {
      // Measured anew for each frame, as the height of the content may change while it scrolls.
      const float hidden = view.Content()->Height() - view.Viewport()->Height();
      // The place starts at 1 and falls by 60 units a frame, as a share of what the viewport
      // hides. With 6,000 hidden units, frame 10 stands at 1 - 600 / 6,000 = 0.9.
      view.SetPlace({0, 1 - static_cast<float>(i) * unitsAFrame / hidden});
      frames[i] = _screen.Frame();
    }
    return frames;
  }

  int framesToCards = 0;
  double slowestFrame = 0;

 private:
  Engine::BenchedScreen _screen;
  Ref<ShopOffersAdapter> _list;
};

// The time that the library reports spans the whole pass with its set-up. The limit rests on the
// slowest frame, which is a counter.
void ShopOpens(benchmark::State& state) {
  for (auto _ : state) {
    BenchedPopups game;
    // Comes before the scene is loaded, so that the shop opens while its replies are held back.
    game.Server().Hold("/");
    game.Frames(5);
    Game::Current().Scenes().Load("Shop", Engine::LoadMode::Additive) | Subscribe([] {});
    double slowestFrame = 0, slowestUndrawn = 0;
    for (int frame = 0; frame < 30; ++frame) {
      slowestFrame = std::max(slowestFrame, game.Frame());
      slowestUndrawn = std::max(slowestUndrawn, game.Undrawn());
    }
    state.counters["slowest frame, ms"] = slowestFrame;
    state.counters["slowest without drawing, ms"] = slowestUndrawn;
    // Without this a shop that failed to open would pass with its quick frames.
    if (!Engine::FindFirst<ShopOffersAdapter>()) state.SkipWithError("The shop hasn't opened");
    if (slowestFrame > 100) state.SkipWithError("A frame of over 100 ms");
  }
}
BENCHMARK(ShopOpens)->Iterations(1)->Unit(benchmark::kMillisecond);

void ShopFills(benchmark::State& state) {
  for (auto _ : state) {
    const FullShop shop(static_cast<int>(state.range(0)));
    state.counters["frames to the cards"] = shop.framesToCards;
    state.counters["slowest frame, ms"] = shop.slowestFrame;
    // Below 1 means that the cards didn't come in the 30 frames at all.
    if (shop.framesToCards < 1 || shop.framesToCards > 2) state.SkipWithError("The cards come too late");
    // The larger catalogue is held to the frames until its cards, not to this limit.
    if (state.range(0) == LocalCatalogue && shop.slowestFrame > 100) state.SkipWithError("A frame of over 100 ms");
  }
}
BENCHMARK(ShopFills)->Arg(LocalCatalogue)->Arg(200)->Iterations(1)->Unit(benchmark::kMillisecond);

// One shop serves both sizes. Show fills it and runs its 30 frames before Scroll starts, so the
// times compared are those of scrolling alone.
void ShopScrolls(benchmark::State& state) {
  FullShop shop;
  MeasureInTurn(state, 10, [&shop](bool isMore) {
    shop.Show(isMore ? 1'000 : LocalCatalogue);
    return shop.Scroll();
  });
}
BENCHMARK(ShopScrolls)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
