/*
 * Fetches the list of aircraft models and adds single ones to the cached list. The overloads form
 * a chain: a name is looked up in the world's data, the model found is converted, and the last
 * overload puts it in the list.
 */
#include "game/api/AircraftModelsContainer.h"

#include <algorithm>

#include "game/api/AircraftCalls.h"
#include "game/world/DUVContainer.h"

ASSET(AircraftModelsContainer)

AircraftModelsContainer& AircraftModelsContainer::Shared() {
  return *Ref(Engine::FindAsset<AircraftModelsContainer>("api/aircraftModels"));
}

Observable<APIJSON::AIRCRAFTS::ModelList> AircraftModelsContainer::FetchData() {
  constexpr int attempts = 3;
  return Api::AircraftCalls::Models(false) | Engine::Retry(attempts);
}

void AircraftModelsContainer::AddAircraftModel(std::string_view modelName) {
  if (const auto model = Single<DUVContainer>().GetModelWithName(modelName)) AddAircraftModel(*model);
}

void AircraftModelsContainer::AddAircraftModel(const APIJSON::DUV_MODEL::Model& model) {
  AddAircraftModel(APIJSON::AIRCRAFTS::Model(model));
}

void AircraftModelsContainer::AddAircraftModel(const APIJSON::AIRCRAFTS::Model& model) {
  if (!IsCached()) return;
  Replace([&model](ModelList list) {
    // The name alone decides, so a listed model keeps its data even if the given one differs.
    if (std::ranges::count(list.models, model.name, &APIJSON::AIRCRAFTS::Model::name) == 0)
      list.models.push_back(model);
    return list;
  });
}
