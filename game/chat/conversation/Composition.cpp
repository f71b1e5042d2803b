// Writing: the field and its button, the mark of important messages, and the message that is answered.
#include "engine/ui/Arrange.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/UICanvas.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/Roles.h"
#include "game/chat/conversation/OpenConversation.h"
#include "game/chat/manager/ChatErrorHelper.h"
#include "game/chat/manager/ChatTracking.h"
#include "game/chat/manager/TheChat.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/foundation/utils/TouchScreenKeyboardUtils.h"
#include "game/ui/inputs/BaseInputField.h"
#include "game/ui/navigation/BaseControls.h"

namespace {

using Murmurat::BaseConversation;
using Murmurat::ConversationType;
using Murmurat::Message;
using Item = Ptr<ConversationDataItem>;

// ---------------------------------------------------------------- Important messages

class ChatIsMessageToSendImportantDataHolder : public Component {
 public:
  // The one place where the mark is kept: the toggle writes it, the text colour follows it, and
  // the send button reads it when a message goes out.
  const ReadOnlyProperty<bool>& IsImportant() const { return _isImportant; }
  void SetIsImportant(bool value) { _isImportant.SetValue(value); }

  FIELDS(ChatIsMessageToSendImportantDataHolder, Component, _conversationData)

 private:
  void OnCreated() override {
    // A mark set for one conversation must not slip into the next, so a change of conversation
    // takes it back.
    _conversationData->Property() | Subscribe(Lifetime(), [this] { SetIsImportant(false); });
  }

  Ref<ConversationDataReactiveVariable> _conversationData;
  Property<bool> _isImportant;
};
COMPONENT(ChatIsMessageToSendImportantDataHolder)

using ImportantData = ChatIsMessageToSendImportantDataHolder;

class ChatMessageImportantToggle : public BaseToggle {
 public:
  FIELDS(ChatMessageImportantToggle, BaseToggle)

 private:
  void OnCreated() override {
    BaseToggle::OnCreated();
    _isImportantData = &Object()->RequireUpward<ImportantData>(true);
    // The other direction of OnValueChanged: when the holder drops the mark by itself, as it does
    // for another conversation, the toggle goes off too.
    _isImportantData->IsImportant() | Subscribe(Lifetime(), [this](bool isOn) { SetOn(isOn, false); });
  }
  void OnValueChanged(bool value) override { _isImportantData->SetIsImportant(value); }

  Ref<ImportantData> _isImportantData;
};
COMPONENT(ChatMessageImportantToggle)

class AllianceConversationImportantMessageButtonDisplayView : public Component {
 public:
  FIELDS(AllianceConversationImportantMessageButtonDisplayView, Component, _conversationData)

 private:
  void OnCreated() override {
    using Role = Models::Alliance::Role;
    // Nothing arrives until all three sources have given a value; after that a change in one of
    // them decides anew with the latest of the others.
    CombineLatest(Observable<Item>(_conversationData->Property()),
                  Observable<Ptr<Role>>(TheStore<AlliancesRolesDataScriptable>().AirlineRoleProperty()),
                  ReadOnlyStates(*_conversationData)) |
        Subscribe(Lifetime(), [this](const Item& item, const Ptr<Role>& role, bool isReadOnly) {
          // Needs an alliance conversation that can be written in and a role with the right. The
          // role may be null, so it is tested before HasRight gets it.
          Object()->SetActive(Cast<AllianceConversationDataItem>(item) && !isReadOnly && role &&
                              RolesExtensions::HasRight(role, AlliancesRight::Rights::WRITE_IMPORTANT_MESSAGE));
        });
  }

  Ref<ConversationDataReactiveVariable> _conversationData;
};
COMPONENT(AllianceConversationImportantMessageButtonDisplayView)

class ChatMessageInputFieldTextColorView : public Component {
 public:
  FIELDS(ChatMessageInputFieldTextColorView, Component, _standardColor, _importantColor, _text)

 private:
  void OnCreated() override {
    // The holder sits on an object further up, which the toggle and the send button look up in the
    // same way, so all of them share one mark.
    Object()->RequireUpward<ImportantData>(true).IsImportant() | Subscribe(Lifetime(), [this](bool isImportant) {
      _text->SetColor(isImportant ? _importantColor : _standardColor);
    });
  }

