#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "engine/ui/Group.h"
#include "game/api/AuditCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/map/routes/AirportSelection.h"
#include "game/map/state/MapEvents.h"
#include "game/network/purchase/AirportOffers.h"
#include "game/ui/navigation/ScreenStack.h"

// A panel of the map that sells what the player has picked is three components on one object: a proxy that
// judges the selection, a driver that opens and closes the panel, and the data that fills it and answers its buttons.

class OfferPanelProxy : public Component {
 public:
  using Airport = AirportSelectionHolder::Airport;

  Observable<bool> ShouldBeDisplayed() const;
  // What the panel is about, each time that is judged; none when it isn't to be shown.
  virtual Observable<Ptr<Airport>> GetDataIfThereNeedToBeRefreshed() const = 0;

  FIELDS(OfferPanelProxy, Component, _airportLock, _mapEvents)

 protected:
  // Origin and destination: once the map has resumed, at each of their changes, and each time that it resumes.
  Observable<std::pair<Ptr<Airport>, Ptr<Airport>>> Selections() const;

 private:
  Ref<AirportSelectionHolder> _airportLock;
  Ref<MapEvents> _mapEvents;
};

class OfferPanelScreenElement : public Component {
 public:
  void Close();  // the panel alone: a dialog above it stays

  FIELDS(OfferPanelScreenElement, Component, _screenElement, _mapEvents)
  OPERATIONS(OfferPanelScreenElement, Close)

 protected:
  void Follow(const Observable<bool>& decisions, std::vector<MapState> closingStates, bool animated);

 private:
  Ref<ScreenElement> _screenElement;
  Ref<MapEvents> _mapEvents;
};

class OfferPanelDataBase : public Component {
 public:
  FIELDS(OfferPanelDataBase, Component, _airportLock, _mapEvents, _offer, _noOffer)

 protected:
  // For a reward, which may outlive the panel: all that follows the selection judges it again.
  Action JudgingAgain() const;
  void Hold(const AnyModel& offer);
  void SayThatThereIsNone() { _noOffer->SetActive(true); }

  Ref<AirportSelectionHolder> _airportLock;
  Ref<MapEvents> _mapEvents;

 private:
  Ref<Engine::Group> _offer;  // its views would keep what they showed last
  Ref<Engine::Object> _noOffer;
};

// Offers come a country at a time, and are kept while the player stays on the map: elsewhere he buys audits, and time
// ends discounts.
template <class Offer>
class OfferPanelData : public OfferPanelDataBase {
 public:
  FIELDS(OfferPanelData, OfferPanelDataBase)

 protected:
  void OnCreated() override {
    Hold({});
    _mapEvents->State() | Subscribe(Lifetime(), [this](MapState state) {
      if (state == MapState::Resumed) _cache.clear();
      if (state == MapState::Stopping) Forget();
    });
    Api::AuditCalls::MadeAudits() | Subscribe(Lifetime(), [this](int count) {
      Change([count](const Offer& offer) {
        const auto [free, cost] = offer.AuditFreeAndCost;
        return offer.With(AuditFreeAndCost{std::max(free - count, 0), cost});
      });
    });
  }

  // He may have been away for days.
  void OnFocusChanged(bool hasFocus) override {
    if (!hasFocus || !_mapEvents->IsMapAlive()) return;
    _cache.clear();
    JudgingAgain()();
  }

  void Forget() {
    _request.Clear();
    _cache.clear();
    Hold({});
  }

  template <class IsWanted>
  const Offer* FindCached(IsWanted isWanted) const {
    const auto found = std::ranges::find_if(_cache, isWanted);
    return found == _cache.end() ? nullptr : &*found;
  }

  // Of every cached offer, and of the one that is shown.
  void Change(const std::function<Offer(const Offer&)>& changed) {
    for (Offer& offer : _cache) offer = changed(offer);
    if (const auto held = GetModelHolder(this).template Cast<Offer>().Model()) Hold(Make<Offer>(changed(*held)));
  }

  // One at a time, for the server takes no second one: the end of the running one looks at the selection anyway.
  template <class MakeRequest, class OnReply>
  void Ask(MakeRequest makeRequest, OnReply onReply) {
    if (std::exchange(_isAsking, true)) return;
    makeRequest() | RetryWithDefaultPopup() | Finally([data = Ref(this)] {
      if (data) data->_isAsking = false;
    }) | Delay(EndOfFrame()) |
        SubscribeWithDefaultError(_request, std::move(onReply));
  }

  std::vector<Offer> _cache;
  Engine::Lifetime _request;

 private:
  bool _isAsking = false;
};
