/*
 * Pins digests, Base64, AES and pass-phrase keys to fixed results, then checks the random
 * generator and the guids. Fixed texts catch a change that a round trip would miss, because an
 * encoder and decoder that change together still agree. Bad input has to end in CipherError.
 */
#include "engine/base/Ciphers.h"

#include <gtest/gtest.h>

#include "engine/base/Random.h"

using namespace Engine;

TEST(Ciphers, DigestKnownTexts) {
  EXPECT_EQ(ToHex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(ToHex(Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
  EXPECT_EQ(ToHex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST(Ciphers, Base64IsStrict) {
  for (const char* text : {"", "a", "ab", "abc", "abcd"}) EXPECT_EQ(FromBase64(ToBase64(text)), text);
  // The bytes 61 62 FF end in six set bits, value 63, which the standard alphabet writes as '/'.
  EXPECT_EQ(ToBase64("ab\xFF"), "YWL/");
  EXPECT_EQ(FromBase64("YW\nJj"), "abc");
  // In turn: padding missing, padding in the middle, too much padding, padding alone, the URL
  // alphabet's '-', and two padded texts joined.
  for (const char* text : {"YWJ", "YW=j", "Y===", "====", "YW-j", "YQ==YQ=="})
    EXPECT_THROW(FromBase64(text), CipherError);
}

TEST(Ciphers, AesGivesBackWhatItTook) {
  const std::string key = Sha256("key");
  const std::string vector = "0123456789abcdef";
  EXPECT_EQ(ToBase64(EncryptAes("sixteen bytes ok", key, vector)), "rIE1LiJB8/JepvxzZPYBzoaaJZrxvfb4KIF2kGu4Jj8=");
  for (const std::string text : {"", "a", "sixteen bytes ok", "more than a single block"}) {
    const std::string cipher = EncryptAes(text, key, vector);
    // Padding is added even to a full block: 16 bytes become 32, while 0 or 1 byte becomes 16.
    EXPECT_EQ(cipher.size(), text.size() / 16 * 16 + 16);
    EXPECT_EQ(DecryptAes(cipher, key, vector), text);
  }
}

TEST(Ciphers, AesRefusesWhatDoesNotFit) {
  const std::string key = Sha256("key");
  const std::string vector(16, 'v');
  const std::string cipher = EncryptAes("secret", key, vector);
  // Fifteen bytes are left, which is no whole number of blocks.
  EXPECT_THROW(DecryptAes(cipher.substr(1), key, vector), CipherError);
  EXPECT_THROW(DecryptAes("", key, vector), CipherError);
  EXPECT_THROW(DecryptAes(cipher, "short", vector), CipherError);
  EXPECT_THROW(EncryptAes("secret", key, ""), CipherError);
}

TEST(Ciphers, PassPhrasesGiveTheSameBytesForEver) {
  EXPECT_EQ(ToHex(BytesFromPassPhrase("pass phrase", 45)),
            "b101f66573998cae13bde2b49db16d5d03ff6bce1a6600d031730625c68e65620b3b0da32d657502ad0d6e6ddb");
}

TEST(Random, SeedsRepeatAndRangesHold) {
  Random a(7);
  Random b(7);
  for (int i = 0; i < 1000; ++i) {
    // Both generators must make the same calls in the same order, or their sequences drift apart.
    const int value = a.Range(-3, 4);
    EXPECT_EQ(value, b.Range(-3, 4));
    EXPECT_TRUE(value >= -3 && value < 4);
    const float part = a.Value();
    EXPECT_EQ(part, b.Value());
    EXPECT_TRUE(part >= 0 && part < 1);
  }
  EXPECT_EQ(a.Range(5, 5), 5);
  EXPECT_EQ(Random(1).Range(0, 1'000'000), Random(1).Range(0, 1'000'000));
}

TEST(Random, GuidsHaveTheirForm) {
  const std::string guid = NewGuid();
  EXPECT_EQ(guid.size(), 36u);
  // Index 14 follows 8 + 1 + 4 + 1 characters and holds the version digit, 4 for random guids.
  EXPECT_EQ(guid[14], '4');
  EXPECT_NE(guid, NewGuid());
}
