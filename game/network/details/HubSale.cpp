/*
 * Sells a hub: the player picks another hub for its aircraft, sees the price and confirms.
 * SellHubPopup::Init fills the selector first, since the choice made there decides the receiver
 * and its flag, and then hands itself to the button. The button sends both hub ids, and the reply
 * either holds the sale up or leads to removing the hub from the world, the airline and the radar.
 */
#include "game/network/details/HubSale.h"

#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/HubCalls.h"
#include "game/company/staff/Retirement.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/network/details/Sale.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/MainRouter.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/ResourcesContainer.h"

COMPONENT(NewHubSelector)
COMPONENT(SellHubPopup)
COMPONENT(SellHubValidateButton)
FIELDS_DEFINED(SellHubPopup, MicroPopup, _cost, _receiver, _flag, _hubSelector, _validateButton)

// ---------------------------------------------------------------- Who gets the aircraft

void NewHubSelector::Init(int currentHub) {
  auto& list = Object()->Require<UIPopupListCustom>();
  // Init can run again for another hub. The old listener has to go, or one choice would call
  // OnSelection several times.
  list.onChange.Clear();
  list.onChange.Add(Lifetime(), [this] { OnSelection(); });
  list.Clear();
  _items.clear();
  _selectedData.reset();
  for (const auto& hub : Single<DUVContainer>().Hubs().Value()) {
    if (hub->id == currentHub) continue;
    _items.push_back({OrUnknown(hub->Airport())->IATA(), hub->id});
    list.AddItem(_items.back().translationKey, hub->id);
  }
  // With no other hub the selection stays empty, by which the popup knows to hide the receiver.
  if (_items.empty()) return;
  list.Set(_items.front().translationKey, false);
  // Makes the first hub the choice without waiting for the player to touch the list.
  OnSelection();
}

// The list itself leaves out its value when it opens.
void NewHubSelector::OnSelection() {
  const auto& list = Object()->Require<UIPopupListCustom>();
  const auto chosen = std::ranges::find(_items, list.Data<int>(), &Helper::FooterFilterItemData::id);
  // An id that isn't among the items falls back to the first one. This needs at least one item,
  // which Init makes sure of before it calls here.
  _selectedData = chosen == _items.end() ? _items.front() : *chosen;
  _label->SetText(list.Shown(_selectedData->translationKey));
  _onHubSelected();
}

void SellHubPopup::Init(int hubId, std::int64_t totalSellPrice) {
  // Forgets the receiver of an earlier sale. OnNewHubSelected leaves this 0 when there is no other
  // hub, and 0 is then what the button sends.
  _hubToMoveId = 0;
  _hubSelector->Init(hubId);
  _receiver->SetActive(_hubSelector->SelectedData().has_value());
  const auto hub = Single<DUVContainer>().GetHubWithId(hubId);
  const auto airport = OrUnknown(hub ? hub->Airport() : nullptr);
  SetContent(ReplaceAll(Translation("Network/SellHub/Question"), "#HUB", airport->IATA() + " - " + airport->City()));
  _cost->SetText(ReplaceAll(Translation("Popup/PopupNetworkHubList/SellHubPanel/ValidationButton"), "#PRICE",
                            Wording::Count(totalSellPrice)));
  OnNewHubSelected();
  _validateButton->Init(*this, hubId);
}

void SellHubPopup::OnNewHubSelected() {
  if (!_hubSelector->SelectedData()) return;
  _hubToMoveId = _hubSelector->SelectedData()->id;
  const auto hub = Single<DUVContainer>().GetHubWithId(_hubToMoveId);
  ShowFlagOf(*OrUnknown(hub ? hub->Airport() : nullptr), *_flag);
}

// ---------------------------------------------------------------- The sale

void SellHubValidateButton::Init(SellHubPopup& popup, int hubId) {
  _popup = &popup;
  _hubId = hubId;
}

void SellHubValidateButton::FinishSellHubProcess() { CVPopupManager::CloseAllPopup(); }

void SellHubValidateButton::OnButtonClicked() {
  Api::HubCalls::Sell(WriteNumber(_hubId), WriteNumber(_popup->HubToMoveId())) | WithoutBackKey() |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const APIJSON::HUBS::HubSell& reply) {
        // An id other than 0 means that an aircraft holds up the sale, and the message of the
        // reply tells the player why.
        reply.aircraftWeShouldWaitProfile->id != 0 ? OnSaleHeldUp(reply.message) : OnHubSold(reply);
      });
}

void SellHubValidateButton::OnSaleHeldUp(const std::string& why) {
  ErrorPopup::DisplayErrorWithContent(why);
  MainRouter::InGameNotifHandler().NotifyFailed(InGameNotifHandler::Type::SELLHUB);
  _popup->Close();
  CVPopupManager::CloseAllPopup();
}

// This button is among what is closed.
void SellHubValidateButton::OnHubSold(const APIJSON::HUBS::HubSell& reply) {
  // Both are copied to locals, because the members can't be relied on once the popups are closed
  // and the id is still needed after that.
  const int hubId = _hubId;
  const Ref popup = _popup;
  Single<ResourcesContainer>().ActualizeResources();
  // Has to be asked before RemoveHub, after which the hub can't be found any more. The radar is
  // only told of a hub that the world knew.
  const bool wasKnown = static_cast<bool>(Single<DUVContainer>().GetHubWithId(hubId));
  Single<DUVContainer>().RemoveHub(reply, hubId);
  Single<AirlineInfo>().RemoveHub(reply, hubId);
  if (reply.iata.idleWorkers > 0) AutomaticRetirementPopupManager::IdleEmployees()->Open(reply.iata);
  popup->Close();
  CVPopupManager::CloseAllPopup();
  if (wasKnown) Doors::RemoveHubFromRadar(hubId);
  MainRouter::InGameNotifHandler().NotifySuccess(InGameNotifHandler::Type::SELLHUB);
}
