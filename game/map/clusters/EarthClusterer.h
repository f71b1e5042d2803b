#pragma once

#include <vector>

#include "game/map/clusters/ComputingArea.h"
#include "game/map/clusters/KMeans.h"
#include "game/map/flat/Zoom.h"

template <class T>
struct ClustererComputingParameters {
  Ref<PlanisphereClusterComputingAreaHandler> AreaHandler;  // asked when the request's turn comes
  Ref<ClustererParameters> Parameters;
  std::vector<std::vector<Ptr<T>>> Pools;  // never share a cluster
};

// Clusters what is in view, the finer the closer the map is. Requests may come at any rate: a burst of them costs one
// computation. A result has the clusters of pool after pool, the empty ones too.
template <class T>
class EarthClusterer {
 public:
  using Request = ClustererComputingParameters<T>;
  using ClusterList = std::vector<EarthCluster<T>>;

  void ComputeClusters(const Request& request) { _requests.Next(request); }  // lost while nobody listens
  Observable<ClusterList> ComputedClusters() const {
    return _requests | Debounce(Seconds(QuietSeconds)) | FlatMap(&StartComputing);
  }

  static Observable<ClusterList> StartComputing(const Request& request) {
    ClusterList clusters;
    for (const auto& pool : request.Pools) {
      Zeduzoda::AddRange(clusters, ComputeKMeansClustering(pool, *request.AreaHandler,
                                                           request.Parameters->KMeansClusteringParameters));
    }
    return Just(std::move(clusters));
  }

  static ClusterList ComputeKMeansClustering(const std::vector<Ptr<T>>& pool,
                                             const PlanisphereClusterComputingAreaHandler& areaHandler,
                                             const KMeansClusteringAlgoParameters& parameters) {
    return KMeans::Cluster(pool, areaHandler.GetWorldCoordinateMin(), areaHandler.GetWorldCoordinateMax(),
                           parameters.GetNCluster(Engine::Clamp01(Zoom::CurrentZoomPercent())),
                           parameters.MaxIterations);
  }

 private:
  static constexpr double QuietSeconds = 0.075;

  Subject<Request> _requests;
};

namespace Clusters {
using ClusterEngine = EarthClusterer<IClusterCoordinates>;
using ClusterEngineParameters = ClustererComputingParameters<IClusterCoordinates>;
}  // namespace Clusters
