/*
 * Lists the fields of the alliance treasury records: donations, the history of transactions, and
 * the help members give one another to buy aircraft.
 */
#include "game/world/records/AllianceMoney.h"

namespace APIJSON::ALLIANCE::CV_JSON_Alliance {

// DonationRaw, the type of donationProfile, has its own list with the other alliance records.
FIELDS_DEFINED(AllianceDonationBaseRaw, GLOBAL::BaseMessage, allianceMoney, donationProfile)
FIELDS_DEFINED(AllianceFinanceHistoryElement, void, id, categoryId, createdAt, details, category, operation, title,
               amount, image)
FIELDS_DEFINED(AllianceFinanceHistoryRaw, GLOBAL::BaseMessage, transactionDollars)
FIELDS_DEFINED(PurchaseAssistanceAircraftSkin, void, id, picturePath)
FIELDS_DEFINED(PurchaseAssistanceAircraft, void, s, n, q, p, pa)
FIELDS_DEFINED(PurchaseAssistanceElementRaw, void, id, airlineId, endDate, givenMoney, totalMoney, airlineGivenMoney,
               fullyPaid, aircraftArray)
FIELDS_DEFINED(PurchaseAssistanceBaseRaw, GLOBAL::BaseMessage, purchaseAssistanceList)

}  // namespace APIJSON::ALLIANCE::CV_JSON_Alliance
