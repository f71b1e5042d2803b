/*
 * Narrows down and sorts the routes offered for planning. The footer's country and duration
 * buttons are followed into two fields, which the filter steps read; each step takes a list and
 * returns what is left of it. Reset sets both fields to let all routes through.
 */
#include "game/planning/popups/LinePlanningFilter.h"

#include "game/ui/footers/FooterDataLists.h"

std::string SortableLinePlanning::GetName() const {
  return Join({LineInfo->name, LineInfo->airportName, LineInfo->nameCountryDestination}, " - ");
}

void LinePlanningFilterHandler::AddFooterButtonsListeners() {
  FilterHandler::AddFooterButtonsListeners();
  Follow(FooterSelectCountryButton::OnCountryChanged(), _destinationCountryId);
  Follow(FooterSelectDurationButton::OnDurationChanged(), _currentDuration);
}

void LinePlanningFilterHandler::Reset() {
  FilterHandler::Reset();
  _destinationCountryId = AllCountries;
  _currentDuration.reset();
}

auto LinePlanningFilterHandler::PrepareForFilter(List content) const -> List {
  if (!_currentDuration) return content;
  return Kept(std::move(content), [range = *_currentDuration](const SortableLinePlanning& item) {
    const LineInfoAgenda& line = *item.LineInfo;
    // Both ends of the range count as inside. Unreachable routes are dropped only while a duration
    // is chosen.
    return line.reachable && line.duration >= range.MinimumDuration && line.duration <= range.MaximumDuration;
  });
}

auto LinePlanningFilterHandler::FilterByCategory(List content) const -> List {
  if (_destinationCountryId == AllCountries) return content;
  return Kept(std::move(content),
              [this](const SortableContent& item) { return item.GetCategory() == _destinationCountryId; });
}

auto LinePlanningFilterHandler::FilterByType(List content) const -> List {
  const auto opening = [](const SortableLinePlanning& item) { return item.LineInfo->openingDate.Ticks(); };
  const auto duration = [](const SortableLinePlanning& item) { return item.LineInfo->duration; };
  const auto name = &SortableContent::GetName;
  // One helper serves all four classes through a pointer to member, with the highest demand on the
  // item's current day first.
  const auto mostLeft = [](int Demand::*travelClass) {
    return Down([travelClass](const SortableLinePlanning& item) {
      return item.LineInfo->remainingDemand.at(static_cast<std::size_t>(item.currentDay)).*travelClass;
    });
  };
  // The orders carry no key, so their place in this list is what ties them to a sort type.
  return SortedByType(std::move(content),
                      {Down(opening), Down(duration), Up(duration), Up(name), Down(name), mostLeft(&Demand::eco),
                       mostLeft(&Demand::business), mostLeft(&Demand::first), mostLeft(&Demand::cargo)});
}
