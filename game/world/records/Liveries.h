#pragma once

#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// The liveries that the client may show.
namespace APIJSON::DUV_SKINS {

struct Skin {
  int id = 0;
  GLOBAL::FullPicturePath picturePath;

  std::string ToString() const;

  FIELDS_DECLARED(Skin)
};

struct SkinsListResult : GLOBAL::BaseMessage {
  std::vector<Ptr<Skin>> aircraftSkinList;

  Ptr<Skin> GetSkinWithID(int id) const;
  // Those whose id the list has already are left out.
  void AddSkin(int id, const std::string& picturePath);
  void AddSkins(const std::vector<Ptr<Skin>>& liveries);
  std::string ToString() const;

  FIELDS_DECLARED(SkinsListResult)
};

struct SkinBuyResult : GLOBAL::BaseMessage {
  Ptr<Skin> skin;

  FIELDS_DECLARED(SkinBuyResult)
};

}  // namespace APIJSON::DUV_SKINS
