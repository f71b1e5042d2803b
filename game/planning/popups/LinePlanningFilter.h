/*
 * Wraps routes so that a filtered list can hold and sort them, and narrows such a list by
 * destination country and by round-trip time. Both choices are kept here, and a new one is handed
 * to Change together with the field that it belongs to.
 */
#pragma once

#include <optional>

#include "game/ui/filters/FilterHandler.h"
#include "game/ui/footers/FooterLists.h"
#include "game/world/models/LineInfoAgenda.h"

struct SortableLinePlanning : SortableContent {
  explicit SortableLinePlanning(Ptr<LineInfoAgenda> line, int day = 0) : LineInfo(std::move(line)), currentDay(day) {}
  std::string GetName() const override;
  int GetID() const override { return LineInfo->id; }
  // The destination country serves as the category, so it is the same kind of id as
  // _destinationCountryId.
  int GetCategory() const override { return LineInfo->idCountryDestination; }

  Ptr<LineInfoAgenda> LineInfo;
  int currentDay;  // whose remaining demand counts; Monday is 0
};

// The routes that an aircraft may fly, by country and by the time that a round trip takes.
class LinePlanningFilterHandler : public FilterHandler<SortableLinePlanning> {
 public:
  using Duration = FooterSelectDurationButton::Duration;
  static constexpr int AllCountries = -1;

  void OnCountryChanged(int countryId) { Change(_destinationCountryId, countryId); }
  void OnDurationChanged(const std::optional<Duration>& duration) { Change(_currentDuration, duration); }
  void Reset() override;

 private:
  void AddFooterButtonsListeners() override;
  List PrepareForFilter(List content) const override;
  List FilterByCategory(List content) const override;
  List FilterByType(List content) const override;

  int _destinationCountryId = AllCountries;
  // Empty while no duration is chosen, so no value of Duration has to stand for that.
  std::optional<Duration> _currentDuration;
};
