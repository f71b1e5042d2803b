/*
 * Turns the sample's airports and aircraft into a small airline and hands it to the shared
 * DUVContainer as airports, models, one hub and routes. The records are numbered in place, and the
 * routes are made last because they take their ids from the airports. DemoWorldOf climbs to the
 * topmost object above a component, so components under one root reach the same sample.
 */
#include "game/ui/demo/DemoWorld.h"

#include "game/ui/views/Samples.h"
#include "game/world/DUVContainer.h"

using APIJSON::DUV_LINE::Route;

namespace {

const SampleModel demoWorld("DemoWorld", &MakeSample<DemoWorld>);

Ptr<Route> MadeUpRoute(const Ptr<DemoWorld::Place>& from, const Ptr<DemoWorld::Place>& to) {
  const int distance = static_cast<int>(DemoWorld::Place::GetDistance(*from, *to));
  const auto route = Make<Route>(to->id, from, to, distance);
  // The remainder keeps perf within 0 to 100, and below 15 ben turns negative: id 2 gives 74, id
  // 11 gives 407 % 101 = 3 and so a loss.
  route->perf = to->id * 37 % 101;
  route->ca = std::int64_t{distance} * (200 + to->id * 53 % 700);
  route->ben = route->ca * (route->perf - 15) / 250;
  return route;
}

}  // namespace

DemoWorld& DemoWorldOf(const Component& component) {
  const Object* canvas = component.Object();
  while (canvas->Parent()) canvas = canvas->Parent();
  return *GetModelHolder(canvas).Model().As<DemoWorld>();
}

std::vector<Ptr<Route>> DemoWorld::Install() const {
  auto& duv = Single<DUVContainer>();
  APIJSON::DUV_WORLD::AirportList world;
  for (const Ptr<Place>& airport : airports) {
    airport->id = static_cast<int>(world.airportList.size()) + 1;
    // Integer division makes steps of four ids and the result stays within 6 to 10: ids 1 to 3
    // give 10, 4 to 7 give 9, 16 to 19 give 6, and 20 is back at 10.
    airport->cat = 10 - airport->id / 4 % 5;
    world.airportList.push_back(airport);
  }
  duv.UpdateAirports(world);

  APIJSON::DUV_MODEL::ModelsListResult models;
  for (int id = 1; const auto& model : aircraft) model->id = id++;
  models.modelList = aircraft;
  duv.UpdateModels(models);

  APIJSON::DUV_HUBS::HubsListResult hubs;
  hubs.hubList = {Make<APIJSON::DUV_HUBS::Hub>()};
  hubs.hubList[0]->id = hubs.hubList[0]->a1 = 1;
  duv.UpdateHubs(hubs);

  std::vector<Ptr<Route>> routes;
  ALL_ROUTES::AllRoutesResult all;
  // Starts at 1 because airport 0 is the departure of each route; with fewer than two airports the
  // list stays empty.
  for (std::size_t i = 1; i < airports.size(); ++i) {
    routes.push_back(MadeUpRoute(airports[0], airports[i]));
    all.lineList.push_back(Make<ALL_ROUTES::MinimalRoute>(*routes.back()));
  }
  duv.UpdateRoutes(all);
  return routes;
}
