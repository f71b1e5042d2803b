/*
 * Lets the player pick a hub from a drop-down and then runs the purchase. SetParameters fills the
 * list and picks the first hub; each change of the list goes through Choose, which stores the hub
 * and updates label and flag. The choice lives in a Single outside the popup, where the
 * confirmation and HubChosen read it.
 */
#include "game/ui/micro/ConfirmationPopupWithHubSelection.h"

#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/logging/Logs.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/MissingResources.h"

COMPONENT(ConfirmationPopupWithHubSelection)

namespace {

struct HubChoice {
  Ptr<APIJSON::DUV_HUBS::Hub> hub;
};

}  // namespace

Ptr<APIJSON::DUV_HUBS::Hub> ConfirmationPopupWithHubSelection::HubChosen() { return Single<HubChoice>().hub; }

void ConfirmationPopupWithHubSelection::OnCreated() {
  ConfirmationPopup::OnCreated();
  _hubList->Changed().Add(Lifetime(), [this](int index) { Choose(_hubsArrayRef[static_cast<std::size_t>(index)]); });
}

void ConfirmationPopupWithHubSelection::SetParameters(std::vector<Ptr<Hub>> hubsArray) {
  _hubsArrayRef = std::move(hubsArray);
  std::vector<std::string> names;
  // In the order of _hubsArrayRef, because the drop-down reports a bare index into it. Each hub
  // must have an airport here.
  for (const Ptr<Hub>& hub : _hubsArrayRef) names.push_back(hub->Airport()->IATA());
  _hubList->SetOptions(std::move(names));
  if (_hubsArrayRef.empty()) Logs::Error.Error().Write("There is no hub to choose");
  Choose(_hubsArrayRef.empty() ? nullptr : _hubsArrayRef.front());
}

// Null is allowed and empties the label and the flag's address; so does a missing airport. Without
// a territory just the flag's address is empty.
void ConfirmationPopupWithHubSelection::Choose(const Ptr<Hub>& hub) {
  Single<HubChoice>().hub = hub;
  const Ptr<APIJSON::DUV_WORLD::Airport> airport = hub ? hub->Airport() : nullptr;
  _selectedHubLabel->SetText(airport ? airport->IATA() : "");
  const Ptr<APIJSON::DUV_WORLD::Territory> territory = airport ? airport->Territory() : nullptr;
  _flagUrl = territory ? territory->FlagPath() : "";
  ShowFlag();
}

void ConfirmationPopupWithHubSelection::ShowFlag() const {
  using ImageStorageExtensions::LifecycleEvent;
  if (_flagUrl.empty()) return;
  ImageStorageExtensions::DisplayImageFromUrl(_flagUrl, *_selectedHubFlagtexture, LifecycleEvent::Disabled);
}

void ConfirmationPopupWithHubSelection::SetConfirmationCallback(
    const APIJSON::OLD_SHOP::WORKSHOP::WorkshopBonus& workshopAircraftOffer, Action workshopOfferRequest) {
  // Price and category are copied, so the offer itself needn't live until the tap.
  SetAction1([this, price = workshopAircraftOffer.amount, category = workshopAircraftOffer.aircraftDetails.category,
              workshopOfferRequest = std::move(workshopOfferRequest)] {
    ClearAction1();
    Close();
    if (!HubChosen()) return;
    // True means that the overlay is open because the cards don't suffice, and the purchase stops.
    if (MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::TravelCards, price)) {
      return AudioManager::Instance().PlayErrorSound();
    }
    // An airport of category 2 is too small for an aircraft of category 3, so the warning gets the
    // request to go on with. With 3 and 3 the request runs at once.
    if (HubChosen()->Airport()->Category() < category) return Doors::WarnOfIncompatibleHub(workshopOfferRequest);
    workshopOfferRequest();
  });
}
