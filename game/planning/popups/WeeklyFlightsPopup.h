/*
 * Lets other screens open the weekly flights with a single function, and declares the rows of that
 * screen's side panel. The popup class is only announced here, so callers do not depend on how it
 * is built. A row gets its route and its popup in Init, shows the demand of the route, and passes
 * a tap on to the popup through SelectLine.
 */
#pragma once

#include "game/planning/popups/PlanningRows.h"
#include "game/planning/week/Planning.h"

// "Planning Weekly Flights", for one of these routes.
void OpenWeeklyFlights(const Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>& aircraft, const Planning::Lines& lines,
                       const Planning::Nodes& plannings, const Ptr<LineInfoAgenda>& currentLine);

class PlanningWeeklyFlightsPopup;

// A route of the side panel, with the share of its week's demand that is served: "planning/popups/weekroute".
class PlanningWeeklyFlightLineElement : public Component {
 public:
  void Init(PlanningWeeklyFlightsPopup& popup, Ptr<LineInfoAgenda> line);
  // Sets the route alone. UpdateDemandInfo needs no more than that, but SelectLine also needs the
  // popup, which only Init provides.
  void TutoInit(Ptr<LineInfoAgenda> line) { _line = std::move(line); }
  const Ptr<LineInfoAgenda>& Line() const { return _line; }

  void UpdateDemandInfo();
  void SelectLine(bool closeLineSelection);
  void UnselectLine() { _selectionSprite->SetActive(false); }

  FIELDS(PlanningWeeklyFlightLineElement, Component, _lineView, _ecoWeaklyDemandLabel, _businessWeaklyDemandLabel,
         _firstWeaklyDemandLabel, _cargoContainer, _cargoWeaklyDemandLabel, _selectionSprite)

 private:
  // The member pointer picks the field of Demand, so that one method serves all three travel
  // classes.
  void ShowServedShare(Engine::Label& label, int Demand::*travelClass) const;

  Ref<PlanningLineView> _lineView;
  Ref<Engine::Label> _ecoWeaklyDemandLabel;
  Ref<Engine::Label> _businessWeaklyDemandLabel;
  Ref<Engine::Label> _firstWeaklyDemandLabel;
  Ref<Engine::Object> _cargoContainer;
  Ref<Engine::Label> _cargoWeaklyDemandLabel;
  Ref<Engine::Object> _selectionSprite;

  Ptr<LineInfoAgenda> _line;
  Ref<PlanningWeeklyFlightsPopup> _planningWeeklyFlightsPopup;
};
