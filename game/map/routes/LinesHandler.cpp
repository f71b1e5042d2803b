/*
 * Records routes as finished segments and draws them as a few merged lines. AddRoute only records;
 * nothing is drawn until DrawSavedRoutes supplies the hub count on which the opacity depends.
 * RefreshLines then rebuilds the line objects and announces the route list to listeners such as
 * the airport particles. A change of zoom alters only width and opacity. Hiding destroys the line
 * objects but keeps the records, while ResetData drops both.
 */
#include "game/map/routes/LinesHandler.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/ui/Display.h"
#include "game/foundation/logging/Logs.h"
#include "game/map/flat/Zoom.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/state/MapEvents.h"

FIELDS_DEFINED(LinesHandlerParameters, Engine::Asset, (MaxWidth, "maxWidth"), (MinWidth, "minWidth"),
               (MaximumOpacity, "maximumOpacity"), (MinimumOpacityFewHubs, "minimumOpacityFewHubs"),
               (MinimumOpacityManyHubs, "minimumOpacityManyHubs"), (MinimumOpacityDefault, "minimumOpacityDefault"))
ASSET(LinesHandlerParameters)
COMPONENT(LinesHandler)

namespace {

// Near a pole a short way sweeps over many longitudes, and would kink there.
float StepsOfARoundWay(const WorldCoordinate& start, const WorldCoordinate& end) {
  // A quarter of the globe, 90 degrees, takes at least 30 steps. The remainder takes the shorter
  // way round: 170 to -170 is 20 degrees, not 340, which makes 7 steps if the way itself is no
  // longer.
  constexpr float DegreesPerStep = 3;
  const float way =
      WorldCoordinateExtensions::ComputeAngleInRadiansBetween(start, end) * 180 / std::numbers::pi_v<float>;
  const float longitudes = std::abs(std::remainder(end.Longitude - start.Longitude, 360.f));
  return std::ceil(std::max(way, longitudes) / DegreesPerStep);
}

// Every other segment of a trajectory has no length. With thousands of routes they would be megabytes to copy.
std::vector<Vector2> WithoutEmptySegments(const std::vector<Vector2>& pairs) {
  std::vector<Vector2> kept;
  kept.reserve(pairs.size() / 2 + 1);
  for (std::size_t i = 1; i < pairs.size(); i += 2) {
    if (pairs[i - 1] != pairs[i]) kept.insert(kept.end(), {pairs[i - 1], pairs[i]});
  }
  return kept;
}

}  // namespace

void LinesHandler::OnEnabled() {
  if (!_updateWithZoom) return;
  Zoom::OnEndedZoom().Calls() | Delay(Frames(1)) |
      Subscribe(EnabledLifetime(), [this] { RefreshDrawnLinesAppearance(); });
}

void LinesHandler::OnStart() {
  // DrawSavedRoutes has already activated the lines by then, and the option below could switch
  // them off again.
  if (_infoHasBeenSet) return;  // it was used in its very first frame
  _linesAreActive = !_updateWithZoom || FlightRadarMapOptions::Instance().RoutesVisibilityProperty().Value();
}

// ---------------------------------------------------------------- The routes

void LinesHandler::ResetData() {
  _routeDataList.clear();
  // Announcing the empty list makes listeners drop the airports of the old routes as well.
  _onRouteDataChanged(_routeDataList);
  ClearDrawnLines();
}

void LinesHandler::AddRoute(Ptr<AirportOnMap> departure, Ptr<AirportOnMap> arrival, const WorldCoordinate& start,
                            const WorldCoordinate& end, float precision, FlightRouteColors::Code color) {
  std::vector<Vector2> points;
  // The caller's precision is a minimum: with 20 asked for, a way that needs 30 steps gets 30.
  FlyPath().CalculateTrajectory(start, end, std::max(precision, StepsOfARoundWay(start, end)), points);
  _routeDataList.push_back(
      {{std::move(departure), std::move(arrival)}, FlightRouteColors::GetColor(color), WithoutEmptySegments(points)});
}

void LinesHandler::DrawSavedRoutes(int hubCount, float mapCoef) {
  _savedHubCount = hubCount;
  _infoHasBeenSet = true;
  // Both fields above must be set first, because ActivateRoutes refreshes only when
  // _infoHasBeenSet is true and RefreshLines reads the hub count.
  _linesAreActive ? RefreshLines(mapCoef) : ActivateRoutes(true);
}

void LinesHandler::SwitchDisplay(bool isEnabled, bool refreshLines) {
  _onRoutesStateChanged(isEnabled);
  isEnabled ? ActivateRoutes(refreshLines) : DeactivateRoutes();
}

void LinesHandler::ActivateRoutes(bool refreshLines) {
  _linesAreActive = true;
  // Before the first DrawSavedRoutes only the flag changes, as there is no hub count yet.
  if (refreshLines && _infoHasBeenSet) RefreshLines(1);
}

void LinesHandler::DeactivateRoutes() {
  _linesAreActive = false;
  ClearDrawnLines();
}

// ---------------------------------------------------------------- The drawn lines

