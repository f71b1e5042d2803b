#pragma once

#include <string>
#include <vector>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/ui/controls/SpriteStyles.h"

// A bar for each value, coloured by how high it is, with the numbers of the axis beside them.
class GraphBarDisplay : public Component {
 public:
  // One value a bar; another number of values is ignored.
  void Init(const std::vector<float>& values);
  float GetYAxisMaxValue() const;
  const UISpriteStyleData* GetStyle(float value) const;
  std::string GetValueString(float value) const;

  struct StyleThreshold {
    float MinValue = 0;  // above it
    Ref<UISpriteStyleData> Style;
    FIELDS(StyleThreshold, void, (MinValue, "minValue"), (Style, "style"))
  };

  FIELDS(GraphBarDisplay, Component, (BarMaxSizePixel, "barMaxSize"), _bars, (_isVerticalGraph, "isVertical"), _xLabels,
         _yLabels, _valueLabels, _styleThresholds, _applyColorOnXLabel, _maxYLimValue, _minYLimValue, _showBarValues,
         _addPercentSymbolToBarValue)

 private:
  void FillBar(Engine::Image& bar, float part, const UISpriteStyleData* style) const;
  void UpdateBars() const;
  void UpdateYLabels() const;

  int BarMaxSizePixel = 400;
  std::vector<Ref<Engine::Image>> _bars;
  bool _isVerticalGraph = true;
  std::vector<Ref<Engine::Label>> _xLabels;
  std::vector<Ref<Engine::Label>> _yLabels;
  std::vector<Ref<Engine::Label>> _valueLabels;
  std::vector<StyleThreshold> _styleThresholds;
  bool _applyColorOnXLabel = false;
  float _maxYLimValue = 0;  // higher bars are full; 0 is no limit
  float _minYLimValue = 0;  // the axis reaches that far at least
  bool _showBarValues = false;
  bool _addPercentSymbolToBarValue = false;
  std::vector<float> _values;
};
