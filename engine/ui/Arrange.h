#pragma once

#include "engine/ui/Element.h"

namespace Engine {

enum class Align : std::uint8_t {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight,
};
ENUM_NAMES(Align, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
           LowerRight)

// Places its active children. An object that is switched off, and one whose LayoutSize says so, is left out.
class LayoutGroup : public Element {
 public:
  const Engine::Padding& Padding() const { return _padding; }
  void SetPadding(const Engine::Padding& padding);
  Align Alignment() const { return _align; }
  void SetAlignment(Align align);

  FIELDS(LayoutGroup, Component, _padding, _align)

 protected:
  LayoutGroup() : Element(Wishes | ArrangesChildren) {}
  float AlignmentOn(Axis axis) const;  // 0 is left or top, 1 right or bottom
  float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? _padding.left : _padding.top; }

  Engine::Padding _padding;
  Align _align = Align::UpperLeft;
};

// Children side by side, or below each other. They keep their own sizes unless one of the controls is on.
class LineLayout : public LayoutGroup {
 public:
  float Spacing() const { return _spacing; }
  void SetSpacing(float spacing);
  // Children get the size that they wish for.
  void SetFit(Axis axis, bool fit);
  // They share what is left, whether they are flexible or not.
  void SetFill(Axis axis, bool fill);

  FIELDS(LineLayout, LayoutGroup, _spacing, _fitWidth, _fitHeight, _fillWidth, _fillHeight, _reversed)

 protected:
  explicit LineLayout(Axis axis) : _axis(axis) {}
  SizeWish WishedSize(Axis axis) const override;
  void Arrange(Axis axis) override;

 private:
  struct Share;
  bool Sizes(const Engine::Rect& child, Axis axis) const;
  Share ShareOf(const Engine::Rect& child, Axis axis) const;
  Share SumOf(const std::vector<Engine::Rect*>& children, Axis axis) const;
  bool Fits(Axis axis) const { return axis == Axis::Horizontal ? _fitWidth : _fitHeight; }
  bool Fills(Axis axis) const { return axis == Axis::Horizontal ? _fillWidth : _fillHeight; }

  Axis _axis;
  float _spacing = 0;
  bool _fitWidth = false;
  bool _fitHeight = false;
  bool _fillWidth = false;
  bool _fillHeight = false;
  bool _reversed = false;  // the last child comes first
};

class RowLayout : public LineLayout {
 public:
  RowLayout() : LineLayout(Axis::Horizontal) {}
};

class ColumnLayout : public LineLayout {
 public:
  ColumnLayout() : LineLayout(Axis::Vertical) {}
};

// Cells of one size, row by row.
class GridLayout : public LayoutGroup {
 public:
  Vector2 CellSize() const { return _cellSize; }
  void SetCellSize(Vector2 size);
  Vector2 Spacing() const { return _spacing; }
  void SetSpacing(Vector2 spacing);
  int Columns() const { return _columns; }  // 0: as many as fit
  void SetColumns(int columns);
  int Rows() const { return _rows; }  // above 0 it is filled column by column
  void SetRows(int rows);

  FIELDS(GridLayout, LayoutGroup, _cellSize, _spacing, _columns, _rows, _fillWidth, _resizesCells)

 protected:
  SizeWish WishedSize(Axis axis) const override;
  void Arrange(Axis axis) override;

 private:
  struct Shape {
    int columns;
    int rows;
  };
  Shape ShapeFor(int count, float width) const;

  Vector2 _cellSize{100, 100};
  Vector2 _spacing;
  int _columns = 0;
  int _rows = 0;
  bool _fillWidth = false;    // cells grow until the columns take the whole width
  bool _resizesCells = true;  // children get the cell's size; else they keep theirs, centred in it
};

// Rows of unequal cells: each column is as wide as its widest child, each row as high as its highest. Children keep
// their sizes.
class TableLayout : public LayoutGroup {
 public:
  int Columns() const { return _columns; }
  void SetColumns(int columns);

  FIELDS(TableLayout, LayoutGroup, _columns, _spacing)

 protected:
  SizeWish WishedSize(Axis axis) const override;
  void Arrange(Axis axis) override;

 private:
  std::vector<float> LinesOf(const std::vector<Engine::Rect*>& children, Axis axis) const;

  int _columns = 1;
  Vector2 _spacing;
};

// What the object wants inside a row, column or table; below 0 the others on it decide.
class LayoutSize : public Element {
 public:
  LayoutSize() : Element(Wishes) {}
  void SetMinimum(Vector2 size);
  void SetPreferred(Vector2 size);
  void SetFlexible(Vector2 share);
  void SetIgnored(bool ignored);  // rows and columns pass over it

  FIELDS(LayoutSize, Component, _minimum, _preferred, _flexible, _ignored)

 protected:
  void OnEnabled() override;
  SizeWish WishedSize(Axis axis) const override;
  int WishPriority() const override { return 1; }

 private:
  Vector2 _minimum{-1, -1};
  Vector2 _preferred{-1, -1};
  Vector2 _flexible{-1, -1};
  bool _ignored = false;  // keeps its own place
};

enum class Fit : std::uint8_t { Free, Minimum, Preferred };
ENUM_NAMES(Fit, Free, Minimum, Preferred)

// The object is as large as its content wants.
class SizeFitter : public Element {
 public:
  SizeFitter() : Element(ArrangesItself) {}
  void SetFit(Axis axis, Fit fit);
  FIELDS(SizeFitter, Component, _width, _height)

 protected:
  void Arrange(Axis axis) override;

 private:
  Fit _width = Fit::Free;
  Fit _height = Fit::Free;
};

enum class AspectMode : std::uint8_t { WidthDecides, HeightDecides, FitInParent, CoverParent };
ENUM_NAMES(AspectMode, WidthDecides, HeightDecides, FitInParent, CoverParent)

// The object keeps its shape.
class AspectKeeper : public Element {
 public:
  AspectKeeper() : Element(ArrangesItself) {}
  void SetAspect(float widthOverHeight);
  void SetMode(AspectMode mode);
  FIELDS(AspectKeeper, Component, _aspect, _mode)

 protected:
  void Arrange(Axis axis) override;

 private:
  float _aspect = 1;
  AspectMode _mode = AspectMode::FitInParent;
};

}  // namespace Engine