void LinesHandler::RefreshLines(float mapCoef) {
  if (!_infoHasBeenSet) {
    return Logs::Error.Error().Write("Hub info have not been already set. Shouldnt call refreshLine now.");
  }
  if (!_linesAreActive) return Logs::Warning.Warning().Write("Lines are not active, will not refresh line display");
  ClearDrawnLines();

  struct LineData {
    Color color;
    std::vector<Vector2> points;
  };
  std::vector<LineData> merged;
  for (const RouteData& route : _routeDataList) {
    // A route joins the first line of its colour that still has room for all its points, and
    // otherwise starts a new one. It is never split, so a route that exceeds MaxPointsCount by
    // itself gets a line of its own. The points are copied, which keeps the records usable for the
    // next refresh.
    const auto line = std::ranges::find_if(merged, [&](const LineData& one) {
      return one.points.size() + route.Points.size() <= MaxPointsCount && one.color == route.Color;
    });
    if (line == merged.end()) {
      merged.push_back({route.Color, route.Points});
    } else {
      line->points.insert(line->points.end(), route.Points.begin(), route.Points.end());
    }
  }

  // Must precede RefreshDrawnLinesAppearance, which works from the base opacity computed here.
  SetCurrentAlpha(_savedHubCount, static_cast<int>(_routeDataList.size()));
  for (LineData& line : merged) DrawLineByVector(std::move(line.points), line.color, mapCoef);
  RefreshDrawnLinesAppearance();
  _onRouteDataChanged(_routeDataList);
}

void LinesHandler::DrawLineByVector(std::vector<Vector2> points, const Color& color, float mapRatioCoef) {
  auto* line = Object::New(Format("VectorLine {0}", _drawnLines.size()), &*_linesParent)->Add<Engine::Lines>();
  line->Rect().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  line->Rect().SetSize({PlanisphereProperties::WIDTH_PX, PlanisphereProperties::HEIGHT_PX});
  // The coefficient must not be zero; 2 draws the lines at half scale.
  line->Rect().SetScale(1 / mapRatioCoef);
  line->SetColor(color);
  line->SetPoints(std::move(points));
  line->Object()->SetAsFirstSibling();  // the first lies on top: a picked route isn't lost under its neighbours
  _drawnLines.emplace_back(line);
}

void LinesHandler::ClearDrawnLines() {
  // The member is emptied before anything is destroyed. The check skips lines that are already
  // gone.
  for (const Ref<Engine::Lines>& line : std::exchange(_drawnLines, {})) {
    if (line) line->Object()->Destroy();
  }
}

void LinesHandler::RefreshDrawnLinesAppearance() {
  const float zoomPercent = Zoom::CurrentZoomPercent();
  for (const Ref<Engine::Lines>& line : _drawnLines) {
    line->SetWidth(GetLineWidth(zoomPercent));
    line->SetAlpha(GetLineAlpha(zoomPercent));
  }
}

float LinesHandler::GetLineWidth(float zoomPercent) const {
  // Lines go from MaxWidth at zoom 0 to MinWidth at zoom 1. The result then grows with the screen:
  // twice the default width gives lines twice as thick.
  const float width = std::lerp(_parameters->MaxWidth, _parameters->MinWidth, std::clamp(zoomPercent, 0.f, 1.f));
  return width * Single<Engine::Display>().Size().x / DefaultScreenWidth;
}

float LinesHandler::GetLineAlpha(float zoomPercent) const {
  // Zooming in makes lines more solid: a base of 0.3 becomes 0.6 at zoom 0.5 and reaches 1 from
  // 0.7 on. The first branch also prevents a division by zero at full zoom, and the outer max
  // keeps the result from falling below the base.
  return zoomPercent >= 1 ? 1 : std::max(_baseAlpha, std::min(_baseAlpha / (1 - zoomPercent), 1.f));
}

void LinesHandler::SetCurrentAlpha(int hubCount, int lineCount) {
  constexpr float FaintestAt = 150;  // routes of a hub
  constexpr int CrowdedAt = 300;
  // Without a hub the divisions below would be by zero.
  hubCount = std::max(hubCount, 1);
  const float perHub = static_cast<float>(lineCount) / static_cast<float>(hubCount);
  // One or two hubs use the first limit whatever the number of routes. With three hubs, 600 routes
  // make 200 each and take the default; 900 make 300 each and take the one for many hubs.
  const float least = hubCount <= 2                      ? _parameters->MinimumOpacityFewHubs
                      : lineCount / hubCount < CrowdedAt ? _parameters->MinimumOpacityDefault
                                                         : _parameters->MinimumOpacityManyHubs;
  // The curve is read at the share of 150 routes per hub, so 75 read it at 0.5 and anything from
  // 150 up at 1. The limits are on a scale to 255, hence the division.
  _baseAlpha = std::lerp(least, _parameters->MaximumOpacity, opacityCurve.At(std::min(perHub / FaintestAt, 1.f))) / 255;
}

namespace {

// Empties a LinesHandler as soon as any one of the listed modes becomes inactive, so routes of a
// mode that has ended don't stay recorded.
class LinesHandlerCleaner : public Component {
  std::vector<Ref<MapEvents>> _events;
  Ref<LinesHandler> _linesHandler;  // by itself the one of its object
  FIELDS(LinesHandlerCleaner, Component, _events, _linesHandler)

  void OnCreated() override {
    // Resolved before the subscriptions, whose callbacks use it without a check.
    if (!_linesHandler) _linesHandler = &Object()->Require<LinesHandler>();
    for (const Ref<MapEvents>& mode : _events) {
      mode->State().Changes() | MapStateExtensions::Filter({MapState::Inactive}) |
          Subscribe(Lifetime(), [this] { _linesHandler->ResetData(); });
    }
  }
};
COMPONENT(LinesHandlerCleaner)

}  // namespace
