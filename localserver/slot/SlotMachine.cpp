// The slot machine: a ticket a game, and what three equal symbols bring.
#include <algorithm>

#include "game/world/records/BadgeNotifications.h"
#include "game/world/records/MiniGames.h"
#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/agenda/Agenda.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/shop/Bonuses.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

namespace Slot = APIJSON::SlotCockpitGame;

// Counts for one real day. LeftOn takes the games already played from it, so the game after the
// fiftieth is refused until the day changes.
constexpr int GamesADay = 50;
constexpr int CostToPlay = 1;
constexpr int TicketsOfAdvert = 3;
constexpr int Reels = 3;
constexpr int Symbols = 8;
// The chances of the table's rows are parts of this number. What they leave over is the chance of
// winning nothing.
constexpr int ChancesInAll = 1000;
constexpr int GamesForGift = 5;
constexpr int BoostPercent = 20;
// Only the end of an event is stored. Its start is worked out as the end less this length, so both
// places must use the same constant.
constexpr Time EventLength = 7 * Day;
// The client picks an offer by its number, counted from 1. The first one also fills the
// single-offer fields of the rules, so its place in the list matters.
const Slot::CvCoinExchangesOptions Offers[] = {{10, 5}, {25, 15}};  // coins, tickets

const Category Winnings{"slot.winnings", "gift", "Slot machine"};
const Category SlotTickets{"slot.tickets", "gift", "Slot machine"};
const Booking InTickets{.label = "Slot machine", .currency = CurrencyType::Tickets};

// ---------------------------------------------------------------- The table

struct Combination {
  std::string category;
  Slot::Gains gains;
  int chance = 0;  // among ChancesInAll

  // The jackpot is whatever category the first row of winnings.csv has, and other rows with that
  // category count too. Reordering the file can therefore change what is a jackpot.
  bool IsJackpot() const { return category == Table().front().category; }
  static const std::vector<Combination>& Table();
};

// Read once, at the first call, and kept unchanged from then on. Draw hands out pointers to its
// rows, which stay valid for that reason.
const std::vector<Combination>& Combination::Table() {
  static const std::vector<Combination> table = [] {
    std::vector<Combination> read;
    for (const Cells& cells : ReadTable("winnings.csv")) {
      Combination& row = read.emplace_back();
      row.category = cells[0];
      for (const std::string& symbol : Engine::SplitWords(cells[1])) row.gains.lots.push_back(Whole(symbol));
      row.gains.label.type = cells[2];
      // The table has a single amount, so the plain and the VIP one are equal before a boost.
      row.gains.label.amount = row.gains.label.amountVip = Whole(cells[3]);
      row.chance = Whole(cells[4]);
    }
    return read;
  }();
  return table;
}

// A type that isn't one of the three named here counts as tickets. GainLabel follows the same rule
// by writing no unit for it, so a new currency must be added in both.
CurrencyType CurrencyOf(const std::string& gainType) {
  return gainType == "d"    ? CurrencyType::Dollars
         : gainType == "rd" ? CurrencyType::ResearchDollars
         : gainType == "tr" ? CurrencyType::TravelCards
                            : CurrencyType::Tickets;
}

// Asks whether there is at least one such bonus. Several of them don't add up.
bool IsBoosted(const State& state, const Airline& airline) {
  const auto bonuses = ActiveBonuses(state, airline);
  return std::ranges::count(bonuses, "addMoreGainCaS", &APIJSON::OLD_SHOP::CurrentBonus::bonusEffectType) > 0;
}

// As this player gets it.
Slot::Label LabelFor(const Combination& combination, bool isBoosted) {
  Slot::Label label = combination.gains.label;
  // Whole-number division drops the fraction: 33 with 20 percent brings a bonus of 6. The rules
  // and the payment both come through here, so they agree on it.
  if (isBoosted) label.amountBonus = label.amountVip * BoostPercent / 100;
  return label;
}

// ---------------------------------------------------------------- An airline's games

