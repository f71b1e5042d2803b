/*
 * Checks how accounts are protected: signed password changes, unique emails and names, and support
 * access with a borrowed password. The fixture sets up two accounts and logs in to the first; the
 * second is there to collide with. Its helpers turn a reply into a yes or no, and a test then
 * tries to log in to see which password really counts.
 */
#include <gtest/gtest.h>

#include "engine/base/Ciphers.h"
#include "game/world/records/Impersonation.h"
#include "tests/localserver/Visitor.h"

namespace {

using APIJSON::GLOBAL::BaseMessage;
using APIJSON::Impersonate::PasswordChange;
using Engine::WebForm;

struct Credentials : testing::Test, Visitor {
  Credentials() {
    server.SetState(R"({"accounts":[{"email":"a@b.c","password":"secret","airline":{"name":"Mine"}},
                                    {"email":"other@b.c","password":"secret","airline":{"name":"Theirs"}}]})");
    LogIn("a@b.c", "secret");
  }

  bool Opens(const std::string& password, const std::string& email = "a@b.c") {
    return LogIn(email, password).errorCode == 0;
  }
  bool Accepts(const std::string& path, const WebForm& form) { return Post<BaseMessage>(path, form).status == 1; }
  // The password travels as Base64, and the hash is the hex MD5 of that encoded text followed by
  // the signing text, not of the plain password.
  bool ChangesPasswordTo(const std::string& password, const std::string& signingText) {
    const std::string encoded = Engine::ToBase64(password);
    return Accepts(
        "/account/update/password",
        WebForm().Add("newPassword", encoded).Add("hash", Engine::ToHex(Engine::Md5(encoded + signingText))));
  }
  PasswordChange Support(const char* action, const std::string& token, const std::string& changeKey = "") {
    base = "";
    return Post<PasswordChange>(
        "/accounts",
        WebForm().Add("action", action).Add("email", "a@b.c").Add("token", token).Add("changekey", changeKey));
  }
};

TEST_F(Credentials, APasswordChangesOnlyWhenItIsSignedAndLongEnough) {
  const std::string signingText = ConnectionSettings().passwordSigningText;
  EXPECT_FALSE(ChangesPasswordTo("unsigned", "other"));
  // Signed correctly, so only its three characters can be the reason for the refusal.
  EXPECT_FALSE(ChangesPasswordTo("abc", signingText));
  EXPECT_TRUE(ChangesPasswordTo("new one", signingText));
  EXPECT_FALSE(Opens("secret"));
  EXPECT_TRUE(Opens("new one"));
}

TEST_F(Credentials, AnEmailOrANameThatIsTakenOrMalformedIsRefused) {
  // Four characters and 251 more make an address of 255.
  const std::string tooLong = "a@b." + std::string(251, 'c');
  // The first differs from the second account's address only in case, so case must not make an
  // address free.
  for (const std::string& email : {std::string("OTHER@b.c"), std::string("nobody"), std::string("a b@c.d"), tooLong}) {
    EXPECT_FALSE(Accepts("/account/update/email", WebForm().Add("newEmail", email))) << email;
  }
  for (const char* name : {"theirs", "  "}) {
    EXPECT_FALSE(Accepts("/welcome/companyname", WebForm().Add("companyName", name))) << name;
  }
  EXPECT_FALSE(Accepts("/welcome/step1/ceo", WebForm().Add("ceoName", "Ace").Add("ceoAvatar", "x")));
  EXPECT_TRUE(Accepts("/account/update/email", WebForm().Add("newEmail", "new@b.c")));
  EXPECT_TRUE(Opens("secret", "new@b.c"));
}

TEST_F(Credentials, SupportBorrowsAnAccountAndTheRightKeyBringsItsPasswordBack) {
  EXPECT_NE(Support("login", "guess").error, "");
  EXPECT_TRUE(Opens("secret"));

  const PasswordChange lost = Support("login", "local-support");
  // A second loan replaces the first: from here the key in lost is refused and only the one in
  // lent works.
  const PasswordChange lent = Support("login", "local-support");
  EXPECT_FALSE(Opens("secret"));
  EXPECT_NE(Support("end_login", "local-support", lost.changekey).error, "");
  EXPECT_NE(Support("end_login", "guess", lent.changekey).error, "");
  EXPECT_TRUE(Opens(lent.pwd));

  // Giving the account back twice with the same key succeeds both times, so a repeated request
  // does no harm.
  for (int attempt = 0; attempt < 2; ++attempt)
    EXPECT_EQ(Support("end_login", "local-support", lent.changekey).error, "");
  EXPECT_FALSE(Opens(lent.pwd));
  EXPECT_TRUE(Opens("secret"));
}

}  // namespace
