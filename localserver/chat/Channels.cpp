// Walls and talks between two: who belongs there, and what is said.
#include <algorithm>
#include <cstdio>
#include <limits>
#include <stdexcept>

#include "engine/reflect/Json.h"
#include "localserver/chat/Chat.h"
#include "localserver/rivals/Rivals.h"

namespace Local {

FIELDS_DEFINED(ChatLine, Row, channel, number, sender, sentAt, content)
FIELDS_DEFINED(DirectChannel, Row, first, second)
FIELDS_DEFINED(WallBan, Row, alliance)

namespace {

constexpr int BadRequest = 400;
constexpr int Forbidden = 403;
// Measured on the whole JSON object, not only on the text typed into it.
constexpr std::size_t LongestContent = 8 << 10;  // bytes
// Stands in for a missing cursor when reading backwards, so that no line is cut off.
constexpr std::int64_t NoEnd = std::numeric_limits<std::int64_t>::max();

// An object of texts, written by hand because its keys are none of ours.
std::string KeyedContent(std::string_view key, const std::string& parameters) {
  // The key is quoted here, but the parameters go in as they are and must be valid JSON already.
  // Doubled braces are how Format writes single ones.
  return Format(R"({{"message":"","key":{0},"parameters":{1},"important":"False"}})", Engine::ToJson(std::string(key)),
                parameters);
}

// Expects the lower id first, as the row has it. The closing dot is part of the id, and
// ChannelOfId counts on it.
std::string DirectIdOf(const State& state, int first, int second) {
  return Format("4.{0}.{1}.", ChatIdOf(state, first), ChatIdOf(state, second));
}

// Looks for the pair in this order only, so callers that don't have the lower id first find
// nothing.
const DirectChannel* FindDirectChannel(const State& state, int first, int second) {
  for (const DirectChannel& channel : state.Where(&DirectChannel::first, first)) {
    if (channel.second == second) return &channel;
  }
  return nullptr;
}

// Where a page goes on, and what it holds: the rows between two numbers are sorted already.
template <class T, class F>
void TakePage(const Rows<T>& rows, bool forward, int limit, std::string& cursor, bool& isMore, F&& take) {
  // A limit of 0 still gives one row, and one of 500 gives 100.
  const std::size_t count = std::min(rows.size(), static_cast<std::size_t>(std::clamp(limit, 1, 100)));
  isMore = count < rows.size();
  for (std::size_t i = 0; i < count; ++i) {
    // Backwards it takes the newest first. Of the rows 11 to 15 with a limit of 2 it takes 15 and
    // 14, leaves the cursor at 14 and reports more. Without rows the cursor stays as the caller
    // set it.
    const T& row = rows[forward ? i : rows.size() - 1 - i];
    take(row);
    cursor = WriteNumber(row.number);
  }
}

}  // namespace

// ---------------------------------------------------------------- Who they are

std::string ChatIdOf(const State& state, int airline) {
  // A player's prefix is the root of his game mode without its first character. Any id that is no
  // player's gets "rival" unchecked, so AirlineOfChatName has to check that somebody has it.
  const Airline* player = state.Find<Airline>(airline);
  return (player ? GameModeOf(player->game).root.substr(1) : "rival") + WriteNumber(airline);
}

// Needs the leading '#', and a number that belongs to a player's airline or to a rival.
int AirlineOfChatName(const State& state, std::string_view username) {
  const auto id = username.starts_with('#') ? Engine::ParseInt32(username.substr(1)) : std::nullopt;
  if (!id || (!state.Find<Airline>(*id) && !FindRival(*id)))
    throw Refusal(Refused, "There is no such user", BadRequest);
  return *id;
}

int AirlineOfChatId(const State& state, std::string_view userId) {
  // The number begins at the first digit. Without one, only "#" is passed on, which is refused
  // like any other unknown name.
  const std::size_t digits = userId.find_first_of("0123456789");
  const int airline = AirlineOfChatName(
      state, "#" + std::string(digits == std::string_view::npos ? std::string_view() : userId.substr(digits)));
  // Building the id anew checks the prefix too: "rival1001" is refused if 1001 is a player's
  // airline.
  if (ChatIdOf(state, airline) != userId) throw Refusal(Refused, "There is no such user", BadRequest);
  return airline;
}

int AirlineNamed(const State& state, const std::string& name) {
  const auto isCalled = [&](const auto& airline) { return airline.name == name || airline.director == name; };
  // A number is taken as an id before any name is compared, so an airline whose name is a number
  // can't be found by that name. Among equal names players come before rivals, and the first one
  // found wins.
  if (const auto id = Engine::ParseInt32(name)) return CarrierOf(state, *id).id;
  for (const Airline& airline : state.All<Airline>()) {
    if (isCalled(airline)) return airline.id;
  }
  for (const Rival& rival : Rivals()) {
    if (isCalled(rival)) return rival.id;
  }
  throw std::runtime_error("No airline is called " + name);
}

// ---------------------------------------------------------------- Channels

ChatChannel WallOf(const State& state, int airline, std::string_view alliance) {
  // Goes by his own alliance and compares it as text, so another alliance and one that doesn't
  // exist are refused alike.
  const Alliance* own = FindAllianceOf(state, airline);
  if (!own || WriteNumber(own->id) != alliance) throw Refusal(Refused, "You are not in this alliance", Forbidden);
  return {.id = WallIdOf(own->id), .row = own->id, .isWall = true};
}

ChatChannel DirectChannelWith(State& state, int airline, std::string_view userId) {
  const int other = AirlineOfChatId(state, userId);
  if (other == airline) throw Refusal(Refused, "Nobody talks to himself", BadRequest);
  // Ordered by id, so that both players arrive at the same row whoever writes first.
  const auto [first, second] = std::minmax(airline, other);
  if (!FindDirectChannel(state, first, second)) {
    DirectChannel fresh;
    fresh.first = first;
    fresh.second = second;
    state.Add(Row(), fresh);
  }
  // Goes through the id like any later request, and finds the row that may just have been added.
  return ChannelOfId(state, airline, DirectIdOf(state, first, second));
}

ChatChannel ChannelOfId(const State& state, int airline, std::string_view id) {
  if (id.starts_with(WallPrefix)) return WallOf(state, airline, id.substr(WallPrefix.size()));
  // The closing dot makes the fourth, empty word. The ids are looked up in the order written, so
  // "4.pro1002.pro1001." is refused although the two have a conversation.
  const std::vector<std::string> words = Split(std::string(id), ".");  // "4", "pro1001", "pro1002", ""
  if (words.size() == 4 && words[0] == "4") {
    const int first = AirlineOfChatId(state, words[1]);
    const int second = AirlineOfChatId(state, words[2]);
    const DirectChannel* const channel = FindDirectChannel(state, first, second);
    // A conversation of two others gets the same refusal as one that doesn't exist.
    if (channel && (first == airline || second == airline)) {
      return {.id = std::string(id), .row = channel->id, .first = first, .second = second};
    }
  }
  throw Refusal(Refused, "You are not in this conversation", Forbidden);
}

// The line holds only a row id, which is tried as a DirectChannel first. Anything else is taken
// for an alliance, so the two kinds must never share an id.
ChatChannel ChannelOf(const State& state, const ChatLine& line) {
  if (const DirectChannel* direct = state.Find<DirectChannel>(line.channel)) {
    return {.id = DirectIdOf(state, direct->first, direct->second),
            .row = line.channel,
            .first = direct->first,
            .second = direct->second};
  }
  return {.id = WallIdOf(line.channel), .row = line.channel, .isWall = true};
}

bool MayWriteOnWall(const State& state, int airline) {
  const Alliance* alliance = FindAllianceOf(state, airline);
  // The ban has to name his present alliance; one for another alliance doesn't silence him here.
  return alliance && !state.FindOf(OwnerRow(airline), &WallBan::alliance, alliance->id);
}

// ---------------------------------------------------------------- Messages

std::string TypedContent(std::string_view text, bool isImportant) {
  return Format(R"({{"message":{0},"important":"{1}"}})", Engine::ToJson(std::string(text)),
                isImportant ? "True" : "False");
}

bool IsShortObject(const std::string& json) {
  try {
    // The length is checked first, so that an overlong text is never parsed. What can't be parsed
    // counts as no object instead of throwing.
    return json.size() <= LongestContent && Engine::JsonValue::Parse(json).IsObject();
  } catch (const Engine::JsonError&) {
    return false;
  }
}

namespace {

// Takes the content as it is: checks are up to Say. The number is the id, and the binary searches
// in ListMessages rely on lines being in its order.
const ChatLine& AddLine(State& state, const Row& owner, int channel, int sender, const std::string& content) {
  ChatLine line;
  line.id = state.NewId();
  line.number = line.id;
  line.channel = channel;
  line.sender = sender;
  line.sentAt = state.Now();
  line.content = content;
  return state.Add(owner, line);
}

}  // namespace

// Doesn't check that the sender belongs to this channel. That is done by WallOf, DirectChannelWith
// and ChannelOfId, from which a player's channel should come.
const ChatLine& Say(State& state, const ChatChannel& channel, int sender, const std::string& content) {
  // Has to come first, because the content is parsed again below, where nothing catches a JSON
  // error.
  if (!IsShortObject(content)) throw Refusal(Refused, "This message is too long", BadRequest);
  if (!channel.isWall) {
    // A block by either of the two stops both from writing.
    if (IsBlockBetween(state, channel.first, channel.second)) {
      throw Refusal(Refused, "You can't write to this player", Forbidden);
    }
    return AddLine(state, Row(), channel.row, sender, content);
  }
  if (!MayWriteOnWall(state, sender)) throw Refusal(Refused, "You may only read here", Forbidden);
  // The flag is a text within the content, as TypedContent writes it: "True" or "False". The
  // sender sets it himself, hence the check of his role.
  const bool isImportant = EqualsIgnoringCase(Engine::JsonValue::Parse(content)["important"].ToText(), "true");
  if (isImportant && !HasRight(state, state.Get<Membership>(sender), Right::WRITE_IMPORTANT_MESSAGE)) {
    throw Refusal(Refused, "Your role doesn't allow important messages", Forbidden);
  }
  return AddLine(state, state.Get<Alliance>(channel.row), channel.row, sender, content);
}

// Sender 0 is the system. This goes past Say, so neither bans nor roles apply, and Describe leaves
// the sender's id and name empty.
void SayOnWall(State& state, const Alliance& alliance, std::string_view key, const std::string& parameters) {
  AddLine(state, alliance, alliance.id, 0, KeyedContent(key, parameters));
}

Realtime::ChannelMessage Describe(const State& state, const ChatLine& line) {
  char id[24];
  // Padded to twelve digits, so that ids compared as texts keep the order of their numbers: 951
  // becomes 000000000951.
  std::snprintf(id, sizeof id, "%012lld", static_cast<long long>(line.number));
  return {.messageId = id,
          .createTime = ChatTime(line.sentAt),
          .channelId = ChannelOf(state, line).id,
          .senderId = line.sender ? ChatIdOf(state, line.sender) : "",
          .username = line.sender ? ChatNameOf(line.sender) : "",
          .content = line.content};
}

// Lines are read by their channel, which has them oldest first.
Realtime::ChannelMessageList ListMessages(const State& state, const ChatChannel& channel,
                                          const Realtime::ListChannelMessages& wanted) {
  // A cursor that is no number means a start from the matching end: the oldest line forwards, the
  // newest backwards.
  const std::int64_t from = Engine::ParseInt64(wanted.cursor).value_or(wanted.forward ? 0 : NoEnd);
  Rows<ChatLine> lines = state.Where(&ChatLine::channel, channel.row);
  if (wanted.forward) {
    const auto isAfter = [](std::int64_t number, const ChatLine& line) { return line.number > number; };
    lines.erase(lines.begin(), std::upper_bound(lines.begin(), lines.end(), from, isAfter));
  } else {
    const auto isBefore = [](const ChatLine& line, std::int64_t number) { return line.number < number; };
    lines.erase(std::lower_bound(lines.begin(), lines.end(), from, isBefore), lines.end());
  }
  Realtime::ChannelMessageList page;
  // If there is nothing to take, the reader gets his own cursor back and can ask again from the
  // same place.
  page.cacheableCursor = wanted.cursor;
  bool isMore = false;
  TakePage(lines, wanted.forward, wanted.limit, page.cacheableCursor, isMore,
           [&](const ChatLine& line) { page.messages.push_back(Describe(state, line)); });
  if (isMore) page.nextCursor = page.cacheableCursor;
  return page;
}

// ---------------------------------------------------------------- Notifications

FIELDS_DEFINED(ChatNotice, Row, number, code, subject, content, sender, sentAt)

void Notify(State& state, int airline, ChatNotice notice) {
  // The notice comes by value: its id, number and time are set here, whatever the caller put
  // there.
  if (FindRival(airline)) return;  // he reads none
  notice.id = state.NewId();
  notice.number = notice.id;
  notice.sentAt = state.Now();
  state.Add(OwnerRow(airline), notice);
}

Realtime::Notification Describe(const State& state, const ChatNotice& notice) {
  return {.id = Format("notice{0}", notice.id),
          .subject = notice.subject,
          .content = notice.content,
          .code = notice.code,
          .senderId = notice.sender ? ChatIdOf(state, notice.sender) : "",
          .createTime = ChatTime(notice.sentAt)};
}

Realtime::NotificationList ListNotices(const State& state, int airline, const Realtime::ListNotifications& wanted) {
  const std::int64_t from = Engine::ParseInt64(wanted.cursor).value_or(0);
  Rows<ChatNotice> notices = state.AllOf<ChatNotice>(OwnerRow(airline));
  // Read forwards only, and the notice at the cursor counts as read.
  std::erase_if(notices, [&](const ChatNotice& notice) { return notice.number <= from; });
  Realtime::NotificationList page;
  page.cacheableCursor = wanted.cursor;
  bool isMore = false;
  TakePage(notices, true, wanted.limit, page.cacheableCursor, isMore,
           [&](const ChatNotice& notice) { page.notifications.push_back(Describe(state, notice)); });
  return page;
}

// ---------------------------------------------------------------- What the wall tells by itself

namespace {

// What is added follows the name directly within the object, so it must begin with a comma and be
// valid JSON: {"%name%":"Ada","%format-dollar_amount%":"500"}.
std::string Named(const State& state, int airline, std::string_view more = {}) {
  return Format(R"({{"%name%":{0}{1}}})", Engine::ToJson(CarrierOf(state, airline).name), more);
}

void TellOfNewMember(State& state, const Alliance& alliance, const Membership& member) {
  SayOnWall(state, alliance, "nakama.memberJoined", Named(state, member.id));
}
HOOK(MemberJoined, TellOfNewMember)

void TellOfLeaver(State& state, const Alliance& alliance, const Membership& member) {
  SayOnWall(state, alliance, "nakama.memberLeft", Named(state, member.id));
  // Takes away all his bans, whichever alliance they name, so he can write again if he comes back.
  for (const WallBan& ban : state.AllOf<WallBan>(OwnerRow(member.id))) state.Remove(ban);
}
HOOK(MemberLeaving, TellOfLeaver)

void TellOfDonation(State& state, const Alliance& alliance, const Membership& donor, Money amount) {
  SayOnWall(state, alliance, "nakama.memberDonated",
            Named(state, donor.id, Format(R"(,"%format-dollar_amount%":"{0}")", amount)));
}
HOOK(MemberDonated, TellOfDonation)

}  // namespace

}  // namespace Local
