/*
 * Takes the player from a route for sale to the first things to do with it once it is open. The
 * buttons read their route from the model holder above them, check that it can be paid and hand
 * the request to the nearest requester above, the purchase only after a confirmation. They send
 * nothing themselves: the requester does, and the reward is then shown from the server's result,
 * with buttons that lead on to buying, renting or scheduling an aircraft. Apart from that flow, a
 * dropdown offers the reference aircraft by name, with an empty choice at the top.
 */
#include "game/network/purchase/RoutePurchase.h"

#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/network/purchase/AirportOffers.h"
#include "game/services/AudioManager.h"
#include "game/services/TrackingTools.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/shared/IsThere.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"

using Vudide::LocalizedString;

COMPONENT(RoutePurchaseRewardDisplayer)

namespace {

// Shared by the question before the purchase and the reward after it, so a change of key alters
// both titles.
constexpr const char* NewRouteKey = "MicroPopup/LinePurchaseRecap/PurchaseConfirmation/Title";

// ---------------------------------------------------------------- The buttons of a route for sale

class RoutePurchaseButton : public BaseButton {
  Ref<PopupModel> _confirmationPopupModel;
  FIELDS(RoutePurchaseButton, BaseButton, _confirmationPopupModel)

  void OnClick() override {
    // Read at each press and not kept, because the holder may have been given another route since.
    // It is null while the holder has none.
    const auto route = GetModelHolder(this).Cast<RouteCreationModel>().Model();
    if (route && AirportOffers::CanPay(*this, route->Price.Value())) DisplayPurchaseConfirmationPopup(*route);
  }

  // Strictly lower: a category 3 route from a category 5 hub warns, one of category 5 from the
  // same hub doesn't.
  static bool ShouldDisplayWarning(const RouteCreationModel& route) { return route.Category < route.DepartureCategory; }

  // By the time of the answer the row may show another route.
  void DisplayPurchaseConfirmationPopup(const RouteCreationModel& route) {
    // Looked up at the press. The answer's callback holds this requester with copies of the hub id
    // and the IATA code, and so needs neither the button's place in the tree nor the route
    // reference.
    const Ref requester = Object()->GetUpward<IRoutePurchaseRequester>();
    const std::string price = Converters::CurrencyConverter::ToStandardView(route.Price);
    std::string message = LocalizedString::FromKey("MicroPopup/LinePurchaseRecap/PurchaseConfirmation/Description")
                              .Replace({{"#ROUTE", route.IATAs().first + "-" + route.IATAArrival}, {"#PRICE#", price}})
                              .ToString();
    if (ShouldDisplayWarning(route)) {
      // Only a remark below the question: the player can still say yes.
      message += "<br><br>" + Translation("Popup/PopupLineCreationLineSelection/WarningPanel/Description");
    }
    // The message goes in as finished text, since it was translated and put together above; only
    // the title is still a key.
    Popup::Create(*_confirmationPopupModel)
        .SetTitle(LocalizedString::FromKey(NewRouteKey))
        .SetMessage(LocalizedString::FromText(message))
        .SetYesAndNo([requester, hubId = route.DepartureHubId, iata = route.IATAArrival] {
          requester->RequestRoutePurchase(hubId, iata);
        })
        .Show();
  }
};
COMPONENT(RoutePurchaseButton)

class ExternalAuditForNewRouteButton : public BaseButton {
  FIELDS(ExternalAuditForNewRouteButton, BaseButton)

  void OnClick() override {
    const auto route = GetModelHolder(this).Cast<RouteCreationModel>().Model();
    if (!route || !AirportOffers::CanPayAudit(*this, route->AuditFreeAndCost)) return;
    // A route that isn't open yet is named by its two ends: the hub it leaves from, and its ID,
    // which the requester takes as the id of the destination airport.
    Object()->RequireUpward<IExternalAuditForNewRouteRequester>().SendAuditRequest(route->DepartureHubId, route->ID);
  }
};
COMPONENT(ExternalAuditForNewRouteButton)

// ---------------------------------------------------------------- Where the reward leads

struct NewRoute {
  Ptr<DUVContainer::Hub> hub;  // none when the world has lost it
  Ptr<DUVContainer::Route> route;

  // -1 stands for the lost hub, so that the callers below needn't check the pointer.
  int HubId() const { return hub ? hub->id : -1; }

  void GoToBuyPlanePopup(ScreenElement& screen) const {
    auto& selection = Single<DataFlowManager>();
    // The screen call can't carry parameters, so the choice is left in the shared DataFlowManager,
    // and that has to happen before the screen opens.
    selection.SelectedHubId = HubId();
    selection.SelectedRouteId = route->id;
    VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(screen);
  }
  void GoToRentPlanePopup() const {
    PopupOpener::HashOpenAircraftPurchaseModelChoice({{"route", route}, {"hub", hub}, {"type", std::string("rental")}});
  }
  void GoToScheduleFlights() const {
    TrackingTools::TrackEvent(FirebaseConstants::EventNames::PlanningAccess, "routePurchaseReward");
    // Set before the popup opens, so that the footer already refers to the hub of the new route.
    FooterSelectLineButton::SetReferenceHubID(HubId());
    PopupOpener::HashOpenPlanningAircraftSelection({{"hub", hub}, {"route", route}});
  }
};

}  // namespace

