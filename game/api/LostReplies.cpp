/*
 * Watches orders whose reply may get lost, and brings the airline up to date when one of them ends
 * unclear. WatchForLostReply counts the running attempts of an order; a timeout hands the order to
 * UnsureOrders, and a reply takes it out again. While orders are held there, a timer looks for
 * those with no attempt left and fetches the airline. Hubs and routes follow only if their counts
 * have changed.
 */
#include "game/api/LostReplies.h"

#include <vector>

#include "game/api/AirlineCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/foundation/settings/Connection.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/ResourcesContainer.h"

namespace Api::WebRequest {
namespace {

constexpr double SecondsBetweenLooks = 0.1;
constexpr double SecondsBetweenAttempts = 10;

// Behind the player's back, and until the connection is there again.
template <class T>
Observable<T> Quietly(Call<T> call) {
  call.Unique = false;
  call.ShouldDisplayLoading = false;
  // Only timeouts are caught, and each leads to a new attempt 10 seconds later, without limit.
  // Other errors reach the subscriber.
  return AsObservable(call) | Catch<Engine::TimeoutException>([call] {
           return Timer(RealSeconds(SecondsBetweenAttempts)) | FlatMap([call] { return Quietly(call); });
         });
}

struct Order {
  int attemptsRunning = 0;
};

class UnsureOrders {
 public:
  UnsureOrders() {
    Connection::OnLogout() | Engine::Subscribe(_wholeLife, [this] {
      _orders.clear();
      _watching.Clear();
      _fetching.Clear();
    });
  }

  void Add(const Ptr<Order>& order) {
    _orders.push_back(order);
    _watching.Set(Interval(RealSeconds(SecondsBetweenLooks)) | Engine::Subscribe([this] { Look(); }));
  }
  // An order that timed out twice is listed twice, and this erases both entries. One that isn't
  // listed changes nothing.
  void Settle(const Ptr<Order>& order) { std::erase(_orders, order); }

 private:
  void Look() {
    // During that question no attempt may be running, yet the order isn't given up.
    if (IsAskingForRetry()) return;
    // Several orders given up by the same look cost one fetch.
    if (std::erase_if(_orders, [](const Ptr<Order>& order) { return order->attemptsRunning == 0; }) > 0) FetchAirline();
    if (_orders.empty()) _watching.Clear();
  }

  void FetchAirline() {
    _fetching.Clear();
    Quietly(AirlineCalls::Airline.Prepare(Single<AirlineInfo>().Id(), "")) |
        Do([this](const APIJSON::AIRLINE::Airline& reply) { OnAirline(reply); }) | SubscribeSilently(_fetching);
  }
  void OnAirline(const APIJSON::AIRLINE::Airline& reply) {
    AirlineInfo& airline = Single<AirlineInfo>();
    // Both counts must be read before RefreshAirlineInfo takes in the reply, or there would be
    // nothing to compare.
    const int hubsBefore = airline.HubCount();
    const int routesBefore = RouteCount();
    airline.RefreshAirlineInfo(reply);
    Single<ResourcesContainer>().ActualizeResources();
    if (airline.HubCount() != hubsBefore) {
      Quietly(DuvCalls::Hubs.Prepare()) | Do(&DuvCalls::StoreHubs) | SubscribeSilently(_fetching);
    }
    // Where they aren't known yet, whoever needs them asks for them.
    const bool areKnown = routesBefore == 0 || !Single<DUVContainer>().MinimalRoutes().Value().empty();
    if (RouteCount() != routesBefore && areKnown) {
      Quietly(DuvCalls::AllRoutes.Prepare()) | Do(&DuvCalls::StoreRoutes) | SubscribeSilently(_fetching);
    }
  }
  static int RouteCount() {
    const auto& airline = Single<AirlineInfo>().GetAirlineResume();
    return airline && airline->profile ? airline->profile->network.line.count : 0;
  }

  std::vector<Ptr<Order>> _orders;
  LifetimeSlot _watching;
  Lifetime _fetching;
  Lifetime _wholeLife;
};

}  // namespace

Observable<AnyModel> WatchForLostReply(const Request& request, const Observable<AnyModel>& replies) {
  const bool isOrder = request.Method == HttpMethod::Post && request.UpdateResources && !request.OutlivesLogout;
  if (!isOrder || Single<AirlineInfo>().Id() == 0) return replies;
  const auto order = Make<Order>();
  // The order is made outside the subscription, so attempts that subscribe again share its count.
  // If the first times out and the second is refused, the order is still listed with a count of 0,
  // and the next look fetches.
  return replies | Engine::DoOnSubscribe([order] { ++order->attemptsRunning; }) |
         Do([order] { Single<UnsureOrders>().Settle(order); }) |
         Engine::DoOnError([order](const std::exception_ptr& error) {
           if (IsTimeout(error)) Single<UnsureOrders>().Add(order);
         }) |
         Finally([order] { --order->attemptsRunning; });
}

}  // namespace Api::WebRequest
