/*
 * Shows the banner that tells how an action ended, and gives access to it through MainRouter.
 * NotifySuccess and NotifyFailed look a text up by type and pass it to Notify, which fills the
 * banner, slides it in and starts the routine that takes it away. There is one banner, so a new
 * message replaces the one on show and restarts its time.
 */
#include "game/ui/popups/MainRouter.h"

#include <array>

#include "engine/ui/Motion.h"
#include "game/foundation/text/LocalizedString.h"

COMPONENT(InGameNotifHandler)
COMPONENT(MainRouter)

namespace {

constexpr double SlideDuration = 0.3;
constexpr double TimeToRead = 2;

// What follows "MenuRoot/" in the key of each type's text, in their order.
struct TextKeys {
  const char* success;
  const char* fail;
};
// Indexed by the value of Type, so rows and enum must change together: SELLHUB is 8 and takes the
// ninth row. A row too many won't compile, but a missing one leaves null keys at the end.
constexpr std::array<TextKeys, 18> NotifTexts = {{
    {"PanelNotification/Planning/FlightAdded/Success", "PanelNotification/Planning/FlightAdded/Failed"},
    {"PanelNotification/Planning/FlightMoved/Success", "PanelNotification/Planning/FlightMoved/Failed"},
    {"PanelNotification/Planning/FlightDeleted/Success", "PanelNotification/Planning/FlightDeleted/Failed"},
    {"PanelNotification/Planning/Autoplanning/Success", "PanelNotification/Planning/Autoplanning/Failed"},
    {"PanelNotification/Planning/PlanningDeleted/Success", "PanelNotification/Planning/PlanningDeleted/Failed"},
    {"Overlay/SidePanel/AccountManagement/Sponsorship/Clipboard", nullptr},
    {"PanelNotification/BudgetSuccess", "PanelNotification/BudgetFail"},
    {"PanelNotification/GazetteSuccess", "PanelNotification/GazetteFail"},
    {"PanelNotification/VenteHubSuccess", "PanelNotification/VenteHubFail"},
    {"PanelNotification/VenteRouteSuccess", "PanelNotification/VenteRouteFail"},
    {"PanelNotification/LeasingSuccess", "PanelNotification/LeasingFail"},
    {"PanelNotification/MessagerieSuccess", "PanelNotification/WriteMessage/Message1"},
    {"PanelNotification/MessagerieSuccess", "PanelNotification/WriteMessage/Message2"},
    {"PanelNotification/MessagerieSuccess", "PanelNotification/WriteMessage/Message3"},
    {nullptr, nullptr},
    {"PanelNotification/ApplySkinSuccess", "PanelNotification/ApplySkinFail"},
    {nullptr, "PanelNotification/ApplySkinNotEnoughZURedod"},
    {"PanelNotification/Coupon/Success", "PanelNotification/Coupon/Fail"},
}};

// A null key gives an empty text without a lookup.
std::string TextOf(const char* key) { return key ? Translation(std::string("MenuRoot/") + key) : ""; }

}  // namespace

void InGameNotifHandler::NotifySuccess(Type type) {
  Notify(TextOf(NotifTexts[static_cast<std::size_t>(type)].success), true);
}
void InGameNotifHandler::NotifyFailed(Type type) {
  Notify(TextOf(NotifTexts[static_cast<std::size_t>(type)].fail), false);
}

void InGameNotifHandler::Notify(const std::string& message, bool isSuccess) {
  _banner->SetActive(true);
  SuccessObject->SetActive(isSuccess);
  FailObject->SetActive(!isSuccess);
  (isSuccess ? SuccessLabel : FailLabel)->SetText(message);
  Slide(true);
  // Stops the earlier countdown. With messages at 0 and 1.5 seconds, the first would otherwise
  // take the second away at 2; now it stays until 3.5.
  _leaving.Stop();
  _leaving = Start(LeaveLater());
}

Routine InGameNotifHandler::LeaveLater() {
  // Counts from the start of the slide in, so the banner stands still for about 1.7 of the 2
  // seconds.
  co_await Seconds(TimeToRead);
  Slide(false);
  // Waits for the slide out to finish, since an inactive banner would vanish at once.
  co_await Seconds(SlideDuration);
  _banner->SetActive(false);
}

// It comes from above the screen.
void InGameNotifHandler::Slide(bool isIn) {
  Engine::Rect& banner = Engine::Rect::Of(*_banner);
  // Read once, before the first move. Later the banner may be hidden or halfway, and that would be
  // taken for its place.
  if (!_place) _place = banner.AnchoredPosition();
  const Vector2 hidden{_place->x, banner.Height()};
  // While _slide tests true the banner stays where it is and the new slide goes on from there,
  // without a jump.
  if (isIn && !_slide) banner.SetAnchoredPosition(hidden);
  _slide.Kill();
  _slide = Engine::MoveAnchoredTo(banner, isIn ? *_place : hidden, SlideDuration);
}

void MainRouter::OnCreated() { SceneSingle<MainRouter>::Register(this, Engine::Wins::Latest); }

::InGameNotifHandler& MainRouter::InGameNotifHandler() {
  const MainRouter* router = SceneSingle<MainRouter>::Get();
  // The caller gets a reference, so a missing router has to throw here.
  if (!router) Engine::ThrowMissingReference(typeid(MainRouter));
  return *router->_inGameNotifHandler;
}
