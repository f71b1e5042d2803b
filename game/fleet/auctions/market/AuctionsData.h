#pragma once

#include <cstdint>
#include <map>
#include <optional>

#include "game/ui/filters/FilterData.h"
#include "game/world/records/Auctions.h"

// The market of second-hand aircraft: its three views, and the list of the one that is shown.

// Active while it is the one that the switcher above it shows.
class AuctionsView : public Component {
 public:
  enum class View { AuctionsMarket = 0, MyAuctions = 1, MySales = 2 };
  friend ENUM_NAMES(View, AuctionsMarket, MyAuctions, MySales);

  FIELDS(AuctionsView, Component, view)

 protected:
  void OnCreated() override;

 private:
  View view = View::AuctionsMarket;
};

class AuctionsViewsSwitcher : public Component {
 public:
  const ReadOnlyProperty<AuctionsView::View>& ViewInfoProperty() const { return viewInfoProperty; }
  void SwitchToViews(AuctionsView::View view) { viewInfoProperty.SetValue(view); }

  FIELDS(AuctionsViewsSwitcher, Component)

 private:
  Property<AuctionsView::View> viewInfoProperty{AuctionsView::View::AuctionsMarket};
};

// What the filters of all three views have in common.
struct AuctionsFilterResultBase : IFilterResult {
  static constexpr int AllModels = -1;

  int AircraftModelId = AllModels;
  std::optional<LiveryTypeExtension::Type> LiveryType;
  AuctionSortExtension::Sort Sort = AuctionSortExtension::Sort::TimeMinus;
};

struct AuctionsFilterResult : AuctionsFilterResultBase {
  bool UseAirlinePool = false;

  void Reset() override { *this = {}; }
};

// Of the player's biddings, and of his sales.
struct MyAuctionsFilterResult : AuctionsFilterResultBase {
  std::optional<AuctionStatusExtension::Status> Status;

  void Reset() override { *this = {}; }
};

// The replies of auctions that have just ended, so that they open again without a request.
class AuctionsDataStorage : public Component {
 public:
  using Response = APIJSON::Auction::AuctionResponse;
  static constexpr int SecondsKeptAfterEnd = 10;

  void StoreData(const Ptr<Response>& response);  // the first one for an auction stays
  Ptr<Response> TryToGetStoredData(std::uint64_t id) const;
  void ClearStoredData() { _storedData.clear(); }

  FIELDS(AuctionsDataStorage, Component)

 private:
  std::map<std::uint64_t, Ptr<Response>> _storedData;
};

// Beside the storage and the switcher.
class AuctionsData : public Component {
 public:
  using Profile = APIJSON::Auction::SimplifiedAuctionProfile;
  using Response = APIJSON::Auction::AuctionResponse;
  using ListResponse = APIJSON::Auction::AuctionListResponse;
  using Totals = APIJSON::Auction::AuctionAirline;

  static AuctionsData& Above(const Component& view) { return view.Object()->RequireUpward<AuctionsData>(true); }

  const ReadOnlyCollection<Ptr<Profile>>& AuctionsCollection() const { return _auctionsCollection; }
  // Both are none until the first reply.
  const ReadOnlyProperty<Ptr<Totals>>& AirlineAuctions() const { return _airlineAuctions; }
  const ReadOnlyProperty<Ptr<APIJSON::Auction::TotalStats>>& TotalStats() const { return _totalStats; }

  // None of these asks for a view that isn't shown, or while its list is on the way.
  void RefreshAuctions(const AuctionsFilterResult& filters);
  void RefreshAirlineBiddings(const MyAuctionsFilterResult& filters);
  void RefreshAirlineAuctions(const MyAuctionsFilterResult& filters);
  void RefreshShownView();  // with the filters that it had last

  void OnDataChanged(const ListResponse& response);
  void RefreshAuction(const Ptr<Response>& response);
  void SetTotals(const Totals& totals);
  Ptr<Response> GetStoredData(std::uint64_t id) const { return Storage().TryToGetStoredData(id); }

  Ptr<AuctionsFilterResult> CurrentMarketFilters;
  Ptr<MyAuctionsFilterResult> CurrentBiddingFilters;
  Ptr<MyAuctionsFilterResult> CurrentSaleFilters;

  FIELDS(AuctionsData, Component)

 protected:
  void OnCreated() override;

 private:
  AuctionsDataStorage& Storage() const { return Object()->Require<AuctionsDataStorage>(); }
  const ReadOnlyProperty<AuctionsView::View>& ShownView() const;
  bool MayLoad(AuctionsView::View view) const { return view == ShownView().Value() && _listRequest.Count() == 0; }
  void Load(const Observable<ListResponse>& call);

  Collection<Ptr<Profile>> _auctionsCollection;
  Property<Ptr<Totals>> _airlineAuctions;
  Property<Ptr<APIJSON::Auction::TotalStats>> _totalStats;
  Engine::Lifetime _listRequest;
};

// Hands the server's rules to the model holder beside it, anew each time that it is shown.
class AuctionRulesData : public Component {
 public:
  // Those of the start-up reply, as they are now. Without one the market is closed.
  static const APIJSON::LOADING::AuctionRules& Rules();
  // The dollars that the player may still bid; below 0 when he is over the cap.
  static std::int64_t LeftThisWeek(const AuctionsData::Totals& totals) {
    return static_cast<std::int64_t>(Rules().maxSpentInBidSince - totals.sumOfWeekBidding);
  }
  void Refresh();

  FIELDS(AuctionRulesData, Component)

 protected:
  void OnEnabled() override { Refresh(); }
};
