#pragma once

#include <span>
#include <string>
#include <vector>

#include "game/ui/graph/Series.h"

namespace RidiridoGraph {

class GraphLegend;
class GraphTitle;

// Lines, dots and bars over two axes. It has a series for each of its chart styles.
//
//   <object template="ui/graph/graph" chartStyles="ui/graph/lineAndDots"/>
//
//   graph.Init();
//   graph.SetHorizontalAxisTicksLabels(days);
//   graph.Draw(amounts);
class Graph : public Component {
 public:
  // Before anything else, and again after Clear.
  void Init(Ptr<ValueFormatter> valueFormatter = nullptr);
  void Clear();
  void SetStyle(GraphStyleData& style);

  // Without an index, as the series that was drawn last. Plain values stand at 0, 1, 2...
  void Draw(std::vector<Vector2> data, std::optional<int> seriesIndex = {});
  void Draw(std::span<const double> data, std::optional<int> seriesIndex = {});

  int NSeries() const { return static_cast<int>(_chartStyles.size()); }
  Series* GetSeries(int index) const;  // null when there is none
  std::vector<double> GetHorizontalAxisTicksValue() const { return _horizontalAxis->GetTicksValue(); }
  std::vector<double> GetVerticalAxisTicksValue() const { return _verticalAxis->GetTicksValue(); }

  void SetTitle(std::string_view title);
  void SetSeriesTitle(std::string title, int seriesIndex);
  void SetHorizontalAxisTitle(std::string_view title) { _horizontalAxis->SetTitle(title); }
  void SetVerticalAxisTitle(std::string_view title) { _verticalAxis->SetTitle(title); }
  void SetHorizontalAxisTicksLabels(std::vector<std::string> labels) {
    _horizontalAxis->SetAxisTicksLabels(std::move(labels));
  }
  void SetVerticalAxisTicksLabels(std::vector<std::string> labels) {
    _verticalAxis->SetAxisTicksLabels(std::move(labels));
  }

  FIELDS_DECLARED(Graph)

 private:
  void InitSeries(const Ptr<ValueFormatter>& valueFormatter);
  void ApplyCurrentStyle();

  Ref<GraphStyleData> _style;
  std::vector<Ref<ChartStyleData>> _chartStyles;
  Ref<DrawArea> _drawArea;
  Ref<Engine::Object> _seriesContainer;
  Ref<GraphLegend> _legend;
  Ref<GraphAxis> _horizontalAxis;
  Ref<GraphAxis> _verticalAxis;
  Ref<GraphGrid> _horizontalGrid;
  Ref<GraphGrid> _verticalGrid;
  Ref<GraphTitle> _graphTitle;
  std::vector<Ref<Series>> _seriesList;
};

}  // namespace RidiridoGraph
