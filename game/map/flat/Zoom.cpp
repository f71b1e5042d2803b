/*
 * Turns pinches and wheel steps into a new field of view and shifts the panel with them, towards
 * the pinched place or back to the map's middle. OnUpdate and OnWheel ask IsZoomAllowed, take hold
 * of the map and pass the step to Pinch; when the fingers or the wheel rest, StopPinch starts the
 * routine that signals the end and lets go. _moveEnabled marks which of the two states holds.
 * SetFOV is where the field of view changes, and it adjusts the drag limits and the glide along
 * with it.
 */
#include "game/map/flat/Zoom.h"

#include "engine/scene/Rest.h"
#include "engine/ui/Display.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/map/flat/PlanisphereMotion.h"
#include "game/map/globe/PlanetParameters.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/state/MapEvents.h"
#include "game/map/state/MapZoomEnabler.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/popups/CVPopupManager.h"

using Engine::Touch;
using Engine::TouchPhase;

FIELDS_DEFINED(Zoom, Component, _screenStack, _map, _vectorMap, _vectorMapDetails, _zoomSpeedRelativeToZoomPercent,
               _zoomInPlanisphereRepositionLerpStepCurve, _zoomOutPlanisphereRepositionLerpStepCurve, _planetParameters,
               _isZoomingProperty, _flightRadarMapEvents)
COMPONENT(Zoom)

namespace {

constexpr float ZoomEpsilon = 0.001f;
constexpr float MaxZoomValue = 1;
constexpr float MinZoomValue = 40;
constexpr float MinZoomValueOnTablets = 46;
constexpr float WidestTablet = 1.5f;
constexpr float PerspectiveZoomSpeedMobile = 0.02f;
constexpr float TouchSensitivityMobileThreshold = 8;
constexpr float FadeDepth = 5;
constexpr float StartFadeValue = 18;
constexpr float MinScrollMomentum = 15;
constexpr float MaxScrollMomentum = 150;
constexpr float MomentumOfASecondsGlide = 300;
constexpr double EndOfPinchDelay = 0.1;
constexpr double LongestWheelPause = 0.2;

struct ZoomEvents {
  Signal<> ended;
};

// Keeps the drag off while a full screen is open. Each change of the stack drops the hold and
// takes it anew if need be, so holds don't pile up.
class PlanisphereDragDisablerWhenScreenIsOpened : public Component {
  Ref<ScreenStack> _screenStack;
  FIELDS(PlanisphereDragDisablerWhenScreenIsOpened, Component, _screenStack)

  void OnStart() override {
    ObserveCollectionChanges(_screenStack->Elements()) | Subscribe(Lifetime(), [this] {
      _covered.Clear();
      if (ScreenStackExtensions::IsAnyFullScreenOpened(*_screenStack))
        Object()->Require<Engine::DragView>().Hold(_covered);
    });
  }

  Engine::Lifetime _covered;
};
COMPONENT(PlanisphereDragDisablerWhenScreenIsOpened)

}  // namespace

float Zoom::CurrentZoomValue() { return Instance() ? Instance()->_map->GetCamera().FieldOfView() : MinZoom(); }
float Zoom::MinZoom() { return Instance() ? Instance()->_minZoomValue : MinZoomValue; }
float Zoom::MaxZoom() { return MaxZoomValue; }
// Linear in the field of view: with a widest of 40, 20.5 gives -19.5 / -39 = 0.5. Wider than
// MinZoom it turns negative.
float Zoom::CurrentZoomPercent() { return (CurrentZoomValue() - MinZoom()) / (MaxZoom() - MinZoom()); }
float Zoom::CurrentZoomNormalized() { return Instance() ? MinZoom() / CurrentZoomValue() : DefaultZoom(); }
float Zoom::ScaleFactor() { return CurrentZoomValue() / MinZoom(); }
bool Zoom::IsMin() { return std::abs(CurrentZoomValue() - MinZoom()) < ZoomEpsilon; }
bool Zoom::IsMax() { return std::abs(CurrentZoomValue() - MaxZoom()) < ZoomEpsilon; }
bool Zoom::MoveEnabled() { return !Instance() || Instance()->_moveEnabled; }
Signal<>& Zoom::OnEndedZoom() { return Single<ZoomEvents>().ended; }

