/*
 * Sets up a small airline and the steps that the purchase tests share. The constructor fills the
 * world containers, the player's money, the catalogue and the replies for liveries and demand. A
 * test may still change the catalogue until OpenCatalogue serves it; Choose then turns a model
 * into a line of the order. Line and Order read the order itself, while Read, TextsIn and Shown
 * read the screen, so a test can compare the two.
 */
#pragma once

#include "engine/ui/Slider.h"
#include "game/fleet/order/Order.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/Lines.h"
#include "tests/game/fleet/order/SmallCatalogue.h"
#include "tests/support/PopupTest.h"

// An airline with cargo and three hubs: SIN is frozen, CDG large, GIB small. It flies from CDG to JFK and to NCE.
struct PurchaseScreens : PopupTest {
  using Seats = Models::Seats;

  PurchaseScreens() {
    using Engine::FromJson;
    DUVContainer& world = Single<DUVContainer>();
    world.UpdateAirports(FromJson<APIJSON::DUV_WORLD::AirportList>(R"({"airportList": [
      {"id": 1, "i": "CDG", "cat": 10}, {"id": 2, "i": "GIB", "cat": 2}, {"id": 3, "i": "SIN", "cat": 10},
      {"id": 4, "i": "JFK", "cat": 7}, {"id": 5, "i": "NCE", "cat": 5}]})"));
    // a1 and a2 are airport ids, and h below is a hub id: hub 11 is at CDG and route 21 leads from
    // there to JFK. SIN stands first, so code that took the first hub without a look at its status
    // would be noticed.
    world.UpdateHubs(FromJson<APIJSON::DUV_HUBS::HubsListResult>(
        R"({"hubList": [{"id": 13, "a1": 3, "s": 2}, {"id": 11, "a1": 1}, {"id": 12, "a1": 2}]})"));
    world.UpdateRoutes(FromJson<ALL_ROUTES::AllRoutesResult>(R"({"lineList": [
      {"id": 21, "h": 11, "a1": 1, "a2": 4, "dis": 5800}, {"id": 22, "h": 11, "a1": 1, "a2": 5, "dis": 700}]})"));
    // ds is the livery a model comes with; 100, 200 and 300 are the ids that OfferLiveries gives
    // to Works.
    world.UpdateModels(FromJson<APIJSON::DUV_MODEL::ModelsListResult>(
        R"({"modelList": [{"id": 1, "ds": 100}, {"id": 2, "ds": 200}, {"id": 3, "ds": 300}]})"));
    Single<AirlineInfo>().RefreshAirlineInfo(FromJson<APIJSON::AIRLINE::Airline>(R"({"profile": {"hasCargo": true}})"));
    // The same id marks Doodle and Sketch as the player's own liveries.
    Single<API_CV_Info>()._id_player = 1001;
    Put("ui/home/backkey", 0);
    Has(500'000'000, 100);

    catalogue.data = {12, 2, 10};
    // The first three share a maker and the last has another, because an order takes models of one
    // maker only. The Mule has 0 seats and is therefore a freighter.
    catalogue.aircrafts = {ModelForSale(1, "Avia", "Heron", 50'000'000), ModelForSale(2, "Avia", "Crane", 90'000'000),
                           ModelForSale(3, "Avia", "Mule", 70'000'000, 0, 20.567),
                           ModelForSale(4, "Borea", "Swift", 10'000'000)};
    catalogue.aircrafts[0].seats = {.eco = 150, .bus = 10};
    auto& crane = catalogue.aircrafts[1];
    crane.haul = "long";
    crane.range = 9000;
    crane.category = 7;
    // The Swift gets no reply for its liveries, so a test that goes on to them with a Swift has to
    // add one.
    for (const int model : {1, 2, 3}) OfferLiveries(model);
    AnswerDemand(7);
  }

  static void Has(std::int64_t dollars, std::int64_t coins) {
    Single<ResourcesContainer>().Dollars.SetValue(dollars);
    Single<ResourcesContainer>().ZuRedod.SetValue(coins);
    Single<ResourcesContainer>().ActualizeResources();
  }
  // The maker's, one of the studio, and two of the player's own, of which one is free.
  void OfferLiveries(int model) {
    APIJSON::SKINSSHOP::SkinsResult reply;
    reply.vazirudoz.nbFreeSkin = 1;
    const auto offer = [&](const char* name, int price, const char* status, const char* from) {
      // The size is read before the livery is added, so the ids of model 1 run from 100 for Works
      // to 103 for Sketch.
      const int id = model * 100 + static_cast<int>(reply.skins.size());
      auto& skin = reply.skins.emplace_back(APIJSON::SKINSSHOP::Skin{id, model, name, price, {}, from, status});
      skin.picture.medium = skin.picture.big = skin.picture.superBig = Format("/images/{0}.png", id);
    };
    offer("Works", 0, "", "");
    offer("Aurora", 40, "ridirido", "");
    offer("Doodle", 30, "", "1001");
    offer("Sketch", 30, "", "1001");
    Answer(Format("/shop/skin/{0}/getSkins", model), reply);
  }
  // 500 in economy on Monday, and one more each day.
  void AnswerDemand(int days) {
    APIJSON::LINE::LineDemandResult reply;
    // With 0 days the list stays empty, which is how a route without any demand data is played.
    for (int day = 0; day < days; ++day) reply.demandByDay.push_back({"", {.eco = 500 + day, .bus = 15}});
    Answer("/demand", reply);
  }

  void OpenCatalogue() {
    // The catalogue is answered as it stands at this moment; later changes need another call.
    Answer("/aircraft/buy/list/all_haul", catalogue);
    VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(
        *Engine::FindAsset<ScreenElement>("fleet/purchase/selection"));
    game.Seconds(1);
  }
  void Begin(const std::string& model) {
    OpenCatalogue();
    Choose(model);
  }
  void Choose(const std::string& model) {
    // A model further down the list has to be scrolled into view before it can be tapped.
    game.Player().ScrollTo(model);
    game.Tap(model).Seconds(1);
  }
  void AddModel(const std::string& model) {
    game.Tap("AddButton").Seconds(1);
    Choose(model);
  }
  GameTest& Pick(const char* dropdown, const char* option) {
    game.Tap(dropdown).Player().ScrollTo(option);
    return game.Tap(option).Seconds(0.5);
  }
  GameTest& Enter(const char* field, const char* text) {
    // The Enter key ends the input, and the frames after it let the line and the screen settle
    // before they are read.
    game.Type(field, text).Player().PressKey(Engine::Key::Enter);
    return game.Frames(3);
  }
  GameTest& Next() { return game.Tap("Next").Seconds(1); }

  static AircraftPurchasePayload& Order() {
    return Engine::FindAsset<AircraftPurchasePayloadVariable>("fleet/order/order")->Value();
  }
  static AircraftPurchaseElementPayload& Line(std::size_t index = 0) { return *Order().AircraftList().At(index); }
  // The row tells apart targets of the same name, such as the Demand of each class.
  static std::string Read(std::string_view name, std::string_view row = {}) {
    return Engine::ReadText(*Engine::FindTarget(name, {.row = row}).object);
  }
  // From the upper left.
  static std::vector<Engine::VisibleText> TextsIn(std::string_view list) {
    const Engine::Rect& area = Engine::Rect::Of(*Engine::FindTarget(list).object);
    std::vector<Engine::VisibleText> texts = Engine::VisibleTexts();
    // A text belongs to the list if its centre lies inside, so one that is scrolled mostly out of
    // view does not count.
    std::erase_if(texts, [&](const Engine::VisibleText& text) { return !area.Contains(text.place.Center()); });
    return texts;
  }
  // Those of these endings that can be read in it.
  static std::string Shown(std::string_view list, const std::vector<std::string>& endings) {
    std::vector<std::string> shown;
    for (const Engine::VisibleText& text : TextsIn(list)) {
      for (const std::string& ending : endings) {
        // Only the ending has to match, so a name may have other words before it. The result
        // follows the order on the screen, not that of the endings.
        if (text.text.ends_with(ending)) shown.push_back(ending);
      }
    }
    return Join(shown, " ");
  }

  APIJSON::AIRCRAFTS::AircraftBuyList catalogue;
};
