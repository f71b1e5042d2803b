// The three tabs of contacts, their search, and what they say when there is nobody.
#include "game/alliances/state/AllianceStore.h"
#include "game/api/ConsumeCalls.h"
#include "game/chat/contacts/ConversationListAdapter.h"
#include "game/chat/library/Chat.h"
#include "game/chat/manager/ChatErrorHelper.h"
#include "game/chat/manager/ChatManager.h"
#include "game/chat/manager/ChatOpener.h"
#include "game/chat/manager/TheChat.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/InputFields.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/recycler/RecyclerView.h"

namespace {

using Murmurat::CVCharacter;
using Murmurat::CVUser;
using Murmurat::FriendView;
using Murmurat::Room;
using RidiridoRV::ViewHolder;
using FriendState = ChatManager::FriendState;
using Item = ConversationListAdapter::Item;
using Items = ConversationListAdapter::Items;

// ---------------------------------------------------------------- Rows

COMPONENT(ConversationListAdapter)

// First the alliance, then the friends by their last messages, then the game's characters.
class ContactListAdapter : public ConversationListAdapter {
 public:
  FIELDS(ContactListAdapter, ConversationListAdapter, _characterRow, _allianceRow, _noAllianceRow)

 protected:
  // The templates of the base come along, because TemplateFor still falls back on them.
  std::vector<ViewHolder*> Templates() const override {
    std::vector<ViewHolder*> all = ConversationListAdapter::Templates();
    all.insert(all.end(), {_characterRow.Get(), _allianceRow.Get(), _noAllianceRow.Get()});
    return all;
  }
  // The three kinds known here are tried first, and whatever is left goes to the base.
  ViewHolder& TemplateFor(const ConversationDataItem& item) const override {
    if (dynamic_cast<const CharacterConversationItem*>(&item)) return *_characterRow;
    if (dynamic_cast<const AllianceConversationDataItem*>(&item)) return *_allianceRow;
    if (dynamic_cast<const NoAllianceConversationDataItem*>(&item)) return *_noAllianceRow;
    return ConversationListAdapter::TemplateFor(item);
  }

  int CompareConversations(const ConversationDataItem& a, const ConversationDataItem& b) const override {
    // The kind decides before any date. Alliance rows are 0, friends 1, characters and other users
    // 2, so an alliance against a friend gives 0 - 1 = -1 and comes first, however old its last
    // message is.
    const int kinds = KindOf(a) - KindOf(b);
    return kinds != 0 ? kinds : Newest(LastTime(a), LastTime(b));
  }

 private:
  static int KindOf(const ConversationDataItem& item) {
    if (AsFriend(item)) return 1;
    // Whatever isn't named here falls to 0, which is how both alliance rows, with and without an
    // alliance, come to the top.
    return dynamic_cast<const CharacterConversationItem*>(&item) || dynamic_cast<const CVConversationDataItem*>(&item)
               ? 2
               : 0;
  }
  static DateTime LastTime(const ConversationDataItem& item) {
    const auto lastMessage = item.Conversation ? item.Conversation->GetLastMessageDate() : std::nullopt;
    // A friend without a loaded conversation or without messages stands by the date of his state
    // change. Other rows do so even when they have messages.
    return AsFriend(item) && lastMessage ? *lastMessage : StateChange(item);
  }

  Ref<ViewHolder> _characterRow;
  Ref<ViewHolder> _allianceRow;
  Ref<ViewHolder> _noAllianceRow;
};
COMPONENT(ContactListAdapter)

// ---------------------------------------------------------------- Why there is nothing

class ConversationListTextInfoView : public Component {
 public:
  static constexpr const char* NoResultKey = "Alliances/Chat/Search/NoResult";
  static constexpr const char* FoundInOtherTabKey = "Alliances/Chat/Search/FoundInOtherTab";
  static constexpr const char* ContactsTabMenuNameKey = "Alliances/Chat/Tab/Contacts/Title";
  static constexpr const char* PendingTabMenuNameKey = "Alliances/Chat/Tab/Pending/Title";
  static constexpr const char* BlacklistedTabMenuNameKey = "Alliances/Chat/Tab/Blacklisted/Title";
  static constexpr const char* NoFriendsKey = "Alliances/Chat/NoContact";
  static constexpr const char* NoPendingContactKey = "Alliances/Chat/NoPendingContact";
  static constexpr const char* NoBlacklistedContactKey = "Alliances/Chat/NoBlockedContact";

