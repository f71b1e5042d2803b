// The hangar: checks of one aircraft, of many, and those that happen by themselves.
#include "localserver/maintenance/Condition.h"

#include <algorithm>
#include <cmath>

#include "game/world/records/Account.h"
#include "game/world/records/Aircrafts.h"
#include "localserver/accounts/Outlook.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/Refits.h"
#include "localserver/maintenance/Incidents.h"
#include "localserver/research/Research.h"

namespace Local {

namespace MAINTENANCE = APIJSON::MAINTENANCE;

namespace {

// The game time in which an aircraft ages by one whole mark. At normal speed a new one goes from
// mark 1 to mark 5 in 720 days.
constexpr Time AgeForAMark = 180 * Day;
constexpr Time DurationOfCheckA = 2 * Hour;
constexpr Time DurationOfCheckD = 12 * Hour;
// The floor for the thresholds that a player can set, also sent along with them.
constexpr float LowestAutomaticWear = 10;

// About an aircraft, until its delivery is collected.
struct OrderedCheck : Row {
  bool isD = false;

  FIELDS(OrderedCheck, Row, isD)
};

// About an airline.
struct Hangar : Row {
  // Until the airline sets its own rules, each haul has a threshold of 50 and is switched off.
  MAINTENANCE::MaintenanceAuto automatic{50, false, 50, false, 50, false, LowestAutomaticWear};
  Money lastRepair = 0;

  FIELDS(Hangar, Row, automatic, lastRepair)
};

// About an airline: the aircraft that it was last shown for a check of many, with their prices.
struct CheckQuote : Row {
  std::vector<int> aircraft;
  // Runs parallel to `aircraft`: prices[i] is what was quoted for aircraft[i], so both must grow
  // together.
  std::vector<MAINTENANCE::MaintenanceCost> prices;
  std::string order;  // once it has been taken: the check and the hauls
  // The deliveries which that order sent. A repeat of the order is answered from them instead of
  // being charged again.
  std::vector<int> deliveries;

