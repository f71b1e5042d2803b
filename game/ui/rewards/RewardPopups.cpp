/*
 * Fills, opens and closes the reward popups, whose objects are used again for one reward after
 * another. Init resets what the last reward left, sets texts and callbacks, opens the popup and
 * prepares the currency particles; ShowTexture may then put a picture in place of the sprite.
 * Close takes the callbacks away, lets the particles fly and leaves the rest to MicroPopup. The
 * tutorial flag decides whether a popup can be closed by hand or by going back.
 */
#include "game/ui/rewards/RewardPopups.h"

#include "engine/ui/Display.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/ui/Doors.h"
#include "game/ui/home/HeaderResources.h"
#include "game/ui/rewards/CurrencyParticles.h"
#include "game/ui/rewards/RewardPopupManager.h"

using ImageStorageExtensions::LifecycleEvent;

COMPONENT(RewardPopup)
COMPONENT(BigRewardPopup)
COMPONENT(TwoButtonsRewardPopup)
COMPONENT(AircraftReward)

namespace {

bool IsInTutorial() { return Single<API_CV_Info>().IsInTuto; }

void SetButtonText(const Engine::Button& button, const std::string& text) {
  SetTextOf(*button.Object(), EmojiConstants::FormatOldEmojisToNews(text));
}

}  // namespace

// ---------------------------------------------------------------- Filling

void RewardPopup::Init(const Reward& reward, const std::string& spritePath) {
  UpdatePopupContentLabel(reward.description);
  ContentUILabel->Object()->SetActive(!reward.description.empty());
  CVTools::ApplySprite(*sprite, spritePath);
  // An earlier ShowTexture may have hidden the plate and left its picture, so both are reset here.
  _plate->SetActive(true);
  Tilemint::ToTextureContainer(*_texture, LifecycleEvent::Disabled).Clear();
  _texture->Object()->SetActive(false);
  SetButtonText(*button, reward.buttonText);
  SetCallbackOnButton(reward.action);
  buttonArrow->SetActive(reward.buttonArrowVisible);
  if (reward.onClose) AddCloseAction(reward.onClose);
  Open(reward.title);
  // Comes after Open, as the particles start from the sprite's place, which is measured with the
  // title already set.
  PrepareParticles(reward);
}

void RewardPopup::ShowTexture(const Reward& reward, std::optional<Vector2> size) {
  _texture->Object()->SetActive(true);
  if (size) _texture->Rect().SetSize(*size);
  // Captures the plate alone, not the popup, because a download may call it later. Until then the
  // sprite stays visible.
  const auto makeRoom = [plate = _plate] { plate->SetActive(false); };
  if (reward.picture) {
    Tilemint::ToTextureContainer(*_texture, LifecycleEvent::Disabled).Show({nullptr, reward.picture});
    makeRoom();
  } else if (!reward.picturePath.empty()) {
    ImageStorageExtensions::DisplayImageFromUrl(reward.picturePath, *_texture, LifecycleEvent::Disabled, makeRoom);
  }
}

void RewardPopup::SetCallbackOnButton(Action callback) {
  button->Clicked().Clear();
  // A given callback replaces the closing, so it has to close the popup itself if that is wanted.
  button->Clicked().Add(callback ? std::move(callback) : Action(this, &RewardPopup::Close));
}

void RewardPopup::PrepareParticles(const Reward& reward) {
  auto* particles = Particles::CurrenciesParticlesManager::Instance();
  if (!particles) return;
  // The counters were waiting for those that are dropped here.
  if (particles->AnyRunning()) Single<ResourcesContainer>().ActualizeResources();
  // Done even for a reward without particles, so that those of the reward before don't fly when
  // this one closes.
  particles->Clear();
  if (reward.particlesSettings.empty()) return;

  Single<Engine::Display>().Refresh();  // the picture's place depends on the texts
  std::vector<Particles::UIParticlesParameters> parameters;
  for (const auto& [currency, amount] : reward.particlesSettings) {
    // A currency without a place in the header has nowhere to fly to and is left out; the others
    // still go.
    if (!Single<HeaderResourcesPositionManager>().Contains(currency)) continue;
    parameters.push_back({currency, amount, sprite->Rect().Position()});
  }
  particles->InitCurrenciesParticles(parameters, true);
}

// ---------------------------------------------------------------- Coming and going

void RewardPopup::Open(const std::string& overrideTitleTranslationKey, const std::string& spriteName) {
  MicroPopup::Open(overrideTitleTranslationKey, spriteName);
  if (IsInTutorial()) DisableManualClose();
}

void RewardPopup::AnimatePopupOpening() {
  SetOpen(true);
  _animator->Play(AnimationOpening());
}

// Lasts as long as the opening animation; the name is virtual, so a big popup waits for its own.
Routine RewardPopup::WaitBeforeShowGuidedTour() { co_await Seconds(_animator->GetLength(AnimationOpening())); }

void RewardPopup::BackAction() {
  if (!IsInTutorial()) MicroPopup::BackAction();
}

void RewardPopup::Close() {
  // A second call does nothing, so the particles are sent off once for each showing.
  if (!IsOpenProperty().Value()) return;
  // Virtual, so the second button of a two-button popup is cleared as well. None of them can then
  // be clicked again while the closing animation plays.
  ClearButtonCallback();
  RewardPopupManager::CleanPopups();
  Doors::EmitCurrencyParticles();
  MicroPopup::Close();
}

void RewardPopup::AnimatePopupClosing() {
  _animator->Play(AnimationClose());
  // Touches are let through from the start of the animation; the root object stays active until
  // DisableDeliveryPopup.
  SetOpen(false);
  LeaveOpenPopups();
}

void RewardPopup::SetOpen(bool open) {
  RootObject->Require<Engine::Group>().SetCatchesTouches(open);
  BackgroundWidget->SetCatchesTouches(open);
  CloseWidget->Object()->SetActive(open);
}

void RewardPopup::ActivateCloseButton() {
  // Switched off first, so that switching it on is a real change even if it was active already.
  CloseWidget->Object()->SetActive(false);
  CloseWidget->Object()->SetActive(true);
}

void BigRewardPopup::DisableReward() {
  CloseWidget->Object()->SetActive(false);
  DisableDeliveryPopup();
}

// ---------------------------------------------------------------- Others

void TwoButtonsRewardPopup::Init(const Reward& reward, const std::string& spritePath) {
  SetButtonText(*_button2, reward.buttonText2);
  _button2->Clicked().Clear();
  // Unlike the main button, this one gets no closing action by default.
  if (reward.action2) _button2->Clicked().Add(reward.action2);
  // The reward is const, so the particles are taken out of a copy. The base Init still drops those
  // of an earlier reward.
  Reward withoutParticles = reward;
  withoutParticles.particlesSettings.clear();
  RewardPopup::Init(withoutParticles, spritePath);
}

void TwoButtonsRewardPopup::ClearButtonCallback() {
  RewardPopup::ClearButtonCallback();
  _button2->Clicked().Clear();
}

void AircraftReward::Display(const std::string& name, const std::string& texturePath) {
  // Derives from MicroPopup directly, so the tutorial doesn't keep this one open.
  Open(name);
  ImageStorageExtensions::DisplayImageFromUrl(texturePath, *aircraftTexture);
}
