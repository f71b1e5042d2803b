/*
 * Turns popup names into callable constants: calling one hands its name to CVPopupManager, which
 * does the opening. An Opener passes the name and the close-all flag, while a HashOpener adds
 * parameters and a full PopupOpening. The functions at the end are for what takes more than a
 * name: the Zuz Cavern popup is opened at a given page, and the alliance map and the overlays go
 * through Doors instead of the popup manager.
 */
#pragma once

#include "game/foundation/Engine.h"
#include "game/ui/popups/PopupOptions.h"

// Every full-screen popup of the game, so that nobody else spells a name:
//
//   PopupOpener::OpenBank();
//   PopupOpener::HashOpenBankDetail({{"bank", bank}});
//
// Which parameters one takes, it says itself. A request is dropped while another popup opens or slides.
namespace PopupOpener {

// An aggregate without constructors, so that Opener{"Bank"} is a constant expression and the
// objects below can be constexpr.
struct Opener {
  // Only the pointer is kept, not a copy of the text, so the name has to outlive the opener, as a
  // string literal does.
  const char* popupName;
  // Const, because the objects it is called on are constants. It takes a bare bool, so
  // skipToBackward can't be asked for here; that needs a HashOpener.
  void operator()(bool closeAllBefore = false) const;
};

// A type of its own and not an overload of Opener: the hash has no default, so leaving out the
// parameters of such a popup is a compile error.
struct HashOpener {
  const char* popupName;
  // The default options have both flags false. One flag can be set by its name, as in
  // HashOpenServices(hash, {.closeAllBefore = true}).
  void operator()(const Parameters& hash, PopupOpening options = {}) const;
};

// Inline makes each constant one object for the whole program, however many files include this
// header. The compiler checks the identifier at the call but not the string here, so a new entry
// needs the exact name under which the popup is known.
inline constexpr Opener OpenAccountBook{"Account Book"};
inline constexpr Opener OpenAircraftsList{"Aircrafts List"};
inline constexpr Opener OpenAutomaticMaintenance{"Automatic Maintenance"};
inline constexpr Opener OpenBank{"Bank"};
inline constexpr Opener OpenCarnetMaintenance{"Carnet Maintenance"};
inline constexpr Opener OpenCashFlow{"Cash Flow"};
inline constexpr Opener OpenDailyFlights{"Daily Flights"};
inline constexpr Opener OpenFinanceStatement{"Finance Statement"};
inline constexpr Opener OpenFinancialSummary{"Financial Summary"};
inline constexpr Opener OpenHubPurchaseContinentSelection{"Hub Purchase Continent Selection"};
inline constexpr Opener OpenIncidentsHistory{"Incidents History"};
inline constexpr Opener OpenLineCreationHubSelection{"Line Creation Hub Selection"};
inline constexpr Opener OpenLiveryMarket{"Livery Market"};
inline constexpr Opener OpenLiverySalesHistory{"Livery Sales History"};
inline constexpr Opener OpenMaintenance1{"Maintenance 1"};
inline constexpr Opener OpenMyLiveries{"My Liveries"};
inline constexpr Opener OpenNetworkHubList{"Network Hub List"};
inline constexpr Opener OpenPlanningHubSelection{"Planning Hub Selection"};
// Same popup name as HashOpenResearchCenter, which is for callers that have parameters to give.
// Renaming the popup means changing both strings.
inline constexpr Opener OpenResearchCenter{"Research Center"};
// Shares its popup name with HashOpenServices, so the two strings have to stay equal.
inline constexpr Opener OpenServices{"Services"};
inline constexpr Opener OpenShopCardsCollectionPopup{"Shop Cards Collection Popup"};
inline constexpr Opener OpenSlotCockpit{"Slot Cockpit"};
inline constexpr Opener OpenStaffGeneralInformations{"Staff General Informations"};
// Shares its popup name with HashOpenAuctionsPopup further down.
inline constexpr Opener OpenAuctions{"Auctions"};

// The keys of the hash aren't checked at this level: it goes to the manager as the caller wrote
// it.
inline constexpr HashOpener HashOpenAircraftDetails{"Aircraft Details"};
inline constexpr HashOpener HashOpenAircraftLeaseConfiguration{"Aircraft Lease Configuration"};
inline constexpr HashOpener HashOpenAircraftLeaseReconfiguration{"Aircraft Lease Reconfiguration"};
inline constexpr HashOpener HashOpenAircraftPurchaseConfiguration{"Aircraft Purchase Configuration"};
inline constexpr HashOpener HashOpenAircraftPurchaseConfirmation{"Aircraft Purchase Confirmation"};
inline constexpr HashOpener HashOpenAircraftPurchaseLiveryChoice{"Aircraft Purchase Livery Choice"};
inline constexpr HashOpener HashOpenAircraftPurchaseModelChoice{"Aircraft Purchase Model Choice"};
inline constexpr HashOpener HashOpenAircraftPurchaseReconfiguration{"Aircraft Purchase Reconfiguration"};
inline constexpr HashOpener HashOpenApplyLiveries{"Apply Liveries"};
inline constexpr HashOpener HashOpenBankDetail{"Bank Detail"};
inline constexpr HashOpener HashOpenBankEmprunt{"Bank Emprunt"};
inline constexpr HashOpener HashOpenBankLoanList{"Bank Loan List"};
inline constexpr HashOpener HashOpenBankLoanRepay{"Bank Loan Repay"};
inline constexpr HashOpener HashOpenBankMadeLoanDetail{"Bank Made Loan Detail"};
inline constexpr HashOpener HashOpenBankMakeLoanDetail{"Bank Make Loan Detail"};
inline constexpr HashOpener HashOpenFinancesTransitionPopup{"Finances Transition Popup"};
inline constexpr HashOpener HashOpenFlightDetails{"Flight Details"};
inline constexpr HashOpener HashOpenHubPurchaseCountrySelection{"Hub Purchase Country Selection"};
inline constexpr HashOpener HashOpenIncidentsHistoryMyLine{"Incidents History My Line"};
inline constexpr HashOpener HashOpenIncidentsHistoryMyPlane{"Incidents History My Plane"};
inline constexpr HashOpener HashOpenLineCreationContinentSelection{"Line Creation Continent Selection"};
inline constexpr HashOpener HashOpenLineCreationCountrySelection{"Line Creation Country Selection"};
inline constexpr HashOpener HashOpenLineDetails{"Line Details"};
inline constexpr HashOpener HashOpenLineFlights{"Line Flights"};
inline constexpr HashOpener HashOpenLineTypicalDay{"Line Typical Day"};
inline constexpr HashOpener HashOpenLineTypicalWeek{"Line Typical Week"};
inline constexpr HashOpener HashOpenLiveryManagerTransition{"Livery Manager Transition"};
inline constexpr HashOpener HashOpenMaintenance2{"Maintenance 2"};
inline constexpr HashOpener HashOpenMaintenance2Details{"Maintenance 2 Details"};
inline constexpr HashOpener HashOpenMaintenanceRecap{"Maintenance Recap"};
// Identifier and string are spelt differently here. Callers use the first, the manager gets the
// second, so changing one doesn't call for changing the other.
inline constexpr HashOpener HashOpenMaintenancSortHub{"Maintenance Sort Hub"};
inline constexpr HashOpener HashOpenNetworkRouteList{"Network Route List"};
inline constexpr HashOpener HashOpenPlanningAircraftSelection{"Planning Aircraft Selection"};
inline constexpr HashOpener HashOpenPlanningCopy{"Planning Copy"};
inline constexpr HashOpener HashOpenPlanningLineSelection{"Planning Line Selection"};
inline constexpr HashOpener HashOpenPlanningWeeklyFlights{"Planning Weekly Flights"};
inline constexpr HashOpener HashOpenPricesManagement{"Prices Management"};
inline constexpr HashOpener HashOpenResearchCenter{"Research Center"};
inline constexpr HashOpener HashOpenServices{"Services"};
inline constexpr HashOpener HashOpenShopBonusEffectsPopup{"Shop Bonus Effects Popup"};
inline constexpr HashOpener HashOpenStaffHiring{"Staff Hiring"};
inline constexpr HashOpener HashOpenStaffMoreInformation{"Staff More Information"};
inline constexpr HashOpener HashOpenStaffTrainingHome{"Staff Training Home"};
inline constexpr HashOpener HashOpenStaffTrainingRecruits{"Staff Training Recruits"};
inline constexpr HashOpener HashOpenStaffTrainingRetirementChoice{"Staff Training Retirement Choice"};
inline constexpr HashOpener HashOpenStaffTrainingRetirementDistribution{"Staff Training Retirement Distribution"};
// For the subsidiary popups the identifier ends in "Popup" and the string doesn't, so the one
// can't be derived from the other.
inline constexpr HashOpener HashOpenSubsidiaryDetailsWorkerDistributionPopup{"Subsidiary Details Worker Distribution"};
inline constexpr HashOpener HashOpenSubsidiaryDetailsPopup{"Subsidiary Details"};
inline constexpr HashOpener HashOpenSubsidiaryDetailsBonusPopup{"Subsidiary Details Bonus"};
inline constexpr HashOpener HashOpenSubsidiaryDetailsRetrieveConditionsPopup{"Subsidiary Details Retrieve Conditions"};
inline constexpr HashOpener HashOpenSubsidiaryDetailsRetrieveRecapPopup{"Subsidiary Details Retrieve Recap"};
inline constexpr HashOpener HashOpenTransitionPopup{"Transition Popup"};
// Opens a popup of its own, "Acquisition Transition Popup", and not a second state of "Transition
// Popup".
inline constexpr HashOpener HashOpenTransitionPopupSecondLevel{"Acquisition Transition Popup"};
inline constexpr HashOpener HashOpenVolsAircraft{"Vols Aircraft"};
inline constexpr HashOpener HashOpenMassToolsPopup{"Mass Tools"};
inline constexpr HashOpener HashOpenMassToolsRecapPopup{"Mass Tools Recap"};
inline constexpr HashOpener HashOpenHubDetailsPopup{"Hub Details"};
inline constexpr HashOpener HashOpenAuctionsPopup{"Auctions"};

// The pages of the treasure cave.
void OpenZuzCavernPopup(PopupOpening options = {});
// Another name for OpenZuzCavernPopup, which shows the page "CardsWallet"; a change there changes
// this one too.
inline void OpenCardWallet(PopupOpening options = {}) { OpenZuzCavernPopup(options); }
// This page and the next take only the close-all flag, unlike the wallet, which takes the full
// options.
void OpenVizIntro(bool closeAllBefore = false);
void OpenTCWheel(bool closeAllBefore = false);

// Takes no options, since the request doesn't pass through the popup manager.
void OpenAlliance();  // a mode of the map

// At the sides.
void OpenOverlayWaitingList();
// The waiting list, the agenda and the cash flow go by name to one shared toggle in Doors, while
// the other four each have a function of their own there.
void OpenOverlayAgenda();
// Not to be confused with OpenCashFlow, which opens the full-screen popup "Cash Flow"; this is the
// left overlay "CashFlow".
void OpenOverlayCashflow();
void OpenOverlayGazette();
void OpenOverlayOptions();
void OpenOverlayProfile();
void OpenOverlayRanking();

}  // namespace PopupOpener
