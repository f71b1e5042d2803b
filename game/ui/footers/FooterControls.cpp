/*
 * Turns what the player picks or types into filter passes, and keeps the items of the drop-down.
 * Adding or clearing items only signals a change; at the end of the frame SetItems rebuilds the
 * view once and makes the first item the current one.
 */
#include "game/ui/footers/FooterControls.h"

#include "game/world/DUVContainer.h"

COMPONENT(FooterDropdownActionButton)
COMPONENT(InputFieldButton)
COMPONENT(AutoCompleteAircraftButton)
COMPONENT(UIWidgetEmptyPlaceholderFooterElement)

void FooterDropdownActionButton::OnCreated() {
  FooterControl::OnCreated();
  _itemsChanged | LastOfFrame() | Subscribe(Lifetime(), [this] { SetItems(); });
  // Items added before the subscription above sent a signal that nobody heard, so it is sent once
  // more.
  if (!_localizedItems.empty()) _itemsChanged.Next();
}

void FooterDropdownActionButton::Populate(const std::vector<DropdownItemButton>& items) {
  ClearItems();
  for (const DropdownItemButton& item : items) AddItem(item);
}

void FooterDropdownActionButton::AddItem(const DropdownItemButton& item) {
  _localizedItems.push_back(
      LocalizedDataWithColor::FromTranslatedText(item.Text, item, item.TextColor.value_or(Color::White())));
  _itemsChanged.Next();
}

void FooterDropdownActionButton::ClearItems() {
  _localizedItems.clear();
  _itemsChanged.Next();
}

void FooterDropdownActionButton::SetItems() {
  RefreshView();
  if (_localizedItems.empty()) return;
  _currentSelectedItem = _localizedItems.front().Data;
  Object()->RequireDownward<Engine::Label>(true).SetColor(_localizedItems.front().Color);
  // Otherwise the choice is only shown. It is already stored above, where the next pass finds it.
  if (_selectItemOnInit) return SetSelectionFromData(_currentSelectedItem);
  Dropdown().Set(_currentSelectedItem.Text, false);
  SetLabelText(_currentSelectedItem.Text);
}

void FooterDropdownActionButton::OnItemSelected(const std::string& text, const DropdownItemButton& data) {
  FooterControl::OnItemSelected(text, data);
  // Stored before ClickActions, because the pass that this starts reads the current item in
  // DoFilter.
  _currentSelectedItem = data;
  ClickActions();
}

void InputFieldButton::OnCreated() {
  Object()->Require<Engine::InputField>().Changed().Add(Lifetime(), [this] { ClickActions(); });
}

std::vector<Ptr<APIJSON::DUV_MODEL::Model>> AutoCompleteAircraftButton::GetAllItems() const {
  // Asked for at each search, so models that were loaded later are found too.
  return Single<DUVContainer>().Models().Value();
}
