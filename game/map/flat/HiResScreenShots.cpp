/*
 * Cuts the largest centred piece with the map's proportions out of a finished frame and scales it
 * to the map's size.
 */
#include "game/map/flat/HiResScreenShots.h"

#include "engine/draw/FramePicture.h"
#include "game/foundation/storage/PathHolder.h"
#include "game/world/WorldCoordinate.h"

COMPONENT(HiResScreenShots)

std::string HiResScreenShots::ScreenShotName() { return (Single<PathHolder>().LocalDir() / "screen.png").string(); }

// The frame's middle, in the shape of the map.
Routine HiResScreenShots::TakeScreenshot() {
  constexpr int shape = PlanisphereProperties::WIDTH_PX / PlanisphereProperties::HEIGHT_PX;
  co_await EndOfFrame();
  const Engine::Picture frame = Engine::Doors::PictureOfFrame();
  // The tighter side decides. With a shape of 2, a frame of 1920 by 1080 gives 960 by 1920, cut 60
  // pixels from the bottom and top.
  const int height = std::min(frame.Height(), frame.Width() / shape);
  const int width = height * shape;
  _texture = Make<Engine::Texture>(frame.Part((frame.Width() - width) / 2, (frame.Height() - height) / 2, width, height)
                                       .Resized(PlanisphereProperties::WIDTH_PX, PlanisphereProperties::HEIGHT_PX));
}
