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

const LineCalls::Prices prices{"10", "20", "30", "40"};

TEST(Calls, World) {
  CheckCalls({
      Asks<DUV_MODEL::ModelsListResult>("GET /duv/model", "DUV_MODEL.ModelsListResult",
                                        [] { return DuvCalls::Models(); }),
      Asks<DUV_SKINS::SkinsListResult>("GET /duv/aircraft/skin", "DUV_SKINS.SkinsListResult",
                                       [] { return DuvCalls::Skins(); }),
      Asks<DUV_WORLD::AirportList>("GET /duv/world", "DUV_WORLD.AirportList", [] { return DuvCalls::Airports(); }),
      Asks<DUV_HUBS::HubsListResult>("GET /duv/hub", "DUV_HUBS.HubsListResult", [] { return DuvCalls::Hubs(); }),
      Asks<ALL_ROUTES::AllRoutesResult>("GET /duv/route", "ALL_ROUTES.AllRoutesResult",
                                        [] { return DuvCalls::AllRoutes(); }),
      Asks<DUV_LINE::RouteListResult>("GET /duv/route/12", "DUV_LINE.RouteListResult",
                                      [] { return DuvCalls::AllRoutesForHub(12); }),
      Asks<DUV_AIRCRAFT::AircraftsListResult>("GET /duv/aircraft", "DUV_AIRCRAFT.AircraftsListResult",
                                              [] { return DuvCalls::AllAircraftOptimized(0); }),
      Asks<DUV_AIRCRAFT::AircraftsListResult>("GET /duv/aircraft/12", "DUV_AIRCRAFT.AircraftsListResult",
                                              [] { return DuvCalls::AllAircraftOptimized(12); }),
      Asks<DUV_AIRCRAFT::AircraftsListResult>(
          "GET /duv/paged/aircraft?page=3&itemPerPage=50&withFrozenHubs=false", "DUV_AIRCRAFT.AircraftsListResult",
          [] { return DuvCalls::GetPaginatedAircraft(3, 50, -1, "", "", "", "", false); }),
      Asks<DUV_AIRCRAFT::AircraftsListResult>(
          "GET "
          "/duv/paged/aircraft?page=3&itemPerPage=50&hubId=7&aircraftType=cargo&aircraftName=%C3%89t%C3%A9%20%26%20co"
          "&withFrozenHubs=true",
          "DUV_AIRCRAFT.AircraftsListResult",
          [] { return DuvCalls::GetPaginatedAircraft(3, 50, 7, "", "cargo", "", "Été & co", true); }),
  });
}

TEST(Calls, StartUpAndAccount) {
  CheckCalls({
      Asks<LOADING::Loading1>(
          "GET /loading/1?deviceId=00000000-0000-4000-8000-000000000000&app_events[]=special_offer_auto_fill"
          "&app_events[]=slotcockpit_on_left",
          "LOADING.Loading1", [] { return LoadingCalls::Loading1(); }),
      Asks<LOADING::Loading2>("GET /loading/2", "LOADING.Loading2", [] { return LoadingCalls::Loading2(); }),
      Asks<BUSINESS::AdsResult>("GET /loading/ads", "BUSINESS.AdsResult", [] { return LoadingCalls::UpdateAds(); }),
      Asks<BaseMessage>("POST /account/update/word-filter wordFilter=false", "",
                        [] { return AccountCalls::WordFilter(false); }),
      Asks<ACCOUNT::WORDS_FILTERED::WordsFiltered>("GET /account/words-filtered", "ACCOUNT.WordsFiltered",
                                                   [] { return AccountCalls::WordsFiltered(); }),
      Asks<BaseMessage>("POST /account/codeCoupon codeCoupon=SPRING", "",
                        [] { return AccountCalls::ValidatePromotionalCode("SPRING", true); }),
      Asks<BaseMessage>("POST /account/reset", "", [] { return AccountCalls::Reset(); }),
      Asks<BaseMessage>("POST /account/soft_delete", "", [] { return AccountCalls::Delete(); }),
      Asks<BaseMessage>("POST /account/update/locale locale=fr", "", [] { return AccountCalls::ChangeLanguage("fr"); }),
      Asks<ACCOUNT::SPONSORSHIP::Sponsorship>("GET /account/sponsorship", "ACCOUNT.Sponsorship",
                                              [] { return AccountCalls::SponsorshipInfo(); }),
  });
}

