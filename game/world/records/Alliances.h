#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/ClusterCoordinates.h"
#include "game/world/records/Airports.h"

// Alliances: groups of airlines with a director, roles and a treasury.
namespace APIJSON::ALLIANCE::CV_JSON_Alliance {

struct Language {
  int id = 0;
  std::string language;

  FIELDS_DECLARED(Language)
};

// Of the treasury's history.
struct TransactionCategory {
  int id = 0;
  std::string label;
  std::string title;
  std::string image;

  FIELDS_DECLARED(TransactionCategory)
};

// A right that a role can hold.
struct Permission {
  int id = 0;
  std::string name;  // "kick"; AlliancesRight has them all
  std::string description;

  FIELDS_DECLARED(Permission)
};

// The server's rules.
struct AllianceConfigBase : GLOBAL::BaseMessage {
  std::vector<Language> languages;
  std::vector<Permission> permissions;
  std::vector<TransactionCategory> transactionDollarsCategory;
  int membersLimit = 0;
  int rolesLimit = 0;
  int cvcCostName = 0;  // coins for a change of it
  int cvcCostAcronym = 0;
  int cvcCostMinCreateAlliance = 0;
  int cvcCostMaxCreateAlliance = 0;
  int nameSizeMin = 0;
  int nameSizeMax = 0;
  int acronymSizeMin = 0;
  int acronymSizeMax = 0;
  int descriptionMax = 0;
  int roleCooldownMax = 0;  // between two changes of a member's role

  FIELDS_DECLARED(AllianceConfigBase)
};

// What everybody may know of an alliance. Without an id it is none.
struct AllianceProfileRaw {
  int id = 0;
  int territoryId = 0;  // of the headquarters, like the airport
  int airportId = 0;
  int leaderId = 0;
  std::string acronym;
  std::string name;
  std::int64_t money = 0;
  std::string pathLogo;
  std::string description;
  Language allianceLanguage;
  std::string visibility;  // "public", "private"
  int members = 0;
  int lines = 0;
  int uniqueLines = 0;  // flown by one member only
  std::int64_t miles = 0;
  int rank = 0;
  std::int64_t dailyIncome = 0;
  float harmony = 0;
  int countRelocation = 0;
  int changeRank = 0;
  bool applied = false;  // by the player
  int canceled = 0;
  int quit = 0;

  bool IsPublic() const { return visibility == "public"; }
  Ptr<DUV_WORLD::Territory> Territory() const;

  FIELDS_DECLARED(AllianceProfileRaw)
};

struct DonationRaw {
  std::int64_t milesMax = 0;
  int donationMax = 0;
  float donationRate = 0;
  std::int64_t spMin = 0;
  int donationThreshold = 0;
  float dollarTax = 0;
  int airlineDonations = 0;
  std::int64_t milesDonations = 0;
  float milesRatioMax = 0;
  std::int64_t sp = 0;

  FIELDS_DECLARED(DonationRaw)
};

struct BonusStatistics {
  int weeks = 0;
  std::string label;
  int value = 0;
  int max = 0;

  FIELDS_DECLARED(BonusStatistics)
};

struct BonusesRaw {
  float hubPriceReduction = 0;
  std::vector<BonusStatistics> statistics;
  std::int64_t milesPreviousCycle = 0;

  FIELDS_DECLARED(BonusesRaw)
};

struct RoleUpdateAt {
  std::string date;
  int timezone_type = 0;
  std::string timezone;

  FIELDS_DECLARED(RoleUpdateAt)
};

struct Role {
  std::string name;
  int id = -1;  // 0: the director
  bool isDefault = false;
  int countAirlines = 0;  // members who hold it
  std::vector<Permission> permissions;
  RoleUpdateAt updatedAt;

  bool IsDefaultAndNotDirector() const { return isDefault && id != 0; }

  FIELDS_DECLARED(Role)
};

struct MyAllianceRaw : GLOBAL::BaseMessage {
  int airlineRoleId = 0;
  int allianceEditCooldown = 0;  // seconds until the profile can be edited again
  AllianceProfileRaw allianceProfile;
  DonationRaw donationProfile;
  BonusesRaw allianceBonuses;

  FIELDS_DECLARED(MyAllianceRaw)
};

// After founding or joining one.
struct AlliancesBoardingDeskExitBase : MyAllianceRaw {
  std::vector<Role> roles;

  FIELDS_DECLARED(AlliancesBoardingDeskExitBase)
};

struct AllianceCountBase : GLOBAL::BaseMessage {
  int alliancesCount = 0;
  int applicationsCountOfAlliance = 0;
  int invitationsCountOfAirline = 0;

  FIELDS_DECLARED(AllianceCountBase)
};

struct AllianceListBase : GLOBAL::BaseMessage {
  std::vector<AllianceProfileRaw> alliances;

  FIELDS_DECLARED(AllianceListBase)
};

struct MemberVote {
  int participation = 0;
  int total = 0;

