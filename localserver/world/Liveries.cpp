/*
 * Turns livery ids into paint schemes and into the paths of their pictures. An id holds both a
 * model and a scheme; the schemes come from a table, except for scheme 0, which is made up from
 * the colour of the model's maker. Both tables are read once, at first use, and kept.
 */
#include "localserver/world/Liveries.h"

#include <map>

#include "localserver/ground/Refusal.h"
#include "localserver/world/Tables.h"
#include "localserver/world/World.h"

namespace Local {
namespace {

// Throws when the cell holds no colour, so a faulty table shows itself when it is first read.
Color HexColor(const std::string& digits) { return Color::FromHex(digits).value(); }

const std::vector<PaintScheme>& Schemes() {
  static const auto schemes = [] {
    using enum PaintPattern;
    const std::map<std::string, PaintPattern> patterns = {{"stripe", WindowStripe}, {"sweep", BellySweep},
                                                          {"tail", TailIntoBody},   {"bands", DiagonalBands},
                                                          {"wave", Wave},           {"fade", Fade}};
    std::vector<PaintScheme> read;
    // The cells stand in the order of PaintScheme's fields. An unknown word for the pattern makes
    // at() throw.
    for (const Cells& row : ReadTable("liveries.csv")) {
      read.push_back({row[0], HexColor(row[1]), HexColor(row[2]), HexColor(row[3]), HexColor(row[4]),
                      patterns.at(row[5]), row[6]});
    }
    return read;
  }();
  return schemes;
}

// White with the maker's colour on the tail, an accent halfway between that colour and white, and
// no emblem. Every maker of a model needs a line in makers.csv, or at() throws.
PaintScheme MakersPaint(const AircraftModel& model) {
  static const auto colors = [] {
    std::map<std::string, Color> read;
    for (const Cells& row : ReadTable("makers.csv")) read[row[0]] = HexColor(row[1]);
    return read;
  }();
  const Color color = colors.at(model.Manufacturer.n);
  return {model.n,
          Color::White(),
          Color::FromBytes(222, 228, 235),
          color,
          Lerp(color, Color::White(), 0.5f),
          PaintPattern::TailIntoBody};
}

}  // namespace

int SchemeCount() { return static_cast<int>(Schemes().size()); }

// Livery 305 is scheme 3 on model 5. Two digits are kept for the model, so model ids have to stay
// below 100.
bool IsLivery(int livery) {
  const int model = ModelOfLivery(livery);
  return model >= 1 && model <= std::ssize(TheWorld().Models().modelList) && SchemeOfLivery(livery) <= SchemeCount();
}

PaintScheme PaintOf(int livery) {
  if (!IsLivery(livery)) throw Refusal(Format("There is no livery {0}", livery));
  const int scheme = SchemeOfLivery(livery);
  // Scheme 0 has no line in the table, so scheme 1 is the first entry, at index 0.
  return scheme == 0 ? MakersPaint(TheWorld().Model(ModelOfLivery(livery))) : Schemes()[scheme - 1];
}

std::string LiveryPath(int livery, PictureSize size) {
  // In the order of PictureSize, whose value is the index.
  constexpr const char* endings[] = {"-small", "", "-large"};
  return Format("/images/liveries/{0}{1}.png", livery, endings[static_cast<int>(size)]);
}

std::string WheelsPath(int model) { return Format("/images/wheels/{0}.png", model); }

APIJSON::GLOBAL::FullPicturePath LiveryPictures(int livery) {
  APIJSON::GLOBAL::FullPicturePath paths(LiveryPath(livery));
  paths.medium = LiveryPath(livery, PictureSize::Medium);
  paths.superBig = LiveryPath(livery, PictureSize::SuperBig);
  return paths;
}

APIJSON::GLOBAL::FullPicturePathHD LiveryPicturesHD(int livery) {
  APIJSON::GLOBAL::FullPicturePathHD paths(LiveryPath(livery));
  paths.medium = LiveryPath(livery, PictureSize::Medium);
  paths.hd = LiveryPath(livery, PictureSize::SuperBig);
  return paths;
}

}  // namespace Local
