/*
 * Checks which pairs of departure and destination the interactive map refuses, with what reason
 * and words, and whether it may go on with one airport alone. Both tests send airport codes
 * through one helper to the rules, which return nothing when a pair may pass. An empty code means
 * that no airport is chosen at that end.
 */
#include "game/map/interactive/SelectionRules.h"

#include "tests/game/map/routes/SmallNetwork.h"
#include "tests/support/GameTest.h"

namespace {

using InteractiveMapSelectionErrorHandler::GetErrorIfExists;
using enum InteractiveMapSelectionError::Reason;

struct SelectionRules : testing::Test {
  static std::optional<InteractiveMapSelectionError> Refusal(const char* origin, const char* destination) {
    return GetErrorIfExists(SmallNetwork::At(origin), SmallNetwork::At(destination));
  }
  GameTest game;
  SmallNetwork network;
};

TEST_F(SelectionRules, SayWhyAPickIsRefused) {
  // XCR is refused as not available only while it stands alone. Beside LHR the reason is that
  // neither is a hub, and from the hub JFK it passes, as the other test shows.
  const struct {
    const char* origin;
    const char* destination;
    InteractiveMapSelectionError::Reason reason;
    const char* words;
    bool offersOneAlone;
  } cases[] = {
      {"XCR", "", NotAvailableError, "XCR is not available", false},
      {"", "XCR", NotAvailableError, "XCR is not available", false},
      {"CDG", "ORY", AirportsTooCloseError, "too close", true},
      {"ORY", "CDG", AirportsTooCloseError, "too close", true},
      {"NAN", "JFK", DestinationIsNotPartOfAFrozenRouteError, "subsidiary", true},
      {"JFK", "CDG", OwnReverseRouteError, "from CDG to JFK", false},
      {"LHR", "CDG", OriginNotOwnedError, "LHR is not one, but CDG is", false},
      {"LHR", "XCR", NoAirportsAreAHubError, "neither", true},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(std::string(one.origin) + "-" + one.destination);
    const auto refusal = Refusal(one.origin, one.destination);
    // Stops the test here, since the lines below read the refusal.
    ASSERT_TRUE(refusal);
    EXPECT_EQ(refusal->reason, one.reason);
    EXPECT_TRUE(Contains(refusal->GetErrorMessage(), one.words)) << refusal->GetErrorMessage();
    EXPECT_EQ(refusal->AllowLockRedirection(), one.offersOneAlone);
  }
}

TEST_F(SelectionRules, LetAllElsePass) {
  for (const auto& [origin, destination] :
       {std::pair("", ""), {"LHR", ""}, {"", "CDG"}, {"CDG", "JFK"}, {"CDG", "MAD"}, {"JFK", "XCR"}, {"NAN", "LAX"}}) {
    EXPECT_FALSE(Refusal(origin, destination)) << origin << "-" << destination;
  }
  // A hub that is only being frozen does not count as frozen yet: NAN to JFK was refused above and
  // passes now.
  Single<DUVContainer>().GetHubWithId(SmallNetwork::Fiji)->SetStatus(APIJSON::DUV_HUBS::HubStatus::BeingFrozen);
  EXPECT_FALSE(Refusal("NAN", "JFK"));
  SmallNetwork::At("CDG")->av = false;
  EXPECT_FALSE(Refusal("CDG", "")) << "it is a hub already";
}

}  // namespace
