/*
 * Runs the chat manager against a scripted game server and a scripted chat server, from the first
 * connection to logout, formatted messages, error popups and the alliance's conversation. A test
 * scripts the replies first, then subscribes to start the work, then runs frames so that it can go
 * on, and looks at the outcome last. The manager comes from the store instead of being built by
 * the fixture, and the logged-in airline's id decides which database file it uses.
 */
#include "game/chat/manager/ChatManager.h"

#include "engine/draw/TextLayout.h"
#include "engine/ui/Reading.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/api/ChatCalls.h"
#include "game/chat/manager/ChatErrorHelper.h"
#include "game/chat/manager/ChatTracking.h"
#include "game/foundation/settings/Connection.h"
#include "game/world/UserInfoContainer.h"
#include "tests/game/chat/ChatScreens.h"

using namespace Murmurat;

namespace {

// Stands for a message that has a key and JSON parameters but no typed text, so RawInput is empty.
// The strings are held as copies, because the getters hand out references that must last as long
// as the message.
struct KeyedMessage : ITextMessage {
  KeyedMessage(std::string key, std::string parameters) : key(std::move(key)), parameters(std::move(parameters)) {}
  const std::string& RawInput() const override { return nothing; }
  const std::string& Key() const override { return key; }
  const std::string& Parameters() const override { return parameters; }
  std::string key, parameters, nothing;
};

struct ChatManagement : PopupTest {
  ChatManagement() {
    API_CV::CV_JSON::Chat::Profiles profiles;
    profiles.profiles.push_back({.id = 42, .pseudo = "Ann", .companyName = "Ann Air", .username = "#42"});
    // The profile is scripted before the login, so that a request which the login sets off already
    // finds its answer.
    Answer("/chat/cvProfile", profiles);
    LogIn(42);
  }

  // The airline holds nothing but a profile with an id. That is enough to choose the file: 42
  // leads to Magnate_42, 43 to Magnate_43.
  void LogIn(int airlineId) {
    const auto airline = Make<APIJSON::AIRLINE::Airline>();
    airline->profile = Make<APIJSON::AIRLINE::Profile>();
    airline->profile->id = airlineId;
    Single<UserInfoContainer>().UpdateAirline(airline);
  }
  // Kept out of the constructor because one test needs this same address to fail.
  void AnswerCredentials() {
    API_CV::CV_JSON::Chat::ChatAuthenticationParameters reply;
    reply.credentials = {"key", "chat", 7350, false};
    Answer("/chat/credentials", reply);
  }

  ScriptedChatServer server;
  ChatManager& manager = TheStore<ChatManager>();
};

}  // namespace

TEST_F(ChatManagement, ConnectsOnceForAllWhoAsk) {
  AnswerCredentials();
  int ready = 0;
  manager.InitializeIfNecessary() | Subscribe([&] { ++ready; });
  // No frame has run yet, so this caller asks while the first connection is still under way. Both
  // must be told, from one request.
  manager.InitializeIfNecessary() | Subscribe([&] { ++ready; });
  game.Frames(60);
  EXPECT_EQ(ready, 2);
  EXPECT_EQ(game.Server().Count("/chat/credentials"), 1);
  EXPECT_TRUE(std::filesystem::exists(DatabaseController::DatabasePath("Magnate_42")));
  EXPECT_EQ(manager.Chat().Me()->CeoName, "Ann");

  manager.InitializeIfNecessary() | Subscribe([&] { ++ready; });
  game.Frames(5);
  EXPECT_EQ(ready, 3);
  EXPECT_EQ(game.Server().Count("/chat/credentials"), 1);
}

TEST_F(ChatManagement, AsksThreeTimesAtMost) {
  game.Server().Answer("/chat/credentials", "", 500);
  bool hasFailed = false;
  manager.InitializeIfNecessary() | Subscribe([] {}, [&] { hasFailed = true; });
  game.Frames(60);
  EXPECT_TRUE(hasFailed);
  EXPECT_EQ(game.Server().Count("/chat/credentials"), 3);
}

// Whatever is on its way at a logout ends there.
TEST_F(ChatManagement, LeavesNothingToTheNextPlayer) {
  AnswerCredentials();
  // Without this answer the initialisation is still waiting when the logout comes; otherwise there
  // might be nothing left to interrupt.
  server.Ignore("listFriends");
  bool isReady = false;
  manager.InitializeIfNecessary() | Subscribe([&] { isReady = true; });
  game.Frames(20);
  Connection::LogoutSubject().Next();
  game.Frames(20);
  EXPECT_FALSE(isReady);
  EXPECT_FALSE(manager.Chat().IsConnected().Value());
  EXPECT_FALSE(manager.Chat().Me());

  // Lifts the silence on listFriends, without which the second player's initialisation would wait
  // like the first.
  server.Answer();
  LogIn(43);
  manager.InitializeIfNecessary() | Subscribe([&] { isReady = true; });
  game.Frames(60);
  EXPECT_TRUE(isReady);
  EXPECT_TRUE(std::filesystem::exists(DatabaseController::DatabasePath("Magnate_43")));
}

