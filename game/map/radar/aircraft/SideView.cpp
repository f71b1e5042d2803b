/*
 * Paints the aircraft from the side with sky or ground, clouds and blinking marks, in step with
 * the flight's state. Most parts derive from FlightStateView, which listens to the overview above
 * them while they are enabled and ends the animations of the old state before it passes on the new
 * one. The background also follows the daylight at the aircraft's position, which it reads from
 * the overview's model. It must therefore be enabled only while there is a model.
 */
#include "engine/draw/Gradient.h"
#include "engine/motion/TweenSlot.h"
#include "game/map/globe/PlanetGeometry.h"
#include "game/map/radar/aircraft/FlightOverview.h"

// The overview's picture: the aircraft from the side, in the sky or at the gate, in the daylight of where it is.
namespace {

using Engine::Ease;
using Engine::Graphic;
using Engine::Image;
using FlightState = AircraftOnRadarFlightState;

// A part of the overview that hears the flight's state as long as it is shown.
class FlightStateView : public Component {
 protected:
  // FlightStates begins with the current state, so a part that is enabled in mid-flight is set up
  // without waiting for the next change.
  void OnEnabled() override {
    Overview().FlightStates() | Subscribe(EnabledLifetime(), [this](FlightState state) {
      // Cleared before the call, so that OnStateChanged can start endless animations here without
      // the old ones writing to the same graphics.
      _duringState.Clear();
      OnStateChanged(state);
    });
  }
  // This lifetime is separate from that of the subscription, so it has to be ended by hand, or the
  // loops would go on while the part is hidden.
  void OnDisabled() override { _duringState.Clear(); }
  virtual void OnStateChanged(FlightState state) = 0;
  // Searched upward from the part's own object, so these parts work only below an overview.
  const AircraftOnRadarOverview& Overview() const { return Object()->RequireUpward<AircraftOnRadarOverview>(true); }

  Engine::Lifetime _duringState;
};

class AircraftOnRadarAircraftAnimationView : public FlightStateView {
  static constexpr float TakeOffTilt = 3;  // degrees, nose up
  static constexpr float LandingTilt = -2;

  Ref<Graphic> _picture;
  Ref<Graphic> _standIn;  // until the picture is there
  Ref<Engine::Object> _wheels;
  FIELDS(AircraftOnRadarAircraftAnimationView, Component, _picture, _standIn, _wheels)

  void OnStateChanged(FlightState state) override {
    // Take-off and landing do not count as grounded, so the wheels are hidden during both.
    _wheels->SetActive(IsGrounded(state));
    // States without a tilt set 0, which also takes back the tilt of the state before.
    Engine::Rect::Of(*this).SetRotation(state == FlightState::TakeOff   ? TakeOffTilt
                                        : state == FlightState::Landing ? LandingTilt
                                                                        : 0);
  }
  // Looked up at each late update, as the picture can be enabled at some later time without any
  // state change.
  void OnLateUpdate() override { _standIn->SetEnabled(!_picture->Enabled()); }
};
COMPONENT(AircraftOnRadarAircraftAnimationView)

// ---------------------------------------------------------------- Sky and ground

class AircraftOnRadarBackgroundSprite : public Engine::Asset {
 public:
  Ref<Engine::Sprite> DaySprite;
  Ref<Engine::Sprite> NightSprite;
  bool IsCargo = false;
  // One pair of pictures can serve several states.
  std::vector<FlightState> FlightStates;
  FIELDS(AircraftOnRadarBackgroundSprite, Engine::Asset, DaySprite, NightSprite, IsCargo, FlightStates)
};
ASSET(AircraftOnRadarBackgroundSprite)

class AircraftOnRadarBackgroundSprites : public Engine::Asset {
 public:
  // The first of that state and kind, else the last of that state; null without any.
  const AircraftOnRadarBackgroundSprite* GetTexture(FlightState state, bool isCargo) const {
    const AircraftOnRadarBackgroundSprite* found = nullptr;
    for (const auto& entry : _flightRadarSprites) {
      if (std::ranges::find(entry->FlightStates, state) == entry->FlightStates.end()) continue;
      // Kept before the kind is compared, which makes it the fallback. If a cargo picture is
      // wanted and the state has two entries that are both not cargo, the loop runs to its end and
      // the second is returned.
      found = entry.Get();
      if (entry->IsCargo == isCargo) break;
    }
    return found;
  }
  FIELDS(AircraftOnRadarBackgroundSprites, Engine::Asset, _flightRadarSprites)

