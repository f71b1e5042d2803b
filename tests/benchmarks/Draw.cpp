/*
 * Times painting a full 1920 by 1080 window off the screen, and laying out the texts for it.
 * FullScreen lays its texts out once when it is built, so the two painting benchmarks pay only for
 * painting them, and LayOut200Texts measures the layout alone. Each benchmark sets up a
 * BenchedGame before it looks up a sprite or a text style.
 */
#include <benchmark/benchmark.h>

#include "engine/draw/Window.h"
#include "tests/benchmarks/BenchedGame.h"

using namespace Engine;

namespace {

std::string FlightText(int i) { return "Flight " + std::to_string(1000 + i * 7) + " to Paris, 1,234 $"; }

// 500 sprites and 200 texts.
class FullScreen {
 public:
  FullScreen() {
    for (int i = 0; i < 200; ++i) _texts.emplace_back(FlightText(i), TextFormat(FindTextStyle("small")));
  }

  void Paint(Canvas& canvas) const {
    const Sprite& card = *FindSprite("card");
    const Sprite& icon = *FindSprite("icon/flight_takeoff");
    for (int i = 0; i < 250; ++i) {
      // Ten columns and 25 rows: i / 10 is a whole division. The last, i = 249, is in column 9 and
      // row 24, at 1722 and 1020, and ends at 1892 and 1056, still within the window.
      const Rectangle place{static_cast<float>(i % 10) * 190 + 12, static_cast<float>(i / 10) * 42 + 12, 170, 36};
      canvas.DrawSprite(card, place);
      canvas.DrawSprite(icon, {place.x, place.y, 32, 32});
      if (i < 200) canvas.DrawText(_texts[static_cast<std::size_t>(i)], {place.x + 36, place.y}, Color::White());
    }
  }

 private:
  std::vector<TextLayout> _texts;
};

// The game's own part of a frame, without that of the graphics processor.
void HandOverAFullScreen(benchmark::State& state) {
  BenchedGame game;
  const FullScreen screen;
  Window window({.width = 1920, .height = 1080, .onScreen = false});
  // One picture before the timing, so that work done only for the first one stays out of the
  // figure.
  window.Draw(1, [&](Canvas& canvas) { screen.Paint(canvas); });
  for (auto _ : state) {
    window.Draw(1, [&](Canvas& canvas) {
      screen.Paint(canvas);
      // Stops the clock as soon as the painting is handed over. What Draw does after this callback
      // isn't counted, and the clock runs again before the next round.
      state.PauseTiming();
    });
    state.ResumeTiming();
  }
}
BENCHMARK(HandOverAFullScreen)->Unit(benchmark::kMillisecond);

// Until the picture stands: it is read back, because presenting returns before.
void DrawAFullScreen(benchmark::State& state) {
  BenchedGame game;
  const FullScreen screen;
  Window window({.width = 1920, .height = 1080, .onScreen = false});
  for (auto _ : state) {
    benchmark::DoNotOptimize(window.Capture(1, [&](Canvas& canvas) { screen.Paint(canvas); }));
  }
}
BENCHMARK(DrawAFullScreen)->Unit(benchmark::kMillisecond);

void LayOut200Texts(benchmark::State& state) {
  BenchedGame game;
  const TextFormat format(FindTextStyle("small"));
  for (auto _ : state) {
    // Making the string is timed too. The size is that of a card in FullScreen.
    for (int i = 0; i < 200; ++i) benchmark::DoNotOptimize(TextLayout(FlightText(i), format, {170, 36}));
  }
}
BENCHMARK(LayOut200Texts)->Unit(benchmark::kMillisecond);

}  // namespace
