#include "game/fleet/condition/AircraftUtils.h"

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/controls/UIGauge.h"

void AircraftUtils::UpdateUtilizationInformation(UIGauge& gauge, float utilization) {
  constexpr float Busy = 80;
  constexpr float HalfUsed = 50;
  const std::string percent = WriteNumber(Engine::ToInt32(Engine::RoundHalfToEven(utilization))) + "%";
  gauge.SetGaugeFill(utilization,
                     ReplaceAll(Translation("Popup/PlanningAircraftSelectionPopup/Utilization"), "#PERCENT#", percent));
  gauge.SetColor(utilization >= Busy       ? CVColors::GreenGaugeColor
                 : utilization >= HalfUsed ? CVColors::YellowGaugeColor
                                           : CVColors::RedGaugeColor);
}
