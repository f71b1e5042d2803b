// What stands behind "ui/demo/pickers".
#include "game/ui/demo/DemoWorld.h"
#include "game/ui/pickers/AutoCompleteList.h"
#include "game/ui/pickers/AutocompleteInput.h"

namespace {

// Builds a new list on each call, in the order of the sample, so a caller may filter or sort its
// copy freely. The three pickers below all use it and therefore offer the same strings.
std::vector<std::string> AirportNames(const Component& component) {
  std::vector<std::string> names;
  for (const auto& airport : DemoWorldOf(component).airports) names.push_back(airport->i + " - " + airport->ct);
  return names;
}

class DemoAirportDropdown : public DropdownButton<std::string> {
  FIELDS(DemoAirportDropdown, DropdownButton<std::string>)

  void OnStart() override {
    std::vector<LocalizedDataOf<std::string>> entries;
    // The name serves both as the value and as the text shown for it.
    for (const std::string& name : AirportNames(*this)) entries.push_back({name, name});
    SetItems(entries);
  }
};
COMPONENT(DemoAirportDropdown)

class DemoAirportInput : public AutocompleteInput<std::string> {
  FIELDS(DemoAirportInput, AutocompleteInput<std::string>)

  std::vector<Entry> CreateItemsFromInput(const std::string& input) override {
    std::vector<std::string> names = AirportNames(*this);
    // Names without a match go first, so only the remaining ones are ordered and turned into
    // entries.
    std::erase_if(names, [&](const std::string& name) { return !Engine::ContainsIgnoringCase(name, input); });
    // The elements are the very strings to compare, hence the identity as projection.
    Suggestions::Order(names, input, std::identity());
    // The input is passed along with each name, so the entry's text can depend on what was typed.
    return Suggestions::From(names, [&](const std::string& name) { return CreateTextFromData(name, input); });
  }
};
COMPONENT(DemoAirportInput)

class DemoAirportSearch : public StringAutoCompleteDataHolder {
  // Hands over the whole list once at the start; unlike DemoAirportInput, it doesn't filter by
  // itself.
  FIELDS(DemoAirportSearch, StringAutoCompleteDataHolder)

  void OnStart() override { SetListOfPotentialElements(AirportNames(*this)); }
};
COMPONENT(DemoAirportSearch)

}  // namespace
