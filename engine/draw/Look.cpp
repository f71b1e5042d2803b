/*
 * Looks up colours and text styles by name. One shared Look reads them from the data elements as
 * it is constructed, and the free functions below ask it through Single<Look>(). Every question
 * about a colour goes through ColorOf, which fails quietly; FindColor alone adds the complaint and
 * the white, so HasColor and Read can be used to try a text.
 */
#include "engine/draw/Look.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "engine/draw/DataFiles.h"
#include "engine/scene/Game.h"

namespace Engine {
namespace {

class Look {
 public:
  Look() {
    EachDataElement("look", [this](const DataElement& element) {
      if (element.Name() == "color") AddColor(element);
      if (element.Name() == "text") AddStyle(element);
    });
  }

  OrderedMap<std::string, Color> colors;
  OrderedMap<std::string, TextStyle> styles;

  void ComplainOnce(std::string_view what, std::string_view name) {
    // The whole line is the key, so a name that is missing both as a colour and as a text style is
    // logged for each.
    const std::string line = Format("The look has no {0} \"{1}\"", what, name);
    if (_complaints.Set(line, true)) LogError(line);
  }

 private:
  void AddColor(const DataElement& element) {
    element.Expect({"name", "value"});
    // Digits only: a colour cannot refer to another one, so their order in the data does not
    // matter.
    const std::optional<Color> color = Color::FromHex(element.Text("value"));
    if (!color) return element.Complain(Format("\"{0}\" is not a colour", element.Text("value")));
    colors.Set(element.Text("name"), *color);
  }

  void AddStyle(const DataElement& element) {
    element.Expect({"name", "weight", "size", "lineSpacing", "color"});
    // Attributes that are absent keep the defaults of TextStyle, and a weight that matches no name
    // stays Regular. The colour is kept as text and not checked here.
    TextStyle style;
    style.size = element.Number("size", style.size);
    style.lineSpacing = element.Number("lineSpacing", style.lineSpacing);
    if (element.Has("color")) style.color = element.Text("color");
    for (const EnumName& weight : EnumNames(FontWeight{})) {
      if (weight.name == element.Text("weight")) style.weight = static_cast<FontWeight>(weight.value);
    }
    styles.Set(element.Text("name"), style);
  }

  OrderedMap<std::string, bool> _complaints;
};

std::optional<Color> ColorOf(std::string_view text) {
  // Without a blank the name is the whole text. As the name ends at the first blank, a colour
  // whose name contains one cannot be found.
  const std::size_t space = std::min(text.find(' '), text.size());
  const std::string_view name = text.substr(0, space);
  std::optional<Color> color;
  if (const Color* named = Single<Look>().colors.Find(name)) {
    color = *named;
  } else if (name.starts_with('#')) {
    color = Color::FromHex(name);
  }
  if (color && space < text.size()) {
    // strtod needs a string that ends in a zero, hence the copy, and it stops at the percent sign.
    // The opacity multiplies the colour's own: "#FEC00D80 50%" gets 0.502 * 0.5 = 0.251.
    const double percent = std::strtod(std::string(text.substr(space + 1)).c_str(), nullptr);
    color->a *= Clamp01(static_cast<float>(percent / 100));
  }
  return color;
}

}  // namespace

Color FindColor(std::string_view name) {
  if (const std::optional<Color> color = ColorOf(name)) return *color;
  Single<Look>().ComplainOnce("colour", name);
  return Color::White();
}

bool HasColor(std::string_view name) { return ColorOf(name).has_value(); }

bool TextForm<Color>::Read(std::string_view text, Color& color) {
  const std::optional<Color> read = ColorOf(text);
  // A text that cannot be read leaves the caller's colour as it was.
  if (read) color = *read;
  return read.has_value();
}

const TextStyle& FindTextStyle(std::string_view name) {
  Look& look = Single<Look>();
  if (const TextStyle* style = look.styles.Find(name)) return *style;
  look.ComplainOnce("text style", name);
  return look.styles["body"];
}

std::vector<std::string> TextStyleNames() {
  std::vector<std::string> names;
  for (const auto& [name, style] : Single<Look>().styles) names.push_back(name);
  return names;
}

}  // namespace Engine
