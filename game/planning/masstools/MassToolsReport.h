#pragma once

#include "game/ui/micro/HomePopupManager.h"
#include "game/world/records/MassTools.h"

// What the server did with the player's marks.
class MassToolsActivityReportPopup : public MicroPopup {
 public:
  using MicroPopup::Open;
  void Open(const std::optional<APIJSON::MassTools::SummaryContent>& summaryContent);

  FIELDS(MassToolsActivityReportPopup, MicroPopup, _prefabActivityItem, _grid)

 private:
  Ref<Engine::Object> _prefabActivityItem;
  Ref<Engine::Object> _grid;
};

using MassToolsReportActivityPopupFactory = HomePopupFactory<MassToolsActivityReportPopup>;

// In the main scene, since the report comes when the mass tools are closed. The reward leads to it.
class MassToolsPopupManager : public Component {
 public:
  static MassToolsActivityReportPopup* MassToolsReportActivityPopup();  // throws MissingReference without the scene

  FIELDS(MassToolsPopupManager, Component, _masstoolsReportActivityPopupFactory)

 protected:
  void OnCreated() override;

 private:
  MassToolsReportActivityPopupFactory _masstoolsReportActivityPopupFactory;
};