  void Hide() { _content->SetActive(false); }
  // Speaks of the tab this view belongs to, as set in its _tabState field; the same holds for the
  // missing result below.
  void ShowNoContactInfo() {
    Show(Translation(ForTab(_tabState, NoFriendsKey, NoPendingContactKey, NoBlacklistedContactKey)));
  }
  void ShowNoResultsInfo() { Show(WithTabName(NoResultKey, _tabState)); }
  // Names the tab where the contact was found, not the one the player is in.
  void ShowWrongTabInfo(ConversationAccessView tab) { Show(WithTabName(FoundInOtherTabKey, tab)); }

  FIELDS(ConversationListTextInfoView, Component, _content, _textInfo, _tabState)

 private:
  // Picks one of three texts by tab. Authorized, like any other value, gets the one for contacts.
  static const char* ForTab(ConversationAccessView tab, const char* contacts, const char* pending,
                            const char* blocked) {
    switch (tab) {
      case ConversationAccessView::Pending: return pending;
      case ConversationAccessView::Blocked: return blocked;
      default: return contacts;
    }
  }
  static std::string WithTabName(std::string_view key, ConversationAccessView tab) {
    const char* name = ForTab(tab, ContactsTabMenuNameKey, PendingTabMenuNameKey, BlacklistedTabMenuNameKey);
    return Wording::Sentence(key, {{"#MENU_NAME", Translation(name)}});
  }
  // The text is set before the content is switched on, so the previous message doesn't flash up.
  void Show(const std::string& text) {
    _textInfo->SetText(text);
    _content->SetActive(true);
  }

  Ref<Engine::Object> _content;
  Ref<Engine::Label> _textInfo;
  ConversationAccessView _tabState = ConversationAccessView::Authorized;
};
COMPONENT(ConversationListTextInfoView)

// ---------------------------------------------------------------- The tabs

class ConversationListView : public Component {
 public:
  FIELDS(ConversationListView, Component, _inputFilter, _textInfoView)

 protected:
  void OnCreated() override { _adapter = &Object()->RequireDownward<ConversationListAdapter>(true); }

  void OnEnabled() override {
    // A new search text drops the work for the last one, including a request still under way, so
    // late results can't replace newer ones. The inner SwitchMap does the same whenever the
    // contacts themselves change.
    Searches() | SwitchMap([this](const std::string& text) {
      return UpdateConversations(text) | SwitchMap([this, text](const Items& items) -> Observable<Items> {
               // Rows that match are shown as they are. An empty list leads either to the search
               // beyond this tab or, with no text typed, to the message that there are no
               // contacts.
               if (!items.empty()) return Just(items);
               if (!IsBlank(text)) return HandleSearchUser(text);
               _textInfoView->ShowNoContactInfo();
               return Just(items);
             });
    }) | Debounce(Frames(1)) |
        Subscribe(
            EnabledLifetime(),
            [this](const Items& items) {
              // An empty list is set as well, to clear old rows. The message then stays, since the
              // steps above have already chosen it.
              _adapter->SetItems(items);
              if (!items.empty()) _textInfoView->Hide();
            },
            &ChatErrorHelper::DisplayErrorPopup);
    _inputFilter->Data() | Where(&IsBlank) | Subscribe(EnabledLifetime(), [this] { _textInfoView->Hide(); });
  }

  // Which friends the tab observes; a tab that only differs in this needs no other override.
  virtual FriendState State() const = 0;

  // Emits the rows for a filter again whenever friends or loaded conversations change. An empty
  // list is a real answer here: it makes OnEnabled look further.
  virtual Observable<Items> UpdateConversations(const std::string& filter) {
    return Whenever(TheChat().ObserveFriends(State()), [filter](const std::vector<FriendView>& friends) {
      return GetFriendConversations(FilterFriends(friends, filter));
    });
  }

  // Rows are there at once. Each gets its conversation when that has been loaded, and stands by its last message.
  template <class T, class F>
  static Observable<Items> Whenever(const Observable<T>& source, F makeRows) {
    // Only the fact that something was loaded matters, not what. CombineLatest waits for both
    // sides, so without the StartWith no row would appear before the first conversation had been
    // loaded.
    const auto loaded =
        TheChat().Conversations().ObserveAllConversations() | Map([] { return Unit(); }) | StartWith(Unit());
    // The rows are made from scratch each time, which is when Find can return a conversation that
    // wasn't there before.
    return CombineLatest(source, loaded) | Map([makeRows](const T& value, const Unit&) { return makeRows(value); });
  }