float Zoom::DefaultZoom() {
  constexpr float OnOtherScreens = 1.2f;
  if (!Instance()) return OnOtherScreens;
  const float aspect = Single<Engine::Display>().Aspect();
  if (aspect >= 2) return 1.6f;
  // Only these exact shapes match: 1920 by 1080 gives 1.4, while 16 by 10 falls through to 1.2.
  for (const auto& [ratio, zoom] : {std::pair{16.f / 9, 1.4f}, {4.f / 3, 1.f}, {1.5f, 1.15f}}) {
    if (std::abs(aspect - ratio) <= ZoomEpsilon) return zoom;
  }
  return OnOtherScreens;
}

void Zoom::OnCreated() {
  if (!SceneSingle<Zoom>::Register(this, Wins::First)) return Destroy();
  // SetFOV below reads this through MinZoom(), so it has to be set first; left at 0 it would lie
  // under MaxZoom.
  _minZoomValue = Single<Engine::Display>().Aspect() <= WidestTablet ? MinZoomValueOnTablets : MinZoomValue;
  _map->GetCamera().SetWidestFieldOfView(_minZoomValue);
  _vectorMap->SetAlpha(0);
  _vectorMapDetails->SetAlpha(0);
  SetFOV(_minZoomValue, true);
  Single<Engine::Rest>().NotWhile(Lifetime(), "a pinch of the map ends", [this] {
    return _isZoomingProperty->Value() && Single<Engine::Display>().Input().Touches().empty();
  });
}

void Zoom::SetFOV(float fov, bool refreshVectoMap) {
  const bool globeLiesBeyond =
      FlightRadarMapOptions::Instance().PlanetVisibility().Value() && _flightRadarMapEvents->IsMapRunning();
  // With the globe switched on and the map running, the globe's own limit replaces MinZoom.
  const float widest = globeLiesBeyond ? _planetParameters->VectorialMaxZoom : MinZoom();
  _map->GetCamera().SetFieldOfView(std::clamp(fov, MaxZoom(), widest));

  const float closeness = Engine::Clamp01(CurrentZoomPercent());
  // There is no reach at the widest view, so the map can't be dragged there; at a closeness of 0.5
  // it is half the way to the corner.
  const Vector2 reach = WorldCoordinate::Max().GetTextureCoordinates() * closeness;
  _map->ScrollView().SetLimits(Rectangle::Between(-reach, reach));
  // This gives 15 / 300 = 0.05 at the widest view and 150 / 300 = 0.5 at the closest.
  _map->ScrollView().SetGlide(Engine::Lerp(MinScrollMomentum, MaxScrollMomentum, closeness) / MomentumOfASecondsGlide);
  if (refreshVectoMap) RefreshVectorMap();
}

bool Zoom::IsInVectorMapDisplay() const { return CurrentZoomValue() < StartFadeValue - FadeDepth; }
bool Zoom::IsInNormalMapDisplay() const { return CurrentZoomValue() > StartFadeValue; }

void Zoom::RefreshVectorMap() {
  const bool shown = !IsInNormalMapDisplay();
  for (Engine::Graphic* layer : {_vectorMap.Get(), _vectorMapDetails.Get()}) {
    layer->Object()->SetActive(shown);
    // The range runs backwards, as closer is smaller: 18 gives 0, 15.5 gives 0.5 and 13 gives 1.
    if (shown) layer->SetAlpha(Engine::InverseLerp(StartFadeValue, StartFadeValue - FadeDepth, CurrentZoomValue()));
  }
}

// ---------------------------------------------------------------- Two fingers, or the wheel

bool Zoom::IsZoomAllowed() const {
  const CVPopupManager* popups = CVPopupManager::Instance();
  const PlanisphereZoomer* zoomer = PlanisphereZoomer::Instance();
  // A missing popup manager forbids the zoom, a missing zoomer doesn't.
  return _map->Shown() && !ScreenStackExtensions::IsAnyFullScreenOpened(*_screenStack) && popups &&
         popups->Object()->ActiveInHierarchy() && !CVPopupManager::IsPopupOpen() && MapZoomEnabler::AllowZoomOnMap() &&
         !(zoomer && zoomer->IsZooming()) && !Single<API_CV_Info>().IsInTuto;
}

