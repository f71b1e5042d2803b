/*
 * Checks, mostly by tables, what text or visibility views derive from a model. The first test
 * shows a whole demo page filled from its sample, the others place a few views below a ModelHolder
 * and hand it a model. Raw supplies values that are zero, negative or absent, to show what a view
 * writes when nothing useful is known. After a model is set, two frames pass before the result is
 * read.
 */
#include <gmock/gmock.h>

#include "engine/ui/Reading.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Currency.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/Doors.h"
#include "game/ui/navigation/NamedAnimator.h"
#include "game/ui/recycler/ListItems.h"
#include "game/ui/rewards/ParticleHelpers.h"
#include "game/ui/views/Appliers.h"
#include "game/ui/views/ElementWithParticlesView.h"
#include "game/ui/views/Samples.h"
#include "game/world/models/Day.h"
#include "game/world/models/Seats.h"
#include "game/world/records/Airports.h"
#include "tests/support/GameTest.h"

namespace {

using EmojiConstants::WithEmoji;

TEST(ViewsDemo, EveryViewFindsItsEntryAndWritesIt) {
  GameTest game;
  game.Server().Answer("/images/", Engine::Picture(3, 2).ToPng());
  ShowLayoutWithSample("ui/demo/views");
  game.Frames(10);
  const Object& page = *Engine::FindFirst<ModelHolder>()->Object();
  const std::string dollars(EmojiConstants::Dollars), alliance(EmojiConstants::AllianceDollars);
  // Near twins have formats of their own: one rank view writes "1234." and the other "1,234.", one
  // distance has a space before its unit and the other has none. Do not merge them without
  // changing the expected texts.
  for (const auto& [view, text] : std::initializer_list<std::pair<std::string, std::string>>{
           {"AircraftModelFullNameTextView", "Airbus A320-200..."},
           {"AlliancesPreferredLanguageTextView", "Français"},
           {"AlliancesAcronymAndNameTextView", "SKY -\nSkyline Partners"},
           {"IATADepartureArrivalTextView", "CDG / JFK"},
           {"AlliancesVisibilityTextView", "Public"},
           {"AlliancesDailyTaxTextView", alliance + "12,000"},
           {"DistanceTextView", "5835km"},
           {"ConsumptionTextView", "2.1 " + Translation("BaseTranslation/LitersPerPaxPerKM")},
           {"RoundTripAndSpeedTextView", "15h 15m (903km/h)"},
           {"ServiceFractionTextView", "3/10"},
           {"AlliancesRankTextView", "1234."},
           {"RankTextView", "1,234."},
           {"MonthlyIncidentsRatioTextView", WithEmoji("2%", EmojiConstants::AircraftWear)},
           {"AlliancesApplicationDateTextView", "Applied on 3/7/2024"},
           {"SimulatedDayTextView", "Simulated day: Wednesday"},
           {"CountdownTextView", "1d 03h"},
           {"FlightArrivalHoursTextView", "07:05"},
           {"FlightIATATextView", "CDG/JFK"},
           {"RemainingDemandTextView", "-64"},
           {"RangeTextView", "15,000 km"},
       }) {
    EXPECT_EQ(page.FindBelow(view)->FindBelow("Value")->Require<Engine::Label>().Text(), text) << view;
  }

  // The button has to be scrolled into view before it can be tapped.
  game.Player().ScrollTo("Hold");
  game.Tap("Hold");
  EXPECT_EQ(Engine::ReadText("LastAction"), "Let go");
  game.Tap("Tap", "SelectButton");
  EXPECT_EQ(Engine::ReadText("LastAction"), "Selected");
  game.Tap("Tap", "CancelActionButtonView");
  EXPECT_EQ(Engine::ReadText("LastAction"), "Cancelled");
}

// The defaults matter to the tests: a rank and a duration of 0, a route count of -1, empty
// optionals, a null territory and a nameless language all stand for values not yet known. Index is
// odd for the parity views.
struct Raw {
  int RangeKm = 6'100;
  float WearRate = 1.25f;
  SeatsModel SeatAmounts{1'200, 24};
  bool IsSimulated = false;
  int Rank = 0;
  int RoundTripMinutesDuration = 0;
  Models::AlliancesRoutesCount TotalRoutes{-1};
  std::optional<Models::Miles> Miles;
  std::optional<Models::Day> Day;
  Ptr<APIJSON::DUV_WORLD::Territory> Territory;
  Vudide::LocalizedString PreferredLanguage;
  ViewModels::StickerSize StickerSize = ViewModels::StickerSize::Rectangular;
  int Index = 3;
  std::string AnimationTrigger;
  std::string ImagePath;
  DateTime CountdownEndDate;
  ENTRIES(Raw, void, RangeKm, WearRate, SeatAmounts, IsSimulated, Rank, RoundTripMinutesDuration, TotalRoutes, Miles,
          Day, Territory, PreferredLanguage, StickerSize, Index, AnimationTrigger, ImagePath, CountdownEndDate)
};

struct ViewTablesTest : testing::Test {
  // Each call replaces root, so pointers taken from an earlier layout should not be used after it.
  // The holder sits on the root object, above the views it feeds.
  void Show(const std::string& views) { root = &game.ShowWritten("<object><ModelHolder/>" + views + "</object>"); }
  void Set(const AnyModel& model) {
    root->Require<ModelHolder>().SetModel(model);
    game.Frames(2);
  }
  std::string Text() const { return root->RequireDownward<Engine::Label>().Text(); }
  // Joins the names of the active direct children in layout order, so that one short string
  // describes the visibility of all of them.
  std::string Active() const {
    std::string names;
    for (const Object* child : root->Children()) names += child->Active() ? child->Name() : "";
    return names;
  }

