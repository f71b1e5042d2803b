// The livery screen: the lines of the order, and the liveries for the selected one.
#include <algorithm>

#include "game/fleet/order/Configuration.h"
#include "game/fleet/order/LiveryChoice.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/utils/InputFields.h"
#include "game/ui/filters/Sorting.h"
#include "game/ui/lists/FilterDropdowns.h"
#include "game/ui/views/Pictures.h"

namespace {

using AircraftPurchaseUtils::AircraftSkinStatus;
using OfferedLivery = Ptr<AircraftSkin>;
using PaintedLine = AircraftPurchaseLiveryChoiceSelectedAircraft;

// Nulls are held back, so subscribers can dereference the livery without a check.
Observable<OfferedLivery> HeldLiveries(const Component& view) { return GetModelObservableNotNull<AircraftSkin>(&view); }
void WriteOn(const Component& view, std::string_view text) { view.Object()->Require<Engine::Label>().SetText(text); }

// ---------------------------------------------------------------- The lines

class AircraftPurchaseLiveryChoiceAircraftAdapter : public RidiridoRV::SingleViewTypeAdapter<OrderLine> {
  Ref<AircraftPurchasePayloadVariable> _aircraftPurchasePayload;
  Ref<PaintedLine> _selectedElement;
  FIELDS(AircraftPurchaseLiveryChoiceAircraftAdapter, SingleViewTypeAdapter<OrderLine>, _aircraftPurchasePayload,
         _selectedElement)

  void OnEnabled() override {
    const auto& lines = _aircraftPurchasePayload->Value().AircraftList();
    // The rows are filled anew at each enabling, from the order as it is then.
    Replace(lines.All());
    // The selection waits one frame and so comes after the link to Items() below, which is made at
    // once. The lambda holds its own copy of the list, as the local reference is gone by then.
    Timer(Frames(1)) | Subscribe(EnabledLifetime(), [this, lines] {
      // With an empty order nothing is selected.
      if (!lines.Empty()) _selectedElement->SetSelection(lines[0]);
    });
    _selectedElement->LinkToReactiveCollection(EnabledLifetime(), Items());
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceAircraftAdapter)

// For the large picture.
class AircraftPurchaseLiveryChoiceSelectedAircraftDataSetter : public Component {
  Ref<PaintedLine> _selectedElement;
  FIELDS(AircraftPurchaseLiveryChoiceSelectedAircraftDataSetter, Component, _selectedElement)

  void OnEnabled() override {
    _selectedElement->Observable() |
        Subscribe(EnabledLifetime(), [this](const OrderLine& line) { GetModelHolder(this).SetModel(line); });
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceSelectedAircraftDataSetter)

class AircraftPurchaseLiveryChoiceAircraftFrameSelectionGameObjectActivator : public Component {
  Ref<PaintedLine> _selectedElement;
  FIELDS(AircraftPurchaseLiveryChoiceAircraftFrameSelectionGameObjectActivator, Component, _selectedElement)

  void OnStart() override {
    // Bound to Lifetime() from OnStart, not to the enabled time: this component switches its own
    // object off, and a subscription that ended with that could never switch it on again.
    CombineLatest(HeldLines(*this), _selectedElement->Observable() | NotNull()) |
        Subscribe(Lifetime(),
                  [this](const OrderLine& held, const OrderLine& selected) { Object()->SetActive(held == selected); });
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceAircraftFrameSelectionGameObjectActivator)

// Of the livery that the line has by now.
class AircraftPurchaseLiveryChoiceLiveryNameTextView : public Component {
  void OnEnabled() override {
    // Follows the name for as long as the line is held, so choosing another livery rewrites the
    // text without a new line being set.
    HeldLines(*this) | SwitchMap([](const OrderLine& line) { return line->LiveryName(); }) |
        Subscribe(EnabledLifetime(), [this](const Vudide::LocalizedString& name) { WriteOn(*this, name.ToString()); });
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceLiveryNameTextView)

// ---------------------------------------------------------------- Filter and sort

enum class AircraftPurchaseLiveryChoiceFilterValues { All, Owned, Ridirido, Manufacturer };

class AircraftPurchaseLiveryChoiceFilterDropdown : public FilterDropdown<AircraftPurchaseLiveryChoiceFilterValues> {
  using enum AircraftPurchaseLiveryChoiceFilterValues;

 public:
  static constexpr const char* AllKey = "Filters/AllLiveries";
  static constexpr const char* OwnedKey = "Filters/OwnedLiveries";
  static constexpr const char* RidiridoKey = "Filters/RidiridoLiveries";
  static constexpr const char* ManufacturerKey = "Popup/Auction/Filter/ConstructorLivery";

