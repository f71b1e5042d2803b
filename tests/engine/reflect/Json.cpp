/*
 * Checks reading and writing of JSON for records described by field tables, and the JsonValue tree
 * for looking into a text without a record. Reply holds many kinds of fields, so a single text can
 * try them together. Many tests fill a record with known values, read a text over it and compare,
 * which shows both what was taken and what was left alone. Reading is lenient about single fields
 * but refuses a broken text as a whole, and the strict reader also reports what didn't match.
 */
#include "engine/reflect/Json.h"

#include <gmock/gmock.h>

#include <limits>

#include "engine/base/Text.h"
#include "engine/reflect/Fields.h"

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

enum class Mode { Pro = 1, Magnate = 2 };

struct Tone {
  int depth = 0;
  friend bool operator==(const Tone&, const Tone&) = default;
};

}  // namespace

// A specialisation can't be written inside the unnamed namespace, which is why that is closed and
// reopened around it. It must come before the first use that would instantiate TextForm for Tone.
template <>
struct Engine::TextForm<Tone> {
  static bool Read(std::string_view text, Tone& tone) {
    if (!text.starts_with("tone")) return false;
    // Reading keeps the length of the text and not its digits, so "tone9" becomes 5 and is written
    // as "tone5". The round trip relies on this to show that these two functions are really used.
    tone.depth = static_cast<int>(text.size());
    return true;
  }
  static std::string Write(const Tone& tone) { return "tone" + std::to_string(tone.depth); }
};

namespace {

struct Envelope {
  int status = 0;
  double tax = 0;
  FIELDS(Envelope, void, status, tax)
};

struct Plane {
  std::string name;
  std::uint8_t seats = 3;
  std::vector<Plane> spares;
  FIELDS(Plane, void, name, seats, spares)
};

struct Reply : Envelope {
  int wholeTax = 0;
  // A default other than zero shows whether a field was left alone or overwritten with 0. The same
  // goes for seats and pair.
  std::int64_t balance = std::numeric_limits<std::int64_t>::min();
  std::uint64_t id = 0;
  float rate = 0;
  bool isOpen = false;
  Mode mode = Mode::Pro;
  Tone tone;
  Plane plane;
  Nested<Plane> best;
  std::optional<int> rank;
  std::vector<std::string> texts;
  std::deque<bool> flags;
  std::array<int, 2> pair{7, 8};
  OrderedMap<int, double> prices;
  OrderedMap<std::string, std::vector<Plane>> fleets;
  // The name "tax" is used here and in Envelope, for an int and a double. One key fills both: 7.5
  // gives tax 7.5 and wholeTax 7, and it is written back once, as 7.5.
  FIELDS(Reply, Envelope, (wholeTax, "tax"), balance, id, rate, isOpen, mode, tone, plane, best, rank, texts, flags,
         pair, prices, fleets)
};

struct Hangar {
  std::vector<Plane> planes;
  Nested<Plane> best;
  int count = 0;
  FIELDS(Hangar, void, planes, best, count)
};

TEST(Json, ReadsBackWhatItWrote) {
  // The numbers sit at the limits of their types, such as the smallest signed and largest unsigned
  // 64-bit values. The name holds a quote, a backslash, a line break and a control character. The
  // map keys are deliberately unsorted and must come back in the order given.
  const std::string text =
      R"({"status":1,"tax":7.5,"balance":-9223372036854775808,"id":18446744073709551615,"rate":0.1,)"
      R"("isOpen":true,"mode":2,"tone":"tone9","plane":{"name":"\"É\\\n\u0001","seats":255,"spares":[]},)"
      R"("best":{"name":"","seats":3,"spares":[{"name":"x","seats":0,"spares":[]}]},"rank":null,)"
      R"("texts":["a",""],"flags":[true,false],"pair":[1,2],"prices":{"-5":1.5,"3":1E+20},"fleets":{"b":[],"a":[]}})";
  const Reply reply = FromJson<Reply>(text);
  EXPECT_EQ(reply.wholeTax, 7);
  EXPECT_EQ(reply.tax, 7.5);
  EXPECT_EQ(reply.plane.name, "\"É\\\n\x01");
  EXPECT_EQ(ToJson(reply), ReplaceAll(text, "tone9", "tone5"));
  EXPECT_EQ(ToJson(std::vector<int>{1, 2}), "[1,2]");
}

