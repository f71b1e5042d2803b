/*
 * Builds a plain short-haul model for sale, which tests then adjust field by field.
 */
#pragma once

#include <string>

#include "game/world/records/Aircrafts.h"

// A model for sale, unlocked, with an empty cabin.
inline APIJSON::AIRCRAFTS::AircraftBuy ModelForSale(int id, const std::string& maker, const std::string& name,
                                                    std::int64_t price, int seats = 180, double payload = 20) {
  APIJSON::AIRCRAFTS::AircraftBuy model;
  model.id = id;
  model.manufacturer.name = maker;
  model.name = name;
  model.unlocked = true;
  model.price = {static_cast<double>(price), price};
  model.category = 3;
  model.range = 2000;
  model.speed = 800;
  model.haul = "short";
  model.seatsNbr = seats;
  model.payload = payload;
  // A model without seats is a freighter, so passing 0 for seats is all it takes to get one; the
  // payload is given separately.
  model.isFullCargo = seats == 0;
  model.image.medium = model.image.big = model.image.hd = Format("/images/{0}.png", id);
  return model;
}
