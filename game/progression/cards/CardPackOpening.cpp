/*
 * Runs the opening of a bought pack as a chain of phases: closed, shaking, burst, cards turned
 * over one by one, closed again or followed by a gift pack. InitializeParameters dresses the
 * closed pack and ShowCardPackOpeningPopup must come after it, as it lays the cards and fades the
 * panel in. The tweens of a phase gather in _running, and the next phase kills them together
 * before it starts its own. The strip is led by code until EndStrip hands it to the player with
 * the close button.
 */
#include "game/progression/cards/CardPackOpening.h"

#include <algorithm>
#include <array>

#include "engine/draw/RunTimeSprites.h"
#include "engine/ui/Motion.h"
#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/platform/Vibrator.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/services/AudioManager.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/OneSignalHelper.h"
#include "game/ui/shared/VibrationsSettings.h"

using namespace APIJSON::OLD_SHOP::CARDHOLDER;
using Engine::Ease;

COMPONENT(CardPackOpening)

namespace {

// The kinds of pack that have looks of their own.
constexpr int FirstType = 5;
// Both ends belong to the range, so type 5 becomes kind 0 and type 8 becomes kind 3.
constexpr int LastType = 8;

// Ray i starts at the first angle and turns towards the second, so ray 0 goes from -55 to -105.
// More than three rays would use the angles again from the start.
constexpr std::array RayAngles{-55.f, 55.f, 155.f};
constexpr std::array RayEndAngles{-105.f, 5.f, 135.f};
constexpr float RayFill = 0.2f;

constexpr int MostCardsInView = 4;
constexpr double StripMoveTime = 0.6;
// Has to outlast the strip's move and the card's turn: 0.6 + 0.1 + 0.25 = 0.95 seconds, which
// leaves 0.1 before the next card's move begins.
constexpr double TimeForOneCard = 1.05;  // when they turn over by themselves

class CardPackOpeningVibrationsView : public Component {
  Ref<Rozuzeri::VibrationCurve> _vibrationPattern;
  FIELDS(CardPackOpeningVibrationsView, Component, _vibrationPattern)
  OPERATIONS(CardPackOpeningVibrationsView, TriggerOpeningVibrations)

  void TriggerOpeningVibrations() {
    // The setting is read at each call, so a change by the player counts from the next opening on.
    if (Single<VibrationsSettings>().VibrationsEnabled().Value())
      Single<Rozuzeri::Vibrator>().Vibrate(*_vibrationPattern);
  }
};
COMPONENT(CardPackOpeningVibrationsView)

}  // namespace

void CardPackOpening::OnCreated() { _packImageData = &Object()->RequireUpward<CardPackImageDataHolder>(true); }

// ---------------------------------------------------------------- The closed pack

void CardPackOpening::InitializeParameters(const CardHolder& cardPack, const Ptr<Engine::Texture>& cardPackTexture) {
  _cardPackTitleLabel->SetText(cardPack.title);
  _cardPackTexture->SetTexture(cardPackTexture);
  // Also stops what an earlier opening left running, before the new looks are put on.
  ResetAnimations();
  CoverPack(nullptr);
  // This stands before the cast: a type below 5 would give a negative difference, hence a huge
  // unsigned kind, and light skin 0.
  if (cardPack.typeId < FirstType || cardPack.typeId > LastType) return;
  const auto kind = static_cast<std::size_t>(cardPack.typeId - FirstType);
  for (std::size_t i = 0; i < _cardPackOpeningTopSkins.size(); ++i) {
    // Kind 0 shows no skin. The others share skin 0 and add the one of their own number, so type
    // 7, kind 2, lights skins 0 and 2.
    _cardPackOpeningTopSkins[i]->SetActive(kind > 0 && (i == 0 || i == kind));
  }
  // Merely stored here; the tap lays it over the pack.
  if (kind < _cardPackWhiteTextures.size()) _cardPackWhiteTextureToUse = _cardPackWhiteTextures[kind];
}

