/*
 * Requests the two start payloads and spreads each over the containers, settings and tracking. The
 * handlers named in the rows do the spreading, so a caller needs the reply only for its own
 * purposes. A failure of either request is tracked under its own event. The tutorial status and
 * the ads can also be updated separately, through the functions at the end.
 */
#include "game/api/LoadingCalls.h"

#include "game/api/ABTestingEvents.h"
#include "game/api/Doors.h"
#include "game/foundation/logging/WithoutSecrets.h"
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

using TestNames = std::vector<std::string>;

// Both handlers share this name; the reply type and arguments of the row select the overload. The
// arguments of the call are not needed here.
void Spread(const LOADING::Loading1& reply, const std::string&, const TestNames&) {
  Single<ABTestingEvents>().Update(reply.appEvents);
  Single<LoadingContainer>().UpdateLoading1(reply);
  const bool isSpeed = API_CV_Info::IsSpeed();
  if (reply.profile) {
    TrackingTools::TrackEvent(isSpeed ? "Mode_Magnate" : "Mode_Pro", "maxStars", reply.profile->maxStars);
  }
  // The ranking needs both: the speed mode and ranking data in the reply.
  API_CV_Info::SetIsRankingAvailable(isSpeed && reply.rankingMagnate);
  Single<AirlineInfo>().RefreshAirlineInfoFromLoading1(reply);
  Single<AirlineInfo>().UpdateAirlineKm(reply.lineDistance.airlineTotal);
  // Written only while nothing is stored, so a later start doesn't overwrite the time.
  if (reply.irlDateTime && CVPlayerPrefs::LastAirlineCall().empty()) {
    CVPlayerPrefs::SetLastAirlineInfoCall(reply.GetIrlDateTime());  // from then on the greeting does
  }
  // The payload already contains the events, so the waiting list is filled without a request of
  // its own.
  Single<DataContainer>().RefreshEventList(APIJSON::EVENT::EventList(reply));
  UpdateTutorialStatus(reply.stepTuto);
  OneSignalHelper::SendTag(OneSignalTags::Shop2023, true);
}

void Spread(const LOADING::Loading2& reply) {
  Single<LoadingContainer>().UpdateLoading2(reply);
  Doors::AgendaReceived(reply.agenda);
  Single<UserInfoContainer>().SetPremiumStatus(reply.premium.status == Tools::Constants::ApiConstants::PremiumStatus);
}

// The lambda keeps just the pointer and runs later, so the event name must outlive the call, as a
// string literal does.
auto TrackFailure(const char* event) {
  return Engine::DoOnError([event](const std::exception_ptr& error) {
    // The message goes to the tracking service, so secrets are taken out of it first.
    TrackingTools::TrackEvent(
        event, {{"success", "False"}, {"ErrorMessage", WithoutSecrets(WebRequest::GetErrorMessage(error).ToString())}});
  });
}

}  // namespace

Observable<LOADING::Loading1> Loading1() {
  static constexpr ServerCall<LOADING::Loading1(std::string deviceId, TestNames knownTests)> call{
      "LOADING_Loading1", "GET /loading/1?deviceId={0}&app_events[]={1}", "", Standard, &Spread};
  // Tells the server which tests this build knows; they fill the app_events[] list of the address.
  const TestNames knownTests{ABTestingEvents::SpecialOfferAutoFill, ABTestingEvents::SlotCockpitIconPositionOnLeft};
  return call(API_CV_Info::DeviceId(), knownTests) | TrackFailure("loading1");
}

Observable<LOADING::Loading2> Loading2() {
  static constexpr ServerCall<LOADING::Loading2()> call{"LOADING_Loading2", "GET /loading/2", "", Standard, &Spread};
  return call() | TrackFailure("loading2");
}

void StoreAds(const APIJSON::BUSINESS::AdsResult& reply) { Single<LoadingContainer>().UpdateAds(reply.ads); }

// A status of 0 means no tutorial and clears only the flag. Any other, such as 3, sets it and also
// grants premium, which a later 0 doesn't take back here.
void UpdateTutorialStatus(const APIJSON::WELCOME::Welcome& stepTuto) {
  const bool isInTuto = stepTuto.status != 0;
  if (isInTuto) Single<UserInfoContainer>().SetPremiumStatus(true);
  Single<API_CV_Info>().IsInTuto = isInTuto;
}

}  // namespace Api::LoadingCalls
