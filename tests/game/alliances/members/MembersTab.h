/*
 * Prepares an alliance with three members and two roles, and shows its members and roles tabs with
 * their pages. Tests change the data or the server's answers first and then call Open, which
 * refreshes the alliance, writes the page and taps a tab. The server's clock starts at a fixed
 * moment.
 */
#pragma once

#include "game/alliances/state/Selections.h"
#include "game/foundation/text/Clocks.h"
#include "tests/game/alliances/state/KnownAlliance.h"

// The director before the tabs of the members and the roles.
struct MembersTab : KnownAlliance {
  MembersTab() {
    Single<ServerTime>().SetTime(DateTime(2024, 12, 31, 10, 0, 0));
    config.roleCooldownMax = 3600;
    config.rolesLimit = 4;
    // The roles below are built from these permissions, so the descriptions have to be in place
    // first.
    for (auto& right : config.permissions) right.description = "may " + right.name;
    own.roles = {RoleWith(-1, "Member", {config.permissions[3]}), RoleWith(30, "Officer", config.permissions)};
    // Doria and Ada tie at 2 incidents, and the tag in Ada's name has to appear as plain text.
    members = {{.id = 7, .name = "Doria", .miles = 30, .incidents = 2, .roleId = 0, .roleName = "Director"},
               {.id = 8, .name = "<b>Ada", .miles = 20, .incidents = 2, .roleId = -1, .roleName = "Member"},
               {.id = 91, .name = "Émile", .miles = 10, .incidents = 5, .roleId = 30, .roleName = "Officer"}};
    // The reply is built at each request, so changes that a test makes to members or own.roles are
    // in it.
    AnswerWith("/memberList/", [this] {
      CV_JSON_Alliance::MembersListBase reply;
      reply.allianceMemberList = members;
      reply.allRolesOfAlliance = own.roles;
      return reply;
    });
  }

  void Open(const char* tab) {
    Refresh();
    game.ShowWritten(R"(<object at="fill">
        <object at="fill"><AlliancesTabPage element="alliances/dashboard/membersScreen" layout="alliances/members/tab"/></object>
        <object at="fill"><AlliancesTabPage element="alliances/dashboard/rolesScreen" layout="alliances/roles/tab"/></object>
        <object template="alliances/dashboard/tabs"/></object>)");
    game.Frames(5).Tap(tab).Frames(12);
  }
  static bool Works(const char* control) { return Engine::FindTarget(control).problem.empty(); }
  // Looks at the last request to that path, and joins the values by commas if the field occurs
  // more than once.
  std::string Sent(const char* path, const char* field) { return Join(game.Server().Last(path).Fields(field), ","); }

  std::vector<CV_JSON_Alliance::Member> members;
};
