#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/text/Currency.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/world/records/LiveryMarket.h"

class AircraftPurchaseLiveryChoiceFreeVazirudozCounterScriptable;
using FreeLiveryCounter = AircraftPurchaseLiveryChoiceFreeVazirudozCounterScriptable;

// A livery offered for a model of aircraft.
struct AircraftSkin {
  int ID = 0;
  int ModelID = 0;
  std::string From;  // the airline that drew it, if a player did
  Models::ZURedod ZURedod;
  std::string AircraftSkinPath;
  std::string AircraftSuperBigSkinPath;
  std::string PastillesPath;
  std::string Status;
  bool Purchased = false;
  bool CanBeApplied = false;
  bool CanBeSubmittedToMarket = false;
  int SubmitToMarketPrice = 0;
  Vudide::LocalizedString LiveryName;
  bool IsFreeVazirudoz = false;  // the player's own, while he has free ones left
  bool IsConstructor = false;
  int OriginalPrice = 0;
  Ref<FreeLiveryCounter> FreeVazirudozCounter;  // of the order that it is offered for

  AircraftSkin() = default;
  AircraftSkin(const APIJSON::SKINSSHOP::Skin& skin, bool hasFreeVazirudoz);

  Models::ZURedod GetPriceToPaid() const;  // in that order, as it is now

  bool SameAs(const AircraftSkin& other) const { return ID == other.ID; }
  ENTRIES(AircraftSkin, void, AircraftSkinPath, AircraftSuperBigSkinPath, PastillesPath, LiveryName)
};

// The liveries that the player may still draw for nothing.
struct AircraftSkinVazirudoz {
  int NumberFreeSkin = 0;
  APIJSON::GLOBAL::DateTime DateNextFreeSkin;

  explicit AircraftSkinVazirudoz(const APIJSON::SKINSSHOP::Vazirudoz& vazirudoz);
};

struct AircraftSkinsModel {
  std::vector<AircraftSkin> Skins;
  AircraftSkinVazirudoz Vazirudoz;
  Nested<AircraftSkin> ConstructorSkin;

  explicit AircraftSkinsModel(const APIJSON::SKINSSHOP::SkinsResult& skinsResult);
  AircraftSkinsModel(std::vector<AircraftSkin> skins, const AircraftSkinVazirudoz& vazirudoz,
                     const Ref<FreeLiveryCounter>& counter);

  // -1 when the catalogue doesn't know the model.
  static int GetConstructorSkinId(const APIJSON::SKINSSHOP::Skin& skin);
  // Without one, the oldest of those that cost nothing.
  static Nested<AircraftSkin> GetConstructorSkinFromSkins(const std::vector<AircraftSkin>& skins);
};

enum class AircraftLiveryType { Constructor, Vazirudoz, Ridirido, Market };
ENUM_NAMES(AircraftLiveryType, Constructor, Vazirudoz, Ridirido, Market)

// A livery as the shop's cards show it.
class AircraftLivery {
 public:
  AircraftLivery(Vudide::LocalizedString liveryName, AircraftLiveryType type, std::string picturePathMedium,
                 std::string picturePathBig);

  std::string PicturePathBig;
  std::string PicturePathMedium;
  AircraftLiveryType Type;
  Vudide::LocalizedString LiveryName;

  const std::string& PastillePath() const;  // looked up once
  std::string GetPastillePath() const;

 private:
  mutable std::optional<std::string> _pastillePath;
};

namespace AircraftExtensions {

// The maker's livery has no badge: both are empty for it.
std::string_view GetPastilleLabel(AircraftLiveryType type);
std::string GetAircraftLiveryPastille(AircraftLiveryType type);

}  // namespace AircraftExtensions
