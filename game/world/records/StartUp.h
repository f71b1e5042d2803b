/*
 * Holds what the game learns when it starts, split over two messages. Loading1 brings the profile,
 * the events, the tutorial's step, the auction rules and the switches for alliance and chat;
 * Loading2 brings the agenda, the premium state, the rewarded videos and the country code.
 * AdsResult brings the same Ads record by itself, so the videos can be renewed without the rest of
 * Loading2.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Account.h"
#include "game/world/records/Agenda.h"
#include "game/world/records/Airline.h"
#include "game/world/records/AuctionRules.h"
#include "game/world/records/Events.h"
#include "game/world/records/Guidance.h"

// The two payloads that the game starts with.
namespace APIJSON::LOADING {

struct CardHolderStatus {
  bool enabled = false;

  FIELDS_DECLARED(CardHolderStatus)
};

struct SpecialEvents {
  std::string label;
  int day = 0;
  GLOBAL::DateTime start;
  GLOBAL::DateTime end;

  FIELDS_DECLARED(SpecialEvents)
};

struct LineDistance {
  int airlineTotal = 0;  // km of all routes
  // Wider than airlineTotal and limit. Comparing it with them widens the int without loss, but
  // storing it in an int could cut it.
  std::int64_t alertThreshold = 0;
  int limit = 0;
  bool freezeEnabled = false;
  bool canFreezeHubs = false;

  FIELDS_DECLARED(LineDistance)
};

struct AllianceFeaturesEnabled {
  bool isAllianceDonationEnabled = false;
  bool isAllianceMarketingCampaignEnabled = false;
  bool isAllianceVoteEnabled = false;

  FIELDS_DECLARED(AllianceFeaturesEnabled)
};

// A badge that aircraft and liveries name by its id.
struct Pastilles {
  int id = 0;
  std::string label;
  std::string image;

  FIELDS_DECLARED(Pastilles)
};

struct Loading1 : GLOBAL::BaseMessage {
  WELCOME::Welcome stepTuto;
  Ptr<AIRLINE::Profile> profile;
  std::vector<EVENT::Event> list;
  bool rankingMagnate = false;
  CardHolderStatus cardHolderStatus;
  std::vector<SpecialEvents> specialEvents;
  LineDistance lineDistance;
  AuctionRules auctionRules;
  bool isAllianceEnabled = false;
  AllianceFeaturesEnabled allianceFeaturesEnabled;
  bool isChatEnabled = false;
  std::vector<Ptr<Pastilles>> pastilles;
  bool hasAlreadyPaid = false;  // real money, for the shop's reports

  // Chat needs the alliance switch as well: isChatEnabled true with isAllianceEnabled false gives
  // false. Both start as false, so chat stays hidden until both are set.
  bool IsChatVisible() const { return isAllianceEnabled && isChatEnabled; }

  FIELDS_DECLARED(Loading1)
};

// A rewarded video that shortens a delivery.
struct VideoInfo {
  bool used = false;
  int reduceTime = 0;

  FIELDS_DECLARED(VideoInfo)
};

struct SpeedUp {
  bool isActive = false;
  int threshold = 0;
  int sessionTime = 0;
  // Each video has its own used flag and reduceTime, so finding what can still be gained means
  // walking the list and skipping the used ones.
  std::vector<VideoInfo> adsList;
  GLOBAL::DateTime renewTime;

  FIELDS_DECLARED(SpeedUp)
};

struct Ads {
  Nested<SpeedUp> speedUp;

  FIELDS_DECLARED(Ads)
};

struct Loading2 : GLOBAL::BaseMessage {
  std::vector<AGENDA::Agenda> agenda;
  USER::Premium premium;
  Nested<Ads> ads;
  bool hasFunnel = false;
  std::string playerCountryCode;

  FIELDS_DECLARED(Loading2)
};

}  // namespace APIJSON::LOADING

namespace APIJSON::BUSINESS {

struct AdsResult : GLOBAL::BaseMessage {
  // A direct member, while Loading2 holds its ads through Nested, so code that takes both has to
  // unwrap only the latter.
  LOADING::Ads ads;

  FIELDS_DECLARED(AdsResult)
};

}  // namespace APIJSON::BUSINESS
