/*
 * Turns the values of a chart into dots, bars and links, and fits the axes to them. New values
 * enter through DrawArea::Draw, which stores them in one series, updates the axis ranges and has
 * that series rebuild its elements, along with the others when the ranges have moved. An element
 * keeps its data value and asks the draw area for its place, so a change of size needs no new
 * elements. A y that is NaN marks a gap. A series needs its style before it is drawn.
 */
#include "game/ui/graph/Series.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/ui/Graphic.h"

namespace RidiridoGraph {

COMPONENT(SeriesLink)
COMPONENT(DrawArea)

// ---------------------------------------------------------------- Dots, bars and links

void SeriesValueElement::Init(ChartStyleData& style, Vector2 value, DrawArea& plotArea,
                              Ptr<ValueFormatter> valueFormatter) {
  _style = &style;
  _value = value;
  _plotArea = &plotArea;
  _valueFormatter = std::move(valueFormatter);
  // Empties the template's text, which could otherwise stay visible in manual mode until
  // SetLabelManually is called.
  _label->Require<Engine::Label>().SetText("");
  ApplyCurrentChartElementStyle();
  ApplyLabelStyle();
  RefreshDisplayBasedOnValue(plotArea);
}

void SeriesValueElement::SetValue(Vector2 value) {
  _value = value;
  RefreshLabelAuto();
  RefreshDisplayBasedOnValue(*_plotArea);
}

void SeriesValueElement::ApplyLabelStyle() {
  ShowLabel(_style->DisplayDataLabel);
  if (_style->DisplayDataLabel) SetTextLook(*_label, _style->DataLabelColor, _style->DataLabelFontSize);
  RefreshLabelAuto();
}

void SeriesValueElement::RefreshLabelAuto() {
  // Manual text is left alone here, so a new value or style doesn't overwrite it.
  if (!_style->DisplayDataLabel || _style->SetDataLabelManually) return;
  _label->Require<Engine::Label>().SetText(
      _valueFormatter->FormatValue(_value.y, _style->FormattingType, _style->PersonalizedFormat));
}

void SeriesValueElement::SetLabelManually(std::string_view content) {
  // In automatic mode the next refresh would overwrite the text, so the call is refused and
  // logged.
  if (!_style->SetDataLabelManually) {
    return LogError("Set the label content of series data is only allowed in manual mode.");
  }
  _label->Require<Engine::Label>().SetText(content);
}

void SeriesValueElement::ShowLabel(bool show) {
  _labelIsShown = show;
  _label->SetActive(show);
}

namespace {

class SeriesDot : public SeriesValueElement {
  FIELDS(SeriesDot, SeriesValueElement)

  void ApplyCurrentChartElementStyle() override {
    const auto size = static_cast<float>(Style().LineChartStyle.DotSize);
    Object()->Require<Engine::Graphic>().SetColor(Style().Color);
    Engine::Rect::Of(*this).SetSize({size, size});
  }
  void RefreshDisplayBasedOnValue(const DrawArea& plotArea) override {
    Engine::Rect::Of(*this).SetAnchoredPosition(plotArea.GetLocalPosition(GetValue()));
  }
};
COMPONENT(SeriesDot)

// It grows from where its template stands.
class SeriesBar : public SeriesValueElement {
  bool _isVertical = true;
  FIELDS(SeriesBar, SeriesValueElement, _isVertical)

  Engine::Axis Along() const { return _isVertical ? Engine::Axis::Vertical : Engine::Axis::Horizontal; }
  Engine::Axis Across() const { return _isVertical ? Engine::Axis::Horizontal : Engine::Axis::Vertical; }

