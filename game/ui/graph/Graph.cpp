/*
 * Puts a graph together from a draw area, two axes, two grids, a legend and a title, and hands
 * data and styles on to them. Init gives axes and series one formatter, makes a series for each
 * chart style and only then applies the graph's style, because the legend lists the series. Draw
 * passes points to the draw area, which is given the same series. Clear empties the graph's list
 * and the draw area's, so Init has to follow before more is drawn.
 */
#include "game/ui/graph/Graph.h"

#include "engine/ui/Graphic.h"

namespace RidiridoGraph {

// ---------------------------------------------------------------- Title and legend

class GraphTitle : public Component {
 public:
  void SetText(std::string_view title) { _label->Require<Engine::Label>().SetText(title); }
  void SetStyle(const TitleStyle& style) {
    Object()->SetActive(style.IsVisible);
    SetTextLook(*_label, style.Color, style.FontSize);
  }
  FIELDS(GraphTitle, Component, _label)

 private:
  Ref<Engine::Object> _label;
};
COMPONENT(GraphTitle)

namespace {

class GraphLegendElement : public Component {
 public:
  void Refresh(const Series& series, const LegendStyle& style) {
    _icon->SetColor(series.GetStyle().Color);
    _label->SetText(series.Title());
    _label->SetFontSize(static_cast<float>(style.FontSize));
  }
  FIELDS(GraphLegendElement, Component, _icon, _label)

 private:
  Ref<Engine::Graphic> _icon;
  Ref<Engine::Label> _label;
};
COMPONENT(GraphLegendElement)

}  // namespace

class GraphLegend : public Component {
 public:
  void Refresh(const std::vector<Ref<Series>>& seriesList, const LegendStyle& style) {
    Object()->SetActive(style.IsVisible);
    // A hidden legend isn't brought up to date; that happens at the next refresh with a visible
    // style.
    if (!style.IsVisible) return;
    _backgroundElement->SetColor(style.BackgroundColor);
    for (int index = 0; const Ref<Series>& series : seriesList) {
      // Elements are reused by position, and one is copied only when the container has none at
      // this index. A repeated refresh therefore adds nothing.
      if (index == _legendElementContainer->ChildCount())
        style.LegendElementPrefab->Copy(_legendElementContainer.Get());
      _legendElementContainer->Child(index++)->Require<GraphLegendElement>().Refresh(*series, style);
    }
  }
  FIELDS(GraphLegend, Component, _backgroundElement, _legendElementContainer)

 private:
  Ref<Engine::Graphic> _backgroundElement;
  Ref<Engine::Object> _legendElementContainer;
};
COMPONENT(GraphLegend)

// ---------------------------------------------------------------- The graph

COMPONENT(Graph)
FIELDS_DEFINED(Graph, Component, (_style, "graphStyle"), _chartStyles, _drawArea, _seriesContainer, _legend,
               _horizontalAxis, _verticalAxis, _horizontalGrid, _verticalGrid, _graphTitle)

void Graph::Init(Ptr<ValueFormatter> valueFormatter) {
  LogInformation("InitGraph");
  // Made here so that axes and series share one, and the ticks needn't each make their own with a
  // warning.
  if (!valueFormatter) valueFormatter = Make<ValueFormatter>();
  _horizontalAxis->Init(valueFormatter);
  _verticalAxis->Init(valueFormatter);
  InitSeries(valueFormatter);
  ApplyCurrentStyle();
}

void Graph::InitSeries(const Ptr<ValueFormatter>& valueFormatter) {
  // Init may run more than once; without this the earlier series would stay beside the new ones.
  Clear();
  for (const Ref<ChartStyleData>& style : _chartStyles) {
    Series& series = *_seriesList.emplace_back(Engine::Object::New("Series", _seriesContainer.Get())->Add<Series>());
    Engine::Rect::Of(series).Fill();
    series.Init(valueFormatter);
    series.SetStyle(*style);
  }
  _drawArea->SetSeries(_seriesList);
}

void Graph::Clear() {
  DestroyChildren(*_seriesContainer);
  _seriesList.clear();
  _drawArea->SetSeries({});
}

void Graph::SetStyle(GraphStyleData& style) {
  // Refers to the asset and makes no copy. SetSeriesTitle reads the legend's style from it later.
  _style = &style;
  ApplyCurrentStyle();
}

void Graph::ApplyCurrentStyle() {
  LogInformation("Graph: Apply current style");
  _drawArea->SetStyle(_style->DrawArea);
  _legend->Refresh(_seriesList, _style->Legend);
  _graphTitle->SetStyle(_style->Title);
  _horizontalAxis->SetStyle(_style->HorizontalAxis, true);
  _verticalAxis->SetStyle(_style->VerticalAxis, true);
  // The grids come after the axes, since each asks its axis for the number of ticks, and the axis
  // has that from the style it was just given.
  _horizontalGrid->SetStyle(_style->HorizontalGrid);
  _verticalGrid->SetStyle(_style->VerticalGrid);
}

void Graph::Draw(std::vector<Vector2> data, std::optional<int> seriesIndex) {
  _drawArea->Draw(std::move(data), seriesIndex.value_or(_drawArea->CurrentSeriesIndex()));
}

void Graph::Draw(std::span<const double> data, std::optional<int> seriesIndex) {
  std::vector<Vector2> points;
  // The size is read before the point is added, so 7, 9 and 4 become (0, 7), (1, 9) and (2, 4).
  for (const double value : data) points.push_back({static_cast<float>(points.size()), static_cast<float>(value)});
  Draw(std::move(points), seriesIndex);
}

Series* Graph::GetSeries(int index) const {
  return index >= 0 && index < static_cast<int>(_seriesList.size()) ? _seriesList[static_cast<std::size_t>(index)].Get()
                                                                    : nullptr;
}

void Graph::SetTitle(std::string_view title) { _graphTitle->SetText(title); }

void Graph::SetSeriesTitle(std::string title, int seriesIndex) {
  // Leaves early, as GetSeries gives null for an index outside the list.
  if (!IsSeriesIndex(seriesIndex, _seriesList)) return;
  GetSeries(seriesIndex)->SetTitle(std::move(title));
  // The legend takes over titles only while it refreshes, so a new one wouldn't show without this.
  _legend->Refresh(_seriesList, _style->Legend);
}

}  // namespace RidiridoGraph