  Color _standardColor;
  Color _importantColor;
  Ref<Engine::Label> _text;
};
COMPONENT(ChatMessageInputFieldTextColorView)

// ---------------------------------------------------------------- Answers

// On a message: who holds it for half a second answers it, and who does so again doesn't.
class ChatMessageReplyButton : public Component, public Engine::TouchHandler {
 public:
  void OnTouch(Engine::PointerEvent& event) override {
    // Each touch puts its own timer into the slot, so the half second counts from the latest one.
    // The finger's id is copied because the event may be gone when the timer fires.
    _pressDisposable.Set(Timer(Seconds(LongPress)) | Subscribe([this, finger = event.id] {
                           // Letting go doesn't stop the timer; whether the finger still rests
                           // there is asked once, when the time is up.
                           if (IsStillHeld(finger)) OnLongPress(_message);
                         }));
  }
  void OnLongPress(const Ptr<Message>& message) const {
    // There may be no message yet, and one that shows no date can't be answered.
    if (!message || !message->ShowDate()) return;
    const Ptr<Message>& replied = _repliedMessage->Value();
    // Holding message A sets A as the answered one, holding B then switches to B, and holding B
    // once more sets null and ends the answer.
    _repliedMessage->SetValue(replied && replied->SameAs(*message) ? nullptr : message);
  }

  FIELDS(ChatMessageReplyButton, Component, _repliedMessage)

 private:
  static constexpr double LongPress = 0.5;

  void OnEnabled() override {
    GetModelObservable<Murmurat::IMessage>(this) | CastSafe<Message>() |
        Subscribe(EnabledLifetime(), [this](const Ptr<Message>& message) {
          _pressDisposable.Clear();  // the row shows another one by now
          _message = message;
        });
  }
  // A timer left running could pick a message from a row that is no longer shown.
  void OnDisabled() override { _pressDisposable.Clear(); }

  // A finger that has left, or drags the list, holds nothing.
  static bool IsStillHeld(int finger) {
    const auto& all = Single<Engine::Pointers>().All();
    return std::ranges::any_of(all,
                               [finger](const Engine::PointerEvent& one) { return one.id == finger && !one.dragging; });
  }

  Ref<ChatMessageReactiveVariable> _repliedMessage;
  Ptr<Message> _message;
  LifetimeSlot _pressDisposable;
};
COMPONENT(ChatMessageReplyButton)

// Over the field: what is answered, with a cross to let it be.
class WriteFieldReplyImageView : public Component {
 public:
  // Only the shared variable is changed; the subscription in OnEnabled hears the null and hides
  // the content.
  void Forget() { _replyingMessage->SetValue(nullptr); }

  FIELDS(WriteFieldReplyImageView, Component, _replyingMessage, _content, _text)
  OPERATIONS(WriteFieldReplyImageView, Forget)

 private:
  void OnEnabled() override {
    _replyingMessage->Property() | Subscribe(EnabledLifetime(), [this](const Ptr<Message>& message) {
      // The content has to be another object than the one with this component: the subscription
      // lasts only while this one is enabled, and hiding itself would leave nobody to show it
      // again.
      _content->SetActive(message != nullptr);
      if (message) _text->SetText(TheStore<ChatManager>().GetFormattedText(*message, true, true));
    });
  }

  Ref<ChatMessageReactiveVariable> _replyingMessage;
  Ref<Engine::Object> _content;
  Ref<Engine::Label> _text;
};
COMPONENT(WriteFieldReplyImageView)

// ---------------------------------------------------------------- The field

// Shows names where numbers were typed.
class InputFieldMessageFormatter : public BaseInputField {
 public:
  FIELDS(InputFieldMessageFormatter, BaseInputField)

 private:
  using ShownText = Engine::InputField::ShownText;

  void OnCreated() override {
    BaseInputField::OnCreated();
    // Only the display is replaced. The field's own text keeps the numbers as typed, and that is
    // what the send button reads.
    InputField().SetDisplay([](const std::string& text) { return Formatted(text); });
  }
  void OnValueChanged(const std::string&) override {}

  static ShownText Formatted(const std::string& text) {
    // Besides the text to show, the result tells which stretches of the typed text were replaced
    // and how long each replacement is, so that positions in one can be related to the other.
    ShownText shown{TheChat().FormatMessageTextDisablingRichText(text, true, false), {}};
    for (const Murmurat::ChatMention& mention : TheChat().FindMentions(text)) {
      // One character more than the key belongs to a mention. A key of four digits found at 3
      // gives the stretch from 3 to 8, and a shown name of six bytes makes its third value 6.
      const std::size_t length = mention.Key.size() + 1;
      for (const std::size_t start : mention.IndicesInText)
        shown.replaced.push_back({start, start + length, mention.Group->GetDisplayedText(mention.Key).size()});
    }
    // The stretches come grouped by mention, not by place: one name at 0 and 20 and another at 10
    // arrive as 0, 20, 10 and leave as 0, 10, 20.
    std::ranges::sort(shown.replaced, {}, &ShownText::Stretch::start);
    return shown;
  }
};
COMPONENT(InputFieldMessageFormatter)

// Grows with its text up to a few lines, and then scrolls.
class WritingFieldHeightView : public BaseInputField {
 public:
  FIELDS(WritingFieldHeightView, BaseInputField, _maximumHeight)

