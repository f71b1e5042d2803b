#pragma once

#include <vector>

#include "engine/assets/Asset.h"
#include "engine/ui/Rect.h"
#include "game/foundation/Engine.h"

// Follows the nut down, never up. It stands on the course, and moves that the other way.
class VizCameraManager : public Component {
 public:
  static constexpr float MaxYPositionSup16_9 = -580;
  static constexpr float MaxYPositionInf16_9 = -518;
  static constexpr float MoveSpeed = 3;
  static constexpr Vector2 StartPositionSup16_9{0, 226.4f};
  static constexpr Vector2 StartPositionInf16_9{0, 115.3f};

  static bool IsSupTo16_9();
  static float MaxYPosition() { return IsSupTo16_9() ? MaxYPositionSup16_9 : MaxYPositionInf16_9; }  // the lowest
  static Vector2 StartPosition() { return IsSupTo16_9() ? StartPositionSup16_9 : StartPositionInf16_9; }
  // The point of the course that is in the middle of the screen.
  Vector2 Position() const { return -Engine::Rect::Of(*this).AnchoredPosition(); }

  void Init();
  void FollowNut() { _followNut = true; }

  FIELDS(VizCameraManager, Component, _nut)

 protected:
  void OnCreated() override { Init(); }

 private:
  void OnLateUpdate() override;
  void SetPosition(Vector2 position) const { Engine::Rect::Of(*this).SetAnchoredPosition(-position); }

  Ref<Engine::Rect> _nut;  // a child of the course
  bool _followNut = false;
};

// The more obstacles were hit, the harder the next one shakes the view.
class VizShakeData : public Engine::Asset {
 public:
  struct ShakeInfo {
    int ObstaclesBouncedThreshold = 0;
    float Diviser = 1;
    FIELDS(ShakeInfo, void, (ObstaclesBouncedThreshold, "from"), (Diviser, "diviser"))
  };

  int DirectionForce = 25;
  int Vibrato = 80;
  std::vector<ShakeInfo> ShakeInfoList;  // by rising threshold

  const ShakeInfo* GetShakeInfo(int nObstacles) const;  // null below the first

  FIELDS(VizShakeData, Engine::Asset, DirectionForce, Vibrato, (ShakeInfoList, "levels"))
};
