#include "game/ui/network/RouteViews.h"

#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"

COMPONENT(RouteDemandView)
COMPONENT(RoutePerformancesView)
COMPONENT(RouteDetailsButtonView)

void RouteDemandView::Init(const APIJSON::DUV_LINE::Demand& remainingDemand) {
  const auto show = [](Engine::Label& label, int demand, const std::string& unit = "") {
    label.SetText(CVTools::FormatNumberWithSeparator(demand) + unit);
    label.SetColor(demand < 0 ? CVColors::NegativeRedColor : CVColors::PositiveNumberColor);
  };
  show(*_economy, remainingDemand.Eco());
  show(*_business, remainingDemand.Bus());
  show(*_first, remainingDemand.First());
  const bool hasCargo = Single<AirlineInfo>().HasCargo();
  _cargoHolder->SetActive(hasCargo);
  if (hasCargo) show(*_cargo, remainingDemand.Cargo(), " " + Translation("BaseTranslation/Tons/Short"));
}

void RoutePerformancesView::Show(std::int64_t turnover, std::int64_t profit, int performance) {
  _turnover->SetText(CVTools::AddCurrencyAndFormat(static_cast<double>(turnover), ":dollars:"));
  _profit->SetText(CVTools::AddCurrencyAndFormat(static_cast<double>(profit), ":dollars:"));
  UpdatePerformanceIcon(performance);
}

void RoutePerformancesView::UpdatePerformanceIcon(int performance) {
  constexpr const char* Icons[] = {"Picto_Value1", "Picto_Value2", "Picto_Value3"};
  if (performance >= -1 && performance <= 1) CVTools::ApplySprite(*_performanceIcon, Icons[performance + 1]);
}

void RouteDetailsButtonView::Init(Ptr<APIJSON::DUV_LINE::Route> route, Ptr<APIJSON::DUV_HUBS::Hub> hub) {
  _route = std::move(route);
  _hub = std::move(hub);
}

void RouteDetailsButtonView::ClickAction() {
  if (_route) PopupOpener::HashOpenLineDetails({{"route", _route}, {"hub", _hub}});
}
