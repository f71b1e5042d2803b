#pragma once

#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// Liveries on offer.
namespace APIJSON::SKINSSHOP {

struct Skin {
  int id = 0;
  int aircraftListId = 0;
  std::string name;
  int price = 0;
  GLOBAL::FullPicturePath picture;
  std::string from;  // of a livery drawn by a player: the id of that player's airline
  std::string status;
  bool purchased = false;
  bool canBeApplied = false;
  bool canBeSubmittedToMarket = false;
  int submitToMarketPrice = 0;
  std::vector<int> pastilles;

  FIELDS_DECLARED(Skin)
};

// Free liveries from the companion app.
struct Vazirudoz {
  int nbFreeSkin = 0;
  bool isFreePeriodicSkinAvailable = false;
  GLOBAL::DateTime dateNextFreeSkin;

  FIELDS_DECLARED(Vazirudoz)
};

}  // namespace APIJSON::SKINSSHOP
