#pragma once

#include <string_view>

// An article of the help site, or any other page of it, opens in the browser: in the player's language where the site
// speaks it. Without an article it is the site's front page.
void OpenMoreHelpWebView(std::string_view url);