 private:
  std::vector<Ref<AircraftOnRadarBackgroundSprite>> _flightRadarSprites;
};
ASSET(AircraftOnRadarBackgroundSprites)

class AircraftOnRadarBackgroundAnimationView : public FlightStateView {
  static constexpr double StayToCurrentStateBackgroundDurationSec = 3;
  static constexpr double FadeTransitionToStateBackgroundSec = 1;
  static constexpr double DuskSeconds = 1;

  Ref<AircraftOnRadarBackgroundSprites> _backgroundTextures;
  Ref<Image> _dayMainBackground;
  Ref<Image> _nightMainBackground;
  Ref<Image> _dayGroundBackground;
  Ref<Image> _nightGroundBackground;
  std::vector<Ref<Graphic>> _lit;  // aircraft, wheels and clouds
  Engine::Gradient _topGradient;   // each from full day to night
  Engine::Gradient _bottomGradient;
  Engine::Gradient _aircraftAndCloudsColorGradient;
  FIELDS(AircraftOnRadarBackgroundAnimationView, Component, _backgroundTextures, _dayMainBackground,
         _nightMainBackground, _dayGroundBackground, _nightGroundBackground, _lit, _topGradient, _bottomGradient,
         _aircraftAndCloudsColorGradient)

  void OnEnabled() override {
    // Set directly and before the base class subscribes: the first state may paint at once, and
    // the light should not drift over from the value of an earlier showing.
    _darkness = DarknessNow();
    FlightStateView::OnEnabled();
  }

  void OnStateChanged(FlightState state) override {
    // Must come first, as ShowPictures and Paint read it.
    _isGrounded = IsGrounded(state);
    // The main images hold the parking, the ground images the state's own picture, so that the one
    // can fade over the other.
    ShowPictures(FlightState::Parking, *_dayMainBackground, *_nightMainBackground);
    ShowPictures(state, *_dayGroundBackground, *_nightGroundBackground);
    // ShowPictures has just disabled the image if it has no sprite, as is the case in the air,
    // where its gradient has to be visible.
    _dayMainBackground->SetEnabled(true);  // without a picture it is the sky
    // The last state may have ended in the middle of a fade.
    _groundShown = 1;
    if (_isGrounded) AlternateWithParking();
    Paint();
  }

  void ShowPictures(FlightState state, Image& day, Image& night) const {
    // Decided by the current state and not by the parameter: in the air even a request for the
    // parking yields no picture.
    const auto* pictures = _isGrounded ? _backgroundTextures->GetTexture(state, false) : nullptr;
    day.SetSprite(pictures ? pictures->DaySprite.Get() : nullptr);
    night.SetSprite(pictures ? pictures->NightSprite.Get() : nullptr);
    day.SetEnabled(day.Sprite());
    night.SetEnabled(night.Sprite());
  }

  void AlternateWithParking() {
    const auto fade = [this](float from, float to) {
      return Engine::Animate(_duringState, from, to, FadeTransitionToStateBackgroundSec,
                             [this](float shown) { _groundShown = shown; });
    };
    // A round takes 8 seconds: 3 with the state's picture, 1 to fade, 3 with the parking, 1 to
    // fade back. It ends at 1, where it began, so the loop does not jump. While parked both
    // pictures are the same and the change is not seen.
    Engine::Sequence(_duringState)
        .Wait(StayToCurrentStateBackgroundDurationSec)
        .Then(fade(1, 0))
        .Wait(StayToCurrentStateBackgroundDurationSec)
        .Then(fade(0, 1))
        .Play()
        .Loops(-1);
  }

  float DarknessNow() const {
    const AircraftOnRadarDetailsModel& model = *Overview().DetailsModel().Value();
    return PlanetMaths::GetNightAlphaFromLongAndTime(model.FlightCycleData.ActualTime(),
                                                     model.FlightHandler->ActualCoord());
  }

  // Late, when the last tween has made its step. Each is replaced before its end, and so is endless: nobody waits for
  // it.
  void OnLateUpdate() override {
    // A new tween starts from the shown value at each late update, so each lives for about one
    // step and covers a small part of what is left. At 60 frames a second, going from 0 to 1 gives
    // about 0.017, then 0.033: quick at first, then ever slower. Linear matters here, since an
    // ease that starts slowly would hardly move in its first step.
    _dusk
        .Replace(Engine::Animate(EnabledLifetime(), _darkness, DarknessNow(), DuskSeconds,
                                 [this](float now) { _darkness = now; }))
        .With(Ease::Linear)
        .Loops(-1);
    Paint();
  }

