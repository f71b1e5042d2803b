/*
 * Fills the panels that sell a hub or a route and answers their purchase and audit buttons. For
 * hubs, each airport goes to RefreshData, which holds a cached offer or asks for the airport's
 * whole country and then runs again with the country that answered. A purchase hands
 * JudgingAgain() to the reward, so that the selection is judged anew, while an audit rewrites the
 * matching offer through Change(). For routes, only the purchase, the audit and the handling of
 * failures are here.
 */
#include "game/network/mappanels/OfferData.h"

#include "game/api/HubCalls.h"
#include "game/api/LineCalls.h"
#include "game/services/AudioManager.h"
#include "game/world/DUVContainer.h"
#include "game/world/ResourcesContainer.h"

// ---------------------------------------------------------------- Hubs

void HubOfferData::OnCreated() {
  // Has to come before the subscription: the base empties the panel, which would wipe an offer for
  // an airport that is delivered at once.
  OfferPanelData::OnCreated();
  Airports() | Subscribe(Lifetime(), [this](const Ptr<Airport>& airport) {
    _airport = airport;
    RefreshData();
  });
}

// What a country's reply doesn't hold isn't for sale.
void HubOfferData::RefreshData(const std::string& answeredCountry) {
  if (!_airport) return;
  if (const auto* hub = FindCached([this](const HubPurchaseModel& one) { return one.IATA == _airport->IATA(); })) {
    return Hold(Make<HubPurchaseModel>(*hub));
  }
  Hold({});
  const auto country = Single<DUVContainer>().GetCountryContainedAirportWithId(_airport->id);
  // A country that has just answered isn't asked again, or an airport missing from its reply would
  // cause requests without end. If the player has moved to another country meanwhile, the codes
  // differ and that one is asked.
  if (!country || country->Code() == answeredCountry) return SayThatThereIsNone();
  StartHubToBuyRequest(country->Code());
}

void HubOfferData::StartHubToBuyRequest(const std::string& country) {
  const auto unselect = Engine::DoOnError([this](const std::exception_ptr& error) {
    _airportLock->SetOrigin(nullptr);
    _airportLock->SetDestination(nullptr);
    // A timeout tells nothing about what is for sale, so only other errors are shown as "none".
    if (!IsTimeout(error)) SayThatThereIsNone();
  });
  const auto request = [&] { return Api::HubCalls::RequestHubsToPurchase(country) | unselect; };
  Ask(request, [this, country](const HubsPurchaseModel& reply) {
    for (const HubPurchaseModel& hub : reply.Hubs) {
      // An offer that is already cached wins over the one in the reply, and each id is kept once.
      if (!FindCached([&hub](const HubPurchaseModel& one) { return one.Id == hub.Id; })) _cache.push_back(hub);
    }
    RefreshData(country);
  });
}

void HubOfferData::RequestHubPurchase(const std::string& hubIATA) {
  Api::HubCalls::RequestBuyHub(hubIATA) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const APIJSON::HUBS::HubBuy& reply) {
        Single<ResourcesContainer>().ActualizeResources();
        AudioManager::Instance().PlayOneShot(SoundConstants::InstallationHubRoute);
        Object()->Require<HubPurchaseRewardDisplayer>().Reward().ShowRewardPopup(reply.hub, JudgingAgain());
      });
}

void HubOfferData::RequestExternalAudit(std::int64_t hubID) {
  Api::AuditCalls::RequestExternalAuditForNewHub(hubID) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this, hubID](const ExternalAuditModel& audit) {
        Single<ResourcesContainer>().ActualizeResources();
        // Matched by id and not by what is shown, since the player may have picked another airport
        // before the audit came.
        Change([&](const HubPurchaseModel& hub) { return hub.Id == hubID ? hub.With(audit) : hub; });
      });
}

// ---------------------------------------------------------------- Routes

void RouteOfferData::RequestRoutePurchase(int departureHubId, const std::string& arrivalIATA) {
  Api::LineCalls::OpenLine(departureHubId, arrivalIATA) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [=, this](const APIJSON::LINE::LineOpenResult& reply) {
        const RoutePurchaseReward reward = Object()->Require<RoutePurchaseRewardDisplayer>().Reward();
        reward.DisplayReward(reply, departureHubId, arrivalIATA, JudgingAgain());
      });
}

void RouteOfferData::SendAuditRequest(int originalHubId, int airportId) {
  Api::AuditCalls::RequestExternalAuditForNewRoute(airportId, originalHubId) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [=, this](const ExternalAuditModel& audit) {
        Single<ResourcesContainer>().ActualizeResources();
        Change([&](const RouteCreationModel& route) {
          return Joins(route, originalHubId, airportId) ? route.With(audit) : route;
        });
      });
}

void RouteOfferData::OnOffersFailed(const std::exception_ptr& error) {
  constexpr int NoSuchRouteErrorCode = 321;
  if (!IsTimeout(error)) SayThatThereIsNone();
  // Only this refusal drops the destination. The origin stays, so another destination can be
  // picked from the same hub.
  if (Api::WebRequest::CodeOfRefusal(error) == NoSuchRouteErrorCode) _airportLock->SetDestination(nullptr);
}
