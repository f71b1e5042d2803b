/*
 * Edits a cabin of three seat classes and cargo within the room and the load of the aircraft. A
 * slider or its input field brings a wish to ValidateSeatValue, which cuts it to what fits, stores
 * it in _cabin, refreshes the slider, the bars and the max markers, and then tells the listeners.
 * _cabin is what counts, and the sliders just show it. Init has to come first, since it sets the
 * limits that the other steps measure against.
 */
#include "game/fleet/cabin/SeatConfiguration.h"

#include "game/foundation/text/Texts.h"
#include "game/world/AircraftConfigurationUtils.h"
#include "game/world/AirlineInfo.h"

COMPONENT(AircraftConfigurationSeatSlider)
COMPONENT(AircraftConfigurationSeatDistributionManager)

using SeatLevel = Models::Seats;

namespace {

// SetSeats fills the cabin in this order, so economy gets its room first and cargo takes what is
// left.
constexpr SeatLevel SeatLevels[] = {SeatLevel::Economic, SeatLevel::Business, SeatLevel::First, SeatLevel::Cargo};

SeatsModel WithCount(SeatsModel cabin, SeatLevel seat, int count) {
  constexpr int SeatsModel::*counts[] = {&SeatsModel::Economic, &SeatsModel::Business, &SeatsModel::First,
                                         &SeatsModel::Cargo};
  // The enum's value is the index, so the table has to keep the order of Models::Seats. The cabin
  // is a copy, and that of the caller stays as it was.
  cabin.*counts[static_cast<int>(seat)] = count;
  return cabin;
}

}  // namespace

// ---------------------------------------------------------------- One class

void AircraftConfigurationSeatSlider::Init(int seat, int maxCategorySeat, std::string_view label, bool disable) {
  // Dropped first, so that a second Init doesn't leave old delegates beside the new ones.
  CleanListeners();
  _maxCategorySeat = maxCategorySeat;
  _seatLabel->SetText(label);
  _plusButton->SetMinStepNotPercentage(1, maxCategorySeat);
  _minusButton->SetMinStepNotPercentage(1, maxCategorySeat);
  Refresh(seat);
  SetDisabled(disable);
}

void AircraftConfigurationSeatSlider::Refresh(int seat) {
  _seat = seat;
  RefreshSlider();
  RefreshInputValue();
}

// In silence: a count beyond the scale would come back as a change.
void AircraftConfigurationSeatSlider::RefreshSlider() {
  // A class without any seats on its scale stands at 0, which avoids a division by zero; 30 of 120
  // stand at 0.25.
  _slider->Set(_maxCategorySeat > 0 ? static_cast<float>(_seat) / static_cast<float>(_maxCategorySeat) : 0, false);
  _minusButton->UpdateButtonState();
}

void AircraftConfigurationSeatSlider::RefreshMaxInfo(bool isMax) {
  _isMax = isMax;
  _plusButton->Enable(!isMax);
  MaxMarkedWidget::RefreshMaxInfo(isMax);
}

void AircraftConfigurationSeatSlider::SetDisabled(bool disable) {
  // Works one way, like a lock: false changes nothing, and true also drops the listeners.
  if (!disable) return;
  for (const auto& collider : _colliders) collider->SetInteractable(false);
  for (const auto& applier : _styleAppliers) applier->SetStyle(_disabledStyle);
  CleanListeners();
  _plusButton->Enable(false);
  _minusButton->Enable(false);
}

int AircraftConfigurationSeatSlider::SliderSeatValue() const {
  // Turns the position back into a count. A half goes to the even neighbour: 0.5 of 189 is 94.5
  // and gives 94.
  return static_cast<int>(Engine::RoundHalfToEven(_slider->PercentageValue() * static_cast<float>(_maxCategorySeat)));
}

// ---------------------------------------------------------------- The cabin

using CabinEditor = AircraftConfigurationSeatDistributionManager;

bool CabinEditor::ShowCargo() { return Single<AirlineInfo>().HasCargo(); }

AircraftConfigurationSeatSlider* CabinEditor::GetSlider(SeatLevel seatLevel) const {
  return SeatValues<Slider*>{_ecoSlider.Get(), _businessSlider.Get(), _firstSlider.Get(), _cargoSlider.Get()}.GetValue(
      seatLevel);
}

void CabinEditor::Init(const SeatsModel& cabin, double maxLoad, int maxSeat, bool isFrozen) {
  _cabin = cabin;
  _maxLoad = maxLoad;
  _maxSeat = maxSeat;
  _configHasChanged = false;
  _configDynamicDisplay->Init(cabin, maxLoad, maxSeat);
  InitSliders(isFrozen);
  // Left out for a frozen cabin, as it would switch on the plus buttons that SetDisabled has just
  // switched off.
  if (!isFrozen) RefreshSlidersMaxButton(nullptr);
}

void CabinEditor::InitSliders(bool isFrozen) {
  // The number is the room that one seat takes, in economy seats, and sets where the scale ends:
  // with a room of 200, business ends at 111 (200 / 1.8) and first at 47 (200 / 4.2). Cargo is
  // measured against the load instead.
  InitSlider(SeatLevel::Economic, 1, isFrozen, EcoTranslation);
  InitSlider(SeatLevel::Business, 1.8, isFrozen, BusinessTranslation);
  InitSlider(SeatLevel::First, 4.2, isFrozen, FirstTranslation);
  InitSlider(SeatLevel::Cargo, 1, isFrozen, CargoTranslation);
}

