// The second step of the older purchase: the cabin, and how many aircraft of which name go to which hub.
#include "game/fleet/cabin/NameAndHub.h"
#include "game/fleet/cabin/SeatConfiguration.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AircraftConfigurationUtils.h"

namespace {

// Gathers the count, the cabin, the name and the hub, and hands them with the computed prices to
// the livery popup; it sends no purchase itself. A new count, typed or by button, ends in
// OnAircraftNumberChanged, which limits it and renews the price. Cabin and hub stay in their own
// panels and are read when the player goes on.
class AircraftPurchaseConfigurationPopup : public CVPopupStandard {
  static constexpr int MinAircraftNumber = 1;
  static constexpr int MaxAircraftNumber = 30;
  static constexpr float MinEmptinessPercentToConsider = 30;

  Ref<AircraftModelBanner> _banner;
  Ref<AircraftConfigurationSeatDistributionManager> _seatManager;
  Ref<AircraftConfigurationAircraftDetailsDisplay> _hubNameDisplay;
  Ref<Engine::Label> _priceLabel;
  Ref<Engine::Label> _discountLabel;
  Ref<Engine::InputField> _aircraftNumberInput;
  Ref<UIElementToggler> _aircraftNumberPlusButtonToggler;
  Ref<UIElementToggler> _aircraftNumberMinusButtonToggler;

  APIJSON::AIRCRAFTS::Aircraft _aircraft;
  // Stays within 1 to 30, as OnAircraftNumberChanged clamps it before a price is made of it.
  int _nAircraft = MinAircraftNumber;
  APIJSON::AIRCRAFTS::Data _discountData;

  FIELDS(AircraftPurchaseConfigurationPopup, CVPopupStandard, _banner, _seatManager, _hubNameDisplay, _priceLabel,
         _discountLabel, _aircraftNumberInput, _aircraftNumberPlusButtonToggler, _aircraftNumberMinusButtonToggler)

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _aircraft = hash.Get<APIJSON::AIRCRAFTS::Aircraft>("aircraft");
    _discountData = hash.Get<APIJSON::AIRCRAFTS::Data>("discountData");
    _banner->Init(_aircraft);
    _hubNameDisplay->Init(hash.Get<int>("hubId"), false, AircraftConfigurationAircraftDetailsDisplay::DefaultName);
    // Computes the price at once, so _aircraft and _discountData have to be filled before.
    SetAicraftNumber(1);

    const auto& seats = _aircraft.seats;
    // The cargo to start with depends on the payload and the model's own seats; a model without
    // seats counts as full cargo.
    const int cargo = AircraftConfigurationUtils::GetCargoInitValue(IsFullCargo(), _aircraft.payload, seats.eco,
                                                                    seats.GetBusiness(), seats.first);
    _seatManager->Init(CabinOf(seats, cargo), _aircraft.payload, _aircraft.seatsNbr, false);
  }

  bool IsFullCargo() const { return _aircraft.seatsNbr == 0; }

  // ---------------------------------------------------------------- How many, and what they cost

  std::int64_t TotalPriceWithoutDiscount() const { return _nAircraft * _aircraft.price.final; }
  // In percent: 5 takes a twentieth off, as TotalPrice() divides by 100. It depends on the count
  // and the sum, so it is worked out anew at each call.
  double DiscountRate() const {
    return AircraftConfigurationUtils::GetGeneralDiscount(_nAircraft, static_cast<double>(TotalPriceWithoutDiscount()),
                                                          _discountData.discountMax);
  }
  // Rounded to whole dollars after the discount: 3 aircraft at 1,000,001 with 5 percent off make
  // 2,850,002.85, which becomes 2,850,003.
  std::int64_t TotalPrice() const {
    return Engine::ToInt64(
        Engine::RoundHalfToEven(static_cast<double>(TotalPriceWithoutDiscount()) * (1 - DiscountRate() / 100)));
  }
  // Takes both: a classic model without the licence still costs its coins, once for each aircraft.
  bool FreeCVC() const { return _aircraft.isClassic && _aircraft.hasLicence; }
  int TotalCVCPrice() const { return FreeCVC() ? 0 : _nAircraft * _aircraft.price.zuredod; }

