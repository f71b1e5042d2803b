#pragma once

#include "game/foundation/reactive/ModelHolder.h"
#include "game/world/models/Subsidiaries.h"
#include "game/world/records/Routes.h"

// Feeds the subsidiary panel with the terms on which the selected hub can be frozen, each time it is shown.
class AffiliateManager : public Component {
 public:
  static AffiliateManager* Instance() { return SceneSingle<AffiliateManager>::Get(); }  // null without a panel

  void RefreshData();
  // The server closes the routes that link the hub to another one.
  void ResolveRoutesConflict();

  FIELDS(AffiliateManager, Component, _adapterModelHolder, _informationsModelHolder)

 protected:
  void OnEnabled() override { RefreshData(); }

 private:
  void OnFreezeDetailsChanged(const AffiliateFreezeDetailsDataModel& data);
  bool IsLinked(const ALL_ROUTES::MinimalRoute& route) const;

  Ref<ModelHolder> _adapterModelHolder;
  Ref<ModelHolder> _informationsModelHolder;
  int _hubId = 0;                          // whose terms the holders have, or wait for
  std::vector<std::string> _linkedRoutes;  // their names in the last terms: the reply that closes them has none
};
