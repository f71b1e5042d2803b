/*
 * Plays logins, registrations and account changes against a scripted server and then looks at what
 * the game kept of them. A test makes its GameTest, scripts the reply, subscribes to the call and
 * runs some frames, because nothing has arrived before those frames have run. The results are read
 * from shared state: API_CV_Info for the session, DatabaseHandler for what is stored, and the
 * world's containers. Several tests prepare that state first, and the order of those preparations
 * matters.
 */
#include "game/api/AuthenticationCalls.h"

#include <gtest/gtest.h>

#include <set>
#include <string>

#include "engine/base/Ciphers.h"
#include "engine/reflect/Json.h"
#include "game/api/AccountCalls.h"
#include "game/api/Doors.h"
#include "game/api/PayloadEncryption.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Texts.h"
#include "game/services/Records.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/ServerInfoContainer.h"
#include "tests/support/GameTest.h"

using namespace Api;
using APIJSON::USER::AuthenticatedUser;

namespace {

// Builds the login server's reply. Airline 42 and the tokens "access" and "refresh" are what the
// tests look for afterwards; a multiplier other than 1 makes it a speed server.
AuthenticatedUser UserOf(const std::string& gameServer, int multiplier = 1, const std::string& locale = "fr") {
  AuthenticatedUser user;
  user.access_token = "access";
  user.refresh_token = "refresh";
  user.airlineId = 42;
  user.gameServer = gameServer;
  user.multiplier = multiplier;
  user.locale = locale;
  return user;
}

TEST(Authentication, ALoginBringsEverythingThatRequestsNeed) {
  GameTest game;
  // The multiplier of 7 decides where the login is stored, and the address carries a port and a
  // path that must both survive into later requests.
  game.Server().Answer("/oauth/v2/token", Engine::ToJson(UserOf("127.0.0.1:8780/magnate", 7)));
  bool loggedIn = false;
  AuthenticationCalls::Authenticate("ada@example", "Se;cr&t", true).Subscribe([&] { loggedIn = true; });
  game.Frames(3);
  ASSERT_TRUE(loggedIn);

  const auto& sent = game.Server().Last("/oauth/v2/token");
  EXPECT_EQ(sent.Field("grant_type"), "password");
  EXPECT_EQ(sent.Field("username"), "ada@example");
  // The semicolon and the ampersand would split a form that wasn't escaped, so reading the whole
  // password back proves that it travels intact.
  EXPECT_EQ(sent.Field("password"), "Se;cr&t");
  EXPECT_EQ(sent.Field("client_secret"), API_CV_Info::CLIENT_SECRET());
  EXPECT_FALSE(sent.Query("version").empty());
  EXPECT_EQ(APIHandler::MakeURL("/x"), "http://127.0.0.1:8780/magnate/api/42/x?access_token=access");
  EXPECT_TRUE(API_CV_Info::IsSpeed());
  EXPECT_EQ(Single<Texts>().Language(), "French");
  // Speed servers have credentials of their own, so a login with multiplier 7 is looked up there.
  EXPECT_EQ(DatabaseHandler::GetSpeedCredentials(), (DatabaseHandler::Credentials{"ada@example", "Se;cr&t"}));
  EXPECT_EQ(DatabaseHandler::GetRefreshToken(), "refresh") << "stored for the kind of server that the login named";
  EXPECT_EQ(Doors::TimeMultiplier(), 7);
  EXPECT_EQ(Single<AnalyticsService>().Last("login")->Find("method")->Text(), "mail");
}

TEST(Authentication, OnlyAddressesOfDigitsAreSpokenToWithoutEncryption) {
  GameTest game;
  const std::pair<const char*, const char*> cases[] = {{"game.example", "https://game.example"},
                                                       {"10.0.0.7", "http://10.0.0.7"},
                                                       {"10.0.0.7:81/x", "http://10.0.0.7:81/x"},
                                                       {"10.0.0.example", "https://10.0.0.example"}};
  for (const auto& [server, root] : cases) {
    // Accept takes a reply directly, without a request, and each round overwrites the root address
    // of the one before.
    AuthenticationCalls::Accept(UserOf(server));
    EXPECT_EQ(Single<API_CV_Info>().ROOT_URL, root);
  }
}

TEST(Authentication, AnUnknownLanguageCostsOnlyTheLanguage) {
  GameTest game;
  game.ExpectError("No such language");
  // "Klingon" fails while the reply is being applied. The refresh token and the player's id must
  // be kept all the same, or a bad locale would lock the player out.
  game.Server().Answer("/oauth/v2/token", Engine::ToJson(UserOf("game.example", 1, "Klingon")));
  AuthenticationCalls::Authenticate("ada@example", "secret", false).Subscribe();
  game.Frames(3);
  EXPECT_EQ(DatabaseHandler::GetRefreshToken(), "refresh");
  EXPECT_EQ(Single<API_CV_Info>()._id_player, 42);
}

TEST(Authentication, AnImpersonatedLoginIsntStored) {
  GameTest game;
  Lifetime lifetime;
  // The door has to be open before the login starts, since its answer decides whether the login is
  // stored. The lifetime is declared after the game and so ends before it.
  Doors::ImpersonatingThisLogin.Open(lifetime, [] { return true; });
  game.Server().Answer("/oauth/v2/token", Engine::ToJson(UserOf("game.example")));
  AuthenticationCalls::Authenticate("ada@example", "secret", false).Subscribe();
  game.Frames(3);
  // The session itself works as usual in memory; it is the refresh token and the login name that
  // stay out of the database.
  EXPECT_EQ(Single<API_CV_Info>()._access_token, "access");
  EXPECT_EQ(DatabaseHandler::GetRefreshToken(), "");
  EXPECT_EQ(DatabaseHandler::GetCurrentLogin(), "");
}

TEST(Authentication, ALoginThatWouldCostAGuestHisAirlineChangesNothingWithoutAYes) {
  const DatabaseHandler::Credentials guest("guest1@ridiridoguest.example", "own");
  const DatabaseHandler::Credentials changed("ada@example", "own");  // its answer got lost
  // The airline that the guest plays. A login that brings another one on the same kind of server
  // would replace it, and that is what he is asked about.
  constexpr int ownAirline = 42;
  struct Case {
    DatabaseHandler::Credentials login;
    int multiplier;
    int airline;
    bool isAsked;
  };
  // Ben's airline 7 isn't 42, so the guest is asked; with multiplier 7 the same login goes to the
  // speed credentials and threatens nothing. The guest's own login and the changed address both
  // bring back 42, so no question is needed. In the last row the changed address brings 7, which
  // shows that it belongs to somebody else.
  const Case cases[] = {{{"ben@example", "own"}, 1, 7, true},
                        {{"ben@example", "own"}, 7, 7, false},
                        {guest, 1, ownAirline, false},
                        {changed, 1, ownAirline, false},
                        {changed, 1, 7, true}};  // it wasn't made: the address has an account already
  for (const auto& [login, multiplier, airline, isAsked] : cases) {
    GameTest game;
    DatabaseHandler::SaveCredentialsIntoLocalDB(guest.first, guest.second);
    // Set before the change is remembered, because an airline is kept beside the change and
    // compared with the one that a later login brings.
    Single<API_CV_Info>()._id_player = ownAirline;
    DatabaseHandler::RememberChange(changed);
    // From here on, the guest's values differ from those in the reply: 5 dollars against 7, the
    // year 2026 against 2030, and other tokens. Anything applied before the player agreed would
    // show.
    DatabaseHandler::SetRefreshToken("guest's");
    Single<API_CV_Info>()._access_token = "guest's";
    Single<ResourcesContainer>().Dollars.SetValue(5);
    Single<GameTime>().SetTime(DateTime(2026, 6, 1));

    AuthenticatedUser user = UserOf("game.example", multiplier);
    user.airlineId = airline;
    user.status = 1;
    user.ressources.dollar = 7;
    user.inGameDateTime.date = "2030-01-01 00:00:00";
    game.Server().Answer("/oauth/v2/token", Engine::ToJson(user));
    bool wasAsked = false;
    bool isIn = false;
    // An Observable without a value stands for a no: the login waits for a value to go on, so isIn
    // stays false.
    const auto refuse = [&](bool) {
      wasAsked = true;
      return Observable<Unit>();
    };
    AuthenticationCalls::Authenticate(login.first, login.second, false, refuse).Subscribe([&] { isIn = true; });
    game.Frames(3);
    EXPECT_EQ(wasAsked, isAsked) << login.first << multiplier << airline;
    EXPECT_EQ(isIn, !isAsked);
    // Where nobody was asked, the login went through and changed these values rightly, so they are
    // compared for the refused rows alone.
    if (!isAsked) continue;
    EXPECT_EQ(DatabaseHandler::GetCredentials(), guest);
    EXPECT_EQ(DatabaseHandler::GetRefreshToken(), "guest's");
    EXPECT_EQ(Single<API_CV_Info>()._access_token, "guest's");
    EXPECT_EQ(Single<ResourcesContainer>().Dollars.Value(), 5);
    EXPECT_EQ(Single<GameTime>().Time().Year(), 2026);
  }
}

// Earlier versions kept no airline beside a change.
TEST(Authentication, AGuestWhoseChangeHasNoAirlineComesBackAndIsOnlyAskedWhenHeTypesIt) {
  // The guest's old address and the new one share a password. The loop types each in turn: the old
  // one leads to the remembered change without a question, the new one asks first, as no airline
  // proves that it is his.
  const DatabaseHandler::Credentials guest("guest1@ridiridoguest.example", "own");
  const DatabaseHandler::Credentials changed("ada@example", "own");
  for (const DatabaseHandler::Credentials& login : {guest, changed}) {
    GameTest game;
    DatabaseHandler::SaveCredentialsIntoLocalDB(guest.first, guest.second);
    DatabaseHandler::RememberChange(changed);
    // Takes away the airline that RememberChange keeps, which leaves a change that can't be
    // compared with what the login brings.
    DatabaseHandler::DeleteParam("airline of " + guest.first);
    // The server knows the new address only, as if the change had been made and its answer lost.
    // The old one is refused with error 3003 under status 202.
    game.Server().AnswerWith("/oauth/v2/token", [&](const Engine::ScriptedWebClient::Sent& sent) {
      return sent.Field("username") == changed.first
                 ? Engine::ScriptedWebClient::Reply(Engine::ToJson(UserOf("game.example")))
                 : Engine::ScriptedWebClient::Reply(R"({"errorCode":3003})", 202);
    });
    bool wasAsked = false;
    const auto agree = [&](bool) {
      wasAsked = true;
      return Just(Unit());
    };
    AuthenticationCalls::Authenticate(login.first, login.second, false, agree).Subscribe();
    // More frames than for a plain login, because the old address is refused first and the
    // remembered one is tried after it.
    game.Frames(12);
    EXPECT_EQ(wasAsked, login == changed);
    // Either way the new address ends up stored and the record of changes is removed, so the next
    // login needs no second attempt.
    EXPECT_EQ(DatabaseHandler::GetCredentials(), changed);
    EXPECT_FALSE(DatabaseHandler::ParamKeyExists("changes of " + guest.first));
  }
}

TEST(Authentication, AGuestGetsALoginOfHisOwn) {
  GameTest game;
  // The list comes before the registration, which takes its server from it: id 1 turns up again in
  // the sent data and as the current server.
  game.Server().Answer("/server/list", R"({"status":1,"serveurList":[{"id":1,"name":"prod_amazon"}]})");
  game.Server().Answer("/register", R"({"status":1})");
  AuthenticationCalls::ServerList().Subscribe();
  game.Frames(3);
  AuthenticationCalls::Register().Subscribe();
  game.Frames(3);

  // The form's single field holds both the cipher text and the vector, and both are needed to read
  // it.
  const auto [cipher, vector] =
      OpenSSLEncryptionWebAPIUtils::GetCipherAndIvFromFullHashWeb(game.Server().Last("/register").Field("data"));
  const auto data = Engine::FromJson<APIJSON::USER::RegisterData>(
      OpenSSLEncryptionUtils::DecryptString(cipher, Single<ConnectionSettings>().prodServerKey, vector));
  // The player never typed these credentials, so what the server got must equal what
  // LastRegistration keeps; otherwise he couldn't log in again.
  EXPECT_EQ(data.email, AuthenticationCalls::LastRegistration().email);
  EXPECT_EQ(data.password, AuthenticationCalls::LastRegistration().password);
  EXPECT_TRUE(data.email.starts_with("guest"));
  EXPECT_NE(data.email.find("ridiridoguest"), std::string::npos);
  EXPECT_EQ(data.gameServerId, 1);
  EXPECT_EQ(Single<ServerInfoContainer>().CurrentServerId(), 1);
  EXPECT_TRUE(SettingsPlayerPrefs::HasGuestKey());
}

TEST(Authentication, GeneratedPasswordsHaveOneForm) {
  GameTest game;
  std::set<std::string> all;
  for (int i = 0; i < 100; ++i) {
    const std::string password = AuthenticationCalls::GeneratePassword();
    // Stops the test on a wrong length, since the lines below read positions 10 and 11. Those hold
    // one of seven signs and a digit.
    ASSERT_EQ(password.size(), 12u);
    EXPECT_NE(std::string(".&$+-;,").find(password[10]), std::string::npos) << password;
    EXPECT_TRUE(password[11] >= '0' && password[11] <= '9') << password;
    all.insert(password);
  }
  // A set drops duplicates, so 100 entries mean that no password came twice.
  EXPECT_EQ(all.size(), 100u);
}

TEST(PayloadEncryption, IsReadWithTheSameKeyOnly) {
  GameTest game;
  const std::string text = "{\"name\":\"Élan\"}";
  const std::string first = OpenSSLEncryptionWebAPIUtils::GetEncryptedFullHash(text);
  // The same text gives another result each time, so equal payloads can't be recognised by
  // comparing them.
  EXPECT_NE(first, OpenSSLEncryptionWebAPIUtils::GetEncryptedFullHash(text));
  const auto [cipher, vector] = OpenSSLEncryptionWebAPIUtils::GetCipherAndIvFromFullHashWeb(first);
  const auto& key = OpenSSLEncryptionWebAPIUtils::GetEncryptionKey(GameServer::Prod);
  // A character outside ASCII doesn't survive: É takes two bytes in UTF-8 and comes back as one
  // question mark. The rest of the text is unchanged.
  EXPECT_EQ(OpenSSLEncryptionUtils::DecryptString(cipher, key, vector), "{\"name\":\"?lan\"}");

  // Encrypting takes no server as an argument; the root address chooses the key. After this line
  // the preprod key is the one that reads the result.
  Single<API_CV_Info>().ROOT_URL = "https://ppd.example";
  const auto preprod = OpenSSLEncryptionWebAPIUtils::GetCipherAndIvFromFullHashWeb(
      OpenSSLEncryptionWebAPIUtils::GetEncryptedFullHash("x"));
  const auto& preprodKey = OpenSSLEncryptionWebAPIUtils::GetEncryptionKey(GameServer::Preprod);
  EXPECT_EQ(OpenSSLEncryptionUtils::DecryptString(preprod.first, preprodKey, preprod.second), "x");
  EXPECT_THROW(OpenSSLEncryptionWebAPIUtils::GetCipherAndIvFromFullHashWeb("nothing"), Engine::CipherError);
}

TEST(Account, ANewPasswordIsSignedAndThenStored) {
  GameTest game;
  DatabaseHandler::SaveCredentialsIntoLocalDB("ada@example", "old");
  // A reply with status 0 is a refusal although the request itself succeeded, so the old password
  // must stay stored.
  game.Server().AnswerOnce("/account/update/password", R"({"status":0})");
  AccountCalls::UpdatePassword("new").Subscribe([] {}, [](const std::exception_ptr&) {});
  game.Frames(3);
  EXPECT_EQ(DatabaseHandler::GetCurrentPassword(), "old");

  game.Server().Answer("/account/update/password", R"({"status":1})");
  AccountCalls::UpdatePassword("new").Subscribe();
  game.Frames(3);
  const auto& sent = game.Server().Last("/account/update/password");
  EXPECT_EQ(sent.Field("newPassword"), "bmV3");
  // The signature covers the password in the form in which it is sent, followed by the signing
  // text, and not the plain password.
  EXPECT_EQ(sent.Field("hash"), Engine::ToHex(Engine::Md5("bmV3" + Single<ConnectionSettings>().passwordSigningText)));
  EXPECT_EQ(DatabaseHandler::GetCurrentPassword(), "new");
}

TEST(Account, AChangeDuringALentLoginLeavesTheSupportsOwnStored) {
  GameTest game;
  const DatabaseHandler::Credentials own("support@example", "own");
  DatabaseHandler::SaveCredentialsIntoLocalDB(own.first, own.second);
  Lifetime lent;
  // While the door says yes, the session belongs to a player and the stored credentials to the
  // support.
  Doors::ImpersonatingThisLogin.Open(lent, [] { return true; });
  game.Server().Answer("/account/update", R"({"status":1})");
  AccountCalls::UpdatePassword("new").Subscribe();
  game.Frames(3);
  AccountCalls::UpdateEmail("ada@example", "").Subscribe();
  game.Frames(3);
  // Both changes reached the server, so the unchanged credentials below aren't the result of calls
  // that were never sent. The count takes in the addresses below this path.
  EXPECT_EQ(game.Server().Count("/account/update"), 2);
  EXPECT_EQ(DatabaseHandler::GetCredentials(), own);
}

TEST(Account, AChangeWhoseAnswerGotLostStillLogsIn) {
  using DatabaseHandler::Credentials;
  const Credentials stored("guest@example", "old");
  // With all three answers lost, the client can't know which change was made. The server may still
  // have the old pair, either of the two passwords, or the new address with the old password.
  for (const Credentials& onServer : {stored, Credentials("guest@example", "first"),
                                      Credentials("guest@example", "second"), Credentials("ada@example", "old")}) {
    GameTest game;
    game.ExpectError("unreachable");
    DatabaseHandler::SaveCredentialsIntoLocalDB(stored.first, stored.second);
    game.Server().Fail("/account/update");
    // The two calls are made together but subscribed in turn, with frames in between for each to
    // fail before the next one starts.
    for (const auto& change : {AccountCalls::UpdatePassword("first"), AccountCalls::UpdatePassword("second")}) {
      change.Subscribe([] {}, [](const std::exception_ptr&) {});
      game.Frames(3);
    }
    AccountCalls::UpdateEmail("ada@example", "").Subscribe([] {}, [](const std::exception_ptr&) {});
    game.Frames(3);
    EXPECT_EQ(DatabaseHandler::GetCredentials(), stored);
    // The remembered changes hold new passwords, and those must not be legible in the stored
    // value.
    EXPECT_EQ(DatabaseHandler::GetParamValue("changes of guest@example").find("second"), std::string::npos);

    // Accepts exactly one pair, so a login succeeds only when the client arrives at what the
    // server has.
    game.Server().AnswerWith("/oauth/v2/token", [&](const Engine::ScriptedWebClient::Sent& sent) {
      const bool isRight = Credentials(sent.Field("username"), sent.Field("password")) == onServer;
      return Engine::ScriptedWebClient::Reply(
          isRight ? Engine::ToJson(UserOf("game.example")) : R"({"errorCode":3003})", isRight ? 200 : 202);
    });
    const auto logIn = [&](const std::string& password) {
      bool isIn = false;
      AuthenticationCalls::Authenticate(stored.first, password, false)
          .Subscribe([&] { isIn = true; }, [](const std::exception_ptr&) {});
      // Leaves time for several attempts, as each remembered change may cost another request.
      game.Frames(12);
      return isIn;
    };
    // Tried first, because a successful login removes the remembered changes. A password that
    // isn't the stored one must not lead to them, even where one of them would be right.
    EXPECT_FALSE(logIn("mistyped"));
    EXPECT_TRUE(logIn(stored.second)) << onServer.first << " " << onServer.second;
    // The pair that worked replaces the stored one, and the list of changes goes with it.
    EXPECT_EQ(DatabaseHandler::GetCredentials(), onServer);
    EXPECT_EQ(AuthenticationCalls::AcceptedCredentials(), onServer);
    EXPECT_FALSE(DatabaseHandler::ParamKeyExists("changes of guest@example"));
  }
}

TEST(Account, ARefusedEmailIsNotLoggedInWith) {
  GameTest game;
  DatabaseHandler::SaveCredentialsIntoLocalDB("guest@example", "same");
  game.Server().Answer("/account/update/email", R"({"status":0})");  // the player's other account has it
  AccountCalls::UpdateEmail("ada@example", "").Subscribe([] {}, [](const std::exception_ptr&) {});
  game.Frames(3);

  game.Server().AnswerWith("/oauth/v2/token", [](const Engine::ScriptedWebClient::Sent&) {
    return Engine::ScriptedWebClient::Reply(R"({"errorCode":3003})", 202);
  });
  // The address was refused for certain, so it isn't remembered as a change that may have been
  // made. Trying it with the same password would lead into that other account.
  AuthenticationCalls::Authenticate("guest@example", "same", false).Subscribe([] {}, [](const std::exception_ptr&) {});
  game.Frames(12);
  // One request for the typed login and none after it, although there were frames enough for a
  // second.
  EXPECT_EQ(game.Server().Count("/oauth/v2/token"), 1);
}

TEST(Account, AnEmailIsSentWithoutAnEmptyId) {
  GameTest game;
  SettingsPlayerPrefs::SetGuestKey("GUEST");
  // An empty path answers whatever is asked.
  game.Server().Answer("", R"({"status":1})");
  AccountCalls::UpdateEmail("ada@example", "").Subscribe();
  game.Frames(3);
  // The empty second argument adds no field of its own; a third one here would be that empty id.
  EXPECT_EQ(game.Server().All().back().form.fields.size(), 2u);
  // With an address of his own the player is no guest any more, so success removes the guest key.
  EXPECT_FALSE(SettingsPlayerPrefs::HasGuestKey());
  EXPECT_EQ(DatabaseHandler::GetCurrentLogin(), "ada@example");

  // Address, airline and token come from the arguments and not from the current session, so tokens
  // can be deleted on a server that the player has left.
  AccountCalls::DeleteTokens(7, "https://old.example/api", "gone").Subscribe();
  game.Frames(3);
  EXPECT_EQ(game.Server().All().back().url, "https://old.example/api/7/account/deleteTokens?access_token=gone");
}

}  // namespace
