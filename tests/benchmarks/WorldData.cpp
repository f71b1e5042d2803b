/*
 * Compares two ways through the same large reply: simdjson's parse alone, and the path from the
 * received text through the API call into DUVContainer. The reply is built once, as JSON written
 * from the game's own types, and shared by both benchmarks. The bare parse is the yardstick for
 * the other.
 */
#include <benchmark/benchmark.h>
#include <simdjson.h>

#include <chrono>
#include <optional>

#include "engine/reflect/Json.h"
#include "game/api/DuvCalls.h"
#include "game/world/DUVContainer.h"
#include "tests/support/TestPlatform.h"

using namespace APIJSON::DUV_WORLD;

namespace {

// As many as the world has.
constexpr int AirportCount = 3214;
constexpr int CountryCount = 230;

// The largest reply of the start.
const std::string& WorldReply() {
  // Built on the first call and kept until the program ends, so the returned reference stays
  // valid.
  static const std::string text = [] {
    AirportList world;
    world.status = 1;
    for (int i = 1; i <= CountryCount; ++i) {
      const auto country = Make<Territory>();
      country->id = i;
      country->n = "Country " + WriteNumber(i);
      country->f = "/media/pictures/flags/" + WriteNumber(i) + ".png";
      country->c = "C" + WriteNumber(i);
      world.countryList.push_back(country);
    }
    for (int i = 1; i <= AirportCount; ++i) {
      const auto airport = Make<Airport>();
      airport->id = i;
      // Stays within the country ids 1 to 230, so every airport has an existing country: airport
      // 229 gets 230, and airport 230 gets 1.
      airport->cty = airport->ctry = 1 + i % CountryCount;
      airport->n = "International Airport " + WriteNumber(i);
      airport->i = "A" + WriteNumber(i);
      airport->ct = "City " + WriteNumber(i);
      // The remainders keep the coordinates on the globe: latitudes from about 48.9 down to -40.1,
      // longitudes from about 2.4 to 171.4.
      airport->lt = 48.8566F - static_cast<float>(i % 90);
      airport->lg = 2.3522F + static_cast<float>(i % 170);
      airport->cat = 1 + i % 10;
      airport->av = true;
      airport->t = 900 + i;
      world.airportList.push_back(airport);
    }
    return Engine::ToJson(world);
  }();
  return text;
}

void WorldReplyBareParse(benchmark::State& state) {
  // The parser keeps its buffers between iterations, so their allocation is paid for once.
  static simdjson::dom::parser parser;
  // simdjson may read a little past the end of the text, which the padding allows.
  static const simdjson::padded_string text(WorldReply());
  for (auto _ : state) benchmark::DoNotOptimize(parser.parse(text).error());
}

// From its last byte until the caller hears that the container is filled: at most 3 times the bare parse.
void WorldReplyIntoContainer(benchmark::State& state) {
  using Clock = std::chrono::steady_clock;
  constexpr double frame = 1.0 / 30;
  TestPlatform platform;
  Game game(platform);
  platform.web.Answer("/duv/world", WorldReply());
  for (auto _ : state) {
    // Empties the container, so that each iteration fills it anew.
    Single<DUVContainer>().Drop();
    std::optional<Clock::time_point> filled;
    Api::DuvCalls::Airports() | Subscribe([&] { filled = Clock::now(); });
    // The order decides what is measured: this frame and the poll bring the request and its answer
    // through the web layer, and the clock starts only then. The next frame has to deliver the
    // data.
    game.Frame(frame);
    platform.web.Poll();
    const auto start = Clock::now();
    game.Frame(frame);
    // value() throws if the subscriber wasn't called during that one frame, so a late delivery
    // can't pass as a short time.
    state.SetIterationTime(std::chrono::duration<double>(filled.value() - start).count());
  }
}

BENCHMARK(WorldReplyBareParse)->Name("WorldReply/BareParse")->Unit(benchmark::kMicrosecond);
BENCHMARK(WorldReplyIntoContainer)->Name("WorldReply/IntoContainer")->Unit(benchmark::kMicrosecond)->UseManualTime();

}  // namespace
