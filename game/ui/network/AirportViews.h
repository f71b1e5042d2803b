#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/assets/CategoryTextures.h"
#include "game/ui/controls/UIGauge.h"
#include "game/world/records/Hubs.h"

// Small views of an airport and of the hub at it, which their screen fills.

// Of its territory, through the image cache.
void ShowFlagOf(const APIJSON::DUV_WORLD::Airport& airport, Engine::RawImage& flag);

class HubAirportInfoView : public Component {
 public:
  void Init(const APIJSON::DUV_WORLD::Airport& airport);

  FIELDS(HubAirportInfoView, Component, _flag, _hubName, _airportName, _category)

 private:
  Ref<Engine::RawImage> _flag;
  Ref<Engine::Label> _hubName;
  Ref<Engine::Label> _airportName;
  Ref<HubAndLineCategoryTextureAdapter> _category;
};

// A gauge for each class, from 0 to 100.
class HubDemandView : public Component {
 public:
  void Init(const APIJSON::DUV_HUBS::PercentDemand& demand);
  void Init(const APIJSON::HUBS::AuditPercentiles& audit) { Init(APIJSON::DUV_HUBS::PercentDemand(audit)); }

  FIELDS(HubDemandView, Component, _economy, _business, _first, _cargo, _cargoHolder)

 private:
  Ref<UIGauge> _economy;
  Ref<UIGauge> _business;
  Ref<UIGauge> _first;
  Ref<UIGauge> _cargo;  // may be missing, with its holder
  Ref<Engine::Object> _cargoHolder;
};
