/*
 * Follows popups from their builder to the screen and away again: their buttons, the ways to close
 * them, their queue and their contents. The fixture first shows a button named Behind, which tells
 * whether a dialog blocks what lies under it. Handlers write notes, and a check reads and clears
 * them, so it covers just what has happened since the previous one. Popups of one model wait for
 * each other, while one of another model comes on top. Opening and closing take time, which is why
 * the tests wait before they look at the stack.
 */
#include "engine/ui/Reading.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/HighlanderCanvas.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/dialogs/PopupAnimations.h"
#include "game/ui/dialogs/ReadyMadePopups.h"
#include "game/ui/rewards/CurrencyParticles.h"
#include "tests/game/ui/navigation/TestScreens.h"

namespace {

using Popups::PostActionBehaviour;
using Vudide::LocalizedString;

LocalizedString Text(std::string text) { return LocalizedString::FromText(std::move(text)); }

struct DialogTest : TestScreens {
  DialogTest() { behind = &Show("<button name='Behind' at='top left 20 20' text='Buy'/>"); }

  // Builds a popup without showing it; its Yes button notes the title. The title is captured as a
  // pointer, so it has to outlive the popup, as a string literal does.
  Popups::BasicBuilder Ask(const char* title, PopupModel& model = PopupModels::Instance().ConfirmationModel()) {
    return Popup::Create(model).SetTitle(Text(title)).SetPositiveButton(Text("Yes"), [this, title] { Note(title); });
  }
  void Note(const std::string& what) { happened += what + " "; }
  // Reading empties the notes, so a second call in a row returns an empty string.
  std::string Happened() { return std::exchange(happened, ""); }

  static bool IsOnScreen(std::string_view text) { return Contains(Engine::DescribeScreen(), text); }
  // A target without a problem can be tapped; one that a dialog covers or that is disabled names
  // its problem instead.
  static bool CanReach(std::string_view what) { return Engine::FindTarget(what).problem.empty(); }
  // Counts the elements on the main stack, which popups join while they are open.
  std::size_t InStack() { return Engine::FindAsset<ScreenStack>("ui/navigation/main")->Elements().Count(); }

