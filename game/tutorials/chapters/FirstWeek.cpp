// The player fills the first week of his aircraft, on the real grid: the flights stay.
#include "game/planning/popups/AutoPlanningPopup.h"
#include "game/planning/popups/NextFlightPopup.h"
#include "game/planning/popups/WeeklyFlightsPopup.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/firstrun/ATutoElement.h"

namespace {

// The step runs through the states in _step. The first flight added opens the footer, the finish
// button checks that the week holds a flight, and closing the popup about the next flight leads on
// to the next tutorial step.
class TutoPlanning : public TutoMapDisplay {
 public:
  // Only the first flight counts. Without the test, the second one would call GoToNextStep while
  // the week is being filled and so end the step.
  void OnFlightAdded() {
    if (_step == FirstFlight) GoToNextStep();
  }

  FIELDS(TutoPlanning, TutoMapDisplay, _planningWeeklyFlights, _selectLineObject, _planningWeeklyFlightLineElement,
         _autoPlanningPopup, _deletePlanningPopup)
  OPERATIONS(TutoPlanning, OnFlightAdded)

 protected:
  void OnCreated() override { tutoFooterStyle = "tuto_planning"; }

 private:
  enum { FirstFlight, FillingTheWeek, Finished };

  bool NextPopupShouldDisplayBackground() const override { return false; }

  void Init() override {
    // Set here as well as at the members, so that a repeated Init starts from the first flight
    // again.
    _step = FirstFlight;
    _didSelectAutoSchedule = false;
    TutoMapDisplay::Init();
    _selectLineObject->SetActive(false);  // there is only one

    // The line, the aircraft and planningNode are left in the manager by the picking steps before
    // this one, and must be there by now.
    const Ptr<LineInfoAgenda>& line = _myManager->_lineInfo;
    const Planning::Lines lines = {line};
    // The grid gets a list of one line, and that same line as the selected one of its Planning.
    _planningWeeklyFlights->Init(_myManager->_aircraftProfile, lines,
                                 Make<Planning>(_myManager->planningNode, lines, line), false);
    _planningWeeklyFlightLineElement->TutoInit(line);
    _planningWeeklyFlightLineElement->UpdateDemandInfo();
    _planningWeeklyFlights->OnLineDemandChanged().Add(
        Disposable(), [this](int) { _planningWeeklyFlightLineElement->UpdateDemandInfo(); });
    // Merely remembered: Advance reports it in the closing event.
    _planningWeeklyFlights->OnAutoPlanning().Add(Disposable(), [this] { _didSelectAutoSchedule = true; });
    // _step is still FirstFlight, so this moves on by exactly one state, to FillingTheWeek, and
    // can't open the popup of the end.
    if (_myManager->_aircraftProfile->up > 0) GoToNextStep();  // the game was closed in the middle
  }

  void Clean() override {
    TutoMapDisplay::Clean();
    // Dropped first, so that a popup closed after the clean-up no longer calls Advance.
    _nextFlightClosed.Clear();
    // The grid may already be gone, or this object may be on its way out; then neither the grid
    // nor the popups are touched.
    if (!_planningWeeklyFlights || Object()->Destroyed()) return;
    _planningWeeklyFlights->Clean();
    for (MicroPopup* popup : std::initializer_list<MicroPopup*>{_autoPlanningPopup.Get(), _deletePlanningPopup.Get()}) {
      if (popup->IsOpenProperty().Value()) popup->Close();
    }
  }

  // ---------------------------------------------------------------- What the guide says

  void SetIlsabet() override { RefreshGuide(); }

  void RefreshGuide() {
    if (_step != Finished) SayAboutStep(_step);
  }
  // The step is a parameter because it may differ from _step: when the week is found empty, the
  // introduction is repeated although the state stays FillingTheWeek.
  void SayAboutStep(int step) {
    const char* key =
        step == FirstFlight ? "Popup/Tuto/Planning/Introduction" : "Popup/Tuto/Planning/FillPlanningExplanation";
    // The text waits one frame. The slot holds one timer, so when two texts are asked for within a
    // frame, the later one is shown.
    _guide.Set(Timer(Frames(1)) | Subscribe([this, key] {
                 IlsabetHelp::Display(dialogType, Translation(key),
                                      {.effectDuration = IlsabetHelp::TypingSpeed, .cutIlsabet = true});
               }));
  }

