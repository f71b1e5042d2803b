#pragma once

#include "game/world/records/LiveryShop.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/world/Liveries.h"

// Who may have which livery, and what it costs. Those of the makers, the studio and the rivals are on offer to all.
namespace Local {

// One that the airline has drawn in the companion app. Others see it only on the market.
struct Drawing : Row {
  int livery = 0;
  bool isOnMarket = false;
  int sales = 0;
  Time lastSale = 0;  // real

  FIELDS_DECLARED(Drawing)
};

struct OwnedLivery : Row {
  int livery = 0;

  FIELDS_DECLARED(OwnedLivery)
};

// About an airline. One drawing is free every so often, besides those that it was given.
struct Painter : Row {
  bool isArtist = false;
  int freeLiveries = 0;
  Time nextFreeAt = 0;  // real
  int sales = 0;        // also of drawings that are gone

  FIELDS_DECLARED(Painter)
};

enum class LiveryOrigin { Maker, Studio, Market, Drawn };
LiveryOrigin OriginOfLivery(int livery);

inline const Category LiveryFees{"livery", "skin", "Liveries"};
inline constexpr int CoinsToSubmitLivery = 100;

const Drawing* FindDrawing(const State& state, const Airline& airline, int livery);
const OwnedLivery* FindOwnedLivery(const State& state, const Airline& airline, int livery);
bool MayApplyLivery(const State& state, const Airline& airline, int livery);

// Pays its coins, or takes one of the free drawings. One that the airline may apply already costs nothing, so an order
// calls this for each of its lines. Refuses what isn't on offer to the airline.
void BuyLivery(State& state, const Airline& airline, int livery);

// Of one model, the maker's first.
std::vector<int> LiveriesOnOffer(const State& state, const Airline& airline, int model);
std::string LiveryName(int livery);  // the maker's for its own
APIJSON::SKINSSHOP::Skin DescribeLivery(const State& state, const Airline& airline, int livery);
APIJSON::SKINSSHOP::Vazirudoz FreeLiveries(const State& state, const Airline& airline);

}  // namespace Local
