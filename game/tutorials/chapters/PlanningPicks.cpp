// The way to the first week: the player taps his hub, its aircraft and the aircraft's route, one card after the other.
#include "game/api/DuvCalls.h"
#include "game/api/PlanningCalls.h"
#include "game/planning/popups/AircraftPicker.h"
#include "game/planning/popups/HubPicker.h"
#include "game/planning/popups/LinePicker.h"
#include "game/planning/popups/NextFlightPopup.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/chapters/BackAfterError.h"
#include "game/tutorials/firstrun/ATutoElement.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/world/DUVContainer.h"

namespace {

using APIJSON::DUV_HUBS::HubStatus;

// One card, and the guide's word on it. A tap on the card leads on.
class PlanningPick : public TutoMapDisplay {
 public:
  FIELDS(PlanningPick, TutoMapDisplay)

 protected:
  // Called by each step in its Init. The card's button then answers to the tutorial alone, and a
  // tap is ignored unless this step is the current one, so a second tap can't skip the next card.
  void LeadOnBy(const ListElement& card) {
    card.Object()->Require<Engine::Button>().TakeOverClicks(Lifetime(), [this] {
      if (IsCurrentStep()) Advance();
    });
  }

 private:
  bool NextPopupShouldDisplayBackground() const override { return false; }
  bool DisplayTransparentBackground() const override { return true; }

  // Shared by the three steps; the key in _localizationKey decides which text appears.
  void SetIlsabet() override {
    IlsabetHelp::Display(dialogType, Translation(_localizationKey), {.effectDuration = IlsabetHelp::TypingSpeed});
  }
};

// ---------------------------------------------------------------- The hub

class TutoPlanningHubSelection : public PlanningPick {
  Ref<PlanningHubElement> _hubElement;
  FIELDS(TutoPlanningHubSelection, PlanningPick, _hubElement)

  void Init() override {
    PlanningPick::Init();
    LeadOnBy(*_hubElement);
    // Hubs that are already loaded save the request. This path doesn't store an id in the manager;
    // the aircraft step looks it up if it is missing.
    if (const auto& hubs = Single<DUVContainer>().Hubs().Value(); !hubs.empty()) return ShowHub(hubs.front());
    Api::DuvCalls::Hubs() | SubscribeWithDefaultErrorAndRetryPopup(
                                Disposable(),
                                [this](const APIJSON::DUV_HUBS::HubsListResult& reply) {
                                  // Without a hub the card still has to stop loading, so it is
                                  // given null and the id in the manager stays untouched.
                                  if (reply.hubList.empty()) return ShowHub(nullptr);
                                  // The first hub of the list is the one shown, and its id is what
                                  // the next step asks aircraft for.
                                  _myManager->_hubId = reply.hubList.front()->id;
                                  ShowHub(reply.hubList.front());
                                },
                                BackAfterError(Lifetime()));
  }

  // The pointer may be null, after an empty reply. The card is filled before its loading state
  // ends.
  void ShowHub(const Ptr<APIJSON::DUV_HUBS::Hub>& hub) const {
    _hubElement->Init(hub);
    _hubElement->EndLoading();
  }

  void Advance() override {
    PlanningPick::Advance();
    TrackingTools::TrackEvent("step17_schedule_hub_step");
  }
};
COMPONENT(TutoPlanningHubSelection)

// ---------------------------------------------------------------- Its aircraft

class TutoPlanningAircraftSelection : public PlanningPick {
  using AircraftList = APIJSON::DUV_AIRCRAFT::AircraftsListResult;

  Ref<PlanningAircraftElement> _aircraftElement;
  FIELDS(TutoPlanningAircraftSelection, PlanningPick, _aircraftElement)

  void Init() override {
    PlanningPick::Init();
    LeadOnBy(*_aircraftElement);
    // Happens when the hub came from the container, since that path shows it without storing the
    // id. The request below needs it.
    if (_myManager->_hubId < 0) _myManager->RefreshHubIdUsingDUVData();
    Api::DuvCalls::AllAircraftOptimized(_myManager->_hubId) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [this](const AircraftList& reply) { OnAircraft(reply); }, BackAfterError(Lifetime()));
  }

