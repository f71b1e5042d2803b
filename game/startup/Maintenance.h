#pragma once

#include <utility>

#include "game/foundation/reactive/ReactiveVariables.h"

// Which of the two games is closed for maintenance, as far as the last answer knows: "startup/login/maintenance".
class MaintenanceCheckerScriptable : public Engine::Asset {
 public:
  // Asks for the list of servers; who asks meanwhile shares the answer. First the Magnate one, then the Pro one.
  const Observable<std::pair<bool, bool>>& RefreshServersAvailabilities() const { return _refresh; }
  // Of the game that the player has chosen.
  bool CurrentServerIsInMaintenance() const;

  FIELDS(MaintenanceCheckerScriptable, Engine::Asset, _magnateServerIsInMaintenance, _proServerIsInMaintenance)

 protected:
  void OnEnabled() override;

 private:
  Observable<std::pair<bool, bool>> _refresh;
  Ref<BooleanReactiveVariable> _magnateServerIsInMaintenance;
  Ref<BooleanReactiveVariable> _proServerIsInMaintenance;
};
