// Side views as files: the makers' are drawn by the build, any other when it is first asked for.
#include <filesystem>

#include "localserver/Answers.h"
#include "localserver/world/World.h"
#include "localserver/world/sideviews/SideView.h"

namespace Local {
namespace {

constexpr PictureSize Sizes[] = {PictureSize::Medium, PictureSize::Big, PictureSize::SuperBig};

// Only the last part of the livery's web path is used, so a kept file bears the name it is asked
// for by. Reading in ServeSideView and writing in DrawAndKeep both come through here and so agree
// on the place.
Engine::Path FileOf(const Engine::Path& pictures, int livery, PictureSize size) {
  return pictures / "liveries" / Engine::Path(LiveryPath(livery, size)).filename();
}

// The folder is made at need, and the bytes are returned so that the caller can answer without
// reading the file back.
std::string DrawAndKeep(const Engine::Path& pictures, int livery, PictureSize size) {
  std::string png = DrawSideView(livery, size).ToPng();
  std::filesystem::create_directories(pictures / "liveries");
  Engine::WriteFile(FileOf(pictures, livery, size), png);
  return png;
}

Engine::WebReply ServeSideView(Visit& visit) {
  const std::string& name = visit.words[0];
  const Engine::Path& pictures = visit.site.pictures;
  // Takes the digits before the first dash or dot, or the whole name if it has neither. What is no
  // number becomes 0 and must still pass IsLivery.
  const int livery = Engine::ParseInt32(name.substr(0, name.find_first_of("-."))).value_or(0);
  for (const PictureSize size : Sizes) {
    // A name counts only if it is exactly what LiveryPath gives for this livery in one of the
    // sizes; otherwise the loop runs out into the 404.
    if (!IsLivery(livery) || !LiveryPath(livery, size).ends_with("/" + name)) continue;
    // With no folder to keep pictures in, each request draws anew.
    if (pictures.empty()) return Engine::ScriptedWebClient::Reply(DrawSideView(livery, size).ToPng(), 200);
    const auto kept = Engine::ReadFile(FileOf(pictures, livery, size));
    return Engine::ScriptedWebClient::Reply(kept ? *kept : DrawAndKeep(pictures, livery, size), 200);
  }
  return Engine::ScriptedWebClient::Reply("", 404);
}
ANSWER_ANYBODY("GET /images/liveries/*", ServeSideView)

Engine::WebReply ServeWheels(Visit& visit) {
  for (const auto& model : TheWorld().Models().modelList) {
    const int id = ModelOfLivery(model->ds);
    if (WheelsPath(id).ends_with("/" + visit.words[0])) {
      return Engine::ScriptedWebClient::Reply(DrawWheels(id).ToPng(), 200);
    }
  }
  return Engine::ScriptedWebClient::Reply("", 404);
}
ANSWER_ANYBODY("GET /images/wheels/*", ServeWheels)

void DrawSheet(const Engine::Path& file, const std::vector<int>& liveries, PictureSize size, int columns) {
  const int width = 384 << static_cast<int>(size), height = width * 3 / 8;
  // Rounds up, so that a last row which is not full still gets its height: 7 liveries in 3 columns
  // give (7 + 2) / 3 = 3 rows.
  const int rows = (static_cast<int>(liveries.size()) + columns - 1) / columns;
  Canvas sheet(columns * width, rows * height);
  // Rounded measures from its middle, which is the sheet's top left corner here, so twice the size
  // is needed to cover the sheet.
  sheet.Fill(Outline::Rounded({}, 2.0 * columns * width, 2.0 * rows * height, 0), Color::FromRgba(0x13293DFF));
  for (int i = 0; i < std::ssize(liveries); ++i) {
    sheet.Paste(DrawSideView(liveries[i], size), {1.0 * (i % columns) * width, 1.0 * (i / columns) * height});
  }
  Engine::WriteFile(file, sheet.ToPng());
}

}  // namespace

void DrawMakersLiveries(const Engine::Path& pictures) {
  // This also removes pictures kept for other liveries, which ServeSideView then draws again when
  // they are asked for.
  std::filesystem::remove_all(pictures / "liveries");
  for (const auto& model : TheWorld().Models().modelList) {
    for (const PictureSize size : Sizes) DrawAndKeep(pictures, model->ds, size);
  }
}

void DrawSheets(const Engine::Path& folder) {
  std::vector<int> models, schemes;
  for (const auto& model : TheWorld().Models().modelList) models.push_back(model->ds);
  // A stride that passes through all families.
  for (int scheme = 1; scheme <= SchemeCount(); ++scheme)
    schemes.push_back(LiveryId(models[scheme * 7 % models.size()], scheme));
  std::filesystem::create_directories(folder);
  DrawSheet(folder / "aircraft-models.png", models, PictureSize::Medium, 5);
  DrawSheet(folder / "aircraft-liveries.png", schemes, PictureSize::Big, 3);
}

}  // namespace Local
