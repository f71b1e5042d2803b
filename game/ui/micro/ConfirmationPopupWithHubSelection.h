#pragma once

#include <vector>

#include "engine/ui/DropDown.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/world/records/Hubs.h"
#include "game/world/records/Workshop.h"

// Buys an aircraft for travel cards, once the player has said where it shall stand.
class ConfirmationPopupWithHubSelection : public ConfirmationPopup {
 public:
  using Hub = APIJSON::DUV_HUBS::Hub;

  static Ptr<Hub> HubChosen();  // the last one, also after the popup has closed

  void SetParameters(std::vector<Ptr<Hub>> hubsArray);  // without any there is nothing to choose
  // The request runs when the player can pay and the hub is large enough, or is said to do.
  void SetConfirmationCallback(const APIJSON::OLD_SHOP::WORKSHOP::WorkshopBonus& workshopAircraftOffer,
                               Action workshopOfferRequest);

  FIELDS(ConfirmationPopupWithHubSelection, ConfirmationPopup, _hubList, _selectedHubLabel, _selectedHubFlagtexture)

 protected:
  void OnCreated() override;
  void OnEnabled() override { ShowFlag(); }

 private:
  void Choose(const Ptr<Hub>& hub);
  void ShowFlag() const;

  Ref<Engine::DropDown> _hubList;
  Ref<Engine::Label> _selectedHubLabel;
  Ref<Engine::RawImage> _selectedHubFlagtexture;
  std::vector<Ptr<Hub>> _hubsArrayRef;
  std::string _flagUrl;
};
