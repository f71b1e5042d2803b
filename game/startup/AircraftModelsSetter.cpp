#include "game/api/AircraftModelsContainer.h"
#include "game/api/ConsumeCalls.h"
#include "game/company/deliveries/DeliveryHelper.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/loading/LoadingPipeline.h"

namespace {

// The list of aircraft models is there from the end of the loading to the logout. What is delivered joins it.
class AircraftModelsContainerDataSetter : public Component {
  Ref<LoadingManager> _loadingManager;
  Ref<AircraftModelsContainer> _modelsContainer;
  FIELDS(AircraftModelsContainerDataSetter, Component, _loadingManager, _modelsContainer)

  void OnStart() override {
    Connection::OnLogout() | Subscribe(Lifetime(), [this] { _modelsContainer->Clear(); });
    _loadingManager->IsLoadingFinished() | Subscribe(Lifetime(), [this](bool isFinished) {
      if (isFinished) _modelsContainer->GetValue(true) | SubscribeSilently(Lifetime());
    });
    DeliveryHelper::OnAircraftDeliveredObservable() |
        Subscribe(Lifetime(), [this](const APIJSON::EVENT::ValidatedEventInList& order) {
          _modelsContainer->AddAircraftModel(order.model.name);
        });
  }
};
COMPONENT(AircraftModelsContainerDataSetter)

}  // namespace
