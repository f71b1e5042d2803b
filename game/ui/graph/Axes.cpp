/*
 * Builds axes with their ticks and labels, and draws grid lines at the same places. Init takes
 * over the ticks that exist, SetStyle adds those that are lacking and places them, and
 * RefreshTicks writes the values that follow from the range. Ticks and grid lines are placed by
 * one helper, so they line up. Init comes before SetStyle, which hands the formatter to the ticks,
 * and an axis needs its style before its grid does.
 */
#include "game/ui/graph/Axes.h"

#include "engine/ui/Graphic.h"

namespace RidiridoGraph {

COMPONENT(AxisTick)
COMPONENT(GraphAxis)
COMPONENT(GraphGrid)

namespace {

// By its anchors, so that it stays right whatever size the graph gets.
void PutAtTick(Engine::Rect& rect, const GraphAxis& axis, int index) {
  // With 5 ticks, index 1 gives 1 / 4 = 0.25. The lower limit of 1 keeps a lone tick from a
  // division by zero and puts it at 0.
  const float share = static_cast<float>(index) / static_cast<float>(std::max(axis.NTicks() - 1, 1));
  const auto along = [&](Vector2 anchor) {
    // Vertical ticks count from the top, where the anchor is 1, hence the 1 - share. The
    // coordinate across the axis stays as it was.
    return axis.IsHorizontal() ? Vector2{share, anchor.y} : Vector2{anchor.x, 1 - share};
  };
  rect.SetAnchors(along(rect.AnchorMin()), along(rect.AnchorMax()));
}

}  // namespace

// ---------------------------------------------------------------- A tick

void AxisTick::Init(const AxisTickStyle& style, Ptr<ValueFormatter> valueFormatter) {
  _style = style;
  _valueFormatter = std::move(valueFormatter);
  SetTextLook(*_label, style.LabelColor, style.FontSize);
  Object()->Require<Engine::Graphic>().SetColor(style.Color);
  const auto thickness = static_cast<float>(style.Thickness);
  const auto length = static_cast<float>(style.Length);
  // The mark stands across its axis, so thickness and length change places with the direction.
  Engine::Rect::Of(*this).SetSize(_isForHorizontalAxis ? Vector2{thickness, length} : Vector2{length, thickness});
}

void AxisTick::SetValue(double value) {
  _value = value;
  RefreshLabelDisplay();
}

void AxisTick::SetLabelManual(std::string content, bool refreshDisplay) {
  _manualLabelContent = std::move(content);
  if (refreshDisplay) RefreshLabelDisplay();
}

void AxisTick::RefreshLabelDisplay() {
  // A value that comes before the style is kept but not written; it needs another refresh after
  // Init.
  if (!_style) return LogError("Axis tick style should be defined before values");
  if (!_valueFormatter) {
    LogWarning("Value formatter not defined, will assign the default one");
    _valueFormatter = Make<ValueFormatter>();
  }
  _label->Require<Engine::Label>().SetText(
      _style->SetContentManually
          ? _manualLabelContent
          : _valueFormatter->FormatValue(_value, _style->FormattingType, _style->PersonalizedFormat));
}

// ---------------------------------------------------------------- An axis

void GraphAxis::Init(Ptr<ValueFormatter> valueFormatter) {
  _valueFormatter = std::move(valueFormatter);
  const std::vector<AxisTick*> ticks = _axisTicksContainer->GetAllDownward<AxisTick>(true);
  // Replaces the list, so that a second Init doesn't count the same ticks twice.
  _ticks.assign(ticks.begin(), ticks.end());
}

void GraphAxis::SetStyle(const AxisStyle& style, bool refresh) {
  _style = style;
  InitTicksStyle();
  if (refresh) ApplyCurrentStyle();
}

void GraphAxis::InitTicksStyle() {
  // Ticks are only ever added here. After a change from 7 to 5 the last two remain, and
  // ShowFirstTicks switches them off.
  while (static_cast<int>(_ticks.size()) < NTicks()) {
    _ticks.emplace_back(&_style.TickStyle.AxisTickPrefab->Copy(_axisTicksContainer.Get())->Require<AxisTick>());
  }
  for (int index = 0; const Ref<AxisTick>& tick : _ticks) {
    tick->Init(_style.TickStyle, _valueFormatter);
    PutAtTick(Engine::Rect::Of(*tick), *this, index++);
  }
}

void GraphAxis::ApplyCurrentStyle() {
  Show(_style.IsVisible);
  // A fixed end replaces the one in use. An automatic end keeps what SetMin or SetMax gave it
  // last.
  if (!_style.MinAuto) _min = _style.MinValue;
  if (!_style.MaxAuto) _max = _style.MaxValue;
  ShowTitle(_style.IsTitleVisible);
  SetTextLook(*_axisLabel, _style.TitleColor, _style.FontSize);
  for (const Ref<Engine::Object>& line : _axisDisplayObjects)
    line->Require<Engine::Graphic>().SetColor(_style.AxisColor);
  _axisTicksContainer->SetActive(_style.ShowTicks);
  _style.ShowTicks ? ShowTicks() : HideTicks();
  RefreshTicks();
}

void GraphAxis::ShowFirstTicks(int count) {
  for (const Ref<AxisTick>& tick : _ticks) tick->Object()->SetActive(count-- > 0);
}

void GraphAxis::RefreshTicks() {
  const std::vector<double> values = GetTicksValue();
  // The lengths can differ: ticks left from a larger style have no value, and before the first
  // style ticks may be lacking.
  for (std::size_t i = 0; i < std::min(values.size(), _ticks.size()); ++i) {
    // The label goes in without a refresh, because SetValue writes the text right after it.
    if (i < _labelManualContents.size()) _ticks[i]->SetLabelManual(_labelManualContents[i], false);
    _ticks[i]->SetValue(values[i]);
  }
}

void GraphAxis::SetMin(double min, bool refreshDisplay) {
  _min = min;
  if (refreshDisplay) RefreshTicks();
}

void GraphAxis::SetMax(double max, bool refreshDisplay) {
  _max = max;
  if (refreshDisplay) RefreshTicks();
}

void GraphAxis::SetRange(double min, double max) {
  SetMin(min, false);
  SetMax(max, true);
}

int GraphAxis::AxisLength() const {
  const Engine::Rect& rect = Engine::Rect::Of(*this);
  return static_cast<int>(std::lround(_isHorizontal ? rect.Width() : rect.Height()));
}

float GraphAxis::GetLocalCoordonate(float value) const {
  // With a range of 0 to 10 on a length of 400, 2.5 gives 100. Values outside the range aren't
  // clamped, and an empty range gives 0 instead of dividing by zero.
  return _max == _min ? 0 : static_cast<float>((value - _min) / (_max - _min) * AxisLength());
}

double GraphAxis::GetTickValue(int index, int nTicks) const {
  if (nTicks < 2) return _min;
  // With 0 to 100 and 5 ticks, index 1 gives 25; reversed it becomes index 3 and gives 75. A
  // vertical axis needs this for values that grow upwards, as its index 0 is at the top.
  if (_reverseTickOrder) index = NTicks() - 1 - index;
  return _min + (_max - _min) * index / (nTicks - 1);
}

std::vector<double> GraphAxis::GetTicksValue() const {
  std::vector<double> values;
  for (int index = 0; index < NTicks(); ++index) values.push_back(GetTickValue(index, NTicks()));
  return values;
}

void GraphAxis::SetAxisTicksLabels(std::vector<std::string> ticksLabels) {
  // Labels belong to ticks by position, so the style with the right number of ticks has to be set
  // first. On a mismatch the old labels stay.
  if (static_cast<int>(ticksLabels.size()) != NTicks()) {
    return LogError("ticksLabels array should be the same size as the number of ticks of the axis");
  }
  _labelManualContents = std::move(ticksLabels);
  RefreshTicks();
}

void GraphAxis::SetTitle(std::string_view title) { _axisLabel->Require<Engine::Label>().SetText(title); }

// ---------------------------------------------------------------- A grid

void GraphGrid::SetStyle(const GridStyle& style) {
  _gridContainer->SetActive(style.IsVisible);
  if (!style.IsVisible) return;
  // The lines are made anew for each visible style; without this they would pile up.
  DestroyChildren(*_gridContainer);
  const auto thickness = static_cast<float>(style.Thickness);
  for (int index = 0; index < _relatedAxis->NTicks(); ++index) {
    Engine::Object& line = *style.GridElementPrefab->Copy(_gridContainer.Get());
    line.Require<Engine::Graphic>().SetColor(style.Color);
    Engine::Rect& rect = Engine::Rect::Of(line);
    // Comes before PutAtTick, which then draws both anchors together along the axis and keeps the
    // full span across it.
    rect.Fill();
    PutAtTick(rect, *_relatedAxis, index);
    rect.SetSizeDelta(_relatedAxis->IsHorizontal() ? Vector2{thickness, 0} : Vector2{0, thickness});
  }
}

}  // namespace RidiridoGraph
