// What such an aircraft fetched on each of the last days, beside the price of a new one.
#include "game/fleet/auctions/overview/AuctionOverviewPopup.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/WidgetMarkup.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/graph/Graph.h"

using APIJSON::Auction::AuctionResponse;

namespace {

// Draws two series over the same days: a flat line at the price of a new aircraft, and the daily
// prices in the colour of the seller's pool. A response reaches OnCurveChanged after a frame's
// delay, which sets the styles, initialises and draws the graph and only then labels it, since the
// points come from the drawing. A button on the same object switches between a price on each day
// and one on the last day alone. This struct places the single label of the flat line.
struct AuctionOverviewMarketPriceGraphDotLabel {
  Vector2 localPosition;
  Vector2 size;
  Engine::TextAlignment alignment = Engine::TextAlignment::Center;
  FIELDS(AuctionOverviewMarketPriceGraphDotLabel, void, localPosition, size, alignment)
};

class AuctionOverviewMarketPriceGraph : public Component {
 public:
  // In detail every day has its price; else only the last.
  void SwitchDisplayingLabels(std::optional<bool> forceDetailDisplay = {}) {
    // Without an argument it toggles; with one it sets the state, as each new curve does.
    _detailDisplay = forceDetailDisplay.value_or(!_detailDisplay);
    // The button may be pressed before anything has been drawn.
    if (!_graph->GetSeries(Colored) || Points(Colored).empty()) return;
    for (const auto& point : Points(Colored)) point->ShowLabel(_detailDisplay || point == Points(Colored).back());
    if (Points(Brut).size() <= BrutLabelElementPositionID) return;
    Points(Brut)[BrutLabelElementPositionID]->SetLabelManually(
        _detailDisplay ? _brutPriceValueText : Translation("Popup/Auction/BrutPrice") + " " + _brutPriceValueText);
  }

  FIELDS(AuctionOverviewMarketPriceGraph, Component, title, brutLabel, _noCurve, _graphStyle, _coloredStyle)

 private:
  enum ChartStyle { Brut = 0, Colored = 1 };  // the two series
  // The flat line carries its label on the second point, which exists because a curve of one day
  // isn't drawn.
  static constexpr std::size_t BrutLabelElementPositionID = 1;
  // The value of a day without a price.
  static constexpr std::int64_t NoData = -1;
  using Curve = std::vector<APIJSON::Auction::AuctionCurve>;

  static std::string ShortPrice(std::int64_t dollars) {
    return CVTools::AddCurrencyAndFormat(static_cast<double>(dollars), "", {.minifyMds = true, .minifyMls = true});
  }
  const std::vector<Ref<RidiridoGraph::SeriesValueElement>>& Points(ChartStyle series) const {
    return _graph->GetSeries(series)->ValueElements();
  }

  void OnCreated() override {
    _graph = &Object()->RequireDownward<RidiridoGraph::Graph>(true);
    GetModelObservableNotNull<AuctionResponse>(this) | Debounce(Frames(1)) |
        Subscribe(Lifetime(), [this](const Ptr<AuctionResponse>& shown) {
          // A reply without a curve leaves its auction's chart standing, but not another one's.
          const bool isSameAuction = std::exchange(_charted, shown->auction.id) == shown->auction.id;
          // On the first response _charted is empty and so counts as another auction, which lets
          // even an empty curve through to show the notice.
          if (shown->curve.empty() && isSameAuction) return;
          OnCurveChanged(shown->curve, shown->auction.aircraft.rawPrice, shown->auction.sellerPool);
        });
  }

  void OnCurveChanged(const Curve& curve, int rawPrice, const APIJSON::LOADING::AuctionPool& pool) {
    AuctionViews::ShowAveragePriceTitle(*title, pool);
    // One day makes no curve.
    _graph->Object()->SetActive(curve.size() > 1);
    _noCurve->SetActive(curve.size() <= 1);
    if (curve.size() <= 1) return;

    _coloredStyle->Color = AuctionPoolHelper::GetPoolColor(pool.maxStars);
    _graphStyle->HorizontalAxis.NTicks = static_cast<int>(curve.size());
    _graph->Init();
    Draw(curve, rawPrice);
    LabelDays(curve);
    ModifyUILabel(*Points(Brut)[BrutLabelElementPositionID], brutLabel);
    // Has to be set before the labels are switched, which puts it on the flat line.
    _brutPriceValueText = UILabels::WithColor(ShortPrice(rawPrice), CVColors::PositiveNumberColor);
    // A new curve starts without the details, whatever was chosen for the one before.
    SwitchDisplayingLabels(false);
  }

  void Draw(const Curve& curve, int rawPrice) {
    std::vector<double> prices;
    std::vector<std::string> initials;
    for (const APIJSON::Auction::AuctionCurve& day : curve) {
      // A day without a price borrows that of a new aircraft, so that the series keeps one point
      // per day and LabelDays can use the same index for both. With a new price of 90, the days
      // 70, -1, 80 are drawn as 70, 90, 80.
      prices.push_back(static_cast<double>(day.value == NoData ? rawPrice : day.value));
      initials.push_back(LocalizationHelper::GetDayInitial(CVTools::GetDateTime(day.day).DayOfWeek()));
    }
    _graph->Draw(std::vector<double>(curve.size(), rawPrice), Brut);
    _graph->Draw(prices, Colored);
    _graph->SetHorizontalAxisTicksLabels(std::move(initials));
  }

  void LabelDays(const Curve& curve) {
    for (std::size_t i = 0; i < curve.size(); ++i) {
      RidiridoGraph::SeriesValueElement& point = *Points(Colored)[i];
      if (curve[i].value != NoData) {
        point.SetLabelManually(ShortPrice(curve[i].value));
        point.Object()->RequireDownward<Engine::Image>(true).SetColor(Color::White());
        continue;
      }
      point.Object()->SetActive(false);
      // Links lie between points, so link i - 1 leads to point i and the first day has none before
      // it.
      if (i > 0) _graph->GetSeries(Colored)->LinkElements()[i - 1]->Object()->SetActive(false);
    }
  }

  static void ModifyUILabel(const RidiridoGraph::SeriesValueElement& point,
                            const AuctionOverviewMarketPriceGraphDotLabel& dotLabel) {
    auto& label = point.Object()->RequireDownward<Engine::Label>(true);
    label.Rect().SetSize(dotLabel.size);
    label.Rect().SetLocalPosition({dotLabel.localPosition.x, dotLabel.localPosition.y, 0});
    label.SetAlignment(dotLabel.alignment);
  }

  Ref<Engine::Label> title;
  AuctionOverviewMarketPriceGraphDotLabel brutLabel;
  Ref<Engine::Object> _noCurve;
  // The graph's own, which each curve adapts.
  Ref<RidiridoGraph::GraphStyleData> _graphStyle;
  Ref<RidiridoGraph::ChartStyleData> _coloredStyle;

  Ref<RidiridoGraph::Graph> _graph;
  // The auction of the last response, with or without a curve.
  std::optional<std::uint64_t> _charted;
  bool _detailDisplay = false;
  // Kept between switches, because the flat line's label is put together anew each time.
  std::string _brutPriceValueText;
};
COMPONENT(AuctionOverviewMarketPriceGraph)

class AuctionOverviewGraphViewSwitcherButton : public BasicButton {
  // Expects the graph on its own object.
  void OnButtonClicked() override { Object()->Require<AuctionOverviewMarketPriceGraph>().SwitchDisplayingLabels(); }
};
COMPONENT(AuctionOverviewGraphViewSwitcherButton)

}  // namespace
