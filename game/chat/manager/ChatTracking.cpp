/*
 * Turns the player's actions in the chat into analytics events, each with a name and at most one
 * parameter, and hands them to TrackingTools.
 */
#include "game/chat/manager/ChatTracking.h"

#include "game/services/TrackingTools.h"

namespace ChatTracking {

using Murmurat::ConversationType;

static const char* GetConversationParameterName(ConversationType type) {
  if (type == ConversationType::Direct) return "Direct";
  return type == ConversationType::Alliance ? "Alliance" : "Unknown";
}

void TrackMessage(ConversationType conversationType, bool isImportant, bool withReply) {
  // Importance goes before the type: an important alliance message is sent as "Important", and the
  // event doesn't say that it went to the alliance.
  TrackingTools::TrackEvent("SendChatMessage",
                            isImportant ? "Important" : GetConversationParameterName(conversationType));
  // A reply sends this event in addition to the first, so SendChatMessage counts replies too.
  if (withReply) TrackingTools::TrackEvent("SendChatMessageWithReply");
}

void TrackToggleIsImportantFilter() { TrackingTools::TrackEvent("ToggleImportantFilter"); }
void TrackOpenChatFromMemberMenu() { TrackingTools::TrackEvent("OpenChat", "MemberMenu"); }
void TrackOpenChatFromAlliance() { TrackingTools::TrackEvent("OpenChat", "Alliance"); }
void TrackOpenChatFromFlightRadar() { TrackingTools::TrackEvent("OpenChat", "FlightRadar"); }
void TrackOpenUserProfileFromChat() { TrackingTools::TrackEvent("OpenUserProfileFromChat"); }
void TrackOpenCharacterConversation() { TrackingTools::TrackEvent("OpenCharacterConversation"); }

}  // namespace ChatTracking