TEST(Calls, HubsAndAudits) {
  CheckCalls({
      Asks<HUBS::HubToBuy>("GET /hubtobuy/FR", "HUBS.HubToBuy", [] { return HubCalls::RequestHubsToPurchase("FR"); }),
      Asks<HUBS::HubBuy>("POST /hub/buy iata=CDG", "HUBS.HubBuy", [] { return HubCalls::RequestBuyHub("CDG"); }),
      Asks<HUBS::HubSellPrices>("GET /hub/sell/prices?hubId=5", "HUBS.HubSellPrices",
                                [] { return HubCalls::HubPrices("5"); }),
      Asks<HUBS::HubSell>("POST /hub/sell hubId=5&assignAircraftToHubId=6", "HUBS.HubSell",
                          [] { return HubCalls::Sell("5", "6"); }),
      Asks<BaseMessage>("POST /hub/favorite/7", "", [] { return HubCalls::ManageFavorite(7, true); }),
      Asks<BaseMessage>("POST /hub/unfavorite/7", "", [] { return HubCalls::ManageFavorite(7, false); }),
      Asks<HUBS::FrozenHubResult>("GET /frozenhub/7", "HUBS.FrozenHubResult", [] { return HubCalls::FrozenHub(7); }),
      Asks<HUBS::FreezeDetailsRequest>("GET /hub/7/freeze/details", "HUBS.FreezeDetailsRequest",
                                       [] { return HubCalls::FreezeDetails(7); }),
      Asks<HUBS::UnfreezeDetailResult>("GET /hub/7/unfreeze/details", "HUBS.UnfreezeDetailResult",
                                       [] { return HubCalls::UnfreezeDetails(7); }),
      Asks<HUBS::FreezeDescriptionRequest>("POST /hub/7/freeze/description hubId=7&description=Ours & yours",
                                           "HUBS.FreezeDescriptionRequest",
                                           [] { return HubCalls::FreezeDescription(7, "Ours & yours"); }),
      Asks<HUBS::FreezeHubResult>("POST /hub/7/freeze hubId=7", "HUBS.FreezeHubResult",
                                  [] { return HubCalls::Freeze(7); }),
      Asks<HUBS::UnFreezeHubResult>("POST /hub/7/unfreeze hubId=7", "HUBS.UnFreezeHubResult",
                                    [] { return HubCalls::UnFreeze(7); }),
      Asks<BaseMessage>("POST /hub/7/freeze/resolve-conflict-auto", "",
                        [] { return HubCalls::FreezeResolveRoutesConflicts(7); }),
      Asks<AUDIT::ExternalAuditLineResult>("POST /audit/external/new/17/4", "AUDIT.ExternalAuditLineResult",
                                           [] { return AuditCalls::RequestExternalAuditForNewRoute(17, 4); }),
      Asks<AUDIT::ExternalAuditHubResult>("POST /audit/external/new/17", "AUDIT.ExternalAuditHubResult",
                                          [] { return AuditCalls::RequestExternalAuditForNewHub(17); }),
      Asks<AUDIT::InternalAuditResult>("POST /audit/internal/new/9 lineId=9", "AUDIT.InternalAuditResult",
                                       [] { return AuditCalls::InternalAudit(9); }),
  });
}

