#include "localserver/Answers.h"
#include "localserver/world/World.h"

namespace Local {
namespace {

APIJSON::DUV_WORLD::AirportList ListAirports(Visit& visit) { return TheWorld().Airports(visit.Account().locale); }
ANSWER("GET /duv/world", ListAirports)

APIJSON::DUV_MODEL::ModelsListResult ListModels(Visit&) { return TheWorld().Models(); }
ANSWER("GET /duv/model", ListModels)

APIJSON::DUV_SKINS::SkinsListResult ListLiveries(Visit&) { return TheWorld().Liveries(); }
ANSWER("GET /duv/aircraft/skin", ListLiveries)

}  // namespace
}  // namespace Local