  // The constructor's livery is known only by its id, which the caller has to work out from all
  // liveries of the model. Owned takes in more than what was bought: a livery with a price of 0 or
  // one that can be applied passes too. All falls to the default.
  static bool FilterSkin(const AircraftSkin& skin, AircraftPurchaseLiveryChoiceFilterValues filter, int constructorID) {
    switch (filter) {
      case Manufacturer: return skin.ID == constructorID;
      case Ridirido: return skin.Status == "ridirido";
      case Owned: return skin.Purchased || skin.ZURedod.Value() == 0 || skin.CanBeApplied;
      default: return true;
    }
  }
  void ResetFilter() { ResetItems(); }

  FIELDS(AircraftPurchaseLiveryChoiceFilterDropdown, Component)
  OPERATIONS(AircraftPurchaseLiveryChoiceFilterDropdown, ResetFilter)

 protected:
  // Must be one of the items listed below.
  AircraftPurchaseLiveryChoiceFilterValues DefaultValue() const override { return All; }
  std::vector<Item> GetOrderedItemList() const override {
    return {{All, AllKey}, {Owned, OwnedKey}, {Ridirido, RidiridoKey}, {Manufacturer, ManufacturerKey}};
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceFilterDropdown)

enum class AircraftPurchaseLiveryChoiceSortDropdownValue { Oldest, Name };
using LiveryChoiceSort = std::pair<AircraftPurchaseLiveryChoiceSortDropdownValue, bool>;

class AircraftPurchaseLiveryChoiceSortDropdown : public SortDropdown<AircraftPurchaseLiveryChoiceSortDropdownValue> {
  using enum AircraftPurchaseLiveryChoiceSortDropdownValue;

 public:
  // Names are compared as the player reads them, so their order can change with the language. Age
  // is taken from the id: a lower one counts as older.
  static Sorting::Key KeyOf(const AircraftSkin& skin, AircraftPurchaseLiveryChoiceSortDropdownValue value) {
    return value == Name ? Sorting::Key(skin.LiveryName.ToString()) : Sorting::Key(skin.ID);
  }
  FIELDS(AircraftPurchaseLiveryChoiceSortDropdown, Component)

 protected:
  // The second value means ascending; Choose turns it into the direction of the sort.
  LiveryChoiceSort DefaultValue() const override { return {Oldest, true}; }
  std::vector<Item> GetOrderedItemList() const override {
    // Each key appears in both directions. Ascending ids give the oldest first, descending ids the
    // most recent.
    return {SortItem(Oldest, true, "Filters/MostOld"), SortItem(Oldest, false, "Filters/MostRecent"),
            SortItem(Name, true, "Filters/AtoZ"), SortItem(Name, false, "Filters/ZtoA")};
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceSortDropdown)

// ---------------------------------------------------------------- The liveries

class AircraftPurchaseLiveryChoiceSkinsAdapter : public RidiridoRV::SingleViewTypeAdapter<OfferedLivery> {
  Ref<PaintedLine> _selectedElement;
  Ref<AircraftPurchaseLiveryChoiceFilterDropdown> _liveryChoiceFilterDropdown;
  Ref<AircraftPurchaseLiveryChoiceSortDropdown> _liveryChoiceSortDropdown;
  Ref<InputFieldDataHolder> _searchInputField;
  // Shown in place of an empty list, but not while the liveries are loading.
  Ref<Engine::Object> _noResult;
  FIELDS(AircraftPurchaseLiveryChoiceSkinsAdapter, SingleViewTypeAdapter<OfferedLivery>, _selectedElement,
         _liveryChoiceFilterDropdown, _liveryChoiceSortDropdown, _searchInputField, _noResult)

  using Offer = Ptr<AircraftSkinsModel>;
  using Wishes = std::tuple<AircraftPurchaseLiveryChoiceFilterValues, LiveryChoiceSort, std::string>;

