/*
 * Gives popup tests a player with hubs, routes, money and aircraft models, and helpers to read
 * what is on the screen. The popup surroundings are built first, then the network, and the
 * constructor fills in the rest on top of both. Tests set up answers or refusals of the server,
 * open a popup, and compare its texts through Codes and Read.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/ui/Graphic.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/ResourcesContainer.h"
#include "tests/game/map/routes/SmallNetwork.h"
#include "tests/support/PopupTest.h"

// The player of the small network, with a million dollars and two aircraft models to choose from.
struct NetworkTest : PopupTest {
  NetworkTest() {
    APIJSON::AIRLINE::Airline airline;
    airline.profile = Make<APIJSON::AIRLINE::Profile>();
    airline.profile->id = 7;
    airline.profile->hasCargo = true;
    Single<AirlineInfo>().RefreshAirlineInfo(airline);
    Put("ui/home/backkey", 0);
    SetDollars(1'000'000);
    Single<DUVContainer>().UpdateModels(Engine::FromJson<APIJSON::DUV_MODEL::ModelsListResult>(
        R"({"status":1,"modelList":[{"id":1,"n":"Swift","sp":500},{"id":2,"n":"Heron","sp":900}]})"));
    // The ids match those of the model list above. Swift with a range of 2000 can fly the 347 to
    // London but not the 5833 to New York; Heron with 12000 reaches the end of every route in the
    // network.
    game.Server().Answer("/aircraft/model", R"({"status":1,"models":[
        {"id":1,"name":"Swift","range":2000,"speed":500,"category":3},
        {"id":2,"name":"Heron","range":12000,"speed":900,"category":5}]})");
  }

  static void SetDollars(std::int64_t dollars) {
    Single<ResourcesContainer>().Dollars.SetValue(dollars);
    Single<ResourcesContainer>().ActualizeResources();
  }
  static Ptr<DUVContainer::Hub> HubOf(int id) { return Single<DUVContainer>().GetHubWithId(id); }
  // The route is made for the caller and isn't added to the container, so its id and distance
  // needn't match a route there.
  static Ptr<DUVContainer::Route> RouteOf(int id, const char* from, const char* to, int distance) {
    return Make<DUVContainer::Route>(id, SmallNetwork::At(from), SmallNetwork::At(to), distance);
  }
  static std::string InFront() {
    const auto popup = CVPopupManager::Instance()->CurrentPopupData();
    return popup ? popup->name : "";
  }

  // The codes of all that reads "CDG - Paris" below the header, from the upper left.
  static std::string Codes() {
    std::vector<std::string> codes;
    for (const Engine::VisibleText& text : Engine::VisibleTexts()) {
      // The first six characters of "CDG - Paris" are "CDG - ", which end with the dash and its
      // spaces, so "CDG" is kept. The header's own line is named Subtitle and is left out.
      if (text.text.substr(0, 6).ends_with(" - ") && text.name != "Subtitle") codes.push_back(text.text.substr(0, 3));
    }
    return Join(codes, " ");
  }
  // The object of that name that is nearest to a text; figures are often named as their captions read.
  static Object& Near(std::string_view name, std::string_view text = {}) {
    // Climbs from the text towards the root and searches below each object on the way, so a match
    // in the same row is found before one in another row. The loop ends only with a match: the
    // name has to exist in the tree.
    for (Ref above = Engine::FindTarget(text.empty() ? name : text).object;; above = above->Parent()) {
      if (above->Name() == name) return *above;
      if (Object* found = above->FindBelow(name)) return *found;
    }
  }
  static std::string Read(std::string_view name, std::string_view nearText = {}) {
    const Object& object = Near(name, nearText);
    const auto* label = object.Get<Engine::Label>();
    return label ? label->PlainText() : Engine::ReadText(object);
  }
  void Refuse(std::string pathPart, int errorCode = 20) {
    // Doubled braces come out of Format as single ones; {0} takes the error code.
    game.Server().Answer(std::move(pathPart),
                         Format(R"({{"status":0,"errorCode":{0},"message":"Not today"}})", errorCode));
    // The exchange returns the old value, so the error is announced on the first call alone,
    // however many paths a test refuses.
    if (!std::exchange(_hasRefused, true)) game.ExpectError("Not today");
  }

  SmallNetwork network;

 private:
  bool _hasRefused = false;
};