  FIELDS_DECLARED(MemberVote)
};

struct Member {
  int id = 0;
  std::string name;
  int miles = 0;
  int uniqueLines = 0;
  int totalLines = 0;
  int incidents = 0;
  int donation = 0;
  std::string avatarName;
  int currentStars = 0;
  int roleId = 0;  // 0: the director
  std::string roleName;
  bool dataGenerated = false;
  GLOBAL::DateTime roleCooldown;  // the last change of the role
  MemberVote voteParticipation;
  int AllianceId = 0;  // not of the reply: whoever knows it sets it

  DateTime LastEditRole() const { return roleCooldown ? roleCooldown.GetDateTime() : DateTime::Min(); }

  FIELDS_DECLARED(Member)
};

struct MembersListBase : GLOBAL::BaseMessage {
  AllianceProfileRaw alliance;
  std::vector<Member> allianceMemberList;
  std::vector<Role> allRolesOfAlliance;

  FIELDS_DECLARED(MembersListBase)
};

// An application to the player's alliance.
struct Candidate {
  int id = 0;  // of the application, not of the airline
  int airlineId = 0;
  std::string description;
  GLOBAL::DateTime createdAt;
  int miles = 0;
  int uniqueLines = 0;
  int totalLines = 0;
  int incidents = 0;
  std::string name;
  std::string avatarName;
  int currentStars = 0;

  bool SameAs(const Candidate& other) const { return airlineId == other.airlineId; }

  FIELDS_DECLARED(Candidate)
};

struct CandidatesListBase : GLOBAL::BaseMessage {
  std::vector<Candidate> allianceApplicationList;

  FIELDS_DECLARED(CandidatesListBase)
};

// The alliances of one territory.
struct AllianceCountryClusterRaw : Clusters::IClusterCoordinates {
  int territoryId = 0;
  int allianceCount = 0;
  float taxCoef = 0;
  std::int64_t taxValue = 0;
  std::int64_t preRelocationPrice = 0;
  std::int64_t hqMiles = 0;
  int hubDiscount = 0;  // percent

  AllianceCountryClusterRaw() = default;
  explicit AllianceCountryClusterRaw(const DUV_WORLD::Territory& territory) : territoryId(territory.id) {}

  Ptr<DUV_WORLD::Territory> Territory() const;
  float GetLat() const override { return Territory() ? Territory()->lt : 0; }
  float GetLong() const override { return Territory() ? Territory()->lg : 0; }

  FIELDS_DECLARED(AllianceCountryClusterRaw)
};

struct ClustersByCountriesBase : GLOBAL::BaseMessage {
  std::vector<AllianceCountryClusterRaw> alliancesArroundTheWorld;

  FIELDS_DECLARED(ClustersByCountriesBase)
};

struct LeaderAirline {
  std::string name;
  std::string picture;
  int stars = 0;

  FIELDS_DECLARED(LeaderAirline)
};

struct GiveLeadershipBase : GLOBAL::BaseMessage {
  LeaderAirline leaderAirline;

  FIELDS_DECLARED(GiveLeadershipBase)
};

struct AcronymGenerated {
  std::string acronym;

  FIELDS_DECLARED(AcronymGenerated)
};

struct AcronymGeneratorBase : GLOBAL::BaseMessage {
  std::vector<AcronymGenerated> acronyms;

  FIELDS_DECLARED(AcronymGeneratorBase)
};

struct AirlinesRoleCooldown {
  int airlineId = 0;
  int timer = 0;  // until the role can be changed again

  FIELDS_DECLARED(AirlinesRoleCooldown)
};

struct ModifyMemberRoleBase : GLOBAL::BaseMessage {
  std::vector<AirlinesRoleCooldown> airlinesRoleCooldown;

  FIELDS_DECLARED(ModifyMemberRoleBase)
};

struct RoleBase : GLOBAL::BaseMessage {
  std::vector<Role> roles;

  FIELDS_DECLARED(RoleBase)
};

struct AirlineAllianceBase : GLOBAL::BaseMessage {
  AllianceProfileRaw alliance;

  FIELDS_DECLARED(AirlineAllianceBase)
};

struct CancelledApplication {
  int id = 0;
  GLOBAL::DateTime timeout;

  FIELDS_DECLARED(CancelledApplication)
};

struct ApplicationsBase : GLOBAL::BaseMessage {
  std::vector<int> pendingApplications;
  CancelledApplication cancelledApplications;

  FIELDS_DECLARED(ApplicationsBase)
};

struct Country {
  int id = 0;
  std::string name;

  FIELDS_DECLARED(Country)
};

struct Countries {
  std::vector<Country> countries;

  FIELDS_DECLARED(Countries)
};

// One route between two airports, whoever flies it.
struct AllianceRoute {
  int a = 0;
  int b = 0;
  int nb = 0;      // members who fly it
  bool p = false;  // the player does

  FIELDS_DECLARED(AllianceRoute)
};

struct MyAllianceRoutesBase : GLOBAL::BaseMessage {
  std::vector<AllianceRoute> allianceRoutes;

  FIELDS_DECLARED(MyAllianceRoutesBase)
};

}  // namespace APIJSON::ALLIANCE::CV_JSON_Alliance
