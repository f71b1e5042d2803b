// The airports of a country that can be bought as hubs.
#include <algorithm>

#include "engine/ui/InputField.h"
#include "game/api/AuditCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/HubCalls.h"
#include "game/foundation/reactive/Collections.h"
#include "game/network/purchase/HubPurchase.h"
#include "game/services/AudioManager.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/lists/CardsLinesViewSwitcher.h"
#include "game/ui/lists/FilterDropdowns.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DataFlowManager.h"
#include "game/world/ResourcesContainer.h"

namespace {

using APIJSON::DUV_WORLD::Territory;
using APIJSON::HUBS::HubBuy;
using HubsForSale = std::vector<Ptr<HubPurchaseModel>>;

constexpr int AllHubsOwnedErrorCode = 306;

// ---------------------------------------------------------------- What there is, and what becomes of it

class HubPurchaseData : public Component, public IHubPurchaseRequester, public IExternalAuditForNewHubRequester {
 public:
  // In the server's order.
  const ReadOnlyCollection<Ptr<HubPurchaseModel>>& HubPurchaseModelCollection() const { return _hubs; }
  // Whether the player has all hubs of the country already. Told when the list couldn't be loaded.
  const ReadOnlyProperty<std::pair<bool, Ptr<Territory>>>& TerritoryInfo() const { return _territoryInfo; }

  void RequestHubPurchase(const std::string& hubIATA) override {
    Api::HubCalls::RequestBuyHub(hubIATA) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const HubBuy& reply) { OnHubPurchased(reply); });
  }
  void RequestExternalAudit(std::int64_t hubID) override {
    Api::AuditCalls::RequestExternalAuditForNewHub(hubID) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [this, hubID](const ExternalAuditModel& audit) { OnAuditDone(hubID, audit); });
  }

  FIELDS(HubPurchaseData, Component, _stack)

 protected:
  void OnCreated() override {
    _rewardDisplayer = Object()->Get<HubPurchaseRewardDisplayer>();
    RequestHubs();
  }

 private:
  void RequestHubs() {
    const Ptr<Territory> country = Single<DataFlowManager>().CountrySelectionTerritory;
    Api::HubCalls::RequestHubsToPurchase(country->Code()) | RetryWithDefaultPopup() |
        Subscribe(
            Lifetime(), [this](const HubsPurchaseModel& reply) { OnHubsLoaded(reply); },
            [this, country](const std::exception_ptr& error) { OnHubsError(error, country); });
  }

  void OnHubsLoaded(const HubsPurchaseModel& reply) {
    HubsForSale hubs;
    for (const HubPurchaseModel& hub : reply.Hubs) hubs.push_back(Make<HubPurchaseModel>(hub));
    _freeAudit = hubs.empty() ? 0 : hubs.front()->AuditFreeAndCost.Free;
    Replace(_hubs, std::move(hubs));
  }

  void OnHubsError(const std::exception_ptr& error, const Ptr<Territory>& country) {
    const bool ownsAll = IsRefusal(error, AllHubsOwnedErrorCode);
    _territoryInfo.SetValue({ownsAll, country});
    if (ownsAll) return;
    Api::WebRequest::HandleDefaultError(error);
    VezududUIScreenOpenUtils::CloseAfterDialogs(*_stack, *this);
  }

  static bool IsRefusal(const std::exception_ptr& error, int code) {
    try {
      std::rethrow_exception(error);
    } catch (const Api::WebRequest::ApiException& refusal) {
      return refusal.BaseMessage.errorCode == code;
    } catch (...) {
      return false;
    }
  }

  // This screen is among those that are closed.
  void OnHubPurchased(const HubBuy& reply) {
    const auto hub = reply.hub;
    const HubPurchaseReward reward = _rewardDisplayer->Reward();
    Single<ResourcesContainer>().ActualizeResources();
    AudioManager::Instance().PlayOneShot(SoundConstants::InstallationHubRoute);
    VirazazExtensions::PopAll(*_stack);
    CVPopupManager::CloseAllPopup();
    reward.ShowRewardPopup(hub);
  }

  void OnAuditDone(std::int64_t hubID, const ExternalAuditModel& audit) {
    Single<ResourcesContainer>().ActualizeResources();
    const auto hub = std::find_if(_hubs.begin(), _hubs.end(), [=](const auto& one) { return one->Id == hubID; });
    if (hub != _hubs.end()) {
      _hubs.Set(static_cast<std::size_t>(hub - _hubs.begin()), Make<HubPurchaseModel>((*hub)->With(audit)));
    }
    UseFreeAudit();
  }

  // The rows only tell whether the next audit is free.
  void UseFreeAudit() {
    if (_freeAudit < 1 || --_freeAudit > 0) return;
    HubsForSale hubs;
    for (const Ptr<HubPurchaseModel>& hub : _hubs) {
      hubs.push_back(Make<HubPurchaseModel>(hub->With(AuditFreeAndCost{0, hub->AuditFreeAndCost.Cost})));
    }
    Replace(_hubs, std::move(hubs));
  }

  Ref<ScreenStack> _stack;
  Collection<Ptr<HubPurchaseModel>> _hubs;
  Property<std::pair<bool, Ptr<Territory>>> _territoryInfo{{false, nullptr}};
  int _freeAudit = 0;
  Ref<HubPurchaseRewardDisplayer> _rewardDisplayer;
};
COMPONENT(HubPurchaseData)

