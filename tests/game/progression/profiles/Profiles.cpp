/*
 * Opens the profile pages of the player, who has id 7, and of another airline, id 8, and checks
 * what they show and what they send. Look registers the reply held in other, opens that airline's
 * page and waits for its name, so tests change other first. The own profile takes another path: it
 * appears at once from AirlineInfo and is filled again when the server answers. Further tests
 * cover the large map, reports, invitations, the warning about the network's length and the
 * fallback portrait.
 */
#include "engine/ui/Lines.h"
#include "engine/ui/Reading.h"
#include "game/alliances/Doors.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Clocks.h"
#include "game/progression/profiles/ProfilePopups.h"
#include "game/ui/Doors.h"
#include "game/ui/portraits/ProfilePicture.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/Lines.h"
#include "tests/game/alliances/state/KnownAlliance.h"

namespace {

namespace AIRLINE = APIJSON::AIRLINE;

struct ProfileTest : KnownAlliance {
  ProfileTest() {
    Single<API_CV_Info>()._id_player = 7;
    Engine::ShowLayout("progression/agenda/manager");
    Put("ui/home/panels", 0);
    Put("progression/profiles/popups", 70);
    other.profile = Make<AIRLINE::Profile>();
    other.profile->id = 8;
    other.profile->name = "Velocanto";
    other.profile->picture = "avatar3";
    other.profile->reporting.reportsLeft = 2;
    other.profile->reporting.options = {
        {"name", "The airline's name"}, {"liveries", "Its liveries"}, {"x", "What he writes"}};
  }
  void Look(int id = 8) {
    Answer("/airline", other);
    Doors::OpenOtherProfile(id);
    game.WaitFor(other.profile->name).WaitForRest();
  }
  // Coordinates are text in the reply, which lets a test pass one that isn't a number.
  static AIRLINE::Flights Route(const std::string& latitude) {
    AIRLINE::Flights route;
    route.airports.start = {};
    route.airports.start.latitude = latitude;
    route.airports.start.longitude = "2.5";
    route.airports.end.latitude = route.airports.end.longitude = "40";
    return route;
  }

