/*
 * Plays the popups for leasing an aircraft and for extending a lease, and compares the sums on
 * screen with the fields that reach the scripted server. Begin opens a new lease and Renew an
 * existing one, and the tests confirm a question before a request goes out. The constructor's
 * answer to the rent request carries the event that becomes a delivery.
 */
#include "engine/ui/Proofreading.h"
#include "game/world/DataContainer.h"
#include "tests/game/fleet/cabin/AircraftPopups.h"

namespace {

struct Lease : AircraftPopups {
  Lease() {
    game.Server().Answer(
        "/aircraft/",
        R"({"status":1,"irlDateTime":{"date":"2026-06-01 12:00:00"},"events":[{"id":9,"type":"aircraft","isRental":true,
        "createdAt":{"date":"2026-06-01 12:00:00"},"finishAt":{"date":"2026-06-01 13:00:00"}}]})");
  }
  // The retailer's offer limits the length: with 0 weeks only automatic renewal is left.
  void Begin(int longestWeeks, int hub = Large) {
    auto model = Jet();
    model.aircraftRetailerOffer.contractDurationMax = longestWeeks;
    Open(PopupOpener::HashOpenAircraftLeaseConfiguration, {{"aircraft", model}, {"hubId", hub}});
  }
  void Renew(const APIJSON::AIRCRAFTS::AircraftProfile& profile) {
    Open(PopupOpener::HashOpenAircraftLeaseReconfiguration, {{"profile", profile}});
  }
};

TEST_F(Lease, ThreeWeeks) {
  Begin(4);
  Expect("Duration", "4 wk");
  Expect("Business", "10 business");
  game.Tap("Minus");
  // Three weeks cost 210,000, or 70,000 a week. The sum adds 500,000 to that, and what is due now
  // is the 500,000 and one week, 570,000.
  Expect("Rent", "210,000*");
  Expect("Sum", "710,000*");
  Expect("DueNow", "570,000*");
  game.Tap("Validate").WaitFor("Lease 1 AIRBUS / A320? Length in weeks: 3");
  Expect("DueOnYes", "570,000*");
  game.Tap("Yes").Seconds(2);
  EXPECT_EQ(Sent("/rent", "weeks") + Sent("/rent", "name") + Sent("/rent", "aircraftRetailerOfferId"), "3default230");
  EXPECT_EQ(Single<DataContainer>().DeliveryList().Count(), 1);
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(Lease, RenewedByItselfAfterALostConnection) {
  Begin(1);
  Expect("Duration", "1 wk");
  game.ExpectError("Network error");
  game.Server().FailOnce("/aircraft/rent");
  // Plus beyond the one week allowed selects automatic renewal, which goes out as 0 weeks although
  // the question names 1.
  game.Tap("Plus", "Slider").Tap("Validate").WaitFor("*Length in weeks: 1").Tap("Yes").Tap("Try again").Seconds(2);
  EXPECT_EQ(Sent("/rent", "weeks"), "0");
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(Lease, WithoutWeeksOrDollars) {
  // One dollar less than the 570,000 due at once in ThreeWeeks, so even the confirmed lease must
  // send nothing.
  Own(569'999, 0);
  Begin(0);
  Expect("Duration", "Renewed automatically");
  Expect("Rent", "0*");
  EXPECT_EQ(Engine::FindTarget("Plus", {.row = "Slider"}).problem, "disabled");
  game.Tap("Validate").Tap("Yes").Seconds(1);
  EXPECT_EQ(game.Server().Count("/rent"), 0);
}

TEST_F(Lease, IsNotSentWithoutAHub) {
  Begin(4, Frozen);
  game.Tap("Validate").WaitFor("Choose a hub");
}

TEST_F(Lease, AnExtensionGoesOnToTheHubWarning) {
  auto profile = OwnJet();
  profile.utilization = 40;
  Renew(profile);
  game.Tap("Plus", "Slider");
  Expect("Duration", "14 days");
  Expect("Rent", "140,000*");
  game.Tap("Hubs").Tap("BIA - Poretta").WaitForRest().SavePicture("lease-renewal");
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());
  game.Tap("Extend").WaitFor("to 14 days from today? Its planned flights are cancelled.").Tap("Yes").Seconds(2);
  EXPECT_EQ(Sent("/55/extendRent", "days"), "14");
  game.WaitFor("Hub too small").Tap("Yes").Seconds(2);
  EXPECT_EQ(Sent("/55/assignHub", "hubId"), "2");
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(Lease, APermanentOneStartsOnItsRenewal) {
  auto profile = OwnJet();
  profile.rentalIsPermanent = true;
  Renew(profile);
  Expect("Rent", "280,000*");
  // A permanent lease has no end to send, so its days go out as 0 while the price shown covers 28
  // days.
  game.Tap("Extend").WaitFor("every 28 days").Tap("Yes").Seconds(2);
  EXPECT_EQ(Sent("/extendRent", "days"), "0");
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(Lease, NothingToExtend) {
  auto withoutSteps = OwnJet();
  withoutSteps.rentalSteps.clear();
  // Without steps, or at the frozen hub, no length can be offered.
  for (const auto& profile : {withoutSteps, OwnJet(Frozen)}) {
    Renew(profile);
    Expect("Duration", "-");
    EXPECT_FALSE(CanRead("Validate"));
    game.Tap("Back").Seconds(1);
  }
}

}  // namespace
