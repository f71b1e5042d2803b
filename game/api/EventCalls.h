#pragma once

#include <optional>
#include <vector>

#include "game/api/ServerCall.h"
#include "game/world/records/Events.h"
#include "game/world/records/Festivities.h"

// The waiting list: what has arrived is validated here.
namespace Api::EventCalls {

namespace EVENT = APIJSON::EVENT;

// Nothing when the last refresh is less than a second old.
std::optional<Observable<EVENT::EventList>> EventList();

// While a teaching funnel asks for certain events, those are validated instead.
Observable<EVENT::ValidatedEventResponse> Validate(const std::vector<int>& ids);

void EmptyDeliveryList(const EVENT::ValidateAllEvent& reply);
void RemoveEndedEvents(const EVENT::ValidateEndedEventResponse& reply);
// clang-format off
inline constexpr ServerCall<EVENT::ValidateAllEvent()>
    ValidateAll{"WAITINGLIST_ValidateAll", "POST /event/validateall", "ping=pong", Standard, &EmptyDeliveryList};
inline constexpr ServerCall<EVENT::ValidateEndedEventResponse()>
    ValidateEnded{"WAITINGLIST_ValidateEnded", "POST /event/validateended", "", Standard, &RemoveEndedEvents};

}  // namespace Api::EventCalls

// The season's gifts.
namespace Api::FestivityEventCalls {

using API_CV::CV_JSON::CV_JSON_FestivityEvent::FestivityEventRaw;

inline constexpr ServerCall<FestivityEventRaw()>
    FestivitiesEvents{"FESTIVITY_EVENT_Events", "GET /festivity-event/", "", {.loader = false}};
inline constexpr ServerCall<FestivityEventRaw(int giftId, bool hasSeenAds)>
    ConsumeGift{"FESTIVITY_EVENT_Consume", "POST /festivity-event/consume", "giftId={0}&hasSeenAds={1:True}",
        {.loader = false}};
// clang-format on

}  // namespace Api::FestivityEventCalls
