/*
 * Declares one function for each tracked action; the three that open the chat differ only in the
 * place the player came from.
 */
#pragma once

#include "game/chat/store/Conversations.h"

// What analytics hears of the chat.
namespace ChatTracking {

void TrackMessage(Murmurat::ConversationType conversationType, bool isImportant, bool withReply);
void TrackToggleIsImportantFilter();
void TrackOpenChatFromMemberMenu();
void TrackOpenChatFromAlliance();
void TrackOpenChatFromFlightRadar();
void TrackOpenUserProfileFromChat();
void TrackOpenCharacterConversation();

}  // namespace ChatTracking
