/*
 * Runs the filters of the controls that are shown and has the row lay itself out again.
 */
#include "game/ui/footers/FooterManager.h"

#include "engine/ui/Arrange.h"

COMPONENT(FooterManager)

void IFooterButton::SetWidth(int width) {
  Engine::Rect::Of(*SceneObject()).SetWidth(static_cast<float>(width));
  SceneObject()->GetOrAdd<Engine::LayoutSize>()->SetPreferred({static_cast<float>(width), -1});
}

int IFooterButton::Width() const { return static_cast<int>(Engine::Rect::Of(*SceneObject()).Width()); }

void FooterManager::OnFilters() {
  // Walks a copy, since a filter may show or hide controls, and that changes the list.
  for (const Ref<IFooterButton>& button : std::vector(_activeButtons)) {
    if (button) button->DoFilter();
  }
}

void FooterManager::RefreshButtonPositions() { Engine::Rect::Of(*this).RebuildLayout(); }
