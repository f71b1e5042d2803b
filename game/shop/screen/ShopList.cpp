// What keeps the list, the tabs, the selected category and the offer that waits for its confirmation in step.
#include <algorithm>

#include "game/foundation/reactive/Collections.h"
#include "game/shop/cards/ShopOfferViews.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/shop/screen/ShopOffersAdapter.h"
#include "game/ui/recycler/RecyclerView.h"

namespace {

using Offer = Ptr<IShopOffer>;

ShopDataContainer& TheShop() { return Single<ShopDataContainer>(); }

// Base for the helpers that sit on the adapter's own object. Both lookups are made anew at each
// call, so no helper holds a reference of its own to the adapter or the recycler.
class ListComponent : public Component {
 public:
  FIELDS(ListComponent, Component)

 protected:
  ShopOffersAdapter& Adapter() const { return Object()->Require<ShopOffersAdapter>(); }
  RecyclerView& List() const { return Object()->RequireUpward<RecyclerView>(); }
};

// Makes rows before the player scrolls to them, a few kinds a frame.
class ShopRecyclerViewPrefiller : public ListComponent {
  FIELDS(ShopRecyclerViewPrefiller, ListComponent)

  static constexpr int NPerFrame = 5;

  void OnStart() override {
    // The adapter's signal is replayed to late subscribers, so it doesn't matter which of the two
    // components starts first.
    Adapter().OnAdapterInitialized() | Subscribe(Lifetime(), [this] { Start(Prefill()); });
  }

  Routine Prefill() {
    // Counting is finished before the first wait. A list that is replaced in a later frame
    // therefore can't disturb the loop, which goes on with the counts of the old one.
    OrderedMap<std::uint32_t, int> counts;
    for (const RidiridoRV::TypedItem& row : Adapter().Items()) ++counts[row.ViewType];
    int filled = 0;
    for (const auto& [viewType, count] : counts) {
      List().PrefillPool(viewType, count);
      // With 12 view types it waits after the 5th and the 10th. The limit is on types, not on
      // views: all rows of one type are asked for in a single call.
      if (++filled % NPerFrame == 0) co_await Frames(1);
    }
  }
};
COMPONENT(ShopRecyclerViewPrefiller)

// The tabs, one a child.
class ShopCategoriesViewModelSetters : public Component {
  FIELDS(ShopCategoriesViewModelSetters, Component)

  void OnStart() override {
    for (Engine::Object* child : Object()->Children()) {
      // Children without a holder are passed over. The order of the children decides which tab
      // lands in which holder.
      if (ModelHolder* holder = child->Get<ModelHolder>()) _modelHolders.emplace_back(holder);
    }
    ShopDataContainer& shop = TheShop();
    const auto count = ObserveCollectionChanges(shop.Offers()) | Map([](const auto& offers) { return offers.Count(); });
    // Refresh takes no values from the stream but reads the shop again, so one run at the end of
    // the frame is enough however many of the three have changed.
    CombineLatest(shop.CategoriesProperty(), shop.SelectedCategory(), count) | LastOfFrame() |
        Subscribe(Lifetime(), [this] { Refresh(); });
    // Buying a gift needn't change the tabs, the selection or the number of offers, so the gift
    // marks need a trigger of their own.
    shop.OnOfferPurchaseSuccess() |
        Where([](const Offer& offer) { return static_cast<bool>(Cast<IGiftOffer>(offer)); }) |
        Subscribe(Lifetime(), [this] { Refresh(); });
  }

  void Refresh() {
    const ShopDataContainer& shop = TheShop();
    ShopDataContainer::Categories tabs = shop.CategoriesProperty().Value();
    // `tabs` is a copy, so hidden and empty categories are dropped here without touching the
    // shop's own list.
    std::erase_if(tabs,
                  [&](const auto& category) { return !category->IsVisible || shop.GetOfferNumber(category) == 0; });
    // Categories with equal DisplayOrder keep the order in which the shop lists them.
    std::ranges::stable_sort(tabs, {}, [](const auto& category) { return category->DisplayOrder; });
    const auto withGift = shop.GetCategoriesWithGift();
    // With 3 tabs and 5 holders, holders 0 to 2 are shown and number 2 is marked as the last; 3
    // and 4 are switched off and lose their model, so they don't keep an old category.
    for (std::size_t i = 0; i < _modelHolders.size(); ++i) {
      const bool isThere = i < tabs.size();
      _modelHolders[i]->Object()->SetActive(isThere);
      _modelHolders[i]->SetModel(
          isThere ? CategoryViewModel::Bind(tabs[i], withGift.contains(tabs[i]), i + 1 == tabs.size()) : nullptr);
    }
  }

  std::vector<Ref<ModelHolder>> _modelHolders;
};
COMPONENT(ShopCategoriesViewModelSetters)

class ShopAutoScrollToSelectedCategory : public ListComponent {
  FIELDS(ShopAutoScrollToSelectedCategory, ListComponent, _scrollOffset)

