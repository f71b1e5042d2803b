// The models for sale, as the player narrows and sorts them.
#include <algorithm>

#include "game/fleet/order/ModelSelection.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/ui/filters/Sorting.h"
#include "game/ui/inputs/DataDropdowns.h"
#include "game/ui/lists/FilterDropdowns.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/ui/recycler/RecyclerView.h"
#include "game/ui/views/Appliers.h"
#include "game/ui/views/Pictures.h"
#include "game/world/ApiExtensions.h"

namespace {

using ModelsForSale = std::vector<Ptr<AircraftPurchaseModel>>;

// ---------------------------------------------------------------- Filter and sort

enum class AircraftPurchaseTypeFilterValues {
  // The order of these values carries meaning: FilterByTypeForPurchase compares with
  // OnlyAvailable, so that value and those after it also demand an unlocked model. A value that
  // should ignore availability has to stand before it.
  All,
  ShortHaul,
  MediumHaul,
  LongHaul,
  Cargo,
  OnlyAvailable,
  SHAvailable,
  MHAvailable,
  LHAvailable,
  CargoAvailable
};

// Each choice pairs a type (everything, one haul or cargo) with one of two scopes, the whole
// catalogue or unlocked models alone. The dropdown only holds the choice; the list adapter applies
// it through the static filter below.
class AircraftPurchaseTypeFilterDropdown : public FilterDropdown<AircraftPurchaseTypeFilterValues> {
  using enum AircraftPurchaseTypeFilterValues;

 public:
  static constexpr const char* AllKey = "Filters/AllAircrafts";
  static constexpr const char* ShortHaulKey = "BaseTranslation/ShortHaul";
  static constexpr const char* MediumHaulKey = "BaseTranslation/MediumHaul";
  static constexpr const char* LongHaulKey = "BaseTranslation/LongHaul";
  static constexpr const char* CargoKey = "BaseTranslation/Cargo";
  static constexpr const char* AvailableOnlyKey = "Filters/AvailableOnly";
  static constexpr const char* SHAvailableKey = "Filters/AircraftPurchase/SHAvailable";
  static constexpr const char* MHAvailableKey = "Filters/AircraftPurchase/MHAvailable";
  static constexpr const char* LHAvailableKey = "Filters/AircraftPurchase/LHAvailable";
  static constexpr const char* CargoAvailableKey = "Filters/AircraftPurchase/CargoAvailable";

  // Tests availability first, then the haul, then cargo. An unlocked short-haul passenger model
  // under CargoAvailable passes the first test, matches none of the haul choices and fails on the
  // last line, since it is not full cargo. A haul choice looks at the haul alone, so a full-cargo
  // model of that haul passes too.
  static bool FilterByTypeForPurchase(AircraftPurchaseTypeFilterValues value, AircraftHaul haul, bool isAvailable,
                                      bool isFullCargo) {
    if (value >= OnlyAvailable && !isAvailable) return false;
    if (value == ShortHaul || value == SHAvailable) return haul == AircraftHaul::SH;
    if (value == MediumHaul || value == MHAvailable) return haul == AircraftHaul::MH;
    if (value == LongHaul || value == LHAvailable) return haul == AircraftHaul::LH;
    // All, OnlyAvailable and the two cargo choices get this far. For the first two the right-hand
    // side is true whatever the model carries; for the cargo ones isFullCargo alone decides.
    return isFullCargo || (value != Cargo && value != CargoAvailable);
  }
  // Renting is not narrowed by type, so there is nothing to pass in and the answer is fixed.
  static bool FilterByTypeForRent() { return true; }
  void ResetFilter() { ResetItems(); }

  FIELDS(AircraftPurchaseTypeFilterDropdown, Component)
  OPERATIONS(AircraftPurchaseTypeFilterDropdown, ResetFilter)

