/*
 * Fills the parts that several planning lists share: a route's destination with its round trip,
 * and an aircraft's seats and hold. Each Show writes its labels anew from the object it gets and
 * keeps no reference to it, so it has to be called again when the data changes.
 */
#include "game/planning/popups/PlanningRows.h"

#include "game/foundation/text/Dates.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/ui/network/AirportViews.h"
#include "game/world/AirlineInfo.h"

COMPONENT(PlanningLineView)
COMPONENT(AircraftCapacityView)

APIJSON::DUV_HUBS::HubStatus HubStatusOf(const APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile& aircraft) {
  const auto hub = aircraft.Hub();
  return hub ? hub->Status() : APIJSON::DUV_HUBS::HubStatus::Normal;
}

void PlanningLineView::Show(const LineInfoAgenda& line) {
  ShowFlag(line.CountryFlagPath(), *_flagTexture);
  _category->SetCategoryTexture(line.AirportCategory());
  // Only the last word of the route's name is kept; a name without spaces shows whole.
  _lineNameLabel->SetText(Format("{0} - [FDF9C5FF]{1}[-]", Split(line.name, " ").back(), line.cityEnd));
  _airportNameLabel->SetText(line.airportName);
  _roundtripLabel->SetText(CVTools::FormatTime(TimeSpan(0, 0, line.duration)));
}

void AircraftCapacityView::Show(const APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile& aircraft) {
  const int seats = aircraft.se + aircraft.sb + aircraft.sf;
  const bool hasCargo = Single<AirlineInfo>().HasCargo();
  _seatsInfoLabel->SetText(
      DomainFormatter::FormatSeats(aircraft.se, aircraft.sb, aircraft.sf, "{0} ({1} / {2} / {3})"));
  _cargoInfoLabel->SetText(Format("{0} t", aircraft.sp));
  // An aircraft with neither seats nor hold still keeps one box: the cargo box if the airline has
  // cargo, otherwise the seat box.
  _seatsInfoLabel->Object()->Parent()->SetActive(seats > 0 || !hasCargo);
  _cargoInfoLabel->Object()->Parent()->SetActive(hasCargo && (seats == 0 || aircraft.sp > 0));
}
