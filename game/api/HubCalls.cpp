/*
 * Applies hub replies to the local world and turns others into models. A bought hub goes into both
 * DUVContainer and AirlineInfo, while a favorite mark changes DUVContainer alone. The query
 * functions store nothing and pass on the reply or a model made from it.
 */
#include "game/api/HubCalls.h"

#include <stdexcept>

#include "game/services/TrackingTools.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"

namespace Api::HubCalls {

void AddBoughtHub(const HUBS::HubBuy& reply, const std::string&) {
  TrackingTools::TrackEvent("hub purchased");
  // The purchase has been tracked by now, even if the reply brings no hub to add.
  if (!reply.hub) return;
  // Set before the hub is handed over, so both containers receive it with its default mark.
  reply.hub->SetIsFavoriteToDefaultValue();
  Single<DUVContainer>().AddHub(reply.hub);
  Single<AirlineInfo>().AddHub(*reply.hub);
}

namespace {

void SetFavorite(const BaseMessage& reply, int hubId, bool isFavorite) {
  // With another status the local mark stays as it was.
  if (reply.status == ServerConstants::RequestSuccessStatus) {
    Single<DUVContainer>().SetFavoriteStatusToHub(hubId, isFavorite);
  }
}

}  // namespace

void MarkFavorite(const BaseMessage& reply, int hubId) { SetFavorite(reply, hubId, true); }
void UnmarkFavorite(const BaseMessage& reply, int hubId) { SetFavorite(reply, hubId, false); }

Observable<AffiliateFreezeDetailsDataModel> FreezeDetails(int hubId) {
  static constexpr ServerCall<HUBS::FreezeDetailsRequest(int hubId)> call{"HUBS_FreezeDetails",
                                                                          "GET /hub/{0}/freeze/details"};
  return call(hubId) |
         Map([](const HUBS::FreezeDetailsRequest& reply) { return AffiliateFreezeDetailsDataModel(reply); });
}

Observable<HUBS::HubToBuy> HubToBuy(const std::string& countryCode) {
  static constexpr ServerCall<HUBS::HubToBuy(std::string countryCode)> call{"HUBS_HubToBuy", "GET /hubtobuy/{0}"};
  if (countryCode.empty()) return Fail<HUBS::HubToBuy>(std::invalid_argument("Missing argument: countryCode"));
  return call(countryCode);
}

Observable<HubsPurchaseModel> RequestHubsToPurchase(const std::string& countryCode) {
  // An empty code already fails in HubToBuy, which leaves Map no reply to convert.
  return HubToBuy(countryCode) | Map([](const HUBS::HubToBuy& reply) { return HubsPurchaseModel(reply); });
}

}  // namespace Api::HubCalls
