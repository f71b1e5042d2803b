// The airports of a country that can be bought as hubs.
#include "engine/ui/InputField.h"
#include "game/api/AuditCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/HubCalls.h"
#include "game/foundation/reactive/Collections.h"
#include "game/network/purchase/AirportOffers.h"
#include "game/network/purchase/HubPurchase.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/lists/CardsLinesViewSwitcher.h"
#include "game/ui/lists/FilterDropdowns.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DataFlowManager.h"
#include "game/world/ResourcesContainer.h"

namespace {

using APIJSON::DUV_WORLD::Territory;
using APIJSON::HUBS::HubBuy;

// The one refusal that OnHubsError takes as a result and not as a failure: no error is shown and
// the screen stays open.
constexpr int AllHubsOwnedErrorCode = 306;

// ---------------------------------------------------------------- What there is, and what becomes of it

class HubPurchaseData : public Component, public IHubPurchaseRequester, public IExternalAuditForNewHubRequester {
 public:
  // In the server's order.
  const ReadOnlyCollection<Ptr<HubPurchaseModel>>& HubPurchaseModelCollection() const { return _hubs.All(); }
  // Whether the player has all hubs of the country already. Told when the list couldn't be loaded.
  const ReadOnlyProperty<std::pair<bool, Ptr<Territory>>>& TerritoryInfo() const { return _territoryInfo; }

  // The answer is bound to the lifetime of this component, not to that of the row whose button
  // asked.
  void RequestHubPurchase(const std::string& hubIATA) override {
    Api::HubCalls::RequestBuyHub(hubIATA) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const HubBuy& reply) { OnHubPurchased(reply); });
  }
  void RequestExternalAudit(std::int64_t hubID) override {
    // The hub's id is kept in the closure because OnAuditDone needs it to find the hub to which
    // the audit belongs.
    Api::AuditCalls::RequestExternalAuditForNewHub(hubID) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [this, hubID](const ExternalAuditModel& audit) { OnAuditDone(hubID, audit); });
  }

  FIELDS(HubPurchaseData, Component, _stack)

 protected:
  void OnCreated() override {
    _rewardDisplayer = Object()->Get<HubPurchaseRewardDisplayer>();
    RequestHubs();
    // A purchase in the shop loads the list anew; the reply goes through the same Fill as the
    // first one.
    Doors::ShopPurchases() | Subscribe(Lifetime(), [this] { RequestHubs(); });
  }

 private:
  void RequestHubs() {
    // Kept for the error handler, so that a refusal is told with the country that was asked for,
    // even if DataFlowManager has another one by then. It must be set before this screen is
    // created, since its code is read without a check.
    const Ptr<Territory> country = Single<DataFlowManager>().CountrySelectionTerritory;
    Api::HubCalls::RequestHubsToPurchase(country->Code()) | RetryWithDefaultPopup() |
        Subscribe(
            Lifetime(), [this](const HubsPurchaseModel& reply) { _hubs.Fill(reply.Hubs); },
            [this, country](const std::exception_ptr& error) { OnHubsError(error, country); });
  }

  void OnHubsError(const std::exception_ptr& error, const Ptr<Territory>& country) {
    const bool ownsAll = Api::WebRequest::CodeOfRefusal(error) == AllHubsOwnedErrorCode;
    // Set on every failure, before the kind of failure is handled: with true the feedback text
    // appears, with false it stays hidden while the error is dealt with below.
    _territoryInfo.SetValue({ownsAll, country});
    if (ownsAll) return;
    Api::WebRequest::HandleDefaultError(error);
    // Leaves the screen only when there is nothing to show. If a reload fails after an earlier
    // success, the hubs already loaded stay on view.
    if (_hubs.All().Empty()) VezududUIScreenOpenUtils::CloseAfterDialogs(*_stack, *this);
  }

  // This screen is among those that are closed.
  void OnHubPurchased(const HubBuy& reply) {
    // Hub and reward are copied to locals before anything is closed, because the last line runs
    // when this component may be gone. No member may be used after PopAll.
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
    // The audit is entered under the id that was asked for, then the free audit is used up in the
    // list.
    _hubs.TakeAudit(hubID, audit);
    _hubs.UseFreeAudit();
  }

  Ref<ScreenStack> _stack;
  AirportOffers::List<HubPurchaseModel> _hubs;
  // Starts without a country, which tells the feedback text that there is nothing to write yet.
  Property<std::pair<bool, Ptr<Territory>>> _territoryInfo{{false, nullptr}};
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
    return AirportOffers::SortItems<HubPurchaseSortSortDropdownValues>();
  }
};
COMPONENT(HubPurchaseSortDropdown)

// There are two, for the cards and for the lines.
class HubPurchaseAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<HubPurchaseModel>> {
 public:
  bool HasStableIds() const override { return true; }

  FIELDS(HubPurchaseAdapter, SingleViewTypeAdapter<Ptr<HubPurchaseModel>>, _categoriesFilterDropdown,
         _hubPurchaseSortDropdown, _searchInputField)

 protected:
  void OnCreated() override { _data = Object()->GetUpward<HubPurchaseData>(true); }

  void OnEnabled() override {
    // Only the wishes scroll the list back to its start. A change of the hubs themselves, such as
    // a finished audit, takes the other branch and leaves the position alone. The debounce joins
    // changes that come in quick succession, so that they cause one pass.
    const auto wishes = CombineLatest(_categoriesFilterDropdown->Filter(), _hubPurchaseSortDropdown->Filter(),
                                      _searchInputField->Texts()) |
                        Debounce(Frames(1)) | Do([this] { AirportOffers::ScrollBackOnceShown(RecyclerView()); });
    const auto hubs = ObserveCollectionChanges(_data->HubPurchaseModelCollection()) | Debounce(Frames(1));
    // Bound to the time in which the adapter is enabled: a disabled one does no filtering, and
    // subscribes afresh when it is enabled again.
    CombineLatest(wishes, hubs) | Subscribe(EnabledLifetime(), [this](const Wishes& now, const auto& all) {
      // Spreads the tuple into the arguments of Choose, so the order in CombineLatest above, in
      // Wishes and in Choose's parameters must agree: category, sort, search text.
      Replace(std::apply([&](const auto&... wish) { return AirportOffers::Choose(all.All(), wish...); }, now));
    });
  }

 private:
  using Wishes = std::tuple<CategoriesFilterValues, HubPurchaseSort, std::string>;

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
      // The property's first value has no country: it hides the object and leaves the text as it
      // is.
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
    // The 1 stands in for a count until an adapter reports one, so the message doesn't show before
    // the first filtering. Any number but 0 would do.
    const auto counts =
        Merge(_cardAdapter->Items().ObserveCountChanged(), _lineAdapter->Items().ObserveCountChanged()) | StartWith(1);
    // The value of the switch is ignored. Its change merely repeats the check with the last count
    // that was reported.
    CombineLatest(counts, Object()->RequireUpward<CardsLinesViewSwitcher>(true).IsCard()) |
        Subscribe(Lifetime(), [this](std::size_t count, bool) { OnAdapterCountChanged(count); });
  }

  // Without any hub for sale the filters aren't to blame.
  void OnAdapterCountChanged(std::size_t count) {
    // With 8 hubs loaded and a count of 0 the message shows. With a count of 3, or with no hubs
    // loaded at all, it is hidden.
    Object()->SetActive(count == 0 && !_hubPurchaseData->HubPurchaseModelCollection().Empty());
  }

  Ref<HubPurchaseData> _hubPurchaseData;
};
COMPONENT(HubPurchaseNoResultFromFilterDisplayer)

}  // namespace
