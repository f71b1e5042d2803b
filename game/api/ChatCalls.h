#pragma once

#include <string>
#include <vector>

#include "game/api/ServerCall.h"
#include "game/world/records/Chat.h"

// What the chat needs of the game server. Much of it is asked while the player does something else.
namespace Api::ChatCalls {

namespace Chat = API_CV::CV_JSON::Chat;

// clang-format off
inline constexpr ServerCall<Chat::ChatAuthenticationParameters()>
    Credentials{"CHAT_credentials", "GET /chat/credentials", "", {.loader = false}};
inline constexpr ServerCall<Chat::Profiles(bool withAlliance, std::vector<std::string> usernames)>
    Profiles{"CHAT_profiles", "POST /chat/cvProfile", "usernames[]={1}&withAlliance={0}",
        {.unique = false, .loader = false}};
// clang-format on

}  // namespace Api::ChatCalls
