#pragma once

#include "game/fleet/cabin/CabinDisplays.h"
#include "game/fleet/cabin/NameAndHub.h"
#include "game/ui/popups/CVPopupStandard.h"

// A popup that changes an aircraft of the fleet, the parameter "profile", and then moves it to the hub that was chosen.
// That of a frozen hub can only be looked at.
class OwnAircraftPopup : public CVPopupStandard {
 public:
  void InitWithParams(const Parameters& hash) override;

  FIELDS(OwnAircraftPopup, CVPopupStandard, _banner, _hubNameDisplay, _styleApplier, _frozenStyle, _frozenNotice,
         _validateButton)

 protected:
  virtual void InitPanels() = 0;
  // The question, and what another hub does to the aircraft's week.
  std::string WithLostFlights(const std::string& question) const;
  // After its own request has succeeded.
  void AssignHubOrClose();

  Ref<AircraftConfigurationAircraftDetailsDisplay> _hubNameDisplay;
  Ref<Engine::Object> _validateButton;
  APIJSON::AIRCRAFTS::AircraftProfile _aircraftProfile;
  bool _isFrozen = false;

 private:
  bool IsToMove() const;
  void SetFrozen(const APIJSON::AIRCRAFTS::Hub& hub);
  void StartAssignHubRequest();

  Ref<AircraftModelBanner> _banner;
  Ref<UISpriteStyleApplier> _styleApplier;
  Ref<UISpriteStyleData> _frozenStyle;
  Ref<Engine::Object> _frozenNotice;
};
