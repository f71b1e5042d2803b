/*
 * Fills the entry of one aircraft model in the catalogue and leads on from it, to the
 * configuration popup or to the research centre. SetAircraftInfos first stores the aircraft, the
 * hub, the mode and the discounts; the setters that follow read this saved state, so the storing
 * has to come before them. Buying or leasing decides the price and whether the model can be had,
 * while the vertical or horizontal layout decides which details and units are shown. The same
 * saved state is later handed to the configuration popup.
 */
#include "game/fleet/catalogue/ModelCard.h"

#include "game/fleet/cabin/CabinDisplays.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/popups/PopupOpener.h"

FIELDS_DEFINED(AircraftPurchaseEntry, ListElement, (DisplayMode, "displayMode"), lockedStyle, inactiveStyle,
               (LockedFadeFrameSprite, "lockedFrame"), (PurchaseButton, "purchaseButton"),
               (AircraftNameLabel, "nameLabel"), (PriceLabel, "priceLabel"), (AircraftCategoryLabel, "categoryLabel"),
               (AircraftSeatsLabel, "seatsLabel"), (AircraftFlightDurationLabel, "durationLabel"),
               (AircraftRangeLabel, "rangeLabel"), (AircraftCargoLabel, "cargoLabel"),
               (AircraftConsumptionLabel, "consumptionLabel"), (AircraftUseLabel, "wearLabel"),
               (UnavailableLabel, "unavailableLabel"), _promotionLayout, (AircraftViewTexture, "picture"),
               (ClassicLabel, "classicLabel"), (DetailCargoObject, "cargoDetail"), (DetailSeatsObject, "seatsDetail"),
               (AircraftLeaseLabel, "leaseLabel"), _funnelButton)
COMPONENT(AircraftPurchaseEntry)

namespace {

void OpenResearchAt(int researchCode) { PopupOpener::HashOpenResearchCenter({{"researchCode", researchCode}}); }

// ---------------------------------------------------------------- Ways to the research centre

class UnlockCargoInRDButtonView : public RazezurudButton {
  static constexpr int CargoResearchCode = 0;
  FIELDS(UnlockCargoInRDButtonView, RazezurudButton)

  void ClickAction() override { OpenResearchAt(CargoResearchCode); }
};
COMPONENT(UnlockCargoInRDButtonView)

}  // namespace

COMPONENT(AircraftUnlockInRDButtonView)

void AircraftUnlockInRDButtonView::Init(const APIJSON::AIRCRAFTS::Aircraft& model) {
  _researchCode = model.researchIds.researchCode;
  // Sets the state both ways, so a button that was hidden for one model shows again for a locked
  // one.
  Object()->SetActive(!model.unlocked);
}

void AircraftUnlockInRDButtonView::ClickAction() { OpenResearchAt(_researchCode); }

// ---------------------------------------------------------------- The card

int RotationSeconds(int distance, int speed) {
  // All in seconds. Boarding and landing count once for each of the two flights, the turn-around
  // once for the whole rotation.
  constexpr int boarding = 1200, landing = 1200, turnAround = 2400, quarter = 900;
  // The speed must not be zero; SetFlightDuration checks that before it calls. Distance and speed
  // have to share their unit of length.
  const float hours = static_cast<float>(distance) / static_cast<float>(speed);
  const int flight = Engine::ToInt32(Engine::RoundHalfToEven(hours * 3600));
  // Adding quarter - 1 before the whole-number division rounds up, and an exact quarter stays as
  // it is. A distance of 1000 at speed 900 gives a flight of 4000 s, then (4000 + 2400) * 2 + 2400
  // = 15200, which becomes 17 quarters or 15300 s.
  return ((flight + boarding + landing) * 2 + turnAround + quarter - 1) / quarter * quarter;
}

