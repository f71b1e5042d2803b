#pragma once

#include <string>
#include <string_view>

#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "engine/ui/Parts.h"
#include "game/foundation/Engine.h"
#include "game/ui/popups/CVPopup.h"
#include "game/ui/popups/HeaderInfo.h"

// What a HomePopupFactory can make.
class I_InstantiablePopup {
 public:
  virtual ~I_InstantiablePopup() = default;
  virtual void Close() = 0;
  virtual void AddCloseAction(Action callback) = 0;  // for one close
};

// The older layer's small dialogs: a box with a title and a text or a picture, over a darker screen. The shared ones
// come from HomePopupManager: fill it, then open it.
class MicroPopup : public Component, public I_InstantiablePopup {
 public:
  static constexpr float FadeDuration = 0.25f;  // seconds, as the others
  static constexpr float ScaleInDuration = 0.3f;
  static constexpr float ScaleOutDuration = 0.15f;

  static MicroPopup* CurrentPopup();  // the one in front, until it has faded out
  static CVPopup* AssociatedPopup();  // the full-screen popup under it
  static bool IsMicroPopupOpen();     // over the full-screen popup that is in front now
  static bool IsUnderTheShop();       // which has come over it
  static void ReturnButtonUse();      // the back key

  // The title may be a key or ready; without one it keeps the last. A picture takes the place of the text.
  virtual void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "");
  void Close() override;
  virtual void CloseWithoutCloseCallbacks();
  virtual void CloseWithoutAnimation();
  bool IsOpen() const { return RootObject->Active(); }  // or fading out
  const ReadOnlyProperty<bool>& IsOpenProperty() const { return _isOpenProperty; }

  virtual void UpdatePopupContentLabel(std::string_view content);
  virtual void UpdatePopupContentLabelWithKey(std::string_view contentKey);
  void SetContent(std::string_view text) { UpdatePopupContentLabel(text); }
  void UpdateTitleTranslationKey(std::string titleKey) { HeaderInfo.HeaderTitleTranslationKey = std::move(titleKey); }

  void AddCloseAction(Action callback) override { _closeCallbacks.Add(std::move(callback)); }
  void ClearCloseActions() { _closeCallbacks.Clear(); }

  // Whether the player may close it by the cross, beside it, and with the back key. Close() allows it again.
  void EnableManualClose() { EnableOrDisableManualClose(true); }
  void DisableManualClose() { EnableOrDisableManualClose(false); }
  void EnableOrDisableManualClose(bool enable);

  // What lives as long as it is open.
  Engine::Lifetime& Disposable() { return _disposable; }
  virtual void Clean() { _disposable.Clear(); }

  void SetMicroPopupSpecificScreenKey(std::string key) { _microPopupSpecificKey = std::move(key); }
  void InitBackgroundAndCloseButtons();

  FIELDS_DECLARED(MicroPopup)
  OPERATIONS(MicroPopup, Close)

 protected:
  void OnCreated() override;
  void OnStart() override;
  void OnDestroyed() override;

  virtual void InitializePopup(const std::string& overrideTitleTranslationKey, const std::string& spriteName);
  virtual void AnimatePopupOpening();
  virtual void AnimatePopupClosing();
  virtual Routine WaitBeforeShowGuidedTour();
  virtual void BackAction();
  void CloseAtLogout();    // for one that would lie over the landing page
  void LeaveOpenPopups();  // the back key no longer reaches it

  Ref<Engine::Object> RootObject;  // the box
  Ref<Engine::Group> BackgroundWidget;
  Ref<Engine::Button> BackgroundWidgetButton;  // by itself the first one below the background; likewise the cross
  Ref<Engine::Group> CloseWidget;              // may be missing
  Ref<Engine::Button> CloseWidgetButton;
  SimpleHeaderInfo HeaderInfo;
  Ref<Engine::Label> ContentUILabel;

 private:
  void ShowPicture(const std::string& spriteName);
  void CoverScreen();
  void DisableRoot();
  void ResumeTourOfParent() const;
  void OnPlayerCloses();
  void EndOpening();

  Ref<Engine::Image> _sprite;  // may be missing, with its parent
  Ref<Engine::Object> _spriteParent;
  bool backgroundShouldTakeWholeScreen = true;
  Ref<Engine::Object> _guidedTourParentScreen;  // its tour goes on when this closes
  Vector3 _scaleInVector{0.85f, 0.85f, 0.85f};
  Vector3 _scaleOutVector{0.8f, 0.8f, 0.8f};

  Engine::Tween _animationSequence;
  Signal<> _closeCallbacks;
  bool _manualCloseIsEnabled = true;
  std::string _microPopupSpecificKey;
  Engine::Lifetime _disposable;
  Property<bool> _isOpenProperty;
};

class OneChoiceMicroPopup : public MicroPopup {
 public:
  void SetAction(Action callback) { _button->Clicked().Add(std::move(callback)); }  // until it closes
  void SetActionLabel(std::string_view text) { SetTextOf(*_button->Object(), text); }

  void Close() override;
  void CloseWithoutCloseCallbacks() override;
  void CloseWithoutAnimation() override;
  void CloseWithoutClear() { MicroPopup::Close(); }  // the button keeps its action

  FIELDS(OneChoiceMicroPopup, MicroPopup, _button)

 private:
  Ref<Engine::Button> _button;
};

class TwoChoicesMicroPopup : public MicroPopup {
 public:
  // In the place of the one before, until it closes.
  void SetAction1(Action callback) { SetAction(*_action1Button, std::move(callback)); }
  void SetAction2(Action callback) { SetAction(*_action2Button, std::move(callback)); }
  void ClearAction1() { _action1Button->Clicked().Clear(); }
  void ClearAction2() { _action2Button->Clicked().Clear(); }
  void ClearActions();
  bool HasAction2() const { return _action2Button->Clicked().Count() > 0; }
  void SetActionLabel1(std::string_view text) { SetTextOf(*_action1Button->Object(), text); }
  void SetActionLabel2(std::string_view text) { SetTextOf(*_action2Button->Object(), text); }

  void Close() override;
  void CloseWithoutCloseCallbacks() override;
  void CloseWithoutAnimation() override;
  void CloseWithoutClear() { MicroPopup::Close(); }  // the buttons keep their actions

  FIELDS(TwoChoicesMicroPopup, MicroPopup, _action1Button, _action2Button)

 private:
  static void SetAction(Engine::Button& button, Action callback);

  Ref<Engine::Button> _action1Button;
  Ref<Engine::Button> _action2Button;
};
