// Three pictures that move: who waits on the route, how many the aircraft takes, and who is left after a round trip.
#include <algorithm>

#include "engine/ui/Motion.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Wording.h"
#include "game/planning/popups/PlanningRows.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/firstrun/ATutoElement.h"
#include "game/ui/controls/ButtonLooks.h"

namespace {

// Shows one panel at a time, with _currentStep as the index. Each panel gets its text and its
// animation from ShowIlsabet, and the button to go on is unlocked by that animation. GoToNextStep
// moves between the panels; Advance leaves the whole step.
class TutoLineExplanation : public TutoMapDisplay {
 public:
  // One panel: the key of the guide's text and the group that is shown. Its place in _explanations
  // is its Panel value.
  struct Explanation {
    std::string TranslationKey;
    Ref<Engine::Group> Object;

    FIELDS(Explanation, void, (TranslationKey, "translationKey"), (Object, "object"))
  };

  void GoToNextStep();
  // A replay waits until the panel has been seen to its end.
  void StartAnimation(int step, bool isReplay);

  FIELDS(TutoLineExplanation, TutoMapDisplay, _explanations, _ecoCapacitylabel, _waitingLabel, _startHubLabel,
         _endHubLabel, _startHubLabel2, _endHubLabel2, _ecoCapacityLabelAnimation, _planeTextureExplanation2,
         _planeTextureExplanation3, _capacity, _aircraftObject, _nextButton01, _replayButton01, _nextButton02,
         _nextButton03, _replayButton03, _explanationHub01, _explanationLine01, _explanationLine01Fill, _capacityAlpha)
  OPERATIONS(TutoLineExplanation, GoToNextStep)

 private:
  // The values are indices into _explanations, numbers in the tracking events and the animation
  // numbers of the replay buttons, so their order can't be changed alone.
  enum Panel { WhoWaits, WhatAnAircraftTakes, WhoIsLeft };

  bool NextPopupShouldDisplayBackground() const override { return false; }
  bool DisplayTransparentBackground() const override { return true; }

  void Init() override;
  void Advance() override;
  void SetIlsabet() override;
  Routine ShowWhenReady();
  void ShowIlsabet();
  std::string GuideText(int panel) const;

  Routine Play(int panel, bool isReplay);
  Routine FillTheRoute(bool isReplay);
  Routine FlyThereAndBack(bool isReplay);
  static void ShowDemand(Engine::Label& label, int demand);
  void TakeSeats();
  static Routine Unlock(Ref<UIElementToggler> next, Ref<Engine::Button> replay);

  // Follows a pointer that may still be empty when the step opens. Use it, like Seats, only after
  // the wait in ShowWhenReady.
  const Demand& RouteDemand() const { return _myManager->_lineInfo->demand; }
  int Seats() const { return _myManager->_aircraftProfile->se; }
  // Throws if the entry is missing, so _explanations needs one for every Panel value.
  Engine::Group& PanelObject(int panel) const { return *_explanations.at(static_cast<std::size_t>(panel)).Object; }

  std::vector<Explanation> _explanations;
  Ref<Engine::Label> _waitingLabel;
  Ref<Engine::Label> _ecoCapacitylabel;  // how many still wait
  Ref<Engine::Label> _startHubLabel;
  Ref<Engine::Label> _endHubLabel;
  Ref<Engine::Label> _startHubLabel2;
  Ref<Engine::Label> _endHubLabel2;
  Ref<Engine::Label> _ecoCapacityLabelAnimation;  // how many have just boarded: it floats away
  Ref<Engine::RawImage> _planeTextureExplanation2;
  Ref<Engine::RawImage> _planeTextureExplanation3;
  Ref<AircraftCapacityView> _capacity;
  Ref<Engine::Rect> _aircraftObject;  // around the latter, that flies
  Ref<UIElementToggler> _nextButton01;
  Ref<Engine::Button> _replayButton01;
  Ref<UIElementToggler> _nextButton02;
  Ref<UIElementToggler> _nextButton03;
  Ref<Engine::Button> _replayButton03;
  Ref<Engine::Group> _explanationHub01;
  Ref<Engine::Group> _explanationLine01;
  Ref<Engine::Image> _explanationLine01Fill;
  Ref<Engine::Group> _capacityAlpha;

