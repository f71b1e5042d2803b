/*
 * Runs the popup's way in and out and decides which of its views is shown. The switcher holds the
 * current view, which the views, tabs, title and return button read; a tab button, a chosen route
 * or new hub contents change it. Return and close both go through Leave, which asks first when the
 * data has been modified. The header's close action is taken over on coming in and has to be given
 * back in Clean.
 */
#include "game/planning/masstools/MassToolsPopup.h"

#include "game/planning/masstools/MassToolsData.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DUVContainer.h"

COMPONENT(MassToolsPopup)
COMPONENT(MassToolsViewsSwitcher)

std::string MassToolsHubCode(std::int64_t hubId) {
  // Gives an empty string when the hub or its airport isn't found.
  const auto hub = Single<DUVContainer>().GetHubWithId(hubId);
  const auto airport = hub ? hub->Airport() : nullptr;
  return airport ? airport->IATA() : "";
}

// ---------------------------------------------------------------- Coming and leaving

void MassToolsPopup::InitWithParams(const Parameters& hash) {
  CVPopupStandard::InitWithParams(hash);
  _hubId.SetValue(hash.Get<int>("hubID"));
}

// Back from the recap the marks are still there, and the cross must ask again.
void MassToolsPopup::StartAfterReset() {
  CVPopupStandard::StartAfterReset();
  SetExitSystem();
}

void MassToolsPopup::SetExitSystem() {
  MenuHeaderHandler::SetCloseActionStatic(Action(this, &MassToolsPopup::CloseButtonUse));
}

void MassToolsPopup::Clean() {
  CVPopupStandard::Clean();
  // Named with its class to reach the standard exit; a plain call would run the override above and
  // hand the header this popup's action again.
  CVPopupStandard::SetExitSystem();
}

void MassToolsPopup::ReturnButtonUse() {
  // From a single route, going back is a change of view; the popup stays open, so nothing is
  // asked.
  if (_viewSwitcher->MassToolsViewInfoProperty().Value() == MassToolsViewKind::SelectedRoute) {
    return _viewSwitcher->SwitchToViews(MassToolsViewKind::ActiveRoutes);
  }
  // The answer may come after the popup is gone, so the action holds a Ref and tests it.
  Leave([self = Ref(this)] {
    if (self) self->CVPopupStandard::ReturnButtonUse();
  });
}

void MassToolsPopup::CloseButtonUse() {
  Leave([] { CVPopupManager::CloseAllPopup(); });
}

// Without changes leave runs at once; otherwise it is handed to the question and runs when the
// player validates.
void MassToolsPopup::Leave(const Action& leave) {
  MassToolsDataAbove(*this).MassToolsDataModified().Value() ? OpenConfirmationPopup(leave) : leave();
}

void MassToolsPopup::OpenConfirmationPopup(const Action& actionOnValidate) {
  HomePopupManager::Ask("BaseTranslation/Warning", Translation("Popup/MassTools/Back/Confirmation/Content"),
                        actionOnValidate)
      .UpdatePopupButtonLabelsWithKeys("BaseTranslation/Validate", "BaseTranslation/Cancel");
}

// ---------------------------------------------------------------- Views and tabs

void MassToolsViewsSwitcher::OnCreated() {
  // Clearing the route doesn't switch the view, as null is filtered out.
  MassToolsDataAbove(*this).CurrentSelectedRoute() | NotNull() |
      Subscribe(Lifetime(), [this] { SwitchToViews(MassToolsViewKind::SelectedRoute); });
}

namespace {

MassToolsViewsSwitcher& SwitcherAbove(const Component& component) {
  return component.Object()->RequireUpward<MassToolsViewsSwitcher>(true);
}

// A selected route counts under the tab it was opened from, so the active routes' tab stays lit
// while SelectedRoute is shown.
MassToolsViewKind TabOf(MassToolsViewKind view) {
  return view == MassToolsViewKind::SelectedRoute ? MassToolsViewKind::ActiveRoutes : view;
}

// The first component of its object: the others are created when the view is first shown.
class MassToolsView : public Component {
  MassToolsViewKind _view = MassToolsViewKind::ActiveRoutes;
  FIELDS(MassToolsView, Component, _view)

