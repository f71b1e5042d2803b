// Buying aircraft: the amount that the client shows is the amount that is paid.
#include "localserver/fleet/Orders.h"

#include "engine/reflect/Json.h"
#include "game/world/AircraftConfigurationUtils.h"
#include "game/world/records/PurchaseOrder.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/LiveryShop.h"

namespace Local {

// These categories mark where the money goes in the accounts; this one is declared in the header
// because other code books or looks up aircraft purchases under it too.
const Category AircraftPurchases{"aircraft.buy", "buy_aircraft", "Aircraft bought"};

namespace {

namespace AIRCRAFTS = APIJSON::AIRCRAFTS;
using OrderedLine = AircraftPurchaseElementPayloadWeb;

constexpr int MostAircraftInAnOrder = 99;

// Checks the quantities and adds them up. Each line is compared with the room that is left rather
// than with the sum, so a huge quantity can't overflow the count: after a line of 60, a line of 40
// is refused because 40 is more than 99 - 60 = 39.
int CountAircraftOf(const std::vector<OrderedLine>& lines) {
  int count = 0;
  for (const OrderedLine& line : lines) {
    if (line.quantity < 1) throw Refusal("Each line of an order needs at least one aircraft");
    if (line.quantity > MostAircraftInAnOrder - count) {
      throw Refusal(Format("An order holds {0} aircraft at most", MostAircraftInAnOrder));
    }
    count += line.quantity;
  }
  // Each line adds at least one, so the count is 0 only when there are no lines.
  if (count == 0) throw Refusal("This order is empty");
  return count;
}

// Its livery is paid here.
Aircraft AircraftOfLine(Visit& visit, const OrderedLine& line, const AircraftModel& model) {
  Aircraft aircraft = NewAircraftFor(visit, model, AsId(line.hubId), line.name.value_or(""));
  aircraft.cabin = {.eco = line.seatsEco, .bus = line.seatsBus, .first = line.seatsFirst, .cargo = line.payload};
  aircraft.livery = AsId(line.aircraftSkinId);
  // The livery must belong to the ordered model. This comes before BuyLivery, so a livery that
  // doesn't fit is refused before it is paid.
  if (ModelOfLivery(aircraft.livery) != model.id) throw Refusal(Format("This livery doesn't fit a {0}", model.n));
  BuyLivery(visit.state, visit.Airline(), aircraft.livery);
  return aircraft;
}

// Each aircraft is a delivery of its own.
std::vector<APIJSON::EVENT::Event> PlaceOrder(Visit& visit, const std::vector<OrderedLine>& lines) {
  namespace Rules = AircraftConfigurationUtils;
  // Quantities are checked for the whole order first, before the loop pays for a livery or orders
  // an aircraft.
  const int count = CountAircraftOf(lines);
  std::vector<APIJSON::EVENT::Event> deliveries;
  std::vector<std::string> labels;
  std::vector<BoughtLine> bought;
  Money subTotal = 0;
  Money coins = 0;
  for (const OrderedLine& line : lines) {
    const AircraftModel& model = TheWorld().Model(line.aircraftId);
    const AIRCRAFTS::Price price = Describe(visit.state, visit.Airline(), model).price;
    Aircraft aircraft = AircraftOfLine(visit, line, model);
    // Each aircraft keeps the price of its own line. The reductions further down work on the sum
    // of the order and don't change this figure.
    aircraft.price = price.final;
    // A line of three gives three orders with the same name, cabin and livery, and three events in
    // the reply.
    for (int i = 0; i < line.quantity; ++i) {
      deliveries.push_back(Describe(visit.state, OrderAircraft(visit.state, aircraft, DeliveryTimeOf(model))));
    }
    bought.push_back({aircraft.livery, line.quantity, price.final});
    subTotal += price.final * line.quantity;
    coins += Money{price.zuredod} * line.quantity;
    labels.push_back(line.quantity == 1 ? model.n : Format("{0} × {1}", line.quantity, model.n));
  }

  constexpr std::size_t mostLinesNamed = 3;
  // Up to three lines are named one by one. An order of four lines with 7 aircraft in all is
  // booked as "7 aircraft" instead.
  if (labels.size() > mostLinesNamed) labels = {Format("{0} aircraft", count)};
  const std::string label = Join(labels, ", ");
  const auto reduced = [](Money price, double percent) {
    return Rules::ApplyReductionOnPrice(Models::Dollars(price), percent).Value();
  };
  const AIRCRAFTS::Data discounts = DiscountsOfAircraft(visit.state, visit.Airline());
  // The general discount depends on the number of aircraft and on the sum of all lines, so it can
  // be worked out only after the loop.
  Money dollars =
      reduced(subTotal, Rules::GetGeneralDiscount(count, static_cast<double>(subTotal), discounts.discountMax));
  // With assistance the general discount gives way to the alliance's, and the help is taken off
  // what that leaves. For 1,000,000 with reductions of 10 and 20 percent, 900,000 is due without
  // help, the buyer pays 720,000, and the share asked of the alliance is 180,000.
  if (visit.IsOn("purchaseAssistance")) {
    const Money withoutHelp = reduced(subTotal, discounts.discountAlliance);
    dollars = reduced(withoutHelp, discounts.purchaseAssistanceAllianceMax);
    AskingForAssistance(visit, bought, withoutHelp - dollars);
  }
  // The reductions apply to dollars alone; coins are paid in full.
  Pay(visit.state, visit.Airline(), AircraftPurchases, coins, {.label = label, .currency = CurrencyType::ZURedod});
  Pay(visit.state, visit.Airline(), AircraftPurchases, dollars, {.label = label});
  return deliveries;
}

// Turns a parse error into a Refusal, so a malformed order ends like any other order that is
// turned down.
std::vector<OrderedLine> ReadOrder(const std::string& json) {
  try {
    return Engine::FromJson<std::vector<OrderedLine>>(json);
  } catch (const Engine::JsonError&) {
    throw Refusal("This order can't be read");
  }
}

AIRCRAFTS::BoughtMultipleAircraft BuySeveralModels(Visit& visit) {
  AIRCRAFTS::BoughtMultipleAircraft reply;
  reply.events = PlaceOrder(visit, ReadOrder(visit.Text("aircrafts")));
  // Read after the order is placed, so that liveries bought with it are taken into account.
  reply.vazirudoz = FreeLiveries(visit.state, visit.Airline());
  return reply;
}
ANSWER("POST /aircraft/buymultiple", BuySeveralModels)

AIRCRAFTS::BoughtAircraft BuyOneModel(Visit& visit) {
  const AircraftModel& model = TheWorld().Model(visit.Number("aircraftId"));
  const int livery = visit.NumberOr("aircraftSkinId", model.ds);
  AIRCRAFTS::BoughtAircraft reply;
  // If a delivery from the tutorial comes back, the reply repeats it and PlaceOrder isn't reached,
  // so nothing is ordered twice.
  if (const Delivery* first = BoughtInTutorial<Delivery>(visit)) {
    reply.events = {Describe(visit.state, *first)};
    return reply;
  }
  // An order of a single line, so it meets the same limits and discounts as a larger one. The
  // braces fill the line by position and must follow the order of its fields.
  reply.events = PlaceOrder(visit, {{model.id, visit.Number("hubId"), visit.Number("quantity"),
                                     visit.TextOrEmpty("name"), livery, visit.Number("seatsEco"),
                                     visit.Number("seatsBus"), visit.Number("seatsFirst"), visit.Number("payload")}});
  reply.vazirudoz = FreeLiveries(visit.state, visit.Airline());
  reply.modelName = model.n;
  return reply;
}
ANSWER("POST /aircraft/buy", BuyOneModel)

}  // namespace
}  // namespace Local
