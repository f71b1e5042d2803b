// The third step of the older purchase: the livery. It hands the whole order on, with the one that was picked.
#include "game/api/ConsumeCalls.h"
#include "game/api/SkinCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/utils/ListElement.h"
#include "game/ui/controls/NumberedLists.h"
#include "game/ui/filters/AircraftFilters.h"
#include "game/ui/footers/FooterBarHandler.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"

namespace {

using APIJSON::SKINSSHOP::Skin;
using LiveryList = FilterData<Ptr<SortableSkin>>;

class AircraftPurchaseLivery : public ListElement {
 public:
  // `isFreeVazirudoz`: the player has drawn it, and may take one of those for free.
  void Init(const Skin& skin, bool isFreeVazirudoz, const Action& onPick) {
    _id = skin.id;
    ImageStorageExtensions::DisplayImageFromUrl(skin.picture.GetDefaultResolution(), *skinTexture);
    nameLabel->SetText(skin.name);
    SetPrice(skin, isFreeVazirudoz);
    button->Clicked().Add(Lifetime(), onPick);
    buttonCheck->Clicked().Add(Lifetime(), onPick);
  }
  int Id() const { return _id; }
  void Select(bool state) {
    selectedSprite->SetActive(state);
    buyCheckbox->SetActive(state);
  }

  FIELDS(AircraftPurchaseLivery, ListElement, skinTexture, nameLabel, priceLabel, crossedPriceLabel, freeBackground,
         paidBackground, selectedSprite, button, buttonCheck, buyCheckbox)

 private:
  void SetPrice(const Skin& skin, bool isFreeVazirudoz) {
    const bool isFree = skin.price == 0 || skin.canBeApplied;
    freeBackground->SetActive(isFree);
    paidBackground->SetActive(!isFree);
    if (isFree) return;
    priceLabel->SetText(ReplaceAll(Translation("Popup/PopupAircraftPurchaseLiveryChoice/Unlock"), "#VALUE",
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
};
COMPONENT(AircraftPurchaseLivery)

class AircraftPurchaseLiveryChoice : public CVPopupStandard {
  Helper::GridWithScrollView grid;
  Ref<Engine::Object> _cardPrefab;
  Ref<Engine::Object> _noResult;
  Ref<Engine::Label> _selectedLabel;
  Ref<Engine::Button> _confirmButton;

  FIELDS(AircraftPurchaseLiveryChoice, CVPopupStandard, grid, _cardPrefab, _noResult, _selectedLabel, _confirmButton)

  Parameters _order;
  SkinsFilterHandler filterHandler;
  int _pageIndex = 0;
  bool _areVazirudozSkinsFree = false;
  Ptr<SortableSkin> _selectedSkin;
  Ptr<SortableSkin> defaultSkin;  // the one that was picked first
  LifetimeSlot _scrollListener;

  ModelHolderOf<LiveryList> DataHolder() const { return Object()->Require<ModelHolder>().Cast<LiveryList>(); }

  void OnCreated() override {
    CVPopupStandard::OnCreated();
    GetModelObservableNotNull<LiveryList>(this, OnlyOncePerFrame::Yes) |
        Subscribe(Lifetime(), [this](const Ptr<LiveryList>& liveries) {
          _pageIndex = 0;
          grid.Clear();
          grid.ScrollView().Stop();
          grid.ResetPosition();
          _noResult->SetActive(liveries->ViewDataList().empty());
          LoadNextSkins();
        });
  }

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    _order = hash;
    _pageIndex = 0;
    _selectedSkin = defaultSkin = nullptr;
    _confirmButton->SetInteractable(false);
    filterHandler.savedContent.clear();
    Api::SkinCalls::SkinsByAircraft(hash.Get<int>("aircraftID")) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const APIJSON::SKINSSHOP::SkinsResult& reply) {
          OnSkinsByAircraftIDRequestFinished(reply);
        });
  }

  void OnSkinsByAircraftIDRequestFinished(const APIJSON::SKINSSHOP::SkinsResult& reply) {
    _areVazirudozSkinsFree = reply.vazirudoz.nbFreeSkin >= 1 || reply.vazirudoz.isFreePeriodicSkinAvailable;
    filterHandler.SetContent(reply.skins);
    DataHolder().SetModel(Make<LiveryList>(filterHandler.savedContent));
    _scrollListener.Set(grid.ScrollView().Changed().Add([this] { SkinsScrollChanged(); }));
  }

