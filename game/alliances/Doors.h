#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/foundation/Engine.h"

// What the alliances ask of the chat.
namespace Doors {

// The server may switch it off: then no button leads there.
inline Door<bool()> ChatIsThere{false};
// Opens it, or closes the one that is open. It answers when it has opened. The origin is what analytics hear of:
// "Alliance", "FlightRadar".
inline Door<Observable<Unit>(const std::string& origin)> ToggleChat{Empty<Unit>()};
inline Door<void(std::int64_t airlineId)> OpenChatWithMember;

struct ChatPartner {
  std::int64_t airlineId = 0;
  std::string name;  // of the airline's director
};
// None in a conversation with anybody but a player.
inline Door<std::optional<ChatPartner>()> SelectedChatPartner;
// Writes the invitation into the conversation with that player.
inline Door<void(std::int64_t airlineId)> PostAllianceInvitation;

}  // namespace Doors
