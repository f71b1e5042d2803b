#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/world/records/Envelope.h"

namespace CV_AB_TESTING {

// Tells the server which tests this client knows.
std::string AlterPathWithEvents(std::string path, const std::vector<std::string_view>& expectedEvents);

}  // namespace CV_AB_TESTING

// The tests that the player takes part in: Single<ABTestingEvents>(). They come with the first start-up payload.
class ABTestingEvents {
 public:
  static constexpr std::string_view SpecialOfferAutoFill = "special_offer_auto_fill";
  static constexpr std::string_view SlotCockpitIconPositionOnLeft = "slotcockpit_on_left";

  const ReadOnlyCollection<std::string>& Events() const { return _events; }
  bool IsRegisteredToEvent(std::string_view eventName) const { return _events.Contains(std::string(eventName)); }

  void Update(const std::vector<APIJSON::GLOBAL::AppEvent>& events);
  void Update(const std::string& eventName, bool isConcerned);
  void Clear() { _events.Clear(); }

 private:
  Collection<std::string> _events;
};
