/*
 * Defines the field lists of the auction records and the few lookups that need the rest of the
 * game: the aircraft model from the catalogue, the server's clock and the player's airline.
 * Category and ModelName both go through Model, so a missing model is logged there and reaches
 * their callers as an empty result.
 */
#include "game/world/records/Auctions.h"

#include "game/foundation/text/Clocks.h"
#include "game/world/DUVContainer.h"
#include "game/world/Doors.h"
#include "game/world/UserInfoContainer.h"

namespace APIJSON::Auction {

// The second argument is the base of a record: AuctionProfile names SimplifiedAuctionProfile and
// so lists just its own three fields.
FIELDS_DEFINED(AircraftSeats, void, eco, business, first)
FIELDS_DEFINED(AircraftPicture, void, big)
FIELDS_DEFINED(AircraftSkin, void, id, name, type, picturePath)
FIELDS_DEFINED(AircraftProfile, void, name, purchasedAt, seats, payload, wear, mark, aircraftListId, isClassic,
               consumption, modelWearSpeed, wheelPicturePath, skin, rawPrice)
FIELDS_DEFINED(AuctionSeller, void, id, name, stars, picture)
FIELDS_DEFINED(SimplifiedAuctionProfile, void, id, currentPrice, binPrice, isConcluded, isPurchased, isAirlineSeller,
               endDate, timeLeft, sellerPool, countParticipant, seller, winner, aircraft, airlineHasBid)
FIELDS_DEFINED(AuctionProfile, SimplifiedAuctionProfile, minBidAllowed, maxBidAllowed, airlineCurrentBid)
FIELDS_DEFINED(AuctionAirline, void, sumOfBidding, sumOfWeekBidding, countOfBidding, countAuction)
FIELDS_DEFINED(TotalStats, void, count, last_update)
FIELDS_DEFINED(AuctionListResponse, GLOBAL::BaseMessage, auctions, airlineAuctions, total)
FIELDS_DEFINED(AuctionIATAResponse, GLOBAL::BaseMessage, auction, airlineAuctions, iata)
FIELDS_DEFINED(AuctionCurve, void, day, value)
FIELDS_DEFINED(AuctionResponse, GLOBAL::BaseMessage, auction, airlineAuctions, curve, events)

Ptr<DUV_MODEL::Model> AircraftProfile::Model() const {
  const auto model = _model.Or([this] { return Single<DUVContainer>().GetModelWithId(aircraftListId); });
  // A missing model is logged at each call that fails to find it, and the null pointer is still
  // returned, so callers must test it.
  if (!model) Doors::LogToCrashReporter(Format("Model not found with id : {0}", aircraftListId));
  return model;
}

std::optional<int> AircraftProfile::Category() const {
  const auto model = Model();
  // nullopt keeps a missing model apart from a category whose number is 0.
  return model ? std::optional(model->Category()) : std::nullopt;
}

std::string AircraftProfile::ModelName() const {
  const auto model = Model();
  return model ? model->n : "";
}

int SimplifiedAuctionProfile::GetTimeLeftFromServerTime() const {
  // End minus server time, worked out anew at each call: an end 90 seconds ahead gives 90, one
  // that passed 5 seconds ago gives -5.
  return Engine::ToInt32((EndDate() - Single<ServerTime>().Time()).TotalSeconds());
}

bool SimplifiedAuctionProfile::IsAirlineWinner() const {
  const auto& airline = Single<UserInfoContainer>().Airline().Value();
  // The winner, the airline and its profile may each be absent, so all are tested before an id is
  // read, and the answer is then false. std::cmp_equal compares the ids by value even if one is
  // signed, so a negative id cannot match a huge unsigned one.
  return winner && airline && airline->profile && std::cmp_equal(winner->id, airline->profile->id);
}

}  // namespace APIJSON::Auction
