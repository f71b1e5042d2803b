/*
 * Shows one won card, face down, and turns it over once. A tap turns it and reports the index, so
 * that the strip can go on; an automatic turn has its own movement and leaves the rest to the
 * caller. Both meet in FlipThisCard, which swaps the faces and gives the effects.
 */
#include "game/progression/cards/CardReward.h"

#include "engine/ui/Motion.h"
#include "game/foundation/platform/Vibrator.h"
#include "game/services/AudioManager.h"
#include "game/ui/shared/VibrationsSettings.h"

using Engine::Ease;

COMPONENT(CardReward)

void CardReward::InitializeParameters(const BonusesActivated& cardReward, const CardPackImageDataHolder& imageData,
                                      int cardRewardIndex, ActionOf<int> afterFlipDelegate, bool flippable) {
  _rarity = cardReward.rarity;
  _cardIndex = cardRewardIndex;
  _afterFlipDelegate = std::move(afterFlipDelegate);
  _flipped = false;
  EnableCollider(flippable);
  _cardEffectLabel->SetText(CardImages::FormatEffect(cardReward.label));
  CardImages::Show(CardImages::PictureOf(cardReward), *_bonusTexture);
  CardImages::Show(imageData.GetFrontImagePath(_rarity), *_frontCardTexture);
  CardImages::Show(imageData.GetBackImagePath(_rarity), *_backCardTexture);
  _backOfCard->SetActive(true);
  _frontOfCard->SetActive(false);
}

void CardReward::FlipThisCard(bool dontUseDelegate) {
  // A second call does nothing, so the index is reported once at most.
  if (std::exchange(_flipped, true)) return;
  _backOfCard->SetActive(false);
  _frontOfCard->SetActive(true);
  if (!dontUseDelegate) {
    Engine::Rect& front = Engine::Rect::Of(*_frontOfCard);
    // The front opens from no width at all; an automatic turn has set its own scale beforehand.
    front.SetScale({0, 1, 1});
    ScaleTo(front, 1, 0.25).With(Ease::OutBack);
  }
  if (Single<VibrationsSettings>().VibrationsEnabled().Value()) Single<Rozuzeri::Vibrator>().VibratePop();
  _explosionPs->Emit(1);
  _glitterPs->Play();
  // Comes after the faces are swapped and _flipped is set, so the strip finds the card already
  // turned.
  if (!dontUseDelegate) _afterFlipDelegate(_cardIndex);
  // A rarity outside this range costs the card its sound and nothing else.
  if (_rarity < CardRarity::Common || _rarity > CardRarity::Gold) return;
  AudioManager::PlaySoundWithoutSaveWithParam(RevealCardSound, Rarity, static_cast<int>(_rarity) + 1);
}

void CardReward::AutomaticCardFLip() {
  // Asked here too, or the scales of a card already turned would be disturbed before FlipThisCard
  // could refuse.
  if (_flipped) return;
  Engine::Rect& front = Engine::Rect::Of(*_frontOfCard);
  front.SetScale({0.9f, 0.9f, 1});
  // The front grows when the 0.1 of the back is over, so the turn takes 0.35 seconds in all.
  ScaleTo(Engine::Rect::Of(*_backOfCard), 0.9f, 0.1).OnEnd([&front] { ScaleTo(front, 1, 0.25).With(Ease::OutBack); });
  FlipThisCard(true);
}
