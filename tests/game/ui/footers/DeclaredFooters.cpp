/*
 * Checks the buttons of the footer as players and screens use them. A test loads a footer from
 * button layouts, listens to the buttons' static events and records in heard what they tell, then
 * taps, types or calls the buttons. Choices live in the buttons, so ComeBack saves them, replaces
 * the footer and hands them to the new buttons. The later tests use lists filled from records,
 * whose hubs and airports come from SmallWorld and whose routes come from a scripted server.
 */
#include <gmock/gmock.h>

#include "engine/ui/Proofreading.h"
#include "engine/ui/Reading.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/footers/FooterInput.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/inputs/AllRoutes.h"
#include "game/ui/popups/Footer.h"
#include "tests/game/ui/filters/SmallWorld.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct DeclaredFooter : testing::Test {
  DeclaredFooter() {
    game.Show("ui/popups/footer");
    Footer::ShowFooter(true);
  }

  void Load(std::initializer_list<const char*> layouts) {
    // The buttons appear in the order of the arguments, which is also their index in
    // CurrentFooterButtons.
    std::string items;
    for (const char* layout : layouts) items += Format(R"(<item button="{0}"/>)", layout);
    game.AddAsset("footers/test", "<FooterData><footerButtons>" + items + "</footerButtons></FooterData>");
    Footer::LoadFooter("test");
    game.Seconds(0.3);
  }
  // As a popup does that comes back to the front.
  void ComeBack() {
    // The choices must be read first, since loading another footer takes these buttons away.
    // Pointers to buttons found before this call must not be used after it.
    const Footer::Choices saved = Footer::CurrentChoices();
    Footer::LoadFooter("default");
    Footer::LoadFooter("test");
    Footer::ReloadFooter(saved);
    game.Frames(2);
  }
  void Pick(const char* button, const char* entry) { game.Tap(button).Tap(entry).Seconds(0.2); }
  void Hear(Signal<int>& event) {
    event.Add([this](int id) { heard.push_back(id); });
  }
  template <class T>
  void Hear(Signal<Ptr<T>>& event) {
    // A choice such as "All hubs" comes as a null record and is noted as -1.
    event.Add([this](const Ptr<T>& record) { heard.push_back(record ? record->id : -1); });
  }
  template <class Button>
  static std::vector<std::string> Offered() {
    std::vector<std::string> texts;
    // Reads the entries from the button itself, so the list need not be opened.
    for (const auto& item : Footer::Find<Button>()->List().items) texts.push_back(item.Text);
    return texts;
  }

  std::vector<int> heard;
  GameTest game;
};

TEST_F(DeclaredFooter, AListOffersAllButItsChoiceAndNeverFallsBackToTheFirst) {
  Load({"ui/footers/day"});
  Hear(FooterSelectDayButton::OnDayChanged());
  auto& day = *Footer::Find<FooterSelectDayButton>();
  // Monday, id 0, is the choice at the start and is left out, so the second day comes first.
  EXPECT_EQ(Offered<FooterSelectDayButton>().front(), "WeekDays/Day2");
  Pick("FooterDay", "Wednesday");
  // From here to the selection of 2 nothing changes the choice, so nothing is told: the list is
  // closed unused, the display refreshed and the same day selected.
  game.Tap("FooterDay").Tap("Arrow");
  day.RefreshDisplay();
  day.SetToday(2);
  // 9 is no day and leaves today at 2, which is why the label later reads as today in French.
  day.SetToday(9);
  day.SelectElementById(2, true);
  EXPECT_EQ(day.GetCurrentDataId(), 2);
  Single<Texts>().SetLanguage("French");
  game.Seconds(0.2);
  EXPECT_EQ(Engine::ReadText("FooterDay"), "Aujourd'hui");
  game.ExpectError("id 12");
  // An unknown id is reported as an error and the choice stays.
  day.SelectElementById(12, true);
  ComeBack();
  EXPECT_EQ(Engine::ReadText("FooterDay"), "Aujourd'hui");
  Pick("FooterDay", "Lundi");
  // Only the two picks are heard; neither the new language nor the return of the footer tells of a
  // day.
  EXPECT_THAT(heard, ElementsAre(2, 0));
}

