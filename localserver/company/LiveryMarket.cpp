// The shop's lists, buying and painting, and what artists do with their own liveries.
#include <algorithm>

#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/Secrets.h"
#include "game/world/records/Liveries.h"
#include "game/world/records/LiveryMarket.h"
#include "game/world/records/StartUp.h"
#include "localserver/Pages.h"
#include "localserver/company/Profile.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/fleet/LiveryShop.h"
#include "localserver/world/IconPictures.h"

namespace Local {
namespace {

namespace SKINSSHOP = APIJSON::SKINSSHOP;

constexpr int LiveriesAPage = 48;
constexpr int LiveryRowsAPage = 16;  // of aircraft, and of sales

// ---------------------------------------------------------------- Lists

bool IsOfType(const AircraftModel& model, std::string_view type) {
  // No type and "all" both let each model through.
  return type.empty() || type == "all" || type == TypeOfModel(model);
}

// None: any.
std::vector<int> ModelsAskedFor(const Visit& visit) {
  // The single field wins: aircraftIds is read only if aircraftId is empty. Either may hold
  // several ids with commas between them.
  std::string asked = visit.TextOrEmpty("aircraftId");
  if (asked.empty()) asked = visit.TextOrEmpty("aircraftIds");
  std::vector<int> models;
  if (asked.empty()) return models;
  // A word that isn't a number is looked up as model 0.
  for (const std::string& word : Split(asked, ","))
    models.push_back(TheWorld().Model(Engine::ParseInt32(word).value_or(0)).id);
  return models;
}

// The first two words are groups of their own: one goes by the livery's origin, the other takes
// each status but one. Any other word must equal the status itself, so an unknown one leaves the
// list empty.
bool IsFrom(const SKINSSHOP::Skin& skin, std::string_view from) {
  if (from == "vazirudoz") return OriginOfLivery(skin.id) == LiveryOrigin::Drawn;
  if (from == "marketAndRidirido") return skin.status != "vazirudoz";
  return from.empty() || from == "all" || from == skin.status;
}

// The liveries of others have no dates and no books: their ids are stirred for both.
void SortLiveries(const Visit& visit, std::vector<SKINSSHOP::Skin>& skins) {
  // Without orderBy the order of the catalogue stays. Any word but "name" and "sales" sorts as by
  // date.
  const std::string orderBy = visit.TextOrEmpty("orderBy");
  if (orderBy == "name") {
    std::ranges::stable_sort(skins, {}, &SKINSSHOP::Skin::name);
  } else if (!orderBy.empty()) {
    std::ranges::stable_sort(skins, {}, [&](const SKINSSHOP::Skin& skin) {
      const Drawing* drawing = FindDrawing(visit.state, visit.Airline(), skin.id);
      // A livery of others gets a number that looks random but is the same at each request, so
      // pages don't shuffle between visits: id 100 gives 3100 % 211 = 146.
      if (orderBy == "sales") return drawing ? drawing->sales : skin.id * 31 % 211;
      // The remainder stays below 997, so the player's own drawings, from 1000 up, count as newer
      // than the rest. Among themselves they follow their ids: drawing 5 gives 1005, livery 100
      // gives 17.
      return drawing ? 1000 + drawing->id : skin.id * 389 % 997;
    });
  }
  // This turns the whole list round, those that compare equal included, and does so even if no
  // orderBy was given.
  if (visit.TextOrEmpty("order") == "desc") std::ranges::reverse(skins);
}

// The lists of liveries all come through here. Models are narrowed first by type and by id, then
// their liveries by origin, price and name, and what remains is sorted.
SKINSSHOP::SkinsResult LiveriesOf(const Visit& visit, const std::vector<int>& models) {
  const std::string type = visit.TextOrEmpty("type"), from = visit.TextOrEmpty("from"),
                    search = visit.TextOrEmpty("search");
  const bool onlyFree = visit.TextOrEmpty("onlyFree") == "1";
  SKINSSHOP::SkinsResult reply;
  reply.vazirudoz = FreeLiveries(visit.state, visit.Airline());
  for (const auto& model : TheWorld().Models().modelList) {
    // An empty list of models sets no limit, which is why its size is checked before the search.
    if (!IsOfType(*model, type) || (!models.empty() && std::ranges::count(models, model->id) == 0)) continue;
    for (const int livery : LiveriesOnOffer(visit.state, visit.Airline(), model->id)) {
      SKINSSHOP::Skin skin = DescribeLivery(visit.state, visit.Airline(), livery);
      if (!IsFrom(skin, from) || (onlyFree && skin.price > 0)) continue;
      if (search.empty() || Engine::ContainsIgnoringCase(skin.name, search)) reply.skins.push_back(std::move(skin));
    }
  }
  SortLiveries(visit, reply.skins);
  return reply;
}

// One model from the address replaces the ids in the fields; the other filters still apply.
SKINSSHOP::SkinsResult ListLiveriesOfModel(Visit& visit) {
  return LiveriesOf(visit, {TheWorld().Model(visit.Number(0)).id});
}
ANSWER("GET /shop/skin/*/getSkins", ListLiveriesOfModel)

SKINSSHOP::SkinsResult ListLiveriesOfModels(Visit& visit) { return LiveriesOf(visit, ModelsAskedFor(visit)); }
ANSWER("GET /shop/skin/getSkins", ListLiveriesOfModels)

SKINSSHOP::SkinsResult ListPageOfLiveries(Visit& visit) {
  // The full list is filtered and sorted before the page is cut, so the order runs on from one
  // page to the next.
  SKINSSHOP::SkinsResult reply = ListLiveriesOfModels(visit);
  reply.skins = PageOf(reply.skins, visit.Number(0, {.min = 1}), LiveriesAPage, reply);
  return reply;
}
ANSWER("GET /shop/skin/getSkins/*", ListPageOfLiveries)

Rows<Aircraft> FleetOfModel(const Visit& visit, int model) {
  // The search by model finds aircraft of all airlines, so those of others are dropped afterwards.
  // Painting and removing rely on that.
  Rows<Aircraft> fleet = visit.state.Where(&Aircraft::model, model);
  std::erase_if(fleet, [&](const Aircraft& aircraft) { return aircraft.airline != visit.caller; });
  return fleet;
}

SKINSSHOP::AircraftsResult ListModelsToPaint(Visit& visit) {
  SKINSSHOP::AircraftsResult reply;
  for (const auto& model : TheWorld().Models().modelList) {
    const int count = static_cast<int>(FleetOfModel(visit, model->id).size());
    // A model of which the player has none is still listed, with a count of 0, unless playerOnly
    // asks otherwise.
    if (!IsOfType(*model, visit.TextOrEmpty("type")) || (count == 0 && visit.TextOrEmpty("playerOnly") == "1"))
      continue;
    reply.aircrafts.push_back({model->id, model->n, LiveryPictures(model->ds), std::string(TypeOfModel(*model)), count,
                               model->Manufacturer.n});
  }
  if (visit.TextOrEmpty("orderBy") == "name") std::ranges::sort(reply.aircrafts, {}, &SKINSSHOP::Aircraft::name);
  return reply;
}
ANSWER("GET /shop/skin/getAircrafts/noPagination", ListModelsToPaint)

SKINSSHOP::AircraftsListResult ListAircraftToPaint(Visit& visit) {
  SKINSSHOP::AircraftsListResult reply;
  // The address holds the model first and the page second.
  const Rows<Aircraft> fleet = FleetOfModel(visit, TheWorld().Model(visit.Number(0)).id);
  for (const Aircraft& aircraft : PageOf(fleet, visit.Number(1, {.min = 1}), LiveryRowsAPage, reply)) {
    reply.playerAircrafts.push_back({aircraft.id, aircraft.name, LiveryPictures(aircraft.livery)});
  }
  return reply;
}
ANSWER("GET /shop/skin/getAircraftsForId/*/*", ListAircraftToPaint)

// ---------------------------------------------------------------- Buying and painting

APIJSON::DUV_SKINS::SkinBuyResult BuyOneLivery(Visit& visit) {
  const int livery = visit.Number("skin_id");
  BuyLivery(visit.state, visit.Airline(), livery);
  APIJSON::DUV_SKINS::SkinBuyResult reply;
  reply.skin = Make<APIJSON::DUV_SKINS::Skin>(livery, LiveryPictures(livery));
  return reply;
}
ANSWER("POST /shop/skin/buy", BuyOneLivery)

void PaintAircraft(State& state, const Aircraft& aircraft, int livery) {
  // Aircraft chosen one by one can be of any model, so each is checked here. Those from
  // FleetOfModel fit already.
  if (aircraft.model != ModelOfLivery(livery)) throw Refusal("This livery is for another model");
  state.Change(aircraft, [&](Aircraft& painted) { painted.livery = livery; });
}

void ApplyLivery(Visit& visit) {
  const int livery = visit.Number("skin_id");
  // IsLivery comes first, so that neither MayApplyLivery nor ModelOfLivery below is asked about an
  // id that is no livery.
  if (!IsLivery(livery) || !MayApplyLivery(visit.state, visit.Airline(), livery))
    throw Refusal("This livery isn't yours");
  Rows<Aircraft> chosen;
  // With this set, the aircraft listed in the request are ignored and the whole fleet of the model
  // is painted.
  if (visit.TextOrEmpty("apply_to_all") == "1") {
    chosen = FleetOfModel(visit, ModelOfLivery(livery));
  } else {
    // The fields are named by position: a count of 2 reads aircraft_ids[0] and aircraft_ids[1]. A
    // count of 0 leaves the choice empty, which is refused below.
    for (int i = 0; i < visit.Number("aircraftsSelectedCount"); ++i) {
      chosen.emplace_back(visit.Own<Aircraft>(visit.Number(Format("aircraft_ids[{0}]", i))));
    }
  }
  if (chosen.empty()) throw Refusal("Choose at least one aircraft");
  for (const Aircraft& aircraft : chosen) PaintAircraft(visit.state, aircraft, livery);
}
ANSWER("POST /shop/skin/apply", ApplyLivery)

// ---------------------------------------------------------------- The player's own

const Drawing& OwnDrawing(const Visit& visit) {
  // Selling and removing both start here, so a livery that the airline hasn't drawn goes no
  // further.
  const Drawing* drawing = FindDrawing(visit.state, visit.Airline(), visit.Number("skin_id"));
  if (!drawing) throw Refusal("You haven't drawn this livery");
  return *drawing;
}

// Who sells one may wear it.
SKINSSHOP::SkinMarketResult SubmitLivery(Visit& visit) {
  const Airline& airline = visit.Airline();
  const Drawing& drawing = OwnDrawing(visit);
  const int livery = drawing.livery;
  if (!visit.state.About<Painter>(airline).isArtist) throw Refusal("Only artists sell liveries");
  if (drawing.isOnMarket) throw Refusal("This livery is on sale already");
  // The fee comes after the checks, so a refused livery costs nothing, and before the change, so
  // one that can't be paid for isn't offered.
  Pay(visit.state, airline, LiveryFees, CoinsToSubmitLivery,
      {.label = PaintOf(livery).name, .currency = CurrencyType::ZURedod});
  visit.state.Change(drawing, [](Drawing& offered) { offered.isOnMarket = true; });
  // The row is added only if the livery can't be worn yet, which avoids owning it twice.
  if (!MayApplyLivery(visit.state, airline, livery)) visit.state.Add(airline, OwnedLivery{{}, livery});
  SKINSSHOP::SkinMarketResult reply;
  reply.submitedSkin = {livery, LiveryPath(livery)};
  return reply;
}
ANSWER("POST /shop/skin/marketSubmit", SubmitLivery)

// Aircraft that wear it get their maker's back.
SKINSSHOP::RemovedSkin RemoveLivery(Visit& visit) {
  const Drawing& drawing = OwnDrawing(visit);
  const int livery = drawing.livery;
  // The client must hash the same three parts in the same order. For livery 812 and airline 7 the
  // last two are "812:" and "7".
  const std::string signature = CVTools::HashStringArray(
      {ConnectionSettings().liverySigningText, WriteNumber(livery) + ":", WriteNumber(visit.caller)});
  if (visit.Text("hash") != signature) throw Refusal("The request isn't signed");
  // Repainting comes before the drawing is removed, so that no aircraft of the player is left
  // wearing a livery that is gone. The model's ds must be a livery of that same model, or
  // PaintAircraft refuses it.
  for (const Aircraft& aircraft : FleetOfModel(visit, ModelOfLivery(livery))) {
    if (aircraft.livery == livery) PaintAircraft(visit.state, aircraft, aircraft.Model().ds);
  }
  // There may be no such row, since a drawing needn't have been offered or bought.
  if (const OwnedLivery* owned = FindOwnedLivery(visit.state, visit.Airline(), livery)) visit.state.Remove(*owned);
  visit.state.Remove(drawing);
  return {};
}
ANSWER("POST /shop/skin/remove", RemoveLivery)

// ---------------------------------------------------------------- Sales

// Each level is twice as far as the one before, and pays as many coins as it took sales.
SKINSSHOP::Gate GateOfSales(const State& state, const Airline& airline) {
  // The levels end at 25, 50, 100 and so on. With 60 sales the gate runs from 50 to 100 and its
  // reward is 50. Exactly 25 sales are in the second level already, from 25 to 50.
  constexpr int firstLevel = 25;
  // The count is the painter's own, not a sum over his drawings, so removing a livery doesn't set
  // him back.
  SKINSSHOP::Gate gate{.end = firstLevel, .current = state.About<Painter>(airline).sales};
  while (gate.current >= gate.end) gate.start = std::exchange(gate.end, 2 * gate.end);
  gate.reward = gate.end - gate.start;
  return gate;
}

// Each one on the market finds a buyer a day.
void SellLiveries(State& state, const Airline& airline, Time) {
  for (const Drawing& drawing : state.AllOf<Drawing>(airline)) {
    if (!drawing.isOnMarket) continue;
    // Read anew for each drawing, since the sale before it may have reached the next level, and
    // before this sale is counted.
    const SKINSSHOP::Gate gate = GateOfSales(state, airline);
    state.Change(drawing, [&](Drawing& sold) {
      ++sold.sales;
      sold.lastSale = state.Now();
    });
    state.Change(state.About<Painter>(airline), [](Painter& painter) { ++painter.sales; });
    // Sales rise by one at a time, so each level's end is met exactly once. The 25th sale finds
    // the gate at 24 of 25 and pays 25 coins; the 50th pays 25 more.
    if (gate.current + 1 == gate.end) {
      Book(state, airline, LiveryFees, gate.reward, {.label = "Livery sales", .currency = CurrencyType::ZURedod});
    }
  }
}
HOOK(DayBegins, SellLiveries)

SKINSSHOP::HistoryResult ListLiverySales(Visit& visit) {
  Rows<Drawing> sold = visit.state.AllOf<Drawing>(visit.Airline());
  std::erase_if(sold, [](const Drawing& drawing) { return drawing.sales == 0; });
  // The latest sale comes first. Drawings sold at the same moment, as happens when a day begins,
  // keep their order.
  std::ranges::stable_sort(sold, std::greater(), [](const Drawing& drawing) { return drawing.lastSale; });
  SKINSSHOP::HistoryResult reply;
  reply.gate = GateOfSales(visit.state, visit.Airline());
  for (const Drawing& drawing : PageOf(sold, visit.Number(0, {.min = 1}), LiveryRowsAPage, reply)) {
    const std::string name = TheWorld().Model(ModelOfLivery(drawing.livery)).n + " - " + PaintOf(drawing.livery).name;
    reply.history.push_back({LiveryPictures(drawing.livery), name, Date(drawing.lastSale), drawing.sales});
  }
  return reply;
}
ANSWER("GET /shop/skin/history/*", ListLiverySales)

// ---------------------------------------------------------------- At the start

void TellWhetherArtist(const State& state, const Airline& airline, APIJSON::AIRLINE::Profile& profile) {
  // Runs as the last step of Describe, so each profile made there carries it.
  profile.isArtist = state.About<Painter>(airline).isArtist;
}
HOOK(DescribingAirline, TellWhetherArtist)

void AddLiveryBadges(Visit&, APIJSON::LOADING::Loading1& reply) {
  // The badge's id is the number of the origin, so renumbering LiveryOrigin changes what clients
  // receive.
  const auto add = [&](LiveryOrigin origin, const char* label, const char* icon, int hue) {
    reply.pastilles.push_back(
        Make<APIJSON::LOADING::Pastilles>(static_cast<int>(origin), label, IconPicturePath(icon, hue)));
  };
  add(LiveryOrigin::Studio, "skin.ridirido", "verified", 205);
  add(LiveryOrigin::Market, "skin.market", "storefront", 30);
  add(LiveryOrigin::Drawn, "skin.vazirudoz", "brush", 270);
}
HOOK(Replying<APIJSON::LOADING::Loading1>, AddLiveryBadges)

}  // namespace
}  // namespace Local
