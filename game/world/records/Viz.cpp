/*
 * Lists the members of the mini-game's records, following a game from its rules through its start
 * to its end. The three results extend GLOBAL::BaseMessage; VizPlayData and VizEndGameData pass
 * void. Some names return with another type, so a list can't be copied blindly: zuredod is a
 * vector in GameConfig and a number in VizEndGameData.
 */
#include "game/world/records/Viz.h"

namespace APIJSON::MAINTENANCE {

FIELDS_DEFINED(TicketsToWearConversion, void, billets, relatedWearPercent)
FIELDS_DEFINED(ObjectsToTicketConversion, void, objects, billets)
FIELDS_DEFINED(Conversions, void, billetsToWear, objectsToBillet)
FIELDS_DEFINED(TravelCardBonus, void, multiplier, endDate, startDate)
FIELDS_DEFINED(Workshop, void, hasSuperVizAvailable)
FIELDS_DEFINED(VizRules, void, isAuthorizeToPlay, isFreeGame, nextFreeGame, costToPlay, nbOfAircraftsConcerned,
               explainConversion, travelCardBonus, workshop)
FIELDS_DEFINED(VizRulesResult, GLOBAL::BaseMessage, rulesOfTheGame)
FIELDS_DEFINED(CvCoinConfig, void, positionOn)
FIELDS_DEFINED(GameConfig, void, piston, zuredod)
FIELDS_DEFINED(VizPlayResume, void, gameConfig)
FIELDS_DEFINED(VizPlayResult, GLOBAL::BaseMessage, resume)
FIELDS_DEFINED(VizPlayData, void, airlineId, hasSeenAds, timestamp)
FIELDS_DEFINED(VizEndGameData, void, airlineId, billets, objects, finalMultiplier, zuredod, withPiston, timestamp)
FIELDS_DEFINED(AircraftChecked, void, name, wear, mark, model, initialDurability)
FIELDS_DEFINED(VizEndGameResume, void, timeMark, billets, objects, finalMultiplier, zuredod, withPiston, repairRate,
               aircraftsChecked)
FIELDS_DEFINED(VizEndGameResult, GLOBAL::BaseMessage, resume)

}  // namespace APIJSON::MAINTENANCE