  // Takes the first aircraft of the reply. Its skin has to be loaded before the card is filled, so
  // a missing one puts another request in between.
  void OnAircraft(const AircraftList& reply) {
    if (reply.aircraftList.empty()) {
      ErrorPopup::DisplayErrorFromServer(reply);
      // The way back waits until the player has closed the message. The action captures the
      // manager and not this step, so it doesn't depend on the step still being there.
      return ErrorPopup::Instance().AddActionOnClose([manager = _myManager] { manager->GoToPrevSlide(); });
    }
    // Kept in the manager for the steps that follow: the explanation and the planning read the
    // profile, the route card needs the id. The reference is to the stored pointer, not to the one
    // in the reply.
    const auto& aircraft = _myManager->_aircraftProfile = reply.aircraftList.front();
    _myManager->_aircraftId = aircraft->id;
    // With the skin at hand the card appears at once; otherwise ShowAircraft runs when the skins
    // have arrived.
    if (_myManager->AircraftSkinIsLoaded(aircraft->as_id)) return ShowAircraft();
    Api::DuvCalls::Skins() | SubscribeWithDefaultErrorAndRetryPopup(
                                 Lifetime(), [this] { ShowAircraft(); }, BackAfterError(Lifetime()));
  }

  // Reads the profile from the manager, so OnAircraft must have stored it first.
  void ShowAircraft() const {
    _aircraftElement->Init(SortableAircraftPlanning(_myManager->_aircraftProfile), false, HubStatus::Normal);
    _aircraftElement->EndLoading();
  }

  void Advance() override {
    TrackingTools::TrackEvent("step18_schedule_aircraft");
    PlanningPick::Advance();
  }
};
COMPONENT(TutoPlanningAircraftSelection)

// ---------------------------------------------------------------- Its route

class TutoPlanningLineSelection : public PlanningPick {
  Ref<PlanningLineElement> _lineElement;
  FIELDS(TutoPlanningLineSelection, PlanningPick, _lineElement)

  void Init() override {
    PlanningPick::Init();
    LeadOnBy(*_lineElement);
    // Below zero no aircraft has been chosen, so there is nothing to ask for; the card shows the
    // line the manager holds, if it has one.
    if (_myManager->_aircraftId < 0) return ShowLine();
    Api::PlanningCalls::Lines(WriteNumber(_myManager->_aircraftId)) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [this](const APIJSON::PLANNING::AircraftPlanning& reply) { OnLines(reply); },
            BackAfterError(Lifetime()));
  }

  // Like OnAircraft: an empty list shows a message and goes back when it is closed, otherwise the
  // first entry is taken.
  void OnLines(const APIJSON::PLANNING::AircraftPlanning& reply) {
    if (reply.lines.empty()) {
      return ErrorPopup::DisplayErrorWithContent(
                 Format("No line could be found for the aircraft of id: {0}", _myManager->_aircraftId))
          .AddActionOnClose([manager = _myManager] { manager->GoToPrevSlide(); });
    }
    // Stored before ShowLine, which reads this time back from the popup to fill the card.
    NextFlightPopupManager::NextFlightPopup()->SetLastServerDateTime(reply.GetInGameDateTime());
    // This node and the line below are what TutoPlanning::Init later builds its week from.
    _myManager->planningNode = reply.aircraft.plannings;
    _myManager->_lineInfo = Make<LineInfoAgenda>(reply.lines.front());
    ShowLine();
  }

  // Without a line the card stays unfilled, but its loading state ends all the same.
  void ShowLine() const {
    if (const auto& line = _myManager->_lineInfo) {
      _lineElement->Init(line, NextFlightPopupManager::NextFlightPopup()->LastServerDateTime(), HubStatus::Normal);
    }
    _lineElement->EndLoading();
  }

  void Advance() override {
    PlanningPick::Advance();
    TrackingTools::TrackEvent("step19_schedule_route");
  }
};
COMPONENT(TutoPlanningLineSelection)

}  // namespace
