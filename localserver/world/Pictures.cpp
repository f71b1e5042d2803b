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
  // A path that PathInside rejects and a file that can't be read end alike, in an empty reply with
  // 404.
  const auto file = Engine::PathInside(visit.site.pictures, visit.words[0]);
  const auto content = file ? Engine::ReadFile(*file) : std::nullopt;
  return Engine::ScriptedWebClient::Reply(content.value_or(""), content ? 200 : 404);
}
ANSWER_ANYBODY("GET /images/**", ServePicture)

// A flag is the country's two letters as regional indicators.
std::string FlagText(const std::string& country) {
  // Expects capitals from A to Z: "FR" is 5 and 17 letters after A, which gives U+1F1EB and
  // U+1F1F7.
  constexpr char32_t regionalA = 0x1F1E6;
  std::string text;
  for (const char letter : country) text += Engine::FromCodePoint(regionalA + static_cast<char32_t>(letter - 'A'));
  return text;
}

}  // namespace

void SavePicture(const Engine::Picture& picture, const Engine::Path& folder, const std::string& path) {
  // The path has to begin with "/images/", whose length is cut off unchecked.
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
  // Called while the game above still lives, since listeners may need its fonts.
  DrawingPictures(folder);
}

}  // namespace Local
