/*
 * Shows wear or an age mark as a coloured figure and bar. Every public way in ends in the last
 * Show, which takes the bar's share from 0 to 1: wear is divided by 100, a mark by 5, so 3.4 fills
 * 0.68.
 */
#include "game/fleet/condition/ConditionGauge.h"

#include "game/fleet/condition/AircraftUtils.h"
#include "game/foundation/text/NumberPatterns.h"

COMPONENT(ConditionGauge)

void ConditionGauge::ShowWear(float wear, std::string_view pattern) {
  Show(AircraftUtils::WearText(wear, pattern), wear / 100, AircraftUtils::GetWearColor(wear));
}

void ConditionGauge::ShowMark(double mark) {
  Show(Format("{0}/{1}", WriteByPattern(mark, "0.0"), AircraftUtils::ULTRA_AGE_MAX), mark);
}

void ConditionGauge::ShowMark(std::string_view mark) {
  const std::optional<double> number = AircraftUtils::ReadMark(mark);
  // A mark that cannot be read keeps its text, in white over an empty bar.
  number ? Show(std::string(mark), *number) : Show(std::string(mark), 0, Color::White());
}

void ConditionGauge::Show(const std::string& text, double mark) {
  Show(text, static_cast<float>(mark / AircraftUtils::ULTRA_AGE_MAX), AircraftUtils::GetAgeColor(mark));
}

void ConditionGauge::Show(const std::string& text, float share, const Color& color) {
  _figure->SetText(text);
  _figure->SetColor(color);
  // Only the bar is limited; the figure keeps the real value.
  _bar->SetFill(std::clamp(share, 0.f, 1.f));
  _bar->SetColor(color);
}
