#pragma once

#include <cstdint>

#include "engine/ui/Graphic.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/world/records/Hubs.h"
#include "game/world/records/Lines.h"
#include "game/world/records/Routes.h"

// Small views of a route, which their screen fills.

// The two ends of a route, joined by an arc: the layout "ui/network/routeheader".
class RouteHeaderView : public Component {
 public:
  void Init(const std::string& fromFlagPath, const std::string& fromCode, const std::string& toFlagPath,
            const std::string& toCode);
  void Init(const APIJSON::DUV_LINE::Route& route);
  // Also with the profile's name, whose last word is the code of its destination.
  void Init(const std::string& hubFlagPath, const std::string& hubIata, const APIJSON::LINE::LineProfile& line);
  void SetRouteName(std::string_view name) { _routeName->SetText(name); }  // under the arc

  FIELDS(RouteHeaderView, Component, _fromFlag, _fromCode, _toFlag, _toCode, _routeName)

 private:
  Ref<Engine::RawImage> _fromFlag;
  Ref<Engine::Label> _fromCode;
  Ref<Engine::RawImage> _toFlag;
  Ref<Engine::Label> _toCode;
  Ref<Engine::Label> _routeName;
};

// What is left of the demand in each class.
class RouteDemandView : public Component {
 public:
  void Init(const APIJSON::DUV_LINE::Demand& remainingDemand);

  FIELDS(RouteDemandView, Component, _economy, _business, _first, _cargo, _cargoHolder, _unitSeparator)

 private:
  Ref<Engine::Label> _economy;
  Ref<Engine::Label> _business;
  Ref<Engine::Label> _first;
  Ref<Engine::Label> _cargo;
  Ref<Engine::Object> _cargoHolder;
  std::string _unitSeparator = " ";
};

// Turnover, result and which way they go. A hub has the same three.
class RoutePerformancesView : public Component {
 public:
  void Init(const APIJSON::DUV_LINE::BaseRoute& route) { Show(route.ca, route.Benefits(), route.Performance()); }
  void Init(const APIJSON::DUV_HUBS::Hub& hub);
  void HideTurnover() { _turnover->SetText("-"); }  // a subsidiary has none
  void UpdatePerformanceIcon(int performance);      // -1, 0 or 1: any other changes nothing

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
