#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/foundation/text/Currency.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/world/models/AirlineServices.h"
#include "game/world/models/Purchases.h"
#include "game/world/models/Seats.h"
#include "game/world/records/AllianceMoney.h"
#include "game/world/records/Alliances.h"

namespace AlliancesConstants {

// Roles that every alliance has, and the one that is being made.
inline constexpr int LeaderId = 0;
inline constexpr int DefaultId = -1;
inline constexpr int NewRoleId = -2;

inline constexpr int PublicId = 0;
inline constexpr int PrivateId = 1;
inline constexpr const char* Public = "public";
inline constexpr const char* Private = "private";

inline constexpr int CreateStepsCount = 3;
inline constexpr int MaxMembers = 50;
inline constexpr int AutomaticMarketingCampaignRevealCardsDelayInSecond = 1;
inline constexpr int MaxMarketingCampaignCardReward = 4;
inline constexpr int ChooseAMemberDropdownID = -1;  // the entry that asks to choose one

}  // namespace AlliancesConstants

// What the alliance screens show. Where there is an IsLoading, an empty one stands in a list for an item that is still
// on its way.
namespace Models::Alliance {

namespace CV_JSON_Alliance = APIJSON::ALLIANCE::CV_JSON_Alliance;
using APIJSON::DUV_WORLD::Territory;
using Vudide::LocalizedString;

struct Permission {
  int Id = 0;
  std::string Name;
  LocalizedString Description;

  explicit Permission(const CV_JSON_Alliance::Permission& raw)
      : Id(raw.id), Name(raw.name), Description(LocalizedString::FromText(raw.description)) {}
  bool operator==(const Permission&) const = default;
};

// Lists, members and selections share it.
struct Role {
  int Id = AlliancesConstants::NewRoleId;
  LocalizedString Name;
  int Count = 0;  // members who hold it
  bool IsDefault = false;
  std::vector<Permission> Permissions;
  DateTime UpdatedAt;  // local

  Role() = default;
  Role(int id, const std::string& name) : Id(id), Name(LocalizedString::FromText(name)) {}
  // A date that can't be read throws std::invalid_argument.
  explicit Role(const CV_JSON_Alliance::Role& raw);

  bool IsDirector() const { return IsDefault && Id == AlliancesConstants::LeaderId; }
  bool IsBaseRole() const { return IsDefault && Id == AlliancesConstants::DefaultId; }
  bool IsDefaultAndNotDirector() const { return IsDefault && Id != AlliancesConstants::LeaderId; }

  bool SameAs(const Role& other) const { return Id == other.Id; }
  bool operator==(const Role&) const = default;
  ENTRIES(Role, void, Id, Name, Count, IsDefault)
};

// What a gift of alliance dollars is worth.
struct Donation {
  Models::Miles MilesMax;
  int DonationMax = 0;
  float DonationRate = 0;
  std::int64_t SPMin = 0;
  int DonationThreshold = 0;
  float DollarTax = 0;  // the share that is kept
  int AirlineDonations = 0;
  Models::Miles MilesDonations;
  float MilesRatioMax = 0;
  std::int64_t SP = 0;

  Donation() = default;
  explicit Donation(const CV_JSON_Alliance::DonationRaw& donation);

  Models::Miles GetMilesEquivalent(std::int64_t donationInDollars) const;
  bool operator==(const Donation&) const = default;
};

// The alliances of one country or region.
struct AlliancesCountryCluster : Clusters::IClusterCoordinates {
  int AllianceCount = 0;
  float TaxCoef = 0;
  std::int64_t TaxValue = 0;  // alliance dollars a day
  std::int64_t PreRelocationPrice = 0;
  std::int64_t HQMiles = 0;
  int HubDiscount = 0;  // percent
  int TerritoryId = 0;
  Ptr<Alliance::Territory> Territory;  // may be none

  explicit AlliancesCountryCluster(const CV_JSON_Alliance::AllianceCountryClusterRaw& raw);
  explicit AlliancesCountryCluster(const Ptr<Alliance::Territory>& territory)
      : TerritoryId(territory->id), Territory(territory) {}

