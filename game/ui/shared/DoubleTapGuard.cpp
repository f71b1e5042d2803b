#include "engine/device/WebRequest.h"
#include "engine/ui/Pointer.h"
#include "game/foundation/Engine.h"

namespace {

// A quick server has answered before the second tap of a double one lands, which would pay again. So after a tap that
// has asked the server something, the second one reaches nothing.
class DoubleTapGuard : public Component {
  static int CallsOnTheirWay() { return Game::Current().Platform().web.InProgress(); }

  void OnCreated() override {
    auto& pointers = Single<Engine::Pointers>();
    pointers.Tapped().Add(Lifetime(), [this](Engine::Object*) { _callsBeforeTap = CallsOnTheirWay(); });
    pointers.AddTapGuard(Lifetime(),
                         [this, &pointers](Engine::Object&) { return _tapHasAsked && pointers.Current()->taps > 1; });
  }
  void OnLateUpdate() override {
    if (const auto before = std::exchange(_callsBeforeTap, std::nullopt)) _tapHasAsked = CallsOnTheirWay() > *before;
  }

  std::optional<int> _callsBeforeTap;  // of this frame
  bool _tapHasAsked = false;
};
COMPONENT(DoubleTapGuard)

}  // namespace
