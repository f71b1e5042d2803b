// The open conversation: which of the three screens shows it, how it is paged, and how far the player has read.
#include "game/chat/conversation/ConversationAdapter.h"
#include "game/chat/conversation/OpenConversation.h"
#include "game/chat/manager/TheChat.h"
#include "game/foundation/reactive/Operators.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/recycler/Scrolling.h"

namespace {

using Murmurat::AllianceConversation;
using Murmurat::BaseConversation;
using Murmurat::CharacterMessage;
using Murmurat::ConversationType;
using Murmurat::IMessage;
using Murmurat::Message;
using RidiridoRV::ScrollReachingExtremityEvent;
using RidiridoRV::ScrollState;
using Item = Ptr<ConversationDataItem>;
using Conversation = Ptr<BaseConversation>;

// Those that have one; a row whose conversation isn't loaded yet opens nothing.
Observable<Conversation> OpenConversations(const Ref<ConversationDataReactiveVariable>& variable) {
  // The result can be null, for a closed conversation or one that isn't loaded. Subscribers have
  // to allow for it; those that switch to a stream of the conversation use Never or Just(false) in
  // its place.
  return variable->Property() | Map(&ConversationOf);
}

// ---------------------------------------------------------------- The screens

struct ConversationScreen {
  // ConversationView tells its screens apart by the address of this struct, so the three must stay
  // members of it and not be copied about.
  Ref<ConversationAdapter> adapter;
  Ref<ScreenElement> screenElement;
  FIELDS(ConversationScreen, void, adapter, screenElement)
};

// Setting the conversation variable is what opens a conversation. Show fills the adapter of the
// fitting screen, waits for the list to build its views and then lets Begin scroll to the cursor
// and attach the paging. Leave undoes all this, whether the screen was closed, the conversation
// was removed or one of another kind took its place.
class ConversationView : public Component {
 public:
  FIELDS(ConversationView, Component, _directConversation, _allianceConversation, _characterConversation,
         _conversationData)

 private:
  static constexpr int FramesToSettle = 10;

  void OnCreated() override {
    // Null is ignored here, so the null that Leave writes doesn't come back as a request to show
    // something.
    _conversationData->Property() | NotNull() | Subscribe(Lifetime(), [this](const Item& item) {
      if (item->Conversation) Show(item);
    });
    TheChat().Conversations().Conversations().ObserveAdd() |
        Subscribe(Lifetime(), [this](const auto& added) { GoOnWith(added.value); });
  }

  // A new connection loads the channels anew: the open one goes on there.
  void GoOnWith(const Conversation& loaded) {
    const Item& open = _conversationData->Value();
    const Conversation before = ConversationOf(open);
    // Only another object for the same channel counts. The open conversation itself, or one of
    // another channel, changes nothing.
    if (!before || before == loaded || before->ChannelId() != loaded->ChannelId()) return;
    // This must be set before the value, because Show reads and resets it when the new item
    // arrives.
    _goesOn = true;
    // A new item is made rather than the old one changed. IsShown compares items, so routines and
    // loads that still hold the old one stop by themselves, and Show then watches the new
    // conversation for removal instead of the old.
    _conversationData->SetValue(WithConversation(open, loaded));
  }
  // The item keeps its kind and data and only the conversation is exchanged. What is neither a
  // wall nor a character is taken to be a user's item, so a further kind of item needs its own
  // case above the last line.
  static Item WithConversation(const Item& item, const Conversation& conversation) {
    if (const auto wall = Cast<AllianceConversationDataItem>(item))
      return Make<AllianceConversationDataItem>(conversation, wall->Data());
    if (const auto character = Cast<CharacterConversationItem>(item))
      return Make<CharacterConversationItem>(conversation, character->Data());
    return Make<CVConversationDataItem>(conversation, UserItem(item)->Data(), item->AccessView);
  }

