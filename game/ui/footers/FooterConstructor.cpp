/*
 * Makes each kind of footer control from its prefab, in a fixed order: first the steps around a
 * pass, the width and the entry in the handler, then what belongs to the kind, such as items or a
 * filter action. Spacers take a shorter way, without steps or actions. Widths come from a table in
 * the layout, which is searched at each request.
 */
#include "game/ui/footers/FooterConstructor.h"

#include <algorithm>
#include <stdexcept>

#include "game/foundation/logging/Logs.h"
#include "game/ui/footers/FooterBarHandler.h"

COMPONENT(ButtonSizeHandler)
COMPONENT(ButtonFactory)
COMPONENT(FooterConstructor)

void ButtonSizeHandler::OnCreated() {
  for (auto size = _sizes.begin(); size != _sizes.end(); ++size) {
    // The search yields the first entry of a type, so only later ones are reported: Short, Large,
    // Short logs once, for the third.
    if (std::ranges::find(_sizes, size->Type, &ButtonSizeValue::Type) == size) continue;
    Logs::Error.Error().Write("Multiple entry for the same Type. This is not possible, please check the list.");
  }
}

int ButtonSizeHandler::GetWidth(EButtonSize type) const {
  const auto size = std::ranges::find(_sizes, type, &ButtonSizeValue::Type);
  if (size != _sizes.end()) return size->Width;
  throw std::out_of_range(Format("The footer has no width for the size {0}", static_cast<int>(type)));
}

void FooterConstructor::SetButtonSize(IFooterButton& button, EButtonSize size) const {
  button.SetWidth(_buttonSizeHandler->GetWidth(size));
}

void FooterConstructor::Finish(IFooterButton& button, EButtonSize size, FooterStateHandler* handler) const {
  SetButtonSize(button, size);
  // AddButton also starts the handler's wait for the first pass, so a control without a handler
  // gets no first pass from here.
  if (handler) handler->AddButton(button);
}

FooterDropdownActionButton& FooterConstructor::ConstructDropdownButton(
    const std::vector<DropdownItemButton>& buttonItems, Action onBeforeFilters, Action onAfterFilters, EButtonSize size,
    FooterStateHandler* handler) {
  auto& button = ConstructButton<FooterDropdownActionButton>(size, handler, onBeforeFilters, onAfterFilters);
  // The handler already knows the button by now. That is early enough, because its first pass is
  // delayed and the items are set within this same call.
  button.Populate(buttonItems);
  return button;
}

AutoCompleteAircraftButton& FooterConstructor::ConstructAutoCompleteAircraftButton(
    ActionOf<Ptr<APIJSON::DUV_MODEL::Model>> onFilters, Action onBeforeFilters, Action onAfterFilters, EButtonSize size,
    FooterStateHandler* handler) {
  auto& button = ConstructButton<AutoCompleteAircraftButton>(size, handler, onBeforeFilters, onAfterFilters);
  button.SetOnFilters(std::move(onFilters));
  return button;
}

InputFieldButton& FooterConstructor::ConstructInputFieldButton(ActionOf<std::string> onFilters, Action onBeforeFilters,
                                                               Action onAfterFilters, EButtonSize size,
                                                               FooterStateHandler* handler,
                                                               std::string_view placeholderText) {
  auto& button = ConstructButton<InputFieldButton>(size, handler, onBeforeFilters, onAfterFilters);
  button.SetOnFilters(std::move(onFilters));
  // The text arrives translated: the handler's AddInput turns the key into text before it calls.
  button.SetPlaceholderText(placeholderText);
  return button;
}

void FooterConstructor::ConstructEmpty(FooterStateHandler* handler, EButtonSize size, WidgetResizerMode resizerMode) {
  // Copied directly, since ButtonFactory has no prefab for a spacer and there are no filter steps
  // to set.
  auto& spacer = *Engine::Copy(*_emptyPrefab, _buttonParent.Get());
  Finish(spacer, size, handler);
  spacer.Object()->Add<WidgetWidthResizerElement>()->SetResizerMode(resizerMode);
}
