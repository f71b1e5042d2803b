/*
 * Fills airport and hub views with names, codes, flags, categories and demand, and moves a map to
 * an airport's position. The favourite star follows its hub's state; a click sends the opposite
 * state to the server and locks the star while it waits. A successful reply is written to the
 * shared hub data even if the view has gone.
 */
#include "game/ui/network/AirportViews.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/api/ConsumeCalls.h"
#include "game/api/HubCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Wording.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"

COMPONENT(HubAirportInfoView)
COMPONENT(HubBannerView)
COMPONENT(HubDemandView)
COMPONENT(HubFavoriteToggle)
COMPONENT(NightMapFocus)

void ShowFlagOf(const APIJSON::DUV_WORLD::Airport& airport, Engine::RawImage& flag) {
  ShowFlag(FlagPathOf(airport), flag);
}

void ShowFlag(const std::string& flagPath, Engine::RawImage& flag) {
  // Without a path the image is switched off, so that a reused view doesn't keep the previous
  // flag.
  flag.SetEnabled(!flagPath.empty());
  if (!flagPath.empty()) ImageStorageExtensions::DisplayImageFromUrl(flagPath, flag);
}

std::string FlagPathOf(const APIJSON::DUV_WORLD::Airport& airport) {
  const auto territory = airport.Territory();
  return territory ? territory->FlagPath() : "";
}

Ptr<APIJSON::DUV_WORLD::Airport> OrUnknown(Ptr<APIJSON::DUV_WORLD::Airport> airport) {
  if (airport) return airport;
  const auto unknown = Make<APIJSON::DUV_WORLD::Airport>();
  unknown->i = "?";
  return unknown;
}

void HubBannerView::Init(const APIJSON::DUV_WORLD::Airport& airport) {
  ShowFlagOf(airport, *_flag);
  _airportName->SetText(airport.Name());
  _airportCode->SetText(airport.IATA());
  _category->SetCategoryTexture(airport.Category());
}

void HubAirportInfoView::Init(const APIJSON::DUV_WORLD::Airport& airport) {
  ShowFlagOf(airport, *_flag);
  _hubName->SetText(airport.IATA() + (airport.City().empty() ? "" : " - " + airport.City()));
  _airportName->SetText(airport.Name());
  _category->SetCategoryTexture(airport.Category());
}

// Moves the map against the airport's position, using Mercator heights. up runs from 0 at the
// southern edge to 1 at the northern one, and the clamp keeps it there. Longitude 90 shifts the
// map left by a quarter of its width; an up of 0.5 leaves it vertically centred. The two edges
// must differ, as their distance is the divisor.
void NightMapFocus::Init(const APIJSON::DUV_WORLD::Airport& airport) const {
  const auto height = [](float latitude) { return std::asinh(std::tan(latitude * std::numbers::pi_v<float> / 180)); };
  const float south = height(_southernEdge);
  const float up =
      (height(std::clamp(airport.Latitude(), _southernEdge, _northernEdge)) - south) / (height(_northernEdge) - south);
  Engine::Rect& map = Engine::Rect::Of(*this);
  map.SetLocalPosition({-airport.Longitude() / 360 * map.Width(), (0.5f - up) * map.Height(), 0});
}

void HubDemandView::Init(const APIJSON::DUV_HUBS::PercentDemand& demand) {
  const auto fill = [](UIGauge& gauge, float percent) {
    // Only the text is limited here: 130 reads "100%", while the gauge receives 130.
    gauge.SetGaugeFill(percent, Wording::Count(std::clamp(percent, 0.f, 100.f)) + "%");
  };
  fill(*_economy, demand.Economy());
  fill(*_business, demand.Business());
  fill(*_first, demand.First());
  if (!_cargo) return;
  const bool hasCargo = Single<AirlineInfo>().HasCargo();
  _cargoHolder->SetActive(hasCargo);
  if (hasCargo) fill(*_cargo, demand.Cargo());
}

// ---------------------------------------------------------------- The star

void HubFavoriteToggle::Init(const APIJSON::DUV_HUBS::Hub& hub) {
  // Ends the previous hub's subscriptions before _hubId changes. SetFavoriteStatus writes to the
  // hub with that id, so a late value would otherwise land on the new hub.
  _ofThisHub.Clear();
  SetEnable(true);
  _hubId = hub.id;
  hub.IsFavorite() | Distinct() | Subscribe(_ofThisHub, [this](bool isFavorite) { SetFavoriteStatus(isFavorite); });
}

void HubFavoriteToggle::SetEnable(bool isEnable) {
  BasicButton::SetEnable(isEnable);
  Object()->Require<Engine::Image>().SetEnabled(isEnable);
  _checkMark->SetActive(isEnable && _isFavorite);
  _pendingMark->SetActive(!isEnable);
}

void HubFavoriteToggle::SetFavoriteStatus(bool isFavorite) {
  _isFavorite = isFavorite;
  _checkMark->SetActive(isFavorite);
  if (const auto hub = Single<DUVContainer>().GetHubWithId(_hubId)) hub->SetIsFavorite(isFavorite);
}

void HubFavoriteToggle::OnButtonClicked() {
  if (_hubId == NoHub) return;
  const bool wanted = !_isFavorite;
  SetEnable(false);
  // Shared, so that the two subscriptions below use one request. The first isn't tied to this view
  // and captures the id by value; it ignores errors because the second one reports them.
  const Observable<APIJSON::GLOBAL::BaseMessage> reply =
      Api::HubCalls::ManageFavorite(_hubId, wanted) | Take(1) | Engine::Share();
  // What the server has changed counts also when the page has closed meanwhile.
  reply | Subscribe(
              [hubId = _hubId, wanted] {
                if (const auto hub = Single<DUVContainer>().GetHubWithId(hubId)) hub->SetIsFavorite(wanted);
              },
              [](const std::exception_ptr&) {});
  // Runs after success, failure or cancellation. The toggle may be gone by then, hence the check.
  reply | Finally([toggle = Ref(this)] {
    if (toggle) toggle->SetEnable(true);
  }) | SubscribeWithDefaultErrorAndRetryPopup(_ofThisHub, [this, wanted] { SetFavoriteStatus(wanted); });
}
