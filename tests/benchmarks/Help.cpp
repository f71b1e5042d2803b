/*
 * Times the frames in which a bug report with a screenshot is made and sent. A second window of a
 * phone's size stands in as the source of the picture, and the test server answers the upload.
 * Both have to be in place before the report is submitted.
 */
#include <benchmark/benchmark.h>

#include "engine/draw/FramePicture.h"
#include "game/tutorials/help/BugReporting.h"
#include "game/ui/Doors.h"
#include "tests/benchmarks/BenchedPopups.h"

namespace {

// A report with a picture of a phone's screen: hiding, drawing and reading it, scaling, sending. Of this thread, in ms.
constexpr double LongestFrame = 100;

void ReportWithAPicture(benchmark::State& state) {
  BenchedPopups game;
  Put("tutorials/popups", 60);
  // Frames go on while jobs run elsewhere, so only the work of this thread weighs on them.
  Engine::Scheduler::Current().SetWaitsForJobs(false);
  Engine::Window phone{{.width = 2436, .height = 1125, .onScreen = false}};
  // Declared after the window, so it ends first, and with it the door whose function refers to the
  // window.
  Lifetime lifetime;
  const auto draw = [](Engine::Canvas& canvas) { Single<Engine::Display>().Draw(canvas); };
  Engine::Doors::PictureOfFrame.Open(lifetime, [&] { return phone.Capture(1, draw); });
  game.Server().Answer("/cvapi/", R"({"status":1,"link":"http://pictures/1.jpg"})");
  Doors::ShowHelp({"Help/Wheel", "Help/Slot"}, "");
  game.Frames(30);
  phone.Capture(1, draw);  // glyphs and shapes are painted once

  Component* const host = Engine::FindFirst<Engine::Group>(true);
  for (auto _ : state) {
    double longest = 0;
    BugReporting::SubmitBugWithScreenShot(host, BugReporting::Panels(), "3.7", nullptr);
    // The report is spread over several frames, so the longest is sought among sixty.
    for (int frame = 0; frame < 60; ++frame) {
      const double start = Engine::WorkedSoFar();
      game.Frame();
      longest = std::max(longest, Engine::WorkedSoFar() - start);
    }
    state.counters["longest frame (ms)"] = longest;
    if (longest > LongestFrame) state.SkipWithError("a frame takes too long");
  }
}
BENCHMARK(ReportWithAPicture)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
