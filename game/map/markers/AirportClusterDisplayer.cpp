/*
 * Turns each computed list of clusters into markers on the map. A result goes from
 * OnClustersComputed to a routine that clears the old markers and puts up the new ones a few per
 * frame; a result that comes during that work waits, and a newer one takes its place. Init and
 * Stop follow the map's state, and what Init subscribes ends with _running. Markers outside the
 * display area are hidden, which is checked when they are made, during a drag and when the map
 * stops moving.
 */
#include "game/map/markers/AirportClusterDisplayer.h"

#include <algorithm>

#include "engine/ui/Display.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/utils/Components.h"
#include "game/map/clusters/PlanisphereClusterAutoFocuser.h"
#include "game/map/flat/PlanisphereMotion.h"
#include "game/map/markers/AirportClustererProxy.h"
#include "game/world/DUVContainer.h"

FIELDS_DEFINED(AirportClusterDisplayer, Component, _container, _bigClusterElement, _smallClusterElement,
               _smallOwnedHubsClusterElement, _singleAirportClusterElement, _debugAreaTemplate)
COMPONENT(AirportClusterDisplayer)

namespace {

bool ContainsOnlyAirportWithGivenIds(const AirportCluster& cluster, const std::vector<int>& ids) {
  return std::all_of(cluster.begin(), cluster.end(),
                     [&](const auto& airport) { return std::find(ids.begin(), ids.end(), airport->id) != ids.end(); });
}

}  // namespace

AirportClustererProxy& AirportClusterDisplayer::Proxy() const { return Object()->Require<AirportClustererProxy>(); }

// ---------------------------------------------------------------- Starting and stopping

void AirportClusterDisplayer::OnCreated() {
  Proxy().ClusterSelection().SetAutoFocuser(Object()->Require<PlanisphereClusterAutoFocuser>());
  Single<Engine::Rest>().NotWhile(Lifetime(), "markers are put up", [this] {
    return _instantiateClusterRoutine.Running() || _refreshDisplayWhenReadyRoutine.Running();
  });
}

void AirportClusterDisplayer::OnStart() {
  using namespace MapStateExtensions;
  Proxy().ClustersProperty().Changes() |
      Subscribe(Lifetime(), [this](const ClusterList& clusters) { OnClustersComputed(clusters); });
  Proxy().Mode().State() | Filter({MapState::Resumed, MapState::Paused, MapState::Stopping, MapState::Inactive}) |
      Subscribe(Lifetime(), [this](MapState state) { state == MapState::Resumed ? Init() : Stop(); });
}

void AirportClusterDisplayer::Init() {
  // Ends what an earlier Init subscribed, so that a second Resumed with no stop between can't
  // double it.
  _running.Clear();
  Proxy().ClusterSelection().AirportsToSplit() |
      Subscribe(_running, [this](const Ptr<Airport>& airport) { SplitCluster(airport); });

  _ownedAirportsIds.clear();
  for (const auto& hub : Single<DUVContainer>().Hubs().Value()) _ownedAirportsIds.push_back(hub->a1);

  Engine::DragView& scrollView = Object()->RequireUpward<WorldPlanisphere>(true).ScrollView();
  scrollView.DragStarted().Add(_running, [this] { _isDragging = true; });
  scrollView.StoppedMoving().Add(_running, [this] {
    _isDragging = false;
    RefreshVisibleElements();
  });

  _displayAreaRect = PlanisphereClusterUtils::GetDisplayRect(Proxy().Parameters()->DisplayParameters);
  Object()->RequireUpward<PlanisphereZoomer>(true).SetDisplayWindowRelativeToScreen(_displayAreaRect, false);
}

void AirportClusterDisplayer::Stop() {
  _isDragging = false;
  _running.Clear();
  // Must be stopped as well: once the flag is cleared below, it would put up the result it holds.
  _refreshDisplayWhenReadyRoutine.Stop();
  CancelInstantiateClusterRoutine();
  Zeduzoda::StartOrReplaceRoutine(this, _safeClearRoutine, SafeClearRoutine());
}

