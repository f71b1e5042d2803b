/*
 * Checks small rules of the world's records: limits between categories, states of a hub, sums of
 * bonuses, kinds of deliveries, distances on the globe, paging through lists and the models behind
 * purchases. Most tests set a few fields on a record and compare one derived value, often on both
 * sides of a limit. The paging tests depend on order, because each page that is added moves the
 * ends from which the next index is worked out. The purchase models are const here, and their With
 * methods hand back a changed copy to question.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <string>
#include <utility>
#include <vector>

#include "game/world/Deliveries.h"
#include "game/world/PagingSystem.h"
#include "game/world/WorldCoordinate.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/Fleet.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Subsidiaries.h"
#include "tests/support/GameTest.h"

using namespace APIJSON;

namespace {

TEST(Records, AnAircraftsCategoryFollowsItsTakeOffDistance) {
  // Each category spans 250 and includes its upper limit: 1500 is still 2 and 1501 is 3. Anything
  // up to 1250, even a negative distance, is 1, and everything above 3250 is 10.
  const std::pair<int, int> cases[] = {{-5, 1},   {0, 1},    {1250, 1}, {1251, 2},  {1500, 2},
                                       {1501, 3}, {2500, 6}, {3250, 9}, {3251, 10}, {9000, 10}};
  for (const auto& [distance, category] : cases) {
    DUV_MODEL::Model model;
    model.td = distance;
    EXPECT_EQ(model.Category(), category) << distance;
  }
}

TEST(Records, AHubMayBeHalfFrozen) {
  // A row is the value of included, whose lowest bit makes BeingFrozen count as frozen and whose
  // second bit does the same for BeingUnfrozen. Row 1 therefore adds only the second column, and
  // row 3 adds both. Frozen counts in every row and Normal in none.
  const bool expected[4][4] = {// Normal, BeingFrozen, Frozen, BeingUnfrozen
                               {false, false, true, false},
                               {false, true, true, false},
                               {false, false, true, true},
                               {false, true, true, true}};
  for (int included = 0; included < 4; ++included) {
    for (int status = 0; status < 4; ++status) {
      DUV_HUBS::Hub hub;
      hub.s = status;
      EXPECT_EQ(hub.IsFrozen({(included & 1) != 0, (included & 2) != 0}), expected[included][status])
          << included << " " << status;
    }
  }
}

TEST(Records, ALeasesEndIsWrittenAsTheServerReadsIt) {
  DUV_AIRCRAFT::SimpleAircraftProfile aircraft;
  EXPECT_FALSE(aircraft.IsRental());
  aircraft.SetRentEndDate(DateTime(2025, 3, 14));
  EXPECT_TRUE(aircraft.IsRental());
  // The month comes first and has no leading zero, unlike in the dates that the auctions and
  // events carry.
  EXPECT_EQ(aircraft.red.date, "3/14/2025");
}

TEST(Records, BonusesAreAddedByTheirNames) {
  const auto bonus = [](const char* name, int value) {
    HUBS::CaracCategory category;
    category.name = name;
    category.value = value;
    return category;
  };
  std::vector<HUBS::CaracCategory> research{bonus("fun", 1), bonus("safety", 2), bonus("alone", 3)};
  // Partners are found by name, not by position, so safety gets 2 + 20 although the lists differ
  // in order. A bonus without a partner keeps its value. The sums are also written into research
  // itself, as the check after them shows.
  const auto sums = HUBS::Add(research, {bonus("safety", 20), bonus("fun", 10)});
  EXPECT_EQ(sums[0].value, 11);
  EXPECT_EQ(sums[1].value, 22);
  EXPECT_EQ(sums[2].value, 3);
  EXPECT_EQ(research[1].value, 22);
  // The operator on a single bonus doesn't search for a partner, so two different names are an
  // error.
  EXPECT_THROW(research[0] += bonus("safety", 1), std::invalid_argument);
}

TEST(Records, DeliveriesAreOfTheServersKinds) {
  const std::pair<const char*, DeliveryType> kinds[] = {
      {"aircraft", DeliveryType::RentedAircraft}, {"loan", DeliveryType::Loan},
      {"iataTraining", DeliveryType::Training},   {"unfreeze", DeliveryType::HubRecovery},
      {"Aircraft", DeliveryType::Fake},           {"", DeliveryType::Fake}};
  for (const auto& [name, kind] : kinds) EXPECT_EQ(SingleDeliveryData::GetTypeFromString(name, true), kind) << name;

  EVENT::Event event;
  event.finishAt.date = "2024-03-05 09:58:30.600";
  // Without an initial end date there is nothing to compare with, so nothing counts as gained.
  // With it, the event ends 89.4 seconds early, which is given as 89.
  EXPECT_EQ(SingleDeliveryData(event).DeltaSpeedUpSec(), 0);
  event.initialEndDate.date = "2024-03-05 10:00:00";
  EXPECT_EQ(SingleDeliveryData(event).DeltaSpeedUpSec(), 89);
}

// ---------------------------------------------------------------- Places

TEST(WorldCoordinate, DistancesFollowTheGreatCircle) {
  using namespace WorldCoordinateExtensions;
  const WorldCoordinate paris{48.86F, 2.35F}, newYork{40.64F, -73.78F};
  // A quarter of the equator, which fixes the radius at about 6372.8 km.
  EXPECT_NEAR(ComputeDistanceInKmTo({0, 0}, {0, 90}), 10010.37, 0.01);
  EXPECT_NEAR(ComputeDistanceInKmTo(paris, newYork), 5828, 1);
  EXPECT_EQ(ComputeDistanceInKmTo(paris, newYork), ComputeDistanceInKmTo(newYork, paris));
  for (int latitude = -90; latitude <= 90; latitude += 5) {
    const WorldCoordinate place{static_cast<float>(latitude) + 0.37F, 12.3F};
    // For equal places, rounding can push a cosine slightly above 1, and its arc would not be a
    // number. Such a result fails this check, because every comparison with NaN is false.
    EXPECT_LT(ComputeDistanceInKmTo(place, place), 5) << "a number, whatever the rounding";
  }
  // The longitudes lie exactly 180 degrees apart, which isn't split yet; the 181 degrees of the
  // next pair are.
  EXPECT_FALSE(IsRouteSplitted({0, 170}, {0, -10}));
  EXPECT_TRUE(IsRouteSplitted({0, -11}, {0, 170}));
  EXPECT_NEAR(Interpolate({0, 0}, {0, 90}, 0.5).Longitude, 45, 0.001);
  // Opposite points have no single great circle between them, so no midpoint is defined. The
  // result has to be a usable coordinate all the same.
  EXPECT_EQ(Interpolate({0, 0}, {0, 180}, 0.5), (WorldCoordinate{0, 0}));
}

TEST(WorldCoordinate, TheFlatMapGoesBothWays) {
  const WorldCoordinate place{45, -90};
  const Vector2 onMap = place.GetTextureCoordinates();
  // Both axes use 1024 units for 180 degrees: -90 of longitude gives x = -512, and 45 of latitude
  // gives y = 256.
  EXPECT_FLOAT_EQ(onMap.x, -512);
  EXPECT_FLOAT_EQ(onMap.y, 256);
  EXPECT_EQ(WorldCoordinate::CoordinatesFromScenePlanispherePosition(onMap), place);
}

// ---------------------------------------------------------------- Pages

GLOBAL::Pagination Page(int current, int count) {
  GLOBAL::Pagination page;
  page.current = current;
  page.last = page.pageCount = count;
  return page;
}

TEST(Paging, AsksForTheNextPageAtEitherEnd) {
  PagingSystem pages;
  EXPECT_TRUE(pages.HasReachStart() && pages.HasReachEnd());
  pages.Add(Page(3, 5));
  pages.Add(Page(4, 5));
  EXPECT_EQ(pages.NextPageIndexAtStart(), 2);
  EXPECT_EQ(pages.NextPageIndexAtEnd(), 5);
  EXPECT_FALSE(pages.HasReachEnd());
  pages.Add(Page(5, 5));
  EXPECT_TRUE(pages.HasReachEnd());
  pages.Clear();
  EXPECT_TRUE(pages.HasReachStart() && pages.HasReachEnd());
}

TEST(Paging, GoesRoundFromAnyPage) {
  CyclicPagingSystem pages;
  std::vector<int> seen;
  // The loop ends only through HasReachEnd. After page 5 comes page 1, and page 2 closes the
  // circle because page 3 was the first to be added.
  for (int page = 3; true; page = pages.NextPageIndexAtEnd()) {
    pages.Add(Page(page, 5));
    seen.push_back(page);
    if (pages.HasReachEnd()) break;
  }
  EXPECT_EQ(seen, (std::vector<int>{3, 4, 5, 1, 2}));
  EXPECT_TRUE(pages.HasReachStart());
}

TEST(Paging, AnEmptyListHasNoPages) {
  // An empty list must count as complete at both ends, or a caller would go on asking for pages.
  for (const int count : {0, -1}) {
    CyclicPagingSystem pages;
    pages.Add(Page(1, count));
    EXPECT_TRUE(pages.HasReachStart() && pages.HasReachEnd());
    EXPECT_EQ(pages.NextPageIndexAtEnd(), 1);
  }
}

// ---------------------------------------------------------------- Purchases

TEST(Purchases, AHubForSaleShowsItsPromotionAndItsAudit) {
  GameTest game;
  HUBS::HubToBuyHub offer;
  offer.id = 5;
  offer.promoPercentage = -15;
  offer.priceToPay = 900;
  const HubPurchaseModel hub(offer);
  // The reply gives the promotion as a negative percentage; the model keeps a positive share, 15 /
  // 100.
  EXPECT_FLOAT_EQ(hub.PromotionPercentage, 0.15F);
  EXPECT_TRUE(hub.IsThereAPromotion());
  EXPECT_FALSE(hub.IsAuditDone()) << "-1 stands for no audit";

  const HubPurchaseModel audited = hub.With(ExternalAuditModel(12, {0, 0, 0, 12.5F}, 0));
  EXPECT_TRUE(audited.IsAuditDone());
  EXPECT_FLOAT_EQ(audited.GetSeatPercentage(Models::Seats::Cargo), 0.125F);
  // SameAs overlooks the audit, so a hub can still be recognised after its audit has arrived.
  EXPECT_TRUE(audited.SameAs(hub));
}

TEST(Purchases, ARouteIsAuditedWhenItsFiguresAreReliable) {
  GameTest game;
  LINE::OpenHubLineAirport airport;
  airport.distance = 3000;
  const RouteCreationModel route(airport, {}, 99, 0);
  EXPECT_EQ(route.RoundTripMinutesDuration(), 0);
  EXPECT_GT(route.WithReferenceSpeed(800).RoundTripMinutesDuration(), 0);
  EXPECT_EQ(route.DepartureFlagPath.Value, "") << "its hub isn't known";
  // The last number decides between the two cases with 60: 9 is accepted and 10 is not. A low
  // number isn't enough by itself, as a figure of 0.6 is refused even with 1.
  EXPECT_FALSE(route.With(ExternalAuditModel(0, {0.6F, 0, 0, 0}, 1)).IsAuditDone());
  EXPECT_TRUE(route.With(ExternalAuditModel(0, {60, 0, 0, 0}, 9)).IsAuditDone());
  EXPECT_FALSE(route.With(ExternalAuditModel(0, {60, 0, 0, 0}, 10)).IsAuditDone());
}

}  // namespace
