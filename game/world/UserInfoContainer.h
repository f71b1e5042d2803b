/*
 * Holds the airline as a property that views can follow and the premium status as a plain flag
 * that they have to ask for.
 */
#pragma once

#include "game/foundation/Engine.h"
#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/world/records/Airline.h"

// The player's account as the views show it: Single<UserInfoContainer>().
class UserInfoContainer : public ReactiveSingleton {
 public:
  UserInfoContainer() : ReactiveSingleton(true) {}
  void Drop() override {
    ReactiveSingleton::Drop();
    // Goes through the property, so views that follow the airline must cope with null, here as
    // before the first update.
    _airline.SetValue(nullptr);
    _isPremium = false;
  }

  const ReadOnlyProperty<Ptr<APIJSON::AIRLINE::Airline>>& Airline() const { return _airline; }
  void UpdateAirline(const Ptr<APIJSON::AIRLINE::Airline>& airline) { _airline.SetValue(airline); }

  // Who has it sees no advertisements.
  bool PremiumStatus() const { return _isPremium; }
  void SetPremiumStatus(bool isPremium) { _isPremium = isPremium; }

 private:
  Property<Ptr<APIJSON::AIRLINE::Airline>> _airline;
  // Counts as not premium until SetPremiumStatus says otherwise, and again after Drop.
  bool _isPremium = false;
};
