/*
 * Holds the settings of a graph and the formatter for its values. ChartStyleData describes one
 * series, and GraphStyleData what surrounds them all; both are assets built from plain structs
 * with defaults. Each struct lists its members once more in FIELDS. The draw area, the legend, the
 * title, the axes and the grids each get their own part when the graph applies its style.
 */
#pragma once

#include <limits>
#include <string>

#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"

// How a graph looks. The game's own styles stand in assets/ui/graph.xml.
namespace RidiridoGraph {

// The names below stand in the order of the values, here and for the other enums.
enum class ChartType { Line = 0, Bar = 1 };
ENUM_NAMES(ChartType, Line, Bar)
enum class LineChartType { Line = 0, Dot = 1, LineAndDot = 2 };
ENUM_NAMES(LineChartType, Line, Dot, LineAndDot)
enum class BarChartType { Standard = 0 };
ENUM_NAMES(BarChartType, Standard)
enum class ValueFormattingType { None = 0, Smart = 1, Personalized = 2, SmartPersonalized = 3 };
ENUM_NAMES(ValueFormattingType, None, Smart, Personalized, SmartPersonalized)

// A value that isn't known: a gap in its series.
constexpr float Missing = -std::numeric_limits<float>::infinity();
// True for Missing alone, which is negative infinity. A real NaN equals nothing and gives false.
constexpr bool IsNaN(float value) { return value == Missing; }

// Formats are like "{0:0.00} km". A screen with labels of another kind gives the graph a formatter of its own.
class ValueFormatter {
 public:
  virtual ~ValueFormatter() = default;
  // Only the two personalized types read the format, and an empty one then counts as "{0}". This
  // is the method for a formatter of one's own to override, as the two below are static.
  virtual std::string FormatValue(double value, ValueFormattingType type, const std::string& format) const;
  static std::string SmartFormat(double value);
  // With smart set, a pattern after the colon is passed over and SmartFormat writes the number. A
  // format without a place for the value comes back as it is.
  static std::string PersonalizedFormat(double value, const std::string& format, bool smart);
};

struct LineChartStyle {
  LineChartType Type = LineChartType::Line;
  Ref<Object> DotPrefab;
  Ref<Object> LinkPrefab;
  int DotSize = 25;
  int LinkThickness = 5;
  FIELDS(LineChartStyle, void, Type, DotPrefab, LinkPrefab, DotSize, LinkThickness)
};

struct BarChartStyle {
  BarChartType Type = BarChartType::Standard;
  Ref<Object> BarPrefab;
  int Thickness = 50;
  FIELDS(BarChartStyle, void, Type, BarPrefab, Thickness)
};

// Of one series.
struct ChartStyleData : Engine::Asset {
  ChartType Type = ChartType::Line;
  // The legend's icon takes this color too.
  Engine::Color Color{0, 0, 1, 1};
  bool DisplayDataLabel = false;
  Engine::Color DataLabelColor = Engine::Color::White();
  int DataLabelFontSize = 40;
  bool SetDataLabelManually = false;
  ValueFormattingType FormattingType = ValueFormattingType::Personalized;
  std::string PersonalizedFormat = "{0:0.00}";
  // Written with the namespace because the member has the same name as its type; the bare name
  // would clash within the struct.
  RidiridoGraph::LineChartStyle LineChartStyle;
  RidiridoGraph::BarChartStyle BarChartStyle;
  FIELDS(ChartStyleData, Engine::Asset, Type, Color, DisplayDataLabel, DataLabelColor, DataLabelFontSize,
         SetDataLabelManually, FormattingType, PersonalizedFormat, LineChartStyle, BarChartStyle)
};

struct TitleStyle {
  bool IsVisible = true;
  // Qualified for the same reason: this struct has a member called Color. DrawAreaStyle has none
  // and can use the bare name.
  Engine::Color Color = Engine::Color::White();
  int FontSize = 50;
  FIELDS(TitleStyle, void, IsVisible, Color, FontSize)
};

struct DrawAreaStyle {
  Color BackgroundColor{0, 0, 0, 1};
  int PaddingLeft = 0;
  int PaddingRight = 0;
  int PaddingTop = 0;
  int PaddingBottom = 0;
  FIELDS(DrawAreaStyle, void, BackgroundColor, PaddingLeft, PaddingRight, PaddingTop, PaddingBottom)
};

struct LegendStyle {
  bool IsVisible = true;
  Color BackgroundColor{0, 0, 0, 1};
  Ref<Object> LegendElementPrefab;
  int FontSize = 40;
  FIELDS(LegendStyle, void, IsVisible, BackgroundColor, LegendElementPrefab, FontSize)
};

struct GridStyle {
  bool IsVisible = true;
  Engine::Color Color = Engine::Color::White();
  Ref<Object> GridElementPrefab;
  // The width of a line at a horizontal axis, the height at a vertical one.
  int Thickness = 5;
  FIELDS(GridStyle, void, IsVisible, Color, GridElementPrefab, Thickness)
};

struct AxisTickStyle {
  Ref<Object> AxisTickPrefab;
  Engine::Color Color = Engine::Color::White();
  // Measured across the axis, and Thickness along it.
  int Length = 20;
  int Thickness = 5;
  Engine::Color LabelColor = Engine::Color::White();
  int FontSize = 40;
  // When true, the labels come from SetAxisTicksLabels, and the two settings below have no effect.
  // A tick that was given no label shows an empty text.
  bool SetContentManually = false;
  ValueFormattingType FormattingType = ValueFormattingType::Personalized;
  std::string PersonalizedFormat = "{0:0.00}";
  FIELDS(AxisTickStyle, void, AxisTickPrefab, Color, Length, Thickness, LabelColor, FontSize, SetContentManually,
         FormattingType, PersonalizedFormat)
};

struct AxisStyle {
  bool IsVisible = true;
  Color AxisColor = Color::White();
  bool IsTitleVisible = true;
  Color TitleColor = Color::White();
  int FontSize = 40;
  // While this is true MinValue is ignored. When false, MinValue replaces the lower end each time
  // the axis applies its style, even one set by SetMin. MaxAuto does the same for the upper end.
  bool MinAuto = true;
  float AutoRangeMarginMinPrc = 0;  // of the data's span
  double MinValue = 0;
  bool MaxAuto = true;
  double MaxValue = 1;
  float AutoRangeMarginMaxPrc = 0;
  // Only hides the ticks; the grid still counts its lines by NTicks.
  bool ShowTicks = true;
  // With 5 over 0 to 100 they stand at 0, 25, 50, 75 and 100. SetAxisTicksLabels demands exactly
  // this many labels.
  int NTicks = 5;  // both ends included
  AxisTickStyle TickStyle;
  FIELDS(AxisStyle, void, IsVisible, AxisColor, IsTitleVisible, TitleColor, FontSize, MinAuto, AutoRangeMarginMinPrc,
         MinValue, MaxAuto, MaxValue, AutoRangeMarginMaxPrc, ShowTicks, NTicks, TickStyle)
};

// Each axis keeps a copy of its part, so a later change to the asset reaches the axes only when
// the graph applies its style again.
struct GraphStyleData : Engine::Asset {
  DrawAreaStyle DrawArea;
  AxisStyle HorizontalAxis;
  AxisStyle VerticalAxis;
  GridStyle HorizontalGrid;
  GridStyle VerticalGrid;
  LegendStyle Legend;
  TitleStyle Title;
  FIELDS(GraphStyleData, Engine::Asset, DrawArea, HorizontalAxis, VerticalAxis, HorizontalGrid, VerticalGrid, Legend,
         Title)
};

// Destroys at once, so the parent can be filled again straight away.
void DestroyChildren(Object& parent);
// The object must have an Engine::Label, which gets both the color and the size.
void SetTextLook(Object& label, const Color& color, int fontSize);

}  // namespace RidiridoGraph
