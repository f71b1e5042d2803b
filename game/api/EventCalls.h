#pragma once

#include <optional>
#include <vector>

#include "game/api/ServerCall.h"
#include "game/world/models/Festivities.h"
#include "game/world/records/Events.h"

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
// clang-format on

}  // namespace Api::EventCalls

// The season's gifts. A reply with a gift of an unknown festivity fails.
namespace Api::FestivityEventCalls {

using Events::Festivities::Models::FestivitiesEventsDataModel;

Observable<FestivitiesEventsDataModel> FestivitiesEvents();
Observable<FestivitiesEventsDataModel> ConsumeGift(int giftId, bool hasSeenAds);

}  // namespace Api::FestivityEventCalls