  float GetLatitude() const { return Territory ? Territory->lt : 0; }
  float GetLongitude() const { return Territory ? Territory->lg : 0; }
  float GetLat() const override { return GetLatitude(); }
  float GetLong() const override { return GetLongitude(); }
  bool SameAs(const AlliancesCountryCluster& other) const { return TerritoryId == other.TerritoryId; }
  ENTRIES(AlliancesCountryCluster, void, AllianceCount, TaxCoef, TaxValue, PreRelocationPrice, HQMiles, HubDiscount,
          TerritoryId, Territory)
};

struct AllianceProfile {
  bool IsLoading = true;
  std::int64_t Id = 0;
  bool IsAirlineAlliance = false;  // the player's own
  AlliancesDollars Treasury;
  std::pair<std::string, std::string> AcronymAndName;
  LocalizedString Description;
  Ptr<Alliance::Territory> Territory;  // of the headquarters; none when the world doesn't know it
  int AirportID = 0;
  ::FlagPath FlagPath;
  bool IsPublic = false;
  AlliancesMembersCount MembersCount;
  AlliancesRoutesCount TotalRoutes;
  AlliancesRoutesCount UniqueRoutes;
  Models::Miles Miles;
  int Rank = 0;
  int ChangeRank = 0;
  float HarmonyRatio = 0;
  int RelocationCount = 0;
  bool Applied = false;  // by the player
  int Canceled = 0;      // seconds until he may apply again
  int LanguageID = 0;
  LocalizedString PreferredLanguage;

  AllianceProfile() = default;
  AllianceProfile(const CV_JSON_Alliance::AllianceProfileRaw& profile, bool isAirlineAlliance);

  const std::string& Acronym() const { return AcronymAndName.first; }
  const std::string& Name() const { return AcronymAndName.second; }

  bool SameAs(const AllianceProfile& other) const { return Id == other.Id; }
  ENTRIES(AllianceProfile, void, IsLoading, Id, IsAirlineAlliance, Treasury, AcronymAndName, Acronym, Name, Description,
          Territory, AirportID, FlagPath, IsPublic, MembersCount, TotalRoutes, UniqueRoutes, Miles, Rank, ChangeRank,
          HarmonyRatio, Applied, PreferredLanguage)
};

// The player's own one.
struct MyAllianceProfile : AllianceProfile {
  Alliance::Donation Donation;
  Models::Services Services;
  int EditCooldown = 0;  // seconds from IRLDateTime
  DateTime IRLDateTime;
  int AirlineRoleID = 0;  // the player's
  Models::Miles WeeklyMiles;
  // Known with the cluster of the headquarters.
  Models::Miles TerritoryMiles;
  float SubsidiesPercentage = 0;
  AlliancesDollars DailyTax;

  explicit MyAllianceProfile(const CV_JSON_Alliance::MyAllianceRaw& data);
  // After founding or joining it.
  explicit MyAllianceProfile(const CV_JSON_Alliance::AlliancesBoardingDeskExitBase& data);
  MyAllianceProfile With(const AlliancesCountryCluster& headquarters) const;

  std::optional<Service> GetService(ServicesCharacteristics service) const;
  DateTime GetEditionReadyDateTime() const { return IRLDateTime.AddSeconds(EditCooldown); }
  float SubsidiesRatio() const { return SubsidiesPercentage / 100; }  // as views take it

  ENTRIES(MyAllianceProfile, AllianceProfile, Services, WeeklyMiles, TerritoryMiles, DailyTax,
          (SubsidiesRatio, "SubsidiesPercentage"))
};

// One line of the treasury's history.
struct FinanceHistory {
  bool IsLoading = true;
  std::int64_t Id = 0;
  int Index = 0;
  std::optional<DateTimeModel> DateTime;
  LocalizedString Title;
  AlliancesDollars Amount;
  LocalizedString DetailName;
  std::string ImagePath;

  FinanceHistory() = default;
  FinanceHistory(const CV_JSON_Alliance::AllianceFinanceHistoryElement& entry,
                 const CV_JSON_Alliance::TransactionCategory& category, int index);

