#pragma once

#include <memory>
#include <utility>

#include "game/foundation/Engine.h"

// Adverts, push messages and attribution are each an interface, with a provider of the house's own behind it. Another
// one takes its place before the main scene starts:
//
//   UseProvider<PushService>(std::make_shared<TheirPush>());

template <class Service>
struct ChosenProvider {
  std::shared_ptr<Service> other;
};

// Null brings the house's own back.
template <class Service>
void UseProvider(std::shared_ptr<Service> provider) {
  Single<ChosenProvider<Service>>().other = std::move(provider);
}

template <class Service, class House>
Service& ProviderOr() {
  if (const auto& other = Single<ChosenProvider<Service>>().other) return *other;
  return Single<House>();
}
