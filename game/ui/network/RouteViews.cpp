/*
 * Fills small views with the two ends, the remaining demand and the money figures of a route, and
 * opens the route's details on a tap. The views write into their labels at once and keep nothing
 * of the record, so new figures need another Init; only RouteDetailsButtonView holds its route and
 * hub until the click. The other Init overloads of RouteHeaderView end in the one that takes four
 * strings, and RouteArc draws its line from the size of its own box.
 */
#include "game/ui/network/RouteViews.h"

#include <cmath>

#include "engine/ui/Lines.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"

COMPONENT(RouteHeaderView)
COMPONENT(RouteDemandView)
COMPONENT(RoutePerformancesView)
COMPONENT(RouteDetailsButtonView)

namespace {

// Bends the lines of its object from one lower corner to the other, and leaves a gap at the top for the aircraft.
class RouteArc : public Component {
  void OnStart() override { OnSizeChanged(); }
  void OnSizeChanged() override {
    constexpr int segments = 40;
    constexpr float halfGap = 32;
    const Rectangle box = Engine::Rect::Of(*this).Local();
    const auto point = [&box](int index) {
      const float along = static_cast<float>(index) / segments;
      // A parabola that is 0 at both ends and the full height in the middle: along = 0.5 gives 4 *
      // 0.5 * 0.5 = 1, along = 0.25 gives 0.75.
      return Vector2{box.x + along * box.width, box.y + 4 * along * (1 - along) * box.height};
    };
    std::vector<Vector2> pairs;
    for (int i = 0; i < segments; ++i) {
      const float middle = (point(i).x + point(i + 1).x) / 2;
      // Each segment brings both of its points, so leaving some out makes a real gap instead of a
      // line across it. In a box 400 wide the segments are 10 wide and their middles lie 5, 15,
      // 25, 35... from the centre: three on each side are dropped, a gap of 60. A box of 64 or
      // less gets no line at all.
      if (std::abs(middle - box.Center().x) > halfGap) pairs.insert(pairs.end(), {point(i), point(i + 1)});
    }
    Object()->Require<Engine::Lines>().SetPoints(std::move(pairs));
  }
};
COMPONENT(RouteArc)

}  // namespace

void RouteHeaderView::Init(const std::string& fromFlagPath, const std::string& fromCode, const std::string& toFlagPath,
                           const std::string& toCode) {
  ShowFlag(fromFlagPath, *_fromFlag);
  ShowFlag(toFlagPath, *_toFlag);
  _fromCode->SetText(fromCode);
  _toCode->SetText(toCode);
}

void RouteHeaderView::Init(const APIJSON::DUV_LINE::Route& route) {
  // An airport that is missing is replaced before it is dereferenced below. The route name isn't
  // touched here, so it stays as it was until SetRouteName.
  const auto from = OrUnknown(route.Departure());
  const auto to = OrUnknown(route.Destination());
  Init(FlagPathOf(*from), from->IATA(), FlagPathOf(*to), to->IATA());
}

void RouteHeaderView::Init(const std::string& hubFlagPath, const std::string& hubIata,
                           const APIJSON::LINE::LineProfile& line) {
  // "CDG - JFK" and "CDG/JFK" both give "JFK". A name without a separator gives an empty code, not
  // the whole name.
  const std::size_t beforeCode = line.name.find_last_of(" /-");
  Init(hubFlagPath, hubIata, line.flagPath, beforeCode == std::string::npos ? "" : line.name.substr(beforeCode + 1));
  SetRouteName(line.name);
}

void RouteDemandView::Init(const APIJSON::DUV_LINE::Demand& remainingDemand) {
  const auto show = [](Engine::Label& label, int demand, const std::string& unit = "") {
    label.SetText(Wording::Count(demand) + unit);
    // Zero still gets the positive colour; only a demand below it turns red.
    label.SetColor(demand < 0 ? CVColors::NegativeRedColor : CVColors::PositiveNumberColor);
  };
  show(*_economy, remainingDemand.Eco());
  show(*_business, remainingDemand.Bus());
  show(*_first, remainingDemand.First());
  const bool hasCargo = Single<AirlineInfo>().HasCargo();
  _cargoHolder->SetActive(hasCargo);
  // Without cargo the label keeps its old text, which its hidden holder covers.
  if (hasCargo) show(*_cargo, remainingDemand.Cargo(), _unitSeparator + Translation("BaseTranslation/Tons/Short"));
}

void RoutePerformancesView::Init(const APIJSON::DUV_HUBS::Hub& hub) {
  // Show writes the profit too, so it has to come before the text by the day replaces it.
  Show(hub.ca, hub.Benefits(), hub.Performance());
  // It was agreed by the day. Those of the other hubs are of a week.
  if (hub.IsFrozen({.beingUnfrozenIncluded = true})) _profit->SetText(Wording::PerDay(hub.Benefits()));
}

void RoutePerformancesView::Show(std::int64_t turnover, std::int64_t profit, int performance) {
  _turnover->SetText(Wording::Dollars(turnover));
  _profit->SetText(Wording::Dollars(profit));
  UpdatePerformanceIcon(performance);
}

void RoutePerformancesView::UpdatePerformanceIcon(int performance) {
  constexpr const char* Icons[] = {"Picto_Value1", "Picto_Value2", "Picto_Value3"};
  // The shift by one maps -1, 0 and 1 to the indices 0, 1 and 2; the range check also keeps the
  // index inside the array.
  if (performance >= -1 && performance <= 1) CVTools::ApplySprite(*_performanceIcon, Icons[performance + 1]);
}

void RouteDetailsButtonView::Init(Ptr<APIJSON::DUV_LINE::Route> route, Ptr<APIJSON::DUV_HUBS::Hub> hub) {
  _route = std::move(route);
  _hub = std::move(hub);
}

void RouteDetailsButtonView::ClickAction() {
  // Without a route a tap does nothing. The hub isn't checked, but passed on as it was given to
  // Init.
  if (_route) PopupOpener::HashOpenLineDetails({{"route", _route}, {"hub", _hub}});
}
