#pragma once

#include <string>

#include "localserver/flying/Weeks.h"

namespace Local {

// Of its flights, wherever they are drawn: "#RRGGBB".
std::string RouteColor(const Route& route);

}  // namespace Local
