/*
 * Builds the liveries offered for a model of aircraft from the skin shop's reply, and finds the
 * badges shown with them. The skins model first works out how many free liveries the player has
 * left, since each skin needs that to know whether it is free, and then picks the constructor's
 * livery from the finished list. A second constructor takes skins that already exist and ties them
 * to one order's counter. Badges come from the loading data, by id for a skin and by label for a
 * type of livery.
 */
#include "game/world/models/AircraftLiveries.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/world/DUVContainer.h"
#include "game/world/FindRecord.h"
#include "game/world/LoadingContainer.h"
#include "game/world/models/FreeLiveries.h"

using APIJSON::SKINSSHOP::Skin;
using APIJSON::SKINSSHOP::SkinsResult;

namespace {

// Only the first badge of a skin is used. No badge, or an id that the loading data doesn't know,
// gives an empty path.
std::string BadgeOf(const Skin& skin) {
  if (skin.pastilles.empty()) return "";
  const auto badge = Single<LoadingContainer>().GetPastilleFromId(skin.pastilles.front());
  return badge ? badge->image : "";
}

}  // namespace

// The player's id is written out as text because From is a string. A skin is free only if that id
// matches and free liveries are left.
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

// The status is worked out anew at each call, not stored, so the answer can change for the same
// skin. A status other than MustBePaid yields a default price.
Models::ZURedod AircraftSkin::GetPriceToPaid() const {
  using namespace AircraftPurchaseUtils;
  const bool mustBePaid =
      GetSequentialAircraftSkinStatusWithVazirudozFreeCheck(*this) == AircraftSkinStatus::MustBePaid;
  return mustBePaid ? ZURedod : Models::ZURedod();
}

// The periodic free livery counts as one more: 2 free ones and an available periodic one give 3.
AircraftSkinVazirudoz::AircraftSkinVazirudoz(const APIJSON::SKINSSHOP::Vazirudoz& vazirudoz)
    : NumberFreeSkin(vazirudoz.nbFreeSkin + (vazirudoz.isFreePeriodicSkinAvailable ? 1 : 0)),
      DateNextFreeSkin(vazirudoz.dateNextFreeSkin) {}

AircraftSkinsModel::AircraftSkinsModel(const SkinsResult& skinsResult) : Vazirudoz(skinsResult.vazirudoz) {
  // Vazirudoz is already filled by the initialiser list, so its count can be read here. One free
  // livery is enough to mark all of the player's own skins as free.
  for (const Skin& skin : skinsResult.skins) Skins.emplace_back(skin, Vazirudoz.NumberFreeSkin >= 1);
  ConstructorSkin = GetConstructorSkinFromSkins(Skins);
}

AircraftSkinsModel::AircraftSkinsModel(std::vector<AircraftSkin> skins, const AircraftSkinVazirudoz& vazirudoz,
                                       const Ref<FreeLiveryCounter>& counter)
    : Skins(std::move(skins)), Vazirudoz(vazirudoz) {
  // The counter is set before the constructor's skin is picked, so that the picked one carries it
  // too.
  for (AircraftSkin& skin : Skins) skin.FreeVazirudozCounter = counter;
  ConstructorSkin = GetConstructorSkinFromSkins(Skins);
}

// The model's record names its constructor skin in ds. With -1 for an unknown model, no skin with
// an ordinary id is taken for the constructor's.
int AircraftSkinsModel::GetConstructorSkinId(const Skin& skin) {
  const auto model = Single<DUVContainer>().GetModelWithId(skin.aircraftListId);
  return model ? model->ds : -1;
}

// The first skin marked as constructor wins wherever it stands in the list. Otherwise the lowest
// ID counts as the oldest: with free skins 12 and 7 and a paid skin 3, the result is 7. It is
// empty if no skin qualifies.
Nested<AircraftSkin> AircraftSkinsModel::GetConstructorSkinFromSkins(const std::vector<AircraftSkin>& skins) {
  const AircraftSkin* oldestFree = nullptr;
  for (const AircraftSkin& skin : skins) {
    if (skin.IsConstructor) return skin;
    if (skin.OriginalPrice == 0 && (!oldestFree || skin.ID < oldestFree->ID)) oldestFree = &skin;
  }
  return oldestFree ? Nested(*oldestFree) : Nested<AircraftSkin>();
}

// ---------------------------------------------------------------- On the shop's cards

AircraftLivery::AircraftLivery(Vudide::LocalizedString liveryName, AircraftLiveryType type,
                               std::string picturePathMedium, std::string picturePathBig)
    : PicturePathBig(std::move(picturePathBig)),
      PicturePathMedium(std::move(picturePathMedium)),
      Type(type),
      LiveryName(std::move(liveryName)) {}

const std::string& AircraftLivery::PastillePath() const {
  // The optional tells "not looked up yet" from an empty path, so a livery without a badge isn't
  // searched for again. A later change of Type doesn't refresh the path.
  if (!_pastillePath) _pastillePath = GetPastillePath();
  return *_pastillePath;
}

std::string AircraftLivery::GetPastillePath() const { return AircraftExtensions::GetAircraftLiveryPastille(Type); }

std::string_view AircraftExtensions::GetPastilleLabel(AircraftLiveryType type) {
  switch (type) {
    case AircraftLiveryType::Vazirudoz: return "skin.vazirudoz";
    case AircraftLiveryType::Ridirido: return "skin.ridirido";
    case AircraftLiveryType::Market: return "skin.market";
    default: return "";
  }
}

std::string AircraftExtensions::GetAircraftLiveryPastille(AircraftLiveryType type) {
  const std::string_view label = GetPastilleLabel(type);
  const auto& loading = Single<LoadingContainer>().Loading1();
  // Both checks come before the search: a type without a label has no badge to find, and the
  // pastilles can't be read until the loading data is there.
  if (label.empty() || !loading) return "";
  const auto badge = FindRecord(loading->pastilles, &APIJSON::LOADING::Pastilles::label, label);
  return badge ? badge->image : "";
}
