/*
 * Gathers in one message what the badges of the interface need: unread counts, free plays, gifts,
 * alliance votes and auction news. BadgeNotification is the whole, and the small records before it
 * are some of its parts; the others come from the headers of their own features. The flags and
 * counts declared here start at false or zero, so an unfilled one shows nothing waiting.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/world/records/Account.h"
#include "game/world/records/AllianceVotes.h"
#include "game/world/records/AllianceWall.h"
#include "game/world/records/AuctionRules.h"
#include "game/world/records/News.h"
#include "game/world/records/Workshop.h"

namespace APIJSON::MESSAGES {

struct MessageUnreadcount {
  int unread = 0;

  FIELDS_DECLARED(MessageUnreadcount)
};

}  // namespace APIJSON::MESSAGES

namespace APIJSON::GIFTS {

struct GiftProfile {
  int id = 0;

  FIELDS_DECLARED(GiftProfile)
};

// giftProfile exists even when nothing is offered, with id 0 by default, so read availability
// first.
struct Gift {
  bool availability = false;
  GIFTS::GiftProfile giftProfile;

  FIELDS_DECLARED(Gift)
};

}  // namespace APIJSON::GIFTS

// What waits for the player: the small numbers and dots on the buttons.
namespace APIJSON::LOADING {

struct CardHolderFree {
  bool hasOneFree = false;

  FIELDS_DECLARED(CardHolderFree)
};

struct Gazette {
  bool isAvailable = false;
  bool hasNewEvent = false;

  FIELDS_DECLARED(Gazette)
};

struct WheelTCGame {
  bool isAllowToPlay = false;
  float multiplierBonus = 0;
  std::vector<float> multiplierList;

  FIELDS_DECLARED(WheelTCGame)
};

struct CockpitASousGame {
  bool isAllowToPlay = false;
  int nbRemainingGames = 0;

  FIELDS_DECLARED(CockpitASousGame)
};

struct AuctionNotifications {
  // A missing list says nothing; an empty one says that there are none.
  std::optional<std::vector<std::uint64_t>> auction;
  // Test the optional before reading the vector: dereferencing a missing one is undefined
  // behaviour, and replacing it with an empty vector would lose the difference.
  std::optional<std::vector<std::uint64_t>> bidding;
  bool hasNewAircraftSold = false;
  bool hasNewAircraftPurchased = false;

  FIELDS_DECLARED(AuctionNotifications)
};

// The records of this header are held by value, so one that was never filled looks the same as one
// filled with defaults.
struct BadgeNotification : GLOBAL::BaseMessage {
  ALLIANCE_WALL::UnreadCount news;
  MESSAGES::MessageUnreadcount messages;
  std::vector<ALERTS::WordOfTheDay> wordOfTheDay;
  CardHolderFree cardHolder;
  ACCOUNT::SPONSORSHIP::SponsorshipProfile sponsorship;
  GIFTS::Gift gift;
  std::vector<OLD_SHOP::WORKSHOP::WorkshopBonus> workshopGifts;
  Gazette gazetteV2;
  bool vizIsFree = false;
  WheelTCGame wheelTCGame;
  CockpitASousGame cockpitASous;
  // Its limits may hold the sentinel of AuctionRules, so ask IsAuctionUnlimited() and
  // IsBiddingUnlimited() before comparing them with a count.
  AuctionRules auctionRules;
  AuctionNotifications auctionNotifications;
  bool isNewAllianceLeader = false;
  std::vector<VOTES::VoteTypeRaw> voteTypes;

  FIELDS_DECLARED(BadgeNotification)
};

}  // namespace APIJSON::LOADING
