/*
 * Draws a picture for each row of two tables and saves it as a PNG under one folder.
 * DrawNewsPictures reads the tables, numbers their rows and hands them to a function that paints
 * in layers: the ground, a map of airports with routes, a medallion with an icon and, for stories,
 * the words in one language. Each canvas has its origin in the middle, and y grows upwards, so a
 * lower line of text has a smaller y. The numbers go into the file names, so the order of the rows
 * decides which picture is which.
 */
#include "localserver/news/pictures/NewsPictures.h"

#include <cmath>
#include <filesystem>

#include "localserver/Languages.h"
#include "localserver/world/IconPictures.h"
#include "localserver/world/Tables.h"
#include "localserver/world/World.h"
#include "localserver/world/sideviews/Canvas.h"

namespace Local {
namespace {

constexpr Color Night = Color::FromRgba(0x0B1A2BFF);
constexpr Color Gold = Color::FromRgba(0xFEC00DFF);

// The lettering is laid out first, because its width is known only then; half of it is the shift
// to the left.
Outline CentredLine(const std::string& text, double size, Spot middle) {
  const Outline line = Outline::Lettering(Outline::Font::Name, text, size);
  return line.Placed({middle.x - line.Right() / 2, middle.y});
}

// The world as its airports draw it, and routes between the busiest ones.
class AirportMap {
 public:
  // The scale is in units for each degree of longitude: a width of 1700 gives about 4.72.
  AirportMap(double width, Spot middle) : _scale(width / 360), _middle(middle) {}

  void DrawAirports(Canvas& canvas, const Color& color) const {
    Outline dots;
    for (const Place& place : TheWorld().Places()) {
      dots.Add(Outline::Ellipse(SpotOf(place), place.isLarge ? 6 : 3.5, place.isLarge ? 6 : 3.5));
    }
    canvas.Fill(dots, color);
  }
  // The hub is the airport at index first, and the routes end at every fifth one from first + 3.
  // With first = 1 and count = 7 these are 4, 9, 14 and so on to 34; at() throws if the world has
  // fewer airports.
  void DrawRoutes(Canvas& canvas, std::size_t first, std::size_t count, const Color& color) const {
    const auto& busiest = TheWorld().Busiest();
    for (std::size_t i = 0; i < count; ++i) {
      const Spot from = SpotOf(*busiest.at(first));
      const Spot to = SpotOf(*busiest.at(first + 5 * i + 3));
      // The bend is raised by 28% of the distance, so longer routes arch higher: 500 units give
      // 140.
      const double lift = std::hypot(to.x - from.x, to.y - from.y) * 0.28;
      const Spot bend{(from.x + to.x) / 2, (from.y + to.y) / 2 + lift};
      Outline arc(from);
      // The curve returns by the same bend, so the outline closes on itself without enclosing an
      // area.
      arc.Curve(bend, bend, to).Curve(bend, bend, from);
      canvas.Stroke(arc, color, 3);
      canvas.Fill(Outline::Ellipse(to, 14, 14), color);
    }
    // The hub comes last, to lie over the beginnings of all its arcs.
    canvas.Fill(Outline::Ellipse(SpotOf(*busiest.at(first)), 20, 20), Color::White());
  }

 private:
  // Latitude 20 lies at the height of the middle, and heights are stretched by 1.25. At a scale of
  // 4.72, latitude 50 is 30 * 4.72 * 1.25 = 177 units above it.
  Spot SpotOf(const Place& place) const {
    return {_middle.x + place.airport->lg * _scale, _middle.y + (place.airport->lt - 20) * _scale * 1.25};
  }

