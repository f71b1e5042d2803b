#pragma once

#include <string>

#include "engine/draw/Picture.h"
#include "game/foundation/Engine.h"

// Takes a picture of what its camera shows, as large as the flat map.
class HiResScreenShots : public Component {
 public:
  static std::string ScreenShotName();  // where such a picture is kept

  Routine TakeScreenshot();
  const Ptr<Engine::Texture>& LastCapture() const { return _texture; }

  FIELDS(HiResScreenShots, Component)

 private:
  Ptr<Engine::Texture> _texture;
};
