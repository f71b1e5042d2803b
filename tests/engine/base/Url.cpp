/*
 * Checks that escaping survives a round trip, that query fields keep order and duplicates, and
 * which addresses count as web addresses.
 */
#include "engine/base/Url.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Url, EscapesAndReadsBack) {
  const std::string text = "l'avion & co+50% \u00E9~";
  // The space becomes +, so a real + needs %2B; the accented letter is escaped as its two UTF-8
  // bytes.
  EXPECT_EQ(EscapeUrl(text), "l%27avion+%26+co%2B50%25+%C3%A9~");
  EXPECT_EQ(UnescapeUrl(EscapeUrl(text)), text);
  EXPECT_EQ(UnescapeUrlPart(EscapeUrlPart(text)), text);
  // Broken escapes stay as they are instead of failing.
  EXPECT_EQ(UnescapeUrl("100%&%zz%4"), "100%&%zz%4");
}

TEST(Url, FieldsKeepOrderAndRepeat) {
  const UrlFields fields{{"b[]", "1"}, {"a", ""}, {"b[]", "x=y&z"}};
  EXPECT_EQ(ReadUrlFields(WriteUrlFields(fields)), fields);
  // The fragment's q=2 isn't part of the query, and a field without = gets an empty value.
  EXPECT_EQ(QueryOf("http://x/?q=a%20b&flag#q=2"), (UrlFields{{"q", "a b"}, {"flag", ""}}));
  EXPECT_TRUE(QueryOf("http://x/path").empty());
}

TEST(Url, KnowsWebAddresses) {
  EXPECT_TRUE(IsWebAddress("https://example.org/a?b"));
  EXPECT_TRUE(IsWebAddress("HTTP://localhost:8080"));
  // Refused are addresses without a host, other schemes, and spaces or line breaks anywhere.
  for (const char* text : {"", "http://", "https:///x", "file:///etc/passwd", "javascript:alert(1)", "example.org",
                           "http://a b", "http://a\n--x", " http://a"}) {
    EXPECT_FALSE(IsWebAddress(text)) << text;
  }
}