// About an airline.
struct SlotGames : Row {
  // Means something only together with the day below. LeftOn takes it as 0 on another day, so
  // nothing has to reset it at midnight.
  int played = 0;
  Time day = 0;                // on which they were: its real midnight
  std::string lastAdvert;      // that was paid
  // Used from the front, one for each game, and gone once the record is stored.
  std::vector<int> nextDraws;  // rows of the table, -1 for nothing: instead of the dice
  Time eventEnds = 0;          // real; of the special event, if there is one
  int playedInEvent = 0;
  Time exceptionalUntil = 0;  // real

  FIELDS(SlotGames, Row, played, day, lastAdvert, nextDraws, eventEnds, playedInEvent, exceptionalUntil)

  int LeftOn(Time today) const { return GamesADay - (day == today ? played : 0); }
};

Money TicketsOf(const State& state, const Airline& airline) { return Balance(state, airline, CurrencyType::Tickets); }

// Enough for ten games, as a game costs one ticket.
void GiveFirstTickets(State& state, const Airline& airline) {
  constexpr Money first = 10;
  Book(state, airline, SlotTickets, first, InTickets);
}
HOOK(AirlineFounded, GiveFirstTickets)

struct SlotRecipe {
  // Below zero leaves the balance as it is, whereas 0 empties it.
  int tickets = -1;
  std::vector<int> draws;
  int gamesLeft = GamesADay;
  bool hasEvent = false;
  bool hasExceptionalWinnings = false;
  FIELDS(SlotRecipe, void, tickets, draws, gamesLeft, hasEvent, hasExceptionalWinnings)
};
// The record is set for today, or the games said to be played wouldn't count: 45 games left means
// 5 played today. Events are only switched on here; a recipe without one leaves an end that is
// already stored.
void FollowSlotRecipe(State& state, const Airline& airline, const SlotRecipe& recipe) {
  SlotGames games = state.About<SlotGames>(airline);
  games.day = state.Today();
  games.played = GamesADay - recipe.gamesLeft;
  games.nextDraws = recipe.draws;
  if (recipe.hasEvent) games.eventEnds = state.Now() + EventLength;
  if (recipe.hasExceptionalWinnings) games.exceptionalUntil = state.Now() + Day;
  state.Put(games);
  if (recipe.tickets < 0) return;
  // Books the difference, so that the balance ends at the wanted number: with 10 tickets and 3
  // wanted, it books -7.
  Book(state, airline, SlotTickets, recipe.tickets - TicketsOf(state, airline), InTickets);
}
RECIPE("slot", Stage::Present, FollowSlotRecipe)

Slot::SpecialEvent DescribeEvent(const State& state, const SlotGames& games) {
  Slot::SpecialEvent event;
  // An end of 0, the default, is long past, so an airline that has had no event gets the empty
  // description too.
  if (games.eventEnds <= state.Now()) return event;
  event.key = "summer";
  event.label = "Summer festival";
  event.startDate = event.giftStartDate = Date(games.eventEnds - EventLength);
  event.endDate = event.giftEndDate = Date(games.eventEnds);
  event.playCountForGift = GamesForGift;
  event.playCount = games.playedInEvent;
  event.imageBackground = "/images/shop/backgrounds/190.png";
  event.imageGift = "/images/shop/gifts/45.png";
  event.imageOrnament = "/images/shop/bonuses/wb_sunny-45.png";
  return event;
}

Slot::RulesResult ShowRules(Visit& visit) {
  const State& state = visit.state;
  const Airline& airline = visit.Airline();
  const SlotGames games = state.About<SlotGames>(airline);
  Slot::RulesResult reply;
  Slot::Rules& rules = reply.rules;
  rules.nbOfTickets = static_cast<int>(TicketsOf(state, airline));
  rules.nbRemainingGames = games.LeftOn(state.Today());
  rules.isAllowToPlay = rules.nbRemainingGames > 0;
  rules.maxGameByDay = GamesADay;
  rules.costToPlay = CostToPlay;
  rules.nbTicketsToWinWithVideo = TicketsOfAdvert;
  rules.nbZuRedodToUseToWinTickets = Offers[0].cost;
  rules.nbTicketsToWinWithZuRedod = Offers[0].tickets;
  rules.cvCoinExchangeOptions.assign(std::begin(Offers), std::end(Offers));
  const bool isBoosted = IsBoosted(state, airline);
  // Rows of one category are gathered only while they follow each other: A, A, B makes two groups,
  // but A, B, A would make three. The file must keep them together.
  for (const Combination& row : Combination::Table()) {
    if (rules.winnings.empty() || rules.winnings.back().label != row.category) {
      rules.winnings.emplace_back().label = row.category;
    }
    Slot::Gains& gains = rules.winnings.back().gains.emplace_back(row.gains);
    // The row's own label is replaced by what this player would get. The doubling of the
    // exceptional days isn't in it; PlayGame applies that when it pays.
    gains.label = LabelFor(row, isBoosted);
  }
  rules.casBonusProfiles = ActiveBonuses(state, airline);
  if (games.exceptionalUntil > state.Now()) {
    rules.exceptionalEvent = {"Double winnings", Date(games.exceptionalUntil - Day), Date(games.exceptionalUntil)};
  }
  rules.specialEvent = DescribeEvent(state, games);
  return reply;
}
ANSWER("GET /cockpitASous/rules", ShowRules)