void RoutePurchaseReward::DisplayReward(const APIJSON::LINE::LineOpenResult& result, int departureHubId,
                                        const std::string& arrivalIata, const Action& closeAction) const {
  AudioManager::Instance().PlayOneShot(SoundConstants::InstallationHubRoute);
  const DUVContainer& world = Single<DUVContainer>();
  const auto hub = world.GetHubWithId(departureHubId);
  const auto departure = OrUnknown(hub ? hub->Airport() : nullptr);
  // Built from the server's result instead of being looked up, so it doesn't depend on the world
  // already listing the new route. Both airports fall back to the unknown one.
  const NewRoute opened{
      hub, Make<DUVContainer::Route>(result.line.id, departure, OrUnknown(world.GetAirportWithIATA(arrivalIata)),
                                     result.line.distance)};

  auto popup = Popup::CreateReward(Popups::RewardPopupType::BigRewardWithRedirection);
  constexpr Vector2 roomForThreeButtons{1440, 800};
  popup.SetImage(routeTexture)
      .OverrideSize(roomForThreeButtons.x, roomForThreeButtons.y)
      .OnDestroyed(closeAction)
      .SetTitle(LocalizedString::FromKey(NewRouteKey))
      .SetMessage(LocalizedString::FromKey("MicroPopup/RewardPopup/LinePurchase/Description")
                      .Replace({{"#IATA1", departure->IATA()}, {"#IATA2", arrivalIata}}));
  // Each of the three buttons is added only if the place it leads to exists; the popup is shown
  // even with none of them.
  if (IsThere(aircraftPurchaseSelectionScreen)) {
    // The callback copies the route, the action and the screen instead of capturing this: Reward()
    // hands the struct out by value, so it may be gone by the time of the press.
    popup.SetPositiveButton(LocalizedString::FromKey("MicroPopup/RewardPopup/BuyAircraft"),
                            [opened, closeAction, screen = aircraftPurchaseSelectionScreen] {
                              closeAction();
                              opened.GoToBuyPlanePopup(*screen);
                            });
  }
  if (IsThere(PopupOpener::HashOpenAircraftPurchaseModelChoice)) {
    popup.SetNegativeButton(LocalizedString::FromKey("MicroPopup/RewardPopup/RentAircraft"),
                            [opened] { opened.GoToRentPlanePopup(); });
  }
  if (IsThere(PopupOpener::HashOpenPlanningAircraftSelection)) {
    popup.SetNeutralButton(LocalizedString::FromKey("BaseTranslation/Schedule"),
                           [opened] { opened.GoToScheduleFlights(); });
  }
  popup.Show();
}

// ---------------------------------------------------------------- The reference aircraft

void ReferenceAircraftDropdown::OnCreated() {
  BaseDropdown::OnCreated();
  // Puts in the empty choice at once, so that the dropdown is usable before any list has arrived.
  Offer({}, 0);
}

Observable<std::vector<APIJSON::AIRCRAFTS::Model>> ReferenceAircraftDropdown::ModelLists() const {
  // Logging comes before the catch, which swallows the error; the other way round there would be
  // nothing left to log. Subscribers see the sequence end without an error and keep the lists they
  // already got.
  return _modelsContainer->GetCacheThenValue() |
         Map([](const AircraftModelsContainer::ModelList& list) { return list.models; }) |
         Engine::DoOnError(&LogSilentError) | Catch<std::exception>([] { return Empty<std::vector<Model>>(); });
}

// Rebuilds all the options and selects the model with the given id again. If the sorted ids are 7,
// 3 and 9 and 3 is wanted, it is found at position 1 and gets index 2, because the empty choice
// takes index 0. An id that isn't in the list selects the empty choice.
void ReferenceAircraftDropdown::Offer(const std::vector<Model>& models, int selectedId) {
  const auto idOf = [](const Ptr<Model>& model) { return model->id; };
  std::vector<Ptr<Model>> options;
  for (const Model& model : models) {
    // The first model with an id wins and later ones are dropped. Options are copies, so they
    // don't depend on the caller's list.
    if (std::ranges::count(options, model.id, idOf) == 0) options.push_back(Make<Model>(model));
  }
  // Sorted by the rules of the player's language. Being stable, it leaves models of equal name in
  // the order of the list.
  std::ranges::stable_sort(options, TextOrder(LocalizationHelper::GetUserLanguagePreference()),
                           [](const Ptr<Model>& model) -> std::string_view { return model->name; });
  // Has to stand between the sort and the insertion below: the position is only final after
  // sorting, and idOf would dereference the null option.
  const auto selected = std::ranges::find(options, selectedId, idOf);
  const int index = selected == options.end() ? 0 : static_cast<int>(selected - options.begin()) + 1;

  options.insert(options.begin(), nullptr);
  ClearAndAddOptions(
      options, [](const Ptr<Model>& model) { return model ? model->name : Translation("Filter/ReferenceAircraft"); });
  // Last, because the index refers to the options just put in.
  Dropdown().SetValue(index);
}
