/*
 * Keeps the market's auction list, the airline's totals and a short-lived store of ended auctions
 * in step with the server's replies. A refresher behind each view's footer turns changed filters
 * into a request, and the reply fills one shared collection that the items draw from. Since the
 * three views share that collection and one request slot, a switch of view empties both, and a
 * request goes out just for the view that is shown. Replies about a single auction come in through
 * RefreshAuction, which updates the same list and totals. The start-up reply's rules are handed on
 * from here as well.
 */
#include "game/fleet/auctions/market/AuctionsData.h"

#include "game/api/AuctionCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/fleet/auctions/market/AuctionViews.h"
#include "game/foundation/reactive/Collections.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"

COMPONENT(AuctionsView)
COMPONENT(AuctionsViewsSwitcher)
COMPONENT(AuctionsDataStorage)
COMPONENT(AuctionsData)
COMPONENT(AuctionRulesData)

void AuctionsView::OnCreated() {
  // The subscription hangs on Lifetime() and not on being active: a view that has hidden itself
  // must still hear the switcher to come back.
  Object()->RequireUpward<AuctionsViewsSwitcher>().ViewInfoProperty() |
      Subscribe(Lifetime(), [this](View shown) { Object()->SetActive(shown == view); });
}

// ---------------------------------------------------------------- The lists

void AuctionsData::OnCreated() {
  // The request goes first: a late reply for the old view would otherwise fill the new view's
  // list, and MayLoad would turn the new view's own request away while the old one is pending.
  ShownView().Changes() | Subscribe(Lifetime(), [this] {
    _listRequest.Clear();
    _auctionsCollection.Clear();
  });
}

const ReadOnlyProperty<AuctionsView::View>& AuctionsData::ShownView() const {
  return Object()->Require<AuctionsViewsSwitcher>().ViewInfoProperty();
}

namespace {

// The server call takes "no model" as none and not as -1: AllModels gives nullopt, while a model
// id of 12 is passed on as 12.
std::optional<int> ModelFilteredBy(const AuctionsFilterResultBase& filters) {
  return filters.AircraftModelId == filters.AllModels ? std::nullopt : std::optional(filters.AircraftModelId);
}

}  // namespace

void AuctionsData::RefreshAuctions(const AuctionsFilterResult& filters) {
  // A refused refresh is dropped, not queued. The refresher has kept the filters by then, so
  // RefreshShownView can ask again with them.
  if (!MayLoad(AuctionsView::View::AuctionsMarket)) return;
  // The stored replies are cleared when the market's reply arrives, not when it is asked for, so a
  // failed request leaves them in place. The other two lists don't touch the store.
  Load(Api::AuctionCalls::Auctions(ModelFilteredBy(filters), filters.LiveryType, filters.Sort, filters.UseAirlinePool) |
       Do([this] { Storage().ClearStoredData(); }));
}

void AuctionsData::RefreshAirlineBiddings(const MyAuctionsFilterResult& filters) {
  if (!MayLoad(AuctionsView::View::MyAuctions)) return;
  Load(Api::AuctionCalls::AirlineBiddings(ModelFilteredBy(filters), filters.LiveryType, filters.Status, filters.Sort));
}

void AuctionsData::RefreshAirlineAuctions(const MyAuctionsFilterResult& filters) {
  if (!MayLoad(AuctionsView::View::MySales)) return;
  Load(Api::AuctionCalls::AirlineAuctions(ModelFilteredBy(filters), filters.LiveryType, filters.Status, filters.Sort));
}

// Calls the refresh of each view that has had filters so far. MayLoad then lets at most one
// through, as the other two belong to views that aren't shown.
void AuctionsData::RefreshShownView() {
  if (CurrentMarketFilters) RefreshAuctions(*CurrentMarketFilters);
  if (CurrentBiddingFilters) RefreshAirlineBiddings(*CurrentBiddingFilters);
  if (CurrentSaleFilters) RefreshAirlineAuctions(*CurrentSaleFilters);
}

// The subscription lives in _listRequest, whose count is what MayLoad looks at. Loading through
// another lifetime would allow two lists at once, and a switch of view couldn't cancel it.
void AuctionsData::Load(const Observable<ListResponse>& call) {
  call |
      SubscribeWithDefaultErrorAndRetryPopup(_listRequest, [this](const ListResponse& list) { OnDataChanged(list); });
}

// The list is replaced as a whole, with a copy of each profile in its own pointer, so nothing in
// it refers to the reply afterwards.
void AuctionsData::OnDataChanged(const ListResponse& response) {
  _auctionsCollection.Clear();
  for (const Profile& auction : response.auctions) _auctionsCollection.Add(Make<Profile>(auction));
  SetTotals(response.airlineAuctions);
  _totalStats.SetValue(Make<APIJSON::Auction::TotalStats>(response.total));
}

