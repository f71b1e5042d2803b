// The game of the falling nut, which repairs the fleet a little.
#include "localserver/maintenance/RepairGame.h"

#include <algorithm>

#include "engine/reflect/Json.h"
#include "game/api/PayloadEncryption.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/world/VizScoreComputationHelper.h"
#include "game/world/records/BadgeNotifications.h"
#include "localserver/Recipes.h"
#include "localserver/maintenance/Condition.h"

namespace Local {
namespace {

namespace VIZ = APIJSON::MAINTENANCE;

constexpr int TravelCardsForAGame = 2;
constexpr int MostGamesADay = 20;
constexpr int MostTicketsOnTheCourse = 20;
constexpr int MostObstaclesOnTheCourse = 100;
constexpr int MostCoinsOnTheCourse = 4;
constexpr float ToolBoxMultiplier = 3;
constexpr double MarkOffForAPiston = 0.1;
// Told with the rules and used again to score the game, so what is announced is what counts.
const VIZ::Conversions WorthOfAHit{{1, 0.5f}, {4, 1}};

const Category RepairGames{"maintenance.game", "buy_aircraft", "Repair game"};

// About an airline. Its times are real.
struct RepairGame : Row {
  // When the last free game was taken, in spite of the name. It is 0 until there was one, which
  // makes the first game free.
  Time freeGameAt = 0;
  Time lastGameAt = 0;
  // Counts for the day of lastGameAt. Nothing resets it at midnight; GamesToday reads it as 0 once
  // that day is over.
  int gamesThatDay = 0;
  Time toolBoxFrom = 0;
  Time toolBoxUntil = 0;
  // The last game. A request that comes again, because its reply was lost, is known by its enciphered data.
  std::string askedWith;
  VIZ::GameConfig course;
  bool hasToolBox = false;
  std::string endedWith;  // empty while it is played
  VIZ::VizEndGameResume result;

  // The free game returns at midnight and not after 24 hours: taken at 23:50, it is free again ten
  // minutes later.
  bool IsFree(Time now) const { return freeGameAt < Midnight(now); }
  int GamesToday(Time now) const { return lastGameAt < Midnight(now) ? 0 : gamesThatDay; }