// ---------------------------------------------------------------- What of it is shown

enum class HubPurchaseSortSortDropdownValues { Categories, Price, Code, Name, City };
using HubPurchaseSort = std::pair<HubPurchaseSortSortDropdownValues, bool>;

class HubPurchaseSortDropdown : public SortDropdown<HubPurchaseSortSortDropdownValues> {
 public:
  FIELDS(HubPurchaseSortDropdown, Component)

 protected:
  HubPurchaseSort DefaultValue() const override { return {HubPurchaseSortSortDropdownValues::Categories, false}; }
  std::vector<Item> GetOrderedItemList() const override {
    using enum HubPurchaseSortSortDropdownValues;
    return {
        SortItem(Categories, false, "BaseTranslation/Category", ArrowDown),
        SortItem(Categories, true, "BaseTranslation/Category", ArrowUp),
        SortItem(Price, true, "Popup/LineCreationLineSelection/Price", ArrowUp),
        SortItem(Price, false, "Popup/LineCreationLineSelection/Price", ArrowDown),
        SortItem(Code, true, "Filters/CodeAtoZ"),
        SortItem(Code, false, "Filters/CodeZtoA"),
        SortItem(Name, true, "Filters/AtoZ"),
        SortItem(Name, false, "Filters/ZtoA"),
        SortItem(City, true, "Filters/CityAtoZ"),
        SortItem(City, false, "Filters/CityZtoA"),
    };
  }
};
COMPONENT(HubPurchaseSortDropdown)

bool Matches(const HubPurchaseModel& hub, const std::string& searched) {
  return searched.empty() || Engine::ContainsIgnoringCaseAndAccents(hub.IATA, searched) ||
         Engine::ContainsIgnoringCaseAndAccents(hub.City.ToString(), searched) ||
         Engine::ContainsIgnoringCaseAndAccents(hub.FullName.ToString(), searched);
}

// Hubs with equal keys keep their order.
void Sort(HubsForSale& hubs, const HubPurchaseSort& sort) {
  const auto by = [&](const auto& order, auto key) {
    std::stable_sort(hubs.begin(), hubs.end(), [&](const auto& a, const auto& b) {
      return sort.second ? order(key(*a), key(*b)) : order(key(*b), key(*a));
    });
  };
  const std::less<> numbers;
  const TextOrder texts(LocalizationHelper::GetUserLanguagePreference());
  using Hub = HubPurchaseModel;
  switch (sort.first) {
    using enum HubPurchaseSortSortDropdownValues;
    case Categories: return by(numbers, [](const Hub& hub) { return hub.Category; });
    case Price: return by(numbers, [](const Hub& hub) { return hub.Price.Value(); });
    case Code: return by(texts, [](const Hub& hub) { return hub.IATA; });
    case Name: return by(texts, [](const Hub& hub) { return hub.FullName.ToString(); });
    case City: return by(texts, [](const Hub& hub) { return hub.City.ToString(); });
  }
}

// There are two, for the cards and for the lines.
class HubPurchaseAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<HubPurchaseModel>> {
 public:
  bool HasStableIds() const override { return true; }

  FIELDS(HubPurchaseAdapter, SingleViewTypeAdapter<Ptr<HubPurchaseModel>>, _categoriesFilterDropdown,
         _hubPurchaseSortDropdown, _searchInputField)