TEST(Json, KeepsWhatTheTextDoesNotGive) {
  Reply reply;
  reply.plane.name = "kept";
  reply.rank = 5;
  // Names are matched by case, so "PLANE" is passed over. A null for seats, an empty text for a
  // number and a list for an enum leave the fields as they were. Only the optional rank is
  // changed, since null empties it.
  FromJson(R"({"PLANE":1,"plane":{"seats":null,"other":{"deep":[1]}},"balance":"","rank":null,"mode":[3]})", reply);
  Reply expected;
  expected.plane.name = "kept";
  EXPECT_TRUE(reply == expected) << ToJson(reply);
}

TEST(Json, IsLenientOnOneField) {
  // One value is read into an int, a byte, a bool and a text at once. Fractions are cut off, so
  // "2.9" gives 2, and numbers out of range stop at the nearest limit: 3000000000 becomes
  // 2147483647 as an int and 255 as a byte. "False" is no number, so both numeric fields keep
  // their earlier values.
  struct {
    const char* value;
    int asInt;
    std::uint8_t asByte;
    bool asBool;
    const char* asText;
  } const cases[] = {
      {"12", 12, 12, true, "12"},
      {"\"12\"", 12, 12, true, "12"},
      {"2.0", 2, 2, true, "2"},
      {"\"2.9\"", 2, 2, true, "2.9"},
      {"true", 1, 1, true, "true"},
      {"false", 0, 0, false, "false"},
      {"\"False\"", -1, 3, false, "False"},
      {"-3", -3, 0, true, "-3"},
      {"3000000000", 2147483647, 255, true, "3000000000"},
      {"-3000000000", -2147483647 - 1, 0, true, "-3000000000"},
      {"18446744073709551615", 2147483647, 255, true, "18446744073709551615"},
      {"1e300", 2147483647, 255, true, "1E+300"},
      {"123456789012345678901234567890", 2147483647, 255, true, "1.2345678901234568E+29"},
  };
  for (const auto& [value, asInt, asByte, asBool, asText] : cases) {
    Reply reply;
    // Differs from 0, so a field that was kept can be told from one that was read as zero.
    reply.wholeTax = -1;
    // Doubled braces stand for literal ones in the format, and {0} puts the same value into all
    // four places.
    FromJson(Format(R"({{"tax":{0},"isOpen":{0},"plane":{{"name":{0},"seats":{0}}}}})", value), reply);
    EXPECT_EQ(reply.wholeTax, asInt) << value;
    EXPECT_EQ(reply.plane.seats, asByte) << value;
    EXPECT_EQ(reply.isOpen, asBool) << value;
    EXPECT_EQ(reply.plane.name, asText) << value;
  }
}

TEST(Json, TakesAnEmptyListForAnEmptyRecord) {
  const Reply reply = FromJson<Reply>(R"({"status":1,"plane":[],"best":[],"prices":[],"fleets":{"a":[[]]}})");
  Reply expected;
  expected.status = 1;
  // Only the inner [] stands for an empty record. The outer list has that one element, so the
  // fleet holds one default Plane.
  expected.fleets["a"].resize(1);
  EXPECT_TRUE(reply == expected) << ToJson(reply);
  EXPECT_FALSE(reply.best);
}

TEST(Json, RefusesTheWholeOfAnUnreadableText) {
  // A parser that calls itself for every bracket without a limit would run out of stack here
  // instead of throwing.
  const std::string deep(3'000'000, '[');
  // Some of these are well-formed JSON, such as 5, null and [1], but can't fill a record because
  // they are not objects. The byte \xff is not valid UTF-8. The zero bytes are built by count,
  // because a plain literal would end at the first of them.
  const std::vector<std::string> texts = {"",
                                          " ",
                                          "<html>",
                                          "{",
                                          R"({"status":1)",
                                          R"({"status":1}})",
                                          R"({"status":01})",
                                          R"({"plane":{"name":"a})",
                                          "{\"plane\":{\"name\":\"\xff\"}}",
                                          "5",
                                          "null",
                                          "[1]",
                                          deep,
                                          R"({"plane":)" + deep,
                                          std::string(4, '\0')};
  for (const std::string& text : texts) {
    Reply reply;
    reply.status = 9;
    EXPECT_THROW(FromJson(text, reply), JsonError) << text.substr(0, 30);
    // A text such as {"status":1 gives a good value before it breaks off. The 9 must survive, so
    // no field may be written until the whole text has proved readable.
    EXPECT_EQ(reply.status, 9);
    EXPECT_FALSE(TryFromJson<Reply>(text));
  }
}

