/*
 * Fills bars and sets their texts, and keeps both for later while a gauge has not yet been enabled
 * with its sprites. Until then the setters store the last request; OnEnabled raises _canWork,
 * shows what was stored and empties the store. GaugeDiagram builds on this by giving each of its
 * gauges a running sum.
 */
#include "game/ui/controls/UIGauge.h"

#include <algorithm>
#include <numeric>

#include "game/foundation/logging/Logs.h"

COMPONENT(UIGauge)
COMPONENT(GaugeDiagram)
COMPONENT(UIDoubleGauge)

namespace {

// The part that a fill covers, and the fill itself within its range.
float ShowFill(Engine::Image& sprite, const GaugeFill& fill) {
  const float maximum = fill.isPercentage ? 1 : 100;
  // A fill of 150 out of 100 is shown as a full bar and returned as 100, in the caller's range and
  // not as a share of 1.
  const float amount = std::clamp(fill.amount, 0.f, maximum);
  sprite.SetFill(amount / maximum);
  return amount;
}

}  // namespace

// ---------------------------------------------------------------- One bar

void UIGauge::OnEnabled() {
  if (!_gaugeSprite) return;
  // Must be raised before SetString below, which would otherwise store the text again.
  _canWork = true;
  // The exchange empties the store, so a later enabling doesn't bring back an old fill.
  if (const auto fill = std::exchange(_savedFill, {})) _fillAmount = ShowFill(*_gaugeSprite, *fill);
  if (const auto text = std::exchange(_savedStr, {})) SetString(*text);
}

void UIGauge::SetGaugeFill(float fill, std::optional<std::string> str, bool alreadyAPercentage) {
  const GaugeFill asked{fill, alreadyAPercentage};
  if (_canWork) {
    _fillAmount = ShowFill(*_gaugeSprite, asked);
  } else {
    // Only the last request is kept, and FillAmount() doesn't show it until the gauge is enabled.
    _savedFill = asked;
  }
  if (str) SetString(*str);
}

void UIGauge::SetString(const std::string& str) {
  if (!_canWork) {
    _savedStr = str;
  } else if (_gaugeLabel) {
    _gaugeLabel->SetText(str);
  }
}

// ---------------------------------------------------------------- Shares

void GaugeDiagram::SetGaugeValues(const std::vector<float>& values) {
  if (values.size() != _gauges.size()) {
    // Nothing has changed yet at this point: fills and total stay as they were.
    return Logs::Error.Error().Write("Gauges array and values array don't have the same size");
  }
  _total = std::accumulate(values.begin(), values.end(), 0.f);
  float sum = 0;
  for (std::size_t i = 0; i < values.size(); ++i) {
    sum += values[i];
    // Values of 1, 1 and 2 give fills of 25, 50 and 100. A total of zero empties all gauges
    // instead of dividing by it.
    _gauges[i]->SetGaugeFill(_total == 0 ? 0 : 100 * sum / _total);
  }
}

void GaugeDiagram::SetGaugeValues(const std::vector<std::pair<float, std::string>>& values) {
  std::vector<float> amounts;
  for (const auto& [amount, text] : values) amounts.push_back(amount);
  SetGaugeValues(amounts);
  // The smaller count keeps the loop inside both lists when the sizes differ.
  for (std::size_t i = 0; i < std::min(values.size(), _gauges.size()); ++i) _gauges[i]->SetString(values[i].second);
}

// ---------------------------------------------------------------- Two sides

void UIDoubleGauge::OnEnabled() {
  // Both halves need their sprite; with one missing, requests for either side go on being stored.
  if (!_left.sprite || !_right.sprite) return;
  _canWork = true;
  for (Half* half : {&_right, &_left}) {
    // A half without a stored fill keeps what its sprite shows.
    if (const auto fill = std::exchange(half->saved, {})) half->fillAmount = ShowFill(*half->sprite, *fill);
  }
  if (const auto text = std::exchange(_savedStr, {})) SetString(*text);
}

void UIDoubleGauge::SetGaugeFill(float fill, const std::string& str, FillOptions options) {
  SetGaugeFill(fill, options);
  SetString(str);
}

void UIDoubleGauge::SetGaugeFill(float fill, FillOptions options) {
  // The sides are independent: each stores and shows its own fill, while the text is shared.
  Half& half = Side(options.isRight);
  if (_canWork) {
    half.fillAmount = ShowFill(*half.sprite, {fill, options.alreadyAPercentage});
  } else {
    half.saved = {fill, options.alreadyAPercentage};
  }
}

void UIDoubleGauge::SetString(const std::string& str) {
  if (!_canWork) {
    _savedStr = str;
  } else if (_gaugeLabel) {
    _gaugeLabel->SetText(str);
  }
}
