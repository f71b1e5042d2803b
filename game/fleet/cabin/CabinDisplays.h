#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/fleet/cabin/MaxMarkers.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/world/models/Seats.h"
#include "game/world/records/Aircrafts.h"

// How the older popups show an aircraft and its cabin.

inline SeatsModel CabinOf(const APIJSON::AIRCRAFTS::Seats& seats, int cargo) {
  return {seats.eco, seats.GetBusiness(), seats.first, cargo};
}

// Behind its maker, unless it begins with that: "Boeing 737-800", "ATR 72-600".
std::string NameWithMaker(const APIJSON::AIRCRAFTS::Aircraft& model);

// The aircraft that a popup is about.
class AircraftModelBanner : public Component {
 public:
  void Init(const APIJSON::AIRCRAFTS::Aircraft& model, const std::string& liveryPath = "");

  FIELDS(AircraftModelBanner, Component, _nameLabel, _categoryLabel, _picture)

 private:
  Ref<Engine::Label> _nameLabel;
  Ref<Engine::Label> _categoryLabel;
  Ref<Engine::RawImage> _picture;
};

class AircraftConfigurationPayloadBar : public MaxMarkedWidget {
 public:
  void Init(const SeatsModel& cabin, double maxLoad);
  void Refresh(const SeatsModel& cabin);

  FIELDS(AircraftConfigurationPayloadBar, MaxMarkedWidget, _progressBar, _loadLabel)

 private:
  Ref<Engine::Gauge> _progressBar;
  Ref<Engine::Label> _loadLabel;
  double _maxLoad = 0;
};

// One bar a class of seats: each shows its share of the room that those before it have left.
class AircraftConfigurationDynamicDisplay : public Component {
 public:
  void Init(const SeatsModel& cabin, double maxLoad, int maxSeatNumber);
  void Refresh(const SeatsModel& cabin);
  void InitBars() { Start(BarFramesRoutine()); }
  void RefreshBarsDisplay() { Start(BarsRoutine()); }
  void RefreshThumbsDisplay();
  void ShowMaxPayLoadBar(bool show, bool animate) { _payloadBar->ShowMax(show, animate); }
  float GetBarValue(int seat, float oneSeatVolume, float volumeAlreadyOccupied) const;

  struct Bar {
    Models::Seats seat = Models::Seats::Economic;
    Ref<Engine::Rect> frame;  // with a gauge in it, which covers the room that is left for the class
    Ref<Engine::Object> thumb;
    FIELDS(Bar, void, seat, frame, thumb)
  };
  FIELDS(AircraftConfigurationDynamicDisplay, Component, _payloadBar, _bars)

 private:
  Routine BarFramesRoutine();
  Routine BarsRoutine();

  Ref<AircraftConfigurationPayloadBar> _payloadBar;
  std::vector<Bar> _bars;  // economy, business, first

  SeatsModel _cabin;
  int _maxSeatNumber = 0;
  bool _framesAreDoubled = false;
};

// A cabin that can't be changed.
class AircraftConfigurationStaticDisplay : public Component {
 public:
  static constexpr const char* EcoSeatTranslation = "Popup/PopupAircraftPurchaseConfiguration/Eco";
  static constexpr const char* BusinessSeatTranslation = "Popup/PopupAircraftPurchaseConfiguration/Aff";
  static constexpr const char* FirstSeatTranslation = "Popup/PopupAircraftPurchaseConfiguration/First";
  static constexpr const char* CargoTranslation = "Popup/PopupAircraftPurchaseConfiguration/Cargo";

  void Init(const APIJSON::AIRCRAFTS::Seats& seats, int cargoLoad, double maxLoad);
  static std::string GetSeatLabelText(std::string_view translationKey, int value);

  FIELDS(AircraftConfigurationStaticDisplay, Component, _ecoLabel, _businessLabel, _firstLabel, _cargoLabel,
         _payloadBar)

 private:
  Ref<Engine::Label> _ecoLabel;
  Ref<Engine::Label> _businessLabel;
  Ref<Engine::Label> _firstLabel;
  Ref<Engine::Label> _cargoLabel;
  Ref<AircraftConfigurationPayloadBar> _payloadBar;
};

// Warns of a cabin that is largely empty.
class ConfigurationConfirmation : public ConfirmationPopup {
 public:
  static constexpr float EmptinessWithoutWarning = 30;  // percent

  void SetEmptiness(float emptyPercentage);
  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override;

  FIELDS(ConfigurationConfirmation, ConfirmationPopup, _usageWarning, _table)

 private:
  Ref<Engine::Label> _usageWarning;
  Ref<Engine::Rect> _table;
};
