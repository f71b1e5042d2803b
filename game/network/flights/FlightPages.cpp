/*
 * Pages through the flights of a route on one day and keeps count of the demand that they leave. A
 * pull at the end of the list asks for the next page, one at its start for the first; Request
 * fetches it and ShowPage rebuilds the rows. The running total goes from page to page, so pages
 * must be shown in order from the first. Derived popups supply the day and fill each row, and
 * RouteFlightRow remembers the aircraft so that its buttons can open details, incidents or
 * planning.
 */
#include "game/network/flights/FlightPages.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/LineCalls.h"
#include "game/api/PlanningCalls.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"

COMPONENT(PaxRepartition)

// ---------------------------------------------------------------- Figures

template <class Write>
void PaxRepartition::Show(const Demand& figures, Write write, const std::string& cargoUnit) {
  // The writer turns each figure into text; only cargo gets a unit added behind it.
  _economy->SetText(write(figures.eco));
  _business->SetText(write(figures.business));
  _first->SetText(write(figures.first));
  _cargo->SetText(write(figures.cargo) + cargoUnit);
  _cargoHolder->SetActive(Single<AirlineInfo>().HasCargo());
}

void PaxRepartition::ShowPlain(const Demand& figures) {
  const auto write = [](int figure) { return WriteNumber(figure); };
  Show(figures, write, "");
}

void PaxRepartition::ShowGrouped(const Demand& figures) { Show(figures, &Wording::Count<int>, "T"); }

void PaxRepartition::ShowColored(const Demand& figures) {
  const auto write = [](int figure) { return CVTools::FormatNumberWithSeparator(figure, {.addValueColor = true}); };
  // The unit is added outside the writer, so it brings its own colour tags. A cargo of 0 takes the
  // second one, as negative figures do.
  Show(figures, write, figures.cargo > 0 ? "[66ff00]T[-]" : "[fe070f]T[-]");
}

Demand RouteFlights::CapacityOf(const APIJSON::FLIGHT::FlightDetail::Aircraft& aircraft) {
  // Doubled for the way there and back: 100 economy, 20 business and 5 first seats with a payload
  // of 10 give 200, 40, 10 and 20.
  return 2 * Demand(aircraft.seats.eco, aircraft.seats.business, aircraft.seats.first, aircraft.payload);
}

std::string RouteFlights::TimeOfDay(const APIJSON::GLOBAL::DateTime& date) {
  // An afternoon flight at five past two reads "02:05 PM" in English and "14:05" otherwise.
  return CVTools::GetStringFormatedFromDateWithFormat(LocalizationHelper::IsEnglish() ? "hh:mm tt" : "HH:mm",
                                                      CVTools::GetDateTime(date.date));
}

// ---------------------------------------------------------------- From a flight to its aircraft

void RouteFlights::OpenPlanning(Lifetime& lifetime, const Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>& aircraft,
                                int routeId) {
  if (!aircraft) return;
  Api::PlanningCalls::Lines(WriteNumber(aircraft->id)) |
      SubscribeWithDefaultErrorAndRetryPopup(lifetime, [=](const APIJSON::PLANNING::AircraftPlanning& reply) {
        std::vector<Ptr<LineInfoAgenda>> lines;
        // Stays null if the route isn't among the aircraft's lines; the planning is then opened
        // without a current line.
        Ptr<LineInfoAgenda> current;
        for (const APIJSON::PLANNING::PlanningLine& line : reply.lines) {
          lines.push_back(Make<LineInfoAgenda>(line));
          if (line.id == routeId) current = lines.back();
        }
        Doors::OpenWeeklyPlanning(aircraft, lines, reply.aircraft.plannings, current);
      });
}

