#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Group.h"
#include "engine/ui/UICanvas.h"
#include "game/ui/navigation/ScreenStack.h"

// Problems reach the support by a mail that the player sends himself. It says what the game knows of itself, and may
// lead to a picture of the screen.
namespace BugReporting {

// What lies over the screen that the picture is about.
using Panels = std::vector<Ref<Engine::Group>>;
using Canvases = std::vector<Ref<Engine::UICanvas>>;

// `context` must live until the mail opens. The mail comes in any case, if need be without the picture. A screen
// element names the place; without one it is the full-screen popup in front.
void SubmitBugWithScreenShot(Component* context, const Panels& objectsToDisable, const std::string& appVersion,
                             const ScreenElement* screenElement);
void SubmitBugWithScreenShot(Component* context, const Canvases& canvasToDisable, const std::string& appVersion,
                             const ScreenElement* screenElement);
void SubmitBugWithoutScreenShot(std::string_view appVersion, const ScreenElement* screenElement);

void OpenMail(std::string_view screenshotUrl, std::string_view appVersion, const ScreenElement* screenSource);
void SendMail(std::string_view subject, std::string_view body);
std::string GetScreenPositionString(const ScreenElement* screenSource);

// What support needs to give a player his password back by hand.
void ImpersonateErrorReport(std::string_view email, std::string_view token, std::string_view changeKey);

}  // namespace BugReporting
