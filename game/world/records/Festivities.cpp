/*
 * Names the fields of the gift records from the innermost part up to the whole reply,
 * FestivityEventRaw, the only one that gives BaseMessage as its base.
 */
#include "game/world/records/Festivities.h"

namespace API_CV::CV_JSON::CV_JSON_FestivityEvent {

// The names are those of the struct's members, so a renamed member has to change here as well.
FIELDS_DEFINED(FestivityAircraftReward, void, id, modelId, skinId)
FIELDS_DEFINED(FestivityEventSkinPaths, void, medium, big)
FIELDS_DEFINED(FestivityEventAircraftSkin, void, name, id, picturePath)
FIELDS_DEFINED(FestivityEventGiftEffect, void, effectType, isInstantEffect, isRealTime, haul, imagePath, aircraftPath,
               skin, label, labelShort)
FIELDS_DEFINED(FestivityGiftConfiguration, void, giftId, type)
FIELDS_DEFINED(FestivityEventGift, void, id, startDate, endDate, consumedAt, effect, conf)
FIELDS_DEFINED(FestivityEvent, void, type, gifts)
FIELDS_DEFINED(FestivityEventRaw, BaseMessage, aircraftReward, events)

}  // namespace API_CV::CV_JSON::CV_JSON_FestivityEvent