  // Takes its own copy and erases from it, so the list that was observed stays whole for the next
  // filter.
  static std::vector<FriendView> FilterFriends(std::vector<FriendView> friends, const std::string& filter) {
    std::erase_if(friends, [&](const FriendView& one) {
      // One match is enough. The number is compared with its # in front, so airline 1234 is found
      // by "#12" as well as by "23".
      return !(Zeduzoda::CaseInsensitiveContains(one.AirlineName, filter) ||
               Zeduzoda::CaseInsensitiveContains(one.CeoName, filter) ||
               Contains("#" + WriteNumber(one.AirlineId), filter));
    });
    return friends;
  }

  static Items GetFriendConversations(const std::vector<FriendView>& friends) {
    Items items;
    for (const FriendView& one : friends) {
      // The access comes from the friend's own state rather than from the tab, which lets
      // HandleSearchUser tell where somebody found among all friends belongs.
      const auto access = ConversationAccess::GetAccessView(Murmurat::DatabaseData::FriendsView::GetState(one));
      items.push_back(Make<FriendConversationDataItem>(TheChat().Conversations().Find(one), one, access));
    }
    return items;
  }

 private:
  // Spaces at the ends don't count, so typing one after a name gives the same text and starts no
  // new search.
  Observable<std::string> Searches() const { return _inputFilter->Data() | Map(&Trim) | Distinct(); }

  // The player may be in another tab; a number finds whoever has it.
  Observable<Items> HandleSearchUser(const std::string& filter) {
    // Looks at the friends once, as they are now. Later changes come through UpdateConversations,
    // which starts this search anew if its list is still empty.
    return TheChat().ObserveFriends(FriendState::All) | First() |
           FlatMap([this, filter](const std::vector<FriendView>& all) -> Observable<Items> {
             const Items found = GetFriendConversations(FilterFriends(all, filter));
             if (!found.empty()) {
               // With several matches the first decides which tab is named. The list stays empty,
               // since the row belongs in that other tab.
               _textInfoView->ShowWrongTabInfo(found.front()->AccessView);
               return Just(Items());
             }
             const std::string number = FirstNumberIn(filter);
             // Only a number leads to a request: "Sky 123 45" asks for "#123", while "Sky" ends
             // with the message that nothing was found.
             if (!number.empty()) return SearchUser("#" + number);
             _textInfoView->ShowNoResultsInfo();
             return Just(Items());
           });
  }

  Observable<Items> SearchUser(const std::string& username) {
    // Errors aren't handled here. They go through to OnEnabled, which shows the popup.
    return TheChat().SearchUser(username) | WithLoading() | Map([this](const std::vector<CVUser>& users) {
             if (users.empty()) {
               _textInfoView->ShowNoResultsInfo();
               return Items();
             }
             // Only the first user is shown. The row has no conversation, so a tap on it can't
             // open one, but the username buttons find their user in it.
             return Items{Make<CVConversationDataItem>(nullptr, users.front(), ConversationAccessView::Authorized)};
           });
  }

  static std::string FirstNumberIn(const std::string& text) {
    constexpr const char* digits = "0123456789";
    const std::size_t start = text.find_first_of(digits);
    if (start == std::string::npos) return "";
    // In "ab12c" the digits start at 2 and end before 4, which gives "12". If they run to the end,
    // the length becomes huge and substr stops there by itself.
    return text.substr(start, text.find_first_not_of(digits, start) - start);
  }

  Ref<InputFieldDataHolder> _inputFilter;
  Ref<ConversationListTextInfoView> _textInfoView;
  Ref<ConversationListAdapter> _adapter;
};

// Adds characters and the alliance to the accepted friends. The order in which they are put into
// the list doesn't matter, as ContactListAdapter compares them by kind.
class ContactListView : public ConversationListView {
  FriendState State() const override { return FriendState::Accepted; }

  Observable<Items> UpdateConversations(const std::string& filter) override {
    // Nothing is emitted until friends, characters and the alliance room have each answered once;
    // after that a change of any one remakes the rows.
    const auto all = CombineLatest(TheChat().ObserveFriends(State()), TheChat().ObserveCharacters(),
                                   TheChat().ObserveAllianceRoom());
    using Contacts = std::tuple<std::vector<FriendView>, std::vector<CVCharacter>, std::optional<Room>>;
    return Whenever(all, [filter](const Contacts& contacts) {
      const auto& [friends, characters, room] = contacts;
      Items items = GetFriendConversations(FilterFriends(friends, filter));
      for (const CVCharacter& character : characters) {
        // Characters are searched by name alone; their id only serves to find the conversation.
        if (!Zeduzoda::CaseInsensitiveContains(character.Name, filter)) continue;
        items.push_back(
            Make<CharacterConversationItem>(TheChat().Conversations().Find(WriteNumber(character.Id)), character));
      }
      // Without a search there is at least this row, so this tab doesn't come to the message about
      // missing contacts. During a search the row is left out, and an empty result can lead to the
      // wider search.
      if (IsBlank(filter)) items.push_back(AllianceRow(room));
      return items;
    });
  }

