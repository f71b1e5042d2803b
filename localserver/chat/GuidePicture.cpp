/*
 * Answers a request for the guide's image with whatever DrawGuidePortrait returns, using nothing
 * of the visit.
 */
#include "localserver/Answers.h"
#include "localserver/world/guide/Guide.h"

namespace Local {
namespace {

Engine::WebReply ServeGuide(Visit&) { return Engine::ScriptedWebClient::Reply(DrawGuidePortrait()); }
ANSWER_ANYBODY("GET /images/guide.png", ServeGuide)

}  // namespace
}  // namespace Local
