/*
 * Checks a popup that builds its filtered rows in pages of 14, a few per frame, as the player
 * nears the end of the list. Receive hands offers to the popup, the filter narrows them, and
 * InitNewFilteredItem fills a row for each offer that is shown. Search and layout come from the
 * footer, either by touching its buttons or by raising their static events directly. The number of
 * rows in the list and the count of rows filled so far together tell whether rows were kept,
 * rebuilt or left over.
 */
#include "engine/ui/Arrange.h"
#include "engine/ui/Reading.h"
#include "game/ui/filters/CVPopupWithBigList.h"
#include "game/ui/filters/NetworkFilters.h"
#include "game/ui/footers/FooterInput.h"
#include "game/ui/footers/FooterSwitches.h"
#include "tests/game/ui/popups/PopupScreen.h"

namespace {

using Offer = APIJSON::LINE::OpenHubLineAirport;

class OfferRow : public ListElement {
 public:
  FIELDS(OfferRow, ListElement)
};
COMPONENT(OfferRow)

class OffersPopup : public CVPopupWithBigList<OfferRow, Offer, SortableLineItem> {
 public:
  // Goes up with each row filled and never down, so a needless rebuild shows even when the number
  // of rows stays the same.
  int rowsMade = 0;
  FIELDS(OffersPopup, CVPopupWithBigList)

 private:
  FilterHandler<SortableLineItem>& GetFilter() override { return _filter; }
  void InitNewFilteredItem(OfferRow& row, const Sortable& offer) override {
    ++rowsMade;
    row.Object()->RequireDownward<Engine::Label>().SetText(offer->LineProfile().name);
  }

  LineCreationListFilterHandler _filter;
};
COMPONENT(OffersPopup)

struct BigList : PopupScreen {
  BigList() {
    // The assets are added before Open, which builds the popup and its rows from them.
    game.AddAsset("rows/offer", R"(<object name="Row" size="400 100" sprite="card"><LoadWithoutClippingHelper/>
      <OfferRow loadWithoutClippingHelper="#Row"/><text at="center"/></object>)");
    game.AddAsset("test/Bank", R"(<object name="Offers" template="ui/filters/biglist">
      <OffersPopup footerStyle="demo_biglist"><horizontal item="rows/offer"/><vertical item="rows/offer"/></OffersPopup></object>)");
    Open("Bank");
  }