  static Item AllianceRow(const std::optional<Room>& room) {
    if (!room) return Make<NoAllianceConversationDataItem>();
    const auto conversation = TheChat().Conversations().Find(room->ChannelId());
    // Cut at the last separator: "Sky||Line||SKL" gives "Sky||Line" and "SKL". Data without a
    // separator leaves both parts as they were made.
    const auto data = Make<CVAllianceData>();
    // The name may hold the separator itself; the acronym can't.
    if (const std::size_t end = room->Data.rfind("||"); end != std::string::npos)
      *data = {room->Data.substr(0, end), room->Data.substr(end + 2)};
    return Make<AllianceConversationDataItem>(Cast<Murmurat::AllianceConversation>(conversation), data);
  }
};
COMPONENT(ContactListView)

class PendingListView : public ConversationListView {
  FriendState State() const override { return FriendState::Pending; }
};
COMPONENT(PendingListView)

class BlockedListView : public ConversationListView {
  FriendState State() const override { return FriendState::Blocked; }
};
COMPONENT(BlockedListView)

// ---------------------------------------------------------------- The panel

class ChatTabButton : public BaseButton {
 public:
  FIELDS(ChatTabButton, BaseButton, _screenElement, _chosenMark)

 private:
  void OnCreated() override {
    BaseButton::OnCreated();
    // The mark follows the screen and not the tap, so it is also right when a tab was opened or
    // closed from elsewhere.
    _screenElement->IsVisible() | Subscribe(Lifetime(), [this](bool isVisible) { _chosenMark->SetActive(isVisible); });
  }
  // Replaces what is on that layer, so the tabs take turns instead of piling up.
  void OnClick() override { _screenElement->Replace(ScreenLayer::RightOverlay); }

  Ref<ScreenElement> _screenElement;
  Ref<Engine::Object> _chosenMark;
};
COMPONENT(ChatTabButton)

class ClearSearchOnSwitchingTab : public Component {
 public:
  FIELDS(ClearSearchOnSwitchingTab, Component, _stringReactiveVariable, _tabs)

 private:
  void OnCreated() override {
    for (const Ref<ScreenElement>& tab : _tabs) {
      // A tab that leaves the stack empties the search, whether another takes its place or the
      // chat closes.
      tab->IsInStack().Changes() | WhereFalse() |
          Subscribe(Lifetime(), [this] { _stringReactiveVariable->SetValue(""); });
    }
  }

  Ref<StringReactiveVariable> _stringReactiveVariable;
  std::vector<Ref<ScreenElement>> _tabs;
};
COMPONENT(ClearSearchOnSwitchingTab)

// The scene lives as long as its panel is open, and the panel as long as one of its tabs.
class ChatSceneUnloader : public Component {
 public:
  FIELDS(ChatSceneUnloader, Component, _chatPanelScreen, _tabs)

 private:
  void OnCreated() override {
    // The panel is opened before its tab, and both before the stack is watched. The list of tabs
    // has to hold at least one.
    _chatPanelScreen->Open(ScreenLayer::Overlay, {}, true);
    _tabs.front()->Open(ScreenLayer::RightOverlay);
    // Waits a frame and acts only if the panel is still gone. Closing it, by whatever way, then
    // unloads the chat.
    _chatPanelScreen->IsInStack().Changes() | Debounce(Frames(1)) | WhereFalse() |
        Subscribe(Lifetime(), [] { ChatOpener::Close() | Subscribe(); });

    std::vector<Observable<bool>> open;
    for (const Ref<ScreenElement>& tab : _tabs) open.push_back(tab->IsInStack());
    // While tabs are switched there may be a moment with none in the stack. The frame of waiting
    // bridges it; without that, a switch could close the panel.
    Any(open) | Debounce(Frames(1)) | WhereFalse() | Subscribe(Lifetime(), [this] { CloseScreens(); });
  }
  void OnDestroyed() override { CloseScreens(); }

  void CloseScreens() {
    // Reached both when the last tab closes and when the scene is destroyed, so the panel may
    // already be closed.
    if (_chatPanelScreen->IsInStack().Value()) _chatPanelScreen->Close();
  }

  Ref<ScreenElement> _chatPanelScreen;
  std::vector<Ref<ScreenElement>> _tabs;  // the first one is opened
};
COMPONENT(ChatSceneUnloader)

}  // namespace
