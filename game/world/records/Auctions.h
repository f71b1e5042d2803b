/*
 * Describes the second-hand aircraft market as the server reports it. SimplifiedAuctionProfile is
 * the short form used in lists, and AuctionProfile adds the bid limits for a single auction. Both
 * carry the seller, a winner that may be absent, and an aircraft tied to the catalogue by
 * aircraftListId. The three responses wrap them together with the market totals of the player's
 * own airline.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/world/models/ListFilters.h"
#include "game/world/records/AuctionRules.h"
#include "game/world/records/Events.h"
#include "game/world/records/Staff.h"

// The market of second-hand aircraft.
namespace APIJSON::Auction {

using AuctionDate = GLOBAL::DateTime;

struct AircraftSeats {
  int eco = 0;
  int business = 0;
  int first = 0;

  FIELDS_DECLARED(AircraftSeats)
};

struct AircraftPicture {
  std::string big;

  FIELDS_DECLARED(AircraftPicture)
};

struct AircraftSkin {
  std::uint64_t id = 0;
  std::string name;
  int type = 0;
  AircraftPicture picturePath;

  // Converted from the raw number at each call, so type stays as it was received.
  LiveryTypeExtension::Type SkinType() const { return LiveryTypeExtension::LiveryType(type); }

  FIELDS_DECLARED(AircraftSkin)
};

struct AircraftProfile {
  std::string name;
  AuctionDate purchasedAt;
  AircraftSeats seats;
  int payload = 0;  // tonnes
  float wear = 0;   // percent
  float mark = 0;
  int aircraftListId = 0;  // the model
  bool isClassic = false;
  float consumption = 0;
  float modelWearSpeed = 0;
  std::string wheelPicturePath;
  AircraftSkin skin;
  int rawPrice = 0;

  DateTime PurchasedAt() const { return purchasedAt.GetDateTime(); }
  // Without the model in the catalogue there is none of these.
  Ptr<DUV_MODEL::Model> Model() const;
  std::optional<int> Category() const;
  std::string ModelName() const;

  FIELDS_DECLARED(AircraftProfile)

 private:
  // Not named in the field list, so it is no part of the message; Model() uses it to reach the
  // catalogue entry.
  LinkedRecord<DUV_MODEL::Model> _model;
};

struct AuctionSeller {
  std::uint64_t id = 0;
  std::string name;
  int stars = 0;
  std::string picture;

  FIELDS_DECLARED(AuctionSeller)
};

struct SimplifiedAuctionProfile {
  std::uint64_t id = 0;
  std::int64_t currentPrice = 0;
  std::int64_t binPrice = 0;  // to buy it now
  bool isConcluded = false;
  bool isPurchased = false;
  bool isAirlineSeller = false;
  AuctionDate endDate;
  // A snapshot that does not count down by itself; GetTimeLeftFromServerTime() gives the current
  // value from endDate.
  int timeLeft = 0;  // seconds, when the server replied
  LOADING::AuctionPool sellerPool;
  int countParticipant = 0;
  AuctionSeller seller;
  // May be absent, unlike the seller, so test it before reading its id, as IsAirlineWinner() does.
  Nested<AuctionSeller> winner;
  AircraftProfile aircraft;
  bool airlineHasBid = false;

  DateTime EndDate() const { return endDate.GetDateTime(); }
  int GetTimeLeftFromServerTime() const;  // whole seconds, below 0 after the end
  // Works on the snapshot: 1 is still running, 0 is finished. Once time has passed since the
  // reply, this can still say false although the end date is over.
  bool IsFinished() const { return timeLeft < 1; }
  bool IsAirlineWinner() const;

  FIELDS_DECLARED(SimplifiedAuctionProfile)
};

// Copying one into a plain SimplifiedAuctionProfile drops the three bid fields; pass it by
// reference to keep them.
struct AuctionProfile : SimplifiedAuctionProfile {
  std::int64_t minBidAllowed = 0;
  // Test for -1 before comparing, or a bid of 500 would look too high against it.
  std::int64_t maxBidAllowed = 0;  // -1: any
  std::int64_t airlineCurrentBid = 0;

  FIELDS_DECLARED(AuctionProfile)
};

// What the player's airline does on the market.
struct AuctionAirline {
  std::uint64_t sumOfBidding = 0;
  std::uint64_t sumOfWeekBidding = 0;
  int countOfBidding = 0;
  int countAuction = 0;

  FIELDS_DECLARED(AuctionAirline)
};

struct TotalStats {
  int count = 0;
  // A plain DateTime, whereas endDate and purchasedAt are AuctionDate values read through
  // GetDateTime().
  DateTime last_update;

  FIELDS_DECLARED(TotalStats)
};

struct AuctionListResponse : GLOBAL::BaseMessage {
  std::vector<SimplifiedAuctionProfile> auctions;
  AuctionAirline airlineAuctions;
  TotalStats total;

  FIELDS_DECLARED(AuctionListResponse)
};

// Carries the same auction and airline totals as AuctionResponse, with iata in place of the curve
// and the events.
struct AuctionIATAResponse : GLOBAL::BaseMessage {
  AuctionProfile auction;
  AuctionAirline airlineAuctions;
  IATA::IATAIdleWorker iata;

  FIELDS_DECLARED(AuctionIATAResponse)
};

struct AuctionCurve {
  std::string day;
  std::int64_t value = 0;

  FIELDS_DECLARED(AuctionCurve)
};

struct AuctionResponse : GLOBAL::BaseMessage {
  AuctionProfile auction;
  AuctionAirline airlineAuctions;
  std::vector<AuctionCurve> curve;
  std::vector<EVENT::Event> events;  // an aircraft that was bought is on its way

  FIELDS_DECLARED(AuctionResponse)
};

}  // namespace APIJSON::Auction
