#pragma once

#include <string_view>

#include "game/foundation/Doors.h"
#include "game/notifications/BadgeNotificationsDataModel.h"

namespace Doors {

// The livery app, if the link by which the player came asks for it.
inline Door<void()> OpenLiveryAppIfAsked;
inline Door<void(const LoadingNotifications::BadgeNotificationsDataModel::BadgeNotificationsWordsOfTheDay& words)>
    WordsOfTheDayReceived;

// The agenda's page is one of the guided ones, with so many objectives left.
inline Door<bool()> AgendaIsGuided{false};
inline Door<int()> RemainingObjectives{0};

// A teaching funnel still keeps the player from it.
inline Door<bool(std::string_view name)> FeatureIsLocked{false};

}  // namespace Doors
