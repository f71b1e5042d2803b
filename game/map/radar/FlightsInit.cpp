#include "game/map/radar/FlightsInit.h"

#include "game/foundation/settings/Connection.h"

COMPONENT(FlightsInit)

void FlightsInit::OnCreated() {
  SceneSingle<FlightsInit>::Register(this, Wins::Latest);
  _mapEvents->State() | MapStateExtensions::Filter({MapState::Resumed}) |
      Subscribe(Lifetime(), [this] { _isInitDone.SetValue(true); });
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { _isInitDone.SetValue(false); });
}
