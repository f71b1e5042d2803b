// The picture with which a tester's new airline is celebrated.
#include "localserver/Answers.h"
#include "localserver/world/sideviews/Canvas.h"

namespace Local {
namespace {

Engine::WebReply ServeSledge(Visit&) {
  const Color gold = Color::FromRgba(0xFFC53DFF);
  Canvas canvas(768, 384);
  // Puts the origin at the bottom middle, with 330 dots above it and 54 below for the shadow.
  canvas.SetUnits({384, 330}, 1);
  canvas.Fill(Outline::Ellipse({-10, -14}, 600, 22), Color::Black().WithAlpha(0.25f));

  // The presents come before the body so that its side hides their lower parts: the first reaches
  // down to 225 - 60 = 165, below the rear edge of the sledge.
  for (const auto& [middle, size, color] :
       {std::tuple(Spot{150, 225}, 120.0, 0x35D6A4FFu), std::tuple(Spot{40, 195}, 96.0, 0x4FB3F6FFu)}) {
    canvas.Fill(Outline::Rounded(middle, size, size, 8), Color::FromRgba(color));
    canvas.Fill(Outline::Rounded(middle, 16, size, 0).Add(Outline::Rounded({middle.x, middle.y + 14}, size, 16, 0)),
                gold);
  }
  // The posts span y = 4 to 64 and so overlap both the runner, up to 14, and the body, from 56,
  // without a gap.
  for (const double x : {-130, 140}) canvas.Fill(Outline::Rounded({x, 34}, 14, 60, 0), gold);
  // Runs forward along the underside and back along the top, which makes a closed band 14 thick
  // where it is level.
  const Outline runner = Outline({270, 0})
                             .Line({-220, 0})
                             .Curve({-320, 0}, {-335, 100}, {-282, 124})
                             .Line({-276, 112})
                             .Curve({-316, 92}, {-304, 14}, {-220, 14})
                             .Line({270, 14});
  canvas.Fill(runner, gold);

  const Outline body = Outline({-150, 56})
                           .Curve({-240, 56}, {-262, 140}, {-240, 200})
                           .Curve({-170, 200}, {-170, 140}, {-80, 140})
                           .Curve({40, 140}, {110, 150}, {170, 200})
                           .Curve({210, 235}, {240, 250}, {280, 250})
                           .Curve({262, 150}, {260, 56}, {160, 56});
  // The gradient ends at 250 and 56, the body's own highest and lowest corners.
  canvas.Fill(body, {{0, 250}, {0, 56}, {{0, Color::FromRgba(0xF0443AFF)}, {1, Color::FromRgba(0xA3141EFF)}}});
  canvas.Stroke(body, gold, 7);
  canvas.Fill(Outline::Lettering(Outline::Font::Icon, "ac_unit", 72).Placed({130, 84}), Color::White());
  return Engine::ScriptedWebClient::Reply(canvas.ToPng(), 200);
}
ANSWER_ANYBODY("GET /common/images/Aircrafts/skins/big/christmasSled.png", ServeSledge)

}  // namespace
}  // namespace Local
