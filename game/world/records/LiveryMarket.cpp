/*
 * Lists the members of the records for buying, applying and selling liveries. The names have to
 * match the header letter for letter, so submitedSkin has its single t in both places. RemovedSkin
 * adds no members and has no list.
 */
#include "game/world/records/LiveryMarket.h"

namespace APIJSON::SKINSSHOP {

FIELDS_DEFINED(SkinsResult, GLOBAL::BaseMessage, skins, vazirudoz)
FIELDS_DEFINED(SubmittedSkin, void, id, skinPicture)
FIELDS_DEFINED(SkinMarketResult, GLOBAL::BaseMessage, submitedSkin)
FIELDS_DEFINED(Aircraft, void, id, name, skinPicture, type, aircraftsCount, manufacturerName)
FIELDS_DEFINED(AircraftsResult, GLOBAL::BaseMessage, aircrafts)
FIELDS_DEFINED(PlayerAircraft, void, id, name, skinPicture)
FIELDS_DEFINED(AircraftsListResult, GLOBAL::BaseMessage, playerAircrafts)
FIELDS_DEFINED(Gate, void, start, end, current, reward)
FIELDS_DEFINED(History, void, picture, name, date, purchaseCount)
FIELDS_DEFINED(HistoryResult, GLOBAL::BaseMessage, gate, history)

}  // namespace APIJSON::SKINSSHOP
