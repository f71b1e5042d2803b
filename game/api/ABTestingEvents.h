#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/world/records/Envelope.h"

// The tests that the player takes part in: Single<ABTestingEvents>(). They come with the first start-up payload.
class ABTestingEvents {
 public:
  static constexpr const char* SpecialOfferAutoFill = "special_offer_auto_fill";
  static constexpr const char* SlotCockpitIconPositionOnLeft = "slotcockpit_on_left";

  const ReadOnlyCollection<std::string>& Events() const { return _events; }
  bool IsRegisteredToEvent(std::string_view eventName) const { return _events.Contains(std::string(eventName)); }

  void Update(const std::vector<APIJSON::GLOBAL::AppEvent>& events);
  void Update(const std::string& eventName, bool isConcerned);
  void Clear() { _events.Clear(); }

 private:
  Collection<std::string> _events;
};
