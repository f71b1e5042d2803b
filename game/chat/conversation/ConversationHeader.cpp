// What stands over the open conversation: with whom it is, the filter of the wall, and what can be done about it.
#include <array>

#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/chat/conversation/OpenConversation.h"
#include "game/chat/manager/ChatTracking.h"
#include "game/foundation/reactive/Operators.h"
#include "game/ui/inputs/Dropdowns.h"
#include "game/ui/navigation/BaseControls.h"

namespace {

using Murmurat::AllianceConversation;
using Murmurat::ConversationType;
using Item = Ptr<ConversationDataItem>;

// The views below show the conversation that is open.
class DataHolderConversationDataAutoSetter : public Component {
 public:
  FIELDS(DataHolderConversationDataAutoSetter, Component, _reactiveVariable)

 private:
  void OnCreated() override {
    auto& dataHolder = Object()->Require<ModelHolder>();
    // Null is filtered out, so when the conversation is closed the holder keeps its last item, and
    // the views that read the model never have to deal with an empty one.
    _reactiveVariable->Property() | NotNull() |
        Subscribe(Lifetime(), [&dataHolder](const Item& item) { dataHolder.SetModel(item); });
  }

  Ref<ConversationDataReactiveVariable> _reactiveVariable;
};
COMPONENT(DataHolderConversationDataAutoSetter)

// There is a header for each kind of conversation and access. It takes its room from the list below it.
class ConversationHeaderVisibilityView : public Component {
 public:
  FIELDS(ConversationHeaderVisibilityView, Component, _conversationType, _conversationAccess)

 private:
  void OnCreated() override {
    // This listens for the whole life of the component, not only while it is enabled. It switches
    // off its own object, and a subscription bound to the enabled time would end there and could
    // never bring the header back. An item whose conversation isn't loaded hides the header too.
    GetModelObservableNotNull<ConversationDataItem>(this) | Subscribe(Lifetime(), [this](const Item& item) {
      Object()->SetActive(item->Conversation && item->Conversation->Type() == _conversationType &&
                          item->AccessView == _conversationAccess);
    });
  }

  ConversationType _conversationType = ConversationType::Direct;
  ConversationAccessView _conversationAccess = ConversationAccessView::Authorized;
};
COMPONENT(ConversationHeaderVisibilityView)

// What was being written goes with the screen; ConversationView closes the conversation itself.
class ClearSelectionOnExitConversationScreen : public Component {
 public:
  FIELDS(ClearSelectionOnExitConversationScreen, Component, _writeMessageInputField, _repliedMessage,
         _conversationScreen)

 private:
  void OnCreated() override {
    // Leaving the stack and coming back within a frame counts as staying: Debounce passes on only
    // the last state of such a burst, and WhereFalse drops it if the screen is back by then.
    _conversationScreen->IsInStack().Changes() | Debounce(Frames(1)) | WhereFalse() | Subscribe(Lifetime(), [this] {
      _repliedMessage->SetValue(nullptr);
      _writeMessageInputField->SetText("");
    });
  }

  Ref<Engine::InputField> _writeMessageInputField;
  Ref<ChatMessageReactiveVariable> _repliedMessage;
  Ref<ScreenElement> _conversationScreen;
};
COMPONENT(ClearSelectionOnExitConversationScreen)

class AllianceConversationFilterMessageHandler : public Component {
 public:
  FIELDS(AllianceConversationFilterMessageHandler, Component, _dropdown, _conversationData)

 private:
  using Selector = AllianceConversation::Selector;

  // A place in this array is also the index in the dropdown, in both directions, so the dropdown's
  // options must stand in the same order. Index 2 selects Important, and a wall filtered by
  // Important sets the dropdown to 2.
  static constexpr std::array Selectors = {Selector::All, Selector::ExcludingSystemMessages, Selector::Important,
                                           Selector::Mentions};