  // The count goes through the text field and is read back from it, so buttons and typing share
  // one check: plus at 30 writes 31, which comes back as 30.
  void SetAicraftNumber(int value) {
    _aircraftNumberInput->SetText(WriteNumber(value), false);
    OnAircraftNumberChanged();
  }
  void IncrementAircraftNumber(int inc) { SetAicraftNumber(_nAircraft + inc); }

  void OnAircraftNumberChanged() {
    // Text that is no number keeps the old count. A number out of range moves to the nearer end, 0
    // to 1 and 45 to 30, and the field is rewritten to show it.
    const int typed = Engine::ParseInt32(_aircraftNumberInput->Text()).value_or(_nAircraft);
    _nAircraft = std::clamp(typed, MinAircraftNumber, MaxAircraftNumber);
    _aircraftNumberInput->SetText(WriteNumber(_nAircraft), false);
    _aircraftNumberPlusButtonToggler->Enable(_nAircraft < MaxAircraftNumber);
    _aircraftNumberMinusButtonToggler->Enable(_nAircraft > MinAircraftNumber);
    UpdatePriceLabel();
  }

  void UpdatePriceLabel() {
    std::string price = Wording::Dollars(TotalPrice());
    // No coins are named where they come to 0, just as the discount line stays empty at a rate of
    // 0.
    if (TotalCVCPrice() != 0) price += " + " + Wording::Coins(TotalCVCPrice());
    _priceLabel->SetText(price);
    const std::string percent = WriteNumber(DiscountRate(), {0, 2}, Culture::OfPlayer().numbers);
    _discountLabel->SetText(
        DiscountRate() == 0
            ? ""
            : ReplaceAll(Translation("Popup/PopupAircraftPurchaseConfiguration/Reduction"), "#PERCENT", percent));
  }

  // ---------------------------------------------------------------- On to the livery

  void OnValidateButtonPressed() {
    // Has to come first: it tells the player when no hub is selected, and the call below
    // dereferences the selected one.
    if (!_hubNameDisplay->RequireHub()) return;
    AircraftConfigurationConstants::Utils::GoOnAtHub(
        *_hubNameDisplay->SelectedHub(), _aircraft.category,
        Action(this, &AircraftPurchaseConfigurationPopup::GoToLiveryChoice));
  }

  // Reached directly or through the hub warning, in both cases with a hub selected. The numbers in
  // "seats" go by position: economy, business, first, cargo. An emptiness under 30 percent is
  // passed on as 0, so 29.9 becomes 0 while 30 stays 30.
  void GoToLiveryChoice() {
    const auto& [eco, business, first, cargo] = _seatManager->Cabin();
    const float emptiness = _seatManager->GetEmptiness();
    PopupOpener::HashOpenAircraftPurchaseLiveryChoice({
        {"aircraftID", _aircraft.id},
        {"modelName", _aircraft.name},
        {"quantity", _nAircraft},
        {"name", _hubNameDisplay->AircraftName()},
        {"seats", std::vector{eco, business, first, cargo}},
        {"hubID", _hubNameDisplay->SelectedHub()->id},
        {"aircraftDollarPrice", TotalPrice()},
        {"aircraftCVCPrice", TotalCVCPrice()},
        {"emptiness", emptiness < MinEmptinessPercentToConsider ? 0.f : emptiness},
        {"hasLicense", _aircraft.hasLicence},
        {"promoPercentage", _aircraft.price.promoPercentage},
        {"aircraftPrice", _aircraft.price},
        {"variableDiscountRate", DiscountRate()},
        {"discountData", _discountData},
    });
  }

  OPERATIONS(AircraftPurchaseConfigurationPopup, IncrementAircraftNumber, OnAircraftNumberChanged,
             OnValidateButtonPressed)
};
COMPONENT(AircraftPurchaseConfigurationPopup)

}  // namespace
