/*
 * Converts chat messages between the realtime service, the database rows and the JSON texts inside
 * them. Incoming messages and notifications become rows through the FromNakama methods, while the
 * ToMessageContent functions write the content that UnpackMessageContent can read back. Content
 * that cannot be parsed gives empty fields instead of a failure. Intro and outro messages are made
 * here too, with fixed ids and extreme times that put them at the ends of a list.
 */
#include "game/chat/store/Messages.h"

#include <tuple>

#include "engine/reflect/Json.h"
#include "engine/reflect/JsonMember.h"
#include "game/foundation/storage/SQLHerald.h"
#include "game/world/records/Realtime.h"

namespace Murmurat {

// Orders by time, then by id, the two keys that the history queries page by. Two messages with the
// same time and id are neither before the other, as a strict order for sorting requires.
bool IsBefore(const IMessage& a, const IMessage& b) {
  const DateTime timeOfA = a.CreateTime();
  const DateTime timeOfB = b.CreateTime();
  return timeOfA == timeOfB ? a.ID() < b.ID() : timeOfA < timeOfB;
}

namespace DatabaseData {
namespace {

// What a sender's client writes: a flat object of texts.
struct Content {
  std::string message;
  // Travels as the text "True" or "False", not as a JSON boolean, so it is read as a string and
  // compared later.
  std::string important;
  std::string repliedMessage;
  std::string key;

  FIELDS(Content, void, message, important, repliedMessage, key)
};

struct NotificationContent {
  std::string key;
  std::string category;
  // Stays -1 when the content cannot be parsed.
  int characterId = -1;
  int viewType = -1;

