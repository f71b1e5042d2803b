#pragma once

#include <string_view>

#include "game/foundation/reactive/ReactivePropertyContainer.h"
#include "game/world/records/Aircrafts.h"
#include "game/world/records/Models.h"

// The aircraft models that the player can pick from: "api/aircraftModels".
class AircraftModelsContainer : public ReactivePropertyContainer<APIJSON::AIRCRAFTS::ModelList> {
 public:
  using ModelList = APIJSON::AIRCRAFTS::ModelList;

  static AircraftModelsContainer& Shared();  // for code without a layout

  // One that the player has got some other way is there at once, until the next fetch. Nothing happens before the first
  // fetch, for a name that is listed already, and for one that the world doesn't know.
  void AddAircraftModel(std::string_view modelName);
  void AddAircraftModel(const APIJSON::DUV_MODEL::Model& model);
  void AddAircraftModel(const APIJSON::AIRCRAFTS::Model& model);

  FIELDS(AircraftModelsContainer, Engine::Asset)

 protected:
  TimeSpan RefreshDelay() const override { return {0, 15, 0}; }
  Observable<ModelList> FetchData() override;
};
