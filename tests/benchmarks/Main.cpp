/*
 * Runs the registered benchmarks with the usual console output, then prints a second table that
 * sets chosen figures against their limits. While runs are reported, Table keeps a copy of each
 * under a shortened name; Compare looks the goals up among them only when all have ended, since a
 * goal may set two runs against each other. Goals whose run was filtered out are passed over. A
 * missed limit shows in the text alone: the exit code stays 0.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdio>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Text.h"

// Runs the benchmarks, then lists each figure that players would feel beside the limit that it has to keep.
namespace {

// FigureOf looks for a counter of this name first and turns to the clock when there is none, so no
// counter may bear it.
constexpr const char* Time = "";  // of a run, in milliseconds; any other figure is one of its counters

// One row of the final table. `run` has to be spelled as PlainName leaves it, for a name that
// matches nothing drops its row silently. `comparedWith` names either another run, whose same
// figure is the divisor, or a counter of this very run; then `limit` is a ratio. Left null, the
// limit is absolute, in the figure's own unit.
struct Goal {
  const char* about;
  const char* run;
  const char* figure;
  double limit;  // or so many times what the other run takes
  const char* comparedWith = nullptr;
};

// Rows are printed in this order. One run may serve several goals, each with another figure, as
// the login of "newcomer" does with its time and its longest frame.
constexpr Goal Goals[] = {
    {"start, to the landing page", "FromTheStartToTheLandingPage", Time, 1500},
    {"login, to the home page", "FromTheLoginToTheHomePage/newcomer", Time, 1000},
    {"login, to the home page: longest frame", "FromTheLoginToTheHomePage/newcomer", "longest frame, ms", 100},
    {"'established': MB", "FromTheLoginToTheHomePage/established", "memory, MB", 350},
    {"'giant': login, to the home page", "FromTheLoginToTheHomePage/giant", Time, 2000},
    {"'giant': longest frame of opening a screen", "OpenEveryScreen", Time, 100},
    {"'giant': MB", "FromTheLoginToTheHomePage/giant", "memory, MB", 600},
    {"home page at rest: a frame", "RestOnTheHomePage", Time, 1},
    {"home page at rest: MB", "RestOnTheHomePage", "memory, MB", 200},
    {"ten changes of mode: MB", "SwitchModesTenTimes", "last, MB", 1.1, "first, MB"},
    {"greeting with ten pages", "GreetWithTenPages", Time, 50},
    {"large records, against a bare parse", "JsonRecords", "more", 2.5, "less"},
    {"start-up reply, against a bare parse", "WorldReply/IntoContainer", Time, 3, "WorldReply/BareParse"},
    {"an amount, against its bare digits", "AmountInThePlayersLanguage", "more", 3, "less"},
    {"a date, against its bare digits", "DateAndTime", "more", 3, "less"},
    {"3,214 rows turned round", "ListTurnedRound", Time, 3},
    {"50 of 5,000 rows changed", "FiftyRowsOfFiveThousandChanged", Time, 1},
    {"twelve rows from their template", "CopyAndLayOutTwelveRows", Time, 8},
    {"2,000 rows, nearly all hidden: a still frame", "StillFrame/2000", Time, 0.005},
    {"10,000 hubs scrolled, against 100", "ScrollHubs", "more", 1.1, "less"},
    {"all airports: frames to the first row", "ShowAllAirports", "frames", 2},
    {"all airports: frames to a search's result", "NarrowAllAirports", "frames", 2},
    {"2,000 routes: a typed letter", "TypeOverTwoThousandRoutes", "worst", 16},
    {"2,000 routes: longest frame of scrolling", "ScrollThroughTwoThousandRoutes", "worst", 8},
    {"5,000 particles replaced", "ReplaceAndHandOver5000Particles", Time, 2},
    {"a graph drawn again", "RedrawThreeSeriesOfSixty", Time, 33},
    {"flat map dragged: a frame", "DragAndZoomTheFlatMap/8", Time, 8},
    {"globe turned: a frame", "TurnTheGlobe", Time, 4},
    {"all airports in a hundred clusters", "ClusterAllAirportsIntoAHundred", Time, 12},
    {"from globe to map: longest frame", "ChangeOverBetweenTheViews", "longest frame, ms", 100},
    {"the earth: loading", "LoadTheEarth", Time, 500},
    {"the earth: MB", "LoadTheEarth", "added memory, MB", 120},
    {"radar, 5,000 aircraft: longest frame", "RadarReceivesItsFlights/0", "longest frame, ms", 33},
    {"radar, 5,000 aircraft: a refresh", "RadarRefreshesAllAircraft/0", Time, 8},
    {"radar, 5,000 aircraft: dragged", "RadarIsDragged/0", Time, 12},
    {"finest range bands", "RebuildTheFinestRangeBands", Time, 50},
    {"1,000 routes: longest frame to the end", "RouteListToTheEnd", "worst", 33},
    {"destinations: longest frame of scrolling", "DestinationsScrolling", "worst", 8},
    {"200 rows unfolded", "UnfoldTwoHundredRows", "worst", 33},
    {"99 orders: a seat slider dragged", "DragASeatSliderOfAFullOrder", Time, 4},
    {"99 orders, against 8", "DragASeatSliderOfAFullOrder", "more", 1.1, "less"},
    {"2,000 liveries scrolled: MB", "ScrollTheLiveryMarket", "added memory, MB", 60},
    {"200 deliveries refreshed", "RefreshTwoHundredDeliveries", "worst", 33},
    {"200 deliveries, closed: a frame", "FrameOfTwoHundredDeliveries/0", Time, 0.3},
    {"200 deliveries, open: a frame", "FrameOfTwoHundredDeliveries/1", Time, 4},
    {"10,000 ledger lines scrolled, against 100", "ScrollTheStatement", "more", 1.1, "less"},
    {"a research tree", "ShowAResearchTree", "worst", 16},
    {"a full week: longest frame of a drag", "FullWeekWhileAFlightIsDragged", "worst_ms", 8},
    {"prices: a typed digit", "TypeADigitOfAPrice", "worst", 2},
    {"prices: a hundred audits", "TakeAHundredAudits", "worst", 16},
    {"5,000 aircraft scrolled, against 50", "FleetListScrolls/5000", "ms a frame", 1.1, "FleetListScrolls/50"},
    {"500 auctions count down: a frame", "FiveHundredAuctionsCountDown", Time, 2},
    {"repair game: longest frame", "PlayTheRepairGame", "worst", 8},
    {"50 badges", "ApplyASummaryToFiftyBadges", Time, 1},
    {"alliance routes regrouped", "RegroupAllianceRoutesAtASwitch", Time, 33},
    {"alliances entered: longest frame", "EnterTheAlliances/Member", "nor drawing, ms", 100},
    {"shop: longest frame of a visit", "VisitTheShopTwentyTimes", "longest frame, ms", 100},
    {"1,000 offers scrolled: a frame", "ShopScrolls", Time, 8},
    {"1,000 offers scrolled, against 50", "ShopScrolls", "more", 1.1, "less"},
    {"10,000 messages scrolled, against 100", "ConversationScrolls", "more", 1.1, "less"},
    {"200 messages in a frame", "TwoHundredMessagesAtOnce", "worst frame, ms", 10},
    {"chat, silent: % of a core", "ConnectedAndSilent", "percent", 0.5},
    {"60 objectives", "ReceiveAgenda", Time, 8},
    {"slot machine's reels: longest frame", "TurnReels", Time, 8},
    {"wheel: longest frame", "TurnTheWheel", Time, 8},
    {"a card pack: longest frame", "OpenACardPack", Time, 8},
    {"tutorial: longest frame", "PlayTheTutorial", "nor drawing, ms", 33},
    {"500 deliveries that lessons know, against plain ones", "OpenWithActions/FiveHundredDeliveries", "more", 1.1,
     "less"},
    {"menus that lessons know, against plain ones", "OpenWithActions/MenusOfTheHomePage", "more", 1.05, "less"},
    {"no lesson runs: what a frame pays for it", "WaitForAFunnel", "added", 0.1},
    {"a report's picture: longest frame", "ReportWithAPicture", "longest frame (ms)", 100},
    {"local server: one route of 'giant', against 'established'", "ServerTellsOfOneRoute", "more", 2, "less"},
    {"local server: a week of 'established'", "ServerSettlesAWeek/established", Time, 50},
    {"local server: a week of 'giant'", "ServerSettlesAWeek/giant", Time, 2000},
};

// Deriving from the console reporter keeps the ordinary output; this class only listens in and
// stores what passes.
class Table : public benchmark::ConsoleReporter {
 public:
  // The library calls this again and again as benchmarks finish, so the map fills up step by step.
  void ReportRuns(const std::vector<Run>& runs) override {
    ConsoleReporter::ReportRuns(runs);
    for (const Run& run : runs) {
      // Means, medians and the like of repeated runs are left out, as they aren't measurements of
      // their own. Of several repetitions the last one stays, because it replaces its forerunners
      // under the same name.
      if (run.run_type == Run::RT_Iteration) _runs.insert_or_assign(PlainName(run), run);
    }
  }

  void Compare() const {
    for (const Goal& goal : Goals) Print(goal);
    // Many benchmarks keep limits of their own.
    for (const auto& [name, run] : _runs) {
      // A benchmark that called SkipWithError gets no row from Print, so this is the one place in
      // the final table where it appears, with its own message.
      if (run.error_occurred)
        std::printf("%-62s %s, limit missed  TOO MUCH\n", name.c_str(), run.error_message.c_str());
    }
  }

 private:
  // Without the words on how it is measured.
  static std::string PlainName(const Run& run) {
    // "ServerSettlesAWeek/giant/iterations:3" becomes "ServerSettlesAWeek/giant", and
    // "RouteListToTheEnd/iterations:1200/manual_time" becomes "RouteListToTheEnd". Goals thus
    // survive a change in the number of iterations. An argument that itself holds a colon or
    // "_time" would be lost too, and runs that differ only in it would overwrite each other.
    std::vector<std::string> words = Engine::Split(run.benchmark_name(), "/");
    std::erase_if(
        words, [](const std::string& word) { return Engine::Contains(word, ":") || Engine::Contains(word, "_time"); });
    return Engine::Join(words, "/");
  }

  static double FigureOf(const Run& run, const std::string& figure) {
    // Counters come first and are returned as they are, in whatever unit the benchmark gave them.
    if (const auto counter = run.counters.find(figure); counter != run.counters.end()) return counter->second.value;
    // The library puts "manual_time" or "real_time" into the name of a benchmark that asks for
    // that clock. The others are judged by CPU time, which waiting doesn't raise.
    const bool isOwnClock = Engine::Contains(run.benchmark_name(), "_time");
    const double time = isOwnClock ? run.GetAdjustedRealTime() : run.GetAdjustedCPUTime();
    // The adjusted time is per iteration and in the run's own unit; the multiplier says how many
    // of those make a second. So 250 µs gives 1000 * 250 / 1e6 = 0.25 ms, and runs in different
    // units can share one table.
    return 1000 * time / benchmark::GetTimeUnitMultiplier(run.time_unit);
  }

  void Print(const Goal& goal) const {
    const auto run = _runs.find(goal.run);
    // Not run, or ended with an error: a figure from a run that broke off would mean nothing.
    if (run == _runs.end() || run->second.error_occurred) return;
    double figure = FigureOf(run->second, goal.figure);
    if (goal.comparedWith) {
      const auto other = _runs.find(goal.comparedWith);
      // A run of that name wins over a counter. If "FleetListScrolls/5000" needs 2.1 ms a frame
      // and "FleetListScrolls/50" 2.0, the figure is 1.05, within 1.1. "JsonRecords" has no run
      // called "less", so its "more" is divided by its own counter.
      figure /= other == _runs.end() ? FigureOf(run->second, goal.comparedWith) : FigureOf(other->second, goal.figure);
    }
    const char* times = goal.comparedWith ? "x" : " ";
    // The unrounded figure is compared, while three digits are printed: 1.101 shows as 1.1 and is
    // still too much for a limit of 1.1. A figure equal to its limit passes.
    std::printf("%-62s %9.3g%s, limit %6.4g%s%s\n", goal.about, figure, times, goal.limit, times,
                figure > goal.limit ? "  TOO MUCH" : "");
  }

  // Copies, since the reported vector belongs to the library. The map's order makes Compare list
  // the failed runs by name.
  std::map<std::string, Run> _runs;
};

}  // namespace

int main(int argc, char** argv) {
  benchmark::Initialize(&argc, argv);
  // Initialize has already taken the library's own flags out of argv, so whatever is left is a
  // mistake, and nothing is run.
  if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
  Table table;
  // Passing the table puts it in the place of the default console reporter.
  benchmark::RunSpecifiedBenchmarks(&table);
  table.Compare();
  benchmark::Shutdown();
  return 0;
}