void Zoom::OnUpdate() {
  const std::vector<Touch>& touches = Single<Engine::Display>().Input().Touches();
  // A pinch ends when it is no longer allowed, too: it would keep the drag off.
  if (touches.size() != 2 || !IsZoomAllowed()) {
    // Wheel steps come without two touches, so the frames between them must not end the pinch; it
    // lasts until 0.2 seconds pass without a step.
    if (Game::Current().Clock().UnscaledTime() >= _wheelRestsAt) StopPinch();
    return;
  }
  HoldMap();
  const Touch& a = touches[0];
  const Touch& b = touches[1];
  const auto either = [&](TouchPhase phase) { return a.phase == phase || b.phase == phase; };
  // A new finger, or two at rest, starts afresh: the next movement takes a new focus and starting
  // position.
  if (either(TouchPhase::Began) || (a.phase == TouchPhase::Stationary && b.phase == TouchPhase::Stationary)) {
    _direction = Direction::None;
  } else if (either(TouchPhase::Moved)) {
    // Positive when the fingers near each other; going from 100 apart to 120 gives -20, which
    // zooms in.
    const float closing = Distance(a.place - a.movement, b.place - b.movement) - Distance(a.place, b.place);
    if (std::abs(closing) >= TouchSensitivityMobileThreshold) Pinch(closing, (a.place + b.place) / 2);
  }
}

bool Zoom::OnWheel(Engine::PointerEvent& event, Vector2 steps) {
  if (steps.y == 0 || !IsZoomAllowed()) return false;
  HoldMap();
  _wheelRestsAt = Game::Current().Clock().UnscaledTime() + LongestWheelPause;
  if (std::exchange(_wheelPlace, event.place) != event.place) _direction = Direction::None;
  Pinch(Engine::Input::Wheel::Closing(steps), event.place);
  return true;
}

void Zoom::HoldMap() {
  if (!std::exchange(_moveEnabled, false)) return;
  // A FinishPinch still waiting from the last pinch would otherwise release the map in the middle
  // of this one.
  StopRoutines();
  _pinch.Clear();
  _map->ScrollView().Hold(_pinch);
}

void Zoom::Pinch(float closing, Vector2 center) {
  const float change = closing * PerspectiveZoomSpeedMobile * _zoomSpeedRelativeToZoomPercent.At(CurrentZoomPercent());
  // The zoom goes first, as ZoomInOn and ZoomOut read the new percent.
  ProcessZoom(change);
  change < 0 ? ZoomInOn(_map->GetCamera().ScreenToWorldPoint(center)) : ZoomOut();
}

void Zoom::BeginDirection(Direction direction) {
  _direction = direction;
  _isZoomingProperty->SetValue(true);
  _lastZoomPrc = CurrentZoomPercent();
  _planisphereLastPos = _map->Panel().LocalPosition().XY();
}

// The point comes to the middle of the view as the zoom comes to its end.
void Zoom::ZoomInOn(Vector2 point) {
  if (_direction != Direction::In) {
    _startZoomPositionFocus = point;
    BeginDirection(Direction::In);
  }
  // Nothing is left to zoom at 1, and the division below would be by zero.
  if (_lastZoomPrc >= 1) return;
  // The curve is read at the share done of the zoom that was left: from 0.2 to 0.6 it is 0.4 / 0.8
  // = 0.5.
  const float step =
      _zoomInPlanisphereRepositionLerpStepCurve.At((CurrentZoomPercent() - _lastZoomPrc) / (1 - _lastZoomPrc));
  _map->Panel().SetLocalPosition(Lerp(_planisphereLastPos, -_startZoomPositionFocus, step));
}

void Zoom::ZoomOut() {
  if (_direction != Direction::Out) BeginDirection(Direction::Out);
  if (_lastZoomPrc <= 0) return;
  // Here the share is of the way back: from 0.8 to 0.2 it is 0.6 / 0.8 = 0.75.
  const float step =
      _zoomOutPlanisphereRepositionLerpStepCurve.At((_lastZoomPrc - CurrentZoomPercent()) / _lastZoomPrc);
  _map->Panel().SetLocalPosition(Lerp(_planisphereLastPos, Vector2(), step));
}

void Zoom::StopPinch() {
  _direction = Direction::None;
  // OnUpdate calls this again and again while nothing is pinched; the exchange starts the routine
  // once per pinch.
  if (!std::exchange(_moveEnabled, true)) Start(FinishPinch());
}

Routine Zoom::FinishPinch() {
  // Waits at least once. While the view is wider than MinZoom it goes on waiting, and the zooming
  // flag stays up until the view is narrower or HoldMap stops the routine.
  do {
    co_await Seconds(EndOfPinchDelay);
  } while (CurrentZoomValue() > MinZoom());
  _isZoomingProperty->SetValue(false);
  OnEndedZoom()();
  _pinch.Clear();
}
