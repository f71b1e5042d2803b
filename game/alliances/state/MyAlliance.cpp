/*
 * Loads the player's own alliance and publishes it as a profile that is replaced, not edited. A
 * refresh asks for the alliance first, then the configuration, the counts and the roles, and sets
 * the profile last, so that whoever observes it finds the others loaded. Smaller updates of
 * donations or headquarters go through SetAllianceProfile as well. When the alliance is lost, the
 * stores that depend on it are told to empty themselves.
 */
#include "game/alliances/state/MyAlliance.h"

#include "game/alliances/state/Roles.h"
#include "game/api/AlliancesCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/ui/Doors.h"
#include "game/world/AlliancesRoutesData.h"
#include "game/world/ApiExtensions.h"
#include "game/world/ResourcesContainer.h"

ASSET(AlliancesConfigDataScriptable)
ASSET(AlliancesCountDataScriptable)
ASSET(AlliancesMyAllianceDataScriptable)
COMPONENT(MyAllianceScriptableProxy)

Observable<CV_JSON_Alliance::AllianceConfigBase> AlliancesConfigDataScriptable::RefreshConfig() {
  // Stored on the way through, so the configuration is in place before the subscriber hears of it.
  return Api::AlliancesCalls::Config() | Do([this](const Config& config) { SetConfig(config); });
}

Observable<CV_JSON_Alliance::AllianceCountBase> AlliancesCountDataScriptable::RefreshCount() {
  return Api::AlliancesCalls::Count() | Do([this](const Counts& counts) { SetCounts(counts); });
}

// ---------------------------------------------------------------- The own alliance

namespace {

using OwnAlliance = Ptr<Models::Alliance::MyAllianceProfile>;

constexpr double AllowRefreshDeltaSec = 0;

double EngineTime() { return Game::Current().Clock().Time(); }

// Leaves the own profile alone, since its store listens for the logout alone: Complete and
// ResetAllianceProfile replace or drop it themselves.
void ForgetFormerAlliance() {
  Single<AlliancesRoutesData>().Drop();
  TellAllianceLeft();
}

}  // namespace

Observable<OwnAlliance> AlliancesMyAllianceDataScriptable::RefreshAllianceData() {
  _lastRefreshTime = EngineTime();
  // The login number is the key, so a refresh begun before a logout isn't shared with the next
  // login.
  return _refreshes.Get(WriteNumber(Connection::LoginNumber()), [this] {
    return Api::AlliancesCalls::MyAlliance() |
           FlatMap([this](const CV_JSON_Alliance::MyAllianceRaw& reply) { return Complete(reply); });
  });
}

Observable<OwnAlliance> AlliancesMyAllianceDataScriptable::Complete(const CV_JSON_Alliance::MyAllianceRaw& reply) {
  const bool isInAlliance = ApiExtensions::IsInAlliance(reply);
  // He was banished, or has changed alliances on another device. Before the new roles come, or they would go too.
  if (IsInAlliance() && AllianceId() != reply.allianceProfile.id) ForgetFormerAlliance();

  const auto unheard = FlatMap([] { return Empty<OwnAlliance>(); });
  const auto roles = [=] {
    return isInAlliance ? TheStore<AlliancesRolesDataScriptable>().RefreshRoles() | unheard : Empty<OwnAlliance>();
  };
  const auto publish = [=, this] {
    Logs::Alliance.Write(isInAlliance ? "Airline are in " + reply.allianceProfile.name : "Airline have no alliance");
    // The exchange returns the former number, so the first refresh of a login just sets the
    // starting point: finding an alliance then announces nothing, while a later refresh that finds
    // none sends false.
    const bool isKnown = std::exchange(_knownLogin, Connection::LoginNumber()) == Connection::LoginNumber();
    // Has to be worked out before the next line replaces the profile it compares with.
    const bool hasChanged = isKnown && IsInAlliance() != isInAlliance;
    isInAlliance ? SetAllianceProfile(MyAllianceProfile(reply)) : Forget();
    Single<ResourcesContainer>().ActualizeResources();
    // Sent after the profile is set, so that a listener reads the new state.
    if (hasChanged) _membershipChanged.Next(isInAlliance);
    return Just(_myAlliance.Value());
  };
  // The first three parts emit nothing, so a subscriber gets one value, the profile. Defer holds
  // the roles and the publishing back until their turn, and an error in an earlier part means that
  // publish doesn't run.
  return Concat(TheStore<AlliancesConfigDataScriptable>().RefreshConfig() | unheard,
                TheStore<AlliancesCountDataScriptable>().RefreshCount() | unheard, Defer(roles), Defer(publish));
}

