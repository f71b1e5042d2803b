// What came into the alliance's treasury and what left it, page by page as the server sorts and filters it.
#include "game/alliances/state/MyAlliance.h"
#include "game/api/AlliancesCalls.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/lists/FilterDropdowns.h"
#include "game/ui/lists/SkeletonPages.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/ui/views/Appliers.h"
#include "game/ui/views/Pictures.h"
#include "game/world/ResourcesContainer.h"

namespace {

using APIJSON::ALLIANCE::CV_JSON_Alliance::AllianceConfigBase;
using APIJSON::ALLIANCE::CV_JSON_Alliance::TransactionCategory;
using Models::Alliance::FinanceHistory;

enum class FinanceHistorySortValue { Amount, Date };
using HistorySort = std::pair<FinanceHistorySortValue, bool>;

// ---------------------------------------------------------------- Filter and sort

class AlliancesFinanceHistoryFilterDropdown : public FilterDropdown<int> {
  // Empty until the config arrives; till then the dropdown offers nothing but the entry for all.
  std::vector<TransactionCategory> _transactionCategories;

  void OnEnabled() override {
    TheStore<AlliancesConfigDataScriptable>().ConfigProperty() | NotNull() |
        Subscribe(EnabledLifetime(), [this](const Ptr<AllianceConfigBase>& config) {
          _transactionCategories = config->transactionDollarsCategory;
          // The items are built from the categories, so they have to be stored before this call.
          ResetItems();
        });
  }

  // The id of the entry for all, which GetOrderedItemList puts first. It goes to the server as the
  // category like any other id.
  int DefaultValue() const override { return 0; }
  std::vector<Item> GetOrderedItemList() const override {
    std::vector<Item> items{{0, "BaseTranslation/All"}};
    for (const TransactionCategory& category : _transactionCategories) items.emplace_back(category.id, category.title);
    return items;
  }
};
COMPONENT(AlliancesFinanceHistoryFilterDropdown)

class AlliancesFinanceHistorySortDropdown : public SortDropdown<FinanceHistorySortValue> {
  static constexpr const char* AmountKey = "BaseTranslation/Amount";
  static constexpr const char* DateKey = "BaseTranslation/Date";

  // Must be one of the pairs offered below. This one is the first of them and becomes "datePlus"
  // in the call.
  HistorySort DefaultValue() const override { return {FinanceHistorySortValue::Date, false}; }
  std::vector<Item> GetOrderedItemList() const override {
    using enum FinanceHistorySortValue;
    // Here false goes with the arrow down and true with the arrow up; GetSortWebKey turns the same
    // flag into "Plus" and "Minus".
    return {SortItem(Date, false, DateKey, ArrowDown), SortItem(Date, true, DateKey, ArrowUp),
            SortItem(Amount, false, AmountKey, ArrowDown), SortItem(Amount, true, AmountKey, ArrowUp)};
  }
};
COMPONENT(AlliancesFinanceHistorySortDropdown)

// ---------------------------------------------------------------- The list

class AlliancesFinanceHistoryAdapter : public RidiridoRV::SingleViewTypeAdapter<FinanceHistory> {
 public:
  Observable<bool> ListIsEmpty() const {
    return Items().ObserveCountChanged() | Map([](std::size_t count) { return count == 0; });
  }

 private:
  Ref<AlliancesFinanceHistoryFilterDropdown> _filterDropdown;
  Ref<AlliancesFinanceHistorySortDropdown> _sortDropdown;
  FIELDS(AlliancesFinanceHistoryAdapter, RidiridoRV::SingleViewTypeAdapter<FinanceHistory>, _filterDropdown,
         _sortDropdown)

  SkeletonPages<FinanceHistory> _pages{_items};
  std::int64_t _toldTreasury = 0;  // with the last page: a refresh reloads the list, which mustn't ask for another one

  // Joins field and direction to one word: Amount with true gives "amountMinus", Date with false
  // gives "datePlus".
  static std::string GetSortWebKey(const HistorySort& sort) {
    return std::string(sort.first == FinanceHistorySortValue::Amount ? "amount" : "date") +
           (sort.second ? "Minus" : "Plus");
  }

