/*
 * Measures what it costs to move 5,000 particles and have them drawn. Each iteration shifts the
 * particles, hands the whole vector to the set again, runs a game frame and draws the display into
 * an offscreen window. The clock stops inside the draw callback, which bounds what is measured.
 */
#include "engine/ui/Particles.h"

#include <benchmark/benchmark.h>

#include "engine/draw/Window.h"
#include "engine/ui/Display.h"
#include "engine/ui/UICanvas.h"
#include "tests/benchmarks/BenchedGame.h"

using namespace Engine;

namespace {

// A map's markers. The game's own part of the frame, without that of the graphics processor.
void ReplaceAndHandOver5000Particles(benchmark::State& state) {
  BenchedGame game;
  Window window({.onScreen = false});
  Object* canvas = Object::New("Canvas");
  canvas->Add<UICanvas>();
  auto* set = Object::New("Markers", canvas)->Add<ParticleSet>();
  set->SetPlaced(true);
  set->SetSprite(FindSprite("icon/flight"));

  // A fixed seed gives the same scatter in each run, so that results can be compared.
  Random random(1);
  std::vector<Particle> particles(5'000);
  for (Particle& particle : particles) {
    particle = {.place = {random.Range(-960.f, 960.f), random.Range(-540.f, 540.f)},
                .rotation = random.Range(0.f, 360.f),
                .size = 16};
  }
  set->SetParticles(particles);
  window.Draw(1, [](Canvas& on) { Single<Display>().Draw(on); });  // the first frame makes the atlas
  float by = 1;
  for (auto _ : state) {
    by = -by;
    // `by` alternates between -1 and 1, so the particles step left and back again and never drift
    // out of the picture.
    for (Particle& particle : particles) particle.place.x += by;
    set->SetParticles(particles);
    game->Frame(1.0 / 30);
    window.Draw(1, [&](Canvas& on) {
      Single<Display>().Draw(on);
      // Paused as soon as the display has been drawn into the canvas; what the window does after
      // the callback isn't timed.
      state.PauseTiming();
    });
    state.ResumeTiming();
  }
  // An average over all frames drawn, including the one before the loop.
  state.counters["batches"] = static_cast<double>(window.Drawn().batches) / window.Drawn().frames;
}
BENCHMARK(ReplaceAndHandOver5000Particles)->Unit(benchmark::kMillisecond)->Iterations(100);

}  // namespace