  void OnEnabled() override {
    // SwitchMap drops the former conversation's signal as soon as another is open. The frame of
    // delay comes before OnCaughtUpToNow touches the list.
    OpenConversations(_conversationData) | SwitchMap([](const Conversation& conversation) {
      return conversation ? conversation->OnCaughtUpToNow() | Delay(Frames(1)) : Never<Unit>();
    }) | Subscribe(EnabledLifetime(), [this] { OnCaughtUpToNow(); });
  }

  const ConversationScreen& ScreenFor(ConversationType type) const {
    switch (type) {
      case ConversationType::Alliance: return _allianceConversation;
      case ConversationType::Character: return _characterConversation;
      default: return _directConversation;
    }
  }

  void Show(const Item& item) {
    const ConversationScreen& screen = ScreenFor(item->Conversation->Type());
    // Two direct conversations share one screen, so going from one to the other doesn't pass
    // through Leave. The steps below must therefore clear by themselves what the former one left:
    // its paging and its waiting calls.
    if (_currentScreen && _currentScreen != &screen) Leave(*_currentScreen);
    _currentScreen = &screen;
    _paginationDisposables.Clear();
    RecyclerView& list = ListOf(screen);
    // A call that is still waiting may belong to the former item. This has to come before the new
    // call is added, or it would remove that one as well.
    list.ClearPostUpdateViewsCalls();
    screen.adapter->SetConversation(item->Conversation);
    list.AddPostUpdateViewsCall([this, item] { Start(Begin(item)); });
    // Opening it would close what lies over it, such as a dialog.
    if (!std::exchange(_goesOn, false)) screen.screenElement->Open(ScreenLayer::RightOverlay);
    // The screen was asked to open only just now and may not be in the stack yet. Without the
    // frame of waiting, that first false would be taken for the player's leaving.
    const auto left = Timer(Frames(1)) | FlatMap([element = screen.screenElement] { return element->IsInStack(); }) |
                      WhereFalse() | Map([] { return Unit(); });
    // He isn't in the alliance any more, or a friend has parted from him.
    const auto gone = TheChat().Conversations().Conversations().ObserveRemove() |
                      Where([item](const auto& removed) { return removed.value == item->Conversation; }) |
                      Map([] { return Unit(); });
    // Whichever comes first ends it, and only once. Setting the slot also drops the watch over the
    // item shown before.
    _whileShown.Set(Merge(left, gone) | First() | Subscribe([this, &screen] { Leave(screen); }));
  }

  void Leave(const ConversationScreen& screen) {
    // The watch goes first, since closing the screen below would otherwise set it off and call
    // Leave a second time.
    _whileShown.Clear();
    _paginationDisposables.Clear();
    _currentScreen = nullptr;
    // The variable is emptied only if it still names a conversation of this screen. When the
    // player goes from the wall to a direct conversation, it already holds the new item while the
    // wall's screen is being left, and clearing it would close what is about to be shown.
    const Item& open = _conversationData->Value();
    if (open && open->Conversation && &ScreenFor(open->Conversation->Type()) == &screen)
      _conversationData->SetValue(nullptr);
    // The adapter may be gone already, for instance when the scene is being torn down. Then there
    // is no list left to tidy.
    if (!screen.adapter) return;
    ListOf(screen).ClearPostUpdateViewsCalls();
    screen.adapter->Clear();
    // If the player closed the screen himself, it has left the stack already. It is still there
    // when the conversation was removed or another screen takes over.
    if (screen.screenElement->IsInStack().Value()) screen.screenElement->Close();
  }

  static RecyclerView& ListOf(const ConversationScreen& screen) {
    return screen.adapter->Object()->RequireUpward<RecyclerView>(true);
  }

