// On what terms a hub is frozen, and what it pays from then on.
#include "game/world/records/StartUp.h"
#include "localserver/Recipes.h"
#include "localserver/accounts/Outlook.h"
#include "localserver/flying/ExpectedFlights.h"
#include "localserver/network/Sales.h"
#include "localserver/services/Services.h"
#include "localserver/staff/Staff.h"
#include "localserver/subsidiaries/Subsidiaries.h"
#include "localserver/world/IconPictures.h"

namespace Local {

namespace HUBS = APIJSON::HUBS;

// A subsidiary's row has the id of its hub. The income, for a day, is set when the freezing is
// ordered, the bonuses and frozenAt when it is finished. As long as frozenAt is 0, nothing is
// settled.
FIELDS_DEFINED(Subsidiary, Row, income, description, bonuses, frozenAt)

// ---------------------------------------------------------------- What it keeps

namespace {

constexpr int PictureHue = 205;
// The demand is a percentage, which a subsidiary's whole points can't tell.
constexpr std::pair<const char*, const char*> IconsOfKeptCharacteristics[] = {
    {"long", "live_tv"},
    {"short", "price_change"},
    {"eco", "schedule"},
    {"first", "shield"},
    {"luxe", "airline_seat_recline_extra"},
    {"rvnAux", "savings"},
    {"frais", "receipt_long"},
    {"deliverySpeed", "speed"},
    {"attractivity", "inventory_2"},
};

// Gives the kept characteristics in the order of the table above, zeros too. The cast drops
// fractions: 7.9 points are told as 7.
std::vector<HUBS::CaracCategory> AsBonuses(const CaracPoints& points) {
  std::vector<HUBS::CaracCategory> bonuses;
  for (const auto& [key, icon] : IconsOfKeptCharacteristics) {
    const std::size_t index = CharacteristicIndex(key);
    bonuses.push_back({key, Characteristics()[index].label, static_cast<int>(points[index])});
  }
  return bonuses;
}

}  // namespace

// Describes the hub's staff, but with the points that the staff brings the whole airline, and just
// for the characteristics that a subsidiary keeps.
HUBS::Iata StaffOfSubsidiary(const State& state, const Hub& hub) {
  HUBS::Iata staff = DescribeStaffOf(state, hub);
  const CaracPoints ofCompany = StaffPoints(state, state.Get<Airline>(hub.airline));
  for (const auto& [key, icon] : IconsOfKeptCharacteristics) {
    HUBS::IataCarac& carac = staff.total.carac.at(CharacteristicIndex(key));
    // The picture also serves as a mark: what has none after this loop is not kept and is erased
    // below. The erasing has to wait for the end of the loop, as it shifts the positions by which
    // the characteristics are found.
    carac.image = IconPicturePath(icon, PictureHue);
    carac.value = static_cast<float>(ofCompany[CharacteristicIndex(key)]);
  }
  std::erase_if(staff.total.carac, [](const HUBS::IataCarac& carac) { return carac.image.empty(); });
  for (HUBS::Staff& domain : staff.staff) {
    // The domains' entries are matched by name against the totals, so these must have been thinned
    // out first.
    std::erase_if(domain.carac, [&](const HUBS::IataCaracLight& carac) {
      return std::ranges::count(staff.total.carac, carac.name, &HUBS::IataCarac::name) == 0;
    });
  }
  return staff;
}

// Services come first, then staff; the other two groups are listed without points. They are those
// of the airline as a whole, whichever hub is asked about.
HUBS::Caracs BonusesOf(const State& state, const Hub& hub) {
  const Airline& airline = state.Get<Airline>(hub.airline);
  return {AsBonuses(ServicePoints(state, airline)), AsBonuses(StaffPoints(state, airline)), AsBonuses({}),
          AsBonuses({})};
}

// ---------------------------------------------------------------- The terms

namespace {

// This is what counts, whatever number of days the names of the verdicts' fields mention. Clients
// are told it as unmodifiedDays.
constexpr int QuietDays = 7;
constexpr Money FeePercent = 15;
constexpr Money SubsidyPercent = 10;
constexpr Money FreezingARoute = 50'000;
constexpr Time FreezingTime = 6 * Hour;

const Category Freezings{"hub.freeze", "network", "Founding of subsidiaries"};
const Category SubsidiaryAccounts{"hub.subsidiary", "network", "Settlements with subsidiaries"};

// About an airline: what its services brought at the last midnight, and since when.
struct BonusesAtMidnight : Row {
  // Starting with a zero for each characteristic lets an airline whose services bring nothing
  // compare as unchanged.
  std::vector<double> points = std::vector<double>(Characteristics().size());
  // It stays 0 as long as no change has been seen.
  Time changedAt = 0;  // in the game

