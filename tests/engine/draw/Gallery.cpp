// The whole look on two pictures, for eyes: build/looks/.
#include <gtest/gtest.h>

#include "engine/base/Text.h"
#include "engine/draw/Window.h"
#include "tests/engine/scene/TestGame.h"

namespace Engine {
namespace {

// The style gives both format and colour. The change can alter only the format, so another colour
// needs a tag within the text. The layout gets the size of the place and is drawn from its top
// left corner.
void Write(
    Canvas& canvas, std::string_view text, std::string_view style, const Rectangle& place,
    const std::function<void(TextFormat&)>& change = [](TextFormat&) {}) {
  TextFormat format(FindTextStyle(style));
  change(format);
  canvas.DrawText(TextLayout(text, format, place.Size()), place.Min(), FindColor(FindTextStyle(style).color));
}

// Sets all sprites in rows, each with its name below, and then one line for each text style. Cells
// are 96 or 200 wide with 12 between them, so a row of narrow ones holds 17: the last begins at
// 1768 and ends at 1864, and another would pass 1880.
void DrawSprites(Canvas& canvas) {
  Vector2 at{40, 30};
  for (const std::string& name : SpriteNames()) {
    const Sprite& sprite = *FindSprite(name);
    const float width = sprite.KeepsAspect() ? 96 : 200;
    // A row takes 108: the sprite's 64, a gap of 4, 30 for the name and 10 to the next row.
    if (at.x + width > 1880) at = {40, at.y + 108};
    canvas.DrawSprite(sprite, {at.x, at.y, width - 24, 64});
    Write(canvas, name, "small", {at.x, at.y + 68, width - 8, 30}, [](TextFormat& format) {
      format.wrap = false;
      format.ellipsis = true;
      format.size = 20;
    });
    at.x += width + 12;
  }
  at.y += 120;
  for (const std::string& style : TextStyleNames()) {
    // Accents, Cyrillic, a dash and digits show at a glance whether a style lacks letters.
    Write(canvas, style + ": Airbus A320-214, 1,234,567 $ — Zürich, Порт, São Paulo", style, {40, at.y, 1800, 60});
    at.y += FindTextStyle(style).size * 1.25f;
  }
}

// Draws six cards, three in each of two rows, each for one group of features. Everything is placed
// in absolute coordinates, so moving a card means moving its contents too.
void DrawFeatures(Canvas& canvas) {
  const auto card = [&](const Rectangle& place, std::string_view title) {
    canvas.DrawSprite(*FindSprite("card"), place);
    Write(canvas, title, "smallStrong", place.Inset(24));
  };
  card({40, 40, 580, 480}, "Rich text");
  // One text with many tags at once, then a joined emoji, a flag, Japanese and Arabic, which need
  // more than a Latin font.
  Write(
      canvas,
      "A <b>bold</b> word, an <i>italic</i> one, <color=action>one in colour</color>, <u>under</u> and <s>through</s>, "
      "<mark=#FEC00D40>marked</mark>, H<sub>2</sub>O and m<sup>2</sup>, <size=44>large</size> or "
      "<size=60%>small</size>. "
      "<sprite name=\"Emoji_Dollars\">1,234,567 and <sprite name=\"Emoji_ZURedod\">25 for <link=\"x\"><u>a "
      "link</u></link>. 👩‍✈️ 🇫🇷 日本 مرحبا",
      "body", {64, 100, 532, 400});

  card({660, 40, 580, 480}, "Fits its box");
  const Rectangle box{684, 100, 532, 100};
  // The same long text in three boxes, at 100, 224 and 348 from the top. The first ends in an
  // ellipsis, the second may shrink down to size 16, and the third keeps to one line with an
  // ellipsis. Each also takes another alignment, by its number.
  for (int i = 0; i < 3; ++i) {
    const Rectangle place = box.Moved({0, static_cast<float>(i) * 124});
    canvas.DrawRectangle(place, FindColor("ground"));
    Write(canvas, "A departure from Saint-Denis de La Réunion was delayed by three hours and forty minutes", "body",
          place, [i](TextFormat& format) {
            format.anchor = TextAnchor::Middle;
            format.alignment = static_cast<TextAlignment>(i);
            format.ellipsis = i == 0;
            format.smallestSize = i == 1 ? 16 : 0;
            format.maximumLines = i == 2 ? 1 : 0;
            format.ellipsis |= i == 2;
          });
  }

  card({1280, 40, 600, 480}, "Gauges");
  const Sprite& ring = *FindSprite("ring");
  const Sprite& pill = *FindSprite("pill");
  for (int i = 0; i < 4; ++i) {
    // 0.15, 0.4, 0.65 and 0.9. Each gauge is drawn whole in a quiet colour first, then filled up
    // to its amount on top.
    const float amount = 0.15f + static_cast<float>(i) * 0.25f;
    const Rectangle place{1304 + static_cast<float>(i) * 140, 110, 120, 120};
    canvas.DrawSprite(ring, place, FindColor("raised"));
    canvas.DrawSprite(ring, place, FindColor("action"), SpriteFill{FillDirection::Clockwise, amount, 0});
    const Rectangle bar{1304, 260 + static_cast<float>(i) * 56, 540, 24};
    canvas.DrawSprite(pill, bar, FindColor("ground"));
    canvas.DrawSprite(pill, bar, Tint::Horizontal(FindColor("good"), FindColor("action")),
                      SpriteFill{FillDirection::Right, amount});
  }

  card({40, 560, 580, 480}, "Turned, scaled, faded, clipped");
  for (int i = 0; i < 4; ++i) {
    // From left to right the scale goes 0.7, 0.9, 1.1, 1.3, the turn 0, 15, 30, 45 and the opacity
    // 1, 0.8, 0.6, 0.4. The button lies evenly around the origin, so it turns about its own
    // middle.
    canvas.PushTransform({130 + static_cast<float>(i) * 130, 720},
                         Vector2{1, 1} * (0.7f + 0.2f * static_cast<float>(i)), static_cast<float>(i) * 15);
    canvas.PushOpacity(1 - static_cast<float>(i) * 0.2f);
    canvas.DrawSprite(*FindSprite("button"), {-50, -30, 100, 60});
    Write(canvas, "Buy", "smallStrong", {-50, -30, 100, 60}, [](TextFormat& format) {
      format.alignment = TextAlignment::Center;
      format.anchor = TextAnchor::Middle;
    });
    // Undone in the reverse order of the pushes, so that the next button starts from the plain
    // canvas.
    canvas.PopOpacity();
    canvas.PopTransform();
  }
  // The clip reaches from 830 to 890, the icon from 800 to 920: 30 are cut off above and below.
  canvas.PushClip({64, 830, 400, 60});
  canvas.DrawSprite(*FindSprite("Picto_Planning"), {64, 800, 120, 120});
  Write(canvas, "Cut by a clip", "title", {200, 800, 400, 60});
  canvas.PopClip();
  canvas.DrawSprite(*FindSprite("icon/flight"), {64, 910, 400, 60}, Color::White(), SpriteMode::Tiled);

  card({660, 560, 580, 480}, "Flags and emoji");
  int i = 0;
  for (const char* country : {"FR", "GB", "ES", "DE", "IT", "BR", "ID", "RU", "JP", "US", "CH", "ZA"}) {
    // Six flags to a row: number 7 stands at 774, 700, the second place of the second row.
    const Vector2 at{684 + static_cast<float>(i % 6) * 90, 620 + static_cast<float>(i / 6) * 80};
    canvas.DrawSprite(*FindSprite(std::string("flag/") + country), {at.x, at.y, 72, 56});
    ++i;
  }
  canvas.DrawSprite(*FindSprite("emoji/😀"), {684, 790, 96, 96});
  // The same icon twice, with a colour and in its own.
  canvas.DrawSprite(*FindSprite("icon/flight_takeoff"), {800, 790, 96, 96}, FindColor("action"));
  canvas.DrawSprite(*FindSprite("icon/flight_takeoff"), {920, 820, 40, 40});

  card({1280, 560, 600, 480}, "A dialog");
  canvas.DrawSprite(*FindSprite("cardRaised"), {1310, 630, 540, 380});
  Write(canvas, "Buy this hub?", "title", {1342, 654, 476, 60});
  Write(canvas, "Paris Charles de Gaulle costs <sprite name=\"Emoji_Dollars\">12,500,000.", "body",
        {1342, 730, 476, 120});
  canvas.DrawSprite(*FindSprite("buttonQuiet"), {1342, 890, 226, 88});
  canvas.DrawSprite(*FindSprite("button"), {1592, 890, 226, 88});
  const auto middle = [](TextFormat& format) {
    format.alignment = TextAlignment::Center;
    format.anchor = TextAnchor::Middle;
  };
  Write(canvas, "Not now", "bodyStrong", {1342, 890, 226, 88}, middle);
  // The tag is needed because Write takes the colour from the style, which the button next to it
  // shares.
  Write(canvas, "<color=ground>Buy</color>", "bodyStrong", {1592, 890, 226, 88}, middle);
}

TEST(Gallery, ShowsTheWholeLook) {
  BareGame game;
  // The path is relative, so the pictures land below the folder from which the test is run.
  std::filesystem::create_directories("build/looks");
  // The small window is 1280 by 720. The factor lies a little above two thirds on purpose of the
  // cast, which cuts off fractions: 0.6666 would give 1279.
  for (const float scale : {1.f, 0.6667f}) {
    const WindowOptions options{
        .width = static_cast<int>(1920 * scale), .height = static_cast<int>(1080 * scale), .onScreen = false};
    Window window(options);
    const auto save = [&](const std::string& name, void (*draw)(Canvas&)) {
      // The scale lets both sizes share the coordinates of a 1920 by 1080 screen. Nothing is
      // compared here; the saved pictures are to be looked at.
      const Picture picture = window.Capture(scale, [draw](Canvas& canvas) {
        canvas.DrawRectangle(canvas.Visible(), FindColor("ground"));
        draw(canvas);
      });
      WriteFile("build/looks/" + name + (scale == 1 ? "" : "-small") + ".png", picture.ToPng());
    };
    save("sprites", DrawSprites);
    save("features", DrawFeatures);
  }
}

}  // namespace
}  // namespace Engine
