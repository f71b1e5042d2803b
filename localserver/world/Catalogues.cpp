/*
 * Answers two requests with the world's own lists: the airports, with territories named in the
 * account's language, and the aircraft models.
 */
#include "localserver/Answers.h"
#include "localserver/world/World.h"

namespace Local {
namespace {

APIJSON::DUV_WORLD::AirportList ListAirports(Visit& visit) { return TheWorld().Airports(visit.Account().locale); }
ANSWER("GET /duv/world", ListAirports)

APIJSON::DUV_MODEL::ModelsListResult ListModels(Visit&) { return TheWorld().Models(); }
ANSWER("GET /duv/model", ListModels)

}  // namespace
}  // namespace Local
