/*
 * Turns wear, age and utilization into the texts and colours that show them. Wear and age are
 * first graded into a Severity, and the colour follows from that grade alone, so changing a
 * threshold moves the colour too. Utilization has its own limits and does not pass through
 * Severity.
 */
#include "game/fleet/condition/AircraftUtils.h"

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/UIGauge.h"

using AircraftUtils::Severity;
using Helper::MaintenanceColors::GetColorWithSeverity;

// Each limit belongs to the higher grade: 9.9 is Low, 10 is Medium and 80 is Ultra.
Severity AircraftUtils::GetWearStage(float wear) {
  return wear < 10 ? Severity::Low : wear < 40 ? Severity::Medium : wear < 80 ? Severity::High : Severity::Ultra;
}

// A mark of 2 is already Medium, 3.4 is High, and 4 or more is Ultra.
Severity AircraftUtils::GetAgeStage(double age) {
  if (age < LOW_AGE_MAX) return Severity::Low;
  return age < MEDIUM_AGE_MAX ? Severity::Medium : age < HIGH_AGE_MAX ? Severity::High : Severity::Ultra;
}

Color AircraftUtils::GetWearColor(float wear) { return GetColorWithSeverity(GetWearStage(wear)); }
Color AircraftUtils::GetAgeColor(double age) { return GetColorWithSeverity(GetAgeStage(age)); }

std::string AircraftUtils::StageName(Severity stage) {
  constexpr const char* names[] = {"Low", "Medium", "High", "Ultra"};
  // The names are indexed by the value of the enum, so they must keep its order.
  return names[static_cast<int>(stage)];
}

std::optional<double> AircraftUtils::ReadMark(std::string_view mark) {
  // Without a slash, find returns npos and the whole text is parsed.
  return Engine::ParseDouble(mark.substr(0, mark.find('/')));
}

std::string AircraftUtils::WearText(float wear, std::string_view pattern) {
  return Wording::Percent(WriteByPattern(wear, pattern));
}

void AircraftUtils::FormatWearLabel(Engine::Label& label, float wear) { label.SetText(WearText(wear)); }

void AircraftUtils::UpdateWearLabel(Engine::Label& label, float wear) {
  FormatWearLabel(label, wear);
  label.SetColor(GetWearColor(wear));
}

void AircraftUtils::UpdateUtilizationInformation(UIGauge& gauge, float utilization) {
  constexpr float Busy = 80;
  constexpr float HalfUsed = 50;
  // Only the text is rounded. At 79.6 the label says 80%, while the gauge is still yellow.
  const std::string percent = WriteNumber(Engine::ToInt32(Engine::RoundHalfToEven(utilization))) + "%";
  gauge.SetGaugeFill(utilization,
                     ReplaceAll(Translation("Popup/PlanningAircraftSelectionPopup/Utilization"), "#PERCENT#", percent));
  gauge.SetColor(utilization >= Busy       ? CVColors::GreenGaugeColor
                 : utilization >= HalfUsed ? CVColors::YellowGaugeColor
                                           : CVColors::RedGaugeColor);
}
