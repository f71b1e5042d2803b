#pragma once

#include "game/foundation/utils/ListElement.h"
#include "game/planning/popups/PlanningRows.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/filters/AircraftFilters.h"
#include "game/ui/network/SubsidiaryDisplay.h"

class PlanningAircraftSelection;

// An aircraft that can be planned, and how much of its week it flies: "planning/popups/aircraftcard" and
// "aircraftline".
class PlanningAircraftElement : public ListElement {
 public:
  using HubStatus = APIJSON::DUV_HUBS::HubStatus;

  void Init(PlanningAircraftSelection& selection, const SortableAircraftPlanning& item, bool detailedInfo,
            HubStatus hubStatus);
  // A tap leads nowhere.
  void Init(const SortableAircraftPlanning& item, bool detailedInfo, HubStatus hubStatus);
  void OpenPlanningLineSelection();

  FIELDS(PlanningAircraftElement, ListElement, _aircraftName, _aircraftTexture, _utilizationGauge, _capacity, _category,
         _subsidiaryDisplay)
  OPERATIONS(PlanningAircraftElement, OpenPlanningLineSelection)

 private:
  void ShowLivery() const;

  Ref<Engine::Label> _aircraftName;
  Ref<Engine::RawImage> _aircraftTexture;  // of a card
  Ref<UIGauge> _utilizationGauge;
  Ref<AircraftCapacityView> _capacity;
  Ref<Engine::Label> _category;  // of a line
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;

  Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile> _aircraft;
  Ref<PlanningAircraftSelection> _planningAircraftSelection;
};
