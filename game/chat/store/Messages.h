#pragma once

#include <compare>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"

namespace Realtime {
struct ChannelMessage;
struct Notification;
}  // namespace Realtime

namespace Murmurat {

// Where a message stands in its conversation. Those of one second are in the order of their ids.
struct MessagePosition {
  std::string time;  // as the database writes it
  std::string id;

  // Behind every message of that time.
  static MessagePosition AfterAllOf(std::string time) { return {std::move(time), "\U0010FFFF"}; }
  auto operator<=>(const MessagePosition&) const = default;
};

// What every message that is shown can tell. A message never changes: a newer version takes its place.
class IMessage {
 public:
  virtual ~IMessage() = default;

  virtual const std::string& ID() const = 0;
  virtual DateTime CreateTime() const = 0;  // utc; the earliest when it can't be read
  virtual bool ShowDate() const = 0;
  virtual std::string ChannelId() const = 0;
  virtual std::string SenderUsername() const = 0;  // empty: the system speaks
  virtual const std::string& UnformattedContent() const = 0;
  virtual bool IsImportant() const = 0;

  bool SameAs(const IMessage& other) const { return ID() == other.ID(); }
};

// In order of time, then of id.
bool IsBefore(const IMessage& a, const IMessage& b);

// What a shown text is made of: what somebody typed, or a key with its parameters.
class ITextMessage {
 public:
  virtual ~ITextMessage() = default;

  virtual const std::string& RawInput() const = 0;
  virtual const std::string& Key() const = 0;
  virtual const std::string& Parameters() const = 0;  // JSON
};

namespace DatabaseData {

// A time that is read once: lists compare it over and over.
class KeptTime {
 public:
  DateTime Of(const std::string& text) const;

 private:
  mutable std::optional<DateTime> _time;
};

class Message : public IMessage, public ITextMessage {
 public:
  // The copy of a message that an answer takes along.
  class Reply : public ITextMessage {
   public:
    const std::string& ID() const { return _id; }
    DateTime CreateTime() const { return _time.Of(_createTime); }
    const std::string& SenderId() const { return _senderId; }
    const std::string& SenderUsername() const { return _senderUsername; }
    const std::string& RawInput() const override { return _rawInput; }
    bool Important() const { return _important; }
    const std::string& Key() const override { return _key; }
    const std::string& Parameters() const override { return _parameters; }

    FIELDS_DECLARED(Reply)

   private:
    friend class Message;
    std::string _id;
    std::string _createTime;
    std::string _senderId;
    std::string _senderUsername;
    std::string _rawInput;
    bool _important = false;
    std::string _key;
    std::string _parameters;
    KeptTime _time;
  };

  static Ptr<Message> FromNakama(const Realtime::ChannelMessage& apiMessage);
  // They stand before and behind all others of a conversation, and are neither stored nor sent. The parameters are a
  // JSON object of texts.
  static Ptr<Message> CreateIntroMessage(const std::string& key, const std::string& parameters,
                                         const std::string& channelId);
  static Ptr<Message> CreateOutroMessage(const std::string& key, const std::string& parameters,
                                         const std::string& channelId);

  const std::string& ID() const override { return id; }
  DateTime CreateTime() const override { return _time.Of(createTime); }
  bool ShowDate() const override { return showDate; }
  std::string ChannelId() const override { return channelId; }
  std::string SenderUsername() const override { return senderUsername.value_or(""); }
  const std::string& UnformattedContent() const override { return rawInput; }
  bool IsImportant() const override { return important; }
  const std::string& RawInput() const override { return rawInput; }
  const std::string& Key() const override { return key; }
  const std::string& Parameters() const override { return parameters; }
  Ptr<Reply> RepliedMessage() const;  // that it answers; none when there is none, or when it can't be read
  std::string ToReplyString() const;

  std::string id;
  std::string createTime;
  bool showDate = true;  // not stored
  std::string channelId;
  std::string senderId;
  std::optional<std::string> senderUsername;
  std::string rawInput;
  bool important = false;
  std::string repliedMessage;  // JSON
  std::string key;
  std::string parameters;  // JSON

  FIELDS_DECLARED(Message)

 private:
  static Ptr<Message> CreateMessage(const std::string& key, const std::string& parameters, std::string_view prefixId,
                                    const std::string& channelId, const DateTime& createMessageDateTime);
  void UnpackMessageContent(const std::string& content);

  KeptTime _time;
};

// What one whom the game plays says to the player.
class CharacterMessage : public IMessage, public ITextMessage {
 public:
  enum NotificationView { MessageView = 0, SystemMessage = 1 };

  static Ptr<CharacterMessage> FromNakama(const Realtime::Notification& notification);
  static Ptr<CharacterMessage> CreateIntroMessage(int characterId, const std::string& key,
                                                  const std::string& parameters);

  const std::string& ID() const override { return id; }
  DateTime CreateTime() const override { return _time.Of(createTime); }
  bool ShowDate() const override { return showDate; }
  std::string ChannelId() const override { return Engine::WriteNumber(characterId); }
  std::string SenderUsername() const override { return ChannelId(); }
  const std::string& UnformattedContent() const override { return keyMessage; }
  bool IsImportant() const override { return false; }
  const std::string& RawInput() const override;  // always empty
  const std::string& Key() const override { return keyMessage; }
  const std::string& Parameters() const override { return parameters; }
  bool IsSystemMessage() const { return viewType == SystemMessage; }

  std::string id;
  std::string createTime;
  bool showDate = true;  // not stored
  std::string keyMessage;
  std::string parameters;  // JSON
  std::string category;
  int characterId = -1;
  int viewType = -1;

  FIELDS_DECLARED(CharacterMessage)

 private:
  KeptTime _time;
};

namespace Messages {

// Which ones of the alliance's wall are shown.
enum class Selector { All = 0, ExcludingSystemMessages = 10, Important = 20, Mentions = 30 };

// What is sent. A reply is that message's ToReplyString(), or empty.
std::string ToMessageContent(const std::string& rawInput, bool isImportant, const std::string& replyingMessage = {});
std::string ToMessageContentWithKey(const std::string& key, const std::optional<std::string>& parameters,
                                    bool isImportant, const std::string& replyingMessage = {});

}  // namespace Messages

namespace CharacterMessages {

// Of a message with a key: what takes the place of what. Anything but a JSON object is none at all.
OrderedMap<std::string, std::string> ExtractParameters(const std::string& parameters);

}  // namespace CharacterMessages

}  // namespace DatabaseData

using DatabaseData::CharacterMessage;
using DatabaseData::Message;

}  // namespace Murmurat
