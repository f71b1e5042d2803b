#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/assets/CategoryTextures.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/controls/UIGauge.h"
#include "game/world/records/Hubs.h"

// Small views of an airport and of the hub at it, which their screen fills.

// Of its territory, through the image cache.
void ShowFlagOf(const APIJSON::DUV_WORLD::Airport& airport, Engine::RawImage& flag);

void ShowFlag(const std::string& flagPath, Engine::RawImage& flag);  // none for an empty path
std::string FlagPathOf(const APIJSON::DUV_WORLD::Airport& airport);

// One that the world doesn't have reads as "?", without a flag.
Ptr<APIJSON::DUV_WORLD::Airport> OrUnknown(Ptr<APIJSON::DUV_WORLD::Airport> airport);

class HubBannerView : public Component {
 public:
  void Init(const APIJSON::DUV_WORLD::Airport& airport);

  FIELDS(HubBannerView, Component, _flag, _airportName, _airportCode, _category)

 private:
  Ref<Engine::RawImage> _flag;
  Ref<Engine::Label> _airportName;
  Ref<Engine::Label> _airportCode;
  Ref<HubAndLineCategoryTextureAdapter> _category;
};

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

// Slides a Mercator map of the whole world until an airport is in the middle of its parent: "ui/network/nightmap".
class NightMapFocus : public Component {
 public:
  void Init(const APIJSON::DUV_WORLD::Airport& airport) const;

  FIELDS(NightMapFocus, Component, _northernEdge, _southernEdge)

 private:
  float _northernEdge = 0;
  float _southernEdge = 0;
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

// The star that makes a hub a favourite. It can't be tapped while the server is asked.
class HubFavoriteToggle : public BasicButton {
 public:
  void Init(const APIJSON::DUV_HUBS::Hub& hub);
  void SetEnable(bool isEnable) override;

  FIELDS(HubFavoriteToggle, BasicButton, _checkMark, _pendingMark)

 private:
  static constexpr int NoHub = -1;

  void OnButtonClicked() override;
  void SetFavoriteStatus(bool isFavorite);

  Ref<Engine::Object> _checkMark;
  Ref<Engine::Object> _pendingMark;
  int _hubId = NoHub;
  bool _isFavorite = false;
  Engine::Lifetime _ofThisHub;
};