void CardPackOpening::ResetAnimations() {
  // The list is emptied before the first Kill, so anything started from now on goes into a fresh
  // list and not into the one being walked.
  for (Engine::Tween& tween : std::exchange(_running, {})) tween.Kill();
  _closeButton->SetActive(false);
  _cardPackNotOpenedObject->SetActive(true);
  _tapHint->SetActive(true);
  _cardPackOpenedAlpha->SetShown(false);
  _raysAlpha->SetAlpha(0);
  for (std::size_t i = 0; i < _rays.size(); ++i) {
    _rays[i]->SetAlpha(0);
    _rays[i]->SetFill(0);
    _rays[i]->Rect().SetRotation(RayAngles[i % RayAngles.size()]);
  }
  Engine::Rect& pack = Engine::Rect::Of(*_cardPackButton);
  // The burst leaves the pack swollen and the shake may leave it off its place, so both are put
  // back before the idle swing starts from scale 1.
  pack.SetScale({1, 1, 1});
  pack.SetLocalPosition({});
  Run(ScaleTo(pack, 1.05f, 0.8).With(Ease::InOutSine).Swings(-1));
  // The tap switched this off, and the gift pack needs a tap too.
  _cardPackButton->SetInteractable(true);
}

// As a picture: a sprite would be drawn anew for each size that the pack goes through.
void CardPackOpening::CoverPack(const Ref<Engine::Sprite>& look) {
  // Without a look the cover is hidden, and its last texture stays on it unseen.
  _cardPackCover->Object()->SetActive(static_cast<bool>(look));
  if (look) _cardPackCover->SetTexture(Engine::TextureOf(*look));
}

void CardPackOpening::ShowCardPackOpeningPopup(const CardHolderBuy& cardPackBought) {
  CrashlyticsCustomKeys::SetScreenKey("CardOpeningPopup");
  // Put aside until the first pack is closed; an empty list means that no second pack follows.
  _currentGiftBonus = cardPackBought.gift20BonusesActivated;
  _myPanel->Object()->SetActive(true);
  // The cards are laid while the pack is still closed. They come into sight when BurstPack shows
  // the group over the strip.
  BuildStrip(cardPackBought.bonusesActivated);
  _myPanel->SetShown(true);
  _myPanel->SetAlpha(0);
  // A closing fade that still ran would switch the panel off at its end, though the popup has just
  // been opened again.
  _panelFade.Kill();
  _panelFade = FadeTo(*_myPanel, 1, 0.5);
  AudioManager::Instance().PlayOneShot(SoundConstants::OpenCardHolder);
}

// ---------------------------------------------------------------- Its burst

void CardPackOpening::CardPackClickedAnimation() {
  // The idle swing would pull at the same scale as the shrinking below. From here the burst takes
  // 0.25 to shrink, 1.25 to shake and 0.15 to swell, 1.65 seconds in all.
  for (Engine::Tween& tween : std::exchange(_running, {})) tween.Kill();
  // A second tap would start the chain again in the middle of the first.
  _cardPackButton->SetInteractable(false);
  _tapHint->SetActive(false);
  CoverPack(_cardPackWhiteTextureToUse);
  Run(FadeTo(*_raysAlpha, 1, 0.25));
  Run(ScaleTo(Engine::Rect::Of(*_cardPackButton), 0.7f, 0.25).OnEnd([this] { ShakePack(); }));
}

void CardPackOpening::ShakePack() {
  Engine::Rect& pack = Engine::Rect::Of(*_cardPackButton);
  Run(ShakePosition(pack, {15, 15, 0}, 1.25, 15, false));
  _flashPs->Emit(1);
  for (std::size_t i = 0; i < _rays.size(); ++i) {
    // The rays come one after another, at 0, 0.25 and 0.5 seconds, so the third is full at 0.75,
    // well within the shake.
    const double after = 0.25 * static_cast<double>(i);
    Run(FillTo(*_rays[i], RayFill, 0.25).After(after));
    Run(FadeTo(*_rays[i], 1, 0.25).After(after));
    // Ten seconds is far longer than the phase: BurstPack stops the turn after about 1.4, so the
    // rays merely drift towards their end angles.
    Run(RotateTo(_rays[i]->Rect(), RayEndAngles[i % RayEndAngles.size()], 10));
  }
  // The delay equals the length of the shake above; change the two together.
  Run(ScaleTo(pack, 1.35f, 0.15).After(1.25).OnEnd([this] { BurstPack(); }));
}

