/*
 * Gives the footer's buttons what they share: on creation they look up their control and style,
 * and a click ends in the ButtonPressed of the subclass. The planning buttons answer by firing
 * signals that live together in one single struct, so a listener needs no pointer to a button, and
 * its subscription doesn't hang on the bar that is shown. The back button and the one with an
 * address act directly.
 */
#include "game/ui/footers/FooterButtons.h"

#include "game/foundation/platform/Browser.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/shared/SharedAssets.h"

COMPONENT(FooterButtonBehaviour)
COMPONENT(FooterSimpleButton)
COMPONENT(FooterBackButton)
COMPONENT(AutoPlanningButton)
COMPONENT(CopyPlanningButton)
COMPONENT(PlanningDeleteButton)
COMPONENT(PlanningFinishButton)
ASSET(FooterData)

FIELDS_DEFINED(FooterButtonBehaviour, Component, _icon, _label, _inactiveStyle)

void FooterButtonBehaviour::OnCreated() {
  if (_icon) _icon->Object()->SetActive(true);
  if (_label) _label->Object()->SetActive(true);
  _control = Object()->Get<Engine::Selectable>();
  // Whatever style the applier has at creation counts as the enabled one, and Enable(true) goes
  // back to it.
  if (const auto* applier = Object()->Get<UISpriteStyleApplier>()) _enableStyle = applier->GetStyle();
}

void FooterButtonBehaviour::Enable(bool enabled) {
  if (_control) _control->SetInteractable(enabled);
  // _enableStyle is set only where OnCreated found an applier, which is why Require can count on
  // one here.
  if (_enableStyle && _inactiveStyle) {
    Object()->Require<UISpriteStyleApplier>().SetStyle(enabled ? _enableStyle : _inactiveStyle);
  }
}

void FooterSimpleButton::OnCreated() {
  FooterButtonBehaviour::OnCreated();
  if (!_button) _button = &Object()->Require<Engine::Button>();
  // The button may be one named in the layout, on another object than this, so its own object is
  // switched on.
  _button->Object()->SetActive(true);
  _button->Clicked().Add(Lifetime(), [this] { ButtonPressed(); });
}

void FooterBackButton::ButtonPressed() { CVPopupManager::BackButtonPressed(); }

namespace {

struct PlanningFooterEvents {
  Signal<> automatic;
  Signal<> copy;
  Signal<> erase;
  Signal<> finish;
};

class FooterGoToIATAWebsiteButton : public FooterSimpleButton {
  Ref<StringVariable> _address;
  FIELDS(FooterGoToIATAWebsiteButton, FooterSimpleButton, _address)

  void ButtonPressed() override { OpenInBrowser(_address->Value()); }
};
COMPONENT(FooterGoToIATAWebsiteButton)

}  // namespace

Signal<>& AutoPlanningButton::OnPopupDisplay() { return Single<PlanningFooterEvents>().automatic; }
Signal<>& CopyPlanningButton::OnGoingToCopyPlanningPopup() { return Single<PlanningFooterEvents>().copy; }
Signal<>& PlanningDeleteButton::OnPlanningDeleteAction() { return Single<PlanningFooterEvents>().erase; }
Signal<>& PlanningFinishButton::OnPlanningFinishPressed() { return Single<PlanningFooterEvents>().finish; }