  // ---------------------------------------------------------------- From the first flight to the end

  void GoToNextStep() {
    // Leaving the first state needs no look at the week: the caller has just seen a flight added,
    // or found earlier progress in the profile.
    if (_step == FirstFlight) {
      _step = FillingTheWeek;
      Footer::Enable(true);
      return RefreshGuide();
    }
    const Planning& week = *_planningWeeklyFlights->Planning();
    // The state stays FillingTheWeek, so the footer remains usable and the player can press finish
    // again once he has added a flight.
    if (week.WeekFlights.All().empty()) return SayAboutStep(FirstFlight);  // he has deleted them all again
    _step = Finished;
    NextFlightPopup& nextFlight = *NextFlightPopupManager::NextFlightPopup();
    nextFlight.Open(week);
    // The step ends when this popup is closed, not when finish is pressed.
    _nextFlightClosed.Set(nextFlight.OnClose.Add([this] { Advance(); }));
  }

  void Advance() override {
    TrackingTools::TrackEvent("step20_schedule_ended", "auto_schedule", _didSelectAutoSchedule);
    // The popup belongs to its manager and outlives this step, so the subscription goes before the
    // step is left; a later closing must not advance the tutorial again.
    _nextFlightClosed.Clear();
    TutoMapDisplay::Advance();
  }

  // ---------------------------------------------------------------- The footer

  void SetFooter() override {
    TutoMapDisplay::SetFooter();
    // Ties a footer button to a method of this class. A press during a running operation of the
    // grid is dropped, not kept for later.
    const auto whenIdle = [this](Signal<>& button, void (TutoPlanning::*action)()) {
      button.Add(Disposable(), [this, action] {
        if (!_planningWeeklyFlights->OperationInProgress()) (this->*action)();
      });
    };
    whenIdle(AutoPlanningButton::OnPopupDisplay(), &TutoPlanning::DisplayAutoPlanningPopup);
    whenIdle(PlanningDeleteButton::OnPlanningDeleteAction(), &TutoPlanning::DisplayDeletePlanningPopup);
    whenIdle(PlanningFinishButton::OnPlanningFinishPressed(), &TutoPlanning::Finish);
    // Off until the first flight is there; GoToNextStep turns it on.
    Footer::Enable(false);
  }

  void DisplayAutoPlanningPopup() {
    TrackingTools::TrackEvent("step19_4_schedule_auto");
    _autoPlanningPopup->Open();
    _autoPlanningPopup->SetAvailabilities(_myManager->_lineInfo->remainingDemand);
  }

  void DisplayDeletePlanningPopup() {
    // Both answers are set before the popup opens. The first empties the week, after which finish
    // leads back to the introduction; the second just closes the popup.
    _deletePlanningPopup->SetAction1([this] { _planningWeeklyFlights->DeleteAllFlights(); });
    _deletePlanningPopup->SetAction2([this] { _deletePlanningPopup->Close(); });
    _deletePlanningPopup->Open();
  }

  // The event is sent for each press that gets through, even when the week turns out empty and the
  // step doesn't end.
  void Finish() {
    TrackingTools::TrackEvent("step19_5_schedule_finish");
    GoToNextStep();
  }

  Ref<PlanningWeeklyFlights> _planningWeeklyFlights;
  Ref<Engine::Object> _selectLineObject;
  Ref<PlanningWeeklyFlightLineElement> _planningWeeklyFlightLineElement;
  Ref<PlanningAutoPlanningPopup> _autoPlanningPopup;
  Ref<ConfirmationPopup> _deletePlanningPopup;

  // One of the values of the enum above. It goes forward by one at a time, and back to FirstFlight
  // in Init.
  int _step = FirstFlight;
  bool _didSelectAutoSchedule = false;
  LifetimeSlot _guide;
  LifetimeSlot _nextFlightClosed;
};
COMPONENT(TutoPlanning)

}  // namespace
