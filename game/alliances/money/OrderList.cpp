// The open orders of the alliance: their list, its search and sort, and the details of one.
#include "game/alliances/money/Millions.h"
#include "game/alliances/money/Orders.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/lists/ListFilterGroup.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/ui/views/ModelViews.h"
#include "game/ui/views/Pictures.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"

namespace {

using RidiridoRV::SingleViewTypeAdapter;
using OrderData = PurchaseAssistanceViewData;
using OrderedAircraft = PurchaseAssistanceAircraftData;
using ListedOrders = std::vector<Ptr<OrderData>>;

AlliancesPurchaseAssistanceDataScriptable& TheOrders() { return TheStore<AlliancesPurchaseAssistanceDataScriptable>(); }

// ---------------------------------------------------------------- The list

enum class PurchaseAssistanceListSortValue { Default, TimeLeft, RemainingAmount, TotalAmount };

class AlliancesPurchaseAssistanceSortDropdown : public SortDropdown<PurchaseAssistanceListSortValue> {
  using enum PurchaseAssistanceListSortValue;

  // The same pair as the first item below, so the dropdown starts on an entry that it really
  // offers.
  std::pair<PurchaseAssistanceListSortValue, bool> DefaultValue() const override { return {Default, true}; }
  std::vector<Item> GetOrderedItemList() const override {
    // The default comes in one direction only, while each of the other three is offered in both.
    std::vector<Item> items{SortItem(Default, true, "Filters/Default")};
    for (const auto& [value, key] : {std::pair(TimeLeft, "BaseTranslation/TimeLeft"),
                                     std::pair(RemainingAmount, "Filters/PurchaseAssistance/RemainingAmount"),
                                     std::pair(TotalAmount, "Filters/PurchaseAssistance/TotalAmount")}) {
      items.push_back(SortItem(value, false, key, ArrowDown));
      items.push_back(SortItem(value, true, key, ArrowUp));
    }
    return items;
  }
};
COMPONENT(AlliancesPurchaseAssistanceSortDropdown)

class AlliancesPurchaseAssistanceFilterGroup : public ListFilterGroup<Ptr<OrderData>> {
 public:
  // One hit is enough, in the name, the role or the airline's number, and a part will do: "234"
  // finds the airline 12345.
  static bool InputFieldSelector(const Ptr<OrderData>& order, const std::string& text) {
    return Zeduzoda::CaseInsensitiveContains(order->UserName.ToString(), text) ||
           Zeduzoda::CaseInsensitiveContains(order->RoleName.ToString(), text) ||
           Zeduzoda::CaseInsensitiveContains(WriteNumber(order->AirlineId), text);
  }

  // Picks only the figure to compare by; the direction is no part of it.
  static Comparison GetComparison(PurchaseAssistanceListSortValue sortValue) {
    switch (sortValue) {
      case PurchaseAssistanceListSortValue::Default:
      case PurchaseAssistanceListSortValue::TimeLeft:
        // The time is read once, when the comparison is made. Every order is then measured against
        // the same moment, and the result can't shift in the middle of a sort. The default uses
        // the same key as the time left.
        return Comparing(
            [now = Single<ServerTime>().Time()](const OrderData& order) { return order.GetTimeLeftFrom(now); });
      case PurchaseAssistanceListSortValue::RemainingAmount:
        return Comparing([](const OrderData& order) { return static_cast<float>(order.RemainingMoney()); });
      case PurchaseAssistanceListSortValue::TotalAmount:
        return Comparing([](const OrderData& order) { return static_cast<float>(order.CurrentMoney); });
    }
    throw std::out_of_range("sortValue");
  }
};

class AlliancesPurchaseAssistanceAdapter : public SingleViewTypeAdapter<Ptr<OrderData>> {
 public:
  // The orders after search and sort, not all that are in the store.
  const ReadOnlyProperty<ListedOrders>& ViewList() const { return _purchaseAssistanceListFilterGroup.ViewList(); }

 private:
  Ref<AlliancesPurchaseAssistanceSortDropdown> _sortDropdown;
  Ref<InputFieldDataHolder> _inputFieldDataHolder;
  FIELDS(AlliancesPurchaseAssistanceAdapter, SingleViewTypeAdapter<Ptr<OrderData>>, _sortDropdown,
         _inputFieldDataHolder)

