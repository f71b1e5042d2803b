#pragma once

#include "game/world/records/Auctions.h"
#include "localserver/auctions/Lots.h"

// The market as an airline sees it.
namespace Local {

APIJSON::LOADING::AuctionRules AuctionRulesOf(const State& state, const Airline& airline);
// Refuses when it is closed to the caller.
APIJSON::LOADING::AuctionRules RulesOfOpenMarket(const Visit& visit);

APIJSON::Auction::AuctionAirline AuctionTotals(const State& state, const Airline& airline);
APIJSON::Auction::AuctionProfile Describe(const State& state, const Airline& viewer, const Bidding& bidding);
APIJSON::Auction::AuctionResponse AuctionReply(const State& state, const Airline& viewer, const Bidding& bidding);

Lot LotOfCall(const Visit& visit, int id);  // refuses what is none

}  // namespace Local
