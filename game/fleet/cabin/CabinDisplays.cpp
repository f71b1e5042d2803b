/*
 * Shows an aircraft's model, its cabin and how much of its load the cabin uses, and warns before a
 * cabin with too much empty room is confirmed. The dynamic display is for a cabin that changes:
 * Init gives it the limits, and later calls to Refresh bring only new seats. The static display
 * writes a fixed cabin as text. Both pass their cabin to the same payload bar, so the load is
 * worked out in one place.
 */
#include "game/fleet/cabin/CabinDisplays.h"

#include "game/foundation/assets/AssetBundleManager.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Texts.h"
#include "game/world/AircraftConfigurationUtils.h"

COMPONENT(AircraftModelBanner)
COMPONENT(AircraftConfigurationPayloadBar)
COMPONENT(AircraftConfigurationDynamicDisplay)
COMPONENT(AircraftConfigurationStaticDisplay)
COMPONENT(ConfigurationConfirmation)

std::string NameWithMaker(const APIJSON::AIRCRAFTS::Aircraft& model) {
  // The space belongs to the test, so that only a whole word counts as the maker. With maker
  // "Aero", "Aero 5" stays as it is, while "Aerostar 5" becomes "Aero Aerostar 5".
  const std::string maker = model.manufacturer.name + " ";
  return model.name.starts_with(maker) ? model.name : maker + model.name;
}

void AircraftModelBanner::Init(const APIJSON::AIRCRAFTS::Aircraft& model, const std::string& liveryPath) {
  _nameLabel->SetText(NameWithMaker(model));
  _categoryLabel->SetText(WriteNumber(model.category));
  // The livery's picture goes before the model's own. If both paths are empty, no picture is
  // requested and the present one stays.
  const std::string& path = liveryPath.empty() ? model.image.GetDefaultResolution() : liveryPath;
  if (!path.empty()) ImageStorageExtensions::DisplayImageFromUrl(path, *_picture);
}

// ---------------------------------------------------------------- The load

void AircraftConfigurationPayloadBar::Init(const SeatsModel& cabin, double maxLoad) {
  // Kept because Refresh gets only the seats; Init must therefore come before it.
  _maxLoad = maxLoad;
  Refresh(cabin);
}

void AircraftConfigurationPayloadBar::Refresh(const SeatsModel& cabin) {
  namespace Rules = AircraftConfigurationUtils;
  const auto& [eco, business, first, cargo] = cabin;
  // Without a positive maximum the load counts as 0 percent, and nothing is divided by it.
  const float exact =
      _maxLoad > 0 ? static_cast<float>(Rules::GetPercentFillLoad(eco, business, first, cargo, _maxLoad)) : 0;
  // Rounded to two decimals before it is compared with 100, so a load that is full but for a
  // calculation error counts as full: 99.996 becomes 100, while 99.99 stays below.
  const auto percent = static_cast<float>(Engine::RoundHalfToEven(exact * 100)) / 100;
  _progressBar->SetValueAtOnce(percent / 100);
  RefreshMaxInfo(percent >= 100);

  const auto tonnes = [](double weight) { return WriteNumber(weight, {0, 1}, Culture::OfPlayer().numbers); };
  _loadLabel->SetText(Format("{0} / {1} {2}", tonnes(Rules::GetWeight(eco, business, first, cargo)), tonnes(_maxLoad),
                             Translation("BaseTranslation/Tons/Short")));
}

// ---------------------------------------------------------------- The seats

void AircraftConfigurationDynamicDisplay::Init(const SeatsModel& cabin, double maxLoad, int maxSeatNumber) {
  _cabin = cabin;
  _maxSeatNumber = maxSeatNumber;
  _payloadBar->Init(cabin, maxLoad);
  InitBars();
  RefreshThumbsDisplay();
}

// Uses the seat limit and the maximum load from Init, so it can't come first.
void AircraftConfigurationDynamicDisplay::Refresh(const SeatsModel& cabin) {
  _cabin = cabin;
  _payloadBar->Refresh(cabin);
  RefreshThumbsDisplay();
  RefreshBarsDisplay();
}

