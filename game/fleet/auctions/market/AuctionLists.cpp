// The list of a view. Its first items come at once, the others as the player scrolls towards them.
#include <unordered_map>

#include "engine/ui/Arrange.h"
#include "engine/ui/ScrollView.h"
#include "game/fleet/auctions/market/AuctionViews.h"
#include "game/fleet/auctions/market/AuctionsData.h"
#include "game/foundation/text/Wording.h"

namespace {

// What the end of a list tells.
struct ListedAuctions {
  // The number of entries AuctionsData holds, while total is the count from its statistics.
  std::size_t listed = 0;
  int total = 0;

  // With 12 listed of 40, #DIVIDEND becomes 12 and #DIVISOR 40.
  std::string Fraction() const {
    return Wording::Sentence("Popup/Auction/AircraftFraction",
                             {{"#DIVIDEND", WriteNumber(listed)}, {"#DIVISOR", WriteNumber(total)}});
  }
};

class AuctionListView : public Component {
 public:
  // The size of the first fill, and also the mark from which HasMore lets the scrolling add items.
  static constexpr std::size_t NumberOfInitialElements = 10;

  // Counted in entries, not in items: two entries with one id share their item.
  std::size_t NextIndex() const { return _nextIndex; }
  // False until the first ten are made, which keeps the scrolling out of the initial fill. With 25
  // entries it is false at 0, true from 10 to 24 and false again at 25; with 7 entries it stays
  // false.
  bool HasMore() const { return _nextIndex >= NumberOfInitialElements && _nextIndex < Auctions().Count(); }
  // Call it only while HasMore() is true, as the index is not checked here. Making the last entry,
  // the 25th of 25, also adds the item that closes the list.
  void InstantiateNextItem() {
    InstantiateItem(Auctions()[_nextIndex++]);
    if (_nextIndex == Auctions().Count()) InstantiateItemEndList();
  }

  FIELDS(AuctionListView, Component, itemModel, itemEndListModel, _grid, _scrollView)

 private:
  using Auction = Ptr<AuctionsData::Profile>;

  const ReadOnlyCollection<Auction>& Auctions() const { return _auctionsData->AuctionsCollection(); }

  void OnCreated() override { _auctionsData = &AuctionsData::Above(*this); }

  // The subscriptions last only while the list is enabled, and OnDisabled destroys the items.
  // Changes made in between are not missed, since enabling fills the list afresh from the
  // collection.
  void OnEnabled() override {
    RefreshInitialsAddItems();
    Auctions().ObserveReplace() |
        Subscribe(EnabledLifetime(), [this](const auto& replaced) { UpdateItemData(replaced.newValue); });
    Auctions().ObserveRemove() | Subscribe(EnabledLifetime(), [this](const auto& removed) {
      // The entries behind the removed one move up by one place. With _nextIndex at 10 and entry 3
      // removed, the entry that was to come next now stands at 9; without this step it would be
      // skipped.
      if (removed.index < _nextIndex) --_nextIndex;
      RemoveItem(removed.value);
    });
    Auctions().ObserveReset() | Subscribe(EnabledLifetime(), [this] {
      DestroyItems();
      RefreshInitialsAddItems();
    });
  }
  void OnDisabled() override { DestroyItems(); }

  // A frame later, when all entries of a reply are there.
  void RefreshInitialsAddItems() {
    // Drops a fill that is still waiting, so several resets within a frame lead to a single fill.
    _initialFill.Clear();
    Timer(Frames(1)) | Subscribe(_initialFill, [this] {
      // Stops at the smaller of the two numbers: 7 entries give 7 items, 25 give 10.
      while (_nextIndex < std::min(Auctions().Count(), NumberOfInitialElements)) {
        InstantiateItem(Auctions()[_nextIndex++]);
      }
      // Below ten, HasMore stays false and InstantiateNextItem is not called, so the closing item
      // has to be added here. An empty list gets none.
      if (_nextIndex > 0 && _nextIndex < NumberOfInitialElements) InstantiateItemEndList();
      _scrollView->Stop();
      // The start on both axes: x counts from 0 at the left, y from 1 at the top down to 0. The
      // scrolling is stopped first so that a swing still under way does not carry the list off
      // again.
      _scrollView->SetPlace({0, 1});
    });
  }

  void InstantiateItem(const Auction& auction) {
    // A second entry with the same id refreshes the item that is there instead of making another.
    if (gridItems.contains(auction->id)) return UpdateItemData(auction);
    Engine::Object& item = *itemModel->Copy(_grid.Get());
    item.SetName(Format("{0} ({1})", auction->aircraft.ModelName(), auction->id));
    gridItems[auction->id] = &item;
    item.Require<ModelHolder>().SetModel(auction);
  }

  void UpdateItemData(const Auction& auction) {
    const auto item = gridItems.find(auction->id);
    if (item == gridItems.end()) return LogError(Format("{0} Key {1} don't exist", Object()->Name(), auction->id));
    item->second->Require<ModelHolder>().SetModel(auction);
  }

  void RemoveItem(const Auction& auction) {
    // An entry that the scrolling has not reached yet has no item; extract then returns an empty
    // node and nothing happens.
    if (const auto item = gridItems.extract(auction->id)) item.mapped()->Destroy();
  }

