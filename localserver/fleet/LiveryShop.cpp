/*
 * Decides which liveries an airline may buy and apply, what they cost in coins and how they are
 * described to the player. The scheme in a livery's id gives its origin, and the two give its
 * price. A maker's livery needs no purchase; others can be applied once there is an OwnedLivery
 * row, and a drawn one is on offer only to an airline with a Drawing of it. BuyLivery adds such a
 * row against payment, while the recipes write theirs directly.
 */
#include "localserver/fleet/LiveryShop.h"

#include <set>

#include "game/world/records/Liveries.h"
#include "localserver/Recipes.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/rivals/Rivals.h"

namespace Local {

FIELDS_DEFINED(Drawing, Row, livery, isOnMarket, sales, lastSale)
FIELDS_DEFINED(OwnedLivery, Row, livery)
FIELDS_DEFINED(Painter, Row, isArtist, freeLiveries, nextFreeAt, sales)

namespace {

// Scheme 0 is the maker's, 1 to 9 are the studio's, 10 to 18 the market's. The bounds must stay in
// rising order, as OriginOfLivery tests them in turn.
constexpr int LastFreeScheme = 2;
constexpr int LastStudioScheme = 9;
constexpr int LastMarketScheme = 18;  // the rest are the players' to draw
constexpr int CoinsOfDrawing = 30;
constexpr Time BetweenFreeLiveries = 2 * Week;

int CoinsOfLivery(int livery) {
  const int scheme = SchemeOfLivery(livery);
  if (OriginOfLivery(livery) == LiveryOrigin::Drawn) return CoinsOfDrawing;
  // Worked out from left to right: scheme 3 gives 21 % 5 = 1 and so 40 coins, scheme 5 gives 0 and
  // so 20. These prices run from 20 to 100 and don't depend on the model.
  return scheme <= LastFreeScheme ? 0 : 20 + scheme * 7 % 5 * 20;
}

bool IsLiveryOnOffer(const State& state, const Airline& airline, int livery) {
  return IsLivery(livery) && (OriginOfLivery(livery) != LiveryOrigin::Drawn || FindDrawing(state, airline, livery));
}

// Whether there was one. The one that comes back goes first.
bool TakeFreeLivery(State& state, const Airline& airline) {
  Painter painter = state.About<Painter>(airline);
  if (painter.nextFreeAt <= state.Now()) {
    // The wait starts when the free one is taken, so they don't pile up: after six idle weeks
    // there is still just one.
    painter.nextFreeAt = state.Now() + BetweenFreeLiveries;
  } else if (painter.freeLiveries > 0) {
    --painter.freeLiveries;
  } else {
    return false;
  }
  state.Put(painter);
  return true;
}

}  // namespace

LiveryOrigin OriginOfLivery(int livery) {
  const int scheme = SchemeOfLivery(livery);
  if (scheme == 0) return LiveryOrigin::Maker;
  if (scheme <= LastStudioScheme) return LiveryOrigin::Studio;
  return scheme <= LastMarketScheme ? LiveryOrigin::Market : LiveryOrigin::Drawn;
}

const Drawing* FindDrawing(const State& state, const Airline& airline, int livery) {
  return state.FindOf(airline, &Drawing::livery, livery);
}

const OwnedLivery* FindOwnedLivery(const State& state, const Airline& airline, int livery) {
  return state.FindOf(airline, &OwnedLivery::livery, livery);
}

bool MayApplyLivery(const State& state, const Airline& airline, int livery) {
  return OriginOfLivery(livery) == LiveryOrigin::Maker || FindOwnedLivery(state, airline, livery);
}

void BuyLivery(State& state, const Airline& airline, int livery) {
  if (!IsLiveryOnOffer(state, airline, livery)) throw Refusal("This livery isn't on offer");
  // Keeps a livery to one row and one payment. Makers' liveries leave here, without a row.
  if (MayApplyLivery(state, airline, livery)) return;
  // The order of the two tests matters: TakeFreeLivery uses one up, so it may be called only for a
  // drawn livery.
  if (OriginOfLivery(livery) != LiveryOrigin::Drawn || !TakeFreeLivery(state, airline)) {
    Pay(state, airline, LiveryFees, CoinsOfLivery(livery),
        {.label = PaintOf(livery).name, .currency = CurrencyType::ZURedod});
  }
  state.Add(airline, OwnedLivery{{}, livery});
}

std::vector<int> LiveriesOnOffer(const State& state, const Airline& airline, int model) {
  std::vector<int> liveries;
  for (int scheme = 0; scheme <= SchemeCount(); ++scheme) {
    if (IsLiveryOnOffer(state, airline, LiveryId(model, scheme))) liveries.push_back(LiveryId(model, scheme));
  }
  return liveries;
}

std::string LiveryName(int livery) {
  const bool isMakers = OriginOfLivery(livery) == LiveryOrigin::Maker;
  return isMakers ? TheWorld().Model(ModelOfLivery(livery)).Manufacturer.n : PaintOf(livery).name;
}

APIJSON::SKINSSHOP::Skin DescribeLivery(const State& state, const Airline& airline, int livery) {
  APIJSON::SKINSSHOP::Skin skin;
  skin.id = livery;
  skin.aircraftListId = ModelOfLivery(livery);
  skin.price = CoinsOfLivery(livery);
  skin.picture = LiveryPictures(livery);
  skin.purchased = FindOwnedLivery(state, airline, livery) != nullptr;
  skin.canBeApplied = MayApplyLivery(state, airline, livery);

  const LiveryOrigin origin = OriginOfLivery(livery);
  skin.name = LiveryName(livery);
  // The number goes out as it is: 1 for the studio, 2 for the market, 3 for drawn ones. The order
  // of LiveryOrigin is thus part of the reply.
  if (origin != LiveryOrigin::Maker) skin.pastilles = {static_cast<int>(origin)};
  if (origin == LiveryOrigin::Market) {
    skin.status = "market";
    // The remainder ties a scheme to one rival whatever the model: with 4 rivals, scheme 10
    // belongs to the one at index 2. The list of rivals mustn't be empty.
    skin.from = WriteNumber(Rivals()[static_cast<std::size_t>(SchemeOfLivery(livery)) % Rivals().size()].id);
  } else if (const Drawing* drawing = FindDrawing(state, airline, livery)) {
    skin.status = drawing->isOnMarket ? "market" : "vazirudoz";
    skin.from = WriteNumber(airline.id);
    skin.canBeSubmittedToMarket = !drawing->isOnMarket && state.About<Painter>(airline).isArtist;
    skin.submitToMarketPrice = CoinsToSubmitLivery;
  } else {
    skin.status = "ridirido";
  }
  return skin;
}

APIJSON::SKINSSHOP::Vazirudoz FreeLiveries(const State& state, const Airline& airline) {
  const Painter painter = state.About<Painter>(airline);
  // The count leaves out the one that comes with time. The date is never in the past: once that
  // one is ready, it is the present.
  return {painter.freeLiveries, painter.nextFreeAt <= state.Now(), Date(std::max(painter.nextFreeAt, state.Now()))};
}

namespace {

// What the airline may apply, and what its aircraft wear.
APIJSON::DUV_SKINS::SkinsListResult ListKnownLiveries(Visit& visit) {
  // A set, since a livery may be both owned and worn; it goes out once, and the list is in the
  // order of the ids.
  std::set<int> liveries;
  for (const auto& model : TheWorld().Models().modelList) liveries.insert(model->ds);
  for (const OwnedLivery& owned : visit.state.AllOf<OwnedLivery>(visit.Airline())) liveries.insert(owned.livery);
  for (const Aircraft& aircraft : visit.state.AllOf<Aircraft>(visit.Airline())) liveries.insert(aircraft.livery);

  APIJSON::DUV_SKINS::SkinsListResult reply;
  for (const int livery : liveries) {
    reply.aircraftSkinList.push_back(Make<APIJSON::DUV_SKINS::Skin>(livery, LiveryPictures(livery)));
  }
  return reply;
}
ANSWER("GET /duv/aircraft/skin", ListKnownLiveries)

// ---------------------------------------------------------------- Recipes

struct PainterRecipe {
  struct Drawn {
    std::string model;
    int scheme = 0;
    bool isOwned = false;
    int sales = -1;   // -1: not on the market
    int daysAgo = 0;  // of the last one