  // The one animation that runs; StartAnimation stops it before starting the next.
  RoutineHandle _animation;
  // This tween and the next are kept because they run on beside the routine, and a new showing has
  // to be able to kill them.
  Engine::Tween _floating;
  Engine::Tween _fading;
  LoaderScreen _loaderScreen;
  int _currentStep = WhoWaits;
  // Where the floating label and the aircraft stand before anything moves; each flight starts from
  // these places again.
  Vector3 _initialCapacityLabelPosition;
  Vector3 _initialPlaneTextureExplanation3Position;
};
COMPONENT(TutoLineExplanation)

// ---------------------------------------------------------------- Coming and going

void TutoLineExplanation::Init() {
  TutoMapDisplay::Init();
  // Stays open until ShowWhenReady has filled the panels.
  _loaderScreen.Open();
  _currentStep = WhoWaits;
  _nextButton01->Enable(false);
  // Both places are read before the first animation; read later, they might be somewhere along the
  // way.
  _initialPlaneTextureExplanation3Position = _aircraftObject->LocalPosition();
  _initialCapacityLabelPosition = Engine::Rect::Of(*_ecoCapacityLabelAnimation).LocalPosition();
}

void TutoLineExplanation::SetIlsabet() {
  // An empty text first: the real one contains numbers of the line and the aircraft, which may not
  // be there yet.
  IlsabetHelp::Display(IlsabetHelp::DialogType::TopBig, "");
  Start(ShowWhenReady());
}

Routine TutoLineExplanation::ShowWhenReady() {
  // Everything below follows these two pointers, as do RouteDemand and Seats.
  co_await Until([this] { return _myManager->_lineInfo && _myManager->_aircraftProfile; });
  // The name is cut at the slashes: "AAA / BBB" gives "AAA" and "BBB" once trimmed. Without a
  // slash there is just one part, and the labels keep what they have.
  if (const std::vector<std::string> airports = Split(_myManager->_lineInfo->name, "/"); airports.size() > 1) {
    for (const auto& label : {_startHubLabel, _startHubLabel2}) label->SetText(Trim(airports.front()));
    for (const auto& label : {_endHubLabel, _endHubLabel2}) label->SetText(Trim(airports.back()));
  }
  // An aircraft without a skin leaves both pictures as they are.
  if (const auto livery = _myManager->_aircraftProfile->Skin()) {
    for (const auto& picture : {_planeTextureExplanation2, _planeTextureExplanation3}) {
      ImageStorageExtensions::DisplayImageFromUrl(livery->picturePath.GetDefaultResolution(), *picture);
    }
  }
  _capacity->Show(*_myManager->_aircraftProfile);
  ShowDemand(*_waitingLabel, RouteDemand().eco);
  ShowIlsabet();
  _loaderScreen.Close();
}

// Does nothing on the last panel, which is left through Advance.
void TutoLineExplanation::GoToNextStep() {
  if (_currentStep == WhoIsLeft) return;
  ++_currentStep;
  // Counted after the step up: entering the second panel sends step19_1_tutoplan, the third
  // step19_2_tutoplan, and Advance closes the row with step19_3_tutoplan.
  TrackingTools::TrackEvent(Format("step19_{0}_tutoplan", _currentStep));
  // The new panel is made active, and the others inactive, before ShowIlsabet starts the animation
  // on it.
  for (int panel = WhoWaits; panel <= WhoIsLeft; ++panel) {
    PanelObject(panel).Object()->SetActive(panel == _currentStep);
  }
  ShowIlsabet();
}

void TutoLineExplanation::Advance() {
  // A press that comes after the step has been left is neither tracked nor passed on.
  if (!IsCurrentStep()) return;
  TrackingTools::TrackEvent("step19_3_tutoplan");
  TutoMapDisplay::Advance();
}

// ---------------------------------------------------------------- What the guide says

void TutoLineExplanation::ShowIlsabet() {
  // Locked on entry and unlocked at the end of the panel's animation. The button of the first
  // panel is locked in Init.
  if (_currentStep == WhatAnAircraftTakes) _nextButton02->Enable(false);
  if (_currentStep == WhoIsLeft) _nextButton03->Enable(false);
  IlsabetHelp::Display(dialogType, GuideText(_currentStep), {.effectDuration = IlsabetHelp::TypingSpeed});
  // Not a replay, so an animation still running on the panel before is stopped.
  StartAnimation(_currentStep, false);
}

// Every placeholder is tried on every text; one that doesn't occur changes nothing.
std::string TutoLineExplanation::GuideText(int panel) const {
  const Demand& demand = RouteDemand();
  std::string text = Translation(_explanations.at(static_cast<std::size_t>(panel)).TranslationKey);
  const auto fill = [&text](std::string_view word, int number) {
    text = ReplaceAll(text, word, Wording::Count(number));
  };
  fill("#NPASSENGERS", demand.eco + demand.business + demand.first);
  fill("#NBCLASSPASSENGERS", demand.eco);
  fill("#CAPACITY", Seats());
  fill("#NGO", Seats());
  fill("#NBACK", Seats());
  // Two flights, there and back: with 500 waiting and 180 seats, 140 are left. With 300 waiting
  // the result would be -60, hence the floor of 0. FlyThereAndBack arrives at the same numbers.
  fill("#NLEFT", std::max(0, demand.eco - 2 * Seats()));
  return text;
}

// ---------------------------------------------------------------- The pictures

void TutoLineExplanation::StartAnimation(int step, bool isReplay) {
  // A replay never interrupts what is running, while a new panel does.
  if (isReplay && _animation.Running()) return;
  _animation.Stop();
  _animation = Start(Play(step, isReplay));
}

Routine TutoLineExplanation::Play(int panel, bool isReplay) {
  co_await Frames(1);
  if (panel == WhoWaits) co_await FillTheRoute(isReplay);
  if (panel == WhatAnAircraftTakes) {
    // The fade runs beside the routine, so the button is unlocked 2 seconds after the fade begins,
    // not 2.5.
    PanelObject(panel).SetAlpha(0);
    Engine::FadeTo(PanelObject(panel), 1, 0.5);
    co_await Seconds(2);
    _nextButton02->Enable(true);
  }
  if (panel == WhoIsLeft) co_await FlyThereAndBack(isReplay);
}

// Who has read it all may go on; a little later he may also see it again.
Routine TutoLineExplanation::Unlock(Ref<UIElementToggler> next, Ref<Engine::Button> replay) {
  next->Enable(true);
  // The routine counts as running during this pause as well.
  co_await Seconds(1.5);
  replay->Object()->SetActive(true);
}

Routine TutoLineExplanation::FillTheRoute(bool isReplay) {
  // Everything goes back to empty and invisible first, since a replay finds the finished picture.
  _explanationLine01Fill->SetFill(0);
  for (const auto& part : {_explanationHub01, _explanationLine01, _capacityAlpha}) part->SetAlpha(0);
  Engine::FadeTo(*_explanationHub01, 1, 0.5);
  Engine::FadeTo(*_explanationLine01, 1, 0.5);
  // On the first showing the button is unlocked after 4.5 + 1 + 0.5 = 6 seconds; a replay is over
  // after 2.5. The two waits further down match the lengths of the filling and the fade they
  // follow.
  co_await Seconds(isReplay ? 1 : 4.5);  // the text comes first
  Engine::FillTo(*_explanationLine01Fill, 1, 1);
  co_await Seconds(1);
  Engine::FadeTo(*_capacityAlpha, 1, 0.5);
  co_await Seconds(0.5);
  // After a replay both buttons are already there.
  if (!isReplay) co_await Unlock(_nextButton01, _replayButton01);
}

Routine TutoLineExplanation::FlyThereAndBack(bool isReplay) {
  constexpr float Distance = 410;
  // A replay ends as soon as the last TakeSeats has started its tweens, so they may still be
  // moving the label when the next one begins. Unless killed, they would go on changing its place
  // and alpha.
  _floating.Kill();
  _fading.Kill();
  _ecoCapacityLabelAnimation->SetAlpha(0);
  _aircraftObject->SetLocalPosition(_initialPlaneTextureExplanation3Position);
  // The flight before has left the aircraft mirrored.
  _aircraftObject->SetScale(1);
  // A local count taken anew from the route, so a replay starts with the full number and the line
  // itself isn't changed.
  int demand = RouteDemand().eco;
  ShowDemand(*_ecoCapacitylabel, demand);
  PanelObject(WhoIsLeft).SetAlpha(0);
  Engine::FadeTo(PanelObject(WhoIsLeft), 1, 0.5);
  if (!isReplay) co_await Seconds(5);

  // One turn per flight. With 500 waiting and 180 seats the label goes 500, 320, 140; with 300 it
  // goes 300, 120, 0.
  for (const float end : {Distance, -Distance}) {
    // The count changes on arrival, so the routine waits for the end of the movement.
    co_await Engine::MoveTo(*_aircraftObject, {end, 0, 0}, 1.5).UntilOver();
    demand = std::max(0, demand - Seats());
    ShowDemand(*_ecoCapacitylabel, demand);
    TakeSeats();
    // After the way back there is neither a turn nor a pause.
    if (end < 0) break;
    // A negative x mirrors the picture, so that the aircraft faces the other way for the return.
    _aircraftObject->SetScale({-1, 1, 1});
    co_await Seconds(1.5);
  }
  if (!isReplay) co_await Unlock(_nextButton03, _replayButton03);
}

void TutoLineExplanation::ShowDemand(Engine::Label& label, int demand) {
  label.SetText(Wording::Sentence("Popup/Tuto/LineExplanation/Capacity", {{"#VALUE", Wording::Count(demand)}}));
}

void TutoLineExplanation::TakeSeats() {
  constexpr float Height = 72.7f;
  Engine::Rect& label = Engine::Rect::Of(*_ecoCapacityLabelAnimation);
  // The label has floated up by Height on the flight before, so it is put back before it appears
  // again.
  label.SetLocalPosition(_initialCapacityLabelPosition);
  _ecoCapacityLabelAnimation->SetText("-" + Wording::Count(Seats()));
  _ecoCapacityLabelAnimation->SetAlpha(1);
  // Rising and fading run together, and nobody waits for them: the aircraft turns round in the
  // meantime.
  _floating = Engine::MoveTo(label, _initialCapacityLabelPosition + Vector3{0, Height, 0}, 1.5);
  _fading = Engine::FadeTo(*_ecoCapacityLabelAnimation, 0, 1.5).After(0.5);
}

// ---------------------------------------------------------------- Once more

class TutoLineExplanationReplayAnimation : public Component {
  // The Panel value of the animation to play, set for each button.
  int _animationNumber = 0;
  FIELDS(TutoLineExplanationReplayAnimation, Component, _animationNumber)

  void OnCreated() override {
    Object()->Require<Engine::Button>().Clicked().Add(Lifetime(), [this] { ReplayAnimation(); });
  }
  // Needs the explanation on an object above the button. As a replay, the press has no effect
  // while an animation is running.
  void ReplayAnimation() { Object()->RequireUpward<TutoLineExplanation>().StartAnimation(_animationNumber, true); }
};
COMPONENT(TutoLineExplanationReplayAnimation)

}  // namespace
