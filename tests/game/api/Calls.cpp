/*
 * Holds the tables of calls: for each one the expected row of behaviour, the request as text, the
 * sample that answers it and the lambda that sends it. CheckCalls runs them in order, each in a
 * fresh game with airline 42, and invokes each lambda twice, so a lambda must be able to run
 * again. Arguments are chosen to tell parameters apart and to show how absent values, flags and
 * special characters are written. The calls of the login server have no row and get their samples
 * checked alone.
 */
#include <gtest/gtest.h>

#include "game/api/AccountCalls.h"
#include "game/api/AgendaCalls.h"
#include "game/api/AirlineCalls.h"
#include "game/api/AuditCalls.h"
#include "game/api/DuvCalls.h"
#include "game/api/EventCalls.h"
#include "game/api/GuidanceCalls.h"
#include "game/api/HubCalls.h"
#include "game/api/LineCalls.h"
#include "game/api/LoadingCalls.h"
#include "game/api/NewsCalls.h"
#include "game/api/RankingCalls.h"
#include "game/world/records/BadgeNotifications.h"
#include "tests/game/api/CallTable.h"

using namespace Api;
using namespace APIJSON;
using GLOBAL::BaseMessage;

namespace {

// Four different values, in the order economy, business, first and cargo. Two prices that were
// swapped on their way into the form would change the text of the request.
const LineCalls::Prices prices{"10", "20", "30", "40"};

// Covers the large lists of the world. Several of them can be narrowed by an argument, and those
// appear twice, once with and once without it, under the same request id, because the id names the
// call and not its address.
TEST(Calls, World) {
  // Hub 0 leaves the hub out of the aircraft's address, while 12 is appended. The paged call uses
  // -1 for no hub, and drops empty texts as well, so the first of its rows has just the page, its
  // size and the flag, which is written even when false. In the second, "Été & co" is escaped byte
  // by byte: É becomes %C3%89, the space %20 and the ampersand %26. Left as it is, the ampersand
  // would start a new parameter.
  CheckCalls({
      Asks<DUV_MODEL::ModelsListResult>("AIRCRAFTS_AllModelsOptimized", "GET /duv/model", "DUV_MODEL.ModelsListResult",
                                        [] { return DuvCalls::Models(); }),
      Asks<DUV_SKINS::SkinsListResult>("SKINSSHOP_SkinsListOptimized", "GET /duv/aircraft/skin",
                                       "DUV_SKINS.SkinsListResult", [] { return DuvCalls::Skins(); }),
      Asks<DUV_WORLD::AirportList>("AIRPORT_DUV", "GET /duv/world", "DUV_WORLD.AirportList",
                                   [] { return DuvCalls::Airports(); }),
      Asks<DUV_HUBS::HubsListResult>("HUBS_AllHubsOptimized", "GET /duv/hub", "DUV_HUBS.HubsListResult",
                                     [] { return DuvCalls::Hubs(); }),
      Asks<ALL_ROUTES::AllRoutesResult>("LINES_AllRoutes", "GET /duv/route", "ALL_ROUTES.AllRoutesResult",
                                        [] { return DuvCalls::AllRoutes(); }),
      Asks<DUV_LINE::RouteListResult>("LINES_LinesDUV", "GET /duv/route/12", "DUV_LINE.RouteListResult",
                                      [] { return DuvCalls::AllRoutesForHub(12); }),
      Asks<DUV_AIRCRAFT::AircraftsListResult>("AIRCRAFTS_AllAircraftsOpt", "GET /duv/aircraft",
                                              "DUV_AIRCRAFT.AircraftsListResult",
                                              [] { return DuvCalls::AllAircraftOptimized(0); }),
      Asks<DUV_AIRCRAFT::AircraftsListResult>("AIRCRAFTS_AllAircraftsOpt", "GET /duv/aircraft/12",
                                              "DUV_AIRCRAFT.AircraftsListResult",
                                              [] { return DuvCalls::AllAircraftOptimized(12); }),
      Asks<DUV_AIRCRAFT::AircraftsListResult>(
          "AIRCRAFTS_PaginatedAircraft", "GET /duv/paged/aircraft?page=3&itemPerPage=50&withFrozenHubs=false",
          "DUV_AIRCRAFT.AircraftsListResult",
          [] { return DuvCalls::GetPaginatedAircraft(3, 50, -1, "", "", "", "", false); }),
      Asks<DUV_AIRCRAFT::AircraftsListResult>(
          "AIRCRAFTS_PaginatedAircraft",
          "GET "
          "/duv/paged/aircraft?page=3&itemPerPage=50&hubId=7&aircraftType=cargo&aircraftName=%C3%89t%C3%A9%20%26%20co"
          "&withFrozenHubs=true",
          "DUV_AIRCRAFT.AircraftsListResult",
          [] { return DuvCalls::GetPaginatedAircraft(3, 50, 7, "", "cargo", "", "Été & co", true); }),
  });
}

// Mixes calls that fill a record with calls that merely change something. The latter name no
// sample and are read as BaseMessage, so their reply is the envelope and nothing beyond it is
// compared.
TEST(Calls, StartUpAndAccount) {
  // The first payload repeats the key app_events[] for each event, and their order is part of the
  // comparison, as is the device id, which therefore has to be the same in every run. The word
  // filter's flag is written as a lower-case false. The second argument of the coupon call leaves
  // no trace in the request. Resetting and deleting post no fields at all, so their text ends with
  // the address. Refreshing the ads and changing the language run without the loader.
  CheckCalls({
      Asks<LOADING::Loading1>(
          "LOADING_Loading1",
          "GET /loading/1?deviceId=00000000-0000-4000-8000-000000000000&app_events[]=special_offer_auto_fill"
          "&app_events[]=slotcockpit_on_left",
          "LOADING.Loading1", [] { return LoadingCalls::Loading1(); }),
      Asks<LOADING::Loading2>("LOADING_Loading2", "GET /loading/2", "LOADING.Loading2",
                              [] { return LoadingCalls::Loading2(); }),
      Asks<BUSINESS::AdsResult>("BUSINESS_UpdateAds, no loader", "GET /loading/ads", "BUSINESS.AdsResult",
                                [] { return LoadingCalls::UpdateAds(); }),
      Asks<BaseMessage>("ACCOUNT_WordFilter", "POST /account/update/word-filter wordFilter=false", "",
                        [] { return AccountCalls::WordFilter(false); }),
      Asks<ACCOUNT::WORDS_FILTERED::WordsFiltered>("ACCOUNT_WordsFiltered", "GET /account/words-filtered",
                                                   "ACCOUNT.WordsFiltered",
                                                   [] { return AccountCalls::WordsFiltered(); }),
      Asks<BaseMessage>("ACCOUNT_ValidateCoupon", "POST /account/codeCoupon codeCoupon=SPRING", "",
                        [] { return AccountCalls::ValidatePromotionalCode("SPRING", true); }),
      Asks<BaseMessage>("ACCOUNT_ResetAccount", "POST /account/reset", "", [] { return AccountCalls::Reset(); }),
      Asks<BaseMessage>("ACCOUNT_Delete", "POST /account/soft_delete", "", [] { return AccountCalls::Delete(); }),
      Asks<BaseMessage>("ACCOUNT_ChangeLanguage, no loader", "POST /account/update/locale locale=fr", "",
                        [] { return AccountCalls::ChangeLanguage("fr"); }),
      Asks<ACCOUNT::SPONSORSHIP::Sponsorship>("ACCOUNT_SponsorshipInfos", "GET /account/sponsorship",
                                              "ACCOUNT.Sponsorship", [] { return AccountCalls::SponsorshipInfo(); }),
  });
}

// Ids reach these calls partly as numbers and partly as texts, and land in the path, the query or
// the form. Calls with two ids get different ones, so that an exchange of hub 5 and hub 6, or of
// 17 and 4, would be noticed.
TEST(Calls, HubsAndAudits) {
  CheckCalls({
      Asks<HUBS::HubToBuy>("HUBS_HubToBuy", "GET /hubtobuy/FR", "HUBS.HubToBuy",
                           [] { return HubCalls::RequestHubsToPurchase("FR"); }),
      Asks<HUBS::HubBuy>("BuyTheHub", "POST /hub/buy iata=CDG", "HUBS.HubBuy",
                         [] { return HubCalls::RequestBuyHub("CDG"); }),
      Asks<HUBS::HubSellPrices>("HUBS_HubPrices", "GET /hub/sell/prices?hubId=5", "HUBS.HubSellPrices",
                                [] { return HubCalls::HubPrices("5"); }),
      Asks<HUBS::HubSell>("HUBS_SellHub", "POST /hub/sell hubId=5&assignAircraftToHubId=6", "HUBS.HubSell",
                          [] { return HubCalls::Sell("5", "6"); }),
      Asks<BaseMessage>("HUBS_Favorite, no loader, repeats", "POST /hub/favorite/7", "",
                        [] { return HubCalls::ManageFavorite(7, true); }),
      Asks<BaseMessage>("HUBS_Unfavorite, no loader, repeats", "POST /hub/unfavorite/7", "",
                        [] { return HubCalls::ManageFavorite(7, false); }),
      Asks<HUBS::FrozenHubResult>("HUBS_FrozenHubList", "GET /frozenhub/7", "HUBS.FrozenHubResult",
                                  [] { return HubCalls::FrozenHub(7); }),
      Asks<HUBS::FreezeDetailsRequest>("HUBS_FreezeDetails", "GET /hub/7/freeze/details", "HUBS.FreezeDetailsRequest",
                                       [] { return HubCalls::FreezeDetails(7); }),
      Asks<HUBS::UnfreezeDetailResult>("HUBS_UnfreezeDetails", "GET /hub/7/unfreeze/details",
                                       "HUBS.UnfreezeDetailResult", [] { return HubCalls::UnfreezeDetails(7); }),
      Asks<HUBS::FreezeDescriptionRequest>(
          "HUBS_FreezeDescription", "POST /hub/7/freeze/description hubId=7&description=Ours & yours",
          "HUBS.FreezeDescriptionRequest", [] { return HubCalls::FreezeDescription(7, "Ours & yours"); }),
      Asks<HUBS::FreezeHubResult>("HUBS_Freeze", "POST /hub/7/freeze hubId=7", "HUBS.FreezeHubResult",
                                  [] { return HubCalls::Freeze(7); }),
      Asks<HUBS::UnFreezeHubResult>("HUBS_Unfreeze", "POST /hub/7/unfreeze hubId=7", "HUBS.UnFreezeHubResult",
                                    [] { return HubCalls::UnFreeze(7); }),
      Asks<BaseMessage>("HUBS_ResolveRoutesConflict", "POST /hub/7/freeze/resolve-conflict-auto", "",
                        [] { return HubCalls::FreezeResolveRoutesConflicts(7); }),
      Asks<AUDIT::ExternalAuditLineResult>("AUDIT_NewExternalAudit", "POST /audit/external/new/17/4",
                                           "AUDIT.ExternalAuditLineResult",
                                           [] { return AuditCalls::RequestExternalAuditForNewRoute(17, 4); }),
      Asks<AUDIT::ExternalAuditHubResult>("AUDIT_NewHubExternalAudit", "POST /audit/external/new/17",
                                          "AUDIT.ExternalAuditHubResult",
                                          [] { return AuditCalls::RequestExternalAuditForNewHub(17); }),
      Asks<AUDIT::InternalAuditResult>("AUDIT_NewAudit", "POST /audit/internal/new/9 lineId=9",
                                       "AUDIT.InternalAuditResult", [] { return AuditCalls::InternalAudit(9); }),
  });
}

TEST(Calls, Lines) {
  // Shared by the three price calls, which differ in their address and their reply but not in what
  // they post. It begins with a space because Written puts one between the address and the first
  // field.
  const std::string form = " lineId=9&priceEco=10&priceBus=20&priceFirst=30&priceCargo=40";
  // The first two rows reach the same address by different methods. The legacy one, with its flag
  // set, may be sent again while a request is pending; the other is guarded, so its second call is
  // dropped. Opening a line identifies it by hub and airport, since it has no id yet, while
  // closing one and setting its prices use the line's id.
  CheckCalls({
      Asks<LINE::OpenHubLine>("LINES_LinesCountry, repeats", "GET /line/open/3/45", "LINE.OpenHubLine",
                              [] { return LineCalls::AvailableAirportsForOpenLineLegacy(3, 45, true); }),
      Asks<LINE::OpenHubLine>("LINES_LinesCountry", "GET /line/open/3/45", "LINE.OpenHubLine",
                              [] {
                                // Made inside the lambda, so each of the two sends gets a
                                // territory of its own.
                                const auto territory = Make<DUV_WORLD::Territory>();
                                // The one field that is set, and the one that the request shows:
                                // 45 ends up as the last part of /line/open/3/45.
                                territory->id = 45;
                                // The null as third argument adds nothing to the address.
                                return LineCalls::AvailableAirportsForOpenRoute(3, territory, nullptr);
                              }),
      Asks<LINE::LineDemandResult>("LINES_LineDemand", "GET /line/9/demand", "LINE.LineDemandResult",
                                   [] { return LineCalls::LineDemand(9); }),
      Asks<LINE::LineProfileResult>("LINES_Line", "GET /line/9", "LINE.LineProfileResult",
                                    [] { return LineCalls::Line(9); }),
      Asks<LINE::UpdateProfileResult>("LINES_UpdateProfile", "GET /line/9/updateProfile", "LINE.UpdateProfileResult",
                                      [] { return LineCalls::UpdateProfile(9); }),
      Asks<LINE::LineEfficiencyResult>("LINES_LineEfficiency", "GET /line/9/efficiency", "LINE.LineEfficiencyResult",
                                       [] { return LineCalls::LineEfficiency(9); }),
      Asks<LINE::LineOpenResult>("LINES_LinesOpened", "POST /line/open hubId=3&iata=JFK", "LINE.LineOpenResult",
                                 [] { return LineCalls::OpenLine(3, "JFK"); }),
      Asks<LINE::LineClose>("LINES_LinesClosed", "POST /line/close lineId=9", "LINE.LineClose",
                            [] { return LineCalls::CloseLine("9"); }),
      Asks<LINE::LineProfileResult>("LINES_LinePrice", "POST /line/price" + form, "LINE.LineProfileResult",
                                    [] { return LineCalls::SendLinePrice("9", prices); }),
      Asks<LINE::SimulationResult>("LINES_LinesSimulation", "POST /line/price/simulation" + form,
                                   "LINE.SimulationResult", [] { return LineCalls::SendLineSimulation("9", prices); }),
      Asks<LINE::SuperSimulationResult>("LINES_LinesSuperSimulation", "POST /line/price/supersimulation" + form,
                                        "LINE.SuperSimulationResult",
                                        [] { return LineCalls::SendLineSuperSimulation("9", prices); }),
  });
}

// Collects the calls with the most varied ways to write a value. There are three kinds of flag,
// for instance: the gift's is written as False, the report's are 1 and 0, and the word filter in
// the table above has a lower-case false. A shared helper for them would change what the server
// sees.
TEST(Calls, EventsAndProgression) {
  using API_CV::CV_JSON::CV_JSON_FestivityEvent::FestivityEventRaw;
  // The waiting list gives nothing when asked twice within a second, so an empty Observable stands
  // in for the second send. Ranking leaves out a -1 but sends 0, while the Magnate season writes
  // -1 as "null", because another number follows it in the path. Airline 1001 takes the place of
  // the player's own id, which keeps the whole address in the row, with the date's space escaped.
  // For 42 without a date the plain /airline is enough. The report's address has an empty token
  // before the real one, and only the last is cut off.
  CheckCalls({
      Asks<EVENT::EventList>("WAITINGLIST_Refreshed", "GET /event", "EVENT.EventList",
                             [] { return EventCalls::EventList().value_or(Empty<EVENT::EventList>()); }),
      Asks<EVENT::ValidatedEventResponse>("WAITINGLIST_ValidateMultiple, funnel",
                                          "POST /event/validate eventId[]=4&eventId[]=9",
                                          "EVENT.ValidatedEventResponse",
                                          [] {
                                            // Here no door supplies other events, so 4 and 9 are
                                            // sent as given, each under the same key. The row ends
                                            // in "funnel" since the form was offered to the
                                            // funnel's door, even though that door adds no field
                                            // in this game.
                                            return EventCalls::Validate({4, 9});
                                          }),
      Asks<EVENT::ValidateAllEvent>("WAITINGLIST_ValidateAll", "POST /event/validateall ping=pong",
                                    "EVENT.ValidateAllEvent", [] { return EventCalls::ValidateAll(); }),
      Asks<EVENT::ValidateEndedEventResponse>("WAITINGLIST_ValidateEnded", "POST /event/validateended",
                                              "EVENT.ValidateEndedEventResponse",
                                              [] { return EventCalls::ValidateEnded(); }),
      Asks<FestivityEventRaw>("FESTIVITY_EVENT_Events, no loader", "GET /festivity-event/", "FestivityEventRaw",
                              [] { return FestivityEventCalls::FestivitiesEvents(); }),
      Asks<FestivityEventRaw>("FESTIVITY_EVENT_Consume, no loader",
                              "POST /festivity-event/consume giftId=12&hasSeenAds=False", "FestivityEventRaw",
                              [] { return FestivityEventCalls::ConsumeGift(12, false); }),
      Asks<AGENDA::AgendaBase>("AGENDA_AgendaAchievement, repeats", "GET /agenda/2.0/0", "AGENDA.AgendaBase",
                               [] { return AgendaCalls::ObjectiveList(true); }),
      Asks<BaseMessage>("AGENDA_AgendaRoute, no loader", "POST /agenda/route/visited route=sponsorship_dashboard", "",
                        [] { return AgendaCalls::Route("sponsorship_dashboard"); }),
      Asks<RANKING::RankingResult>("RANKING_Ranking", "GET /ranking", "RANKING.RankingResult",
                                   [] { return RankingCalls::Ranking(-1); }),
      Asks<RANKING::RankingResult>("RANKING_Ranking", "GET /ranking/0", "RANKING.RankingResult",
                                   [] { return RankingCalls::Ranking(0); }),
      Asks<RANKINGMAGNATESEASON::RankingResult>(
          "RANKINGMAGNATESEASON_RankingMagnateSeason", "GET /rankingMagnateSeason/null/7",
          "RANKINGMAGNATESEASON.RankingResult", [] { return RankingMagnateSeasonCalls::Ranking(-1, 7); }),
      Asks<RANKINGMAGNATESEASON::RankingResult>("RANKINGMAGNATESEASON_RankingMagnateSeason",
                                                "GET /rankingMagnateSeason/2/7", "RANKINGMAGNATESEASON.RankingResult",
                                                [] { return RankingMagnateSeasonCalls::Ranking(2, 7); }),
      Asks<AIRLINE::Airline>("AIRLINE_AirlineInfo", "GET http://game.example/api/1001/airline/2024-03-05%2010:00:00",
                             "AIRLINE.Airline", [] { return AirlineCalls::Airline(1001, "2024-03-05 10:00:00"); }),
      Asks<AIRLINE::Airline>("AIRLINE_AirlineInfo", "GET /airline", "AIRLINE.Airline",
                             [] { return AirlineCalls::Airline(42, ""); }),
      Asks<AIRLINE::ReportResponse>(
          "AIRLINE_Report", "POST /airline/report/77?access_token= reportName=1&reportLiveries=0&reportCommunication=1",
          "AIRLINE.ReportResponse", [] { return AirlineCalls::Report(77, true, false, true); }),
  });
}

// Calls that no table has: to the login server, and those of the badges themselves.
TEST(Calls, Others) {
  // Nothing is sent here: the sample is read into its record, and an empty text means that neither
  // side has a key that the other lacks. On a failure the text names the differences, which is why
  // it is compared with "" instead of a flag.
  EXPECT_EQ(DifferencesTo<USER::AuthenticatedUser>("USER.AuthenticatedUser"), "");
  EXPECT_EQ(DifferencesTo<USER::ServerList>("USER.ServerList"), "");
  EXPECT_EQ(DifferencesTo<LOADING::BadgeNotification>("LOADING.BadgeNotification"), "");
}

// Covers the first steps of a new player, the guided tour and the news. Most steps post a form;
// the ones that merely fetch something use GET and have their arguments, if any, in the address.
TEST(Calls, GuidanceAndNews) {
  // Ending a funnel with -1 leaves the trigger out, while 0 is a real trigger and is sent, so the
  // two must not be merged into one check for zero. Fetching and ending a funnel share one request
  // id and differ in method and address. The story's name is escaped as a single part of the path:
  // in "winter/1?" the slash becomes %2F and the question mark %3F, as otherwise the first would
  // open another level and the second a query. "Air Ada" keeps its space, being a field of the
  // form.
  CheckCalls({
      Asks<WELCOME::Company>("WELCOME_WelcomeStep1Company", "POST /welcome/companyname companyName=Air Ada",
                             "WELCOME.Company", [] { return WelcomeCalls::CompanyName("Air Ada"); }),
      Asks<WELCOME::Company>("WELCOME_WelcomeStep1CEO", "POST /welcome/step1/ceo ceoName=Ada&ceoAvatar=avatar3",
                             "WELCOME.Company", [] { return WelcomeCalls::Step1Ceo("Ada", "avatar3"); }),
      Asks<WELCOME::Step2>("WELCOME_WelcomeStep2", "GET /welcome/step2", "WELCOME.Step2",
                           [] { return WelcomeCalls::Step2(); }),
      Asks<WELCOME::Step9>("WELCOME_WelcomeStep9", "POST /welcome/step9", "WELCOME.Step9",
                           [] { return WelcomeCalls::Step9(); }),
      Asks<WELCOME::WelcomeEndResult>("WELCOME_WelcomeEnd", "POST /welcome/end ping=pong", "WELCOME.WelcomeEndResult",
                                      [] { return WelcomeCalls::WelcomeEnd(); }),
      Asks<GUIDED_TOUR::FunnelResponse>("GUIDEDTOUR_Funnel", "GET /guidedtour/funnel/", "GUIDED_TOUR.FunnelResponse",
                                        [] { return GuidedTourCalls::Funnel(); }),
      Asks<GUIDED_TOUR::FunnelTerminateResponse>("GUIDEDTOUR_Funnel", "POST /guidedtour/funnel/terminate funnelId=12",
                                                 "GUIDED_TOUR.FunnelTerminateResponse",
                                                 [] { return GuidedTourCalls::FunnelTerminate(12, -1); }),
      Asks<GUIDED_TOUR::FunnelTerminateResponse>(
          "GUIDEDTOUR_Funnel", "POST /guidedtour/funnel/terminate funnelId=12&triggerId=0",
          "GUIDED_TOUR.FunnelTerminateResponse", [] { return GuidedTourCalls::FunnelTerminate(12, 0); }),
      Asks<GAZETTE::GazetteRequest>("GAZETTE_V2_Article", "GET /gazette/v2/article", "GAZETTE.GazetteRequest",
                                    [] { return GazetteCalls::Article(); }),
      Asks<BaseMessage>("GAZETTE_V2_ReactionChoice", "POST /gazette/v2/validate reactionId=3", "",
                        [] { return GazetteCalls::Validate(3); }),
      Asks<Story::StoryResponse>("STORY_GetStory", "GET /story/winter%2F1%3F", "Story.StoryResponse",
                                 [] { return StoryCalls::GetStory("winter/1?"); }),
      Asks<BaseMessage>("ALERTS_MarkAsSeenWordOfTheDay, no loader",
                        "POST /news/read wordsOfTheDay[0]=7&wordsOfTheDay[1]=9", "",
                        [] {
                          // Two ids, to show that this list numbers its keys from 0, as
                          // wordsOfTheDay[0] and wordsOfTheDay[1], unlike the events above, which
                          // repeat a key with empty brackets. With one id the counting wouldn't be
                          // visible.
                          return NewsCalls::MarkAsSeen({7, 9});
                        }),
  });
}

}  // namespace