  void OnStart() override {
    if (!_isVertical) LogError("Horizontal bar mode is not managed yet. Setting will not work properly.");
  }
  void ApplyCurrentChartElementStyle() override {
    Object()->Require<Engine::Graphic>().SetColor(Style().Color);
    Engine::Rect::Of(*this).SetLength(Across(), static_cast<float>(Style().BarChartStyle.Thickness));
  }
  void RefreshDisplayBasedOnValue(const DrawArea& plotArea) override {
    Engine::Rect& rect = Engine::Rect::Of(*this);
    const Vector2 tip = plotArea.GetLocalPosition(GetValue());
    const Vector2 base = rect.AnchoredPosition();
    // The length is the tip's coordinate along the bar, counted from the edge of the draw area and
    // not from the axis value 0. Halves go to the even number: 37.5 gives 38 and 36.5 gives 36.
    rect.SetLength(Along(), static_cast<float>(Engine::RoundHalfToEven(Engine::On(Along(), tip))));
    // The coordinate along the bar stays that of the template. The other one comes from the value.
    rect.SetAnchoredPosition(_isVertical ? Vector2{tip.x, base.y} : Vector2{base.x, tip.y});
  }
};
COMPONENT(SeriesBar)

}  // namespace

void SeriesLink::Init(Vector2 previousValue, Vector2 nextValue, const DrawArea& plotArea, const ChartStyleData& style) {
  _previousValue = previousValue;
  _nextValue = nextValue;
  Object()->Require<Engine::Graphic>().SetColor(style.Color);
  Engine::Rect::Of(*this).SetHeight(static_cast<float>(style.LineChartStyle.LinkThickness));
  RefreshDisplay(plotArea);
}

// Lays one strip between the two points: it is placed at their midpoint, as wide as their distance
// and turned by the slope. From (0, 0) to (30, 40) that gives (15, 20), width 50 and about 53
// degrees.
void SeriesLink::RefreshDisplay(const DrawArea& plotArea) {
  const Vector2 from = plotArea.GetLocalPosition(_previousValue);
  const Vector2 to = plotArea.GetLocalPosition(_nextValue);
  Engine::Rect& rect = Engine::Rect::Of(*this);
  rect.SetAnchoredPosition((from + to) / 2);
  rect.SetWidth(std::trunc(Distance(from, to)));
  rect.SetRotation(std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float>);
}

// ---------------------------------------------------------------- A series

void Series::SetStyle(ChartStyleData& style) {
  _style = &style;
  // Without an earlier drawing or without values, the new style waits for the next DrawOn.
  if (_drawnOn && HasData()) DrawOn(*_drawnOn);
}

bool Series::HasKnownValue() const {
  return _values && std::ranges::any_of(*_values, [](Vector2 value) { return !IsNaN(value.y); });
}

// Skips NaN in the coordinate asked for and in that one alone: a point with x 4 and no y still
// counts for the x range. A list without a number returns the starting value, the far end of
// double, so UpdateAxisRangeIfNeeded asks HasKnownValue first.
double Series::Extreme(float Vector2::*coordinate, bool greatest) const {
  if (!_values) {
    LogError("No Values in the series");
    return greatest ? 1 : 0;
  }
  double extreme = greatest ? std::numeric_limits<double>::lowest() : std::numeric_limits<double>::max();
  for (const Vector2 value : *_values) {
    if (IsNaN(value.*coordinate)) continue;
    extreme = greatest ? std::max<double>(extreme, value.*coordinate) : std::min<double>(extreme, value.*coordinate);
  }
  return extreme;
}

// Builds the drawing from scratch. With y values 3, 5, NaN, 4 and a line type that has both dots
// and links, it makes three dots and a single link, from 3 to 5.
void Series::DrawOn(DrawArea& plotArea) {
  ClearDrawing();
  if (!_values) return LogError("Values are not initialized");
  _drawnOn = &plotArea;
  const LineChartStyle& line = _style->LineChartStyle;
  const bool hasBars = _style->Type == ChartType::Bar;
  const std::vector<Vector2>& values = *_values;
  for (std::size_t i = 0; i < values.size(); ++i) {
    if (IsNaN(values[i].y)) continue;
    if (hasBars || line.Type != LineChartType::Line) {
      const Ref<Engine::Object>& prefab = hasBars ? _style->BarChartStyle.BarPrefab : line.DotPrefab;
      _valueElements.emplace_back(&prefab->Copy(Object())->Require<SeriesValueElement>())
          ->Init(*_style, values[i], plotArea, _valueFormatter);
    }
    // A link needs a known value at both ends. The test for the last index must come before
    // values[i + 1] is read.
    if (hasBars || line.Type == LineChartType::Dot || i + 1 == values.size() || IsNaN(values[i + 1].y)) continue;
    _links.emplace_back(&line.LinkPrefab->Copy(Object())->Require<SeriesLink>())
        ->Init(values[i], values[i + 1], plotArea, *_style);
  }
}

// Takes away the children of this object, whoever put them there, so nothing that should outlast a
// redraw can be kept under it.
void Series::ClearDrawing() {
  LogInformation("ClearDrawing");
  _valueElements.clear();
  _links.clear();
  DestroyChildren(*Object());
}

void Series::Clear() {
  ClearDrawing();
  _values.reset();
}

// A line chart without dots has no value elements, so this gives null there even when the series
// has values.
SeriesValueElement* Series::GetMax() const {
  const auto highest = std::max_element(_valueElements.begin(), _valueElements.end(),
                                        [](const auto& a, const auto& b) { return a->GetValue().y < b->GetValue().y; });
  return highest == _valueElements.end() ? nullptr : highest->Get();
}

bool IsSeriesIndex(int index, const std::vector<Ref<Series>>& seriesList) {
  if (index >= 0 && index < static_cast<int>(seriesList.size())) return true;
  LogError(Format("Series Index out of bound: {0}", index));
  return false;
}

// ---------------------------------------------------------------- Where they are drawn

void DrawArea::SetStyle(const DrawAreaStyle& style) {
  _background->Require<Engine::Graphic>().SetColor(style.BackgroundColor);
  Engine::Rect::Of(*this).Fill({static_cast<float>(style.PaddingLeft), static_cast<float>(style.PaddingTop),
                                static_cast<float>(style.PaddingRight), static_cast<float>(style.PaddingBottom)});
}

Vector2 DrawArea::Min() const {
  return {static_cast<float>(_horizontalAxis->Min()), static_cast<float>(_verticalAxis->Min())};
}
Vector2 DrawArea::Max() const {
  return {static_cast<float>(_horizontalAxis->Max()), static_cast<float>(_verticalAxis->Max())};
}

Vector2 DrawArea::GetLocalPosition(Vector2 value) const {
  return {_horizontalAxis->GetLocalCoordonate(value.x), _verticalAxis->GetLocalCoordonate(value.y)};
}

void DrawArea::Draw(std::vector<Vector2> values, int seriesIndex) {
  if (!IsSeriesIndex(seriesIndex, _seriesList)) return;
  _currentSeriesIndex = seriesIndex;
  const Ref<Series> current = _seriesList[static_cast<std::size_t>(seriesIndex)];
  current->SetValues(std::move(values));
  const Vector2 min = Min();
  const Vector2 max = Max();
  UpdateAxisRangeIfNeeded(*_horizontalAxis);
  UpdateAxisRangeIfNeeded(*_verticalAxis);
  // Compared with a squared distance, so a corner counts as moved from about 0.00001.
  constexpr float Unmoved = 1e-10f;
  const bool hasMoved = (Min() - min).SquaredLength() >= Unmoved || (Max() - max).SquaredLength() >= Unmoved;
  for (const Ref<Series>& series : _seriesList) {
    // The series with the new values is redrawn in either case. The others look different only if
    // the axes have moved, and a needless redraw would lose the labels set by hand.
    if (series == current || (hasMoved && series->HasData())) series->DrawOn(*this);
  }
}

// Fits one axis to the known values of the series together. With values from 10 to 50 and both
// margins at 0.1, the span is 40 and the range becomes 6 to 54. A fixed end gives way when the
// data goes past it: a minimum of 0 with a lowest value of -3 gives -3.
void DrawArea::UpdateAxisRangeIfNeeded(GraphAxis& axis) {
  double lowest = std::numeric_limits<double>::max();
  double highest = std::numeric_limits<double>::lowest();
  for (const Ref<Series>& series : _seriesList) {
    if (!series->HasKnownValue()) continue;
    lowest = std::min(lowest, axis.IsHorizontal() ? series->GetMin_X() : series->GetMin_Y());
    highest = std::max(highest, axis.IsHorizontal() ? series->GetMax_X() : series->GetMax_Y());
  }
  // No series has a known value, so the axis keeps its range.
  if (lowest > highest) return;
  const double span = highest - lowest;
  // Equal values would leave a range without width: 5 alone on an automatic axis gives 5 to 6. The
  // span was taken before, so the margins don't grow with this step.
  if (span < EPSILON) highest += 1;
  const AxisStyle& style = axis.GetStyle();
  axis.SetRange(style.MinAuto ? lowest - span * style.AutoRangeMarginMinPrc : std::min(style.MinValue, lowest),
                style.MaxAuto ? highest + span * style.AutoRangeMarginMaxPrc : std::max(style.MaxValue, highest));
}

// A screen often draws before it is laid out. The elements stay, with the labels that they were given.
void DrawArea::OnLateUpdate() {
  const Vector2 size = Engine::Rect::Of(*this).Size();
  // Stores the new size and compares it with the old one in one step, so the placing below runs
  // once for a change.
  if (std::exchange(_placedFor, size) == size) return;
  for (const Ref<Series>& series : _seriesList) {
    for (const Ref<SeriesValueElement>& element : series->ValueElements()) element->RefreshDisplayBasedOnValue(*this);
    for (const Ref<SeriesLink>& link : series->LinkElements()) link->RefreshDisplay(*this);
  }
}

}  // namespace RidiridoGraph
