/*
 * Lists the fields of the alliance records, from the general limits and costs to profiles,
 * members, candidates, roles and routes. Most of it is data only, but two records can also turn
 * their territory number into the territory itself. Both ask the shared DUVContainer at each call
 * and keep no result, so the answer follows what the container holds at that moment. The two
 * differ when nothing is found: the alliance profile logs an error, the country cluster stays
 * silent.
 */
#include "game/world/records/Alliances.h"

#include "game/foundation/logging/Logs.h"
#include "game/world/DUVContainer.h"

namespace APIJSON::ALLIANCE::CV_JSON_Alliance {

// The second argument names the direct base. AlliancesBoardingDeskExitBase gives MyAllianceRaw
// there, so its own list holds just roles and the rest comes from that base. Naming
// GLOBAL::BaseMessage instead would skip the fields in between.
FIELDS_DEFINED(Language, void, id, language)
FIELDS_DEFINED(TransactionCategory, void, id, label, title, image)
FIELDS_DEFINED(Permission, void, id, name, description)
FIELDS_DEFINED(AllianceConfigBase, GLOBAL::BaseMessage, languages, permissions, transactionDollarsCategory,
               membersLimit, rolesLimit, cvcCostName, cvcCostAcronym, cvcCostMinCreateAlliance,
               cvcCostMaxCreateAlliance, nameSizeMin, nameSizeMax, acronymSizeMin, acronymSizeMax, descriptionMax,
               roleCooldownMax)
FIELDS_DEFINED(AllianceProfileRaw, void, id, territoryId, airportId, leaderId, acronym, name, money, pathLogo,
               description, allianceLanguage, visibility, members, lines, uniqueLines, miles, rank, dailyIncome,
               harmony, countRelocation, changeRank, applied, canceled, quit)
FIELDS_DEFINED(DonationRaw, void, milesMax, donationMax, donationRate, spMin, donationThreshold, dollarTax,
               airlineDonations, milesDonations, milesRatioMax, sp)
FIELDS_DEFINED(BonusStatistics, void, weeks, label, value, max)
FIELDS_DEFINED(BonusesRaw, void, hubPriceReduction, statistics, milesPreviousCycle)
FIELDS_DEFINED(RoleUpdateAt, void, date, timezone_type, timezone)
FIELDS_DEFINED(Role, void, name, id, isDefault, countAirlines, permissions, updatedAt)
FIELDS_DEFINED(MyAllianceRaw, GLOBAL::BaseMessage, airlineRoleId, allianceEditCooldown, allianceProfile,
               donationProfile, allianceBonuses)
FIELDS_DEFINED(AlliancesBoardingDeskExitBase, MyAllianceRaw, roles)
FIELDS_DEFINED(AllianceCountBase, GLOBAL::BaseMessage, alliancesCount, applicationsCountOfAlliance,
               invitationsCountOfAirline)
FIELDS_DEFINED(AllianceListBase, GLOBAL::BaseMessage, alliances)
FIELDS_DEFINED(MemberVote, void, participation, total)
FIELDS_DEFINED(Member, void, id, name, miles, uniqueLines, totalLines, incidents, donation, avatarName, currentStars,
               roleId, roleName, dataGenerated, roleCooldown, voteParticipation)
FIELDS_DEFINED(MembersListBase, GLOBAL::BaseMessage, alliance, allianceMemberList, allRolesOfAlliance)
FIELDS_DEFINED(Candidate, void, id, airlineId, description, createdAt, miles, uniqueLines, totalLines, incidents, name,
               avatarName, currentStars)
FIELDS_DEFINED(CandidatesListBase, GLOBAL::BaseMessage, allianceApplicationList)
FIELDS_DEFINED(AllianceCountryClusterRaw, void, territoryId, allianceCount, taxCoef, taxValue, preRelocationPrice,
               hqMiles, hubDiscount)
FIELDS_DEFINED(ClustersByCountriesBase, GLOBAL::BaseMessage, alliancesArroundTheWorld)
FIELDS_DEFINED(LeaderAirline, void, name, picture, stars)
FIELDS_DEFINED(GiveLeadershipBase, GLOBAL::BaseMessage, leaderAirline)
FIELDS_DEFINED(AcronymGenerated, void, acronym)
FIELDS_DEFINED(AcronymGeneratorBase, GLOBAL::BaseMessage, acronyms)
FIELDS_DEFINED(AirlinesRoleCooldown, void, airlineId, timer)
FIELDS_DEFINED(ModifyMemberRoleBase, GLOBAL::BaseMessage, airlinesRoleCooldown)
FIELDS_DEFINED(RoleBase, GLOBAL::BaseMessage, roles)
FIELDS_DEFINED(AirlineAllianceBase, GLOBAL::BaseMessage, alliance)
FIELDS_DEFINED(CancelledApplication, void, id, timeout)
FIELDS_DEFINED(ApplicationsBase, GLOBAL::BaseMessage, pendingApplications, cancelledApplications)
FIELDS_DEFINED(Country, void, id, name)
FIELDS_DEFINED(Countries, void, countries)
FIELDS_DEFINED(AllianceRoute, void, a, b, nb, p)
FIELDS_DEFINED(MyAllianceRoutesBase, GLOBAL::BaseMessage, allianceRoutes)

Ptr<DUV_WORLD::Territory> AllianceProfileRaw::Territory() const {
  // Needs the world data in the container first: a call made before the territory is there finds
  // nothing.
  const auto territory = Single<DUVContainer>().GetTerritoryWithId(territoryId);
  // The miss is logged but doesn't stop the call. The empty pointer is still returned, so callers
  // must test it.
  if (!territory) {
    // The number takes the place of {0}, so a territoryId of 7 ends the message with "id: 7".
    Logs::Alliance.Error().Write(Format("Couldn't find any territory in the DUV container with id: {0}", territoryId));
  }
  return territory;
}

Ptr<DUV_WORLD::Territory> AllianceCountryClusterRaw::Territory() const {
  // Passes the lookup's result on as it is, with no log entry for a miss, so an empty pointer is
  // the caller's only sign of an unknown number.
  return Single<DUVContainer>().GetTerritoryWithId(territoryId);
}

}  // namespace APIJSON::ALLIANCE::CV_JSON_Alliance
