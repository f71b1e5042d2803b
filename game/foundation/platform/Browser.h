#pragma once

#include <string_view>

// Pages open outside the game, where addresses are kept and passed on: tokens are taken out of them first.
void OpenInBrowser(std::string_view address);
