#include "game/ui/network/AirportViews.h"

#include <algorithm>

#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Numbers.h"
#include "game/world/AirlineInfo.h"

COMPONENT(HubAirportInfoView)
COMPONENT(HubDemandView)

void ShowFlagOf(const APIJSON::DUV_WORLD::Airport& airport, Engine::RawImage& flag) {
  const auto territory = airport.Territory();
  const bool hasFlag = territory && !territory->FlagPath().empty();
  flag.SetEnabled(hasFlag);
  if (hasFlag) ImageStorageExtensions::DisplayImageFromUrl(territory->FlagPath(), flag);
}

void HubAirportInfoView::Init(const APIJSON::DUV_WORLD::Airport& airport) {
  ShowFlagOf(airport, *_flag);
  _hubName->SetText(airport.IATA() + " - " + airport.City());
  _airportName->SetText(airport.Name());
  _category->SetCategoryTexture(airport.Category());
}

void HubDemandView::Init(const APIJSON::DUV_HUBS::PercentDemand& demand) {
  const auto fill = [](UIGauge& gauge, float percent) {
    gauge.SetGaugeFill(percent, CVTools::FormatNumberWithSeparator(std::clamp(percent, 0.f, 100.f)) + "%");
  };
  fill(*_economy, demand.Economy());
  fill(*_business, demand.Business());
  fill(*_first, demand.First());
  if (!_cargo) return;
  const bool hasCargo = Single<AirlineInfo>().HasCargo();
  _cargoHolder->SetActive(hasCargo);
  if (hasCargo) fill(*_cargo, demand.Cargo());
}
