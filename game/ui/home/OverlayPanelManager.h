#pragma once

#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Group.h"
#include "game/foundation/Engine.h"
#include "game/ui/popups/HeaderHandler.h"

class Overlay;

enum class SideOverlayState { Opened = 0, Closed = 1 };
ENUM_NAMES(SideOverlayState, Opened, Closed)

// For those who watch the panels, which share it: "ui/home/sideOverlay".
class SideOverlayEvents : public Engine::Asset {
 public:
  const ReadOnlyProperty<SideOverlayState>& State() const { return _state; }
  void Open() { _state.SetValue(SideOverlayState::Opened); }
  void Close() { _state.SetValue(SideOverlayState::Closed); }

  FIELDS(SideOverlayEvents, Engine::Asset)

 private:
  Property<SideOverlayState> _state{SideOverlayState::Closed};
};

// A panel that slides in from a side, over the home page and the map, and shows one of its pages. A touch beside it
// closes it.
class OverlayPanelManager : public Component {
 public:
  virtual void EnableNavigationButtons(bool enable) { _enableExitter = enable; }
  virtual void Open(bool withSound);  // unless another panel is in the way
  virtual void Toggle();
  virtual void Close();
  void CloseIfOpened();
  void ReturnButtonUsed() { CloseIfOpened(); }

  bool IsOpen() const { return _isOpen; }
  bool HasExitterCollider() const { return static_cast<bool>(_exitter); }
  void DisplayOverlay(Overlay& overlay);  // in place of the one that is shown
  Overlay* GetOverlay(std::string_view pageName) const;

  static bool IsAnyOverlayOpened();
  static void CloseAllOverlays();

  FIELDS_DECLARED(OverlayPanelManager)
  OPERATIONS(OverlayPanelManager, Open, Toggle, Close)

 protected:
  void OnCreated() override;
  virtual float ClosedPlace() const = 0;  // from where it is open, in units to the right

 private:
  void EnableExitter(bool enable);
  void SlideTo(float offset, float exitterAlpha);

  std::vector<Ref<OverlayPanelManager>> _otherOverlays;  // they must be closed for this one to open
  Ref<Engine::Rect> _panel;
  Ref<Engine::Group> _exitter;  // the darker rest of the screen; may be missing
  std::vector<Ref<Overlay>> Overlays;
  Ref<SideOverlayEvents> _events;

  Ref<Overlay> _currentOverlay;
  Vector2 _openPlace;
  bool _isOpen = false;
  bool _enableExitter = true;
  Engine::Tween _slide;
  Engine::Tween _fade;
};

class SideOverlayPanelManager : public OverlayPanelManager {
 public:
  void EnableNavigationButtons(bool enable) override;
  SideOverlayHeaderHandler* HeaderHandler() const { return _headerHandler.Get(); }

  FIELDS(SideOverlayPanelManager, OverlayPanelManager, _headerHandler)

 protected:
  static constexpr float OffScreen = 2048;

 private:
  Ref<SideOverlayHeaderHandler> _headerHandler;
};

class LeftOverlayPanelManager : public SideOverlayPanelManager {
 public:
  static LeftOverlayPanelManager* Instance() { return SceneSingle<LeftOverlayPanelManager>::Get(); }
  static void StaticCloseIfOpened();

  FIELDS(LeftOverlayPanelManager, SideOverlayPanelManager)

 protected:
  void OnCreated() override;

 private:
  float ClosedPlace() const override { return -OffScreen; }
};

class RightOverlayPanelManager : public SideOverlayPanelManager {
 public:
  static RightOverlayPanelManager* Instance() { return SceneSingle<RightOverlayPanelManager>::Get(); }
  static void StaticCloseIfOpened();
  static void StaticClose();

  FIELDS(RightOverlayPanelManager, SideOverlayPanelManager)

 private:
  float ClosedPlace() const override { return OffScreen; }
};

// The choice of what the map shows.
class ShortLeftOverlayPanelManager : public SideOverlayPanelManager {
 public:
  static ShortLeftOverlayPanelManager* Instance() { return SceneSingle<ShortLeftOverlayPanelManager>::Get(); }
  void Open(bool withSound) override;

  FIELDS_DECLARED(ShortLeftOverlayPanelManager)

 private:
  float ClosedPlace() const override { return -OffScreen; }

  Ref<Overlay> _mapOptionOverlay;
};