// Any reply may be the first after a hammer has fallen: the header's balance follows it.
void AuctionsData::SetTotals(const Totals& totals) {
  _airlineAuctions.SetValue(Make<Totals>(totals));
  Single<ResourcesContainer>().ActualizeResources();
}

// ---------------------------------------------------------------- One auction

void AuctionsData::RefreshAuction(const Ptr<Response>& response) {
  if (!response) return;
  const Profile& auction = response->auction;
  // An auction without an end date hasn't started its countdown and is never stored. The date is
  // tested first, so HasEnded isn't asked about an empty one.
  if (!auction.endDate.date.empty() && AuctionViews::HasEnded(auction)) Storage().StoreData(response);
  SetTotals(response->airlineAuctions);
  ReplaceItem(_auctionsCollection, Make<Profile>(auction));
}

void AuctionsDataStorage::StoreData(const Ptr<Response>& response) {
  // emplace leaves an existing entry alone and says so in its second value. A repeated reply thus
  // neither replaces the first nor starts a second timer.
  if (!response || !_storedData.emplace(response->auction.id, response).second) return;
  // With no end date there is no moment to count from, so such an entry stays until
  // ClearStoredData.
  if (response->auction.endDate.date.empty()) return;
  // An auction that ends at 12:00:00 is dropped at 12:00:10. The id is captured by value, and
  // erasing one that ClearStoredData has already removed does nothing.
  DueTimeObservable(response->auction.EndDate() + TimeSpan(0, 0, SecondsKeptAfterEnd), false) |
      Subscribe(Lifetime(), [this, id = response->auction.id] { _storedData.erase(id); });
}

Ptr<AuctionsDataStorage::Response> AuctionsDataStorage::TryToGetStoredData(std::uint64_t id) const {
  const auto stored = _storedData.find(id);
  return stored == _storedData.end() ? nullptr : stored->second;
}

// ---------------------------------------------------------------- The rules

const APIJSON::LOADING::AuctionRules& AuctionRulesData::Rules() {
  // Static because the method returns a reference, which must outlive the call when there is no
  // start-up reply.
  static const APIJSON::LOADING::AuctionRules closed;
  const auto& loading = Single<LoadingContainer>().Loading1();
  return loading ? loading->auctionRules : closed;
}

void AuctionRulesData::Refresh() {
  // The holder gets its own copy, so the model that views keep doesn't depend on how long the
  // start-up reply lives.
  Object()->Require<ModelHolder>().SetModel(Make<APIJSON::LOADING::AuctionRules>(Rules()));
}

// ---------------------------------------------------------------- From a view's filters to its list

namespace {

// Behind the footer, whose first pass loads the list.
template <class Filters, Ptr<Filters> AuctionsData::*current, void (AuctionsData::*refresh)(const Filters&)>
class AuctionsRefresher : public Component {
  void OnCreated() override {
    // The debounce joins several filter changes in one frame into a single request with the last
    // of them.
    GetModelHolder(this).ModelObservable().Changes() | Map(&ModelAs<Filters>) | NotNull() | Debounce(EndOfFrames(1)) |
        Subscribe(Lifetime(), [this](const Ptr<Filters>& filters) {
          AuctionsData& data = AuctionsData::Above(*this);
          // Kept before the refresh, which may be refused: RefreshShownView relies on these
          // filters being the latest.
          data.*current = filters;
          (data.*refresh)(*filters);
        });
  }
};

// Each refresher ties a filter type to the field that remembers it and the method that loads with
// it. The player's biddings and sales share one filter type, so there the two member pointers
// alone tell them apart; mixing them up would still compile.
class AuctionsMarketRefresher : public AuctionsRefresher<AuctionsFilterResult, &AuctionsData::CurrentMarketFilters,
                                                         &AuctionsData::RefreshAuctions> {};
COMPONENT(AuctionsMarketRefresher)

class MyAuctionsRefresher : public AuctionsRefresher<MyAuctionsFilterResult, &AuctionsData::CurrentBiddingFilters,
                                                     &AuctionsData::RefreshAirlineBiddings> {};
COMPONENT(MyAuctionsRefresher)

class MySalesRefresher : public AuctionsRefresher<MyAuctionsFilterResult, &AuctionsData::CurrentSaleFilters,
                                                  &AuctionsData::RefreshAirlineAuctions> {};
COMPONENT(MySalesRefresher)

}  // namespace
