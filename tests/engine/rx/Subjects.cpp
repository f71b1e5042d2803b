/*
 * Checks subjects and Create, the places where values enter a stream by hand. The main concern is
 * what handlers may do during a delivery: push again, join, leave, complete, throw or destroy the
 * subject. The tests hold that listeners hear values in the order they were pushed, and that
 * nothing reaches anyone who has left. ReplaySubject adds a memory limited by number and age.
 */
#include <memory>

#include "tests/engine/rx/Heard.h"

namespace Engine {
namespace {

TEST(Subject, EverybodyHearsEverythingInOrder) {
  Heard heard;
  Subject<int> subject;
  subject.Subscribe([&](int value) {
    heard.Add("a" + Told(value));
    if (value == 1) {
      // Before 2 goes out, this nested call first hands the 1 to b and c. It returns only after
      // all three have heard 2, so "told" comes last.
      subject.Next(2);
      heard.Add("told");
    }
  });
  heard.To(subject, "b");
  heard.To(subject, "c");
  subject.Next(1);
  EXPECT_EQ(heard.Take(), "a1 b1 c1 a2 b2 c2 told");
}

TEST(Subject, ThreeDeepAndFromTheMiddle) {
  Heard heard;
  Subject<int> subject;
  heard.To(subject, "a");
  subject.Subscribe([&](int value) {
    heard.Add("b" + Told(value));
    // The caller sits between two others: c must still get the old value before a gets the new
    // one, at each of the three levels.
    if (value < 3) subject.Next(value + 1);
  });
  heard.To(subject, "c");
  subject.Next(1);
  EXPECT_EQ(heard.Take(), "a1 b1 c1 a2 b2 c2 a3 b3 c3");
}

TEST(Subject, WhoJoinsDuringADeliveryIsNotServedByIt) {
  Heard heard;
  Subject<int> subject;
  bool joined = false;
  subject.Subscribe([&](int) {
    // The flag lets it join only once. The new listener misses the 1 being delivered and hears the
    // 2.
    if (!std::exchange(joined, true)) heard.To(subject, "new");
  });
  subject.Next(1);
  EXPECT_EQ(heard.Take(), "");
  subject.Next(2);
  EXPECT_EQ(heard.Take(), "new2");
}

TEST(Subject, NothingAfterTheEndEvenInsideADelivery) {
  Heard heard;
  Subject<int> subject;
  Subscription second;
  // The second listener was there when Next began, yet ending it here, before its turn, silences
  // it.
  subject.Subscribe([&](int) { second.End(); });
  second = heard.To(subject);
  Subscription itself;
  itself = subject.Subscribe([&](int value) {
    heard.Add("once" + Told(value));
    // The handler ends its own subscription while it runs, so its captures have to last until it
    // returns.
    itself.End();
  });
  subject.Next(1);
  subject.Next(2);
  EXPECT_EQ(heard.Take(), "once1");
}

TEST(Subject, CompletionAndErrorEndItOnce) {
  Heard heard;
  Subject<int> completed;
  const Subscription subscription = heard.To(completed);
  completed.Subscribe([&](int value) {
    // The listener after this one still gets its 1 before anybody is told done. The 2 and the
    // error that follow are ignored.
    if (value == 1) completed.Complete();
  });
  heard.To(completed, "last");
  completed.Next(1);
  completed.Next(2);
  completed.Fail(std::make_exception_ptr(Lost()));
  EXPECT_EQ(heard.Take(), "1 last1 done lastdone");
  EXPECT_TRUE(subscription.Ended());
  EXPECT_EQ(AllOf(completed), "done") << "who comes late hears how it ended";

  Subject<int> failed;
  failed.Fail(std::make_exception_ptr(Lost()));
  EXPECT_EQ(AllOf(failed), "error:lost");
}

TEST(Subject, AHandlerThatThrowsIsLoggedAndLivesOn) {
  Logged log;
  Heard heard;
  Subject<int> subject;
  subject.Subscribe([&](int value) {
    heard.Add(Told(value));
    // The subscription survives the exception: both values are heard and each leaves one line in
    // the log.
    throw Lost();
  });
  heard.To(subject, "b");
  subject.Next(1);
  subject.Next(2);
  EXPECT_EQ(heard.Take(), "1 b1 2 b2");
  EXPECT_EQ(log.lines.size(), 2u);
}

TEST(Subject, AnErrorWithoutHandlerIsLogged) {
  Logged log;
  Fail(Lost()) | Subscribe([] {});
  ASSERT_EQ(log.lines.size(), 1u);
  EXPECT_NE(log.lines[0].find("lost"), std::string::npos);
}

TEST(Subject, ItsOwnerMayGoDuringADelivery) {
  Heard heard;
  auto subject = std::make_unique<Subject<std::string>>();
  // The subject is destroyed by its own first handler. The delivery under way, the list of
  // listeners and the text must outlast it, since the second handler still hears the text in full.
  subject->Subscribe([&](const std::string&) { subject.reset(); });
  heard.To(*subject);
  const Subscription orphan = subject->Subscribe();
  subject->Next("a text that is too long to be kept in place");
  EXPECT_EQ(heard.Take(), "a text that is too long to be kept in place");
  EXPECT_TRUE(orphan.Ended()) << "nothing can come any more";
}

TEST(Subject, ManyComeAndGo) {
  Subject<int> subject;
  std::vector<Subscription> all;
  int heard = 0;
  for (int i = 0; i < 1000; ++i) all.push_back(subject.Subscribe([&](int) { ++heard; }));
  for (int i = 0; i < 1000; i += 2) all[static_cast<std::size_t>(i)].End();
  subject.Next(1);
  EXPECT_EQ(heard, 500);
  for (Subscription& one : all) one.End();
  subject.Next(1);
  EXPECT_EQ(heard, 500);
  EXPECT_FALSE(subject.Listened());
}

TEST(Subject, HandlersTakeWhatTheyNeed) {
  Heard heard;
  Subject<std::tuple<int, std::string>> subject;
  // A tuple is spread over the parameters of a handler, given whole to one that asks for it, or
  // left out for one without parameters.
  subject.Subscribe([&](int number, const std::string& text) { heard.Add(text + Told(number)); });
  subject.Subscribe([&](const std::tuple<int, std::string>& both) { heard.Add(Told(both)); });
  subject.Subscribe([&] { heard.Add("."); });
  subject.Next({1, "a"});
  EXPECT_EQ(heard.Take(), "a1 1&a .");
}

TEST(Subject, AnEndedLifetimeHearsOnlyWhatIsSaidAtOnce) {
  Heard heard;
  Lifetime lifetime;
  lifetime.End();
  Property<int> property(1);
  // The current value is told while subscribing, before the ended lifetime closes the
  // subscription; the 2 comes too late.
  property.Subscribe(lifetime, [&](int value) { heard.Add(Told(value)); });
  property.SetValue(2);
  EXPECT_EQ(heard.Take(), "1");
}

TEST(ReplaySubject, TellsTheLatestFirst) {
  ReplaySubject<int> subject(2);
  for (int i = 1; i <= 3; ++i) subject.Next(i);
  EXPECT_EQ(AllOf(subject), "2 3");

  Heard heard;
  subject.Subscribe([&](int value) {
    heard.Add(Told(value));
    // The 4 is pushed while the old values are still being told, and it has to wait until the 3 is
    // out.
    if (value == 2) subject.Next(4);
  });
  EXPECT_EQ(heard.Take(), "2 3 4") << "what is said meanwhile comes in its turn";
  subject.Complete();
  EXPECT_EQ(AllOf(subject), "3 4 done");
}

TEST(ReplaySubject, ForgetsWhatIsTooOld) {
  ManualScheduler time;
  ReplaySubject<int> subject(10, Seconds(0.1));
  subject.Next(1);
  time.RunFrames(1, 0.06);
  subject.Next(2);
  time.RunFrames(1, 0.06);
  // The 1 is 0.12 seconds old by now and over the limit of 0.1, while the 2 is only 0.06 old.
  EXPECT_EQ(AllOf(subject), "2");
}

TEST(Create, ItsLifetimeEndsWithTheSubscription) {
  Heard heard;
  std::optional<Observer<int>> kept;
  const auto source = Create<int>([&](const Observer<int>& observer, Lifetime& lifetime) {
    kept = observer;
    lifetime.OnEnd([&] { heard.Add("closed"); });
  });

  Subscription subscription = heard.To(source);
  kept->Next(1);
  // Ending the subscription closes the lifetime at once. The kept observer can still be called,
  // but its 2 goes nowhere.
  subscription.End();
  kept->Next(2);
  EXPECT_EQ(heard.Take(), "1 closed");

  heard.To(source);
  // The listener hears the end before the lifetime closes, hence "done closed".
  kept->Complete();
  kept->Next(3);
  EXPECT_EQ(heard.Take(), "done closed");

  heard.To(source);
  kept.reset();  // nobody can push any more, but the subscription still stands
  EXPECT_EQ(heard.Take(), "");
  heard.Stop();
  EXPECT_EQ(heard.Take(), "closed");

  EXPECT_EQ(AllOf(Create<int>([](const Observer<int>&, Lifetime&) { throw Lost(); })), "error:lost");
}

}  // namespace
}  // namespace Engine