void TellOfGames(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  const int left = visit.state.About<SlotGames>(visit.Airline()).LeftOn(visit.state.Today());
  // Needs a ticket as well as a game left, the same condition that PlayGame answers with after a
  // game.
  reply.cockpitASous = {left > 0 && TicketsOf(visit.state, visit.Airline()) > 0, left};
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, TellOfGames)

// ---------------------------------------------------------------- A game

const Combination* Draw(SlotGames& games, Random& dice) {
  const auto& table = Combination::Table();
  // Prepared draws go before the dice and use no roll. The row is taken out of the caller's copy,
  // so the caller has to store the record afterwards.
  if (!games.nextDraws.empty()) {
    const int row = games.nextDraws.front();
    games.nextDraws.erase(games.nextDraws.begin());
    // A number beyond the end of the table throws here instead of reading outside it.
    return row < 0 ? nullptr : &table.at(static_cast<std::size_t>(row));
  }
  int left = dice.Range(0, ChancesInAll);
  for (const Combination& row : table) {
    // Each row takes its chance off the roll, and the one that brings it below zero wins. With
    // chances of 5 and 20, a roll of 12 becomes 7, then -13, so the second row wins. A row with
    // chance 0 can't win by the dice.
    if ((left -= row.chance) < 0) return &row;
  }
  return nullptr;
}

// A win shows the symbols of its row. For a loss the reels are rolled again until they match no
// row, so that the player doesn't see a winning combination without a gain. This ends only because
// some combinations are not in the table.
std::vector<int> WheelsOf(const Combination* won, Random& dice) {
  if (won) return won->gains.lots;
  for (;;) {
    std::vector<int> wheels;
    for (int i = 0; i < Reels; ++i) wheels.push_back(dice.Range(1, Symbols + 1));
    const auto wins = [&](const Combination& row) { return row.gains.lots == wheels; };
    if (std::ranges::none_of(Combination::Table(), wins)) return wheels;
  }
}

// Thousands stand apart by a blank, the same in every language.
std::string GainLabel(const std::string& type, std::int64_t amount) {
  std::string text = WriteNumber(amount);
  // Goes from the right, so a blank put in doesn't shift the places still to come: 1234567 becomes
  // 1234 567, then 1 234 567.
  for (std::size_t i = text.size(); i > 3; i -= 3) text.insert(i - 3, " ");
  const char* const unit = type == "d" ? " $" : type == "rd" ? " R$" : type == "tr" ? " TC" : "";
  return "+" + text + unit;
}

// The aircraft of the event, at the first hub that isn't a subsidiary; nothing without one.
void GiveAircraft(State& state, const Airline& airline, Nested<Slot::SlotCockpitBonus>& gift) {
  const Rows<Hub> hubs = NormalHubs(state, airline);
  // Leaves before the gift is made, so the reply then holds no empty gift.
  if (hubs.empty()) return;
  const AircraftModel& model = TheWorld().Model("A320");
  const Aircraft& aircraft = AddAircraft(state, NewAircraft(state, hubs.front(), model));
  Slot::SlotCockpitBonus& given = gift.Make();
  given.id = aircraft.id;
  given.label = model.n;
  given.effectType = "aircraft";
  given.skin = {model.ds, {LiveryPath(model.ds), LiveryPath(model.ds)}};
  given.fleet = {aircraft.id, model.ds, model.n, model.Category(), LiveryPath(model.ds), 1};
}