 private:
  void OnStart() override { Refresh(); }
  void OnValueChanged(const std::string&) override { Refresh(); }
  // Another width breaks the lines differently, so the height has to be measured again even when
  // the text is the same.
  void OnSizeChanged() override { Refresh(); }

  void Refresh() {
    const Engine::Label* text = InputField().TextLabel();
    // Without a width there is no telling where lines break. Nothing is set then, and the change
    // of size that brings a width calls Refresh again.
    if (!text || text->Rect().Width() <= 0) return;
    constexpr float padding = 40;
    // With the default maximum, a text 30 high wants 70 and gets 88, one of 100 gets 140, and one
    // of 300 wants 340 and gets 230.
    const float wanted = text->PreferredSize(text->Rect().Width()).y + padding;
    // The maximum set for the component must not be below 88, since std::clamp has no defined
    // result when its lower bound is above the upper one.
    Object()->GetOrAdd<Engine::LayoutSize>()->SetPreferred({-1, std::clamp(wanted, 88.f, _maximumHeight)});
    // The caret comes into view when the field has its new height.
    _resizing.Set(Timer(Frames(1)) | Subscribe([this] {
                    // The selection is set to what it already is; the call matters only for its
                    // effect on the caret.
                    InputField().Select(InputField().SelectionStart(), InputField().SelectionEnd());
                  }));
  }

  float _maximumHeight = 230;
  // Holds the timer of the latest Refresh, so several changes within one frame don't pile up.
  LifetimeSlot _resizing;
};
COMPONENT(WritingFieldHeightView)

// As high as the keyboard on the screen, so that the writing area stands on it.
class KeyboardSpace : public Component {
 public:
  FIELDS(KeyboardSpace, Component)

 private:
  void OnUpdate() override {
    const float ratio = TouchScreenKeyboardUtils::GetKeyboardHeightRatio();
    // Asked in every frame, but the layout is touched only when the ratio differs from the last
    // one. It starts at 0, so the height from the layout stays until a keyboard first shows up.
    if (std::exchange(_ratio, ratio) == ratio) return;
    Engine::Rect& rect = Engine::Rect::Of(*this);
    // The ratio is turned into canvas units through the root canvas: 0.4 on a canvas 1920 high
    // gives 768.
    rect.SetHeight(ratio * rect.RootCanvas()->Rect().Height());
  }

  float _ratio = 0;
};
COMPONENT(KeyboardSpace)

class InputFieldPlaceholderChat : public BaseInputField {
 public:
  static constexpr const char* WriteMessageKey = "Alliances/Chat/InputField/WriteAMessage";
  static constexpr const char* BannedKey = "Alliances/Chat/InputField/YouHaveBeenBanned";

  FIELDS(InputFieldPlaceholderChat, BaseInputField, _placeholderColor, _bannedMessageColor, _conversationData)

 private:
  void OnCreated() override {
    BaseInputField::OnCreated();
    ReadOnlyStates(*_conversationData) | Subscribe(Lifetime(), [this](bool isReadOnly) { SetPlaceholder(isReadOnly); });
  }
  void OnValueChanged(const std::string&) override {}

  void SetPlaceholder(bool readOnly) {
    // A field may come without a placeholder.
    if (!Placeholder()) return;
    Placeholder()->SetText(Translation(readOnly ? BannedKey : WriteMessageKey));
    Placeholder()->SetColor(readOnly ? _bannedMessageColor : _placeholderColor);
  }

  Color _placeholderColor;
  Color _bannedMessageColor;
  Ref<ConversationDataReactiveVariable> _conversationData;
};
COMPONENT(InputFieldPlaceholderChat)

class InputFieldReadOnlyView : public BaseInputField {
 public:
  FIELDS(InputFieldReadOnlyView, BaseInputField, _conversationData, _activeBackgroundSprite, _bannedBackgroundSprite)

 private:
  void OnCreated() override {
    BaseInputField::OnCreated();
    ReadOnlyStates(*_conversationData) | Subscribe(Lifetime(), [this](bool isReadOnly) { SetIsReadOnly(isReadOnly); });
  }
  void OnValueChanged(const std::string&) override {}

