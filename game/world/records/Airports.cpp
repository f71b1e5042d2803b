/*
 * Lists the fields of the world's geography records and gives airports their links to other
 * objects. An airport finds its territory through the shared DUVContainer and makes its map marker
 * on first use. Distances are measured between two such markers.
 */
#include "game/world/records/Airports.h"

#include "game/world/DUVContainer.h"

namespace APIJSON::DUV_WORLD {

FIELDS_DEFINED(Territory, void, id, n, f, cont, c, c2, lt, lg, old, ch)
FIELDS_DEFINED(Airport, void, id, ty, cty, ctry, n, i, lt, lg, ct, cat, av, t)
FIELDS_DEFINED(Continent, void, id, s, n)
FIELDS_DEFINED(AirportList, GLOBAL::BaseMessage, airportList, countryList, continentList)

Ptr<Airport> Airport::Clone() const {
  // The copy starts with the original's link and marker. Both are cleared, or an edited copy would
  // keep a marker with the old position.
  const auto copy = Make<Airport>(*this);
  copy->_territory = {};
  copy->_onMap = nullptr;
  return copy;
}

Ptr<DUV_WORLD::Territory> Airport::Territory() const {
  return _territory.Or([this] { return Single<DUVContainer>().GetTerritoryWithId(TerritoryId()); });
}

const Ptr<::AirportOnMap>& Airport::AirportOnMap() const {
  if (!_onMap) {
    // Made once from the values of that moment. Later changes to lt, lg or i don't reach an
    // existing marker.
    _onMap = Make<::AirportOnMap>(id, WorldCoordinate{lt, lg});
    _onMap->IATA = i;
  }
  return _onMap;
}

double Airport::GetDistance(const Airport& departure, const Airport& arrival) {
  // May create the markers of both airports as a side effect.
  return WorldCoordinateExtensions::ComputeDistanceInKmTo(departure.AirportOnMap()->coord,
                                                          arrival.AirportOnMap()->coord);
}

}  // namespace APIJSON::DUV_WORLD
