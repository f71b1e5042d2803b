#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/foundation/Engine.h"

namespace Murmurat {

DateTime Now();  // by the server's clock, in utc: the one that dates the messages

}  // namespace Murmurat

// What the chat's database holds beside the messages: a record a table, a field a column.
namespace Murmurat::DatabaseData {

// Whom the chat server has told us of.
struct NakamaUser {
  std::string NakamaId;
  std::string Username;

  FIELDS(NakamaUser, void, NakamaId, Username)
};

// Who that is in the game.
struct CVUser {
  std::string Username;
  int AirlineId = 0;
  std::string CeoName;
  std::string AirlineName;
  std::string AvatarName;
  std::optional<int> AllianceId;
  bool IsInMyAlliance = false;
  std::optional<std::string> AllianceRoleName;
  int UserRawStarAmount = 0;

  // Of whom nothing else is known yet.
  static CVUser Incomplete(const std::string& username) {
    CVUser user;
    user.Username = username;
    return user;
  }
  bool SameAs(const CVUser& other) const { return Username == other.Username; }

  FIELDS(CVUser, void, Username, AirlineId, CeoName, AirlineName, AvatarName, AllianceId, IsInMyAlliance,
         AllianceRoleName, UserRawStarAmount)
};

// One whom the game itself plays.
struct CVCharacter {
  int Id = 0;
  std::string Name;
  std::string ImagePath;

  FIELDS(CVCharacter, void, Id, Name, ImagePath)
};

namespace FriendStateConstants {
inline constexpr const char* Friends = "0";
inline constexpr const char* InvitationSent = "1";
inline constexpr const char* InvitationReceived = "2";
inline constexpr const char* Blocked = "3";
}  // namespace FriendStateConstants

struct Friend {
  std::string NakamaId;
  int State = 0;
  std::string LastStateChange;  // as the server writes it

  FIELDS(Friend, void, NakamaId, State, LastStateChange)
};

// A friend with his profile. He is listed once both are there.
struct FriendView : CVUser {
  std::string NakamaId;
  std::string State;  // one of FriendStateConstants
  std::string LastStateChange;

  DateTime LastStateChangeDate() const;  // the earliest when it can't be read
  bool SameAs(const FriendView& other) const { return NakamaId == other.NakamaId; }

  FIELDS(FriendView, CVUser, NakamaId, State, LastStateChange)
};

struct Room {
  static constexpr const char* AllianceId = "my_alliance";

  std::string Id;        // ours
  std::string NakamaId;  // its name on the chat server
  std::string Data;

  std::string ChannelId() const { return "2..." + NakamaId; }

  FIELDS(Room, void, Id, NakamaId, Data)
};

// How far the player has read a channel.
struct ReadCursor {
  std::string ChannelId;
  std::optional<std::string> LastReadDate;

  FIELDS(ReadCursor, void, ChannelId, LastReadDate)
};

// How far a channel's history has been downloaded.
struct DownloadCursor {
  std::string ChannelId;
  std::optional<std::string> NakamaCursor;

  FIELDS(DownloadCursor, void, ChannelId, NakamaCursor)
};

// How far a channel was read, as the player keeps it on the chat server.
struct ChannelCursor {
  std::string _channelId;
  std::string _lastSeenDate;  // in round-trip form
  std::string _cursor;

  ChannelCursor() = default;
  ChannelCursor(std::string channelId, std::string cursor, const std::optional<DateTime>& lastSeen = {});  // now
  DateTime LastSeenDate() const;
  void TemporaryFix(const std::string& cursor, const DateTime& lastSeen);

  FIELDS(ChannelCursor, void, (_channelId, "_channelId"), (_lastSeenDate, "_lastSeenDate"), (_cursor, "_cursor"))
};

struct ChatProfiles {
  std::vector<CVUser> CvUsers;
  std::vector<CVCharacter> CvCharacters;
};

}  // namespace Murmurat::DatabaseData

namespace Murmurat {

using DatabaseData::ChatProfiles;
using DatabaseData::CVCharacter;
using DatabaseData::CVUser;
using DatabaseData::FriendView;
using DatabaseData::Room;

}  // namespace Murmurat
