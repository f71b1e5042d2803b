#pragma once

#include <cstdint>
#include <string>

#include "engine/draw/Sprite.h"
#include "game/foundation/Engine.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/world/records/Hubs.h"

// What lists and map panels that sell hubs have in common. Their buttons, HubPurchaseBuyButton and
// ExternalAuditForNewHubButton, stand below a model holder with a HubPurchaseModel and ask the nearest of these above
// them.

class IHubPurchaseRequester {
 public:
  virtual ~IHubPurchaseRequester() = default;
  virtual void RequestHubPurchase(const std::string& hubIATA) = 0;
};

class IExternalAuditForNewHubRequester {
 public:
  virtual ~IExternalAuditForNewHubRequester() = default;
  virtual void RequestExternalAudit(std::int64_t hubID) = 0;
};

// How a purchase ends. It knows nothing of the screen on which it began, which may be closed by then.
struct HubPurchaseReward {
  using Hub = Ptr<APIJSON::DUV_HUBS::Hub>;

  Ref<Engine::Sprite> hubTexture;
  Ref<ScreenElement> aircraftPurchaseSelectionScreen;

  void ShowRewardPopup(const Hub& hub, const Action& closeAction = {}) const;
  void GoToPurchaseAircraftMenu(const Hub& hub) const;
};

class HubPurchaseRewardDisplayer : public Component {
 public:
  HubPurchaseReward Reward() const { return {_hubTexture, _aircraftPurchaseSelectionScreen}; }

  FIELDS(HubPurchaseRewardDisplayer, Component, _hubTexture, _aircraftPurchaseSelectionScreen)

 private:
  Ref<Engine::Sprite> _hubTexture;
  Ref<ScreenElement> _aircraftPurchaseSelectionScreen;
};
