/*
 * Checks when a property speaks: at once with its value to a new subscriber, then on changes, also
 * when a handler sets it again in the middle of a delivery. Handlers write words into a Heard, and
 * Take hands them over joined by spaces and starts afresh, so an expectation covers only what came
 * since the Take before it. ToProperty is tried the same way, with a Subject pushing the values
 * in.
 */
#include <memory>

#include "tests/engine/rx/Heard.h"

namespace Engine {
namespace {

TEST(Property, CurrentValueThenChanges) {
  Heard heard;
  Property<int> property(1);
  const ReadOnlyProperty<int> view = property;
  heard.To(view, "a");
  heard.To(property.Changes(), "b");
  // Setting the value it already has is silent, while ForceSet tells it again. There is no b1,
  // since Changes() leaves out the current value.
  property.SetValue(1);
  property.SetValue(2);
  property.ForceSet(2);
  EXPECT_EQ(heard.Take(), "a1 a2 b2 a2 b2");
  EXPECT_EQ(view.Value(), 2);
}

TEST(Property, ASetInsideADelivery) {
  Heard heard;
  Property<std::string> property("start");
  property.Subscribe([&](const std::string& value) {
    if (value != "first, and too long to be kept in place") return;
    // The outer delivery is finished first: the other handler hears the first text while Value()
    // still gives it, then the second one, and only then does this call return.
    property.SetValue("second, and too long to be kept in place");
    heard.Add("told");
    EXPECT_EQ(value, "first, and too long to be kept in place") << "a value stays as it was raised";
  });
  property.Subscribe(
      [&](const std::string& value) { heard.Add(value.substr(0, 5) + "|" + property.Value().substr(0, 5)); });
  heard.Take();
  property.SetValue("first, and too long to be kept in place");
  EXPECT_EQ(heard.Take(), "first|first secon|secon told");
}

TEST(Property, ASetInsideTheFirstHearing) {
  Heard heard;
  Property<int> property(1);
  property.Subscribe([&](int value) {
    heard.Add(Told(value));
    if (value == 1) property.SetValue(2);
  });
  property.SetValue(3);
  EXPECT_EQ(heard.Take(), "1 2 3");
}

TEST(Property, MayBeSetToAPartOfItself) {
  struct Node {
    std::vector<Node> children;
    std::string name;
    bool operator==(const Node&) const = default;
  };
  Property<Node> property(Node{{Node{{}, "a child whose name is too long to be kept in place"}}, "parent"});
  // The argument lies inside the value being replaced, so it must be taken out before the old
  // children are destroyed.
  property.SetValue(property.Value().children[0]);
  EXPECT_EQ(property.Value().name, "a child whose name is too long to be kept in place");
}

TEST(Property, ANewOneIsNotHeardByThoseOfTheOld) {
  Heard heard;
  Property<int> property(1);
  const Subscription subscription = heard.To(property);
  // The old stream ends with the assignment, so 6 reaches nobody.
  property = Property<int>(5);
  property.SetValue(6);
  EXPECT_EQ(heard.Take(), "1");
  EXPECT_TRUE(subscription.Ended());
}

TEST(ToProperty, MayHaveNoValueYet) {
  Heard heard;
  Subject<int> subject;
  const ReadOnlyProperty<int> property = subject | ToProperty();
  EXPECT_FALSE(property.HasValue());
  EXPECT_EQ(property.Value(), 0);
  heard.To(property, "a");
  heard.To(property.Changes(), "b");
  subject.Next(1);
  subject.Next(1);
  EXPECT_EQ(heard.Take(), "a1 b1") << "without a current value, the first one is a change";
  EXPECT_EQ(property.Value(), 1);

  const ReadOnlyProperty<int> all = subject | ToPropertyWithRepeats();
  heard.Stop();
  heard.To(all);
  subject.Next(1);
  subject.Next(1);
  EXPECT_EQ(heard.Take(), "1 1");
}

TEST(ToProperty, KeepsTheErrorAndTheCompletionOfItsStream) {
  Heard heard;
  Subject<int> failing;
  const auto property = failing | ToProperty();
  failing.Next(1);
  heard.To(property);
  failing.Fail(std::make_exception_ptr(Lost()));
  EXPECT_EQ(heard.Take(), "1 error:lost");
  // After an error a latecomer hears only the error, not the 1 before it; after a completion the
  // value is still told.
  EXPECT_EQ(AllOf(property), "error:lost");
  EXPECT_EQ(AllOf(Just(3) | ToProperty()), "3 done");
}

TEST(ToProperty, ListensOnlyWhileSomebodyCares) {
  Subject<int> subject;
  { const auto property = subject | ToProperty(); }
  EXPECT_FALSE(subject.Listened());

  Heard heard;
  // The property is a temporary here, so only the subscription can keep it listening to the
  // subject.
  Subscription subscription = heard.To(subject | ToProperty() | Map([](int value) { return value * 2; }));
  subject.Next(4);
  EXPECT_EQ(heard.Take(), "8") << "a listener keeps it going";
  subscription.End();
  EXPECT_FALSE(subject.Listened());
}

}  // namespace
}  // namespace Engine
