#pragma once

#include <string_view>

namespace TestScriptComputingTextSize {

// A guess that lays nothing out: every character is half as wide as the font is high.
int GetApproximatedLineCount(std::string_view text, float containerWidth, float fontSize);

}  // namespace TestScriptComputingTextSize
