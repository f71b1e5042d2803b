#pragma once

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"
#include "game/world/records/Airports.h"

// The player wants to see what a hub at this airport costs: "network/finder/hubWanted".
class FinderMapBuyHubFromErrorTriggerSelectedAirport : public Engine::Asset {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;

  void Trigger(const Ptr<Airport>& airport) const { _subject.Next(airport); }
  Engine::Observable<Ptr<Airport>> Observable() const { return _subject; }

 private:
  Subject<Ptr<Airport>> _subject;
};
