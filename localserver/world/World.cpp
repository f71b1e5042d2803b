/*
 * Builds the world of airports, territories and aircraft models from tables and answers questions
 * about it. The constructor reads the airports, ranks them by size and surroundings, then adds
 * territories, whose positions come from their airports, and at last the aircraft. Ids are
 * positions in the lists plus one, which is what the lookups rely on. Hub prices and demand follow
 * from the ranking.
 */
#include "localserver/world/World.h"

#include <unicode/locid.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>
#include <numeric>

#include "localserver/ground/Refusal.h"
#include "localserver/world/Tables.h"

namespace Local {
namespace {

using APIJSON::DUV_WORLD::Airport;
using APIJSON::DUV_WORLD::Continent;
using APIJSON::DUV_WORLD::Territory;

// ---------------------------------------------------------------- Positions

using Point = std::array<double, 3>;

// A place as a unit vector, so that Cosine of two of them is the cosine of the angle between them.
Point OnGlobe(const APIJSON::DUV_WORLD::IEarthCoordinates& place) {
  const double latitude = place.GetLatitude() * std::numbers::pi / 180;
  const double longitude = place.GetLongitude() * std::numbers::pi / 180;
  return {std::cos(latitude) * std::cos(longitude), std::cos(latitude) * std::sin(longitude), std::sin(latitude)};
}

double Cosine(const Point& a, const Point& b) { return a[0] * b[0] + a[1] * b[1] + a[2] * b[2]; }

// Finds the middle of a territory by adding up unit vectors. Averaging degrees would fail at the
// date line: longitudes 179 and -179 would give 0, while the vectors point to 180. Only the
// direction of the sum matters, so it needn't be divided.
struct Middle {
  Point sum{};

