/*
 * Maps the places of a slider to lease periods and prices the chosen one. An Init method stores
 * the terms and the number of steps and then sets the slider; from there its changes refresh the
 * labels. The chosen period is not stored but worked out from the slider's position, so the terms
 * and the step count must be in place before the slider is touched.
 */
#include "game/fleet/lease/LeasePeriod.h"

#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"

COMPONENT(AircraftLeasePeriodManager)

void AircraftLeasePeriodManager::InitFirstLease(const FirstLease& lease) {
  const int weeks = std::max(lease.maxDurationWeek, 0);
  _depositPrice = lease.depositPrice;
  _rentPerWeek = lease.rentPerWeek;
  _maxDurationWeek = weeks;
  _promoPercent = lease.promoPercent;
  _isFirstLease = true;
  _nStepSlider = weeks + 1;
  // Starts at the longest fixed period, one place before the automatic renewal: 4 weeks make 5
  // steps and 0.75, which is step 3 and 28 days.
  InitSlider(weeks > 1 ? static_cast<float>(weeks - 1) / static_cast<float>(weeks) : 0);
}

void AircraftLeasePeriodManager::InitLeaseRenewal(const Renewal& renewal) {
  _isFirstLease = false;
  // Leaves before the days are stored, so that without earlier ones HasSelection() is false and
  // the labels show dashes.
  if (renewal.disableSlider || renewal.rentPossibleDays.empty()) return DisableSlider();
  _rentPossibleDays = renewal.rentPossibleDays;
  _rentPerWeek = renewal.rentPerWeek;
  _nStepSlider = static_cast<int>(_rentPossibleDays.size()) + 1;
  _maxDurationWeek = _rentPossibleDays.back() / 7.0;
  _depositPrice = 0;
  InitSlider(renewal.isInfiniteRenewal ? 1 : 0);
}

void AircraftLeasePeriodManager::InitSlider(float value) {
  if (_nStepSlider == 1) return DisableSlider();
  _leasePeriodSlider->SetSteps(_nStepSlider);
  _plusButton->UseSliderMinStep();
  _minusButton->UseSliderMinStep();
  _sliderListener.Set(_leasePeriodSlider->Changed().Add([this] { RefreshLeaseTimeAndCostInformation(); }));
  _leasePeriodSlider->Set(value);
  RefreshLeaseTimeAndCostInformation();  // it may have stood there
}

void AircraftLeasePeriodManager::DisableSlider() {
  _leasePeriodSlider->SetSteps(1);
  _leasePeriodSlider->DisableAndResetSlider();
  _plusButton->Enable(false);
  _minusButton->Enable(false);
  RefreshLeaseTimeAndCostInformation();
}

int AircraftLeasePeriodManager::NSelectedDays() const {
  const int lastStep = _nStepSlider - 1;
  // Rounds to the nearest step: with 7, 14 and 30 days, 0.33 of 3 is step 1, so 14 days; step 3 is
  // the automatic renewal.
  const int step =
      static_cast<int>(Engine::RoundHalfToEven(_leasePeriodSlider->PercentageValue() * static_cast<float>(lastStep)));
  if (step >= lastStep) return 0;
  return _isFirstLease ? 7 * (step + 1) : _rentPossibleDays[static_cast<std::size_t>(step)];
}

// The automatic renewal is priced as the longest period. Otherwise 10 days at 1000 a week are
// 1428.57, rounded to 1429.
double AircraftLeasePeriodManager::GetLeaseCost() const {
  return IsAutoRenewal() ? _maxDurationWeek * _rentPerWeek
                         : Engine::RoundHalfToEven(_rentPerWeek * NSelectedDays() / 7);
}

// ---------------------------------------------------------------- Labels

void AircraftLeasePeriodManager::RefreshLeaseTimeAndCostInformation() {
  if (HasSelection()) {
    UpdateTimeLabel();
    UpdateCostInformation();
  } else {
    _leaseTimeLabel->SetText("-");
    _leaseCostLabel->SetText("-");
  }
}

void AircraftLeasePeriodManager::UpdateTimeLabel() {
  const int days = NSelectedDays();
  if (days == 0) return _leaseTimeLabel->SetText(Translation("Popup/PopupAchatAvionsSetting/AutoRenew"));
  const char* unit =
      _isFirstLease ? "Popup/PopupAircraftPurchaseConfiguration/Week" : "Popup/PopupAircraftPurchaseConfiguration/Day";
  _leaseTimeLabel->SetText(Format("{0} {1}", _isFirstLease ? days / 7 : days, Translation(unit)));
}

void AircraftLeasePeriodManager::UpdateCostInformation() {
  _leaseCostLabel->SetText(Wording::Dollars(GetLeaseCost()));
  // The labels below belong to a first lease, so a renewal must leave before them.
  if (!_isFirstLease) return;
  _depositLabel->SetText(Wording::Dollars(_depositPrice));
  _totalCostLabel->SetText(Wording::Dollars(GetTotalCost()));
  _totalImmediateCost->SetText(Wording::Dollars(GetImmediateRentCost()));
  _specialOfferLabel->SetText(Format("{0}%", _promoPercent));
  if (_promoPercent == 0) _specialOfferLabel->SetColor(Color::White());
}
