#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/chat/manager/ChatManager.h"
#include "game/ui/popups/SceneNames.h"

// The way into the chat's scene and out of it.
namespace ChatOpener {

inline constexpr const char* SceneName = SceneNames::Chat;

bool IsOpen();
// It says once that the scene is there. When that fails, a dialog tells the player, and it completes without a value.
Observable<Unit> Open();
// The scene begins to go at once. The chat itself stays connected.
Observable<Unit> Close();
// On the conversation with that player, or on the tab where he is found.
Observable<Unit> OpenAndFocusOnMember(std::int64_t memberId);

void DisplayPopupErrorChatInitializationFailed();
Observable<std::optional<Murmurat::FriendView>> FindFriendIfExists(std::int64_t memberId);
inline std::string RetrieveUsername(std::int64_t memberId) { return Format("#{0}", memberId); }
ChatManager::FriendState SelectFriendState(const std::optional<Murmurat::FriendView>& friendView);

}  // namespace ChatOpener
