/*
 * Sets up an airline with three hubs and money, and gives tests sample aircraft together with
 * helpers to open popups, type into them and check their texts. The constructor fills the game's
 * single containers: airports, hubs, the airline's rights, then its purse. Tests and popups share
 * that state, so a test can call StartUp or Own again to change it before it opens a popup. The
 * usual order is Open, then Enter and taps, then Expect for the screen and Sent for the request.
 */
#pragma once

#include "engine/ui/InputField.h"
#include "game/foundation/text/Clocks.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/Aircrafts.h"
#include "tests/support/PopupTest.h"

// An airline with a large hub, a small one that it has bought since, and a frozen one.
struct AircraftPopups : PopupTest {
  using HubStatus = APIJSON::DUV_HUBS::HubStatus;
  // These serve as ids of both airport and hub, and as the month of purchase, which leaves room
  // for one digit.
  static constexpr int AirlineId = 7, Large = 1, Small = 2, Frozen = 3;

  AircraftPopups() {
    APIJSON::DUV_WORLD::AirportList world;
    APIJSON::DUV_HUBS::HubsListResult hubs;
    // Both handles point to the objects in the lists, so fields set after the insertion still
    // count.
    const auto addHub = [&](int id, const char* iata, const char* name, int category, HubStatus status) {
      const auto airport = world.airportList.emplace_back(Make<DUVContainer::Airport>());
      airport->id = id;
      airport->i = iata;
      airport->n = name;
      airport->cat = category;
      const auto hub = hubs.hubList.emplace_back(Make<DUVContainer::Hub>());
      hub->id = hub->a1 = id;
      hub->pDate.date = Format("2024-0{0}-01 10:00:00", id);
      hub->SetStatus(status);
    };
    addHub(Large, "CDG", "Charles de Gaulle", 5, HubStatus::Normal);
    addHub(Small, "BIA", "Poretta", 4, HubStatus::Normal);
    addHub(Frozen, "SIN", "Changi", 10, HubStatus::Frozen);
    // Airports go in first, because each hub refers to its airport through a1.
    Single<DUVContainer>().UpdateAirports(world);
    Single<DUVContainer>().UpdateHubs(hubs);
    StartUp();
    Own(500'000'000, 100);
  }

  struct Rights {
    bool hasCargo = true;
    bool isArtist = true;
    bool hasAlliances = false;
  };
  // A default argument Rights() could not replace this overload: the member defaults of a nested
  // struct are not usable there until the outer struct is complete.
  static void StartUp() { StartUp(Rights()); }
  static void StartUp(Rights rights) {
    APIJSON::LOADING::Loading1 loading;
    loading.profile = Make<APIJSON::AIRLINE::Profile>();
    // The player's id and the id in the profile must agree for this to be the player's own
    // airline.
    loading.profile->id = Single<API_CV_Info>()._id_player = AirlineId;
    loading.profile->hasCargo = rights.hasCargo;
    loading.profile->isArtist = rights.isArtist;
    loading.isAllianceEnabled = rights.hasAlliances;
    Single<LoadingContainer>().UpdateLoading1(loading);
    Single<AirlineInfo>().RefreshAirlineInfoFromLoading1(loading);
  }
  static void Own(std::int64_t dollars, int coins) {
    Single<ResourcesContainer>().Dollars.SetValue(dollars);
    Single<ResourcesContainer>().ZuRedod.SetValue(coins);
  }

  // The price fits its promotion, 30 M less 10% being 27 M. The standard cabin leaves some of the
  // 180 places empty, since a business seat takes 1.8 of them: 150 + 18 = 168.
  static APIJSON::AIRCRAFTS::Aircraft Jet() {
    return {.id = 23,
            .name = "A320",
            .unlocked = true,
            .price = {.raw = 30'000'000, .final = 27'000'000, .promoPercentage = 10},
            .manufacturer = {.name = "Airbus"},
            .category = 5,
            .range = 6100,
            .speed = 800,
            .consumption = 2.95,
            .payload = 30,
            .seats = {.eco = 150, .bus = 10},
            .seatsNbr = 180,
            .image = APIJSON::GLOBAL::FullPicturePathHD("/images/23.png"),
            .isAlsoAvailableForRent = true,
            .modelWearSpeed = 1.25f,
            .aircraftRetailerOffer = {.aircraftRetailerOfferId = 230,
                                      .seats = {.eco = 150, .business = 10},
                                      .payload = 2,
                                      .rentPerWeek = 70'000,
                                      .guaranteePrice = 500'000,
                                      .contractDurationMax = 4}};
  }
  // Has fewer economy seats than the model's standard, so that a reset changes something and has a
  // price.
  static APIJSON::AIRCRAFTS::AircraftProfile OwnJet(int hub = Large) {
    return {.id = 55,
            .name = "Riviera",
            .rentPerWeek = 70'000,
            .seats = {.eco = 100, .bus = 10},
            .payload = 12,
            .hub = {.id = hub},
            .model = Jet(),
            .rentalSteps = {7, 14, 28}};
  }

  void Open(const PopupOpener::HashOpener& opener, const Parameters& hash) {
    opener(hash);
    WaitForPopup();
  }
  // The frames let the popup start, so that the wait for rest does not end before anything moves.
  void WaitForPopup() { game.Frames(2).WaitForRest().Seconds(0.5); }
  void Enter(std::string_view field, std::string_view text, std::string_view row = {}) {
    game.Tap(field, row);
    // The named target may lie inside the input field, hence the search upwards. Selecting
    // everything makes the typed text replace the old one instead of joining it; the key then
    // confirms it.
    Engine::FindTarget(field, {.row = row}).object->RequireUpward<Engine::InputField>().SelectAll();
    game.Player().TypeText(text);
    game.Player().PressKey(Engine::Key::Enter);
    game.Frames(1);
  }
  void Expect(std::string_view name, std::string_view pattern, std::string_view row = {}) {
    // A missing text is thrown as an exception. Caught here, it becomes a failure that prints the
    // screen, and the test goes on.
    EXPECT_NO_THROW(game.Player().Expect(name, pattern, row)) << Engine::DescribeScreen();
  }
  std::string Sent(std::string_view path, std::string_view field) { return game.Server().Last(path).Field(field); }
  static int OpenPopups() { return CVPopupManager::Instance()->NPopupsOpened(); }
};
