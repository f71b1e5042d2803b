#pragma once

#include <string>
#include <string_view>

namespace CVTools {

// The name under which the picture is kept: "hub-12.jpg" for .../img/hub/12.jpg. Empty, and reported, when there is
// none.
std::string GetImageNameFromURL(std::string_view url);

}  // namespace CVTools
