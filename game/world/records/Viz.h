/*
 * Carries the mini-game's three stages. VizRulesResult tells whether one may play and at what
 * cost. VizPlayData goes out at the start, and VizPlayResult holds the configuration of the game.
 * VizEndGameData reports the score, and VizEndGameResult holds the resume with the aircraft that
 * were repaired. The score's members appear in both the report and the resume under the same
 * names.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Maintenance.h"

// The mini-game that repairs aircraft.
namespace APIJSON::MAINTENANCE {

struct TicketsToWearConversion {
  int billets = 0;
  float relatedWearPercent = 0;

  FIELDS_DECLARED(TicketsToWearConversion)
};

struct ObjectsToTicketConversion {
  int objects = 0;
  int billets = 0;

  FIELDS_DECLARED(ObjectsToTicketConversion)
};

// Two rates to be chained, from objects to billets and from billets to wear. If 10 objects make 1
// billet and 5 billets stand for 2 percent, 50 objects come to 2 percent.
struct Conversions {
  TicketsToWearConversion billetsToWear;
  ObjectsToTicketConversion objectsToBillet;

  FIELDS_DECLARED(Conversions)
};

// For a while scores are multiplied.
struct TravelCardBonus {
  float multiplier = 0;
  GLOBAL::DateTime endDate;
  GLOBAL::DateTime startDate;

  FIELDS_DECLARED(TravelCardBonus)
};

struct Workshop {
  bool hasSuperVizAvailable = false;

  FIELDS_DECLARED(Workshop)
};

struct VizRules {
  bool isAuthorizeToPlay = false;
  bool isFreeGame = false;
  GLOBAL::DateTime nextFreeGame;
  int costToPlay = 0;  // travel cards
  int nbOfAircraftsConcerned = 0;
  Conversions explainConversion;
  MAINTENANCE::TravelCardBonus travelCardBonus;
  MAINTENANCE::Workshop workshop;

  FIELDS_DECLARED(VizRules)
};

struct VizRulesResult : GLOBAL::BaseMessage {
  VizRules rulesOfTheGame;

  FIELDS_DECLARED(VizRulesResult)
};

struct CvCoinConfig {
  std::string positionOn;  // the score container that the coin lies on, "x2"

  FIELDS_DECLARED(CvCoinConfig)
};

struct GameConfig {
  int piston = 0;
  // Each entry gives the place of one coin, whereas the zuredod of VizEndGameData and
  // VizEndGameResume is a plain number.
  std::vector<CvCoinConfig> zuredod;

  FIELDS_DECLARED(GameConfig)
};

struct VizPlayResume {
  GameConfig gameConfig;

  FIELDS_DECLARED(VizPlayResume)
};

struct VizPlayResult : GLOBAL::BaseMessage {
  VizPlayResume resume;

  FIELDS_DECLARED(VizPlayResult)
};

// These two are sent enciphered.
struct VizPlayData {
  int airlineId = 0;
  std::string hasSeenAds;  // "true" or "false"
  std::int64_t timestamp = 0;

  FIELDS_DECLARED(VizPlayData)
};

struct VizEndGameData {
  int airlineId = 0;
  int billets = 0;
  int objects = 0;
  int finalMultiplier = 0;
  int zuredod = 0;
  // A number in what is sent, but a bool in VizEndGameResume, so the two need converting when
  // compared.
  int withPiston = 0;  // 1 or 0
  std::int64_t timestamp = 0;

  FIELDS_DECLARED(VizEndGameData)
};

struct AircraftChecked {
  std::string name;
  // The wear after the game, to be read against initialDurability: 30 there and 22 here mean that
  // 8 was taken off.
  float wear = 0;
  std::string mark;  // "3.4/5"
  MAINTENANCE::Model model;
  float initialDurability = 0;  // the wear before

  FIELDS_DECLARED(AircraftChecked)
};

struct VizEndGameResume {
  int timeMark = 0;
  int billets = 0;
  int objects = 0;
  int finalMultiplier = 0;
  int zuredod = 0;
  bool withPiston = false;
  float repairRate = 0;  // percent
  std::vector<AircraftChecked> aircraftsChecked;

  FIELDS_DECLARED(VizEndGameResume)
};

struct VizEndGameResult : GLOBAL::BaseMessage {
  VizEndGameResume resume;

  FIELDS_DECLARED(VizEndGameResult)
};

}  // namespace APIJSON::MAINTENANCE
