/*
 * Keeps a fleet entry small: terse field names hold the data, and the accessors give them readable
 * names. Hubs, models and skins are stored as ids and resolved on demand by Hub(), Model() and
 * Skin().
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Hubs.h"
#include "game/world/records/Liveries.h"
#include "game/world/records/Models.h"

namespace APIJSON::AIRCRAFTS {
// The name is enough for a reference parameter; Fleet.cpp includes the definition.
struct AircraftProfile;
}

// The player's aircraft in short, as the fleet lists show them.
namespace APIJSON::DUV_AIRCRAFT {

struct SimpleAircraftProfile {
  int id = 0;
  int as_id = 0;
  std::string n;
  float w = 0;
  int se = 0;
  int sb = 0;
  int sf = 0;
  int sp = 0;
  std::int64_t bs = 0;
  GLOBAL::DateTime red;
  bool rip = false;
  int up = 0;
  int h_id = 0;
  int al_id = 0;

  SimpleAircraftProfile() = default;
  explicit SimpleAircraftProfile(const AIRCRAFTS::AircraftProfile& profile);
  SimpleAircraftProfile(int aircraftId, std::string name, int eco, int business, int first, double payload,
                        const Ptr<DUV_HUBS::Hub>& hub, int modelId);

  int Id() const { return id; }
  int SkinId() const { return as_id; }
  const std::string& Name() const { return n; }
  float Wear() const { return w; }
  int EcoSeats() const { return se; }
  int BusSeats() const { return sb; }
  int FirstSeats() const { return sf; }
  int Payload() const { return sp; }
  std::int64_t Benefits() const { return bs; }
  // Rests only on the end date having text, so SetRentEndDate also makes an aircraft count as
  // rented.
  bool IsRental() const { return static_cast<bool>(red); }
  bool InfiniteRent() const { return rip; }
  ::DateTime RentEndDate() const { return red.GetDateTime(); }  // means something for leased ones only
  void SetRentEndDate(const ::DateTime& date);
  int Utilization() const { return up; }
  int HubId() const { return h_id; }
  int ModelId() const { return al_id; }
  bool IsFullCargo() const;

  // These three search by id, so test the result before use, as IsFullCargo does with the model.
  Ptr<DUV_HUBS::Hub> Hub() const;
  Ptr<DUV_MODEL::Model> Model() const;
  Ptr<DUV_SKINS::Skin> Skin() const;

  FIELDS_DECLARED(SimpleAircraftProfile)

 private:
  // The links are left out of the field list, since the ids lead to them.
  LinkedRecord<DUV_HUBS::Hub> _hub;
  LinkedRecord<DUV_MODEL::Model> _model;
  LinkedRecord<DUV_SKINS::Skin> _skin;
};

// pagination is separate from the paging that the envelope brings.
struct AircraftsListResult : GLOBAL::BaseMessage {
  std::vector<Ptr<SimpleAircraftProfile>> aircraftList;
  GLOBAL::Pagination pagination;

  FIELDS_DECLARED(AircraftsListResult)
};

}  // namespace APIJSON::DUV_AIRCRAFT
