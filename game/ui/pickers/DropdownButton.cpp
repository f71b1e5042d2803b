/*
 * Links a picker to the popup list beside it. A changed value goes to OnPicked if its item carries
 * data, else its text becomes the label. A click is looked at one frame later, when IsShown()
 * tells opening from closing.
 */
#include "game/ui/pickers/DropdownButton.h"

#include "game/ui/controls/ButtonLooks.h"

void DropdownButtonBase::OnCreated() {
  UIPopupListCustom& dropdown = Dropdown();
  dropdown.keepValue = true;
  dropdown.onChange.Clear();
  dropdown.onChange.Add(Lifetime(), [this] {
    const std::string text = Dropdown().Value().value_or("");
    Dropdown().HasData() ? OnPicked(text) : SetLabelText(text);
  });
  dropdown.onClick.Clear();
  dropdown.onClick.Calls() | Delay(Frames(1)) | Subscribe(Lifetime(), [this] { DropdownClicked(); });
}

void DropdownButtonBase::SetLabelText(std::string_view text) {
  Object()->RequireDownward<Engine::Label>(true).SetText(text);
}

void DropdownButtonBase::SetTogglerEnable(bool enable) {
  if (auto* toggler = Object()->Get<UIElementToggler>()) toggler->Enable(enable);
}

void DropdownButtonBase::DropdownClicked() {
  if (!Dropdown().IsShown()) return DropdownClosed();
  AutoScrollToSelection();
  DropdownOpened();
}

void DropdownButtonBase::AutoScrollToSelection() {
  UIPopupListCustom& dropdown = Dropdown();
  const auto boxSize = static_cast<float>(dropdown.boxSize);
  const float divisor = static_cast<float>(dropdown.items.size()) - boxSize - 1;
  // 20 items, 5 in sight, index 10: (10 - 2.5) / 14 = 0.54. Index 1 gives a negative part, which
  // the list clamps to its top.
  dropdown.ScrollTo((static_cast<float>(dropdown.IndexValue()) - boxSize * 0.5f) / (divisor == 0 ? 1 : divisor));
}
