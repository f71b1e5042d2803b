/*
 * Lists the fields of the account records and keeps the accepted login. The login lives in one
 * shared holder: SetInstance fills it and Instance reads it from anywhere in the program, so a
 * login must be set before its fields are used.
 */
#include "game/world/records/Account.h"

namespace APIJSON::USER {

// The second argument names the base struct, or void where there is none.
FIELDS_DEFINED(Premium, void, status, limitDate)
FIELDS_DEFINED(Maintenance, void, minMark, maxMark)
FIELDS_DEFINED(Rules, void, maintenance)
FIELDS_DEFINED(AuthenticatedUser, GLOBAL::BaseMessage, access_token, expires_in, refresh_token, airlineId, premium,
               locale, wordFilter, gameServer, sessionId, isLockout, multiplier, rules)
FIELDS_DEFINED(Server, void, id, name, recommanded, status)
FIELDS_DEFINED(ServerList, GLOBAL::BaseMessage, serveurList)
FIELDS_DEFINED(RegisterData, void, email, password, locale, gameServerId, additionnalData)

namespace {

struct Login {
  // Null until the first SetInstance, so readers have to check it.
  Ptr<AuthenticatedUser> user;
};

}  // namespace

const Ptr<AuthenticatedUser>& AuthenticatedUser::Instance() { return Single<Login>().user; }
// Stores a copy in a new object, so later changes to the argument don't reach the stored login.
void AuthenticatedUser::SetInstance(const AuthenticatedUser& accepted) {
  Single<Login>().user = Make<AuthenticatedUser>(accepted);
}

std::string ServerList::GetLog() const {
  if (serveurList.empty()) return "No server found";
  std::string text;
  // One line for each server, such as "Server name: Alpha with ID 3".
  for (const auto& server : serveurList) text += Format("Server name: {0} with ID {1}\n", server->name, server->id);
  return text;
}

}  // namespace APIJSON::USER

namespace APIJSON::ACCOUNT::WORDS_FILTERED {

FIELDS_DEFINED(Words, void, forbiddenWords, badWords)
FIELDS_DEFINED(WordsFiltered, GLOBAL::BaseMessage, words)

}  // namespace APIJSON::ACCOUNT::WORDS_FILTERED

namespace APIJSON::ACCOUNT::SPONSORSHIP {

FIELDS_DEFINED(SponsorGain, void, dollarPerSponsor)
FIELDS_DEFINED(SponseeGain, void, dollar)
FIELDS_DEFINED(News, void, countNewSponsees, totalNewGains)
FIELDS_DEFINED(SponsorshipStatus, void, numberMaxOfSponsees, numberOfSponsees, isSponsee, endToBeSponsored, sponsorGain,
               sponseeGain, news)
FIELDS_DEFINED(SponsorshipProfile, void, sponsorshipCode, sponsorshipStatus)
FIELDS_DEFINED(Sponsorship, GLOBAL::BaseMessage, sponsorshipProfile)
FIELDS_DEFINED(SponsorAvailability, GLOBAL::BaseMessage, p)

}  // namespace APIJSON::ACCOUNT::SPONSORSHIP
