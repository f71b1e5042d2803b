#pragma once

#include <cstdint>

#include "game/ui/controls/Lists.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/pickers/UIPopupListCustom.h"
#include "game/world/records/HubTrade.h"

// Stands beside a list and offers the player's hubs but one.
class NewHubSelector : public Component {
 public:
  void Init(int currentHub);
  const std::optional<Helper::FooterFilterItemData>& SelectedData() const { return _selectedData; }  // its id: the hub

  FIELDS(NewHubSelector, Component, _label, _onHubSelected)

 private:
  void OnSelection();

  Ref<Engine::Label> _label;
  Signal<> _onHubSelected;
  std::vector<Helper::FooterFilterItemData> _items;
  std::optional<Helper::FooterFilterItemData> _selectedData;
};

class SellHubValidateButton;

// What the sale of a hub brings, and which hub gets its aircraft.
class SellHubPopup : public MicroPopup {
 public:
  void Init(int hubId, std::int64_t totalSellPrice);
  void OnNewHubSelected();
  int HubToMoveId() const { return _hubToMoveId; }  // 0 while there is none

  FIELDS_DECLARED(SellHubPopup)
  OPERATIONS(SellHubPopup, Close, OnNewHubSelected)

 private:
  Ref<Engine::Label> _cost;
  Ref<Engine::Object> _receiver;  // the selector with its words
  Ref<Engine::RawImage> _flag;
  Ref<NewHubSelector> _hubSelector;
  Ref<SellHubValidateButton> _validateButton;
  int _hubToMoveId = 0;
};

class SellHubValidateButton : public BasicButton {
 public:
  void Init(SellHubPopup& popup, int hubId);
  void FinishSellHubProcess();

  FIELDS(SellHubValidateButton, BasicButton)
  OPERATIONS(SellHubValidateButton, FinishSellHubProcess)

 private:
  void OnButtonClicked() override;
  void OnSaleHeldUp(const std::string& why);
  void OnHubSold(const APIJSON::HUBS::HubSell& reply);

  Ref<SellHubPopup> _popup;
  int _hubId = 0;
};
