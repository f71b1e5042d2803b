/*
 * Decides when the globe is visible and how it is lit. One view passes the wish for an active
 * globe on to the planet's root, while the hider turns its own root off under full screens and
 * during a maintenance game. The sun is turned from the game's time, and the night side follows
 * the map option.
 */
#include "game/map/globe/PlanetLife.h"

#include "game/foundation/text/Clocks.h"
#include "game/map/globe/PlanetCamera.h"
#include "game/map/globe/PlanetGeometry.h"
#include "game/map/globe/RoundEarth.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/ui/dialogs/GameScreensStack.h"

ASSET(PlanetLifeScriptable)
ASSET(VizLifeEventScriptable)

namespace {

class PlanetLifeView : public Component {
  Ref<PlanetLifeScriptable> _planetLife;
  FIELDS(PlanetLifeView, Component, _planetLife)

  void OnStart() override {
    _planetLife->IsActive() |
        Subscribe(Lifetime(), [](bool isActive) { PlanetReferences::Required().Planet().SetActive(isActive); });
  }
};
COMPONENT(PlanetLifeView)

class PlanetHider : public Component {
  Ref<VizLifeEventScriptable> _vizLife;
  Ref<GameScreensManager> _screensManager;
  Ref<Engine::Object> _root;
  FIELDS(PlanetHider, Component, _vizLife, _screensManager, _root)

  void OnStart() override {
    const auto covered =
        _screensManager->OpenedStatus() | Map([](const OpenedScreens& open) { return open.FullScreen; });
    // Both start as false because CombineLatest waits for a value from each side, and the
    // maintenance event keeps none: without this, the root would ignore full screens until the
    // first such game.
    CombineLatest(covered | StartWith(false), _vizLife->VizLife() | StartWith(false)) |
        Subscribe(Lifetime(), [this](bool isCovered, bool gameRuns) { _root->SetActive(!isCovered && !gameRuns); });
  }
};
COMPONENT(PlanetHider)

// ---------------------------------------------------------------- Day and night

class PlanetSunRotator : public Component {
  static constexpr double RefreshRateSeconds = 1;

  void OnEnabled() override {
    // Turned at once, so that the sun doesn't stand at an old hour until the first tick.
    Turn();
    Interval(Seconds(RefreshRateSeconds)) | Subscribe(EnabledLifetime(), [this] { Turn(); });
  }
  void Turn() {
    const float yaw = PlanetMaths::GetSunAngleInDegreesFromTime(Single<GameTime>().Time());
    // The yaw is worked out anew from the time, not added up, so missed ticks leave no error
    // behind.
    Object()->Require<Engine::Pose>().SetLocalRotation(Engine::Quaternion::Euler(0, yaw, 0));
  }
};
COMPONENT(PlanetSunRotator)

class PlanetNightShaderActivatorFunctionOfOption : public Component {
  Ref<RoundEarth> _earth;
  FIELDS(PlanetNightShaderActivatorFunctionOfOption, Component, _earth)

  void OnStart() override {
    FlightRadarMapOptions::Instance().NightVisibility() |
        Subscribe(Lifetime(), [this](bool visible) { _earth->SetNight(visible); });
  }
};
COMPONENT(PlanetNightShaderActivatorFunctionOfOption)

}  // namespace