  void Add(const Airport& airport) {
    const Point point = OnGlobe(airport);
    for (int i = 0; i < 3; ++i) sum[i] += point[i];
  }
  void PutInto(Territory& territory) const {
    territory.lt = static_cast<float>(std::atan2(sum[2], std::hypot(sum[0], sum[1])) * 180 / std::numbers::pi);
    territory.lg = static_cast<float>(std::atan2(sum[1], sum[0]) * 180 / std::numbers::pi);
  }
};

// ---------------------------------------------------------------- What surrounds an airport

// Large airports count for more, and so do near ones.
std::vector<double> Surroundings(const std::vector<Place>& places) {
  constexpr double farthest = 800 / 6371.0;  // km on the globe
  // A cosine below this means farther than 800 km, so distant pairs are dropped without working
  // out an angle.
  const double nearEnough = std::cos(farthest);
  std::vector<Point> points;
  for (const Place& place : places) points.push_back(OnGlobe(*place.airport));
  const Point* const p = points.data();

  std::vector<double> scores(places.size());
  for (std::size_t a = 0; a < places.size(); ++a) {
    // Each pair is visited once and credits both airports; none counts as its own neighbour.
    for (std::size_t b = 0; b < a; ++b) {
      const double cosine = Cosine(p[a], p[b]);
      if (cosine < nearEnough) continue;
      // Falls from 1 at the same spot to 0 at 800 km, so 400 km give 0.5 and a large neighbour
      // there adds 2. Rounding can lift the cosine just over 1, for which acos has no value, hence
      // the min.
      const double nearness = 1 - std::acos(std::min(cosine, 1.0)) / farthest;
      scores[a] += nearness * (places[b].isLarge ? 4 : 1);
      scores[b] += nearness * (places[a].isLarge ? 4 : 1);
    }
  }
  return scores;
}

// Code, slug, name, and the number by which ICU knows it.
constexpr std::string_view ContinentNames[][4] = {
    {"AF", "africa", "Africa", "002"},   {"AS", "asia", "Asia", "142"},
    {"EU", "europe", "Europe", "150"},   {"NA", "north-america", "North America", "003"},
    {"OC", "oceania", "Oceania", "009"}, {"SA", "south-america", "South America", "005"},
};

// The id is the position in ContinentNames plus one, so "EU" gives 3. Airports() goes back from
// the id to the row, so both depend on the order of that table.
int ContinentId(std::string_view code) {
  const auto found = std::find_if(std::begin(ContinentNames), std::end(ContinentNames),
                                  [&](const auto& continent) { return continent[0] == code; });
  return static_cast<int>(found - std::begin(ContinentNames)) + 1;
}

// ICU takes the number of a continent as it takes the code of a country. Where it knows no name it
// gives back nothing or the code itself, and then the English name is used.
std::string NameOfRegion(std::string_view code, const std::string& english, const std::string& locale) {
  if (locale == "en") return english;
  icu::UnicodeString name;
  icu::Locale("", std::string(code).c_str()).getDisplayCountry(icu::Locale(locale.c_str()), name);
  std::string text;
  name.toUTF8String(text);
  return text.empty() || text == code ? english : text;
}

}  // namespace

// ---------------------------------------------------------------- World

World::World() {
  // The order matters: ranking needs all airports, and territories take their positions and ids to
  // airports already read.
  ReadAirports();
  RankAirports();
  ReadTerritories();
  ReadAircraft();
}

void World::ReadAirports() {
  for (const Cells& row : ReadTable("airports.csv")) {
    Place place{Make<Airport>(), row[3], row[5], row[8] == "large"};
    Airport& airport = *place.airport;
    // At() uses the id less one as an index, so places must stay in the order of the file.
    airport.id = static_cast<int>(_places.size()) + 1;
    airport.i = row[0];
    airport.n = row[1];
    airport.ct = row[2].empty() ? row[1] : row[2];
    airport.lt = Fraction(row[6]);
    airport.lg = Fraction(row[7]);
    airport.av = true;
    // The list and the place share one airport, so what is set later, such as the category, shows
    // in both.
    _airports.airportList.push_back(place.airport);
    _idsByCode[airport.i] = airport.id;
    _places.push_back(std::move(place));
  }
  // A closed airport keeps its place and its id; only its flag changes.
  for (const Cells& row : ReadTable("closed.csv")) At(row[0]).airport->av = false;
}

// The busiest airports get the categories 9 and 10, the other large ones 6 to 8, medium ones 1 to 5.
void World::RankAirports() {
  enum Size { Medium, Large, Busiest };
  const std::vector<double> surroundings = Surroundings(_places);
  std::vector<std::pair<Size, double>> ranks;
  for (std::size_t i = 0; i < _places.size(); ++i)
    ranks.emplace_back(_places[i].isLarge ? Large : Medium, surroundings[i]);
  for (const Cells& row : ReadTable("busiest.csv")) {
    // This points into _places, which therefore mustn't grow any more.
    _busiest.push_back(&At(row[0]));
    // The first line of the file scores -1, the second -2, so after the ascending sort the first
    // one stands at the very top.
    ranks[_busiest.back()->airport->id - 1] = {Busiest, -static_cast<double>(_busiest.size())};
  }
  std::vector<std::size_t> order(_places.size());
  std::iota(order.begin(), order.end(), 0);
  // Pairs compare by size first and by score second, so any large airport ranks above every medium
  // one.
  std::stable_sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) { return ranks[a] < ranks[b]; });

  constexpr int lowestCategory[] = {1, 6, 9};
  constexpr int categories[] = {5, 3, 2};
  int counts[3] = {};
  for (const auto& [size, score] : ranks) ++counts[size];
  int below[3] = {};
  for (std::size_t i = 0; i < order.size(); ++i) {
    Place& place = _places[order[i]];
    const Size size = ranks[order[i]].first;
    // Spreads each size evenly over its categories, with whole division. Of 100 medium airports
    // the one with 45 below it gets 1 + 45 * 5 / 100 = 3, and the last gets 1 + 99 * 5 / 100 = 5.
    // As fewer are below than there are in all, the highest category of a size is never passed.
    const int category = lowestCategory[size] + below[size]++ * categories[size] / counts[size];
    // The share of all airports that rank lower, from 0 to just under 1.
    place.demand = static_cast<float>(i) / static_cast<float>(order.size());
    place.airport->cat = category;
    place.airport->t = 60 * category + 40 * category * category;
  }
}

void World::ReadTerritories() {
  for (const auto& [code, slug, name, number] : ContinentNames) {
    _airports.continentList.push_back(
        Make<Continent>(Continent{ContinentId(code), std::string(slug), std::string(name)}));
  }

  // Countries and regions draw from one sequence, so their ids don't collide.
  int lastId = 0;
  std::map<std::string, Ptr<Territory>> byCode;
  for (const Cells& row : ReadTable("countries.csv")) {
    const auto country = Make<Territory>();
    country->id = ++lastId;
    country->c = country->c2 = row[0];
    country->n = row[1];
    country->cont = ContinentId(row[2]);
    country->f = Local::FlagPath(row[0]);
    byCode[row[0]] = country;
    _airports.countryList.push_back(country);
  }
  for (const Cells& row : ReadTable("regions.csv")) {
    // A region's code begins with the two letters of its country, which must have been read by
    // now, or at() throws.
    const Ptr<Territory>& country = byCode.at(row[0].substr(0, 2));
    const auto region = Make<Territory>();
    region->id = ++lastId;
    region->c = region->c2 = row[0];
    region->n = row[1];
    region->cont = country->cont;
    region->f = country->f;
    region->old = {country->id};
    byCode[row[0]] = region;
    country->ch.push_back(region);
  }

  std::map<std::string, Middle> middles;
  for (const Place& place : _places) {
    Airport& airport = *place.airport;
    airport.ctry = airport.cty = byCode.at(place.country)->id;
    middles[place.country].Add(airport);
    const auto region = byCode.find(place.region);
    // An airport whose region isn't in the table belongs to its country alone.
    if (region == byCode.end()) continue;
    airport.ty = region->second->id;
    middles[place.region].Add(airport);
  }
  // Only territories with at least one airport are in this map; the others get no position.
  for (const auto& [code, middle] : middles) middle.PutInto(*byCode.at(code));
}