  // ---------------------------------------------------------------- The cards

  bool IsFreeVazirudoz(const Skin& skin) const {
    return _areVazirudozSkinsFree && skin.from == WriteNumber(Single<AirlineInfo>().Id());
  }

  void SkinsScrollChanged() {
    if (!NumberedLists::WantsPageAfter(_pageIndex, DataHolder().Model()->ViewDataList().size(), grid.ScrollView()))
      return;
    ++_pageIndex;
    LoadNextSkins();
  }

  void LoadNextSkins() {
    const auto& visible = DataHolder().Model()->ViewDataList();
    const int end = std::min(static_cast<int>(visible.size()), (_pageIndex + 1) * NumberedLists::PageSize);
    for (int i = _pageIndex * NumberedLists::PageSize; i < end; ++i) {
      const Ptr<SortableSkin> livery = visible[static_cast<std::size_t>(i)];
      auto& card = NumberedLists::Add<AircraftPurchaseLivery>(grid, *_cardPrefab, i);
      card.Init(livery->skin, IsFreeVazirudoz(livery->skin), [this, livery] { SelectSkin(livery); });
      if (!_selectedSkin) SelectSkin(defaultSkin = livery);
      card.Select(card.Id() == _selectedSkin->skin.id);
      card.EndLoading();
    }
    Engine::Rect::Of(grid.SceneObject()).RebuildLayout();  // so that the list isn't near its end any more
  }

  void SelectSkin(const Ptr<SortableSkin>& livery) {
    _selectedSkin = livery;
    _selectedLabel->SetText(livery->skin.name);
    _confirmButton->SetInteractable(true);
    for (Engine::Object* child : grid.SceneObject().Children()) {
      auto& card = child->Require<AircraftPurchaseLivery>();
      card.Select(card.Id() == livery->skin.id);
    }
  }

  void GoToConfirmation() {
    if (!_selectedSkin) return;
    const Skin& skin = _selectedSkin->skin;
    const bool unlockLivery = !skin.canBeApplied;
    Parameters order = _order;
    order.Remove("name");
    order.Set("aircraftName", _order.Get<std::string>("name"));
    order.Set("skinID", skin.id);
    order.Set("skinPath", skin.picture.GetDefaultResolution());
    order.Set("skinName", skin.name);
    order.Set("unlockLivery", unlockLivery);
    order.Set("liveryPrice", IsFreeVazirudoz(skin) ? 0 : skin.price);
    order.Set("defaultSkinID", unlockLivery ? defaultSkin->skin.id : skin.id);
    PopupOpener::HashOpenAircraftPurchaseConfirmation(order);
  }

  OPERATIONS(AircraftPurchaseLiveryChoice, GoToConfirmation)
};
COMPONENT(AircraftPurchaseLiveryChoice)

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
    const auto byId = [](const Livery& livery) -> Sorting::Key { return livery->skin.id; };
    const auto byName = [](const Livery& livery) -> Sorting::Key { return livery->skin.name; };
    const auto sort = [this](const char* key, const Sorting::By<Livery>& by) {
      return DropdownItemButton::FromKey(key, [this, by] { Result().Sort(by); });
    };
    AddSpacer();
    AddInput(PlaceholderInputFieldKey, [this](const std::string& text) { OnLiveryFilterField(text); });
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
    if (text.empty()) return;
    Result().Keep([&](const Livery& livery) { return Engine::ContainsIgnoringCase(livery->skin.name, text); });
  }
  void FilterOwnedLiveries() {
    Result().Keep([](const Livery& livery) {
      return livery->skin.purchased || livery->skin.price == 0 || livery->skin.canBeApplied;
    });
  }
  void FilterRidiridoLiveries() {
    Result().Keep([maker = GetConstructorId()](const Livery& livery) {
      return livery->skin.id != maker && livery->skin.status == "ridirido";
    });
  }
  void FilterConstructorLiveries() {
    Result().Keep([maker = GetConstructorId()](const Livery& livery) { return livery->skin.id == maker; });
  }

  int GetConstructorId() const {
    const auto& all = Result().ModelList();
    return all.empty() ? -1 : std::ranges::min(all, {}, [](const Livery& livery) { return livery->skin.id; })->skin.id;
  }
};
COMPONENT(PurchaseLiveryFooterBar)

}  // namespace
