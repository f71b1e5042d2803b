#pragma once

namespace TouchScreenKeyboardUtils {

// How much of the screen's height the on-screen keyboard takes, 0 to 1.
float GetKeyboardHeightRatio();

}  // namespace TouchScreenKeyboardUtils
