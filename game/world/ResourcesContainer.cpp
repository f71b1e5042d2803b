/*
 * Keeps each balance twice: the stored value, which the game reckons with, and the displayed one,
 * which runs after it. Replies write the stored values through SaveResources, and
 * ActualizeResources later starts the counting where the two differ. SetValue does both at once.
 * UpdateEvents tells when a count starts, ends or is cancelled.
 */
#include "game/world/ResourcesContainer.h"

#include <stdexcept>

// ---------------------------------------------------------------- One balance

void CurrencyResource::SetValue(std::int64_t value) {
  _value = value;
  AnimateToValue(value);
}

void CurrencyResource::AnimateToStoredValue() {
  // Nothing to count means no animation and no Start or End event either.
  if (_displayed.Value() != _value) AnimateToValue(_value);
}

// Leaves the stored value alone, so a later AnimateToStoredValue can count back to it.
void CurrencyResource::AnimateToValue(std::int64_t newValue) {
  // A fixed step of 0.02 seconds gives 50 steps, and so one second for any distance.
  const auto stepsPerSecond = static_cast<float>(1 / Game::Current().Clock().FixedDelta());
  const auto start = static_cast<float>(_displayed.Value());
  const float way = static_cast<float>(newValue) - start;

  // Steps count from 1. At 50 a second, going from 100 to 200 shows 150 at step 25; step 50
  // reaches progress 1, which ends the sequence without being shown. The callbacks hold this, so
  // the object mustn't move while the count runs.
  _animation.Set(Engine::EveryFixedStep() | Scan(0, [](int step, const Unit&) { return step + 1; }) |
                 Map([stepsPerSecond](int step) { return static_cast<float>(step) / stepsPerSecond; }) |
                 TakeWhile([](float progress) { return progress < 1; }) |
                 Engine::DoOnSubscribe([this] { _updateEvents.Next(UpdateEvent::Start); }) |
                 Engine::DoOnCancel([this] { _updateEvents.Next(UpdateEvent::Cancelled); }) |
                 Subscribe([=, this](float progress) { _displayed.SetValue(Engine::ToInt64(start + progress * way)); },
                           [](const std::exception_ptr&) {},
                           [=, this] {
                             // Sets the exact integer. The steps before are reckoned in float,
                             // which can't hold every whole number above 16,777,216, and they stop
                             // short of the goal.
                             _displayed.SetValue(newValue);
                             _updateEvents.Next(UpdateEvent::End);
                           }));
}

// ---------------------------------------------------------------- All of them

void ResourcesContainer::SaveResources(const APIJSON::GLOBAL::Resources& resources) {
  const auto save = [](CurrencyResource& currency, std::int64_t value) {
    // A balance marked NotSent keeps its old value, whereas a 0 that was sent is stored. Tickets
    // aren't taken from this reply.
    if (value != APIJSON::GLOBAL::Resources::NotSent) currency.SetValueWithoutNotifyNorAnimation(value);
  };
  save(ZuRedod, resources.zuRedod);
  save(Dollars, resources.dollar);
  save(ResearchDollars, resources.researchDollars);
  save(TravelCards, resources.travelCards);
  save(AllianceDollars, resources.allianceDollar);
}

void ResourcesContainer::ActualizeResources() {
  for (CurrencyResource* currency : {&Dollars, &ResearchDollars, &ZuRedod, &TravelCards, &Tickets, &AllianceDollars}) {
    currency->AnimateToStoredValue();
  }
}

void ResourcesContainer::ShowResources(bool visible) {
  for (CurrencyResource* currency : {&Dollars, &ResearchDollars, &ZuRedod, &TravelCards, &Tickets, &AllianceDollars}) {
    currency->SetVisibility(visible);
  }
}

CurrencyResource& ResourcesContainer::GetCurrency(CurrencyType type) {
  switch (type) {
    case CurrencyType::Dollars: return Dollars;
    case CurrencyType::ResearchDollars: return ResearchDollars;
    case CurrencyType::ZURedod: return ZuRedod;
    case CurrencyType::TravelCards: return TravelCards;
    case CurrencyType::Tickets: return Tickets;
    case CurrencyType::AllianceDollars: return AllianceDollars;
    case CurrencyType::None: break;
  }
  // Numbers outside the enum also end here and are named by their digits.
  const std::string name = type == CurrencyType::None ? "None" : WriteNumber(static_cast<int>(type));
  throw std::invalid_argument(Format("Currency {0} not supported for this Method", name));
}

std::int64_t ResourcesContainer::MissingAmount(CurrencyType type, std::int64_t required) {
  const std::int64_t stored = GetCurrency(type).Value();
  // With 300 stored, 500 required gives 200 and 300 gives 0. A price of 0 misses nothing, even on
  // a negative balance, but CurrencyType::None throws whatever the price.
  return required != 0 && stored < required ? required - stored : 0;
}