TEST_F(DeclaredFooter, AResetTellsOfEachListThatWasElsewhere) {
  Load({"ui/footers/ownmode", "ui/footers/haul", "ui/footers/search"});
  Pick("FooterHaul", "All aircraft");
  // The list of own modes is opened and closed without a pick, so it is still where a reset would
  // put it.
  game.Type("FooterSearch", "jet").Tap("FooterOwnMode").Tap("Arrow");
  Hear(FooterSelectOwnModeButton::OnOwnModeChanged());
  Hear(FooterSwitchAircraftHaulButton::OnAircraftHaulTypeChanged());
  // An emptied search is noted as 100 to tell it from the ids.
  FooterSearchButton::OnSearchChanged().Add(
      [this](const std::string& text) { heard.push_back(text.empty() ? 100 : 0); });
  Footer::Enable(false, {});
  EXPECT_EQ(Engine::FindTarget("FooterHaul").problem, "disabled");
  // The search stays usable while the other buttons are disabled.
  EXPECT_EQ(Engine::FindTarget("FooterSearch").problem, "");
  Footer::ResetFooterButtons();
  // 9 is the haul's starting id and 100 the emptied search. The own mode has not moved and is
  // silent. The reset also enables the buttons again.
  EXPECT_THAT(heard, ElementsAre(9, 100));
  EXPECT_EQ(Engine::FindTarget("FooterHaul").problem, "");
}

TEST_F(DeclaredFooter, ACrowdedRowSharesItsWidth) {
  Load({"ui/footers/back", "ui/footers/search", "ui/footers/haul", "ui/footers/category", "ui/footers/line",
        "ui/footers/display"});
  EXPECT_THAT(Engine::Proofread(), IsEmpty());
  const Rectangle last = Engine::Rect::Of(*Footer::CurrentFooterButtons().back()).Bounds();
  // The last button must end inside the footer, so the six have to shrink instead of running over
  // its edge.
  EXPECT_LT(last.Right(), Footer::GetFooterRect()->Bounds().Right());
}

// What is found may cover what was tapped.
TEST_F(DeclaredFooter, ATapBesideTheSearchComesBeforeItsEnd) {
  Load({"ui/footers/search", "ui/footers/tab"});
  std::string happened;
  FooterSearchButton::OnSearchSubmitted().Add([&](const std::string& text) { happened += text + " "; });
  FooterSwitchCatButton::OnCategorySwitched().Add([&] { happened += "tap "; });
  game.Type("FooterSearch", "jet");
  // Tapping elsewhere ends the search, but its text is submitted after the tap has been told of;
  // the frames leave time for that.
  game.Tap("FooterTab").Frames(3);
  game.Type("FooterSearch", "prop");
  game.Player().PressKey(Engine::Key::Enter);
  game.Frames(2);
  EXPECT_EQ(happened, "tap jet prop ");
}

TEST_F(DeclaredFooter, ComesBackWithItsChoices) {
  game.AddAsset("test/second", R"(<object template="ui/footers/tab" name="Second" category="7"/>)");
  Load({"ui/footers/category", "ui/footers/search", "ui/footers/tab", "test/second"});
  Hear(FooterSwitchCatButton::OnCategorySwitched());
  // Selecting by code is not told of, so 7 from the tap on Second is the only id heard, even after
  // the return.
  FooterSwitchCatButton::SelectButton(0);
  Pick("FooterCategory", "Category 2 and below");
  game.Tap("Second").Type("FooterSearch", "jet");
  std::vector<std::string> searched;
  // Added after the typing, so that it hears just what the return of the footer submits.
  FooterSearchButton::OnSearchSubmitted().Add([&](const std::string& text) { searched.push_back(text); });
  ComeBack();
  EXPECT_THAT(searched, ElementsAre("jet")) << "a field that goes submits nothing, but does so when it is back";
  EXPECT_EQ(Engine::ReadText("FooterCategory"), "Category 2 and below");
  EXPECT_EQ(Engine::ReadText("FooterSearch"), "jet");
  const auto isSelected = [](int at) {
    return Footer::CurrentFooterButtons()[at]->Object()->Require<ButtonSelector>().IsSelected();
  };
  // Positions 2 and 3 are the two tabs in the order they were loaded.
  EXPECT_TRUE(!isSelected(2) && isSelected(3));
  EXPECT_THAT(heard, ElementsAre(7));
}

TEST_F(DeclaredFooter, ACategoryThatTheScreenSetsIsNotToldOf) {
  Load({"ui/footers/category"});
  Hear(FooterSelectCategoryButton::OnCategoryChanged());
  Footer::Find<FooterSelectCategoryButton>()->SelectCategory(18, true);
  EXPECT_EQ(Engine::ReadText("FooterCategory"), "Category 10");
  Pick("FooterCategory", "Category 1");
  // The 18 set by the screen changed the label but was not announced; only the player's pick is.
  EXPECT_THAT(heard, ElementsAre(1));
}

