/*
 * Answers a request for the aircraft models with a short record of each one in the world, whoever
 * the caller is.
 */
#include "game/world/records/Aircrafts.h"
#include "localserver/Answers.h"
#include "localserver/world/World.h"

namespace Local {
namespace {

APIJSON::AIRCRAFTS::ModelList ListModelsInShort(Visit&) {
  APIJSON::AIRCRAFTS::ModelList reply;
  for (const auto& model : TheWorld().Models().modelList) reply.models.emplace_back(*model);
  return reply;
}
ANSWER("GET /aircraft/model", ListModelsInShort)

}  // namespace
}  // namespace Local
