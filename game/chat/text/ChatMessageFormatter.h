#pragma once

#include <string>
#include <string_view>

#include "game/chat/text/Mentions.h"
#include "game/chat/text/ProfanityFilter.h"

// Makes a message ready for a label that reads tags. Mentions are formatted when there is a mention manager, rude words
// masked when there is a filter.
namespace Murmurat::ChatMessageFormatter {

// Of texts that the game has written: their tags stay.
std::string FormatMessageTextWithRichText(std::string_view messageText, const MentionManager* mentionManager);
// Of texts that players have typed: they are shown as they were typed.
std::string FormatMessageTextDisablingRichText(std::string_view messageText, const MentionManager* mentionManager,
                                               const ProfanityFilter* profanityFilter);
// Whatever a label would take for the end of a stretch without tags becomes plain text.
std::string RemoveNoParseTag(std::string_view messageText);
std::string AddNoParseTag(std::string_view messageText);

}  // namespace Murmurat::ChatMessageFormatter
