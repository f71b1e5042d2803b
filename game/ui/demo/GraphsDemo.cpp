/*
 * Draws one chart of a sample model on a Graph. The component's _chart picks the chart, whose
 * title, axis labels and series are then passed to the graph in that order. If the first series
 * asks for labels set by hand, its highest point gets one.
 */
#include "game/foundation/text/Wording.h"
#include "game/ui/graph/Graph.h"
#include "game/ui/views/Samples.h"

namespace {

struct DemoSeries {
  std::string title;
  std::vector<double> values;
  std::vector<int> gaps;
  FIELDS(DemoSeries, void, title, values, gaps)
};
struct DemoChart {
  std::string title;
  std::vector<std::string> ticks;
  std::vector<DemoSeries> series;
  FIELDS(DemoChart, void, title, ticks, series)
};
struct DemoCharts {
  std::vector<DemoChart> charts;
  FIELDS(DemoCharts, void, charts)
};
const SampleModel demoCharts("DemoCharts", &MakeSample<DemoCharts>);

class DemoGraph : public Component {
  int _chart = 0;
  FIELDS(DemoGraph, Component, _chart)

  void OnStart() override {
    // A _chart outside the list throws here, before the graph is touched.
    const DemoChart chart = GetModelHolder(this).Model().As<DemoCharts>()->charts.at(static_cast<std::size_t>(_chart));
    auto& graph = Object()->Require<RidiridoGraph::Graph>();
    graph.Init();
    graph.SetTitle(chart.title);
    graph.SetHorizontalAxisTicksLabels(chart.ticks);
    // Each series is taken by value, because its gaps are about to be written over its numbers and
    // the sample must keep its own.
    for (int index = 0; DemoSeries series : chart.series) {
      // Gaps are positions in values: {3, 5, 4} with the gap 1 is drawn as 3, Missing, 4. A
      // position past the end throws.
      for (const int gap : series.gaps) series.values.at(static_cast<std::size_t>(gap)) = RidiridoGraph::Missing;
      graph.SetSeriesTitle(series.title, index);
      graph.Draw(series.values, index++);
    }
    // Reads series 0, so the chart needs at least one series.
    if (!graph.GetSeries(0)->GetStyle().SetDataLabelManually) return;
    // The maximum is known only once the series has been drawn, hence the place after the loop.
    RidiridoGraph::SeriesValueElement& best = *graph.GetSeries(0)->GetMax();
    best.SetLabelManually(Wording::Count(best.GetValue().y));
  }
};
COMPONENT(DemoGraph)

}  // namespace
