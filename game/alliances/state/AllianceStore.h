#pragma once

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/foundation/settings/Connection.h"
#include "game/world/models/Alliances.h"

// What the alliance screens share are data assets: assets/alliances/state.xml. Where there are several of a class, a
// layout says which; the others are TheStore<AlliancesConfigDataScriptable>().
template <class Store>
Store& TheStore() {
  return *Ref(Engine::TheAsset<Store>());
}

namespace CV_JSON_Alliance = APIJSON::ALLIANCE::CV_JSON_Alliance;

// The player has left his alliance, disbanded it, been banished or logged out: what was known of it is void.
Observable<Unit> OnAllianceLeft();
void TellAllianceLeft();

// An asset that forgets what it holds: class SelectedVote : public EmptiedOn<&OnAllianceLeft, SelectedItem<...>>.
template <Observable<Unit> (*when)(), class Base = Engine::Asset>
class EmptiedOn : public Base {
 protected:
  virtual void Forget() = 0;
  // Whoever overrides it calls it.
  void OnEnabled() override {
    Base::OnEnabled();
    when() | Subscribe(_disposables, [this] { Forget(); });
  }
  Lifetime& Disposables() { return _disposables; }

 private:
  Lifetime _disposables;
};
template <class Base = Engine::Asset>
using StoreOfAlliance = EmptiedOn<&OnAllianceLeft, Base>;
template <class Base = Engine::Asset>
using StoreOfLogin = EmptiedOn<&Connection::OnLogout, Base>;
