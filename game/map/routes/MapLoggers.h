#pragma once

#include <string_view>

#include "game/map/state/MapEvents.h"
#include "game/services/Records.h"

AnalyticsParameter PlayerIdParameter();  // which every event of the map ends or nearly ends with

// Reports each hub and route that the player buys while its mode is open.
class MapLogger : public Component {
 public:
  FIELDS(MapLogger, Component, mapEvents)

 protected:
  virtual std::string_view PurchaseCompleteTag() const = 0;
  void OnCreated() override;

  Ref<MapEvents> mapEvents;

 private:
  void LogPurchasedDoneEvent(const char* purchaseType) const;
};
