#pragma once

#include <cstdint>

#include "game/foundation/Engine.h"
#include "game/world/records/Envelope.h"

enum class CurrencyType {
  None = 0,
  Dollars = 100,
  ResearchDollars = 200,
  ZURedod = 300,
  TravelCards = 400,
  Tickets = 500,
  AllianceDollars = 600,
};
ENUM_NAMES(CurrencyType, None, Dollars, ResearchDollars, ZURedod, TravelCards, Tickets, AllianceDollars)

// One balance. Replies change the stored value silently; the displayed one counts up or down to it within a second when
// a screen asks for it.
class CurrencyResource {
 public:
  enum class UpdateEvent { Start, End, Cancelled };

  std::int64_t Value() const { return _value; }
  void SetValue(std::int64_t value);
  void SetValueWithoutNotifyNorAnimation(std::int64_t value) { _value = value; }

  const ReadOnlyProperty<std::int64_t>& Displayed() const { return _displayed; }
  const ReadOnlyProperty<bool>& VisibilityProperty() const { return _visibility; }
  void SetVisibility(bool visible) { _visibility.SetValue(visible); }
  const Observable<UpdateEvent>& UpdateEvents() const { return _updateEvents; }

  void AnimateToStoredValue();
  void AnimateToValue(std::int64_t newValue);

 private:
  std::int64_t _value = 0;
  Property<std::int64_t> _displayed;
  Property<bool> _visibility{true};
  Subject<UpdateEvent> _updateEvents;
  LifetimeSlot _animation;
};

// The player's balances: Single<ResourcesContainer>().
class ResourcesContainer {
 public:
  CurrencyResource ZuRedod;
  CurrencyResource Dollars;
  CurrencyResource ResearchDollars;
  CurrencyResource Tickets;
  CurrencyResource TravelCards;
  CurrencyResource AllianceDollars;

  // Those that the reply holds. The displayed ones stay until somebody calls ActualizeResources.
  void SaveResources(const APIJSON::GLOBAL::Resources& resources);
  void ActualizeResources();
  void ShowResources(bool visible);

  CurrencyResource& GetCurrency(CurrencyType type);  // None throws std::invalid_argument
  std::int64_t MissingAmount(CurrencyType type, std::int64_t required);
};