// Routines end with an inactive object: what they have left half done mustn't block the next result.
void AirportClusterDisplayer::OnDisabled() {
  CancelInstantiateClusterRoutine();
  // Done at once, as a routine couldn't wait a frame on an inactive object.
  Clear();
}

// ---------------------------------------------------------------- Showing a result

void AirportClusterDisplayer::OnClustersComputed(const ClusterList& clusters) {
  // Only the newest result may wait: if B and C come while A is put up, B is dropped and C follows
  // A.
  _refreshDisplayWhenReadyRoutine.Stop();
  if (!InstantiateClusterElements(clusters)) _refreshDisplayWhenReadyRoutine = Start(RefreshDisplayWhenReady(clusters));
}

bool AirportClusterDisplayer::InstantiateClusterElements(const ClusterList& clusters) {
  if (_instantiationIsRunning) {
    Logs::Cluster.Warning().Write(
        "Couldn't refresh clusters display because a refreshing processing is already running.");
    return false;
  }
  // The flag is still off while the last routine is clearing, so a newer result can replace it
  // there before it has made a marker.
  Zeduzoda::StartOrReplaceRoutine(this, _instantiateClusterRoutine, InstantiateClusterRoutine(clusters));
  return true;
}

// Takes the list by value, as the caller's reference may be gone when the wait ends.
Routine AirportClusterDisplayer::RefreshDisplayWhenReady(ClusterList clusters) {
  co_await Until([this] { return !_instantiationIsRunning; });
  InstantiateClusterElements(clusters);
}

Routine AirportClusterDisplayer::InstantiateClusterRoutine(ClusterList clusters) {
  co_await SafeClearRoutine();
  // Set only after the clearing, as SafeClearRoutine waits for this flag to be off and would wait
  // forever.
  _instantiationIsRunning = true;
  co_await Frames(1);

  const ClusterList ordered = PlanisphereClusterUtils::InSpawnOrder(
      clusters, [this](const AirportCluster& cluster) { return Proxy().ClusterSelection().IsSelected(cluster); });
  int madeInThisFrame = 0;
  for (const AirportCluster& cluster : ordered) {
    if (!InstantiateMarkers(cluster)) continue;
    // Counts clusters, not markers: with a SpawnNumberPerFrame of 3 the routine pauses after the
    // third and the sixth, and a cluster shown as single airports counts as one however many it
    // puts up. With 0 or 1 it pauses after each.
    if (++madeInThisFrame < Proxy().Parameters()->DisplayParameters.SpawnNumberPerFrame) continue;
    madeInThisFrame = 0;
    co_await Frames(1);
  }
  _instantiationIsRunning = false;
}

// A stopped routine never reaches the line that resets the flag, which would then hold back each
// later result.
void AirportClusterDisplayer::CancelInstantiateClusterRoutine() {
  _instantiateClusterRoutine.Stop();
  _instantiationIsRunning = false;
}

Routine AirportClusterDisplayer::SafeClearRoutine() {
  co_await Until([this] { return !_instantiationIsRunning; });
  co_await Frames(1);
  Clear();
}

void AirportClusterDisplayer::Clear() {
  // The list is emptied before the markers are destroyed, so nothing that runs meanwhile finds a
  // dying one in it.
  for (const auto& view : std::exchange(_clusterVisibilityViews, {})) {
    if (view) view->Object()->Destroy();
  }
}

// ---------------------------------------------------------------- Markers

PlanisphereClusterType AirportClusterDisplayer::GetClusterType(const AirportCluster& cluster) const {
  using enum PlanisphereClusterType;
  const auto isLargeEnoughFor = [&](PlanisphereClusterType kind) {
    // The minimum is at least 1 whatever the parameters say, so an empty cluster fits no kind.
    return cluster.Size() >= std::max(1, Proxy().Parameters()->Of(kind).MinAirport);
  };
  if (isLargeEnoughFor(SmallOwnedHubs) && ContainsOnlyAirportWithGivenIds(cluster, _ownedAirportsIds)) {
    return SmallOwnedHubs;
  }
  // The first minimum met wins: with minima of 10, 2 and 1, a cluster of 12 is Big and one of 5 is
  // Small. A cluster that meets none gets no marker.
  for (const PlanisphereClusterType kind : {Big, Small, Airport}) {
    if (isLargeEnoughFor(kind)) return kind;
  }
  return Empty;
}

