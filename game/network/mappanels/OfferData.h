#pragma once

#include <string>

#include "game/network/mappanels/OfferPanel.h"
#include "game/network/purchase/HubPurchase.h"
#include "game/network/purchase/RoutePurchase.h"

// What fills the selling panels of the interactive map and of the finder, and answers their buttons.

class HubOfferData : public OfferPanelData<HubPurchaseModel>,
                     public IHubPurchaseRequester,
                     public IExternalAuditForNewHubRequester {
 public:
  void RequestHubPurchase(const std::string& hubIATA) override;
  void RequestExternalAudit(std::int64_t hubID) override;

  FIELDS(HubOfferData, OfferPanelData<HubPurchaseModel>)

 protected:
  using Airport = OfferPanelProxy::Airport;

  virtual Observable<Ptr<Airport>> Airports() const = 0;  // each that the panel is to be about; none leaves it alone
  void OnCreated() override;

 private:
  void RefreshData(const std::string& answeredCountry = "");
  void StartHubToBuyRequest(const std::string& country);

  Ptr<Airport> _airport;  // that the panel is about now
};

class RouteOfferData : public OfferPanelData<RouteCreationModel>,
                       public IRoutePurchaseRequester,
                       public IExternalAuditForNewRouteRequester {
 public:
  void RequestRoutePurchase(int departureHubId, const std::string& arrivalIATA) override;
  void SendAuditRequest(int originalHubId, int airportId) override;

  FIELDS(RouteOfferData, OfferPanelData<RouteCreationModel>)

 protected:
  static bool Joins(const RouteCreationModel& route, int hubId, int airportId) {
    return route.DepartureHubId == hubId && route.ID == airportId;
  }
  void OnOffersFailed(const std::exception_ptr& error);
};