  double _scale;
  Spot _middle;
};

// The order makes the depth: three faint halos that add up towards the centre, a shadow set
// slightly lower, the disc, and the icon on top.
void DrawMedallion(Canvas& canvas, std::string_view icon, int hue, double size, Spot middle) {
  for (const double halo : {1.9, 1.55, 1.25}) {
    canvas.Fill(Outline::Ellipse(middle, size * halo, size * halo), Color::White().WithAlpha(0.06f));
  }
  canvas.Fill(Outline::Ellipse({middle.x, middle.y - size * 0.04}, size * 1.04, size * 1.04),
              Color::Black().WithAlpha(0.35f));
  canvas.Fill(Outline::Ellipse(middle, size, size),
              {{middle.x - size / 3, middle.y + size / 2},
               {middle.x + size / 3, middle.y - size / 2},
               {{0, ColorOfHue(hue, 0.55f, 0.95f)}, {1, ColorOfHue(hue + 24, 0.8f, 0.5f)}}});
  canvas.Fill(CentredIcon(icon, size * 0.6, middle), Color::White());
}

void Save(const Canvas& canvas, const Engine::Path& file) {
  std::filesystem::create_directories(file.parent_path());
  Engine::WriteFile(file, canvas.ToPng());
}

void DrawArticle(const Engine::Path& file, const Cells& article, std::size_t number) {
  constexpr double width = 1200, height = 675;
  const int hue = Whole(article[1]);
  Canvas canvas(width, height);
  canvas.SetUnits({width / 2, height / 2}, 1);
  canvas.Fill(Outline::Rounded({}, width, height, 0),
              {{-width / 3, height / 2},
               {width / 3, -height / 2},
               {{0, ColorOfHue(hue, 0.6f, 0.62f)}, {1, ColorOfHue(hue + 24, 0.8f, 0.22f)}}});
  const AirportMap map(1700, {-120, -20});
  map.DrawAirports(canvas, Color::White().WithAlpha(0.28f));
  // The article's number also picks the hub, so each article shows other routes.
  map.DrawRoutes(canvas, number, 7, Gold.WithAlpha(0.8f));
  DrawMedallion(canvas, article[0], hue, 270, {300, 0});
  Save(canvas, file);
}

// Its edges are those of the screen behind it.
void DrawStoryPicture(const Engine::Path& file, const Cells& picture, std::size_t number, std::string_view locale) {
  constexpr double width = 1920, height = 1080;
  constexpr std::size_t longestLine = 64;
  const int hue = Whole(picture[2]);
  Canvas canvas(width, height);
  canvas.SetUnits({width / 2, height / 2}, 1);
  const Outline whole = Outline::Rounded({}, width, height, 0);
  canvas.Fill(whole, Night);
  const Color glow = ColorOfHue(hue, 0.7f, 0.42f);
  canvas.Fill(whole, {{0, height / 2}, {0, -height / 2}, {{0, Night}, {0.45, glow}, {1, Night}}});
  // The gradient before this one darkens the top and the bottom, this one the left and the right
  // quarter. Together they bring all four edges to Night.
  canvas.Fill(whole, {{-width / 2, 0},
                      {width / 2, 0},
                      {{0, Night}, {0.25, Night.WithAlpha(0)}, {0.75, Night.WithAlpha(0)}, {1, Night}}});
  const AirportMap map(1640, {0, 90});
  map.DrawAirports(canvas, Color::White().WithAlpha(0.3f));
  map.DrawRoutes(canvas, number, 8, Gold.WithAlpha(0.75f));
  DrawMedallion(canvas, picture[1], hue, 320, {0, 130});

  // A text without a translation appears in English.
  const auto said = [&](const std::string& english) { return Translate(english, locale).value_or(english); };
  canvas.Fill(CentredLine(said(picture[3]), 84, {0, -230}), Color::White());
  double y = -318;
  const std::string text = said(picture[4]);
  const std::size_t length = Engine::Utf16Length(text);
  // A text of 150 units gets 150 / 64 + 1 = 3 lines, wrapped at 150 / 3 + 8 = 58. The 8 leave room
  // for words that don't end just at the limit. The added 1 also keeps an empty text from dividing
  // by zero.
  const std::size_t lines = length / longestLine + 1;  // about equally long
  for (const std::string& line : Wrapped(text, length / lines + 8)) {
    canvas.Fill(CentredLine(line, 44, {0, y}), Color::White().WithAlpha(0.82f));
    y -= 60;
  }
  Save(canvas, file);
}

}  // namespace

void DrawNewsPictures(const Engine::Path& folder) {
  std::size_t number = 0;
  for (const Cells& article : ReadTable("gazette.csv")) {
    ++number;
    DrawArticle(folder / "gazette" / Format("{0}.png", number), article, number);
  }
  std::string story;
  number = 0;
  for (const Cells& picture : ReadTable("stories.csv")) {
    // Numbering restarts whenever the key changes, so the rows of a story must stand together. If
    // another story came between them, its later pictures would be numbered from 1 again and take
    // the names of the first ones. TellStory counts the same rows to build its links.
    number = picture[0] == story ? number + 1 : 1;
    story = picture[0];
    for (const std::string_view locale : {"en", "fr", "es", "de", "it", "pt", "id", "ru"}) {
      DrawStoryPicture(folder / "stories" / Format("{0}-{1}-{2}.png", story, number, locale), picture, number, locale);
    }
  }
}

}  // namespace Local
