/*
 * Serves two uses with one component: a first lease, counted in weeks, and a renewal, counted in
 * the days that the caller lists. One of the Init methods has to run before the figures mean
 * anything. After that the getters compute from the slider's position at the time of the call, so
 * two calls can differ if the player moves it in between.
 */
#pragma once

#include <vector>

#include "engine/ui/Graphic.h"
#include "game/ui/controls/Sliders.h"

// For how long an aircraft is leased, and what that costs. The slider's last place is the automatic renewal.
class AircraftLeasePeriodManager : public Component {
 public:
  struct FirstLease {
    int rentPerWeek = 0;
    int maxDurationWeek = 0;
    int depositPrice = 0;
    int promoPercent = 0;
  };
  struct Renewal {
    double rentPerWeek = 0;
    // Ascending: the last one is taken as the longest.
    std::vector<int> rentPossibleDays = {};
    bool disableSlider = false;
    bool isInfiniteRenewal = false;
  };
  void InitFirstLease(const FirstLease& lease);
  void InitLeaseRenewal(const Renewal& renewal);

  // Ask this before using a renewal's period: without days to offer, NSelectedDays() gives 0 too,
  // just as for the automatic renewal.
  bool HasSelection() const { return _isFirstLease || !_rentPossibleDays.empty(); }
  int NSelectedDays() const;  // 0: the automatic renewal
  double NSelectedWeek() const { return NSelectedDays() / 7.0; }
  bool IsAutoRenewal() const { return NSelectedDays() == 0; }

  double GetLeaseCost() const;
  double GetTotalCost() const { return GetLeaseCost() + _depositPrice; }
  // One week's rent and the deposit, whatever the period.
  double GetImmediateRentCost() const { return _rentPerWeek + _depositPrice; }

  FIELDS(AircraftLeasePeriodManager, Component, _leasePeriodSlider, _plusButton, _minusButton, _leaseTimeLabel,
         _leaseCostLabel, _depositLabel, _totalCostLabel, _totalImmediateCost, _specialOfferLabel)

 private:
  void InitSlider(float value);
  void DisableSlider();
  void RefreshLeaseTimeAndCostInformation();
  void UpdateTimeLabel();
  void UpdateCostInformation();

  Ref<BetterUISlider> _leasePeriodSlider;
  Ref<UISliderButton> _plusButton;
  Ref<UISliderButton> _minusButton;
  Ref<Engine::Label> _leaseTimeLabel;
  Ref<Engine::Label> _leaseCostLabel;
  // Of a first lease only.
  Ref<Engine::Label> _depositLabel;
  Ref<Engine::Label> _totalCostLabel;
  Ref<Engine::Label> _totalImmediateCost;
  Ref<Engine::Label> _specialOfferLabel;

  int _nStepSlider = 1;
  int _promoPercent = 0;
  double _rentPerWeek = 0;
  double _maxDurationWeek = 0;
  int _depositPrice = 0;
  std::vector<int> _rentPossibleDays;
  bool _isFirstLease = false;
  LifetimeSlot _sliderListener;
};
