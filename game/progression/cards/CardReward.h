/*
 * Declares the component for a single won card. It holds an object for each face, the label and
 * pictures, two particle sets and the button that takes the tap. InitializeParameters hands it the
 * reward, its index and a delegate that takes an int, so it belongs before any flip.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Particles.h"
#include "game/progression/cards/CardImages.h"

// A card that was won, face down at first.
class CardReward : public Component {
 public:
  using BonusesActivated = APIJSON::OLD_SHOP::CARDHOLDER::BonusesActivated;
  static constexpr const char* RevealCardSound = "event:/Specials/card_reveal";
  static constexpr const char* Rarity = "rarity";

  void InitializeParameters(const BonusesActivated& cardReward, const CardPackImageDataHolder& imageData,
                            int cardRewardIndex, ActionOf<int> afterFlipDelegate, bool flippable);
  void FlipThisCard(bool dontUseDelegate);
  void AutomaticCardFLip();
  // Changes only whether the button reacts; the faces and the flipped state stay as they are.
  void EnableCollider(bool enabled) { _button->SetInteractable(enabled); }
  bool IsFlipped() const { return _flipped; }

  FIELDS(CardReward, Component, _button, _backOfCard, _frontOfCard, _cardEffectLabel, _bonusTexture, _frontCardTexture,
         _backCardTexture, _explosionPs, _glitterPs)
  OPERATIONS(CardReward, FlipThisCard)

 private:
  Ref<Engine::Button> _button;
  Ref<Engine::Object> _backOfCard;
  Ref<Engine::Object> _frontOfCard;
  Ref<Engine::Label> _cardEffectLabel;
  Ref<Engine::RawImage> _bonusTexture;
  Ref<Engine::RawImage> _frontCardTexture;
  Ref<Engine::RawImage> _backCardTexture;
  Ref<Engine::ParticleSet> _explosionPs;
  Ref<Engine::ParticleSet> _glitterPs;

  CardRarity _rarity = CardRarity::Common;
  int _cardIndex = 0;
  ActionOf<int> _afterFlipDelegate;
  // Starts false, in line with a card that lies face down, and is readable from outside through
  // IsFlipped.
  bool _flipped = false;
};
