#pragma once

#include "engine/ui/Group.h"
#include "engine/ui/UICanvas.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"

namespace Virazaz::Navigation {

class IScreenDisplayer {
 public:
  virtual ~IScreenDisplayer() = default;
  virtual ScreenElement* Element() const = 0;
  virtual void Show() = 0;
  virtual void Hide() = 0;
};

// Shows a screen while its element is visible: by its group, its canvas, or else by switching the whole object. With
// `staysWhenCovered` what was loaded, typed and chosen there waits under a screen that covers it: the object is
// switched off when the element has left the stack.
class ScreenDisplayer : public Component, public IScreenDisplayer {
 public:
  explicit ScreenDisplayer(bool staysWhenCovered = false) : _staysWhenCovered(staysWhenCovered) {}

  ScreenElement* Element() const override { return _element.Get(); }
  void Show() override { SetShown(true); }
  void Hide() override { SetShown(false); }

  FIELDS(ScreenDisplayer, Component, _element, _canvas, _canvasGroup, _staysWhenCovered)

 protected:
  void OnCreated() override;

 private:
  void SetShown(bool shown);

  Ref<ScreenElement> _element;
  Ref<Engine::UICanvas> _canvas;
  Ref<Engine::Group> _canvasGroup;
  bool _staysWhenCovered;
};

// Opens an element in the current flow, on a layer that the subclass knows.
class OpenScreenElementButtonBase : public BaseButton {
 public:
  FIELDS(OpenScreenElementButtonBase, BaseButton, _screenElement)

 protected:
  virtual ScreenLayer Layer() const = 0;
  void OnClick() override { _screenElement->OpenInternal(Layer(), {}); }

 private:
  Ref<ScreenElement> _screenElement;
};

class OpenScreenElementOnAwakeBase : public Component {
 public:
  FIELDS(OpenScreenElementOnAwakeBase, Component, _screen)

 protected:
  virtual ScreenLayer Layer() const = 0;
  void OnCreated() override { _screen->OpenInternal(Layer(), {}); }

 private:
  Ref<ScreenElement> _screen;
};

// Names a place that guided objectives wait for.
class NamedTrigger : public Component {
 public:
  const std::string& Trigger() const { return _trigger; }
  FIELDS(NamedTrigger, Component, _trigger)

 private:
  std::string _trigger;
};

}  // namespace Virazaz::Navigation
