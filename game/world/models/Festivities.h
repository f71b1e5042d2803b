#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/text/LocalizedString.h"
#include "game/world/records/Festivities.h"

namespace Events::Festivities {

namespace Data {
enum class FestivitiesEventsType { Santa, Easter };
}
namespace Constants::FestivitiesEventsConstants {
inline constexpr const char* SantaType = "santa";
inline constexpr const char* EasterType = "easter";
}  // namespace Constants::FestivitiesEventsConstants

// The season's gifts as the client shows them.
namespace Models {

struct FestivitiesEventsDataModel {
  using DateTime = APIJSON::GLOBAL::DateTime;

  struct FestivitiesGiftConfiguration {
    int GiftId = -1;   // the place that shows it, -1: any
    std::string Type;  // "tc", "cvc"
  };

  struct FestivitiesAircraftSkinPaths {
    std::string Medium;
    std::string Big;
  };

  struct FestivitiesAircraftSkin {
    int Id = 0;
    std::string Name;
    FestivitiesAircraftSkinPaths Paths;
  };

  struct FestivitiesGiftEffect {
    std::string EffectType;
    bool IsInstant = false;
    bool IsRealTime = false;
    std::string Haul;
    std::string AircraftPath;
    std::string ImagePath;
    FestivitiesAircraftSkin Skin;
    std::string Label;
    std::string LabelShort;
  };

  struct FestivitiesEventsGift {
    int Id = 0;
    Data::FestivitiesEventsType Type = Data::FestivitiesEventsType::Santa;
    DateTime StartDate;
    DateTime EndDate;
    DateTime ConsumedAt;  // none yet: empty
    FestivitiesGiftConfiguration Configuration;
    FestivitiesGiftEffect Effect;
  };

  struct FestivitiesEvent {
    std::string Type;
    std::vector<FestivitiesEventsGift> FestivitiesGifts;
  };

  // What taking a gift has just brought, if it was an aircraft.
  struct FestivitiesAircraftReward {
    int Id = 0;
    int ModelId = 0;
    int SkinId = 0;
  };

  std::vector<FestivitiesEvent> FestivitiesEvents;
  FestivitiesAircraftReward AircraftReward;

  FestivitiesEventsDataModel() = default;
  // A gift of an unknown event throws std::out_of_range.
  explicit FestivitiesEventsDataModel(const API_CV::CV_JSON::CV_JSON_FestivityEvent::FestivityEventRaw& rawData);
};

}  // namespace Models

}  // namespace Events::Festivities

namespace FestivitiesExtensions {

using Events::Festivities::Data::FestivitiesEventsType;

FestivitiesEventsType GetFestivitiesEventsTypeFromRawType(std::string_view type);
std::string_view GetStringCodeFromFestivitiesEventsType(FestivitiesEventsType type);
// Of the dialog that offers the advertisement before a gift.
Vudide::LocalizedString GetAdsPopupTitleFromFestivitiesEventsType(FestivitiesEventsType type);
Vudide::LocalizedString GetAdsPopupBodyFromFestivitiesEventsType(FestivitiesEventsType type);

}  // namespace FestivitiesExtensions
