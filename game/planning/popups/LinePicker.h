/*
 * Declares the row that shows one route with the demand left on the current day. Init stores the
 * hub's status and the route, then fills in the demand if that status allows it; UpdateInfo
 * repeats only that last part for a new date, so it has to come after Init.
 */
#pragma once

#include "game/foundation/utils/ListElement.h"
#include "game/planning/popups/PlanningRows.h"
#include "game/ui/network/SubsidiaryDisplay.h"

class PlanningLineSelection;

// A route that can be planned, with the demand that is left today: "planning/popups/routecard" and "routeline".
class PlanningLineElement : public ListElement {
 public:
  using HubStatus = APIJSON::DUV_HUBS::HubStatus;

  void Init(PlanningLineSelection& selection, Ptr<LineInfoAgenda> line, const DateTime& currentDate,
            HubStatus hubStatus);
  void Init(Ptr<LineInfoAgenda> line, const DateTime& currentDate, HubStatus hubStatus);  // a tap leads nowhere
  // Changes nothing: it only tells whether the hub's status lets the demand be shown.
  bool UpdateDemand() const { return _hubStatus == HubStatus::Normal || _hubStatus == HubStatus::BeingFrozen; }
  void UpdateInfo(const DateTime& currentDate) { DisplayDemandInfo(currentDate); }
  void OpenPlanning();

  FIELDS(PlanningLineElement, ListElement, _lineView, _seatsInfoLabel, _cargoInfoLabel, _content, _subsidiaryDisplays)
  OPERATIONS(PlanningLineElement, OpenPlanning)

 private:
  void DisplayDemandInfo(const DateTime& currentDate);

  Ref<PlanningLineView> _lineView;
  Ref<Engine::Label> _seatsInfoLabel;
  Ref<Engine::Label> _cargoInfoLabel;
  Ref<Engine::Object> _content;  // around the demand
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;

  HubStatus _hubStatus = HubStatus::Normal;
  Ptr<LineInfoAgenda> _line;
  // Stays empty after the shorter Init, so OpenPlanning checks it first.
  Ref<PlanningLineSelection> _planningLineSelection;
};
