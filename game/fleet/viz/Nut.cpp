/*
 * Carries the nut before its fall and keeps it in play afterwards. While _nutHolded is set,
 * WrenchManager has the physics body switched off and OnLateUpdate puts the nut at the starting
 * point; ReleaseNut hands it over to physics. EcrouVelocityLimiter caps its speed from then on,
 * and NutUnBlocker pushes it when it has hardly moved for BlockedDurationLimit seconds.
 */
#include "game/fleet/viz/Nut.h"

#include <algorithm>

#include "game/fleet/viz/VizAudioManager.h"
#include "game/foundation/Doors.h"
#include "game/foundation/text/FeatureExceptions.h"

COMPONENT(WrenchManager)
COMPONENT(NutUnBlocker)

namespace {

class EcrouVelocityLimiter : public Component {
  float _speedLimit = 1.8f;  // along each axis
  FIELDS(EcrouVelocityLimiter, Component, _speedLimit)

  void OnUpdate() override {
    Engine::Body2D& body = Object()->Require<Engine::Body2D>();
    if (!body.Simulated()) return;
    const Vector2 limit{_speedLimit, _speedLimit};
    // Each axis is clamped alone, so a fast nut may change direction: with a limit of 1.8, (3, -1)
    // becomes (1.8, -1). Diagonally it can still reach about 2.5.
    body.SetVelocity(Engine::Min(Engine::Max(body.Velocity(), -limit), limit));
  }
};
COMPONENT(EcrouVelocityLimiter)

class NutSoundManager : public Component, public Engine::ContactHandler {
  Ref<VizAudioManager> _audioManager;
  FIELDS(NutSoundManager, Component, _audioManager)

  void OnCollisionEnter(Engine::Collider2D& other) override {
    const std::string& tag = other.Object()->tag;
    if (tag == "SoundedVizItem" || tag == "StaticItemViz" || tag == "BorderViz") _audioManager->PlayCollisionSound();
  }
};
COMPONENT(NutSoundManager)

}  // namespace

// ---------------------------------------------------------------- The wrench

void WrenchManager::OnCreated() {
  _nutRb = _nut->Object()->Get<Engine::Body2D>();
  _tweenPosition = Engine::Animate(Lifetime(), -_reach, _reach, _secondsAcross,
                                   [this](float x) {
                                     Engine::Rect& rect = Engine::Rect::Of(*this);
                                     rect.SetAnchoredPosition({x, rect.AnchoredPosition().y});
                                   })
                       .With(Engine::Ease::InOutSine)
                       .Swings(-1);
}

void WrenchManager::Init() {
  HoldNut();
  StartMoving();
}

void WrenchManager::HoldNut() {
  _nutHolded = true;
  try {
    _nutRb->SetSimulated(false);
  } catch (const std::exception&) {
    // Reported with the state of the parts and thrown on, so the caller still learns that holding
    // the nut failed.
    Doors::ReportException(HoldNutCustomException(DescribeState(), std::current_exception()));
    throw;
  }
  _nut->SetRotation(0);
}

void WrenchManager::ReleaseNut() {
  StopMoving();
  // Placed one last time, as OnLateUpdate leaves the nut alone once _nutHolded is cleared.
  _nut->SetPosition(_startingPoint->Position());
  _nutHolded = false;
  _nutRb->SetSimulated(true);
}

void WrenchManager::OnLateUpdate() {
  if (_nutHolded) _nut->SetPosition(_startingPoint->Position());
}

std::string WrenchManager::DescribeState() const {
  const auto name = [](const auto& part) { return part ? part->Object()->Name() : "null"; };
  const auto flag = [](bool isSet) { return isSet ? "True" : "False"; };
  return Format(
      "WrenchManager HoldNut exception:\n_nut: {0}\n_startingPoint: {1}\n_nutHolded: {2}\n_nutRb: {3}"
      "\n_nutRb.isKinematic: {4}\n_nutRb.simulated: {5}",
      name(_nut), name(_startingPoint), flag(_nutHolded), name(_nutRb), _nutRb ? flag(false) : "null",
      _nutRb ? flag(_nutRb->Simulated()) : "null");
}

// ---------------------------------------------------------------- When it is stuck

void NutUnBlocker::OnUpdate() {
  if (!_gameIsStarted->Value) return;
  const bool isBlocked = IsNutBlocked();
  // Needs the flag of the previous frame, so it must run before that is overwritten.
  RefreshBlockDuration(isBlocked);
  _nutWasBlockedLastFrame = isBlocked;
  if (_blockedDuration < BlockedDurationLimit) return;
  UnblockNut();
  _nutWasBlockedLastFrame = false;
  _blockedDuration = 0;
}

void NutUnBlocker::RefreshBlockDuration(bool nutBlocked) {
  const auto seconds = static_cast<float>(Game::Current().Clock().Delta());
  // The first blocked frame adds nothing, and one frame of movement starts the count over. With
  // frames of 0.5 seconds the limit of 7 is reached on the 15th blocked frame in a row.
  _blockedDuration = nutBlocked && _nutWasBlockedLastFrame ? _blockedDuration + seconds : 0;
}

void NutUnBlocker::UnblockNut() {
  // The y is at least 0.1, so the push goes upward and the vector has a length to normalize by.
  // Only the direction is random, the strength stays ForceIntensity.
  const Vector2 upward{Single<Random>().Range(-1.f, 1.f), Single<Random>().Range(0.1f, 1.f)};
  _nutRb->AddForce(upward.Normalized() * ForceIntensity);
}
