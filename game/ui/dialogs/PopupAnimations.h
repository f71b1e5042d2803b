/*
 * Describes how a dialog looks as it opens: an asset holds three frame sizes, and a component
 * picks one by PopupSize, opens with or without motion, and resets. OpenPopup only branches
 * between the two opening methods, and closing is a plain reset.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "game/foundation/Engine.h"

class BaseInformationPopupSize : public Engine::Asset {
 public:
  enum class PopupSize { Small, Medium, Big };
  friend ENUM_NAMES(PopupSize, Small, Medium, Big)

      Vector2 SizeSmall;
  Vector2 SizeMedium;
  Vector2 SizeBig;
  // Each member is paired with a key spelled differently, SizeSmall with sizeSmall, so both
  // spellings have to be kept in step here.
  FIELDS(BaseInformationPopupSize, Engine::Asset, (SizeSmall, "sizeSmall"), (SizeMedium, "sizeMedium"),
         (SizeBig, "sizeBig"))
};

// How a dialog comes: the screen behind it darkens, it grows into its place, and its header closes in on the title.
class BaseInformationPopupVisual : public Component {
 public:
  void ResetPopupVisual();
  void OpenPopup(bool animate) { animate ? OpenWithAnimation() : OpenWithoutAnimation(); }
  void OpenWithAnimation();
  void OpenWithoutAnimation();
  void ClosePopup() { ResetPopupVisual(); }
  void SetPopupSize(BaseInformationPopupSize::PopupSize popupSize);

  FIELDS(BaseInformationPopupVisual, Component, baseInformationPopupSize, popupRectTransform,
         popupHeaderTitleRectTransform, backgroundFadeImage, closeButton, headerTitleText, _scaleInVector)
  OPERATIONS(BaseInformationPopupVisual, OpenPopup, ClosePopup, SetPopupSize)

 protected:
  static constexpr double AnimationDuration = 0.3;

  void OnCreated() override;

 private:
  static constexpr float BackgroundAlphaEndValue = 0.7f;

  Ref<BaseInformationPopupSize> baseInformationPopupSize;
  Ref<Engine::Rect> popupRectTransform;
  Ref<Engine::Rect> popupHeaderTitleRectTransform;
  Ref<Engine::Image> backgroundFadeImage;
  Ref<Engine::Group> closeButton;
  Ref<Engine::Label> headerTitleText;
  // Equal on all three axes, so the proportions are kept. It is listed in FIELDS, so 0.85 is only
  // the starting value.
  Vector3 _scaleInVector{0.85f, 0.85f, 0.85f};

  Vector2 _baseHeaderTitleSize;
  Engine::LifetimeSlot _opening;
};
