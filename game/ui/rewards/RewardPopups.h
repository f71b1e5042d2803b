#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/ui/micro/MicroPopup.h"
#include "game/ui/navigation/NamedAnimator.h"
#include "game/world/ResourcesContainer.h"

// What one showing of a reward popup says and does. Texts are ready ones; an empty one is that of the reward's type.
struct Reward {
  std::string title = {};
  std::string description = {};
  std::string buttonText = {};
  Action action = {};  // of the main button; without one it closes the popup
  bool buttonArrowVisible = false;
  std::string buttonText2 = {};  // of the types with two buttons
  Action action2 = {};
  std::string footerButtonText = {};
  Action actionFooter = {};       // the footer button is there when it has one
  Action applyLiveryAction = {};  // likewise; it closes the popup afterwards
  Action onClose = {};
  std::string soundEffect = {};
  // Of an aircraft, a livery, a thing of the shop or the gazette: on the server, or at hand.
  std::string picturePath = {};
  Ptr<Engine::Texture> picture = {};
  // How many symbols fly to the header when it closes. Not with two buttons.
  std::vector<std::pair<CurrencyType, int>> particlesSettings = {};
};

// The three that RewardPopupManager shows. While the tutorial runs, only their buttons close them.
class RewardPopup : public MicroPopup {
 public:
  virtual void Init(const Reward& reward, const std::string& spritePath);
  // The sprite makes room for it as soon as it is there. Without a size it has that of the layout.
  void ShowTexture(const Reward& reward, std::optional<Vector2> size = {});
  virtual void ClearButtonCallback() { button->Clicked().Clear(); }
  void SetCallbackOnButton(Action callback);
  Engine::Object& LowerButtons() const { return *_lowerButtons; }

  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override;
  void Close() override;

  // For the ends of its animations.
  void DisableDeliveryPopup() { RootObject->SetActive(false); }
  void ActivateCloseButton();

  FIELDS(RewardPopup, MicroPopup, _plate, (sprite, "picture"), _texture, button, buttonArrow, _lowerButtons, _animator)
  OPERATIONS(RewardPopup, DisableDeliveryPopup, ActivateCloseButton)

 protected:
  virtual std::string AnimationOpening() const { return "Small&DeliveryRewardOpen"; }
  virtual std::string AnimationClose() const { return "Small&DeliveryRewardClose"; }

  void AnimatePopupOpening() override;
  void AnimatePopupClosing() override;
  Routine WaitBeforeShowGuidedTour() override;
  void BackAction() override;

 private:
  void PrepareParticles(const Reward& reward);
  void SetOpen(bool open);

  Ref<Engine::Object> _plate;  // with the sprite on it
  Ref<Engine::Image> sprite;
  Ref<Engine::RawImage> _texture;
  Ref<Engine::Button> button;
  Ref<Engine::Object> buttonArrow;
  Ref<Engine::Object> _lowerButtons;  // where the buttons stand that the three share
  Ref<NamedAnimator> _animator;
};

class BigRewardPopup : public RewardPopup {
 public:
  void DisableReward();

  FIELDS(BigRewardPopup, RewardPopup)
  OPERATIONS(BigRewardPopup, DisableReward)

 protected:
  std::string AnimationOpening() const override { return "BigReward"; }
  std::string AnimationClose() const override { return "BigRewardClose"; }
};

class TwoButtonsRewardPopup : public BigRewardPopup {
 public:
  void Init(const Reward& reward, const std::string& spritePath) override;
  void ClearButtonCallback() override;
  Engine::Button& Button2() const { return *_button2; }

  FIELDS(TwoButtonsRewardPopup, BigRewardPopup, _button2)

 private:
  Ref<Engine::Button> _button2;
};

// An aircraft under its name.
class AircraftReward : public MicroPopup {
 public:
  void Display(const std::string& name, const std::string& texturePath);

  FIELDS(AircraftReward, MicroPopup, aircraftTexture)

 private:
  Ref<Engine::RawImage> aircraftTexture;
};
