/*
 * Sizes and places UI rects one axis at a time. A layout group's WishedSize reports what it needs,
 * padding included, and its Arrange later splits the length it really got and puts each child.
 * Both steps go through the same helpers (SumOf, ShapeFor, LinesOf), so a change there moves the
 * wish and the result together. LayoutSize only states wishes, while SizeFitter and AspectKeeper
 * place no children and change their own rect. In a SizeWish a value below 0 means no wish, and
 * that must not be mixed up with a wish for 0.
 */
#include "engine/ui/Arrange.h"

#include <algorithm>
#include <cmath>

namespace Engine {

COMPONENT(RowLayout)
COMPONENT(ColumnLayout)
COMPONENT(GridLayout)
COMPONENT(TableLayout)
COMPONENT(LayoutSize)
COMPONENT(SizeFitter)
COMPONENT(AspectKeeper)

void LayoutGroup::SetPadding(const Engine::Padding& padding) { Change(_padding, padding); }
void LayoutGroup::SetAlignment(Align align) { Change(_align, align); }

// Relies on Align being declared as a grid of three by three, row by row: the remainder gives the
// column, the quotient the row. LowerCenter is 7, so 7 % 3 = 1 gives 0.5 across and 7 / 3 = 2
// gives 1 down. Reordering the enum breaks this.
float LayoutGroup::AlignmentOn(Axis axis) const {
  const int place = static_cast<int>(_align);
  return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
}

// What a child takes along an axis.
struct LineLayout::Share {
  float min = 0;
  float preferred = 0;
  // Weight by which surplus room is split; 0 takes none of it.
  float flexible = 0;
};

void LineLayout::SetSpacing(float spacing) { Change(_spacing, spacing); }

void LineLayout::SetFit(Axis axis, bool fit) { Change(axis == Axis::Horizontal ? _fitWidth : _fitHeight, fit); }
void LineLayout::SetFill(Axis axis, bool fill) { Change(axis == Axis::Horizontal ? _fillWidth : _fillHeight, fill); }

// A flexible child gets its size from here in any case.
bool LineLayout::Sizes(const Engine::Rect& child, Axis axis) const {
  return Fits(axis) || WishOf(child, axis).flexible > 0;
}

// Turns a wish into numbers that can be added up, with no negatives left from missing wishes.
LineLayout::Share LineLayout::ShareOf(const Engine::Rect& child, Axis axis) const {
  const SizeWish& wish = WishOf(child, axis);
  Share share;
  // Fill gives a child a weight of at least 1, so one that asks for 3 still gets three times the
  // surplus of a plain one.
  share.flexible = std::max(Fills(axis) ? 1.f : 0.f, wish.flexible);
  // The present length counts as both minimum and preferred when the layout doesn't size the
  // child, or when it would but the child wishes for nothing. Without the second case a child with
  // no wishes would shrink to 0.
  if (!Sizes(child, axis) || (share.flexible == 0 && wish.min < 0 && wish.preferred < 0)) {
    share.min = share.preferred = child.Length(axis);
  } else {
    share.min = std::max(0.f, wish.min);
    // Preferred never falls below the minimum, also when only a minimum was given: 40 and -1
    // become 40 and 40.
    share.preferred = std::max(share.min, wish.preferred);
  }
  return share;
}

LineLayout::Share LineLayout::SumOf(const std::vector<Engine::Rect*>& children, Axis axis) const {
  Share sum;
  for (const Engine::Rect* child : children) {
    const Share share = ShareOf(*child, axis);
    // Along the line the children add up; across it the largest one decides.
    if (axis == _axis) {
      sum.min += share.min;
      sum.preferred += share.preferred;
      sum.flexible += share.flexible;
    } else {
      sum.min = std::max(sum.min, share.min);
      sum.preferred = std::max(sum.preferred, share.preferred);
      sum.flexible = std::max(sum.flexible, share.flexible);
    }
  }
  // n children have n - 1 gaps. The check for empty matters because size() is unsigned and 0 - 1
  // would wrap to a huge number.
  if (axis == _axis && !children.empty()) {
    const float gaps = _spacing * static_cast<float>(children.size() - 1);
    sum.min += gaps;
    sum.preferred += gaps;
  }
  return sum;
}

SizeWish LineLayout::WishedSize(Axis axis) const {
  const Share sum = SumOf(ArrangedChildren(), axis);
  const float padding = _padding.Along(axis);
  // Flexibility is handed on to an outer layout only where this one fits its children; otherwise
  // -1 leaves it unsaid.
  return {sum.min + padding, sum.preferred + padding, Fits(axis) && sum.flexible > 0 ? sum.flexible : -1};
}

void LineLayout::Arrange(Axis axis) {
  std::vector<Engine::Rect*> children = ArrangedChildren();
  if (_reversed) std::reverse(children.begin(), children.end());
  const float inner = Rect().Length(axis) - _padding.Along(axis);
  const float before = PaddingBefore(axis);
  const float alignment = AlignmentOn(axis);
  // A child that keeps its size is aligned in the room that it gets.
  const auto put = [&](Engine::Rect& child, float start, float room) {
    // With fill but no fit, a child may get 100 of room and keep its length of 60; centred, it
    // then starts 20 into the room.
    const float length = Sizes(child, axis) ? room : child.Length(axis);
    Put(child, axis, start + (room - length) * alignment, length);
  };
  // Across the line each child is on its own and spacing plays no part. With 100 inside, a minimum
  // of 20 and a preferred size of 60, it gets 60, or all 100 if flexible; with only 10 inside it
  // still gets 20 and sticks out. The inner max keeps the upper bound from dropping below the
  // lower, which std::clamp requires.
  if (axis != _axis) {
    for (Engine::Rect* child : children) {
      const Share share = ShareOf(*child, axis);
      const float room =
          std::clamp(inner, share.min, std::max(share.min, share.flexible > 0 ? inner : share.preferred));
      put(*child, before + (inner - room) * alignment, room);
    }
    return;
  }
  const Share sum = SumOf(children, axis);
  const float surplus = inner - sum.preferred;
  // Surplus goes out by weight: 100 left over for weights 1 and 3 is 25 a share, so 25 and 75.
  const float perShare = surplus > 0 && sum.flexible > 0 ? surplus / sum.flexible : 0;
  // When room is short, every child gives up the same fraction of the way from preferred to
  // minimum. Sums of 100 and 200 with 150 inside give 0.5. Below the minimum sum it stays 0 and
  // the line runs over its end. If both sums are equal there is nothing to give up, and the 1
  // avoids dividing by zero.
  const float shrunk = sum.preferred > sum.min ? Clamp01((inner - sum.min) / (sum.preferred - sum.min)) : 1;
  // Only when no child is flexible is surplus left, and then the whole line is shifted by it.
  float start = before + (surplus > 0 && sum.flexible == 0 ? surplus * alignment : 0);
  for (Engine::Rect* child : children) {
    const Share share = ShareOf(*child, axis);
    const float room = Lerp(share.min, share.preferred, shrunk) + share.flexible * perShare;
    put(*child, start, room);
    start += room + _spacing;
  }
}

void GridLayout::SetCellSize(Vector2 size) { Change(_cellSize, size); }
void GridLayout::SetSpacing(Vector2 spacing) { Change(_spacing, spacing); }
void GridLayout::SetColumns(int columns) { Change(_columns, columns); }
void GridLayout::SetRows(int rows) { Change(_rows, rows); }

// Rows win over columns when both are set. Divisions round up, so 7 children in 3 rows need (7 +
// 2) / 3 = 3 columns. The column count is at least 1, which later divisions rely on.
GridLayout::Shape GridLayout::ShapeFor(int count, float width) const {
  if (_rows > 0) return {std::max(1, (count + _rows - 1) / _rows), _rows};
  const float step = _cellSize.x + _spacing.x;
  // n columns need only n - 1 gaps, so one spacing is added to the width before dividing: 320 wide
  // with cells of 100 and gaps of 10 gives 330 / 110 = 3. The small extra keeps an exact fit from
  // being rounded down to 2, and the lower bound on the step avoids dividing by zero.
  const int columns =
      _columns > 0 ? _columns
                   : std::max(1, static_cast<int>((width - _padding.Along(Axis::Horizontal) + _spacing.x + 0.001f) /
                                                  std::max(1.f, step)));
  return {columns, (count + columns - 1) / columns};
}

SizeWish GridLayout::WishedSize(Axis axis) const {
  const int count = static_cast<int>(ArrangedChildren().size());
  const Shape shape = ShapeFor(count, Rect().Width());
  const auto length = [&](int cells) {
    return _padding.Along(axis) + static_cast<float>(cells) * (On(axis, _cellSize) + On(axis, _spacing)) -
           (cells > 0 ? On(axis, _spacing) : 0);
  };
  // The row count follows from the present width, so this wish is only right once the width is
  // settled.
  if (axis == Axis::Vertical) return {length(shape.rows), length(shape.rows), -1};
  // With free columns the grid can shrink to a single one but would rather be about square: 10
  // children prefer 4 columns.
  const int fewest = _columns > 0 || _rows > 0 ? shape.columns : 1;
  const int preferred =
      _columns > 0 || _rows > 0 ? shape.columns : static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
  return {length(fewest), length(preferred), -1};
}

void GridLayout::Arrange(Axis axis) {
  const std::vector<Engine::Rect*> children = ArrangedChildren();
  const int count = static_cast<int>(children.size());
  const Shape shape = ShapeFor(count, Rect().Width());
  const int cells = axis == Axis::Horizontal ? shape.columns : shape.rows;
  const float inner = Rect().Length(axis) - _padding.Along(axis);
  const float spacing = On(axis, _spacing);
  const float cell = axis == Axis::Horizontal && _fillWidth
                         ? (inner - spacing * static_cast<float>(cells - 1)) / static_cast<float>(cells)
                         : On(axis, _cellSize);
  // Lines that no child reaches don't count for alignment: 2 children in 5 columns are centred as
  // a block of 2.
  const int used = std::min(cells, count);
  const float taken = static_cast<float>(used) * (cell + spacing) - spacing;
  // A grid larger than its room starts at the padding and runs over the far side, whatever the
  // alignment.
  const float start = PaddingBefore(axis) + std::max(0.f, inner - taken) * AlignmentOn(axis);
  for (int i = 0; i < count; ++i) {
    const bool byColumns = _rows > 0;
    // With 3 as the fixed count, child 5 lands in column 1, row 2 when filled by columns, and in
    // column 2, row 1 when filled by rows.
    const int column = byColumns ? i / shape.rows : i % shape.columns;
    const int row = byColumns ? i % shape.rows : i / shape.columns;
    const float place = start + static_cast<float>(axis == Axis::Horizontal ? column : row) * (cell + spacing);
    Engine::Rect& child = *children[static_cast<std::size_t>(i)];
    const float length = _resizesCells ? cell : child.Length(axis);
    Put(child, axis, place + (cell - length) / 2, length);
  }
}

void TableLayout::SetColumns(int columns) { Change(_columns, columns); }

// Gives the length of each column or row, as large as its largest child. Fewer children than
// columns give fewer lines, and no children give none.
std::vector<float> TableLayout::LinesOf(const std::vector<Engine::Rect*>& children, Axis axis) const {
  const auto columns = static_cast<std::size_t>(std::max(1, _columns));
  std::vector<float> lines;
  for (std::size_t i = 0; i < children.size(); ++i) {
    const std::size_t line = axis == Axis::Horizontal ? i % columns : i / columns;
    // Line numbers first appear in rising order without a gap, so adding one at a time is enough.
    if (line == lines.size()) lines.push_back(0);
    lines[line] = std::max(lines[line], children[i]->Length(axis));
  }
  return lines;
}

SizeWish TableLayout::WishedSize(Axis axis) const {
  float length = _padding.Along(axis);
  const std::vector<float> lines = LinesOf(ArrangedChildren(), axis);
  for (const float line : lines) length += line + On(axis, _spacing);
  if (!lines.empty()) length -= On(axis, _spacing);
  // Minimum and preferred are the same, since children keep their sizes and the table can't
  // shrink.
  return {length, length, -1};
}

void TableLayout::Arrange(Axis axis) {
  const std::vector<Engine::Rect*> children = ArrangedChildren();
  const std::vector<float> lines = LinesOf(children, axis);
  // Each start is the previous one plus its line and a gap. The table itself always begins at the
  // padding; alignment only moves a child within its cell.
  std::vector<float> starts{PaddingBefore(axis)};
  for (const float line : lines) starts.push_back(starts.back() + line + On(axis, _spacing));
  const auto columns = static_cast<std::size_t>(std::max(1, _columns));
  for (std::size_t i = 0; i < children.size(); ++i) {
    const std::size_t line = axis == Axis::Horizontal ? i % columns : i / columns;
    const float length = children[i]->Length(axis);
    Put(*children[i], axis, starts[line] + (lines[line] - length) * AlignmentOn(axis), length);
  }
}

void LayoutSize::OnEnabled() {
  // The role follows from the stored flag, so it is set again here, before the base class runs.
  SetRole(KeepsOwnPlace, _ignored);
  Element::OnEnabled();
}

void LayoutSize::SetMinimum(Vector2 size) { Change(_minimum, size); }
void LayoutSize::SetPreferred(Vector2 size) { Change(_preferred, size); }
void LayoutSize::SetFlexible(Vector2 share) { Change(_flexible, share); }

void LayoutSize::SetIgnored(bool ignored) {
  SetRole(KeepsOwnPlace, ignored);
  Change(_ignored, ignored);
}

SizeWish LayoutSize::WishedSize(Axis axis) const {
  return {On(axis, _minimum), On(axis, _preferred), On(axis, _flexible)};
}

void SizeFitter::SetFit(Axis axis, Fit fit) { Change(axis == Axis::Horizontal ? _width : _height, fit); }

void SizeFitter::Arrange(Axis axis) {
  const Fit fit = axis == Axis::Horizontal ? _width : _height;
  if (fit == Fit::Free) return;
  // This is the wish for the object's own rect, so a layout on the same object can decide its
  // size.
  const SizeWish& wish = WishOf(Rect(), axis);
  const float length = fit == Fit::Minimum ? wish.min : std::max(wish.min, wish.preferred);
  // With no wish the length stays below 0 and the rect keeps its size.
  if (length >= 0) Rect().SetLength(axis, length);
}

void AspectKeeper::SetAspect(float widthOverHeight) { Change(_aspect, widthOverHeight); }
void AspectKeeper::SetMode(AspectMode mode) { Change(_mode, mode); }

// Acts in one pass only: the modes in which one side decides set just the other side, and the
// parent modes set both sides at once in the vertical pass. An aspect of 0 or less turns it off,
// which also keeps it out of the divisions.
void AspectKeeper::Arrange(Axis axis) {
  if (_aspect <= 0) return;
  switch (_mode) {
    case AspectMode::WidthDecides:
      if (axis == Axis::Vertical) Rect().SetHeight(Rect().Width() / _aspect);
      return;
    case AspectMode::HeightDecides:
      if (axis == Axis::Horizontal) Rect().SetWidth(Rect().Height() * _aspect);
      return;
    default: break;
  }
  const Engine::Rect* parent = Rect().Parent();
  if (!parent || axis == Axis::Horizontal) return;
  const Vector2 around = parent->Size();
  // True when the parent is narrower than the shape and it must fit, or wider and it must cover.
  // In a parent of 400 by 300 with aspect 2, fitting gives 400 by 200 and covering 600 by 300.
  const bool widthDecides = (around.x < around.y * _aspect) == (_mode == AspectMode::FitInParent);
  Rect().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  Rect().SetSize(widthDecides ? Vector2{around.x, around.x / _aspect} : Vector2{around.y * _aspect, around.y});
}

}  // namespace Engine
