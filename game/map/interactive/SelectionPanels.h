#pragma once

#include "engine/ui/Button.h"
#include "game/map/routes/AirportSelection.h"
#include "game/map/state/MapEvents.h"

// A panel about the locked airports. It shows itself shortly after they have changed, if it has something to say.
class InteractiveMapSelectionPanelView : public Component {
 public:
  using Airport = AirportSelectionHolder::Airport;

  void ShowIfNeeded();  // as it was left
  void RefreshViewStatus() { ShouldBeDisplayed() ? Show(true) : Hide(); }

  FIELDS(InteractiveMapSelectionPanelView, Component, closeButton, content, (AirportLock, "airportLock"), mapEvents)
  OPERATIONS(InteractiveMapSelectionPanelView, ShowIfNeeded, RefreshViewStatus)

 protected:
  virtual bool ShouldBeDisplayed() const = 0;
  virtual void RefreshContent() = 0;
  virtual void ClearCache() {}  // when the mode closes
  virtual void Clean() {}       // when it is hidden

  void OnCreated() override;
  void OnDestroyed() override { Clean(); }
  void Hide();
  const Ptr<Airport>& Origin() const { return AirportLock->Origin(); }
  const Ptr<Airport>& Destination() const { return AirportLock->Destination(); }

  Ref<AirportSelectionHolder> AirportLock;

 private:
  void Show(bool refresh);

  Ref<Engine::Button> closeButton;
  Ref<Engine::Object> content;
  Ref<MapEvents> mapEvents;
};
