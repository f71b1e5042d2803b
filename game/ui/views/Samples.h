#pragma once

#include <string>
#include <string_view>

#include "engine/reflect/Json.h"
#include "game/foundation/reactive/ModelHolder.h"

// A layout as it is in the game, without the game: NAME.sample.json beside it says which model its views show.
//
//   {"model": "HubPurchaseModel", "iata": "CDG", "city": "Paris", ...}
//
// The class of the model is one that a source file has offered. Where it is made of a record of the server, the file
// holds that.
//
//   const SampleModel hub("HubPurchaseModel", &MakeSample<HubPurchaseModel, APIJSON::HUBS::HubToBuyHub>);
struct SampleModel {
  SampleModel(std::string_view name, AnyModel (*make)(std::string_view json));
};

template <class Model, class Record = Model>
AnyModel MakeSample(std::string_view json) {
  return Make<Model>(Engine::FromJson<Record>(json));
}

// On a canvas of its own. What is wrong with the sample is logged.
void ShowLayoutWithSample(const std::string& name);