  // The place that was read last stays in view until the lengths of the messages around it are known.
  Routine Begin(Item item) {
    // The item may change during any wait, so this is asked again after each one. The routine
    // holds its own copy of the item, because a reference could dangle once it is suspended.
    if (!IsShown(item)) co_return;
    _currentScreen->adapter->ScrollToCursor();
    co_await Frames(1);
    if (!IsShown(item)) co_return;
    // Paging starts only after the list has gone to the cursor. Before that, the list could stand
    // at an end and load a page that nobody scrolled to.
    PageDownward(item);
    PageUpward(item);
    for (int frame = 0; frame < FramesToSettle; ++frame) {
      // The player's finger wins: once he drags, the list is no longer pulled back to the cursor.
      // Otherwise this goes on for at most ten frames.
      if (!IsShown(item) || ListOf(*_currentScreen).Scroller().State().Value() == ScrollState::Dragging) co_return;
      _currentScreen->adapter->ScrollToCursor();
      co_await Frames(1);
    }
  }
  // Both parts are needed. Callers use _currentScreen right after this, and the same item must
  // still be open, not merely the same channel.
  bool IsShown(const Item& item) const { return _currentScreen && _conversationData->Value() == item; }

  // ---------------------------------------------------------------- Pages

  void PageUpward(const Item& item) {
    AddPagination(
        ListOf(*_currentScreen).Pagination().ScrollReachingBeginning, item,
        [item] { return item->Conversation->LoadOlderMessages(); }, &IntroductionOf);
  }
  void PageDownward(const Item& item) {
    AddPagination(
        ListOf(*_currentScreen).Pagination().ScrollReachingEnd, item,
        [item] { return item->Conversation->LoadLaterMessages(); }, &ClosingOf);
  }

  // Until there is no more; then comes what ends the conversation on that side.
  void AddPagination(ScrollReachingExtremityEvent& end, const Item& item, const std::function<Observable<bool>()>& load,
                     Ptr<IMessage> (*last)(const Item& item)) {
    // The event is a part of the list, so the list is checked first: clearing the paging may
    // happen after the list has gone.
    _paginationDisposables.Add(Subscription([&end, list = Ref(&ListOf(*_currentScreen))] {
      if (list) end.ClearCallback();
    }));
    // The event outlives each paging, so it may still be muted from the one before.
    end.Unmute();
    end.SetCallback([this, &end, item, load, last] {
      // While a page is loading, further scrolling at this end must not ask for the same page
      // again.
      end.Mute();
      const Ref list(&ListOf(*_currentScreen));
      // Finally also runs when the load fails or is cut off, so the end doesn't stay mute and can
      // be reached again.
      load() | Finally([&end, list] {
        if (list) end.Unmute();
      }) | Subscribe(_paginationDisposables, [this, &end, item, last](bool hasMore) {
        // With more to come the callback stays, and the next reach loads the next page. A result
        // that arrives for an item no longer shown must not put its closing message into another
        // conversation.
        if (hasMore || !IsShown(item)) return;
        if (const Ptr<IMessage> message = last(item)) _currentScreen->adapter->AddOrReplaceMessage(message);
        end.ClearCallback();
      });
    });
  }

  // The values for the placeholders in the text, as JSON: a user named Ann gives
  // {"#CEO_NAME":"Ann"}. Without a user item the name is empty.
  static std::string WithName(const Item& item) {
    const auto user = UserItem(item);
    return Engine::ToJson(OrderedMap<std::string, std::string>{{"#CEO_NAME", user ? user->Data().CeoName : ""}});
  }

  // The wall has no introduction, so the null returned for it leaves the list as it is. For a
  // character, the channel's id is read as his number, and 0 stands in if it isn't one.
  static Ptr<IMessage> IntroductionOf(const Item& item) {
    const std::string& channel = item->Conversation->ChannelId();
    switch (item->Conversation->Type()) {
      case ConversationType::Direct:
        return Message::CreateIntroMessage("Chat/FirstMessage/DirectConversation", WithName(item), channel);
      case ConversationType::Character:
        return CharacterMessage::CreateIntroMessage(Engine::ParseInt32(channel).value_or(0),
                                                    "Chat/FirstMessage/CharacterConversation/Ilsabet", "");
      default: return nullptr;
    }
  }

