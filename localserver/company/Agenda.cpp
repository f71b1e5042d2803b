#include "game/world/records/Agenda.h"

#include "localserver/Answers.h"

namespace Local {
namespace {

// Clients ask after every delivery. There are no objectives yet.
APIJSON::AGENDA::AgendaBase ShowAgenda(Visit&) { return {}; }
ANSWER("GET /agenda/2.0/0", ShowAgenda)

}  // namespace
}  // namespace Local
