// What a message shows: who wrote it, when, what it says, and what it answers.
#include "engine/ui/Arrange.h"
#include "game/alliances/state/AllianceStore.h"
#include "game/chat/manager/ChatManager.h"
#include "game/chat/manager/TheChat.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/views/ModelViews.h"

namespace {

using Murmurat::CharacterMessage;
using Murmurat::CVCharacter;
using Murmurat::CVUser;
using Murmurat::IMessage;
using Murmurat::ITextMessage;
using Murmurat::Message;

ChatManager& TheManager() { return TheStore<ChatManager>(); }

// ---------------------------------------------------------------- Who is who

// On top of the chat's screens: all whom the chat has heard of, by their user names.
class CVUsersDataHolder : public Component {
 public:
  // What is known of him, then each change.
  Observable<CVUser> ObserveUser(const std::string& userName) const {
    // For a name not heard of yet nothing comes until he is, so callers show something of their
    // own first.
    return ObserveValueChangeForKey(_users, userName) |
           Map([](CollectionOperation, const CVUser& user) { return user; });
  }

  FIELDS(CVUsersDataHolder, Component)

 private:
  void OnCreated() override {
    TheChat().ObserveUsers() | Subscribe(Lifetime(), [this](const std::vector<CVUser>& users) { Take(users); });
    // Who has just become one may not be among the others yet.
    TheChat().ObserveFriends(ChatManager::FriendState::All) |
        Subscribe(Lifetime(), [this](const std::vector<Murmurat::FriendView>& friends) { Take(friends); });
  }

  template <class User>
  void Take(const std::vector<User>& users) {
    // Both sources write into one dictionary, and the later one wins. Nothing is removed, so
    // someone who is no longer a friend still has his name beside old messages. A FriendView has
    // to be usable as a CVUser here.
    for (const CVUser& user : users) _users.Set(user.Username, user);
  }

  Dictionary<std::string, CVUser> _users;
};
COMPONENT(CVUsersDataHolder)

class CharactersDataHolder : public Component {
 public:
  Observable<CVCharacter> ObserveCharacter(int id) const {
    return ObserveValueChangeForKey(_characters, id) |
           Map([](CollectionOperation, const CVCharacter& character) { return character; });
  }

  FIELDS(CharactersDataHolder, Component)

 private:
  void OnCreated() override {
    TheChat().ObserveCharacters() | Subscribe(Lifetime(), [this](const std::vector<CVCharacter>& characters) {
      // Characters that are missing from a later list stay known, so their messages keep their
      // names.
      for (const CVCharacter& character : characters) _characters.Set(character.Id, character);
    });
  }

  Dictionary<int, CVCharacter> _characters;
};
COMPONENT(CharactersDataHolder)

// ---------------------------------------------------------------- What it says

class MessageView : public Component {
 public:
  FIELDS(MessageView, Component)

 protected:
  void OnEnabled() override {
    // Rows are recycled, so one view shows many messages in turn. The subscription lasts only
    // while the row is enabled and is made anew the next time.
    GetModelObservableNotNull<IMessage>(this) |
        Subscribe(EnabledLifetime(), [this](const Ptr<IMessage>& message) { Show(message); });
  }
  // Called for each message that the row gets. What the one before left behind has to be
  // overwritten or cleared here, including subscriptions to its sender.
  virtual void Show(const Ptr<IMessage>& message) = 0;
  Engine::Label& Label() const { return Object()->Require<Engine::Label>(); }
};

class ChatMessageContentView : public MessageView {
  void Show(const Ptr<IMessage>& message) override {
    if (const auto text = Cast<ITextMessage>(message))
      Label().SetText(TheManager().GetFormattedText(*text, true, true));
  }
};
COMPONENT(ChatMessageContentView)

class ChatCharacterMessageContentView : public ChatMessageContentView {};
// Adds nothing to its base; it is only registered as a component of its own.
COMPONENT(ChatCharacterMessageContentView)

class ChatMessageSenderView : public MessageView {
  void Show(const Ptr<IMessage>& message) override {
    // The name is copied into the callback, which may run long after the row has got another
    // message.
    const std::string sender = message->SenderUsername();
    const auto show = [this, sender](const std::string& name) { Label().SetText(sender + " - " + name); };
    // This must come before the subscription, since a user who is already known may be reported at
    // once and would be overwritten. The label goes from "ann7 - Unknown" to "ann7 - Ann Lee".
    show("Unknown");
    // Setting the slot ends the subscription for the former sender, whose later changes would
    // otherwise be written into this row.
    _user.Set(Object()->RequireUpward<CVUsersDataHolder>(true).ObserveUser(sender) |
              Subscribe([show](const CVUser& user) { show(user.CeoName); }));
  }
  void OnDisabled() override { _user.Clear(); }

