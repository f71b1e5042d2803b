// Where a step speaks, what it says, and what it points at.
#include <gmock/gmock.h>

#include "engine/ui/ScrollView.h"
#include "game/tutorials/funnels/FunnelHighlight.h"
#include "game/tutorials/funnels/FunnelTexts.h"
#include "game/ui/shared/PriceAlterable.h"
#include "tests/game/tutorials/funnels/FunnelTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Shows a funnel's bubbles in the real scene. Say plays one step of a funnel and names the place
// its bubble took, so that a test can compare places without handling the manager.
struct Bubbles : FunnelTest {
  Bubbles() {
    Put("tutorials/funnels/scene", 55);
    Answer("/terminate", APIJSON::GUIDED_TOUR::FunnelTerminateResponse());
  }

  // The bubble that is there; empty when none is, or several are.
  static std::string Place() {
    std::vector<std::string> places;
    for (const char* place : {"TopLeft", "TopRight", "Left", "Right", "BottomLeft", "BottomRight"}) {
      const auto bubble = Engine::FindTarget(place);
      // A bubble's object may be there while it is hidden, so only an active Content counts as
      // speaking.
      if (bubble.object && bubble.object->FindBelow("Content")->Active()) places.emplace_back(place);
    }
    // Two bubbles at once give a joined text such as "Left Right". It equals no single place, so a
    // comparison with one fails.
    return Join(places, " ");
  }
  std::string Say(Funnel funnel) {
    manager.StartFunnel(funnel, 1);
    game.Frames(6);
    std::string place = Place();
    manager.ExitFunnel();
    game.Frames(3);
    // Checked on each call, so the next one starts from a screen without bubbles and can't pick up
    // an old one.
    EXPECT_EQ(Place(), "");
    return place;
  }
};

TEST_F(Bubbles, StandWhereTheServerWantsThemElseWhereTheyCoverNothing) {
  Funnel funnel = FunnelOf(2);
  // Changes the captured funnel in place; each call overwrites the position left by the call
  // before.
  const auto placed = [&](const char* position) {
    funnel.steps[0].message = "Here";
    funnel.steps[0].dialogPosition = position;
    return Say(funnel);
  };
  EXPECT_EQ(placed("Right"), "Right");
  // Places are matched to the letter, and a wrong one brings no bubble at all instead of falling
  // back to a free corner.
  EXPECT_EQ(placed("right"), "") << "There is no such place";
  EXPECT_EQ(placed(""), "BottomLeft");

  // The widget fills the corner where the bubble stood a moment ago. With nothing else changed,
  // the same empty position now leads to the other side.
  Object& aim = game.ShowWritten(R"(<object name="Aim" at="bottom left" size="300"/>)");
  Single<FunnelHighlightedWidgetStorage>().StoreWidget(Engine::Rect::Of(aim));
  EXPECT_EQ(placed(""), "BottomRight");
}

TEST_F(Bubbles, WriteTheirTextWhileItIsReadAndKnowTheFiguresOfTheAirline) {
  // One stored figure has to replace both places where the word occurs.
  Single<FunnelDataToDisplayStorage>().Store("#N", "12");
  Funnel funnel = FunnelOf(2);
  funnel.steps[0].message = "You have #N aircraft and #N hubs and you are glad of all of them";
  funnel.steps[0].dialogPosition = "Left";
  manager.StartFunnel(funnel, 1);
  game.Seconds(1.2);
  const auto& text = Engine::FindTarget("Left").object->FindBelow("Text")->Require<Engine::Label>();
  EXPECT_EQ(text.PlainText(), "You have 12 aircraft and 12 hubs and you are glad of all of them");
  // The finished text has 64 characters, so after 1.2 seconds about half of it is written. The
  // margin of 8 still excludes an empty text as well as a whole one.
  EXPECT_NEAR(text.VisibleCharacters(), 32, 8);
  game.TapNow("Skipper");
  // After the tap the label reports -1 instead of a count such as 64: the writing no longer holds
  // anything back.
  EXPECT_EQ(text.VisibleCharacters(), -1);
}

TEST_F(Bubbles, KeepAWordWithoutAFigure) {
  // The missing figure is reported as an error, yet the text comes back unchanged, with the full
  // stop behind the word.
  game.ExpectError("Couldn't find data for key #HIRING_COST");
  EXPECT_EQ(TeachingFunnelUtils::ReplaceFunnelTextWithLocalData("It costs #HIRING_COST."), "It costs #HIRING_COST.");
}

TEST_F(Bubbles, LeadOnWhenTheyAreTapped) {
  Funnel funnel = FunnelOf(2);
  for (Step& step : funnel.steps) {
    step.message = "Tap me";
    // Takes the place of a button's key, so that the bubble itself ends the step.
    step.endStepTrigger = "Bubble";
    step.dialogPosition = "Left";
  }
  manager.StartFunnel(funnel, 1);
  UntilArmed();
  // Empties the record, so that the next reading holds only what the tap has caused.
  Said();
  game.TapNow("Tap me");
  game.Seconds(1);
  EXPECT_THAT(Said(), ElementsAre("shown 2"));
  UntilArmed();
  game.TapNow("Tap me");
  game.Seconds(1);
  // The second step was the last, so its tap ends the funnel instead of showing another step.
  EXPECT_THAT(Said(), ElementsAre("ready 2", "Ending"));
}

