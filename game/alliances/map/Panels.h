#pragma once

#include <string>

#include "engine/ui/Graphic.h"
#include "game/ui/navigation/ScreenStack.h"

// What the panels over the alliances' maps have in common.
namespace AlliancesPanels {

// An empty path takes the flag away.
void ShowFlag(Engine::RawImage& image, const std::string& path);
void ShowFlagInRow(Engine::RawImage& image, const std::string& path);  // held only while the row is active

// An arrow while `parent` lies under the panel, else a cross.
void ShowWayBack(Lifetime& lifetime, ScreenElement& parent, Ref<Engine::Object> arrow, Ref<Engine::Object> cross);

// In the place of what the layer shows in this flow, also when it lies further up itself.
void Replace(ScreenElement& panel, ScreenLayer layer = ScreenLayer::LeftPanel);

std::string ShortCount(int count);  // "+99" for what has no room

}  // namespace AlliancesPanels
