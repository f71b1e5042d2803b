#pragma once

#include <optional>
#include <string>

#include "game/foundation/text/Currency.h"
#include "game/foundation/text/NotAvailable.h"
#include "game/world/records/Routes.h"

// How views write what comes up everywhere. A missing value is "N/A", and logged.
namespace ViewRelatedExtensions {

std::string InProgress();                                           // the server hasn't worked it out yet
std::string ToStandardView(const ALL_ROUTES::MinimalRoute& route);  // CDG/JFK
std::string ToStandardMembersCountFractionView(const std::optional<Models::AlliancesMembersCount>& count, int max);
std::string ToStandardMilesView(const std::optional<Models::Miles>& miles);
std::string ToStandardIDView(const std::optional<Models::UserID>& id);  // #P1234, by the kind of server

}  // namespace ViewRelatedExtensions
