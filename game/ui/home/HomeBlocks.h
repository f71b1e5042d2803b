/*
 * Two scene components that act on parts of the home page: one moves a block out to a side and
 * back, the other switches the display of a list of widgets. Their setup comes through FIELDS, and
 * the first one's moves are OPERATIONS, so a layout can call them by name.
 */
#pragma once

#include <functional>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/Group.h"
#include "game/foundation/Engine.h"

enum class Direction { Left, Right, Top, Bottom, LeftBottom, LeftTop, RightBottom, RightTop };
// Repeats the enumerators above, so a value added there is wanted here too.
ENUM_NAMES(Direction, Left, Right, Top, Bottom, LeftBottom, LeftTop, RightBottom, RightTop)

enum class BlockType {
  Profile,
  Resources,
  LeftShortcuts,
  Shop,
  AirlineManagement,
  RightShortcuts,
  Setting,
  Clock,
  Schedule_Map
};
ENUM_NAMES(BlockType, Profile, Resources, LeftShortcuts, Shop, AirlineManagement, RightShortcuts, Setting, Clock,
           Schedule_Map)

// A block of the home page that can leave to a side and come back: onClick="#Shortcuts.FadeOut"
class HomePageBlockAnimation : public Component {
 public:
  BlockType CurrentBlockType = BlockType::Profile;
  Direction AnimationDirection = Direction::Left;
  float AnimationAmount = 0;  // units

  void FadeOut();
  void FadeIn();

  // The two signals are private but listed here, which lets a layout fill them under these names.
  FIELDS(HomePageBlockAnimation, Component, (CurrentBlockType, "block"), (AnimationDirection, "direction"),
         (AnimationAmount, "amount"), (OnAnimationStart, "onAnimationStart"), (OnAnimationEnd, "onAnimationEnd"))
  OPERATIONS(HomePageBlockAnimation, FadeIn, FadeOut)

 protected:
  void OnCreated() override;

 private:
  void MoveBy(Vector2 offset, std::function<void()> onEnd);

  Signal<> OnAnimationStart;
  Signal<> OnAnimationEnd;
  Vector2 _place;
  Engine::Tween _move;
};

// What the tutorial takes away from the home page.
class HideHomepageLayout : public Component {
 public:
  void SetLayoutDisplay(bool display);

  FIELDS(HideHomepageLayout, Component, _widgetsToHide)

 private:
  std::vector<Ref<Engine::Group>> _widgetsToHide;
};
