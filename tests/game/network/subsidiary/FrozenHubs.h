/*
 * Builds the small world in which the subsidiary tests run: one airport with its country, a hub on
 * it, enough dollars and settings that allow a freeze. Airports are loaded before hubs because a
 * hub names its airport by id. Everything goes into the singletons that the game itself reads, so
 * derived fixtures and tests adjust it by writing to them again.
 */
#pragma once

#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataContainer.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/records/Subsidiaries.h"
#include "tests/support/PopupTest.h"

// A player with a million dollars, whose hub 7 is at CDG.
struct FrozenHubs : PopupTest {
  using HubStatus = APIJSON::DUV_HUBS::HubStatus;

  FrozenHubs() {
    Put("ui/home/backkey", 0);
    Single<DUVContainer>().UpdateAirports(Engine::FromJson<DUVContainer::AirportList>(R"({
      "airportList":[{"id":1,"i":"CDG","ct":"Paris","n":"Charles de Gaulle","ctry":5,"cat":10}],
      "countryList":[{"id":5,"c":"FR","f":"/images/flags/FR.png"}]})"));
    Single<DUVContainer>().UpdateHubs(
        Engine::FromJson<APIJSON::DUV_HUBS::HubsListResult>(R"({"hubList":[{"id":7,"a1":1,"ben":4200}]})"));
    Single<ResourcesContainer>().Dollars.SetValue(1'000'000);
    SetLineDistance({.alertThreshold = 100'000, .freezeEnabled = true, .canFreezeHubs = true});
  }

  static void SetLineDistance(const APIJSON::LOADING::LineDistance& lineDistance) {
    APIJSON::LOADING::Loading1 loading;
    // Starts from an empty record, so each call resets all settings that it isn't given.
    loading.lineDistance = lineDistance;
    Single<LoadingContainer>().UpdateLoading1(loading);
  }
  // Hub 7 must exist, as the pointer is followed at once.
  static DUVContainer::Hub& Hub() { return *Single<DUVContainer>().GetHubWithId(7); }
  static bool IsOff(const char* name) { return Engine::FindTarget(name).problem == "disabled"; }

  static std::string DeliveryReply() {
    const APIJSON::GLOBAL::DateTime noon{"2026-06-01 12:00:00.000000"};
    APIJSON::HUBS::FreezeHubResult reply;
    reply.inGameDateTime = reply.irlDateTime = noon;
    // Event 55 is the delivery that the tests look for after a freeze or a recovery.
    reply.incomingEvent = {.id = 55, .type = "freeze", .createdAt = noon, .finishAt = noon};
    return Told(reply);
  }
};
