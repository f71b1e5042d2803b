/*
 * Builds the alliance models from the server's records and holds the rules that need more than a
 * copy: what a donation earns in miles, what a headquarters adds to the player's alliance, and
 * which rights a role gives. Updates such as With and CopyWithDifferentRole return changed copies
 * and leave the original as it was. Rights are matched by the permission's name, and the checks in
 * RolesExtensions build on that match.
 */
#include "game/world/models/Alliances.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "game/foundation/text/Dates.h"
#include "game/world/AirlineInfo.h"

namespace Models::Alliance {

namespace {

// Throwing here stops the Role from being constructed, so no role exists with a made-up date.
DateTime ReadUpdate(const std::string& date) {
  const auto update = CVTools::ReadDateTime(date);
  if (!update) throw std::invalid_argument("The date of a role can't be read: " + date);
  return update->ToLocal();
}

}  // namespace

Role::Role(const CV_JSON_Alliance::Role& raw)
    : Id(raw.id),
      Name(LocalizedString::FromText(raw.name)),
      Count(raw.countAirlines),
      IsDefault(raw.isDefault),
      Permissions(raw.permissions.begin(), raw.permissions.end()),
      UpdatedAt(ReadUpdate(raw.updatedAt.date)) {}

Donation::Donation(const CV_JSON_Alliance::DonationRaw& donation)
    : MilesMax{donation.milesMax},
      DonationMax(donation.donationMax),
      DonationRate(donation.donationRate),
      SPMin(donation.spMin),
      DonationThreshold(donation.donationThreshold),
      DollarTax(donation.dollarTax),
      AirlineDonations(donation.airlineDonations),
      MilesDonations{donation.milesDonations},
      MilesRatioMax(donation.milesRatioMax),
      SP(donation.sp) {}

// The better of two ratios, capped at 1, is applied to MilesMax. With a rate of 0.5, SP 4000,
// SPMin 1000, DonationMax 1000 and MilesMax 800, a gift of 500 gives 500 / 2000 = 0.25 and so 200
// miles. A gift of 1000 reaches the maximum, so its ratio is 1 instead of 0.5 and it earns all
// 800.
Models::Miles Donation::GetMilesEquivalent(std::int64_t donationInDollars) const {
  // A zero DonationMax must be caught here, since the integer division below would be undefined.
  if (DonationRate == 0 || DonationMax == 0 || donationInDollars == 0) return {};
  // In single precision and whole multiples of the maximum, as the server reckons.
  const float profitRatio =
      static_cast<float>(donationInDollars) / (DonationRate * static_cast<float>(std::max(SP, SPMin)));
  // The division is done in integers before the cast, so anything below DonationMax counts as 0
  // and only the profit ratio matters.
  const auto maximumRatio = static_cast<float>(donationInDollars / DonationMax);
  // Gifts beyond the full ratio earn no further miles.
  const float ratio = std::min(std::max(profitRatio, maximumRatio), 1.F);
  // In the default rounding mode halves go to the even number, so 2.5 becomes 2 and 3.5 becomes 4.
  return {Engine::ToInt64(std::nearbyint(ratio * static_cast<float>(MilesMax.Value)))};
}

AlliancesCountryCluster::AlliancesCountryCluster(const CV_JSON_Alliance::AllianceCountryClusterRaw& raw)
    : AllianceCount(raw.allianceCount),
      TaxCoef(raw.taxCoef),
      TaxValue(raw.taxValue),
      PreRelocationPrice(raw.preRelocationPrice),
      HQMiles(raw.hqMiles),
      HubDiscount(raw.hubDiscount),
      TerritoryId(raw.territoryId),
      Territory(raw.Territory()) {}

// FlagPath reads the Territory member, which is ready by then because it is declared earlier in
// the struct; members are initialised in the order of declaration, not of this list.
AllianceProfile::AllianceProfile(const CV_JSON_Alliance::AllianceProfileRaw& profile, bool isAirlineAlliance)
    : IsLoading(false),
      Id(profile.id),
      IsAirlineAlliance(isAirlineAlliance),
      Treasury(profile.money),
      AcronymAndName(profile.acronym, profile.name),
      Description(LocalizedString::FromText(profile.description)),
      Territory(profile.Territory()),
      AirportID(profile.airportId),
      FlagPath{Territory ? Territory->f : ""},
      IsPublic(profile.IsPublic()),
      MembersCount{profile.members},
      TotalRoutes{profile.lines},
      UniqueRoutes{profile.uniqueLines},
      Miles{profile.miles},
      Rank(profile.rank),
      ChangeRank(profile.changeRank),
      HarmonyRatio(profile.harmony),
      RelocationCount(profile.countRelocation),
      Applied(profile.applied),
      Canceled(profile.canceled),
      LanguageID(profile.allianceLanguage.id),
      PreferredLanguage(LocalizedString::FromText(profile.allianceLanguage.language)) {}

// TerritoryMiles, SubsidiesPercentage and DailyTax keep their defaults here until With fills them
// in a copy.
MyAllianceProfile::MyAllianceProfile(const CV_JSON_Alliance::MyAllianceRaw& data)
    : AllianceProfile(data.allianceProfile, true),
      Donation(data.donationProfile),
      Services(data.allianceBonuses.statistics),
      EditCooldown(data.allianceEditCooldown),
      IRLDateTime(data.GetIrlDateTime()),
      AirlineRoleID(data.airlineRoleId),
      WeeklyMiles{data.allianceBonuses.milesPreviousCycle} {}

MyAllianceProfile::MyAllianceProfile(const CV_JSON_Alliance::AlliancesBoardingDeskExitBase& data)
    : MyAllianceProfile(static_cast<const CV_JSON_Alliance::MyAllianceRaw&>(data)) {
  // The delegated constructor has just filled in the previous cycle's miles, so they are cleared
  // afterwards.
  WeeklyMiles = {};
}

// The subsidy stays a percentage: a HubDiscount of 15 is stored as 15, and SubsidiesRatio turns it
// into 0.15.
MyAllianceProfile MyAllianceProfile::With(const AlliancesCountryCluster& headquarters) const {
  MyAllianceProfile changed = *this;
  changed.TerritoryMiles = {headquarters.HQMiles};
  changed.SubsidiesPercentage = static_cast<float>(headquarters.HubDiscount);
  changed.DailyTax = AlliancesDollars(headquarters.TaxValue);
  return changed;
}

// Returns the first bonus of that kind, or nothing if the alliance has none.
std::optional<Service> MyAllianceProfile::GetService(ServicesCharacteristics service) const {
  const auto& services = Services.ServiceList;
  const auto found = std::find_if(services.begin(), services.end(),
                                  [&](const Service& bonus) { return bonus.Characteristics == service; });
  return found == services.end() ? std::nullopt : std::optional(*found);
}

// The category supplies only the picture, and the index is the caller's.
FinanceHistory::FinanceHistory(const CV_JSON_Alliance::AllianceFinanceHistoryElement& entry,
                               const CV_JSON_Alliance::TransactionCategory& category, int index)
    : IsLoading(false),
      Id(entry.id),
      Index(index),
      DateTime(entry.createdAt),
      Title(LocalizedString::FromText(entry.title)),
      Amount(entry.amount),
      DetailName(LocalizedString::FromText(entry.details)),
      ImagePath(category.image) {}

// The record's own id is that of the application, while airlineId names the airline; SameAs
// compares the airline, so the two must not be swapped.
Candidate::Candidate(const CV_JSON_Alliance::Candidate& data)
    : IsLoading(false),
      UserID{data.airlineId},
      ApplicationUserID{data.id},
      Description(LocalizedString::FromText(data.description)),
      Miles{data.miles},
      UniqueRoutes{data.uniqueLines},
      TotalRoutes{data.totalLines},
      MonthlyIncidentsRatio(data.incidents),
      UserName(LocalizedString::FromText(data.name)),
      AvatarName(data.avatarName),
      Stars(data.currentStars),
      Date(data.createdAt) {}

// RoleName comes from the record and not from the role, so it is filled in even when no role is
// given.
Member::Member(const CV_JSON_Alliance::Member& raw, bool isInMyAlliance, const Ptr<Alliance::Role>& role)
    : IsLoading(false),
      UserID{raw.id},
      UserName(LocalizedString::FromText(raw.name)),
      AvatarName(raw.avatarName),
      Stars(raw.currentStars),
      Role(role),
      RoleName(LocalizedString::FromText(raw.roleName)),
      LastEditRole(raw.LastEditRole()),
      Donation(raw.donation),
      TotalRoutes{raw.totalLines},
      UniqueRoutes{raw.uniqueLines},
      Miles{raw.miles},
      Votes(raw.voteParticipation.participation, raw.voteParticipation.total),
      MonthlyIncidentsRatio(raw.incidents),
      UserProfileWings(isInMyAlliance) {}

bool Member::UseSpecialBackground() const { return UserID.Value == Single<AirlineInfo>().Id(); }

// The role must not be null, as its name is read. Role, RoleName and LastEditRole change together
// so that they keep telling the same story.
Member Member::CopyWithDifferentRole(const Ptr<Alliance::Role>& role, const DateTime& lastEditTime) const {
  Member changed = *this;
  changed.Role = role;
  changed.RoleName = role->Name;
  changed.LastEditRole = lastEditTime;
  return changed;
}

}  // namespace Models::Alliance

