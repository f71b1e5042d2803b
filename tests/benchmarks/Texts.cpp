/*
 * Times the formatting of amounts, dates and durations. AgainstDigits runs a formatter and a bare
 * conversion of the same value in turn, so that the two can be compared on the same machine; the
 * amount with its currency and the duration are timed alone in plain loops. In each case a
 * BenchedGame is set up before the first text is made.
 */
#include <benchmark/benchmark.h>

#include <charconv>

#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Numbers.h"
#include "tests/benchmarks/BenchedScreen.h"
#include "tests/benchmarks/InTurn.h"

// An amount and a date beside the bare digits that are in them: no more than three times as long.
namespace {

constexpr std::int64_t Amount = 1'234'567'890;
const DateTime Date(2024, 3, 7, 14, 5, 9);

template <class Text, class Digits>
void AgainstDigits(benchmark::State& state, Text text, Digits digits) {
  Engine::BenchedGame game;
  MeasureInTurn(state, 50, [&](bool isMore) {
    const double start = Engine::WorkedSoFar();
    // One text is too short to time, so a turn is 2,000 of them and returns their sum as its
    // single value.
    for (int i = 0; i < 2'000; ++i) {
      isMore ? text() : digits();
      benchmark::ClobberMemory();
    }
    return std::vector{Engine::WorkedSoFar() - start};
  });
}

void AmountInThePlayersLanguage(benchmark::State& state) {
  double amount = Amount;
  const auto digits = [&amount] {
    // Makes the compiler take the amount for changed, so that it can't work out the digits once
    // and reuse them.
    benchmark::DoNotOptimize(amount);
    char digits[32];
    benchmark::DoNotOptimize(std::to_chars(digits, digits + sizeof digits, amount, std::chars_format::fixed).ptr);
  };
  AgainstDigits(
      state, [] { benchmark::DoNotOptimize(CVTools::FormatNumberWithSeparator(Amount)); }, digits);
}
BENCHMARK(AmountInThePlayersLanguage)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void AmountWithCurrency(benchmark::State& state) {
  Engine::BenchedGame game;
  for (auto _ : state) benchmark::DoNotOptimize(CVTools::AddCurrencyAndFormat(Amount, ":dollars:"));
}
BENCHMARK(AmountWithCurrency);

void DateAndTime(benchmark::State& state) {
  int parts[] = {Date.Year(), Date.Month(), Date.Day(), Date.Hour(), Date.Minute(), Date.Second()};
  const auto digits = [&parts] {
    benchmark::DoNotOptimize(parts);
    char digits[32];
    char* end = digits;
    // Each number starts where the last one ended, without separators or zeros in front:
    // 2024371459 for the date above.
    for (const int part : parts) end = std::to_chars(end, digits + sizeof digits, part).ptr;
    benchmark::DoNotOptimize(end);
  };
  AgainstDigits(
      state, [] { benchmark::DoNotOptimize(CVTools::GetStringFormatedFromDate(Date)); }, digits);
}
BENCHMARK(DateAndTime)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void Duration(benchmark::State& state) {
  Engine::BenchedGame game;
  for (auto _ : state)
    benchmark::DoNotOptimize(CVTools::FormatTime(TimeSpan(1, 5, 3, 0), {.showDays = true, .showBothUnits = true}));
}
BENCHMARK(Duration);

}  // namespace
