/*
 * Builds the world and the server's reply that tests of the mass tools start from. The constructor
 * fills the DUVContainer with airports, countries, one hub and two models, and names the other two
 * hubs in the reply. The helpers then add routes and aircraft to that reply. Nothing is sent from
 * here: a test completes the reply and hands it to the server itself.
 */
#pragma once

#include "engine/reflect/Json.h"
#include "game/world/DUVContainer.h"
#include "game/world/records/MassTools.h"

// The hub CDG for the mass tools, in a small world: LAX takes every aircraft, NCE only those of category 5.
struct TidyHub {
  using Route = APIJSON::MassTools::Route;

  // These must follow the order of the airports below, whose ids are counted from 1.
  static constexpr int Cdg = 1, Lax = 2, Nce = 3;

  TidyHub() {
    APIJSON::DUV_WORLD::AirportList world;
    // Only the first entry spells out its type; the others take theirs from it.
    for (const auto& [iata, category, country, name] : {std::tuple{"CDG", 10, "FR", "France"},
                                                        {"LAX", 10, "US", "United States"},
                                                        {"NCE", 5, "FR", "France"},
                                                        {"JFK", 10, "US", "United States"},
                                                        {"MAD", 9, "ES", "Spain"}}) {
      const auto airport = Make<DUVContainer::Airport>();
      airport->id = static_cast<int>(world.airportList.size()) + 1;
      airport->i = iata;
      airport->cat = category;
      // The first letter serves as the country's id, so FR becomes that of F. A new country needs
      // a letter of its own, or it is taken for one already there.
      airport->ctry = country[0];
      world.airportList.push_back(airport);
      const auto territory = Make<DUVContainer::Territory>();
      territory->id = airport->ctry;
      territory->c = country;
      territory->n = name;
      // France and the United States come twice but are listed once.
      if (!std::ranges::count(world.countryList, territory->id, &DUVContainer::Territory::id)) {
        world.countryList.push_back(territory);
      }
    }
    Single<DUVContainer>().UpdateAirports(world);

    APIJSON::DUV_HUBS::HubsListResult hubs;
    hubs.hubList.push_back(Make<DUVContainer::Hub>());
    hubs.hubList.back()->id = hubs.hubList.back()->a1 = Cdg;
    Single<DUVContainer>().UpdateHubs(hubs);
    Single<DUVContainer>().UpdateModels(Engine::FromJson<APIJSON::DUV_MODEL::ModelsListResult>(
        R"({"modelList":[{"id":1,"n":"A320","td":2250},{"id":2,"n":"A380","td":3000}]})"));

    reply.hub.hubId = Cdg;
    for (const auto& [id, iata] : {std::pair{Lax, "LAX"}, {Nce, "NCE"}}) {
      const auto& hub = reply.hub.hubList.emplace_back(Make<APIJSON::MassTools::HubInfos>());
      hub->id = id;
      hub->iata = iata;
    }
  }

  static Route RouteTo(int id, const std::string& iata, const std::string& country = "") {
    return {.id = id, .airportOne = {"CDG"}, .airportTwo = {iata, "", "Airport", {country}}};
  }
  void AddInactiveRoute(int id, const std::string& iata, const std::string& country, int price = 1000) {
    reply.hub.inactiveLines.emplace_back(RouteTo(id, iata, country)).soldPrice = price;
  }
  // The caller may set further fields through the reference, but should be done before adding
  // another aircraft, which may move this one.
  APIJSON::MassTools::Aircraft& AddInactiveAircraft(int id, const std::string& type, const std::string& name) {
    auto& aircraft = reply.hub.inactiveAircrafts.aircraft.emplace_back();
    aircraft.id = id;
    aircraft.type = type;
    aircraft.name = name;
    aircraft.sellingPrice = 500;
    return aircraft;
  }
  Route& AddActiveRoute(int id, const std::string& iata) {
    return reply.hub.activeLines.emplace_back(RouteTo(id, iata));
  }
  // With so many flights on that route, and so many in all.
  static void Plan(Route& route, int id, const std::string& name, const std::string& model, int here, int inAll) {
    // The model's id must match the list in the constructor: 1 for the A320, 2 for anything else.
    route.aircraftList.push_back({.id = id,
                                  .name = name,
                                  .totalFlight = inAll,
                                  .model = {model == "A320" ? 1 : 2, model},
                                  .planningWithThisLine = {here}});
    // Keeps the route's total equal to the sum over its aircraft: 3, 2 and 0 make 5.
    route.totalFlight += here;
  }

  APIJSON::MassTools::MassToolResponse reply;
};
