// Paints a livery, the parameter "skin", on the aircraft of its model that the player ticks.
#include "game/api/ServerPages.h"
#include "game/api/SkinCalls.h"
#include "game/fleet/liveries/LiveryCards.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/controls/NumberedLists.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/rewards/RewardPopupManager.h"

namespace {

// One row of the aircraft list. Whether it is ticked is kept in the check mark object alone, so
// what the player sees and what IsSelected answers can't differ.
class ApplyLiveryItem : public Component {
 public:
  void Init(const APIJSON::SKINSSHOP::PlayerAircraft& aircraft, const std::string& modelName, Action action) {
    _id = aircraft.id;
    _aircraftName->SetText(aircraft.name);
    _modelName->SetText(modelName);
    ImageStorageExtensions::DisplayImageFromUrl(aircraft.skinPicture.GetDefaultResolution(), *_skinTexture);
    _selectButton->Clicked().Add(Lifetime(), std::move(action));
  }
  int Id() const { return _id; }
  bool IsSelected() const { return _check->Active(); }
  // Flips the mark rather than setting it. A caller that wants a given state compares first, as
  // SelectAll does.
  void Select() { _check->SetActive(!IsSelected()); }

  FIELDS(ApplyLiveryItem, Component, _aircraftName, _skinTexture, _modelName, _selectButton, _check)

 private:
  Ref<Engine::Label> _aircraftName;
  Ref<Engine::RawImage> _skinTexture;
  Ref<Engine::Label> _modelName;
  Ref<Engine::Button> _selectButton;
  Ref<Engine::Object> _check;
  int _id = 0;
};
COMPONENT(ApplyLiveryItem)

class ApplyLiveries : public CVPopupStandard {
  // The scroll value from which the next page is asked for. At 0.65 nothing happens, at 0.7 the
  // request starts, so rows can arrive before the player reaches the end.
  static constexpr float NextPageAt = 0.7f;

  Ref<Engine::Object> _itemPrefab;
  Helper::GridWithScrollView _grid;
  Ref<Engine::Object> _selectAllButton;
  Ref<Engine::Button> _applyButton;
  Ref<Engine::Label> _liveryName;
  Ref<Engine::RawImage> _liveryTexture;
  Ref<Engine::Object> _noAircraft;

  FIELDS(ApplyLiveries, CVPopupStandard, _itemPrefab, _grid, _selectAllButton, _applyButton, _liveryName,
         _liveryTexture, _noAircraft)

  APIJSON::SKINSSHOP::Skin _skin;
  ServerPages _pages;
  // In order of arrival. The size before an insertion is the number that the new row is sorted by.
  std::vector<Ref<ApplyLiveryItem>> _items;
  // The ids of the ticked rows, each at most once, since its size is compared with that of _items
  // to tell whether all are ticked.
  std::vector<int> SelectedAircraftIds;

  // _skin has to be set before the pages begin, because the page request reads its model id. Both
  // lists are emptied before UpdateSelectButton, so the apply button starts out disabled.
  void InitWithParams(const Parameters& hash) override {
    Clean();
    CVPopupStandard::InitWithParams(hash);
    _skin = hash.Get<APIJSON::SKINSSHOP::Skin>("skin");
    _liveryName->SetText(ModelNameOf(_skin) + " / " + _skin.name);
    ImageStorageExtensions::DisplayImageFromUrl(_skin.picture.GetDefaultResolution(), *_liveryTexture);
    _grid.Clear();
    _grid.SetCustomSorting(&NumberedLists::ComesBefore);
    _items.clear();
    SelectedAircraftIds.clear();
    UpdateSelectButton();
    _pages.Begin(
        Disposable(),
        [this](int page) { return Api::SkinCalls::AircraftListForModelId(page, _skin.aircraftListId, true); },
        [this](const APIJSON::SKINSSHOP::AircraftsListResult& reply) { OnAircraftListRequestFinished(reply); },
        [this](const std::exception_ptr&) { _grid.ScrollView().Stop(); });
  }

