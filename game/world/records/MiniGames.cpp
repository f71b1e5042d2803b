/*
 * Lists the fields of the slot machine's and the wheel's records and decides whether a special
 * event is running. The event has to have both dates before its end is compared with the server's
 * time, so one without dates is never running. At the very moment of the end it is already over,
 * because the end has to lie strictly after the current time.
 */
#include "game/world/records/MiniGames.h"

#include "game/foundation/text/Clocks.h"

namespace APIJSON::SlotCockpitGame {

// The answers RulesResult, PlayResults, Exchange and ValidateAds name GLOBAL::BaseMessage as their
// base and wrap their content in a single member; the records inside them pass void.
FIELDS_DEFINED(CvCoinExchangesOptions, void, cost, tickets)
FIELDS_DEFINED(Label, void, type, amount, amountVip, amountBonus)
FIELDS_DEFINED(Gains, void, lots, label)
FIELDS_DEFINED(Winnings, void, label, gains)
FIELDS_DEFINED(ExceptionalEvent, void, label, startDate, endDate)
FIELDS_DEFINED(SpecialEvent, void, key, label, startDate, endDate, playCountForGift, playCount, giftStartDate,
               giftEndDate, imageSlotBackground, imageBackground, imageGift, imageHandle, imageOrnament)
FIELDS_DEFINED(Rules, void, isAllowToPlay, nbOfTickets, nbRemainingGames, nbTicketsToWinWithVideo,
               nbTicketsToWinWithZuRedod, nbZuRedodToUseToWinTickets, costToPlay, cvCoinExchangeOptions, winnings,
               exceptionalEvent, maxGameByDay, casBonusProfiles, specialEvent)
FIELDS_DEFINED(RulesResult, GLOBAL::BaseMessage, rules)
FIELDS_DEFINED(Gain, void, isJackpot, gainLabel, gainType, gainAmount)
FIELDS_DEFINED(SlotCockpitPicturePath, void, medium, big)
FIELDS_DEFINED(SlotCockpitSkin, void, id, picturePath)
FIELDS_DEFINED(SlotCockpitBonus, void, id, rarity, displayOrder, effectType, isInstantEffect, isRealTime, slug, label,
               labelShort, tooltip, aircraftPath, imagePath, skin, fleet)
FIELDS_DEFINED(Results, void, nbOfTickets, wheels, gain, isAllowToPlay, specialEvent, gift)
FIELDS_DEFINED(PlayResults, GLOBAL::BaseMessage, result)
FIELDS_DEFINED(ExchangeResult, void, nbOfTickets)
FIELDS_DEFINED(Exchange, GLOBAL::BaseMessage, exchangeResult)
FIELDS_DEFINED(Data, void, nbOfTickets)
FIELDS_DEFINED(ValidateAds, GLOBAL::BaseMessage, data)

bool SpecialEvent::IsRunning() const { return IsThere() && endDate.GetDateTime() > Single<ServerTime>().Time(); }

}  // namespace APIJSON::SlotCockpitGame

namespace APIJSON::WHEELTCGAME {

// Rules and RulesResult exist in both games with different fields, and only the namespace keeps
// them apart, so these lists have to stay inside this one.
FIELDS_DEFINED(Rules, void, isAllowToPlay, winnings, hasPlatinium, multiplierBonus, multiplierList)
FIELDS_DEFINED(RulesResult, GLOBAL::BaseMessage, rules)
FIELDS_DEFINED(Result, void, isAllowToReplay, indexScore, multiplierBonus, gain, keptGain, scores, keptScore)
FIELDS_DEFINED(PlayResult, GLOBAL::BaseMessage, result)

}  // namespace APIJSON::WHEELTCGAME
