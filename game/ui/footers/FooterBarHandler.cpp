/*
 * Keeps the controls that a screen has put into the footer, hides or shows them as the stack of
 * screens changes, and destroys them with the handler. Each control that is added signals a change
 * of the count, and once the signals settle one control is asked to select its item, which gives
 * the first filter pass. The base handler makes the controls through the scene's FooterConstructor
 * and hands each one the steps that come before and after a pass.
 */
#include "game/ui/footers/FooterBarHandler.h"

#include "game/ui/dialogs/GameScreensStack.h"

COMPONENT(FooterStateHandler)

void FooterStateHandler::TryToInit() {
  // OnCreated and AddButton both lead here: whichever comes first subscribes, and later calls
  // return at once.
  if (std::exchange(_isInit, true)) return;
  // Each new control restarts the wait, so three controls added in a row filter once, not three
  // times.
  _countChanged | Debounce(EndOfFrames(1)) | Subscribe(Lifetime(), [this] { ApplyFilters(); });
  const Ref<GameScreenView> view = &Object()->RequireUpward<GameScreenView>(true);
  Single<GameScreensStack>().OnStackChanged() | Subscribe(Lifetime(), [this, view] {
    // Without a view or a key the screen counts as not displayed, and its controls are hidden.
    OnScreenDisplayed(view && view->Key() && Single<GameScreensStack>().IsScreenDisplayed(view->Key()->Value()));
  });
}

void FooterStateHandler::AddButton(IFooterButton& button) {
  TryToInit();
  _footerButtons.emplace_back(&button);
  _countChanged.Next();
}

void FooterStateHandler::SetActiveAllButtons(bool isActive) {
  for (const Ref<IFooterButton>& button : _footerButtons) {
    // A control that is already gone keeps its entry in the list and is passed over.
    if (button) button->SetVisible(isActive);
  }
}

void FooterStateHandler::ApplyFilters() {
  for (const Ref<IFooterButton>& button : _footerButtons) {
    // Returns after the first real control, as one is enough to start the pass. A footer of
    // spacers alone starts none.
    if (button && !button->SceneObject()->Get<UIWidgetEmptyPlaceholderFooterElement>()) return button->SelectItem();
  }
}

// Hidden first: until the end of the frame they would still filter.
void FooterStateHandler::DestroyAllButtons() {
  SetActiveAllButtons(false);
  // The member list is emptied before the first Destroy, so nothing that runs during the loop
  // finds the old entries there.
  for (const Ref<IFooterButton>& button : std::exchange(_footerButtons, {})) {
    if (button) button->SceneObject()->Destroy();
  }
}

// ---------------------------------------------------------------- With a result

namespace {

FooterConstructor& TheFooterConstructor() { return *Ref(FooterConstructor::Instance()); }

}  // namespace

void FooterBarHandlerBase::HardRefreshButtons() {
  DestroyAllButtons();
  CreateButtons();
}

void FooterBarHandlerBase::AfterFilters() {
  ModelHolder& holder = GetModelHolder(this);
  holder.SetModel(AnyModel(holder.Model()));
}

void FooterBarHandlerBase::AddSpacer(WidgetResizerMode mode, EButtonSize size) {
  TheFooterConstructor().ConstructEmpty(this, size, mode);
}

FooterDropdownActionButton& FooterBarHandlerBase::AddDropdown(const std::vector<DropdownItemButton>& items,
                                                              EButtonSize size) {
  return TheFooterConstructor().ConstructDropdownButton(items, Before(), After(), size, this);
}

InputFieldButton& FooterBarHandlerBase::AddInput(std::string_view placeholderKey, ActionOf<std::string> onFilters,
                                                 EButtonSize size) {
  return TheFooterConstructor().ConstructInputFieldButton(std::move(onFilters), Before(), After(), size, this,
                                                          Translation(placeholderKey));
}

AutoCompleteAircraftButton& FooterBarHandlerBase::AddAircraftSearch(ActionOf<Ptr<APIJSON::DUV_MODEL::Model>> onFilters,
                                                                    EButtonSize size) {
  return TheFooterConstructor().ConstructAutoCompleteAircraftButton(std::move(onFilters), Before(), After(), size,
                                                                    this);
}