TEST(Json, ReadsDeepAndLongTexts) {
  std::string text = R"({"name":"0"})";
  // Wraps the text from the inside out, so the outermost plane is "399" and the innermost, 400
  // levels down, is "0".
  for (int i = 1; i < 400; ++i) text = R"({"name":")" + std::to_string(i) + R"(","spares":[)" + text + "]}";
  const Plane outermost = FromJson<Plane>(text);
  const Plane* plane = &outermost;
  while (!plane->spares.empty()) plane = &plane->spares[0];
  EXPECT_EQ(plane->name, "0");
  EXPECT_EQ(FromJson<Plane>(R"({"name":")" + std::string(5'000'000, 'x') + "\"}").name.size(), 5'000'000u);
}

TEST(Json, StrictReadingNamesAllThatWasPassedOver) {
  Hangar hangar;
  const JsonDifferences found =
      FromJsonStrictly(R"({"planes":[{"name":"a","seat":1},{"name":[1],"seat":2,"spares":[]}],)"
                       R"("best":{"name":"b","seats":1,"spares":[]}})",
                       hangar);
  // Paths leave out the index, so "seat" is named once although both planes have it.
  EXPECT_THAT(found.keysWithoutField, ElementsAre("planes[].seat"));
  // Elements of a list are judged together: spares is missing only from the first plane and isn't
  // named, while seats is missing from both and is.
  EXPECT_THAT(found.fieldsWithoutKey, ElementsAre("count", "planes[].seats"));
  EXPECT_THAT(found.valuesOfWrongKind, ElementsAre("planes[].name"));
  // Strict reading still fills the record, whatever differences it finds.
  EXPECT_EQ(hangar.planes[0].name, "a");

  Envelope envelope;
  EXPECT_TRUE(FromJsonStrictly(R"({"tax":1,"status":1})", envelope).Empty());
}

TEST(JsonValue, IsLookedInto) {
  const JsonValue value = JsonValue::Parse(R"({"a":[1,{"b":"2.5"},null],"c":true,"d":{}})");
  EXPECT_EQ(value["a"].Count(), 3u);
  EXPECT_EQ(value["a"][0].ToText(), "1");
  EXPECT_EQ(value["a"][1]["b"].ToDouble(), 2.5);
  EXPECT_EQ(value["a"][1]["b"].ToInteger(), 2);
  EXPECT_TRUE(value["c"].ToBool());
  EXPECT_TRUE(value["a"][2].IsNull());
  // A missing index or key gives a null value, which can itself be looked into, so long paths need
  // no checks on the way.
  EXPECT_TRUE(value["a"][7]["missing"].IsNull());
  EXPECT_TRUE(value["d"].IsObject());
  EXPECT_EQ(value.Object()[1].first, "c");
  EXPECT_THAT(value["c"].Elements(), IsEmpty());
  EXPECT_THROW(JsonValue::Parse("{]"), JsonError);
}

struct Stand {
  int id = 0;
  FIELDS(Stand, void, id)
};
struct Apron {
  std::vector<Ptr<Stand>> stands;
  FIELDS(Apron, void, stands)
};

TEST(Json, DropsEmptyElementsOfSharedRecords) {
  const auto apron = FromJson<Apron>(R"({"stands":[null,{"id":1},[],7,{"id":2}]})");
  // The null, the [] and the 7 make no record and are dropped, so positions may differ from those
  // in the text. Lists that hold records by value keep an empty element instead.
  ASSERT_EQ(apron.stands.size(), 2u);
  EXPECT_EQ(apron.stands[1]->id, 2);
}

}  // namespace
