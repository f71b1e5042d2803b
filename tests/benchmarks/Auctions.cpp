// On an idle machine: 500 auctions with their countdowns take under 2 ms a frame.
#include <benchmark/benchmark.h>

#include "engine/ui/Reading.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/text/Clocks.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/records/Auctions.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

// All end within the hour, so that each clock ticks every second.
APIJSON::Auction::AuctionListResponse ManyAuctions(int count) {
  APIJSON::Auction::AuctionListResponse reply;
  for (int id = 1; id <= count; ++id) {
    auto& auction = reply.auctions.emplace_back();
    auction.id = static_cast<std::uint64_t>(id);
    auction.currentPrice = id * 1'000'000;
    // The ends lie a second apart, from 10:01 minutes for the first to 18:20 for the 500th.
    auction.endDate.date = (Single<ServerTime>().Time() + TimeSpan(0, 10, id)).ToString("yyyy-MM-dd HH:mm:ss");
  }
  return reply;
}

// The mean of ten seconds of frames.
void FiveHundredAuctionsCountDown(benchmark::State& state) {
  constexpr int count = 500, frames = 300;
  for (auto _ : state) {
    BenchedPopups game;
    game.Answer("/auction_list", ManyAuctions(count));
    PopupOpener::OpenAuctions();
    game.Frames(60);
    auto& strip = Engine::FindTarget("Strip").object->Require<Engine::ScrollView>();
    // Going to the end brings further items until all are there. The number of turns is bounded,
    // so a list that stops growing fails the check below and doesn't hang.
    for (int turn = 0; turn < count && strip.Content()->Object()->ChildCount() < count; ++turn) {
      strip.SetPlace({1, 1});
      game.Frame();
    }
    // Lets the frames that follow the last scrolling pass before the sum begins.
    game.Frames(30);

    double sum = 0, worst = 0;
    for (int frame = 0; frame < frames; ++frame) {
      const double work = game.Frame();
      sum += work;
      worst = std::max(worst, work);
    }
    // The mean is in milliseconds, but the benchmark wants seconds. The one iteration thus reports
    // a typical frame, not all 300.
    state.SetIterationTime(sum / frames / 1000);
    state.counters["items"] = strip.Content()->Object()->ChildCount();
    state.counters["longest frame, ms"] = worst;
    // A short list would be cheap to draw, so the number of items is checked along with the time.
    if (strip.Content()->Object()->ChildCount() < count || sum / frames > 2) {
      state.SkipWithError(Format("{0} ms a frame", float(sum / frames)).c_str());
    }
  }
}
BENCHMARK(FiveHundredAuctionsCountDown)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
