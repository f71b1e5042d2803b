#pragma once

#include "game/ui/controls/OlderButtons.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/records/Hubs.h"

class HubBannerView;
class HubDemandView;
class HubDetailsView;
class HubFavoriteToggle;
class NightMapFocus;
class PassengerTrafficView;
class SellHubPopup;

// "Hub Details", of the hub "hubId". That becomes the selection of DataFlowManager.
class HubDetailsPopup : public CVPopupStandard {
 public:
  static HubDetailsPopup* Instance() { return SceneSingle<HubDetailsPopup>::Registered(); }  // the last one made

  void InitWithParams(const Parameters& hash) override;
  const Ptr<APIJSON::DUV_HUBS::Hub>& Hub() const { return _hub; }  // none when the world doesn't have it
  int hubId() const { return _hub->id; }
  SellHubPopup& SellPopup() const;
  void RefreshFigures();  // when they have changed under it

  FIELDS_DECLARED(HubDetailsPopup)

 protected:
  void OnCreated() override;

 private:
  Ref<HubDetailsView> _detailsView;
  Ref<PassengerTrafficView> _passengerTrafficView;
  Ref<HubBannerView> _banner;
  Ref<NightMapFocus> _map;
  Ref<HubDemandView> _demand;
  Ref<SellHubPopup> _sellPopup;
  Ref<HubFavoriteToggle> _favoriteToggle;
  Ptr<APIJSON::DUV_HUBS::Hub> _hub;
};

// A button of that popup. It does nothing without a hub.
class HubDetailsButton : public BasicButton {
 public:
  FIELDS(HubDetailsButton, BasicButton)

 protected:
  void OnEnabled() override { _popup = HubDetailsPopup::Instance(); }
  virtual void OnClickedFor(const APIJSON::DUV_HUBS::Hub& hub) = 0;

  Ref<HubDetailsPopup> _popup;

 private:
  void OnButtonClicked() final {
    if (_popup && _popup->Hub()) OnClickedFor(*_popup->Hub());
  }
};