void RouteFlightRow::Finish(const ComplexFlightDetail& flight, const Ptr<APIJSON::DUV_HUBS::Hub>& hub, int routeId,
                            SubsidiaryDisplay::FrozenStatus hubStatus) {
  const auto& aircraft = flight.aircraft;
  _aircraftId = aircraft.id;
  _routeId = routeId;
  // The profile needs the model's id, which the flight doesn't carry, so the model is looked up by
  // name. If it is unknown, details and incidents still work by the aircraft's id, and only the
  // planning button does nothing.
  if (const auto model = Single<DUVContainer>().GetModelWithName(aircraft.model.name)) {
    _aircraft = Make<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>(aircraft.id, aircraft.name, aircraft.seats.eco,
                                                                   aircraft.seats.business, aircraft.seats.first,
                                                                   aircraft.payload, hub, model->id);
  }
  SubsidiaryDisplay::InitAll(_subsidiaryDisplays, hubStatus);
}

void RouteFlightRow::GoToAircraftDetails() {
  if (_aircraftId) PopupOpener::HashOpenAircraftDetails({{"id", *_aircraftId}});
}

void RouteFlightRow::GoToIncidents() {
  if (_aircraftId) PopupOpener::HashOpenIncidentsHistoryMyPlane({{"aircraftId", *_aircraftId}});
}

// ---------------------------------------------------------------- Pages

// A page takes the place of the one before, so only a pull turns it: a glide to the end would hide the last rows.
void RouteFlightPages::OnCreated() {
  CVPopupStandard::OnCreated();
  _list.ScrollView().Pulled().Add(Lifetime(), [this](Vector2 beyond) {
    constexpr float meantPull = 60;
    if (beyond.y > meantPull) RequestNextPage();
  });
  _list.GetSpring().PulledBeforeStart().Add(Lifetime(), [this] {
    // Goes to the first page from wherever the list is, not one page back: the total in _carried
    // only adds up forwards.
    if (_currentPage != 1) RequestFirstPage();
  });
}

void RouteFlightPages::RequestNextPage() {
  // The current page moves only when a reply is shown, so a second pull meanwhile asks for the
  // same page again and skips none. After Empty the page count is 0, which blocks this until a
  // first page has come.
  if (_currentPage < _pageCount) Request(_currentPage + 1);
}

void RouteFlightPages::Request(int page) {
  // Drops the reply still awaited, which could otherwise arrive late and replace the page asked
  // for now.
  _request.Clear();
  const std::int64_t day = DayTimestamp();
  // Stores the new day and compares the old one in a single step. On the same day the rows stay
  // until the reply is there.
  if (std::exchange(_day, day) != day) Empty();
  Api::LineCalls::ShowFlight(WriteNumber(_routeId), WriteNumber(day), page) |
      SubscribeWithDefaultErrorAndRetryPopup(
          _request,
          [this, page](const APIJSON::FLIGHT::FlightDetail::Line_ShowFlightsResult& reply) { ShowPage(page, reply); });
}

// What is left of another day would pass for this one's, should the request fail.
void RouteFlightPages::Empty() {
  _pageCount = 0;
  _list.Clear();
  _demandLeft->ShowColored(_dailyDemand);
  for (const auto& line : {_noFlight, _earlierFlights, _moreFlights}) line->SetActive(false);
}

void RouteFlightPages::ShowPage(int page, const APIJSON::FLIGHT::FlightDetail::Line_ShowFlightsResult& reply) {
  _currentPage = page;
  _pageCount = reply.paging.pageCount;
  // The total starts over with the first page; later pages go on from where the one before ended.
  if (page == 1) _carried = {};
  _list.Clear();
  for (const ComplexFlightDetail& flight : reply.flights) {
    Engine::Object& row = *_list.AddSceneObject(*_flightTemplate);
    row.SetName(flight.takeOffTime.date);
    // Counts what the aircraft can carry, not what it did carry, and before the row is told. With
    // a demand of 500 and flights of 200 each, the rows read 300, 100 and -100, even if the third
    // is on the next page.
    _carried = _carried + RouteFlights::CapacityOf(flight.aircraft);
    FillRow(row, flight).InitDemandLeft(_dailyDemand - _carried);
  }
  _demandLeft->ShowColored(_dailyDemand - _carried);
  _noFlight->SetActive(reply.flights.empty());
  _earlierFlights->SetActive(page > 1);
  _moreFlights->SetActive(page < _pageCount);
  _list.Sort();
  _list.ScrollView().Stop();
  _list.ResetPosition();
}
