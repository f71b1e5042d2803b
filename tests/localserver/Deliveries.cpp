/*
 * Follows ordered aircraft from the order until they join the fleet. The airline waits for an A320
 * due in two hours and an E190 due in ten, and holds 10 zuRedod to pay for impatience. Tests move
 * the clock, collect through the event calls, and compare the price, the balance and the fleet
 * size.
 */
#include <gmock/gmock.h>

#include "game/world/records/StartUp.h"
#include "tests/localserver/Visitor.h"

using namespace APIJSON;
using Local::Hour;

namespace {

class Deliveries : public testing::Test {
 protected:
  Deliveries() {
    visitor.PlayAirline(R"("zuRedod":10,"hubs":[{"id":7,"iata":"CDG"}],
        "orderedAircraft":[{"model":"A320","minutesLeft":120},{"model":"E190","minutesLeft":600}])");
  }

  std::vector<EVENT::Event> Waiting() { return visitor.Get<EVENT::EventList>("/event").list; }
  int FleetSize() { return visitor.Get<LOADING::Loading1>("/loading/1").profile->fleet.count; }
  EVENT::ValidatedEventResponse Collect(const std::vector<EVENT::Event>& events) {
    Engine::WebForm form;
    for (const EVENT::Event& event : events) form.Add("eventId[]", WriteNumber(event.id));
    return visitor.Post<EVENT::ValidatedEventResponse>("/event/validate", form);
  }

  Visitor visitor;
};

TEST_F(Deliveries, BecomeFreeAtTheirDateAndTakeEffectOnceWhenCollected) {
  EXPECT_EQ(Waiting().at(0).finishAt.date, "2024-03-07 16:05:09");
  EXPECT_EQ(visitor.Get<LOADING::Loading1>("/loading/1").list, Waiting());
  // One second before the date the price is still 1; the next second makes it 0.
  visitor.Wait(2 * Hour - 1);
  EXPECT_EQ(Waiting().at(0).amount, 1);
  visitor.Wait(1);
  const EVENT::Event due = Waiting().at(0);
  EXPECT_EQ(due.amount, 0);
  // Being due is not enough: the aircraft joins the fleet when it is collected.
  EXPECT_EQ(FleetSize(), 0);

  const EVENT::ValidatedEventResponse reply = Collect({due});
  EXPECT_EQ(reply.type, "aircraft");
  EXPECT_THAT(reply.eventIds, testing::ElementsAre(due.id));
  EXPECT_EQ(reply.list.at(0).model.name, "A320");
  EXPECT_EQ(reply.list.at(0).hubId, 7);
  EXPECT_EQ(reply.ressources.zuRedod, 10);
  // The same event a second time is refused, so the fleet grows by one and not by two.
  EXPECT_EQ(Collect({due}).status, 0);
  EXPECT_EQ(FleetSize(), 1);
}

TEST_F(Deliveries, CostWhatTheListSaysAndComeAllOrNone) {
  const std::vector<EVENT::Event> events = Waiting();
  // Both together cost more than the 10 at hand, so neither is delivered and nothing is charged.
  const EVENT::ValidatedEventResponse refusal = Collect(events);
  EXPECT_EQ(refusal.status, 0);
  EXPECT_EQ(refusal.ressources.zuRedod, 10);
  EXPECT_EQ(Waiting(), events);
  EXPECT_EQ(FleetSize(), 0);
  EXPECT_EQ(Collect({events[0]}).ressources.zuRedod, 10 - events[0].amount);
}

TEST_F(Deliveries, AreCollectedTogether) {
  // After nine hours the A320 is due and the E190 has an hour left, so the first call takes one
  // and the second pays for the other.
  visitor.Wait(9 * Hour);
  const std::vector<EVENT::Event> events = Waiting();
  EXPECT_THAT(visitor.Post<EVENT::ValidateEndedEventResponse>("/event/validateended").eventIds,
              testing::ElementsAre(events[0].id));
  EXPECT_EQ(visitor.Post<EVENT::ValidateAllEvent>("/event/validateall").ressources.zuRedod, 10 - events[1].amount);
  EXPECT_EQ(FleetSize(), 2);
}

}  // namespace
