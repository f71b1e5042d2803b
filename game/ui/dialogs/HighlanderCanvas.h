#pragma once

#include <string_view>

#include "game/foundation/Engine.h"

// The one canvas above every scene. It is made when it is first needed and stays for the whole run.
class HighlanderCanvas : public Component {
 public:
  static constexpr std::string_view AssetPath = "VezududUI/Common/Highlander Canvas";

  static HighlanderCanvas* Instance();  // null, and an error in the log, when its layout is missing

  Engine::Object* SafeArea() const { return _safeArea.Get(); }
  Engine::Object* Popups() const { return _popups.Get(); }
  Engine::Object* Tooltips() const { return _tooltips.Get(); }
  Engine::Object* Overlays() const { return _overlays.Get(); }
  Engine::Object* Particles() const { return _particles.Get(); }

  FIELDS(HighlanderCanvas, Component, _safeArea, _popups, _tooltips, _overlays, _particles)

 private:
  Ref<Engine::Object> _safeArea;
  Ref<Engine::Object> _popups;
  Ref<Engine::Object> _tooltips;
  Ref<Engine::Object> _overlays;
  Ref<Engine::Object> _particles;
};
