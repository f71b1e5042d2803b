#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"
#include "game/foundation/text/Gauge.h"

// Gauges show what they are told, and what they were told before they were ever shown.

struct GaugeFill {
  float amount = 0;
  bool isPercentage = false;  // of 1, else of 100
};

// A bar that fills from the left, with a text if it has a place for one.
class UIGauge : public Component, public IGauge {
 public:
  // Of 100, or of 1 with `alreadyAPercentage`. Without a text the old one stays.
  void SetGaugeFill(float fill, std::optional<std::string> str = std::nullopt,
                    bool alreadyAPercentage = false) override;
  void SetString(const std::string& str);
  void SetColor(const Color& color) { _gaugeSprite->SetColor(color); }
  Color GetColor() const { return _gaugeSprite->GetColor(); }
  float FillAmount() const { return _fillAmount; }  // the last one, in the range in which it was given

  FIELDS(UIGauge, Component, _gaugeSprite, _gaugeLabel)

 protected:
  void OnEnabled() override;

 private:
  Ref<Engine::Image> _gaugeSprite;
  Ref<Engine::Label> _gaugeLabel;  // may be missing

  bool _canWork = false;
  float _fillAmount = 0;
  std::optional<GaugeFill> _savedFill;
  std::optional<std::string> _savedStr;
};

// The shares of a total as one bar: each gauge covers those before it, too, and is drawn behind them.
class GaugeDiagram : public Component {
 public:
  void SetGaugeValues(const std::vector<float>& values);  // one a gauge
  void SetGaugeValues(const std::vector<std::pair<float, std::string>>& values);
  float GetTotal() const { return _total; }

  FIELDS(GaugeDiagram, Component, _gauges)

 private:
  std::vector<Ref<UIGauge>> _gauges;
  float _total = 0;
};

// One part grows to the left and one to the right.
class UIDoubleGauge : public Component {
 public:
  struct FillOptions {
    bool isRight = false;
    bool alreadyAPercentage = false;
  };
  void SetGaugeFill(float fill, const std::string& str, FillOptions options);
  void SetGaugeFill(float fill, FillOptions options);
  void SetString(const std::string& str);
  void SetColor(const Color& color, bool isRight) { GetGaugeSprite(isRight).SetColor(color); }
  Color GetColor(bool isRight) const { return GetGaugeSprite(isRight).GetColor(); }
  Engine::Image& GetGaugeSprite(bool isRight) const { return *Side(isRight).sprite; }
  float GetFillAmount(bool isRight) const { return Side(isRight).fillAmount; }
  void SetFillAmount(float value, bool isRight) { Side(isRight).fillAmount = value; }  // without showing it
  // Of 100, for when it is next enabled; -1 when there is none.
  void SavedFill(float value, bool isRight) { Side(isRight).saved = GaugeFill{value}; }
  float GetSavedFillAmount(bool isRight) const { return Side(isRight).saved ? Side(isRight).saved->amount : -1; }

  FIELDS(UIDoubleGauge, Component, _left, _right, _gaugeLabel)

 protected:
  void OnEnabled() override;

 private:
  struct Half {
    Ref<Engine::Image> sprite = {};
    float fillAmount = 0;
    std::optional<GaugeFill> saved = {};
    FIELDS(Half, void, sprite)
  };
  Half& Side(bool isRight) { return isRight ? _right : _left; }
  const Half& Side(bool isRight) const { return isRight ? _right : _left; }

  Half _left;
  Half _right;
  Ref<Engine::Label> _gaugeLabel;  // may be missing
  bool _canWork = false;
  std::optional<std::string> _savedStr;
};
