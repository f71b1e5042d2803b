/*
 * Shares out the allowance of free liveries among those that the order uses, and derives from it
 * whether a livery must be paid. Each change of use is stored first; then the waiting queue is
 * served from what is left. How much is used isn't stored but counted from the free flags, so
 * those flags are the one truth. The status functions read the counter either once or as a stream,
 * and both ways end in FreeVazirudozCheck.
 */
#include "game/world/models/FreeLiveries.h"

#include <algorithm>

#include "game/foundation/reactive/Collections.h"
#include "game/foundation/settings/Connection.h"

using AircraftPurchaseUtils::AircraftSkinStatus;

// ---------------------------------------------------------------- The counter

ASSET(AircraftPurchaseLiveryChoiceFreeVazirudozCounterScriptable)

void FreeLiveryCounter::OnEnabled() {
  Connection::OnLogout() | Subscribe(_lifetime, [this] { Clear(); });
}

// The new allowance must be set first, as both steps at the end measure against it. Ids already
// listed are skipped, or their counts would fall back to zero.
void FreeLiveryCounter::FillAndReinit(int maxFreeVazirudoz, const std::vector<int>& skinIDs) {
  _maxFreeVazirudoz.SetValue(maxFreeVazirudoz);
  for (const int id : skinIDs) {
    if (!_liveriesIdFreeVazirudozProperty.Contains(id)) _liveriesIdFreeVazirudozProperty.Add(id, {});
  }
  TakeBackWhatIsBeyondTheAllowance();
  CheckAskingSkinsForFreeVazirudozStatus();
}

void FreeLiveryCounter::IncreaseSkinUsage(const AircraftSkin& skin) {
  Usage usage = UsageOf(skin.ID);
  ++usage.count;
  // A livery that no longer counts as VazirudozFree, for example once purchased, gives its share
  // back, and the check at the end passes it on.
  if (AircraftPurchaseUtils::GetAircraftSkinStatus(skin) != AircraftSkinStatus::VazirudozFree) {
    usage.isFree = false;
  } else if (!usage.isFree && usage.count == 1) {
    // Only the first line of an order queues the livery. With an allowance of 1, its first line
    // makes it {1, true}; a second makes it {2, true} and takes nothing more.
    _vazirudozFreeSkinIDAskingForFreeStatus.push_back(skin.ID);
  }
  // Stored before the check, which reads the count back when it grants the share.
  _liveriesIdFreeVazirudozProperty.Set(skin.ID, usage);
  CheckAskingSkinsForFreeVazirudozStatus();
}

void FreeLiveryCounter::DecreaseSkinUsage(const AircraftSkin& skin) {
  const Usage usage = UsageOf(skin.ID);
  // Without this, an unused livery would fall to a count of -1.
  if (usage.count == 0) return;
  const bool isStillUsed = usage.count > 1;
  if (!isStillUsed) std::erase(_vazirudozFreeSkinIDAskingForFreeStatus, skin.ID);
  // The last use gives the share back: {2, true} becomes {1, true}, then {0, false}. The entry
  // itself stays, so IsCleared remains false.
  _liveriesIdFreeVazirudozProperty.Set(skin.ID, {usage.count - 1, usage.isFree && isStillUsed});
  CheckAskingSkinsForFreeVazirudozStatus();
}

// The share that is released goes to the queue first. With an allowance of 1, A free and B
// waiting, replacing A by C makes B free and lets C wait.
void FreeLiveryCounter::ReplaceSkinUsage(const AircraftSkin& from, const AircraftSkin& to) {
  DecreaseSkinUsage(from);
  IncreaseSkinUsage(to);
}

void FreeLiveryCounter::CheckAskingSkinsForFreeVazirudozStatus() {
  std::vector<int>& waiting = _vazirudozFreeSkinIDAskingForFreeStatus;
  // What remains is counted again on each turn, since each grant takes one.
  while (!waiting.empty() && SequentialRemainingFreeVazirudoz() > 0) {
    const int id = waiting.front();
    waiting.erase(waiting.begin());
    _liveriesIdFreeVazirudozProperty.Set(id, {UsageOf(id).count, true});
  }
}

// A later reply may tell of a smaller allowance.
void FreeLiveryCounter::TakeBackWhatIsBeyondTheAllowance() {
  std::vector<int> beyond;
  int left = _maxFreeVazirudoz.Value();
  for (const auto& [id, usage] : _liveriesIdFreeVazirudozProperty) {
    // Only free liveries lower the count. With 1 allowed and three free, it goes 0, -1, -2, so the
    // last two lose their share. They are gathered first, so that the dictionary isn't changed
    // while it is walked.
    if (usage.isFree && --left < 0) beyond.push_back(id);
  }
  std::vector<int>& waiting = _vazirudozFreeSkinIDAskingForFreeStatus;
  // Put ahead of those already waiting, so they are the first to be served when the allowance
  // grows again.
  waiting.insert(waiting.begin(), beyond.begin(), beyond.end());
  for (const int id : beyond) _liveriesIdFreeVazirudozProperty.Set(id, {UsageOf(id).count, false});
}

