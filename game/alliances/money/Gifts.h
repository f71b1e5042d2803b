#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "game/alliances/state/AllianceStore.h"
#include "game/api/IdValuePayload.h"
#include "game/world/records/AllianceMoney.h"

// What the player has given to orders and the server hasn't booked yet, and the calls that take it there. They take
// turns, so that each list of orders that comes back is known to lack exactly what is still waiting here. It outlives
// the screens, but neither the login nor the membership.
class AlliancesPurchaseAssistanceCallTickerPayloadScriptable : public StoreOfAlliance<> {
 public:
  using Reply = APIJSON::ALLIANCE::CV_JSON_Alliance::PurchaseAssistanceBaseRaw;

  // The batch.
  void AddMoneyTo(std::int64_t id, std::int64_t amount);
  bool IsNullOrEmpty() const { return _payload.empty(); }
  std::vector<IdValuePayloadElement<std::int64_t>> GetFormattedPayload() const { return Formatted(_payload); }
  void Clear() { _payload.clear(); }
  Observable<Unit> Emmiter() const { return _emmiter; }  // the first gift of a batch

  void SendBatch();
  void SendAlone(std::int64_t id, std::int64_t amount) { Send({{id, amount}}); }
  // Sends the batch, and says when nothing is on its way any more.
  Observable<Unit> SendAll();
  void LoadOrders();
  // The orders as the server has them: after each call, and once more when gifts were given up.
  Observable<Reply> Replies() const { return _replies; }

  // In the batch or on their way.
  std::int64_t WaitingFor(std::int64_t id) const;
  std::int64_t DollarsLeft() const;  // the balance without them
  void ShowDollarsLeft() const;      // in the header

 protected:
  void OnEnabled() override;

 private:
  using Gifts = std::vector<std::pair<std::int64_t, std::int64_t>>;  // dollars by order, the first given to first

  static std::vector<IdValuePayloadElement<std::int64_t>> Formatted(const Gifts& gifts);
  Gifts AllWaiting() const;
  void Send(Gifts gifts);
  void GiveUp(const std::exception_ptr& error);
  void InTurn(const Observable<Reply>& call, const ActionOf<std::exception_ptr>& onError);
  void Forget() override;

  Gifts _payload;
  std::vector<Gifts> _underWay;  // in the order of their calls
  Nested<Reply> _latest;
  Subject<Unit> _emmiter;
  Subject<Unit> _settled;  // the last of those under way
  Subject<Reply> _replies;
  Subject<Observable<Reply>> _calls;
  LifetimeSlot _calling;
};

using PurchaseAssistanceGifts = AlliancesPurchaseAssistanceCallTickerPayloadScriptable;

// For a call that ends the membership: afterwards the server would refuse them.
template <class T>
Observable<T> AfterWaitingGifts(const Observable<T>& call) {
  return TheStore<PurchaseAssistanceGifts>().SendAll() | FlatMap([call] { return call; });
}
