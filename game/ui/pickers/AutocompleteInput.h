#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/InputField.h"
#include "game/ui/pickers/DropdownButton.h"
#include "game/ui/pickers/Suggestions.h"

// What auto-complete inputs have in common, whatever they propose.
class AutocompleteInputBase : public Component {
 public:
  static std::string HighlightMatchingSearch(std::string_view text, std::string_view search, bool ignoreCase = true);
  static std::string RemoveHighlight(std::string_view text);

  // What is saved comes back when the player leaves the field without picking anything.
  void SetLabelText(const std::string& text, bool saveLastLabel);
  void ClearInput(bool saveLastLabel);
  void ApplyLastLabel();

  FIELDS(AutocompleteInputBase, Component, _input, _autocompleteDropdown, _label)

 protected:
  void OnCreated() override;  // overriding ones call this first
  virtual int MinLetterCountInput() const { return Suggestions::MinLetterCount; }
  virtual void SubmittedEmpty() { ClearInput(true); }

  void TakeChoice(const std::optional<std::string>& label);

  Ref<Engine::InputField> _input;  // by themselves, these are the ones on or below its object
  Ref<UIPopupListCustom> _autocompleteDropdown;

 private:
  virtual void AddItemsFromInput(const std::string& input) = 0;
  virtual void OnPicked(const std::string& text) = 0;
  void OnSubmit();
  void DisplayAutoCompletion();
  void OnListClosed();
  void ShowLabel(bool shown);

  Ref<Engine::Label> _label;              // "Choice": takes the place of what was typed
  std::optional<std::string> _lastLabel;  // none: the field was cleared
  bool _hasSelectedItem = false;
};

// The player types a few letters, leaves the field and picks one of the matches. An empty T is "none".
//
//   class AirportSearch : public AutocompleteInput<Ptr<Airport>> {
//     std::vector<Entry> CreateItemsFromInput(const std::string& input) override {
//       return Suggestions::From(Matching(input), [&](const auto& airport) { return CreateTextFromData(airport, input);
//       });
//
//   <object name="Departure" template="ui/pickers/autocomplete" key="Map/Departure"><AirportSearch/></object>
template <class T>
class AutocompleteInput : public AutocompleteInputBase {
 public:
  using Entry = LocalizedDataOf<T>;

  // Shows an entry as if it had been picked, and tells nobody.
  void SetInput(const std::string& input, const T& data) {
    _input->SetText(input, false);
    SetLabelText(GetLabelText(CreateTextFromData(data, input), data).value_or(""), true);
  }

  FIELDS(AutocompleteInput, AutocompleteInputBase)

 protected:
  virtual std::vector<Entry> CreateItemsFromInput(const std::string& input) = 0;
  virtual std::string CreateTextFromData(const T& data, const std::string& input) const {
    return HighlightMatchingSearch(OwnTextOf(data), input);
  }
  // Overriding ones call this first.
  virtual void OnItemSelected(const std::string& text, const T& data) { TakeChoice(GetLabelText(text, data)); }
  // None clears the field.
  virtual std::optional<std::string> GetLabelText(const std::string& text, const T& data) const {
    return data == T{} ? std::nullopt : std::optional(text);
  }

 private:
  void AddItemsFromInput(const std::string& input) final {
    for (Entry& entry : CreateItemsFromInput(input)) {
      _autocompleteDropdown->AddItem(std::move(entry.Text), std::move(entry.Data));
    }
  }
  void OnPicked(const std::string& text) final { OnItemSelected(text, _autocompleteDropdown->template Data<T>()); }
};
