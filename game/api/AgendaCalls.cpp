/*
 * Fetches the player's agenda and reports visited screens to the server. A fetched agenda goes to
 * Doors, which RouteIfNeeded then asks whether a visit matters, so that one that completes nothing
 * costs no request.
 */
#include "game/api/AgendaCalls.h"

#include "game/api/Doors.h"
#include "game/foundation/settings/API_CV_Info.h"

namespace Api::AgendaCalls {

using APIJSON::AGENDA::AgendaBase;
using APIJSON::GLOBAL::BaseMessage;

Observable<AgendaBase> ObjectiveList(bool withLoading) {
  // Not unique: whoever has just finished something asks for what comes after that, also while another asks.
  static constexpr ServerCall<AgendaBase(bool withLoading)> call{
      "AGENDA_AgendaAchievement",
      "GET /agenda/2.0/0",
      "",
      {.unique = false, .loaderWhen = 0},
      [](const AgendaBase& reply, bool) { Doors::AgendaReceived(reply.agenda); }};
  if (Single<API_CV_Info>().IsInTuto) return {};
  return call(withLoading);
}

Observable<BaseMessage> RouteIfNeeded(const std::string& route) {
  // The objective is looked up, but the route is sent: home_wheelTCGame_play is checked as
  // tcwheel_play and still goes out under its own name. A route outside the table is checked as an
  // empty name.
  if (!Doors::AgendaHasObjective(GetObjective(route))) return {};
  return Route(route);
}

std::string_view GetObjective(std::string_view route) {
  // From the screen's name to the objective's, where they differ.
  static constexpr std::pair<std::string_view, std::string_view> Objectives[] = {
      {"tuto_3.0_followTheGuide1_aircraftDetail", "tuto_3.0_followTheGuide1_aircraftDetail"},
      {"tuto_3.0_followTheGuide2_hubDetail", "tuto_3.0_followTheGuide2_hubDetail"},
      {"tuto_3.0_followTheGuide3_planning", "tuto_3.0_followTheGuide3_planning"},
      {"tuto_3.0_followTheGuide4_researchDetail", "tuto_3.0_followTheGuide4_researchDetail"},
      {"sponsorship_dashboard", "sponsorship_dashboard"},
      {"cv_api_shop_workshopofferlist", "workshop_dashboard"},
      {"home_wheelTCGame_play", "tcwheel_play"},
  };
  // The comparison is exact, so a route with anything added to it finds no objective.
  for (const auto& [visited, objective] : Objectives) {
    if (visited == route) return objective;
  }
  return "";
}

}  // namespace Api::AgendaCalls
