/*
 * Fits a grid's cells to its rectangle when ExecuteUpdateAction is called, then scales the
 * children to their cells.
 */
#include "engine/ui/Arrange.h"
#include "game/foundation/Engine.h"

namespace {

// Divides a grid's rectangle into cells, and scales what is in each to fit. The grid needs resizesCells="false".
class UIGridFollowsResize : public Component {
 public:
  void ExecuteUpdateAction() {
    constexpr float WidestCell = 475;
    constexpr Vector2 Margin{40, 60};
    auto* grid = Object()->Get<Engine::GridLayout>();
    if (!grid) return;
    const Vector2 size = Engine::Rect::Of(*this).Size();
    // Four columns in a width of 2400 would get 600 each and stop at 475. Fewer than one column
    // counts as one, and without rows the height is 0.
    const Vector2 cell{std::min(size.x / std::max(numOfColumns, 1.f), WidestCell),
                       numOfRows > 0 ? size.y / numOfRows : 0};
    grid->SetCellSize(cell);
    for (Engine::Object* child : Object()->Children()) {
      Engine::Rect& rect = Engine::Rect::Of(*child);
      // The lower bound of 1 avoids dividing by a child's empty size.
      const Vector2 room = (cell - Margin) / Engine::Max(rect.Size(), {1, 1});
      // The smaller ratio keeps the proportions: a cell of 300 by 200 leaves 260 by 140, so a
      // child of 520 by 200 gets 0.5. A cell smaller than the margin gives 0, not a mirrored
      // child.
      rect.SetScale(std::max(0.f, std::min(room.x, room.y)));
    }
  }
  FIELDS(UIGridFollowsResize, Component, numOfColumns, numOfRows)
  OPERATIONS(UIGridFollowsResize, ExecuteUpdateAction)

 private:
  float numOfColumns = 4;
  float numOfRows = 3;
};
COMPONENT(UIGridFollowsResize)

}  // namespace