  // Only a direct conversation with a blocked user has a closing message; for the others paging
  // downward just ends.
  static Ptr<IMessage> ClosingOf(const Item& item) {
    const bool isBlocked =
        item->Conversation->Type() == ConversationType::Direct && item->AccessView == ConversationAccessView::Blocked;
    if (!isBlocked) return nullptr;
    return Message::CreateOutroMessage("Chat/LastMessage/BlockedConversation", WithName(item),
                                       item->Conversation->ChannelId());
  }

  void OnCaughtUpToNow() {
    const Item item = _conversationData->Value();
    if (!IsShown(item)) return;
    // Both directions are dropped and only the upward one comes back, as the list now stands at
    // the newest message. It is attached after the scroll, once the views have been updated, so it
    // begins from the new place.
    _paginationDisposables.Clear();
    ListOf(*_currentScreen).AddPostUpdateViewsCall([this, item] {
      if (!IsShown(item)) return;
      ListOf(*_currentScreen).ScrollToExtremity(RecyclerView::Direction::End);
      PageUpward(item);
    });
  }

  ConversationScreen _directConversation;
  ConversationScreen _allianceConversation;
  ConversationScreen _characterConversation;
  Ref<ConversationDataReactiveVariable> _conversationData;
  // Points to one of the three members above, or is null while nothing is shown.
  const ConversationScreen* _currentScreen = nullptr;
  Engine::Lifetime _paginationDisposables;
  LifetimeSlot _whileShown;
  bool _goesOn = false;  // with a new connection
};
COMPONENT(ConversationView)

// ---------------------------------------------------------------- The list

// Keeps the newest messages in view while the player is at the end of the list, and whenever he writes.
class ConversationAutoScrollView : public Component {
 public:
  FIELDS(ConversationAutoScrollView, Component, _conversationData, _maxEndDistanceForAutoScroll, _padding)

 private:
  // It is used twice, for gathering and for waiting afterwards, so the scroll begins at most about
  // 0.2 seconds after a message arrives, and a burst causes one scroll instead of many.
  static constexpr double Window = 0.1;  // seconds in which messages count as one arrival

  void OnCreated() override { _recyclerView = &Object()->RequireUpward<RecyclerView>(true); }

  void OnEnabled() override {
    // The player's own message scrolls from any distance. Another's does so only while less than
    // _maxEndDistanceForAutoScroll lies below the view, so that someone reading older messages
    // isn't torn away.
    OpenConversations(_conversationData) | SwitchMap([](const Conversation& conversation) {
      return conversation ? conversation->Arrivals() : Never<Ptr<IMessage>>();
    }) | Where([this](const Ptr<IMessage>& message) {
      // The list doesn't have it yet: its own length would count in the distance.
      return Murmurat::IMessageExtensions::IsFromMe(*message, TheChat()) ||
             _distanceToEnd < _maxEndDistanceForAutoScroll;
    }) | Batch(Seconds(Window)) |
        Delay(Seconds(Window)) | Subscribe(EnabledLifetime(), [this] { _scrolling = Start(ScrollToEnd()); });
  }

  // A keyboard that comes, or a longer text below, must not hide the newest message.
  void OnSizeChanged() override {
    // The distance is the one from the last late update, not measured anew: with the new size, a
    // list that stood at its end might no longer seem to.
    if (!_recyclerView || _distanceToEnd > 0.05f) return;
    _recyclerView->AddPostUpdateViewsCall(
        [list = _recyclerView] { list->ScrollToExtremity(RecyclerView::Direction::End); });
  }
  void OnLateUpdate() override {
    _distanceToEnd = DistanceToEnd();
    StandOnTheGround();
  }