  AlliancesPurchaseAssistanceFilterGroup _purchaseAssistanceListFilterGroup;

  void OnCreated() override {
    using Group = AlliancesPurchaseAssistanceFilterGroup;
    // Runs for the whole Lifetime, so ViewList stays up to date while the adapter is disabled.
    // Several changes to the store in one frame lead to a single pass at its end, which is why the
    // rows lag a little behind the store.
    _purchaseAssistanceListFilterGroup.Search(*_inputFieldDataHolder, &Group::InputFieldSelector)
        .Sort(*_sortDropdown, &Group::GetComparison)
        .Start(Lifetime(), ObserveCollectionChanges(TheOrders().PurchaseAssistance()) | LastOfFrame() |
                               Map([](const auto& orders) { return orders.All(); }));
  }
  void OnEnabled() override {
    // The rows themselves are replaced only while the list is enabled.
    ViewList() | Subscribe(EnabledLifetime(), [this](const ListedOrders& orders) { Replace(orders); });
  }
};
COMPONENT(AlliancesPurchaseAssistanceAdapter)

class AlliancesPurchaseAssistanceNoOrderView : public Component {
  Ref<AlliancesPurchaseAssistanceAdapter> _adapter;
  FIELDS(AlliancesPurchaseAssistanceNoOrderView, Component, _adapter)

  void OnStart() override {
    // Judged by the filtered list, so the notice also shows when a search finds nothing. The
    // subscription hangs on Lifetime because it switches its own object off; one that ended with
    // the object's being disabled could never switch it on again.
    _adapter->ViewList() |
        Subscribe(Lifetime(), [this](const ListedOrders& orders) { Object()->SetActive(orders.empty()); });
  }
};
COMPONENT(AlliancesPurchaseAssistanceNoOrderView)

// ---------------------------------------------------------------- An order

class AlliancesPurchaseAssistanceBackgroundView : public ModelView<OrderData> {
  void Show(const OrderData& order) override {
    const bool isOwn = order.AirlineId == Single<AirlineInfo>().Id();
    Object()->Require<Engine::Image>().SetColor(TheStore<AlliancesMaterialStyleScriptable>().Background(isOwn));
  }
};
COMPONENT(AlliancesPurchaseAssistanceBackgroundView)

class AlliancesPurchaseAssistanceCountdownTextView : public ModelView<OrderData>, public ICountdownDisplayer {
  // When false, an expired order stays in the store and only its countdown stands at zero.
  bool _removeOnCountdownExpires = true;
  FIELDS(AlliancesPurchaseAssistanceCountdownTextView, Component, _removeOnCountdownExpires)

  std::int64_t _id = 0;

  void Show(const OrderData& order) override {
    // The id is kept and not the order, because a gift puts a new object for the same order into
    // the store. OnCountdownExpires looks up the one that is there by then.
    _id = order.Id;
    // The seconds left are turned into a fixed end on the server's clock: 90 seconds left at
    // 12:00:00 end at 12:01:30.
    CountdownUtils::StartCountdown(*this, Single<ServerTime>().Time().AddSeconds(order.GetTimeLeftFromServerTime()));
  }
  void OnDisabled() override { CountdownDisposable().Clear(); }

