#pragma once

#include <cstdint>

#include "engine/ui/Graphic.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/world/records/Hubs.h"
#include "game/world/records/Routes.h"

// Small views of a route, which their screen fills.

// What is left of the demand in each class.
class RouteDemandView : public Component {
 public:
  void Init(const APIJSON::DUV_LINE::Demand& remainingDemand);

  FIELDS(RouteDemandView, Component, _economy, _business, _first, _cargo, _cargoHolder)

 private:
  Ref<Engine::Label> _economy;
  Ref<Engine::Label> _business;
  Ref<Engine::Label> _first;
  Ref<Engine::Label> _cargo;
  Ref<Engine::Object> _cargoHolder;
};

// Turnover, result and which way they go. A hub has the same three.
class RoutePerformancesView : public Component {
 public:
  void Init(const APIJSON::DUV_LINE::BaseRoute& route) { Show(route.ca, route.Benefits(), route.Performance()); }
  void Init(const APIJSON::DUV_HUBS::Hub& hub) { Show(hub.ca, hub.Benefits(), hub.Performance()); }
  void UpdatePerformanceIcon(int performance);  // -1, 0 or 1: any other changes nothing

  FIELDS(RoutePerformancesView, Component, _turnover, _profit, _performanceIcon)

 private:
  void Show(std::int64_t turnover, std::int64_t profit, int performance);

  Ref<Engine::Label> _turnover;
  Ref<Engine::Label> _profit;
  Ref<Engine::Image> _performanceIcon;
};

class RouteDetailsButtonView : public RazezurudButton {
 public:
  void Init(Ptr<APIJSON::DUV_LINE::Route> route, Ptr<APIJSON::DUV_HUBS::Hub> hub);

 private:
  void ClickAction() override;

  Ptr<APIJSON::DUV_LINE::Route> _route;
  Ptr<APIJSON::DUV_HUBS::Hub> _hub;
};
