#pragma once

#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Group.h"
#include "game/foundation/Engine.h"

// A row with one thing to do.
class StandardListEntry : public Component {
 public:
  void ResetMainActionButton() { MainActionButton->Clicked().Clear(); }
  void SetMainAction(Action action) { MainActionButton->Clicked().Add(Lifetime(), std::move(action)); }

  FIELDS(StandardListEntry, Component, (MainActionButton, "mainActionButton"))

 private:
  Ref<Engine::Button> MainActionButton;
};

// A row with a second face.
class DetailedListEntry : public StandardListEntry {
 public:
  void DisplayDetail();
  void DisplayMain();

  FIELDS(DetailedListEntry, StandardListEntry, (DetailButton, "detailButton"), (BackButton, "backButton"),
         (MainWidget, "main"), (DetailWidget, "detail"))

 protected:
  void OnStart() override;

 private:
  void CrossFade(Engine::Group& shown, Engine::Group& hidden);

  Ref<Engine::Button> DetailButton;
  Ref<Engine::Button> BackButton;
  Ref<Engine::Group> MainWidget;
  Ref<Engine::Group> DetailWidget;
  Engine::Tween _appearing;
  Engine::Tween _disappearing;
};

// The dots under pages, and a mark that glides to the current one.
class PageLocator : public Component {
 public:
  static constexpr float MoveDuration = 0.2f;

  void DisplayPageIcons(int pageCount);
  void MoveToNextPage();
  void MoveToPreviousPage();
  void Reset();

  FIELDS(PageLocator, Component, _currentPageIcon, _pageIcons)

 private:
  void Move();

  Ref<Engine::Rect> _currentPageIcon;
  std::vector<Ref<Engine::Rect>> _pageIcons;  // one a possible page
  int _currentPageIndex = 0;
};