void AircraftPurchaseEntry::SetAircraftInfos(const Aircraft& aircraft, int distance, int hubId, AircraftOwnMode ownMode,
                                             const APIJSON::AIRCRAFTS::Data& discountData) {
  _discountData = discountData;
  _hubId = hubId;
  // From here on the setters can rely on _save and OwnMode; CanBeHad reads both.
  SaveAircraft(aircraft);
  SetOwnMode(ownMode);

  AircraftNameLabel->SetText(ModelUtils::ShortenAircraftNameIfNeeded(NameWithMaker(aircraft), MAX_NAME_LENGTH));
  if (aircraft.isClassic && ClassicLabel) ClassicLabel->SetActive(true);
  SetAvailable();
  SetFlightDuration(distance);
  AircraftCategoryLabel->SetText(WriteNumber(aircraft.category));
  SetAircraftSeats();
  SetPerformance();
  SetPrice();
  if (AircraftViewTexture)
    ImageStorageExtensions::DisplayImageFromUrl(aircraft.image.GetDefaultResolution(), *AircraftViewTexture);
  // The weekly rent is written in either mode. SetAvailable has already hidden the label of a
  // model that can't be had.
  if (AircraftLeaseLabel) {
    AircraftLeaseLabel->SetText(Wording::Count(aircraft.aircraftRetailerOffer.rentPerWeek) +
                                ":dollars: " + Translation("Popup/PopupAircraftPurchaseModelChoice/Rent"));
  }
  _promotionLayout.Init(aircraft.price.promoPercentage != 0, aircraft.price.promoPercentage, false);
  // A layout without this button is simply passed over.
  if (auto* unlock = Object()->GetDownward<AircraftUnlockInRDButtonView>(true)) unlock->Init(aircraft);
}

void AircraftPurchaseEntry::SetAvailable() {
  Engine::Object& button = *PurchaseButton->Object();
  // Nothing is locked here: the button keeps its look and its listeners, and is only made known to
  // a guided tour in progress.
  if (CanBeHad()) {
    if (Doors::GuidedTourInProgress()) Doors::RegisterGuidedTourButton(button, false);
    return;
  }
  LockedFadeFrameSprite->SetActive(true);
  if (AircraftLeaseLabel) AircraftLeaseLabel->Object()->SetActive(false);
  // A model that can't be leased has no way forward, so the button goes dead. One that can't be
  // bought yet keeps a live button, which leads to its research.
  if (OwnMode == AircraftOwnMode::Rental) {
    PurchaseButton->SetInteractable(false);
    return SetButtonStyle(inactiveStyle);
  }
  SetButtonStyle(lockedStyle);
  // Without this, listeners added before would still run on a click, next to the way to the
  // research centre.
  PurchaseButton->Clicked().Clear();
  PurchaseButton->Clicked().Add(Lifetime(), [this] { GoToRD(); });
  // At this one objective the locked button isn't registered with the tour.
  if (Doors::GuidedTourInProgress() && Doors::GuidedTourObjective() != "tuto_3.0_followTheGuide1_aircraftDetail") {
    Doors::RegisterGuidedTourButton(button, true);
  }
}

void AircraftPurchaseEntry::SetButtonStyle(const Ref<UISpriteStyleData>& style) {
  // The applier takes the whole style. A button without one gets just the two gradient colours.
  if (auto* applier = PurchaseButton->Object()->Get<UISpriteStyleApplier>()) return applier->SetStyle(style);
  PurchaseButton->Target()->SetGradient(style->gradTop, style->gradBottom);
}

void AircraftPurchaseEntry::SetFlightDuration(int distance) {
  // The question mark stays when there is no reference route or no usable speed, which also keeps
  // a zero out of the division.
  std::string rotation = "?";
  if (distance != 0 && _save.speed > 0) {
    rotation = CVTools::FormatTime(TimeSpan(0, 0, RotationSeconds(distance, _save.speed)));
  }
  AircraftFlightDurationLabel->SetText(
      Format("{0} ({1})", rotation, Converters::Aircraft::GetSpeedText(_save.speed).ToString()));
}