void World::ReadAircraft() {
  std::map<std::string, int> manufacturers;
  for (const Cells& row : ReadTable("aircraft.csv")) {
    // A maker seen before keeps its number, as emplace then leaves the entry alone. A new one gets
    // the next, starting from 1.
    const int manufacturer = manufacturers.emplace(row[0], static_cast<int>(manufacturers.size()) + 1).first->second;
    const auto model = Make<APIJSON::DUV_MODEL::Model>();
    model->id = static_cast<int>(_models.modelList.size()) + 1;
    model->Manufacturer = {manufacturer, row[0]};
    model->n = row[1];
    model->r = Whole(row[2]);
    model->sp = Whole(row[3]);
    model->p = Whole(row[4]);
    model->td = Whole(row[5]);
    model->snb = Whole(row[6]);
    model->mdr = 30 * 7;
    model->ws = 3;
    model->ds = LiveryId(model->id, 0);
    _models.modelList.push_back(model);
  }
}

const Place& World::At(std::string_view iata) const {
  const auto found = _idsByCode.find(iata);
  if (found == _idsByCode.end()) throw Refusal(Format("There is no airport {0}", iata));
  return At(found->second);
}

const Place& World::At(int airportId) const {
  if (airportId < 1 || airportId > std::ssize(_places)) throw Refusal(Format("There is no airport {0}", airportId));
  return _places[airportId - 1];
}

const AircraftModel& World::Model(std::string_view name) const {
  if (const auto model = _models.GetModelWithName(name)) return *model;
  throw Refusal(Format("There is no aircraft model {0}", name));
}

const AircraftModel& World::Model(int id) const {
  if (id < 1 || id > std::ssize(_models.modelList)) throw Refusal(Format("There is no aircraft model {0}", id));
  return *_models.modelList[id - 1];
}

APIJSON::DUV_WORLD::AirportList World::Airports(const std::string& locale) const {
  // Copying the list copies pointers, not the territories behind them. Each one that gets another
  // name is therefore replaced by a copy first; otherwise one player's language would change the
  // names for everybody.
  APIJSON::DUV_WORLD::AirportList list = _airports;
  for (Ptr<Territory>& country : list.countryList) {
    country = Make<Territory>(*country);
    country->n = NameOfRegion(country->c, country->n, locale);
  }
  for (Ptr<Continent>& continent : list.continentList) {
    continent = Make<Continent>(*continent);
    continent->n = NameOfRegion(ContinentNames[continent->id - 1][3], continent->n, locale);
  }
  return list;
}

// Built at the first call, tables and all, and shared from then on.
const World& TheWorld() {
  static const World world;
  return world;
}

// ---------------------------------------------------------------- What follows from an airport's category

std::int64_t HubPrice(const Place& place) {
  constexpr std::int64_t thousands[] = {0, 400, 700, 1'200, 2'000, 3'200, 5'000, 8'000, 13'000, 22'000, 36'000};
  // Moves the price of the category by up to a tenth either way. Category 9 with a demand of 0.95
  // gives 22,000 * 1.09 = 23,980 thousand, so 23,980,000; the rounding keeps prices to whole
  // thousands.
  const double appeal = 0.9 + place.demand * 0.2;
  return std::llround(static_cast<double>(thousands[place.airport->cat]) * appeal) * 1000;
}

float DemandPercentile(const Place& place, int shift) {
  constexpr int spread = 21;
  // An offset from -10 to 10 that looks random but is the same each time for the same airport and
  // shift. Id 10 with shift 1 gives 381 % 21 - 10 = -7, so a demand of 0.5 becomes 43. Shift 0
  // leaves the demand as it is, and the result is held between 1 and 100.
  const int own = (place.airport->id * 37 + shift * 11) % spread - spread / 2;
  return std::clamp(std::round(place.demand * 100 + static_cast<float>(shift == 0 ? 0 : own)), 1.f, 100.f);
}

int Distance(const Place& from, const Place& to) {
  return static_cast<int>(Airport::GetDistance(*from.airport, *to.airport));  // clients cut it, too
}

std::string FlagPath(std::string_view countryCode) { return Format("/images/flags/{0}.png", countryCode); }

}  // namespace Local
