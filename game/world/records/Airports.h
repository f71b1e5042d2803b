/*
 * Models the airports, the territories they lie in and the continents, as loaded in one
 * AirportList. The stored fields have very short names, and the accessors give them readable ones.
 * An airport refers to its territory by number and resolves it on request, while a territory holds
 * its children directly. Both offer their position through IEarthCoordinates, so code can work
 * with either.
 */
#pragma once

#include <string>
#include <vector>

#include "game/world/AirportOnMap.h"
#include "game/world/records/Envelope.h"
#include "game/world/records/LinkedRecord.h"

// The airports of the world, the countries and regions they lie in, the continents.
namespace APIJSON::DUV_WORLD {

class IEarthCoordinates {
 public:
  virtual ~IEarthCoordinates() = default;
  virtual float GetLatitude() const = 0;
  virtual float GetLongitude() const = 0;
};

// A country or a region.
struct Territory : IEarthCoordinates {
  int id = 0;
  std::string n;
  std::string f;
  int cont = 0;
  std::string c;
  std::string c2;
  float lt = 0;
  float lg = 0;
  // Parents are plain numbers while children are records, so going down the tree needs no lookup
  // but going up does.
  std::vector<int> old;
  std::vector<Ptr<Territory>> ch;

  const std::string& Name() const { return n; }
  const std::string& FlagPath() const { return f; }
  int ContinentId() const { return cont; }
  // Prefers c and falls back on c2: an empty c with c2 "AB" gives "AB". The result is empty when
  // both are.
  const std::string& Code() const { return c.empty() ? c2 : c; }
  const std::vector<int>& Parents() const { return old; }
  const std::vector<Ptr<Territory>>& Children() const { return ch; }
  bool HaveParents() const { return !old.empty(); }
  bool HaveChildren() const { return !ch.empty(); }
  float GetLatitude() const override { return lt; }
  float GetLongitude() const override { return lg; }

  FIELDS_DECLARED(Territory)
};

struct Airport : IEarthCoordinates {
  int id = 0;
  int ty = 0;    // the region, 0 when it lies in none
  int cty = 0;   // the highest territory above it
  int ctry = 0;  // the country
  std::string n;
  std::string i;
  float lt = 0;
  float lg = 0;
  std::string ct;
  int cat = 0;
  bool av = false;
  int t = 0;

  Airport() = default;
  // Sets a position and nothing else: the id stays 0, and so does TerritoryId().
  Airport(float latitude, float longitude) : lt(latitude), lg(longitude) {}
  // Its fields: a copy finds its territory and makes its map marker anew.
  Ptr<Airport> Clone() const;

  int Id() const { return id; }
  // The region wins over the country: ty 12 with ctry 5 gives 12, and ty 0 with ctry 5 gives 5. It
  // is 0 when both are.
  int TerritoryId() const { return ty != 0 ? ty : ctry; }
  int HighestParentTerritoryId() const { return cty; }
  const std::string& Name() const { return n; }
  const std::string& IATA() const { return i; }
  const std::string& City() const { return ct; }
  float Latitude() const { return lt; }
  float Longitude() const { return lg; }
  int Category() const { return cat; }
  bool IsAvailable() const { return av; }
  int Tax() const { return t; }
  float GetLatitude() const override { return lt; }
  float GetLongitude() const override { return lg; }

  // The namespace is spelled out because inside this class the bare name Territory means the
  // method. AirportOnMap below needs its leading colons for the same reason.
  Ptr<DUV_WORLD::Territory> Territory() const;
  // Returns a reference to the airport's own member, so don't keep it longer than the airport
  // lives.
  const Ptr<::AirportOnMap>& AirportOnMap() const;
  static double GetDistance(const Airport& departure, const Airport& arrival);  // km

  FIELDS_DECLARED(Airport)

 private:
  // This link and the marker are worked out by the client and stay out of the field list. Clone
  // resets both, and a new member of this kind needs the same there.
  LinkedRecord<DUV_WORLD::Territory> _territory;
  // Mutable because the const accessor fills it on the first call.
  mutable Ptr<::AirportOnMap> _onMap;
};

struct Continent {
  int id = 0;
  std::string s;
  std::string n;

  const std::string& Slug() const { return s; }
  const std::string& Name() const { return n; }

  FIELDS_DECLARED(Continent)
};

struct AirportList : GLOBAL::BaseMessage {
  std::vector<Ptr<Airport>> airportList;
  // A search by TerritoryId() must go down into the children too, since that number may be a
  // region's.
  std::vector<Ptr<Territory>> countryList;  // regions are their children
  std::vector<Ptr<Continent>> continentList;

  FIELDS_DECLARED(AirportList)
};

}  // namespace APIJSON::DUV_WORLD