  void OnCountdownTick(TimeSpan timeLeft) override { Label().SetText(Wording::TimeLeft(timeLeft)); }
  void OnCountdownExpires() override {
    // Writes zero, so that the last time shown isn't left standing.
    OnCountdownTick({});
    const Ptr<OrderData> order = TheOrders().Find(_id);
    // The order may be gone already, for instance when another countdown for it has ended first.
    // Then there is nothing to remove.
    if (_removeOnCountdownExpires && order) TheOrders().RemoveElement(order);
  }
};
COMPONENT(AlliancesPurchaseAssistanceCountdownTextView)

std::string WriteGivenOfTotal(const OrderData& order) {
  return Format("{0} / {1} {2}", Wording::Count(order.CurrentMoney), Wording::Count(order.TotalMoney),
                EmojiConstants::Dollars);
}
VIEW("AlliancesPurchaseAssistanceDonationTextView", ModelText<OrderData>, &WriteGivenOfTotal)

class AlliancesPurchaseAssistanceInteractableButtonView : public ModelView<OrderData> {
  // A fully paid order takes no more gifts, so its button can't be pressed.
  void Show(const OrderData& order) override { Object()->Require<Engine::Button>().SetInteractable(!order.FullyPaid); }
};
COMPONENT(AlliancesPurchaseAssistanceInteractableButtonView)

// Three lie on top of each other: the next gift, what has been given, and what the others have given.
class OrderGauge : public ModelView<OrderData> {
 protected:
  // The dollars this gauge stands for, out of the order's TotalMoney. Take a total of 10 million
  // with 6 given, 2 of them by the player's airline, and 3 typed: the gauges stand for 9, 6 and 4
  // million. What shows between 4 and 6 is the player's own share, and between 6 and 9 the gift he
  // is about to make.
  virtual std::int64_t Part(const OrderData& order) const = 0;

 private:
  void Show(const OrderData& order) final {
    Object()->Require<Engine::Image>().SetFill(FillOf(Part(order), order.TotalMoney));
  }
};

class AlliancesPurchaseAssistancePreviewDonationGaugeView : public OrderGauge {
  Ref<IntReactiveVariable> _amount;
  FIELDS(AlliancesPurchaseAssistancePreviewDonationGaugeView, Component, _amount)

  Observable<Unit> Besides() override {
    // The typed amount isn't part of the order, so it has to be named here as a further reason to
    // redraw; otherwise the preview would stand still while the player types.
    return _amount->Property() | Map([] { return Unit(); });
  }
  std::int64_t Part(const OrderData& order) const override {
    // May go beyond the total: with 9 of 10 million given and 3 typed it is 12 million. Nothing is
    // cut off here, so that is left to FillOf.
    return order.CurrentMoney + _amount->Value() * DollarsInAMillion;
  }
};
COMPONENT(AlliancesPurchaseAssistancePreviewDonationGaugeView)

class AlliancesPurchaseAssistanceOurDonationGaugeView : public OrderGauge {
  std::int64_t Part(const OrderData& order) const override { return order.CurrentMoney; }
};
COMPONENT(AlliancesPurchaseAssistanceOurDonationGaugeView)

class AlliancesPurchaseAssistanceTotalDonationGaugeView : public OrderGauge {
  // Gifts still waiting are in both figures, since they are added through AddAirlineMoney, so the
  // difference doesn't move when the player gives.
  std::int64_t Part(const OrderData& order) const override { return order.CurrentMoney - order.AirlineMoney; }
};
COMPONENT(AlliancesPurchaseAssistanceTotalDonationGaugeView)

// ---------------------------------------------------------------- Its details

class AlliancesPurchaseAssistanceShowDetailsButton : public BaseButton {
  Ref<LongReactiveVariable> _selectedId;
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesPurchaseAssistanceShowDetailsButton, BaseButton, _selectedId, _screenElement)

  void OnClick() override {
    // Only the id is handed on; the setter below finds the order in the store by it.
    const std::int64_t id = GetModelHolder(this).Cast<OrderData>().Model()->Id;
    _screenElement->Open(ScreenLayer::LeftPanel);
    // The setter reads the id when it is enabled and follows its changes after that, so it also
    // gets an id that is set once the screen is open.
    _selectedId->SetValue(id);
  }
};
COMPONENT(AlliancesPurchaseAssistanceShowDetailsButton)

// An order that has left the store stays on the screen.
class AlliancesPurchaseAssistanceDetailsDataHolderSetter : public Component {
  Ref<LongReactiveVariable> _selectedId;
  FIELDS(AlliancesPurchaseAssistanceDetailsDataHolderSetter, Component, _selectedId)

