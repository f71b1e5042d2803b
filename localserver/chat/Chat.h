#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/world/records/Realtime.h"
#include "localserver/alliances/Alliances.h"

// What players say to each other, and the guide to them. Whoever is connected hears of a new row when the request that
// made it has been committed: ChatServer.h. All times are real.
namespace Local {

// ---------------------------------------------------------------- Who they are

inline std::string ChatTime(Time time) { return DateTime::FromUnixSeconds(time).ToString("yyyy-MM-dd'T'HH:mm:ss'Z'"); }
inline std::string ChatNameOf(int airline) { return Format("#{0}", airline); }
std::string ChatIdOf(const State& state, int airline);  // "pro1001"
// The airline behind "#1001" or "pro1001"; refuses one that is nobody's.
int AirlineOfChatName(const State& state, std::string_view username);
int AirlineOfChatId(const State& state, std::string_view userId);

// ---------------------------------------------------------------- What is said

// On the wall of an alliance, which is its owner, or between two players.
struct ChatLine : Row {
  int channel = 0;          // the alliance, or the DirectChannel
  std::int64_t number = 0;  // its id, in whose order lines are read
  int sender = 0;           // an airline; 0: the system
  Time sentAt = 0;
  std::string content;  // a JSON object

  FIELDS_DECLARED(ChatLine)
};

struct DirectChannel : Row {
  int first = 0;  // airlines, the lower id first
  int second = 0;

  FIELDS_DECLARED(DirectChannel)
};

// Who may only read the wall of that alliance.
struct WallBan : Row {
  int alliance = 0;

  FIELDS_DECLARED(WallBan)
};

inline constexpr std::string_view WallPrefix = "2...";  // of a wall's id; that of its alliance follows
inline std::string WallIdOf(int alliance) { return Format("{0}{1}", WallPrefix, alliance); }

struct ChatChannel {
  std::string id;  // "2...951", "4.pro1001.pro1002."
  int row = 0;     // the alliance, or the DirectChannel
  bool isWall = false;
  int first = 0;  // of a direct one
  int second = 0;
};
// Refuse whoever doesn't belong there, and what is no channel.
ChatChannel WallOf(const State& state, int airline, std::string_view alliance);
ChatChannel DirectChannelWith(State& state, int airline, std::string_view userId);
ChatChannel ChannelOfId(const State& state, int airline, std::string_view id);
ChatChannel ChannelOf(const State& state, const ChatLine& line);
bool MayWriteOnWall(const State& state, int airline);
// By its id, its name or its director's. Throws std::runtime_error for one that is nobody's.
int AirlineNamed(const State& state, const std::string& name);

// Refuses what isn't for him to write there.
const ChatLine& Say(State& state, const ChatChannel& channel, int sender, const std::string& content);
// The parameters are a JSON object: {"%name%": "Ada"}.
void SayOnWall(State& state, const Alliance& alliance, std::string_view key, const std::string& parameters);
bool IsShortObject(const std::string& json);
std::string TypedContent(std::string_view text, bool isImportant = false);

Realtime::ChannelMessage Describe(const State& state, const ChatLine& line);
Realtime::ChannelMessageList ListMessages(const State& state, const ChatChannel& channel,
                                          const Realtime::ListChannelMessages& wanted);

// ---------------------------------------------------------------- Notifications

inline constexpr int InvitationReceived = -2;
inline constexpr int InvitationAccepted = -3;
inline constexpr int CharacterSpeaks = 1000;

struct ChatNotice : Row {
  std::int64_t number = 0;  // as that of a line
  int code = 0;
  std::string subject;
  std::string content;  // a JSON object
  int sender = 0;
  Time sentAt = 0;

  FIELDS_DECLARED(ChatNotice)
};
void Notify(State& state, int airline, ChatNotice notice);
Realtime::Notification Describe(const State& state, const ChatNotice& notice);
Realtime::NotificationList ListNotices(const State& state, int airline, const Realtime::ListNotifications& wanted);

// ---------------------------------------------------------------- Friends

enum class FriendState { Friends = 0, Invited = 1, InvitesHim = 2, Blocked = 3 };

// As its owner sees the other one. Both have one, but for a block.
struct Friendship : Row {
  int other = 0;
  int state = 0;  // a FriendState
  Time since = 0;

  FIELDS_DECLARED(Friendship)
};
const Friendship* FindFriendship(const State& state, int airline, int other);
void SetFriendship(State& state, int airline, int other, FriendState is);
bool IsBlockBetween(const State& state, int airline, int other);

void Befriend(State& state, int airline, int other);  // invites him, or accepts his invitation
void Block(State& state, int airline, int other);
void EndFriendship(State& state, int airline, int other);
Realtime::FriendList FriendsOf(const State& state, int airline, int limit);

// ---------------------------------------------------------------- Stored objects

Realtime::StorageObjects ReadObjects(const State& state, int airline, const Realtime::StorageObjects& wanted);
void WriteObjects(State& state, int airline, const Realtime::StorageObjects& written);

}  // namespace Local
