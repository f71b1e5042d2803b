/*
 * Runs the alliance dashboard against a scripted server: tabs and profile, editing, joining and
 * leaving, the ranking and the links to the chat. A test changes what the server will tell, mostly
 * in the own alliance's data, and then refreshes or acts on the screen and waits for the result.
 * Enter has to come before anything that needs the dashboard's components, since it loads the
 * alliance, shows the fitting scene and writes those components into it. Prepared answers and
 * refusals must be in place before the tap that sends the call.
 */
#include "engine/ui/InputField.h"
#include "engine/ui/Rect.h"
#include "game/alliances/Doors.h"
#include "game/alliances/dashboard/Lifecycle.h"
#include "game/alliances/state/AllianceScenes.h"
#include "game/alliances/state/Payloads.h"
#include "game/alliances/state/Selections.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/ui/rewards/PopupScheduler.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/UserInfoContainer.h"
#include "tests/game/alliances/state/KnownAlliance.h"

namespace {

using namespace CV_JSON_Alliance;
using APIJSON::GLOBAL::BaseMessage;
using Engine::ReadText;

struct AllianceDashboard : KnownAlliance {
  AllianceDashboard() {
    game.AddAsset("scenes/Alliances", "<scene/>").AddAsset("scenes/AlliancesOnBoarding", "<scene/>");
    ClustersByCountriesBase world;
    for (const int territory : {France, Bahia}) {
      world.alliancesArroundTheWorld.emplace_back().territoryId = territory;
      // Tied to the territory so that tests can tell them apart: 1000 for France, 3000 for Bahia.
      world.alliancesArroundTheWorld.back().taxValue = territory * 1000;
      world.alliancesArroundTheWorld.back().hubDiscount = 5;
    }
    Answer("/arroundtheworld", world);
    Answer("/votes/list", BaseMessage());
    // A plain member, whose name holds a tag that must be shown as text, and the director, whose
    // role is 0. Role -1 stands for a member without a role.
    members.allianceMemberList = {{.id = 8, .name = "<b>Ada", .roleId = -1}, {.id = 7, .name = "Doria", .roleId = 0}};
    members.allRolesOfAlliance = own.roles;
    AnswerWith("/memberList/", [this] { return members; });
    Single<ResourcesContainer>().ZuRedod.SetValue(60);
  }

  void Enter() {
    // Comes first, because the scene shown next depends on whether there is an alliance.
    Refresh();
    Single<AllianceScenes>().Show(Mine().IsInAlliance());
    root = &game.ShowWritten(R"(<object at="fill">
        <MyAllianceRefreshCountryClusterProxy/>
        <AlliancesCreate/><AlliancesJoin/>
        <AlliancesQuit smallRewardWithoutRaysModel="alliances/state/farewellDialog"/>
        <AlliancesMembershipWatch farewellModel="alliances/state/farewellDialog"/>
        <AlliancesDismantle confirmationPopupModel="ui/dialogs/confirmation"/>
        <AlliancesGiveLeadershipHandler confirmationPopupModel="ui/dialogs/confirmation" screenToClose="alliances/dashboard/editScreen"/>
        <object at="fill"><AlliancesTabPage element="alliances/dashboard/profileScreen" layout="alliances/dashboard/profile"/></object>
        <object at="fill"><AlliancesTabPage element="alliances/dashboard/rankingScreen" layout="alliances/dashboard/ranking"/></object>
        <object template="alliances/dashboard/tabs"/></object>)");
    game.Frames(5);
  }
  void Edit() {
    Enter();
    game.Tap("ProfileTab").Tap("Edit").Frames(8);
  }
  void Enter(const char* entry, const char* text) {
    Engine::FindTarget(entry).object->RequireDownward<Engine::InputField>().SetText(text);
    game.Frames(2);
  }
  static bool Works(const char* control) { return Engine::FindTarget(control, {.wholeOnly = true}).problem.empty(); }
  // Waits a second before it looks, so that a change of scene that was just started can finish.
  bool IsLoaded(const char* scene) { return game.Seconds(1).Game().Scenes().IsLoaded(scene); }

