#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/ui/pickers/AutocompleteInput.h"
#include "game/world/records/Airports.h"

// Finds an airport by its code, or by a part of its name. Each mode says what a pick means.
class AirportSelectionAutoCompleteView : public AutocompleteInput<Ptr<APIJSON::DUV_WORLD::Airport>> {
 public:
  FIELDS(AirportSelectionAutoCompleteView, AutocompleteInputBase)

 protected:
  using Airport = APIJSON::DUV_WORLD::Airport;

  virtual void OnAirportSelected(const Ptr<Airport>& airport) = 0;  // none: the line that says "no results"
  void OnAirportChanged(const Ptr<Airport>& airport);               // in another way than through this field

 private:
  std::vector<Entry> CreateItemsFromInput(const std::string& input) override;
  std::string CreateTextFromData(const Ptr<Airport>& data, const std::string& input) const override;
  void OnItemSelected(const std::string& text, const Ptr<Airport>& data) override;
  std::optional<std::string> GetLabelText(const std::string& text, const Ptr<Airport>& data) const override;
};
