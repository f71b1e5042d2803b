/*
 * Checks the arithmetic that groups airports: the number of clusters for a zoom, the seeds on a
 * grid, the rounds of k-means, then the order in which clusters appear and their sizes and
 * margins. The functions are called directly with small pools whose results can be worked out by
 * hand. Airports carry ids, so that groups can be compared as lists of numbers.
 */
#include "game/map/clusters/KMeans.h"

#include <cmath>
#include <limits>

#include "engine/ui/Display.h"
#include "tests/support/GameTest.h"

namespace {

using APIJSON::DUV_WORLD::Airport;
using namespace PlanisphereClusterUtils;
using Pool = std::vector<Ptr<Airport>>;

constexpr float NoNumber = std::numeric_limits<float>::quiet_NaN();

Ptr<Airport> At(int id, float latitude, float longitude) {
  const auto airport = Make<Airport>(latitude, longitude);
  airport->id = id;
  return airport;
}

// An empty cluster gives an empty list and keeps its index.
std::vector<std::vector<int>> IdsOf(const std::vector<AirportCluster>& clusters) {
  std::vector<std::vector<int>> ids;
  for (const auto& cluster : clusters) {
    ids.emplace_back();
    for (const auto& airport : cluster) ids.back().push_back(airport->id);
  }
  return ids;
}
using Ids = std::vector<std::vector<int>>;

TEST(KMeansClusters, AreCountedByTheZoom) {
  KMeansClusteringAlgoParameters parameters;
  // With the default parameters the count climbs by 40 per unit of zoom up to 0.5 and by 80
  // beyond: 40 + 0.25 × 40 = 50, and 60 + 0.25 × 80 = 80.
  for (const auto& [zoom, count] : {std::pair{0.f, 40}, {0.25f, 50}, {0.5f, 60}, {0.75f, 80}, {1.f, 100}}) {
    EXPECT_EQ(parameters.GetNCluster(zoom), count) << zoom;
  }
  parameters.ZoomValue = 0.25f;
  EXPECT_EQ(parameters.GetNCluster(0.75f), 60);
  EXPECT_EQ(parameters.GetNCluster(0.25f), 1);  // the line is below 0 there
  parameters.ZoomValue = 0;
  EXPECT_EQ(parameters.GetNCluster(0.5f), 1);
}

TEST(KMeansClusters, AreSeededRowByRow) {
  using Seeds = std::vector<WorldCoordinate>;
  EXPECT_EQ(KMeans::GetKCentroidsInsideGrid(2, {0, 0}, {40, 100}), (Seeds{{10, 50}, {30, 50}}));
  // Five seeds take a grid of three rows and two columns whose sixth cell stays free. Rows are 20
  // degrees high and columns 50 wide, and seeds stand in the middle of their cells.
  EXPECT_EQ(KMeans::GetKCentroidsInsideGrid(5, {-30, 0}, {30, 100}),
            (Seeds{{-20, 25}, {-20, 75}, {0, 25}, {0, 75}, {20, 25}}));
}

TEST(KMeansClusters, GiveATieToTheLaterCentroid) {
  const std::vector<WorldCoordinate> centroids{{0, -5}, {0, 5}, {NoNumber, NoNumber}};
  // Both distances squared are 9 + 25 = 34. The centroid without numbers comes later still but
  // must not win.
  EXPECT_EQ(KMeans::GetIndexOfKMeanCluster(centroids, {3, 0}), 1);
  EXPECT_EQ(KMeans::GetIndexOfKMeanCluster(centroids, {3, -1}), 0);
}

TEST(KMeansClusters, MoveWithEachIterationAndKeepTheEmptyOnes) {
  // The seeds lie at the latitudes 25 and 75 and the longitudes 25 and 75.
  const Pool pool{At(1, 2, 10), At(2, 4, 10), At(3, 48, 10), At(4, 52, 10), At(5, 54, 10)};
  // In the first round the border lies at latitude 50, between the seeds, so airport 3 at 48 goes
  // to the lower group. The centres then move to (2 + 4 + 48) / 3 = 18 and 53, which puts the
  // border at 35.5 and airport 3 in the upper group.
  EXPECT_EQ(IdsOf(KMeans::Cluster(pool, {0, 0}, {100, 100}, 4, 1)), (Ids{{1, 2, 3}, {}, {4, 5}, {}}));
  EXPECT_EQ(IdsOf(KMeans::Cluster(pool, {0, 0}, {100, 100}, 4, 10)), (Ids{{1, 2}, {}, {3, 4, 5}, {}}));
  EXPECT_EQ(IdsOf(KMeans::Cluster(pool, {0, 0}, {100, 100}, 4, 0)), Ids{});
  EXPECT_EQ(IdsOf(KMeans::Cluster(Pool(), {0, 0}, {100, 100}, 2, 10)), (Ids{{}, {}}));
}

TEST(KMeansClusters, LeaveOutWhatIsNoNumber) {
  const Pool pool{At(1, NoNumber, 10), At(2, 4, 10)};
  EXPECT_EQ(IdsOf(KMeans::Cluster(pool, {0, 0}, {100, 100}, 1, 10)), Ids{{2}});
  // A corner of the area without a number leaves no clusters at all, not even empty ones.
  EXPECT_EQ(IdsOf(KMeans::Cluster(pool, {0, NoNumber}, {100, 100}, 1, 10)), Ids{});
}

TEST(Cluster, KnowsItsMiddleAndItsBounds) {
  const AirportCluster cluster(Pool{At(1, 10, 40), At(2, 20, 20)});
  EXPECT_EQ(cluster.GetCentroid(), (WorldCoordinate{15, 30}));
  // The rectangle has longitude as x and latitude as y: it starts at 20 and 10, and is 20 wide and
  // 10 high.
  EXPECT_EQ(cluster.GetWorldCoordinateBoundRect(), (Rectangle{20, 10, 20, 10}));
  EXPECT_TRUE(std::isnan(AirportCluster().GetCentroid().Latitude));
}

TEST(Cluster, IsItsAirportsInAnyOrder) {
  const AirportCluster cluster(Pool{At(1, 10, 40), At(2, 20, 20)});
  const AirportCluster turned(Pool{At(2, 20, 20), At(1, 10, 40)});
  EXPECT_TRUE(cluster == turned);
  // Equal clusters need equal hashes, so the hash can't depend on the order either.
  EXPECT_EQ(cluster.GetHashCode(), turned.GetHashCode());
  EXPECT_FALSE(cluster.Equals({At(1, 10, 40)}));
  // Airport 3 stands where airport 2 does; the id makes the difference.
  EXPECT_FALSE(cluster.Equals({At(1, 10, 40), At(3, 20, 20)}));
}

TEST(Cluster, ComesEarlierTheLargerAndTheMoreCentralItIs) {
  const auto none = [](const AirportCluster&) { return false; };
  std::vector<AirportCluster> clusters{AirportCluster(At(1, 0, -10)), AirportCluster(Pool{At(2, 0, 10), At(3, 0, 10)}),
                                       AirportCluster(At(4, 0, 0))};
  // Two airports at a distance of 4 from the centre: 2 / 4 = 0.5.
  EXPECT_EQ(GetClusterSpawnPriority(clusters[1], {0, 6}), 0.5);
  EXPECT_EQ(IdsOf(InSpawnOrder(clusters, none)), (Ids{{4}, {2, 3}, {1}}));

  clusters.emplace_back();  // now there is no centre
  EXPECT_EQ(IdsOf(InSpawnOrder(clusters, none)), (Ids{{1}, {2, 3}, {4}, {}}));
  // Clusters that the predicate accepts come first; the rest keep their order.
  EXPECT_EQ(IdsOf(InSpawnOrder(clusters, [](const AirportCluster& cluster) { return cluster.Size() == 2; })),
            (Ids{{2, 3}, {1}, {4}, {}}));
  // Gives indexes from the largest value down. Ties keep their order and values that are no number
  // come last.
  EXPECT_EQ(Ranking({NoNumber, 1, NoNumber, 2, 1}), (std::vector<std::size_t>{3, 1, 4, 0, 2}));
}

TEST(ClusterParameters, GiveTheLargestSizeWhoseThresholdIsReached) {
  SmallClusterParameters parameters;
  parameters.RelativeSizes = {{5, 0.8f}, {10, 1.5f}, {12, 1.2f}};
  // Twelve points reach all three thresholds, and the largest size wins, not that of the last
  // threshold. Below the first one the size is 1.
  for (const auto& [points, size] : {std::pair{3, 1.f}, {7, 0.8f}, {10, 1.5f}, {12, 1.5f}}) {
    EXPECT_EQ(parameters.SizeFor(points), size) << points;
  }
}

TEST(ClusterParameters, HaveMarginsInSharesOrInDots) {
  GameTest game;
  ASSERT_EQ(Single<Engine::Display>().Size(), (Vector2{1920, 1080}));
  EXPECT_EQ(GetDisplayRect({0.25f, 0.5f, 0.25f, 0.5f, true}), (Rectangle{480, 540, 480, 270}));
  // The margins stand in the order left, right, top, bottom, and y counts from the bottom: the
  // width is 1920 - 10 - 20 and the height 1080 - 30 - 40.
  EXPECT_EQ(GetDisplayRect({10, 20, 30, 40, false}), (Rectangle{10, 40, 1890, 1010}));
}

}  // namespace
