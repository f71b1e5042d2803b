// On the flat map: the band that the chosen aircraft can serve, and the circles of its hours.
#include <cmath>
#include <optional>
#include <vector>

#include "engine/ui/VectorImage.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/utils/SvgHelper.h"
#include "game/map/finder/FinderParameters.h"
#include "game/map/finder/bands/BandShapes.h"
#include "game/map/flat/Zoom.h"
#include "game/map/state/MapEvents.h"

namespace {

// A label gets smaller as the map is magnified, so that it doesn't grow over the lines. With the
// default scales it is 0.3 at zoom 0, 0.05 at zoom 1, and 0.175 halfway.
class RoutesFinderHourTextView : public Component {
 public:
  void SetTextAndZoom(std::string_view text, float zoom) {
    _text->SetText(text);
    Engine::Rect::Of(*this).SetScale(Engine::Lerp(_scaleAtZoomMin, _scaleAtZoomMax, zoom));
  }

  FIELDS(RoutesFinderHourTextView, Component, _text, _scaleAtZoomMax, _scaleAtZoomMin)

 private:
  Ref<Engine::Label> _text;
  float _scaleAtZoomMax = 0.05f;
  float _scaleAtZoomMin = 0.3f;
};
COMPONENT(RoutesFinderHourTextView)

LinePeriod PeriodOf(int minutes) {
  // The longest period has to be tested first, since a multiple of 120 also divides by 60 and 30.
  // So 240 gives TwoHours, 180 OneHour, 90 ThirtyMinutes and 45 FifteenMinutes, which also takes
  // whatever divides by none of them.
  if (minutes % 120 == 0) return LinePeriod::TwoHours;
  if (minutes % 60 == 0) return LinePeriod::OneHour;
  return minutes % 30 == 0 ? LinePeriod::ThirtyMinutes : LinePeriod::FifteenMinutes;
}

// Draws everything anew whenever the panel, the parameters, the step or the settled zoom changes;
// nothing is patched in place.
class RoutesFinderSvgLayer : public Component {
  // In seconds. Zooms that end in quick succession lead to one rebuild, after the last of them.
  static constexpr double ZoomSettles = 0.5;

  Ref<RoutesFinderParametersPropertyDataHolder> _holder;
  Ref<MapEvents> _mapEvents;
  Ref<Engine::VectorImage> _image;
  Ref<Engine::Rect> _planisphereTransform;
  Ref<RoutesFinderHourTextView> _hourText;
  RoutesFinderSvgOptions _options;
  FIELDS(RoutesFinderSvgLayer, Component, _holder, _mapEvents, _image, _planisphereTransform, _hourText, _options)

  void OnCreated() override {
    // Has to come before the subscription below, whose handler reads the helper. The size is taken
    // once, here.
    _finderSvgHelper.emplace(Engine::Rect::Of(*this).Size(), _options);
    _tessellationOptions = SvgHelper::CreateTessellationOptions(_finderSvgHelper->FinderViewport());
    _image->SetEnabled(true);
    CombineLatest(_mapEvents->IsPanelVisible(), _holder->Property(),
                  RoutesFinderMapOptions::Instance().DurationSelectionMinutesMultiplier(),
                  _zoom | Debounce(Seconds(ZoomSettles))) |
        LastOfFrame() |
        Subscribe(Lifetime(), [this](bool isVisible, const RoutesFinderParameters& parameters, int step, float zoom) {
          // Parameters that aren't fully defined have no departure or ranges to draw, and an empty
          // viewport has no room for a picture. The old picture then stays in the hidden object
          // until the next Rebuild.
          const bool isShown =
              isVisible && parameters.IsCorrectlyDefined() && !_finderSvgHelper->FinderViewport().Empty();
          Object()->SetActive(isShown);
          if (isShown) Rebuild(parameters, step, zoom);
        });
    // The zoom is read at the end of a gesture, so lines and labels keep their sizes while it
    // lasts.
    Zoom::OnEndedZoom().Add(Lifetime(), [this] { _zoom.SetValue(Zoom::CurrentZoomPercent()); });
  }

