#include <benchmark/benchmark.h>

#include <charconv>

#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Numbers.h"
#include "tests/benchmarks/BenchedGame.h"

// An amount and a date beside the bare digits that are in them: no more than three times as long.
namespace {

constexpr std::int64_t Amount = 1'234'567'890;
const DateTime Date(2024, 3, 7, 14, 5, 9);

void AmountBareDigits(benchmark::State& state) {
  double amount = Amount;
  for (auto _ : state) {
    benchmark::DoNotOptimize(amount);
    char digits[32];
    benchmark::DoNotOptimize(std::to_chars(digits, digits + sizeof digits, amount, std::chars_format::fixed).ptr);
    benchmark::ClobberMemory();
  }
}
BENCHMARK(AmountBareDigits);

void AmountInThePlayersLanguage(benchmark::State& state) {
  Engine::BenchedGame game;
  for (auto _ : state) benchmark::DoNotOptimize(CVTools::FormatNumberWithSeparator(Amount));
}
BENCHMARK(AmountInThePlayersLanguage);

void AmountWithCurrency(benchmark::State& state) {
  Engine::BenchedGame game;
  for (auto _ : state) benchmark::DoNotOptimize(CVTools::AddCurrencyAndFormat(Amount, ":dollars:"));
}
BENCHMARK(AmountWithCurrency);

void DateBareDigits(benchmark::State& state) {
  int parts[] = {Date.Year(), Date.Month(), Date.Day(), Date.Hour(), Date.Minute(), Date.Second()};
  for (auto _ : state) {
    benchmark::DoNotOptimize(parts);
    char digits[32];
    char* end = digits;
    for (const int part : parts) end = std::to_chars(end, digits + sizeof digits, part).ptr;
    benchmark::DoNotOptimize(end);
    benchmark::ClobberMemory();
  }
}
BENCHMARK(DateBareDigits);

void DateAndTime(benchmark::State& state) {
  Engine::BenchedGame game;
  for (auto _ : state) benchmark::DoNotOptimize(CVTools::GetStringFormatedFromDate(Date));
}
BENCHMARK(DateAndTime);

void Duration(benchmark::State& state) {
  Engine::BenchedGame game;
  for (auto _ : state)
    benchmark::DoNotOptimize(CVTools::FormatTime(TimeSpan(1, 5, 3, 0), {.showDays = true, .showBothUnits = true}));
}
BENCHMARK(Duration);

}  // namespace
