/*
 * Times the reactive types under steady use: a property with many subscribers, a chain of
 * operators, two combined sources, a subscription that comes and goes, and waiting intervals.
 * Subscribers add to a local sum that goes to DoNotOptimize after the loop, so that their work
 * can't be dropped as unused.
 */
#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "engine/rx/Rx.h"

namespace Engine {
namespace {

// A change of a property that `range` rows show.
void SetProperty(benchmark::State& state) {
  Lifetime lifetime;
  Property<int> property(0);
  std::int64_t sum = 0;
  for (std::int64_t i = 0; i < state.range(0); ++i) property.Subscribe(lifetime, [&sum](int value) { sum += value; });
  int value = 0;
  // Counts up, so that no pass sets the value that is already there.
  for (auto _ : state) property.SetValue(++value);
  benchmark::DoNotOptimize(sum);
  // Counts calls of subscribers, so that the rates for 1 and 1,000 can be compared.
  state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(SetProperty)->Arg(1)->Arg(1000);

void PassThroughThreeOperators(benchmark::State& state) {
  Lifetime lifetime;
  Subject<int> subject;
  std::int64_t sum = 0;
  // An input of 1 passes as 2, while 2 becomes 3 and is dropped. Inputs rise, so Distinct meets no
  // repeated value.
  subject | Map([](int value) { return value + 1; }) | Where([](int value) { return value % 3 != 0; }) | Distinct() |
      Subscribe(lifetime, [&sum](int value) { sum += value; });
  int value = 0;
  for (auto _ : state) subject.Next(++value);
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(PassThroughThreeOperators);

void CombineTwoTexts(benchmark::State& state) {
  Lifetime lifetime;
  Property<std::string> first("Paris");
  Property<int> second(0);
  std::size_t length = 0;
  CombineLatest(first, second) |
      Subscribe(lifetime, [&length](const std::string& text, int number) { length += text.size() + (number & 1); });
  int value = 0;
  for (auto _ : state) second.SetValue(++value);
  benchmark::DoNotOptimize(length);
}
BENCHMARK(CombineTwoTexts);

// What showing and hiding a row with one bound text costs.
void SubscribeAndEnd(benchmark::State& state) {
  Property<int> property(1);
  std::size_t length = 0;
  for (auto _ : state) {
    // Ends with the pass, and the subscription with it.
    Lifetime lifetime;
    property | Map([](int value) { return std::to_string(value); }) |
        Subscribe(lifetime, [&length](const std::string& text) { length += text.size(); });
  }
  benchmark::DoNotOptimize(length);
}
BENCHMARK(SubscribeAndEnd);

// 2,000 waiting countdowns in a frame in which none is due.
void QuietFrame(benchmark::State& state) {
  // Declared before the lifetime, so it outlives the intervals that this holds.
  ManualScheduler time;
  Lifetime lifetime;
  // 1e9 seconds are over 31 years.
  for (int i = 0; i < 2000; ++i) Interval(Seconds(1e9)).Subscribe(lifetime);
  for (auto _ : state) time.RunFrames(1);
}
BENCHMARK(QuietFrame);

}  // namespace
}  // namespace Engine
