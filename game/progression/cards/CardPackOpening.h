/*
 * Declares the popup that plays the opening and holds what it needs between its phases. The caller
 * first gives the pack and its picture, then the result of the purchase; after that the taps of
 * the player drive it through the three operations. The cards of the strip report back by their
 * index, and a gift waits in a list of its own until the first pack is closed.
 */
#pragma once

#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Group.h"
#include "engine/ui/Particles.h"
#include "engine/ui/ScrollView.h"
#include "game/progression/cards/CardReward.h"

// The bought pack, over the whole screen: it bursts at a tap, and the player turns its cards over. Where the purchase
// has filled the gift gauge, a second pack follows.
class CardPackOpening : public Component {
 public:
  using BonusesActivated = APIJSON::OLD_SHOP::CARDHOLDER::BonusesActivated;

  // Sets the closed pack without showing it. To be called before ShowCardPackOpeningPopup, which
  // does not put the title, the picture or the pack back itself.
  void InitializeParameters(const APIJSON::OLD_SHOP::CARDHOLDER::CardHolder& cardPack,
                            const Ptr<Engine::Texture>& cardPackTexture);
  void ShowCardPackOpeningPopup(const APIJSON::OLD_SHOP::CARDHOLDER::CardHolderBuy& cardPackBought);
  void CardPackClickedAnimation();
  void OpenAllCards();
  // With a gift waiting, this shows the second pack instead of leaving.
  void CloseCardsPackOpeningPopup();
  // Stays true while the panel fades out, as the object is switched off at the end of the fade.
  bool IsShown() const { return _myPanel->Object()->Active(); }

  FIELDS(CardPackOpening, Component, _myPanel, _myScrollview, _cardPackTitleLabel, _cardPackTexture, _cardPackCover,
         _cardPackButton, _cardPackOpeningTopSkins, _closeButton, _cardPackWhiteTextures, _flashPs, _sparksPs,
         _cardPackOpenedAlpha, _raysAlpha, _rays, _cardRewardPrefab, _cardPackNotOpenedObject, _tapHint,
         _openAllCardsButtonObject, _cardRewardsGridContainer, _giftTexture, _giftWhiteTexture)
  OPERATIONS(CardPackOpening, CardPackClickedAnimation, OpenAllCards, CloseCardsPackOpeningPopup)

 protected:
  void OnCreated() override;

 private:
  void ResetAnimations();
  // Whatever starts through here ends with its phase, as the next one kills the whole list.
  void Run(Engine::Tween tween) { _running.push_back(std::move(tween)); }
  void CoverPack(const Ref<Engine::Sprite>& look);
  void ShakePack();
  void BurstPack();
  void ShowGiftPack();
  void BuildStrip(const std::vector<BonusesActivated>& cards);
  // `card` may lie between two cards, and `after` is a delay in seconds. The strip must hold at
  // least two cards.
  void MoveStripTo(double card, double after);
  void CardFlipped(int cardRewardIndex);
  void FlipByItself(int card);
  void EndStrip();
  void RefreshAgenda();

  Ref<Engine::Group> _myPanel;
  Ref<Engine::ScrollView> _myScrollview;
  Ref<Engine::Label> _cardPackTitleLabel;
  Ref<Engine::RawImage> _cardPackTexture;
  Ref<Engine::RawImage> _cardPackCover;  // white while it bursts, or the gift
  Ref<Engine::Button> _cardPackButton;
  // Skin 0 is common to several kinds of pack; the others go by the number of the kind.
  std::vector<Ref<Engine::Object>> _cardPackOpeningTopSkins;
  Ref<Engine::Object> _closeButton;
  // In the order of the kinds, so the first belongs to type 5.
  std::vector<Ref<Engine::Sprite>> _cardPackWhiteTextures;
  Ref<Engine::ParticleSet> _flashPs;
  Ref<Engine::ParticleSet> _sparksPs;
  Ref<Engine::Group> _cardPackOpenedAlpha;  // over the strip
  Ref<Engine::Group> _raysAlpha;
  std::vector<Ref<Engine::Image>> _rays;
  Ref<CardReward> _cardRewardPrefab;
  Ref<Engine::Object> _cardPackNotOpenedObject;
  Ref<Engine::Object> _tapHint;  // with what decorates the pack
  Ref<Engine::Object> _openAllCardsButtonObject;
  Ref<Engine::Object> _cardRewardsGridContainer;
  Ref<Engine::Sprite> _giftTexture;
  Ref<Engine::Sprite> _giftWhiteTexture;

  Ref<CardPackImageDataHolder> _packImageData;
  // What the cover turns to at the tap: the white look of the pack's kind, or that of the gift.
  Ref<Engine::Sprite> _cardPackWhiteTextureToUse;
  // A card's place here is the index that it was given and reports when it is turned.
  std::vector<Ref<CardReward>> _currentCardRewards;
  std::vector<BonusesActivated> _currentGiftBonus;  // the cards of the second pack, until it is shown
  std::vector<Engine::Tween> _running;
  // Kept out of _running, which the tap empties: a tap within the first half second would
  // otherwise stop the panel half faded in.
  Engine::Tween _panelFade;
};