TEST_F(DeclaredFooter, TheLiveryOutlivesItsScreenButNotALogout) {
  Load({"ui/footers/livery"});
  Pick("FooterLivery", "Players' liveries");
  // The new button shows the livery again although no choices were handed over, so the selection
  // is kept outside the button.
  Footer::LoadFooter("test");
  game.Frames(2);
  EXPECT_EQ(Engine::ReadText("FooterLivery"), "Players' liveries");
  // Set only to show that the logout puts it back to -1.
  FooterSelectAircraftModelButton::SetReferenceAircraftID(4);
  Connection::LogoutSubject().Next();
  EXPECT_EQ(FooterSelectLiveryButton::LiverySelection(), 0);
  EXPECT_EQ(FooterSelectAircraftModelButton::ReferenceAircraftID(), -1);
}

TEST_F(DeclaredFooter, DurationsAreRangesOfSeconds) {
  using Duration = FooterSelectDurationButton::Duration;
  Load({"ui/footers/duration"});
  auto& button = *Footer::Find<FooterSelectDurationButton>();
  button.SelectElementById(3, true);  // nobody listens
  std::vector<std::optional<Duration>> ranges;
  FooterSelectDurationButton::OnDurationChanged().Add(
      [&](const std::optional<Duration>& range) { ranges.push_back(range); });
  // Leaving 3 for 1 is told of, the second 3 is not. 1 means up to 2 hours, 3 means 4 to 6 hours,
  // 8 means 14 to 100 hours, and 0 means no limit.
  for (const int id : {1, 3, 3, 8, 0}) button.SelectElementById(id, true);
  EXPECT_THAT(ranges, ElementsAre(Duration{0, 7200}, Duration{14400, 21600}, Duration{50400, 360000}, std::nullopt));
}

TEST(FooterIds, MeanWhatTheServerKnows) {
  using Book = FooterSelectAccountBookParametersButton;
  using Haul = FooterSwitchAircraftHaulButton::FilterId;
  std::string books, hauls;
  // 0 to 2 are the history and 3 to 5 the forecast, each by day, week and month. 6 falls back to
  // the first.
  for (int id = 0; id <= 6; ++id) books += Book::GetTypeAccountingBy(id) + " " + Book::GetPeriodByID(id) + ",";
  // 0 to 3 name the hauls and 4 to 7 repeat them for available aircraft only. Numbers outside the
  // known ids fall back to all hauls.
  for (int id = -1; id <= 10; ++id)
    hauls += Format("{0}{1} ", Haul::GetWebCategory(id), Haul::IsOnlyAvailable(id) ? "!" : "");
  EXPECT_EQ(
      books,
      "history daily,history weekly,history monthly,forecast daily,forecast weekly,forecast monthly,history daily,");
  EXPECT_EQ(hauls, "all_haul short middle long cargo short! middle! long! cargo! all_haul all_haul! all_haul ");
}

// ---------------------------------------------------------------- Lists of records

TEST_F(DeclaredFooter, CountriesComePageByPage) {
  Load({"ui/footers/country"});
  Hear(FooterSelectCountryButton::OnCountryChanged());
  auto& button = *Footer::Find<FooterSelectCountryButton>();
  EXPECT_TRUE(button.AddCountry(33, "France"));
  // An id that is already there is refused, and its first name stays.
  EXPECT_FALSE(button.AddCountry(33, "Gaul"));
  button.UpdateFilterValues();
  Pick("FooterCountry", "France");
  // Id 0 counts as no country: picking it is heard as -1.
  button.AddCountry(0, "Nowhere");
  button.UpdateFilterValues();
  ComeBack();
  EXPECT_EQ(Engine::ReadText("FooterCountry"), "France");
  Pick("FooterCountry", "Nowhere");
  EXPECT_THAT(heard, ElementsAre(33, -1));
}

TEST_F(DeclaredFooter, HubsAreNamedByTheirAirports) {
  SmallWorld::Install();
  Load({"ui/footers/hub"});
  Hear(FooterSelectHubButton::OnHubChanged());
  // The second hub carries an s of 2 in SmallWorld and is marked as a subsidiary.
  EXPECT_THAT(Offered<FooterSelectHubButton>(), ElementsAre("CDG", "ZRH (subsidiary)", "NCE"));
  Pick("FooterHub", "NCE");
  Pick("FooterHub", "All hubs");
  EXPECT_THAT(heard, ElementsAre(13, -1));
}

class TestModelsContainer : public ReactivePropertyContainer<APIJSON::AIRCRAFTS::ModelList> {
  TimeSpan RefreshDelay() const override { return {0, 15, 0}; }
  Observable<APIJSON::AIRCRAFTS::ModelList> FetchData() override {
    // Answers at once, so the offered models can be read right after the call. The answer is
    // unsorted and holds one model twice.
    return Just(Engine::FromJson<APIJSON::AIRCRAFTS::ModelList>(
        R"({"models":[{"id":2,"name":"B737"},{"id":1,"name":"a320"},{"id":2,"name":"B737"}]})"));
  }
};
ASSET(TestModelsContainer)

