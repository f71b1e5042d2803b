/*
 * Stores the two start-up payloads, announces them to subscribers and answers questions about what
 * they switch on. The second payload also feeds the country code and the speed-up time in
 * API_CV_Info, which later speed-up replies keep up to date. The answers are worked out from the
 * stored payloads at each call, some together with the airline's route length and the hubs.
 */
#include "game/world/LoadingContainer.h"

#include <algorithm>

#include "game/foundation/settings/API_CV_Info.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/FindRecord.h"

namespace {

// What the next video that wasn't watched yet takes off a delivery.
int NextReduceTime(const Nested<LoadingContainer::SpeedUp>& speedUp) {
  const auto& videos = speedUp->adsList;
  const auto next = std::find_if(videos.begin(), videos.end(), [](const auto& video) { return !video.used; });
  // Order decides, not size: with a used video, then unused ones of 600 and 900, the result is
  // 600. No video left gives 0, which makes IsSpeedUpAvailable false.
  return next == videos.end() ? 0 : next->reduceTime;
}

}  // namespace

void LoadingContainer::Drop() {
  ReactiveSingleton::Drop();
  _loading1 = nullptr;
  _loading2 = nullptr;
  _countryCode.SetValue("");
}

void LoadingContainer::UpdateLoading1(const Loading1Reply& reply) {
  _loading1 = Make<Loading1Reply>(reply);
  _onLoading1Completed.Next(_loading1);
}

void LoadingContainer::UpdateLoading2(const Loading2Reply& reply) {
  _loading2 = Make<Loading2Reply>(reply);
  // The country code and the speed-up time are set before the announcement, so that subscribers
  // who read them find the new values.
  _countryCode.SetValue(reply.playerCountryCode);
  Single<API_CV_Info>().CurrentSpeedUpTime = NextReduceTime(reply.ads->speedUp);
  _onLoading2Completed.Next(_loading2);
}

void LoadingContainer::UpdateAds(const APIJSON::LOADING::Ads& ads) { UpdateSpeedUp(ads.speedUp); }

void LoadingContainer::UpdateSpeedUp(const Nested<SpeedUp>& speedUp) {
  // Changes the stored payload in place, so whoever holds its pointer sees the new speed-up too.
  // Before the second payload only the time below is kept.
  if (_loading2) _loading2->ads.Make().speedUp = speedUp;
  Single<API_CV_Info>().CurrentSpeedUpTime = NextReduceTime(speedUp);
}

const Nested<LoadingContainer::SpeedUp>& LoadingContainer::GetSpeedUp() const {
  // Static, because the caller gets a reference that has to outlive this call.
  static const Nested<SpeedUp> none;
  return _loading2 ? _loading2->ads->speedUp : none;
}

bool LoadingContainer::IsSpeedUpAvailable() const {
  return IsSpeedUpActive() && Single<API_CV_Info>().CurrentSpeedUpTime > 0;
}

DateTime LoadingContainer::TimeUntilSpeedupRefresh() const {
  const auto& renewTime = GetSpeedUp()->renewTime;
  // This is a moment, not a duration. With no renewal date it lies at the end of time, so it never
  // seems due.
  return IsBlank(renewTime.date) ? DateTime::Max() : renewTime.GetDateTime();
}

bool LoadingContainer::IsHubFreezingUnlocked() const {
  if (!_loading1) return false;
  const auto& network = _loading1->lineDistance;
  // Any one of three is enough: the server's permission, the route length while freezing is
  // enabled, or a hub whose status isn't Normal. A length equal to the threshold counts.
  return network.canFreezeHubs ||
         (network.freezeEnabled && Single<AirlineInfo>().RouteKm() >= network.alertThreshold) ||
         std::ranges::any_of(Single<DUVContainer>().Hubs().Value(),
                             [](const auto& hub) { return hub->Status() != APIJSON::DUV_HUBS::HubStatus::Normal; });
}

Ptr<APIJSON::LOADING::Pastilles> LoadingContainer::GetPastilleFromId(int id) const {
  return _loading1 ? FindRecord(_loading1->pastilles, &APIJSON::LOADING::Pastilles::id, id) : nullptr;
}
