#pragma once

#include <cstdint>
#include <string>

#include "game/foundation/text/LocalizedString.h"
#include "game/ui/recycler/TypedAdapters.h"

// What stands between the real items of a list with several kinds of rows, and what many cards carry.
namespace ViewModels {

struct EmptyViewModel {
  std::uint32_t ViewType = 0;
  std::string StableId;
  FIELDS(EmptyViewModel, void, ViewType, StableId)
};

struct RecyclerViewAnchorViewModel {
  std::string StableId;
  std::uint32_t ViewType = 0;
  float Size() const { return 1; }
  FIELDS(RecyclerViewAnchorViewModel, void, StableId, ViewType)
  ENTRIES(RecyclerViewAnchorViewModel, void, Size)
};

struct RecyclerViewSpaceViewModel {
  float Size = 0;
  std::string StableId;
  std::uint32_t ViewType = 0;
  FIELDS(RecyclerViewSpaceViewModel, void, Size, StableId, ViewType)
};

enum class StickerSize { Circular, Rectangular };
ENUM_NAMES(StickerSize, Circular, Rectangular)

// The badge of a card: a picture, and what stands on it.
struct StickerViewModel {
  std::string StickerPath;
  ViewModels::StickerSize StickerSize = ViewModels::StickerSize::Circular;
  Vudide::LocalizedString StickerText;          // or none
  Vudide::LocalizedString StickerSubtitleText;  // or none
  FIELDS(StickerViewModel, void, StickerPath, StickerSize, StickerText, StickerSubtitleText)
};

// Two items side by side in one row.
struct DoubleViewModel {
  AnyModel First;
  AnyModel Second;
  std::uint32_t ViewType = 0;
  std::string StableId;
  bool operator==(const DoubleViewModel& other) const {
    return RidiridoRV::IsUnchanged(First, other.First) && RidiridoRV::IsUnchanged(Second, other.Second) &&
           ViewType == other.ViewType && StableId == other.StableId;
  }
  ENTRIES(DoubleViewModel, void, First, Second, ViewType, StableId)
};

}  // namespace ViewModels
