#pragma once

#include <string>

#include "game/foundation/Engine.h"

// A scene that comes and goes beside the main one, behind the loader. It follows the last wish: what is asked during a
// load or an unload happens when that has ended. One that can't be loaded is logged and stays away.
class WishedScene {
 public:
  void Load(const std::string& name);
  void Unload();
  const ReadOnlyProperty<bool>& IsLoaded() const { return _isLoaded; }

 private:
  void Follow();

  std::string _name;
  bool _isWished = false;
  bool _isOnItsWay = false;
  Property<bool> _isLoaded;
  Lifetime _lifetime;
};