  // Depends only on the three fields below and the gradients, so it can be called again at any
  // time.
  void Paint() const {
    // White leaves the parking picture in its own colours; in the air the gradient itself is the
    // sky.
    _isGrounded ? _dayMainBackground->SetGradient(Color::White(), Color::White())
                : _dayMainBackground->SetGradient(_topGradient.At(_darkness), _bottomGradient.At(_darkness));
    _nightMainBackground->SetAlpha(_darkness);
    _dayGroundBackground->SetAlpha(_groundShown);
    // Both factors count, so that the night picture fades together with its day picture: half
    // shown at a darkness of 0.8 gives 0.4.
    _nightGroundBackground->SetAlpha(_groundShown * _darkness);
    const Color light = _aircraftAndCloudsColorGradient.At(_darkness);
    for (const Ref<Graphic>& graphic : _lit) graphic->SetColor(light);
  }

  Engine::TweenSlot _dusk;
  float _darkness = 0;     // as it is shown
  float _groundShown = 1;  // how far the state's own picture covers that of the parking
  bool _isGrounded = true;
};
COMPONENT(AircraftOnRadarBackgroundAnimationView)

// Each layer repeats itself after the length of its way, so that the loop has no seam.
class AircraftOnRadarCloudsAnimationView : public FlightStateView {
  static constexpr Vector2 CloudFrontOrigin{350, -200};  // they end at the opposite x
  static constexpr Vector2 CloudBackOrigin{400, -60};
  static constexpr float Offset = 20;

  Ref<Engine::Rect> _cloudFront;
  Ref<Engine::Rect> _cloudBack;
  // Time for one pass; the front layer covers 700 units, from x 350 to -350.
  float _frontSeconds = 0;
  float _backSeconds = 0;
  FIELDS(AircraftOnRadarCloudsAnimationView, Component, _cloudFront, _cloudBack, _frontSeconds, _backSeconds)

  void OnStateChanged(FlightState state) override {
    Drift(*_cloudFront, CloudFrontOrigin, _frontSeconds, state);
    Drift(*_cloudBack, CloudBackOrigin, _backSeconds, state);
  }

  void Drift(Engine::Rect& clouds, Vector2 from, float seconds, FlightState state) {
    // Changes only the local copy, and thereby both ends of the way: the front layer drifts at y
    // -180 during take-off and at -220 during landing.
    from.y += state == FlightState::TakeOff ? Offset : state == FlightState::Landing ? -Offset : 0;
    clouds.SetLocalPosition(from);
    clouds.Object()->SetActive(!IsGrounded(state));
    // On the ground the layer is hidden, so no loop is started for it.
    if (IsGrounded(state)) return;
    Engine::Animate(_duringState, from, {-from.x, from.y}, seconds,
                    [&clouds](Vector2 at) { clouds.SetLocalPosition(at); })
        .With(Ease::Linear)
        .Loops(-1);
  }
};
COMPONENT(AircraftOnRadarCloudsAnimationView)

// ---------------------------------------------------------------- What blinks

Engine::Tween Blink(Engine::Lifetime& lifetime, Graphic& graphic, double fadeSeconds) {
  // With InQuad the graphic stays bright for longer and then drops: halfway through the fade the
  // alpha is still 0.75. The tween is returned so that a caller can add a delay.
  return Engine::Animate(lifetime, 1.f, 0.f, fadeSeconds, [&graphic](float alpha) { graphic.SetAlpha(alpha); })
      .With(Ease::InQuad)
      .Swings(-1);
}

class AircraftOnRadarIconAnimationFunctionOfStateView : public FlightStateView {
  static constexpr double FadeDuration = 0.5;

  FlightState _activationState = FlightState::Parking;
  Ref<Engine::Object> _mark;  // what else shows in that state
  FIELDS(AircraftOnRadarIconAnimationFunctionOfStateView, Component, _activationState, _mark)

  void OnStateChanged(FlightState state) override {
    Image& icon = Object()->Require<Image>();
    // A blink that was ended in mid-fade leaves its last alpha behind.
    icon.SetAlpha(1);
    _mark->SetActive(state == _activationState);
    // The delay keeps the icon fully visible for half a second before the first fade.
    if (state == _activationState) Blink(_duringState, icon, FadeDuration).After(FadeDuration);
  }
};
COMPONENT(AircraftOnRadarIconAnimationFunctionOfStateView)

class AircraftOnRadarStateAnimationTextView : public Component {
  static constexpr double FadeDuration = 1;
  // Needs no state: the label blinks for as long as it is enabled.
  void OnEnabled() override { Blink(EnabledLifetime(), Object()->Require<Engine::Label>(), FadeDuration); }
};
COMPONENT(AircraftOnRadarStateAnimationTextView)

}  // namespace
