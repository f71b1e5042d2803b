#pragma once

#include "game/alliances/state/Selections.h"
#include "game/api/ConsumeCalls.h"
#include "game/ui/recycler/TypedAdapters.h"

// The members or the applicants of an alliance: skeleton rows until the first list is there, or none will come.
template <class Airline>
class AirlinesAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<Airline>> {
 public:
  static constexpr int MaxItems = AlliancesConstants::MaxMembers;

  FIELDS(AirlinesAdapter, RidiridoRV::SingleViewTypeAdapter<Ptr<Airline>>, _none)

 protected:
  using List = std::vector<Ptr<Airline>>;

  // Each state of the collection, once it is filled.
  static Observable<List> ListsOf(const Observable<ReadOnlyCollection<Ptr<Airline>>>& fetch) {
    return fetch | SwitchMap([](const ReadOnlyCollection<Ptr<Airline>>& all) {
             return ObserveCollectionChanges(all) | LastOfFrame() | Map([all] { return all.All(); });
           });
  }

  // Until this is disabled.
  void Show(const Observable<List>& lists) {
    if (_none) _none->SetActive(false);
    this->Replace(List(MaxItems, Make<Airline>()));
    const auto show = [this](const List& list) {
      this->Replace(list);
      if (_none) _none->SetActive(list.empty());
    };
    const auto takeSkeletonsAway = [this] {
      if (!this->_items.Empty() && this->_items[0]->IsLoading) this->Clear();
    };
    lists | WaitForCanvasActivation() | RetryWithDefaultPopup() | Finally(takeSkeletonsAway) |
        SubscribeWithDefaultError(this->EnabledLifetime(), show);
  }

 private:
  Ref<Engine::Object> _none;  // says why the list is empty; may be missing
};
