#include "game/startup/links/DeepLinkConstant.h"

#include <algorithm>

#include "game/ui/Doors.h"
#include "game/ui/popups/PopupOpener.h"

namespace DeepLinkConstant {

namespace {

struct Destination {
  DeepLinkKeys key;
  const char* text;
  void (*open)();
};

void OpenShopOn(const char* category) {
  Doors::SetShopOrigin("origin");
  Doors::OpenShop(category, -1, false);
}

template <const PopupOpener::Opener& Opener>
void OpenPopup() {
  Opener(false);
}

using enum DeepLinkKeys;
constexpr Destination Destinations[] = {
    {ShopPacks, "shop_packs", [] { OpenShopOn("Packs"); }},
    {ShopZURedod, "shop_zuredod", [] { OpenShopOn("ZuRedod"); }},
    {ShopTravelCards, "shop_tc", [] { OpenShopOn("TravelCards"); }},
    {Workshop, "workshop", [] { OpenShopOn("Workshop"); }},
    {SlotCockpit, "cockpit_sous", &OpenPopup<PopupOpener::OpenSlotCockpit>},
    {RoutesList, "line_list", &OpenPopup<PopupOpener::OpenNetworkHubList>},
    {DailyPlanning, "daily_planning", &OpenPopup<PopupOpener::OpenDailyFlights>},
    {RouteCreation, "line_creation", &OpenPopup<PopupOpener::OpenLineCreationHubSelection>},
    {Planning, "planning", &OpenPopup<PopupOpener::OpenPlanningHubSelection>},
    {PurchaseAircraft, "purchase_aircraft",
     [] {
       PopupOpener::HashOpenAircraftPurchaseModelChoice({{"type", std::string("buy")}});
     }},
    {AircraftList, "aircraft_list", &OpenPopup<PopupOpener::OpenAircraftsList>},
    {Banks, "banks", &OpenPopup<PopupOpener::OpenBank>},
    {Daybook, "daybook", &OpenPopup<PopupOpener::OpenAccountBook>},
    {Cash, "cash", &OpenPopup<PopupOpener::OpenFinanceStatement>},
    {FinancialSummary, "financial_summary", &OpenPopup<PopupOpener::OpenFinancialSummary>},
    {Research, "research", &OpenPopup<PopupOpener::OpenResearchCenter>},
    {Services, "services", &OpenPopup<PopupOpener::OpenServices>},
    {Gazette, "gazette", &PopupOpener::OpenOverlayGazette},
    {Alliance, "alliance", &PopupOpener::OpenAlliance},
    {Airline, "airline", &PopupOpener::OpenOverlayProfile},
    {Staff, "staff", &OpenPopup<PopupOpener::OpenStaffGeneralInformations>},
    {CashFlow, "cashflow", &PopupOpener::OpenOverlayCashflow},
    {Agenda, "agenda", &PopupOpener::OpenOverlayAgenda},
    {WaitingList, "waitinglist", &PopupOpener::OpenOverlayWaitingList},
    {Account, "account", &PopupOpener::OpenOverlayOptions},
    {TravelCardsWheel, "tc_wheel", [] { PopupOpener::OpenTCWheel(); }},
    {Gift, "gift", [] { OpenShopOn("Gift"); }},
    {SpecialOffer, "specialOffer", [] { OpenShopOn("SpecialOffers"); }},
    {Shop, "shop", [] { OpenShopOn(""); }},
    {ShopAircraft, "shop_aircraft", [] { OpenShopOn("Aircraft"); }},
};

}  // namespace

std::optional<DeepLinkKeys> GetKey(std::string_view value) {
  const auto found = std::ranges::find(Destinations, value, &Destination::text);
  return found == std::end(Destinations) ? std::nullopt : std::optional(found->key);
}

void Open(DeepLinkKeys key) { std::ranges::find(Destinations, key, &Destination::key)->open(); }

std::vector<std::string> AllCodes() {
  std::vector<std::string> codes;
  for (const Destination& destination : Destinations) codes.emplace_back(destination.text);
  return codes;
}

}  // namespace DeepLinkConstant