  GameTest game;
  Object* root = nullptr;
};

TEST_F(ViewTablesTest, WriteRawAndMissingValues) {
  // Announced before the loop, because the language view reports the empty name as soon as Raw is
  // set.
  game.ExpectError("A preferred language without a name");
  struct Case {
    std::string view, atFirst, text;
  };
  const std::string computing = Translation("Data/Computing");
  for (const auto& [view, atFirst, text] : {
           Case{"<RangeTextView/>", "", "6100 km"},
           Case{"<WearRateTextView/>", "", "1.3%/100h"},
           Case{"<SeatTextView seat='Business'/>", "", "24"},
           Case{"<SeatTag/><RemainingDemandTextView/>", "", "-"},
           Case{"<RankTextView/>", "N/A", computing},
           Case{"<AlliancesTotalRoutesTextView/>", "N/A", computing},
           Case{"<RoundTripTextView/>", "N/A", "???"},
           Case{"<MilesTextView/>", "N/A", "N/A"},
           Case{"<SimulatedDayTextView/>", "N/A", "Simulated day: -"},
           Case{"<TerritoryFullNameTextView/>", "N/A", "N/A"},
           Case{"<AlliancesPreferredLanguageTextView/>", "N/A", "N/A"},
       }) {
    Show("<text>" + view + "</text>");
    EXPECT_EQ(Text(), atFirst) << view;
    Set(Make<Raw>());
    EXPECT_EQ(Text(), text) << view;
  }
}

TEST_F(ViewTablesTest, ShowWhatFitsTheModel) {
  Show(R"(<EmptyDataViewSwitcher emptyContainer="#e" notEmptyContainer="#n"/><object name="e"/><object name="n"/>
          <object name="m"><DisplayObjectView/></object>
          <object name="c"><SizeRelatedStickerDisplayer/></object>
          <object name="r"><SizeRelatedStickerDisplayer stickerSize="Rectangular"/></object>
          <object name="1"><GameObjectActivatorFunctionOfIndexParity activeIfOdd="true"/></object>
          <object name="2"><GameObjectActivatorFunctionOfIndexParity/></object>)");
  Set(Make<Raw>());
  // Raw counts as not empty (n), shows m, has a rectangular sticker (r) and the odd index 3 (1).
  EXPECT_EQ(Active(), "nmr1");
  Set({});
  // Without a model the empty container takes over and m and both stickers disappear. The parity
  // views keep their last state, so 1 is still there.
  EXPECT_EQ(Active(), "e1");
  Set(AnyModel::Of(Raw{.StickerSize = ViewModels::StickerSize::Circular, .Index = 0}));
  EXPECT_EQ(Active(), "nmc2");
}

TEST_F(ViewTablesTest, CountDownToTheLatestDate) {
  Show("<text><CountdownTextView/></text>");
  // The second date is nearer than the first and must replace it: "latest" means the last one set,
  // not the one furthest away. With 30.5 seconds to go, ten seconds later about 20.4 are left,
  // which may read as 20 or 21 depending on rounding.
  for (const int seconds : {4'000, 30}) {
    Set(AnyModel::Of(Raw{.CountdownEndDate = Single<ServerTime>().Time().AddSeconds(seconds + 0.5)}));
  }
  game.Seconds(10);
  EXPECT_THAT(Text(), testing::AnyOf("20s", "21s"));
}

TEST_F(ViewTablesTest, StartAndStopAnimations) {
  Show("<object template='ui/demo/pulse'><AnimationTriggerView/></object>");
  const auto& animator = root->RequireDownward<NamedAnimator>();
  // The empty trigger has to stop the animation, and the same trigger must be able to start it
  // again afterwards.
  for (const std::string trigger : {"Pulse", "", "Pulse"}) {
    Set(AnyModel::Of(Raw{.AnimationTrigger = trigger}));
    EXPECT_EQ(animator.IsPlaying("Pulse"), !trigger.empty());
  }
}

TEST_F(ViewTablesTest, HighlightTheMiddleOfAWidget) {
  Show("<image size='200 100' at='bottom left'><ElementWithParticlesView size='Big'/></image>");
  auto& view = root->RequireDownward<ElementWithParticlesView>();
  view.ShowParticules();
  // Until the door has a handler to make the particles, showing them does nothing.
  EXPECT_EQ(view.Object()->ChildCount(), 0) << "there are no guided tours";

  // The handler lasts as long as root does. The object it returns is already a child of the view's
  // object, which is why the child count can reveal it.
  Doors::MakeHighlightParticles.Open(root->Lifetime(), [](Object& parent) {
    Object* particles = Object::New("Sparkles", &parent);
    particles->Add<Engine::ParticleSet>();
    particles->Add<RenderQueueModifier>();
    return particles;
  });
  view.ShowParticules();
  view.ShowParticules();
  // Showing twice must still give one set of particles. It lies at half of 200 by 100, measured
  // from the bottom left corner.
  ASSERT_EQ(view.Object()->ChildCount(), 1);
  EXPECT_EQ(Engine::Rect::Of(*view.Object()->Child(0)).LocalPosition(), Vector3(100, 50));
  view.HideParticules();
  EXPECT_EQ(view.Object()->ChildCount(), 0);
}

}  // namespace