  // A few messages hang above the writing area, not below the header.
  void StandOnTheGround() {
    auto& layout = _recyclerView->Layout();
    // The size of the list includes the room that was added before, so that is taken off first.
    // With a viewport of 800 and rows of 300 the room is 500; in the next frame the size is 800,
    // and 800 - (800 - 500) gives 500 again. Without this the room would jump back and forth.
    const float room = layout.ViewportLength() - (layout.ExpandingSize() - std::max(0.f, _roomAbove));
    // Changes of less than 1 don't rebuild the list. As _roomAbove starts at -1, even a full list
    // with a room of 0 passes once and gets its padding.
    if (std::abs(std::max(0.f, room) - _roomAbove) < 1) return;
    _roomAbove = std::max(0.f, room);
    // It starts from the set padding each time, so the room doesn't add up from frame to frame.
    Engine::Padding padding = _padding;
    padding.bottom += _roomAbove;  // which a list that grows downward keeps above its first row
    layout.SetPadding(padding);
    _recyclerView->SetViewsDirty();
  }

  float DistanceToEnd() const {
    const auto& layout = _recyclerView->Layout();
    const float viewport = layout.ViewportLength();
    // With 3000 in the list, 1900 scrolled and a viewport of 800, 300 remain below, which is 0.375
    // viewports. A list that has no length yet counts as being at its end.
    return viewport > 0 ? (layout.ExpandingSize() - layout.ScrollDistance() - viewport) / viewport : 0;
  }

  Routine ScrollToEnd() {
    _scrolling.Stop();
    co_await _recyclerView->SmoothScrollToExtremity(RecyclerView::Direction::End);
    // Each that comes into view may be longer than it looked.
    while (DistanceToEnd() > 0.01f) {
      _recyclerView->ScrollToExtremity(RecyclerView::Direction::End);
      co_await Frames(1);
    }
  }

  Ref<ConversationDataReactiveVariable> _conversationData;
  float _maxEndDistanceForAutoScroll = 0.5f;  // in viewports
  Ref<RecyclerView> _recyclerView;
  float _distanceToEnd = 0;
  Engine::Padding _padding;  // of the list
  float _roomAbove = -1;     // not known yet
  Engine::RoutineHandle _scrolling;
};
COMPONENT(ConversationAutoScrollView)

class CatchUpToNowButton : public BaseButton {
 public:
  FIELDS(CatchUpToNowButton, BaseButton, _conversationData)

 private:
  void OnCreated() override {
    BaseButton::OnCreated();
    // Bound to the whole lifetime, since the button switches off its own object. Without a
    // conversation it is hidden.
    OpenConversations(_conversationData) | SwitchMap([](const Conversation& conversation) {
      return conversation ? conversation->CatchUpToNowAvailable() : Just(false);
    }) | Subscribe(Lifetime(), [this](bool isAvailable) { Object()->SetActive(isAvailable); });
  }
  void OnClick() override {
    const Item& open = _conversationData->Value();
    // The list isn't moved here; ConversationView does that when the conversation reports that it
    // has caught up.
    if (open && open->Conversation) open->Conversation->CatchUpToNow() | Subscribe();
  }

  Ref<ConversationDataReactiveVariable> _conversationData;
};
COMPONENT(CatchUpToNowButton)

// Says why the list is empty, once that is sure.
class EmptyConversationView : public Component {
 public:
  FIELDS(EmptyConversationView, Component, _content, _why, _conversationData)

 private:
  static constexpr int FramesToLoad = 12;

  void OnEnabled() override {
    _adapter = &Object()->RequireDownward<ConversationAdapter>(true);
    _content->SetActive(false);
    const auto isEmpty = [this] { return _adapter->Items().Empty(); };
    // Being empty must last for 12 frames before the text appears. A message that comes sooner
    // switches to Just(false), which drops the timer, so the text doesn't flash while a
    // conversation is loading.
    _adapter->Items().ObserveCountChanged() | Map(isEmpty) | StartWith(isEmpty()) | Distinct() |
        SwitchMap(
            [](bool empty) { return empty ? Timer(Frames(FramesToLoad)) | Map([] { return true; }) : Just(false); }) |
        Subscribe(EnabledLifetime(), [this](bool isShown) {
          _content->SetActive(isShown);
          // A filter that lets nothing through reads differently from a conversation without
          // messages. It is asked when the text appears, not when the view is enabled.
          _why->SetText(Translation(IsFiltered() ? "Lists/NoResult" : "Chat/NoMessages"));
        });
  }
  bool IsFiltered() const {
    const auto wall = Cast<AllianceConversation>(ConversationOf(_conversationData->Value()));
    return wall && wall->MessageSelector().Value() != AllianceConversation::Selector::All;
  }

