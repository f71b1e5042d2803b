/*
 * Checks the alliance stores without their screens: refreshing, roles, members, the entries of
 * forms, donation limits and the texts made from figures. Most tests change own or config, call
 * Refresh and read the stores' properties, which follow the replies. The stores live on between
 * the steps of a test, so several tests rely on what an earlier step has left there. A logout is
 * sent through the connection's subject and empties them as a real one would.
 */
#include "engine/draw/Markup.h"
#include "game/alliances/state/AllianceScenes.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/Payloads.h"
#include "game/alliances/state/Selections.h"
#include "game/foundation/text/AsTyped.h"
#include "game/foundation/text/Clocks.h"
#include "game/world/AlliancesRoutesData.h"
#include "tests/game/alliances/state/KnownAlliance.h"

namespace {

using namespace Models::Alliance;
using AllianceStores = KnownAlliance;

// The territory must be known to the DUVContainer, which the fixture's constructor has filled with
// France, Brazil and Bahia.
Ptr<AlliancesCountryCluster> Figures(int territoryId, std::int64_t tax = 0) {
  auto cluster = Make<AlliancesCountryCluster>(Single<DUVContainer>().GetTerritoryWithId(territoryId));
  cluster->TaxValue = tax;
  return cluster;
}

TEST_F(AllianceStores, TwoWhoAskAtOnceShareOneRefresh) {
  int answers = 0;
  const auto ask = [&] {
    // Adds one for each answer that brings alliance 12, so an answer with anything else leaves the
    // count short.
    Mine().RefreshAllianceDataIfNeeded() | Subscribe([&](const auto& got) { answers += got->Id == 12; });
  };
  ask();
  game.Frames(2);
  // Two frames later the first refresh is still running. The second asker must join it, as the
  // list of calls holds each path once.
  ask();
  game.Frames(12);
  EXPECT_EQ(answers, 2);
  std::string asked;
  for (const auto& call : game.Server().All()) asked += call.path.substr(call.path.rfind('/'));
  EXPECT_EQ(asked, "/myAlliance/config/count/roles");

  Mine().RefreshAllianceData();
  ask();
  // No frame has passed since the refresh, so the third answer can only come from what is already
  // known.
  EXPECT_EQ(answers, 3) << "not twice in a frame";
}

TEST_F(AllianceStores, WithoutAnAllianceNoRolesAreAskedFor) {
  // An id of 0 means that the player has no alliance. The counts are still fetched then, only the
  // roles are not.
  own.allianceProfile.id = 0;
  Refresh();
  EXPECT_FALSE(Mine().IsInAlliance());
  EXPECT_TRUE(TheStore<AlliancesCountDataScriptable>().CountProperty().Value());
  EXPECT_EQ(game.Server().Count("/roles"), 0);
}

TEST_F(AllianceStores, AFailureHalfWayKeepsTheAllianceAndTheNewConfiguration) {
  Refresh();
  own.allianceProfile.name = "Renamed";
  config.membersLimit = 60;
  // The count call comes after the alliance and the configuration have been answered. The new
  // configuration is taken over as it arrives, while the profile waits for the whole chain and so
  // keeps its old name.
  Refuse("/alliance/count", 20);
  bool failed = false;
  Lifetime waiting;
  Mine().RefreshAllianceData() | Subscribe(
                                     waiting, [] {}, [&](const std::exception_ptr&) { failed = true; });
  game.Frames(12);
  EXPECT_TRUE(failed);
  EXPECT_EQ(Mine().MyAllianceProperty().Value()->Name(), "Four Winds");
  EXPECT_EQ(TheStore<AlliancesConfigDataScriptable>().ConfigProperty().Value()->membersLimit, 60);
}

TEST_F(AllianceStores, TheRoleFollowsTheProfileAndRolesAreManagedOnlyWithTheRight) {
  // Role 0 is the leader and gets all four rights of the configuration. Role 99 doesn't exist and
  // falls back to the base role with its one right, which doesn't allow managing roles.
  for (const auto& [id, name, rights] : {std::tuple(0, "Director", 4u), {99, "Member", 1u}, {30, "Officer", 4u}}) {
    own.airlineRoleId = id;
    Refresh();
    EXPECT_EQ(Roles().AirlineRoleProperty().Value()->Name.ToString(), name);
    EXPECT_EQ(Roles().GetRightsFromRoleId(id).size(), rights);
    EXPECT_EQ(Roles().ManageableRoles().Value().has_value(), id != 99);
  }
  // A role that is not saved yet has the rights of the base role.
  EXPECT_EQ(Roles().GetRightsFromRoleId(AlliancesConstants::NewRoleId).size(), 1u);
  // Names are compared with their case, so officer doesn't find Officer.
  EXPECT_FALSE(Roles().GetRoleFromRoleName("officer"));
  EXPECT_EQ((Roles().RolesWithLeader() | ToProperty()).Value()->back()->Id, 0);
  // The leader comes last in the list above but is not among the roles that can be managed.
  EXPECT_EQ(Roles().ManageableRoles().Value()->size(), 2u);
}

TEST_F(AllianceStores, WhatBelongsToAnAllianceGoesWithItAndAllWithALogout) {
  const std::function<void()> ends[] = {[] { Mine().ResetAllianceProfile(); },
                                        [this] {
                                          own.allianceProfile.id = 0;  // banished
                                          Refresh();
                                        },
                                        [] { Connection::LogoutSubject().Next(); }};
  auto& entries = TheStore<AlliancesProfileGeneralPayloadScriptable>();
  for (const auto& end : ends) {
    // Each round has to fill everything again, since the one before has emptied it and the second
    // has also set the id to 0.
    own.allianceProfile.id = 12;
    Refresh();
    TheStore<SelectedMember>().SetSelection(Make<Member>());
    TheStore<MembersContainer>().Add(Make<Member>());
    Single<AlliancesRoutesData>().SetAllianceRoutes({});
    CV_JSON_Alliance::AllianceCountBase counts;
    counts.applicationsCountOfAlliance = 3;
    TheStore<AlliancesCountDataScriptable>().SetCounts(counts);
    entries.SetName("Secret");
    end();
    const auto& known = TheStore<AlliancesCountDataScriptable>().CountProperty().Value();
    // After a refresh without an alliance the counts exist again, but with no applications, so
    // both outcomes are right.
    EXPECT_TRUE(!known || known->applicationsCountOfAlliance == 0);
    EXPECT_FALSE(Mine().IsInAlliance());
    EXPECT_FALSE(Roles().AirlineRoleProperty().Value());
    EXPECT_FALSE(Roles().RolesProperty().Value());
    EXPECT_FALSE(TheStore<SelectedMember>().Value());
    EXPECT_TRUE(TheStore<MembersContainer>().Items().Empty());
    EXPECT_FALSE(Single<AlliancesRoutesData>().AllianceRoutes().Value());
  }
  // These two are checked only after the loop, whose last round is the logout. Losing the alliance
  // alone need not clear them.
  EXPECT_EQ(entries.Name(), "");
  EXPECT_FALSE(TheStore<AlliancesConfigDataScriptable>().ConfigProperty().Value());
}

TEST_F(AllianceStores, WhoComesDuringAFetchOfMembersWaitsForIt) {
  Refresh();
  CV_JSON_Alliance::MembersListBase list;
  list.allianceMemberList = {{.id = 7}};
  Answer("/memberList/", list);
  auto& members = TheStore<MembersContainer>();
  Lifetime first;
  members.GetValue({12, 12}) | Subscribe(first, [] {});
  std::vector<std::size_t> counts;
  members.GetMyMembers() | Subscribe([&](const auto& all) { counts.push_back(all.Count()); });
  members.MembersOf(13) | Subscribe([&](const auto& all) { counts.push_back(all.size()); });
  // The one who started the fetch leaves before the reply. The other two were waiting for that
  // fetch and must still get their lists, each with the single member that the server sends.
  first.Clear();
  game.Frames(15);
  EXPECT_EQ(counts, std::vector<std::size_t>({1, 1}));
}

TEST_F(AllianceStores, ACountryWithoutRegionsIsWhereTheAllianceIsFounded) {
  auto& payload = TheStore<AlliancesCreatePayloadScriptable>();
  auto& country = *Engine::FindAsset<AlliancesClusterCountryScriptable>("alliances/state/onboardingCountry");
  const auto mayName = payload.IsPreviousStepCompletedProperty(CreateStep::Two);
  const auto mayPay = payload.IsPreviousStepCompletedProperty(CreateStep::Three);
  payload.SetHubId(70);
  // Brazil has a region, so the country alone doesn't finish the step. France has none and does.
  country.SelectCountry(Figures(Brazil));
  EXPECT_FALSE(mayName.Value());
  country.SelectCountry(Figures(France));
  EXPECT_TRUE(mayName.Value());

  payload.Profile().SetName("Four Winds");
  // Both texts fit the configured lengths, 3 to 30 and 2 to 5, but without a configuration there
  // is nothing to judge them by.
  payload.Profile().SetAcronym("W4");
  EXPECT_FALSE(mayPay.Value());
  TheStore<AlliancesConfigDataScriptable>().SetConfig(config);
  EXPECT_TRUE(mayPay.Value()) << "a late configuration counts";
  EXPECT_EQ(payload.GetPayload().countryId, France);
  EXPECT_EQ(payload.GetPayload().cvc, 100);

  // Up to the minimum of 100 coins nothing is converted. The division cuts the dollars to whole
  // millions.
  for (const auto& [coins, millions] : {std::pair(99, 0), {100, 0}, {101, 1}, {200, 244}}) {
    payload.SetCVCCost(coins);
    EXPECT_EQ(payload.DollarsConvertedProperty().Value() / 1'000'000, millions);
  }
}

TEST_F(AllianceStores, EntriesAreJudgedByTheConfiguration) {
  Refresh();
  auto& edit = TheStore<AlliancesDashboardManageProfileModificationPayloadScriptable>();
  auto& entries = edit.Profile();
  // The server has reported ABC as taken. The comparison keeps the case, so abc is still allowed,
  // and as the last row it stays in the entries for the costs below.
  entries.NotifyAcronymAlreadyUsed("ABC");
  for (const auto& [acronym, isValid] : {std::pair("A1", true),
                                         {"ABCDE", true},
                                         {"A", false},
                                         {"ABCDEF", false},
                                         {"A B", false},
                                         {"AÉ", false},
                                         {"A_B", false},
                                         {"ABC", false},
                                         {"abc", true}}) {
    entries.SetAcronym(acronym);
    EXPECT_EQ(entries.IsAcronymValid().Value(), isValid) << acronym;
  }
  // The emoji takes two UTF-16 units and the letter one, which just reaches the minimum of 3.
  entries.SetName("😀é");  // three units
  EXPECT_TRUE(entries.IsNameValid().Value());
  // A changed name costs 50 and a changed acronym 25.
  EXPECT_EQ(edit.CVCCost(), 75);

  const auto isNameChanged = entries.IsNameChanged();
  own.allianceProfile.name = "😀é";
  Refresh();
  // The alliance now has the entered name itself, so only the acronym still differs from WIND and
  // costs its 25.
  EXPECT_FALSE(isNameChanged.Value());
  EXPECT_EQ(edit.CVCCost(), 25);
}

TEST_F(AllianceStores, TheScenesFollowTheLastWishAndGoWithTheLogin) {
  game.AddAsset("scenes/Alliances", "<scene/>").AddAsset("scenes/AlliancesOnBoarding", "<scene/>");
  const auto loaded = [this] {
    game.Frames(15);
    return std::pair(game.Game().Scenes().IsLoaded("Alliances"), game.Game().Scenes().IsLoaded("AlliancesOnBoarding"));
  };
  AllianceScenes& scenes = Single<AllianceScenes>();
  scenes.Show(true);
  // The second wish comes before the first scene is loaded, and only the last one may win.
  scenes.Show(false);
  EXPECT_EQ(loaded(), std::pair(false, true));
  scenes.Show(true);
  // The logout also stops the scene that was asked for just before, so neither is loaded
  // afterwards.
  Connection::LogoutSubject().Next();
  EXPECT_EQ(loaded(), std::pair(false, false));
}

TEST_F(AllianceStores, StoriesAreToldOnceOrAgainButNotOnASmallDevice) {
  Object& scenes = game.ShowWritten(R"(<object><object name="Own"><AlliancesStoryDisplayConditionOnAlliance/></object>
      <object name="None"><AlliancesStoryDisplayConditionOnBoarding/></object></object>)");
  const auto tells = [&](const char* scene, bool isNew, bool hasCooledDown) {
    return scenes.FindBelow(scene)->Require<Stories::IStoryDisplayCondition>().CanDisplayStory(isNew, hasCooledDown);
  };
  // With an alliance a story depends on being new, without one on having cooled down.
  EXPECT_TRUE(tells("Own", true, false) && tells("None", false, true));
  EXPECT_FALSE(tells("Own", false, true) || tells("None", true, false));
  // With this little memory no story is told, whatever the other two conditions say.
  game.Device().facts.memoryMegabytes = 1024;
  EXPECT_FALSE(tells("Own", true, true) || tells("None", true, true));
}

TEST_F(AllianceStores, FiguresAreCutNotRounded) {
  using namespace AlliancesExtensions;
  EXPECT_EQ(GetTruncatedRatioText(0.129F) + " " + GetTruncatedRatioText(1), "0.12 1.00");
  // 0.000005 is 0.0005 percent, too small for three decimals but not zero, so it reads as less
  // than 0.001. 1.23456 percent is cut after the third decimal.
  EXPECT_EQ(GetTaxCoeffText(0) + GetTaxCoeffText(0.000005F) + GetTaxCoeffText(0.0123456F), "0.000%< 0.001%1.234%");
  EXPECT_EQ(GetRankingText(1234), "1,234.");
  EXPECT_EQ(GetRankingText(0), Translation("Data/Computing"));
  Donation settings;
  settings.DollarTax = 0.05F;
  // Fees are the exception and are rounded, with halves going to the even number: 5 percent of 10
  // is 0.5 and gives 0, of 30 it is 1.5 and gives 2.
  EXPECT_EQ(std::pair(GetFee(settings, 10), GetFee(settings, 30)), std::pair(0L, 2L));
  AllianceProfile profile;
  // One second short of an hour is 59 full minutes.
  profile.Canceled = 3599;
  EXPECT_EQ(GetCancelledTimerText(profile).ToString(), "59" + Translation("Duration/Minute/Short"));
}

TEST_F(AllianceStores, TheDonationLimitRenewsOverNewYearToo) {
  // 91 of 100 are given, and the 9 that remain are below the threshold of 10. In the new year the
  // 91 no longer count, though the profile itself is unchanged.
  own.donationProfile = {.donationMax = 100, .donationThreshold = 10, .airlineDonations = 91};
  const MyAllianceProfile profile(own);
  Single<ServerTime>().SetTime("2024-12-31 23:59:00");
  EXPECT_FALSE(AlliancesExtensions::CanDonate(profile));
  Single<ServerTime>().SetTime("2025-01-01 00:01:00");
  EXPECT_TRUE(AlliancesExtensions::CanDonate(profile));
  // With a maximum of 0 there is nothing to give, not even in the new year.
  own.donationProfile = {};
  EXPECT_FALSE(AlliancesExtensions::CanDonate(MyAllianceProfile(own)));
}

TEST_F(AllianceStores, NoTagOfATypedTextIsRead) {
  // The typed text is placed between real tags, as in a label, and both kinds of markup are read.
  // The result must equal the input, even where it tries to close a noparse or names a sprite.
  for (const std::string typed : {"<b>Us</b>", "</noparse><size=200>Us", "[b]Us", "a :dollars: <"}) {
    EXPECT_EQ(Engine::ReadMarkup("<i>" + AsTyped(typed) + "</i>", Engine::TextMarkup::Both, 36).text, typed);
  }
}

}  // namespace
