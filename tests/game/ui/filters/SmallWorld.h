/*
 * Fills the shared DUVContainer with a small fixed world whose ids the tests rely on when they
 * build routes, aircraft and hub choices.
 */
#pragma once

#include "engine/reflect/Json.h"
#include "game/world/DUVContainer.h"

namespace SmallWorld {

// Four airports, hubs at three of them, three models.
inline void Install() {
  auto& duv = Single<DUVContainer>();
  duv.UpdateAirports(Engine::FromJson<APIJSON::DUV_WORLD::AirportList>(R"({"airportList":[
      {"id":1,"i":"CDG","ct":"Paris","n":"Roissy","cat":10}, {"id":2,"i":"ZRH","ct":"Zürich","n":"Kloten","cat":6},
      {"id":3,"i":"NCE","ct":"Nice","n":"Azur","cat":4}, {"id":4,"i":"EVX","ct":"Évreux","n":"Fauville","cat":1}]})"));
  // A hub's id is 10 plus that of its airport, so both end in the same digit. Airport 4 has no
  // hub, and the three figures rank the hubs differently.
  duv.UpdateHubs(Engine::FromJson<APIJSON::DUV_HUBS::HubsListResult>(R"({"hubList":[
      {"id":11,"a1":1,"perf":10,"ben":300,"ca":20}, {"id":12,"a1":2,"s":2,"perf":30,"ben":200,"ca":10},
      {"id":13,"a1":3,"perf":20,"ben":100,"ca":30}]})"));
  duv.UpdateModels(Engine::FromJson<APIJSON::DUV_MODEL::ModelsListResult>(R"({"modelList":[
      {"id":1,"n":"A320","r":6000,"sp":830,"td":2000}, {"id":2,"n":"A321","r":7000,"sp":830,"td":2600},
      {"id":3,"n":"ATR","r":1500,"sp":510,"td":1100}]})"));
}

}  // namespace SmallWorld