  AIRLINE::Airline other;
};

TEST_F(ProfileTest, GaugesNameTheirBounds) {
  other.profile->passengerStats.fee = -250;
  other.profile->passengerStats.paxDemand = -20;
  other.profile->passengerStats.fun = 250;
  Look();
  const Ref page = Engine::FindTarget("OtherProfile").object;
  const auto read = [&](const char* name) {
    return page->FindBelow(name)->RequireDownward<Engine::Label>(true).Text();
  };
  // Each figure is written with the bound on its own side of zero, so a fee of -250 is measured
  // against -500 and not against a positive limit.
  EXPECT_EQ(page->FindBelow("Distraction")->FindBelow("Text")->Require<Engine::Label>().Text(), "250 / 1000");
  EXPECT_EQ(page->FindBelow("Expenses")->FindBelow("Text")->Require<Engine::Label>().Text(), "-250 / -500");
  EXPECT_EQ(read("DemandText"), "-20% / -101%");
  EXPECT_EQ(read("AllianceName"), "-");
}

TEST_F(ProfileTest, ARouteThatCantBePlacedIsLeftOut) {
  other.profile->lines = {Route("somewhere"), Route("48.5")};
  Look();
  const Ref<Object> drawn = Engine::FindTarget("Drawn").object;
  ASSERT_TRUE(drawn);
  // Two routes went in, and the one that starts at "somewhere" must be skipped without taking the
  // other along.
  EXPECT_EQ(drawn->GetAllDownward<Engine::Lines>().size(), 1u);
}

TEST_F(ProfileTest, TheLargeMapGoesWithThePlayer) {
  BigMapPopup& map = *ProfilePopupManager::BigMap();
  map.Open(std::vector<BigMapPopup::Route>(), 0);
  EXPECT_TRUE(map.IsOpenProperty().Value());
  Connection::LogoutSubject().Next();
  EXPECT_FALSE(map.IsOpenProperty().Value());
}

TEST_F(ProfileTest, ANewFillingStopsTheOneBefore) {
  // Thirty models and only three frames keep the first filling busy when the second profile
  // arrives. Any row it still added would raise the final count above the single new model.
  for (int i = 0; i < 30; ++i) other.profile->fleet.profile.emplace_back(Format("Old {0}", i), 1, "/images/old.png");
  Answer("/airline", other);
  Doors::OpenOtherProfile(8);
  game.WaitFor("Velocanto").Frames(3);
  other.profile = Make<AIRLINE::Profile>();
  other.profile->picture = "avatar1";
  other.profile->id = 9;
  other.profile->name = "Fernglide";
  other.profile->fleet.profile.emplace_back("New", 1, "/images/new.png");
  Look(9);
  game.Seconds(2);
  EXPECT_EQ(Engine::FindTarget("OtherProfile").object->FindBelow("Fleet")->ChildCount(), 1);
}

TEST_F(ProfileTest, AReportCountsWhenItHasArrived) {
  // The name contains markup and a symbol code; the dialog's title must show both as plain text.
  other.profile->name = "<b>Velo :cvc:";
  Look();
  game.ExpectError("Not now");
  game.Tap("Report (2 left)").WaitFor("Report <b>Velo :cvc:").Tap("Its liveries");
  game.Server().Answer("/airline/report/8", R"({"status":0,"errorCode":20,"message":"Not now"})");
  game.Tap("Action1").WaitFor("Not now").Tap("OK");
  // A refusal must not use up a report. The dialog also stays open with its choice, so the second
  // attempt below needs just the button.
  EXPECT_TRUE(CanRead("Report (2 left)"));
  game.Server().Answer("/airline/report/8", R"({"status":1})");
  game.Tap("Action1").WaitFor("Report (1 left)");
  EXPECT_EQ(game.Server().Last("/airline/report/8").Field("reportLiveries"), "1");
  // Options that weren't chosen are sent as 0 and not left out.
  EXPECT_EQ(game.Server().Last("/airline/report/8").Field("reportName"), "0");
}

// Nothing that comes in meanwhile offers it again.
TEST_F(ProfileTest, AnInvitedAirlineStaysLocked) {
  APIJSON::LOADING::Loading1 loading;
  loading.isAllianceEnabled = true;
  Single<LoadingContainer>().UpdateLoading1(loading);
  Refresh();
  Look();
  game.Server().Answer("/alliance/invite", R"({"status":1})");
  game.Tap("Invite into your alliance").WaitFor("OK").Tap("OK").WaitForRest();
  const Ref button = &Engine::FindTarget("Invite").object->Require<Engine::Button>();
  EXPECT_FALSE(button->Interactable());
  // Fresh data for the own airline, followed by a refresh, must not unlock the button.
  Single<AirlineInfo>().RefreshAirlineInfo(Engine::FromJson<AIRLINE::Airline>(R"({"profile": {"id": 7}})"));
  Refresh();
  EXPECT_FALSE(button->Interactable());
  EXPECT_FALSE(CanRead("Invite into your alliance"));
  other.profile->id = 9;
  Look(9);
  // The lock belongs to the invited airline and not to the button, which is the same object for id
  // 9.
  EXPECT_TRUE(button->Interactable());
}

// The page is read meanwhile, and stays where it is.
TEST_F(ProfileTest, TheOwnOneGetsFreshFiguresWhenItOpens) {
  AIRLINE::Airline own;
  own.profile = Make<AIRLINE::Profile>(*other.profile);
  own.profile->id = 7;
  own.profile->money = 900'000'000;
  for (int i = 0; i < 30; ++i) own.profile->fleet.profile.emplace_back(Format("Model {0}", i), 1, "/images/one.png");
  Single<AirlineInfo>().RefreshAirlineInfo(own);
  // With the answer held back, the page can show 900,000,000 only from what AirlineInfo already
  // knows.
  game.Server().Hold("/airline");
  Doors::OpenMyProfile();
  game.WaitFor("900,000,000").WaitForRest().Seconds(1);
  const Ref page = &Engine::FindTarget("MyProfile").object->RequireDownward<Engine::ScrollView>(true);
  page->SetPlace({0, 0});

  // A copy gets the new figures, so the record already handed to AirlineInfo isn't changed before
  // the answer arrives.
  own.profile = Make<AIRLINE::Profile>(*own.profile);
  own.profile->money = 894'000'000;
  own.profile->alliance = {12, "Four Winds", 3};
  own.ressources.dollar = 894'000'000;
  Answer("/airline", own);
  game.Server().Release();
  game.Server().Hold("/images/");
  game.Frames(5);
  // The page was moved to one end by hand; the new filling must not move it back.
  EXPECT_EQ(page->Place().y, 0);
  page->SetPlace({0, 1});
  game.Frames(2);
  EXPECT_TRUE(CanRead("894,000,000"));
  EXPECT_TRUE(CanRead("Four Winds"));
  // The balance comes from the reply's ressources, not from the profile's money, so the reply sets
  // both.
  EXPECT_EQ(Single<ResourcesContainer>().Dollars.Value(), 894'000'000);

  own.profile = Make<AIRLINE::Profile>(*own.profile);
  own.profile->fleet.profile.resize(1);
  Answer("/airline", own);
  Doors::OpenMyProfile();
  game.Seconds(1);
  // Of the 30 models one is left, so the 29 surplus rows have to be gone when the page opens
  // again.
  EXPECT_EQ(Engine::FindTarget("MyProfile").object->FindBelow("Fleet")->ChildCount(), 1);
}

TEST_F(ProfileTest, ANetworkThatGetsTooLongAgainWarnsAgain) {
  const auto own = Engine::FromJson<AIRLINE::Airline>(R"({"profile": {"id": 7, "picture": "avatar1"}})");
  Single<AirlineInfo>().RefreshAirlineInfo(own);
  Answer("/airline", own);
  APIJSON::LOADING::Loading1 loading;
  loading.lineDistance.alertThreshold = 1000;
  loading.lineDistance.freezeEnabled = true;
  Single<LoadingContainer>().UpdateLoading1(loading);
  const auto warnsAt = [&](int length) {
    // Doubled braces are literal ones for Format. For 1000 the text becomes {"lineDistance":
    // {"airlineTotal": 1000}}, and closing a route with it sets the network's length.
    const std::string closed = Format(R"({{"lineDistance": {{"airlineTotal": {0}}}}})", length);
    Single<AirlineInfo>().RemoveRoute(Engine::FromJson<APIJSON::LINE::LineClose>(closed), 0);
    Doors::OpenMyProfile();
    game.WaitFor("My profile");
    return Engine::FindTarget("Profiles").object->FindBelow("LengthWarning")->Active();
  };
  // The threshold itself already warns. Falling to 999 clears the warning, so 1500 has to bring it
  // back.
  EXPECT_TRUE(warnsAt(1000));
  EXPECT_FALSE(warnsAt(999));
  EXPECT_TRUE(warnsAt(1500));
}

TEST_F(ProfileTest, APortraitIsNeverWithoutAFace) {
  ProfilePicture& picture = *Engine::FindFirst<ProfilePicture>(true);
  const auto shown = [&](int stars, const char* key) {
    picture.Initialize(stars, key);
    return picture.Object()->FindBelow("Avatar")->Require<Engine::Image>().Sprite()->Name();
  };
  // A key gives its own portrait when a usable number follows "avatar". Without one, or with a
  // letter there, the picture falls back to selection_perso04; a key shorter than that word also
  // logs an error.
  EXPECT_EQ(shown(16, "avatar5"), "selection_perso10");
  EXPECT_EQ(shown(0, "avatar"), "selection_perso04");
  EXPECT_EQ(shown(1, "avatarX"), "selection_perso04");
  game.ExpectError("too short");
  EXPECT_EQ(shown(1, "ava"), "selection_perso04");
}

}  // namespace
