#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/foundation/text/Currency.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/world/records/LiveryMarket.h"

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

  AircraftSkin() = default;
  AircraftSkin(const APIJSON::SKINSSHOP::Skin& skin, bool hasFreeVazirudoz);

  bool SameAs(const AircraftSkin& other) const { return ID == other.ID; }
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

  // -1 when the catalogue doesn't know the model.
  static int GetConstructorSkinId(const APIJSON::SKINSSHOP::Skin& skin);
  // Without one, the oldest of those that cost nothing.
  static Nested<AircraftSkin> GetConstructorSkinFromSkins(const std::vector<AircraftSkin>& skins);
};
