/*
 * Wakes the parts of a footer button on creation and routes presses to the virtual ButtonPressed.
 * An override of OnCreated has to call its base, which hooks up the press.
 */
#include "game/ui/controls/FooterButtons.h"

#include "game/ui/popups/CVPopupManager.h"

COMPONENT(FooterButtonBehaviour)
COMPONENT(FooterSimpleButton)
COMPONENT(FooterBackButton)
ASSET(FooterData)

void FooterButtonBehaviour::OnCreated() {
  if (_icon) _icon->Object()->SetActive(true);
  if (_label) _label->Object()->SetActive(true);
}

void FooterButtonBehaviour::Enable(bool enabled) {
  // Does nothing when the object has no Selectable.
  if (auto* control = Object()->Get<Engine::Selectable>()) control->SetInteractable(enabled);
}

void FooterSimpleButton::OnCreated() {
  FooterButtonBehaviour::OnCreated();
  _button->Object()->SetActive(true);
  _button->Clicked().Add(Lifetime(), [this] { ButtonPressed(); });
}

void FooterBackButton::ButtonPressed() { CVPopupManager::BackButtonPressed(); }
