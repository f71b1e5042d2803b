/*
 * Keeps deliveries, funnels and locked features in reactive collections. Readers get references to
 * the live collections, so what they hold shows later changes, while the changing itself goes
 * through the methods here. Deliveries can also be added, replaced or removed singly; the other
 * two lists are refreshed whole or emptied by Drop.
 */
#pragma once

#include <string>
#include <vector>

#include "game/foundation/reactive/ReactiveSingleton.h"
#include "game/world/Deliveries.h"
#include "game/world/records/Guidance.h"

// Lists of the server that several features share: Single<DataContainer>(). A new reply changes only what differs.
class DataContainer : public ReactiveSingleton {
 public:
  using Event = APIJSON::EVENT::Event;
  using Funnel = APIJSON::GUIDED_TOUR::Funnel;

  DataContainer() : ReactiveSingleton(true) {}
  void Drop() override;

  const ReadOnlyCollection<SingleDeliveryData>& DeliveryList() const { return _deliveryList; }
  const ReadOnlyCollection<Funnel>& FunnelList() const { return _funnelList; }
  const ReadOnlyCollection<std::string>& LockedFeatureList() const { return _lockedFeatureList; }

  void RefreshEventList(const APIJSON::EVENT::EventList& newEventList);
  // Adds without looking for the same id, so a newer version of a listed delivery goes through
  // ReplaceDelivery instead.
  void AddEventToDeliveryList(const Event& event) { _deliveryList.Add(SingleDeliveryData(event)); }
  void AddEventsToDeliveryList(const std::vector<Event>& events);
  void ReplaceDelivery(const Event& event);  // by its newer version
  void RemoveEventsFromEventList(const std::vector<int>& eventIds);
  void ClearDeliveryList() { _deliveryList.Clear(); }

  void RefreshFunnelList(const std::vector<Funnel>& funnels);
  void RefreshLockedFeaturesList(const std::vector<std::string>& featuresLocked);

 private:
  Collection<SingleDeliveryData> _deliveryList;
  Collection<Funnel> _funnelList;
  Collection<std::string> _lockedFeatureList;
};