  void Rebuild(const RoutesFinderParameters& parameters, int step, float zoom) {
    using namespace RoutesFinderParametersExtensions;
    RoutesFinderSvgHelper& helper = *_finderSvgHelper;
    helper.Clear();
    // The labels are copies made by DisplayTexts and would pile up over the rebuilds. The list is
    // emptied first, so it holds no destroyed label.
    for (const Ref<Engine::Object>& text : std::exchange(_texts, {})) text->DestroyNow();
    helper.UpdatePathPropertiesBasedOnZoom(zoom);

    const auto [minRange, maxRange] = Ranges(parameters);
    const WorldCoordinate center = parameters.DepartureAirport->AirportOnMap()->coord;
    helper.AddBound(center, minRange, false);
    helper.AddBound(center, maxRange, true);

    const int shortest = Engine::ToInt32(parameters.FlightDurationMin.TotalMinutes());
    // From seconds to minutes, the unit of the loop. The loop stops short of this value, because
    // the maximum bound already marks it.
    const int end = BoundedMaxFlightDuration(parameters) / 60;
    // The first circle lies one step above the minimum duration. The step has to be positive, for
    // nothing else moves the loop on.
    for (int minutes = RoutesFinderMapOptions::MinimumFlightDurationInMinutes + step; minutes < end; minutes += step) {
      const float radius = GetOneWayFlightDistance(parameters, minutes * 60);
      const LinePeriod period = PeriodOf(minutes);
      // Ending the loop here relies on the radius growing with the minutes: once one circle is too
      // large, the later ones are too.
      if (!RoutesFinderSvgHelper::IsOnEarth(radius)) break;
      // Left out are circles on or inside the minimum bound, and periods too fine for this zoom.
      // With the default caps, zoom 0.6 lets the two hour and one hour lines through, but not
      // those of 30 or 15 minutes, even if the step is 15.
      if (minutes == shortest || radius <= minRange || !_options.ShouldDrawWithZoom(period, zoom)) continue;
      helper.AddPath(period, center, radius);
      if (period == LinePeriod::TwoHours) DisplayTexts(center, radius, minutes, zoom);
    }
    _image->SetSprite(SvgHelper::BuildSprite(helper.Scene(), _tessellationOptions, helper.FinderViewport()));
  }

  // On the side of the circle that faces the middle of the view.
  void DisplayTexts(const WorldCoordinate& center, float radius, int minutes, float zoom) {
    // The map is moved under a fixed view, so its negated position is the map point in the middle
    // of the view.
    const Vector2 way = (-_planisphereTransform->LocalPosition().XY() - center.GetTextureCoordinates()).Normalized();
    // With x before y the angle starts at north and runs clockwise: a way of (1, 0) gives a
    // quarter turn, east. When the airport itself is in the middle there is no direction, and
    // north is taken.
    const double bearing = way == Vector2() ? 0 : std::atan2(way.x, way.y);
    const Vector2 place = RoutesFinderSvgHelper::GetCoordinateOnCircle(center, radius, bearing).GetTextureCoordinates();
    const Vector2 size = _finderSvgHelper->FinderSize();

    const std::string text = CVTools::FormatTime(TimeSpan::FromMinutes(minutes), {.light = true});
    RoutesFinderHourTextView& label = *Engine::Copy(*_hourText, Object());
    label.SetTextAndZoom(text, zoom);
    label.Object()->SetName("FinderText: " + text);
    // A circle may run past the map's edge, and this brings its label back in at the opposite
    // side. On a map 4000 wide, x = 2500 becomes -1500.
    Engine::Rect::Of(label).SetLocalPosition({std::remainder(place.x, size.x), std::remainder(place.y, size.y)});
    _texts.emplace_back(label.Object());
  }

  // Empty until OnCreated, when the size of the rect can be read.
  std::optional<RoutesFinderSvgHelper> _finderSvgHelper;
  Engine::TessellationOptions _tessellationOptions;
  Property<float> _zoom;
  std::vector<Ref<Engine::Object>> _texts;
};
COMPONENT(RoutesFinderSvgLayer)

}  // namespace
