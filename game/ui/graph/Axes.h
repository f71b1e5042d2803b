/*
 * Declares an axis, its ticks and the grid that follows it. The axis keeps the range and the style
 * and works out a value for each tick, while a tick only turns its value into text. The grid reads
 * the number and direction of its lines from the axis. Setters with a refreshDisplay flag allow
 * several changes before the labels are written once.
 */
#pragma once

#include <string>
#include <vector>

#include "game/ui/graph/GraphStyles.h"

namespace RidiridoGraph {

// Its object is the mark.
class AxisTick : public Component {
 public:
  void Init(const AxisTickStyle& style, Ptr<ValueFormatter> valueFormatter);
  void SetValue(double value);
  void SetLabelManual(std::string content, bool refreshDisplay);
  void RefreshLabelDisplay();

  FIELDS(AxisTick, Component, _label, _isForHorizontalAxis)

 private:
  Ref<Engine::Object> _label;
  bool _isForHorizontalAxis = false;
  double _value = 0;
  std::optional<AxisTickStyle> _style;
  std::string _manualLabelContent;
  Ptr<ValueFormatter> _valueFormatter;
};

// As long as the drawing area. Its ticks are counted from the left, or from the top.
class GraphAxis : public Component {
 public:
  void Init(Ptr<ValueFormatter> valueFormatter);
  // Without refresh the ticks are made and placed, but visibility, colors and fixed ends wait.
  void SetStyle(const AxisStyle& style, bool refresh);
  const AxisStyle& GetStyle() const { return _style; }

  double Min() const { return _min; }
  double Max() const { return _max; }
  void SetMin(double min, bool refreshDisplay);
  void SetMax(double max, bool refreshDisplay);
  void SetRange(double min, double max);

  int NTicks() const { return _style.NTicks; }
  bool IsHorizontal() const { return _isHorizontal; }
  int AxisLength() const;
  float GetLocalCoordonate(float value) const;
  // For nTicks below 2 the result is Min, whatever the index.
  double GetTickValue(int index, int nTicks) const;
  std::vector<double> GetTicksValue() const;

  // One for each tick. They show where the ticks' style says SetContentManually.
  void SetAxisTicksLabels(std::vector<std::string> ticksLabels);
  void SetTitle(std::string_view title);
  void Show(bool show) { Object()->SetActive(show); }
  void ShowTitle(bool show) { _axisLabel->SetActive(show); }
  void HideTicks() { ShowFirstTicks(0); }
  void ShowTicks() { ShowFirstTicks(NTicks()); }

  FIELDS(GraphAxis, Component, _isHorizontal, _reverseTickOrder, _axisLabel, _axisDisplayObjects, _axisTicksContainer)

 private:
  void ApplyCurrentStyle();
  void InitTicksStyle();
  void ShowFirstTicks(int count);
  void RefreshTicks();

  bool _isHorizontal = false;
  // Turns the values round and not the places: the first tick stays where it is but gets Max.
  bool _reverseTickOrder = false;
  Ref<Engine::Object> _axisLabel;
  std::vector<Ref<Engine::Object>> _axisDisplayObjects;
  Ref<Engine::Object> _axisTicksContainer;
  AxisStyle _style;
  double _min = 0;
  double _max = 1;
  // Can hold more than NTicks() entries, since surplus ticks are hidden and not removed.
  std::vector<Ref<AxisTick>> _ticks;
  std::vector<std::string> _labelManualContents;
  Ptr<ValueFormatter> _valueFormatter;
};

// A line across the drawing area at each tick of an axis.
class GraphGrid : public Component {
 public:
  void SetStyle(const GridStyle& style);

  FIELDS(GraphGrid, Component, _gridContainer, _relatedAxis)

 private:
  Ref<Engine::Object> _gridContainer;
  // Must have its style before the grid is styled.
  Ref<GraphAxis> _relatedAxis;
};

}  // namespace RidiridoGraph
