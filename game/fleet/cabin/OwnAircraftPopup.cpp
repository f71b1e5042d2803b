/*
 * Prepares a popup about one aircraft of the fleet and ends it with a move to another hub, if one
 * was chosen. A derived popup fills its panels during InitWithParams, sends its own request and
 * then calls AssignHubOrClose, which closes the popup or goes on, past the check of the hub's
 * category, to the request for the move.
 */
#include "game/fleet/cabin/OwnAircraftPopup.h"

#include "game/api/AircraftCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DUVContainer.h"

void OwnAircraftPopup::InitWithParams(const Parameters& hash) {
  CVPopupStandard::InitWithParams(hash);
  _aircraftProfile = hash.Get<APIJSON::AIRCRAFTS::AircraftProfile>("profile");
  _banner->Init(_aircraftProfile.model, _aircraftProfile.skins.picturePath);
  SetFrozen(_aircraftProfile.hub);
  // The panels read _isFrozen, so SetFrozen has to come before them.
  InitPanels();
  _hubNameDisplay->Init(_aircraftProfile.hub.id, _isFrozen, _aircraftProfile.name);
}

void OwnAircraftPopup::SetFrozen(const APIJSON::AIRCRAFTS::Hub& hub) {
  const auto known = Single<DUVContainer>().GetHubWithId(hub.id);
  // A hub that isn't found counts as not frozen.
  _isFrozen = known && known->IsFrozen({.beingUnfrozenIncluded = true});
  if (_isFrozen) _styleApplier->SetStyle(_frozenStyle);
  _frozenNotice->SetActive(_isFrozen);
  _validateButton->SetActive(!_isFrozen);
}

bool OwnAircraftPopup::IsToMove() const {
  const auto& newHub = _hubNameDisplay->SelectedHub();
  return newHub && newHub->id != _aircraftProfile.hub.id;
}

std::string OwnAircraftPopup::WithLostFlights(const std::string& question) const {
  if (!IsToMove() || _aircraftProfile.utilization <= 0) return question;
  return question + " " + Translation("Cabin/FlightsCancelled");
}

void OwnAircraftPopup::AssignHubOrClose() {
  // Past this line SelectedHub() isn't null, as IsToMove() has checked it.
  if (!IsToMove()) return CVPopupManager::ClosePopup();
  AircraftConfigurationConstants::Utils::GoOnAtHub(*_hubNameDisplay->SelectedHub(), _aircraftProfile.model.category,
                                                   Action(this, &OwnAircraftPopup::StartAssignHubRequest));
}

void OwnAircraftPopup::StartAssignHubRequest() {
  Api::AircraftCalls::AssignToHub(WriteNumber(_aircraftProfile.id), WriteNumber(_hubNameDisplay->SelectedHub()->id)) |
      SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [] { CVPopupManager::ClosePopup(); });
}