  void OnEnabled() override {
    EnabledLifetime().OnEnd([this] { _selectorDisposable.Clear(); });
    // The wall keeps its filter while the chat is closed.
    _conversationData->Property() | Subscribe(EnabledLifetime(), [this] {
      const auto wall = OpenWall();
      // Only the alliance's conversation has a filter. For any other the cast gives null and the
      // dropdown is left alone.
      if (!wall) return;
      const auto* chosen = std::ranges::find(Selectors, wall->MessageSelector().Value());
      _dropdown->SetValue(static_cast<int>(chosen - Selectors.begin()));
    });
    _dropdown->Value().Changes() | Subscribe(EnabledLifetime(), [this](int index) { Select(index); });
  }

  Ptr<AllianceConversation> OpenWall() const {
    return Cast<AllianceConversation>(ConversationOf(_conversationData->Value()));
  }

  void Select(int index) {
    const auto wall = OpenWall();
    // An index outside the array, such as -1 or 4, means All.
    const bool isKnown = index >= 0 && index < static_cast<int>(Selectors.size());
    const Selector selector = isKnown ? Selectors[static_cast<std::size_t>(index)] : Selector::All;
    // This also stops the echo of the view's own SetValue. A wall with Important sets the dropdown
    // to 2, that calls Select(2), and the filter is found to be chosen already. Without the check,
    // opening a wall would set its filter again and track it as a choice of the player.
    if (!wall || wall->MessageSelector().Value() == selector) return;
    _selectorDisposable.Set(wall->SetMessageSelector(selector));
    ChatTracking::TrackToggleIsImportantFilter();
  }

  Ref<DropdownBase> _dropdown;
  Ref<ConversationDataReactiveVariable> _conversationData;
  LifetimeSlot _selectorDisposable;
};
COMPONENT(AllianceConversationFilterMessageHandler)

class ChatInviteToAllianceButtonDisplayView : public Component {
 public:
  FIELDS(ChatInviteToAllianceButtonDisplayView, Component, _conversationData)

 private:
  void OnCreated() override {
    const auto& alliance = TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty();
    // Either side can change while the button exists, as when the player joins an alliance with
    // the chat open, so both are watched. The subscription isn't bound to the enabled time,
    // because the button switches off its own object.
    CombineLatest(Observable(_conversationData->Property()),
                  alliance | Map([](const auto& mine) { return mine != nullptr; })) |
        Subscribe(Lifetime(), [this](const Item& item, bool isInAlliance) {
          const auto user = UserItem(item);
          Object()->SetActive(isInAlliance && user && user->AccessView == ConversationAccessView::Authorized &&
                              !user->Data().IsInMyAlliance);
        });
  }

  Ref<ConversationDataReactiveVariable> _conversationData;
};
COMPONENT(ChatInviteToAllianceButtonDisplayView)

// Opens what else can be done. The next tap anywhere closes it.
class ChatMenuButton : public BaseButton {
 public:
  FIELDS(ChatMenuButton, BaseButton, _menu)

 private:
  void OnCreated() override {
    BaseButton::OnCreated();
    _menu->SetActive(false);
    Single<Engine::Pointers>().Pressed().Add(Lifetime(), [this](Engine::Object* touched, bool pressed) {
      // A press on the button itself is left to OnClick. If it closed the menu here, the click
      // that follows would find it closed and open it again.
      if (pressed && _menu->Active() && !(touched && (touched->IsChildOf(_menu.Get()) || touched->IsChildOf(Object()))))
        _menu->SetActive(false);
    });
    Single<Engine::Pointers>().Tapped().Add(Lifetime(), [this](Engine::Object* touched) {
      // A tap inside the menu closes it a frame later, so the entry that was tapped is still
      // active while the tap is being handled.
      if (_menu->Active() && touched && touched->IsChildOf(_menu.Get()))
        _closing.Set(Timer(Frames(1)) | Subscribe([this] { _menu->SetActive(false); }));
    });
  }
  void OnEnabled() override { _menu->SetActive(false); }
  void OnClick() override { _menu->SetActive(!_menu->Active()); }

  Ref<Engine::Object> _menu;
  LifetimeSlot _closing;
};
COMPONENT(ChatMenuButton)

}  // namespace
