#pragma once

#include <string>
#include <vector>

#include "game/world/records/Models.h"
#include "game/world/records/Routes.h"

// The sample of the demos that need a world: an airline with a hub at the first airport and a route to each other one.
struct DemoWorld {
  struct Place : APIJSON::DUV_WORLD::Airport {
    std::string country;
    FIELDS(Place, APIJSON::DUV_WORLD::Airport, country)
  };

  // Numbers its records from 1 and hands them to DUVContainer. The figures of the routes are made up.
  std::vector<Ptr<APIJSON::DUV_LINE::Route>> Install() const;

  std::vector<Ptr<Place>> airports;
  std::vector<Ptr<APIJSON::DUV_MODEL::Model>> aircraft;
  FIELDS(DemoWorld, void, airports, aircraft)
};

// That of the layout in which the component stands.
DemoWorld& DemoWorldOf(const Component& component);
