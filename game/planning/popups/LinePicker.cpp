// The third step to a week: which of the routes that the aircraft can fly.
#include "game/planning/popups/LinePicker.h"

#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/PlanningCalls.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/WidgetMarkup.h"
#include "game/planning/popups/LinePlanningFilter.h"
#include "game/planning/popups/NextFlightPopup.h"
#include "game/planning/popups/WeeklyFlightsPopup.h"
#include "game/ui/controls/WeekDayHelper.h"
#include "game/ui/filters/CVPopupWithBigList.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"

// Takes "aircraft".
class PlanningLineSelection
    : public CVPopupWithBigList<PlanningLineElement, Ptr<LineInfoAgenda>, SortableLinePlanning> {
 public:
  // Called by a tapped row. It passes on all lines, including those the list leaves out, with the
  // planning that came in the same reply.
  void OpenPlanning(const Ptr<LineInfoAgenda>& route) const {
    OpenWeeklyFlights(_aircraft, _lines, _planningNode, route);
  }

  FIELDS(PlanningLineSelection, CVPopupWithBigList)
  OPERATIONS(PlanningLineSelection, OpenLineCreation)

 private:
  void InitWithParams(const Parameters& hash) override {
    CVPopupWithBigList::InitWithParams(hash);
    StopWaiting();  // its call has a loader
    _aircraft = hash.Get<Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>>("aircraft");
    RequestLines();
  }

  // The week, and with it the demand, may have changed.
  void StartAfterReset() override {
    CVPopupWithBigList::StartAfterReset();
    // These rows show the demand of the last reply, so they go before the new request is sent and
    // not when it is answered.
    ClearRows();
    RequestLines();
  }

  void RequestLines() {
    Api::PlanningCalls::Lines(WriteNumber(_aircraft->id)) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const APIJSON::PLANNING::AircraftPlanning& reply) {
          // Stored before InitLines, because the sortable elements take the current day from it
          // and the rows their demand.
          _currentDate = reply.GetInGameDateTime();
          NextFlightPopupManager::NextFlightPopup()->SetLastServerDateTime(_currentDate);
          _planningNode = reply.aircraft.plannings;
          InitLines(reply);
        });
  }

  void InitLines(const APIJSON::PLANNING::AircraftPlanning& reply) {
    _lines = Planning::ReadLines(reply.lines);
    // Ordered by country as the player's language sorts it. The sort is stable, so routes to the
    // same country keep the order that ReadLines gave them.
    std::ranges::stable_sort(
        _lines, TextOrder(LocalizationHelper::GetUserLanguagePreference()),
        [](const Ptr<LineInfoAgenda>& line) -> std::string_view { return line->nameCountryDestination; });
    // A copy, so that _lines stays complete while the listed routes are narrowed down.
    Planning::Lines listed = _lines;
    std::erase_if(listed, [](const Ptr<LineInfoAgenda>& line) { return !line->isFreezable; });

    const Ref countries = Footer::Find<FooterSelectCountryButton>();
    bool hasNewCountry = false;
    for (const auto& line : listed) {
      // The |= calls AddCountry for each line even when the flag is already true; a
      // short-circuiting || would stop adding after the first new country. The button is then
      // refreshed once at most.
      hasNewCountry |= countries->AddCountry(line->idCountryDestination, line->nameCountryDestination);
    }
    if (hasNewCountry) countries->UpdateFilterValues();
    InitializeFilterData(listed);
  }

  void OpenLineCreation() {
    PopupOpener::HashOpenLineCreationContinentSelection({{"hub", _aircraft->Hub()}, {"aircraft", _aircraft}});
  }

  FilterHandler<SortableLinePlanning>& GetFilter() override { return _filter; }
  Sortable NewSortableElement(const Ptr<LineInfoAgenda>& line) const override {
    // The day comes from the game's date in the last reply, not from the device's clock.
    return Make<SortableLinePlanning>(line, WeekDayHelper::GetDayIndex(_currentDate.DayOfWeek()));
  }
  void InitNewFilteredItem(PlanningLineElement& row, const Sortable& item) override {
    // All routes belong to the aircraft's hub here, so each row gets the same status.
    row.Init(*this, item->LineInfo, _currentDate, HubStatusOf(*_aircraft));
  }

  LinePlanningFilterHandler _filter;
  Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile> _aircraft;
  DateTime _currentDate;   // in the game, at the last reply
  Planning::Lines _lines;  // also those that aren't listed
  Planning::Nodes _planningNode;
};
COMPONENT(PlanningLineSelection)

// ---------------------------------------------------------------- A row

COMPONENT(PlanningLineElement)

void PlanningLineElement::Init(PlanningLineSelection& selection, Ptr<LineInfoAgenda> line, const DateTime& currentDate,
                               HubStatus hubStatus) {
  // Only this overload sets the selection, and OpenPlanning needs it to react to a tap.
  _planningLineSelection = &selection;
  Init(std::move(line), currentDate, hubStatus);
}

void PlanningLineElement::Init(Ptr<LineInfoAgenda> line, const DateTime& currentDate, HubStatus hubStatus) {
  // Has to be set before DisplayDemandInfo, which asks UpdateDemand whether this status shows
  // demand at all.
  _hubStatus = hubStatus;
  _line = std::move(line);
  _lineView->Show(*_line);
  SubsidiaryDisplay::InitAll(_subsidiaryDisplays, hubStatus);
  DisplayDemandInfo(currentDate);
}

void PlanningLineElement::DisplayDemandInfo(const DateTime& currentDate) {
  // With any other status, the labels and _content are left as they are.
  if (!UpdateDemand()) return;
  // The brackets are the label's markup for starting and ending a colour. Zero counts as green: -3
  // gives [FE070F]-3[-] and 0 gives [00F616]0[-].
  const auto colored = [](int seats) { return Format("[{0}]{1}[-]", seats < 0 ? "FE070F" : "00F616", seats); };
  const Demand& left =
      _line->remainingDemand.at(static_cast<std::size_t>(WeekDayHelper::GetDayIndex(currentDate.DayOfWeek())));
  _seatsInfoLabel->SetText(Join({colored(left.eco), colored(left.business), colored(left.first)}, "/"));
  CVTools::SetNumberTextAndColor(*_cargoInfoLabel, left.cargo, " t", {.withColor = true, .zeroIsBase = true});
  // The parent is switched and not just the label, so what surrounds the number goes with it when
  // the airline has no cargo.
  _cargoInfoLabel->Object()->Parent()->SetActive(Single<AirlineInfo>().HasCargo());
  _content->SetActive(true);
}

void PlanningLineElement::OpenPlanning() {
  if (_planningLineSelection) _planningLineSelection->OpenPlanning(_line);
}
