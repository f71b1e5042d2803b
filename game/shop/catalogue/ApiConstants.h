/*
 * Holds the exact texts by which raw offers tell their template, currency, sizes and effects. The
 * reading of the catalogue compares with them to choose the class of an offer, its price and its
 * tooltips, and the special offer made from a promotion has some of them written into it. A
 * changed letter raises no error: the comparison fails and the reading goes on to its default.
 */
#pragma once

#include <string_view>

// The words by which the server names things of its catalogue, misspelt ones as they are.
namespace Shop::Constants::ApiConstants {

namespace OfferTemplates {
inline constexpr std::string_view Big = "big";
// An offer with an unknown template is read as a pack too.
inline constexpr std::string_view Pack = "pack";
inline constexpr std::string_view Aircraft = "aircraft";
// Read as an aircraft gift if its first content is an aircraft and it is available or collected.
inline constexpr std::string_view Gift = "gift";
inline constexpr std::string_view WorkshopBig = "workshopBig";
inline constexpr std::string_view WorkshopSmall = "workshopSmall";
// Read as a SingleContentShopOffer.
inline constexpr std::string_view IAPSmall = "iapSmall";
inline constexpr std::string_view Swap = "swap";
inline constexpr std::string_view AircraftGift = "aircraftGift";
}  // namespace OfferTemplates

namespace Currencies {
inline constexpr std::string_view TC = "tc";
inline constexpr std::string_view CVC = "cvc";
inline constexpr std::string_view RealMoney = "realMoney";
// GetCurrency doesn't test for this one, as dollars are its default; GetFinalPrice does.
inline constexpr std::string_view Dollars = "dollars";
inline constexpr std::string_view Free = "free";
inline constexpr std::string_view Ads = "advertisment";
}  // namespace Currencies

// By which of the server's two ways an offer is bought.
namespace LegacyOfferTypes {
inline constexpr std::string_view Shop = "shop";
inline constexpr std::string_view Workshop = "workshop";
inline constexpr std::string_view WorkshopSpecialNewAirline = "workshop_specialnewairline";
}  // namespace LegacyOfferTypes

namespace ContentSizes {
inline constexpr std::string_view OneByOne = "1x1";
// Becomes 1x1 on a special offer with five or more contents.
inline constexpr std::string_view ThreeByOne = "3x1";
inline constexpr std::string_view TwoByTwo = "2x2";
}  // namespace ContentSizes

namespace OfferStateTypes {
inline constexpr std::string_view Flash = "flash";
inline constexpr std::string_view PromoPrice = "discountPrice";
inline constexpr std::string_view PromoContent = "discountContent";
}  // namespace OfferStateTypes

// Of liveries.
namespace AircraftSkinTypes {
// GetAircraftLivery doesn't ask for this one: each type other than the two below becomes
// Constructor.
inline constexpr int Manufacturer = 0;
inline constexpr int Ridirido = 1;
inline constexpr int Vazirudoz = 2;
}  // namespace AircraftSkinTypes

namespace EffectTypes {
inline constexpr std::string_view DollarBonus = "dollarBonus";
// Shares its tooltip with dollarBonus, but IsRelatedToCurrency doesn't count it.
inline constexpr std::string_view DailyDollarBonus = "dailyDollarBonus";
inline constexpr std::string_view ResearchDollarBonus = "researchDollarBonus";
inline constexpr std::string_view DailyResearchDollarBonus = "dailyResearchDollarBonus";
inline constexpr std::string_view AuditPrice = "auditPrice";
inline constexpr std::string_view ResearchRate = "researchRate";
// Has no default tooltip, like the fees, the two bribes and the ticket bonus.
inline constexpr std::string_view AuxiliaryIncome = "auxiliaryIncome";
inline constexpr std::string_view Fees = "fees";
// With this one or one of the three distances below, a content is read as an aircraft.
inline constexpr std::string_view Aircraft = "aircraft";
inline constexpr std::string_view CreditTax = "creditTax";
inline constexpr std::string_view BribeTop = "bribeTop";
inline constexpr std::string_view BribeBottom = "brideBottom";
// A different effect from AddMoreGainCaS below, with a tooltip of its own.
inline constexpr std::string_view AddMoreGamesCac = "addMoreGamesCaS";
inline constexpr std::string_view InternalAuditFreeBonus = "internalAuditFreeBonus";
inline constexpr std::string_view FreeSimulation = "freeSimulation";
inline constexpr std::string_view TicketBonus = "ticketBonus";
inline constexpr std::string_view TravelCardBonus = "travelCardBonus";
inline constexpr std::string_view ZURedodBonus = "cvCoinBonus";
inline constexpr std::string_view AddMoreGainCaS = "addMoreGainCaS";
inline constexpr std::string_view AircraftShort = "aircraft - short";
inline constexpr std::string_view AircraftMedium = "aircraft - medium";
inline constexpr std::string_view AircraftLong = "aircraft - long";
}  // namespace EffectTypes

}  // namespace Shop::Constants::ApiConstants
