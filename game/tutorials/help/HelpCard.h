#pragma once

#include <string_view>

#include "engine/motion/Tween.h"
#include "engine/ui/Group.h"

// What the two kinds of help have in common.

// An article of the help site, or any other page of it, opens in the browser: in the player's language where the site
// speaks it. Without an article it is the site's front page.
void OpenMoreHelpWebView(std::string_view url);

// The card fades in. A press meanwhile is the second half of a double tap on the "?", and does nothing.
Engine::Tween ShowHelpCard(Engine::Group& content);