Observable<OwnAlliance> AlliancesMyAllianceDataScriptable::RefreshAllianceDataIfNeeded() {
  // With a delta of 0, the "<=" still spares a second call at the same clock reading.
  if (IsInAlliance() && EngineTime() - _lastRefreshTime <= AllowRefreshDeltaSec) return Just(_myAlliance.Value());
  return RefreshAllianceData();
}

void AlliancesMyAllianceDataScriptable::RefreshIfMembershipChanged() {
  const auto hasChanged = [this](const CV_JSON_Alliance::MyAllianceRaw& reply) {
    const OwnAlliance& known = _myAlliance.Value();
    // Without a profile AllianceId() is 0, so a reply with id 0 starts no refresh, and the role is
    // compared only when a profile is known.
    return reply.allianceProfile.id != AllianceId() || (known && reply.airlineRoleId != known->AirlineRoleID);
  };
  auto call = Api::AlliancesCalls::MyAlliance.Prepare();
  call.Unique = false;  // a refresh may be running
  call.ShouldDisplayLoading = false;
  AsObservable(std::move(call)) | Where(hasChanged) | FlatMap([this] { return RefreshAllianceData(); }) |
      SubscribeSilently(Disposables());
}

void AlliancesMyAllianceDataScriptable::SetAllianceProfile(const MyAllianceProfile& myAlliance) {
  // The figures are merged only into a profile with the same territory: once the headquarters have
  // moved, the old ones stay out.
  const bool isThere = _headquarters && myAlliance.Territory && myAlliance.Territory->id == _headquarters->TerritoryId;
  _myAlliance.SetValue(Make<MyAllianceProfile>(isThere ? myAlliance.With(*_headquarters) : myAlliance));
}

void AlliancesMyAllianceDataScriptable::ResetAllianceProfile() {
  // The profile goes first, so that whoever hears of the departure already finds no alliance.
  Forget();
  ForgetFormerAlliance();
}

void AlliancesMyAllianceDataScriptable::Forget() {
  // Otherwise the former figures would be merged into the next alliance that has the same
  // territory.
  _headquarters = nullptr;
  _myAlliance.SetValue(nullptr);
}

void AlliancesMyAllianceDataScriptable::RefreshDonation(const CV_JSON_Alliance::DonationRaw& donation,
                                                        std::int64_t allianceMoney) {
  if (!IsInAlliance()) return;
  // Changed as a copy, because others may still hold the present profile.
  MyAllianceProfile changed = *_myAlliance.Value();
  changed.Donation = Models::Alliance::Donation(donation);
  changed.Treasury = Models::AlliancesDollars(allianceMoney);
  SetAllianceProfile(changed);
}

void AlliancesMyAllianceDataScriptable::RefreshCountryCluster(const Ptr<AlliancesCountryCluster>& countryCluster) {
  if (!IsInAlliance()) return;
  _headquarters = countryCluster;
  // Sets the same profile again to merge the new figures and tell the observers.
  SetAllianceProfile(*_myAlliance.Value());
}

void MyAllianceScriptableProxy::OnCreated() {
  SceneSingle<MyAllianceScriptableProxy>::Register(this, Wins::First);
  Doors::InAlliance.Open(Lifetime(), [this]() -> Observable<bool> {
    // Reduced to yes or no, so a new profile of a member doesn't move the door again.
    return Data().MyAllianceProperty() | Map([](const OwnAlliance& alliance) { return static_cast<bool>(alliance); }) |
           Distinct();
  });
}