  LifetimeSlot _user;
};
COMPONENT(ChatMessageSenderView)

class ChatCharacterMessageSenderView : public MessageView {
  void Show(const Ptr<IMessage>& message) override {
    // Messages that aren't a character's are left alone, as only these carry the id that the name
    // is looked up by.
    const auto said = Cast<CharacterMessage>(message);
    if (!said) return;
    _character.Set(Object()->RequireUpward<CharactersDataHolder>(true).ObserveCharacter(said->characterId) |
                   Subscribe([this](const CVCharacter& character) { Label().SetText(character.Name); }));
  }
  void OnDisabled() override { _character.Clear(); }

  LifetimeSlot _character;
};
COMPONENT(ChatCharacterMessageSenderView)

// Only on the alliance's wall.
class ChatMessageItemRoleNameView : public MessageView {
 public:
  FIELDS(ChatMessageItemRoleNameView, MessageView, _allianceConversationScreen)

 private:
  void Show(const Ptr<IMessage>& message) override {
    // Both the text and the subscription are cleared before the check below. Otherwise a recycled
    // row could keep the role of its former sender, or get it later.
    Label().SetText("");
    _user.Clear();
    if (!_allianceConversationScreen->IsVisible().Value()) return;
    _user.Set(Object()->RequireUpward<CVUsersDataHolder>(true).ObserveUser(message->SenderUsername()) |
              Subscribe([this](const CVUser& user) {
                // Not everyone has a role; without one the label stays empty.
                if (user.AllianceRoleName) Label().SetText(*user.AllianceRoleName);
              }));
  }
  void OnDisabled() override { _user.Clear(); }

  Ref<ScreenElement> _allianceConversationScreen;
  LifetimeSlot _user;
};
COMPONENT(ChatMessageItemRoleNameView)

// By the server's clock; only what is shown is in the zone of the device.
std::string WhenText(const DateTime& created) {
  const DateTime now = Single<ServerTime>().Time();
  const TimeSpan elapsed = now - created;
  // A message whose time is slightly ahead of the server's clock has a negative age and lands here
  // as well.
  if (elapsed < TimeSpan(0, 1, 0)) return Translation("Duration/JustNow");
  if (elapsed < TimeSpan(1, 0, 0)) {
    // Minutes are rounded, not cut: 90 seconds give 2, and 59 minutes and 40 seconds give 60.
    return Wording::Sentence("Duration/MinutesAgo", {{"#TIME", WriteNumber(std::lround(elapsed.TotalMinutes()))}});
  }
  const DateTime shown = created.ToLocal();
  // Days are compared in the device's zone, after the check for the last hour. At half past
  // midnight, a message that is 80 minutes old is from yesterday, while one of 40 minutes still
  // counts in minutes.
  const DateTime today = now.ToLocal().Date();
  const std::string time = CVTools::GetStringFormatedFromDateWithFormat("hh:mm tt", shown);
  const auto withTime = [&](std::string_view key) { return Wording::Sentence(key, {{"#TIME", time}}); };
  if (shown.Date() == today) return withTime("Duration/TodayAt");
  if (shown.Date() == today.AddDays(-1)) return withTime("Duration/YesterdayAt");
  // The time has been filled in already, and the date goes into the same sentence afterwards.
  return ReplaceAll(withTime("Duration/DateAt"), "#DATE",
                    CVTools::GetStringFormatedFromDateWithFormat("dd/MM/yyyy", shown));
}

class ChatMessageItemDateView : public MessageView {
  void Show(const Ptr<IMessage>& message) override {
    // The text is made when the message is shown and doesn't tick on: "2 minutes ago" stays until
    // the row shows a message again.
    Label().SetText(message->ShowDate() ? WhenText(message->CreateTime()) : "");
  }
};
COMPONENT(ChatMessageItemDateView)

// ---------------------------------------------------------------- How it looks

// The player's own stand at the right.
class ChatMessageLeftRightAlignView : public MessageView {
 public:
  FIELDS(ChatMessageLeftRightAlignView, MessageView, _leftCorner, _rightCorner, _row)

 private:
  void Show(const Ptr<IMessage>& message) override {
    // One corner is on at a time, the one on the side where the bubble stands. Both are set each
    // time, because the row may have shown the other side before.
    const bool isMine = Murmurat::IMessageExtensions::IsFromMe(*message, TheChat());
    _row->SetAlignment(isMine ? Engine::Align::UpperRight : Engine::Align::UpperLeft);
    _leftCorner->SetActive(!isMine);
    _rightCorner->SetActive(isMine);
  }

  Ref<Engine::Object> _leftCorner;
  Ref<Engine::Object> _rightCorner;
  Ref<Engine::LayoutGroup> _row;
};
COMPONENT(ChatMessageLeftRightAlignView)

class ChatMessageBackgroundView : public MessageView {
 public:
  FIELDS(ChatMessageBackgroundView, MessageView, _standardMessageMat, _importantMessageMat, _corners)

 private:
  void Show(const Ptr<IMessage>& message) override {
    Object()->Require<Engine::Image>().SetSprite(
        (message->IsImportant() ? _importantMessageMat : _standardMessageMat).Get());
    for (const Ref<Engine::Object>& corner : _corners) corner->SetActive(!message->IsImportant());
  }