TEST_F(ChatManagement, FillsTheTextsOfKeys) {
  const auto shown = [&](const std::string& parameters) {
    return manager.GetFormattedText(KeyedMessage("nakama.memberDonated", parameters), true, true);
  };
  // The name contains a tag and the name of another placeholder. Both must come out as plain text,
  // while the real amount becomes 5,000,000,000: a value that has been filled in is not searched
  // for placeholders again.
  const std::string donated = shown(R"({"%name%":"<b>%format-dollar_amount%","%format-dollar_amount%":"5000000000"})");
  EXPECT_TRUE(Engine::Contains(donated, "<sprite name=\"Emoji_Dollars\">")) << donated;
  EXPECT_TRUE(Engine::Contains(Engine::WithoutMarkup(donated), "<b>%format-dollar_amount%")) << donated;
  EXPECT_TRUE(Engine::Contains(Engine::WithoutMarkup(donated), "5,000,000,000")) << donated;
  // An amount that is no number is shown as it came.
  EXPECT_TRUE(Engine::Contains(shown(R"({"%format-dollar_amount%":"much"})"), "much"));

  const std::string unknown = manager.GetFormattedText(KeyedMessage("nakama.unknown", "{}"), true, true);
  EXPECT_TRUE(Engine::Contains(unknown, Translation("Chat/Messages/KeyNotFound")));
}

TEST_F(ChatManagement, TellsThePlayerWhatHeCanUnderstand) {
  // Taking the error as const auto& keeps its concrete type in the exception pointer. An open
  // popup is closed with OK, so that the next case can't read the text of this one.
  const auto shows = [&](const auto& error, const char* text) {
    ChatErrorHelper::DisplayErrorPopup(std::make_exception_ptr(error));
    game.Frames(30);
    const bool isThere = CanRead(text);
    if (isThere) game.Tap("OK");
    game.Frames(30);
    return isThere;
  };
  game.ExpectError("no such user");
  EXPECT_TRUE(shows(Realtime::ResponseException(400, "no such user"), "There is no such player in the chat."));
  game.ExpectError("not allowed");
  // A refused authorisation opens no popup with this title, unlike the other two errors.
  EXPECT_FALSE(shows(Realtime::ResponseException(401, "not allowed"), "Problem"));
  game.ExpectError("<b>closed");
  EXPECT_TRUE(
      shows(Realtime::SocketException(Realtime::SocketException::Code::InvalidState, "<b>closed"), "<b>closed"));
}

// Airline 7, of alliance 12.
TEST_F(ChatScreens, TheWallComesAndGoesWithTheAlliance) {
  auto& alliance = TheStore<AlliancesMyAllianceDataScriptable>();
  alliance.RefreshAllianceData() | Subscribe();
  Connect();
  EXPECT_TRUE(Manager().Chat().Conversations().Find(chat.Wall(12)));
  alliance.ResetAllianceProfile();
  game.Frames(40);
  EXPECT_FALSE(Manager().Chat().Conversations().Find(chat.Wall(12)));
}

// A failed file is made anew when the chat is next opened.
TEST_F(ChatScreens, TheWallOutlivesItsFile) {
  TheStore<AlliancesMyAllianceDataScriptable>().RefreshAllianceData() | Subscribe();
  Connect();
  // A second handle on the same file removes a table behind the manager's back, so that the next
  // refresh of the friends fails.
  const auto file = SQLHerald::Database::Open(DatabaseController::DatabasePath("Magnate_7"), 0);
  file->Write(SQLHerald::Query{"DROP TABLE \"nakama_user\";", {}});
  game.ExpectError("no such table");
  Manager().Chat().RefreshFriends() | Subscribe();
  game.Frames(20);
  Connect();
  EXPECT_TRUE(Manager().Chat().Conversations().Find(chat.Wall(12)));
}

TEST_F(ChatScreens, AConversationThatCannotBeLoadedLeavesThePlayerFree) {
  AddFriend(8, "Berta");
  chat.Ignore("joinChat");
  Connect();
  game.ExpectError("timed out");
  ChatOpener::OpenAndFocusOnMember(8) | Subscribe();
  // The join is never answered, so the wait must outlast its time limit. Tapping Pending
  // afterwards shows that the screen takes input again.
  game.WaitFor("ChatTitle").Seconds(32);
  game.Tap("OK").Frames(30).Tap("Pending");
}