  void OnEnabled() override {
    LogInformation("Aircraft Purchase enable");
    // The chain goes from the selected line to its model and on to that model's offer. Distinct()
    // compares pointers, so going from one line to another of the same model doesn't rebuild the
    // list.
    const auto offers = _selectedElement->Observable() | NotNull() |
                        SwitchMap([this](const OrderLine& line) { return OffersFor(line->ModelId()); }) | Distinct();
    // Grouped into one value, in the order that Wishes spells out; Choose takes it apart in that
    // same order.
    const auto filters = CombineLatest(_liveryChoiceFilterDropdown->Filter(), _liveryChoiceSortDropdown->Filter(),
                                       _searchInputField->Data());
    // A new line can change the offer, the filter and the loading state within one frame.
    // LastOfFrame() turns these into a single rebuild with values that belong together.
    CombineLatest(offers, filters, ChoiceData().IsLoading()) | LastOfFrame() |
        Subscribe(EnabledLifetime(), [this](const Offer& offer, const Wishes& wishes, bool isLoading) {
          // The list is rebuilt from nothing each time. A null offer therefore leaves it empty
          // instead of keeping the cards of another model.
          Clear();
          if (offer) {
            for (OfferedLivery& skin : Choose(offer, wishes)) Add(std::move(skin));
          }
          // Counted after the cards were added. An empty list during loading isn't a result yet,
          // so the notice waits for the end of it.
          _noResult->SetActive(Count() == 0 && !isLoading);
        });
  }
  void OnDisabled() override { LogInformation("Aircraft Purchase disable"); }

  const AircraftPurchaseLiveryChoiceData& ChoiceData() const {
    return Object()->RequireUpward<AircraftPurchaseLiveryChoiceData>();
  }

  // None while they aren't loaded: those of the model before must not stay.
  Observable<Offer> OffersFor(int modelId) const {
    const auto& all = ChoiceData().AircraftSkinsModel();
    // Watches the dictionary, not just one lookup, so an offer that is loaded later reaches the
    // list without a new selection.
    return ObserveCollectionChanges(all) | Map([modelId](const ReadOnlyDictionary<int, Offer>& offers) {
             const Offer* offer = offers.Find(modelId);
             return offer ? *offer : nullptr;
           });
  }

  // Filters first and sorts what is left. The offer itself is neither changed nor reordered.
  static std::vector<OfferedLivery> Choose(const Offer& offer, const Wishes& wishes) {
    // Needed before the search for the lowest id: in an empty range min_element returns the end,
    // which must not be dereferenced.
    if (offer->Skins.empty()) return {};
    const auto& [filter, sort, searched] = wishes;
    // The lowest id of the whole offer stands for the constructor's livery: with 12, 7 and 30 it
    // is 7. It has to be found before filtering, or the lowest of the remaining ones would take
    // its place.
    const int constructorId = std::ranges::min_element(offer->Skins, {}, &AircraftSkin::ID)->ID;
    std::vector<OfferedLivery> kept;
    for (AircraftSkin& skin : offer->Skins) {
      if (AircraftPurchaseLiveryChoiceFilterDropdown::FilterSkin(skin, filter, constructorId) &&
          (searched.empty() || Engine::ContainsIgnoringCase(skin.LiveryName.ToString(), searched))) {
        // The pointer aims at one livery but shares ownership of the whole offer. Nothing is
        // copied, and a card keeps its livery alive even if the offer leaves the dictionary.
        kept.emplace_back(std::shared_ptr<AircraftSkin>(offer.Shared(), &skin));
      }
    }
    const auto key = [by = sort.first](const OfferedLivery& skin) {
      return AircraftPurchaseLiveryChoiceSortDropdown::KeyOf(*skin, by);
    };
    // The key decides what is compared and the flag the direction, so four menu items need only
    // two keys.
    return Sorting::Sorted(std::move(kept), {key, sort.second ? Sorting::Ascending : Sorting::Descending});
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceSkinsAdapter)

// ---------------------------------------------------------------- On their cards

VIEW("AircraftPurchaseLiveryChoicePastilleRawImageView", ImageView, "PastillesPath")

class AircraftPurchaseLiveryChoiceSkinFrameSelectionGameObjectActivator : public Component {
  Ref<PaintedLine> _selectedElement;
  FIELDS(AircraftPurchaseLiveryChoiceSkinFrameSelectionGameObjectActivator, Component, _selectedElement)

  void OnStart() override {
    // Follows both the selected line and the livery it wears, so the frame moves when either
    // changes.
    const auto chosen = _selectedElement->Observable() | NotNull() |
                        SwitchMap([](const OrderLine& line) { return line->AircraftSkinPath(); });
    // The subscription lasts beyond disabling because the object hides itself here and has to hear
    // when its livery is chosen.
    CombineLatest(HeldLiveries(*this), chosen) |
        Subscribe(Lifetime(), [this](const OfferedLivery& skin, const std::string& path) {
          // Liveries are matched by path, since the path is what the line makes known of its
          // choice.
          Object()->SetActive(skin->AircraftSkinPath == path);
        });
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceSkinFrameSelectionGameObjectActivator)

class AircraftPurchaseLiveryChoiceSkinBackgroundMaterialView : public Component {
  Color _main;
  Color _possess;
  FIELDS(AircraftPurchaseLiveryChoiceSkinBackgroundMaterialView, Component, _main, _possess)

