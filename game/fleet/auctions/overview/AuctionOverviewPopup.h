#pragma once

#include <cstdint>
#include <string>

#include "game/fleet/auctions/market/AuctionViews.h"
#include "game/ui/micro/MicroPopup.h"

// One auction in full, inside the market's popup. It opens when the holder beside it gets an AuctionResponse.
class AuctionOverviewPopup : public MicroPopup {
 public:
  static AuctionOverviewPopup& Above(const Component& view) {
    return view.Object()->RequireUpward<AuctionOverviewPopup>(true);
  }

  Ptr<APIJSON::Auction::AuctionResponse> Shown() const;
  // Asks for it again, for the lists too.
  void RefreshCurrentAuction();

  FIELDS(AuctionOverviewPopup, MicroPopup)

 protected:
  void OnCreated() override;

 private:
  Engine::Lifetime _refresh;
};

using AuctionOverviewView = AuctionViewOf<APIJSON::Auction::AuctionResponse>;

// What the parts of the bid panel share.
class AuctionOverviewCurrentBidDataHolder : public Component {
 public:
  static AuctionOverviewCurrentBidDataHolder& Above(const Component& view) {
    return view.Object()->RequireUpward<AuctionOverviewCurrentBidDataHolder>(true);
  }

  const ReadOnlyProperty<std::int64_t>& CurrentBidProperty() const { return _currentBidProperty; }  // dollars
  std::int64_t CurrentBid() const { return _currentBidProperty.Value(); }
  void SetBid(std::int64_t bid) { _currentBidProperty.ForceSet(bid); }

  const ReadOnlyProperty<std::string>& BidRequestErrorMessage() const { return _bidRequestErrorMessage; }
  void SetBidErrorMessage(const std::string& message);  // an empty one clears the line

  FIELDS(AuctionOverviewCurrentBidDataHolder, Component)

 private:
  Property<std::int64_t> _currentBidProperty;
  Property<std::string> _bidRequestErrorMessage;
};

namespace AuctionBids {

// Who leads may raise his bid, however many he has made today.
bool IsWithinDailyLimit(const APIJSON::Auction::AuctionProfile& auction, int countOfBidding);
bool IsBidCorrectAmount(const APIJSON::Auction::AuctionProfile& auction, std::int64_t bid);
// The dollars that his totals hold for this auction already: a higher bid takes their place.
std::int64_t EngagedFor(const APIJSON::Auction::AuctionProfile& auction);

}  // namespace AuctionBids
