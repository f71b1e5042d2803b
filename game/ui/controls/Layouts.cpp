/*
 * Lets layouts replace one another, sizes a widget within its row and keeps two scroll views at
 * the same place. A LoneLayout publishes its visibility as a property that its group watches, so
 * callers show the one they want and need not know the others.
 */
#include "game/ui/controls/Layouts.h"

COMPONENT(LoneLayout)
COMPONENT(LoneLayoutGroup)
COMPONENT(WidgetWidthResizerElement)

void LoneLayout::SetVisible(bool visible) {
  _isVisible.SetValue(visible);
  for (const Ref<Engine::Object>& element : _elements) element->SetActive(visible);
}

void LoneLayoutGroup::OnCreated() {
  // A list filled in by the layout is kept; only an empty one is gathered from the objects below.
  if (_layouts.empty()) {
    for (LoneLayout* layout : Object()->GetAllDownward<LoneLayout>(true)) _layouts.emplace_back(layout);
  }
  for (const Ref<LoneLayout>& layout : _layouts) {
    // Hiding the others changes their properties too, but only true gets through, so it sets off
    // no further round.
    layout->IsVisible() | Where([](bool isVisible) { return isVisible; }) | Subscribe(Lifetime(), [this, layout] {
      for (const Ref<LoneLayout>& other : _layouts) {
        if (other != layout) other->Hide();
      }
    });
  }
}

void WidgetWidthResizerElement::SetResizerMode(WidgetResizerMode mode) {
  _resizerMode = mode;
  const bool isFixed = mode == WidgetResizerMode::Fixe;
  auto* size = Object()->GetOrAdd<Engine::LayoutSize>();
  // The fixed width is the one measured at this call; a later change of size needs another call.
  size->SetPreferred({isFixed ? Engine::Rect::Of(*this).Width() : 0, -1});
  size->SetFlexible({isFixed ? 0.f : 1.f, -1});
}

namespace {

// Two views that show the same place: the one that is dragged leads.
class UIScrollViewLinker : public Component {
 public:
  FIELDS(UIScrollViewLinker, Component, (FirstScrollView, "first"), (SecondScrollView, "second"))

 private:
  void OnStart() override {
    Link(FirstScrollView, SecondScrollView);
    Link(SecondScrollView, FirstScrollView);
  }
  void Link(const Ref<Engine::ScrollView>& leader, const Ref<Engine::ScrollView>& follower) {
    leader->DragChanged().Add(Lifetime(), [this, leader](bool isDragging) {
      // The leader stays after the drag ends, so the follower keeps up while the view coasts on.
      if (isDragging) _leader = leader;
    });
    leader->Changed().Add(Lifetime(), [this, leader, follower](Vector2 place) {
      // Moving the follower may raise its own Changed, which is ignored as it doesn't lead. Until
      // the first drag neither view moves the other.
      if (_leader == leader) follower->SetPlace(place);
    });
  }

  Ref<Engine::ScrollView> FirstScrollView;
  Ref<Engine::ScrollView> SecondScrollView;
  Ref<Engine::ScrollView> _leader;
};
COMPONENT(UIScrollViewLinker)

}  // namespace