  FIELDS(CheckQuote, Row, aircraft, prices, order, deliveries)
};

// ---------------------------------------------------------------- How it is

double SpeedOfAgeing(const State& state, const Airline& airline) {
  // The effect is in percent: -20 gives a speed of 0.8, and 0 leaves ageing as it is.
  return 1 + ResearchedEffect(state, airline, "MarkSpeed") / 100;
}

}  // namespace

double MarkOf(const State& state, const Aircraft& aircraft) {
  const Airline& airline = state.Get<Airline>(aircraft.airline);
  // The later of the two dates counts, so a check D starts the ageing anew while a check A leaves
  // it running.
  const auto age = static_cast<double>(state.GameNow(airline) - std::max(aircraft.builtAt, aircraft.overhauledAt));
  const double speed = SpeedOfAgeing(state, airline);
  // At normal speed, 300 days give 1 + 300 / 180 = 2.67, which is rounded to 2.7. The clamp stops
  // ageing at the oldest mark.
  return std::clamp<double>(std::round((NewestMark + age * speed / AgeForAMark) * 10) / 10, NewestMark, OldestMark);
}

std::string MarkText(double mark) {
  // Split as whole tenths, since a mark such as 3.4 has no exact binary form: 34 gives "3" and
  // "4".
  const auto tenths = std::lround(mark * 10);
  return Format("{0}.{1}/{2}", tenths / 10, tenths % 10, OldestMark);
}

// The inverse of MarkOf at normal speed: mark 3 is reached after 2 * 180 = 360 days.
Time AgeAtMark(double mark) { return std::llround((mark - NewestMark) * AgeForAMark); }

Time AgeAtMark(const State& state, const Airline& owner, double mark) {
  // Slower ageing takes longer to reach the same mark. At a speed of 0.8, the 360 days to mark 3
  // become 450.
  return std::llround(static_cast<double>(AgeAtMark(mark)) / SpeedOfAgeing(state, owner));
}

const Flight* FlightUnderWay(const State& state, const Aircraft& aircraft, Time now) {
  // An aircraft that isn't busy can't be flying, which spares the search through its flights.
  if (aircraft.busyUntil <= now) return nullptr;
  for (const Flight& flight : state.Where(&Flight::aircraft, aircraft.id)) {
    // Only the landing is compared with `now`: a stored flight that hasn't ended counts as under
    // way.
    if (flight.takeOff + flight.duration > now) return &flight;
  }
  return nullptr;
}

bool IsInHangar(const State& state, const Aircraft& aircraft, Time now) {
  // Being busy has two causes here, a flight or a check. A check ordered in the air therefore
  // counts as the hangar only after the landing.
  return aircraft.busyUntil > now && !FlightUnderWay(state, aircraft, now);
}

// Unlike IsInHangar, this doesn't look at the clock: it stays true after the check's time has run
// out, until FinishCheck removes the row.
bool AwaitsCheck(const State& state, const Aircraft& aircraft) { return state.Find<OrderedCheck>(aircraft.id); }

Rows<Aircraft> AircraftToCareFor(const State& state, const Airline& airline) {
  Rows<Aircraft> fleet = state.AllOf<Aircraft>(airline);
  std::erase_if(fleet, [&](const Aircraft& one) { return BelongsToSubsidiary(state, one) || AwaitsCheck(state, one); });
  return fleet;
}

MAINTENANCE::MaintenanceCost CheckPrices(const State& state, const Aircraft& aircraft) {
  // Shares of a new one's price.
  constexpr double inspection = 0.0002, allWear = 0.01, stripping = 0.002, aMark = 0.01;
  // A check D contains the price of a check A. For a model of 100,000,000 with wear 50 and mark 3,
  // A is a share of 0.0002 + 0.005 = 0.0052, or 520,000, and D is 0.0052 + 0.002 + 0.02 = 0.0272,
  // or 2,720,000, both before research.
  const double a = inspection + allWear * aircraft.wear / 100;
  const double d = a + stripping + aMark * (MarkOf(state, aircraft) - NewestMark);
  const auto price = [&](double share) {
    return AfterResearch(state, state.Get<Airline>(aircraft.airline), "CheckPrice",
                         std::llround(share * static_cast<double>(ModelPrice(aircraft.Model()))));
  };
  return {price(a), price(d)};
}

void Repair(State& state, const Aircraft& aircraft, double wear) {
  // Taking off more points than there are leaves 0.
  state.Change(aircraft, [&](Aircraft& repaired) { repaired.wear = std::clamp(repaired.wear - wear, 0.0, 100.0); });
}

Money CostOfLastRepair(const State& state, const Airline& airline) { return state.About<Hangar>(airline).lastRepair; }

namespace {

void TellMarksAtLogin(Visit&, APIJSON::USER::AuthenticatedUser& user) {
  user.rules.maintenance = {NewestMark, OldestMark};
}
HOOK(Replying<APIJSON::USER::AuthenticatedUser>, TellMarksAtLogin)

// ---------------------------------------------------------------- Checks

void NoteLastRepair(State& state, const Airline& airline, Money cost) {
  // The whole row is read, changed and put back, so that the automatic rules stored in it survive.
  Hangar hangar = state.About<Hangar>(airline);
  hangar.lastRepair = cost;
  state.Put(hangar);
}

void FinishCheck(State& state, const Delivery& delivery, Collected& reply) {
  const OrderedCheck& check = state.Get<OrderedCheck>(delivery.subject);
  state.Remove(check);
  APIJSON::EVENT::Maintenance& told = reply.maintenance.emplace_back();
  told.eventId = delivery.id;
  told.name = delivery.label;
  told.checkType = check.isD ? "D" : "A";

  const Aircraft* aircraft = state.Find<Aircraft>(check.id);
  if (!aircraft) return;  // its lease has ended meanwhile
  told.aircraftIds = {aircraft->id};
  told.hubId = aircraft->hub;
  const Time now = state.GameNow(state.Get<Airline>(delivery.airline));
  // Looked up before the change below, because FlightUnderWay relies on the busyUntil that is
  // about to be overwritten.
  const Flight* flight = FlightUnderWay(state, *aircraft, now);
  state.Change(*aircraft, [&](Aircraft& checked) {
    checked.wear = 0;
    // Both checks remove the wear, but only a D moves the date from which MarkOf counts.
    if (check.isD) checked.overhauledAt = now;
    // A check ordered in the air can end before the landing. The aircraft then stays busy until it
    // is down, otherwise it is free at once.
    checked.busyUntil = flight ? flight->takeOff + flight->duration : now;  // the check may have been sped up
  });
}
// Ties the deliveries that OrderCheck sends to FinishCheck, which completes the check when one is
// collected.
const DeliveryKind CheckDeliveries{"maintenance", &FinishCheck};

APIJSON::EVENT::Event OrderCheck(State& state, const Aircraft& aircraft, bool isD, Money price) {
  const Airline& airline = state.Get<Airline>(aircraft.airline);
  Pay(state, airline, Checks, price, {.label = aircraft.name, .subject = aircraft.id});
  const Time wait = isD ? DurationOfCheckD : DurationOfCheckA;
  // The row goes by the aircraft's id, so there is room for one check per aircraft. Callers must
  // leave out those for which AwaitsCheck is true.
  state.Put(OrderedCheck{{aircraft.id, airline.id}, isD});
  state.Change(aircraft, [&](Aircraft& taken) {
    taken.repairCosts += price;
    // A check may be ordered during a flight, and both run side by side. With five hours left in
    // the air, a check A of two hours keeps the aircraft busy for five; on the ground, for two.
    taken.busyUntil = std::max(taken.busyUntil, state.GameNow(airline) + wait);
  });
  // The subject must be the aircraft's id, as FinishCheck finds the ordered check by it.
  return Describe(state, CheckDeliveries.Send(state, airline, wait, {.subject = aircraft.id, .label = aircraft.name}));
}

bool AsksForCheckD(const Visit& visit) {
  const std::string check = visit.Text("check");
  if (check != "A" && check != "D") throw Refusal("There is no such check");
  return check == "D";
}

APIJSON::AIRCRAFTS::RepairedAircraft CheckOneAircraft(Visit& visit) {
  const Aircraft& aircraft = visit.Own<Aircraft>(visit.Number(0));
  if (BelongsToSubsidiary(visit.state, aircraft)) throw Refusal("This aircraft belongs to a subsidiary");
  if (AwaitsCheck(visit.state, aircraft)) throw Refusal(aircraft.name + " is in maintenance");
  const bool isD = AsksForCheckD(visit);
  const auto [a, d] = CheckPrices(visit.state, aircraft);
  APIJSON::AIRCRAFTS::RepairedAircraft reply;
  reply.events = {OrderCheck(visit.state, aircraft, isD, isD ? d : a)};
  NoteLastRepair(visit.state, visit.Airline(), isD ? d : a);
  return reply;
}
ANSWER("POST /aircraft/*/repair", CheckOneAircraft)

// ---------------------------------------------------------------- Of many aircraft

double DecimalOf(const Visit& visit, std::string_view name) {
  // A decimal comma is accepted too: "12,5" reads as 12.5.
  const std::optional<double> number = Engine::ParseDouble(ReplaceAll(visit.Text(name), ",", "."));
  // NaN has to be refused: comparisons with it are false, so as a lower limit it would let the
  // whole fleet through.
  if (!number || !std::isfinite(*number)) throw Refusal("This number can't be read");
  return *number;
}

MAINTENANCE::AircraftType& GroupOf(MAINTENANCE::MaintenanceAircraftToRepair& hub, const Aircraft& aircraft) {
  const Haul haul = HaulOf(aircraft.Model());
  // Returns a reference into `hub`, so that what the caller adds lands in the reply itself.
  return haul == Haul::Short ? hub.shortHaul : haul == Haul::Middle ? hub.mediumHaul : hub.longHaul;
}

MAINTENANCE::MaintenanceAircraftsResult QuoteChecks(Visit& visit) {
  State& state = visit.state;
  const double wearMin = DecimalOf(visit, "wearMin");
  const double markMin = DecimalOf(visit, "markMin");
  const std::vector<int> hubs = visit.NumbersOrNone("hubIds[]");
  for (const int hub : hubs) visit.Own<Hub>(hub);

  // Asking for the list also changes the state: this quote replaces the previous one, and it is
  // what a later order refers to. Its `order` is empty, so the last order is forgotten and the
  // same choice can be made again.
  CheckQuote quote{{visit.caller, visit.caller}};
  std::map<int, MAINTENANCE::MaintenanceAircraftToRepair> byHub;
  for (const Aircraft& aircraft : AircraftToCareFor(state, visit.Airline())) {
    const double mark = MarkOf(state, aircraft);
    // Both limits are inclusive and both must be met.
    if (aircraft.wear < wearMin || mark < markMin) continue;
    if (!hubs.empty() && std::ranges::count(hubs, aircraft.hub) == 0) continue;
    const MAINTENANCE::MaintenanceCost prices = CheckPrices(state, aircraft);
    // The first aircraft of a hub creates its entry, so hubs where nothing matches don't appear.
    // The map tells the hubs in order of their ids.
    MAINTENANCE::AircraftType& group = GroupOf(byHub[aircraft.hub], aircraft);
    group.aircrafts.push_back(
        {aircraft.name, static_cast<float>(aircraft.wear), MarkText(mark), prices, {aircraft.Model().n}});
    ++group.totalCount;
    group.maintenanceCost.A += prices.A;
    group.maintenanceCost.D += prices.D;
    quote.aircraft.push_back(aircraft.id);
    quote.prices.push_back(prices);
  }
  state.Put(quote);
  MAINTENANCE::MaintenanceAircraftsResult reply;
  for (auto& [hub, groups] : byHub) reply.maintenanceAircraftsToRepair.push_back({std::move(groups)});
  return reply;
}
ANSWER("GET /maintenance/aircrafts", QuoteChecks)

using QuotedAircraft = std::vector<std::pair<const Aircraft*, Money /*as quoted*/>>;

// Of these hauls. What has been sold, sent to maintenance or given to a subsidiary since is left out.
QuotedAircraft StillToCheck(const Visit& visit, const CheckQuote& quote, const std::vector<std::string>& hauls,
                            bool isD) {
  QuotedAircraft waiting;
  for (std::size_t i = 0; i < quote.aircraft.size(); ++i) {
    const Aircraft* aircraft = visit.state.Find<Aircraft>(quote.aircraft[i]);
    if (!aircraft || aircraft->airline != visit.caller) continue;
    // With no haul in the request nothing matches, and the caller refuses the order.
    if (std::ranges::count(hauls, KeyOfHaul(HaulOf(aircraft->Model()))) == 0) continue;
    if (AwaitsCheck(visit.state, *aircraft) || BelongsToSubsidiary(visit.state, *aircraft)) continue;
    // The price is the one that the player was shown, even if the wear has changed since.
    waiting.emplace_back(aircraft, isD ? quote.prices[i].D : quote.prices[i].A);
  }
  return waiting;
}

// The request names no aircraft: they are those of the last quote. The same order again is one whose reply was lost,
// and is told of the same deliveries.
MAINTENANCE::PostMaintenanceAircraftsDone CheckQuotedAircraft(Visit& visit) {
  State& state = visit.state;
  const bool isD = AsksForCheckD(visit);
  const std::vector<std::string> hauls = visit.request.Fields("haul[]");
  const CheckQuote quote = state.About<CheckQuote>(visit.Airline());
  // Holds no aircraft of its own. Once stored, it uses up the quote, so an order for other hauls
  // needs a new list first.
  CheckQuote taken{{visit.caller, visit.caller}};
  // Contains at least the letter of the check, so it can't equal the empty order of a fresh quote.
  taken.order = visit.Text("check") + " " + Join(hauls, " ");

  MAINTENANCE::PostMaintenanceAircraftsDone reply;
  if (quote.order == taken.order) {
    for (const int id : quote.deliveries) {
      // Deliveries that have been collected since are no longer found, and are left out of the
      // repeated answer.
      if (const Delivery* delivery = state.Find<Delivery>(id)) reply.events.push_back(Describe(state, *delivery));
    }
    // With none left to tell of, the request goes on as a new order. The used-up quote is then
    // empty, and it ends in the refusal below.
    if (!reply.events.empty()) return reply;
  }
  const QuotedAircraft waiting = StillToCheck(visit, quote, hauls, isD);
  if (waiting.empty()) throw Refusal("None of these aircraft is waiting for a check");
  Money total = 0;
  for (const auto& [aircraft, price] : waiting) total += price;
  // Kept apart from the total, because PricingAction may change it and the shares below need both.
  Money charged = total;
  PricingAction(visit, charged);
  // Each aircraft bears its share of what is charged, without a dollar lost to rounding.
  Money quoted = 0;
  Money shared = 0;
  for (const auto& [aircraft, price] : waiting) {
    quoted += price;
    // Shares are differences of running sums, so that they add up to exactly what is charged.
    // Three quotes of 100 charged at 200 give sums of 66, 133 and 200, hence shares of 66, 67 and
    // 67. The lower bound of 1 prevents a division by zero when all quotes are 0.
    const Money until = charged == total ? quoted : charged * quoted / std::max<Money>(total, 1);
    reply.events.push_back(OrderCheck(state, *aircraft, isD, until - shared));
    taken.deliveries.push_back(reply.events.back().id);
    shared = until;
  }
  state.Put(taken);
  // For an order of many, the last repair is the whole sum and not the price of one aircraft.
  NoteLastRepair(state, visit.Airline(), charged);
  return reply;
}
ANSWER("POST /maintenance/aircrafts", CheckQuotedAircraft)

// ---------------------------------------------------------------- By themselves

MAINTENANCE::MaintenanceAutoResult TellAutomaticChecks(Visit& visit) {
  MAINTENANCE::MaintenanceAutoResult reply;
  reply.maintenanceAuto = visit.state.About<Hangar>(visit.Airline()).automatic;
  return reply;
}
ANSWER("GET /maintenance/auto", TellAutomaticChecks)

void SetAutomaticChecks(Visit& visit) {
  const auto wear = [&](std::string_view name) {
    // Values outside the range are moved to its ends instead of refused: 5 becomes 10, and 130
    // becomes 100.
    return static_cast<float>(std::clamp<double>(DecimalOf(visit, name), LowestAutomaticWear, 100));
  };
  const auto isOn = [&](std::string_view name) { return visit.Text(name) == "true"; };
  Hangar hangar = visit.state.About<Hangar>(visit.Airline());
  // The rules are replaced as a whole, so the floor has to be given again with them.
  hangar.automatic = {wear("shortHaulWear"), isOn("shortHaulActiv"), wear("mediumHaulWear"), isOn("mediumHaulActiv"),
                      wear("longHaulWear"),  isOn("longHaulActiv"),  LowestAutomaticWear};
  visit.state.Put(hangar);
}
ANSWER("POST /maintenance/auto", SetAutomaticChecks)

bool IsDueForCheck(const MAINTENANCE::MaintenanceAuto& rule, const Aircraft& aircraft) {
  const Haul haul = HaulOf(aircraft.Model());
  // Reaching the threshold is enough, but only while the rule of that haul is switched on.
  if (haul == Haul::Short) return rule.shortHaulActiv && aircraft.wear >= rule.shortHaulWear;
  if (haul == Haul::Middle) return rule.mediumHaulActiv && aircraft.wear >= rule.mediumHaulWear;
  return rule.longHaulActiv && aircraft.wear >= rule.longHaulWear;
}

// A check A between two flights, which loses none of them.
void CheckAutomatically(State& state, const Aircraft& aircraft) {
  const Hangar* hangar = state.Find<Hangar>(aircraft.airline);
  // An airline without a row has never switched a rule on. An aircraft with an ordered check is
  // passed over, since that one is already paid for and will remove the wear.
  if (!hangar || !IsDueForCheck(hangar->automatic, aircraft) || AwaitsCheck(state, aircraft)) return;
  const Airline& airline = state.Get<Airline>(aircraft.airline);
  const Money price = CheckPrices(state, aircraft).A;
  // Too little money is no error here: the aircraft keeps its wear, and the next take-off tries
  // again.
  if (Balance(state, airline) < price) return;
  Book(state, airline, Checks, -price, {.label = aircraft.name, .subject = aircraft.id});
  // Done on the spot, without OrderCheck: no delivery is sent and busyUntil stays as it is, so the
  // next flight isn't held up. The mark doesn't change either.
  state.Change(aircraft, [&](Aircraft& checked) {
    checked.wear = 0;
    checked.repairCosts += price;
  });
  NoteLastRepair(state, airline, price);
}

// A subsidiary looks after its aircraft itself: the agreed income is all that its owner sees of that.
void LookAfterFlight(State& state, const Flight& flight) {
  const Aircraft& aircraft = state.Get<Aircraft>(flight.aircraft);
  if (BelongsToSubsidiary(state, aircraft)) return state.Change(aircraft, [](Aircraft& mended) { mended.wear = 0; });
  // Comes before the check, which may set the wear to 0: the risk has to be taken with the wear at
  // take-off.
  RiskIncident(state, flight, aircraft);
  CheckAutomatically(state, aircraft);
}
HOOK(FlightTookOff, LookAfterFlight)

// ---------------------------------------------------------------- In the finances

struct SpentOnADay {
  Money checks = 0;
  Money incidents = 0;
};

// Of the seven whole days before today, yesterday first.
std::array<SpentOnADay, 7> SpentOnMaintenance(const State& state, const Airline& airline, Time today) {
  std::array<SpentOnADay, 7> days{};
  for (const Line& line : LinesOf(state, airline, today - Week, today)) {
    // `today` is a midnight. The last moment of yesterday gives 0 / Day = 0, and the first moment
    // of the week gives (Week - 1) / Day = 6, so dates must lie from today - Week to before today.
    SpentOnADay& day = days[static_cast<std::size_t>((today - 1 - line.date) / Day)];
    // Spending is booked as a negative amount, and subtracting it makes the day's cost positive.
    if (line.category == Checks.key) day.checks -= line.amount;
    if (line.category == IncidentRepairs.key) day.incidents -= line.amount;
  }
  return days;
}

void SummarizeMaintenance(const State& state, const Airline& airline, APIJSON::FINANCES::Summary& summary) {
  const Time founded = Midnight(state.GameTime(airline, airline.foundedAt));
  Time day = state.Today(airline);
  for (const auto& [checks, incidents] : SpentOnMaintenance(state, airline, day)) {
    // Stepped back before its use, because the first entry is yesterday. Days before the airline
    // was founded are left out.
    day -= Day;
    if (day >= founded) summary.maintenanceCosts.push_back({Date(day), static_cast<double>(checks + incidents)});
  }
}
HOOK(Summarizing, SummarizeMaintenance)

// As on an average day of last week. Checks that the player orders himself can't be foreseen.
void ExpectMaintenance(const State& state, const Airline& airline, std::vector<StandingOrder>& orders) {
  const Time today = state.Today(airline);
  SpentOnADay week;
  for (const auto& [checks, incidents] : SpentOnMaintenance(state, airline, today)) {
    week.checks += checks;
    week.incidents += incidents;
  }
  const MAINTENANCE::MaintenanceAuto rule = state.About<Hangar>(airline).automatic;
  const bool isAutomatic = rule.shortHaulActiv || rule.mediumHaulActiv || rule.longHaulActiv;
  // Costs of 7,000 in the week become a standing order of -1,000, first due tomorrow. A week
  // without costs adds none.
  if (week.incidents > 0) orders.push_back({&IncidentRepairs, -week.incidents / 7, today + Day});
  // Past checks say something about coming ones only while at least one automatic rule is on.
  if (week.checks > 0 && isAutomatic) orders.push_back({&Checks, -week.checks / 7, today + Day});
}
HOOK(ListingStandingOrders, ExpectMaintenance)

}  // namespace
}  // namespace Local
