// The third step of the older purchase: the livery. It hands the whole order on, with the one that was picked.
#include "game/api/ConsumeCalls.h"
#include "game/api/SkinCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/NumberedLists.h"
#include "game/ui/filters/AircraftFilters.h"
#include "game/ui/footers/FooterBarHandler.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/world/AirlineInfo.h"

namespace {

using APIJSON::SKINSSHOP::Skin;
using LiveryList = FilterData<Ptr<SortableSkin>>;
using LiveryAdapter = RidiridoRV::SingleViewTypeAdapter<Ptr<SortableSkin>>;

// One that has left the screen comes back with another livery.
class AircraftPurchaseLivery : public Component {
 public:
  // `isFreeVazirudoz`: the player has drawn it, and may take one of those for free.
  void Init(const Skin& skin, bool isFreeVazirudoz, const Action& onPick) {
    // Kept for Select: the popup compares it with the picked livery.
    _id = skin.id;
    // Ends what the previous livery left on this card. Without it, a click would also pick the
    // earlier livery, and its picture could still arrive late.
    _whileShown.Clear();
    auto& picture = Tilemint::ToTextureContainer(*skinTexture, ImageStorageExtensions::LifecycleEvent::Destroyed);
    // Takes the old picture away at once, so that it isn't seen under the new name while the next
    // one loads.
    picture.Clear();
    _whileShown.Add(
        ImageStorageExtensions::DisplayImageFromUrlDisposable(skin.picture.GetDefaultResolution(), picture));
    nameLabel->SetText(skin.name);
    SetPrice(skin, isFreeVazirudoz);
    // The card and its check button do the same thing, and both listeners go with _whileShown at
    // the next Init.
    button->Clicked().Add(_whileShown, onPick);
    buttonCheck->Clicked().Add(_whileShown, onPick);
  }
  int Id() const { return _id; }
  void Select(bool state) {
    selectedSprite->SetActive(state);
    buyCheckbox->SetActive(state);
  }

  FIELDS(AircraftPurchaseLivery, Component, skinTexture, nameLabel, priceLabel, crossedPriceLabel, freeBackground,
         paidBackground, selectedSprite, button, buttonCheck, buyCheckbox)

 private:
  void SetPrice(const Skin& skin, bool isFreeVazirudoz) {
    // A livery that costs nothing and one that can already be applied look alike: the free
    // background shows, and no price is written.
    const bool isFree = skin.price == 0 || skin.canBeApplied;
    freeBackground->SetActive(isFree);
    paidBackground->SetActive(!isFree);
    if (isFree) return;
    // With a free draw the price reads 0 and the real one stands struck out beside it: a livery of
    // 300 shows 0 and a crossed 300. Without one, 300 is the price and the crossed label is
    // hidden.
    priceLabel->SetText(Wording::WithValue("Popup/PopupAircraftPurchaseLiveryChoice/Unlock",
                                           WriteNumber(isFreeVazirudoz ? 0 : skin.price)));
    crossedPriceLabel->SetText(Format("[s]{0} :cvc:[/s]", skin.price));
    crossedPriceLabel->Object()->SetActive(isFreeVazirudoz);
  }

  Ref<Engine::RawImage> skinTexture;
  Ref<Engine::Label> nameLabel;
  Ref<Engine::Label> priceLabel;
  Ref<Engine::Label> crossedPriceLabel;
  Ref<Engine::Object> freeBackground;
  Ref<Engine::Object> paidBackground;
  Ref<Engine::Object> selectedSprite;
  Ref<Engine::Button> button;
  Ref<Engine::Button> buttonCheck;
  Ref<Engine::Object> buyCheckbox;
  int _id = 0;
  Engine::Lifetime _whileShown;
};
COMPONENT(AircraftPurchaseLivery)

class AircraftPurchaseLiveryChoice : public CVPopupStandard {
 public:
  // Runs at each bind. A card that comes back with another livery therefore takes its mark from
  // the current selection and doesn't keep the one it had before.
  void InitCard(AircraftPurchaseLivery& card, const Ptr<SortableSkin>& livery) {
    card.Init(livery->skin, IsFreeVazirudoz(livery->skin), [this, livery] { SelectSkin(livery); });
    card.Select(card.Id() == _selectedSkin->skin.id);
  }

 private:
  Ref<LiveryAdapter> grid;
  Ref<Engine::ScrollView> scrollView;
  Ref<Engine::Object> _noResult;
  Ref<Engine::Label> _selectedLabel;
  Ref<Engine::Button> _confirmButton;

  FIELDS(AircraftPurchaseLiveryChoice, CVPopupStandard, grid, scrollView, _noResult, _selectedLabel, _confirmButton)

  Parameters _order;
  SkinsFilterHandler filterHandler;
  // Counts from zero; the grid has been given the pages from 0 up to this one.
  int _pageIndex = 0;
  bool _areVazirudozSkinsFree = false;
  Ptr<SortableSkin> _selectedSkin;
  Ptr<SortableSkin> defaultSkin;  // the one that was picked first
  LifetimeSlot _scrollListener;