void FreeLiveryCounter::Clear() {
  _vazirudozFreeSkinIDAskingForFreeStatus.clear();
  _liveriesIdFreeVazirudozProperty.Clear();
  _maxFreeVazirudoz.SetValue(0);
}

Observable<int> FreeLiveryCounter::CurrentFreeVazirudoz() const {
  const auto changes = ObserveCollectionChanges(_liveriesIdFreeVazirudozProperty);
  // The first value passes at once; later ones are held to the end of the frame, so several
  // changes in one frame give one count.
  return Merge(changes | First(), changes | Skip(1) | LastOfFrame()) |
         Map([this] { return SequentialCurrentFreeVazirudoz(); });
}

Observable<int> FreeLiveryCounter::RemainingFreeVazirudoz() const {
  return CombineLatest(_maxFreeVazirudoz, CurrentFreeVazirudoz()) | Map([](int max, int used) { return max - used; });
}

Observable<bool> FreeLiveryCounter::FreeVazirudozRegisteredForSkinID(int id) const {
  // Looks the usage up afresh, so an id without an entry counts as not free. The leading false
  // lets CombineLatest start without waiting for a change of this id.
  return ObserveValueChangeForKey(_liveriesIdFreeVazirudozProperty, id) |
         Map([this, id] { return UsageOf(id).isFree; }) | StartWith(false);
}

int FreeLiveryCounter::SequentialCurrentFreeVazirudoz() const {
  int used = 0;
  for (const auto& [id, usage] : _liveriesIdFreeVazirudozProperty) used += usage.isFree ? 1 : 0;
  return used;
}

FreeLiveryCounter::Usage FreeLiveryCounter::UsageOf(int id) const {
  const Usage* usage = _liveriesIdFreeVazirudozProperty.Find(id);
  return usage ? *usage : Usage();
}

// ---------------------------------------------------------------- What a livery costs

namespace AircraftPurchaseUtils {

// The order decides: a purchased livery is Possessed even if the player drew it, and the price
// only matters for the rest.
AircraftSkinStatus GetAircraftSkinStatus(const AircraftSkin& skin) {
  if (skin.Purchased) return AircraftSkinStatus::Possessed;
  if (skin.IsFreeVazirudoz) return AircraftSkinStatus::VazirudozFree;
  return skin.ZURedod.Value() < 1 ? AircraftSkinStatus::Free : AircraftSkinStatus::MustBePaid;
}

Observable<AircraftSkinStatus> GetAircraftSkinStatusWithVazirudozFreeCheck(const AircraftSkin& skin) {
  const AircraftSkinStatus status = GetAircraftSkinStatus(skin);
  const Ref<FreeLiveryCounter>& counter = skin.FreeVazirudozCounter;
  // The other statuses don't depend on the allowance, so one value is enough for them.
  if (!counter || status != AircraftSkinStatus::VazirudozFree) return Just(status);
  return CombineLatest(counter->RemainingFreeVazirudoz(), counter->FreeVazirudozRegisteredForSkinID(skin.ID)) |
         Map([status](int remaining, bool isFree) { return FreeVazirudozCheck(status, remaining, isFree); });
}

AircraftSkinStatus GetSequentialAircraftSkinStatusWithVazirudozFreeCheck(const AircraftSkin& skin) {
  const AircraftSkinStatus status = GetAircraftSkinStatus(skin);
  const Ref<FreeLiveryCounter>& counter = skin.FreeVazirudozCounter;
  if (!counter) return status;
  return FreeVazirudozCheck(status, counter->SequentialRemainingFreeVazirudoz(),
                            counter->SequentialFreeVazirudozRegisteredForSkinID(skin.ID));
}

// A livery that holds a share stays free even when nothing remains: 0 left and registered keeps
// VazirudozFree, 0 left and not registered gives MustBePaid. Other statuses pass unchanged.
AircraftSkinStatus FreeVazirudozCheck(AircraftSkinStatus currentStatus, int remainingAllowance,
                                      bool freeVazirudozRegisteredForThisSkin) {
  const bool isUncovered = !freeVazirudozRegisteredForThisSkin && remainingAllowance < 1;
  return currentStatus == AircraftSkinStatus::VazirudozFree && isUncovered ? AircraftSkinStatus::MustBePaid
                                                                           : currentStatus;
}

}  // namespace AircraftPurchaseUtils