void CardPackOpening::BurstPack() {
  // Stops the rays, which would otherwise turn on behind the cards.
  for (Engine::Tween& tween : std::exchange(_running, {})) tween.Kill();
  _sparksPs->Play();
  _cardPackNotOpenedObject->SetActive(false);
  _cardPackOpenedAlpha->SetShown(true);
  _cardPackOpenedAlpha->SetAlpha(0);
  Run(FadeTo(*_cardPackOpenedAlpha, 1, 0.25));
  AudioManager::Instance().PlayOneShot(SoundConstants::RevealCardHolder);
  // The gift pack bursts through here as well and sets the tag again with its own time.
  OneSignalHelper::SendTag(OneSignalTags::CardWalletOpened,
                           DateTimeExtensions::ToStringJapaneseIntegerFormat(Game::Current().Clock().UtcNow()));
}

// ---------------------------------------------------------------- Its cards

void CardPackOpening::BuildStrip(const std::vector<BonusesActivated>& cards) {
  // The member is emptied first, so the indices below start from 0 again.
  for (const Ref<CardReward>& card : std::exchange(_currentCardRewards, {})) card->Object()->DestroyNow();
  for (const BonusesActivated& won : cards) {
    // Taken before the card is added, so it equals the card's place in the list. CardFlipped and
    // FlipByItself rely on that.
    const int index = static_cast<int>(_currentCardRewards.size());
    CardReward* card = Engine::Copy(*_cardRewardPrefab, _cardRewardsGridContainer.Get());
    card->InitializeParameters(
        won, *_packImageData, index, [this](int flipped) { CardFlipped(flipped); }, index == 0);
    card->Object()->SetName(Format("Card{0}", index + 1));
    _currentCardRewards.push_back(card);
  }
  _myScrollview->Stop();
  _myScrollview->SetPlace({0, 1});
  // The player cannot drag the strip while the code moves it from card to card.
  _myScrollview->SetEnabled(false);
  _openAllCardsButtonObject->SetActive(!cards.empty());
  // With no card there is no flip to end the strip, and the close button would never come.
  if (cards.empty()) EndStrip();
}

// The first and the last card can stand in the middle, so the others lie evenly between.
void CardPackOpening::MoveStripTo(double card, double after) {
  // Needs two cards at least, or it divides by zero; the callers see to that. Of five cards, card
  // 2 gives 2 / 4 = 0.5, the middle. Fractions of a card are allowed, which EndStrip uses.
  const auto place = static_cast<float>(card / static_cast<double>(_currentCardRewards.size() - 1));
  Run(Engine::Animate(Lifetime(), _myScrollview->Place().x, place, StripMoveTime,
                      [this](float x) {
                        _myScrollview->SetPlace({x, 1});
                      })
          .With(Ease::OutCubic)
          .After(after));
}

void CardPackOpening::CardFlipped(int cardRewardIndex) {
  // Reached from a card that the player has tapped. Cards turn in order, since a card takes taps
  // only once the one before it has been turned.
  const int next = cardRewardIndex + 1;
  _currentCardRewards[static_cast<std::size_t>(cardRewardIndex)]->EnableCollider(false);
  if (next == std::ssize(_currentCardRewards)) return EndStrip();
  // The short wait lets the turned card be seen before the strip leaves it.
  MoveStripTo(next, 0.2);
  _currentCardRewards[static_cast<std::size_t>(next)]->EnableCollider(true);
}