  std::string happened;
  Engine::Object* behind = nullptr;
};

TEST_F(DialogTest, ComesAsksAndGoes) {
  Ask("Leave?").SetNegativeButton(Text("No")).OnDestroyed([this] { Note("gone"); }).Show();
  game.WaitFor("Leave?");
  EXPECT_FALSE(CanReach("Behind"));
  EXPECT_TRUE(CanReach("No"));
  game.Tap("Yes").Seconds(0.5);
  // The order of the notes is part of the check: the button's action runs before the popup is
  // destroyed.
  EXPECT_EQ(Happened(), "Leave? gone ");
  EXPECT_EQ(InStack(), 0u);
  EXPECT_TRUE(CanReach("Behind"));
  EXPECT_EQ(HighlanderCanvas::Instance()->Popups()->ChildCount(), 0);
}

TEST_F(DialogTest, ShowsOnlyTheButtonsThatHaveAText) {
  Popup::Create(PopupModels::Instance().ErrorModel()).SetTitle(Text("Hello")).SetNeutralButton(Text("Later")).Show();
  game.WaitFor("Later");
  for (const char* name : {"Neutral", "Negative"}) EXPECT_FALSE(IsOnScreen(Format("[{0}]", name)));
}

TEST_F(DialogTest, StaysOpenWhenItsButtonSaysSo) {
  // This form of handler decides by its result. The first tap makes asked 1, which is below 2, so
  // the popup stays; the second makes it 2 and closes it.
  int asked = 0;
  Popup::Create(PopupModels::Instance().ConfirmationModel())
      .SetTitle(Text("Name"))
      .SetPositiveButton(
          Text("Save"),
          [&](Popup&) { return ++asked < 2 ? PostActionBehaviour::DoNothing : PostActionBehaviour::Close; })
      .Show();
  game.WaitFor("Name").Tap("Save").Seconds(0.5);
  EXPECT_TRUE(IsOnScreen("Name"));
  game.Tap("Save").WaitUntilGone("Name");
}

TEST_F(DialogTest, OneThatItsButtonOpensOutlastsIt) {
  Popup::Create(PopupModels::Instance().ConfirmationModel())
      .SetTitle(Text("First"))
      .SetPositiveButton(Text("Go on"), [this] { Ask("Second", PopupModels::Instance().ErrorModel()).Show(); })
      .Show();
  game.WaitFor("First").Tap("Go on").Seconds(2);
  EXPECT_FALSE(IsOnScreen("First"));
  EXPECT_EQ(InStack(), 1u);
  game.Tap("Yes").Seconds(1);
  EXPECT_EQ(Happened(), "Second ");
  EXPECT_TRUE(CanReach("Behind"));
}

TEST_F(DialogTest, KeepsNoRowForATitleThatItLacks) {
  // Shows a popup, measures its card once it has come to rest and closes it again. Each call
  // cleans up after itself, so it doesn't matter which side of the subtraction below is evaluated
  // first.
  const auto heightWith = [this](const char* title) {
    Ask(title).SetMessage(Text("Sure?")).Show();
    game.WaitFor("Sure?").Seconds(1);
    const float height = Engine::Rect::Of(*HighlanderCanvas::Instance()->Popups()->FindBelow("Card")).Size().y;
    game.Tap("Yes").Seconds(1);
    return height;
  };
  // An empty title has to take its whole row away, so the card with a title is at least 88 higher.
  EXPECT_GE(heightWith("Leave") - heightWith(""), 88);
}

// ---------------------------------------------------------------- Ways out

TEST_F(DialogTest, TheBackKeyAndTheCrossCloseIt) {
  ScreenStack& stack = *Engine::FindAsset<ScreenStack>("ui/navigation/main");
  Ask("One").Show();
  game.WaitFor("One");
  // Stands for the back key, which takes the last element off the stack.
  stack.PopLast();
  game.WaitUntilGone("One").Seconds(0.5);
  Ask("Two").Show();
  game.WaitFor("Two").Tap("Close").WaitUntilGone("Two").Seconds(0.5);
  Ask("Three").SetCancellable(false).Show();
  game.WaitFor("Three");
  EXPECT_FALSE(IsOnScreen("[Close]"));
  // A popup that can't be cancelled has no cross and also refuses the back key.
  EXPECT_EQ(stack.PopLast(), Virazaz::Navigation::PopLastResult::NotAllowed);
  // Neither the back key nor the cross may count as an answer, so Yes has noted nothing.
  EXPECT_EQ(Happened(), "");
}

TEST_F(DialogTest, ATouchBesideItClosesItOrLeavesTheScreenBlocked) {
  Ask("One").Show();
  game.WaitFor("One").Tap("InputBlocker").WaitUntilGone("One").Seconds(0.5);
  Ask("Two").SetCloseOnBackgroundClick(false).Show();
  // The second tap makes sure that the blocker is still there after the first one was ignored.
  game.WaitFor("Two").Tap("InputBlocker").Seconds(0.5).Tap("InputBlocker").Seconds(0.5);
  EXPECT_TRUE(IsOnScreen("Two"));
  EXPECT_FALSE(CanReach("Behind"));
}

TEST_F(DialogTest, ADoubleTapOnWhatOpensItNeitherAnswersNorClosesIt) {
  Ask("First").Show();
  game.WaitFor("First").WaitForRest();
  // Remembers where Yes lies, in design coordinates, while a popup of the same model is at rest.
  // The loop below needs this place before its own popup is there.
  const Engine::Vector2 yes = game.Player().InDesign(Engine::FindTarget("Yes").place);
  game.Tap("Yes").Seconds(1);
  // Throws away the note of the first popup, which would otherwise turn up in the checks below.
  Happened();

  Lifetime listening;
  // The button fills the screen, so a touch at either place opens the popup.
  Show("<button at='fill' text='Open'/>").Require<Engine::Button>().Clicked().Add(listening, [this] {
    Ask("Sure?").Show();
  });
  // The second touch of the pair comes while the popup opens. At the first place it could press
  // Yes, at the second it could close the popup from the background; neither may happen.
  for (const Engine::Vector2 place : {yes, Engine::Vector2(100, 100)}) {
    game.Player().Touch(place);
    game.Player().TouchNow(place);
    game.Seconds(1);
    EXPECT_TRUE(IsOnScreen("Sure?"));
    EXPECT_EQ(Happened(), "");
    game.Tap("Close").Seconds(1);
  }
}

TEST_F(DialogTest, ACloseActionOfItsOwnDecides) {
  // The action replaces the closing. It only writes a note, so the popup stays and goes on
  // blocking the screen.
  Ask("One").OverrideCloseAction([this](ScreenElement&) { Note("stays"); }).Show();
  game.WaitFor("One").Tap("InputBlocker").Seconds(0.5);
  EXPECT_EQ(Happened(), "stays ");
  EXPECT_TRUE(IsOnScreen("One"));
  EXPECT_FALSE(CanReach("Behind"));
}

// ---------------------------------------------------------------- Several

TEST_F(DialogTest, TwoOfOneModelComeOneAfterTheOther) {
  Ask("First").Show();
  Ask("Second").Show();
  // The builder is kept so that its popup can be withdrawn while it waits. It then never appears,
  // and the notes end with the second.
  auto third = Ask("Third");
  third.Show();
  game.WaitFor("First");
  EXPECT_FALSE(IsOnScreen("Second"));
  third.Close();  // before its turn
  game.Tap("Yes").WaitFor("Second").Tap("Yes").Seconds(1);
  EXPECT_EQ(Happened(), "First Second ");
  EXPECT_EQ(InStack(), 0u);
}

TEST_F(DialogTest, ALogoutForgetsThoseThatWait) {
  Ask("First").Show();
  Ask("Second").Show();
  // The logout drops the second popup from the queue but leaves the first to be answered. Had the
  // second stayed, it would be on the stack after Yes. The third shows that the queue still works.
  Connection::LogoutSubject().Next();
  game.WaitFor("First").Tap("Yes").Seconds(1);
  EXPECT_EQ(InStack(), 0u);
  Ask("Third").Show();
  game.WaitFor("Third");
}

TEST_F(DialogTest, AHandlerMayAskAgainWithTheSameModel) {
  Popup::Create(PopupModels::Instance().ConfirmationModel())
      .SetTitle(Text("Sure?"))
      .SetPositiveButton(Text("Yes"), [this] { Ask("Really?").Show(); })
      .Show();
  game.WaitFor("Sure?").Tap("Yes").WaitFor("Really?").Tap("Yes").Seconds(0.5);
  EXPECT_EQ(Happened(), "Really? ");
}

TEST_F(DialogTest, ACoveredOneIsThereAgainAfterwards) {
  Ask("Below").Show();
  game.WaitFor("Below");
  // Another model doesn't queue: this popup hides the one below, which comes back with its button
  // working once this one is answered.
  Ask("Above", PopupModels::Instance().ErrorModel()).Show();
  game.WaitFor("Above");
  EXPECT_FALSE(IsOnScreen("Below"));
  game.Tap("Yes").WaitFor("Below").Tap("Yes").Seconds(0.5);
  EXPECT_EQ(Happened(), "Above Below ");
}

TEST_F(DialogTest, CallsThatTimeOutTogetherAllGetTheirQuestion) {
  int answers = 0;
  const auto call = [&] {
    // Each call owns a counter that is shared by its subscriptions. The first try makes it 1 and
    // fails with a timeout; the retry makes it 2 and yields a value.
    return Defer([tries = std::make_shared<int>(0)]() -> Observable<int> {
      return ++*tries == 1 ? Fail<int>(Engine::TimeoutException()) : Just(1);
    });
  };
  Lifetime screen;
  call() | SubscribeWithDefaultErrorAndRetryPopup(screen, [&] { ++answers; });
  call() | SubscribeWithDefaultErrorAndRetryPopup(screen, [&] { ++answers; });
  // Both calls have failed by now, but their questions come one after the other. One tap repeats
  // one call, so the answers go to 1 and then to 2.
  game.WaitFor("Try again").Tap("Try again").Seconds(0.5);
  EXPECT_EQ(answers, 1);
  game.WaitFor("Try again").Tap("Try again").Seconds(0.5);
  EXPECT_EQ(answers, 2);
  EXPECT_FALSE(IsOnScreen("Try again"));
}

// ---------------------------------------------------------------- What is in it

TEST_F(DialogTest, APictureGivenAsSuchWinsOverItsAddress) {
  const Ref picture = Engine::FindSprite("flag/FR");
  Popup* popup =
      Popup::CreateReward(Popups::RewardPopupType::BigReward).SetImage(picture).SetImageFromURI("common/x.png").Show();
  const auto& image = *popup->Object()->FindBelow("Picture")->Get<Engine::Image>();
  EXPECT_EQ(image.Sprite(), picture.Get());
  EXPECT_EQ(game.Server().Count("x.png"), 0);
}

TEST_F(DialogTest, ASizeNeedsAPartThatCanHaveIt) {
  Popup* popup = Ask("One").OverrideSize(700, 500).Show();
  game.Frames(2);
  const Vector2 size = Engine::Rect::Of(*popup->Object()->FindBelow("Card")).Size();
  EXPECT_EQ(size, Vector2(700, 500));
}

TEST_F(DialogTest, ParticlesStartAtTheirMarkWhenItCloses) {
  std::vector<Particles::UIParticlesParameters> prepared;
  Lifetime doors;
  // The door opens before the popup is shown, because Show itself hands over the particles: they
  // are checked below before a frame has passed.
  Doors::PrepareCurrencyParticles.Open(doors, [&](const auto& parameters, bool) { prepared = parameters; });
  Doors::EmitCurrencyParticles.Open(doors, [this] { Note("flies"); });
  const Vector3 elsewhere{1, 2, 0};
  Popup::CreateReward(Popups::RewardPopupType::SmallReward)
      .SetTitle(Text("Yours"))
      .SetPositiveButton(Text("Collect"))
      .SetParticlesAtClose({{CurrencyType::Dollars, 5}, {CurrencyType::TravelCards, 1, elsewhere}})
      .Show();
  ASSERT_EQ(prepared.size(), 2u);
  // The first entry named no start and was given one; the second keeps the place it asked for.
  EXPECT_TRUE(prepared[0].StartPosition);
  EXPECT_EQ(prepared[1].StartPosition, elsewhere);
  game.WaitFor("Collect");
  // Showing the popup only prepares the particles; they are emitted when it closes.
  EXPECT_EQ(Happened(), "");
  game.Tap("Collect").Seconds(0.5);
  EXPECT_EQ(Happened(), "flies ");
}

TEST_F(DialogTest, WhatIsMissingIsCalledByItsName) {
  using Missing = MissingResourcePopupBuilderScriptable;
  struct Case {
    CurrencyType type;
    const char* title;
    const char* category;
  };
  // Tickets have no wording of their own here: they share the title with ZURedod and the category
  // with Dollars.
  for (const Case& one : {Case{CurrencyType::Dollars, "Not enough dollars", "Workshop"},
                          Case{CurrencyType::ZURedod, "Not enough coins", "ZuRedod"},
                          Case{CurrencyType::TravelCards, "Not enough travel cards", "TravelCards"},
                          Case{CurrencyType::AllianceDollars, "Not enough alliance dollars", "Workshop"},
                          Case{CurrencyType::Tickets, "Not enough coins", "Workshop"}}) {
    EXPECT_EQ(Translation(Missing::GetTitleKeyFromResource(one.type)), one.title);
    EXPECT_EQ(Missing::GetCategoryName(one.type), one.category);
  }
  Lifetime doors;
  Doors::OpenShop.Open(
      doors, [this](const std::string& category, int offer, bool) { Note(Format("{0} {1}", category, offer)); });
  Popup::CreateMissingResource(1500, CurrencyType::AllianceDollars).Show();
  game.WaitFor("You are short of").Tap("Get more").WaitUntilGone("Get more");
  EXPECT_EQ(Happened(), "Workshop -1 ");
}

TEST_F(DialogTest, TheHeaderAlwaysClosesInFromTwiceItsWidth) {
  Engine::Object& popup = Show(
      "<object><BaseInformationPopupVisual popupRectTransform='#Box' popupHeaderTitleRectTransform='#Bar' "
      "backgroundFadeImage='#Back' closeButton='#Cross' headerTitleText='#Title'/>"
      "<image name='Back'/><group name='Cross'/><object name='Box' size='400 300'><object name='Bar' size='100 10'/>"
      "<text name='Title' text='Help'/></object></object>");
  auto& visual = *popup.Get<BaseInformationPopupVisual>();
  const auto width = [&] { return Engine::Rect::Of(*popup.FindBelow("Bar")).Width(); };
  visual.ClosePopup();
  // Closing twice must not double the width twice: the bar goes from 100 to 200 and not to 400.
  // Opening then brings it back to 100.
  visual.ClosePopup();
  EXPECT_FLOAT_EQ(width(), 200);
  visual.OpenPopup(true);
  game.Seconds(0.4);
  EXPECT_FLOAT_EQ(width(), 100);
  EXPECT_FLOAT_EQ(popup.FindBelow("Title")->Get<Engine::Label>()->Alpha(), 1);
}

TEST(UIParticlesParametersTest, AreWrittenWithWhatTheyLack) {
  // The end position is missing, so nothing is written after its equals sign.
  EXPECT_EQ(Particles::ToString({CurrencyType::Tickets, 3, Vector3(1, 2.5f, 0)}),
            "UIParticlesParameters { Type = Tickets, Amount = 3, StartPosition = 1 2.5 0, EndPosition =  }");
}

TEST(HighlanderCanvasTest, ThereIsOneAndItStays) {
  GameTest game;
  HighlanderCanvas* canvas = HighlanderCanvas::Instance();
  ASSERT_TRUE(canvas);
  game.AddAsset("scenes/Other", "<scene/>");
  // Loading another scene must neither destroy the canvas nor add a second one, so the same
  // pointer is expected afterwards.
  game.Game().Scenes().Load("Other");
  game.Frames(3);
  EXPECT_EQ(HighlanderCanvas::Instance(), canvas);
  EXPECT_EQ(Engine::FindAll<HighlanderCanvas>(true).size(), 1u);
}

}  // namespace
