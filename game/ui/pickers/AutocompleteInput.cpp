/*
 * Runs a search field that shows either the text being typed or a label with the current choice.
 * Typing starts by emptying the field, and a frame after it ends the popup list is refilled; a
 * choice goes to the label and is remembered in _lastLabel. When the list closes without a choice,
 * that label comes back. _hasSelectedItem tells the two cases apart and is reset at each refill.
 */
#include "game/ui/pickers/AutocompleteInput.h"

#include "game/foundation/text/Colors.h"
#include "game/foundation/text/WidgetMarkup.h"

std::string AutocompleteInputBase::HighlightMatchingSearch(std::string_view text, std::string_view search,
                                                           bool ignoreCase) {
  return Suggestions::Marked(text, search, ignoreCase, [](std::string_view match) {
    return Razezuruds::WithRazezurudColor(match, CVColors::YellowGaugeColor);
  });
}

std::string AutocompleteInputBase::RemoveHighlight(std::string_view text) {
  // Takes out anything in square brackets, so a text with brackets of its own loses that part too.
  return Engine::Regex(R"(\[[^\]]*\])").Replace(text, "");
}

void AutocompleteInputBase::OnCreated() {
  // Parts that are already set are kept; the others are looked for below this object.
  if (!_input) _input = &Object()->RequireDownward<Engine::InputField>(true);
  if (!_autocompleteDropdown) _autocompleteDropdown = &Object()->RequireDownward<UIPopupListCustom>(true);
  if (!_label) _label = &Ref(Object()->FindBelow("Choice"))->Require<Engine::Label>();

  // Drops listeners added earlier, so that a pick isn't handled twice. Those of onClick are left
  // in place.
  _autocompleteDropdown->onChange.Clear();
  _autocompleteDropdown->onChange.Add(Lifetime(), [this] { OnPicked(_autocompleteDropdown->Value().value_or("")); });
  _autocompleteDropdown->onClick.Add(Lifetime(), [this] { OnListClosed(); });
  // Empties the field but keeps the last label, which can then return if nothing is chosen.
  _input->Began().Add(Lifetime(), [this] { ClearInput(false); });
  _input->Submitted().Add(Lifetime(), [this] { OnSubmit(); });
  // The touch that ends the typing must not close the list as well.
  _input->Ended().Calls() | Delay(Frames(1)) | Subscribe(Lifetime(), [this] { DisplayAutoCompletion(); });
}

void AutocompleteInputBase::OnSubmit() {
  // The text isn't trimmed here, so spaces alone don't count as empty, though
  // DisplayAutoCompletion finds no letters in them.
  if (_input->Text().empty()) SubmittedEmpty();
  // Takes the focus from the field; while it has it, DisplayAutoCompletion returns at once.
  Single<Engine::Pointers>().Select(nullptr);
}

void AutocompleteInputBase::DisplayAutoCompletion() {
  // The player may have gone back to typing during the frame of delay.
  if (_input->Focused()) return;
  _autocompleteDropdown->Clear();
  _hasSelectedItem = false;
  if (const std::string input = Trim(_input->Text()); Suggestions::LetterCount(input) >= MinLetterCountInput()) {
    AddItemsFromInput(input);
    _autocompleteDropdown->ShowOrUpdate();
  } else {
    _autocompleteDropdown->CloseSelf();
  }
  // With no list open there is no closing to wait for, so the last choice is put back right away.
  if (!_autocompleteDropdown->IsShown()) ApplyLastLabel();
}

void AutocompleteInputBase::OnListClosed() {
  // While the field has the focus, restoring the label would hide what is being typed.
  if (!_hasSelectedItem && _input && !_input->Focused()) ApplyLastLabel();
}

void AutocompleteInputBase::TakeChoice(const std::optional<std::string>& label) {
  _hasSelectedItem = true;
  // No label means that the choice was taken away: the remembered one is forgotten as well, so it
  // can't come back later.
  label ? SetLabelText(*label, true) : ClearInput(true);
}

void AutocompleteInputBase::SetLabelText(const std::string& text, bool saveLastLabel) {
  _label->SetText(text);
  _label->SetColor(_input->TextLabel()->GetColor());
  ShowLabel(true);
  if (saveLastLabel) _lastLabel = text;
}

void AutocompleteInputBase::ClearInput(bool saveLastLabel) {
  ShowLabel(false);
  _input->SetText("");
  if (saveLastLabel) _lastLabel.reset();
}

// After "Paris" was chosen, typing "xy" and closing the list shows "Paris" again. Without an
// earlier choice the typed text is erased.
void AutocompleteInputBase::ApplyLastLabel() { _lastLabel ? SetLabelText(*_lastLabel, false) : ClearInput(false); }

void AutocompleteInputBase::ShowLabel(bool shown) {
  _label->Object()->SetActive(shown);
  // The parent of the typed text is switched, so whatever else lies under it disappears along with
  // it.
  _input->TextLabel()->Object()->Parent()->SetActive(!shown);
}
