/*
 * Pins down the requests for aircraft, planning, pricing, flights, maintenance, auctions and
 * liveries, mostly as CheckCalls tables that pair a call with the exact method, address and form
 * it should produce. Many rows exist in pairs that differ in one argument, to show when a field is
 * left out, sent empty or sent with a value. What a table can't express has its own test on a
 * GameTest: two calls pending at once, state kept after a reply, enciphered content and a signed
 * removal. Those tests prepare the server's answer, make the call, let frames pass and then read
 * the last request or the changed state.
 */
#include <gtest/gtest.h>

#include <limits>

#include "game/api/AircraftCalls.h"
#include "game/api/AuctionCalls.h"
#include "game/api/FlightCalls.h"
#include "game/api/LineCalls.h"
#include "game/api/MaintenanceCalls.h"
#include "game/api/MassPricingCalls.h"
#include "game/api/MassToolsCalls.h"
#include "game/api/PayloadEncryption.h"
#include "game/api/PlanningCalls.h"
#include "game/api/SkinCalls.h"
#include "game/api/VizCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Secrets.h"
#include "game/world/records/Account.h"
#include "tests/game/api/CallTable.h"
#include "tests/support/GameTest.h"

using namespace Api;
using namespace APIJSON;
using FLIGHT::FlightDetail::Aircraft_ShowFlightsResult;
using FLIGHT::FlightDetail::FlightFromAccounting;
using FLIGHT::FlightDetail::Line_ShowFlightsResult;
using GLOBAL::BaseMessage;

