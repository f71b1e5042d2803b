/*
 * Fills the shared DUVContainer with a small world of airports, hubs and routes as soon as it is
 * constructed. The order matters: hubs and routes find their airports through At, which reads them
 * back from the container, so UpdateAirports has to run first. Tests refer to hubs and routes by
 * the constants and to airports by their codes.
 */
#pragma once

#include <string_view>

#include "game/world/DUVContainer.h"

// Hubs in Paris and New York, and a subsidiary in Fiji. Nobody may open a hub at Vatry.
struct SmallNetwork {
  using Airport = DUVContainer::Airport;
  static constexpr int Paris = 101, NewYork = 102, Fiji = 103;                 // hubs
  static constexpr int ToNewYork = 11, ToLondon = 12, AcrossTheDateLine = 13;  // routes

  SmallNetwork() {
    DUVContainer::AirportList world;
    world.countryList = {Make<DUVContainer::Territory>()};
    world.countryList[0]->id = 1;
    world.countryList[0]->n = "Somewhere";
    // Ids follow the order of the calls from 1 up, and the category falls as they rise: CDG gets
    // id 1 and category 10, MAD as the ninth gets category 2. A new airport therefore belongs at
    // the end, or the ids and categories of those after it shift. Beyond ten airports the category
    // would reach 0.
    const auto add = [&](const char* iata, const char* city, const char* name, float latitude, float longitude) {
      const auto airport = Make<Airport>(latitude, longitude);
      airport->id = static_cast<int>(world.airportList.size()) + 1;
      airport->i = iata;
      airport->ct = city;
      airport->n = name;
      // Has to match the id of the one country above.
      airport->ctry = 1;
      airport->cat = 11 - airport->id;
      airport->av = airport->i != "XCR";
      world.airportList.push_back(airport);
    };
    add("CDG", "Paris", "Paris Charles de Gaulle", 49.01f, 2.55f);
    add("JFK", "New York", "John F. Kennedy", 40.64f, -73.78f);
    add("LHR", "London", "Heathrow", 51.47f, -0.46f);
    add("ORY", "Paris", "Paris Orly", 48.73f, 2.36f);
    add("NAN", "Nadi", "Nadi", -17.76f, 177.44f);
    add("LAX", "Los Angeles", "Los Angeles", 33.94f, -118.41f);
    add("XCR", "Châlons", "Paris Vatry", 48.77f, 4.21f);
    add("FNC", "Funchal", "Madeira Santa Catarina", 32.69f, -16.77f);
    add("MAD", "Madrid", "Barajas", 40.47f, -3.56f);
    Single<DUVContainer>().UpdateAirports(world);

    APIJSON::DUV_HUBS::HubsListResult hubs;
    // The first pair is spelled out to give the list its element type; braces alone have none to
    // deduce.
    for (const auto& [id, iata] : {std::pair(Paris, "CDG"), {NewYork, "JFK"}, {Fiji, "NAN"}}) {
      const auto hub = Make<DUVContainer::Hub>();
      hub->id = id;
      hub->a1 = At(iata)->id;
      hub->ca = id * 1000;
      hub->dist = 6180;
      hub->d.e = 80;
      hubs.hubList.push_back(hub);
    }
    // Freezes the hub added last, which is Fiji; another hub appended to the list above would be
    // frozen in its place.
    hubs.hubList.back()->SetStatus(APIJSON::DUV_HUBS::HubStatus::Frozen);
    Single<DUVContainer>().UpdateHubs(hubs);

    ALL_ROUTES::AllRoutesResult routes;
    const auto fly = [&](int id, int hub, const char* from, const char* to, int kilometres) {
      const auto route = Make<DUVContainer::MinimalRoute>();
      route->id = id;
      route->h = hub;
      route->a1 = At(from)->id;
      route->a2 = At(to)->id;
      route->dis = kilometres;
      routes.lineList.push_back(route);
    };
    fly(ToNewYork, Paris, "CDG", "JFK", 5833);
    fly(ToLondon, Paris, "CDG", "LHR", 347);
    // The longitudes 177.44 and -118.41 are 295.85 apart, more than half the globe, so the shorter
    // way crosses the 180th meridian.
    fly(AcrossTheDateLine, Fiji, "NAN", "LAX", 8896);
    Single<DUVContainer>().UpdateRoutes(routes);
  }

  // None for an empty code.
  static Ptr<Airport> At(std::string_view iata) {
    return iata.empty() ? nullptr : Single<DUVContainer>().GetAirportWithIATA(iata);
  }
};
