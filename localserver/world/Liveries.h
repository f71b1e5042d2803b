#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "game/world/records/Envelope.h"

namespace Local {

enum class PaintPattern { WindowStripe, BellySweep, TailIntoBody, DiagonalBands, Wave, Fade };

// How an aircraft is painted, whatever its model.
struct PaintScheme {
  std::string name;
  Color body, belly, tail, accent;
  PaintPattern pattern = PaintPattern::WindowStripe;
  std::string emblem;  // on the fin: a name of the icon font
};

// A livery is a scheme on a model. Scheme 0 is the maker's own, so that a model's first livery bears the model's id.
int SchemeCount();  // the others are 1 to this
constexpr int LiveryId(int model, int scheme) { return scheme * 100 + model; }
constexpr int ModelOfLivery(int livery) { return livery % 100; }
constexpr int SchemeOfLivery(int livery) { return livery / 100; }
bool IsLivery(int livery);
PaintScheme PaintOf(int livery);  // refuses what is none

// Where its side view is, below the address of a game server.
enum class PictureSize { Medium, Big, SuperBig };
std::string LiveryPath(int livery, PictureSize size = PictureSize::Big);
std::string WheelsPath(int model);  // to lie behind the side view of any of its liveries
APIJSON::GLOBAL::FullPicturePath LiveryPictures(int livery);
APIJSON::GLOBAL::FullPicturePathHD LiveryPicturesHD(int livery);

}  // namespace Local
