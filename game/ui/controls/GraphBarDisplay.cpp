/*
 * Draws one bar for each value, scaled to the top of the axis, and writes the numbers beside them.
 * Init stores the values before both updates, which read them again through GetYAxisMaxValue; that
 * method needs at least one value.
 */
#include "game/ui/controls/GraphBarDisplay.h"

#include <algorithm>
#include <cmath>

#include "game/foundation/text/Wording.h"

COMPONENT(GraphBarDisplay)

void GraphBarDisplay::Init(const std::vector<float>& values) {
  if (values.empty() || values.size() != _bars.size()) return;
  _values = values;
  UpdateBars();
  UpdateYLabels();
}

float GraphBarDisplay::GetYAxisMaxValue() const {
  float top = *std::max_element(_values.begin(), _values.end());
  // The lower limit is applied last and wins over the upper one. With limits 50 and 100, a highest
  // value of 120 gives 100, and 30 gives 50.
  if (_maxYLimValue > 0) top = std::min(top, _maxYLimValue);
  return _minYLimValue > 0 ? std::max(top, _minYLimValue) : top;
}

const UISpriteStyleData* GraphBarDisplay::GetStyle(float value) const {
  const StyleThreshold* best = nullptr;
  for (const StyleThreshold& threshold : _styleThresholds) {
    // Takes the highest threshold strictly below the value, in whatever order they are listed:
    // with 0 and 50, a value of 50 still gets the style of 0. A value above none of them gets the
    // first style listed.
    if (threshold.MinValue < value && (!best || threshold.MinValue > best->MinValue)) best = &threshold;
  }
  if (!best && !_styleThresholds.empty()) best = &_styleThresholds.front();
  return best ? best->Style.Get() : nullptr;
}

std::string GraphBarDisplay::GetValueString(float value) const {
  return Wording::Count(value) + (_addPercentSymbolToBarValue ? "%" : "");
}

void GraphBarDisplay::UpdateBars() const {
  const float top = GetYAxisMaxValue();
  for (std::size_t i = 0; i < _bars.size(); ++i) {
    const float value = _values[i];
    const UISpriteStyleData* style = GetStyle(value);
    // A top of 0 or less means that no value is positive, so skipping the division ends in empty
    // bars.
    FillBar(*_bars[i], std::clamp(top > 0 ? value / top : value, 0.f, 1.f), style);
    if (_showBarValues && i < _valueLabels.size()) _valueLabels[i]->SetText(GetValueString(value));
    if (_applyColorOnXLabel && style && i < _xLabels.size()) _xLabels[i]->SetColor(style->gradTop);
  }
}

void GraphBarDisplay::FillBar(Engine::Image& bar, float part, const UISpriteStyleData* style) const {
  // Rounds down to whole pixels: 0.333 of 400 gives 133. A part too small for one pixel gives 0,
  // and the bar turns transparent.
  const float length = std::floor(static_cast<float>(BarMaxSizePixel) * part);
  bar.Rect().SetLength(_isVerticalGraph ? Engine::Axis::Vertical : Engine::Axis::Horizontal, length);
  bar.SetAlpha(length > 0 ? 1.f : 0.f);
  if (style) bar.SetGradient(style->gradTop, style->gradBottom);
}

void GraphBarDisplay::UpdateYLabels() const {
  const float top = GetYAxisMaxValue();
  for (std::size_t i = 0; i < _yLabels.size(); ++i) {
    // The first label is set apart, so a lone label doesn't divide by zero. Five labels with a top
    // of 80 read 0, 20, 40, 60 and 80.
    const float value = i == 0 ? 0 : top * static_cast<float>(i) / static_cast<float>(_yLabels.size() - 1);
    _yLabels[i]->SetText(GetValueString(value));
  }
}
