/*
 * Declares the large percentage display and the asset that holds its timings and sprites. The
 * display follows the shared score by itself during a game. EndAnimation reads the multiplier when
 * it is called, so that has to be set by then, and ResetAnimation has to come before the next
 * game.
 */
#pragma once

#include <vector>

#include "engine/ui/Motion.h"
#include "game/fleet/viz/VizScore.h"

class VizScoreAnimationData : public Engine::Asset {
 public:
  Vector3 PunchScaleSize;
  float PunchScaleDuration = 0;
  int PunchVibrato = 0;
  float PunchScaleElasticity = 0;
  float startAlpha = 0;
  float endAlpha = 0;
  float incrementationDuration = 0;

  Engine::Sprite* GetMultiplierSprite(int multiplier) const;

  FIELDS(VizScoreAnimationData, Engine::Asset, PunchScaleSize, PunchScaleDuration, PunchVibrato, PunchScaleElasticity,
         startAlpha, endAlpha, incrementationDuration, _multiplierSprites)

 private:
  std::vector<Ref<Engine::Sprite>> _multiplierSprites;  // for 1, 2 and 4
};

// The large percentage: it jumps with each hit, and counts up by the box's multiplier at the end.
class VizScoreAnimationDisplay : public Component {
 public:
  void ResetAnimation();
  void RefreshDisplay();
  void AnimateScore();
  void EndAnimation();
  // Derived from the count, not from the sequence, so changed steps in EndAnimation do not change
  // it. With an incrementationDuration of 1 it is 2, just when the badge has faded; with 1.5 it is
  // 3, half a second after that.
  double FinalAnimationDuration() const { return 2 * _vizScoreAnimationData->incrementationDuration; }

  FIELDS(VizScoreAnimationDisplay, Component, _vizScoreAnimationData, _scoreData, _rulesData, _repairScoreLabel,
         _shineEffect, _rayEffect, _multiplierSpriteRenderer)

 protected:
  void OnCreated() override;

 private:
  void SettleLabel();
  void Show(float percent);

  Ref<VizScoreAnimationData> _vizScoreAnimationData;
  Ref<VizScoreData> _scoreData;
  Ref<VizRulesData> _rulesData;
  Ref<Engine::Label> _repairScoreLabel;
  Ref<Engine::Graphic> _shineEffect;
  Ref<Engine::Group> _rayEffect;
  Ref<Engine::Image> _multiplierSpriteRenderer;

  float _wearPercentRepair = 0;
  Engine::Tween _hit;
  Engine::Tween _ending;
};