TEST(Calls, Lines) {
  const std::string form = " lineId=9&priceEco=10&priceBus=20&priceFirst=30&priceCargo=40";
  CheckCalls({
      Asks<LINE::OpenHubLine>("GET /line/open/3/45", "LINE.OpenHubLine",
                              [] { return LineCalls::AvailableAirportsForOpenLineLegacy(3, 45, true); }),
      Asks<LINE::OpenHubLine>("GET /line/open/3/45", "LINE.OpenHubLine",
                              [] {
                                const auto territory = Make<DUV_WORLD::Territory>();
                                territory->id = 45;
                                return LineCalls::AvailableAirportsForOpenRoute(3, territory, nullptr);
                              }),
      Asks<LINE::LineDemandResult>("GET /line/9/demand", "LINE.LineDemandResult",
                                   [] { return LineCalls::LineDemand(9); }),
      Asks<LINE::LineProfileResult>("GET /line/9", "LINE.LineProfileResult", [] { return LineCalls::Line(9); }),
      Asks<LINE::UpdateProfileResult>("GET /line/9/updateProfile", "LINE.UpdateProfileResult",
                                      [] { return LineCalls::UpdateProfile(9); }),
      Asks<LINE::LineEfficiencyResult>("GET /line/9/efficiency", "LINE.LineEfficiencyResult",
                                       [] { return LineCalls::LineEfficiency(9); }),
      Asks<LINE::LineOpenResult>("POST /line/open hubId=3&iata=JFK", "LINE.LineOpenResult",
                                 [] { return LineCalls::OpenLine(3, "JFK"); }),
      Asks<LINE::LineClose>("POST /line/close lineId=9", "LINE.LineClose", [] { return LineCalls::CloseLine("9"); }),
      Asks<LINE::LineProfileResult>("POST /line/price" + form, "LINE.LineProfileResult",
                                    [] { return LineCalls::SendLinePrice("9", prices); }),
      Asks<LINE::SimulationResult>("POST /line/price/simulation" + form, "LINE.SimulationResult",
                                   [] { return LineCalls::SendLineSimulation("9", prices); }),
      Asks<LINE::SuperSimulationResult>("POST /line/price/supersimulation" + form, "LINE.SuperSimulationResult",
                                        [] { return LineCalls::SendLineSuperSimulation("9", prices); }),
  });
}

TEST(Calls, EventsAndProgression) {
  using API_CV::CV_JSON::CV_JSON_FestivityEvent::FestivityEventRaw;
  CheckCalls({
      Asks<EVENT::EventList>("GET /event", "EVENT.EventList", [] { return *EventCalls::EventList(); }),
      Asks<EVENT::ValidatedEventResponse>("POST /event/validate eventId[]=4&eventId[]=9",
                                          "EVENT.ValidatedEventResponse",
                                          [] {
                                            return EventCalls::Validate({4, 9});
                                          }),
      Asks<EVENT::ValidateAllEvent>("POST /event/validateall ping=pong", "EVENT.ValidateAllEvent",
                                    [] { return EventCalls::ValidateAll(); }),
      Asks<EVENT::ValidateEndedEventResponse>("POST /event/validateended", "EVENT.ValidateEndedEventResponse",
                                              [] { return EventCalls::ValidateEnded(); }),
      Asks<FestivityEventRaw>("GET /festivity-event/", "FestivityEventRaw",
                              [] { return FestivityEventCalls::FestivitiesEvents(); }),
      Asks<FestivityEventRaw>("POST /festivity-event/consume giftId=12&hasSeenAds=False", "FestivityEventRaw",
                              [] { return FestivityEventCalls::ConsumeGift(12, false); }),
      Asks<AGENDA::AgendaBase>("GET /agenda/2.0/0", "AGENDA.AgendaBase",
                               [] { return AgendaCalls::ObjectiveList(true); }),
      Asks<BaseMessage>("POST /agenda/route/visited route=sponsorship_dashboard", "",
                        [] { return AgendaCalls::Route("sponsorship_dashboard"); }),
      Asks<RANKING::RankingResult>("GET /ranking", "RANKING.RankingResult", [] { return RankingCalls::Ranking(-1); }),
      Asks<RANKING::RankingResult>("GET /ranking/0", "RANKING.RankingResult", [] { return RankingCalls::Ranking(0); }),
      Asks<RANKINGMAGNATESEASON::RankingResult>("GET /rankingMagnateSeason/null/7",
                                                "RANKINGMAGNATESEASON.RankingResult",
                                                [] { return RankingMagnateSeasonCalls::Ranking(-1, 7); }),
      Asks<RANKINGMAGNATESEASON::RankingResult>("GET /rankingMagnateSeason/2/7", "RANKINGMAGNATESEASON.RankingResult",
                                                [] { return RankingMagnateSeasonCalls::Ranking(2, 7); }),
      Asks<AIRLINE::Airline>("GET http://game.example/api/1001/airline/2024-03-05%2010:00:00", "AIRLINE.Airline",
                             [] { return AirlineCalls::Airline(1001, "2024-03-05 10:00:00"); }),
      Asks<AIRLINE::Airline>("GET /airline", "AIRLINE.Airline", [] { return AirlineCalls::Airline(42, ""); }),
      Asks<AIRLINE::ReportResponse>(
          "POST /airline/report/77?access_token= reportName=1&reportLiveries=0&reportCommunication=1",
          "AIRLINE.ReportResponse", [] { return AirlineCalls::Report(77, true, false, true); }),
  });
}

