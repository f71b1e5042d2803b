/*
 * Connects the older buttons to their click handlers and lets locked ones answer with an
 * information popup. Two bases subscribe on creation and hand each click to a virtual method,
 * while NotInCLE takes over a button in OnStart.
 */
#include "game/ui/controls/OlderButtons.h"

#include "game/foundation/text/LocalizedString.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"

COMPONENT(NotInCLE)
COMPONENT(LockedFeatureButton)

void RazezurudButton::OnCreated() {
  Signal<>& clicked = Object()->Require<Engine::Button>().Clicked();
  // Must come before the Add below, or it would remove this component's own handler as well.
  if (_clearOtherClickActionsOnAwake) clicked.Clear();
  clicked.Add(Lifetime(), [this] { ClickAction(); });
}

void BasicButton::OnCreated() {
  Object()->Require<Engine::Button>().Clicked().Add(Lifetime(), [this] { OnButtonClicked(); });
}

void BasicButton::SetEnable(bool isEnable) {
  auto* toggler = Object()->Get<UIElementToggler>();
  // A toggler on the object takes precedence; the button is only set directly where there is none.
  toggler ? toggler->Enable(isEnable) : Object()->Require<Engine::Button>().SetInteractable(isEnable);
}

// ---------------------------------------------------------------- Locks

void NotInCLE::OpenComingSoonInformationPopup(const std::string& titleKey) {
  Doors::ShowInformation(titleKey, Translation("ComingSoonPopup/Content"));
}

void NotInCLE::OnStart() {
  if (_buttonSprite) _buttonSprite->SetGradient(_topLockedColor, _bottomLockedColor);
  if (_buttonIconSprite) _buttonIconSprite->SetAlpha(0.5f);
  if (_buttonLabel) _buttonLabel->SetAlpha(0.5f);
  if (!_button) _button = Object()->Get<Engine::Button>();
  if (_button) {
    // Drops what was added up to now, so that the click no longer starts the feature. A handler
    // added later would still run beside the popup.
    _button->Clicked().Clear();
    // The label is read at the click, so a text changed after the start still becomes the title.
    _button->Clicked().Add(Lifetime(),
                           [this] { OpenComingSoonInformationPopup(_buttonLabel ? _buttonLabel->Text() : ""); });
  }
  if (_badgeNotification) _badgeNotification->SetActive(false);
  if (_whiteFade) _whiteFade->SetActive(true);
}

void LockedFeatureButton::ClickAction() {
  const std::string content = _contentPopupKey.empty() ? "TeachingFunnel/LockedFeaturePopup/Content" : _contentPopupKey;
  Doors::ShowInformation("TeachingFunnel/LockedFeaturePopup/Title", Translation(content));
}