 protected:
  AircraftPurchaseTypeFilterValues DefaultValue() const override { return All; }
  std::vector<Item> GetOrderedItemList() const override {
    return {
        {All, AllKey},
        {ShortHaul, ShortHaulKey},
        {MediumHaul, MediumHaulKey},
        {LongHaul, LongHaulKey},
        {Cargo, CargoKey},
        {OnlyAvailable, AvailableOnlyKey},
        {SHAvailable, SHAvailableKey},
        {MHAvailable, MHAvailableKey},
        {LHAvailable, LHAvailableKey},
        {CargoAvailable, CargoAvailableKey},
    };
  }
};
COMPONENT(AircraftPurchaseTypeFilterDropdown)

enum class AircraftPurchaseSortDropdownValues { Price, Speed, Range, Seat, Payload, Constructor };
using AircraftPurchaseSort = std::pair<AircraftPurchaseSortDropdownValues, bool>;

// A choice is a column together with a direction, where true means ascending. Every column is
// therefore listed twice below, once for each direction.
class AircraftPurchaseSortDropdown : public SortDropdown<AircraftPurchaseSortDropdownValues> {
  using enum AircraftPurchaseSortDropdownValues;

 public:
  // Gives the one value by which a model is compared. Choose calls it for the column picked, and
  // the direction is applied there, so keys must not be negated or reversed here.
  static Sorting::Key KeyOf(const AircraftPurchaseModel& model, AircraftPurchaseSortDropdownValues value) {
    switch (value) {
      case Speed: return model.Speed;
      case Range: return model.RangeKm;
      case Seat: return model.TotalSeats;
      case Payload: return model.Payload;
      case Constructor: return model.Manufacturer;
      // Price has no case of its own and lands here. A new column without a case would also be
      // sorted by price, without any error.
      default: return model.Price.Value();
    }
  }
  FIELDS(AircraftPurchaseSortDropdown, Component)

 protected:
  // Cheapest first until the player picks something else.
  AircraftPurchaseSort DefaultValue() const override { return {Price, true}; }
  std::vector<Item> GetOrderedItemList() const override {
    // Price offers ascending first, while the other numeric columns offer descending first, so
    // that the fastest or largest models are the nearer choice. The two Constructor entries need
    // no arrow because their labels already tell the direction.
    return {
        SortItem(Price, true, "Popup/LineCreationLineSelection/Price", ArrowUp),
        SortItem(Price, false, "Popup/LineCreationLineSelection/Price", ArrowDown),
        SortItem(Speed, false, "MenuRoot/HomePage/MapAircraftDetail/Speed", ArrowDown),
        SortItem(Speed, true, "MenuRoot/HomePage/MapAircraftDetail/Speed", ArrowUp),
        SortItem(Range, false, "BaseTranslation/Range", ArrowDown),
        SortItem(Range, true, "BaseTranslation/Range", ArrowUp),
        SortItem(Seat, false, "BaseTranslation/Seats", ArrowDown),
        SortItem(Seat, true, "BaseTranslation/Seats", ArrowUp),
        SortItem(Payload, false, "BaseTranslation/Payload", ArrowDown),
        SortItem(Payload, true, "BaseTranslation/Payload", ArrowUp),
        SortItem(Constructor, true, "Filters/ConsAToZ"),
        SortItem(Constructor, false, "Filters/ConsZToA"),
    };
  }
};
COMPONENT(AircraftPurchaseSortDropdown)

// ---------------------------------------------------------------- The list

class AircraftPurchaseSelectionAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<AircraftPurchaseModel>> {
 public:
  const ReadOnlyCollection<Ptr<AircraftPurchaseModel>>& VisibleItems() const { return Items(); }
  // Fires after the items have been replaced, and also for an empty result, which is what the
  // no-result display below waits for.
  const Observable<ModelsForSale>& OnListChanged() const { return _onListChanged; }

  FIELDS(AircraftPurchaseSelectionAdapter, SingleViewTypeAdapter<Ptr<AircraftPurchaseModel>>, _categoriesFilter,
         _sortDropdown, _typeFilter, _routeFilter)