  // Pages of 5 of 40 alliances.
  void AnswerRanking() {
    game.Server().AnswerWith("/alliance/ranking", [](const auto& call) {
      // A call without a page gets page 3, which holds the alliances 11 to 15. Any search gets an
      // empty list.
      const int page = Engine::ParseInt32(call.Query("page")).value_or(3);
      AllianceListBase list;
      if (call.Query("acronymOrName").empty()) {
        list.paging = {8, page, 5, 8, 40};
        for (int id = page * 5 - 4; id <= page * 5; ++id) list.alliances.push_back(Profile(id));
      }
      return Engine::ScriptedWebClient::Reply(Told(list));
    });
  }

  MembersListBase members;
  Ref<Object> root;
  Lifetime waiting;
};

// ---------------------------------------------------------------- Tabs and profile

TEST_F(AllianceDashboard, TheBarHasOnlyWhatTheServerAndTheRoleAllow) {
  APIJSON::LOADING::Loading1 start;
  start.isAllianceEnabled = start.allianceFeaturesEnabled.isAllianceVoteEnabled = true;
  Single<LoadingContainer>().UpdateLoading1(start);
  Enter();
  const auto width = [] { return Engine::Rect::Of(*Engine::FindTarget("TabBar").object).Size().x; };
  // Seven tabs' worth of width for the director; a member without a role has one tab of 220 less,
  // that of the roles.
  EXPECT_EQ(width(), 6 * 220 + 209);
  EXPECT_FALSE(CanRead("Campaigns"));
  game.Tap("ProfileTab").Frames(5);
  EXPECT_TRUE(CanRead("Edit") && !CanRead("Leave"));

  own.airlineRoleId = -1;
  Refresh();
  EXPECT_EQ(width(), 5 * 220 + 209);
  EXPECT_TRUE(CanRead("Leave") && !CanRead("Edit") && !CanRead("RolesTab"));
}

TEST_F(AllianceDashboard, TheFiguresOfTheTerritoryOutliveARefreshAndFollowAMove) {
  Enter();
  game.Tap("ProfileTab").Frames(8);
  const auto tax = [] { return Mine().MyAllianceProperty().Value()->DailyTax.Value(); };
  EXPECT_EQ(tax(), 1000);
  game.Player().Expect("Subsidy", "*-5%");
  Refresh();
  // The tax comes from the call about the territories and not from the alliance's own data, so a
  // refresh must not reset it. After a move it has to be that of the new territory.
  EXPECT_EQ(tax(), 1000);
  own.allianceProfile.territoryId = Bahia;
  Refresh();
  EXPECT_EQ(tax(), 3000);
  EXPECT_TRUE(CanRead("Bahia - Brazil"));
}

TEST_F(AllianceDashboard, OnlyKnownBonusesAreListedAndNoneDividesByZero) {
  using namespace ServicesConstants::Caract;
  const auto bonus = [](ServicesCharacteristics what, int value, int most) {
    return BonusStatistics{1, std::string(GetServicesKeyFrom(what)), value, most};
  };
  own.allianceBonuses.statistics = {bonus(ServicesCharacteristics::Comfort, 12, 40),
                                    {1, "unheard of", 77, 80},
                                    bonus(ServicesCharacteristics::Safety, 0, 0),
                                    bonus(ServicesCharacteristics::PriceAttractiveness, 35, 40)};
  Enter();
  game.Tap("ProfileTab").Seconds(1).SavePicture("alliance-bonuses");
  EXPECT_TRUE(CanRead("12/40") && CanRead("0/0") && !CanRead("77/80") && !CanRead("NoBonus"));
  own.allianceBonuses.statistics.clear();
  Refresh();
  EXPECT_TRUE(!CanRead("12/40") && CanRead("NoBonus"));
}

// ---------------------------------------------------------------- Editing

TEST_F(AllianceDashboard, AnEditSendsOnlyWhatHasChanged) {
  // The drop-down can't show this language, and that must not count as a change by the player.
  own.allianceProfile.allianceLanguage.id = 9;  // not among those offered
  Edit();
  EXPECT_FALSE(Works("Modify"));
  Enter("NewName", "Up");
  EXPECT_TRUE(CanRead("A name has 3 to 30 characters.") && !Works("Modify"));
  Enter("NewName", "Five Winds");
  Enter("NewAcronym", "FIVE");
  // Name and acronym together cost more than the 60 coins there are. With the acronym emptied
  // again the name alone costs 50.
  game.Tap("Modify").WaitFor("Not enough coins").Tap("Cross").WaitUntilGone("Not enough coins");

  Enter("NewAcronym", "");
  own.allianceProfile.name = "Five Winds";
  // What the server says is left after paying, 60 - 50. The answer also has the new name, so
  // nothing differs from the entries any more and there is nothing to save.
  own.ressources.zuRedod = 10;
  Answer("/editProfile", MyAllianceRaw(own));
  game.Tap("Modify").Tap("Yes").WaitFor("Profile saved").Tap("Positive").Seconds(2);
  const auto& sent = game.Server().Last("/editProfile");
  EXPECT_EQ(sent.Field("name") + sent.Field("cvc"), "Five Winds50");
  // Fields that didn't change stay out of the request.
  EXPECT_EQ(sent.Field("acronym") + sent.Field("languageId") + sent.Field("visibility"), "");
  EXPECT_EQ(Single<ResourcesContainer>().ZuRedod.Displayed().Value(), 10);
  EXPECT_FALSE(Works("Modify"));
}

TEST_F(AllianceDashboard, ATakenAcronymIsMarkedWithoutADialog) {
  Edit();
  Enter("NewAcronym", "AUR");
  Refuse("/editProfile", 30535);
  game.Tap("Modify").Tap("Yes").WaitFor("Another alliance has this acronym.").WaitForRest();
  // This refusal is shown at the field itself, and saving stays blocked until the acronym is
  // another one.
  EXPECT_FALSE(Works("Modify") || CanRead("No way"));
  Enter("NewAcronym", "A!");
  EXPECT_TRUE(CanRead("2 to 5 letters*"));
}

TEST_F(AllianceDashboard, TheCooldownHoldsLanguageAndVisibilityButNotTheName) {
  own.allianceEditCooldown = 7200;
  Edit();
  // 7200 seconds are left, so the button shows the time. Once the name has changed it shows the
  // price of 50 and works, whereas a change of visibility alone has to wait.
  EXPECT_TRUE(Engine::FitsPattern(ReadText("Modify"), "Save*h*"));
  Enter("NewName", "Five Winds");
  EXPECT_TRUE(Engine::FitsPattern(ReadText("Modify"), "Save*50*") && Works("Modify"));
  Enter("NewName", "");
  TheStore<AlliancesProfileGeneralPayloadScriptable>().SetIsPublic(true);
  EXPECT_FALSE(Works("Modify"));
}

TEST_F(AllianceDashboard, NewsOfTheAllianceLeaveWhatIsTypedAndChosen) {
  Edit();
  Enter("NewName", "Half typed");
  game.Tap("NewLanguage").Tap("English");
  own.allianceProfile.acronym = "FOUR";
  // Brings a new acronym from the server while the form is half filled. The shown profile follows,
  // the entries stay.
  Refresh();
  const auto& entries = TheStore<AlliancesProfileGeneralPayloadScriptable>();
  EXPECT_EQ(entries.Name(), "Half typed");
  EXPECT_TRUE(entries.IsLanguageIdChanged().Value());
  EXPECT_TRUE(CanRead("FOUR"));
}

// ---------------------------------------------------------------- In and out

TEST_F(AllianceDashboard, TheAllianceGoesToTheMemberThatTheQuestionNamed) {
  Edit();
  EXPECT_FALSE(Works("ConfirmLeadership"));
  game.Tap("NewDirector").Tap("<b>Ada").Seconds(1);
  // Choosing a successor rules out disbanding until the choice is taken back.
  EXPECT_FALSE(Works("Disband"));
  GiveLeadershipBase given;
  given.leaderAirline = {"<b>Ada", "avatar3", 7};
  Answer("/giveLeadership", given);
  // Set before the handover, so that the next load finds the player as a plain member, who may
  // leave.
  own.airlineRoleId = -1;
  game.Tap("ConfirmLeadership").WaitFor("The director will be <b>Ada*");
  // Changes the choice while the question is open. The request must still name member 8, the one
  // whom the player has confirmed.
  TheStore<AlliancesDashboardManageProfileChangeDirectorScriptable>().SetDirectorId(99);
  game.Tap("Yes").WaitFor("<b>Ada leads*").WaitForRest().SavePicture("alliance-new-director");
  game.Tap("Positive").WaitFor("Leave");
  EXPECT_EQ(game.Server().Last("/giveLeadership").Field("airlineId"), "8");
}

TEST_F(AllianceDashboard, ALoneDirectorCanOnlyDisband) {
  // Removes the first entry and leaves the director alone, with nobody to hand over to.
  members.allianceMemberList.erase(members.allianceMemberList.begin());
  Answer("/disband", BaseMessage());
  Edit();
  Enter("NewName", "Half typed");
  game.Tap("Disband").Tap("ConfirmLeadership").Tap("Yes").WaitFor("Alliance disbanded");
  // The alliance is gone at once, but the scene changes only when the dialog is closed, so that
  // the player can read it.
  EXPECT_FALSE(Mine().IsInAlliance() || IsLoaded("AlliancesOnBoarding"));
  EXPECT_EQ(TheStore<AlliancesProfileGeneralPayloadScriptable>().Name(), "");
  game.Tap("Cross");
  EXPECT_TRUE(IsLoaded("AlliancesOnBoarding"));
}

TEST_F(AllianceDashboard, ADialogThatGoesWithTheMapSwitchesNoScene) {
  own.airlineRoleId = -1;
  Answer("/quit", BaseMessage());
  Enter();
  game.Tap("ProfileTab").Tap("Leave").Tap("Yes").WaitFor("You have left").WaitForRest().SavePicture("alliance-left");
  // The map is left while the farewell is still open. Its button would otherwise load the other
  // scene although nobody is there to see it.
  Single<AllianceScenes>().Close();
  game.Tap("Positive");
  EXPECT_FALSE(IsLoaded("AlliancesOnBoarding"));
}

TEST_F(AllianceDashboard, WhoIsFoundBanishedIsToldAndLeavesTheScene) {
  Edit();
  Enter("NewName", "Half typed");
  // An empty profile is how the server says that the player has no alliance.
  own.allianceProfile = {};
  Refresh();
  game.WaitFor("No longer a member").Tap("OK").Frames(20);
  EXPECT_TRUE(Game::Current().Scenes().IsLoaded("AlliancesOnBoarding"));
  EXPECT_EQ(TheStore<AlliancesProfileGeneralPayloadScriptable>().Name(), "");
}

TEST_F(AllianceDashboard, ARefusalShowsWhoWasAcceptedOrBanishedToTheSceneThatFits) {
  const auto former = std::exchange(own.allianceProfile, {});
  Answer("/myallianceroutes", MyAllianceRoutesBase());
  Enter();
  game.ExpectError("No way");
  const auto refuse = [this] {
    // The refused application itself doesn't matter: a refusal makes the game look again at which
    // alliance the player is in. The first time nothing has changed, then he was accepted, then
    // banished, and each time the dialog leads to the scene that fits.
    Refuse("/alliance/apply", 20);
    Api::AlliancesCalls::SendApplication(12, "") | SubscribeWithDefaultError(waiting, [] {});
    game.WaitFor("No way").Tap("OK").WaitUntilGone("No way").Seconds(1);
  };
  refuse();
  EXPECT_FALSE(CanRead("Welcome aboard"));
  own.allianceProfile = former;
  refuse();
  game.WaitFor("Welcome aboard").Tap("Positive");
  EXPECT_TRUE(IsLoaded("Alliances"));
  own.allianceProfile = {};
  refuse();
  game.WaitFor("No longer a member").Tap("OK");
  EXPECT_TRUE(IsLoaded("AlliancesOnBoarding"));
}

TEST_F(AllianceDashboard, NobodyIsWelcomedToAnAllianceThatHeWasInBeforeTheLogin) {
  game.ShowWritten(R"(<object><AlliancesMembershipWatch farewellModel="alliances/state/farewellDialog"/></object>)");
  // The first load after the login finds an alliance where none was known before, which must not
  // be taken for a new membership.
  Refresh();
  game.Seconds(1);
  EXPECT_FALSE(CanRead("Welcome aboard"));
}

TEST_F(AllianceDashboard, AJoinIsExplainedPassedOnOrWelcomed) {
  own.allianceProfile.id = 0;
  Enter();
  int errors = 0;
  const auto join = [&] {
    root->Require<AlliancesJoin>().JoinAlliance(12) | Subscribe(
                                                          waiting, [] {}, [&](const std::exception_ptr&) { ++errors; });
    game.Frames(4);
  };
  Refuse("/join", 30561);
  join();
  game.WaitFor("No way").Tap("Positive").WaitUntilGone("No way");
  Refuse("/join", 30562);
  join();
  // The first refusal was explained in a dialog and didn't reach the caller, the second was passed
  // on, so one error is counted for two calls.
  EXPECT_EQ(errors, 1);

  own.allianceProfile.id = 12;
  own.airlineRoleId = -1;
  Answer("/join", own);
  // The routes can't be loaded after the join. The role is set all the same, and the welcome comes
  // only later.
  game.Server().Fail("/myallianceroutes");
  game.ExpectError("unreachable");
  join();
  EXPECT_EQ(Roles().AirlineRoleProperty().Value()->Id, -1);
  EXPECT_FALSE(CanRead("Welcome aboard"));
  game.WaitFor("Welcome aboard").Tap("Positive");
  EXPECT_TRUE(IsLoaded("Alliances"));
}

TEST_F(AllianceDashboard, FoundingMarksTheAcronymThatWasSent) {
  own.allianceProfile.id = 0;
  Enter();
  auto& entries = TheStore<AlliancesProfileGeneralPayloadScriptable>();
  entries.SetAcronym("AUR");
  Refuse("/create", 30509);
  root->Require<AlliancesCreate>().CreateAlliance();
  // Changed while the request is under way. The refusal concerns the acronym that was sent, so the
  // new entry stays available, and the old one is marked as soon as it is entered again.
  entries.SetAcronym("FREE");
  game.Frames(4);
  EXPECT_TRUE(entries.IsAcronymAvailable().Value());
  entries.SetAcronym("AUR");
  EXPECT_FALSE(entries.IsAcronymAvailable().Value());
}

TEST_F(AllianceDashboard, ANewDirectorIsCongratulatedOnce) {
  Single<LoadingContainer>().UpdateLoading1({});
  Single<UserInfoContainer>().UpdateAirline(Single<AirlineInfo>().GetAirlineResume());
  APIJSON::LOADING::BadgeNotification summary;
  summary.isNewAllianceLeader = true;
  Answer("/loading/notification", summary);
  own.airlineRoleId = -1;
  Enter();
  // The role changes only after the dashboard is open, so the bar has to gain the tab for roles
  // while it is shown.
  own.airlineRoleId = 0;
  game.Show("notifications/handlers");
  game.ShowWritten(
      R"(<object><AllianceRewardIsAllianceDirectorManager popupScheduler="ui/rewards/scheduler"/></object>)");
  // The server sends the same news twice, and only the first may open the dialog.
  for (const bool isNews : {true, false}) {
    GameNotificationHandler::Instance()->RefreshBadgeNotification();
    game.Frames(5);
    TheStore<PopupScheduler>().DisplayFirstPopup(PopupSetupEvent::MyAlliance);
    game.Seconds(1);
    ASSERT_EQ(CanRead("You lead your alliance*"), isNews);
    if (isNews) game.Tap("Positive");
  }
  EXPECT_TRUE(CanRead("RolesTab")) << "the bar isn't a member's any more";
}

// ---------------------------------------------------------------- The ranking

TEST_F(AllianceDashboard, TheRankingOpensAtTheOwnAllianceAndPagesBothWays) {
  AnswerRanking();
  Enter();
  game.Tap("RankingTab").Seconds(1);
  // The list opens on page 3 with 11 to 15. That 16 is readable as well shows that the next page
  // joins on.
  EXPECT_TRUE(CanRead("11.") && CanRead("16.") && !CanRead("9."));
  game.Player().ScrollTo("1.");
  game.Player().ScrollTo("40.");
  // 40 alliances in pages of 5 make 8 pages, so scrolling to both ends loaded none of them twice.
  EXPECT_EQ(game.Server().Count("/alliance/ranking"), 8);

  game.Type("Search", "nobody");
  game.Player().PressKey(Engine::Key::Enter);
  game.WaitFor("No alliance has such a name.");
  // The search outlives the closing of the page, and the tab comes back with its empty result.
  game.Tap("ClosePage").Frames(3).Tap("RankingTab").WaitFor("No alliance has such a name.");
}

TEST_F(AllianceDashboard, TheMembersPanelClosesForAnotherAlliance) {
  AnswerRanking();
  Enter();
  game.Tap("RankingTab").Tap("13.").Tap("ShowMembers").WaitFor("Doria");
  EXPECT_EQ(game.Server().Count("/memberList/13"), 1);
  // The panel belongs to the alliance it was opened for, so choosing another one closes it.
  game.Tap("14.").WaitUntilGone("Doria");
  EXPECT_EQ(ReadText("AllianceName"), "Alliance 14");

  Refuse("/memberList/14", 20);
  game.ExpectError("No way");
  game.Tap("ShowMembers").Seconds(1);
  // The rows that stand in while the members load must go when the load is refused.
  EXPECT_FALSE(CanRead("MemberRow")) << "no skeletons are left";
}

// ---------------------------------------------------------------- The chat

TEST_F(AllianceDashboard, ChatButtonsNeedAChat) {
  game.ShowWritten(R"(<button name="Chat"><AlliancesSwitchChatButton/><ChatAccessButtonEnabler/></button>)");
  const auto isShown = [this] {
    // News of the airline makes the buttons check again whether there is a chat.
    Single<UserInfoContainer>().UpdateAirline(Make<APIJSON::AIRLINE::Airline>());
    game.Frames(2);
    return CanRead("Chat");
  };
  EXPECT_FALSE(isShown());
  Lifetime chat;
  Doors::ChatIsThere.Open(chat, [] { return true; });
  EXPECT_TRUE(isShown());
}

TEST_F(AllianceDashboard, AnInvitationIsPostedToWhomItWasSent) {
  Lifetime chat;
  Doors::ChatPartner partner{8, "Ada"};
  std::vector<std::int64_t> posted;
  // Answers with whatever partner is set at the moment of the call, so the test can switch
  // partners while the question is open.
  Doors::SelectedChatPartner.Open(chat, [&] { return partner; });
  Doors::PostAllianceInvitation.Open(chat, [&](std::int64_t airline) { posted.push_back(airline); });
  game.ShowWritten(R"(<button name="Invite"><AlliancesInviteButton confirmationPopupModel="ui/dialogs/confirmation"
      informationPopupModel="ui/dialogs/error"/></button>)");
  for (const auto& [code, text] :
       {std::pair(30662, "*invited this player already."), {30661, "Already in an alliance"}}) {
    Refuse("/invite", code);
    game.Tap("Invite").Tap("Yes").WaitFor(text).Tap("OK");
  }
  Answer("/invite", BaseMessage());
  game.Tap("Invite").WaitFor("Invite Ada*");
  // The question was about partner 8. The chat moves on to 9 before the answer, yet the invitation
  // must be posted to 8.
  partner.airlineId = 9;
  game.Tap("Yes").Tap("OK");
  EXPECT_EQ(posted, std::vector<std::int64_t>{8});
}

}  // namespace
