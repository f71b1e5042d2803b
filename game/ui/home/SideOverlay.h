#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/Group.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/popups/HeaderInfo.h"

// A page of a side panel. The panel shows and hides it.
class Overlay : public Component {
 public:
  virtual void Display();
  virtual void Hide();   // another one is shown
  virtual void Close();  // with its panel
  virtual void CloseAction();

  bool IsOpen() const { return _isOpenedObservable.Value(); }
  const ReadOnlyProperty<bool>& IsOpenedObservable() const { return _isOpenedObservable; }

  FIELDS(Overlay, Component, _page)

 protected:
  void OnCreated() override;

 private:
  static constexpr float FadeDuration = 0.2f;  // seconds
  void Fade(bool show);

  Ref<Engine::Group> _page;
  Engine::Tween _fade;
  Property<bool> _isOpenedObservable;
  RoutineHandle _closing;
};

// One with a title on the panel. What the home page has at its sides.
class SideOverlay : public Overlay {
 public:
  void Display() override;

  void ShowHeader(const HeaderMenuInfo& header);

  FIELDS(SideOverlay, Overlay, _headerMenuInfo)

 protected:
  void OnCreated() override;
  SideOverlayPanelManager& Panel() const;  // in which it stands

 private:
  HeaderMenuInfo _headerMenuInfo;
};

class SideOverlayCat : public Component {
 public:
  virtual void Toggle(bool isActive);
  void UpdateHeader();  // puts its title on the panel
  bool Toggled() const { return _toggled; }
  // Texts may be keys or ready.
  void SetHeader(std::string title, std::vector<std::string> help);

  FIELDS(SideOverlayCat, Component, root, _headerInfo)

 private:
  Ref<Engine::Object> root;
  HeaderMenuInfo _headerInfo;
  bool _toggled = false;
};

// One that is divided again, and shows one of its categories.
class SideOverlayWithCat : public SideOverlay {
 public:
  void DisplayCat(int index);
  void CloseAction() override;

  FIELDS(SideOverlayWithCat, SideOverlay, categories)
  OPERATIONS(SideOverlayWithCat, DisplayCat)

 private:
  std::vector<Ref<SideOverlayCat>> categories;
};
