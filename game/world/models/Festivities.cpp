/*
 * Turns the raw festivity record into the model that the client shows, and maps an event's type to
 * its enum value, its code and the texts of its advertisement dialog. The constructor walks
 * events, then gifts, and each gift takes the type of the event that holds it. That step is where
 * an unknown type throws, so an unknown event without gifts passes and keeps its raw string.
 */
#include "game/world/models/Festivities.h"

#include <stdexcept>

namespace Events::Festivities::Models {

using namespace API_CV::CV_JSON::CV_JSON_FestivityEvent;
using Model = FestivitiesEventsDataModel;

namespace {

// Filled by position: the strings for haul, paths and labels sit side by side, so two swapped ones
// would still compile.
Model::FestivitiesGiftEffect ToEffect(const FestivityEventGiftEffect& effect) {
  const FestivityEventAircraftSkin& skin = effect.skin;
  return {effect.effectType,
          effect.isInstantEffect,
          effect.isRealTime,
          effect.haul,
          effect.aircraftPath,
          effect.imagePath,
          {skin.id, skin.name, {skin.picturePath.medium, skin.picturePath.big}},
          effect.label,
          effect.labelShort};
}

Model::FestivitiesEventsGift ToGift(const FestivityEventGift& gift, const std::string& eventType) {
  return {gift.id,
          FestivitiesExtensions::GetFestivitiesEventsTypeFromRawType(eventType),
          gift.startDate,
          gift.endDate,
          gift.consumedAt,
          {gift.conf.giftId, gift.conf.type},
          ToEffect(gift.effect)};
}

}  // namespace

FestivitiesEventsDataModel::FestivitiesEventsDataModel(const FestivityEventRaw& rawData)
    : AircraftReward{rawData.aircraftReward.id, rawData.aircraftReward.modelId, rawData.aircraftReward.skinId} {
  for (const FestivityEvent& event : rawData.events) {
    // The reference lasts until the next emplace_back on this vector; the gifts go into the
    // event's own vector and leave it valid.
    FestivitiesEvent& festivity = FestivitiesEvents.emplace_back();
    festivity.Type = event.type;
    for (const FestivityEventGift& gift : event.gifts) {
      festivity.FestivitiesGifts.push_back(ToGift(gift, event.type));
    }
  }
}

}  // namespace Events::Festivities::Models

namespace FestivitiesExtensions {

using namespace Events::Festivities::Constants;
using Vudide::LocalizedString;

// Compares the whole text, case included: "santa" gives Santa, "Santa" throws.
FestivitiesEventsType GetFestivitiesEventsTypeFromRawType(std::string_view type) {
  if (type == FestivitiesEventsConstants::SantaType) return FestivitiesEventsType::Santa;
  if (type == FestivitiesEventsConstants::EasterType) return FestivitiesEventsType::Easter;
  throw std::out_of_range("type: " + std::string(type));
}

// Unlike the way in, this can't fail: what isn't Easter gets Santa's code.
std::string_view GetStringCodeFromFestivitiesEventsType(FestivitiesEventsType type) {
  return type == FestivitiesEventsType::Easter ? FestivitiesEventsConstants::EasterType
                                               : FestivitiesEventsConstants::SantaType;
}

// The key says EasterHunt where the code says "easter", so it can't be built from the type's code.
LocalizedString GetAdsPopupTitleFromFestivitiesEventsType(FestivitiesEventsType type) {
  return LocalizedString::FromKey(type == FestivitiesEventsType::Easter ? "FestivitiesEvents/Popups/EasterHunt/Title"
                                                                        : "FestivitiesEvents/Popups/Santa/Title");
}

LocalizedString GetAdsPopupBodyFromFestivitiesEventsType(FestivitiesEventsType type) {
  return LocalizedString::FromKey(type == FestivitiesEventsType::Easter ? "FestivitiesEvents/Popups/EasterHunt/Body"
                                                                        : "FestivitiesEvents/Popups/Santa/Body");
}

}  // namespace FestivitiesExtensions
