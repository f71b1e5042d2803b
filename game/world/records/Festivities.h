/*
 * Describes the gifts of seasonal events as one nested reply: events hold gifts, and a gift holds
 * its dates, its effect and its configuration. These are plain values held by value, so a part
 * that was never filled shows its defaults, not a null.
 */
#pragma once

#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// The season's gifts.
namespace API_CV::CV_JSON::CV_JSON_FestivityEvent {

using APIJSON::GLOBAL::BaseMessage;

struct FestivityAircraftReward {
  int id = 0;
  int modelId = 0;
  int skinId = 0;

  FIELDS_DECLARED(FestivityAircraftReward)
};

// Has two resolutions and no choice by device memory, unlike FullPicturePath.
struct FestivityEventSkinPaths {
  std::string medium;
  std::string big;

  FIELDS_DECLARED(FestivityEventSkinPaths)
};

struct FestivityEventAircraftSkin {
  std::string name;
  int id = 0;
  FestivityEventSkinPaths picturePath;

  FIELDS_DECLARED(FestivityEventAircraftSkin)
};

struct FestivityEventGiftEffect {
  std::string effectType;
  bool isInstantEffect = false;
  bool isRealTime = false;
  std::string haul;
  std::string imagePath;
  std::string aircraftPath;
  FestivityEventAircraftSkin skin;
  std::string label;
  std::string labelShort;

  FIELDS_DECLARED(FestivityEventGiftEffect)
};

// giftId starts at -1, which keeps an unfilled configuration apart from a gift whose id is 0.
struct FestivityGiftConfiguration {
  int giftId = -1;
  std::string type;

  FIELDS_DECLARED(FestivityGiftConfiguration)
};

struct FestivityEventGift {
  int id = 0;
  APIJSON::GLOBAL::DateTime startDate;
  APIJSON::GLOBAL::DateTime endDate;
  // Converts to false as long as its text is empty, so test it before asking for the date.
  APIJSON::GLOBAL::DateTime consumedAt;
  FestivityEventGiftEffect effect;
  FestivityGiftConfiguration conf;

  FIELDS_DECLARED(FestivityEventGift)
};

struct FestivityEvent {
  std::string type;  // "santa", "easter"
  std::vector<FestivityEventGift> gifts;

  FIELDS_DECLARED(FestivityEvent)
};

// The aircraft reward belongs to the reply as a whole and not to one of its events.
struct FestivityEventRaw : BaseMessage {
  FestivityAircraftReward aircraftReward;
  std::vector<FestivityEvent> events;

  FIELDS_DECLARED(FestivityEventRaw)
};

}  // namespace API_CV::CV_JSON::CV_JSON_FestivityEvent
