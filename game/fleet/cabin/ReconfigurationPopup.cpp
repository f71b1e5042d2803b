// Another cabin, name or hub for an aircraft that the airline owns.
#include <cmath>

#include "game/api/AircraftCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/fleet/cabin/OwnAircraftPopup.h"
#include "game/fleet/cabin/SeatConfiguration.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/MissingResources.h"
#include "game/world/AircraftConfigurationUtils.h"
#include "game/world/models/Reconfiguration.h"

namespace {

// Holds two cabins against each other: _aircraftProfile has the one that is paid for, _seatManager
// the one that the player wishes for, and the price is that of going from the first to the second.
// A confirmation leads to the request, and its success to the base class, which deals with the
// hub.
class AircraftPurchaseReconfigurationPopup : public OwnAircraftPopup {
  static constexpr const char* ConfirmationPopupTitleKey = "Popup/PopupAircraftReconfiguration/Reconfigure/Title";

  Ref<AircraftConfigurationSeatDistributionManager> _seatManager;
  Ref<Engine::Label> _priceLabel;
  Ref<Engine::Object> _priceParent;
  Ref<Engine::Button> _resetButton;
  Ref<UISpriteStyleData> _inactiveButtonStyle;
  Ref<ConfigurationConfirmation> _confirmationPopup;
  int _reconfigurationPrice = 0;

  FIELDS(AircraftPurchaseReconfigurationPopup, OwnAircraftPopup, _seatManager, _priceLabel, _priceParent, _resetButton,
         _inactiveButtonStyle, _confirmationPopup)

  void InitPanels() override {
    // The base class has hidden the validate button by now; the reset and the price go here, and
    // _seatManager gets the flag to lock its sliders.
    if (_isFrozen) {
      _resetButton->SetInteractable(false);
      _resetButton->Object()->Require<UISpriteStyleApplier>().SetStyle(_inactiveButtonStyle);
      _priceParent->SetActive(false);
    }
    const auto& model = _aircraftProfile.model;
    _seatManager->Init(CabinOf(_aircraftProfile.seats, Engine::ToInt32(std::ceil(_aircraftProfile.payload))),
                       model.payload, model.seatsNbr, _isFrozen);
    SetReconfigurationPrice(0);
    FollowCabin();
  }

  // The way to the shop for missing dollars leads over this popup, and back.
  void StartAfterReset() override {
    OwnAircraftPopup::StartAfterReset();
    FollowCabin();
  }

  // ---------------------------------------------------------------- The price

  void FollowCabin() {
    // Each change is priced against the paid cabin, not against the step before: business seats
    // that go from 10 to 12 and back to 10 add nothing. The listener is tied to Disposable(), so
    // StartAfterReset sets it up again.
    _seatManager->OnConfigurationChanged.Add(Disposable(), [this] {
      const SeatsModel before = CabinOf(_aircraftProfile.seats, Engine::ToInt32(_aircraftProfile.payload));
      SetReconfigurationPrice(ComputeReconfigurationPrice(before, _seatManager->Cabin()));
    });
  }

  // Sets the number and its label together, so that the sum that is checked and asked for is the
  // one shown.
  void SetReconfigurationPrice(int price) {
    _reconfigurationPrice = price;
    _priceLabel->SetText(Wording::Dollars(price));
  }

  // ---------------------------------------------------------------- The request

  void OpenConfigurationConfirmationPopup() {
    // Warning and question are renewed at each opening, since cabin, price and hub may have
    // changed since the last one.
    _confirmationPopup->SetEmptiness(_seatManager->GetEmptiness());
    _confirmationPopup->SetContent(
        WithLostFlights(ReplaceAll(Translation("Popup/PopupAircraftReconfiguration/Reconfigure/Confirmation"),
                                   "#AMOUNT", Wording::Count(_reconfigurationPrice))));
    _confirmationPopup->Ask(ConfirmationPopupTitleKey, [this] { RequestReconfiguration(); });
  }

  void RequestReconfiguration() {
    // A price under 1, as when just the name or the hub is new, skips the look at the dollars. If
    // the overlay opens, nothing is sent.
    if (_reconfigurationPrice >= 1 &&
        MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::Dollars, _reconfigurationPrice)) {
      return;
    }
    const auto& [eco, business, first, cargo] = _seatManager->Cabin();
    // Name and whole cabin go along, changed or not; with an empty field the previous name is
    // sent.
    Api::AircraftCalls::Reconfigure(WriteNumber(_aircraftProfile.id), _hubNameDisplay->AircraftName(), WriteNumber(eco),
                                    WriteNumber(business), WriteNumber(first), WriteNumber(cargo)) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const APIJSON::GLOBAL::BaseMessage& reply) {
          HandleOnAircraftReconfiguration(reply);
        });
  }

  void HandleOnAircraftReconfiguration(const APIJSON::GLOBAL::BaseMessage& reply) {
    // These steps run for a refusal as well; what follows the check of the status needs a success,
    // which is 1.
    Doors::MarkAircraftReconfigured();
    Single<ResourcesContainer>().ActualizeResources();
    if (_confirmationPopup->IsOpenProperty().Value()) _confirmationPopup->Close();
    if (reply.status != 1) return ErrorPopup::DisplayErrorFromServer(reply);
    // Who says no to the other hub stays here, with a cabin that is paid for.
    const auto& [eco, business, first, cargo] = _seatManager->Cabin();
    // From here on FollowCabin compares with the new cabin. Without this, a further change would
    // be priced from the old one again.
    _aircraftProfile.seats = {.eco = eco, .bus = business, .first = first};
    _aircraftProfile.payload = cargo;
    SetReconfigurationPrice(0);
    // Comes last, as it may close the popup.
    AssignHubOrClose();
  }

  // ---------------------------------------------------------------- Back to the maker's cabin

  void ResetConfiguration() {
    HomePopupManager::Ask("Popup/PopupAircraftReconfiguration/ResetButton",
                          Translation("Popup/PopupAircraftReconfiguration/ResetConfirmDescription"),
                          Action(this, &AircraftPurchaseReconfigurationPopup::SetDefaultSeats));
  }

  // The cargo is what it can lift besides the seats that it has now.
  void SetDefaultSeats() {
    const auto& model = _aircraftProfile.model;
    const auto& seats = _aircraftProfile.seats;
    // Runs through the editor's own checks and events, so the price follows as it does after a
    // change by hand. Nothing is sent before the player confirms the reconfiguration.
    _seatManager->SetSeats(model.seats,
                           AircraftConfigurationUtils::GetCargoInitValue(model.seatsNbr == 0, model.payload, seats.eco,
                                                                         seats.GetBusiness(), seats.first));
  }

  OPERATIONS(AircraftPurchaseReconfigurationPopup, OpenConfigurationConfirmationPopup, ResetConfiguration)
};
COMPONENT(AircraftPurchaseReconfigurationPopup)

}  // namespace
