/*
 * Moves the view after the falling nut and shakes it when obstacles are hit. VizCameraManager and
 * CameraShaker move different objects, so that following and shaking do not overwrite each other.
 * The strength of a shake comes from the VizShakeData level for the number of hits so far.
 */
#include "game/fleet/viz/VizCamera.h"

#include <algorithm>

#include "engine/ui/Display.h"
#include "engine/ui/Motion.h"
#include "game/fleet/viz/VizScore.h"

COMPONENT(VizCameraManager)
ASSET(VizShakeData)

bool VizCameraManager::IsSupTo16_9() {
  const Vector2 screen = Single<Engine::Display>().Size();
  // Exactly 16:9, such as 1920 x 1080, gives 17280 on both sides and counts as not wider.
  return screen.x * 9 > screen.y * 16;
}

void VizCameraManager::Init() {
  _followNut = false;
  SetPosition(StartPosition());
}

void VizCameraManager::OnLateUpdate() {
  const Vector2 position = Position();
  const float nut = _nut->LocalPosition().y;
  if (!_followNut || nut > position.y || position.y <= MaxYPosition()) return;
  // At 60 frames a second the share is 0.05: with the view at 0 and the nut at -100, the view
  // moves to -5.
  const float share = MoveSpeed * static_cast<float>(Game::Current().Clock().Delta());
  SetPosition({position.x, std::max(Engine::Lerp(position.y, nut, share), MaxYPosition())});
}

auto VizShakeData::GetShakeInfo(int nObstacles) const -> const ShakeInfo* {
  // Searched from the highest threshold down: with levels from 1, 3 and 5, four hits get the one
  // from 3.
  const auto level = std::find_if(ShakeInfoList.rbegin(), ShakeInfoList.rend(), [nObstacles](const ShakeInfo& info) {
    return info.ObstaclesBouncedThreshold <= nObstacles;
  });
  return level == ShakeInfoList.rend() ? nullptr : &*level;
}

namespace {

// On a parent of the course that nothing else moves.
class CameraShaker : public Component {
  float _shakeDuration = 0.2f;
  Ref<VizShakeData> _shakeData;
  Ref<VizScoreData> _scoreData;
  FIELDS(CameraShaker, Component, _shakeDuration, _shakeData, _scoreData)

  void OnCreated() override {
    _scoreData->ObtsaclePoints().Changes() | Where([](int count) { return count != 0; }) |
        Subscribe(Lifetime(), [this](int count) { Shake(count); });
  }
  void Shake(int nObstacle) {
    const VizShakeData::ShakeInfo* level = _shakeData->GetShakeInfo(nObstacle);
    if (!level || level->Diviser <= 0) return;
    // Completed first, so that the new shake starts from the resting position and offsets do not
    // add up.
    _shake.Complete();
    // A larger Diviser means a weaker shake: force 25 and vibrato 80 with a Diviser of 2 give 12.5
    // downward and 40.
    _shake =
        ShakePosition(Engine::Rect::Of(*this), {0, -static_cast<float>(_shakeData->DirectionForce) / level->Diviser},
                      _shakeDuration, Engine::ToInt32(static_cast<float>(_shakeData->Vibrato) / level->Diviser));
  }

  Engine::Tween _shake;
};
COMPONENT(CameraShaker)

}  // namespace
