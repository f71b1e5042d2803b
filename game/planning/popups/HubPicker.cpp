// The first step to a week: which hub.
#include "game/planning/popups/HubPicker.h"

#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"

COMPONENT(PlanningHubElement)

void PlanningHubElement::Init(const Ptr<APIJSON::DUV_HUBS::Hub>& hub) {
  // A null hub is logged and the row stays as it was. If it never had a hub, SelectHub ignores the
  // tap.
  if (!hub) return Logs::Error.Error().Write("Hub is null: cannot Init PlanningHubElement");
  const auto airport = OrUnknown(hub->Airport());
  _hub = hub;
  _airport->Init(*airport);
  _tax->SetText(EmojiConstants::FormatOldEmojisToNews(Wording::Count(airport->t) +
                                                      " :dollars: " + Translation("BaseTranslation/PerFlight")));
  _subsidiaryDisplay->Init(hub->Status());
}

void PlanningHubElement::SelectHub() {
  if (!_hub) return;
  // Set before the next step opens, so the reference hub is already in place when the aircraft are
  // shown.
  FooterSelectLineButton::SetReferenceHubID(_hub->id);
  PopupOpener::HashOpenPlanningAircraftSelection({{"hub", _hub}});
}

namespace {

// Shows the hubs as cards or as lines. Init reads them once, and each change of the footer's
// switch fills the matching list from that copy and saves the mode for the next opening.
class PlanningHubSelection : public CVPopupStandard {
  static constexpr const char* DisplayPreference = "PlanningHubSelection";

  std::vector<ListData> _listData;  // cards, then lines
  Ref<Engine::Object> _verticalHeader;
  Ref<Engine::Object> _noHubPopup;
  FIELDS(PlanningHubSelection, CVPopupStandard, _listData, _verticalHeader, _noHubPopup)
  OPERATIONS(PlanningHubSelection, GoToHubPurchase)

  DUVContainer::List<DUVContainer::Hub> _hubs;
  LifetimeSlot _displaySwitch;

  void Init() override {
    CVPopupStandard::Init();
    _hubs = Single<DUVContainer>().Hubs().Value();
    _noHubPopup->SetActive(_hubs.empty());
    const ListDisplayMode mode = SettingsPlayerPrefs::GetPopupDisplayPreference(DisplayPreference);
    SelectPlanningHubModeData(mode);
    // The footer may lack this button. ForceState takes true for lines, while the switch's signal
    // carries true for cards.
    if (auto* button = Footer::Find<FooterSwitchDisplayButton>()) button->ForceState(mode == ListDisplayMode::Vertical);
    // Comes after ForceState, so setting the button here isn't taken for a switch by the player
    // and saved.
    ListenToSwitch();
  }

  // Puts back the listener that Clean drops. The hubs aren't read again here.
  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    ListenToSwitch();
  }

  void Clean() override {
    CVPopupStandard::Clean();
    _displaySwitch.Clear();
  }

  void GoToHubPurchase() { PopupOpener::OpenHubPurchaseContinentSelection(); }

  void ListenToSwitch() {
    _displaySwitch.Set(FooterSwitchDisplayButton::OnDisplayChanged().Add([this](bool toCards) {
      const auto mode = toCards ? ListDisplayMode::Horizontal : ListDisplayMode::Vertical;
      SelectPlanningHubModeData(mode);
      SettingsPlayerPrefs::SavePopupDisplayPreference(DisplayPreference, mode);
    }));
  }

  // Each list is emptied, but only the one that matches the mode is shown and filled. Without
  // hubs, the header stays hidden in both modes.
  void SelectPlanningHubModeData(ListDisplayMode mode) {
    _verticalHeader->SetActive(mode == ListDisplayMode::Vertical && !_hubs.empty());
    for (ListData& list : _listData) {
      list.Grid.Clear();
      list.Grid.ScrollView().Object()->SetActive(list.ListDisplayMode == mode);
      if (list.ListDisplayMode == mode) LoadHubs(list);
    }
  }

  void LoadHubs(ListData& list) const {
    for (const Ptr<DUVContainer::Hub>& hub : _hubs) {
      // Cards and lines differ only in their prefab; both carry a PlanningHubElement.
      auto& row = list.Grid.AddSceneObject(*list.ItemPrefab)->Require<PlanningHubElement>();
      row.Init(hub);
      row.EndLoading();
    }
    list.Grid.ResetPosition();
  }
};
COMPONENT(PlanningHubSelection)

}  // namespace
