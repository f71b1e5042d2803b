#include "localserver/world/Pictures.h"

#include <filesystem>

#include "engine/device/Audio.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/device/ScriptedWebClient.h"
#include "engine/draw/Fonts.h"
#include "localserver/Answers.h"
#include "localserver/world/World.h"

namespace Local {
namespace {

Engine::WebReply ServePicture(Visit& visit) {
  const auto file = Engine::PathInside(visit.site.pictures, visit.words[0]);
  const auto content = file ? Engine::ReadFile(*file) : std::nullopt;
  return Engine::ScriptedWebClient::Reply(content.value_or(""), content ? 200 : 404);
}
ANSWER_ANYBODY("GET /images/**", ServePicture)

// A flag is the country's two letters as regional indicators.
std::string FlagText(const std::string& country) {
  constexpr char32_t regionalA = 0x1F1E6;
  std::string text;
  for (const char letter : country) text += Engine::FromCodePoint(regionalA + static_cast<char32_t>(letter - 'A'));
  return text;
}

Engine::Picture DrawAircraft(Engine::Fonts& fonts, const Color& color) {
  constexpr float size = 256;
  const auto icon = fonts.Icon("flight");
  if (!icon) throw std::runtime_error("The icon font has no aircraft");
  Engine::Picture picture = fonts.Draw(icon->font, icon->glyph, size).picture;
  for (int y = 0; y < picture.Height(); ++y) {
    for (int x = 0; x < picture.Width(); ++x) {
      const float opacity = picture.At(x, y).a;
      picture.Set(x, y, Color{color.r, color.g, color.b, opacity});
    }
  }
  return picture;
}

constexpr Color liveries[] = {
    Color::FromBytes(254, 192, 13),  Color::FromBytes(79, 195, 247),  Color::FromBytes(131, 195, 35),
    Color::FromBytes(255, 138, 101), Color::FromBytes(186, 104, 200), Color::FromBytes(77, 182, 172),
};

}  // namespace

void SavePicture(const Engine::Picture& picture, const Engine::Path& folder, const std::string& path) {
  const Engine::Path file = folder / path.substr(std::string_view("/images/").size());
  std::filesystem::create_directories(file.parent_path());
  Engine::WriteFile(file, picture.ToPng());
}

void DrawPictures(const Engine::Path& folder) {
  // Fonts belong to a running game.
  const Engine::TemporaryFolder data;
  Engine::RecordingDevice device;
  Engine::Preferences preferences(data / "preferences.db");
  Engine::ScriptedWebClient web;
  Engine::SilentAudio audio;
  Game game({device, preferences, web, audio});
  Engine::Fonts& fonts = Engine::TheFonts();

  const APIJSON::DUV_WORLD::AirportList airports = TheWorld().Airports("en");
  for (const auto& country : airports.countryList) {
    SavePicture(fonts.EmojiPicture(FlagText(country->c)), folder, country->f);
  }
  for (const auto& model : TheWorld().Models().modelList) {
    SavePicture(DrawAircraft(fonts, liveries[model->Manufacturer.id % std::size(liveries)]), folder,
                LiveryPath(model->ds));
  }
  DrawingPictures(folder);
}

}  // namespace Local
