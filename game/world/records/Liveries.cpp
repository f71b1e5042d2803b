/*
 * Keeps liveries with the same id from being added twice and writes the list out as text. AddSkin
 * wraps a single livery and passes it to AddSkins, which asks GetSkinWithID before each insertion.
 */
#include "game/world/records/Liveries.h"

#include "game/world/FindRecord.h"

namespace APIJSON::DUV_SKINS {

FIELDS_DEFINED(Skin, void, id, picturePath)
FIELDS_DEFINED(SkinsListResult, GLOBAL::BaseMessage, aircraftSkinList)
FIELDS_DEFINED(SkinBuyResult, GLOBAL::BaseMessage, skin)

std::string Skin::ToString() const { return Format("[{0} | {1}]", id, picturePath.ToString()); }

Ptr<Skin> SkinsListResult::GetSkinWithID(int id) const { return FindRecord(aircraftSkinList, &Skin::id, id); }

void SkinsListResult::AddSkin(int id, const std::string& picturePath) {
  AddSkins({Make<Skin>(id, GLOBAL::FullPicturePath(picturePath))});
}

void SkinsListResult::AddSkins(const std::vector<Ptr<Skin>>& liveries) {
  for (const auto& livery : liveries) {
    // Searches the list as it grows, so repeats within the argument are dropped too: if the list
    // holds 7, adding 4, 7, 4 appends one livery, and the 7 already there keeps its picture.
    if (!GetSkinWithID(livery->id)) aircraftSkinList.push_back(livery);
  }
}

std::string SkinsListResult::ToString() const {
  std::string text;
  for (const auto& livery : aircraftSkinList) text += "\t" + livery->ToString() + "\n";
  return text;
}

}  // namespace APIJSON::DUV_SKINS