AlliancesRight::AlliancesRight(const Models::Alliance::Permission& permission)
    : Id(permission.Id),
      Name(permission.Name),
      Description(permission.Description),
      Right(GetRightFromPermission(permission)) {}

// The position of a name in the list is the value of its right: "edit_profile" stands at 4, as
// does EDIT_PROFILE. A new right must be put at the same place in both, or roles would be given
// the wrong rights. A name that isn't listed gives UNKNOWN.
AlliancesRight::Rights AlliancesRight::GetRightFromPermission(const Models::Alliance::Permission& permission) {
  static constexpr std::string_view WebNames[] = {"manage_role",        "kick",         "right_important_message",
                                                  "manage_application", "edit_profile", "cast_vote",
                                                  "manage_fleet"};
  const auto found = std::find(std::begin(WebNames), std::end(WebNames), permission.Name);
  return found == std::end(WebNames) ? Rights::UNKNOWN : static_cast<Rights>(found - std::begin(WebNames));
}

// Every caller gets the same role object, so a change to it is seen by all who hold it. It starts
// without permissions, and HasRight refuses everything until some are filled in.
const Ptr<Models::Alliance::Role>& DirectorRole::Instance() {
  struct Shared {
    Shared() {
      role->Count = 1;
      role->IsDefault = true;
    }
    // This initialiser runs before the constructor's body above, which relies on the role being
    // there.
    Ptr<Models::Alliance::Role> role = Make<Models::Alliance::Role>(AlliancesConstants::LeaderId, "Director");
  };
  return Single<Shared>().role;
}

bool RolesExtensions::HasRight(const Ptr<Role>& role, AlliancesRight::Rights right) {
  // This comes before the check for the leader, so even a leader needs at least one permission to
  // pass.
  if (!role || role->Permissions.empty()) return false;
  // The leader's permissions aren't looked at one by one; once there are some, he has every right.
  if (IsLeader(role)) return true;
  return std::any_of(role->Permissions.begin(), role->Permissions.end(), [&](const auto& permission) {
    return AlliancesRight::GetRightFromPermission(permission) == right;
  });
}

// Nobody may change his own role or the leader's, even with the right to manage roles. A member
// whose role isn't known doesn't count as a leader.
bool RolesExtensions::CanEditOtherPlayerRole(const Ptr<Role>& role, const Models::Alliance::Member& other) {
  return HasRight(role, AlliancesRight::Rights::MANAGE_ROLE) && !other.UseSpecialBackground() && !IsLeader(other.Role);
}