void CabinEditor::InitSlider(SeatLevel seatLevel, double unitPerSeat, bool isFrozen, std::string_view translationKey) {
  Slider* slider = GetSlider(seatLevel);
  // A slider may be missing; its class then keeps its count in _cabin.
  if (!slider) return;
  const bool isCargo = seatLevel == SeatLevel::Cargo;
  slider->Init(GetSeat(seatLevel), static_cast<int>((isCargo ? _maxLoad : _maxSeat) / unitPerSeat),
               Translation(translationKey), isFrozen);
  slider->Object()->SetActive(isCargo ? ShowCargo() : _maxSeat > 0);
  if (!isFrozen) AddListenersOnSlider(*slider, seatLevel);
}

void CabinEditor::AddListenersOnSlider(Slider& slider, SeatLevel seatLevel) {
  slider.AddOnSliderChangeDelegate(
      [this, &slider, seatLevel] { ValidateSeatValue(slider.SliderSeatValue(), seatLevel, true); });
  // Typed counts pass the same check as the slider, but without the flash at the maximum.
  slider.AddOnInputSubmitDelegate([this, &slider, seatLevel] {
    ValidateSeatValue(slider.InputSeatValue(), seatLevel, false);
    slider.RefreshInputValue();  // what changed nothing doesn't stay in the field
  });
}

void CabinEditor::OnDestroyed() {
  for (const SeatLevel seatLevel : SeatLevels) {
    // The delegates hold this editor, so they must not outlive it.
    if (Slider* slider = GetSlider(seatLevel)) slider->CleanListeners();
  }
}

// ---------------------------------------------------------------- What fits

float CabinEditor::GetEmptiness() const {
  const auto& [eco, business, first, cargo] = _cabin;
  return AircraftConfigurationUtils::GetEmptiness(eco, business, first, cargo, _maxSeat, _maxLoad);
}

double CabinEditor::PredictFillPercent(int value, SeatLevel seatLevel, bool* fromLoad) const {
  // Tried on a copy, so asking what a count would fill leaves _cabin alone.
  const auto [eco, business, first, cargo] = WithCount(_cabin, seatLevel, value);
  const auto fill = AircraftConfigurationUtils::GetBestFillPercent(eco, business, first, cargo, _maxSeat, _maxLoad);
  if (fromLoad) *fromLoad = fill.fromLoad;
  return fill.percent;
}

int CabinEditor::GetMaxPossibleValue(SeatLevel seatLevel) const {
  // Climbs from the present count until one more would pass 100 percent: if 9 fill 99 and 10 fill
  // 101, it stops at 9. The result is at least the present count, even in a cabin that is already
  // too full.
  int count = GetSeat(seatLevel);
  while (PredictFillPercent(count + 1, seatLevel) <= 100) ++count;
  return count;
}

// ---------------------------------------------------------------- Changes

void CabinEditor::ValidateSeatValue(int value, SeatLevel seatLevel, bool fromSliderChange) {
  value = std::max(value, 0);
  if (value == GetSeat(seatLevel)) return;
  bool fromLoad = false;
  if (PredictFillPercent(value, seatLevel, &fromLoad) > 100) {
    // Cargo that the player can't see must not take room from the seats, so it is emptied before
    // the maximum is sought.
    if (!ShowCargo()) SetSeat(0, SeatLevel::Cargo);
    value = GetMaxPossibleValue(seatLevel);
  }
  SetSeat(value, seatLevel);

  const Slider* slider = GetSlider(seatLevel);
  _configDynamicDisplay->Refresh(_cabin);
  RefreshSlidersMaxButton(fromSliderChange ? slider : nullptr);
  // Follows the refresh of the markers, which settles whether the slider is at its maximum. The
  // payload bar is marked when it is the load, not the seats, that sets the limit.
  _configDynamicDisplay->ShowMaxPayLoadBar(slider && slider->IsMax() && fromLoad, true);
  OnConfigurationChanged();
  _configHasChanged = true;
}

void CabinEditor::SetSeat(int value, SeatLevel seatLevel) {
  // Stores without a check; what fits is for the caller to settle.
  _cabin = WithCount(_cabin, seatLevel, value);
  if (Slider* slider = GetSlider(seatLevel)) slider->Refresh(value);
}

void CabinEditor::SetSeats(const APIJSON::AIRCRAFTS::Seats& seats, int payload) {
  const SeatsModel wanted = CabinOf(seats, payload);
  // Emptied first, or the old counts would take room from the new ones. A class without a slider
  // then stays at 0.
  for (const SeatLevel seatLevel : SeatLevels) SetSeat(0, seatLevel);
  for (const SeatLevel seatLevel : SeatLevels) {
    if (GetSlider(seatLevel)) ValidateSeatValue(wanted.GetValue(seatLevel), seatLevel, false);
  }
}

void CabinEditor::RefreshSlidersMaxButton(const Slider* sliderToAnimate) {
  for (const SeatLevel seatLevel : SeatLevels) {
    Slider* slider = GetSlider(seatLevel);
    // A cargo slider that isn't shown is passed over. One slider at most flashes, the one that the
    // player moved.
    if (slider && (seatLevel != SeatLevel::Cargo || ShowCargo()))
      slider->ShowMax(IsMax(seatLevel), slider == sliderToAnimate);
  }
}