  void InstantiateItemEndList() {
    // Removes an earlier closing item, so there is one at most.
    if (endItem) endItem->Destroy();
    const auto& total = _auctionsData->TotalStats().Value();
    endItem = itemEndListModel->Copy(_grid.Get());
    // Until the statistics have arrived, the total is given as 0.
    endItem->Require<ModelHolder>().SetModel(
        Make<ListedAuctions>(ListedAuctions{Auctions().Count(), total ? total->count : 0}));
  }

  void DestroyItems() {
    if (_grid) {
      // Runs over a copy of the children, so that destroying an item cannot disturb the loop. The
      // closing item is a child of the grid too, so its reference only has to be cleared below.
      for (Engine::Object* item : std::vector(_grid->Children())) item->Destroy();
    }
    gridItems.clear();
    endItem = nullptr;
    _nextIndex = 0;
    _initialFill.Clear();
  }

  Ref<Engine::Object> itemModel;
  Ref<Engine::Object> itemEndListModel;
  Ref<Engine::Object> _grid;
  Ref<Engine::ScrollView> _scrollView;

  Ref<AuctionsData> _auctionsData;
  std::unordered_map<std::uint64_t, Ref<Engine::Object>> gridItems;
  Ref<Engine::Object> endItem;
  // The index of the first entry that has not been handled yet; everything before it has an item.
  // It must go back to 0 whenever the items are destroyed.
  std::size_t _nextIndex = 0;
  Engine::Lifetime _initialFill;
};
COMPONENT(AuctionListView)

// ---------------------------------------------------------------- Scrolling

// Beside the scroll view: a line of items a frame, until there are enough ahead of the first that is seen.
template <Engine::Axis Along>
class AuctionListInstantiator : public Component {
  static constexpr bool IsHorizontal = Along == Engine::Axis::Horizontal;
  static constexpr float ItemsAhead = 10;

  Ref<AuctionListView> _list;
  Ref<Engine::ScrollView> _scrollView;
  Ref<Engine::GridLayout> _grid;

  void OnCreated() override {
    _list = &Object()->template RequireUpward<AuctionListView>();
    _scrollView = &Object()->template Require<Engine::ScrollView>();
    _grid = &Object()->template RequireDownward<Engine::GridLayout>(true);
  }

  void OnUpdate() override {
    if (!_list->HasMore()) return;
    // Sideways, a line is a column of as many items as the grid has rows, and at least one, as
    // zero would stop the list from growing. Downwards, a line is a single item.
    const int itemsPerLine = IsHorizontal ? std::max(_grid->Rows(), 1) : 1;
    if (!NeedsMore(itemsPerLine)) return;
    // HasMore is asked before each item, since the last line may be only partly filled.
    for (int made = 0; made < itemsPerLine && _list->HasMore(); ++made) _list->InstantiateNextItem();
  }

  // A large screen may show the last item before the first ones have gone.
  bool NeedsMore(int itemsPerLine) const {
    // How far the content can be moved at all: its size less that of the viewport.
    const float range = Engine::On(Along, _scrollView->Content()->Size() - _scrollView->Viewport()->Size());
    // The distance scrolled from the start. Vertical places run from 1 at the top to 0, so they
    // are turned round: a range of 2000 and y = 0.75 give 500.
    const float offset = range * (IsHorizontal ? _scrollView->Place().x : 1 - _scrollView->Place().y);
    const float line = Engine::On(Along, _grid->CellSize() + _grid->Spacing());
    // A line without size would mean a division by zero below. At the very start nothing is added
    // unless the player is dragging, so opening a list does not load more than its first items.
    if (line <= 0 || (offset < 1 && !_scrollView->Dragging())) return false;
    const float firstVisible = std::floor(offset / line * static_cast<float>(itemsPerLine));
    // With an offset of 500, lines of 250 and 2 items a line, the first visible item is number 4,
    // so items are added while fewer than 14 are handled. The second test adds more when less than
    // a line is left to scroll.
    return static_cast<float>(_list->NextIndex()) < firstVisible + ItemsAhead || range - offset < line;
  }
};

class AuctionListHorizontalInstantiator : public AuctionListInstantiator<Engine::Axis::Horizontal> {};
COMPONENT(AuctionListHorizontalInstantiator)

class AuctionListVerticalInstantiator : public AuctionListInstantiator<Engine::Axis::Vertical> {};
COMPONENT(AuctionListVerticalInstantiator)

// ---------------------------------------------------------------- Nothing, and nothing more

class AuctionEmptyListView : public Component {
  void OnCreated() override {
    const auto& auctions = AuctionsData::Above(*this).AuctionsCollection();
    // Starts with the present count, so the object is right before anything changes. It listens
    // for its whole lifetime, not just while enabled: it switches its own object off and would
    // otherwise never hear that the list is empty again.
    auctions.ObserveCountChanged() | StartWith(auctions.Count()) |
        Subscribe(Lifetime(), [this](std::size_t count) { Object()->SetActive(count == 0); });
  }
};
COMPONENT(AuctionEmptyListView)

class AuctionEndListHorizontalItemView : public AuctionViewOf<ListedAuctions> {
  void Show(const ListedAuctions& list) override {
    Object()->RequireDownward<Engine::Label>(true).SetText(list.Fraction());
  }
};
COMPONENT(AuctionEndListHorizontalItemView)

class AuctionEndListVerticalItemView : public AuctionViewOf<ListedAuctions> {
  void Show(const ListedAuctions& list) override {
    Object()->RequireDownward<Engine::Label>(true).SetText(list.Fraction() + "\n" +
                                                           Translation("Popup/Auction/EndList"));
  }
};
COMPONENT(AuctionEndListVerticalItemView)

}  // namespace
