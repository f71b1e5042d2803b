/*
 * Asks the server for the three auction lists: the whole market, the airline's own auctions and
 * the auctions it bids on. Each function holds its request as a static constant, turns the
 * optional sort into text with NameOf and passes the filters on. No state is kept between calls.
 */
#include "game/api/AuctionCalls.h"

namespace Api::AuctionCalls {

namespace {

// The calls take the sort as text, so an order that was left out becomes an empty name.
std::string NameOf(std::optional<Sort> sort) { return sort ? std::string(SortName(*sort)) : ""; }

using OwnList = ServerCall<AuctionListResponse(std::optional<int> aircraftListId, std::optional<LiveryType> liveryType,
                                               std::optional<Status> status, std::string sort)>;

}  // namespace

Observable<AuctionListResponse> Auctions(std::optional<int> filterAircraftListId,
                                         std::optional<LiveryType> filterAircraftSkinListType, std::optional<Sort> sort,
                                         std::optional<bool> useAirlinePool) {
  // OwnList doesn't fit here: this list has no status filter, and takes the pool flag last, which
  // goes out as filterPoolOnly.
  static constexpr ServerCall<AuctionListResponse(std::optional<int> aircraftListId,
                                                  std::optional<LiveryType> liveryType, std::string sort,
                                                  std::optional<bool> useAirlinePool)>
      call{"AUCTION_Auctions",
           "GET /auction/aircraft/auction_list?filterAircraftListId={0|}&filterAircraftSkinListType={1|}&sort={2|}"
           "&filterPoolOnly={3|}"};
  // Arguments fill the placeholders by position, so the sort is number 2 here but number 3 in the
  // airline's two lists.
  return call(filterAircraftListId, filterAircraftSkinListType, NameOf(sort), useAirlinePool);
}

Observable<AuctionListResponse> AirlineAuctions(std::optional<int> filterAircraftListId,
                                                std::optional<LiveryType> filterAircraftSkinListType,
                                                std::optional<Status> filterAuctionStatus, std::optional<Sort> sort) {
  static constexpr OwnList call{"AUCTION_AuctionsAirline",
                                "GET /auction/aircraft/airline_auction_list?filterAircraftListId={0|}"
                                "&filterAircraftSkinListType={1|}&filterAuctionStatus={2|}&sort={3|}"};
  return call(filterAircraftListId, filterAircraftSkinListType, filterAuctionStatus, NameOf(sort));
}

Observable<AuctionListResponse> AirlineBiddings(std::optional<int> filterAircraftListId,
                                                std::optional<LiveryType> filterAircraftSkinListType,
                                                std::optional<Status> filterAuctionStatus, std::optional<Sort> sort) {
  // Has the same signature as the call in AirlineAuctions; the identifier and the path are what
  // tell the two apart.
  static constexpr OwnList call{"AUCTION_BiddingsAirline",
                                "GET /auction/aircraft/airline_bidding_list?filterAircraftListId={0|}"
                                "&filterAircraftSkinListType={1|}&filterAuctionStatus={2|}&sort={3|}"};
  return call(filterAircraftListId, filterAircraftSkinListType, filterAuctionStatus, NameOf(sort));
}

}  // namespace Api::AuctionCalls