  FIELDS(RepairGame, Row, freeGameAt, lastGameAt, gamesThatDay, toolBoxFrom, toolBoxUntil, askedWith, course,
         hasToolBox, endedWith, result)
};

constexpr const char* EnoughGames = "The mechanics need a rest. Come back tomorrow";

Rows<Aircraft> WornAircraft(const State& state, const Airline& airline) {
  Rows<Aircraft> fleet = AircraftToCareFor(state, airline);
  std::erase_if(fleet, [](const Aircraft& aircraft) { return aircraft.wear <= 0; });
  return fleet;
}

template <class Data>
Data DecipheredGameData(const Visit& visit) {
  // Text that doesn't parse and data made out for another airline get the same refusal.
  const auto data = Engine::TryFromJson<Data>(Decipher(visit.Text("data")));
  if (!data || data->airlineId != visit.caller) throw Refusal("This game can't be read");
  return *data;
}

VIZ::VizRulesResult TellRulesOfTheGame(Visit& visit) {
  const Time now = visit.state.Now();
  const RepairGame game = visit.state.About<RepairGame>(visit.Airline());
  VIZ::VizRulesResult reply;
  VIZ::VizRules& rules = reply.rulesOfTheGame;
  rules.isAuthorizeToPlay = game.GamesToday(now) < MostGamesADay;
  if (!rules.isAuthorizeToPlay) reply.fullErrorMessage = EnoughGames;
  rules.isFreeGame = game.IsFree(now);
  // A free game that is still open is told as available now, a used one as back at the coming
  // midnight.
  rules.nextFreeGame = Date(rules.isFreeGame ? now : Midnight(now) + Day);
  rules.costToPlay = TravelCardsForAGame;
  rules.nbOfAircraftsConcerned = static_cast<int>(WornAircraft(visit.state, visit.Airline()).size());
  rules.explainConversion = WorthOfAHit;
  if (game.toolBoxUntil > now) {
    rules.travelCardBonus = {ToolBoxMultiplier, Date(game.toolBoxUntil), Date(game.toolBoxFrom)};
  }
  rules.workshop.hasSuperVizAvailable = true;
  return reply;
}
ANSWER("GET /maintenance/viz/2.0.1/rules", TellRulesOfTheGame)

VIZ::GameConfig LayOutCourse(Random dice) {
  VIZ::GameConfig course;
  // The upper end of a range is exclusive: there is one piston or none, there are one to four
  // coins, and a coin is an "x4" in one case of three.
  course.piston = dice.Range(0, 2);
  for (int coins = dice.Range(1, MostCoinsOnTheCourse + 1); coins > 0; --coins) {
    course.zuredod.push_back({dice.Range(0, 3) == 0 ? "x4" : "x2"});
  }
  return course;
}

VIZ::VizPlayResult BeginRepairGame(Visit& visit) {
  State& state = visit.state;
  const Time now = state.Now();
  const bool hasSeenAdvert = DecipheredGameData<VIZ::VizPlayData>(visit).hasSeenAds == "true";
  RepairGame game = state.About<RepairGame>(visit.Airline());
  // The same data again means the reply was lost. The stored course is then sent once more,
  // without a second charge or a second game counted.
  if (game.askedWith != visit.Text("data")) {
    if (game.GamesToday(now) >= MostGamesADay) throw Refusal(EnoughGames);
    if (WornAircraft(state, visit.Airline()).empty()) throw Refusal("No aircraft needs repairing");
    // An advert pays for the game by itself and leaves the free game for later. Without one the
    // free game goes first, and travel cards are due after that. Both refusals above come before
    // any payment, so a refused game costs nothing.
    if (!hasSeenAdvert && game.IsFree(now)) {
      game.freeGameAt = now;
    } else if (!hasSeenAdvert) {
      Pay(state, visit.Airline(), RepairGames, TravelCardsForAGame,
          {.label = "Repair game", .currency = CurrencyType::TravelCards});
    }
    // GamesToday compares lastGameAt with midnight, so it must be asked before that is set. The
    // other way round, yesterday's 7 games would make this one the eighth of today.
    game.gamesThatDay = game.GamesToday(now) + 1;
    game.lastGameAt = now;
    game.askedWith = visit.Text("data");
    game.course = LayOutCourse(state.Dice());
    // Settled at the start: a tool box that runs out during the game still counts at its end, and
    // one given meanwhile doesn't.
    game.hasToolBox = game.toolBoxUntil > now;
    // An empty endedWith is what lets EndRepairGame accept a score. A game left unfinished is
    // simply replaced by the new one.
    game.endedWith.clear();
    game.result = {};
    state.Put(game);
  }
  VIZ::VizPlayResult reply;
  reply.resume.gameConfig = game.course;
  return reply;
}
ANSWER("POST /maintenance/viz/2.0.1/play", BeginRepairGame)

bool CanHappenOn(const VIZ::GameConfig& course, const VIZ::VizEndGameData& score) {
  const auto isWithin = [](int count, std::ptrdiff_t most) { return count >= 0 && count <= most; };
  const int box = score.finalMultiplier;
  // Only coins at the position of the final multiplier can have been collected. On a course with
  // x2, x2 and x4, a final 2 allows up to two coins and a final 4 up to one. A final 1 allows
  // none, as no coin is laid there.
  const auto coins = std::ranges::count(course.zuredod, Format("x{0}", box), &VIZ::CvCoinConfig::positionOn);
  return (box == 1 || box == 2 || box == 4) && isWithin(score.billets, MostTicketsOnTheCourse) &&
         isWithin(score.objects, MostObstaclesOnTheCourse) && isWithin(score.zuredod, coins) &&
         isWithin(score.withPiston, course.piston);
}

VIZ::AircraftChecked RepairByGame(State& state, const Aircraft& aircraft, const VIZ::VizEndGameResume& result) {
  // Taken before Repair, because the reply tells the wear both before and after it.
  const auto before = static_cast<float>(aircraft.wear);
  Repair(state, aircraft, result.repairRate);
  if (result.withPiston) {
    const Time now = state.GameNow(state.Get<Airline>(aircraft.airline));
    state.Change(aircraft, [now](Aircraft& younger) {
      // The age runs from building or the last overhaul, whichever is later, but counts at most as
      // that of OldestMark. A very old aircraft thus gains from that age on and not from its
      // distant building date.
      const Time since = std::max({younger.builtAt, younger.overhauledAt, now - AgeAtMark(OldestMark)});
      // Moving the overhaul forward makes the aircraft younger by the age of a tenth of a mark.
      // The minimum keeps a nearly new one from being overhauled in the future.
      younger.overhauledAt = std::min(now, since + AgeAtMark(NewestMark + MarkOffForAPiston));
    });
  }
  return {aircraft.name,
          static_cast<float>(aircraft.wear),
          MarkText(MarkOf(state, aircraft)),
          {aircraft.Model().n},
          before};
}

VIZ::VizEndGameResult EndRepairGame(Visit& visit) {
  State& state = visit.state;
  const auto score = DecipheredGameData<VIZ::VizEndGameData>(visit);
  RepairGame game = state.About<RepairGame>(visit.Airline());
  // As at the start, data seen before gets the stored result again and repairs nothing twice.
  if (game.endedWith != visit.Text("data")) {
    if (game.askedWith.empty() || !game.endedWith.empty()) throw Refusal("No game is being played");
    if (!CanHappenOn(game.course, score)) throw Refusal("This score isn't possible");
    // This is the rate before the multipliers. A preview of 2 with a final multiplier of 4 makes
    // 8, and with a tool box 24.
    const float preview = VizScoreComputationHelper::ComputeRepairPourcent(WorthOfAHit, score.billets, score.objects);
    game.endedWith = visit.Text("data");
    game.result = {
        .billets = score.billets,
        .objects = score.objects,
        .finalMultiplier = score.finalMultiplier,
        .zuredod = score.zuredod,
        .withPiston = score.withPiston != 0,
        .repairRate = preview * static_cast<float>(score.finalMultiplier) * (game.hasToolBox ? ToolBoxMultiplier : 1),
        .aircraftsChecked = {}};
    // All worn aircraft get the same full rate; it isn't shared out among them. One without wear
    // is left out, so a piston doesn't make it younger either.
    for (const Aircraft& aircraft : WornAircraft(state, visit.Airline())) {
      game.result.aircraftsChecked.push_back(RepairByGame(state, aircraft, game.result));
    }
    Book(state, visit.Airline(), RepairGames, score.zuredod,
         {.label = "Repair game", .currency = CurrencyType::ZURedod});
    // Stored last, so that a repeated request finds the list of aircraft complete.
    state.Put(game);
  }
  VIZ::VizEndGameResult reply;
  reply.resume = game.result;
  return reply;
}
ANSWER("POST /maintenance/viz/2.0.1/endGame", EndRepairGame)

void TellOfFreeRepairGame(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  // Without worn aircraft BeginRepairGame would refuse, so a free game alone isn't announced.
  reply.vizIsFree = visit.state.About<RepairGame>(visit.Airline()).IsFree(visit.state.Now()) &&
                    !WornAircraft(visit.state, visit.Airline()).empty();
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, TellOfFreeRepairGame)

void GiveToolBoxForHours(State& state, const Airline& airline, const int& hours) {
  GiveToolBox(state, airline, hours * Hour);
}
RECIPE("toolBoxHours", Stage::Present, GiveToolBoxForHours)

}  // namespace

void GiveToolBox(State& state, const Airline& airline, Time duration) {
  RepairGame game = state.About<RepairGame>(airline);
  game.toolBoxFrom = state.Now();
  // Gifts don't add up, and a short one never cuts a longer one: with 2 hours left, a gift of 3
  // makes 3 and a gift of 1 leaves 2.
  game.toolBoxUntil = std::max(game.toolBoxUntil, state.Now() + duration);
  state.Put(game);
}

}  // namespace Local
