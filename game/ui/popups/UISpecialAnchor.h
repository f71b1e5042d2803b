#pragma once

#include <string>
#include <vector>

#include "engine/ui/UITree.h"
#include "game/foundation/Engine.h"

// Where one side of a rectangle hangs: on any other one, on the header or on the footer.
struct LinkedAnchor {
  enum class LinkType { None = 0, Footer = 1, Header = 2 };
  friend ENUM_NAMES(LinkType, None, Footer, Header)

      Ref<Engine::Rect> rect;
  LinkType AnchorLinkType = LinkType::None;  // else in place of `rect`
  float relative = 0;                        // from 0 to 1 across it
  int fixedAbsolute = 0;                     // units further right, or up

  Engine::Rect* LinkedRect() const;  // none: the side stays as it is

  FIELDS(LinkedAnchor, void, rect, (AnchorLinkType, "link"), relative, fixedAbsolute)
};

// For some screens only.
struct AnchoringRule {
  enum class Condition { MoreThan = 0, MoreOrEqualThan = 1, LessThan = 2, LessOrEqualThan = 3, EqualTo = 4 };
  friend ENUM_NAMES(Condition, MoreThan, MoreOrEqualThan, LessThan, LessOrEqualThan, EqualTo)

      Condition RuleCondition = Condition::MoreThan;
  float ScreenAspect = 0;  // width over height
  bool HasNotch = false;
  LinkedAnchor LeftAnchor;
  LinkedAnchor RightAnchor;
  LinkedAnchor BottomAnchor;
  LinkedAnchor TopAnchor;

  bool Holds(float aspect, bool hasNotch) const;

  FIELDS(AnchoringRule, void, (RuleCondition, "condition"), (ScreenAspect, "aspect"), (HasNotch, "hasNotch"),
         (LeftAnchor, "left"), (RightAnchor, "right"), (BottomAnchor, "bottom"), (TopAnchor, "top"))
};

// What kind of screen this is. The engine's canvases adapt to it by themselves.
namespace UILayoutManager {
bool LargeScreen();
bool DeviceHaveSafeArea();
}  // namespace UILayoutManager

// Hangs its object where the rules say that fit this screen, the last one of them. It follows what it hangs on.
class UISpecialAnchor : public Component {
 public:
  void ApplyRules();

  FIELDS(UISpecialAnchor, Component, _rules)

 private:
  void OnLateUpdate() override;
  void Follow();

  std::vector<AnchoringRule> _rules;
  const AnchoringRule* _rule = nullptr;  // one of them
  float _lastAspect = 0;
};