  // ---------------------------------------------------------------- The pages

  void RequestNextPage() { _pages.LoadNext(); }
  void OnScrollChanged() {
    if (NumberedLists::ScrollValue(_grid.ScrollView()) >= NextPageAt) RequestNextPage();
  }

  // Whether all rows are ticked must be read before the loop, as each new row changes the answer.
  // With 20 of 20 ticked it is true, but after one more row it would be 20 of 21. For the first
  // page the list is empty, so nothing gets ticked.
  void OnAircraftListRequestFinished(const APIJSON::SKINSSHOP::AircraftsListResult& reply) {
    const bool selectsThem = SendsAllAircraft();
    for (const auto& aircraft : reply.playerAircrafts) {
      auto& item = NumberedLists::Add<ApplyLiveryItem>(_grid, *_itemPrefab, static_cast<int>(_items.size()));
      item.Init(aircraft, ModelNameOf(_skin), [this, &item] { Toggle(item); });
      _items.emplace_back(&item);
      // Toggle flips the mark, so this ticks the row only because the prefab comes with its check
      // mark off.
      if (selectsThem) Toggle(item);
    }
    UpdateSelectButton();
    _noAircraft->SetActive(_items.empty());
    _grid.Sort();
    Engine::Rect::Of(_grid.SceneObject()).RebuildLayout();  // so that the list isn't near its end any more
    // Later pages must leave the player where they have scrolled to.
    if (_pages.Page() == 1) _grid.ResetPosition();
  }

  // ---------------------------------------------------------------- The choice

  // Also those of the pages that haven't come.
  bool SendsAllAircraft() const { return !_items.empty() && SelectedAircraftIds.size() == _items.size(); }

  // The mark flips first, then the id follows it. Erasing before adding keeps the id from being
  // listed twice.
  void Toggle(ApplyLiveryItem& item) {
    item.Select();
    std::erase(SelectedAircraftIds, item.Id());
    if (item.IsSelected()) SelectedAircraftIds.push_back(item.Id());
    UpdateSelectButton();
  }

  // The direction is settled once, before the loop, since every Toggle can change what
  // SendsAllAircraft returns. With 1 of 3 rows ticked, the other two get ticked. With 3 of 3, all
  // are unticked.
  void SelectAll() {
    const bool selects = !SendsAllAircraft();
    for (const Ref<ApplyLiveryItem>& item : _items) {
      if (item->IsSelected() != selects) Toggle(*item);
    }
  }

  void UpdateSelectButton() {
    _applyButton->SetInteractable(!SelectedAircraftIds.empty());
    Engine::SetTextOf(*_selectAllButton, Translation(SendsAllAircraft() ? "Popup/ApplyLiveriesPopup/UnselectAll"
                                                                        : "Popup/ApplyLiveriesPopup/SelectAll"));
  }

  void RequestApplyLiveries() {
    // When all rows are ticked, the flag speaks for the whole model, while the ids sent along
    // cover just the rows loaded so far.
    Api::SkinCalls::ApplySkin(_skin.id, SendsAllAircraft(), SelectedAircraftIds) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this] { OnApplySkinRequestFinished(); });
  }

  void OnApplySkinRequestFinished() const {
    // Copied before the popup closes, so that nothing after the close reads a member of it.
    const std::string picture = _skin.picture.GetDefaultResolution();
    CVPopupManager::ClosePopup();
    RewardPopupManager::ShowLiveryReward(picture, Translation("MicroPopup/RewardPopup/LiveryApply/Title"),
                                         Translation("MicroPopup/RewardPopup/LiveryApply/Description"));
  }

  OPERATIONS(ApplyLiveries, OnScrollChanged, RequestNextPage, SelectAll, RequestApplyLiveries)
};
COMPONENT(ApplyLiveries)

}  // namespace