  void OnEnabled() override {
    HeldLiveries(*this) | Subscribe(EnabledLifetime(), [this](const OfferedLivery& skin) {
      // A livery that costs nothing or can already be applied gets the second colour. The price is
      // read when the card receives its livery, not followed afterwards.
      Object()->Require<Engine::Image>().SetColor(skin->ZURedod.Value() == 0 || skin->CanBeApplied ? _possess : _main);
    });
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceSkinBackgroundMaterialView)

class AircraftPurchaseLiveryChoiceSkinCostTextView : public Component {
  Ref<Engine::Label> _crossedText;  // the usual price of one that the allowance covers
  FIELDS(AircraftPurchaseLiveryChoiceSkinCostTextView, Component, _crossedText)

  void OnEnabled() override {
    // The status is a stream, so a card changes its text when the status does, for instance when
    // the allowance begins to cover it. The price is captured once for each livery and travels
    // along.
    HeldLiveries(*this) | SwitchMap([](const OfferedLivery& skin) {
      return AircraftPurchaseUtils::GetAircraftSkinStatusWithVazirudozFreeCheck(*skin) |
             Map([price = skin->ZURedod.Value()](AircraftSkinStatus status) { return std::pair(status, price); });
    }) | Subscribe(EnabledLifetime(), [this](AircraftSkinStatus status, std::int64_t price) { Show(status, price); });
  }

  void Show(AircraftSkinStatus status, std::int64_t price) const {
    const bool isCovered = status == AircraftSkinStatus::VazirudozFree;
    // Set for every status, because a card can be given another livery and would otherwise keep
    // the crossed price of the last one.
    _crossedText->Object()->SetActive(isCovered);
    // A covered livery with a price of 50 shows 50 in brackets here and 0 in the unlock text
    // below.
    if (isCovered) _crossedText->SetText("(" + Coins(price) + ")");
    // Possessed and free liveries return early with a plain word and show no amount.
    if (status == AircraftSkinStatus::Possessed) return WriteOn(*this, Translation("Popup/MyLiveriesPopup/Possessed"));
    if (status == AircraftSkinStatus::Free) return WriteOn(*this, Translation("BaseTranslation/Free"));
    // The whole placeholder is replaced, its currency part included, because Coins adds the
    // currency itself.
    WriteOn(*this, ReplaceAll(Translation("Popup/PopupAircraftPurchaseLiveryChoice/Unlock"),
                              "#VALUE :cvc:", Coins(isCovered ? 0 : price)));
  }
  static std::string Coins(std::int64_t amount) {
    return CVTools::AddCurrencyAndFormat(static_cast<double>(amount), EmojiConstants::ZURedod);
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceSkinCostTextView)

// ---------------------------------------------------------------- The allowance

class AircraftPurchaseLiveryChoiceFreeVazirudozCounterTextView : public Component {
  Ref<FreeLiveryCounter> _freeVazirudozCounterScriptable;
  FIELDS(AircraftPurchaseLiveryChoiceFreeVazirudozCounterTextView, Component, _freeVazirudozCounterScriptable)

  void OnEnabled() override {
    const FreeLiveryCounter& counter = *_freeVazirudozCounterScriptable;
    // Reads as used out of allowed: with one of three taken, the translated word is followed by "1
    // / 3". A change of either number rewrites it.
    CombineLatest(counter.CurrentFreeVazirudoz(), counter.MaxFreeVazirudoz()) |
        Subscribe(EnabledLifetime(), [this](int used, int allowance) {
          WriteOn(*this, Format("{0} {1} / {2}", Translation("BaseTranslation/Free"), used, allowance));
        });
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceFreeVazirudozCounterTextView)

class AircraftPurchaseLiveryChoiceFreeVazirudozGameObjectActivatorFunctionOfHaveAny : public Component {
  Ref<FreeLiveryCounter> _freeVazirudozCounterScriptable;
  FIELDS(AircraftPurchaseLiveryChoiceFreeVazirudozGameObjectActivatorFunctionOfHaveAny, Component,
         _freeVazirudozCounterScriptable)

  void OnStart() override {
    // Only the size of the allowance counts, not what is left of it, so a used up allowance of 3
    // stays visible. Like the selection frames it listens for its whole lifetime, as it hides its
    // own object.
    _freeVazirudozCounterScriptable->MaxFreeVazirudoz() |
        Subscribe(Lifetime(), [this](int allowance) { Object()->SetActive(allowance != 0); });
  }
};
COMPONENT(AircraftPurchaseLiveryChoiceFreeVazirudozGameObjectActivatorFunctionOfHaveAny)

}  // namespace
