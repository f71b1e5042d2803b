#pragma once

class UIGauge;

// An aircraft's condition looks the same wherever it is shown.
namespace AircraftUtils {

// In percent of the week: red below 50, green from 80 on.
void UpdateUtilizationInformation(UIGauge& gauge, float utilization);

}  // namespace AircraftUtils