  Ref<Engine::Sprite> _standardMessageMat;
  Ref<Engine::Sprite> _importantMessageMat;
  std::vector<Ref<Engine::Object>> _corners;  // that would stand out of the important one's frame
};
COMPONENT(ChatMessageBackgroundView)

class ChatMessageSenderColorView : public MessageView {
 public:
  FIELDS(ChatMessageSenderColorView, MessageView, _standardColor, _importantColor)

 private:
  void Show(const Ptr<IMessage>& message) override {
    Label().SetColor(message->IsImportant() ? _importantColor : _standardColor);
  }

  Color _standardColor;
  Color _importantColor;
};
COMPONENT(ChatMessageSenderColorView)

class ChatMessageInnerReplyView : public Component {
 public:
  FIELDS(ChatMessageInnerReplyView, Component, _userLabel, _message)

 private:
  void OnCreated() override {
    // Bound to the whole lifetime, as this switches off its own object when there is nothing to
    // quote. Bound to the enabled time, it would miss the next message that has a reply.
    GetModelObservableNotNull<IMessage>(this) | Subscribe(Lifetime(), [this](const Ptr<IMessage>& message) {
      // Only a Message can quote another; for other kinds the cast gives null and the quote is
      // hidden.
      const auto answer = Cast<Message>(message);
      const auto replied = answer ? answer->RepliedMessage() : nullptr;
      Object()->SetActive(replied != nullptr);
      // Cleared even when nothing is quoted, so that a change of the former quoted user no longer
      // writes into this label.
      _user.Clear();
      if (replied) Show(*replied);
    });
  }

  void Show(const Message::Reply& replied) {
    _message->SetText(TheManager().GetFormattedText(replied, true, true));
    // The user name stands in until the user is known; then the label reads like "#12 - Ann Lee".
    _userLabel->SetText(replied.SenderUsername());
    _user.Set(Object()->RequireUpward<CVUsersDataHolder>(true).ObserveUser(replied.SenderUsername()) |
              Subscribe([this](const CVUser& user) {
                _userLabel->SetText(Format("#{0} - {1}", user.AirlineId, user.CeoName));
              }));
  }

  Ref<Engine::Label> _userLabel;
  Ref<Engine::Label> _message;
  LifetimeSlot _user;
};
COMPONENT(ChatMessageInnerReplyView)

// Around the message that is being answered.
class ChatMessageReplySelectedView : public Component {
 public:
  FIELDS(ChatMessageReplySelectedView, Component, _repliedMessage)

 private:
  void OnEnabled() override {
    // Either side can change: the row gets another message, or the player picks another one to
    // answer or none.
    CombineLatest(GetModelObservableNotNull<IMessage>(this), Observable<Ptr<Message>>(_repliedMessage->Property())) |
        Subscribe(EnabledLifetime(), [this](const Ptr<IMessage>& message, const Ptr<Message>& replied) {
          // Only the image is switched, not the object, which would end this subscription with it.
          // The messages are compared by id, so another object for the same message is marked too.
          Object()->Require<Engine::Image>().SetEnabled(replied && replied->ID() == message->ID());
        });
  }

  Ref<ChatMessageReactiveVariable> _repliedMessage;
};
COMPONENT(ChatMessageReplySelectedView)

// A bubble is as wide as what is in it, up to a limit; its height follows from the texts by itself. It stands behind
// them in the tree, so that they know the message before.
class ChatMessageResizerView : public Component {
 public:
  FIELDS(ChatMessageResizerView, Component, _bubble, _texts, _foot, _minimumWidth, _maximumWidth, _padding)

 private:
  void OnEnabled() override {
    GetModelObservableNotNull<IMessage>(this) | Subscribe(EnabledLifetime(), [this] { Resize(); });
  }

  static constexpr float FootSpacing = 32;

  void Resize() {
    // Each label of the foot counts with its spacing, the last one too. With a padding of 20 and
    // labels of 100 and 60, the foot needs 20 + 132 + 92 = 244.
    float foot = _padding;
    for (const Ref<Engine::Label>& text : _foot) foot += text->PreferredSize().x + FootSpacing;
    float width = std::max(_minimumWidth, foot);
    for (const Ref<Engine::Label>& text : _texts) {
      // A hidden text, such as a quote that is switched off, may still hold the words of an
      // earlier message and would make the bubble too wide.
      if (text->Object()->ActiveInHierarchy()) width = std::max(width, text->PreferredSize().x + _padding);
    }
    // The upper limit is applied last, so it wins over everything, even a larger minimum. With a
    // foot of 244, a text of 300 and a padding of 20 the bubble wants 320; a maximum of 280 makes
    // it 280, and the text has to wrap.
    _bubble->SetWidth(std::min(std::ceil(width), _maximumWidth));
  }

  Ref<Engine::Rect> _bubble;
  std::vector<Ref<Engine::Label>> _texts;
  std::vector<Ref<Engine::Label>> _foot;  // those that stand side by side
  float _minimumWidth = 0;
  float _maximumWidth = 0;
  float _padding = 0;  // beside the texts
};
COMPONENT(ChatMessageResizerView)

}  // namespace
