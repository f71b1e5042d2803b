#pragma once

#include "game/foundation/Engine.h"

// One of "Alliances" and "AlliancesOnBoarding" is loaded, or none: Single<AllianceScenes>(). It follows the last wish,
// also when that comes in the middle of a load.
class AllianceScenes {
 public:
  AllianceScenes();

  void Show(bool isInAlliance);  // in place of the other one
  void Close();                  // a logout does so by itself
  bool IsOpen() const { return !_wished.empty(); }
  // Says once, when the scene that is wished stands.
  Observable<Unit> WhenShown() const;
  // Goes up with each Close: a dialog that has gone with an earlier visit must not show a scene.
  int Visit() const;
  Engine::Lifetime& Lifetime() { return _lifetime; }  // for what outlives both

 private:
  void Follow();

  std::string _wished;
  Property<std::string> _loaded;
  bool _isOnItsWay = false;
  int _visit = 0;
  Engine::Lifetime _lifetime;
};
