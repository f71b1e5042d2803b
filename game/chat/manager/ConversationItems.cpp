/*
 * Fills the rows of the chat's lists from a user or an alliance, and translates between a friend's
 * state and a row's access. The shown fields are copied once, in the constructor, so later changes
 * to the source don't reach a row.
 */
#include "game/chat/manager/ConversationItems.h"

using Vudide::LocalizedString;

ConversationAccess::FriendState ConversationAccess::GetState(ConversationAccessView view) {
  switch (view) {
    case ConversationAccessView::Authorized: return FriendState::Accepted;
    case ConversationAccessView::Blocked: return FriendState::Blocked;
    case ConversationAccessView::Pending: return FriendState::Pending;
  }
  // Reached only with a value outside the three enumerators.
  return FriendState::All;
}

ConversationAccessView ConversationAccess::GetAccessView(FriendState state) {
  if (state == FriendState::Blocked) return ConversationAccessView::Blocked;
  if (state == FriendState::Pending) return ConversationAccessView::Pending;
  // Accepted and All both end here, so the way back isn't exact: All becomes Authorized, which
  // GetState turns into Accepted.
  return ConversationAccessView::Authorized;
}

CVConversationDataItem::CVConversationDataItem(Ptr<Murmurat::BaseConversation> conversation,
                                               const Murmurat::CVUser& user, ConversationAccessView accessView)
    : ConversationDataItem(std::move(conversation), accessView), _user(user) {
  Stars = user.UserRawStarAmount;
  UserProfileWings = user.IsInMyAlliance;
  UserName = LocalizedString::FromText(user.CeoName);
  AirlineName = LocalizedString::FromText(user.AirlineName);
  UserID = {user.AirlineId};
  AvatarName = user.AvatarName;
}

AllianceConversationDataItem::AllianceConversationDataItem(Ptr<Murmurat::BaseConversation> conversation,
                                                           Ptr<CVAllianceData> data)
    : ConversationDataItem(std::move(conversation), ConversationAccessView::Authorized), _data(std::move(data)) {
  // Without data both names stay empty, and StableId is built from the empty ones.
  if (_data) AcronymAndName = {_data->Acronym, _data->Name};
}

ASSET(ConversationDataReactiveVariable)
ASSET(CharacterConversationItemReactiveVariable)
ASSET(ChatMessageReactiveVariable)
