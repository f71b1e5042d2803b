#pragma once

#include <string>

#include "game/ui/popups/CVPopupStandard.h"

enum class MassToolsViewKind { ActiveRoutes = 0, SelectedRoute = 1, InactiveRoutes = 2, InactiveAircraft = 3 };
ENUM_NAMES(MassToolsViewKind, ActiveRoutes, SelectedRoute, InactiveRoutes, InactiveAircraft)

// Which of the four views is shown.
class MassToolsViewsSwitcher : public Component {
 public:
  const ReadOnlyProperty<MassToolsViewKind>& MassToolsViewInfoProperty() const { return _view; }
  void SwitchToViews(MassToolsViewKind view) { _view.SetValue(view); }
  FIELDS(MassToolsViewsSwitcher, Component)

 protected:
  void OnCreated() override;

 private:
  Property<MassToolsViewKind> _view{MassToolsViewKind::ActiveRoutes};
};

// "Mass Tools": the routes and aircraft of the hub "hubID", to be sold, moved or unplanned with one request.
class MassToolsPopup : public CVPopupStandard {
 public:
  const ReadOnlyProperty<int>& HubIdInfoProperty() const { return _hubId; }

  void InitWithParams(const Parameters& hash) override;
  void StartAfterReset() override;
  void ReturnButtonUse() override;
  void CloseButtonUse();

  FIELDS(MassToolsPopup, CVPopupStandard, _viewSwitcher)

 protected:
  void SetExitSystem() override;
  void Clean() override;

 private:
  void Leave(const Action& leave);
  void OpenConfirmationPopup(const Action& actionOnValidate);

  Ref<MassToolsViewsSwitcher> _viewSwitcher;
  Property<int> _hubId;
};

// Of its airport; empty for a hub that the world doesn't know.
std::string MassToolsHubCode(std::int64_t hubId);
