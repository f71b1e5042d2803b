/*
 * Shows the score as it changes during a game and plays it out at the end. Changes in VizScoreData
 * lead to RefreshDisplay, which works out the repair percentage and has AnimateScore write it with
 * a short jump; EndAnimation counts it up by the multiplier. _wearPercentRepair holds the
 * percentage last shown, which is where that count starts. VizScoreDisplay writes the plain counts
 * from the same data, independently of the animation.
 */
#include "game/fleet/viz/ScoreDisplays.h"

#include "game/world/VizScoreComputationHelper.h"

ASSET(VizScoreAnimationData)
COMPONENT(VizScoreAnimationDisplay)

Engine::Sprite* VizScoreAnimationData::GetMultiplierSprite(int multiplier) const {
  // Multipliers other than 2 and 4 get the first sprite. A list that is too short gives null, not
  // a read past its end.
  const std::size_t index = multiplier == 4 ? 2 : multiplier == 2 ? 1 : 0;
  return index < _multiplierSprites.size() ? _multiplierSprites[index].Get() : nullptr;
}

void VizScoreAnimationDisplay::OnCreated() {
  ResetAnimation();
  Merge(_scoreData->BonusPoints().Changes(), _scoreData->ObtsaclePoints().Changes(),
        _scoreData->Multiplier().Changes()) |
      Subscribe(Lifetime(), [this] { RefreshDisplay(); });
}

void VizScoreAnimationDisplay::ResetAnimation() {
  // Comes first, or a count still running would go on writing percentages after the reset.
  _ending.Kill();
  SettleLabel();
  _wearPercentRepair = 0;
  _repairScoreLabel->SetText("");
  _multiplierSpriteRenderer->Rect().SetScale(0);
  // EndAnimation fades the badge to transparent, so without this the next one would stay
  // invisible.
  _multiplierSpriteRenderer->SetColor(Color::White());
  // Has to follow SettleLabel, because completing the hit leaves the shine at the alpha of its
  // last fade.
  _shineEffect->SetAlpha(0);
  _rayEffect->SetAlpha(0);
}

void VizScoreAnimationDisplay::RefreshDisplay() {
  // The multiplier is not part of this percentage: EndAnimation applies it, and here it would
  // count twice.
  _wearPercentRepair = VizScoreComputationHelper::ComputeRepairPourcent(_rulesData->GetRules().explainConversion,
                                                                        _scoreData->BonusPoints().Value(),
                                                                        _scoreData->ObtsaclePoints().Value());
  AnimateScore();
}

void VizScoreAnimationDisplay::AnimateScore() {
  const VizScoreAnimationData& data = *_vizScoreAnimationData;
  // The shine goes to endAlpha in the first half of the punch and back in the second: with a
  // duration of 0.4 it turns at 0.2.
  const double half = data.PunchScaleDuration / 2;
  SettleLabel();
  Show(_wearPercentRepair);
  _shineEffect->SetAlpha(data.startAlpha);
  _hit = Engine::Sequence(Lifetime())
             .At(0, PunchScale(_repairScoreLabel->Rect(), data.PunchScaleSize, data.PunchScaleDuration,
                               data.PunchVibrato, data.PunchScaleElasticity))
             .At(0, FadeTo(*_shineEffect, data.endAlpha, half))
             .At(half, FadeTo(*_shineEffect, data.startAlpha, half))
             .Play();
}

void VizScoreAnimationDisplay::EndAnimation() {
  const int multiplier = _scoreData->Multiplier().Value();
  const double counting = _vizScoreAnimationData->incrementationDuration;
  SettleLabel();
  Engine::Image& badge = *_multiplierSpriteRenderer;
  badge.SetSprite(_vizScoreAnimationData->GetMultiplierSprite(multiplier));
  badge.Rect().SetScale(0);
  _rayEffect->SetAlpha(0);
  _ending.Kill();
  // Badge, label, rays and count start together, and the badge fades from half a second after the
  // count has ended. A percentage of 10 with a multiplier of 4 runs from 10 to 40 within
  // incrementationDuration.
  _ending =
      Engine::Sequence(Lifetime())
          .At(0, ScaleTo(badge.Rect(), 0.9f, 0.5).With(Engine::Ease::OutBack))
          .At(0, ScaleTo(_repairScoreLabel->Rect(), 1.15f, 1))
          .At(0, FadeTo(*_rayEffect, 1, 0.25))
          .At(0, Engine::Animate(Lifetime(), _wearPercentRepair, _wearPercentRepair * static_cast<float>(multiplier),
                                 counting, [this](float percent) { Show(percent); }))
          .At(counting + 0.5, ColorTo(badge, Color::Clear(), 0.5))
          .Play();
}

void VizScoreAnimationDisplay::SettleLabel() {
  // A punch cut short would leave the label at some scale in between. The explicit 1 also undoes
  // the 1.15 of EndAnimation.
  _hit.Complete();
  _repairScoreLabel->Rect().SetScale(1);
}

void VizScoreAnimationDisplay::Show(float percent) {
  _wearPercentRepair = percent;
  _repairScoreLabel->SetText(WriteRepairPercent(percent));
}

namespace {

// The counts beside the course.
class VizScoreDisplay : public Component {
  Ref<VizScoreData> _scoreData;
  Ref<Engine::Graphic> _checkRepairBonusSprite;
  Ref<Engine::Label> _bonusNumberLabel;
  Ref<Engine::Label> _obstacleNumberLabel;
  Ref<Engine::Label> _totalRepairLabel;
  FIELDS(VizScoreDisplay, Component, _scoreData, _checkRepairBonusSprite, _bonusNumberLabel, _obstacleNumberLabel,
         _totalRepairLabel)

  void OnCreated() override {
    // The callbacks capture this, so each subscription is tied to Lifetime and ends with the
    // component.
    _scoreData->BonusPoints() |
        Subscribe(Lifetime(), [this](int count) { _bonusNumberLabel->SetText(WriteTimes(count)); });
    _scoreData->ObtsaclePoints() |
        Subscribe(Lifetime(), [this](int count) { _obstacleNumberLabel->SetText(WriteTimes(count)); });
    _scoreData->RepareBonusTaken() |
        Subscribe(Lifetime(), [this](bool isTaken) { _checkRepairBonusSprite->SetEnabled(isTaken); });
    _scoreData->TotalRepairPercent() |
        Subscribe(Lifetime(), [this](float total) { _totalRepairLabel->SetText(WriteRepairPercent(total)); });
  }
};
COMPONENT(VizScoreDisplay)

}  // namespace