  void OnCreated() override {
    // This turns its own object off, so the subscription has to go on while that is inactive, or
    // the view couldn't come back.
    SwitcherAbove(*this).MassToolsViewInfoProperty() |
        Subscribe(Lifetime(), [this](MassToolsViewKind view) { Object()->SetActive(view == _view); });
  }
};
COMPONENT(MassToolsView)

class MassToolsScreenInitView : public Component {
  void OnCreated() override {
    // New hub contents lead back to the active routes, as a selected route would belong to the old
    // ones.
    MassToolsDataAbove(*this).MassToolsHubInfoProperty().Changes() |
        Subscribe(Lifetime(), [this] { SwitcherAbove(*this).SwitchToViews(MassToolsViewKind::ActiveRoutes); });
  }
};
COMPONENT(MassToolsScreenInitView)

class SwitchToMassToolsViewButton : public BasicButton {
  MassToolsViewKind _switchToView = MassToolsViewKind::ActiveRoutes;
  FIELDS(SwitchToMassToolsViewButton, BasicButton, _switchToView)

  void OnStart() override {
    SwitcherAbove(*this).MassToolsViewInfoProperty() | Subscribe(Lifetime(), [this](MassToolsViewKind view) {
      Object()->Require<ButtonTabSelector>().ChangeButtonState(TabOf(view) == _switchToView);
    });
  }
  void OnButtonClicked() override { SwitcherAbove(*this).SwitchToViews(_switchToView); }
};
COMPONENT(SwitchToMassToolsViewButton)

// Shows that its tab has marks.
class MassToolsTabHighlighter : public Component {
  MassToolsViewKind _view = MassToolsViewKind::ActiveRoutes;
  Ref<Engine::Object> _highlighter;
  FIELDS(MassToolsTabHighlighter, Component, _view, _highlighter)

  void OnCreated() override {
    IsEdited() | Subscribe(Lifetime(), [this](bool isEdited) { _highlighter->SetActive(isEdited); });
  }

  const ReadOnlyProperty<bool>& IsEdited() const {
    const MassToolsData& data = MassToolsDataAbove(*this);
    switch (_view) {
      case MassToolsViewKind::InactiveRoutes: return data.InactiveRoutesDataCountStorageModified();
      case MassToolsViewKind::InactiveAircraft: return data.InactiveAircraftDataCountStorageModified();
      // ActiveRoutes and SelectedRoute share one count, in line with TabOf.
      default: return data.ActiveRoutesDataCountStorageModified();
    }
  }
};
COMPONENT(MassToolsTabHighlighter)

class MassToolsPopupTitleView : public Component {
  void OnCreated() override {
    SwitcherAbove(*this).MassToolsViewInfoProperty().Changes() |
        Subscribe(Lifetime(), [this](MassToolsViewKind view) { Show(GetTitle(view)); });
  }

  // The title alone: each whole header would put the screen's help on the header once more.
  void Show(const std::string& title) {
    HeaderMenuInfo& info = Object()->RequireUpward<MassToolsPopup>().HeaderInfo();
    // Stored in any case, because the header may not exist yet. The title can be a translation key
    // or a route's own text, hence the translation only if possible.
    info.HeaderTitleTranslationKey = title;
    if (info.Header) info.Header->SetTitle(TranslateStringIfPossible(title));
  }

  std::string GetTitle(MassToolsViewKind view) const {
    switch (view) {
      using enum MassToolsViewKind;
      case ActiveRoutes: return "Popup/MassTools/ActiveRoute/Title";
      // Needs a selected route: the switcher comes to this view when one has been chosen.
      case SelectedRoute: return MassToolsDataAbove(*this).CurrentSelectedRoute().Value()->ToString();
      case InactiveRoutes: return "Popup/MassTools/InactiveRoute/Title";
      case InactiveAircraft: return "Popup/MassTools/InactiveAircraft/Title";
    }
    return "";
  }
};
COMPONENT(MassToolsPopupTitleView)

}  // namespace
