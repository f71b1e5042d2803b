// Who is whose friend. Airlines that the server plays accept every invitation.
#include <algorithm>

#include "localserver/chat/Chat.h"
#include "localserver/ground/Dues.h"
#include "localserver/rivals/Rivals.h"

namespace Local {

// A row is what its owner, airline, sees in other. A pair has up to two rows that must fit
// together: Invited faces InvitesHim, and Friends faces Friends. Only a block, or an invitation to
// somebody who blocks, goes without a counterpart.
FIELDS_DEFINED(Friendship, Row, other, state, since)

namespace {

constexpr Time TimeToThinkItOver = 5;

void AcceptInvitation(State& state, const Due& due) {
  // By now the invitation may have been withdrawn, answered or turned into a block, so it is
  // looked up again and must still be open.
  const Friendship* const invitation = state.Find<Friendship>(due.subject);
  if (invitation && invitation->state == static_cast<int>(FriendState::Invited)) {
    // Called from the invited side, where Befriend finds InvitesHim and makes both friends.
    Befriend(state, invitation->other, invitation->airline);
  }
}
const DueKind Acceptances{"friendAcceptance", &AcceptInvitation};

void Remove(State& state, int airline, int other) {
  if (const Friendship* friendship = FindFriendship(state, airline, other)) state.Remove(*friendship);
}

void Tell(State& state, int airline, int code, int other) {
  ChatNotice notice;
  notice.code = code;
  notice.subject = code == InvitationReceived ? "invitation" : "acceptance";
  // The doubled braces come out as single ones, so the content is a JSON object with the username.
  notice.content = Format(R"({{"username":"{0}"}})", ChatNameOf(other));
  notice.sender = other;
  Notify(state, airline, notice);
}

// He leaves his friends' lists, too; who only begins anew finds them again.
void LeaveFriends(State& state, const Airline& airline) {
  // These are the rows that others hold about him, not his own.
  for (const Friendship& theirs : state.Where(&Friendship::other, airline.id)) state.Remove(theirs);
}
HOOK(AirlineEnding, LeaveFriends)

void KeepFriends(const State& state, const Airline& airline, Keepsakes& kept) {
  // Both directions are kept. With his own rows alone, he would be missing from his friends'
  // lists.
  kept.Keep(state.AllOf<Friendship>(airline));
  kept.Keep(state.Where(&Friendship::other, airline.id));
}
HOOK(BeginningAnew, KeepFriends)

}  // namespace

const Friendship* FindFriendship(const State& state, int airline, int other) {
  return state.FindOf(OwnerRow(airline), &Friendship::other, other);
}

// Sets one side only; the caller sees to the other.
void SetFriendship(State& state, int airline, int other, FriendState is) {
  const Friendship* const before = FindFriendship(state, airline, other);
  // Starting from the old row keeps its id, so Put replaces it instead of adding a second row for
  // the same pair.
  Friendship friendship = before ? *before : Friendship();
  friendship.other = other;
  friendship.state = static_cast<int>(is);
  friendship.since = state.Now();
  before ? state.Put(friendship) : state.Add(OwnerRow(airline), friendship);
}

bool IsBlockBetween(const State& state, int airline, int other) {
  // A block is stored only with the one who blocks, so both directions are asked.
  const auto hasBlocked = [&](int one, int another) {
    const Friendship* const friendship = FindFriendship(state, one, another);
    return friendship && friendship->state == static_cast<int>(FriendState::Blocked);
  };
  return hasBlocked(airline, other) || hasBlocked(other, airline);
}

void Befriend(State& state, int airline, int other) {
  if (airline == other) throw Refusal(Refused, "Nobody is his own friend", 400);
  const Friendship* const before = FindFriendship(state, airline, other);
  // Inviting somebody who has already invited him counts as accepting.
  if (before && before->state == static_cast<int>(FriendState::InvitesHim)) {
    SetFriendship(state, airline, other, FriendState::Friends);
    SetFriendship(state, other, airline, FriendState::Friends);
    return Tell(state, other, InvitationAccepted, airline);
  }
  // Already invited, friends or blocked by himself: nothing changes. His own block must first be
  // lifted with EndFriendship.
  if (before) return;
  // Set before the block is looked at, so the inviter sees an open invitation either way.
  SetFriendship(state, airline, other, FriendState::Invited);
  if (IsBlockBetween(state, airline, other)) return;  // he is never told
  SetFriendship(state, other, airline, FriendState::InvitesHim);
  Tell(state, other, InvitationReceived, airline);
  if (FindRival(other)) {
    // SetFriendship returns nothing, so the row is looked up for its id, by which AcceptInvitation
    // finds it again. An invitation at time 1000 falls due at 1005.
    const int invitation = FindFriendship(state, airline, other)->id;
    Acceptances.At(state, OwnerRow(airline), invitation, state.Now() + TimeToThinkItOver);
  }
}

void Block(State& state, int airline, int other) {
  if (airline == other) throw Refusal(Refused, "Nobody blocks himself", 400);
  SetFriendship(state, airline, other, FriendState::Blocked);
  const Friendship* const his = FindFriendship(state, other, airline);
  // His view of the friendship goes, but a block of his own stays, so each can block the other
  // independently.
  if (his && his->state != static_cast<int>(FriendState::Blocked)) state.Remove(*his);
}

// Serves to end a friendship, withdraw or decline an invitation, and lift one's own block. The
// other's block outlives it.
void EndFriendship(State& state, int airline, int other) {
  const Friendship* const his = FindFriendship(state, other, airline);
  if (his && his->state != static_cast<int>(FriendState::Blocked)) state.Remove(*his);
  Remove(state, airline, other);
}

Realtime::FriendList FriendsOf(const State& state, int airline, int limit) {
  Realtime::FriendList list;
  for (const Friendship& friendship : state.AllOf<Friendship>(OwnerRow(airline))) {
    // Checked before adding, so a limit of 0 gives an empty list.
    if (std::ssize(list.friends) >= limit) break;
    list.friends.push_back({.userId = ChatIdOf(state, friendship.other),
                            .username = ChatNameOf(friendship.other),
                            .state = friendship.state,
                            .updateTime = ChatTime(friendship.since)});
  }
  return list;
}

}  // namespace Local
