/*
 * Describes the server calls for the newspaper, the picture stories and the news marked as read,
 * each as a constant that ties parameters and reply type to an address.
 */
#pragma once

#include <string>
#include <vector>

#include "game/api/ServerCall.h"
#include "game/world/records/News.h"

// The in-game newspaper.
namespace Api::GazetteCalls {

// clang-format off
inline constexpr ServerCall<APIJSON::GAZETTE::GazetteRequest()>
    Article{"GAZETTE_V2_Article", "GET /gazette/v2/article"};
inline constexpr ServerCall<APIJSON::GLOBAL::BaseMessage(int reactionId)>
    Validate{"GAZETTE_V2_ReactionChoice", "POST /gazette/v2/validate", "reactionId={0}"};

}  // namespace Api::GazetteCalls

// Stories told in pictures.
namespace Api::StoryCalls {

// The key becomes the last part of the address.
inline constexpr ServerCall<APIJSON::Story::StoryResponse(std::string storyKey)>
    GetStory{"STORY_GetStory", "GET /story/{0}"};

}  // namespace Api::StoryCalls

namespace Api::NewsCalls {

// Several ids go out in one request, and the loader is switched off for it.
inline constexpr ServerCall<APIJSON::GLOBAL::BaseMessage(std::vector<int> seenWordOfTheDayIds)>
    MarkAsSeen{"ALERTS_MarkAsSeenWordOfTheDay", "POST /news/read", "wordsOfTheDay[#]={0}", {.loader = false}};
// clang-format on

}  // namespace Api::NewsCalls