  void OnEnabled() override {
    TheShop().OnCategorySelectedManually() | NotNull() | Subscribe(EnabledLifetime(), [this](const auto& category) {
      const int position = Adapter().GetPositionOfFirstOfferFromCategory(category);
      // A category without rows in the current list, for instance while the skeleton is shown,
      // leaves the list where it is.
      if (position == ShopOffersAdapter::NoRow) return;
      // The first category goes to the very top; the others stop at the offset.
      const int offset = Adapter().IsFirstCategory(category) ? 0 : _scrollOffset;
      List().Scroller().AnimateToPosition(position, static_cast<float>(offset)) | Subscribe(EnabledLifetime(), [] {});
    });
  }

  int _scrollOffset = 0;
};
COMPONENT(ShopAutoScrollToSelectedCategory)

// Not while the list is on its way to a category that the player has chosen.
class ShopCategorySelectorFromScrollPosition : public ListComponent {
  FIELDS(ShopCategorySelectorFromScrollPosition, ListComponent)

  void OnEnabled() override {
    // A lock left from before the component was disabled would hold back the first scroll
    // positions after it is enabled again.
    _lock.Clear();
    // The choice of a tab sets the list scrolling, and the scrolling would select each category
    // that it passes. For one second after the choice the positions are therefore ignored.
    TheShop().OnCategorySelectedManually() |
        Subscribe(EnabledLifetime(), [this] { _lock.Set(Timer(Seconds(1)) | Subscribe([] {})); });
    List().Scroller().VisiblePositionBounds() | Subscribe(EnabledLifetime(), [this](const auto& rows) {
      if (_lock.Occupied()) return;
      // Hidden categories are skipped because they have no tab to select. Without a match the
      // selection stays as it is.
      const auto category = Adapter().GetCategoryFromPositions(rows.first, rows.second, true);
      if (category) TheShop().SelectCategory(category, false);
    });
  }

  LifetimeSlot _lock;
};
COMPONENT(ShopCategorySelectorFromScrollPosition)

// Whoever scrolls on has forgotten the question. A card that asks half outside comes into view by itself.
class ShopConfirmationRemoverOnScroll : public ListComponent {
  FIELDS(ShopConfirmationRemoverOnScroll, ListComponent)

  static constexpr double RevealTime = 0.2;  // seconds

  void OnStart() override {
    // The list also moves when Reveal brings a card into view. Without the check, that movement
    // would withdraw the very question it was meant to show.
    List().Scroller().AdapterPosition() | Subscribe(EnabledLifetime(), [this] {
      if (!_revealing.Occupied()) TheShop().SetConfirmation(nullptr);
    });
    TheShop().CurrentOfferInConfirmation() | NotNull() |
        Subscribe(EnabledLifetime(), [this](const Offer& offer) { Reveal(offer); });
  }

  void Reveal(const Offer& offer) {
    const auto* row = List().Layout().GetViewHolderForAdapterPosition(Adapter().GetOfferPosition(offer));
    // An offer whose row has no view at the moment can't be revealed; its confirmation still
    // stands.
    if (!row) return;
    List().Object()->Require<Engine::ScrollView>().Reveal(row->Rect(), RevealTime);
    // Twice the reveal time, 0.4 seconds, leaves a margin after the movement before scrolling
    // counts as the player's again.
    _revealing.Set(Timer(Seconds(2 * RevealTime)) | Subscribe([] {}));
  }

  LifetimeSlot _revealing;
};
COMPONENT(ShopConfirmationRemoverOnScroll)

class ShopOfferConfirmationChecker : public ListComponent {
  FIELDS(ShopOfferConfirmationChecker, ListComponent)

  void OnStart() override {
    TheShop().CurrentOfferInConfirmation() | Subscribe(Lifetime(), [this](const Offer& offer) {
      // When the question passes from offer A to offer B, both cards are rebuilt: A's to drop it,
      // B's to show it. When it is withdrawn, `offer` is null and just A's is rebuilt. The new
      // value is stored before either refresh.
      const Offer previous = std::exchange(_previous, offer);
      if (previous) Adapter().RefreshOfferView(previous);
      if (offer) Adapter().RefreshOfferView(offer);
    });
  }

  Offer _previous;
};
COMPONENT(ShopOfferConfirmationChecker)

class ShopOfferViewRefresherAfterPurchase : public ListComponent {
  FIELDS(ShopOfferViewRefresherAfterPurchase, ListComponent)
  void OnStart() override {
    // Rebuilds the one card in place, without a new list. If the offer has no row any more, the
    // call does nothing.
    TheShop().OnOfferPurchaseSuccess() |
        Subscribe(Lifetime(), [this](const Offer& offer) { Adapter().RefreshOfferView(offer); });
  }
};
COMPONENT(ShopOfferViewRefresherAfterPurchase)

}  // namespace