  ModelHolderOf<LiveryList> DataHolder() const { return Object()->Require<ModelHolder>().Cast<LiveryList>(); }

  void OnCreated() override {
    CVPopupStandard::OnCreated();
    // Each list that comes through here starts again at page 0. The selection is left as it is, so
    // a livery that was picked stays picked even if a filter has taken it out of the list.
    GetModelObservableNotNull<LiveryList>(this, OnlyOncePerFrame::Yes) |
        Subscribe(Lifetime(), [this](const Ptr<LiveryList>& liveries) {
          _pageIndex = 0;
          grid->Clear();
          _noResult->SetActive(liveries->ViewDataList().empty());
          LoadNextSkins();
        });
  }

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    // Kept whole, because GoToConfirmation builds the final order from it.
    _order = hash;
    _pageIndex = 0;
    grid->Clear();
    // Both are emptied together, which makes LoadNextSkins choose a default for the new aircraft.
    // Until then the confirm button stays disabled.
    _selectedSkin = defaultSkin = nullptr;
    _confirmButton->SetInteractable(false);
    filterHandler.savedContent.clear();
    Api::SkinCalls::SkinsByAircraft(hash.Get<int>("aircraftID")) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const APIJSON::SKINSSHOP::SkinsResult& reply) {
          OnSkinsByAircraftIDRequestFinished(reply);
        });
  }

  void OnSkinsByAircraftIDRequestFinished(const APIJSON::SKINSSHOP::SkinsResult& reply) {
    // Either source is enough: a free skin in stock or the periodic one.
    _areVazirudozSkinsFree = reply.vazirudoz.nbFreeSkin >= 1 || reply.vazirudoz.isFreePeriodicSkinAvailable;
    filterHandler.SetContent(reply.skins);
    // Setting the model is what fills the grid: the subscription made in OnCreated answers it and
    // loads the first page.
    DataHolder().SetModel(Make<LiveryList>(filterHandler.savedContent));
    // The slot holds a single listener, so another reply replaces the old one and a scroll doesn't
    // load two pages.
    _scrollListener.Set(scrollView->Changed().Add([this] { SkinsScrollChanged(); }));
  }

  // ---------------------------------------------------------------- The cards

  bool IsFreeVazirudoz(const Skin& skin) const {
    // Two things must hold: there is a free draw, and the skin's `from` equals the player's
    // airline id written as text. Other skins keep their price.
    return _areVazirudozSkinsFree && skin.from == WriteNumber(Single<AirlineInfo>().Id());
  }

  void SkinsScrollChanged() {
    if (!NumberedLists::WantsPageAfter(_pageIndex, DataHolder().Model()->ViewDataList().size(), *scrollView)) return;
    // Raised before the load, because LoadNextSkins works out its range from it.
    ++_pageIndex;
    LoadNextSkins();
  }

  void LoadNextSkins() {
    const auto& visible = DataHolder().Model()->ViewDataList();
    // Adds just the current page; the rows of earlier pages stay. If a page held 20 and there were
    // 45 liveries, page 1 would add the indices 20 to 39 and page 2 those from 40 to 44.
    const int end = std::min(static_cast<int>(visible.size()), (_pageIndex + 1) * NumberedLists::PageSize);
    for (int i = _pageIndex * NumberedLists::PageSize; i < end; ++i) grid->Add(visible[static_cast<std::size_t>(i)]);
    // Only the first list that isn't empty gets here with nothing selected. Its first livery
    // becomes both the default and the selection, so defaultSkin is set whenever _selectedSkin is.
    if (!_selectedSkin && !visible.empty()) SelectSkin(defaultSkin = visible.front());
  }

  void SelectSkin(const Ptr<SortableSkin>& livery) {
    _selectedSkin = livery;
    _selectedLabel->SetText(livery->skin.name);
    _confirmButton->SetInteractable(true);
    // Reaches the cards that exist at this moment. Those that are bound later get their mark in
    // InitCard.
    for (auto* card : grid->Object()->GetAllDownward<AircraftPurchaseLivery>())
      card->Select(card->Id() == livery->skin.id);
  }

  void GoToConfirmation() {
    if (!_selectedSkin) return;
    const Skin& skin = _selectedSkin->skin;
    // A livery that can't be applied yet has to be unlocked along with the purchase.
    const bool unlockLivery = !skin.canBeApplied;
    Parameters order = _order;
    order.Remove("name");
    // The model's name moves from "name" to "aircraftName". It is read from _order, because the
    // copy has just lost that key.
    order.Set("aircraftName", _order.Get<std::string>("name"));
    order.Set("skinID", skin.id);
    order.Set("skinPath", skin.picture.GetDefaultResolution());
    order.Set("skinName", skin.name);
    order.Set("unlockLivery", unlockLivery);
    // Follows the same test as the card, so the confirmation charges what the card showed.
    order.Set("liveryPrice", IsFreeVazirudoz(skin) ? 0 : skin.price);
    // With a default of 5 and a pick of 9 that is still to be unlocked, skinID is 9 and
    // defaultSkinID 5. If 9 can be applied already, both are 9.
    order.Set("defaultSkinID", unlockLivery ? defaultSkin->skin.id : skin.id);
    PopupOpener::HashOpenAircraftPurchaseConfirmation(order);
  }

  OPERATIONS(AircraftPurchaseLiveryChoice, GoToConfirmation)
};
COMPONENT(AircraftPurchaseLiveryChoice)

