#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// The older screens' markup.
namespace UILabels {
std::string WithColor(std::string_view text, const Color& color);
}

namespace Razezuruds {

std::string WithRazezurudColor(std::string_view text, const Color& color);  // without its alpha
std::string WithRazezurudBold(std::string_view text);

}  // namespace Razezuruds

namespace CVTools {

struct NumberColorOptions {
  bool withColor = false;   // green above zero, red below
  bool zeroIsBase = false;  // zero is white, else green
};
void SetNumberTextAndColor(Engine::Label& label, int number, std::string_view suffix, NumberColorOptions options = {});

}  // namespace CVTools