// Where all cards can be seen at once, they are.
void CardPackOpening::EndStrip() {
  const int count = static_cast<int>(_currentCardRewards.size());
  // Four cards give 1.5, and 1.5 / 3 is 0.5, the centre of the strip. A longer strip stays at its
  // last card, and a single card has nowhere to go.
  if (count > 1 && count <= MostCardsInView) MoveStripTo((count - 1) / 2.0, 0.2);
  _myScrollview->SetEnabled(true);
  _openAllCardsButtonObject->SetActive(false);
  _closeButton->SetActive(true);
}

void CardPackOpening::OpenAllCards() {
  // Gone at once, so that a second press cannot set up the same turns twice.
  _openAllCardsButtonObject->SetActive(false);
  // The player may have turned some cards already; those are passed over.
  const auto first = std::ranges::find_if(_currentCardRewards, [](const auto& card) { return !card->IsFlipped(); });
  if (first == _currentCardRewards.end()) return EndStrip();
  const int next = static_cast<int>(first - _currentCardRewards.begin());
  // This card needs no move, as the strip starts at card 0 and CardFlipped sends it on to the next
  // one.
  FlipByItself(next);
  for (int card = next + 1; card < std::ssize(_currentCardRewards); ++card) {
    // With five cards and two turned, cards 3 and 4 start their moves after 1.05 and 2.1 seconds,
    // and turn 0.6 later, at 1.65 and 2.7. The waits are in _running, so closing the popup cancels
    // them.
    Run(CallAfter(Lifetime(), (card - next) * TimeForOneCard, [this, card] {
      MoveStripTo(card, 0);
      // The last entry is the move that MoveStripTo has just added; nothing may be run between the
      // two lines. The card thus turns when it has arrived.
      _running.back().OnEnd([this, card] { FlipByItself(card); });
    }));
  }
}

void CardPackOpening::FlipByItself(int card) {
  _currentCardRewards[static_cast<std::size_t>(card)]->AutomaticCardFLip();
  // A card turned this way does not call CardFlipped, so its collider and the end of the strip are
  // looked after here.
  _currentCardRewards[static_cast<std::size_t>(card)]->EnableCollider(false);
  if (card + 1 == std::ssize(_currentCardRewards)) EndStrip();
}

// ---------------------------------------------------------------- Its end

void CardPackOpening::CloseCardsPackOpeningPopup() {
  // ShowGiftPack empties this list, so the next close takes the other branch.
  if (!_currentGiftBonus.empty()) {
    ShowGiftPack();
  } else {
    for (Engine::Tween& tween : std::exchange(_running, {})) tween.Kill();  // cards would go on turning, unseen
    // Taps during the half second of fading would close the popup again.
    _myPanel->SetInteractable(false);
    _panelFade.Kill();
    // The object goes off when the fade ends, so IsShown stays true until then.
    _panelFade = FadeTo(*_myPanel, 0, 0.5).OnEnd([this] { _myPanel->Object()->SetActive(false); });
  }
  RefreshAgenda();
  CrashlyticsCustomKeys::SetPreviousScreenKey();
}

void CardPackOpening::ShowGiftPack() {
  _cardPackTitleLabel->SetText(Translation("Popup/PopupShop/CardsWallet/GiftTitle"));
  // Has to come before BuildStrip: waits left from the first pack hold card numbers and would turn
  // the new cards.
  ResetAnimations();
  // The gift has no picture of its own in the pack's texture; it is laid over it as a cover.
  CoverPack(_giftTexture);
  _cardPackWhiteTextureToUse = _giftWhiteTexture;
  for (std::size_t i = 1; i < _cardPackOpeningTopSkins.size(); ++i) _cardPackOpeningTopSkins[i]->SetActive(i == 3);
  // Moves the cards out, which leaves the member empty for the close that follows.
  BuildStrip(std::exchange(_currentGiftBonus, {}));
}

// The server tells of the objectives that this has finished with their list.
void CardPackOpening::RefreshAgenda() {
  // The list is asked for only while one of the two objectives is there, and nobody waits for the
  // answer.
  if (Doors::AgendaHasObjective("cardHolder_play") || Doors::AgendaHasObjective("cardHolder_play_old"))
    Api::AgendaCalls::ObjectiveList(false) | SubscribeSilently();
}