  // Look and behaviour change together, so a field with the banned background is also one that
  // takes no typing.
  void SetIsReadOnly(bool readOnly) {
    Object()->Require<Engine::Image>().SetSprite((readOnly ? _bannedBackgroundSprite : _activeBackgroundSprite).Get());
    InputField().SetReadOnly(readOnly);
  }

  Ref<ConversationDataReactiveVariable> _conversationData;
  Ref<Engine::Sprite> _activeBackgroundSprite;
  Ref<Engine::Sprite> _bannedBackgroundSprite;
};
COMPONENT(InputFieldReadOnlyView)

class DisableOnReadOnlyConversation : public Component {
 public:
  FIELDS(DisableOnReadOnlyConversation, Component, _conversationData)

 private:
  void OnCreated() override {
    ReadOnlyStates(*_conversationData) |
        Subscribe(Lifetime(), [this](bool isReadOnly) { Object()->SetActive(!isReadOnly); });
  }

  Ref<ConversationDataReactiveVariable> _conversationData;
};
COMPONENT(DisableOnReadOnlyConversation)

// Nobody answers the game's own characters, nor whom he has blocked.
class DisableInputFieldIfNecessary : public Component {
 public:
  FIELDS(DisableInputFieldIfNecessary, Component, _conversationDataReactive)

 private:
  void OnCreated() override {
    // While there is no item the object stays as the last one left it.
    _conversationDataReactive->Property() | NotNull() |
        Subscribe(Lifetime(), [this](const Item& item) { Object()->SetActive(!SelectIsDisable(*item)); });
  }
  static bool SelectIsDisable(const ConversationDataItem& item) {
    // Without a conversation there is nothing to write to, and Type() couldn't be asked.
    if (!item.Conversation) return true;
    const ConversationType type = item.Conversation->Type();
    // The blocked state counts only in direct conversations; an alliance conversation stays open
    // whatever its access view says.
    return type == ConversationType::Character ||
           (type == ConversationType::Direct && item.AccessView == ConversationAccessView::Blocked);
  }

  Ref<ConversationDataReactiveVariable> _conversationDataReactive;
};
COMPONENT(DisableInputFieldIfNecessary)

// ---------------------------------------------------------------- Sending

// A text that couldn't be sent, until its conversation is opened again.
class UnsentText : public ReactiveSingleton {
 public:
  UnsentText() : ReactiveSingleton(true) {}
  void Drop() override {
    ReactiveSingleton::Drop();
    // Whoever comes after the drop must not find the text of the one before.
    Set("", "");
  }
  // There is room for one text: a later failure replaces an earlier one, also when that belonged
  // to another channel.
  void Set(std::string channelId, std::string text) {
    _channelId = std::move(channelId);
    _text = std::move(text);
  }
  // Hands the text out once. A second call for the same channel gets an empty string, and a call
  // for another channel leaves the text where it is.
  std::string TakeFor(const std::string& channelId) {
    return channelId == _channelId ? std::exchange(_text, {}) : std::string();
  }

 private:
  std::string _channelId;
  std::string _text;
};

// Sends what the field holds, by tap or by the keyboard's submit, one message at a time. The text
// stays in the field until the sending has succeeded; after a failure it also goes to UnsentText,
// from where the button of the next opened screen can fetch it.
class SendMessageButton : public BaseButton {
 public:
  FIELDS(SendMessageButton, BaseButton, _conversationData, _repliedMessage, _sendIconSprite, _sendIconColor,
         _bannedIconSprite, _bannedIconColor, _activeBackgroundButtonSprite, _bannedBackgroundButtonSprite, _inputField,
         _iconImage, _backgroundImage)

 private:
  void OnCreated() override {
    BaseButton::OnCreated();
    _isMessageImportantData = &Object()->RequireUpward<ImportantData>(true);
    _inputField->Submitted().Add(Lifetime(), [this] {
      // Submitting goes through the button, so both ways of sending share the checks in OnClick.
      Button().Click();
      _goesOnWriting = true;
    });
    // The field lets go of the keyboard after that: it is wanted for the next message.
    _inputField->Ended().Add(Lifetime(), [this] {
      // The flag is used up here, so a field that is left without submitting lets the keyboard go.
      if (std::exchange(_goesOnWriting, false)) _inputField->Focus();
    });
    _inputField->Texts() | Subscribe(Lifetime(), [this] { RefreshInteractable(); });
    ReadOnlyStates(*_conversationData) | Subscribe(Lifetime(), [this](bool isReadOnly) { SetIsReadOnly(isReadOnly); });
  }
  // Each screen has such a button: the one that is shown takes the text up.
  void OnEnabled() override {
    // Lasts only while the button is enabled: TakeFor empties the store, and a hidden screen would
    // take the text away from the visible one.
    _conversationData->Property() | Subscribe(EnabledLifetime(), [this](const Item& item) { TakeUpUnsentText(item); });
  }

