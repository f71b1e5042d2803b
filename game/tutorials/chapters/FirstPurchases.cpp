// The first hub, and the first route from it.
#include <algorithm>
#include <functional>

#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/api/HubCalls.h"
#include "game/api/LineCalls.h"
#include "game/foundation/text/Wording.h"
#include "game/network/purchase/PurchaseRows.h"
#include "game/services/AudioManager.h"
#include "game/services/SoundConstants.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/chapters/TutoGrid.h"
#include "game/ui/home/AndroidExit.h"
#include "game/ui/popups/CVPopupManager.h"

namespace {

// ---------------------------------------------------------------- The hub

class TutoHubSelection : public TutoGrid<HubPurchaseElement, APIJSON::HUBS::HubToBuyHub> {
  using Hub = APIJSON::HUBS::HubToBuyHub;

  // The refusal that OnHubsFailed takes as proof of an earlier purchase; every other error goes to
  // the default handler.
  static constexpr int AlreadyOwnHubErrorCode = 105;

  FIELDS(TutoHubSelection, TutoGrid)

  void Init() override {
    TutoGrid::Init();
    // The country code must already have been stored by the country step. This call brings its own
    // error handler because one of its refusals lets the player go on.
    Api::HubCalls::HubToBuy(_myManager->_countryCode) | RetryWithDefaultPopup() |
        Subscribe(
            Lifetime(), [this](const APIJSON::HUBS::HubToBuy& reply) { OnHubsReceived(reply.hubs); },
            [this](const std::exception_ptr& error) { OnHubsFailed(error); });
  }

  void SetIlsabet() override { Say("Popup/Tuto/HubSelection/Ilsabet"); }
  const char* TitleKey() const override { return "MenuRoot/HomePage/Transition/Network/HubPurchase"; }
  std::string PriceOf(const Hub& hub) const override { return Wording::Dollars(hub.priceToPay); }

  // The first time the explanation of the categories lies below, and nobody is shown it again.
  void GoBack() override { CVPopupManager::CloseTutoPopup(std::exchange(_myManager->_isFirstSkip, false) ? 2 : 1); }

  // Taken by value, so the list can be sorted in place and then moved into the grid.
  void OnHubsReceived(std::vector<Hub> hubs) {
    // Highest activity first, and category decides between equal activities: (3, 1) comes before
    // (2, 9), and (3, 4) before both. Hubs equal in both keep the order of the reply, because the
    // sort is stable.
    std::ranges::stable_sort(hubs, std::greater(),
                             [](const Hub& hub) { return std::pair(hub.activity, hub.category); });
    ShowOffers(std::move(hubs));
  }

  // Bought before the game was closed.
  void OnHubsFailed(const std::exception_ptr& error) {
    if (Api::WebRequest::CodeOfRefusal(error) != AlreadyOwnHubErrorCode) {
      return Api::WebRequest::HandleDefaultError(error);
    }
    // From here on TutoGrid refuses both the return button and the question before a purchase, so
    // a second hub can't be bought while the id is being found.
    hasPurchased = true;
    // -1 stands for a hub not known yet. With a known id there is nothing to load; otherwise the
    // hubs are loaded first and the id is refreshed from them, since the route step sends it with
    // its requests.
    if (_myManager->_hubId != -1) return Advance();
    Api::DuvCalls::Hubs() | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] {
      _myManager->RefreshHubIdUsingDUVData();
      Advance();
    });
  }

  // There is no way back from here until the first route is open.
  void RequestBuyFromEntry(const Hub& hub) override {
    // Set before the request leaves, so the button is already dead while the answer is awaited. A
    // failure turns it on again below; after a success it stays off until
    // TutoLineSelection::OnLineOpened.
    AndroidExit::SetBackButtonDisabled(true);
    Api::HubCalls::RequestBuyHub(hub.iata) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [this](const APIJSON::HUBS::HubBuy& reply) { OnHubBought(reply); },
            [](const std::exception_ptr&) { AndroidExit::SetBackButtonDisabled(false); });
  }

  // A reply without a hub leaves _hubId as it was; TutoLineSelection::Init then looks the id up if
  // it is still -1.
  void OnHubBought(const APIJSON::HUBS::HubBuy& reply) {
    if (reply.hub) _myManager->_hubId = reply.hub->id;
    // Marks the purchase as done and shows the reward, whose button calls Advance.
    Celebrate(RewardType::TutoHub);
    AudioManager::Instance().PlayOneShot(SoundConstants::InstallationHubRoute);
    TrackingTools::TrackEvent("step12_hub_buy");
  }
};
COMPONENT(TutoHubSelection)

// ---------------------------------------------------------------- The route

class TutoLineSelection : public TutoGrid<LinePurchaseElement, APIJSON::LINE::OpenHubLineAirport> {
  using Airport = APIJSON::LINE::OpenHubLineAirport;

  FIELDS(TutoLineSelection, TutoGrid)

  void Init() override {
    TutoGrid::Init();
    // Must come before the request below, which sends the id.
    if (_myManager->_hubId == -1) _myManager->RefreshHubIdUsingDUVData();
    TrackingTools::TrackEvent("step13_3_airport");
    Api::LineCalls::AvailableAirportsForOpenLineLegacy(_myManager->_hubId, _myManager->_countryId, false) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [this](const APIJSON::LINE::OpenHubLine& reply) { OnAirportsReceived(reply.list); });
  }

  void SetIlsabet() override { Say("Popup/Tuto/LineSelection/Ilsabet"); }
  const char* TitleKey() const override { return "MicroPopup/LinePurchaseRecap/PurchaseConfirmation/Title"; }
  std::string PriceOf(const Airport& airport) const override { return Wording::Dollars(airport.price.final); }

  void OnAirportsReceived(std::vector<Airport> airports) {
    // Highest category first: 3, 7, 7 becomes 7, 7, 3, and the two sevens keep the order of the
    // reply.
    std::ranges::stable_sort(airports, std::greater(), &Airport::category);
    ShowOffers(std::move(airports));
  }
  // TutoGrid calls this for each row right after the row's Init. One flag does for all rows, as
  // the airports are asked for a single country.
  void FillRow(LinePurchaseElement& row) override { row.SetFlag(_myManager->_countryFlag); }

  // No error handler for the back button here: after a failure it stays disabled, as the hub
  // purchase left it, and the player can pick a route again.
  void RequestBuyFromEntry(const Airport& airport) override {
    Api::LineCalls::OpenLine(_myManager->_hubId, airport.iata) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] { OnLineOpened(); });
  }

  void OnLineOpened() {
    // Ends the lock that began in TutoHubSelection::RequestBuyFromEntry.
    AndroidExit::SetBackButtonDisabled(false);
    Celebrate(RewardType::TutoLine);
    TrackingTools::TrackEvent("step13_4_reward");
  }
};
COMPONENT(TutoLineSelection)

}  // namespace
