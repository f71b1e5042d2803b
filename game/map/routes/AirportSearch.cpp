/*
 * Turns typed text into airport suggestions and hands the pick to the derived view. Candidates are
 * filtered by code, name and city, put in order and given a highlighted text; once picked, that
 * text loses its highlighting to become the label.
 */
#include "game/map/routes/AirportSearch.h"

#include "game/world/DUVContainer.h"

auto AirportSelectionAutoCompleteView::CreateItemsFromInput(const std::string& input) -> std::vector<Entry> {
  const auto isIn = [&](const std::string& text) { return Engine::ContainsIgnoringCaseAndAccents(text, input); };
  // The code must equal the whole input, apart from case, while a part of the name is enough.
  const auto isOtherwiseCalled = [&](const Ptr<Airport>& airport) {
    return ToLower(airport->IATA()) != ToLower(input) && !isIn(airport->Name());
  };
  auto matches = Single<DUVContainer>().GetOnlyActiveOrOwnedAirports();
  // Airports that match by city alone stay for now. They are given up only if more than MaxResults
  // are left.
  std::erase_if(matches, [&](const auto& airport) { return isOtherwiseCalled(airport) && !isIn(airport->City()); });
  // Else "lon" would lose Heathrow to Longview.
  if (std::ssize(matches) > Suggestions::MaxResults) std::erase_if(matches, isOtherwiseCalled);
  Suggestions::Order(matches, input, [](const Ptr<Airport>& airport) { return std::string_view(airport->IATA()); });
  return Suggestions::From(matches, [&](const Ptr<Airport>& airport) { return CreateTextFromData(airport, input); });
}

std::string AirportSelectionAutoCompleteView::CreateTextFromData(const Ptr<Airport>& data,
                                                                 const std::string& input) const {
  return data ? HighlightMatchingSearch(data->IATA() + " - " + data->Name(), input) : "";
}

void AirportSelectionAutoCompleteView::OnItemSelected(const std::string& text, const Ptr<Airport>& data) {
  AutocompleteInput::OnItemSelected(text, data);
  // The derived view is told after the base class has dealt with the pick; the data may be null.
  OnAirportSelected(data);
}

std::optional<std::string> AirportSelectionAutoCompleteView::GetLabelText(const std::string& text,
                                                                          const Ptr<Airport>& data) const {
  return data ? RemoveHighlight(text) : Translation("InteractiveMap/Departure/Name");
}

void AirportSelectionAutoCompleteView::OnAirportChanged(const Ptr<Airport>& airport) {
  airport ? SetInput(airport->IATA(), airport) : ClearInput(true);
}