void AircraftConfigurationDynamicDisplay::RefreshThumbsDisplay() {
  // A class without seats has no thumb.
  for (const Bar& bar : _bars) bar.thumb->SetActive(_cabin.GetValue(bar.seat) > 0);
}

// The share of the room still free, not of the whole cabin, because each gauge is stretched from
// the end of the earlier ones to the right edge. With 100 places, 40 taken, and 10 seats of volume
// 2, it is 20 / 60, a third of the remaining 60 percent, so the fill ends at 60 percent of the
// whole. When no room is left it is 0.
float AircraftConfigurationDynamicDisplay::GetBarValue(int seat, float oneSeatVolume,
                                                       float volumeAlreadyOccupied) const {
  const float room = static_cast<float>(_maxSeatNumber) - volumeAlreadyOccupied;
  return room > 0 ? oneSeatVolume * static_cast<float>(seat) / room : 0;
}

// Twice as fine for a sharp screen, in the same place.
Routine AircraftConfigurationDynamicDisplay::BarFramesRoutine() {
  // The flag lets the sizes be doubled once only; a second run would double them again. On an
  // ordinary screen it isn't touched.
  if (HdChecker::IsHd() && !std::exchange(_framesAreDoubled, true)) {
    for (const Bar& bar : _bars) {
      co_await EndOfFrame();
      bar.frame->SetSize(bar.frame->Size() * 2);
      bar.frame->SetScale(0.5f);
    }
  }
  // Waits until the frames have their final size, then places the gauges inside them.
  co_await BarsRoutine();
}

Routine AircraftConfigurationDynamicDisplay::BarsRoutine() {
  // Adds up the volume of the bars already done, so the order of `_bars` is the order from left to
  // right.
  float occupied = 0;
  for (const Bar& bar : _bars) {
    co_await Frames(1);
    // Read after the wait, so a cabin refreshed in the meantime is taken into account from this
    // bar on.
    const int count = _cabin.GetValue(bar.seat);
    const float volume = AircraftConfigurationUtils::GetVolume(bar.seat);
    const float start = Engine::InverseLerp(0.f, static_cast<float>(_maxSeatNumber), occupied);
    auto& gauge = bar.frame->Object()->RequireDownward<Engine::Gauge>();
    Engine::Stretch(Engine::Rect::Of(gauge), Engine::Direction::LeftToRight, start, 1);
    gauge.SetValueAtOnce(GetBarValue(count, volume, occupied));
    occupied += volume * static_cast<float>(count);
  }
}

void AircraftConfigurationStaticDisplay::Init(const APIJSON::AIRCRAFTS::Seats& seats, int cargoLoad, double maxLoad) {
  const SeatsModel cabin = CabinOf(seats, cargoLoad);
  _ecoLabel->SetText(GetSeatLabelText(EcoSeatTranslation, cabin.Economic));
  _businessLabel->SetText(GetSeatLabelText(BusinessSeatTranslation, cabin.Business));
  _firstLabel->SetText(GetSeatLabelText(FirstSeatTranslation, cabin.First));
  _cargoLabel->SetText(GetSeatLabelText(CargoTranslation, cabin.Cargo));
  _payloadBar->Init(cabin, maxLoad);
}

std::string AircraftConfigurationStaticDisplay::GetSeatLabelText(std::string_view translationKey, int value) {
  return ReplaceAll(Translation(translationKey), "#VAL", WriteNumber(value));
}

// ---------------------------------------------------------------- The question

void ConfigurationConfirmation::SetEmptiness(float emptyPercentage) {
  // Exactly the threshold doesn't warn yet. When there is no warning the old text stays in the
  // hidden label.
  const bool warns = emptyPercentage > EmptinessWithoutWarning;
  _usageWarning->Object()->SetActive(warns);
  if (!warns) return;
  _usageWarning->SetText(ReplaceAll(Translation("Popup/PopupAircraftPurchaseConfiguration/WarningNotFull"), "#PERCENT",
                                    WriteNumber(emptyPercentage)));
}

void ConfigurationConfirmation::Open(const std::string& overrideTitleTranslationKey, const std::string&) {
  ConfirmationPopup::Open(overrideTitleTranslationKey);
  // Comes after the base class has opened the popup, so the table is laid out anew at each
  // opening.
  _table->RebuildLayout();
}