// Calls that no table has: to the login server, and those of the badges themselves.
TEST(Calls, Others) {
  EXPECT_EQ(DifferencesTo<USER::AuthenticatedUser>("USER.AuthenticatedUser"), "");
  EXPECT_EQ(DifferencesTo<USER::ServerList>("USER.ServerList"), "");
  EXPECT_EQ(DifferencesTo<LOADING::BadgeNotification>("LOADING.BadgeNotification"), "");
}

TEST(Calls, GuidanceAndNews) {
  CheckCalls({
      Asks<WELCOME::Company>("POST /welcome/companyname companyName=Air Ada", "WELCOME.Company",
                             [] { return WelcomeCalls::CompanyName("Air Ada"); }),
      Asks<WELCOME::Company>("POST /welcome/step1/ceo ceoName=Ada&ceoAvatar=avatar3", "WELCOME.Company",
                             [] { return WelcomeCalls::Step1Ceo("Ada", "avatar3"); }),
      Asks<WELCOME::Step2>("GET /welcome/step2", "WELCOME.Step2", [] { return WelcomeCalls::Step2(); }),
      Asks<WELCOME::Step9>("POST /welcome/step9", "WELCOME.Step9", [] { return WelcomeCalls::Step9(); }),
      Asks<WELCOME::WelcomeEndResult>("POST /welcome/end ping=pong", "WELCOME.WelcomeEndResult",
                                      [] { return WelcomeCalls::WelcomeEnd(); }),
      Asks<GUIDED_TOUR::FunnelResponse>("GET /guidedtour/funnel/", "GUIDED_TOUR.FunnelResponse",
                                        [] { return GuidedTourCalls::Funnel(); }),
      Asks<GUIDED_TOUR::FunnelTerminateResponse>("POST /guidedtour/funnel/terminate funnelId=12",
                                                 "GUIDED_TOUR.FunnelTerminateResponse",
                                                 [] { return GuidedTourCalls::FunnelTerminate(12, -1); }),
      Asks<GUIDED_TOUR::FunnelTerminateResponse>("POST /guidedtour/funnel/terminate funnelId=12&triggerId=0",
                                                 "GUIDED_TOUR.FunnelTerminateResponse",
                                                 [] { return GuidedTourCalls::FunnelTerminate(12, 0); }),
      Asks<GAZETTE::GazetteRequest>("GET /gazette/v2/article", "GAZETTE.GazetteRequest",
                                    [] { return GazetteCalls::Article(); }),
      Asks<BaseMessage>("POST /gazette/v2/validate reactionId=3", "", [] { return GazetteCalls::Validate(3); }),
      Asks<Story::StoryResponse>("GET /story/winter%2F1%3F", "Story.StoryResponse",
                                 [] { return StoryCalls::GetStory("winter/1?"); }),
      Asks<BaseMessage>("POST /news/read wordsOfTheDay[0]=7&wordsOfTheDay[1]=9", "",
                        [] {
                          return NewsCalls::MarkAsSeen({7, 9});
                        }),
  });
}

}  // namespace