  void SetIsReadOnly(bool value) {
    // Remembered because RefreshInteractable also runs on each change of the text, when no new
    // read-only state comes along.
    _isReadOnly = value;
    _iconImage->SetSprite((value ? _bannedIconSprite : _sendIconSprite).Get());
    _iconImage->SetColor(value ? _bannedIconColor : _sendIconColor);
    _backgroundImage->SetSprite((value ? _bannedBackgroundButtonSprite : _activeBackgroundButtonSprite).Get());
    RefreshInteractable();
  }
  void RefreshInteractable() { Button().SetInteractable(!_isReadOnly && !IsBlank(_inputField->Text())); }

  void OnClick() override {
    const Ptr<BaseConversation> conversation = ConversationOf(_conversationData->Value());
    const std::string text = _inputField->Text();
    // The button's state alone isn't relied on: a submit from the keyboard arrives here too. An
    // occupied slot means that a message is still under way, and a second click is dropped.
    if (!conversation || IsBlank(text) || _sending.Occupied()) return;
    // Mark, answer, text and conversation are fixed now; all four can change on the screen before
    // the reply comes.
    const bool isImportant = _isMessageImportantData->IsImportant().Value();
    const Ptr<Message> replied = _repliedMessage->Value();
    const std::string content = Murmurat::DatabaseData::Messages::ToMessageContent(
        text, isImportant, replied ? replied->ToReplyString() : std::string());
    // Success is reported only after the message is written and the conversation has caught up, so
    // the field is cleared when the new message can be in the list.
    _sending.Set(TheChat().WriteMessage(conversation, content) |
                 FlatMap([conversation] { return conversation->CatchUpToNow(); }) |
                 Subscribe([] {},
                           [=](const std::exception_ptr& error) {
                             Single<UnsentText>().Set(conversation->ChannelId(), text);
                             ChatErrorHelper::DisplayErrorPopup(error);
                           },
                           [=, this] {
                             ChatTracking::TrackMessage(conversation->Type(), isImportant, replied != nullptr);
                             // An earlier attempt in this channel may have left its text behind;
                             // after a success it must not turn up again.
                             Single<UnsentText>().TakeFor(conversation->ChannelId());
                             // If another conversation is open by now, the field and the answer
                             // belong to that one and are left alone.
                             if (ConversationOf(_conversationData->Value()) == conversation) ClearSent(text, replied);
                           }));
  }

  // He may have gone on typing, or have chosen another message to answer.
  void ClearSent(const std::string& text, const Ptr<Message>& replied) {
    // After sending "Hello", a field that now reads "Hello there" keeps " there". If the beginning
    // was changed meanwhile, nothing is cut.
    if (_inputField->Text().starts_with(text)) _inputField->SetText(_inputField->Text().substr(text.size()));
    if (_repliedMessage->Value() == replied) _repliedMessage->SetValue(nullptr);
  }

  void TakeUpUnsentText(const Item& item) {
    const auto conversation = ConversationOf(item);
    const std::string text = conversation ? Single<UnsentText>().TakeFor(conversation->ChannelId()) : std::string();
    // What already stands in the field goes before the stored text.
    if (!text.empty() && _inputField->Text().empty()) _inputField->SetText(text);
  }

  Ref<ConversationDataReactiveVariable> _conversationData;
  Ref<ChatMessageReactiveVariable> _repliedMessage;
  Ref<Engine::Sprite> _sendIconSprite;
  Color _sendIconColor;
  Ref<Engine::Sprite> _bannedIconSprite;
  Color _bannedIconColor;
  Ref<Engine::Sprite> _activeBackgroundButtonSprite;
  Ref<Engine::Sprite> _bannedBackgroundButtonSprite;
  Ref<Engine::InputField> _inputField;
  Ref<Engine::Image> _iconImage;
  Ref<Engine::Image> _backgroundImage;
  Ref<ImportantData> _isMessageImportantData;
  bool _isReadOnly = false;
  // True from a submit until the field has ended its editing.
  bool _goesOnWriting = false;
  LifetimeSlot _sending;
};
COMPONENT(SendMessageButton)

}  // namespace
