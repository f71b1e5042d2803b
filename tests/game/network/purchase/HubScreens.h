/*
 * Gives the tests of the hub purchase a small world: four countries on two continents, a scripted
 * server that draws flags, and the frame for popups. The constructor fills world and passes it to
 * DUVContainer. A test that adds countries later has to call UpdateAirports() again, because
 * AddCountry() only changes world.
 */
#pragma once

#include "engine/assets/Layout.h"
#include "engine/draw/Fonts.h"
#include "engine/ui/UICanvas.h"
#include "game/foundation/images/ImageStorage.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"
#include "game/world/ResourcesContainer.h"
#include "tests/support/GameTest.h"
#include "tests/support/Screens.h"

// A player with the frame of the full-screen popups, in a small world.
struct HubScreens : testing::Test {
  using Territory = DUVContainer::Territory;

  HubScreens() {
    AddCountry("JP", "Japan", "asia");
    AddCountry("FR", "France", "europe");
    AddCountry("AD", "Andorra", "europe");
    AddCountry("CZ", "Czechia", "europe");
    Single<DUVContainer>().UpdateAirports(world);
    Single<API_CV_Info>().ROOT_URL = "http://game";
    Single<Tilemint::ImageStorage>().Init(game.Folder() / "ImageStorage.db", 5, 1) | Subscribe();
    game.Server().AnswerWith("/images/flags/", &DrawFlag);
    Put("ui/popups/frame", 10);
  }

  // With one airport.
  Ptr<Territory> AddCountry(const std::string& code, const std::string& name, const std::string& continent) {
    const auto country = Make<Territory>();
    // Ids start at 100 in the order of adding: Japan is 100, France 101. The airport shares its
    // country's id, which is how replies can name it.
    country->id = static_cast<int>(world.countryList.size()) + 100;
    country->n = name;
    country->c = code;
    country->f = "/images/flags/" + code + ".png";
    country->cont = ContinentId(continent);
    const auto airport = Make<DUVContainer::Airport>();
    airport->id = airport->ctry = country->id;
    airport->i = ToUpper(name.substr(0, 3));
    airport->n = name + " Airport";
    world.airportList.push_back(airport);
    world.countryList.push_back(country);
    return country;
  }
  // Adds the continent at its first mention and returns the same id afterwards; ids start at 1.
  int ContinentId(const std::string& code) {
    for (const auto& continent : world.continentList) {
      if (continent->s == code) return continent->id;
    }
    const int id = static_cast<int>(world.continentList.size()) + 1;
    world.continentList.push_back(Make<DUVContainer::Continent>(DUVContainer::Continent{id, code, code}));
    return id;
  }
  static Engine::WebReply DrawFlag(const Engine::ScriptedWebClient::Sent& call) {
    std::string flag;
    // The path ends in a name such as "FR.png", six characters, of which the first two are the
    // country code.
    for (const char letter : call.path.substr(call.path.size() - 6, 2)) {
      // Regional indicators begin at U+1F1E6 for A, so "FR" becomes U+1F1EB and U+1F1F7, a pair
      // that emoji fonts draw as one flag. Codes must be capital letters.
      flag += Engine::FromCodePoint(0x1F1E6 + static_cast<char32_t>(letter - 'A'));
    }
    return Engine::ScriptedWebClient::Reply(Engine::TheFonts().EmojiPicture(flag).ToPng());
  }

  GameTest game;
  APIJSON::DUV_WORLD::AirportList world;
};