  void OnEnabled() override {
    // Used for both triggers below. When the id isn't found the holder simply keeps the model it
    // has.
    const auto show = [this] {
      if (const Ptr<OrderData> order = TheOrders().Find(_selectedId->Value())) {
        Object()->Require<ModelHolder>().SetModel(order);
      }
    };
    _selectedId->Property() | Subscribe(EnabledLifetime(), show);
    // The same id can stand for a new object: a gift or a reply replaces the order in the store,
    // and without this the details would go on showing the old figures.
    ObserveCollectionChanges(TheOrders().PurchaseAssistance()) | LastOfFrame() | Subscribe(EnabledLifetime(), show);
  }
};
COMPONENT(AlliancesPurchaseAssistanceDetailsDataHolderSetter)

class AlliancesPurchaseAssistanceDetailsAdapter : public SingleViewTypeAdapter<OrderedAircraft> {
  Ref<ModelHolder> _detailHeaderItemDataHolder;
  FIELDS(AlliancesPurchaseAssistanceDetailsAdapter, SingleViewTypeAdapter<OrderedAircraft>, _detailHeaderItemDataHolder)

  void OnStart() override {
    SingleViewTypeAdapter::OnStart();
    // Follows the order held by the header, so the aircraft are replaced whenever that holder gets
    // a model, also when it is the same order with new figures.
    GetModelObservableNotNull<OrderData>(_detailHeaderItemDataHolder.Get()) |
        Subscribe(Lifetime(), [this](const Ptr<OrderData>& order) { Replace(order->AircraftList); });
  }
};
COMPONENT(AlliancesPurchaseAssistanceDetailsAdapter)

std::string WriteOrderedPrice(const OrderedAircraft& aircraft) {
  constexpr int EventPastilleId = 1;
  // One badge with this id is enough, wherever it stands: {4, 1} colours the price, {4} or an
  // empty list leaves it white.
  const bool isOnSale = std::ranges::count(aircraft.PastillesId, EventPastilleId) != 0;
  return Zeduzoda::WithColor(Wording::Amount(aircraft.Price, EmojiConstants::Dollars),
                             isOnSale ? CVColors::PositiveNumberColor : Color::White());
}

VIEW("AlliancesPurchaseAssistanceDetailsAircraftImageView", DisplayImageFromURLView, "SkinPath")
VIEW("AlliancesPurchaseAssistanceDetailsAircraftModelNameTextView", ModelText<OrderedAircraft>,
     [](const OrderedAircraft& aircraft) { return aircraft.ModelName; })
VIEW("AlliancesPurchaseAssistanceDetailsAircraftPriceTextView", ModelText<OrderedAircraft>, &WriteOrderedPrice)
VIEW("AlliancesPurchaseAssistanceDetailsAircraftQuantityTextView", ModelText<OrderedAircraft>,
     [](const OrderedAircraft& aircraft) { return Format("x{0}", aircraft.Quantity); })

struct OrderedBadge {
  int Id = 0;

  // An id that LoadingContainer doesn't know gives an empty path, so the missing entry is never
  // read.
  std::string ImagePath() const {
    const auto pastille = Single<LoadingContainer>().GetPastilleFromId(Id);
    return pastille ? pastille->image : "";
  }
  // The view below asks for the path by this name, so the two have to be renamed together.
  ENTRIES(OrderedBadge, void, ImagePath)
};
VIEW("AlliancesPurchaseAssistanceDetailsPastilleImageView", DisplayImageFromURLView, "ImagePath")

class AlliancesPurchaseAssistanceDetailsPastillesInstantiator : public ModelView<OrderedAircraft> {
  Ref<ModelHolder> _pastilleModel;
  FIELDS(AlliancesPurchaseAssistanceDetailsPastillesInstantiator, Component, _pastilleModel)

  void Show(const OrderedAircraft& aircraft) override {
    // Badges from an earlier Show have to go first, or they would pile up. The loop runs over a
    // copy of the list, since destroying a child may change the list it is taken from.
    for (Engine::Object* child : std::vector(Object()->Children())) child->Destroy();
    // One copy of the template for each id, in the order of the list; an id listed twice gives two
    // badges. The template mustn't be a child of this object, or the loop above would destroy it
    // before it is copied.
    for (const int id : aircraft.PastillesId) Engine::Copy(*_pastilleModel, Object())->SetModel(Make<OrderedBadge>(id));
  }
};
COMPONENT(AlliancesPurchaseAssistanceDetailsPastillesInstantiator)

}  // namespace
