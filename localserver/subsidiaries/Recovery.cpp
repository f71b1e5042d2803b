// What a frozen hub tells of itself, and how it is taken back.
#include "localserver/staff/Staff.h"
#include "localserver/subsidiaries/Subsidiaries.h"

namespace Local {

namespace HUBS = APIJSON::HUBS;

namespace {

constexpr std::size_t LongestDescription = 400;  // bytes: a hundred letters of any script
constexpr Money DaysOfIncomeForRecovery = 3;
constexpr Time BetweenRecoveries = Week;  // real
constexpr Time RecoveryTime = 6 * Hour;

const Category Recoveries{"hub.unfreeze", "network", "Recovery of hubs"};

// About an airline.
struct LastRecovery : Row {
  Time nextAt = 0;  // real: from then on it may take back another hub

  FIELDS(LastRecovery, Row, nextAt)
};

// All four requests below begin here, so the code after it can count on a hub of the caller's that
// IsFrozen accepts. Anything else ends in a Refusal before a record is changed.
const Hub& OwnFrozenHub(const Visit& visit) {
  const Hub& hub = visit.Own<Hub>(visit.Number(0));
  if (!hub.IsFrozen()) throw Refusal(Format("{0} is no subsidiary", hub.Place().airport->i));
  return hub;
}

// A twentieth of the hub's price plus three days of the subsidiary's income. A price of 10,000,000
// and an income of 200,000 a day give 500,000 + 600,000 = 1,100,000. The frozen hub's page, the
// terms and the payment all take the price from here, so that they agree.
Money PriceOfRecovery(const State& state, const Hub& hub) {
  return PriceInAnInt(hub.price / 20 + DaysOfIncomeForRecovery * state.About<Subsidiary>(hub).income);
}

// ---------------------------------------------------------------- While it is frozen

HUBS::FrozenHubResult TellFrozenHub(Visit& visit) {
  const Hub& hub = OwnFrozenHub(visit);
  const Subsidiary subsidiary = visit.state.About<Subsidiary>(hub);
  HUBS::FrozenHubResult reply;
  HUBS::FrozenHub& told = reply.frozenhub;
  told.id = hub.id;
  told.income = PriceInAnInt(subsidiary.income);
  told.lineDistance = LengthOfRoutes(visit.state, hub);
  told.countAircrafts = static_cast<int>(visit.state.Where(&Aircraft::hub, hub.id).size());
  told.description = subsidiary.description;
  told.unfreezeprice = PriceInAnInt(PriceOfRecovery(visit.state, hub));
  for (const Route& route : visit.state.Where(&Route::hub, hub.id)) {
    auto& line = *told.lines.emplace_back(Make<APIJSON::DUV_LINE::Route>());
    line.id = route.id;
    line.dis = route.distance;
    line.a1 = route.from;
    line.a2 = route.to;
  }
  // The bonuses stored at the freeze, not those that BonusesOf would give now.
  told.caracs = subsidiary.bonuses;
  told.iata = StaffOfSubsidiary(visit.state, hub);
  return reply;
}
ANSWER("GET /frozenhub/*", TellFrozenHub)

HUBS::FreezeDescriptionRequest DescribeSubsidiary(Visit& visit) {
  const Hub& hub = OwnFrozenHub(visit);
  HUBS::FreezeDescriptionRequest reply;
  // Trimmed before it is judged, so a text of blanks counts as empty, as does a missing field. The
  // record is changed only after both checks.
  reply.description = Trim(visit.TextOrEmpty("description"));
  if (reply.description.empty()) throw Refusal("A description can't be empty");
  if (reply.description.size() > LongestDescription) throw Refusal("This description is too long");
  visit.state.Change(visit.state.About<Subsidiary>(hub), [&](Subsidiary& one) { one.description = reply.description; });
  return reply;
}
ANSWER("POST /hub/*/freeze/description", DescribeSubsidiary)

// ---------------------------------------------------------------- Taking it back

HUBS::UnfreezeDetails TermsOfRecovery(const State& state, const Hub& hub) {
  // This changes nothing, so it can serve the page that shows the terms as well as the order,
  // which judges them anew.
  const Airline& airline = state.Get<Airline>(hub.airline);
  HUBS::UnfreezeDetails terms;
  terms.cost = PriceOfRecovery(state, hub);

  const int length = NetworkLength(state, airline);
  // The length now, the length with this hub's routes, and the limit. A network of 90,000 and a
  // hub with 5,000 give 90,000 and 95,000.
  terms.lineDistances = {length, length + LengthOfRoutes(state, hub), LongestNetwork};
  const Workforce workforce(state, airline);
  // Frozen staff is taken out of the count before, and the hub's agency workers out of the count
  // after. With 500 employees, 80 of them frozen, there are 420 before; a hub of 80 workers, 10
  // from the agency, makes it 490.
  terms.workers.before = workforce.employees.Total() - workforce.frozen.Total();
  const HUBS::Iata staff = DescribeStaffOf(state, hub);
  terms.workers.after = terms.workers.before + staff.total.workers - staff.agencyWorker.workers;
  const HUBS::Caracs kept = state.About<Subsidiary>(hub).bonuses;
  // Each flag tells whether that bonus differs between the day of the freeze and now.
  const HUBS::Caracs now = BonusesOf(state, hub);
  terms.caracHaveChanged = {kept.services != now.services, kept.iata != now.iata, kept.research != now.research,
                            kept.achievement != now.achievement};

  // A new LastRecovery has 0 here, and FinishRecovery moves it on by a week.
  const int wait = state.SecondsUntil(state.About<LastRecovery>(airline).nextAt);
  const auto isComingBack = [](const Hub& one) { return one.status == HubStatus::BeingUnfrozen; };
  const auto& verdicts =
      terms.eligibilityDetail = {.hasNoUnfrozenHubRecently = {wait == 0, wait},
                                 .hasNoUnfreezeEvent = {std::ranges::none_of(state.AllOf<Hub>(airline), isComingBack)},
                                 .KmLessThanLimit = {length < LongestNetwork},
                                 .unfreezePrice = {Balance(state, airline) >= terms.cost, terms.cost}};
  // The order looks at this flag alone, so a further condition has to be joined in here to have
  // any effect. The length is tested as it is now, without the hub's own routes.
  terms.eligible = verdicts.hasNoUnfrozenHubRecently.isValid && verdicts.hasNoUnfreezeEvent.isValid &&
                   verdicts.KmLessThanLimit.isValid && verdicts.unfreezePrice.isValid;
  return terms;
}

HUBS::UnfreezeDetailResult TellTermsOfRecovery(Visit& visit) {
  HUBS::UnfreezeDetailResult reply;
  reply.unfreezeDetails = TermsOfRecovery(visit.state, OwnFrozenHub(visit));
  return reply;
}
ANSWER("GET /hub/*/unfreeze/details", TellTermsOfRecovery)

void FinishRecovery(State& state, const Delivery& delivery, Collected& reply) {
  const Hub& hub = state.Get<Hub>(delivery.subject);
  const Airline& airline = state.Get<Airline>(hub.airline);
  // The delivery's subject is the hub that RecoverHub sent it for. With this record go the
  // description, the stored bonuses and the income.
  state.Remove(state.About<Subsidiary>(hub));
  state.Change(hub, [](Hub& back) { back.status = HubStatus::Normal; });
  // The week of waiting is counted from the end of a recovery, not from its order. Until then the
  // status BeingUnfrozen holds back a second one.
  state.Put(LastRecovery{{airline.id, airline.id}, state.Now() + BetweenRecoveries});
  reply.unfreeze.push_back({hub.id});
  reply.airlineTotal = NetworkLength(state, airline);
}
const DeliveryKind RecoveryDeliveries{"unfreeze", &FinishRecovery};

// Orders the recovery: the terms are worked out again at this moment, the price is paid, the hub
// is marked and a delivery is sent. The hub becomes normal only when that delivery ends in
// FinishRecovery.
HUBS::UnFreezeHubResult RecoverHub(Visit& visit) {
  const Hub& hub = OwnFrozenHub(visit);
  const std::string& code = hub.Place().airport->i;
  const HUBS::UnfreezeDetails terms = TermsOfRecovery(visit.state, hub);
  if (!terms.eligible) throw Refusal(Format("{0} can't be taken back now", code));
  Pay(visit.state, visit.Airline(), Recoveries, terms.cost, {.label = code, .subject = hub.id});
  visit.state.Change(hub, [](Hub& back) { back.status = HubStatus::BeingUnfrozen; });

  HUBS::UnFreezeHubResult reply;
  reply.incomingEvent = Describe(visit.state, RecoveryDeliveries.Send(visit.state, visit.Airline(), RecoveryTime,
                                                                      {.subject = hub.id, .label = code}));
  return reply;
}
ANSWER("POST /hub/*/unfreeze", RecoverHub)

}  // namespace
}  // namespace Local
