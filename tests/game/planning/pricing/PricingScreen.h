/*
 * Sets up a small world with one hub and drives the pricing screen in it the way a player would. A
 * test first fills the page that the server will send, then opens the screen, which loads that
 * page, and from there types, chooses and taps. What the screen shows is read back as short
 * strings, one word for each seat or route. The helpers that look into the screen need it to be
 * open.
 */
#pragma once

#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/foundation/text/Clocks.h"
#include "game/planning/pricing/MassPricingData.h"
#include "game/planning/pricing/PricingLists.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/Airline.h"
#include "tests/support/PopupTest.h"

// A hub at CDG, and the button that leads to its prices. The world knows no other airport.
struct PricingScreen : PopupTest {
  using Described = APIJSON::MASSPRICING::Route;

  // Both clocks stand at noon on 4 June, which decides what is locked: a date of 1 June is over,
  // one of 5 June is not.
  PricingScreen() {
    Single<ServerTime>().SetTime(DateTime(2026, 6, 4, 12, 0, 0));
    Single<GameTime>().SetTime(DateTime(2026, 6, 4, 12, 0, 0));
    Single<DUVContainer>().UpdateAirports(
        Engine::FromJson<APIJSON::DUV_WORLD::AirportList>(R"({"airportList":[{"id":1,"i":"CDG"}]})"));
    Single<DUVContainer>().UpdateHubs(
        Engine::FromJson<APIJSON::DUV_HUBS::HubsListResult>(R"({"hubList":[{"id":3,"a1":1}]})"));
    Single<AirlineInfo>().RefreshAirlineInfo(
        Engine::FromJson<APIJSON::AIRLINE::Airline>(R"({"profile":{"hasCargo":true}})"));
    Single<DataFlowManager>().SelectedHubId = 3;
    Single<ResourcesContainer>().Dollars.SetValue(1000);
    Single<ResourcesContainer>().ZuRedod.SetValue(100);
    Put("ui/home/backkey", 0);
    page.superSimulationCvcPrice = 5;
    page.paging = {1, 1, 20, 1, 1};
  }

  // With these figures 50 - 38, 20 - 23, 10 - 10 and 5 - 0 remain, the "12 -3 0 5" of many checks.
  // The id also sets the day of purchase, 11 January for id 1, so ids above 21 would give no valid
  // date.
  static Described RouteTo(int id, std::string iata) {
    return {.id = id,
            .simulationCost = 7,
            .purchaseDate = Format("2026-01-{0} 00:00:00", 10 + id),
            .aOneName = "CDG",
            .aTwoName = std::move(iata),
            .lockedUntil = "2026-06-01 00:00:00",
            .price = {100, 200, 300, 400},
            .demand = {50, 20, 10, 5},
            .carriedPax = {38, 23, 10, 0},
            .audit = {.cost = 10 * id}};
  }
  // Adjust the returned route at once, as a later Add may move it.
  Described& Add(int id, std::string iata) { return page.lines.emplace_back(RouteTo(id, std::move(iata))); }

  void Open() {
    Answer(Format("/hub/3/lines/pricing?page={0}", page.paging.current), page);
    // The button is put up only the first time, so a test can close the screen and open it again.
    if (!std::exchange(_hasButton, true)) Put("planning/pricing/access", 20);
    game.Tap("MassPricing").Seconds(1).WaitForRest();
  }
  static bool IsOpen() { return SceneSingle<MassPricingData>::Registered() != nullptr; }
  static MassPricingData& Data() { return *SceneSingle<MassPricingData>::Registered(); }

  static Object& Part(const char* name) { return *Data().Object()->FindBelow(name); }
  static Object& RowOf(const std::string& iata) {
    // The route's label is the target and its parent is the row. In a long list, scroll to the
    // route first.
    Object* row = Engine::FindTarget("CDG/" + iata).object.Get();
    if (!row) throw std::runtime_error("No row for " + iata + ":\n" + Engine::DescribeScreen());
    return *row->Parent();
  }
  static std::string Cells(const std::string& iata, const char* name) {
    std::vector<std::string> cells;
    for (const char* seat : {"Economy", "Business", "First", "Cargo"}) {
      cells.push_back(Engine::ReadText(*RowOf(iata).FindBelow(seat)->FindBelow(name)));
    }
    return Join(cells, " ");
  }
  static bool Shows(const std::string& iata, const char* name) {
    return RowOf(iata).FindBelow(name)->ActiveInHierarchy();
  }
  static bool IsTicked(const Object& toggle) { return toggle.Require<Engine::Toggle>().IsOn(); }
  static std::string Listed() {
    std::vector<std::string> codes;
    // Reads the filtered and sorted list itself, so routes scrolled out of sight count too.
    for (const auto& route : Data().Adapter().ViewItems()) codes.push_back(route->EndAirport->i);
    return Join(codes, " ");
  }

  void Type(const std::string& iata, const char* seat, std::string_view text) {
    RowOf(iata).FindBelow(seat)->RequireDownward<Engine::InputField>().SetText(text);
    // The bindings get a few frames to carry the text into prices and toggles.
    game.Frames(3);
  }
  void Choose(const char* dropdown, int option) {
    Part(dropdown).Require<CustomDropdown>().SetValue(option);
    game.Seconds(1);
  }

  // Changes made after Open reach the screen only if the page is answered and loaded anew.
  APIJSON::MASSPRICING::MassPricingHubLinesBaseRaw page;

 private:
  bool _hasButton = false;
};
