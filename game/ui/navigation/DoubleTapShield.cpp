#include "engine/scene/Rest.h"
#include "engine/ui/Graphic.h"
#include "game/ui/navigation/ScreenStack.h"

namespace {

// Lies over a screen for a moment after it has come to the front. The second half of a double tap was meant for the
// screen before, and would hit whatever has come up under the finger.
class DoubleTapShield : public Component {
  static constexpr double SecondsOfADoubleTap = 0.35;

  Ref<ScreenStack> _stack;
  FIELDS(DoubleTapShield, Component, _stack)

  Engine::TouchArea& Area() const { return Object()->Require<Engine::TouchArea>(); }

  void OnEnabled() override {
    Single<Engine::Rest>().NotWhile(EnabledLifetime(), "a screen has just come", [this] { return Area().Enabled(); });
    _stack->Elements().ObserveRemove() |
        Where([](const auto& gone) { return gone.value.Layer != ScreenLayer::Popup; }) | Map([] { return Unit(); }) |
        StartWith(Unit()) | Do([this] { Area().SetEnabled(true); }) | Debounce(Seconds(SecondsOfADoubleTap)) |
        Subscribe(EnabledLifetime(), [this] { Area().SetEnabled(false); });
  }
};
COMPONENT(DoubleTapShield)

}  // namespace
