/*
 * Slides blocks of the home page out and back, hides groups of widgets together, and swaps two
 * buttons for one group of a test. Both slides go through MoveBy, which starts from the place
 * noted in OnCreated.
 */
#include "game/ui/home/HomeBlocks.h"

#include <array>

#include "engine/ui/Motion.h"
#include "game/api/ABTestingEvents.h"

COMPONENT(HomePageBlockAnimation)
COMPONENT(HideHomepageLayout)

// ---------------------------------------------------------------- Leaving and coming back

namespace {

constexpr double SlideDuration = 0.25;

// In the order of Direction.
constexpr std::array<Vector2, 8> Ways = {{{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}}};

}  // namespace

void HomePageBlockAnimation::OnCreated() { _place = Engine::Rect::Of(*this).AnchoredPosition(); }

// The direction picks an entry of Ways by its number, so 2 gives {0, 1}. The object is switched
// off after the slide, or the movement wouldn't be seen.
void HomePageBlockAnimation::FadeOut() {
  MoveBy(Ways[static_cast<std::size_t>(AnimationDirection)] * AnimationAmount, [this] {
    Object()->SetActive(false);
    OnAnimationEnd();
  });
}

void HomePageBlockAnimation::FadeIn() {
  // FadeOut has switched the object off, so it must be active before it slides back.
  Object()->SetActive(true);
  MoveBy({}, [this] { OnAnimationEnd(); });
}

void HomePageBlockAnimation::MoveBy(Vector2 offset, std::function<void()> onEnd) {
  OnAnimationStart();
  // Ends the earlier slide first, so that two don't pull at the same block.
  _move.Kill();
  _move = MoveAnchoredTo(Engine::Rect::Of(*this), _place + offset, SlideDuration).OnEnd(std::move(onEnd));
}

void HideHomepageLayout::SetLayoutDisplay(bool display) {
  for (const Ref<Engine::Group>& widget : _widgetsToHide) widget->SetShown(display);
}

// ---------------------------------------------------------------- A test with two groups of players

namespace {

// For half of the players two buttons change places.
class CardHolderAndSlotcockpitABTestingIconSwitcher : public Component {
  Ref<Engine::Rect> _slotCockpitButton;
  Ref<Engine::Rect> _zuzCavernButton;
  FIELDS(CardHolderAndSlotcockpitABTestingIconSwitcher, Component, _slotCockpitButton, _zuzCavernButton)

  void OnStart() override {
    if (!Single<ABTestingEvents>().IsRegisteredToEvent(ABTestingEvents::SlotCockpitIconPositionOnLeft)) return;
    // Kept before the first move, which changes the order. With 2 and 5, the slot button goes to 5
    // and the other to 2.
    const int slotCockpit = _slotCockpitButton->Object()->SiblingIndex();
    _slotCockpitButton->Object()->SetSiblingIndex(_zuzCavernButton->Object()->SiblingIndex());
    _zuzCavernButton->Object()->SetSiblingIndex(slotCockpit);
  }
};
COMPONENT(CardHolderAndSlotcockpitABTestingIconSwitcher)

}  // namespace
