/*
 * Checks when and in what order the callbacks of a Lifetime run, and how LifetimeSlot and
 * SharedSubscription build on that. The tests include callbacks that throw, that add to the
 * lifetime or that destroy it while it is ending.
 */
#include <memory>

#include "tests/engine/rx/Heard.h"

namespace Engine {
namespace {

TEST(Lifetime, EndsInOrderAndGoesOnAfterClear) {
  Heard heard;
  Lifetime lifetime;
  lifetime.OnEnd([&] { heard.Add("a"); });
  lifetime.OnEnd([&] { heard.Add("b"); });
  lifetime.Clear();
  EXPECT_EQ(heard.Take(), "a b");
  EXPECT_FALSE(lifetime.Ended());

  lifetime.OnEnd([&] { heard.Add("c"); });
  lifetime.End();
  lifetime.End();
  EXPECT_EQ(heard.Take(), "c");
  // The lifetime has ended for good, so the callback runs at once. After Clear it would have been
  // kept.
  lifetime.OnEnd([&] { heard.Add("late"); });
  EXPECT_EQ(heard.Take(), "late");
}

TEST(Lifetime, WhatEndsMayAddClearAndDestroy) {
  Heard heard;
  auto lifetime = std::make_unique<Lifetime>();
  lifetime->OnEnd([&] {
    heard.Add("a");
    lifetime->OnEnd([&] { heard.Add("added"); });
  });
  lifetime->OnEnd([&] { heard.Add("b"); });
  lifetime->Clear();
  EXPECT_EQ(heard.Take(), "a b");
  // What is added during a Clear isn't run by it but waits for the next one.
  EXPECT_EQ(lifetime->Count(), 1u);

  lifetime->OnEnd([&] {
    // Destroys the lifetime from inside its own Clear. The callback still waiting must run before
    // reset returns, so "last" comes before "destroyed".
    lifetime.reset();
    heard.Add("destroyed");
  });
  lifetime->OnEnd([&] { heard.Add("last"); });
  lifetime->Clear();
  EXPECT_EQ(heard.Take(), "added last destroyed");  // all had ended when the destructor returned
}

TEST(Lifetime, ForgetsWhatEndedByItself) {
  Lifetime lifetime;
  const auto captured = std::make_shared<int>();
  for (int i = 0; i < 1000; ++i) {
    Subject<int> request;
    request.Subscribe(lifetime, [captured](int) {});
    request.Complete();
  }
  EXPECT_EQ(lifetime.Count(), 0u);
  // Only the local pointer is left, so none of the thousand handlers is still held.
  EXPECT_EQ(captured.use_count(), 1) << "an ended subscription lets go of its handlers";
}

TEST(Lifetime, AnExceptionAtTheEndIsLoggedAndTheOthersStillEnd) {
  Logged log;
  Heard heard;
  Lifetime lifetime;
  lifetime.OnEnd([] { throw Lost(); });
  // Registered after the one that throws, so it shows that the rest still run.
  lifetime.OnEnd([&] { heard.Add("b"); });
  lifetime.End();
  EXPECT_EQ(heard.Take(), "b");
  EXPECT_EQ(log.lines.size(), 1u);
}

TEST(LifetimeSlot, ANewTenantEndsTheOneBefore) {
  Heard heard;
  const auto tenant = [&](const char* name) { return Subscription([&heard, name] { heard.Add(name); }); };
  LifetimeSlot slot;
  slot.Set(tenant("a"));
  slot.Set(tenant("b"));
  EXPECT_EQ(heard.Take(), "a");
  slot.Clear();
  EXPECT_EQ(heard.Take(), "b");
  slot.Set(tenant("c"));
  slot.End();
  // An ended slot takes no tenant, so "d" ends at once.
  slot.Set(tenant("d"));
  EXPECT_EQ(heard.Take(), "c d");
}

TEST(SharedSubscription, EndsWithItsLastUser) {
  Heard heard;
  SharedSubscription shared(Subscription([&] { heard.Add("ended"); }));
  Subscription one = shared.Use();
  Subscription two = shared.Use();
  one.End();
  // A second End by the same user must not count, or the subscription would end while two still
  // needs it.
  one.End();
  EXPECT_EQ(heard.Take(), "");
  two.End();
  EXPECT_EQ(heard.Take(), "ended");
  EXPECT_TRUE(shared.Use().Ended());
}

}  // namespace
}  // namespace Engine
