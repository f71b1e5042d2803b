// Leasing an aircraft, and keeping it for longer. Its cabin is the lessor's.
#include "game/api/AircraftCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/fleet/cabin/OwnAircraftPopup.h"
#include "game/fleet/lease/LeasePeriod.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/micro/MissingResources.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DataContainer.h"

namespace {

// Rents an aircraft on a retailer's offer. The methods form a chain: OpenConfirmationPopup() asks,
// ConfirmationRent() checks the dollars, StartRentRequest() sends the lease and
// OnRentingAircraftFinished() leads on to the delivery. The period is read from
// _leasePeriodManager again for the request instead of being passed along, and the offer comes
// from the copy in _aircraft.
class AircraftLeaseConfigurationPopup : public CVPopupStandard {
  static constexpr const char* ConfirmationPopupTitleTranslation = "MenuRoot/HomePage/Transition/Avion/LocationAvion";

  Ref<AircraftModelBanner> _banner;
  Ref<AircraftConfigurationStaticDisplay> _configDisplay;
  Ref<AircraftLeasePeriodManager> _leasePeriodManager;
  Ref<AircraftConfigurationAircraftDetailsDisplay> _detailDisplay;
  Ref<ConfigurationConfirmation> _confirmationPopup;
  Ref<Engine::Label> _dueInQuestion;
  APIJSON::AIRCRAFTS::Aircraft _aircraft;

  FIELDS(AircraftLeaseConfigurationPopup, CVPopupStandard, _banner, _configDisplay, _leasePeriodManager, _detailDisplay,
         _confirmationPopup, _dueInQuestion)

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _aircraft = hash.Get<APIJSON::AIRCRAFTS::Aircraft>("aircraft");
    const auto& offer = _aircraft.aircraftRetailerOffer;
    _banner->Init(_aircraft);
    _configDisplay->Init(offer.seats, offer.payload, _aircraft.payload);
    _leasePeriodManager->InitFirstLease({.rentPerWeek = offer.rentPerWeek,
                                         .maxDurationWeek = offer.contractDurationMax,
                                         .depositPrice = offer.guaranteePrice,
                                         .promoPercent = _aircraft.price.promoPercentage});
    _detailDisplay->Init(hash.Get<int>("hubId"), false, AircraftConfigurationAircraftDetailsDisplay::DefaultName);
  }

  // Whole weeks, since a first lease is chosen in steps of 7 days. The automatic renewal gives 0,
  // and the request sends it as that.
  int SelectedWeeks() const { return _leasePeriodManager->NSelectedDays() / 7; }

  void OpenConfirmationPopup() {
    // Nothing goes on without a hub: the later steps dereference SelectedHub() without a check of
    // their own.
    if (!_detailDisplay->RequireHub()) return;
    const bool renews = _leasePeriodManager->IsAutoRenewal();
    // The question names the offer's longest duration for an automatic renewal, because
    // SelectedWeeks() would put a 0 into the text.
    const int weeks = renews ? _aircraft.aircraftRetailerOffer.contractDurationMax : SelectedWeeks();
    const std::string title =
        ToUpper(_aircraft.manufacturer.name) + " / " + _aircraft.name + (_aircraft.isClassic ? " (CLASSIC)" : "");
    _confirmationPopup->SetEmptiness(0);
    _confirmationPopup->SetContent(
        Vudide::LocalizedString::FromKey(renews ? "Popup/PopupAircraftReconfiguration/BuyPanel/ActionUnlimited"
                                                : "Popup/PopupAircraftReconfiguration/BuyPanel/Action")
            .Replace({{"#WEEKNBR", WriteNumber(weeks)}, {"#AIRCRAFTNBR", "1"}, {"#TITLE", title}})
            .ToString());
    // What has to be paid now, not the cost of the whole lease. ConfirmationRent() checks the same
    // figure.
    _dueInQuestion->SetText(Wording::Dollars(_leasePeriodManager->GetImmediateRentCost()));
    _confirmationPopup->Ask(ConfirmationPopupTitleTranslation, [this] { ConfirmationRent(); });
  }