 protected:
  // Bound to Lifetime() and not to the enabled one, so the scroll back is set up once and not
  // again with each enabling.
  void OnCreated() override {
    Filters() | Subscribe(Lifetime(), [this] { ScrollBackOnceShown(); });
  }

  void OnEnabled() override {
    const auto& data = Object()->RequireUpward<IAircraftPurchaseFlowModelContainer>();
    // Needs a value from both the catalogue and the filters before it runs, then runs again when
    // either changes. LastOfFrame folds several changes within one frame into a single rebuild of
    // the list.
    CombineLatest(data.AircraftPurchaseFlowData() | Debounce(Frames(1)), Filters()) | LastOfFrame() |
        Subscribe(EnabledLifetime(), [this](const Ptr<AircraftPurchaseFlowModel>& all, const Wishes& wishes) {
          // A null flow model gives an empty list instead of stopping here, so rows from an
          // earlier catalogue don't stay on screen.
          const ModelsForSale models = all ? Choose(all->AircraftList, wishes) : ModelsForSale();
          Replace(models);
          // Must come after Replace: the scroll back that listens here marks the views dirty, and
          // they have to be rebuilt from the new items.
          _onListChanged.Next(models);
        });
  }

 private:
  using Route = Ptr<ALL_ROUTES::MinimalRoute>;
  using Wishes = std::tuple<CategoriesFilterValues, AircraftPurchaseSort, AircraftPurchaseTypeFilterValues, Route>;

  // The order of the four sources has to match the Wishes tuple, which Choose unpacks by position.
  // Resetting several filters in one frame yields one set of wishes, not four.
  Observable<Wishes> Filters() const {
    return CombineLatest(_categoriesFilter->Filter(), _sortDropdown->Filter(), _typeFilter->Filter(),
                         _routeFilter->SelectedItemObservable()) |
           LastOfFrame();
  }

  // Without a route every model serves. Otherwise both limits are inclusive: with a minimum
  // category of 3 and a dis of 6000, a model of category 3 and 6000 km stays, while one of
  // category 4 or of 5999 km goes.
  static bool Serves(const AircraftPurchaseModel& model, const Route& route) {
    return !route || (model.Category <= ApiExtensions::GetMinCategory(*route) && model.RangeKm >= route->dis);
  }

  // Keeps a model only if it passes category, route and type together, then sorts what is left.
  // The catalogue itself is not reordered, because the work is done on a new vector of pointers.
  static ModelsForSale Choose(const ModelsForSale& all, const Wishes& wishes) {
    const auto& [categories, sort, type, route] = wishes;
    ModelsForSale kept;
    for (const auto& model : all) {
      if (CategoriesFilterDropdown::FilterByCategory(model->Category, categories) && Serves(*model, route) &&
          AircraftPurchaseTypeFilterDropdown::FilterByTypeForPurchase(type, model->Haul, model->IsUnlocked,
                                                                      model->IsFullCargo)) {
        kept.push_back(model);
      }
    }
    // The column is copied into the lambda, so the key holds no reference into the wishes.
    const auto key = [by = sort.first](const auto& model) { return AircraftPurchaseSortDropdown::KeyOf(*model, by); };
    return Sorting::Sorted(std::move(kept), {key, sort.second ? Sorting::Ascending : Sorting::Descending});
  }

  // The models that the filters ask for come at the end of the frame, too.
  void ScrollBackOnceShown() {
    // First() lets each filter change scroll once only. A catalogue update that no filter caused
    // finds nobody waiting here and leaves the player's position alone.
    _onListChanged | First() | Subscribe(Lifetime(), [this] {
      auto* list = RecyclerView();
      // The adapter may have no recycler view to scroll; the items have been replaced all the
      // same.
      if (!list) return;
      list->SetViewsDirty();
      // Scrolling waits for the view update, since until then the rows laid out are still those of
      // the previous items.
      list->AddPostUpdateViewsCall([list] { list->ScrollToBeginning(); });
    });
  }

