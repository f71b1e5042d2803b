/*
 * Swaps a globe and a flat map for one another through a state machine that lives while the scene
 * is loaded. The update handler of each view compares the current zoom with limits derived from
 * shared parameters. Near a limit it stacks a second state, which waits for the limit itself and
 * for the fingers to leave the screen. The change then takes a snapshot of the departing view,
 * carries its centre over, sets the arriving zoom and swaps the views. When the snapshot has
 * faded, the machine enters the state of the new view.
 */
#include "engine/scene/Rest.h"
#include "engine/ui/Display.h"
#include "engine/ui/KeptLayer.h"
#include "game/map/flat/PlanisphereAutoFocuser.h"
#include "game/map/globe/PlanetCamera.h"
#include "game/map/globe/PlanetLife.h"
#include "game/map/radar/FlightsInit.h"
#include "game/ui/shared/ReactiveStateMachine.h"

namespace {

class PlanetGeneralParametersScriptable : public Engine::Asset {
 public:
  float TransitionAlphaSpeedFactor = 1.5f;  // the opacity that the snapshot loses in a second
  FIELDS(PlanetGeneralParametersScriptable, Engine::Asset, TransitionAlphaSpeedFactor)
};
ASSET(PlanetGeneralParametersScriptable)

// A state "Ready" runs beside the one of its view, while the zoom is near the switch.
namespace SwitcherState {
constexpr const char* Planet = "Planet";
constexpr const char* ReadyForTransitionToVectorial = "ReadyForTransitionToVectorial";
constexpr const char* InTransitionToVectorial = "InTransitionToVectorial";
constexpr const char* Vectorial = "Vectorial";
constexpr const char* ReadyForTransitionToPlanet = "ReadyForTransitionToPlanet";
constexpr const char* InTransitionToPlanet = "InTransitionToPlanet";
}  // namespace SwitcherState

// Zoomed far in, the globe gives way to the flat map of the same place, and that to the globe when it is zoomed far
// out. Each arrives a little away from its own switch, under a fading snapshot of the other.
class PlanetVectorialSwitcher : public Component {
  Ref<PlanetLifeScriptable> _planetLife;
  Ref<PlanetControllerParametersScriptable> _parameters;
  Ref<PlanetGeneralParametersScriptable> _generalParameters;
  Ref<CurrentLatLongScriptable> _currentLatLong;
  Ref<PlanisphereZoomer> _planisphereZoomer;
  Ref<WorldPlanisphere> _planisphere;
  Ref<Engine::Snapshot> _overlay;
  FIELDS(PlanetVectorialSwitcher, Component, _planetLife, _parameters, _generalParameters, _currentLatLong,
         _planisphereZoomer, _planisphere, _overlay)

  float InRangeForTransitionToVectorialZoomValue() const { return _parameters->ThresholdZoomToVectorialMap * 1.05f; }
  // Small values are zoomed in, on the globe as on the flat map. The zoom on arrival lies outside
  // the ready range of the view it opens: with ThresholdZoomToVectorialMap at 20, the globe gets
  // ready at 21 or less but arrives at 22, so a change can't set off the way back by itself.
  float TransitionToVectorialZoomValue() const { return _parameters->MinZoom * 1.05f; }
  float TransitionToVectorialZoomDefaultValue() const { return _parameters->ThresholdZoomToPlanetMap * 0.9f; }
  float InRangeForTransitionToPlanetZoomValue() const { return _parameters->ThresholdZoomToPlanetMap * 0.95f; }
  float TransitionToPlanetZoomValue() const { return _parameters->VectorialMaxZoom * 0.95f; }
  float TransitionToPlanetZoomDefaultValue() const { return _parameters->ThresholdZoomToVectorialMap * 1.1f; }

  static PlanetReferences& Globe() { return PlanetReferences::Required(); }
  static bool IsUntouched() { return Single<Engine::Display>().Input().Touches().empty(); }

  void OnStart() override {
    _planetLife->SceneIsLoaded() |
        Subscribe(Lifetime(), [this](bool isLoaded) { isLoaded ? Initialize() : Uninitialize(); });
    // _overlay holds a picture from the start of a change to the end of its fade, which is the
    // time in which rest is ruled out.
    Single<Engine::Rest>().NotWhile(Lifetime(), "the globe and the flat map change over",
                                    [this] { return _overlay && !_overlay->Empty(); });
  }
  void OnDestroyed() override { Uninitialize(); }

  void Initialize() {
    using namespace SwitcherState;
    using Step = std::function<void()>;
    std::vector<Ptr<ReactiveState>> states;
    // The handlers go into _subscriptions and not into Lifetime(), so that Uninitialize can drop
    // them and a later load can build fresh ones.
    const auto add = [&](const char* name, Step enter, Step update) {
      states.push_back(Make<ReactiveState>(name));
      if (enter) states.back()->OnEnter() | Subscribe(_subscriptions, std::move(enter));
      states.back()->OnUpdate() | Subscribe(_subscriptions, std::move(update));
    };
    add(
        Planet, [this] { EnterPlanet(); }, [this] { UpdatePlanet(); });
    add(ReadyForTransitionToVectorial, {}, [this] { UpdateReadyForTransitionToVectorial(); });
    add(
        InTransitionToVectorial, [this] { EnterInTransitionToVectorial(); },
        [this] { FadeScreenshotTransition(Vectorial); });
    add(Vectorial, {}, [this] { UpdateVectorial(); });
    add(ReadyForTransitionToPlanet, {}, [this] { UpdateReadyForTransitionToPlanet(); });
    add(
        InTransitionToPlanet, [this] { EnterInTransitionToPlanet(); }, [this] { FadeScreenshotTransition(Planet); });
    _machine.emplace(std::move(states));
    _machine->ChangeState(Planet);
    ShowGlobe(true);

    // The flights may be ready long after the globe is shown. Take(1) applies the default state at
    // the first true value and not again later.
    const FlightsInit* radar = FlightsInit::Instance();
    if (!radar) return;
    radar->IsInitDone() | Where([](bool isDone) { return isDone; }) | Take(1) |
        Subscribe(_subscriptions, [] { Globe().DefaultState().Apply(); });
  }