namespace {

using Ids = std::vector<int>;

TEST(Calls, Aircraft) {
  // The fields not set here, such as the hub, the skin and the seats, are expected in the JSON as
  // 0 and not left out.
  AircraftPurchaseElementPayloadWeb named;
  named.aircraftId = 3;
  named.quantity = 2;
  // The accented letters must arrive in the JSON as they are, not as escape sequences.
  named.name = "Été";
  // CurrentFlight sends the same id as planningId or as flightId, depending on its last argument.
  // An empty name is replaced differently by call: Buy and Rent send "default", while Reconfigure
  // sends "-". Booleans differ as well, since BuyMultiple writes "true" and Buy writes "True" or
  // "False". AssignToHub and Repair repeat the aircraft's id in the form although it is already in
  // the address.
  CheckCalls({
      Asks<AIRCRAFTS::AircraftId>("AIRCRAFTS_AircraftDetail", "GET /aircraft/12", "AIRCRAFTS.AircraftId",
                                  [] { return AircraftCalls::AircraftDetail(12); }),
      Asks<AIRCRAFTS::AircraftBuyList>("AIRCRAFTS_AircraftBuyingList", "GET /aircraft/buy/list/all_haul",
                                       "AIRCRAFTS.AircraftBuyList", [] { return AircraftCalls::BuyList("all_haul"); }),
      Asks<AIRCRAFTS::ModelList>("AIRCRAFTS_Models", "GET /aircraft/model", "AIRCRAFTS.ModelList",
                                 [] { return AircraftCalls::Models(true); }),
      Asks<AIRCRAFTS::CurrentFlightInfo>("AIRCRAFTS_CurrentFlight", "GET /aircraft/12/currentFlight?planningId=345",
                                         "AIRCRAFTS.CurrentFlightInfo",
                                         [] { return AircraftCalls::CurrentFlight("12", "345", true); }),
      Asks<AIRCRAFTS::CurrentFlightInfo>("AIRCRAFTS_CurrentFlight", "GET /aircraft/12/currentFlight?flightId=345",
                                         "AIRCRAFTS.CurrentFlightInfo",
                                         [] { return AircraftCalls::CurrentFlight("12", "345", false); }),
      Asks<Aircraft_ShowFlightsResult>("AIRCRAFTS_Flights", "GET /aircraft/12/flights/1709596800/2",
                                       "FLIGHT.Aircraft_ShowFlightsResult",
                                       [] { return AircraftCalls::FlightList("12", "1709596800", 2); }),
      Asks<AIRCRAFTS::BoughtMultipleAircraft>(
          "AIRCRAFTS_BuyMultiple",
          "POST /aircraft/buymultiple purchaseAssistance=true&aircrafts="
          R"([{"aircraftId":3,"hubId":0,"quantity":2,"name":"Été","aircraftSkinId":0,"seatsEco":0,"seatsBus":0,)"
          R"("seatsFirst":0,"payload":0}])",
          "AIRCRAFTS.BoughtMultipleAircraft", [=] { return AircraftCalls::BuyMultiple({named}, true); }),
      Asks<AIRCRAFTS::BoughtAircraft>(
          "AIRCRAFTS_BuyAircraft",
          "POST /aircraft/buy aircraftId=3&quantity=1&name=default&seatsEco=100&seatsBus=20&seatsFirst=5&payload=7"
          "&hubId=9&purchaseAssistance=False",
          "AIRCRAFTS.BoughtAircraft",
          [] {
            // The four numbers are economy, business and first class seats, then payload. A skin
            // of -1 means that none was chosen, and aircraftSkinId is then left out of the form.
            return AircraftCalls::Buy(3, 1, "", {100, 20, 5, 7}, 9, false, -1);
          }),
      Asks<AIRCRAFTS::BoughtAircraft>(
          "AIRCRAFTS_BuyAircraft",
          "POST /aircraft/buy aircraftId=3&quantity=1&name=One&seatsEco=100&seatsBus=20&seatsFirst=5&payload=7"
          "&hubId=9&purchaseAssistance=True&aircraftSkinId=0",
          "AIRCRAFTS.BoughtAircraft",
          [] {
            // Skin 0 counts as a choice and is sent, so a test for "no skin" must compare with -1
            // and not with zero.
            return AircraftCalls::Buy(3, 1, "One", {100, 20, 5, 7}, 9, true, 0);
          }),
      Asks<BaseMessage>("AIRCRAFTS_AssignHub", "POST /aircraft/12/assignHub hubId=9&aircraftID=12", "",
                        [] { return AircraftCalls::AssignToHub("12", "9"); }),
      Asks<AIRCRAFTS::RepairedAircraft>("AIRCRAFTS_Repair", "POST /aircraft/12/repair check=D&aircraftID=12",
                                        "AIRCRAFTS.RepairedAircraft", [] { return AircraftCalls::Repair("12", "D"); }),
      Asks<AIRCRAFTS::RentedAircraft>("AIRCRAFTS_RentAircraft",
                                      "POST /aircraft/rent aircraftRetailerOfferId=4&name=default&weeks=6&hubId=9",
                                      "AIRCRAFTS.RentedAircraft", [] { return AircraftCalls::Rent(4, "", 6, 9); }),
      Asks<AIRCRAFTS::SoldAircraft>("AIRCRAFTS_SellAircraft", "POST /aircraft/sellOrStopRent aircraftId=12",
                                    "AIRCRAFTS.SoldAircraft", [] { return AircraftCalls::SellOrStopRent(12); }),
      Asks<AIRCRAFTS::ExtendRental>("AIRCRAFTS_ExtendLeasing", "POST /aircraft/12/extendRent days=28&name=One",
                                    "AIRCRAFTS.ExtendRental",
                                    [] { return AircraftCalls::ExtendRent("12", 28, "One", false); }),
      Asks<AIRCRAFTS::ReconfiguratedAircraft>(
          "AIRCRAFTS_Reconfig",
          "POST /aircraft/reconfigure aircraftId=12&name=-&seatsEco=100&seatsBus=20&seatsFirst=5&payload=7", "",
          [] { return AircraftCalls::Reconfigure("12", "", "100", "20", "5", "7"); }),
  });
}

// The two kinds of extension post to the same address but run under different names,
// AIRCRAFTS_QuickExtendLeasing and AIRCRAFTS_ExtendLeasing. The guard against double calls goes by
// that name, so one kind doesn't block the other, while a second quick extension is refused.
TEST(Calls, QuickAndFullLeaseExtensionsRunSideBySide) {
  GameTest game;
  // The server holds its replies back, so the first calls are still pending when the third one is
  // made. With immediate answers there would be no double call to detect.
  game.Server().Hold();
  Lifetime lifetime;
  const auto extend = [&](bool isQuick) {
    // The subscription is tied to the test's lifetime, which outlasts all three calls.
    AircraftCalls::ExtendRent("12", 28, "One", isQuick) | Subscribe(lifetime, [] {});
  };
  extend(true);
  extend(false);
  game.Frames(1);
  // Both requests got through, although their address and form are the same kind for the same
  // aircraft.
  EXPECT_EQ(game.Server().Count("/extendRent"), 2);
  // The expected error is announced before the call that raises it.
  game.ExpectError("Double call to AIRCRAFTS_QuickExtendLeasing detected");
  extend(true);
  game.Frames(1);
  // The count stays at 2, so the repeated call was stopped before it reached the server.
  EXPECT_EQ(game.Server().Count("/extendRent"), 2);
}

TEST(Calls, Planning) {
  PLANNING::SET_MANY::Planning weeks;
  // Read from the outside in: aircraft 12 has route 7, which has the two take-off times 3600 and
  // 90000. The nesting comes back in the JSON as aircrafts, routes and tots.
  weeks.aircrafts = {{12, {{7, {3600, 90000}}}}};
  // The four calls that get false as their last argument are the ones marked "no loader".
  // AddPlanning and PlanningAuto post to the same address and differ in the field: one takeOffTime
  // against a repeated takeOffTime[]. Deleting a single flight is a POST with the planning's id,
  // whereas deleting all flights of an aircraft is a GET without a form.
  CheckCalls({
      Asks<PLANNING::AircraftPlanning>("PLANNING_AircraftPlanning", "GET /planning/lines/12",
                                       "PLANNING.AircraftPlanning", [] { return PlanningCalls::Lines("12"); }),
      Asks<PLANNING::PlanningAdd>("PLANNING_AircraftPlanningSaved, no loader",
                                  "POST /planning/add/12 takeOffTime=3600&lineId=7", "PLANNING.PlanningAdd",
                                  [] { return PlanningCalls::AddPlanning("12", 3600, 7, false); }),
      Asks<PLANNING::PlanningAddAuto>("PLANNING_AircraftPlanningSavedAuto, no loader",
                                      "POST /planning/add/12 takeOffTime[]=3600&takeOffTime[]=90000&lineId=7",
                                      "PLANNING.PlanningAddAuto",
                                      [] {
                                        // Each time becomes a takeOffTime[] of its own, in the
                                        // order given, and the line's id follows once after them.
                                        return PlanningCalls::PlanningAuto("12", {3600, 90000}, 7, false);
                                      }),
      Asks<PLANNING::PlanningMoveResult>("PLANNING_AircraftPlanningMoved, no loader",
                                         "POST /planning/move/12 takeOffTime=3600&planning_id=88&aircraftID=12", "",
                                         [] { return PlanningCalls::MoveAircraft("12", 3600, 88, false); }),
      Asks<BaseMessage>("PLANNING_AircraftPlanningDeleteSingle, no loader",
                        "POST /planning/flight/delete/12 planning_id=88", "",
                        [] { return PlanningCalls::DeleteFlight("12", 88, false); }),
      Asks<BaseMessage>("PLANNING_AircraftPlanningDeleteAll", "GET /planning/delete/12", "",
                        [] { return PlanningCalls::DeleteAllFlights("12"); }),
      Asks<BaseMessage>(
          "PLANNING_AircraftPlanningSetMany",
          R"(POST /planning/setMany data={"aircrafts":[{"id":12,"routes":[{"id":7,"tots":[3600,90000]}]}]})", "",
          [=] { return PlanningCalls::SetManyAircraftPlanning(weeks); }),
      Asks<PLANNING::PlanningTypePage>("PLANNING_Planning", "GET /planning/cg/2", "PLANNING.PlanningTypePage",
                                       [] { return PlanningCalls::Planning("cg", 2); }),
  });
}

// The aircraft shown is noted down when the reply is a success, not when the question is asked.
TEST(Calls, PlanningRemembersTheAircraftThatItShows) {
  GameTest game;
  // A starting value other than 12, so that an unchanged field can be told from an updated one.
  Single<API_CV_Info>().currentPlaneDisplayedInPlanning = "3";
  // Asks for aircraft 12 with the given reply and returns a copy of the remembered id after the
  // reply has been handled.
  const auto ask = [&](const char* reply) {
    game.Server().Answer("/planning", reply);
    // The second handler takes the error of a refused reply and drops it, since the remembered id
    // is what counts here.
    PlanningCalls::Lines("12").Subscribe([] {}, [](const std::exception_ptr&) {});
    game.Frames(3);
    return Single<API_CV_Info>().currentPlaneDisplayedInPlanning;
  };
  // The refused reply has to come first. After a successful one the field would already hold "12",
  // and a refusal that wrongly changed it would go unnoticed.
  EXPECT_EQ(ask(R"({"status":0})"), "3");
  EXPECT_EQ(ask(R"({"status":1})"), "12");
}

TEST(Calls, MassPricingAndMassTools) {
  // Only the economy price is set. The other three are expected in the JSON as -1, so a price that
  // is not to change is still present in the payload.
  MASSPRICING::PricesPayloadElement onlyEconomy;
  onlyEconomy.lineId = 4;
  onlyEconomy.priceEco = 99;
  // Fills some of the lists and leaves others alone; the untouched ones, such as sellAircrafts,
  // must appear as [] and not be missing.
  MassTools::DataPayload tidyUp;
  tidyUp.sellLines = {4};
  tidyUp.moveAircrafts = {{12, 9}};
  tidyUp.deleteAircraftPlanningsFromLines = {{13, {5, 6}}};
  tidyUp.hubId = 8;
  // RequestCarriedPAXForRoutesAtDay tells no list from an empty list: {} leaves lineIds out,
  // whereas an empty Ids sends one bare "lineIds[]=". RequestMultipleAudits makes no such
  // difference, and {} gives a POST without any form. RequestHubsPageForRoutesAtDay(12, 2, 3)
  // takes hub, page and day in that order.
  CheckCalls({
      Asks<MASSPRICING::MassPricingHubLinesBaseRaw>(
          "MASS_PRICING_HubsPage", "GET /hub/12/lines/pricing?page=2&dayOfWeek=3",
          "MASSPRICING.MassPricingHubLinesBaseRaw",
          [] { return MassPricingCalls::RequestHubsPageForRoutesAtDay(12, 2, 3); }),
      Asks<MASSPRICING::RemainingDemandBaseRaw>(
          "MASS_PRICING_CarriedPAX", "GET /lines/paxCarried?dayOfWeek=1&lineIds[]=4&lineIds[]=9",
          "MASSPRICING.RemainingDemandBaseRaw",
          [] {
            // The type is spelled out to match the empty Ids() two rows below; the day is written
            // before the ids although it is the second argument.
            return MassPricingCalls::RequestCarriedPAXForRoutesAtDay(Ids{4, 9}, 1);
          }),
      Asks<MASSPRICING::RemainingDemandBaseRaw>(
          "MASS_PRICING_CarriedPAX", "GET /lines/paxCarried?dayOfWeek=1", "MASSPRICING.RemainingDemandBaseRaw",
          [] { return MassPricingCalls::RequestCarriedPAXForRoutesAtDay({}, 1); }),
      Asks<MASSPRICING::RemainingDemandBaseRaw>(
          "MASS_PRICING_CarriedPAX",
          "GET /lines/paxCarried?dayOfWeek=1&lineIds[]=", "MASSPRICING.RemainingDemandBaseRaw",
          [] { return MassPricingCalls::RequestCarriedPAXForRoutesAtDay(Ids(), 1); }),
      Asks<MASSPRICING::MultipleAuditsRaw>("MASS_PRICING_AllAudits",
                                           "POST /audit/internal/many lineIds[]=4&lineIds[]=9",
                                           "MASSPRICING.MultipleAuditsRaw",
                                           [] {
                                             return MassPricingCalls::RequestMultipleAudits({4, 9});
                                           }),
      Asks<MASSPRICING::MultipleAuditsRaw>("MASS_PRICING_AllAudits", "POST /audit/internal/many",
                                           "MASSPRICING.MultipleAuditsRaw",
                                           [] { return MassPricingCalls::RequestMultipleAudits({}); }),
      Asks<MASSPRICING::MultipleSimulationRaw>(
          "MASS_PRICING_AllSimu",
          R"(POST /line/price/simulation/many linesPrices=)"
          R"([{"lineId":4,"priceEco":10,"priceBus":20,"priceFirst":30,"priceCargo":40}])",
          "MASSPRICING.MultipleSimulationRaw",
          [] {
            // The outer pair is a line's id and its prices, in the order economy, business, first
            // and cargo. It is flattened into one JSON object per line.
            return MassPricingCalls::RequestMultipleSimulations({{4, {10, 20, 30, 40}}});
          }),
      Asks<MASSPRICING::MultipleSuperSimulationRaw>(
          "MASS_PRICING_AllSuperSimu", "POST /pricing/supersimulation/masstool lineIds[]=4&lineIds[]=9&dayOfWeek=3",
          "MASSPRICING.MultipleSuperSimulationRaw",
          [] {
            // Here the ids come before the day, the reverse of the paxCarried query.
            return MassPricingCalls::RequestMultipleSuperSimulation({4, 9}, 3);
          }),
      Asks<MASSPRICING::PriceApplicationResultRaw>(
          "MASS_PRICING_Prices",
          R"(POST /line/prices linePrices=[{"lineId":4,"priceEco":99,"priceBus":-1,"priceFirst":-1,"priceCargo":-1}])",
          "MASSPRICING.PriceApplicationResultRaw", [=] { return MassPricingCalls::ApplyNewPrices({onlyEconomy}); }),
      Asks<MassTools::MassToolResponse>("MASSTOOLS_Open", "GET /hub/masstool/8", "MassTools.MassToolResponse",
                                        [] { return MassToolsCalls::MassToolsForHub(8); }),
      Asks<MassTools::Summary>(
          "MASSTOOLS_Apply",
          R"(POST /hub/masstool/apply data={"sellLines":[4],"moveAircrafts":[{"aircraftId":12,"hubId":9}],)"
          R"("sellAircrafts":[],"deleteAircraftPlanningsFromLines":[{"aircraftId":13,"lineIds":[5,6]}],)"
          R"("deleteAircraftAllPlannings":[],"hubId":8})",
          "MassTools.Summary", [=] { return MassToolsCalls::ApplyMassTools(tidyUp); }),
  });
}

TEST(Calls, Flights) {
  // Without hubs the query ends after the two options. The accounting id of 5000000000 doesn't fit
  // in 32 bits and must not be narrowed on its way into the address.
  CheckCalls({
      Asks<FLIGHT::FlightRadarResponse>(
          "FLIGHTS_Flights", "GET /flightradar?hubOption=allHub&aircraftOption=allAircraft",
          "FLIGHT.FlightRadarResponse", [] { return FlightRadarCalls::FlightRadar("allHub", "allAircraft", {}); }),
      Asks<FLIGHT::FlightRadarResponse>(
          "FLIGHTS_Flights", "GET /flightradar?hubOption=none&aircraftOption=noAircraft&hubIds[]=3&hubIds[]=8",
          "FLIGHT.FlightRadarResponse",
          [] {
            // The hubs are added as repeated hubIds[] after the options, in the order given.
            return FlightRadarCalls::FlightRadar("none", "noAircraft", {3, 8});
          }),
      Asks<FlightFromAccounting>("FLIGHTS_FlightsFromAccounting", "GET /flight/fromAccounting?accountingId=5000000000",
                                 "FLIGHT.FlightFromAccounting",
                                 [] { return FlightCalls::FlightsFromAccounting(5'000'000'000); }),
      Asks<Line_ShowFlightsResult>("LINES_ShowFlightEnded", "GET /line/9/showFlights/1709596800/2",
                                   "FLIGHT.Line_ShowFlightsResult",
                                   [] { return LineCalls::ShowFlight("9", "1709596800", 2); }),
  });
}

TEST(Calls, Maintenance) {
  using Hubs = std::vector<std::string>;
  CheckCalls({
      Asks<MAINTENANCE::MaintenanceBookResult>("MAINTENANCE_MaintenanceBook", "GET /maintenance/book",
                                               "MAINTENANCE.MaintenanceBookResult",
                                               [] { return MaintenanceCalls::MaintenanceBook(); }),
      Asks<MAINTENANCE::IncidentHistoryResult>("MAINTENANCE_MaintenanceIncidents", "GET /maintenance/incidents/2?",
                                               "MAINTENANCE.IncidentHistoryResult",
                                               [] { return MaintenanceCalls::Incidents(2, 0, {}, -1); }),
      Asks<MAINTENANCE::IncidentHistoryResult>(
          "MAINTENANCE_MaintenanceIncidents", "GET /maintenance/incidents/1?lineId=15&day=2024-03-05&",
          "MAINTENANCE.IncidentHistoryResult",
          [] { return MaintenanceCalls::Incidents(1, 15, DateTime(2024, 3, 5), 0); }),
      Asks<MAINTENANCE::MaintenanceAircraftHubs>("MAINTENANCE_MaintenanceHubs", "GET /maintenance/aircrafts/hubs",
                                                 "MAINTENANCE.MaintenanceAircraftHubs",
                                                 [] { return MaintenanceCalls::AircraftHubs(); }),
      Asks<MAINTENANCE::MaintenanceAircraftsResult>(
          "MAINTENANCE_MaintenanceMultipleGET", "GET /maintenance/aircrafts?wearMin=50&markMin=C",
          "MAINTENANCE.MaintenanceAircraftsResult", [] { return MaintenanceCalls::AircraftToRepair("50", "C", {}); }),
      Asks<MAINTENANCE::MaintenanceAircraftsResult>(
          "MAINTENANCE_MaintenanceMultipleGET",
          "GET /maintenance/aircrafts?wearMin=50&markMin=C&hubIds[]=", "MAINTENANCE.MaintenanceAircraftsResult",
          [] { return MaintenanceCalls::AircraftToRepair("50", "C", Hubs()); }),
      Asks<MAINTENANCE::MaintenanceAircraftsResult>(
          "MAINTENANCE_MaintenanceMultipleGET", "GET /maintenance/aircrafts?wearMin=50&markMin=C&hubIds[]=3&hubIds[]=8",
          "MAINTENANCE.MaintenanceAircraftsResult",
          [] {
            // Hub ids are strings here, unlike the whole numbers that the flight radar takes.
            return MaintenanceCalls::AircraftToRepair("50", "C", Hubs{"3", "8"});
          }),
      Asks<MAINTENANCE::PostMaintenanceAircraftsDone>("MAINTENANCE_MaintenanceMultiplePOST, funnel",
                                                      "POST /maintenance/aircrafts check=A&haul[]=short&haul[]=long",
                                                      "MAINTENANCE.PostMaintenanceAircraftsDone",
                                                      [] {
                                                        // The check is sent once and the hauls as a repeated
                                                        // haul[].
                                                        return MaintenanceCalls::RepairAircraft("A", {"short", "long"});
                                                      }),
      Asks<MAINTENANCE::MaintenanceAutoResult>("MAINTENANCE_MaintenanceAuto", "GET /maintenance/auto",
                                               "MAINTENANCE.MaintenanceAutoResult",
                                               [] { return MaintenanceCalls::MaintenanceAutoGet(); }),
      // In every language.
      Asks<MAINTENANCE::PostMaintenanceAutoDone>(
          "MAINTENANCE_MaintenanceAutoPOST",
          "POST /maintenance/auto shortHaulWear=12.5&shortHaulActiv=true&mediumHaulWear=20&mediumHaulActiv=false"
          "&longHaulWear=1000.5&longHaulActiv=true",
          "",
          [] {
            // French would write 12,5 and could group the digits of 1000.5. The form must have
            // 12.5 and 1000.5 all the same, and a whole value such as 20 without decimals.
            LocalizationHelper::ChangeLanguage(LanguageEnum::Language::French);
            // The arguments come in pairs of wear and switch, for short, medium and long haul.
            return MaintenanceCalls::MaintenanceAutoPost(12.5F, true, 20, false, 1000.5F, true);
          }),
      Asks<MAINTENANCE::VizRulesResult>("MAINTENANCE_VizRules", "GET /maintenance/viz/2.0.1/rules",
                                        "MAINTENANCE.VizRulesResult", [] { return VizCalls::Rules(); }),
  });
}

// Gives the tests a signed-in airline and a server that accepts the game's calls, plus a way to
// read back what was enciphered.
class VizGame : public testing::Test {
 protected:
  VizGame() {
    USER::AuthenticatedUser user;
    user.airlineId = 1001;
    // The enciphered content carries the airline's id, which the calls don't take as an argument,
    // so the user has to be in place before either call is made.
    USER::AuthenticatedUser::SetInstance(user);
    // One answer for the common start of the address serves both /play and /endGame.
    game.Server().Answer("/maintenance/viz", R"({"status":1})");
  }

  // Reverses what the sender did: takes the "data" field of the last request to that path, splits
  // it into cipher and initialisation vector, decrypts it and parses the JSON into the record. The
  // request must already have been sent.
  template <class Record>
  Record Deciphered(const std::string& path) {
    using namespace OpenSSLEncryptionWebAPIUtils;
    // The vector travels with the cipher in the one field, so nothing but the key has to be known
    // beforehand.
    const auto [cipher, vector] = GetCipherAndIvFromFullHashWeb(game.Server().Last(path).Field("data"));
    // The key is the one for GameServer::Prod, so this works as long as the game under test
    // enciphers with that server's key.
    return Engine::FromJson<Record>(
        OpenSSLEncryptionUtils::DecryptString(cipher, GetEncryptionKey(GameServer::Prod), vector));
  }

  GameTest game;
};

// Both calls send their values twice, once as plain form fields and once inside the enciphered
// record, and the two copies are checked separately.
TEST_F(VizGame, SendsItsContentEnciphered) {
  VizCalls::Play(true).Subscribe([] {});
  game.Frames(3);
  // The plain field has a capital "True", while the enciphered record below has "true". The two
  // spellings are not interchangeable.
  EXPECT_EQ(game.Server().Last("/play").Field("hasSeenAds"), "True");
  const auto play = Deciphered<MAINTENANCE::VizPlayData>("/play");
  EXPECT_EQ(play.airlineId, 1001);
  EXPECT_EQ(play.hasSeenAds, "true");
  // The clock isn't fixed in this test, so the time can only be checked for being set.
  EXPECT_GT(play.timestamp, 0);

  // The four numbers are all different, so two swapped fields would show up in the checks.
  VizCalls::EndGame(5, 6, 2, 1, true).Subscribe([] {});
  game.Frames(3);
  const auto& form = game.Server().Last("/endGame");
  // Joins the four fields in the order of the arguments, so 5, 6, 2 and 1 read as "5621" and a
  // single comparison covers them all.
  EXPECT_EQ(form.Field("billets") + form.Field("objects") + form.Field("finalMultiplier") + form.Field("zuredod"),
            "5621");
  EXPECT_EQ(form.Field("withPiston"), "True");
  // Holds the airline's id and then the values given to EndGame, where true has become 1.
  MAINTENANCE::VizEndGameData expected{1001, 5, 6, 2, 1, 1};
  const auto end = Deciphered<MAINTENANCE::VizEndGameData>("/endGame");
  // The time can't be foreseen, so it is copied from the result; the comparison then covers all
  // the other fields.
  expected.timestamp = end.timestamp;
  EXPECT_EQ(end, expected);

  // These two calls are in no table, so their reply records are compared with the named
  // descriptions here.
  EXPECT_TRUE(DifferencesTo<MAINTENANCE::VizPlayResult>("MAINTENANCE.VizPlayResult").empty());
  EXPECT_TRUE(DifferencesTo<MAINTENANCE::VizEndGameResult>("MAINTENANCE.VizEndGameResult").empty());
}

TEST(Calls, Auctions) {
  using AuctionCalls::LiveryType;
  using AuctionCalls::Sort;
  using AuctionCalls::Status;
  // Prices are above the 32-bit range, and the auction id is the largest unsigned 64-bit value,
  // which a signed type would turn negative. An unset filter is left out, but a filter that is set
  // to false or to an enum value of 0 is sent: {} and false give different queries, and
  // Status::InProgress appears as filterAuctionStatus=0. Livery types and statuses are sent as
  // numbers, sort orders as words such as timePlus.
  CheckCalls({
      Asks<Auction::AuctionIATAResponse>(
          "AUCTION_PutUpAircraft",
          "POST /auction/aircraft/put_up price=5000000000&binPrice=6000000000&duration=24&aircraftId=12",
          "Auction.AuctionIATAResponse",
          [] { return AuctionCalls::PutUpAircraft(5'000'000'000, 6'000'000'000, 24, 12); }),
      Asks<Auction::AuctionResponse>("AUCTION_BidOn", "POST /auction/aircraft/bid auctionId=18446744073709551615&bid=7",
                                     "Auction.AuctionResponse",
                                     [] { return AuctionCalls::BidOn(std::numeric_limits<std::uint64_t>::max(), 7); }),
      Asks<Auction::AuctionResponse>("AUCTION_Auction", "GET /auction/aircraft/auction/5", "Auction.AuctionResponse",
                                     [] { return AuctionCalls::Auction(5); }),
      Asks<Auction::AuctionListResponse>("AUCTION_Auctions", "GET /auction/aircraft/auction_list",
                                         "Auction.AuctionListResponse", [] { return AuctionCalls::Auctions(); }),
      Asks<Auction::AuctionListResponse>("AUCTION_Auctions", "GET /auction/aircraft/auction_list?filterPoolOnly=false",
                                         "Auction.AuctionListResponse",
                                         [] { return AuctionCalls::Auctions({}, {}, {}, false); }),
      Asks<Auction::AuctionListResponse>(
          "AUCTION_Auctions",
          "GET /auction/aircraft/auction_list?filterAircraftListId=12&filterAircraftSkinListType=2&sort=timePlus"
          "&filterPoolOnly=true",
          "Auction.AuctionListResponse",
          [] { return AuctionCalls::Auctions(12, LiveryType::Vazirudoz, Sort::TimePlus, true); }),
      Asks<Auction::AuctionListResponse>(
          "AUCTION_AuctionsAirline",
          "GET /auction/aircraft/airline_auction_list?filterAuctionStatus=0&sort=countParticipantMinus",
          "Auction.AuctionListResponse",
          [] { return AuctionCalls::AirlineAuctions({}, {}, Status::InProgress, Sort::CountParticipantMinus); }),
      Asks<Auction::AuctionListResponse>(
          "AUCTION_BiddingsAirline",
          "GET /auction/aircraft/airline_bidding_list?filterAircraftSkinListType=0&filterAuctionStatus=3",
          "Auction.AuctionListResponse",
          [] { return AuctionCalls::AirlineBiddings({}, LiveryType::Constructor, Status::History); }),
  });
}

TEST(Calls, Liveries) {
  // Hashes the signing text from the settings, the skin's id with a colon after it, and the
  // player's id. It is a lambda so that the setting is read when the check is made.
  const auto signature = [] {
    return CVTools::HashStringArray({Single<ConnectionSettings>().liverySigningText, "42:", "1001"});
  };
  // In GetSkins a model of -1 and a missing list are left out, and the type "all" becomes an empty
  // "type="; GetAircraft, in contrast, sends type=all as it is. The direction follows from the
  // sort: name goes with asc and price with desc. AircraftListForModelId(2, 7, true) takes the
  // page before the model, but the address has them the other way round, as 7/2.
  CheckCalls({
      Asks<SKINSSHOP::SkinsResult>(
          "SKINSSHOP_Skins", "GET /shop/skin/getSkins/1?from=all&type=&onlyFree=0&search=&orderBy=name&order=asc",
          "SKINSSHOP.SkinsResult", [] { return SkinCalls::GetSkins(1, -1, {}, "all", "all", false, "", "name"); }),
      Asks<SKINSSHOP::SkinsResult>(
          "SKINSSHOP_Skins",
          "GET /shop/skin/getSkins/1?aircraftId=5&aircraftIds=7,9&from=all&type=long&onlyFree=1"
          "&search=a%26from%3D1%20%23%C3%A9&orderBy=price&order=desc",
          "SKINSSHOP.SkinsResult",
          [] {
            // The search text is percent-encoded, with é as its two UTF-8 bytes C3 A9. Unencoded,
            // the "&from=1" in it would become a parameter of its own, and everything after "#"
            // would be cut off as a fragment.
            return SkinCalls::GetSkins(1, 5, Ids{7, 9}, "all", "long", true, "a&from=1 #é", "price");
          }),
      Asks<SKINSSHOP::SkinsResult>("SKINSSHOP_SkinsByAircraftID", "GET /shop/skin/getSkins?from=all&aircraftIds=7,9",
                                   "SKINSSHOP.SkinsResult",
                                   [] {
                                     // Several models share one aircraftIds, joined by a comma,
                                     // instead of repeating the field; a single model, in the next
                                     // row, goes into the address.
                                     return SkinCalls::SkinsByAircraftModelIDs({7, 9});
                                   }),
      Asks<SKINSSHOP::SkinsResult>("SKINSSHOP_SkinsByAircraftID", "GET /shop/skin/7/getSkins", "SKINSSHOP.SkinsResult",
                                   [] { return SkinCalls::SkinsByAircraftModelID(7); }),
      Asks<SKINSSHOP::AircraftsResult>(
          "SKINSSHOP_Aircrafts", "GET /shop/skin/getAircrafts/noPagination?playerOnly=1&type=all&orderBy=name&",
          "SKINSSHOP.AircraftsResult", [] { return SkinCalls::GetAircraft(true, "name", "all"); }),
      Asks<SKINSSHOP::AircraftsListResult>("SKINSSHOP_AircraftsList, repeats", "GET /shop/skin/getAircraftsForId/7/2",
                                           "SKINSSHOP.AircraftsListResult",
                                           [] { return SkinCalls::AircraftListForModelId(2, 7, true); }),
      Asks<SKINSSHOP::HistoryResult>("SKINSSHOP_History", "GET /shop/skin/history/2?&orderBy=date",
                                     "SKINSSHOP.HistoryResult", [] { return SkinCalls::History(2, "date"); }),
      Asks<BaseMessage>("SKINSSHOP_ApplySkin",
                        "POST /shop/skin/apply skin_id=42&apply_to_all=1&selectAllBool=True&aircraftsSelectedCount=0",
                        "", [] { return SkinCalls::ApplySkin(42, true, {}); }),
      Asks<BaseMessage>("SKINSSHOP_ApplySkin",
                        "POST /shop/skin/apply skin_id=42&apply_to_all=0&selectAllBool=False&aircraftsSelectedCount=2"
                        "&aircraft_ids[0]=11&aircraft_ids[1]=12",
                        "",
                        [] {
                          // Chosen aircraft are numbered from aircraft_ids[0], and the count of 2
                          // goes ahead of them. When the skin is applied to all, as in the row
                          // above, the count is 0 and no ids are sent.
                          return SkinCalls::ApplySkin(42, false, {11, 12});
                        }),
      Asks<DUV_SKINS::SkinBuyResult>("SKINSSHOP_BuySkin", "POST /shop/skin/buy skin_id=42&payPublicPrice=false",
                                     "DUV_SKINS.SkinBuyResult", [] { return SkinCalls::Buy(42, false); }),
      Asks<SKINSSHOP::SkinMarketResult>("SKINSSHOP_MarketSubmit", "POST /shop/skin/marketSubmit skin_id=42",
                                        "SKINSSHOP.SkinMarketResult", [] { return SkinCalls::MarketSubmit(42); }),
  });

  GameTest game;
  // Must match the "1001" in the expected signature, since Remove itself is given nothing but the
  // skin's id.
  Single<API_CV_Info>()._id_player = 1001;
  game.Server().Answer("/remove", R"({"status":1})");
  SkinCalls::Remove(42).Subscribe([] {});
  // Lets the removal reach the server before its form is read.
  game.Frames(3);
  const auto& removal = game.Server().Last("/remove");
  EXPECT_EQ(removal.Field("hash"), signature());
  // Skin 42 and a lower-case "true", joined so that one comparison checks both fields.
  EXPECT_EQ(removal.Field("skin_id") + removal.Field("removePurchased"), "42true");
}

}  // namespace
