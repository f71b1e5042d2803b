/*
 * Checks how a graph turns rows of numbers into axis ticks, dots, links and bars by reading the
 * positions of the elements it builds. The tests change the style asset, call Init and then Draw a
 * series by its index. Series 0 is a line with dots and series 1 consists of bars; both share one
 * vertical range, so drawing one can force the other to be redrawn.
 */
#include "game/ui/graph/Graph.h"

#include "engine/ui/Reading.h"
#include "tests/support/GameTest.h"

using namespace RidiridoGraph;
using testing::ElementsAre;

namespace {

struct Graphs : testing::Test {
  Graphs() {
    style.VerticalAxis.MinAuto = true;
    graph.Init();
  }
  void Draw(const std::vector<double>& values, int series = 0) { graph.Draw(values, series); }
  std::pair<double, double> Range() const {
    // Ticks run from the top down, so the last is the minimum and the first the maximum.
    return {graph.GetVerticalAxisTicksValue().back(), graph.GetVerticalAxisTicksValue().front()};
  }

  // Members are initialised in the order they are declared: the card needs a running game, and the
  // graph is looked up on the card.
  GameTest game;
  Object& card = game.ShowWritten(R"(<object template="ui/graph/graph" size="856 592" graphStyle="ui/graph/comparison"
                                             chartStyles="ui/graph/lineAndDots, ui/graph/bars"/>)");
  Graph& graph = card.Require<Graph>();
  GraphStyleData& style = *Engine::FindAsset<GraphStyleData>("ui/graph/comparison");
};

TEST_F(Graphs, PlaceTheirValuesAlongAHiddenAxis) {
  style.HorizontalAxis.IsVisible = false;
  graph.Init();
  Draw({2, 5, 3});
  game.Frames(2);
  // Three values share the width in two steps of 300, which puts the last at 600, the right edge.
  EXPECT_EQ(Engine::Rect::Of(*graph.GetSeries(0)->ValueElements().back()).AnchoredPosition().x, 600);
}

TEST_F(Graphs, FitTheirAxesToTheData) {
  const struct {
    std::vector<double> values;
    bool minAuto;
    float margin;
    double min, max;
  } cases[] = {{{2, 5, 3}, true, 0, 2, 5},  {{4, 4, 4}, true, 0, 4, 5},   {{0, 100}, true, 0.25f, 0, 125},
               {{20, 30}, false, 0, 0, 30}, {{-5, 30}, false, 0, -5, 30}, {{1, Missing, 3}, true, 0, 1, 3}};
  for (const auto& one : cases) {
    style.VerticalAxis.MinAuto = one.minAuto;
    style.VerticalAxis.AutoRangeMarginMaxPrc = one.margin;
    graph.Init();
    Draw(one.values);
    EXPECT_EQ(Range(), std::pair(one.min, one.max));
  }
  // Five ticks divide the last case, 1 to 3, into steps of 0.5. The horizontal axis does the same
  // with the indices 0 to 2.
  EXPECT_THAT(graph.GetVerticalAxisTicksValue(), ElementsAre(3, 2.5, 2, 1.5, 1));
  EXPECT_THAT(graph.GetHorizontalAxisTicksValue(), ElementsAre(0, 0.5, 1, 1.5, 2));

  // With nothing to measure, the range 1 to 3 of the previous drawing stays, and no element is the
  // maximum.
  for (const std::vector<double>& nothing : {std::vector<double>{}, std::vector<double>{Missing, Missing}}) {
    Draw(nothing);
    EXPECT_EQ(Range(), std::pair(1.0, 3.0));
    EXPECT_EQ(graph.GetSeries(0)->GetMax(), nullptr);
  }
}

// The drawing area is 600 x 400.
TEST_F(Graphs, PlaceDotsLinksAndBars) {
  Draw({0, 100, Missing, 50});
  Draw({25, 50, 75, 100}, 1);
  const Series& line = *graph.GetSeries(0);
  ASSERT_EQ(line.ValueElements().size(), 3u);
  ASSERT_EQ(line.LinkElements().size(), 1u) << "the gap breaks the line on both sides";
  // Four values stand 200 apart. The link from (0, 0) to (200, 400) has its middle at (100, 200),
  // is about 447 long and rises at atan(400 / 200), or 63.43 degrees.
  const Engine::Rect& link = Engine::Rect::Of(*line.LinkElements()[0]);
  EXPECT_EQ(link.AnchoredPosition(), Vector2(100, 200));
  EXPECT_EQ(link.Width(), 447);
  EXPECT_NEAR(link.Rotation(), 63.43, 0.01);
  // The value 75 in a range of 0 to 100 takes three quarters of the height of 400.
  EXPECT_EQ(Engine::Rect::Of(*graph.GetSeries(1)->ValueElements()[2]).Height(), 300);
  EXPECT_EQ(Engine::ReadText(*graph.GetSeries(1)->GetMax()->Object()), "100");

  line.GetMax()->SetLabelManually("Best");
  // The card grows by 300 and so does the drawing area, to 900. The step becomes 300, which is
  // where the second value now stands; its manual label has to survive this.
  Engine::Rect::Of(card).SetWidth(1156);
  game.Frames(1);
  EXPECT_EQ(Engine::Rect::Of(*line.GetMax()).AnchoredPosition(), Vector2(300, 400));
  EXPECT_EQ(Engine::ReadText(*line.GetMax()->Object()), "Best");
}

TEST_F(Graphs, RedrawTheOtherSeriesOnlyWhenTheRangeMoves) {
  Draw({0, 100});
  // The reference turns false once its element is destroyed, which shows whether series 0 was
  // rebuilt.
  const Ref<SeriesValueElement> dot = graph.GetSeries(0)->GetMax();
  Draw({10, 20}, 1);
  EXPECT_TRUE(dot);
  // 200 lies outside the range so far, so series 0 is rebuilt, and its 100 now stands at half the
  // height.
  Draw({10, 200}, 1);
  EXPECT_FALSE(dot);
  EXPECT_EQ(Engine::Rect::Of(*graph.GetSeries(0)->GetMax()).AnchoredPosition().y, 200);
}

TEST_F(Graphs, SayWhatTheyCannotDo) {
  graph.SetHorizontalAxisTicksLabels({"a", "b", "c", "d", "e"});
  game.ExpectError("same size as the number of ticks");
  graph.SetHorizontalAxisTicksLabels({"1", "2", "3", "4", "5", "6"});
  // Six labels for five ticks are refused as a whole, and the earlier ones stay.
  EXPECT_EQ(Engine::ReadText(*card.FindBelow("X")), "a b c d e");

  Draw({1, 2}, 1);
  game.ExpectError("only allowed in manual mode");
  graph.GetSeries(1)->GetMax()->SetLabelManually("Best");
  graph.Clear();
  // After Clear the same call that drew series 1 before is refused.
  game.ExpectError("Series Index out of bound: 1");
  Draw({1, 2}, 1);

  // A single tick has no step to the next one; it stands at the minimum, 7.
  style.VerticalAxis.NTicks = 1;
  graph.Init();
  Draw({7, 9});
  EXPECT_THAT(graph.GetVerticalAxisTicksValue(), ElementsAre(7));
}

TEST(GraphLabels, FollowTheirFormat) {
  GameTest game;
  using enum ValueFormattingType;
  // Personalized applies the format to the exact number, and an empty format writes it plainly.
  // SmartPersonalized rounds to 1235 before it fills in the format, while Smart and None ignore
  // the format.
  const std::tuple<ValueFormattingType, const char*, const char*> cases[] = {{Personalized, "{0:0.00}", "1234.57"},
                                                                             {Personalized, "", "1234.567"},
                                                                             {Personalized, "${0:N1}", "$1,234.6"},
                                                                             {Personalized, "{0:#,0.#}", "1,234.6"},
                                                                             {SmartPersonalized, "{0} km", "1235 km"},
                                                                             {Smart, "{0:0.00}", "1235"},
                                                                             {None, "{0:0}", "1234.567"}};
  for (const auto& [type, format, text] : cases) EXPECT_EQ(ValueFormatter().FormatValue(1234.567, type, format), text);
}

}  // namespace
