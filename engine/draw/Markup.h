#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/TextLayout.h"

namespace Engine {

// A text whose tags have been read.
struct MarkedText {
  struct Style {
    float size = 0;  // in units of the design
    float rise = 0;  // upward, likewise
    float opacity = 1;
    std::optional<Color> color;
    std::optional<Color> mark;
    bool bold = false;
    bool italic = false;
    bool underlined = false;
    bool struck = false;
    bool unbroken = false;
    int link = -1;
    std::string sprite;  // in place of letters

    bool operator==(const Style&) const = default;
  };
  struct Stretch {
    std::size_t start = 0;
    std::size_t end = 0;  // that of a sprite is its start
    std::uint16_t style = 0;
  };

  std::string text;
  std::vector<Style> styles;
  std::vector<Stretch> stretches;
  std::vector<std::string> links;  // their ids
};

MarkedText ReadMarkup(std::string_view text, TextMarkup markup, float size);

}  // namespace Engine
