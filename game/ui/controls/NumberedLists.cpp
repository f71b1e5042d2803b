/*
 * Orders list elements by the number in their name, and measures how far a view has scrolled.
 */
#include "game/ui/controls/NumberedLists.h"

bool NumberedLists::ComesBefore(const Object& a, const Object& b) {
  return Engine::ParseInt32(a.Name()) < Engine::ParseInt32(b.Name());
}

float NumberedLists::ScrollValue(const Engine::ScrollView& view) {
  // A vertical place counts from the bottom, so it is turned round: y = 1 at the top gives 0.
  return Engine::Clamp01(view.Scrolls(Engine::Axis::Vertical) ? 1 - view.Place().y : view.Place().x);
}
