#pragma once

#include "game/foundation/utils/ListElement.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"

// A hub whose aircraft can be planned: "planning/popups/hubcard" and "hubline".
class PlanningHubElement : public ListElement {
 public:
  void Init(const Ptr<APIJSON::DUV_HUBS::Hub>& hub);
  void SelectHub();

  FIELDS(PlanningHubElement, ListElement, _airport, _tax, _subsidiaryDisplay)
  OPERATIONS(PlanningHubElement, SelectHub)

 private:
  Ref<HubAirportInfoView> _airport;  // flag, code and city, name, category
  Ref<Engine::Label> _tax;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;
  Ptr<APIJSON::DUV_HUBS::Hub> _hub;
};
