// What the player types and picks, on the demos with real airports. On an idle machine a letter over 2,000 routes is
// answered within 16 ms and no frame of scrolling through them takes 8; a search of all airports shows its rows within
// 8 ms; a list of 500 opens within a frame.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <numeric>

#include "engine/assets/Layout.h"
#include "engine/ui/InputField.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/ui/demo/DemoWorld.h"
#include "game/ui/pickers/UIPopupListCustom.h"
#include "tests/benchmarks/BenchedScreen.h"

namespace {

class BenchedDemo : public Engine::BenchedScreen {
 public:
  BenchedDemo(const std::string& name, int airports) {
    const auto world = Make<DemoWorld>();
    const std::vector<std::string> lines = Split(Engine::ReadFile("localserver/data/airports.csv").value(), "\n");
    for (std::size_t i = 1; i < lines.size() && std::ssize(world->airports) < airports; ++i) {
      const std::vector<std::string> cells = Split(lines[i], ",");
      if (cells.size() < 9) continue;
      DemoWorld::Place& place = *world->airports.emplace_back(Make<DemoWorld::Place>());
      place.i = cells[0];
      place.n = cells[1];
      place.ct = cells[2];
      place.country = cells[cells.size() - 6];
      place.lt = Engine::ParseFloat(cells[cells.size() - 3]).value_or(0);
      place.lg = Engine::ParseFloat(cells[cells.size() - 2]).value_or(0);
    }
    _canvas = Object::New("Canvas");
    _canvas->Add<Engine::UICanvas>();
    _canvas->Add<ModelHolder>()->SetModel(world);
    Engine::ShowLayout("ui/demo/" + name, _canvas.Get());
    Rest();
  }

  template <class T>
  T& Part(const char* name) const {
    return _canvas->FindBelow(name)->Require<T>();
  }
  void Rest() {
    for (int i = 0; i < 15; ++i) Frame();
  }
  // What it takes, with the frame that shows it.
  template <class F>
  double Work(F&& deed, int frames = 1) {
    const double start = Engine::WorkedSoFar();
    deed();
    double work = Engine::WorkedSoFar() - start;
    for (int i = 0; i < frames; ++i) work += Frame();
    return work;
  }

 private:
  Ref<Object> _canvas;
};

// The worst one counts.
class Timings {
 public:
  explicit Timings(benchmark::State& state) : _state(state) {}

  void Add(double work) {
    _state.SetIterationTime(work / 1000);
    _all.push_back(work);
  }
  void Report(double limit) {
    const auto worst = std::ranges::max_element(_all);
    _state.counters["worst"] = *worst;
    if (*worst <= limit) return;
    const double mean = std::accumulate(_all.begin(), _all.end(), 0.0) / static_cast<double>(_all.size());
    const auto over = std::ranges::count_if(_all, [limit](double work) { return work > limit; });
    _state.SkipWithError(Format("{0} of {1} took more than {2} ms, number {3} the most: {4}; mean {5}", over,
                                _all.size(), limit, worst - _all.begin(), static_cast<float>(*worst),
                                static_cast<float>(mean))
                             .c_str());
  }

 private:
  benchmark::State& _state;
  std::vector<double> _all;
};

void TypeOverTwoThousandRoutes(benchmark::State& state) {
  BenchedDemo demo("biglist", 2'001);
  auto& search = demo.Part<Engine::InputField>("FooterSearch");
  Timings timings(state);
  for (int i = 0; auto _ : state) {
    const double work = demo.Work([&] { search.SetText(std::string(1, "aeinort"[i++ % 7])); });
    timings.Add(work);
    demo.Rest();
  }
  timings.Report(16);
}
BENCHMARK(TypeOverTwoThousandRoutes)->Iterations(14)->UseManualTime()->Unit(benchmark::kMillisecond);

// A card's width in each frame, and so a new page as soon as the last one stands.
void ScrollThroughTwoThousandRoutes(benchmark::State& state) {
  BenchedDemo demo("biglist", 2'001);
  auto& view = demo.Part<Engine::ScrollView>("Cards");
  Timings timings(state);
  for (auto _ : state) {
    const float way = view.Content()->Width() - view.Viewport()->Width();
    const double work = demo.Work([&] { view.SetPlace({std::min(1.f, view.Place().x + 444 / way), 1}); });
    timings.Add(work);
  }
  if (view.Content()->Object()->ChildCount() < 2'000) return state.SkipWithError("it never came to the last route");
  timings.Report(8);
}
BENCHMARK(ScrollThroughTwoThousandRoutes)->Iterations(2'400)->UseManualTime()->Unit(benchmark::kMillisecond);

void SearchAllAirports(benchmark::State& state) {
  BenchedDemo demo("pickers", 3'214);
  auto& field = demo.Part<Engine::InputField>(state.range(0) ? "Newer" : "Older");
  const auto search = [&](const char* name) {
    field.Focus();
    demo.Rest();
    field.SetText(name);
    return demo.Work([&] { field.Unfocus(); }, 2);
  };
  search("lon");  // the first also makes what all regular expressions share: in the game, the login has done that
  Timings timings(state);
  for (int i = 0; auto _ : state) timings.Add(search(std::array{"san", "ton", "ville", "and"}[i++ % 4]));
  timings.Report(8);
}
BENCHMARK(SearchAllAirports)->Arg(0)->Arg(1)->Iterations(12)->UseManualTime()->Unit(benchmark::kMillisecond);

void OpenAListOfFiveHundred(benchmark::State& state) {
  BenchedDemo demo("pickers", 500);
  auto& list = demo.Part<UIPopupListCustom>("Downward");
  Timings timings(state);
  for (auto _ : state) {
    const double work = demo.Work([&] { list.Show(); });
    timings.Add(work);
    list.CloseSelf();
    demo.Rest();
  }
  timings.Report(1000.0 / 30);
}
BENCHMARK(OpenAListOfFiveHundred)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