// Of the pages so far, only what can be seen has cards and pictures.
class PurchaseLiveryAdapter : public LiveryAdapter {
  FIELDS(PurchaseLiveryAdapter, LiveryAdapter)

  void OnBindViewHolder(RidiridoRV::ViewHolder& row, int position) override {
    // The popup fills the card, not the adapter, since the popup knows the selection and the free
    // draw.
    Object()->RequireUpward<AircraftPurchaseLiveryChoice>().InitCard(row.Object()->Require<AircraftPurchaseLivery>(),
                                                                     ItemAt(position));
  }
};
COMPONENT(PurchaseLiveryAdapter)

// ---------------------------------------------------------------- The footer

class PurchaseLiveryFooterBar : public InAppStortingFooterBar<Ptr<SortableSkin>> {
  using Livery = Ptr<SortableSkin>;

  static constexpr const char* AllLiveriesKey = "Filters/AllLiveries";
  static constexpr const char* ConstructorLiveriesKey = "Popup/Auction/Filter/ConstructorLivery";
  static constexpr const char* RidiridoLiveriesKey = "Filters/RidiridoLiveries";
  static constexpr const char* OwnedLiveriesKey = "Filters/OwnedLiveries";
  static constexpr const char* PlaceholderInputFieldKey = "Filters/LiveryName";
  static constexpr const char* AToZKey = "Filters/AtoZ";
  static constexpr const char* ZToAKey = "Filters/ZtoA";
  static constexpr const char* MostRecentKey = "Filters/MostRecent";
  static constexpr const char* MostOldKey = "Filters/MostOld";

  FIELDS(PurchaseLiveryFooterBar, InAppStortingFooterBar<Ptr<SortableSkin>>)

  void CreateButtons() override {
    // The id stands in for the age: the highest one is listed as the most recent.
    const auto byId = [](const Livery& livery) -> Sorting::Key { return livery->skin.id; };
    const auto byName = [](const Livery& livery) -> Sorting::Key { return livery->skin.name; };
    // The order is copied into the callback, which runs on a later choice, when the reference
    // given here is no longer valid.
    const auto sort = [this](const char* key, const Sorting::By<Livery>& by) {
      return DropdownItemButton::FromKey(key, [this, by] { Result().Sort(by); });
    };
    AddSpacer();
    AddInput(PlaceholderInputFieldKey, [this](const std::string& text) { OnLiveryFilterField(text); });
    // The first entry has no action: choosing it narrows nothing.
    AddDropdown({DropdownItemButton::FromKey(AllLiveriesKey),
                 DropdownItemButton::FromKey(OwnedLiveriesKey, [this] { FilterOwnedLiveries(); }),
                 DropdownItemButton::FromKey(RidiridoLiveriesKey, [this] { FilterRidiridoLiveries(); }),
                 DropdownItemButton::FromKey(ConstructorLiveriesKey, [this] { FilterConstructorLiveries(); })});
    AddDropdown({sort(MostRecentKey, {byId, Sorting::Descending}), sort(MostOldKey, {byId, Sorting::Ascending}),
                 sort(AToZKey, {byName, Sorting::Ascending}), sort(ZToAKey, {byName, Sorting::Descending})});
    AddSpacer();
    AddSpacer(WidgetResizerMode::Fixe);
  }

  void OnLiveryFilterField(const std::string& text) {
    // An empty field keeps the whole list.
    if (text.empty()) return;
    Result().Keep([&](const Livery& livery) { return Engine::ContainsIgnoringCase(livery->skin.name, text); });
  }
  void FilterOwnedLiveries() {
    Result().Keep([](const Livery& livery) {
      // Wider than what was bought: a livery with a price of 0 stays even if `purchased` is false.
      return livery->skin.purchased || livery->skin.price == 0 || livery->skin.canBeApplied;
    });
  }
  void FilterRidiridoLiveries() {
    // The constructor's livery is left out even if its status matches, as it has an entry of its
    // own. Its id is looked up once, before the filter runs, and not again for each livery.
    Result().Keep([maker = GetConstructorId()](const Livery& livery) {
      return livery->skin.id != maker && livery->skin.status == "ridirido";
    });
  }
  void FilterConstructorLiveries() {
    Result().Keep([maker = GetConstructorId()](const Livery& livery) { return livery->skin.id == maker; });
  }

  int GetConstructorId() const {
    const auto& all = Result().ModelList();
    // Takes the lowest id in the list as the constructor's: of 12, 7 and 30 it is 7. An empty list
    // gives -1, because std::ranges::min needs at least one element.
    return all.empty() ? -1 : std::ranges::min(all, {}, [](const Livery& livery) { return livery->skin.id; })->skin.id;
  }
};
COMPONENT(PurchaseLiveryFooterBar)

}  // namespace
