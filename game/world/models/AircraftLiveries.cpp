#include "game/world/models/AircraftLiveries.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/world/DUVContainer.h"
#include "game/world/LoadingContainer.h"

using APIJSON::SKINSSHOP::Skin;
using APIJSON::SKINSSHOP::SkinsResult;

namespace {

std::string BadgeOf(const Skin& skin) {
  if (skin.pastilles.empty()) return "";
  const auto badge = Single<LoadingContainer>().GetPastilleFromId(skin.pastilles.front());
  return badge ? badge->image : "";
}

}  // namespace

AircraftSkin::AircraftSkin(const Skin& skin, bool hasFreeVazirudoz)
    : ID(skin.id),
      ModelID(skin.aircraftListId),
      From(skin.from),
      ZURedod(skin.price),
      AircraftSkinPath(skin.picture.GetDefaultResolution()),
      AircraftSuperBigSkinPath(skin.picture.superBig),
      PastillesPath(BadgeOf(skin)),
      Status(skin.status),
      Purchased(skin.purchased),
      CanBeApplied(skin.canBeApplied),
      CanBeSubmittedToMarket(skin.canBeSubmittedToMarket),
      SubmitToMarketPrice(skin.submitToMarketPrice),
      LiveryName(Vudide::LocalizedString::FromText(skin.name)),
      IsFreeVazirudoz(hasFreeVazirudoz && skin.from == WriteNumber(Single<API_CV_Info>()._id_player)),
      IsConstructor(AircraftSkinsModel::GetConstructorSkinId(skin) == skin.id),
      OriginalPrice(skin.price) {}

AircraftSkinVazirudoz::AircraftSkinVazirudoz(const APIJSON::SKINSSHOP::Vazirudoz& vazirudoz)
    : NumberFreeSkin(vazirudoz.nbFreeSkin + (vazirudoz.isFreePeriodicSkinAvailable ? 1 : 0)),
      DateNextFreeSkin(vazirudoz.dateNextFreeSkin) {}

AircraftSkinsModel::AircraftSkinsModel(const SkinsResult& skinsResult) : Vazirudoz(skinsResult.vazirudoz) {
  for (const Skin& skin : skinsResult.skins) Skins.emplace_back(skin, Vazirudoz.NumberFreeSkin >= 1);
  ConstructorSkin = GetConstructorSkinFromSkins(Skins);
}

int AircraftSkinsModel::GetConstructorSkinId(const Skin& skin) {
  const auto model = Single<DUVContainer>().GetModelWithId(skin.aircraftListId);
  return model ? model->ds : -1;
}

Nested<AircraftSkin> AircraftSkinsModel::GetConstructorSkinFromSkins(const std::vector<AircraftSkin>& skins) {
  const AircraftSkin* oldestFree = nullptr;
  for (const AircraftSkin& skin : skins) {
    if (skin.IsConstructor) return skin;
    if (skin.OriginalPrice == 0 && (!oldestFree || skin.ID < oldestFree->ID)) oldestFree = &skin;
  }
  return oldestFree ? Nested(*oldestFree) : Nested<AircraftSkin>();
}
