// Points of different pools never share a marker, so two markers may stand at one place. One of them steps aside.
#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "game/foundation/reactive/ModelHolder.h"
#include "game/map/clusters/ClusterEngineController.h"
#include "game/map/flat/Zoom.h"

namespace {

using Clusters::ClusterData;
using Engine::Rect;

// On the root of a marker. Where another one is in its way, it stands on a stem that leads to its place.
class MarkerStemView : public Component {
  Ref<Rect> _stem;    // from the middle of the marker to the right
  float _room = 0;    // between its middle and that of another one
  float _length = 0;  // of the stem
  FIELDS(MarkerStemView, Component, _stem, _room, _length)

  void OnCreated() override {
    GetModelObservableNotNull<ClusterData>(this) |
        Subscribe(Lifetime(), [this](const Ptr<ClusterData>& data) { Stand(*data); });
  }

  void Stand(const ClusterData& data) {
    // Straight up is best, down worst.
    constexpr std::array Directions{90.f, 135.f, 45.f, 180.f, 0.f, 225.f, 315.f, 270.f};
    _place = data.Cluster.GetCentroid().GetTextureCoordinates();
    const std::vector<Vector2> others = OtherMarkers(data.Cluster);

    Vector2 best;
    float mostRoom = RoomAt(best, others);
    for (const float degrees : Directions) {
      const float angle = degrees * Engine::DegreesToRadians;
      const Vector2 offset = Vector2{std::cos(angle), std::sin(angle)} * _length;
      const float room = RoomAt(offset, others);
      if (room <= mostRoom || LeavesTheArea(offset, data.DisplayAreaRect)) continue;
      best = offset;
      mostRoom = room;
    }

    Rect& marker = Rect::Of(*this);
    marker.SetPivot(Vector2{0.5f, 0.5f} - best / marker.Size());
    _stem->Object()->SetActive(best != Vector2());
    _stem->SetWidth(_length);
    _stem->SetRotation(std::atan2(-best.y, -best.x) * Engine::RadiansToDegrees);
    _middle = OnMap(best);
  }

  // On the map. Those that haven't come yet count at their places.
  std::vector<Vector2> OtherMarkers(const Clusters::ClusterPoint& own) const {
    const auto& controller = Object()->RequireUpward<Clusters::ClusterEngineController>(true);
    std::vector<Vector2> others;
    for (const Clusters::ClusterPoint& cluster : controller.ClustersProperty().Value()) {
      if (cluster.Size() == 0 || cluster.Get(0).Get() == own.Get(0).Get()) continue;
      others.push_back(cluster.GetCentroid().GetTextureCoordinates());
    }
    for (const Engine::Object* marker : controller.Object()->Children()) {
      const auto* other = marker->Destroyed() ? nullptr : marker->Get<MarkerStemView>();
      if (other && other->_middle) std::ranges::replace(others, other->_place, *other->_middle);
    }
    return others;
  }

  // More than it needs is no better.
  float RoomAt(Vector2 offset, const std::vector<Vector2>& others) const {
    float room = _room;
    for (const Vector2 other : others) room = std::min(room, Distance(OnMap(offset), other) / Zoom::ScaleFactor());
    return room;
  }

  // It would be under the header or the footer.
  bool LeavesTheArea(Vector2 offset, const Rectangle& area) const {
    const Rect& map = *Rect::Of(*this).Parent();
    return area.Contains(map.ToScreen(_place)) && !area.Contains(map.ToScreen(OnMap(offset)));
  }

  Vector2 OnMap(Vector2 offset) const { return _place + offset * Zoom::ScaleFactor(); }

  Vector2 _place;
  std::optional<Vector2> _middle;
};
COMPONENT(MarkerStemView)

}  // namespace
