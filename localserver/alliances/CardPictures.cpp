/*
 * Paints the campaign cards as PNG pictures and serves them on the web paths that it also hands
 * out. CardPicturesOf builds three paths for a rarity and ServeCardPicture answers the same ones,
 * so the pattern and the names of the sides must stay alike in both, and in DrawCard, which
 * chooses its drawing by them. Nothing is kept between requests: each picture is drawn anew from
 * the rarity.
 */
#include "localserver/alliances/CardPictures.h"

#include "localserver/Answers.h"
#include "localserver/world/IconPictures.h"
#include "localserver/world/sideviews/Canvas.h"

namespace Local {
namespace {

constexpr double CardWidth = 360, CardHeight = 504, CardRadius = 24;

// The client lays the prize on the upper half of a front, and its words below.
std::string DrawCard(int rarity, std::string_view side) {
  constexpr double dots = 1.5;
  Canvas canvas(CardWidth * dots, CardHeight * dots);
  // From here on lengths are card units counted from the centre, so the side edges lie at 180
  // either way, while the picture itself has 540 by 756 dots.
  canvas.SetUnits({CardWidth * dots / 2, CardHeight * dots / 2}, dots);
  const int hue = HueOfRarity(rarity);
  const float saturation = side == "broken" ? 0.25f : 0.7f;
  const Ink body({-CardWidth / 2, CardHeight / 2}, {CardWidth / 2, -CardHeight / 2},
                 {{0, ColorOfHue(hue, saturation, 0.9f)}, {1, ColorOfHue(hue + 12, saturation + 0.15f, 0.45f)}});
  const Outline inner = Outline::Rounded({}, CardWidth - 28, CardHeight - 28, CardRadius - 10);
  canvas.Fill(Outline::Rounded({}, CardWidth, CardHeight, CardRadius), body);

  const Color veil = Color::White().WithAlpha(0.08f);
  if (side == "back") {
    // The largest halo is wider than the inner field of 332 and would spill over the border
    // without this clipping.
    canvas.Inside(inner, [&] {
      for (const double halo : {220, 340, 460}) canvas.Fill(Outline::Ellipse({}, halo, halo), veil);
    });
    canvas.Stroke(inner, Color::White().WithAlpha(0.6f), 3);
    canvas.Fill(CentredIcon("campaign", 150, {}), Color::White());
  } else {
    canvas.Fill(inner, Color::FromRgba(0x13293DFF));
  }
  if (side == "broken") {
    canvas.Inside(inner, [&] {
      canvas.Fill(Outline::Polygon({{70, 260}, {-14, 84}, {44, 40}, {-70, -260}, {10, 22}, {-46, 70}}),
                  Color::FromRgba(0x060F19FF));
    });
    canvas.Fill(CentredIcon("close", 150, {0, 30}), ColorOfHue(hue, saturation, 0.7f));
  }

  // One star more than the rarity's number, centred as a row: for rarity 3 they stand at -66, -22,
  // 22 and 66. Halving with 2.0 keeps even counts centred.
  for (int star = 0; star <= rarity; ++star) {
    canvas.Fill(CentredIcon("star", 40, {44 * (star - rarity / 2.0), -CardHeight / 2 + 52}),
                side == "back" ? Color::White() : ColorOfHue(hue, saturation, 0.9f));
  }
  return canvas.ToPng();
}

Engine::WebReply ServeCardPicture(Visit& visit) {
  const int rarity = Engine::ParseInt32(visit.words[0]).value_or(-1);
  for (const std::string side : {"back", "front", "broken"}) {
    // The range has to be checked before drawing, because HueOfRarity indexes its table unchecked.
    // A word that isn't a number became -1 and ends in the 404.
    if (rarity >= 0 && rarity < CardRarities && visit.words[1] == side + ".png") {
      return Engine::ScriptedWebClient::Reply(DrawCard(rarity, side), 200);
    }
  }
  return Engine::ScriptedWebClient::Reply("", 404);
}
ANSWER_ANYBODY("GET /images/campaigncards/*/*", ServeCardPicture)

}  // namespace

int HueOfRarity(int rarity) {
  constexpr int hues[CardRarities] = {100, 203, 258, 40};
  return hues[rarity];
}

APIJSON::ALLIANCE::CV_JSON_Alliance::MarketingCampaignCardImagePath CardPicturesOf(int rarity) {
  const auto path = [&](const char* side) { return Format("/images/campaigncards/{0}/{1}.png", rarity, side); };
  return {rarity, path("back"), path("front"), path("broken")};
}

}  // namespace Local
