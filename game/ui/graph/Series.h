/*
 * Declares the parts of a chart's plot: a draw area holds several series, and a series holds the
 * elements and links made from its values. Data goes down from DrawArea::Draw to Series::DrawOn
 * and on to Init of the new parts. For positions they turn back to the draw area, which asks its
 * two axes.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/ui/graph/Axes.h"

namespace RidiridoGraph {

class DrawArea;

// One drawn value.
class SeriesValueElement : public Component {
 public:
  // Must come before the other calls, which follow the style, the draw area and the formatter set
  // here.
  void Init(ChartStyleData& style, Vector2 value, DrawArea& plotArea, Ptr<ValueFormatter> valueFormatter);
  Vector2 GetValue() const { return _value; }
  // Changes this element alone. The series keeps its own list, and the next DrawOn makes the
  // elements from that.
  void SetValue(Vector2 value);

  void SetLabelManually(std::string_view content);
  void ShowLabel(bool show);
  bool LabelIsShown() const { return _labelIsShown; }
  Engine::Object& LabelObject() const { return *_label; }

  // Called again when the draw area changes size, so it must work from GetValue() and not from the
  // last position.
  virtual void RefreshDisplayBasedOnValue(const DrawArea& plotArea) = 0;
  virtual void ApplyCurrentChartElementStyle() = 0;
  virtual void ApplyLabelStyle();

  FIELDS(SeriesValueElement, Component, _label)

 protected:
  const ChartStyleData& Style() const { return *_style; }

 private:
  void RefreshLabelAuto();

  Ref<Engine::Object> _label;
  Vector2 _value;
  Ref<ChartStyleData> _style;
  Ref<DrawArea> _plotArea;
  bool _labelIsShown = false;
  Ptr<ValueFormatter> _valueFormatter;
};

// The line between two values.
class SeriesLink : public Component {
 public:
  void Init(Vector2 previousValue, Vector2 nextValue, const DrawArea& plotArea, const ChartStyleData& style);
  void RefreshDisplay(const DrawArea& plotArea);

 private:
  // Both ends are kept as data values, not positions, so that the link can be placed again for
  // another size.
  Vector2 _previousValue;
  Vector2 _nextValue;
};

// The values and what is drawn from them are apart: new values show after DrawOn, and ClearDrawing
// leaves the values in place.
class Series : public Component {
 public:
  void Init(Ptr<ValueFormatter> valueFormatter) { _valueFormatter = std::move(valueFormatter); }
  const ChartStyleData& GetStyle() const { return *_style; }
  void SetStyle(ChartStyleData& style);
  const std::string& Title() const { return _title; }
  void SetTitle(std::string title) { _title = std::move(title); }

  // An empty list counts as data. HasKnownValue tells whether there is something to see.
  bool HasData() const { return _values.has_value(); }
  bool HasKnownValue() const;
  void SetValues(std::vector<Vector2> values) { _values = std::move(values); }
  double GetMin_X() const { return Extreme(&Vector2::x, false); }
  double GetMax_X() const { return Extreme(&Vector2::x, true); }
  double GetMin_Y() const { return Extreme(&Vector2::y, false); }
  double GetMax_Y() const { return Extreme(&Vector2::y, true); }

  void DrawOn(DrawArea& plotArea);
  void ClearDrawing();
  void Clear();
  const std::vector<Ref<SeriesValueElement>>& ValueElements() const { return _valueElements; }
  const std::vector<Ref<SeriesLink>>& LinkElements() const { return _links; }
  SeriesValueElement* GetMax() const;  // the first of the highest; null when nothing is drawn

 private:
  double Extreme(float Vector2::*coordinate, bool greatest) const;

  Ref<ChartStyleData> _style;
  // Set by DrawOn, so that SetStyle can redraw without being told where.
  Ref<DrawArea> _drawnOn;
  std::string _title;
  std::optional<std::vector<Vector2>> _values;
  Ptr<ValueFormatter> _valueFormatter;
  std::vector<Ref<SeriesValueElement>> _valueElements;
  std::vector<Ref<SeriesLink>> _links;
};

// Where the series are drawn. The ranges of its axes follow their values.
class DrawArea : public Component {
 public:
  // A span of values below this counts as flat and is widened by 1.
  static constexpr double EPSILON = 0.0001;

  void SetSeries(std::vector<Ref<Series>> seriesList) { _seriesList = std::move(seriesList); }
  void SetStyle(const DrawAreaStyle& style);
  int CurrentSeriesIndex() const { return _currentSeriesIndex; }
  void Draw(std::vector<Vector2> values, int seriesIndex);

  // The lower ends of both axis ranges, in data values and not in positions.
  Vector2 Min() const;
  Vector2 Max() const;
  Vector2 GetLocalPosition(Vector2 value) const;  // from its lower left corner

  FIELDS(DrawArea, Component, _background, _horizontalAxis, _verticalAxis)

 private:
  void OnLateUpdate() override;
  void UpdateAxisRangeIfNeeded(GraphAxis& axis);

  Ref<Engine::Object> _background;
  Ref<GraphAxis> _horizontalAxis;
  Ref<GraphAxis> _verticalAxis;
  // Changes with a valid index given to Draw. A refused index leaves it as it was.
  int _currentSeriesIndex = 0;
  std::vector<Ref<Series>> _seriesList;
  Vector2 _placedFor;  // its size then
};

// Says so in the log when it is none.
bool IsSeriesIndex(int index, const std::vector<Ref<Series>>& seriesList);

}  // namespace RidiridoGraph