  // A page may list a tax or a won vote that the treasury beside it doesn't know of yet.
  void CatchUpWithTreasury() {
    auto& own = TheStore<AlliancesMyAllianceDataScriptable>();
    const auto& known = own.MyAllianceProperty().Value();
    const std::int64_t told = Single<ResourcesContainer>().AllianceDollars.Value();
    // The exchange stands first so that the told figure is kept even when one of the other checks
    // ends the method. Say 100 is known and a page tells 120: 120 is kept and the alliance
    // refreshed. The new treasury reloads the list, whose page tells 120 again, and it ends here.
    // It would also end if the refresh still brought 100; only another figure, say 130, asks once
    // more.
    if (std::exchange(_toldTreasury, told) == told || !known || known->Treasury.Value() == told) return;
    own.RefreshAllianceData() | SubscribeSilently(Lifetime());
  }

  void OnEnabled() override {
    // The player can donate beside the list.
    const auto treasuries = TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty() | NotNull() |
                            Map([](const auto& alliance) { return alliance->Treasury.Value(); }) | Distinct();
    // Nothing is loaded until all four have a value. The treasury only triggers the reload, and
    // its figure isn't used. LastOfFrame makes one reload of several changes in the same frame.
    CombineLatest(TheStore<AlliancesConfigDataScriptable>().ConfigProperty() | NotNull(), _sortDropdown->Filter(),
                  _filterDropdown->Filter(), treasuries) |
        LastOfFrame() |
        Subscribe(EnabledLifetime(),
                  [this](const Ptr<AllianceConfigBase>& config, const HistorySort& sort, int category, std::int64_t) {
                    // The loader holds its own copies of config, sort and category, so pages
                    // fetched later ask for the same list as the first one. A change of any of
                    // them starts the pages anew with a new loader.
                    _pages.Start(*RecyclerView(), FinanceHistory(), [=](int page) {
                      // The treasury is compared after every page that arrives, not only after the
                      // first.
                      return Api::AlliancesCalls::FinanceHistory(page, GetSortWebKey(sort), category,
                                                                 config->transactionDollarsCategory) |
                             Do([this] { CatchUpWithTreasury(); });
                    });
                  });
  }
  // The subscription above ends with EnabledLifetime, but the pages belong to the adapter and have
  // to be stopped by hand. The next OnEnabled subscribes again and starts them afresh.
  void OnDisabled() override { _pages.Stop(); }
};
COMPONENT(AlliancesFinanceHistoryAdapter)

class AlliancesFinanceHistoryNoResultActivator : public Component {
  void OnCreated() override {
    // The object stays hidden until the count first changes, so the notice doesn't flash up before
    // anything has loaded. The subscription hangs on Lifetime because it switches off its own
    // object and must still hear when to show it.
    Object()->RequireUpward<AlliancesFinanceHistoryAdapter>().ListIsEmpty() | StartWith(false) |
        Subscribe(Lifetime(), [this](bool isEmpty) { Object()->SetActive(isEmpty); });
  }
};
COMPONENT(AlliancesFinanceHistoryNoResultActivator)

// ---------------------------------------------------------------- A row

std::string WriteMovement(const Models::AlliancesDollars& amount) {
  std::string text = Converters::CurrencyConverter::ToStandardView(amount).ToString();
  // Nothing moved, so there is neither a sign nor a colour.
  if (amount.Value() == 0) return text;
  if (amount.Value() < 0) return Zeduzoda::WithColor(text, CVColors::NegativeRedColor);
  // A text such as "<x>500" becomes "<x>+500", and a bare "500" becomes "+500". If the '<' is
  // never closed, find gives npos, which plus 1 wraps to 0, and the sign goes to the front. This
  // has to happen before the colouring, whose own tag would otherwise be taken for the picture.
  text.insert(text.starts_with('<') ? text.find('>') + 1 : 0, "+");  // behind the currency's picture
  return Zeduzoda::WithColor(text, CVColors::PositiveNumberColor);
}

VIEW("AlliancesFinanceHistoryAmountTextView", ShowText, "Amount", Write<&WriteMovement>())
VIEW("AlliancesFinanceHistoryCategoryDetailTextView", ShowText, "DetailName")
VIEW("AlliancesFinanceHistoryCategoryTitleTextView", ShowText, "Title")
VIEW("AlliancesFinanceHistoryCategoryImageView", ImageView, "ImagePath")

}  // namespace
