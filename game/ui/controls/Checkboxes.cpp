/*
 * Runs check marks of three kinds: one that keeps its own state, choices that share a marker, and
 * boxes that mirror a property kept elsewhere. In the last kind a tap only asks for a new state,
 * and the mark moves when the property reports it. The master joins the states of many rows into
 * one and writes to all of them.
 */
#include "game/ui/controls/Checkboxes.h"

#include <algorithm>

#include "game/foundation/text/LocalizedString.h"
#include "game/ui/controls/ButtonLooks.h"

COMPONENT(Checkbox)
COMPONENT(Selector)
COMPONENT(GroupedCheckbox)
COMPONENT(GroupedCheckboxData)
COMPONENT(GroupedCheckboxesMaster)

void Checkbox::OnStart() {
  _toggleButton->Clicked().Add(Lifetime(), [this] { Toggle(); });
}

void Checkbox::EnableOrDisable(bool enable) {
  _enable = enable;
  _toggleSprite->SetActive(enable);
}

void Selector::OnStart() {
  _selectButton->Clicked().Add(Lifetime(), [this] { Select(); });
}

// One that was selected while it couldn't be seen had no place yet.
void Selector::OnEnabled() {
  Timer(EndOfFrame()) | Subscribe(EnabledLifetime(), [this] {
    if (_selected) PlaceMark();
  });
}

void Selector::Select() {
  if (_selected) return;
  PlaceMark();
  // Only the listed ones are cleared, so each selector has to list all the others. The shared mark
  // has already moved, so their flags are all that is left to change.
  for (const Ref<Selector>& other : _otherSelectors) other->_selected = false;
  _selected = true;
}

// ---------------------------------------------------------------- Bound to a state

void ReactiveCheckbox::OnCreated() {
  Signal<>& clicked = Object()->Require<Engine::Button>().Clicked();
  // Earlier handlers go, so that a tap toggles just once.
  clicked.Clear();
  clicked.Add(Lifetime(), [this] { Toggle(); });
}

void ReactiveCheckbox::ReplaceToggleProperty() {
  // The slot holds one subscription, so following a new property ends the old one.
  _disposable.Set(ToggleProperty() | Subscribe(Lifetime(), [this](bool isEnabled) { OnEnabledChanged(isEnabled); }));
}

void ReactiveCheckbox::OnEnabledChanged(bool isEnabled) { _checkSprite->SetActive(isEnabled); }

// ---------------------------------------------------------------- All of them

void GroupedCheckboxesMaster::OnCreated() {
  ReactiveCheckbox::OnCreated();
  _name->SetText(EnabledName());
}

void GroupedCheckboxesMaster::LinkAllCheckboxes(std::vector<Ptr<IReactiveCheckboxData>> checkboxesData) {
  const bool hasAny = !checkboxesData.empty();
  Object()->GetOrAdd<UIElementToggler>()->Enable(hasAny);
  if (!hasAny) return;
  _checkboxesData = std::move(checkboxesData);

  std::vector<Observable<bool>> states;
  for (const auto& data : _checkboxesData) states.push_back(data->CheckboxDataState());
  _toggle = CombineLatest(states) | Map([](const std::vector<bool>& checked) {
              // Checked, checked, unchecked gives false, so the next tap checks all three; only
              // when none is false does a tap uncheck them.
              return std::find(checked.begin(), checked.end(), false) == checked.end();
            }) |
            ToProperty();
  // Comes after the assignment, because it subscribes to what ToggleProperty returns at this
  // moment.
  ReplaceToggleProperty();
}

void GroupedCheckboxesMaster::SetEnabled(bool isEnabled) {
  // The master's own state isn't written here: it follows from the rows through the combined
  // property.
  for (const auto& data : _checkboxesData) data->SetCheckboxDataState(isEnabled);
}

void GroupedCheckboxesMaster::OnEnabledChanged(bool isEnabled) {
  ReactiveCheckbox::OnEnabledChanged(isEnabled);
  _name->SetText(isEnabled ? DisabledName() : EnabledName());
}

std::string GroupedCheckboxesMaster::DisabledName() const { return Translation(_disabledNameKey->Value()); }
std::string GroupedCheckboxesMaster::EnabledName() const {
  // A missing or empty key falls back to the other name, and the label then reads the same in both
  // states.
  const bool hasOwn = _enabledNameKey && !_enabledNameKey->Value().empty();
  return hasOwn ? Translation(_enabledNameKey->Value()) : DisabledName();
}