  Ref<CategoriesFilterDropdown> _categoriesFilter;
  Ref<AircraftPurchaseSortDropdown> _sortDropdown;
  Ref<AircraftPurchaseTypeFilterDropdown> _typeFilter;
  Ref<ReferenceRouteFilterDropdown> _routeFilter;
  Subject<ModelsForSale> _onListChanged;
};
COMPONENT(AircraftPurchaseSelectionAdapter)

// Before the catalogue is there the filters aren't to blame.
class AircraftPurchaseSelectionNoResultFromFilterDisplayer : public Component {
  Ref<Engine::Object> _content;
  FIELDS(AircraftPurchaseSelectionNoResultFromFilterDisplayer, Component, _content)

  void OnEnabled() override {
    // The lambda below takes its own copy of this and reads Value() when a list arrives, so it
    // sees whether the catalogue is there by then, not whether it was at enabling.
    const auto& data = Object()->RequireUpward<IAircraftPurchaseFlowModelContainer>().AircraftPurchaseFlowData();
    // An empty list shows the content only if the catalogue is present. Empty without a catalogue,
    // or not empty at all, hides it.
    Object()->Require<AircraftPurchaseSelectionAdapter>().OnListChanged() | LastOfFrame() |
        Subscribe(EnabledLifetime(), [this, data](const ModelsForSale& shown) { Show(shown.empty() && data.Value()); });
  }
  // The subscription ends with the enabled lifetime, so no later list could hide the content; it
  // has to be done here.
  void OnDisabled() override { Show(false); }
  void Show(bool show) const {
    if (_content) _content->SetActive(show);
  }
};
COMPONENT(AircraftPurchaseSelectionNoResultFromFilterDisplayer)

// The list above the order from which further models join it. It must not wake before it is asked for.
class AircraftPurchaseModelPickerDisplayer : public Component {
  Ref<ScreenElement> _element;
  Ref<Engine::Object> _picker;
  FIELDS(AircraftPurchaseModelPickerDisplayer, Component, _element, _picker)

  void OnStart() override {
    // Follows the stack for the whole lifetime, so the picker is switched off again when the
    // screen leaves the stack, not only on when it enters.
    _element->IsInStack() | Subscribe(Lifetime(), [this](bool isOpen) { _picker->SetActive(isOpen); });
  }
};
COMPONENT(AircraftPurchaseModelPickerDisplayer)

// ---------------------------------------------------------------- On its cards

// A frame late, so that cards which fly past load nothing.
class AircraftPurchaseImageView : public ImageView {
 public:
  AircraftPurchaseImageView() : ImageView("AircraftSkinPath") {}

 private:
  // Each new model restarts the one-frame wait, so a card that is handed three models in quick
  // succession loads the image of the last one only.
  void Follow(Engine::Lifetime& lifetime) override {
    GetModelObservable(this) | Debounce(Frames(1)) |
        Subscribe(lifetime, [this](const AnyModel& model) { ShowModel(model); });
  }
};
COMPONENT(AircraftPurchaseImageView)

std::string WriteGeneralDiscount(float percentage) {
  // The sign is dropped, so -15 and 15 both read 15%. Only this number is coloured, not the label
  // around it.
  const std::string whole = Format("{0}%", Engine::ToInt32(std::abs(percentage)));
  return ReplaceAll(Translation("PurchaseSummary/PriceGeneralDiscount/Label"), "#PRICE",
                    DizaduzExtensions::WithDizaduzColor(whole, CVColors::PositiveNumberColor));
}

VIEW("AircraftPurchaseGeneralDiscountText", ShowText, "PromotionPercentage", Write<&WriteGeneralDiscount>())
VIEW("AircraftPurchaseSpeedTextView", ShowText, "Speed", Write<&Converters::Aircraft::GetSpeedText>())
VIEW("GameObjectActivatorFunctionOfRoundTrip", Activator, "HasRoundTrip")

}  // namespace
