#pragma once

#include "engine/motion/Tween.h"
#include "engine/physics/Physics.h"
#include "game/ui/shared/SharedAssets.h"

// Slides to and fro with the nut, until it lets go.
class WrenchManager : public Component {
 public:
  void Init();
  void HoldNut();
  void ReleaseNut();
  void StartMoving() { _tweenPosition.Resume(); }
  void StopMoving() { _tweenPosition.Pause(); }

  FIELDS(WrenchManager, Component, _startingPoint, _nut, _reach, _secondsAcross)

 protected:
  void OnCreated() override;

 private:
  void OnLateUpdate() override;
  std::string DescribeState() const;

  Ref<Engine::Rect> _startingPoint;
  Ref<Engine::Rect> _nut;
  float _reach = 0;  // to either side
  float _secondsAcross = 1;

  Engine::Tween _tweenPosition;
  bool _nutHolded = true;
  Ref<Engine::Body2D> _nutRb;
};

// On the nut. One that has lain still for too long gets a push.
class NutUnBlocker : public Component {
 public:
  static constexpr float BlockedDurationLimit = 7;
  static constexpr float ForceIntensity = 0.2f;
  static constexpr float EPSILON = 0.0001f;

  bool IsNutBlocked() const { return _nutRb->Velocity().SquaredLength() <= EPSILON; }
  void UnblockNut();
  void RefreshBlockDuration(bool nutBlocked);

  FIELDS(NutUnBlocker, Component, _gameIsStarted, _nutRb)

 private:
  void OnUpdate() override;

  Ref<BooleanVariable> _gameIsStarted;
  Ref<Engine::Body2D> _nutRb;
  float _blockedDuration = 0;
  bool _nutWasBlockedLastFrame = false;
};
