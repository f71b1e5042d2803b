#pragma once

#include <string>
#include <vector>

#include "engine/draw/Sprite.h"
#include "game/api/AircraftModelsContainer.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/world/records/Lines.h"

// What lists and map panels that open routes have in common. Their buttons, RoutePurchaseButton and
// ExternalAuditForNewRouteButton, stand below a model holder with a RouteCreationModel and ask the nearest of these
// above them.

class IRoutePurchaseRequester {
 public:
  virtual ~IRoutePurchaseRequester() = default;
  virtual void RequestRoutePurchase(int departureHubId, const std::string& arrivalIATA) = 0;
};

class IExternalAuditForNewRouteRequester {
 public:
  virtual ~IExternalAuditForNewRouteRequester() = default;
  virtual void SendAuditRequest(int originalHubId, int destinationAirportId) = 0;
};

// How an opening ends. It knows nothing of the screen on which it began, which may be closed by then.
struct RoutePurchaseReward {
  Ref<Engine::Sprite> routeTexture;
  Ref<ScreenElement> aircraftPurchaseSelectionScreen;

  void DisplayReward(const APIJSON::LINE::LineOpenResult& result, int departureHubId, const std::string& arrivalIata,
                     const Action& closeAction = {}) const;
};

class RoutePurchaseRewardDisplayer : public Component {
 public:
  RoutePurchaseReward Reward() const { return {_routeTexture, _aircraftPurchaseSelectionScreen}; }

  FIELDS(RoutePurchaseRewardDisplayer, Component, _routeTexture, _aircraftPurchaseSelectionScreen)

 private:
  Ref<Engine::Sprite> _routeTexture;
  Ref<ScreenElement> _aircraftPurchaseSelectionScreen;
};

// The aircraft by which routes are judged. Its first option is none.
class ReferenceAircraftDropdown : public BaseDropdown<Ptr<APIJSON::AIRCRAFTS::Model>> {
 public:
  using Model = APIJSON::AIRCRAFTS::Model;

  FIELDS(ReferenceAircraftDropdown, Component, _modelsContainer)

 protected:
  void OnCreated() override;
  // The cached list, then the fetched one. One that can't be had is logged, and the player goes on without.
  Observable<std::vector<Model>> ModelLists() const;
  void Offer(const std::vector<Model>& models, int selectedId);  // by name, each once

 private:
  Ref<AircraftModelsContainer> _modelsContainer;
};