void AircraftPurchaseEntry::SetAircraftSeats() {
  // No seats means a freighter: the cargo takes the place of the seats. With 200 seats and a
  // payload of 20, the horizontal layout shows the seats alone, the vertical one the payload as
  // well.
  const bool hasSeats = _save.seatsNbr != 0;
  AircraftSeatsLabel->SetText(WriteNumber(_save.seatsNbr));
  AircraftSeatsLabel->Object()->SetActive(hasSeats);
  if (DetailSeatsObject) DetailSeatsObject->SetActive(hasSeats);
  if (DetailCargoObject) DetailCargoObject->SetActive(!hasSeats);
  AircraftCargoLabel->Object()->SetActive(!hasSeats || (IsVertical() && _save.payload != 0));
  AircraftCargoLabel->SetText(DomainFormatter::WithUnit(
      WriteNumber(Engine::RoundHalfToEven(_save.payload, 2), {0, 2}, Culture::OfPlayer().numbers),
      "BaseTranslation/Tons/Short"));
}

void AircraftPurchaseEntry::SetPerformance() {
  const Engine::NumberStyle& numbers = Culture::OfPlayer().numbers;
  AircraftRangeLabel->SetText(DomainFormatter::FormatKilometres(_save.range));
  // The vertical layout uses the shorter unit, and below it leaves out the "/100" hours.
  AircraftConsumptionLabel->SetText(
      DomainFormatter::WithUnit(WriteNumber(_save.consumption, {0, 2}, numbers),
                                IsVertical() ? "BaseTranslation/Liters" : "BaseTranslation/LitersPerPaxPerKM"));
  AircraftUseLabel->SetText(Engine::WriteFixed(_save.modelWearSpeed, 1, numbers) + "%" +
                            (IsVertical() ? "" : " /100" + Translation("Duration/Hour/Short")));
}

void AircraftPurchaseEntry::SetPrice() {
  const bool isLease = OwnMode == AircraftOwnMode::Rental;
  // The price and the notice exclude each other, and both are set each time, so neither is left
  // over from an earlier model.
  PriceLabel->Object()->SetActive(CanBeHad());
  UnavailableLabel->Object()->SetActive(!CanBeHad());
  if (!CanBeHad()) {
    return UnavailableLabel->SetText(Translation(isLease ? "Popup/PopupAircraftPurchaseModelChoice/UnavailableForRent"
                                                         : "Prefab/PopupAircraftPurchaseModelChoice/LockText"));
  }
  const auto& offer = _save.aircraftRetailerOffer;
  // A lease asks for one week's rent and the guarantee at once: 5000 and 20000 show as 25000. The
  // rent is widened first, so the sum is made in 64 bits.
  const std::int64_t dollars = isLease ? std::int64_t{offer.rentPerWeek} + offer.guaranteePrice : _save.price.final;
  // Coins are asked only of a buyer without the licence; at 0 that part of the text is dropped.
  const int coins = isLease || _save.hasLicence ? 0 : _save.price.zuredod;
  PriceLabel->SetText(Wording::Count(dollars) + ":dollars:" + (coins != 0 ? Format(" + {0}:cvc:", coins) : ""));
}

void AircraftPurchaseEntry::SetFunnelActive(bool isActive) {
  if (!_funnelButton) return;
  // The handle is emptied as the object is destroyed, so a later call stops at the check above,
  // even one that asks for the marker again.
  isActive ? _funnelButton->SetActive(true) : std::exchange(_funnelButton, nullptr)->Destroy();
}

void AircraftPurchaseEntry::OpenAircraftConfiguration() {
  const auto& open = OwnMode == AircraftOwnMode::Rental ? PopupOpener::HashOpenAircraftLeaseConfiguration
                                                        : PopupOpener::HashOpenAircraftPurchaseConfiguration;
  // Passes on what SetAircraftInfos stored; before that call the hub would be -1 and the aircraft
  // blank.
  open({{"aircraft", _save}, {"ownMode", OwnMode}, {"hubId", _hubId}, {"discountData", _discountData}});
}

void AircraftPurchaseEntry::GoToRD() { OpenResearchAt(_save.researchIds.researchCode); }
