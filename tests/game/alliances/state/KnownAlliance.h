/*
 * Gives tests a world with two countries and a scripted server that knows the player's alliance.
 * The fields own and config are the server's side: the replies to the alliance, configuration and
 * role calls are built from them when the call comes. A test changes them and calls Refresh, and
 * only then do the client's stores, reached through Mine and Roles, follow. Without a Refresh the
 * client knows no alliance.
 */
#pragma once

#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/Roles.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "tests/support/PopupTest.h"

// A server that knows the player, airline 7, as the director of "Four Winds" in France, alliance 12.
struct KnownAlliance : PopupTest {
  static constexpr int France = 1;
  static constexpr int Brazil = 2;
  static constexpr int Bahia = 3;

  KnownAlliance() {
    // Brazil has a region and France has none, a difference that decides whether a country alone
    // can be chosen.
    Single<DUVContainer>().UpdateAirports(Engine::FromJson<APIJSON::DUV_WORLD::AirportList>(R"({
        "airportList": [{"id": 70, "ctry": 1, "i": "CDG", "ct": "Paris"}],
        "countryList": [{"id": 1, "n": "France"}, {"id": 2, "n": "Brazil", "ch": [{"id": 3, "n": "Bahia", "old": [2]}]}]})"));
    Single<AirlineInfo>().RefreshAirlineInfo(Engine::FromJson<APIJSON::AIRLINE::Airline>(R"({"profile": {"id": 7}})"));

    config.languages = {{1, "English"}, {2, "Français"}};
    config.permissions = {{1, "manage_role"}, {2, "kick"}, {5, "edit_profile"}, {6, "cast_vote"}};
    config.membersLimit = 50;
    config.cvcCostName = 50;
    config.cvcCostAcronym = 25;
    config.cvcCostMinCreateAlliance = 100;
    std::tie(config.nameSizeMin, config.nameSizeMax) = std::pair(3, 30);
    std::tie(config.acronymSizeMin, config.acronymSizeMax) = std::pair(2, 5);
    config.descriptionMax = 20;
    own.allianceProfile = Profile(12);
    own.allianceProfile.name = "Four Winds";
    own.allianceProfile.acronym = "WIND";
    own.irlDateTime.date = "2024-12-31 10:00:00";
    // The base role has the id -1 and may only cast votes, while Officer has all four rights.
    // Tests count on these numbers.
    own.roles = {RoleWith(-1, "Member", {config.permissions[3]}), RoleWith(30, "Officer", config.permissions)};

    AnswerWith("/alliance/myAlliance", [this] { return CV_JSON_Alliance::MyAllianceRaw(own); });
    AnswerWith("/alliance/config", [this] { return config; });
    AnswerWith("/alliance/roles", [this] {
      CV_JSON_Alliance::RoleBase reply;
      reply.roles = own.roles;
      return reply;
    });
    // A fixed reply, unlike the ones above: later changes to the fields don't reach it.
    Answer("/alliance/count", CV_JSON_Alliance::AllianceCountBase());
  }

  // Texts and rank are derived from the id, so several profiles can be told apart: 12 gives the
  // acronym A12 and the rank 12.
  static CV_JSON_Alliance::AllianceProfileRaw Profile(int id) {
    return {.id = id,
            .territoryId = France,
            .airportId = 70,
            .acronym = Format("A{0}", id),
            .name = Format("Alliance {0}", id),
            .allianceLanguage = {2, "Français"},
            .visibility = "private",
            .members = 2,
            .rank = id};
  }
  static CV_JSON_Alliance::Role RoleWith(int id, std::string name, std::vector<CV_JSON_Alliance::Permission> rights) {
    return {std::move(name), id, id == -1, 1, std::move(rights), {"2024-03-05 10:00:00"}};
  }

  // With what `reply` gives at the time.
  template <class F>
  void AnswerWith(std::string pathPart, F reply) {
    // The function is called again for every request. It may hold the fixture's this, so it must
    // not be called after the fixture is gone.
    game.Server().AnswerWith(std::move(pathPart),
                             [reply](const auto&) { return Engine::ScriptedWebClient::Reply(Told(reply())); });
  }
  void Refuse(std::string pathPart, int errorCode) {
    // Only the next matching call is refused, and later ones get the normal reply again. The
    // doubled braces are how Format writes single ones.
    game.Server().AnswerOnce(std::move(pathPart),
                             Format(R"({{"status":0,"errorCode":{0},"message":"No way"}})", errorCode));
  }
  void Refresh() {
    // The refresh runs as several calls, one after another, and the frames give all of them time
    // to be answered.
    Mine().RefreshAllianceData() | Subscribe();
    game.Frames(12);
  }

  static AlliancesMyAllianceDataScriptable& Mine() { return TheStore<AlliancesMyAllianceDataScriptable>(); }
  static AlliancesRolesDataScriptable& Roles() { return TheStore<AlliancesRolesDataScriptable>(); }

  CV_JSON_Alliance::AllianceConfigBase config;
  CV_JSON_Alliance::AlliancesBoardingDeskExitBase own;
};
