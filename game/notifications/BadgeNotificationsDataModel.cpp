/*
 * Converts the server's badge summary into the client's model, and the auction rules back into the
 * payload's form. The constructor that takes a reply fills most members in its initialiser list,
 * through RulesFrom and VoteTypes' From where lists need converting, and leaves the words of the
 * day and the sponsorship to its body. ToReply undoes RulesFrom, so the two must change together.
 * Many structs are filled by position and depend on the field order in the header.
 */
#include "game/notifications/BadgeNotificationsDataModel.h"

namespace LoadingNotifications {
namespace {

namespace LOADING = APIJSON::LOADING;
using Summary = BadgeNotificationsDataModel;
using Rules = Summary::BadgeNotificationsAuctionRules;

// Both directions go by position. The client's three fields are all ints, so values put in the
// wrong order would still compile.
Rules::AuctionPool PoolFrom(const LOADING::AuctionPool& pool) { return {pool.key, pool.minStars, pool.maxStars}; }
LOADING::AuctionPool PoolToReply(const Rules::AuctionPool& pool) { return {pool.Id, pool.MinStars, pool.MaxStars}; }

Rules RulesFrom(const LOADING::AuctionRules& sent) {
  // Pools is left out here and filled by the loop below, in the order sent. A rule added to the
  // struct but not to this list would quietly keep its default.
  Rules rules{.MinRaise = sent.minRaise,
              .MaxRaise = sent.maxRaise,
              .MinAuctionHourDuration = sent.minAuctionHourDuration,
              .MaxAuctionHourDuration = sent.maxAuctionHourDuration,
              .PutUpFeePercent = sent.putUpFeePercent,
              .PurchaseFeePercent = sent.purchaseFeePercent,
              .CountMaxAuction = sent.countMaxAuction,
              .MaxSpentInBidSince = sent.maxSpentInBidSince,
              .MaxBidByDay = sent.maxBidByDay,
              .IsAuctionEnabled = sent.isAuctionEnabled,
              .IsAuctionUnlocked = sent.isAuctionUnlocked,
              .CountStarsToUnlock = sent.countStarsToUnlock,
              .RefreshMinSecondsTime = sent.refreshMinTime,
              .AirlinesPool = PoolFrom(sent.airlinePool)};
  for (const LOADING::AuctionPool& pool : sent.pools) rules.Pools.push_back(PoolFrom(pool));
  return rules;
}

}  // namespace

// These lists are kept by hand: a field added in the header isn't in them until it is written here
// too. Inner structs come before the ones that hold them.
FIELDS_DEFINED(Summary::BadgeNotificationsWordsOfTheDay::WordOfTheDay, void, Id, Message, ImagePath, Link, Read,
               WebView)
FIELDS_DEFINED(Summary::BadgeNotificationsWordsOfTheDay, void, WordOfTheDays)
FIELDS_DEFINED(Summary::BadgeNotificationsSponsorshipProfile, void, NewSponseesCount, TotalNewGains)
FIELDS_DEFINED(Summary::BadgeNotificationsGift, void, Id, IsAvailable)
FIELDS_DEFINED(Summary::BadgeNotificationsGazette, void, IsAvailable, HasNewEvent)
FIELDS_DEFINED(Summary::BadgeNotificationsWheelTravelCardGame, void, IsAllowToPlay, MultiplierBonus, Multipliers)
FIELDS_DEFINED(Summary::BadgeNotificationsSlotCockpitGame, void, IsAllowToPlay, NumberRemainingGames)
FIELDS_DEFINED(Rules::AuctionPool, void, Id, MinStars, MaxStars)
FIELDS_DEFINED(Rules, void, MinRaise, MaxRaise, MinAuctionHourDuration, MaxAuctionHourDuration, PutUpFeePercent,
               PurchaseFeePercent, CountMaxAuction, MaxSpentInBidSince, MaxBidByDay, IsAuctionEnabled,
               IsAuctionUnlocked, CountStarsToUnlock, RefreshMinSecondsTime, Pools, AirlinesPool)
FIELDS_DEFINED(Summary::BadgeNotificationsAuctionNotifications, void, Auction, Bidding, HasNewAircraftSold,
               HasNewAircraftPurchased)
FIELDS_DEFINED(Summary::BadgeNotificationsVoteTypes::VoteTypeRaw, void, Key, Title, IsAvailable)
FIELDS_DEFINED(Summary::BadgeNotificationsVoteTypes, void, VoteTypes)
FIELDS_DEFINED(BadgeNotificationsDataModel, void, NewsUnreadCount, MessagesUnreadCount, WordsOfTheDay,
               HasOneCardHolderFree, Sponsorship, Gift, WorkshopGifts, Gazette, VizIsFree, Wheel, SlotCockpit,
               AuctionRules, AuctionNotifications, IsNewAllianceLeader, VoteTypes)

LOADING::AuctionRules Rules::ToReply() const {
  // The counterpart of RulesFrom, field by field. A rule missing here would go out with the
  // payload's default, whatever the model holds.
  LOADING::AuctionRules rules{.minRaise = MinRaise,
                              .maxRaise = MaxRaise,
                              .minAuctionHourDuration = MinAuctionHourDuration,
                              .maxAuctionHourDuration = MaxAuctionHourDuration,
                              .putUpFeePercent = PutUpFeePercent,
                              .purchaseFeePercent = PurchaseFeePercent,
                              .countMaxAuction = CountMaxAuction,
                              .maxSpentInBidSince = MaxSpentInBidSince,
                              .maxBidByDay = MaxBidByDay,
                              .isAuctionEnabled = IsAuctionEnabled,
                              .isAuctionUnlocked = IsAuctionUnlocked,
                              .countStarsToUnlock = CountStarsToUnlock,
                              .refreshMinTime = RefreshMinSecondsTime,
                              .airlinePool = PoolToReply(AirlinesPool)};
  for (const AuctionPool& pool : Pools) rules.pools.push_back(PoolToReply(pool));
  return rules;
}

Summary::BadgeNotificationsVoteTypes Summary::BadgeNotificationsVoteTypes::From(
    const std::vector<APIJSON::VOTES::VoteTypeRaw>& voteTypes) {
  BadgeNotificationsVoteTypes converted;
  // Key and title are both strings, so only their order keeps them apart. An empty list gives an
  // empty result.
  for (const auto& type : voteTypes) converted.VoteTypes.push_back({type.key, type.title, type.isAvailable});
  return converted;
}

// A default model thus has a sponsorship profile, with both counts at 0, whereas one built from a
// reply has it made only when a sponsorship code was sent.
BadgeNotificationsDataModel::BadgeNotificationsDataModel() { Sponsorship.Make(); }

// WordsOfTheDay and Sponsorship are missing from the list because the body fills them: the first
// needs a loop, the second a test.
BadgeNotificationsDataModel::BadgeNotificationsDataModel(const LOADING::BadgeNotification& reply)
    : NewsUnreadCount(reply.news.count),
      MessagesUnreadCount(reply.messages.unread),
      HasOneCardHolderFree(reply.cardHolder.hasOneFree),
      Gift{reply.gift.giftProfile.id, reply.gift.availability},
      WorkshopGifts(reply.workshopGifts),
      Gazette{reply.gazetteV2.isAvailable, reply.gazetteV2.hasNewEvent},
      VizIsFree(reply.vizIsFree),
      Wheel{reply.wheelTCGame.isAllowToPlay, reply.wheelTCGame.multiplierBonus, reply.wheelTCGame.multiplierList},
      SlotCockpit{reply.cockpitASous.isAllowToPlay, reply.cockpitASous.nbRemainingGames},
      AuctionRules(RulesFrom(reply.auctionRules)),
      AuctionNotifications{reply.auctionNotifications.auction, reply.auctionNotifications.bidding,
                           reply.auctionNotifications.hasNewAircraftSold,
                           reply.auctionNotifications.hasNewAircraftPurchased},
      IsNewAllianceLeader(reply.isNewAllianceLeader),
      VoteTypes(BadgeNotificationsVoteTypes::From(reply.voteTypes)) {
  for (const auto& word : reply.wordOfTheDay) {
    // By position again, with three strings in a row: message, image, link.
    WordsOfTheDay.WordOfTheDays.push_back({word.id, word.message, word.image, word.link, word.read, word.webview});
  }
  // This leaves the constructor, not just the sponsorship part. A member filled after this line
  // would be skipped for every reply without a code, so such steps belong above it.
  if (reply.sponsorship.sponsorshipCode.empty()) return;
  const auto& news = reply.sponsorship.sponsorshipStatus.news;
  // Make comes first because the profile doesn't exist yet on this path; the two counts are then
  // set by position.
  Sponsorship.Make() = {news.countNewSponsees, news.totalNewGains};
}

}  // namespace LoadingNotifications
