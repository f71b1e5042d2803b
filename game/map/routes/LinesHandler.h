#pragma once

#include <vector>

#include "engine/assets/Asset.h"
#include "engine/motion/Curve.h"
#include "engine/ui/Lines.h"
#include "game/map/routes/FlyPath.h"
#include "game/world/AirportOnMap.h"

struct Line {
  Ptr<AirportOnMap> Departure;
  Ptr<AirportOnMap> Arrival;
};

class LinesHandlerParameters : public Engine::Asset {
 public:
  float MaxWidth = 2.2f;  // at the widest view, in dots of a screen of DefaultScreenWidth
  float MinWidth = 1.85f;
  float MaximumOpacity = 128;  // of 255
  float MinimumOpacityFewHubs = 50;
  float MinimumOpacityManyHubs = 10;
  float MinimumOpacityDefault = 25;

  FIELDS_DECLARED(LinesHandlerParameters)
};

// Draws routes on the flat map, or on a small still one. The more of them a hub has, the fainter they are.
//
//   lines.ResetData();
//   for (...) lines.AddRoute(from, to, from->coord, to->coord, 20, FlightRouteColors::Normal);
//   lines.DrawSavedRoutes(hubCount, 1);
class LinesHandler : public Component {
 public:
  static constexpr std::size_t MaxPointsCount = 10000;  // of one drawn line
  static constexpr float DefaultScreenWidth = 2960;

  struct RouteData {
    Line Route;
    Engine::Color Color;
    std::vector<Vector2> Points;  // each two a segment, in map units
  };

  void ResetData();
  // `precision` is the least number of steps: a long way gets more, so that it is round.
  void AddRoute(Ptr<AirportOnMap> departure, Ptr<AirportOnMap> arrival, const WorldCoordinate& start,
                const WorldCoordinate& end, float precision, FlightRouteColors::Code color);
  void DrawSavedRoutes(int hubCount, float mapCoef);  // how many times smaller than the flat map this one is
  void RefreshLines(float mapCoef);
  void ClearDrawnLines();  // the routes stay

  void SwitchDisplay(bool isEnabled, bool refreshLines);
  void ActivateRoutes(bool refreshLines);
  void DeactivateRoutes();

  float GetLineWidth(float zoomPercent) const;
  float GetLineAlpha(float zoomPercent) const;

  Signal<std::vector<RouteData>>& OnRouteDataChanged() { return _onRouteDataChanged; }
  Signal<bool>& OnRoutesStateChanged() { return _onRoutesStateChanged; }

  FIELDS(LinesHandler, Component, opacityCurve, _linesParent, _updateWithZoom, _parameters)

 protected:
  void OnEnabled() override;
  void OnStart() override;

 private:
  void SetCurrentAlpha(int hubCount, int lineCount);
  void DrawLineByVector(std::vector<Vector2> points, const Color& color, float mapRatioCoef);
  void RefreshDrawnLinesAppearance();

  Engine::Curve opacityCurve = Engine::Curve::Line(1, 0);  // over the routes of a hub, of which 150 are 1
  Ref<Engine::Object> _linesParent;
  bool _updateWithZoom = false;
  Ref<LinesHandlerParameters> _parameters;

  float _baseAlpha = 0;
  int _savedHubCount = 0;
  bool _linesAreActive = true;
  bool _infoHasBeenSet = false;
  std::vector<Ref<Engine::Lines>> _drawnLines;
  std::vector<RouteData> _routeDataList;
  Signal<std::vector<RouteData>> _onRouteDataChanged;
  Signal<bool> _onRoutesStateChanged;
};
