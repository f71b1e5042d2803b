/*
 * Gathers dollar gifts to orders, sends them in batches and keeps the balance on show lowered by
 * what is still unsettled. A gift waits in _payload, moves to _underWay when its batch is sent,
 * and leaves when that call succeeds or is given up. Gifts and loads alike queue in _calls, which
 * runs one at a time, so batches settle in the order they were sent. Good replies are kept in
 * _latest and passed on through _replies.
 */
#include "game/alliances/money/Gifts.h"

#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/world/ResourcesContainer.h"

ASSET(AlliancesPurchaseAssistanceCallTickerPayloadScriptable)

void PurchaseAssistanceGifts::OnEnabled() {
  EmptiedOn::OnEnabled();
  Forget();
}

void PurchaseAssistanceGifts::Forget() {
  // Asked before the clearing, as afterwards nothing would be waiting.
  const bool wereWaiting = !AllWaiting().empty();
  _payload.clear();
  _underWay.clear();
  _latest = {};
  // Replacing the subscription also drops the calls still queued in the old one.
  _calling.Set(_calls | Engine::Flatten(1) | Subscribe());
  if (wereWaiting) ShowDollarsLeft();
}

// ---------------------------------------------------------------- What waits

void PurchaseAssistanceGifts::AddMoneyTo(std::int64_t id, std::int64_t amount) {
  // Signals the first gift of a batch only, before it is added.
  if (IsNullOrEmpty()) _emmiter.Next();
  const auto earlier = std::ranges::find(_payload, id, &Gifts::value_type::first);
  if (earlier == _payload.end()) {
    _payload.emplace_back(id, amount);
  } else {
    // Gifts to one order are merged: 100 and then 50 go out as a single 150.
    earlier->second += amount;
  }
  ShowDollarsLeft();
}

auto PurchaseAssistanceGifts::AllWaiting() const -> Gifts {
  Gifts all = _payload;
  for (const Gifts& sent : _underWay) all.insert(all.end(), sent.begin(), sent.end());
  return all;
}

std::int64_t PurchaseAssistanceGifts::WaitingFor(std::int64_t id) const {
  std::int64_t sum = 0;
  for (const auto& [order, amount] : AllWaiting()) sum += order == id ? amount : 0;
  return sum;
}

std::int64_t PurchaseAssistanceGifts::DollarsLeft() const {
  std::int64_t left = Single<ResourcesContainer>().Dollars.Value();
  // With 1000 on the account, 200 gathered and 300 under way, 500 are left.
  for (const auto& [order, amount] : AllWaiting()) left -= amount;
  return left;
}

void PurchaseAssistanceGifts::ShowDollarsLeft() const {
  ResourcesContainer& resources = Single<ResourcesContainer>();
  resources.ActualizeResources();
  resources.Dollars.AnimateToValue(DollarsLeft());
}

// ---------------------------------------------------------------- The calls

std::vector<IdValuePayloadElement<std::int64_t>> PurchaseAssistanceGifts::Formatted(const Gifts& gifts) {
  std::vector<IdValuePayloadElement<std::int64_t>> elements;
  for (const auto& [order, amount] : gifts) elements.emplace_back(order, amount);
  return elements;
}

void PurchaseAssistanceGifts::SendBatch() {
  if (!IsNullOrEmpty()) Send(std::exchange(_payload, {}));
}

Observable<Unit> PurchaseAssistanceGifts::SendAll() {
  // Nothing is sent until somebody subscribes. It then waits for earlier batches too, and a batch
  // that failed counts as settled.
  return Defer([this]() -> Observable<Unit> {
    SendBatch();
    if (_underWay.empty()) return Just(Unit());
    return _settled | First();
  });
}

void PurchaseAssistanceGifts::Send(Gifts gifts) {
  // Built before the gifts are moved away in the next line.
  const IdValueArrayPayloadFormatter<std::int64_t> form(Formatted(gifts));
  _underWay.push_back(std::move(gifts));
  const auto settle = [this] {
    // Calls run in turn, so the one ending is always the front batch. This happens before the
    // balance is shown, which then no longer deducts it.
    _underWay.erase(_underWay.begin());
    if (_underWay.empty()) _settled.Next();
  };
  InTurn(Defer([form] { return Api::AlliancesCalls::PurchaseAssistanceDonate(form) | RetryWithDefaultPopup(); }) |
             Do(settle),
         [this, settle](const std::exception_ptr& error) {
           // Settled first, so that GiveUp shows the balance with this money back in it.
           settle();
           GiveUp(error);
         });
}

// An earlier attempt may have been booked all the same: only the server can tell.
void PurchaseAssistanceGifts::GiveUp(const std::exception_ptr& error) {
  ShowDollarsLeft();
  // Listeners get the last good reply again, now that the failed batch no longer waits.
  if (_latest) _replies.Next(*_latest);
  InTurn(Defer([] { return Api::AlliancesCalls::PurchaseAssistance(); }), &LogSilentError);
  Api::WebRequest::HandleDefaultError(error);
}

void PurchaseAssistanceGifts::LoadOrders() {
  InTurn(Defer([] { return Api::AlliancesCalls::PurchaseAssistance() | RetryWithDefaultPopup(); }),
         &Api::WebRequest::HandleDefaultError);
}

// A call counts as running until its end has been told to everybody, hence the frame between two.
void PurchaseAssistanceGifts::InTurn(const Observable<Reply>& call, const ActionOf<std::exception_ptr>& onError) {
  _calls.Next(call | Do([this](const Reply& reply) {
                _latest = reply;
                ShowDollarsLeft();
                _replies.Next(reply);
              }) |
              Catch([onError](const std::exception_ptr& error) {
                // The error ends here as an empty call; let through, it would stop the queue and
                // all calls behind it.
                onError(error);
                return Empty<Reply>();
              }) |
              Delay(Frames(1)));
}
