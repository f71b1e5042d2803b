/*
 * Opens and closes a selling panel and switches between its offer and the notice that there is
 * none. Selections() delivers the two picked ends, a proxy derived from OfferPanelProxy turns them
 * into an airport or none, and ShouldBeDisplayed() reduces that to the yes or no that Follow()
 * acts on.
 */
#include "game/network/mappanels/OfferPanel.h"

Observable<bool> OfferPanelProxy::ShouldBeDisplayed() const {
  return GetDataIfThereNeedToBeRefreshed() |
         Map([](const Ptr<Airport>& airport) { return static_cast<bool>(airport); });
}

auto OfferPanelProxy::Selections() const -> Observable<std::pair<Ptr<Airport>, Ptr<Airport>>> {
  return CombineLatest(_airportLock->End(true), _airportLock->End(false),
                       _mapEvents->State() | MapStateExtensions::Filter({MapState::Resumed})) |
         Map([this](const Ptr<Airport>& origin, const Ptr<Airport>& destination, MapState) {
           // A map that closes clears one end after the other: what is left for a moment isn't picked.
           return _mapEvents->IsMapAlive() ? std::pair(origin, destination) : std::pair<Ptr<Airport>, Ptr<Airport>>();
         });
}

void OfferPanelScreenElement::Follow(const Observable<bool>& decisions, std::vector<MapState> closingStates,
                                     bool animated) {
  decisions | Subscribe(Lifetime(), [this, animated](bool isWanted) {
    if (!isWanted) return Close();
    // A repeated yes, as when the player picks another airport, finds the panel in the stack and
    // leaves it there.
    const bool isOpen = _screenElement->Stack()->FindIndexInStack(*_screenElement) >= 0;
    if (!isOpen) _screenElement->ReplaceInFlow(ScreenLayer::LeftPanel, {}, animated);
  });
  _mapEvents->State() | MapStateExtensions::Filter(std::move(closingStates)) |
      Subscribe(Lifetime(), [this] { Close(); });
}

void OfferPanelScreenElement::Close() {
  ScreenStack& stack = *_screenElement->Stack();
  stack.RemoveAt(stack.FindIndexInStack(*_screenElement));
}

Action OfferPanelDataBase::JudgingAgain() const {
  // Captures the selection and not this, so the action can still run when the panel is gone.
  return [lock = _airportLock] {
    if (!lock) return;
    const auto origin = lock->Origin();
    const auto destination = lock->Destination();
    origin ? lock->SetOriginWithForceUpdate(origin) : lock->SetDestinationWithForceUpdate(destination);
  };
}

void OfferPanelDataBase::Hold(const AnyModel& offer) {
  GetModelHolder(this).SetModel(offer);
  _offer->SetShown(static_cast<bool>(offer));
  // Hidden even when the offer is empty, so SayThatThereIsNone() has to be called after Hold({}),
  // never before it.
  _noOffer->SetActive(false);
}