// Works on a copy of the airline's record: the day's count, a prepared draw and the count of the
// event are all changed in it and stored together near the end.
Slot::PlayResults PlayGame(Visit& visit) {
  State& state = visit.state;
  const Airline& airline = visit.Airline();
  SlotGames games = state.About<SlotGames>(airline);
  if (games.LeftOn(state.Today()) <= 0) throw Refusal("The machine needs a rest. Come back tomorrow");
  // Comes after the check of the games left, so a refused game costs no ticket.
  Pay(state, airline, SlotTickets, CostToPlay, InTickets);
  // Puts today in the record and compares what stood there before. On the first game of a new day
  // the old count is dropped before this game is added.
  if (std::exchange(games.day, state.Today()) != state.Today()) games.played = 0;
  ++games.played;

  Slot::PlayResults reply;
  Slot::Results& result = reply.result;
  Random dice = state.Dice();
  const Combination* const won = Draw(games, dice);
  result.wheels = WheelsOf(won, dice);
  result.gain.gainLabel = "Nothing this time";
  if (won) {
    const Slot::Label label = LabelFor(*won, IsBoosted(state, airline));
    const int factor = games.exceptionalUntil > state.Now() ? 2 : 1;
    // The boost is added before the doubling: 100 with a bonus of 20 brings 240 on an exceptional
    // day.
    const Money amount = Money{factor} * (label.amountVip + label.amountBonus);
    Book(state, airline, Winnings, amount, {.label = "Slot machine", .currency = CurrencyOf(label.type)});
    result.gain = {won->IsJackpot(), GainLabel(label.type, amount), label.type, static_cast<double>(amount)};
  }
  if (games.eventEnds > state.Now()) {
    // Compared for equality, so the aircraft comes with the fifth game of the event and not again
    // with the sixth.
    if (++games.playedInEvent == GamesForGift) GiveAircraft(state, airline, result.gift);
    result.specialEvent = DescribeEvent(state, games);
  }
  state.Put(games);
  NoteDone(state, airline, "cas_play");
  // Read after the winnings are booked, so tickets just won count towards the next game.
  result.nbOfTickets = static_cast<int>(TicketsOf(state, airline));
  result.isAllowToPlay = games.LeftOn(state.Today()) > 0 && result.nbOfTickets > 0;
  return reply;
}
ANSWER("POST /cockpitASous/play", PlayGame)

// ---------------------------------------------------------------- More tickets

Slot::Exchange SellTickets(Visit& visit) {
  const int number = visit.NumberOr("exchangeOption", 1, {1, static_cast<int>(std::size(Offers))});
  // The number has been asked for within 1 and the count of offers, so one less is an index into
  // the list.
  const auto& offer = Offers[number - 1];
  Pay(visit.state, visit.Airline(), SlotTickets, offer.cost,
      {.label = "Slot machine", .currency = CurrencyType::ZURedod});
  Book(visit.state, visit.Airline(), SlotTickets, offer.tickets, InTickets);
  Slot::Exchange reply;
  reply.exchangeResult.nbOfTickets = static_cast<int>(TicketsOf(visit.state, visit.Airline()));
  return reply;
}
ANSWER("POST /cockpitASous/exchange", SellTickets)

// Once for each advert, however often the client has to ask.
Slot::ValidateAds PayAdvert(Visit& visit) {
  const std::string advert = visit.Text("transactionDate") + visit.Text("hash");
  SlotGames games = visit.state.About<SlotGames>(visit.Airline());
  // Stores the new advert and compares it with the last one paid. A repeated request finds them
  // equal, books nothing and still gets the balance.
  if (std::exchange(games.lastAdvert, advert) != advert) {
    Book(visit.state, visit.Airline(), SlotTickets, TicketsOfAdvert, InTickets);
    visit.state.Put(games);
  }
  Slot::ValidateAds reply;
  reply.data.nbOfTickets = static_cast<int>(TicketsOf(visit.state, visit.Airline()));
  return reply;
}
ANSWER("POST /cockpitASous/validateAds", PayAdvert)

}  // namespace
}  // namespace Local