  bool SameAs(const FinanceHistory& other) const { return Id == other.Id; }
  ENTRIES(FinanceHistory, void, IsLoading, Id, Index, DateTime, Title, Amount, DetailName, ImagePath)
};

// An airline that has applied to the player's alliance.
struct Candidate {
  bool IsLoading = true;
  Models::UserID UserID;
  Models::UserID ApplicationUserID;  // what accepting and refusing ask for
  LocalizedString Description;
  Models::Miles Miles;
  AlliancesRoutesCount UniqueRoutes;
  AlliancesRoutesCount TotalRoutes;
  int MonthlyIncidentsRatio = 0;
  LocalizedString UserName;
  std::string AvatarName;
  int Stars = 0;
  std::optional<DateTimeModel> Date;

  Candidate() = default;
  explicit Candidate(const CV_JSON_Alliance::Candidate& data);

  bool UserProfileWings() const { return false; }

  bool SameAs(const Candidate& other) const { return UserID == other.UserID; }
  ENTRIES(Candidate, void, IsLoading, UserID, ApplicationUserID, Description, Miles, UniqueRoutes, TotalRoutes,
          MonthlyIncidentsRatio, UserName, AvatarName, Stars, UserProfileWings, Date)
};

struct Member {
  bool IsLoading = true;
  Models::UserID UserID;
  LocalizedString UserName;
  std::string AvatarName;
  int Stars = 0;
  Ptr<Alliance::Role> Role;  // known in the player's own alliance
  LocalizedString RoleName;
  DateTime LastEditRole;  // when the role was changed last
  AlliancesDollars Donation;
  AlliancesRoutesCount TotalRoutes;
  AlliancesRoutesCount UniqueRoutes;
  Models::Miles Miles;
  std::pair<int, int> Votes;  // taken part in, of all
  int MonthlyIncidentsRatio = 0;
  bool UserProfileWings = false;  // he is in the player's alliance

  Member() = default;
  Member(const CV_JSON_Alliance::Member& raw, bool isInMyAlliance, const Ptr<Alliance::Role>& role);

  bool UseSpecialBackground() const;  // it is the player
  Member CopyWithDifferentRole(const Ptr<Alliance::Role>& role, const DateTime& lastEditTime) const;
  bool SameAs(const Member& other) const { return UserID == other.UserID; }
  ENTRIES(Member, void, IsLoading, UserID, UserName, AvatarName, Stars, RoleName, Donation, TotalRoutes, UniqueRoutes,
          Miles, Votes, MonthlyIncidentsRatio, UserProfileWings, UseSpecialBackground)
};

}  // namespace Models::Alliance

// A right that roles can hold, as the server names it.
class AlliancesRight {
 public:
  enum class Rights {
    MANAGE_ROLE,
    KICK,
    WRITE_IMPORTANT_MESSAGE,
    MANAGE_APPLICATION,
    EDIT_PROFILE,
    CAST_VOTE,
    MANAGE_FLEET,
    UNKNOWN = std::numeric_limits<int>::min()
  };

  explicit AlliancesRight(const Models::Alliance::Permission& permission);
  static Rights GetRightFromPermission(const Models::Alliance::Permission& permission);

  int Id;
  std::string Name;
  std::string Description;
  Rights Right;

  bool SameAs(const AlliancesRight& other) const { return Id == other.Id; }
  bool operator==(const AlliancesRight&) const = default;
  ENTRIES(AlliancesRight, void, Id, Name, Description)
};
ENUM_NAMES(AlliancesRight::Rights, MANAGE_ROLE, KICK, WRITE_IMPORTANT_MESSAGE, MANAGE_APPLICATION, EDIT_PROFILE,
           CAST_VOTE, MANAGE_FLEET, UNKNOWN)

// The director's role: one for all alliances. Its rights are all those that the server knows.
struct DirectorRole {
  static const Ptr<Models::Alliance::Role>& Instance();
};

namespace RolesExtensions {

using Models::Alliance::Role;

// Without a role, or a role without rights: none.
bool HasRight(const Ptr<Role>& role, AlliancesRight::Rights right);
inline bool IsLeader(const Ptr<Role>& role) { return role && role->Id == AlliancesConstants::LeaderId; }
bool CanEditOtherPlayerRole(const Ptr<Role>& role, const Models::Alliance::Member& other);

}  // namespace RolesExtensions
