/*
 * Declares the records for logins, servers, registration, word filters and sponsorship. Replies
 * derive from GLOBAL::BaseMessage, while the parts nested in them are plain structs.
 * FIELDS_DECLARED goes with a field list in the .cpp, so a new member has to be added in both
 * places. Only AuthenticatedUser has shared state, reached through Instance and SetInstance.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// Logins, game servers and registration.
namespace APIJSON::USER {

struct Premium {
  int status = 0;  // 2: premium
  GLOBAL::DateTime limitDate;

  FIELDS_DECLARED(Premium)
};

struct Maintenance {
  int minMark = 0;
  int maxMark = 0;

  FIELDS_DECLARED(Maintenance)
};

struct Rules {
  Maintenance maintenance;

  FIELDS_DECLARED(Rules)
};

struct AuthenticatedUser : GLOBAL::BaseMessage {
  std::string access_token;
  // A length of time and not a date: 3600 is one hour from the issue of the token.
  int expires_in = 0;  // seconds
  std::string refresh_token;
  int airlineId = 0;
  Premium premium;
  std::string locale;
  bool wordFilter = false;
  std::string gameServer;  // without scheme
  std::string sessionId;
  bool isLockout = false;
  // Starts at 1 and not 0, so multiplying by it changes nothing until a reply sets it.
  int multiplier = 1;
  Rules rules;

  // The latest login or token that was accepted in this run; none before.
  static const Ptr<AuthenticatedUser>& Instance();
  // Replaces the earlier login as a whole; nothing is merged.
  static void SetInstance(const AuthenticatedUser& accepted);

  FIELDS_DECLARED(AuthenticatedUser)
};

struct Server {
  int id = 0;
  std::string name;
  bool recommanded = false;
  int status = 0;

  // Any other status counts as not in maintenance. The same 2 means something else in Premium.
  bool ServerIsInMaintenance() const { return status == 2; }

  FIELDS_DECLARED(Server)
};

struct ServerList : GLOBAL::BaseMessage {
  // GetLog reads through each pointer, so no entry may be null.
  std::vector<Ptr<Server>> serveurList;

  std::string GetLog() const;

  FIELDS_DECLARED(ServerList)
};

// What a new account is made from. Sent as JSON in this order.
struct RegisterData {
  std::string email;
  std::string password;
  std::string locale;
  int gameServerId = 0;
  std::string additionnalData;

  FIELDS_DECLARED(RegisterData)
};

}  // namespace APIJSON::USER

namespace APIJSON::ACCOUNT {

// These replies add no fields to the base message; separate types keep them apart in the code.
struct New_Email : GLOBAL::BaseMessage {};
struct New_Password : GLOBAL::BaseMessage {};

namespace COUPON_CODE {
struct CouponCode : GLOBAL::BaseMessage {};
}  // namespace COUPON_CODE

namespace RESET {
struct Reset : GLOBAL::BaseMessage {};
}  // namespace RESET

namespace DELETE_TOKENS {
struct DeleteTokens : GLOBAL::BaseMessage {};
}  // namespace DELETE_TOKENS

namespace WORDS_FILTERED {

struct Words {
  std::vector<std::string> forbiddenWords;
  // Optional, so a missing list can be told from an empty one.
  std::optional<std::vector<std::string>> badWords;

  FIELDS_DECLARED(Words)
};

struct WordsFiltered : GLOBAL::BaseMessage {
  Words words;

  FIELDS_DECLARED(WordsFiltered)
};

}  // namespace WORDS_FILTERED

namespace SPONSORSHIP {

struct SponsorGain {
  int dollarPerSponsor = 0;

  FIELDS_DECLARED(SponsorGain)
};

struct SponseeGain {
  int dollar = 0;

  FIELDS_DECLARED(SponseeGain)
};

struct News {
  int countNewSponsees = 0;
  // Wider than the gain for one sponsor, since a sum can outgrow an int.
  std::int64_t totalNewGains = 0;

  FIELDS_DECLARED(News)
};

// Gathers the limit and the current number of sponsees, the gains of both sides, and the news.
struct SponsorshipStatus {
  int numberMaxOfSponsees = 0;
  int numberOfSponsees = 0;
  bool isSponsee = false;
  GLOBAL::DateTime endToBeSponsored;
  SponsorGain sponsorGain;
  SponseeGain sponseeGain;
  News news;

  FIELDS_DECLARED(SponsorshipStatus)
};

struct SponsorshipProfile {
  std::string sponsorshipCode;
  SponsorshipStatus sponsorshipStatus;

  FIELDS_DECLARED(SponsorshipProfile)
};

struct Sponsorship : GLOBAL::BaseMessage {
  SponsorshipProfile sponsorshipProfile;

  FIELDS_DECLARED(Sponsorship)
};

struct SponsorAvailability : GLOBAL::BaseMessage {
  std::string p;

  FIELDS_DECLARED(SponsorAvailability)
};

}  // namespace SPONSORSHIP

}  // namespace APIJSON::ACCOUNT
