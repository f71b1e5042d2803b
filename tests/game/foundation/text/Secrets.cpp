/*
 * Tests the signature of joined texts and the round trip of stored login data.
 */
#include "game/foundation/text/Secrets.h"

#include "engine/base/Ciphers.h"
#include "tests/support/GameTest.h"

namespace {

TEST(HashStringArray, SignsWhatIsRunTogether) {
  const std::string signature = "900150983cd24fb0d6963f7d28e17f72";
  EXPECT_EQ(CVTools::HashStringArray({"abc"}), signature);
  // The pieces are joined without a separator, so where they are split makes no difference.
  EXPECT_EQ(CVTools::HashStringArray({"ab", "c"}), signature);
}

TEST(LoginData, ComesBackAsItWentIn) {
  GameTest game;
  // Semicolons in the login and the password must survive the round trip.
  for (const std::string login : {"ada@example.org", "a;b;c@example.org"}) {
    const std::string stored = CVTools::GetEncryptedLoginData(login, "pä;ss");
    EXPECT_EQ(stored.find("ss"), std::string::npos);
    EXPECT_EQ(CVTools::GetDecryptedLoginData(stored), std::pair(login, std::string("pä;ss")));
  }
  // Text that was never encrypted throws.
  EXPECT_THROW(CVTools::GetDecryptedLoginData("ada@example.org"), Engine::CipherError);
}

}  // namespace
