/*
 * Draws pictures of icons on request and makes the paths under which they are asked for. A path
 * carries the hue and the icon's name, so the handler needs nothing else to draw from, and no
 * picture is stored here. The drawing goes from the back to the front: gradient, two faint halos,
 * shadow, symbol.
 */
#include "localserver/world/IconPictures.h"

#include "localserver/Answers.h"
#include "localserver/world/sideviews/Canvas.h"

namespace Local {

// Each channel is the same trapezoid over the circle of hues, shifted by its offset. For hue 0 the
// places are 5, 3 and 1: red gets full brightness, green and blue get brightness * (1 -
// saturation). The remainder by 6 lets a hue run past 359, as the second colour of the gradient
// does.
Color ColorOfHue(int hue, float saturation, float brightness) {
  const auto channel = [&](int offset) {
    const float place = std::fmod(static_cast<float>(offset) + static_cast<float>(hue) / 60, 6.f);
    return brightness * (1 - saturation * std::clamp(std::min(place, 4 - place), 0.f, 1.f));
  };
  return {channel(5), channel(3), channel(1), 1};
}

namespace {

std::string DrawIconPicture(std::string_view icon, int hue) {
  constexpr double width = 512, height = 288, size = 168;
  const Outline symbol = CentredIcon(icon, size);
  constexpr double dots = 1.5;  // a unit: the details of a research show it large
  Canvas canvas(width * dots, height * dots);
  // From here on coordinates are units counted from the middle of a canvas of 768 by 432 pixels.
  canvas.SetUnits({width * dots / 2, height * dots / 2}, dots);
  canvas.Fill(Outline::Rounded({}, width, height, 0),
              {{-width / 3, height / 2},
               {width / 3, -height / 2},
               {{0, ColorOfHue(hue, 0.62f, 0.78f)}, {1, ColorOfHue(hue + 24, 0.8f, 0.36f)}}});
  for (const double halo : {252, 400}) canvas.Fill(Outline::Ellipse({}, halo, halo), Color::White().WithAlpha(0.05f));
  canvas.Fill(symbol.Placed({0, -5}), Color::Black().WithAlpha(0.2f));
  canvas.Fill(symbol, Color::White());
  return canvas.ToPng();
}

Engine::WebReply ServeIconPicture(Visit& visit) {
  const std::optional<int> hue = Engine::ParseInt32(visit.words[0]);
  const std::string& name = visit.words[1];
  if (!hue || *hue < 0 || *hue >= 360 || !name.ends_with(".png")) return Engine::ScriptedWebClient::Reply("", 404);
  try {
    return Engine::ScriptedWebClient::Reply(DrawIconPicture(name.substr(0, name.rfind('.')), *hue), 200);
  } catch (const std::runtime_error&) {  // the font has no such icon
    return Engine::ScriptedWebClient::Reply("", 404);
  }
}
ANSWER_ANYBODY("GET /images/icons/*/*", ServeIconPicture)

}  // namespace

std::string IconPicturePath(std::string_view icon, int hue) { return Format("/images/icons/{0}/{1}.png", hue, icon); }

}  // namespace Local
