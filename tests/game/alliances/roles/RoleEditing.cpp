/*
 * Edits roles through the roles tab and checks both the calls sent and the list shown afterwards.
 * New, edit and delete all get the whole role list as their reply, built from own.roles at the
 * time of the call. A test therefore changes own.roles first, as the server would, and then taps
 * Save or Delete. Listed and EditedRights read the stores and not the screen, so they also show
 * the order of roles and rights.
 */
#include "game/alliances/roles/RoleEditing.h"
#include "game/foundation/utils/InputFields.h"
#include "tests/game/alliances/members/MembersTab.h"

namespace {

struct AllianceRoles : MembersTab {
  AllianceRoles() {
    AnswerWith("/roles/", [this] { return Saved(); });
  }

  // What the server has after the next change.
  CV_JSON_Alliance::RoleBase Saved() const {
    CV_JSON_Alliance::RoleBase reply;
    reply.roles = own.roles;
    return reply;
  }
  std::string Listed() {
    game.Frames(8);
    std::string names;
    for (const auto& role : TheStore<AlliancesRolesManagementDataScriptable>().RolesManagementCollection()) {
      names += role->Name.ToString() + " ";
    }
    return names;
  }
  // Joins the ids without a separator in the order of the list, so 21 means right 2 and then right
  // 1.
  static std::string EditedRights() {
    std::string ids;
    for (const auto& right : TheStore<AlliancesRoleEditCurrentRightsDataScriptable>().SelectedRights().Value()) {
      ids += WriteNumber(right.Id);
    }
    return ids;
  }
};

TEST_F(AllianceRoles, TheBaseRoleLeadsWhateverIsSearchedAndTheListComesBackWithTheRight) {
  own.roles.push_back(RoleWith(31, "Auditor", {}));
  Open("RolesTab");
  EXPECT_EQ(Listed(), "Member Auditor Officer ");
  game.Tap("Auditor");
  Engine::FindTarget("Search").object->RequireUpward<InputFieldDataHolder>().SetValue("OFF");
  EXPECT_EQ(Listed(), "Member Officer ");
  EXPECT_FALSE(CanRead("RoleEditor"));

  // Auditor has no rights, so the whole list goes. When the player is an Officer again, Auditor is
  // still missing from it, because the search for OFF has lasted.
  own.airlineRoleId = 31;
  Refresh();
  EXPECT_EQ(Listed(), "");
  own.airlineRoleId = 30;
  Refresh();
  game.Tap("RolesTab");
  EXPECT_EQ(Listed(), "Member Officer ");
}

TEST_F(AllianceRoles, ANewRoleStartsWithTheBaseRightsAndIsSelectedOnceSaved) {
  own.roles.push_back(RoleWith(31, "New role", {}));
  Open("RolesTab");
  game.Tap("Create a role").WaitFor("Limit");
  // The name New role is taken by role 31, so the draft gets a number.
  EXPECT_EQ(Listed(), "Member New role Officer New role 1 ");
  // The draft starts with right 6, cast_vote. Kick, 2, takes its place in the list, and AddRight
  // has brought 1, hence 21.
  game.Type("NewName", " Scout ").Tap("AddRight").Frames(5).Tap("may cast_vote").Tap("may kick").Frames(5);
  EXPECT_EQ(EditedRights(), "21");

  own.roles.push_back(RoleWith(32, "Scout", {config.permissions[0], config.permissions[1]}));
  game.Tap("Save").Frames(10);
  EXPECT_EQ(Sent("/roles/new", "roleId") + Sent("/roles/new", "roleName") + Sent("/roles/new", "permissionIds[]"),
            "Scout2,1");
  EXPECT_EQ(Listed(), "Member New role Officer Scout ");
  EXPECT_EQ(TheStore<SelectedRole>().Value()->Id, 32);
  EXPECT_FALSE(Works("Save") || Works("CreateRole") || CanRead("Save your changes?"));
}

TEST_F(AllianceRoles, OnlyWhatDiffersIsSent) {
  Open("RolesTab");
  game.Tap("Officer").Frames(20).Tap("RemoveRight", "may cast_vote").Frames(20);
  EXPECT_TRUE(Works("Save"));
  EXPECT_FALSE(Works("CreateRole"));
  // Cast_vote is the only right that Officer lacks here, so AddRight restores the saved set, and
  // an emptied name counts as unchanged. Nothing is left to save.
  game.Tap("AddRight").Type("NewName", "Chief").Type("NewName", "").Frames(3);
  EXPECT_FALSE(Works("Save"));

  game.Tap("Member", "RoleList").Frames(20);
  EXPECT_FALSE(CanRead("NewName"));
  // This takes the base role's only right. An empty list of rights is told by clearAllPermissions,
  // and the unchanged name is left out, so the joined text is just -1.
  game.Tap("RemoveRight").Frames(3).Tap("Save").Frames(5);
  EXPECT_EQ(Sent("/roles/edit", "roleId") + Sent("/roles/edit", "roleName"), "-1");
  EXPECT_NE(Sent("/roles/edit", "clearAllPermissions"), "");
}

TEST_F(AllianceRoles, LeavingUnsavedChangesAsks) {
  Open("RolesTab");
  game.Tap("Create a role").Tap("Officer").Tap("No");
  EXPECT_EQ(Listed(), "Member Officer ");

  own.roles[1].name = "Chief";
  game.Type("NewName", "Chief").Tap("ClosePage").WaitFor("*“Officer” has changes*").Tap("Yes").Frames(5);
  EXPECT_EQ(Sent("/roles/edit", "roleId") + Sent("/roles/edit", "roleName"), "30Chief");

  game.Tap("RolesTab").Tap("Create a role").Frames(3);
  // When the alliance is gone there is nothing to save the draft to, so the question must not
  // come.
  TellAllianceLeft();
  game.Frames(10);
  EXPECT_FALSE(CanRead("Save your changes?"));
}

TEST_F(AllianceRoles, DeletingActsOnTheRoleThatItsRowShowsNow) {
  own.roles.push_back(RoleWith(31, "Auditor", {}));
  Open("RolesTab");
  game.Tap("Officer");
  // The server drops Auditor while Officer is open in the editor. The editor must stay, as the
  // deleted role is another one.
  own.roles.pop_back();
  game.Tap("Delete", "Auditor").Tap("Yes");
  EXPECT_EQ(Listed(), "Member Officer ");
  EXPECT_TRUE(CanRead("RoleEditor"));

  own.roles.pop_back();
  game.Type("NewName", "unsaved").Tap("Delete", "Officer").Tap("Yes");
  EXPECT_EQ(Listed(), "Member ");
  EXPECT_EQ(Sent("/roles/delete", "roleId"), "30");
  EXPECT_FALSE(CanRead("RoleEditor") || CanRead("Save your changes?"));
}

}  // namespace
