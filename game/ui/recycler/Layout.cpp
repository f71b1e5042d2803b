/*
 * Keeps the rows of a scrolling list in place. Positions become cells, and the summed lengths of
 * the cells give where a row begins, how long the content is and which items lie near the
 * viewport. A change of items first notes where the anchor item is, then alters the cells and
 * renumbers the rows; Settle() later resizes the content and shifts it so that the anchor seems
 * not to have moved. Rows pass through Attach(), Place() and Detach(), then wait in a list until
 * they are taken.
 */
#include "game/ui/recycler/Layout.h"

#include <algorithm>
#include <cmath>

#include "game/ui/recycler/RecyclerView.h"

namespace RidiridoRV {

// Of places in a long list, which are only so exact.
constexpr float Tolerance = 0.5f;

// ---------------------------------------------------------------- Lengths

void CellLengths::SumUpTo(std::size_t cell) const {
  while (_sums.size() <= cell) _sums.push_back(_sums.back() + _lengths[_sums.size() - 1]);
}

// The sums hold lengths only, so new spacing leaves them valid. Lengths 10 and 20 with spacing 5:
// cell 1 begins at 15, and one past the last gives 40, from which Total() takes the last space:
// 35.
double CellLengths::StartOf(std::size_t cell) const {
  SumUpTo(cell);
  return _sums[cell] + static_cast<double>(cell) * _spacing;
}

double CellLengths::Total() const { return _lengths.empty() ? 0 : StartOf(Count()) - _spacing; }

// Halves the range until it finds the first cell whose end, space included, isn't before the
// distance. With lengths 10 and 20 and spacing 5, 15 still gives cell 0, 16 gives cell 1 and 41
// gives 2, which is Count().
std::size_t CellLengths::At(double distance) const {
  SumUpTo(Count());
  std::size_t first = 0;
  for (std::size_t count = Count(); count > 0;) {
    const std::size_t half = count / 2;
    if (StartOf(first + half + 1) < distance) {
      first += half + 1;
      count -= half + 1;
    } else {
      count = half;
    }
  }
  return first;
}

void CellLengths::Insert(std::size_t at, float length) {
  _lengths.insert(_lengths.begin() + static_cast<std::ptrdiff_t>(at), length);
  ForgetFrom(at);
}

void CellLengths::Remove(std::size_t at) {
  _lengths.erase(_lengths.begin() + static_cast<std::ptrdiff_t>(at));
  ForgetFrom(at);
}

void CellLengths::Move(std::size_t from, std::size_t to) {
  const auto at = [&](std::size_t cell) { return _lengths.begin() + static_cast<std::ptrdiff_t>(cell); };
  // Moving 1 to 3 turns A B C D into A C D B, moving 3 to 1 into A D B C.
  from < to ? std::rotate(at(from), at(from) + 1, at(to) + 1) : std::rotate(at(to), at(from), at(from) + 1);
  ForgetFrom(std::min(from, to));
}

void CellLengths::Set(std::size_t cell, float length) {
  if (_lengths[cell] == length) return;
  _lengths[cell] = length;
  ForgetFrom(cell);
}

void CellLengths::Resize(std::size_t count) {
  _lengths.resize(count);
  ForgetFrom(count);
}

// ---------------------------------------------------------------- The viewport and what has passed

void Layout::Connect(RecyclerViewScrollRect& scrollRect, Adapter& adapter) {
  _scrollRect = &scrollRect;
  _adapter = &adapter;
  scrollRect.SetScrolls(ExpandingAxis(), true);
  scrollRect.SetScrolls(FixedAxis(), false);
  // The content hangs from its beginning, as wide as the viewport.
  const bool isHorizontal = _orientation == Axis::Horizontal;
  const bool isBackwards = _expandingDirection == Direction::Start;
  const Vector2 corner{isHorizontal && isBackwards ? 1.f : 0.f, !isHorizontal && isBackwards ? 0.f : 1.f};
  Engine::Rect& content = Content();
  // The pivot lies at the edge where the list begins, so a change of the content's length moves
  // only the other edge.
  content.SetPivot(corner);
  content.SetAnchors(isHorizontal ? Vector2{corner.x, 0} : Vector2{0, corner.y},
                     isHorizontal ? Vector2{corner.x, 1} : Vector2{1, corner.y});
  content.SetSizeDelta({0, 0});
  content.SetAnchoredPosition({0, 0});
}

Engine::Rect& Layout::Content() const { return *_scrollRect->Content(); }

float Layout::Sign() const {
  return (_orientation == Axis::Horizontal) == (_expandingDirection == Direction::End) ? 1 : -1;
}

Vector2 Layout::OnScreen(float along, float across) const {
  return _orientation == Axis::Horizontal ? Vector2{along * Sign(), -across} : Vector2{across, along * Sign()};
}

float Layout::ViewportLength(Axis axis) const { return _scrollRect->Viewport()->Length(axis); }
float Layout::ViewportLength() const { return ViewportLength(_orientation); }

float Layout::ScrollDistance() const {
  const Rectangle viewport = _scrollRect->Viewport()->Local();
  const float beginning = Engine::On(_orientation, Sign() > 0 ? viewport.Min() : viewport.Max());
  // Growing down, with the viewport's upper edge at 400 and the beginning of the content at 550,
  // (400 - 550) * -1 says that 150 has passed.
  return (beginning - Engine::On(_orientation, Content().LocalPosition().XY())) * Sign();
}

void Layout::ScrollTo(float distance) {
  // A pending correction has to be made first, or the next Settle() would shift the list away from
  // the place chosen here.
  Settle();
  const float hidden = std::max(0.f, ExpandingSize() - ViewportLength());
  // Moving the content away from the beginning lowers the scroll distance: from 100 to 250 it
  // moves by -150.
  MoveContent(ScrollDistance() - std::clamp(distance, 0.f, hidden));
}

// Away from the beginning of the list. A drag goes on without a jump.
void Layout::MoveContent(float distance) const { _scrollRect->ShiftContent(OnScreen(distance, 0)); }

// ---------------------------------------------------------------- Distances along the list

const CellLengths& Layout::Cells() const {
  _cells.SetSpacing(Spacing());
  BeforeMeasuring();
  return _cells;
}

float Layout::LeadingPadding() const {
  const bool growsToEnd = _expandingDirection == Direction::End;
  if (_orientation == Axis::Horizontal) return growsToEnd ? _padding.left : _padding.right;
  return growsToEnd ? _padding.bottom : _padding.top;
}

float Layout::ExpandingSize() const { return static_cast<float>(Cells().Total()) + _padding.Along(_orientation); }
float Layout::StartOf(int position) const {
  return LeadingPadding() + static_cast<float>(Cells().StartOf(CellOf(position)));
}
float Layout::PreferredLength(int position) const {
  return Engine::On(_orientation, _adapter->GetItemSize(_adapter->GetItemViewType(position)));
}

void Layout::SetPadding(const Engine::Padding& padding) {
  // The anchor's place has to be noted while the old padding still counts.
  BeforeChange();
  _padding = padding;
}

// The item with which the viewport begins, as far as most of it can still be seen.
int Layout::ComputeAdapterPosition(float distance) const {
  const CellLengths& cells = Cells();
  if (cells.Count() == 0) return ViewHolder::NoPosition;
  std::size_t cell = cells.At(distance);
  if (cell < cells.Count()) {
    const float anchor = _consideredNextItemAnchor;
    // Up to 1 the anchor is the share of the item that must have passed, beyond 1 also that of the
    // space behind it. Length 100, spacing 20: with 1.5 the next item takes over at 120 - (0 + 10)
    // = 110, with 0.5 at 120 - (50 + 20) = 50.
    const double passed = cells.StartOf(cell + 1) - static_cast<double>(cells[cell] * (1 - Engine::Clamp01(anchor)) +
                                                                        Spacing() * (1 - Engine::Clamp01(anchor - 1)));
    if (passed <= static_cast<double>(distance)) ++cell;
  }
  return std::min(FirstPositionIn(cell), ItemCount() - 1);
}

// ---------------------------------------------------------------- Changes

void Layout::BeforeChange() {
  // Only the first change of a batch notes the anchor's place, as later ones already see altered
  // cells. This must run before the cells are touched.
  if (std::exchange(_changed, true) || _anchor == ViewHolder::NoPosition) return;
  _anchorStart = StartOf(_anchor);
}

void Layout::Settle() {
  if (!std::exchange(_changed, false)) return;
  Content().SetLength(_orientation, ExpandingSize());
  if (ItemCount() == 0) _anchor = ViewHolder::NoPosition;
  if (_anchor == ViewHolder::NoPosition) return;
  // If the anchor began at 300 and 100 was inserted before it, it now begins at 400; moving the
  // content by -100 puts it back where it was on the screen.
  MoveContent(_anchorStart - StartOf(_anchor));
}

void Layout::Renumber(std::map<int, Ref<ViewHolder>> views) {
  _views = std::move(views);
  for (const auto& [position, row] : _views) row->_adapterPosition = position;
}

void Layout::OnItemsInserted(int start, int count) {
  BeforeChange();
  for (int i = 0; i < count; ++i) InsertItem(start + i);
  // An item inserted right at the anchor's position pushes the anchor on as well, so the same item
  // stays still.
  if (_anchor != ViewHolder::NoPosition && start <= _anchor) _anchor += count;
  if (_views.empty() || _views.rbegin()->first < start) return;
  std::map<int, Ref<ViewHolder>> views;
  for (const auto& [position, row] : _views) views.emplace(position < start ? position : position + count, row);
  Renumber(std::move(views));
}

void Layout::OnItemsRemoved(int start, int count) {
  BeforeChange();
  for (int i = 0; i < count; ++i) RemoveItem(start);
  // If the anchor itself goes, the next item left takes over its place, or the last one if none
  // follows: with anchor 5, removing 3 items from 4 gives max(4, 2) = 4.
  if (_anchor >= start) _anchor = std::min(std::max(start, _anchor - count), ItemCount() - 1);
  if (_views.empty() || _views.rbegin()->first < start) return;
  std::map<int, Ref<ViewHolder>> views;
  // Goes through a copy because Detach() erases from _views. It does so by the old position, so
  // renumbering has to wait.
  for (const auto& [position, row] : std::map(_views)) {
    if (position >= start && position < start + count) {
      Detach(*row);
    } else {
      views.emplace(position < start ? position : position - count, row);
    }
  }
  Renumber(std::move(views));
}

void Layout::OnItemsMoved(int from, int to) {
  BeforeChange();
  MoveItem(from, to);
  // From 1 to 3: 1 becomes 3, 2 becomes 1, 3 becomes 2 and the others stay, so no two rows get the
  // same key.
  const auto moved = [=](int position) {
    if (position == from) return to;
    if (position > from && position <= to) return position - 1;
    if (position < from && position >= to) return position + 1;
    return position;
  };
  // The list stays where it is when the first of its rows moves away.
  if (_anchor != ViewHolder::NoPosition && _anchor != from) _anchor = moved(_anchor);
  std::map<int, Ref<ViewHolder>> views;
  for (const auto& [position, row] : _views) views.emplace(moved(position), row);
  Renumber(std::move(views));
}

void Layout::OnItemSizeChanged(int position, float length) {
  BeforeChange();
  ResizeItem(position, length);
}

void Layout::Clear() {
  while (!_views.empty()) Detach(*_views.rbegin()->second);
  _cells.Clear();
  _anchor = ViewHolder::NoPosition;
  _changed = true;
  Settle();
  Content().SetAnchoredPosition({0, 0});
}

// ---------------------------------------------------------------- Rows

int Layout::FirstPositionInZone() const {
  const CellLengths& cells = Cells();
  const double distance = ScrollDistance() - ZoneMargin() - LeadingPadding();
  // Needs at least one cell, since Count() - 1 is unsigned. Near the beginning the distance is
  // negative and gives cell 0.
  std::size_t cell = std::min(cells.At(distance), cells.Count() - 1);
  // At() counts the space behind a cell as part of it. Length 100, spacing 20, distance 110: cell
  // 0 itself has passed, so the zone begins with cell 1.
  const bool onlyItsSpaceIsLeft = cells.StartOf(cell) + static_cast<double>(cells[cell]) <= distance;
  if (onlyItsSpaceIsLeft && cell + 1 < cells.Count()) ++cell;
  return FirstPositionIn(cell);
}

// Items from FirstPositionInZone() on belong to the zone while this holds. Those of one grid line
// share a start, so the line enters as a whole.
bool Layout::ReachesZone(int position) const {
  return StartOf(position) < ScrollDistance() + ViewportLength() + ZoneMargin();
}

void Layout::Attach(ViewHolder& row) { _views[row.AdapterPosition()] = &row; }

void Layout::Place(ViewHolder& row) {
  Engine::Rect& rect = row.Rect();
  const float maximum = MaximumLengthAcross();
  const bool isTooLong = rect.Length(FixedAxis()) > maximum;
  // Expand always sets the full size, Fit only cuts down what is too long, None leaves the row
  // alone. This comes before MiddleAcross(), which reads the resulting size.
  if (_childSizeControl == ChildSizeControl::Expand || (_childSizeControl == ChildSizeControl::Fit && isTooLong)) {
    rect.SetLength(FixedAxis(), maximum);
  }
  const Vector2 corner = Content().Pivot();
  const float middle = StartOf(row.AdapterPosition()) + MiddleAlong(row);
  // Tied to the corner where the list begins, rows keep their places when the content gets longer.
  rect.SetAnchors(corner, corner);
  rect.SetPivot({0.5f, 0.5f});
  rect.SetAnchoredPosition(OnScreen(middle, MiddleAcross(row)));

  const float seenAt = middle - ScrollDistance();
  // Half a unit may be missing at either end: a row of 100 with its middle at 49.8 begins at -0.2,
  // yet 49.8 - 49.5 >= 0 lets it count as fully visible.
  const float half = rect.Length(_orientation) / 2 - Tolerance;
  SetFullyVisible(row, seenAt - half >= 0 && seenAt + half <= ViewportLength());
}

void Layout::Detach(ViewHolder& row) {
  SetFullyVisible(row, false);
  _views.erase(row.AdapterPosition());
  _detached.emplace_back(&row);
}

ViewHolder* Layout::GetViewHolderForAdapterPosition(int position) const {
  const auto found = _views.find(position);
  return found == _views.end() ? nullptr : found->second.Get();
}

bool Layout::IsVisible(const ViewHolder& row) const {
  const float start = StartOf(row.AdapterPosition()) - ScrollDistance();
  return start < ViewportLength() - Tolerance && start + row.GetSize(_orientation) > Tolerance;
}

ViewHolder* Layout::GetFirstVisibleViewHolder() const {
  const auto found =
      std::find_if(_views.begin(), _views.end(), [&](const auto& view) { return IsVisible(*view.second); });
  return found == _views.end() ? nullptr : found->second.Get();
}

ViewHolder* Layout::GetLastVisibleViewHolder() const {
  const auto found =
      std::find_if(_views.rbegin(), _views.rend(), [&](const auto& view) { return IsVisible(*view.second); });
  return found == _views.rend() ? nullptr : found->second.Get();
}

void Layout::SetFullyVisible(ViewHolder& row, bool fullyVisible) {
  if (std::exchange(row._isFullyVisible, fullyVisible) != fullyVisible) _visibilityChanges.Next({&row, fullyVisible});
}

Observable<Layout::Visibility> Layout::ViewHolderVisibilityChange() const {
  return Defer([self = Ref(this)] {
    std::vector<Visibility> visible;
    for (const auto& [position, row] : self->_views) {
      if (row->IsFullyVisible()) visible.push_back({row, true});
    }
    return Merge(self->_visibilityChanges, Each(std::move(visible)));
  });
}

// ---------------------------------------------------------------- One item after the other

float LinearLayout::MaximumLengthAcross() const { return ViewportLength(FixedAxis()) - _padding.Along(FixedAxis()); }

float LinearLayout::MiddleAlong(const ViewHolder& row) const { return row.GetSize(ExpandingAxis()) / 2; }

float LinearLayout::MiddleAcross(const ViewHolder& row) const {
  const float before = FixedAxis() == Axis::Horizontal ? _padding.left : _padding.top;
  const float half = row.GetSize(FixedAxis()) / 2;
  const float anchor = static_cast<float>(_childAlignmentOnFixedAxis) / 2;
  return before + Engine::LerpUnclamped(half, MaximumLengthAcross() - half, anchor);
}

void LinearLayout::ResizeItem(int position, float length) {
  if (std::abs(length - _cells[CellOf(position)]) > 0.01f) _cells.Set(CellOf(position), length);
}

// ---------------------------------------------------------------- Lines of items

float GridLayout::Alignment(Axis axis) const {
  const int place = static_cast<int>(_childAlignment);
  // Expects the alignments numbered row by row from the top left: 5 is column 2 and row 1, so 1
  // across and 0.5 down.
  return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
}

int GridLayout::CellsAcross() const {
  if (_cellSize <= 0) return std::max(1, _cellCountOnFixedAxis);
  const float spacing = Engine::On(FixedAxis(), _spacing);
  // The last cell needs no space behind it, hence the extra one: room 320, cells of 100 and
  // spacing 10 give 330 / 110 = 3. At least 1, as CellOf() divides by it.
  return std::max(1, static_cast<int>((RoomAcross() + spacing) / (_cellSize + spacing)));
}

float GridLayout::MaximumLengthAcross() const {
  if (_cellSize > 0) return _cellSize;
  const auto count = static_cast<float>(CellsAcross());
  return (RoomAcross() - Engine::On(FixedAxis(), _spacing) * (count - 1)) / count;
}

float GridLayout::MiddleAlong(const ViewHolder& row) const {
  const float half = row.GetSize(ExpandingAxis()) / 2;
  const float line = _cells[CellOf(row.AdapterPosition())];
  return Engine::LerpUnclamped(half, line - half, Alignment(ExpandingAxis()));
}

float GridLayout::MiddleAcross(const ViewHolder& row) const {
  const float cell = MaximumLengthAcross();
  const float step = cell + Engine::On(FixedAxis(), _spacing);
  // What the cells don't fill is split between both sides: room 350, 3 cells of 100 and spacing 10
  // leave 350 - 100 - 220 = 30, so 15 before the first.
  const float unused = RoomAcross() - cell - step * static_cast<float>(CellsAcross() - 1);
  const float before = (FixedAxis() == Axis::Horizontal ? _padding.left : _padding.top) + unused / 2;
  const float half = row.GetSize(FixedAxis()) / 2;
  const auto column = static_cast<float>(row.AdapterPosition() % CellsAcross());
  return before + step * column + Engine::LerpUnclamped(half, cell - half, Alignment(FixedAxis()));
}

// A line never gets shorter while its items stay: they would jump.
void GridLayout::ResizeItem(int position, float length) {
  // After an insertion the line may not exist in _cells yet.
  BeforeMeasuring();
  const std::size_t line = CellOf(position);
  if (length - _cells[line] > 0.1f) _cells.Set(line, length);
}

void GridLayout::BeforeMeasuring() const {
  const int items = ItemCount();
  const std::size_t lines = items == 0 ? 0 : CellOf(items - 1) + 1;
  // The number of lines stands for nothing outdated; ChangedFrom() lowers it again, so several
  // changes in a row cost one measuring.
  const std::size_t first = std::exchange(_firstChangedLine, lines);
  if (first >= lines && _cells.Count() == lines) return;
  _cells.Resize(lines);
  // Lines before the first changed one keep their lengths. From there on they are measured from
  // the prefabs again, which replaces what ResizeItem() had set.
  for (std::size_t line = std::min(first, lines); line < lines; ++line) {
    float longest = 0;
    const int next = std::min(FirstPositionIn(line + 1), items);
    for (int position = FirstPositionIn(line); position < next; ++position) {
      longest = std::max(longest, PreferredLength(position));
    }
    _cells.Set(line, longest);
  }
}

}  // namespace RidiridoRV