TEST_F(Bubbles, OfferToSkipOnlyAFirstStepThatMayBeSkipped) {
  Funnel funnel = FunnelOf(2);
  for (const bool canBeSkipped : {false, true}) {
    funnel.canBeSkipped = canBeSkipped;
    manager.StartFunnel(funnel, 1);
    game.Frames(6);
    // Even a funnel that may be skipped doesn't offer it at once, only when the step is armed.
    EXPECT_FALSE(CanRead("Skip this lesson"));
    UntilArmed();
    EXPECT_EQ(CanRead("Skip this lesson"), canBeSkipped);
    manager.NextStep();
    UntilArmed();
    // The second step never offers it, though canBeSkipped is still set in the second round.
    EXPECT_FALSE(CanRead("Skip this lesson"));
    manager.ExitFunnel();
  }
}

// ---------------------------------------------------------------- What a step does to its screen

class TaughtShop : public Component, public TeachingFunnels::IPriceAlterable {
 public:
  void SetPrice(std::int64_t newPrice) override { price = newPrice; }
  // The usual price differs from both prices the events set, 0 and 1200, so a reset can be told
  // from a price that merely stayed.
  void ResetPrice() override { price = 500; }
  std::int64_t price = 500;
  FIELDS(TaughtShop, Component)
};
COMPONENT(TaughtShop)

struct ScreenEvents : FunnelTest {
  ScreenEvents() {
    // The views take an asset as their key, and an event finds them by that asset's value: "Price"
    // reaches the view with elements/price.
    game.AddAsset("elements", R"(<assets>
      <StringVariable name="price" value="Price"/><StringVariable name="a" value="A"/><StringVariable name="b" value="B"/>
      <StringVariable name="list" value="List"/>
    </assets>)");
  }
  // Each step has one event.
  void Begin(const std::vector<APIJSON::GUIDED_TOUR::ScreenEvent>& events) {
    // One step more than there are events. After the last event's step the funnel can still go on
    // to a step without any.
    Funnel funnel = FunnelOf(static_cast<int>(events.size()) + 1);
    for (std::size_t i = 0; i < events.size(); ++i) funnel.steps[i].screenEvents = {events[i]};
    manager.StartFunnel(funnel, 1);
    game.Frames(5);
  }
  void GoOn() {
    manager.NextStep();
    game.Frames(5);
  }
};

TEST_F(ScreenEvents, APriceHoldsUntilItsFunnelEnds) {
  const TaughtShop& shop =
      game.ShowWritten(R"(<object><TaughtShop/><AlterPriceScreenEventView key="elements/price"/></object>)")
          .Require<TaughtShop>();
  // "free" makes the price 0 and a number sets it. "cheap" is neither, and "Other" names no view
  // here, so 1200 stays through steps 2 to 4 until the funnel ends.
  Begin({{"Price", "free"}, {"Price", "1200"}, {"Price", "cheap"}, {"Other", "free"}});
  EXPECT_EQ(shop.price, 0);
  for (int step = 2; step <= 4; ++step) {
    GoOn();
    EXPECT_EQ(shop.price, 1200) << step;
  }
  manager.ExitFunnel();
  EXPECT_EQ(shop.price, 500);
}

TEST_F(ScreenEvents, TheFirstOfSeveralHighlightsIsShownAndNoneOutlivesItsFunnel) {
  Object& both = game.ShowWritten(R"(<object name="Both">
    <object name="A"><FunnelHighlightedWidgetView key="elements/a"/></object>
    <object name="B"><FunnelHighlightedWidgetView key="elements/b"/></object>
  </object>)");
  const auto highlighted = [] {
    const Ref widget = Single<FunnelHighlightedWidgetStorage>().HighlightedWidget().Value();
    return widget ? widget->Object()->Name() : "";
  };
  // The third event belongs to B but is no highlight, so on that step B's frame has to go although
  // the funnel is still running.
  Begin({{"A", "highlight"}, {"B", "highlight"}, {"B", "other"}});
  EXPECT_EQ(highlighted(), "A");
  GoOn();
  EXPECT_EQ(highlighted(), "B");
  GoOn();
  EXPECT_EQ(highlighted(), "");
  manager.ExitFunnel();

  Begin({{"A", "highlight"}});
  manager.ExitFunnel();
  EXPECT_EQ(highlighted(), "");

  Begin({{"A", "highlight"}});
  // The widget goes while it is highlighted. No frame passes before the storage is asked, so it
  // must let go of the widget right away.
  both.FindBelow("A")->DestroyNow();
  EXPECT_EQ(highlighted(), "");
}

TEST_F(ScreenEvents, AListScrollsToItsEndInASecond) {
  const Object& list =
      game.ShowWritten(R"(<scroll name="List" size="200"><FunnelScrollAutoEventView key="elements/list"/>
    <column><object size="100 900"/></column></scroll>)");
  // The content is 900 high in a window of 200, so there is a way to scroll. The wait of 1.2
  // seconds leaves a little room beyond the one second.
  Begin({{"List", "scroll_auto", 1}});
  game.Seconds(1.2);
  EXPECT_NEAR(list.Require<Engine::ScrollView>().Place().y, 0, 0.01);
}

}  // namespace
