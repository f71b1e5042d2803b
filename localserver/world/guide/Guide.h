#pragma once

#include <filesystem>
#include <string>

namespace Local {

// The guide, who speaks into a headset. All her pictures are drawn from the same shapes.

std::string DrawGuidePortrait();  // a PNG, before an evening sky

// Those that the client shows beside her words: "guide.png" to the hips, and "guidehead.png".
void DrawGuidePictures(const std::filesystem::path& folder);

}  // namespace Local