  FIELDS(NotificationContent, void, key, category, characterId, viewType)
};

using ContentWriter = OrderedMap<std::string, std::optional<std::string>>;

// Takes the map by value, so it can add the members common to both kinds of content. The text
// "hi", not important and without a reply, gives message "hi" and important "False";
// repliedMessage is left out, which reads back as empty.
std::string WriteContent(ContentWriter content, bool isImportant, const std::string& replyingMessage) {
  content.Set("important", isImportant ? "True" : "False");
  if (!replyingMessage.empty()) content.Set("repliedMessage", replyingMessage);
  return Engine::ToJson(content);
}

const DateTime FirstMoment = DateTime::Min().WithKind(DateKind::Utc);
const DateTime LastMoment = DateTime::Max().WithKind(DateKind::Utc);

}  // namespace

// Parses on the first call and keeps the result; later calls ignore `text`, so the time of a
// message must be set before it is first asked for. A text that is no date counts as the earliest
// moment and sorts first.
DateTime KeptTime::Of(const std::string& text) const {
  if (!_time) _time = DateTime::Parse(text).value_or(DateTime::Min()).WithKind(DateKind::Utc);
  return *_time;
}

// ToReplyString writes these names and RepliedMessage reads them, inside the content of other
// messages. Changing one would make replies already stored lose that field.
FIELDS_DEFINED(Message::Reply, void, (_id, "_id"), (_createTime, "_createTime"), (_senderId, "_senderId"),
               (_senderUsername, "_senderUsername"), (_rawInput, "_rawInput"), (_important, "_important"),
               (_key, "_key"), (_parameters, "_parameters"))

FIELDS_DEFINED(Message, void, (id, "MessageId"), (createTime, "CreateTime"), (channelId, "ChannelId"),
               (senderId, "SenderId"), (senderUsername, "SenderUsername"), (rawInput, "RawInput"),
               (repliedMessage, "RepliedMessage"), (important, "Important"), (key, "Key"), (parameters, "Parameters"))

FIELDS_DEFINED(CharacterMessage, void, (id, "Id"), (createTime, "CreateTime"), (keyMessage, "Key"),
               (parameters, "Parameters"), (category, "Category"), (characterId, "CharacterId"), (viewType, "ViewType"))

Ptr<Message> Message::FromNakama(const Realtime::ChannelMessage& apiMessage) {
  const auto message = Make<Message>();
  message->id = apiMessage.messageId;
  message->createTime = apiMessage.createTime;
  message->channelId = apiMessage.channelId;
  message->senderId = apiMessage.senderId;
  // An empty name is not copied, so the field keeps its initial value.
  if (!apiMessage.username.empty()) message->senderUsername = apiMessage.username;
  message->UnpackMessageContent(apiMessage.content);
  return message;
}

void Message::UnpackMessageContent(const std::string& content) {
  const auto unpacked = Engine::TryFromJson<Content>(content).value_or(Content());
  rawInput = unpacked.message;
  // Accepts any casing, such as "True" or "true"; a missing member or any other text means not
  // important.
  important = EqualsIgnoringCase(unpacked.important, "true");
  repliedMessage = unpacked.repliedMessage;
  key = unpacked.key;
  // Taken from the content on its own, since Content has no field for it; when it is absent the
  // parameters are empty.
  parameters = Engine::JsonMember(content, "parameters").value_or("");
}

Ptr<Message::Reply> Message::RepliedMessage() const {
  const auto reply = Engine::TryFromJson<Reply>(repliedMessage);
  // Gives null both for text that cannot be parsed and for an object without an id, so a caller
  // needs only one check.
  return reply && !reply->_id.empty() ? Make<Reply>(*reply) : nullptr;
}

// Leaves out the reply that this message may itself carry, so quotes do not nest: an answer to an
// answer holds one level only.
std::string Message::ToReplyString() const {
  Reply reply;
  reply._id = id;
  reply._createTime = createTime;
  reply._senderId = senderId;
  reply._senderUsername = SenderUsername();
  reply._rawInput = rawInput;
  reply._important = important;
  reply._key = key;
  reply._parameters = parameters;
  return Engine::ToJson(reply);
}

Ptr<Message> Message::CreateMessage(const std::string& key, const std::string& parameters, std::string_view prefixId,
                                    const std::string& channelId, const DateTime& createMessageDateTime) {
  const auto message = Make<Message>();
  // The id depends on prefix and channel alone: "introMessage" and channel "abc" give
  // "introMessage_abc" each time, so a message made again can be recognised as the same one.
  message->id = Format("{0}_{1}", prefixId, channelId);
  message->createTime = SQLHerald::ToSqlString(createMessageDateTime);
  message->showDate = false;
  message->channelId = channelId;
  message->key = key;
  message->parameters = parameters;
  return message;
}

Ptr<Message> Message::CreateIntroMessage(const std::string& key, const std::string& parameters,
                                         const std::string& channelId) {
  // The earliest moment sorts it ahead of real messages, as the latest one puts the outro behind
  // them.
  return CreateMessage(key, parameters, "introMessage", channelId, FirstMoment);
}
Ptr<Message> Message::CreateOutroMessage(const std::string& key, const std::string& parameters,
                                         const std::string& channelId) {
  return CreateMessage(key, parameters, "outroMessage", channelId, LastMoment);
}

Ptr<CharacterMessage> CharacterMessage::FromNakama(const Realtime::Notification& notification) {
  const auto content = Engine::TryFromJson<NotificationContent>(notification.content).value_or(NotificationContent());
  const auto message = Make<CharacterMessage>();
  message->id = notification.id;
  message->createTime = notification.createTime;
  message->keyMessage = content.key;
  message->parameters = Engine::JsonMember(notification.content, "parameters").value_or("");
  message->category = content.category;
  message->characterId = content.characterId;
  message->viewType = content.viewType;
  return message;
}

Ptr<CharacterMessage> CharacterMessage::CreateIntroMessage(int characterId, const std::string& key,
                                                           const std::string& parameters) {
  const auto message = Make<CharacterMessage>();
  // One id for each character, such as "introMessage_7" for character 7.
  message->id = Format("introMessage_{0}", characterId);
  message->createTime = SQLHerald::ToSqlString(FirstMoment);
  message->showDate = false;
  message->keyMessage = key;
  message->parameters = parameters;
  message->characterId = characterId;
  message->viewType = MessageView;
  return message;
}

const std::string& CharacterMessage::RawInput() const {
  // Static because a reference is returned, which must stay valid after the call. The content of
  // these messages is a key with parameters, not typed text.
  static const std::string nothing;
  return nothing;
}

std::string Messages::ToMessageContent(const std::string& rawInput, bool isImportant,
                                       const std::string& replyingMessage) {
  return WriteContent({{"message", rawInput}}, isImportant, replyingMessage);
}

std::string Messages::ToMessageContentWithKey(const std::string& key, const std::optional<std::string>& parameters,
                                              bool isImportant, const std::string& replyingMessage) {
  // The message member is written empty, so rawInput is empty after unpacking and the key carries
  // the content.
  return WriteContent({{"message", ""}, {"key", key}, {"parameters", parameters}}, isImportant, replyingMessage);
}

// Text that cannot be read as a map of strings gives an empty map; {"name":"Ann"} gives one entry.
OrderedMap<std::string, std::string> CharacterMessages::ExtractParameters(const std::string& parameters) {
  return Engine::TryFromJson<OrderedMap<std::string, std::string>>(parameters)
      .value_or(OrderedMap<std::string, std::string>());
}

}  // namespace DatabaseData
}  // namespace Murmurat
