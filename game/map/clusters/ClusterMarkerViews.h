#pragma once

#include "engine/motion/Tween.h"
#include "game/map/clusters/ClusterEngineController.h"

namespace Clusters {

// On the root of a marker of the ClusterEngineController. The marker grows in when it is found inside the display area,
// and shrinks away when a drag takes it outside; its object is inactive while it is hidden.
class ClusterVisibilityView : public Component {
 public:
  void SetVisible(bool visible, MarkerChange change);
  const Observable<Ptr<ClusterData>>& OnInitAnimationDone() const { return _onInitAnimationDone; }  // it has grown in

  FIELDS(ClusterVisibilityView, Component)

 protected:
  void OnCreated() override;

 private:
  void Init(const Ptr<ClusterData>& clusterData);
  void RenderClusterElementIfNeeded();
  void SpawnAnimation(bool spawn);
  void OnSpawnAnimationFinished(bool spawn);
  Vector3 GetFinalScale() const { return _initScale * _initZoomScale; }

  Engine::Tween _spawnTween;
  bool _isVisible = true;
  Vector3 _initScale;
  float _initZoomScale = 1;
  Ptr<ClusterData> _data;
  Subject<Ptr<ClusterData>> _onInitAnimationDone;
};

}  // namespace Clusters
