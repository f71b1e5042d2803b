#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/ui/controls/MaintenanceColors.h"

class UIGauge;

// An aircraft's condition looks the same wherever it is shown. Wear is in percent; an age is a mark, from 1 to 5.
namespace AircraftUtils {

using Helper::MaintenanceColors::Severity;

inline constexpr int LOW_AGE_MAX = 2;
inline constexpr int MEDIUM_AGE_MAX = 3;
inline constexpr int HIGH_AGE_MAX = 4;
inline constexpr int ULTRA_AGE_MAX = 5;

Severity GetWearStage(float wear);
Severity GetAgeStage(double age);
Color GetWearColor(float wear);
Color GetAgeColor(double age);
std::string StageName(Severity stage);                  // "Low" ... "Ultra"
std::optional<double> ReadMark(std::string_view mark);  // 3.4 of "3.4/5"

std::string WearText(float wear, std::string_view pattern = "0.###");  // "12.5%", in French with a space
void FormatWearLabel(Engine::Label& label, float wear);
void UpdateWearLabel(Engine::Label& label, float wear);  // in its colour, too

// In percent of the week: red below 50, green from 80 on.
void UpdateUtilizationInformation(UIGauge& gauge, float utilization);

}  // namespace AircraftUtils