  void Uninitialize() {
    // The handlers go first, so that stopping the machine can't call into views that are being put
    // away. The checks let this run without a machine, as when the component is destroyed after
    // the scene was unloaded.
    _subscriptions.Clear();
    ShowGlobe(false);
    if (_overlay) _overlay->Clear();
    if (_machine) _machine->Stop();
    _machine.reset();
  }

  void ShowGlobe(bool shown) {
    _planetLife->SetRootActive(shown);
    if (_planisphere) _planisphere->SetShown(!shown);
  }

  static void ActivePlanetControls(bool isActive) {
    Globe().Zoom().Active(isActive);
    Globe().Rotation().Active(isActive);
  }

  // That state takes some frames to begin, and the views may change over right then.
  void KeepReady(const char* state, bool isInRange) {
    if (isInRange && !_machine->StateIsRunning(state)) Single<Engine::Rest>().Stir();
    isInRange ? _machine->StackState(state) : _machine->UnstackState(state);
  }

  // ---------------------------------------------------------------- From the globe

  void EnterPlanet() {
    Globe().InputsProcessor().CleanInput();
    ActivePlanetControls(true);
  }

  void UpdatePlanet() {
    if (!PlanetReferences::Instance()) return;
    KeepReady(SwitcherState::ReadyForTransitionToVectorial,
              Globe().Zoom().FOV() <= InRangeForTransitionToVectorialZoomValue());
  }

  void UpdateReadyForTransitionToVectorial() {
    // Waits for the fingers to lift even when the limit is passed, so a pinch ends on the view it
    // began on.
    if (Globe().Zoom().FOV() <= TransitionToVectorialZoomValue() && IsUntouched()) {
      _machine->ChangeState(SwitcherState::InTransitionToVectorial);
    }
  }

  // The order matters: picture and centre are taken from the globe while it is still shown, and
  // the flat map gets its place and zoom before it appears. If the middle of the screen misses the
  // globe, LatLongAt gives nothing and the last known place stays.
  void EnterInTransitionToVectorial() {
    ActivePlanetControls(false);
    Globe().InputsProcessor().CleanInput();
    TakeTransitionScreenshot(Globe().Planet());
    if (const auto center = Globe().LatLongAt(Single<Engine::Display>().Size() / 2))
      _currentLatLong->SetLatLong(*center);
    _planisphereZoomer->SetZoom(TransitionToVectorialZoomDefaultValue(), false);
    ShowGlobe(false);
  }

  // ---------------------------------------------------------------- From the flat map

  void UpdateVectorial() {
    KeepReady(SwitcherState::ReadyForTransitionToPlanet,
              Zoom::CurrentZoomValue() >= InRangeForTransitionToPlanetZoomValue());
  }

  void UpdateReadyForTransitionToPlanet() {
    if (Zoom::CurrentZoomValue() >= TransitionToPlanetZoomValue() && IsUntouched()) {
      _machine->ChangeState(SwitcherState::InTransitionToPlanet);
    }
  }

  // Picture and place come from the flat map before ShowGlobe hides it. The globe's controls stay
  // off, as they have been since it was left, until the fade ends and EnterPlanet turns them on.
  void EnterInTransitionToPlanet() {
    TakeTransitionScreenshot(*_planisphere->GetCamera().Object());
    _currentLatLong->SetLatLong(WorldCoordinate::ToVector2(WorldCoordinate::GetCurrentPlanisphereCoordinate()));
    Globe().Zoom().SetZoom(TransitionToPlanetZoomDefaultValue());
    ShowGlobe(true);
  }

  // ---------------------------------------------------------------- The fade

  void TakeTransitionScreenshot(const Engine::Object& view) {
    _overlay->Take(view);
    _overlay->SetAlpha(1);
  }

  // Runs on each update of both transition states. With a speed of 1.5 and 30 updates a second, an
  // update takes 0.05 off, so the snapshot lasts about 20 of them. The max stops the opacity at
  // exactly 0.
  void FadeScreenshotTransition(const char* next) {
    const auto seconds = static_cast<float>(Game::Current().Clock().Delta());
    _overlay->SetAlpha(std::max(0.f, _overlay->Alpha() - seconds * _generalParameters->TransitionAlphaSpeedFactor));
    if (_overlay->Alpha() > 0) return;
    _overlay->Clear();
    _machine->ChangeState(next);
  }

  Engine::Lifetime _subscriptions;
  // Present between Initialize and Uninitialize. The handlers use it without a check, since its
  // own states call them.
  std::optional<ReactiveStateMachine> _machine;
};
COMPONENT(PlanetVectorialSwitcher)

}  // namespace