 protected:
  void OnCreated() override { _data = Object()->GetUpward<HubPurchaseData>(true); }

  void OnEnabled() override {
    const auto wishes = CombineLatest(_categoriesFilterDropdown->Filter(), _hubPurchaseSortDropdown->Filter(),
                                      _searchInputField->Texts()) |
                        Debounce(Frames(1)) | Do([this] { ScrollBackOnceShown(); });
    const auto hubs = ObserveCollectionChanges(_data->HubPurchaseModelCollection()) | Debounce(Frames(1));
    CombineLatest(wishes, hubs) | Subscribe(EnabledLifetime(), [this](const Wishes& now, const auto& all) {
      Replace(std::apply([&](const auto&... wish) { return Choose(all.All(), wish...); }, now));
    });
  }

 private:
  using Wishes = std::tuple<CategoriesFilterValues, HubPurchaseSort, std::string>;

  static HubsForSale Choose(HubsForSale hubs, CategoriesFilterValues categories, const HubPurchaseSort& sort,
                            const std::string& searched) {
    const std::string wanted = Trim(searched);
    std::erase_if(hubs, [&](const Ptr<HubPurchaseModel>& hub) {
      return !CategoriesFilterDropdown::FilterByCategory(hub->Category, categories) || !Matches(*hub, wanted);
    });
    Sort(hubs, sort);
    return hubs;
  }

  // With the same hubs as before nothing else would have the rows looked at.
  void ScrollBackOnceShown() {
    auto* list = RecyclerView();
    if (!list) return;
    list->SetViewsDirty();
    list->AddPostUpdateViewsCall([list] { list->ScrollToBeginning(); });
  }

  Ref<CategoriesFilterDropdown> _categoriesFilterDropdown;
  Ref<HubPurchaseSortDropdown> _hubPurchaseSortDropdown;
  Ref<Engine::InputField> _searchInputField;
  Ref<HubPurchaseData> _data;
};
COMPONENT(HubPurchaseAdapter)

class HubPurchaseCountryView : public Component {
  void OnCreated() override {
    Object()->Require<Engine::Label>().SetText(Single<DataFlowManager>().CountrySelectionTerritory->Name());
  }
};
COMPONENT(HubPurchaseCountryView)

// ---------------------------------------------------------------- Why there is nothing

class HubPurchaseAllHubsOwnedFeedbackDisplayer : public Component {
  Ref<Engine::Label> _text;
  Ref<HubPurchaseData> _data;
  FIELDS(HubPurchaseAllHubsOwnedFeedbackDisplayer, Component, _text, _data)

  void OnStart() override {
    _data->TerritoryInfo() | Subscribe(Lifetime(), [this](bool ownsAll, const Ptr<Territory>& country) {
      Object()->SetActive(ownsAll);
      if (!country) return;
      _text->SetText(
          ReplaceAll(Translation("Popup/HubPurchaseHubSelectionPopup/AllHubPurchased"), "#COUNTRY", country->Name()));
    });
  }
};
COMPONENT(HubPurchaseAllHubsOwnedFeedbackDisplayer)

class HubPurchaseNoResultFromFilterDisplayer : public Component {
  Ref<HubPurchaseAdapter> _cardAdapter;
  Ref<HubPurchaseAdapter> _lineAdapter;
  FIELDS(HubPurchaseNoResultFromFilterDisplayer, Component, _cardAdapter, _lineAdapter)

  void OnCreated() override {
    _hubPurchaseData = Object()->GetUpward<HubPurchaseData>(true);
    const auto counts =
        Merge(_cardAdapter->Items().ObserveCountChanged(), _lineAdapter->Items().ObserveCountChanged()) | StartWith(1);
    CombineLatest(counts, Object()->RequireUpward<CardsLinesViewSwitcher>(true).IsCard()) |
        Subscribe(Lifetime(), [this](std::size_t count, bool) { OnAdapterCountChanged(count); });
  }

  // Without any hub for sale the filters aren't to blame.
  void OnAdapterCountChanged(std::size_t count) {
    Object()->SetActive(count == 0 && !_hubPurchaseData->HubPurchaseModelCollection().Empty());
  }

  Ref<HubPurchaseData> _hubPurchaseData;
};
COMPONENT(HubPurchaseNoResultFromFilterDisplayer)

}  // namespace
