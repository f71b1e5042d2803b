#pragma once

#include <string>

#include "game/foundation/Engine.h"
#include "game/world/records/Envelope.h"
#include "game/world/records/Impersonation.h"
#include "game/world/records/ShopSession.h"

// What the game's makers learn from.
namespace Api::ReportingCalls {

Observable<APIJSON::GLOBAL::BaseMessage> ShopSessionAnalytics(const ShopAnalyticsAPI::SessionData& sessionData);

}  // namespace Api::ReportingCalls

// Support staff log in as a player, through an account service outside the game. What it refuses fails with its words.
namespace Api::ImpersonateCalls {

Observable<APIJSON::Impersonate::PasswordChange> ChangePassword(const std::string& email, const std::string& token);
Observable<APIJSON::Impersonate::ImpersonateResult> RestorePassword(const std::string& email, const std::string& token,
                                                                    const std::string& changeKey);

}  // namespace Api::ImpersonateCalls