bool AirportClusterDisplayer::InstantiateMarkers(const AirportCluster& cluster) {
  const PlanisphereClusterType kind = GetClusterType(cluster);
  if (kind == PlanisphereClusterType::Empty) return false;
  if (kind == PlanisphereClusterType::Airport) {
    // Too few for a joint marker, so each airport gets its own.
    for (const Ptr<Airport>& airport : cluster) InstantiateCluster(AirportCluster(airport), kind);
  } else {
    InstantiateCluster(cluster, kind);
  }
  return true;
}

void AirportClusterDisplayer::InstantiateCluster(const AirportCluster& cluster, PlanisphereClusterType kind) {
  Engine::Object& marker = *TemplateOf(kind).Copy(_container.Get());
  Engine::Rect::Of(marker).SetLocalPosition(cluster.GetCentroid().GetTextureCoordinates());
  marker.Require<AirportClusterHolderView>().Init(cluster, *Proxy().Parameters(), Proxy().ClusterSelection());
  auto& view = marker.Require<AirportClusterVisibilityView>();
  // Hidden without animation first, so that a marker inside the area comes in with the animation
  // of the check below.
  view.SetVisible(false, {.withAnimation = false});
  _clusterVisibilityViews.emplace_back(&view);
  RenderClusterElementIfNeeded(view);
}

const Object& AirportClusterDisplayer::TemplateOf(PlanisphereClusterType kind) const {
  switch (kind) {
    case PlanisphereClusterType::Airport: return *_singleAirportClusterElement;
    case PlanisphereClusterType::Small: return *_smallClusterElement;
    case PlanisphereClusterType::SmallOwnedHubs: return *_smallOwnedHubsClusterElement;
    default: return *_bigClusterElement;
  }
}

void AirportClusterDisplayer::SplitCluster(const Ptr<Airport>& airport) {
  const auto holding = std::find_if(_clusterVisibilityViews.begin(), _clusterVisibilityViews.end(),
                                    [&](const auto& view) { return view->Cluster().Contains(airport); });
  if (holding == _clusterVisibilityViews.end() || (*holding)->Cluster().Size() == 1) return;
  // A copy, since the marker and its view are done away with before the others are put up again.
  AirportCluster others = (*holding)->Cluster();
  others.Remove(airport);
  (*holding)->Object()->Destroy();
  _clusterVisibilityViews.erase(holding);
  InstantiateCluster(AirportCluster(airport), PlanisphereClusterType::Airport);
  // The rest is judged anew and may change its kind: with a Small minimum of 3, a Small cluster of
  // 3 leaves two airports that can become single markers.
  InstantiateMarkers(others);
}

// ---------------------------------------------------------------- The display area

void AirportClusterDisplayer::OnLateUpdate() {
  if (_isDragging) RefreshVisibleElements();
}

void AirportClusterDisplayer::RefreshVisibleElements() const {
  for (const auto& view : _clusterVisibilityViews) RenderClusterElementIfNeeded(*view);
}

void AirportClusterDisplayer::RenderClusterElementIfNeeded(AirportClusterVisibilityView& view) const {
  view.SetVisible(_displayAreaRect.Contains(view.Position()), {.withAnimation = true});
}

void AirportClusterDisplayer::ShowDebugDisplayArea() {
  DeleteDebugDisplayArea();
  _debugAreaContainer = _debugAreaTemplate->Copy();
  const Vector2 screen = Single<Engine::Display>().Size();
  auto& outline = Engine::Rect::Of(*_debugAreaContainer->Child(0));
  // Anchors are fractions of the screen: a left edge at 192 on a width of 1920 gives 0.1. Zero
  // offsets then lay the outline right on the area.
  outline.SetAnchors(_displayAreaRect.Min() / screen, _displayAreaRect.Max() / screen);
  outline.SetOffsets({}, {});
}

void AirportClusterDisplayer::DeleteDebugDisplayArea() {
  if (_debugAreaContainer) _debugAreaContainer->Destroy();
}
