/*
 * Lets a player divide an aircraft's cabin over four counts. Each slider widget holds one count,
 * and reports a drag or a typed value through delegates without arguments; the manager owns the
 * cabin and puts a proposed count through ValidateSeatValue, which is told the class and whether
 * the slider was the source. Room and payload are both judged as a fill percentage, in which 100
 * still fits. The limits behind that percentage start at zero and come in with Init, so it has to
 * run before a count can be judged.
 */
#pragma once

#include <string_view>
#include <vector>

#include "engine/ui/InputField.h"
#include "game/fleet/cabin/CabinDisplays.h"
#include "game/ui/controls/SpriteStyles.h"

// The count of one class, to drag, to step or to type.
class AircraftConfigurationSeatSlider : public MaxMarkedWidget {
 public:
  void Init(int seat, int maxCategorySeat, std::string_view label, bool disable);
  void Refresh(int seat);
  void RefreshSlider();
  // Writes the kept count over whatever was typed.
  void RefreshInputValue() { _seatInput->SetText(WriteNumber(_seat), false); }
  void RefreshMaxInfo(bool isMax) override;
  void SetDisabled(bool disable);  // for good

  int SliderSeatValue() const;
  // Text that doesn't parse as a number falls back to the present count, so such an entry proposes
  // no change.
  int InputSeatValue() const { return Engine::ParseInt32(_seatInput->Text()).value_or(_seat); }
  bool IsMax() const { return _isMax; }

  // Both delegates are tied to _listeners, so CleanListeners drops the slider's and the field's
  // together.
  void AddOnSliderChangeDelegate(Action delegate) { _slider->Changed().Add(_listeners, delegate); }
  void AddOnInputSubmitDelegate(Action delegate) { _seatInput->Ended().Add(_listeners, delegate); }
  void CleanListeners() { _listeners.Clear(); }

  FIELDS(AircraftConfigurationSeatSlider, MaxMarkedWidget, _seatLabel, _seatInput, _slider, _plusButton, _minusButton,
         _styleAppliers, _colliders, _disabledStyle)

 private:
  Ref<Engine::Label> _seatLabel;
  Ref<Engine::InputField> _seatInput;
  Ref<BetterUISlider> _slider;
  Ref<UISliderButton> _plusButton;
  Ref<UISliderButton> _minusButton;
  std::vector<Ref<UISpriteStyleApplier>> _styleAppliers;
  std::vector<Ref<Engine::Selectable>> _colliders;
  Ref<UISpriteStyleData> _disabledStyle;

  bool _isMax = false;
  int _maxCategorySeat = 0;
  int _seat = 0;
  Engine::Lifetime _listeners;
};

// The editor of a cabin: it keeps the four counts within the aircraft's room and payload.
class AircraftConfigurationSeatDistributionManager : public Component {
 public:
  using SeatLevel = Models::Seats;
  using Slider = AircraftConfigurationSeatSlider;

  static constexpr const char* EcoTranslation = "BaseTranslation/Economy";
  static constexpr const char* BusinessTranslation = "BaseTranslation/Business";
  static constexpr const char* FirstTranslation = "BaseTranslation/First";
  static constexpr const char* CargoTranslation = "BaseTranslation/Cargo";

  Signal<> OnConfigurationChanged;

  void Init(const SeatsModel& cabin, double maxLoad, int maxSeat, bool isFrozen);
  void SetSeats(const APIJSON::AIRCRAFTS::Seats& seats, int payload);  // as far as they fit
  void ValidateSeatValue(int value, SeatLevel seatLevel, bool fromSliderChange);

  const SeatsModel& Cabin() const { return _cabin; }
  int GetSeat(SeatLevel seatLevel) const { return _cabin.GetValue(seatLevel); }
  Slider* GetSlider(SeatLevel seatLevel) const;  // that of the cargo may be missing
  bool ConfigHasChanged() const { return _configHasChanged; }
  static bool ShowCargo();
  float GetEmptiness() const;

  // With that count in place of the present one. `fromLoad`: the payload decides, not the room.
  double PredictFillPercent(int value, SeatLevel seatLevel, bool* fromLoad = nullptr) const;
  bool IsMax(SeatLevel seatLevel) const { return IsMax(seatLevel, GetSeat(seatLevel)); }
  // Asks whether one more would overflow. If 10 seats fill exactly 100 percent and 11 fill 110, a
  // value of 9 gives false, since 10 still fits, and a value of 10 gives true.
  bool IsMax(SeatLevel seatLevel, int value) const { return PredictFillPercent(value + 1, seatLevel) > 100; }
  int GetMaxPossibleValue(SeatLevel seatLevel) const;

  FIELDS(AircraftConfigurationSeatDistributionManager, Component, _configDynamicDisplay, _ecoSlider, _businessSlider,
         _firstSlider, _cargoSlider)

 protected:
  void OnDestroyed() override;

 private:
  void InitSliders(bool isFrozen);
  void InitSlider(SeatLevel seatLevel, double unitPerSeat, bool isFrozen, std::string_view translationKey);
  // The class comes along because an Action carries no argument: the listener has to know by
  // itself which count it is to validate.
  void AddListenersOnSlider(Slider& slider, SeatLevel seatLevel);
  void SetSeat(int value, SeatLevel seatLevel);
  void RefreshSlidersMaxButton(const Slider* sliderToAnimate);

  Ref<AircraftConfigurationDynamicDisplay> _configDynamicDisplay;
  Ref<Slider> _ecoSlider;
  Ref<Slider> _businessSlider;
  Ref<Slider> _firstSlider;
  Ref<Slider> _cargoSlider;

  int _maxSeat = 0;
  double _maxLoad = 0;
  SeatsModel _cabin;
  bool _configHasChanged = false;
};