  OffersPopup& List() { return dynamic_cast<OffersPopup&>(Popup("Bank")); }
  void Receive(int count) {
    std::vector<Offer> offers(static_cast<std::size_t>(count));
    // The assignment inside the call gives the offer its id and the name the same number. The
    // closing dot keeps "Offer 1." from being part of "Offer 10.".
    for (int id = 0; Offer & offer : offers) offer.name = Format("Offer {0}.", offer.id = id++);
    List().InitializeFilterData(offers);
    game.Seconds(0.5);
  }
  int Rows() { return static_cast<int>(List().Items().size()); }
  void ScrollTo(float part, int frames = 20) {
    auto& view = List().Object()->RequireDownward<Engine::ScrollView>();
    // Both axes are set so that this works in either layout; the vertical place counts the other
    // way, so the end is 0 there.
    view.SetPlace({part, 1 - part});
    game.Frames(frames);
  }
};

TEST_F(BigList, AddsAPageRowByRowNearTheEnd) {
  Receive(30);
  game.WaitFor("Offer 0.");
  ScrollTo(0.75f);
  EXPECT_EQ(Rows(), 14);
  ScrollTo(0.85f, 3);
  // Three frames are too few for a whole page, so the count is caught between 14 and 28.
  EXPECT_TRUE(Rows() > 14 && Rows() < 20) << Rows();
  ScrollTo(0.9f);
  EXPECT_EQ(Rows(), 28);
  ScrollTo(1);
  ScrollTo(1);
  EXPECT_EQ(Rows(), 30);
  game.WaitFor("Offer 29.");
  // Thirty fillings for thirty rows: adding a page leaves the earlier rows alone.
  EXPECT_EQ(List().rowsMade, 30);
}

TEST_F(BigList, APageThatFitsTheScreenIsPulledForMore) {
  // Small cells let the first page fit without scrolling, so a drag past the edge has to ask for
  // the next page.
  List().Object()->FindBelow("CardGrid")->Require<Engine::GridLayout>().SetCellSize({200, 100});
  Receive(30);
  game.Drag("Offer 8.", {-300, 0}).Seconds(1);
  EXPECT_GE(Rows(), 28);
}

TEST_F(BigList, ANewResultOrLayoutEndsThePageThatIsBeingBuilt) {
  Receive(100);
  // After three frames the second page is only partly built, which is when the search arrives.
  ScrollTo(1, 3);
  FooterSearchButton::OnSearchChanged()("Offer 9");
  game.Seconds(1);
  // Offer 9 and Offers 90 to 99 match, which makes 11.
  EXPECT_EQ(Rows(), 11);
  FooterSearchButton::OnSearchChanged()("");
  game.Frames(2);
  ScrollTo(1, 3);
  FooterSwitchDisplayButton::OnDisplayChanged()(false);
  EXPECT_EQ(Rows(), 14);
  game.Seconds(1).WaitFor("Offer 0.");
  // Counts the row objects themselves, so leftovers of the interrupted page would show even if the
  // list had forgotten them.
  EXPECT_EQ(List().Object()->GetAllDownward<OfferRow>(true).size(), 14u);
}

TEST_F(BigList, ListensOnceAndOnlyWhileInFront) {
  Receive(5);
  Receive(5);
  game.Type("FooterSearch", "1");
  // Five rows for each delivery and one for the search, which leaves Offer 1.
  EXPECT_EQ(List().rowsMade, 11);
  Open("Services");
  FooterSearchButton::OnSearchChanged()("");
  FooterSwitchDisplayButton::OnDisplayChanged()(false);
  // The two events above came while Services was in front, so coming back finds the single row as
  // it was and fills none.
  CVPopupManager::BackButtonPressed();
  game.Seconds(1).WaitFor("Offer 1.");
  EXPECT_EQ(List().rowsMade, 11);
  game.Tap("FooterDisplay");
  EXPECT_EQ(List().rowsMade, 12);
}

TEST_F(BigList, FindsItsFooterAgainEachTimeItComesBack) {
  Receive(5);
  for (const char* search : {"1", "2"}) {
    game.Type("FooterSearch", search);
    Open("Services");
    game.Seconds(0.5).Tap("Back");
    game.Seconds(1).WaitFor(Format("Offer {0}.", search));
    EXPECT_EQ(Engine::ReadText("FooterSearch"), search);
  }
}

TEST_F(BigList, SaysWhenNothingIsLeftAndOffersTheWayBack) {
  FooterSwitchDisplayButton::OnDisplayChanged()(false);
  game.Frames(1);
  EXPECT_FALSE(Engine::FindTarget("NoResult").object) << "the records are still on their way";
  Receive(3);
  // Two changes of layout rebuild the list, and neither may bring back rows that the search has
  // ruled out.
  game.Type("FooterSearch", "nothing").WaitFor("NoResult").Tap("FooterDisplay").Tap("FooterDisplay");
  EXPECT_EQ(Rows(), 0);
  // This clears the search as well, so the field in the footer has to be empty afterwards.
  game.Tap("Show everything").WaitFor("Offer 2.").WaitUntilGone("NoResult");
  EXPECT_EQ(Engine::ReadText("FooterSearch"), "");
}

TEST_F(BigList, OpensAsItWasLeft) {
  Receive(3);
  EXPECT_TRUE(List().HorizontalListDisplayed());
  game.Tap("FooterDisplay");
  CVPopupManager::CloseAllPopup();
  game.Seconds(1);
  Open("Bank");
  // The choice of layout has to outlast the closing of the popup.
  EXPECT_FALSE(List().HorizontalListDisplayed());
  EXPECT_EQ(Engine::ReadText("FooterDisplay"), "Cards");
}

}  // namespace
