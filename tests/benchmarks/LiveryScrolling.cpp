// On an idle machine: scrolling through 2,000 liveries while their pictures arrive has no frame over 33 ms, and memory
// stays within 60 MB of its start.
#include <benchmark/benchmark.h>

#include "engine/draw/Picture.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Reading.h"
#include "engine/ui/ScrollPaging.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/LiveryMarket.h"
#include "tests/benchmarks/BenchedPopups.h"
#include "tests/benchmarks/Memory.h"

namespace {

// Their pictures are as large as the server's. One comes again after 200, when it has long left the memory: the disk
// can't take a new one each frame.
class ManyLiveries : public BenchedPopups {
 public:
  static constexpr int Count = 2000;

  ManyLiveries() {
    Server().Release();
    Engine::Picture side(768, 288);
    for (int y = 96; y < 192; ++y) {
      for (int x = 64; x < 704; ++x) side.Set(x, y, Color::White());
    }
    Server().Answer("/images/", side.ToPng());
  }

  static APIJSON::SKINSSHOP::SkinsResult Reply(int first, int count) {
    APIJSON::SKINSSHOP::SkinsResult reply;
    reply.status = 1;
    for (int id = first; id < std::min(first + count, Count); ++id) {
      const APIJSON::GLOBAL::FullPicturePath picture(Format("/images/{0}.png", id % 200));
      reply.skins.push_back({id, 1, Format("Livery {0}", id), id % 5, picture});
    }
    return reply;
  }

  // A card a frame, until the one of that name is seen. At the end of what there is the player pulls for more.
  void ScrollTo(benchmark::State& state, const char* lastName) {
    constexpr float unitsAFrame = 228;
    for (int times = 0; times < 15; ++times) {
      Frames(4);
      FinishDrawing();
    }
    auto& list = Engine::FindTarget("Strip").object->Require<Engine::ScrollView>();
    const double start = MegabytesInUse();
    double worst = 0, added = 0;
    int frames = 0, withPictures = 0;
    for (; frames < 2 * Count && !(frames % 8 == 0 && Engine::FindTarget(lastName, {.wholeOnly = true}).object);
         ++frames) {
      const double before = Engine::WorkedSoFar();
      const float hidden = std::max(1.f, list.Content()->Width() - list.Viewport()->Width());
      list.SetPlace({std::min(1.f, list.Place().x + unitsAFrame / hidden), 1});
      auto* paging = list.Object()->Get<Engine::ScrollPaging>();
      if (paging && list.Place().x > 0.999f) paging->EndReached()();
      const double scrolling = Engine::WorkedSoFar() - before;
      worst = std::max(worst, scrolling + Frame());
      if (frames % 4 == 0) FinishDrawing();
      added = std::max(added, MegabytesInUse() - start);
      withPictures +=
          std::ranges::any_of(list.Object()->GetAllDownward<Engine::RawImage>(),
                              [](const Engine::RawImage* picture) { return picture->Texture() != nullptr; });
    }
    state.SetIterationTime(worst / 1000);
    state.counters["added memory, MB"] = added;
    state.counters["frames with pictures"] = withPictures;
    state.counters["frames"] = frames;
    if (frames == 2 * Count || withPictures < frames / 2 || worst > 33 || added > 60) {
      state.SkipWithError(
          Format("{0} frames, {1} with pictures, {2} ms, {3} MB", frames, withPictures, float(worst), float(added))
              .c_str());
    }
  }
};

// The longest frame.
void ScrollTheOlderLiveryChoice(benchmark::State& state) {
  for (auto _ : state) {
    ManyLiveries game;
    game.Answer("/getSkins", ManyLiveries::Reply(0, ManyLiveries::Count));
    PopupOpener::HashOpenAircraftPurchaseLiveryChoice({{"aircraftID", 1}});
    game.ScrollTo(state, "Livery 1");  // the newest come first
  }
}
BENCHMARK(ScrollTheOlderLiveryChoice)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void ScrollTheLiveryMarket(benchmark::State& state) {
  constexpr int aPage = 48;
  for (auto _ : state) {
    ManyLiveries game;
    APIJSON::SKINSSHOP::AircraftsResult models;
    models.aircrafts = {{1, "Roc", APIJSON::GLOBAL::FullPicturePath("/images/roc.png"), "lc"}};
    game.Answer("/getAircrafts/", models);
    game.Server().AnswerWith("/getSkins/", [](const Engine::ScriptedWebClient::Sent& call) {
      auto reply = ManyLiveries::Reply((Engine::ParseInt32(Split(call.path, "/").back()).value() - 1) * aPage, aPage);
      reply.paging.pageCount = (ManyLiveries::Count + aPage - 1) / aPage;
      return Engine::ScriptedWebClient::Reply(Engine::ToJson(reply));
    });
    PopupOpener::OpenLiveryMarket();
    game.ScrollTo(state, "*Livery 1999");
  }
}
BENCHMARK(ScrollTheLiveryMarket)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
