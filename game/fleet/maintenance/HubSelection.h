#pragma once

#include <vector>

#include "game/ui/controls/Lists.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/records/FleetMaintenance.h"

// Chooses the hubs for a check of many aircraft. May take "hubIdList", those chosen so far; else it begins with all.
class MaintenanceSortHubPopup : public CVPopupStandard {
 public:
  // After each change, with the ids in the order in which they were chosen. Who has chosen all that are listed has
  // chosen all: a hub with nothing to check isn't listed. It outlives the popup.
  static Signal<std::vector<int>>& OnHubListChanged();

  void Init() override;
  void InitWithParams(const Parameters& hash) override;

  FIELDS(MaintenanceSortHubPopup, CVPopupStandard, _rows, _rowTemplate, _noHub)

 private:
  void ShowHubs(const std::vector<APIJSON::MAINTENANCE::HubInfo>& hubs);
  void OnHubToggled(int hubId, bool selected);

  Helper::GridWithScrollView _rows;
  Ref<Engine::Object> _rowTemplate;
  Ref<Engine::Object> _noHub;
  std::vector<int> _selectedHubIds;
  std::size_t _hubCount = 0;  // in the list
};
