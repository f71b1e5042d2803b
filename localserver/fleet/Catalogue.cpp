/*
 * Turns the world's aircraft models into catalogue entries with price, lock and lease terms, and
 * builds the aircraft that a purchase or a lease starts from. Describe works out an entry for the
 * asking airline: the terms in offers.csv and the reductions from hooks give the final price, and
 * rent and deposit follow from that. The list answer filters these entries by haul. NewAircraftFor
 * checks lock, hub and name, and returns an aircraft that isn't in the fleet yet.
 */
#include "localserver/fleet/Catalogue.h"

#include <cmath>
#include <map>

#include "game/world/AircraftConfigurationUtils.h"
#include "localserver/fleet/Orders.h"
#include "localserver/research/Research.h"
#include "localserver/world/Liveries.h"
#include "localserver/world/Tables.h"

namespace Local {

namespace AIRCRAFTS = APIJSON::AIRCRAFTS;

namespace {

// Both bounds belong to the shorter haul: 3200 km is still short and 3201 middle, 7450 is middle
// and 7451 long.
constexpr int LongestShortHaul = 3200;  // km
constexpr int LongestMiddleHaul = 7450;
constexpr int WeeksOfRentInAPrice = 100;
constexpr int WeeksOfRentInAGuarantee = 8;

// The table names only the models that differ from this.
struct ModelTerms {
  int promotion = 0;  // percent
  int coins = 0;      // those that cost some are the classics
  bool isForLease = true;
};

ModelTerms TermsOf(const AircraftModel& model) {
  // Read once, at the first call, and kept from then on. A model that is named twice gets the
  // terms of its later row.
  static const std::map<int, ModelTerms> table = [] {
    std::map<int, ModelTerms> rows;
    for (const Cells& row : ReadTable("offers.csv")) {
      rows[TheWorld().Model(row[0]).id] = {Whole(row[1]), Whole(row[2]), Whole(row[3]) != 0};
    }
    return rows;
  }();
  const auto found = table.find(model.id);
  return found == table.end() ? ModelTerms() : found->second;
}

AIRCRAFTS::Seats SeatsOfCabin(const Classes& cabin) {
  return {.total = cabin.eco + cabin.bus + cabin.first, .eco = cabin.eco, .bus = cabin.bus, .first = cabin.first};
}

// By the price after its promotion.
AIRCRAFTS::AircraftRetailerOffer LeaseOfferOf(const AircraftModel& model, const Classes& cabin, Money price,
                                              int depositReduction) {
  // Whole units only: a price of 12,345,678 gives a rent of 123,456. The deposit starts from this
  // rounded rent, so 8 weeks are 987,648, and a reduction of 25 percent leaves 740,736.
  const auto rent = static_cast<int>(price / WeeksOfRentInAPrice);
  // The longest contract is the model's mdr days in whole weeks: 90 days make 12.
  return {.aircraftRetailerOfferId = model.id,
          .seats = SeatsOfCabin(cabin),
          .payload = cabin.cargo,
          .rentPerWeek = rent,
          .guaranteePrice = static_cast<int>(Money{rent} * WeeksOfRentInAGuarantee * (100 - depositReduction) / 100),
          .isFullCargo = model.snb == 0,
          .aircraftListId = model.id,
          .aircraftRetailerId = model.Manufacturer.id,
          .contractDurationMax = static_cast<int>(model.mdr * Day / Week)};
}

// Litres for a passenger and 100 km: large cabins share them, far ranges carry their own fuel.
double ConsumptionOf(const AircraftModel& model) {
  // A freighter has no seats to divide by, so ten times its payload stands in. With 196 seats and
  // a range of 6000 the result is 1.6 + 1 + 0.3 = 2.9.
  const double places = model.snb == 0 ? model.p * 10 : model.snb;
  return Engine::RoundHalfToEven(1.6 + 14 / std::sqrt(places) + model.r / 20000.0, 2);
}

// A freighter without a step of its own comes with cargo.
AIRCRAFTS::ResearchIds ResearchIdsOf(const AircraftModel& model) {
  const int own = ResearchCodeOf(model);
  const int code = own == NoResearch && model.snb == 0 ? CargoResearch : own;
  const StepPlace place = FindResearchStep(code).value_or(StepPlace());
  return {code, place.stepId, place.itemId, place.level, place.treeSlug};
}

std::string HaulInCatalogue(const AircraftModel& model) {
  // In the order of Haul, whose value is the index. The word for the middle one differs from
  // KeyOfHaul's "medium", so the two aren't interchangeable.
  constexpr const char* names[] = {"short", "middle", "long"};
  return names[static_cast<int>(HaulOf(model))];
}

}  // namespace

Haul HaulOf(const AircraftModel& model) {
  if (model.r <= LongestShortHaul) return Haul::Short;
  return model.r <= LongestMiddleHaul ? Haul::Middle : Haul::Long;
}

std::string_view TypeOfModel(const AircraftModel& model) {
  constexpr std::string_view types[] = {"cc", "mc", "lc"};
  return model.snb == 0 ? "cargo" : types[static_cast<int>(HaulOf(model))];
}

bool IsUnlocked(const State& state, const Airline& airline, const AircraftModel& model) {
  return (model.snb > 0 || airline.hasCargo) && IsResearched(state, airline, ResearchCodeOf(model));
}

AIRCRAFTS::AircraftBuy Describe(const State& state, const Airline& airline, const AircraftModel& model) {
  ModelTerms terms = TermsOf(model);
  AircraftReductions reductions;
  // Hooks fill in the reductions. They add to the model's own promotion: 5 and 10 percent take 15
  // off the list price, not one after the other.
  ReducingAircraftPrice(state, airline, reductions);
  terms.promotion += reductions.price;
  const Classes cabin = DefaultCabin(model, airline.hasCargo);
  const Models::Dollars listPrice(ModelPrice(model));
  AIRCRAFTS::AircraftBuy told;
  told.id = model.id;
  told.name = model.n;
  told.unlocked = IsUnlocked(state, airline, model);
  told.researchIds = ResearchIdsOf(model);
  told.price = {static_cast<double>(listPrice.Value()),
                AircraftConfigurationUtils::ApplyReductionOnPrice(listPrice, terms.promotion).Value(), terms.coins,
                terms.promotion};
  told.manufacturer = {model.Manufacturer.id, model.Manufacturer.n,
                       ReplaceAll(ToLower(model.Manufacturer.n), " ", "-")};
  told.category = model.Category();
  told.range = model.r;
  told.speed = model.sp;
  told.consumption = ConsumptionOf(model);
  told.payload = model.p;
  told.seats = SeatsOfCabin(cabin);
  told.seatsNbr = model.snb;
  told.image = LiveryPicturesHD(model.ds);
  told.isClassic = terms.coins > 0;
  told.isAlsoAvailableForRent = terms.isForLease && told.unlocked;
  told.modelWearSpeed = model.ws;
  // Needs the final price, so it comes after told.price. A locked model gets its offer too;
  // isAlsoAvailableForRent tells whether it may be leased.
  if (terms.isForLease) told.aircraftRetailerOffer = LeaseOfferOf(model, cabin, told.price.final, reductions.deposit);
  told.isFullCargo = model.snb == 0;
  told.haul = HaulInCatalogue(model);
  return told;
}

AIRCRAFTS::Data DiscountsOfAircraft(const State& state, const Airline& airline) {
  AIRCRAFTS::Data discounts{.discountMax = 12 + ResearchedEffect(state, airline, "BulkDiscount"),
                            .discountAlliance = 2,
                            .purchaseAssistanceAllianceMax = 10};
  DescribingDiscounts(state, airline, discounts);
  return discounts;
}

Aircraft NewAircraftFor(const Visit& visit, const AircraftModel& model, int hubId, std::string_view name) {
  if (!IsUnlocked(visit.state, visit.Airline(), model)) throw Refusal(Format("The {0} needs research first", model.n));
  const Hub& hub = visit.Own<Hub>(hubId);
  if (hub.status != HubStatus::Normal) throw Refusal("A subsidiary takes no new aircraft");
  // Counted in UTF-16 units, so an emoji can take two or more of the 20.
  if (Engine::Utf16Length(name) > LongestAircraftName) throw Refusal("This name is too long");
  Aircraft aircraft = NewAircraft(visit.state, hub, model);
  // A blank name or "default" keeps the one that NewAircraft gave.
  if (!IsBlank(name) && name != "default") aircraft.name = name;
  return aircraft;
}

// 30, 60 or 90 minutes by haul, which relies on the order of the enum.
Time DeliveryTimeOf(const AircraftModel& model) { return (static_cast<int>(HaulOf(model)) + 1) * 30 * Minute; }

namespace {

AIRCRAFTS::AircraftBuyList ListModelsForSale(Visit& visit) {
  const std::string& haul = visit.words.at(0);
  AIRCRAFTS::AircraftBuyList reply;
  reply.data = DiscountsOfAircraft(visit.state, visit.Airline());
  for (const auto& model : TheWorld().Models().modelList) {
    AIRCRAFTS::AircraftBuy told = Describe(visit.state, visit.Airline(), *model);
    // A freighter answers to "cargo" and "all_haul" only, whatever its range. Locked models are
    // listed as well.
    const bool isWanted = haul == "all_haul" || haul == (told.isFullCargo ? "cargo" : told.haul);
    if (isWanted) reply.aircrafts.push_back(std::move(told));
  }
  if (reply.aircrafts.empty()) throw Refusal(Format("There is no haul {0}", haul));
  return reply;
}
ANSWER("GET /aircraft/buy/list/*", ListModelsForSale)

}  // namespace
}  // namespace Local