    FIELDS(Drawn, void, model, scheme, isOwned, sales, daysAgo)
  };

  bool isArtist = false;
  int freeLiveries = 0;
  int daysToNextFree = 0;
  std::vector<Drawn> drawings;

  FIELDS(PainterRecipe, void, isArtist, freeLiveries, daysToNextFree, drawings)
};

void AddPainter(State& state, const Airline& airline, const PainterRecipe& recipe) {
  // Must be stored before the drawings, whose sales are added to it below.
  state.Put(Painter{
      {airline.id, airline.id}, recipe.isArtist, recipe.freeLiveries, state.Now() + recipe.daysToNextFree * Day});
  for (const PainterRecipe::Drawn& drawn : recipe.drawings) {
    const int livery = LiveryId(TheWorld().Model(drawn.model).id, drawn.scheme);
    if (!IsLivery(livery) || OriginOfLivery(livery) != LiveryOrigin::Drawn) {
      throw Refusal(Format("Scheme {0} isn't one that players draw", drawn.scheme));
    }
    // Sales of -1 give a drawing off the market with 0 sales; 0 gives one on the market that
    // hasn't sold yet.
    state.Add(airline,
              Drawing{{}, livery, drawn.sales >= 0, std::max(drawn.sales, 0), state.Now() - drawn.daysAgo * Day});
    state.Change(state.About<Painter>(airline), [&](Painter& painter) { painter.sales += std::max(drawn.sales, 0); });
    if (drawn.isOwned || drawn.sales >= 0) state.Add(airline, OwnedLivery{{}, livery});
  }
}
RECIPE("painter", Stage::Present, AddPainter)

// Every aircraft of the fleet gets one of these schemes in turn.
void PaintFleet(State& state, const Airline& airline, const std::vector<int>& schemes) {
  // The remainder below needs at least one scheme.
  if (schemes.empty()) return;
  std::size_t turn = 0;
  for (const Aircraft& aircraft : state.AllOf<Aircraft>(airline)) {
    // Five aircraft and the schemes 0 and 3 get 0, 3, 0, 3, 0.
    const int livery = LiveryId(aircraft.model, schemes[turn++ % schemes.size()]);
    if (!IsLiveryOnOffer(state, airline, livery)) throw Refusal(Format("Livery {0} isn't on offer", livery));
    // Given without payment. The test keeps it to one row when several aircraft share a livery.
    if (!MayApplyLivery(state, airline, livery)) state.Add(airline, OwnedLivery{{}, livery});
    state.Change(aircraft, [&](Aircraft& painted) { painted.livery = livery; });
  }
}
RECIPE("fleetSchemes", Stage::Company, PaintFleet)

}  // namespace
}  // namespace Local
