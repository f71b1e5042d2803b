/*
 * Applies what the server says about collected deliveries: it refreshes objectives, fleet, hubs
 * and network length, and shows a reward. A single validated delivery is sent to a handler by its
 * type, whereas a reply for several gets one general reward and broader refreshes. Arrived
 * aircraft are also announced on a shared subject, which other code observes through
 * OnAircraftDeliveredObservable. Rewards can carry actions that open the matching screen and close
 * the reward again.
 */
#include "game/company/deliveries/DeliveryHelper.h"

#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataContainer.h"
#include "game/world/ResourcesContainer.h"

namespace DeliveryHelper {
namespace {

namespace EVENT = APIJSON::EVENT;
using Vudide::LocalizedString;

// Held through Single, so that the sender in OnAircraftDelivered and the observers share one
// subject.
struct AircraftDeliveries {
  Subject<EVENT::ValidatedEventInList> onAircraftDelivered;
};

// Sent for its effect elsewhere: nothing here waits for the answer.
void RefreshObjectives() { Api::AgendaCalls::ObjectiveList(false) | SubscribeSilently(); }

// Takes the reward by value, so the arrow can be switched on for each kind in one place before it
// is moved on.
void ShowReward(RewardType type, Reward reward = {}) {
  reward.buttonArrowVisible = true;
  RewardPopupManager::ShowRewardPopupWithDelay(type, std::move(reward));
}

// ---------------------------------------------------------------- Where rewards lead

void OpenResearchCenter() {
  PopupOpener::OpenResearchCenter();
  RewardPopupManager::CloseSmallReward();
}

void OpenStaff() {
  PopupOpener::OpenStaffGeneralInformations();
  RewardPopupManager::CloseSmallReward();
}

// Closes the big reward, unlike the two above, which close the small one; the call has to match
// the size in which the reward is shown.
void OpenNetworkHubList() {
  PopupOpener::OpenNetworkHubList();
  RewardPopupManager::CloseBigReward();
}

// ---------------------------------------------------------------- By kind

void OnAircraftDelivered(const std::vector<EVENT::ValidatedEventInList>& orders) {
  // The tutorial's reward takes a single order, hence the check for an empty list before front().
  // An empty list goes to the ordinary reward.
  if (Single<API_CV_Info>().IsInTuto && !orders.empty()) {
    RewardPopupManager::ShowAircraftTutoReward(orders.front());
  } else {
    RewardPopupManager::ShowAircraftReward(orders);
  }
  for (const EVENT::ValidatedEventInList& order : orders) {
    // An order without aircraft ids is neither announced nor added to the fleet.
    if (order.aircraftIds.empty()) continue;
    // Announced first: observers run while the fleet's summary still lacks this order, and
    // swapping the two lines would change what they see.
    Single<AircraftDeliveries>().onAircraftDelivered.Next(order);
    // The number of ids is the number of aircraft: an order with three ids adds three of its
    // model.
    Single<AirlineInfo>().AddAircraftToFleet({order.model, static_cast<int>(order.aircraftIds.size())});
  }
}

void OnResearchDelivered(const EVENT::ServiceTarget& target, const std::string& name) {
  Reward reward{.description = name, .action = [] { OpenResearchCenter(); }};
  // A categoryId of 0 means there is no service to lead to, so the footer button is left out.
  if (target.categoryId != 0) {
    reward.footerButtonText = Translation("MicroPopup/RewardPopup/Research/ButtonServices");
    // Captures the target by value, because the button may be pressed long after the reply it came
    // from is gone.
    reward.actionFooter = [target] {
      PopupOpener::HashOpenServices(
          {{"category", std::string("List")}, {"categoryId", target.categoryId}, {"serviceId", target.serviceId}});
      RewardPopupManager::CloseSmallReward();
    };
  }
  ShowReward(RewardType::Research, std::move(reward));
}

void OnTrainingDelivered(const std::vector<EVENT::IATATraining>& trainings) {
  Reward reward{.footerButtonText = Translation("Popup/StaffHiringPopup/Reward/Footer"),
                .actionFooter = [] { OpenStaff(); }};
  // Only the first training is described. With none, the reward still appears, without a
  // description but with its way to the staff.
  if (!trainings.empty()) {
    const EVENT::IATATraining& training = trainings.front();
    reward.description = LocalizedString::FromKey("MicroPopup/RewardPopup/IATA/Description")
                             .Replace("#VALUE", Wording::Count(training.totalWorkersTrained))
                             .Replace("#TREE", training.courseTo.domain)
                             .Replace("#LEVEL", training.courseTo.level);
  }
  ShowReward(RewardType::IATA, std::move(reward));
}

void OnLaboratoryDelivered(const std::vector<EVENT::Mafia>& sales) {
  Reward reward{.action = [] { OpenResearchCenter(); }};
  // As with training, the first entry supplies the amount, and an empty list leaves the
  // description out.
  if (!sales.empty()) {
    reward.description = LocalizedString::FromKey("MicroPopup/RewardPopup/Lab/Title")
                             .Replace("#AMOUNT", Wording::Dollars(sales.front().dollarsAmount));
  }
  ShowReward(RewardType::Laboratory, std::move(reward));
}

// The reward leads to the list of hubs, so it waits for their new states.
void StartRefreshHubProfileRequest(bool isFreeze) {
  const auto celebrate = [isFreeze] {
    ShowReward(isFreeze ? RewardType::Freeze : RewardType::Unfreeze, {.action = [] { OpenNetworkHubList(); }});
  };
  // The reward is shown only once the hubs have been answered; if the request fails, the error is
  // logged and no reward appears.
  Api::DuvCalls::Hubs() | Subscribe(celebrate, &LogSilentError);
}

void OnHubsDelivered(const EVENT::ValidatedEventResponse& reply, bool isFreeze) {
  // The reply has one list for each direction, and the flag picks the one to go through.
  for (const EVENT::Freeze& change : isFreeze ? reply.freeze : reply.unfreeze) {
    // A hub that DUVContainer doesn't know is skipped on the radar; the length and the reward
    // still follow.
    if (const auto hub = Single<DUVContainer>().GetHubWithId(change.hubId)) Doors::FreezeHubOnRadar(hub->a1, isFreeze);
  }
  Single<AirlineInfo>().UpdateAirlineKm(reply.airlineTotal);
  StartRefreshHubProfileRequest(isFreeze);
}

// Picks the handler by the reply's type, and each branch returns. An unknown type falls to the
// general delivery reward, so only maintenance gets past the last test.
void OnDelivered(const EVENT::ValidatedEventResponse& reply, const std::string& label) {
  if (reply.type == EventType::Aircraft) return OnAircraftDelivered(reply.list);
  if (reply.type == EventType::Research) return OnResearchDelivered(reply.serviceTarget, label);
  if (reply.type == EventType::Training) return OnTrainingDelivered(reply.iataTraining);
  if (reply.type == EventType::Loan) return ShowReward(RewardType::Loan);
  if (reply.type == EventType::Laboratory) return OnLaboratoryDelivered(reply.mafia);
  if (reply.type == EventType::Freeze) return OnHubsDelivered(reply, true);
  if (reply.type == EventType::Unfreeze) return OnHubsDelivered(reply, false);
  if (reply.type != EventType::Maintenance) return ShowReward(RewardType::Delivery);
  // The first maintenance record decides: "A" gives the CheckA reward, and anything else, an empty
  // list included, gives CheckD.
  const bool isCheckA = !reply.maintenance.empty() && reply.maintenance.front().checkType == "A";
  ShowReward(isCheckA ? RewardType::CheckA : RewardType::CheckD);
}

// Such a reply doesn't tell the length of the network.
void TakeLengthFrom(const APIJSON::DUV_HUBS::HubsListResult& reply) {
  int length = 0;
  for (const auto& hub : reply.hubList) {
    // Hubs being unfrozen still count as frozen. Of hubs with 1200, 800 and 500, where the one
    // with 800 is being unfrozen, 1700 is taken.
    if (!hub->IsFrozen({.beingUnfrozenIncluded = true})) length += hub->Distance();
  }
  Single<AirlineInfo>().UpdateAirlineKm(length);
}

void OnSeveralDelivered(const std::vector<int>& freezeHubIds) {
  // There may be aircraft among them, in liveries that were never shown: such a reply names none.
  Api::DuvCalls::Skins() | SubscribeSilently();
  // The hubs are requested only if hubs were among the deliveries; TakeLengthFrom then sums the
  // length from the answer.
  if (!freezeHubIds.empty()) Api::DuvCalls::Hubs() | Do(&TakeLengthFrom) | SubscribeSilently();
  ShowReward(RewardType::Delivery);
}

}  // namespace

std::int64_t GetTotalDeliveryPrice() {
  const DateTime now = Single<ServerTime>().Time();
  std::int64_t total = 0;
  for (const SingleDeliveryData& delivery : Single<DataContainer>().DeliveryList()) {
    // Strictly later than now, so a delivery ending at this very moment adds nothing to the price.
    if (delivery.EndDate() > now) total += delivery.Cost();
  }
  return total;
}

// Status 1 means success. Objectives and reward follow only then, but the resources are brought up
// to date in either case.
void OnEventValidated(const EVENT::ValidatedEventResponse& reply, const std::string& label) {
  if (reply.status == 1) {
    RefreshObjectives();
    OnDelivered(reply, label);
  } else {
    ErrorPopup::DisplayErrorFromServer(reply);
  }
  Single<ResourcesContainer>().ActualizeResources();
}

void OnAllEventsValidated(const EVENT::ValidateAllEvent& reply) {
  // Asked for before the status is looked at, so the objectives are refreshed after a refusal as
  // well.
  RefreshObjectives();
  reply.status == 1 ? OnSeveralDelivered(reply.freezeHubIds) : ErrorPopup::DisplayErrorFromServer(reply);
}

// This reply is handled without a status check and always ends in the general reward.
void OnEventEndedValidated(const EVENT::ValidateEndedEventResponse& reply) {
  RefreshObjectives();
  OnSeveralDelivered(reply.freezeHubIds);
}

std::optional<EVENT::ValidatedEventResponse> GetValidatedEventResponse(
    const APIJSON::BUSINESS::SpeedUpResponse& response) {
  // eventValidated is dereferenced below, so this test has to come first.
  if (!response.SpeedUpEventHasBeenValidated()) return std::nullopt;
  return EVENT::ValidatedEventResponse(*response.eventValidated, response);
}

Observable<EVENT::ValidatedEventInList> OnAircraftDeliveredObservable() {
  return Single<AircraftDeliveries>().onAircraftDelivered;
}

}  // namespace DeliveryHelper
