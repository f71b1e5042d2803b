/*
 * Turns server replies into the shared lists. Whole replies go to Replace as complete new lists,
 * and so does a removal, which filters a copy of the deliveries and hands that back. Each event
 * made into a SingleDeliveryData has its notification scheduled on the way, whether it comes by a
 * refresh, an addition or a replacement.
 */
#include "game/world/DataContainer.h"

#include <algorithm>

#include "game/foundation/reactive/Collections.h"

void DataContainer::Drop() {
  ReactiveSingleton::Drop();
  _deliveryList.Clear();
  _funnelList.Clear();
  _lockedFeatureList.Clear();
}

void DataContainer::RefreshEventList(const APIJSON::EVENT::EventList& newEventList) {
  Replace(_deliveryList, std::vector<SingleDeliveryData>(newEventList.list.begin(), newEventList.list.end()));
}

void DataContainer::AddEventsToDeliveryList(const std::vector<Event>& events) {
  for (const Event& event : events) AddEventToDeliveryList(event);
}

void DataContainer::ReplaceDelivery(const Event& event) { ReplaceItem(_deliveryList, SingleDeliveryData(event)); }

void DataContainer::RemoveEventsFromEventList(const std::vector<int>& eventIds) {
  // Without ids the list stays as it is, and no copy is made.
  if (eventIds.empty()) return;
  std::vector<SingleDeliveryData> left = _deliveryList.All();
  // Ids that no delivery has are passed over.
  std::erase_if(left, [&](const SingleDeliveryData& delivery) {
    return std::find(eventIds.begin(), eventIds.end(), delivery.Id()) != eventIds.end();
  });
  Replace(_deliveryList, std::move(left));
}

void DataContainer::RefreshFunnelList(const std::vector<Funnel>& funnels) { Replace(_funnelList, funnels); }

void DataContainer::RefreshLockedFeaturesList(const std::vector<std::string>& featuresLocked) {
  Replace(_lockedFeatureList, featuresLocked);
}
