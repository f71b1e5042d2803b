#include "game/services/AdjustUtils.h"
#include "game/services/providers/AdsManager.h"
#include "game/services/providers/Attribution.h"

namespace Adjust {
namespace {

// Starts the attribution service once the adverts are ready. Without them it stays off.
class AdjustInitializer : public Component {
  Ref<AdjustToken> _appToken;
  Ref<AdjustToken> _appActivationToken;
  FIELDS(AdjustInitializer, Component, _appToken, _appActivationToken)

  void OnCreated() override {
    Rurodoru::AdsManager::Initialized() | Where([](bool isInitialized) { return isInitialized; }) | First() |
        Subscribe(Lifetime(), [this] { StartAdjust(); });
  }

  void StartAdjust() const {
    AttributionProvider().Start(
        {_appToken->GetToken(), AttributionService::Environment::Production, AttributionService::LogLevel::Error});
    AdjustUtils::TrackEvent(_appActivationToken);
  }
};
COMPONENT(AdjustInitializer)

}  // namespace
}  // namespace Adjust