TEST_F(DeclaredFooter, ModelsAreOrderedAndTheReferenceIsChosen) {
  game.AddAsset("test/models", "<TestModelsContainer/>");
  game.AddAsset("test/model", R"(<object template="ui/footers/model" modelsContainer="test/models"/>)");
  Load({"test/model"});
  Hear(FooterSelectAircraftModelButton::OnModelChanged());
  FooterSelectAircraftModelButton::OnModelRequestFinished().Add([this] { heard.push_back(100); });
  Footer::Find<FooterSelectAircraftModelButton>()->LoadModels();
  // The double is gone, and case is ignored: by plain character codes B737 would come first.
  EXPECT_THAT(Offered<FooterSelectAircraftModelButton>(), ElementsAre("a320", "B737"));
  FooterSelectAircraftModelButton::SetReferenceAircraftID(2);
  Footer::Find<FooterSelectAircraftModelButton>()->LoadModels();
  Pick("FooterModel", "a320");
  ComeBack();
  EXPECT_EQ(FooterSelectAircraftModelButton::ReferenceAircraftID(), 1);
  Pick("FooterModel", "Any aircraft");
  // The first load only reports its end. The second chooses the reference 2 before it reports. The
  // pick gives 1, and unlike the day list this button tells of it again when it comes back.
  EXPECT_THAT(heard, ElementsAre(100, 2, 100, 1, 1, -1));
}

struct FooterRoutes : DeclaredFooter {
  FooterRoutes() {
    SmallWorld::Install();
    // No hub has this id, and an unknown hub narrows nothing: the first load offers the routes of
    // both hubs.
    FooterSelectLineButton::SetReferenceHubID(99);
    Load({"ui/footers/line"});
    Hear(FooterSelectLineButton::OnLineChanged());
    FooterSelectLineButton::OnLoadLineFinished().Add(
        [this](const ALL_ROUTES::AllRoutesResult& result) { statuses.push_back(result.status); });
  }
  void LoadRoutes() {
    Footer::Find<FooterSelectLineButton>()->LoadRoutes();
    game.Seconds(1);
  }
  std::vector<int> statuses;
};

TEST_F(FooterRoutes, AreAskedForOnceAndNarrowedToTheHub) {
  game.Server().Answer("/duv/route",
                       R"({"status":1,"lineList":[{"id":5,"h":11,"a1":1,"a2":2},{"id":6,"h":13,"a1":3,"a2":77}]})");
  LoadRoutes();
  // Airport 77 is unknown and shown as a question mark; the route is still offered.
  EXPECT_THAT(Offered<FooterSelectLineButton>(), ElementsAre("CDG/ZRH", "NCE/?"));
  FooterSelectLineButton::SetReferenceHubID(12);
  LoadRoutes();
  // Hub 12 exists but has no routes, so the list is empty instead of showing them all.
  EXPECT_THAT(Offered<FooterSelectLineButton>(), IsEmpty());
  FooterSelectLineButton::SetReferenceHubID(11);
  FooterSelectLineButton::SetReferenceLineID(5);
  LoadRoutes();
  EXPECT_EQ(Engine::ReadText("FooterLine"), "CDG/ZRH");
  EXPECT_THAT(heard, ElementsAre(5));
  EXPECT_EQ(statuses.size(), 3u);
  // Three loads each report their end, but the routes are fetched once and then reused.
  EXPECT_EQ(game.Server().Count("/duv/route"), 1);
}

TEST_F(FooterRoutes, ComeAlsoWhenADropdownHasJustAskedForThem) {
  game.Server().Answer("/duv/route", R"({"status":1,"lineList":[{"id":5,"h":11,"a1":1,"a2":2}]})");
  Engine::Lifetime dropdown;
  // This request is still under way when the button asks, and the button must get the answer too.
  LoadAllRoutes() | Subscribe(dropdown);
  LoadRoutes();
  EXPECT_THAT(statuses, ElementsAre(1));
}

TEST_F(FooterRoutes, EndWithAStatusWhenTheyCannotBeHad) {
  game.Server().Answer("/duv/route", "<html>");
  // One unreadable answer leads to two errors, both announced before the load that causes them.
  game.ExpectError("Unreadable JSON");
  game.ExpectError(Translation("HttpError/520"));
  LoadRoutes();
  // Listeners still get a status, so a screen that waits for the routes is not left waiting.
  EXPECT_THAT(statuses, ElementsAre(3100));
  EXPECT_EQ(Engine::ReadText("FooterLine"), "Any route");
}

}  // namespace
