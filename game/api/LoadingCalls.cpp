#include "game/api/LoadingCalls.h"

#include "game/api/ABTestingEvents.h"
#include "game/api/Doors.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/services/OneSignalHelper.h"
#include "game/services/TrackingTools.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DataContainer.h"
#include "game/world/LoadingContainer.h"
#include "game/world/UserInfoContainer.h"

namespace Api::LoadingCalls {

namespace {

void Spread(const LOADING::Loading1& reply, const std::string&) {
  Single<ABTestingEvents>().Update(reply.appEvents);
  Single<LoadingContainer>().UpdateLoading1(reply);
  const bool isSpeed = API_CV_Info::IsSpeed();
  if (reply.profile) {
    TrackingTools::TrackEvent(isSpeed ? "Mode_Magnate" : "Mode_Pro", "maxStars", reply.profile->maxStars);
  }
  API_CV_Info::SetIsRankingAvailable(isSpeed && reply.rankingMagnate);
  Single<AirlineInfo>().RefreshAirlineInfoFromLoading1(reply);
  Single<AirlineInfo>().UpdateAirlineKm(reply.lineDistance.airlineTotal);
  if (reply.irlDateTime) CVPlayerPrefs::SetLastAirlineInfoCall(reply.GetIrlDateTime());
  Single<DataContainer>().RefreshEventList(APIJSON::EVENT::EventList(reply));
  UpdateTutorialStatus(reply.stepTuto);
  OneSignalHelper::SendTag(OneSignalTags::Shop2023, true);
}

void Spread(const LOADING::Loading2& reply) {
  Single<LoadingContainer>().UpdateLoading2(reply);
  Doors::AgendaReceived(reply.agenda);
  Single<UserInfoContainer>().SetPremiumStatus(reply.premium.status == Tools::Constants::ApiConstants::PremiumStatus);
}

auto TrackFailure(const char* event) {
  return Engine::DoOnError([event](const std::exception_ptr& error) {
    TrackingTools::TrackEvent(event,
                              {{"success", "False"}, {"ErrorMessage", WebRequest::GetErrorMessage(error).ToString()}});
  });
}

}  // namespace

Observable<LOADING::Loading1> Loading1() {
  static constexpr ServerCall<LOADING::Loading1(std::string deviceId)> call{
      "LOADING_Loading1",
      "GET /loading/1?deviceId={0}&app_events[]=special_offer_auto_fill&app_events[]=slotcockpit_on_left", "", Standard,
      &Spread};
  return call(API_CV_Info::DeviceId()) | TrackFailure("loading1");
}

Observable<LOADING::Loading2> Loading2() {
  static constexpr ServerCall<LOADING::Loading2()> call{"LOADING_Loading2", "GET /loading/2", "", Standard, &Spread};
  return call() | TrackFailure("loading2");
}

void StoreAds(const APIJSON::BUSINESS::AdsResult& reply) { Single<LoadingContainer>().UpdateAds(reply.ads); }

void UpdateTutorialStatus(const APIJSON::WELCOME::Welcome& stepTuto) {
  const bool isInTuto = stepTuto.status != 0;
  if (isInTuto) Single<UserInfoContainer>().SetPremiumStatus(true);
  Single<API_CV_Info>().IsInTuto = isInTuto;
}

}  // namespace Api::LoadingCalls
