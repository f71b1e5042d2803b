/*
 * Times whole frames of a scene with many hidden rows, and the copying of a row into a list. Both
 * cases build their rows with MakeRow inside a BenchedGame, whose frames they run themselves.
 */
#include <benchmark/benchmark.h>

#include "tests/benchmarks/BenchedGame.h"

using namespace Engine;

namespace {

class Row : public Component {
 public:
  std::string title = "Paris - New York";
  Vector2 size{880, 96};
  Ref<Engine::Object> label;
  std::vector<Ref<Component>> parts;
  FIELDS(Row, Component, title, size, label, parts)

 private:
  void OnUpdate() override { benchmark::DoNotOptimize(size); }
};

// Parts 3, 6, 9 and so on go under the first part, the others directly under the row. Part 1 is
// made first, so Child(0) exists by then. The references run both ways, from part to row and back,
// and a copy has to deal with them.
Object* MakeRow(Object* parent, int objects) {
  Object* row = Object::New("Row", parent);
  Row* component = row->Add<Row>();
  for (int i = 1; i < objects; ++i) {
    Row* part = Object::New("Part", i % 3 ? row : row->Child(0))->Add<Row>();
    part->label = row;
    component->parts.push_back(part);
  }
  return row;
}

// 20 rows are shown whatever the count: what is hidden must cost nothing.
void FrameWithHiddenRows(benchmark::State& state) {
  BenchedGame game;
  for (int i = 0; i < state.range(0); ++i) MakeRow(nullptr, 10)->SetActive(i < 20);
  // The first frames after the building aren't timed.
  for (int i = 0; i < 10; ++i) game->Frame(1.0 / 30);
  for (auto _ : state) game->Frame(1.0 / 30);
}
BENCHMARK(FrameWithHiddenRows)->Arg(20)->Arg(2000);

void CopyTwelveRowsOfThirtyObjects(benchmark::State& state) {
  BenchedGame game;
  Object* source = MakeRow(nullptr, 30);
  for (auto _ : state) {
    Object* list = Object::New("List");
    for (int i = 0; i < 12; ++i) source->Copy(list);
    // Destroying the twelve copies and the frame after it are kept out of the time.
    state.PauseTiming();
    list->Destroy();
    game->Frame(1.0 / 30);
    state.ResumeTiming();
  }
}
BENCHMARK(CopyTwelveRowsOfThirtyObjects)->Unit(benchmark::kMillisecond);

}  // namespace
