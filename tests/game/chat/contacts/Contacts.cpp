/*
 * Drives the list of contacts through the game's own screens, with a scripted server at the other
 * end. A test first says who is a friend and in what state, then connects, opens the chat and taps
 * its way by visible texts or object names. Frames have to pass between a step and the look at its
 * result, because answers arrive in a later frame and the screen follows them. What the player
 * sees is checked on the screen, what was asked by counting the server's requests.
 */
#include "game/alliances/Doors.h"
#include "game/chat/contacts/ConversationListAdapter.h"
#include "game/ui/Doors.h"
#include "game/world/LoadingContainer.h"
#include "tests/game/chat/ChatScreens.h"

namespace {

struct Contacts : ChatScreens {
  void Open() {
    Connect();
    OpenChat();
  }
  void Search(const char* text) {
    game.Type("ContactSearch", text);
    game.Player().PressKey(Engine::Key::Enter);
    game.Frames(20);
  }
};

TEST_F(Contacts, TellWhyTheyAreEmpty) {
  Open();
  game.Tap("PendingTab").Frames(10);
  EXPECT_TRUE(CanRead(Translation("Alliances/Chat/NoPendingContact")));
  game.Tap("BlockedTab").Frames(10);
  EXPECT_TRUE(CanRead(Translation("Alliances/Chat/NoBlockedContact")));
}

TEST_F(Contacts, StandByTheirLastMessages) {
  AddFriend(8, "Ada");
  AddFriend(9, "Bob");
  // Ada was added first and comes first by name, but her message is a day older than Bob's, so an
  // order by last message has to put Bob on top.
  chat.AddHistory(chat.DirectChannel("#8"), "#8", Typed("Hello"), "2026-05-31T11:00:00Z");
  chat.AddHistory(chat.DirectChannel("#9"), "#9", Typed("Hello"), "2026-06-01T11:00:00Z");
  Open();
  EXPECT_GT(HeightOf("Bob"), HeightOf("Ada"));
}

TEST_F(Contacts, TakeEachRowOnce) {
  AddFriend(8, "Ada");
  Open();
  auto& list = *Engine::FindFirst<ConversationListAdapter>();
  const auto wall = Make<AllianceConversationDataItem>(nullptr, Make<CVAllianceData>(CVAllianceData{"Sunrise", "SUN"}));
  const auto stranger =
      Make<CVConversationDataItem>(nullptr, Murmurat::CVUser::Incomplete("#55"), ConversationAccessView::Authorized);
  const int before = list.Count();
  for (int i = 0; i < 2; ++i) {
    list.AddItem(stranger);
    list.AddItem(wall);
  }
  EXPECT_EQ(list.Count(), before + 2);
  // The wall goes to the top although it was added after the stranger, who lands in the last of
  // the before + 2 rows.
  EXPECT_EQ(list.GetItemAt(0).As<ConversationDataItem>(), wall);
  EXPECT_EQ(list.GetItemAt(before + 1).As<ConversationDataItem>(), stranger);
  // The second removal finds no such row and must change nothing: before + 2 becomes before + 1.
  for (int i = 0; i < 2; ++i) list.RemoveItem(stranger);
  EXPECT_EQ(list.Count(), before + 1);
}

// Who was invited can be written to, under a header that says so.
TEST_F(Contacts, OpenAlsoWhileTheyArePending) {
  AddFriend(8, "Ada", 1);
  Open();
  game.Tap("PendingTab").Tap("Ada").Frames(20);
  EXPECT_TRUE(CanRead(Translation("Chat/InvitationPending")));
  game.Tap("More").Tap("Remove the invitation").Tap("Yes").Frames(20);
  EXPECT_EQ(chat.Count("deleteFriends"), 1);
  EXPECT_TRUE(CanRead("ChatTitle"));
}

TEST_F(Contacts, AreReadAnewWheneverTheChatOpens) {
  AddFriend(8, "Ada");
  AddFriend(9, "Bob");
  Connect();
  // Bob goes after the login but before the chat opens, so a list kept from the login would still
  // show him.
  chat.RemoveFriend("#9");
  OpenChat();
  EXPECT_TRUE(CanRead("Ada"));
  EXPECT_FALSE(CanRead("Bob"));
}

// One whose conversation never loads holds nobody back.
TEST_F(Contacts, AreThereBeforeTheirConversations) {
  AddFriend(8, "Ada");
  chat.Ignore("joinChat");
  Open();
  EXPECT_TRUE(CanRead("Ada"));
  game.TapNow("Ada").Frames(10);
  EXPECT_TRUE(CanRead("ChatTitle"));
}

TEST_F(Contacts, AreSearchedEverywhere) {
  AddFriend(8, "Ada");
  AddFriend(9, "Bob", 2);
  AddProfile(55, "Stranger");
  Open();
  // Bob is in state 2, which belongs under the pending ones, so the search finds him but points to
  // the other tab.
  Search("bo");
  EXPECT_TRUE(CanRead("You'll find that player under “Pending”."));
  Search("xyz");
  EXPECT_TRUE(CanRead("Nobody found under “Contacts”*"));
  // A number also finds players who are no contacts at all, through their profile.
  Search("no 55");
  EXPECT_TRUE(CanRead("Stranger"));
  game.Tap("Invite").Frames(20);
  EXPECT_EQ(chat.Count("addFriends"), 1);
  EXPECT_EQ(TextIn("ContactSearch"), "");
}

TEST_F(Contacts, AreAcceptedAndPartedFrom) {
  AddFriend(8, "Ada", 2);
  AddFriend(9, "<b>Bob", 2);
  Open();
  EXPECT_TRUE(CanRead("Invitations"));
  // Accepting sends the same request as inviting does; the second name picks the row whose button
  // is meant.
  game.Tap("PendingTab").Tap("Accept", "Ada").Frames(20);
  EXPECT_EQ(chat.Count("addFriends"), 1);
  game.Tap("Decline", "<b>Bob").Frames(20);
  EXPECT_EQ(chat.Count("deleteFriends"), 1);
}

TEST_F(Contacts, AreBlockedWhenThePlayerIsSure) {
  AddFriend(8, "<b>Ada");
  Open();
  game.Tap("<b>Ada").Tap("More").Tap("Block").Frames(10);
  EXPECT_TRUE(CanRead("Block <b>Ada?*"));
  game.Tap("No").Frames(5);
  EXPECT_EQ(chat.Count("blockFriends"), 0);
  game.Tap("More").Tap("Block").Tap("Yes").Frames(20);
  EXPECT_EQ(chat.Count("blockFriends"), 1);
  EXPECT_TRUE(CanRead("ChatTitle"));
}

TEST_F(Contacts, LeadToAProfileAfterTheyHaveGone) {
  AddFriend(8, "Ada");
  Lifetime doors;
  std::vector<int> opened;
  // The profile may open only once the chat has closed, so the check sits inside the handler, at
  // the moment of the call.
  Doors::OpenOtherProfile.Open(doors, [&](int airline) {
    EXPECT_FALSE(ChatOpener::IsOpen());
    opened.push_back(airline);
  });
  Open();
  game.Tap("Profile", "Ada").Frames(20);
  EXPECT_EQ(opened, std::vector{8});
}

// ---------------------------------------------------------------- Ways in

TEST_F(Contacts, OpenOnAPlayer) {
  AddFriend(8, "Ada");
  Connect();
  Doors::OpenChatWithMember(8);
  game.Frames(60);
  EXPECT_TRUE(CanRead("This is where your conversation with Ada begins."));
  // The chat is open by now, so toggling closes it, and the second way in starts from a closed
  // chat again.
  Doors::ToggleChat("Alliance") | Subscribe();
  game.Frames(10);
  EXPECT_FALSE(ChatOpener::IsOpen());

  profiles.profiles.clear();  // the server tells of whom it is asked
  AddProfile(55, "Stranger");
  Doors::OpenChatWithMember(55);
  game.Frames(60);
  EXPECT_TRUE(CanRead("Stranger"));
  EXPECT_TRUE(CanRead("Invite"));
}

TEST_F(Contacts, AreOfferedWhileTheServerHasAChat) {
  const auto isThere = [](bool hasAlliances, bool hasChat) {
    APIJSON::LOADING::Loading1 start;
    start.isAllianceEnabled = hasAlliances;
    start.isChatEnabled = hasChat;
    Single<LoadingContainer>().UpdateLoading1(start);
    return Doors::ChatIsThere();
  };
  EXPECT_FALSE(Doors::ChatIsThere());
  EXPECT_TRUE(isThere(true, true));
  EXPECT_FALSE(isThere(true, false));
  EXPECT_FALSE(isThere(false, true));
}

TEST_F(Contacts, ComeOnceForTwoTaps) {
  Connect();
  int opened = 0;
  for (int tap = 0; tap < 2; ++tap) ChatOpener::Open() | Subscribe([&] { ++opened; });
  game.Frames(60);
  // Both callers are told that the chat is open, though its scene was loaded once.
  EXPECT_EQ(opened, 2);
  EXPECT_EQ(std::ranges::count(Engine::LoadedScenes(), "Chat", &Engine::Scene::Name), 1);
}

TEST_F(Contacts, SayWhenTheServerIsOutOfReach) {
  chat.Ignore("authenticate");
  game.ExpectError("timed out");
  ChatOpener::Open() | Subscribe();
  game.Seconds(31);
  EXPECT_TRUE(CanRead(Translation("Alliances/Chat/ErrorInitialization")));
  EXPECT_FALSE(ChatOpener::IsOpen());
}

TEST_F(Contacts, SayThatTheConnectionWasLost) {
  AddFriend(8, "Ada");
  Open();
  // Losing the connection doesn't close the chat by itself; the next tap that needs it brings the
  // dialog, and its OK closes the chat.
  chat.Drop();
  game.Frames(10).ExpectError("Chat is not initialized.");
  game.Tap("Ada").Frames(10);
  EXPECT_TRUE(CanRead(Translation("Chat/ErrorPopup/SessionExpired")));
  game.Tap("OK").Frames(30);
  EXPECT_FALSE(ChatOpener::IsOpen());
}

TEST_F(Contacts, LightTheDotOnlyForWhatMatters) {
  AddFriend(8, "Ada");
  Refresh();
  Connect();
  game.Show("chat/contacts/dot").Frames(5);
  const auto isLit = [] { return Engine::FindTarget("Waits", {.wholeOnly = true}).object != nullptr; };
  EXPECT_FALSE(isLit());
  chat.Say(ScriptedChatServer::Wall(12), "#9", Typed("To all"));
  game.Frames(10);
  EXPECT_FALSE(isLit());
  // The player is #7, so this one speaks to him, while a message to the whole wall leaves the dot
  // dark.
  chat.Say(ScriptedChatServer::Wall(12), "#9", Typed("To @7"));
  game.Frames(10);
  EXPECT_TRUE(isLit());
}

}  // namespace
