/*
 * Declares the requests of the aircraft market. Those with fixed arguments are constants that are
 * called like functions: the template signature types the arguments, and the numbered placeholders
 * in the address or the body take them in order. The lists are functions instead, because their
 * optional sort has to become a name before it can be sent. Both kinds give back an answer to
 * subscribe to.
 */
#pragma once

#include <cstdint>
#include <optional>

#include "game/api/ServerCall.h"
#include "game/world/records/Auctions.h"

// The market of second-hand aircraft.
namespace Api::AuctionCalls {

using APIJSON::Auction::AuctionIATAResponse;
using APIJSON::Auction::AuctionListResponse;
using APIJSON::Auction::AuctionResponse;
using AuctionSortExtension::Sort;
using AuctionStatusExtension::Status;
using LiveryType = LiveryTypeExtension::Type;

// clang-format off
// For so many hours.
inline constexpr ServerCall<AuctionIATAResponse(std::int64_t bidOnPrice, std::int64_t buyItNowPrice, int duration,
                                                int aircraftId)>
    PutUpAircraft{"AUCTION_PutUpAircraft", "POST /auction/aircraft/put_up",
        "price={0}&binPrice={1}&duration={2}&aircraftId={3}"};
// Answers with the same record as Auction does, so a bid's reply can be handled like an auction
// that was just read.
inline constexpr ServerCall<AuctionResponse(std::uint64_t auctionId, std::int64_t bid)>
    BidOn{"AUCTION_BidOn", "POST /auction/aircraft/bid", "auctionId={0}&bid={1}"};
// The id is part of the path, so this request needs no body.
inline constexpr ServerCall<AuctionResponse(std::uint64_t auctionId)>
    Auction{"AUCTION_Auction", "GET /auction/aircraft/auction/{0}"};
// clang-format on

// The filters stand for all when they are left out.
Observable<AuctionListResponse> Auctions(std::optional<int> filterAircraftListId = {},
                                         std::optional<LiveryType> filterAircraftSkinListType = {},
                                         std::optional<Sort> sort = {}, std::optional<bool> useAirlinePool = {});
// Those of the player's airline, and those that it bids on.
Observable<AuctionListResponse> AirlineAuctions(std::optional<int> filterAircraftListId = {},
                                                std::optional<LiveryType> filterAircraftSkinListType = {},
                                                std::optional<Status> filterAuctionStatus = {},
                                                std::optional<Sort> sort = {});
// The status comes before the sort, as in AirlineAuctions, while Auctions has no status and takes
// the sort third.
Observable<AuctionListResponse> AirlineBiddings(std::optional<int> filterAircraftListId = {},
                                                std::optional<LiveryType> filterAircraftSkinListType = {},
                                                std::optional<Status> filterAuctionStatus = {},
                                                std::optional<Sort> sort = {});

}  // namespace Api::AuctionCalls
