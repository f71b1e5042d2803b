#pragma once

#include "game/map/flat/PlanisphereAutoFocuser.h"
#include "game/map/routes/AirportSelection.h"

// The part of the screen that a mode's panels leave free.
struct RouteFocusDisplayWindow {
  float MarginLeft = 0;
  float MarginRight = 0;
  float MarginTop = 0;
  float MarginBottom = 0;
  bool MarginIsOnScreenPrc = true;  // shares of the screen, else dots

  Rectangle GetDisplayWindow() const;

  FIELDS_DECLARED(RouteFocusDisplayWindow)
};

class RouteSelectionFocusParameters : public Engine::Asset {
 public:
  ::RouteFocusDisplayWindow RouteFocusDisplayWindow;
  AnimationParameters FocusAnimation;

  FIELDS_DECLARED(RouteSelectionFocusParameters)
};

// Frames the two airports as soon as both are picked. It stands on the flat map.
class RouteSelectionAutoFocuser : public Component {
 public:
  FIELDS(RouteSelectionAutoFocuser, Component, _airportSelection, _parameters)

 protected:
  virtual bool HasAutoFocus() const = 0;
  void OnCreated() override;
  void FocusOnRoute();

 private:
  Ref<AirportSelectionHolder> _airportSelection;
  Ref<RouteSelectionFocusParameters> _parameters;
};
