/*
 * Checks actions, which wrap a lambda or bind an object, a method and leading arguments, and the
 * signals that call them in the order they were added. A listener goes by Remove, by ending its
 * subscription or with its lifetime.
 */
#include <memory>

#include "tests/engine/rx/Heard.h"

namespace Engine {
namespace {

struct Offer : Anchored {
  void Purchase(double delay) { bought += delay; }
  void Click() { ++clicks; }
  void Pick(const std::string& group, int index) { picked = group + Told(index); }

  double bought = 0;
  int clicks = 0;
  std::string picked;
};

TEST(Action, Compares) {
  Offer offer;
  Offer other;
  EXPECT_EQ(Action(&offer, &Offer::Purchase, 1.5), Action(&offer, &Offer::Purchase, 1.5));
  EXPECT_FALSE(Action(&offer, &Offer::Purchase, 1.5) == Action(&offer, &Offer::Purchase, 2.5));
  EXPECT_FALSE(Action(&offer, &Offer::Click) == Action(&other, &Offer::Click));
  const auto lambda = [] {};
  const Action action = lambda;
  const Action copy = action;
  EXPECT_EQ(action, copy);
  // A lambda has no comparison of its own, so two actions made from it separately differ, while a
  // copied action equals its source.
  EXPECT_FALSE(action == Action(lambda));
  EXPECT_EQ(Action(), Action());
  EXPECT_FALSE(action == Action());
}

TEST(Action, DoesNothingWithoutItsTarget) {
  auto offer = std::make_unique<Offer>();
  const Action click(offer.get(), &Offer::Click);
  click();
  EXPECT_EQ(offer->clicks, 1);
  offer.reset();
  // The offer is destroyed by now, so the call must not reach Click; an empty action is just as
  // quiet.
  click();
  Action()();
}

TEST(Signal, CallsInOrderWithWhatIsBoundFirst) {
  Heard heard;
  Lifetime lifetime;
  Offer offer;
  Signal<int> signal;
  signal.Add(lifetime, [&](int value) { heard.Add("a" + Told(value)); });
  // The bound "row" comes first and the 7 of the call after it, which gives "row7". Click below
  // takes no argument, so the 7 is dropped for it.
  signal.Add(lifetime, {&offer, &Offer::Pick, std::string("row")});
  signal.Add(lifetime, {&offer, &Offer::Click});
  signal.Add(lifetime, [&] { heard.Add("b"); });
  signal(7);
  EXPECT_EQ(heard.Take(), "a7 b");
  EXPECT_EQ(offer.picked, "row7");
  EXPECT_EQ(offer.clicks, 1);

  EXPECT_TRUE(signal.Remove({&offer, &Offer::Click}));
  EXPECT_FALSE(signal.Remove({&offer, &Offer::Click}));
  EXPECT_EQ(signal.Count(), 3u);
  lifetime.Clear();
  signal(8);
  EXPECT_EQ(heard.Take(), "");
  EXPECT_EQ(signal.Count(), 0u);
}

TEST(Signal, ChangesDuringACall) {
  Logged log;
  Heard heard;
  Signal<> signal;
  Subscription second;
  // One call meets three changes: the second handler is ended before its turn and stays silent,
  // the new one waits for a later call, and the exception is logged without keeping the third from
  // running.
  signal.Add([&] {
    second.End();
    signal.Add([&] { heard.Add("new"); });
    throw Lost();
  });
  second = signal.Add([&] { heard.Add("gone"); });
  signal.Add([&] { heard.Add("third"); });
  signal();
  EXPECT_EQ(heard.Take(), "third");
  EXPECT_EQ(log.lines.size(), 1u);
  signal.Clear();
  signal();
  EXPECT_EQ(heard.Take(), "");
}

TEST(Signal, AsAStream) {
  Heard heard;
  Signal<std::string, int> signal;
  signal("missed", 0);
  heard.To(signal.Calls() | Map([](const std::string& text, int number) { return text + Told(number); }));
  signal("a", 1);
  EXPECT_EQ(heard.Take(), "a1");
}

}  // namespace
}  // namespace Engine
