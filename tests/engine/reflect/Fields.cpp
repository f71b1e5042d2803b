/*
 * Checks the field tables that FIELDS and ENTRIES give to a type: finding fields by name,
 * comparing and assigning whole records, and reading a value by name through AnyModel. Most tests
 * work on Reply, which combines a base record, a nested record, a map and a private field. Sample
 * builds the same filled Reply afresh on each call.
 */
#include "engine/reflect/Fields.h"

#include <gtest/gtest.h>

#include "engine/reflect/AnyModel.h"

using namespace Engine;

namespace {

enum class Mode { Pro = 1, Magnate = 2 };
ENUM_NAMES(Mode, Pro, Magnate)

struct Envelope {
  virtual ~Envelope() = default;
  int status = 0;
  FIELDS(Envelope, void, status)
};

struct Winner {
  std::string name;
  std::vector<Winner> friends;
  FIELDS(Winner, void, name, friends)
};

class Reply : public Envelope {
 public:
  Nested<Winner> winner;
  std::string class_;
  int first = 0;
  Mode mode = Mode::Pro;
  OrderedMap<std::string, std::vector<double>> prices;
  std::string Title() const { return "Winner: " + winner->name; }
  void SetSecret(int secret) { _secret = secret; }

 private:
  int _secret = 7;
  // Underscores at either end are dropped from the name, so class_ is found as "class" and _secret
  // as "secret". A pair gives the name itself, so first is found only as "1st". Naming Envelope
  // brings in status.
  FIELDS(Reply, Envelope, winner, class_, (first, "1st"), mode, prices, _secret)
  ENTRIES(Reply, Envelope, Title)
};

// Two samples share no nested record, so they are equal only if contents are compared and not
// addresses.
Reply Sample() {
  Reply reply;
  reply.status = 3;
  reply.winner = Winner{"Ada", {{"Bob", {}}}};
  reply.prices["eco"] = {1.5, 2};
  return reply;
}

TEST(Fields, AreFoundByTheNamesOfJsonAndLayouts) {
  Reply reply;
  reply.first = 5;
  for (const char* name : {"winner", "class", "1st", "mode", "prices", "secret", "status"}) {
    EXPECT_TRUE(FindField(TableOf<Reply>(), &reply, name)) << name;
  }
  // The table hands out an untyped pointer, so the cast must match the field's declared type.
  EXPECT_EQ(*static_cast<int*>(FindField(TableOf<Reply>(), &reply, "1st").value), 5);
  EXPECT_FALSE(FindField(TableOf<Reply>(), &reply, "first"));
}

TEST(Fields, RecordsAreEqualWhenAllFieldsAre) {
  EXPECT_TRUE(Sample() == Sample());
  // Each change touches one place: the base, a nested friend, the nested record as a whole, a list
  // element, the enum or the private field. Any one of them must break equality.
  const std::vector<void (*)(Reply&)> changes = {
      [](Reply& r) { r.status = 4; },           [](Reply& r) { r.winner.Make().friends[0].name = "Eve"; },
      [](Reply& r) { r.winner.Reset(); },       [](Reply& r) { r.prices["eco"][1] = 3; },
      [](Reply& r) { r.mode = Mode::Magnate; }, [](Reply& r) { r.SetSecret(8); },
  };
  for (const auto& change : changes) {
    Reply changed = Sample();
    change(changed);
    EXPECT_FALSE(changed == Sample());
    // The source is destroyed at the end of this statement, so the comparison that follows also
    // shows that the copy stands on its own.
    Assign(TableOf<Reply>(), &changed, std::make_unique<Reply>(Sample()).get());
    EXPECT_TRUE(changed == Sample());
  }
}

TEST(AnyModel, IsReadByNameAndSeenAsItsBases) {
  const AnyModel model(Make<Reply>(Sample()));
  std::string title;
  EXPECT_TRUE(model.Read("Title", [&](const Type& type, const void* value) {
    // The value arrives as a void pointer, so its type is checked before the cast. A failed ASSERT
    // leaves only this lambda.
    ASSERT_EQ(&type, &TypeOf<std::string>());
    title = *static_cast<const std::string*>(value);
  }));
  EXPECT_EQ(title, "Winner: Ada");
  EXPECT_FALSE(model.Read("Nothing", [](const Type&, const void*) {}));
  EXPECT_EQ(model.As<Envelope>()->status, 3);
  EXPECT_FALSE(model.As<Winner>());
  EXPECT_EQ(*AnyModel::Of(5).As<int>(), 5);
}

}  // namespace