  void ConfirmationRent() {
    // With nothing due the check is skipped. If the overlay for missing dollars opens, the order
    // ends here, and the player has to confirm again.
    const std::int64_t due = Engine::ToInt64(_leasePeriodManager->GetImmediateRentCost());
    if (due > 0 && MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::Dollars, due)) return;
    // The request is handed over as an action, so it depends on GoOnAtHub() whether and when it
    // starts for this hub and category.
    AircraftConfigurationConstants::Utils::GoOnAtHub(*_detailDisplay->SelectedHub(), _aircraft.category,
                                                     Action(this, &AircraftLeaseConfigurationPopup::StartRentRequest));
  }

  void StartRentRequest() {
    // The model's name is captured as a copy, because the answer is handled by a static method
    // that can't turn to _aircraft once the popup has closed.
    Api::AircraftCalls::Rent(_aircraft.aircraftRetailerOffer.aircraftRetailerOfferId, _detailDisplay->AircraftName(),
                             SelectedWeeks(), _detailDisplay->SelectedHub()->id) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [modelName = _aircraft.name](const APIJSON::AIRCRAFTS::RentedAircraft& reply) {
              OnRentingAircraftFinished(reply, modelName);
            });
  }

  // Its arguments are copies: closing the popup ends the request that holds them.
  static void OnRentingAircraftFinished(APIJSON::AIRCRAFTS::RentedAircraft reply, std::string modelName) {
    // The popups are closed before the overlay of the deliveries opens. From that point on the
    // method works with its own arguments alone.
    Single<ResourcesContainer>().ActualizeResources();
    CVPopupManager::CloseAllPopup();
    Single<DataContainer>().AddEventsToDeliveryList(reply.events);
    WaitingList::OpenDeliveryOverlayWithEvents(reply.events, reply.GetIrlDateTime(), modelName);
  }

  OPERATIONS(AircraftLeaseConfigurationPopup, OpenConfirmationPopup)
};
COMPONENT(AircraftLeaseConfigurationPopup)

class AircraftLeaseReconfigurationPopup : public OwnAircraftPopup {
  static constexpr const char* ConfirmationPopupTitleTranslation = "Popup/PopupAircraftReconfiguration/Renew/Title";

  Ref<AircraftConfigurationStaticDisplay> _configDisplay;
  Ref<AircraftLeasePeriodManager> _leasePeriodManager;

  FIELDS(AircraftLeaseReconfigurationPopup, OwnAircraftPopup, _configDisplay, _leasePeriodManager)

  void InitPanels() override {
    // Here the cabin and payload are those of the aircraft itself, not of an offer; the model
    // gives what it can lift.
    _configDisplay->Init(_aircraftProfile.seats, Engine::ToInt32(_aircraftProfile.payload),
                         _aircraftProfile.model.payload);
    // A frozen aircraft gets a disabled slider and no days, even if the profile lists some. A
    // lease that already renews itself starts at the slider's last place.
    _leasePeriodManager->InitLeaseRenewal({.rentPerWeek = _aircraftProfile.rentPerWeek,
                                           .rentPossibleDays = _aircraftProfile.rentalSteps,
                                           .disableSlider = _isFrozen,
                                           .isInfiniteRenewal = _aircraftProfile.rentalIsPermanent});
    // Hidden when there is no period to choose. ExtendLeaseConfirmation() relies on this: with no
    // steps the period reads as an automatic renewal, and back() would be called on an empty
    // vector.
    _validateButton->SetActive(_leasePeriodManager->HasSelection());
  }

  void ExtendLeaseConfirmation() {
    const bool renews = _leasePeriodManager->IsAutoRenewal();
    // An automatic renewal is 0 days to the slider, so the question names the longest step
    // instead: with steps of 7, 14 and 30 it says 30.
    const int days = renews ? _aircraftProfile.rentalSteps.back() : _leasePeriodManager->NSelectedDays();
    HomePopupManager::Ask(
        ConfirmationPopupTitleTranslation,
        WithLostFlights(Wording::Sentence(renews ? "Popup/PopupAircraftReconfiguration/AutoRenew/Confirmation"
                                                 : "Popup/PopupAircraftReconfiguration/Renew/Confirmation",
                                          {{"#DAYS", Wording::Count(days)}})),
        Action(this, &AircraftLeaseReconfigurationPopup::StartExtendLeaseRequest));
  }

  void StartExtendLeaseRequest() {
    // Sends the days as the slider gives them, so 0 stands for the automatic renewal, unlike in
    // the question. The name in the hub display goes along with it.
    Api::AircraftCalls::ExtendRent(WriteNumber(_aircraftProfile.id), _leasePeriodManager->NSelectedDays(),
                                   _hubNameDisplay->AircraftName(), false) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this] { OnAircraftLeasingExtended(); });
  }

  void OnAircraftLeasingExtended() {
    // The extension may have cost dollars, so the resources are refreshed before the popup turns
    // to the hub or closes.
    Single<ResourcesContainer>().ActualizeResources();
    AssignHubOrClose();
  }

  OPERATIONS(AircraftLeaseReconfigurationPopup, ExtendLeaseConfirmation)
};
COMPONENT(AircraftLeaseReconfigurationPopup)

}  // namespace