  Ref<ConversationAdapter> _adapter;
  Ref<Engine::Object> _content;
  Ref<Engine::Label> _why;
  Ref<ConversationDataReactiveVariable> _conversationData;
};
COMPONENT(EmptyConversationView)

// ---------------------------------------------------------------- How far he has read

class ConversationReadCursorSaverView : public Component {
 public:
  FIELDS(ConversationReadCursorSaverView, Component, _conversationData)

 private:
  void OnEnabled() override {
    OpenConversations(_conversationData) | Subscribe(EnabledLifetime(), [this](const Conversation& conversation) {
      // The former conversation is saved before _open is replaced. When it closes, null comes
      // through here as well, so closing saves too.
      SaveOpen();
      _open = conversation;
      // The interval starts anew with each conversation, and its setting is in minutes, hence the
      // 60.
      _saving.Set(Interval(Seconds(60 * ChatManager::ReadCursorSavingIntervalInMinutes)) |
                  Subscribe([this] { SaveOpen(); }));
    });
  }

  // The scene may go with the conversation open.
  void OnDestroyed() override {
    SaveOpen();
    _conversationData->SetValue(nullptr);
  }

  // It ends by itself, whatever becomes of this.
  void SaveOpen() const {
    if (_open) _open->SaveReadCursor() | Subscribe();
  }

  Ref<ConversationDataReactiveVariable> _conversationData;
  // Kept apart from the variable, which already holds the next conversation, or none, when the
  // former one has to be saved.
  Conversation _open;
  LifetimeSlot _saving;
};
COMPONENT(ConversationReadCursorSaverView)

// What is on the screen while the list rests has been read.
class ConversationReadCursorUpdaterView : public Component {
 public:
  FIELDS(ConversationReadCursorUpdaterView, Component, _conversationData)

 private:
  void OnEnabled() override {
    _adapter = &Object()->RequireDownward<ConversationAdapter>(true);
    auto& scroller = Object()->RequireUpward<RecyclerView>(true).Scroller();
    // CombineLatest waits for a first value from each side, so the count is given one to begin
    // with. Its value isn't used; it only makes new messages be looked at even if nothing was
    // scrolled.
    CombineLatest(scroller.State(), scroller.VisiblePositionBounds(),
                  _adapter->Items().ObserveCountChanged() | StartWith(0)) |
        Debounce(Frames(1)) |
        Subscribe(EnabledLifetime(), [this](ScrollState state, const std::pair<int, int>& visible, std::size_t) {
          if (state == ScrollState::Idle) MarkAsRead(visible.first, visible.second);
        });
  }

  void MarkAsRead(int first, int last) {
    const Item& open = _conversationData->Value();
    if (!open || !open->Conversation) return;
    // The newest visible message that shows a date decides; the divider and messages without a
    // date are passed over. The bounds may be older than the list, so they are cut: with 5 items
    // and 3 to 7 visible, it starts at 4. An empty list starts at -1 and does nothing.
    for (int position = std::min(last, _adapter->Count() - 1); position >= std::max(0, first); --position) {
      const Ptr<IMessage> message = _adapter->MessageAt(position);
      if (message && message->ShowDate())
        return open->Conversation->Cursor().UpdateLastReadCursor(message->CreateTime());
    }
  }

  Ref<ConversationDataReactiveVariable> _conversationData;
  Ref<ConversationAdapter> _adapter;
};
COMPONENT(ConversationReadCursorUpdaterView)

}  // namespace
