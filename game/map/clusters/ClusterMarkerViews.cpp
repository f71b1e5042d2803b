/*
 * Shows and hides a cluster's marker, and moves the map to the cluster when its button is clicked.
 * The view and the buttons both read the ClusterData in the marker's ModelHolder. A view starts
 * hidden; once it has its model it compares its position with the display area, and a change runs
 * through SetVisible into a scale tween, whose end reports the marker or deactivates its object.
 */
#include "game/map/clusters/ClusterMarkerViews.h"

#include "engine/ui/Motion.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/map/clusters/PlanisphereClusterAutoFocuser.h"
#include "game/map/clusters/PlanisphereClustersController.h"
#include "game/ui/navigation/BaseControls.h"

namespace Clusters {

COMPONENT(ClusterVisibilityView)

void ClusterVisibilityView::OnCreated() {
  // Taken before any tween, because SpawnAnimation overwrites the scale and needs this one to find
  // its target.
  _initScale = Engine::Rect::Of(*this).Scale();
  _initZoomScale = Zoom::ScaleFactor();
  GetModelObservableNotNull<ClusterData>(this) |
      Subscribe(Lifetime(), [this](const Ptr<ClusterData>& data) { Init(data); });
  // _isVisible starts as true, so this call passes the check for no change and deactivates the
  // object. It goes without animation, since SpawnAnimation reads _data, which may not be there
  // yet.
  SetVisible(false, {.withAnimation = false});
}

void ClusterVisibilityView::Init(const Ptr<ClusterData>& clusterData) {
  _data = clusterData;
  const auto& movements = Object()->RequireUpward<PlanisphereClustersController>(true);
  // The timer gives a first check without a drag. It waits a frame because the factory sets the
  // marker's position only after its model.
  Merge(movements.PlanisphereDrag(), movements.PlanisphereDragFinished(), Timer(Frames(1))) |
      Subscribe(Lifetime(), [this] { RenderClusterElementIfNeeded(); });
}

void ClusterVisibilityView::RenderClusterElementIfNeeded() {
  SetVisible(_data->DisplayAreaRect.Contains(Engine::Rect::Of(*this).Position().XY()), {.withAnimation = true});
}

void ClusterVisibilityView::SetVisible(bool visible, MarkerChange change) {
  if (visible == _isVisible) return;
  // A shrinking tween left to finish would deactivate an object that is meant to be shown again.
  _spawnTween.Kill();
  _isVisible = visible;
  change.withAnimation ? SpawnAnimation(visible) : OnSpawnAnimationFinished(visible);
}

void ClusterVisibilityView::SpawnAnimation(bool spawn) {
  auto& rect = Engine::Rect::Of(*this);
  if (spawn) {
    Object()->SetActive(true);
    // Growth starts from nothing, even when a shrinking was cut short halfway.
    rect.SetScale(0);
  }
  const auto& kind = _data->ClustererParameters->SingleClusterParameters;
  const AnimationParameters& animation = spawn ? kind.SpawnAnimation : kind.UnspawnAnimation;
  _spawnTween = Engine::ScaleTo(rect, spawn ? GetFinalScale() : Vector3(), animation.Duration);
  _spawnTween.With(animation.Ease).OnEnd([self = Ref(this), spawn] { self->OnSpawnAnimationFinished(spawn); });
}

void ClusterVisibilityView::OnSpawnAnimationFinished(bool spawn) {
  // Deactivation waits until here, so the shrinking can still be seen.
  spawn ? _onInitAnimationDone.Next(_data) : Object()->SetActive(false);
}

namespace {

// Flies the map in until the marker's cluster fills the view.
class ClusterFocusButton : public BaseButton {
  Ref<ClustererParameters> _parameters;
  FIELDS(ClusterFocusButton, BaseButton, _parameters)

  void OnClick() override {
    const auto data = GetModelHolder(this).Cast<ClusterData>().Model();
    // Without points the centroid is NaN, and Get(0) in the derived button would throw.
    if (!data || data->Cluster.Size() == 0) return;
    const BigClusterParameters& big = _parameters->BigClusterParameters;
    Object()->RequireUpward<PlanisphereClusterAutoFocuser>().FocusOnCluster(
        CenterOf(data->Cluster), data->Cluster.GetWorldCoordinateBoundRect(), big.DragAnimation, big.ZoomAnimation);
  }
  // A derived button changes only the point aimed at; bounds and animations stay the same.
  virtual WorldCoordinate CenterOf(const ClusterPoint& cluster) const { return cluster.GetCentroid(); }
};
COMPONENT(ClusterFocusButton)

class FocusOnSingleClusterButton : public ClusterFocusButton {
  FIELDS(FocusOnSingleClusterButton, ClusterFocusButton)
  WorldCoordinate CenterOf(const ClusterPoint& cluster) const override { return PlaceOf(*cluster.Get(0)); }
};
COMPONENT(FocusOnSingleClusterButton)

class AlliancesMainFocusOnSingleClusterButton : public FocusOnSingleClusterButton {};
COMPONENT(AlliancesMainFocusOnSingleClusterButton)

}  // namespace
}  // namespace Clusters
