/*
 * Declares the client's own form of the badge summary: nested structs for the larger features and
 * plain fields for the rest. A model is either built by default or filled from a whole reply.
 * Several structs are filled by position in the constructor, so the order of their fields matters:
 * swapping two of the same type here would swap their values without an error.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/world/records/BadgeNotifications.h"

namespace LoadingNotifications {

// What the client keeps of the server's summary. In the default one nothing waits for the player.
struct BadgeNotificationsDataModel {
  struct BadgeNotificationsWordsOfTheDay {
    struct WordOfTheDay {
      int Id = 0;
      std::string Message;
      std::string ImagePath;
      std::string Link;
      bool Read = false;
      bool WebView = false;
      FIELDS_DECLARED(WordOfTheDay)
    };
    std::vector<WordOfTheDay> WordOfTheDays;
    FIELDS_DECLARED(BadgeNotificationsWordsOfTheDay)
  };

  struct BadgeNotificationsSponsorshipProfile {
    int NewSponseesCount = 0;
    std::int64_t TotalNewGains = 0;
    FIELDS_DECLARED(BadgeNotificationsSponsorshipProfile)
  };

  struct BadgeNotificationsGift {
    // Stays at -1 in a default model, so it can be told from an id of 0.
    int Id = -1;
    bool IsAvailable = false;
    FIELDS_DECLARED(BadgeNotificationsGift)
  };

  struct BadgeNotificationsGazette {
    bool IsAvailable = false;
    bool HasNewEvent = false;
    FIELDS_DECLARED(BadgeNotificationsGazette)
  };

  struct BadgeNotificationsWheelTravelCardGame {
    bool IsAllowToPlay = false;
    float MultiplierBonus = 0;
    // The braces make a list with one element, 0, not an empty one. A reply replaces the whole
    // list, so an empty list sent leaves it empty.
    std::vector<float> Multipliers{0};
    FIELDS_DECLARED(BadgeNotificationsWheelTravelCardGame)
  };

  struct BadgeNotificationsSlotCockpitGame {
    bool IsAllowToPlay = false;
    int NumberRemainingGames = 0;
    FIELDS_DECLARED(BadgeNotificationsSlotCockpitGame)
  };

  struct BadgeNotificationsAuctionRules {
    struct AuctionPool {
      int Id = -1;
      int MinStars = 0;
      int MaxStars = 0;
      FIELDS_DECLARED(AuctionPool)
    };
    int MinRaise = 0;
    int MaxRaise = 0;
    int MinAuctionHourDuration = 0;
    int MaxAuctionHourDuration = 0;
    int PutUpFeePercent = 0;
    int PurchaseFeePercent = 0;
    int CountMaxAuction = 0;
    // Unsigned: taking a larger number from it wraps round to a huge one instead of going below 0.
    std::uint64_t MaxSpentInBidSince = 0;
    int MaxBidByDay = 0;
    bool IsAuctionEnabled = false;
    bool IsAuctionUnlocked = false;
    int CountStarsToUnlock = 0;
    // The payload calls it refreshMinTime; the value is copied without conversion.
    int RefreshMinSecondsTime = 0;
    std::vector<AuctionPool> Pools;
    // Kept apart from Pools, so a loop over Pools doesn't meet it.
    AuctionPool AirlinesPool;

    // As the start-up payload holds them, with 0 for the two bounds of the price.
    APIJSON::LOADING::AuctionRules ToReply() const;
    FIELDS_DECLARED(BadgeNotificationsAuctionRules)
  };

  // A missing list and an empty one are different states, and missing is the default: test the
  // optional before reading it.
  struct BadgeNotificationsAuctionNotifications {
    std::optional<std::vector<std::uint64_t>> Auction;  // the player's sales that have ended
    std::optional<std::vector<std::uint64_t>> Bidding;  // and the auctions that he has bid on
    bool HasNewAircraftSold = false;
    bool HasNewAircraftPurchased = false;
    FIELDS_DECLARED(BadgeNotificationsAuctionNotifications)
  };

  struct BadgeNotificationsVoteTypes {
    struct VoteTypeRaw {
      std::string Key;
      std::string Title;
      bool IsAvailable = false;
      FIELDS_DECLARED(VoteTypeRaw)
    };
    std::vector<VoteTypeRaw> VoteTypes;

    static BadgeNotificationsVoteTypes From(const std::vector<APIJSON::VOTES::VoteTypeRaw>& voteTypes);
    FIELDS_DECLARED(BadgeNotificationsVoteTypes)
  };

  BadgeNotificationsDataModel();
  // Explicit, so that a payload never turns into a model unnoticed in a call.
  explicit BadgeNotificationsDataModel(const APIJSON::LOADING::BadgeNotification& reply);

  int NewsUnreadCount = 0;
  int MessagesUnreadCount = 0;
  BadgeNotificationsWordsOfTheDay WordsOfTheDay;
  bool HasOneCardHolderFree = false;
  Nested<BadgeNotificationsSponsorshipProfile> Sponsorship;
  BadgeNotificationsGift Gift;
  // Kept in the payload's own type, unlike the structs around it, so a change to that type reaches
  // the users of this model.
  std::vector<APIJSON::OLD_SHOP::WORKSHOP::WorkshopBonus> WorkshopGifts;
  BadgeNotificationsGazette Gazette;
  bool VizIsFree = false;
  BadgeNotificationsWheelTravelCardGame Wheel;
  BadgeNotificationsSlotCockpitGame SlotCockpit;
  BadgeNotificationsAuctionRules AuctionRules;
  BadgeNotificationsAuctionNotifications AuctionNotifications;
  bool IsNewAllianceLeader = false;
  BadgeNotificationsVoteTypes VoteTypes;

  FIELDS_DECLARED(BadgeNotificationsDataModel)
};

}  // namespace LoadingNotifications