  FIELDS(BonusesAtMidnight, Row, points, changedAt)
};

// Compares today's points with those of the last midnight without storing anything. A change made
// today therefore counts at once, as made just now, and one that is undone before midnight leaves
// no trace.
BonusesAtMidnight BonusesNow(const State& state, const Airline& airline) {
  BonusesAtMidnight known = state.About<BonusesAtMidnight>(airline);
  const CaracPoints points = ServicePoints(state, airline);
  if (std::ranges::equal(points, known.points)) return known;
  known.points.assign(points.begin(), points.end());
  known.changedAt = state.GameNow(airline);
  return known;
}

void RememberBonuses(State& state, const Airline& airline, Time) {
  // Without this, a change would look new at each call and the quiet days would never add up. Once
  // the points are stored, the next comparison finds them equal and keeps the time of the change.
  if (const BonusesAtMidnight now = BonusesNow(state, airline); now.changedAt != 0) state.Put(now);
}
HOOK(DayBegins, RememberBonuses)

// Those of other subsidiaries stay as they are.
Rows<Route> RoutesLinkingToOtherHubs(const State& state, const Hub& hub) {
  Rows<Route> links;
  for (const Hub& other : state.AllOf<Hub>({hub.airline})) {
    // A hub that is still being frozen is passed over as well, not just finished subsidiaries.
    if (other.id == hub.id || other.status != HubStatus::Normal) continue;
    // Either of the two hubs may own a route between them, so both directions are looked up, and a
    // pair of hubs can give two links.
    for (const Route* route : {FindRoute(state, hub, other.Place()), FindRoute(state, other, hub.Place())}) {
      if (route) links.emplace_back(*route);
    }
  }
  return links;
}

// The income and the price in the terms must be worked out already, as the verdicts repeat them.
HUBS::EligibilityDetailsFreeze JudgeFreezing(const State& state, const Hub& hub, const HUBS::FreezeDetails& terms) {
  const Airline& airline = state.Get<Airline>(hub.airline);
  const auto quietSince = [&](Time inGame) {
    // Only full days count: after 6 days and 23 hours this is 6, and the condition isn't met yet.
    const auto days = static_cast<int>((state.GameNow(airline) - inGame) / Day);
    return HUBS::FreezeConditionInt{days >= QuietDays, days};
  };
  // The hub last changed when it was bought or when the newest of its present routes was opened.
  // These times need converting to game time before they are compared, while those of BonusesNow
  // are in game time already.
  Time changedAt = hub.boughtAt;
  for (const Route& route : state.Where(&Route::hub, hub.id)) changedAt = std::max(changedAt, route.openedAt);
  // These are looked for in the whole airline, not just at this hub. Other kinds of deliveries
  // don't stand in the way.
  const auto isAwaited = [](const Delivery& one) { return one.type == "aircraft" || one.type == "iataTraining"; };

  // True means that a condition is met, so hasOnGoingLiveryOrTraining is true when nothing is
  // awaited and the hub is still a normal one. That status check is also what turns down a second
  // order for the same hub.
  HUBS::EligibilityDetailsFreeze verdicts{
      .hasMoreThanOneNormalHub = {NormalHubs(state, airline).size() > 1},
      .playerActive60Days = quietSince(state.GameTime(airline, airline.foundedAt)),
      .income = {terms.rawIncome > 0, terms.rawIncome},
      .freezePrice = {true, terms.freezeCost},  // it is no condition: who can't pay is told so when he orders
      .bonusNotModified60Days = quietSince(BonusesNow(state, airline).changedAt),
      .hubNotModified60Days = quietSince(state.GameTime(airline, changedAt)),
      .hasOnGoingLiveryOrTraining = {hub.status == HubStatus::Normal &&
                                     std::ranges::none_of(state.AllOf<Delivery>(airline), isAwaited)},
      .hubIsShared = {true}};
  for (const Route& route : RoutesLinkingToOtherHubs(state, hub)) {
    verdicts.lines.detail.push_back({route.From().airport->i + "/" + route.To().airport->i});
  }
  // The routes listed are the obstacles themselves, so the condition holds when there are none.
  verdicts.lines.isValid = verdicts.lines.detail.empty();
  return verdicts;
}

// In the last week, by the aircraft that are still there: those that have left earn elsewhere now.
Money EarnedByItsFleet(const State& state, const Hub& hub) {
  const Time weekAgo = state.GameNow(state.Get<Airline>(hub.airline)) - Week;
  Money earned = 0;
  for (const Route& route : state.Where(&Route::hub, hub.id)) {
    for (const Flight& flight : state.Where(&Flight::route, route.id)) {
      // A flight may outlast its aircraft in the state, so the aircraft may not be found. One that
      // has moved to another hub doesn't count either.
      const Aircraft* const aircraft = state.Find<Aircraft>(flight.aircraft);
      if (flight.takeOff > weekAgo && aircraft && aircraft->hub == hub.id) earned += flight.Result();
    }
  }
  return earned;
}

HUBS::FreezeDetails TermsOfFreezing(const State& state, const Hub& hub) {
  const Time now = state.GameNow(state.Get<Airline>(hub.airline));
  HUBS::FreezeDetails terms;
  terms.computationStartDay = Date(now - Week);
  terms.computationEndDay = Date(now);
  // The average of a day. If the week brought 700,000, this is 100,000, the fee 15,000 and the
  // agreed income 85,000. A loss stays visible here, but fee and agreed income are then 0.
  terms.rawIncome = EarnedByItsFleet(state, hub) / 7;
  terms.feePercent = FeePercent;
  terms.fee = std::max<Money>(terms.rawIncome, 0) * FeePercent / 100;
  terms.frozenIncome = std::max<Money>(terms.rawIncome, 0) - terms.fee;
  // A tenth of the hub's price and a fixed sum for each route. A hub of 2,000,000 with 4 routes
  // costs 400,000, less a subsidy of 40,000, so 360,000 is to be paid.
  terms.rawFreezeCost = hub.price / 10 + FreezingARoute * std::ssize(state.Where(&Route::hub, hub.id));
  terms.subventionPercent = SubsidyPercent;
  terms.subvention = terms.rawFreezeCost * SubsidyPercent / 100;
  terms.freezeCost = terms.rawFreezeCost - terms.subvention;
  terms.unmodifiedDays = QuietDays;
  // This has to follow the sums above, since the verdicts on income and price read them from the
  // terms.
  const auto& verdicts = terms.eligibilityDetail = JudgeFreezing(state, hub, terms);
  // The price and hubIsShared are left out, being true in any case.
  terms.eligible = verdicts.hasMoreThanOneNormalHub.isValid && verdicts.playerActive60Days.isValid &&
                   verdicts.income.isValid && verdicts.bonusNotModified60Days.isValid &&
                   verdicts.hubNotModified60Days.isValid && verdicts.hasOnGoingLiveryOrTraining.isValid &&
                   verdicts.lines.isValid;
  return terms;
}

HUBS::FreezeDetailsRequest TellTermsOfFreezing(Visit& visit) {
  const Hub& hub = visit.Own<Hub>(visit.Number(0));
  HUBS::FreezeDetailsRequest reply;
  reply.freezeDetails = TermsOfFreezing(visit.state, hub);
  reply.picto = {IconPicturePath("place", PictureHue), IconPicturePath("badge", PictureHue)};
  reply.iata = StaffOfSubsidiary(visit.state, hub);
  return reply;
}
ANSWER("GET /hub/*/freeze/details", TellTermsOfFreezing)

void ResolveRoutesConflict(Visit& visit) {
  const Hub& hub = OwnNormalHub(visit, visit.Number(0));
  // The routes are gathered in full before the first is sold, so the sales don't change the list
  // while it is walked. With them gone, the verdict on routes no longer stands in the way. Selling
  // doesn't restart the quiet days, which depend on purchases and openings.
  for (const Route& route : RoutesLinkingToOtherHubs(visit.state, hub)) SellRoute(visit.state, route);
}
ANSWER("POST /hub/*/freeze/resolve-conflict-auto", ResolveRoutesConflict)

// ---------------------------------------------------------------- Freezing

void KeepBonuses(State& state, const Hub& hub) {
  // Keeps a copy of the bonuses as they are now, so later changes to services or staff don't reach
  // it. Setting frozenAt is what starts the settlements; the income must be in the row by then and
  // is left as it is.
  state.Change(state.About<Subsidiary>(hub), [&](Subsidiary& subsidiary) {
    subsidiary.bonuses = BonusesOf(state, hub);
    subsidiary.frozenAt = state.GameNow(state.Get<Airline>(hub.airline));
  });
}

void FinishFreezing(State& state, const Delivery& delivery, Collected& reply) {
  const Hub& hub = state.Get<Hub>(delivery.subject);
  // The order matters: the bonuses are taken before any staff is set apart, and the staff is set
  // apart while the hub is not yet a subsidiary.
  KeepBonuses(state, hub);
  LeaveStaffAt(state, hub);
  state.Change(hub, [](Hub& frozen) { frozen.status = HubStatus::Frozen; });
  reply.freeze.push_back({hub.id});
  reply.airlineTotal = NetworkLength(state, state.Get<Airline>(hub.airline));
}
const DeliveryKind FreezingDeliveries{"freeze", &FinishFreezing};

HUBS::FreezeHubResult FreezeHub(Visit& visit) {
  const Hub& hub = visit.Own<Hub>(visit.Number(0));
  const std::string& code = hub.Place().airport->i;
  // The terms are worked out anew, whatever the client was shown before, and just once, so that
  // the price paid and the income agreed come from the same figures that were judged.
  const HUBS::FreezeDetails terms = TermsOfFreezing(visit.state, hub);
  if (!terms.eligible) throw Refusal(Format("{0} doesn't meet the conditions for a subsidiary", code));
  // Paying comes before the changes, so that an airline that can't pay is refused with its hub
  // still as it was.
  Pay(visit.state, visit.Airline(), Freezings, terms.freezeCost, {.label = code, .subject = hub.id});
  // The income is fixed at the order, not at the end of the freezing. With frozenAt still 0, no
  // midnight settles it in between.
  visit.state.Change(visit.state.About<Subsidiary>(hub), [&](Subsidiary& made) { made.income = terms.frozenIncome; });
  visit.state.Change(hub, [](Hub& frozen) { frozen.status = HubStatus::BeingFrozen; });

  HUBS::FreezeHubResult reply;
  // The subject is how FinishFreezing finds the hub again.
  reply.incomingEvent = Describe(visit.state, FreezingDeliveries.Send(visit.state, visit.Airline(), FreezingTime,
                                                                      {.subject = hub.id, .label = code}));
  return reply;
}
ANSWER("POST /hub/*/freeze", FreezeHub)

// ---------------------------------------------------------------- Its income

// For the day that ends then, less the flights that have been booked on it so far.
Money OwedBy(const State& state, const Subsidiary& subsidiary, Time midnight) {
  // On its first day a subsidiary is owed just the part since it was frozen. Frozen at 18:00 with
  // an income of 85,000, it is owed 6 of 24 hours, 21,250.
  const Time since = std::max(subsidiary.frozenAt, midnight - Day);
  Money owed = subsidiary.income * (midnight - since) / Day;
  for (const Route& route : state.Where(&Route::hub, subsidiary.id)) {
    for (const Flight& flight : state.Where(&Flight::route, route.id)) {
      // A flight that takes off exactly at midnight belongs to the day that begins, so none is
      // counted twice. If flights brought more than was agreed, the result is negative and the
      // airline gives the surplus back.
      if (flight.takeOff >= since && flight.takeOff < midnight) owed -= flight.Result();
    }
  }
  return owed;
}

// Its flights are booked like any others. Each midnight makes up the difference to what was agreed.
void SettleWithSubsidiaries(State& state, const Airline& airline, Time midnight) {
  for (const Subsidiary& subsidiary : state.AllOf<Subsidiary>(airline)) {
    if (subsidiary.frozenAt == 0) continue;
    // Together with the flights this comes to the agreed income: of 85,000 a day, flights that
    // brought 60,000 leave 25,000 to book here.
    Book(state, airline, SubsidiaryAccounts, OwedBy(state, subsidiary, midnight),
         {.label = state.Get<Hub>(subsidiary.id).Place().airport->i, .subject = subsidiary.id, .date = midnight});
  }
}
HOOK(DayBegins, SettleWithSubsidiaries)

void ExpectSettlements(const State& state, const Airline& airline, std::vector<StandingOrder>& orders) {
  // The coming midnight, which ends the current day.
  const Time tonight = state.Today(airline) + Day;
  for (const Subsidiary& subsidiary : state.AllOf<Subsidiary>(airline)) {
    if (subsidiary.frozenAt == 0) continue;
    // Tonight is listed apart, since the day may be a partial one and some of its flights are
    // booked already. The end just after it keeps it from repeating.
    orders.push_back({&SubsidiaryAccounts, OwedBy(state, subsidiary, tonight), tonight, Day, tonight + 1});
    // From the midnight after, the full income is expected, before the flights are taken off
    // below.
    orders.push_back({&SubsidiaryAccounts, subsidiary.income, tonight + Day});
    for (const Route& route : state.Where(&Route::hub, subsidiary.id)) {
      for (const Flight& flight : ExpectedFlights(state, route)) {
        // Each expected flight is taken off at the midnight that ends its day, week by week, as
        // OwedBy will do once it is booked. A flight at 14:00 that brings 5,000 lowers that
        // night's settlement by 5,000.
        orders.push_back({&SubsidiaryAccounts, -flight.Result(), Midnight(flight.takeOff) + Day, Week});
      }
    }
  }
}
HOOK(ListingStandingOrders, ExpectSettlements)

void TellIncomeOfSubsidiaries(Visit& visit, APIJSON::DUV_HUBS::HubsListResult& reply) {
  for (const auto& hub : reply.hubList) {
    const Subsidiary* subsidiary = visit.state.Find<Subsidiary>(hub->id);
    // Replaces the hub's figure by the agreed income. A hub whose freezing is under way has a row
    // too, but keeps its own figure until frozenAt is set.
    if (subsidiary && subsidiary->frozenAt != 0) hub->ben = subsidiary->income;
  }
}
HOOK(Replying<APIJSON::DUV_HUBS::HubsListResult>, TellIncomeOfSubsidiaries)

// ---------------------------------------------------------------- In a state

// Of a hub that the state has as frozen: it is so from now on, on today's terms.
struct SubsidiaryRecipe {
  std::string iata;
  std::string description;

  FIELDS(SubsidiaryRecipe, void, iata, description)
};

void AddSubsidiaries(State& state, const Airline& airline, const std::vector<SubsidiaryRecipe>& recipes) {
  for (const SubsidiaryRecipe& recipe : recipes) {
    for (const Hub& hub : HubsOfRecipe(state, airline, recipe.iata)) {
      if (!hub.IsFrozen()) throw Refusal(Format("{0} isn't frozen", hub.Place().airport->i));
      // The row must be there with its income before KeepBonuses adds the bonuses and the time.
      // Whether the hub would be eligible is not asked: being frozen already, it couldn't be. Just
      // the income is taken from the terms, and it is 0 if the last week brought a loss.
      state.Put(Subsidiary{{hub.id, airline.id}, TermsOfFreezing(state, hub).frozenIncome, recipe.description});
      KeepBonuses(state, hub);
    }
  }
}
RECIPE("subsidiaries", Stage::Present, AddSubsidiaries)

}  // namespace
}  // namespace Local
