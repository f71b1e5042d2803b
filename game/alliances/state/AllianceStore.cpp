/*
 * Merges an announced departure and a logout into one signal that empties the alliance's stores.
 */
#include "game/alliances/state/AllianceStore.h"

namespace {

struct Departures {
  Subject<Unit> left;
};

}  // namespace

Observable<Unit> OnAllianceLeft() { return Merge(Observable<Unit>(Single<Departures>().left), Connection::OnLogout()); }
void TellAllianceLeft() { Single<Departures>().left.Next(); }
