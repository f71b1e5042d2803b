/*
 * Shows one haul's count of aircraft and check prices, and keeps whether the haul is switched on.
 * Init takes the haul's record and sets the first state from it. Toggle then flips that state and
 * signals, and a listener reads the result through IsEnable and Aircraft. The popup with the list
 * works from the same stored record.
 */
#include "game/fleet/maintenance/HaulDisplay.h"

#include <stdexcept>

#include "game/foundation/text/Nouns.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/popups/PopupOpener.h"

COMPONENT(MaintenanceAircraftTypeDisplay)

std::string WriteCheckPrice(std::int64_t dollars) { return Wording::Count(dollars) + " :dollars:"; }

std::string MaintenanceAircraftTypeDisplay::AircraftTypeToTranslationKey(AircraftType type, bool shortcut) {
  switch (type) {
    case AircraftType::SH: return shortcut ? "ShortHaulShortcut" : "ShortHaul";
    case AircraftType::MH: return shortcut ? "MediumHaulShortcut" : "MediumHaul";
    case AircraftType::LH: return shortcut ? "LongHaulShortcut" : "LongHaul";
  }
  // Reached only by a value outside the three enumerators, such as a cast 3.
  throw std::out_of_range("type");
}

std::string MaintenanceAircraftTypeDisplay::WriteHaulCount(std::int64_t count, const std::string& haul) {
  return Wording::Sentence("Popup/MaintenancePopup/SecondStep/Details/HaulsCount",
                           {{"#AIRCRAFT_COUNT#", Wording::Count(count)}, {"#AIRCRAFT_TYPE#", haul}});
}

void MaintenanceAircraftTypeDisplay::Init(APIJSON::MAINTENANCE::AircraftType aircraft) {
  const bool hasAny = !aircraft.aircrafts.empty();
  // hasAny is worked out before the move empties the argument. Without aircraft a default record
  // is kept, so prices that came with an empty list aren't shown.
  _aircraft = hasAny ? std::move(aircraft) : APIJSON::MAINTENANCE::AircraftType();
  const std::string haul = Translation("BaseTranslation/" + AircraftTypeToTranslationKey(_type, false));
  _typeLabel->SetText(WriteHaulCount(std::ssize(_aircraft.aircrafts), NounInSentence(haul)));
  _checkAPrice->SetText(WriteCheckPrice(_aircraft.maintenanceCost.A));
  _checkDPrice->SetText(WriteCheckPrice(_aircraft.maintenanceCost.D));
  _toggleButton->SetInteractable(hasAny);
  _details->SetActive(hasAny);
  Enable(hasAny);
}

void MaintenanceAircraftTypeDisplay::Enable(bool isEnable) {
  _isEnable = isEnable;
  _toggleMark->SetActive(isEnable);
  _selectedMark->SetActive(isEnable);
}

void MaintenanceAircraftTypeDisplay::Toggle() {
  // The state changes before the signal, so a listener that asks IsEnable gets the new one. Init
  // calls Enable directly and so raises no signal.
  Enable(!_isEnable);
  OnToggled();
}

void MaintenanceAircraftTypeDisplay::OpenAircraftListPopup() {
  PopupOpener::HashOpenMaintenance2Details(
      {{"aircrafts", _aircraft.aircrafts}, {"aircraftType", AircraftTypeToTranslationKey(_type, true)}});
}
