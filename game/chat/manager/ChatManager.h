#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/alliances/state/Roles.h"
#include "game/chat/library/Chat.h"
#include "game/chat/manager/ConversationItems.h"
#include "game/foundation/reactive/SharedLoads.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/shared/SharedAssets.h"

// The game's one chat: the asset "chat/state/manager".
class ChatManager : public AutoDisposedScriptableObject {
 public:
  static constexpr int RetryCount = 3;  // the first attempt included
  static constexpr double ReadCursorSavingIntervalInMinutes = 5;
  static constexpr const char* FormatDollarsParameter = "%format-dollar_";

  using FriendState = Murmurat::Chat::FriendState;

  Murmurat::Chat& Chat() const { return *_chat; }

  // They say once when the player's chat is ready. Whoever asks while one runs gets that one's result.
  Observable<Unit> InitializeIfNecessary();
  Observable<Unit> ForceInitialize();

  // For a label that reads tags.
  std::string GetFormattedText(const Murmurat::ITextMessage& message, bool formatMentions,
                               bool applyProfanityFilter) const;

  void OpenTab(FriendState state);
  ScreenElement* GetTabScreenElement(FriendState state) const;  // none for All
  // Makes it the open one, once it is loaded.
  Observable<Unit> OpenConversation(const Murmurat::FriendView& friendView);
  void SetConversationFilter(std::int64_t memberId);

  FIELDS_DECLARED(ChatManager)

 protected:
  void OnRuntimeEnable() override;

 private:
  std::string Identifier() const;  // of the player's own database
  Observable<Unit> Initialize();
  Observable<Unit> ConnectToServer();
  void RegisterMentionGroups();

  Ref<GameModeReactiveVariable> _gameMode;
  Ref<AlliancesRolesDataScriptable> _allianceRolesData;
  Ref<ConversationDataReactiveVariable> _conversationDataReactive;
  Ref<StringReactiveVariable> _searchInputFieldStringVariable;
  Ref<ScreenElement> _contactsTabScreenElement;
  Ref<ScreenElement> _pendingTabScreenElement;
  Ref<ScreenElement> _blacklistedTabScreenElement;

  std::unique_ptr<Murmurat::Chat> _chat;
  SharedLoads<Unit> _initialisations;
};
