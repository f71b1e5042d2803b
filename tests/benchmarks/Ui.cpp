/*
 * Times a scrolled list whose rows are copies of one layout: filling it with twelve rows, a frame
 * in which nothing changes, and a frame in which the content has just moved. Fleet owns the game
 * and the object tree, so a benchmark that makes one starts from an empty list. Work that
 * shouldn't count, such as clearing the list or the first frame after adding rows, is done while
 * the timing is paused or before the loop starts.
 */
#include <benchmark/benchmark.h>

#include "engine/assets/Layout.h"
#include "engine/ui/Arrange.h"
#include "engine/ui/Display.h"
#include "engine/ui/Group.h"
#include "engine/ui/Parts.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UICanvas.h"
#include "tests/benchmarks/BenchedGame.h"

using namespace Engine;

namespace {

// A list of aircraft, in a view that shows seven of them.
class Fleet {
 public:
  Fleet() {
    Object* canvas = Object::New("Canvas");
    canvas->Add<UICanvas>();
    Object* view = Object::New("View", canvas);
    Rect::Of(*view).Fill({40, 40, 40, 40});
    view->Add<Clip>();
    _view = view->Add<ScrollView>();
    _list = Object::New("List", view);
    Rect& content = Rect::Of(*_list);
    content.SetPivot({0, 1});
    content.SetAnchors({0, 1}, {1, 1});
    content.SetSizeDelta({0, 100});
    auto* column = _list->Add<ColumnLayout>();
    column->SetSpacing(12);
    column->SetFit(Axis::Horizontal, true);
    column->SetFill(Axis::Horizontal, true);
    // Makes the list as tall as its rows need, so the height given above is just a start and the
    // scrollable length follows the number of rows.
    _list->Add<SizeFitter>()->SetFit(Axis::Vertical, Fit::Preferred);
  }

  void AddRows(int count) {
    const Object* row = FindLayout("ui/demo/fleetrow");
    for (int i = 0; i < count; ++i) {
      const Object* copy = row->Copy(_list);
      SetTextOf(*copy->FindBelow("Name"), "F-HB" + std::to_string(1000 + i));
      SetTextOf(*copy->FindBelow("Model"), i % 2 ? "Airbus A320-214" : "Boeing 737-800");
      SetTextOf(*copy->FindBelow("Eco"), std::to_string(120 + i % 60));
      SetTextOf(*copy->FindBelow("Business"), std::to_string(i % 20));
      SetTextOf(*copy->FindBelow("Wear"), "Wear " + std::to_string(i % 100) + " %");
    }
  }
  // The loop ends because DestroyNow takes the child out at once; a destruction put off to the end
  // of the frame would keep it running forever. The frame then settles the empty list, so that
  // this work isn't left for the next measurement.
  void Clear() {
    while (_list->ChildCount() > 0) _list->Child(0)->DestroyNow();
    Frame();
  }
  void Frame() { _game->Frame(1.0 / 30); }
  ScrollView& View() { return *_view; }

 private:
  BenchedGame _game;
  Object* _list;
  ScrollView* _view;
};

void CopyAndLayOutTwelveRows(benchmark::State& state) {
  Fleet fleet;
  fleet.AddRows(12);
  for (auto _ : state) {
    state.PauseTiming();
    fleet.Clear();
    state.ResumeTiming();
    fleet.AddRows(12);
    // Lays the rows out within the timed part instead of leaving that to a later frame.
    Single<Display>().Refresh();
  }
}
BENCHMARK(CopyAndLayOutTwelveRows)->Unit(benchmark::kMillisecond);

void StillFrame(benchmark::State& state) {
  Fleet fleet;
  fleet.AddRows(static_cast<int>(state.range(0)));
  fleet.Frame();
  for (auto _ : state) fleet.Frame();
}
BENCHMARK(StillFrame)->Arg(20)->Arg(2000)->Unit(benchmark::kMicrosecond);

void ScrollingFrame(benchmark::State& state) {
  Fleet fleet;
  fleet.AddRows(static_cast<int>(state.range(0)));
  fleet.Frame();
  float by = 1;
  for (auto _ : state) {
    // The sign flips with each pass, so the content goes by -1, +1, -1 and so on. It moves in
    // every frame, yet never drifts away from its place, however many iterations are run.
    fleet.View().ShiftContent({0, by = -by});
    fleet.Frame();
  }
}
BENCHMARK(ScrollingFrame)->Arg(20)->Arg(2000)->Unit(benchmark::kMicrosecond);

}  // namespace
