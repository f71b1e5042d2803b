#pragma once

#include <string_view>

#include "localserver/accounts/Accounts.h"

// Some airlines try out what others don't have yet.
namespace Local {

bool IsInTestGroup(const State& state, const Airline& airline, std::string_view event);

}  // namespace Local
