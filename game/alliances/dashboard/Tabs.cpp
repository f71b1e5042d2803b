// The bar of tabs over the alliance's map, their pages, and what is shown by the player's role.
#include "engine/assets/Layout.h"
#include "game/alliances/state/AllianceDialogs.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/Roles.h"
#include "game/alliances/state/Selections.h"
#include "game/foundation/reactive/Operators.h"
#include "game/map/state/MapEvents.h"
#include "game/ui/inputs/DrivenLooks.h"
#include "game/ui/navigation/ScreenDisplayer.h"
#include "game/ui/views/Appliers.h"
#include "game/world/LoadingContainer.h"

namespace {

using AllianceDialogs::Words;
using Models::Alliance::Role;

// Nothing comes through until a role is known, so what depends on it keeps the state given by its
// layout until then.
Observable<Ptr<Role>> PlayerRoles() {
  return TheStore<AlliancesRolesDataScriptable>().AirlineRoleProperty() | NotNull();
}

// ---------------------------------------------------------------- The scene

// Lies under all panels of a scene, so that the back key asks before it leaves the map.
class AllianceScreenElementWithQuitPopup : public Component {
  Ref<ScreenElement> _screenElement;
  Ref<PopupModel> _popupModel;
  Ref<MapEvents> _flightRadarMapEvents;
  FIELDS(AllianceScreenElementWithQuitPopup, Component, _screenElement, _popupModel, _flightRadarMapEvents)

  void OnCreated() override {
    // The callback may be called after this component is gone, so it holds a Ref and tests it. It
    // returns false while the component lives, having asked the player, and true afterwards.
    _screenElement->Open(ScreenLayer::Map, [alive = Ref(this)] {
      if (alive) alive->AskToLeave();
      return !alive;
    });
  }
  // Closes the element when the scene goes without the popup, so that its callback does not stay
  // behind on the stack.
  void OnDestroyed() override { _screenElement->Close(); }

  void AskToLeave() {
    // Nothing is closed until the player confirms. Then this element leaves the stack before the
    // other map is started.
    AllianceDialogs::Confirm(*this, *_popupModel, Words("Alliances/Alliances"),
                             Words("InteractiveMap/ConfirmationPopup/Content"), [this] {
                               _screenElement->Close();
                               _flightRadarMapEvents->StartMap();
                             });
  }
};
COMPONENT(AllianceScreenElementWithQuitPopup)

// ---------------------------------------------------------------- The bar

class AlliancesTabsFooterView : public Component {
 public:
  // Width follows the number of active children, and height is kept: three active tabs give 3 *
  // 220 + 209 = 869. Whoever shows or hides a tab must call this afterwards, as the count is not
  // observed.
  void RefreshSize() {
    const auto tabs = std::ranges::count_if(_rectTransformParent->Children(), std::mem_fn(&Engine::Object::Active));
    _rectTransformToResize->SetSize(
        {SizeByChildren * static_cast<float>(tabs) + SizeAllianceProfile, _rectTransformToResize->Size().y});
  }
  FIELDS(AlliancesTabsFooterView, Component, _rectTransformParent, _rectTransformToResize)

 private:
  static constexpr float SizeAllianceProfile = 209;
  static constexpr float SizeByChildren = 220;

  void OnCreated() override { RefreshSize(); }

  Ref<Engine::Object> _rectTransformParent;  // of all tabs but the profile's
  Ref<Engine::Rect> _rectTransformToResize;
};
COMPONENT(AlliancesTabsFooterView)

class TabEnabler : public Component {
 protected:
  // The footer is found here, before OnStart, where derived classes may already call ShowTab. A
  // class that overrides OnCreated has to call this one first.
  void OnCreated() override { _footer = &Object()->RequireUpward<AlliancesTabsFooterView>(); }
  void ShowTab(bool isShown) {
    // The object changes state before the footer counts. The other way round, the bar would keep
    // the width from before the change.
    Object()->SetActive(isShown);
    _footer->RefreshSize();
  }

 private:
  Ref<AlliancesTabsFooterView> _footer;
};

class AllianceMarketingCampaignButtonEnabler : public TabEnabler {
  void OnStart() override {
    // The tab is only ever hidden here. When the campaign is enabled, it stays as the layout has
    // it and the width from OnCreated still fits.
    if (!Single<LoadingContainer>().IsAllianceMarketingCampaignEnabled()) ShowTab(false);
  }
};
COMPONENT(AllianceMarketingCampaignButtonEnabler)

class AllianceVoteButtonEnabler : public TabEnabler {
  void OnStart() override {
    // Works like the campaign's tab, with its own switch in the loading data.
    if (!Single<LoadingContainer>().IsAllianceVoteEnabled()) ShowTab(false);
  }
};
COMPONENT(AllianceVoteButtonEnabler)

class AlliancesTabsRolesManagementView : public TabEnabler {
  void OnCreated() override {
    TabEnabler::OnCreated();
    // Waiting one frame lets several role changes in a row count as the last one, so the tab does
    // not flicker between them.
    PlayerRoles() | Debounce(Frames(1)) | Subscribe(Lifetime(), [this](const Ptr<Role>& role) {
      const bool mayManage = RolesExtensions::HasRight(role, AlliancesRight::Rights::MANAGE_ROLE);
      // Switched off before the tab is hidden, since a player who loses the right can no longer
      // reach the toggle to close the page.
      if (!mayManage) Object()->Require<Engine::Toggle>().SetOn(false);  // its page goes with it
      ShowTab(mayManage);
    });
  }
};
COMPONENT(AlliancesTabsRolesManagementView)

class TrackCloseToggleRankingButton : public Component {
  void OnCreated() override {
    auto& toggle = Object()->Require<VezududToggle>();
    // The toggle's state is read at the click, and one that is off is filtered out. Opening and
    // closing are told apart by this state, as the click itself carries neither.
    toggle.OnClick() | Where([&toggle] { return toggle.IsOn(); }) |
        Subscribe(Lifetime(), &AllianceTracking::TrackCloseRankingPanelFromToggle);
  }
};
COMPONENT(TrackCloseToggleRankingButton)

// ---------------------------------------------------------------- The pages

// What a tab shows is made when it is first opened. It waits while the shop or the details of a campaign cover it.
class AlliancesTabPage : public Virazaz::Navigation::ScreenDisplayer {
 public:
  AlliancesTabPage() : ScreenDisplayer(true) {}
  FIELDS(AlliancesTabPage, ScreenDisplayer, _layout)

 private:
  void OnEnabled() override {
    // Made once and then kept, so the page returns as it was when the tab is enabled again,
    // without building the layout a second time.
    if (!_page) _page = Engine::ShowLayout(_layout, Object());
  }

  std::string _layout;
  Ref<Engine::Object> _page;
};
COMPONENT(AlliancesTabPage)

class AlliancesTabCloseButton : public BaseButton {
  // Looks upward for the page, so one button serves whichever tab it is placed in.
  void OnClick() override { Object()->RequireUpward<AlliancesTabPage>().Element()->Close(); }
};
COMPONENT(AlliancesTabCloseButton)

// The header's help is about the map, and makes room for that of an open page.
class AllianceMapHelp : public Component {
  std::vector<Ref<ScreenElement>> _pages;
  FIELDS(AllianceMapHelp, Component, _pages)

  void OnCreated() override {
    const auto isOpen = [](const Ref<ScreenElement>& page) {
      // The value is tested first because subscribing to one page can run this check while another
      // has not published its state yet. Such a page counts as closed.
      return page->IsInStack().HasValue() && page->IsInStack().Value();
    };
    for (const Ref<ScreenElement>& page : _pages) {
      // A change of one page checks them all. If one closes while a second is open, the help has
      // to stay hidden, which the changed page alone could not tell.
      page->IsInStack() |
          Subscribe(Lifetime(), [=, this] { Object()->SetActive(std::ranges::none_of(_pages, isOpen)); });
    }
  }
};
COMPONENT(AllianceMapHelp)

// ---------------------------------------------------------------- By the player's role

// For those who hold any of the rights; without a list, for the director.
class AlliancesRightDependentItemEnabler : public Component {
 public:
  FIELDS(AlliancesRightDependentItemEnabler, Component, _rights)

 private:
  void OnCreated() override {
    PlayerRoles() | Subscribe(Lifetime(), [this](const Ptr<Role>& role) {
      const auto holds = [&](AlliancesRight::Rights right) { return RolesExtensions::HasRight(role, right); };
      // The empty list is handled apart, because any_of over nothing is false and would hide the
      // item from everyone. With two rights listed, holding one is enough. The check runs again
      // whenever the role changes.
      Object()->SetActive(_rights.empty() ? RolesExtensions::IsLeader(role) : std::ranges::any_of(_rights, holds));
    });
  }

  std::vector<AlliancesRight::Rights> _rights;
};
COMPONENT(AlliancesRightDependentItemEnabler)
VIEW("AlliancesObjectActivatorFunctionOfAirlineRight", AlliancesRightDependentItemEnabler)
VIEW("AlliancesObjectActivatorFunctionOfLeaderRole", AlliancesRightDependentItemEnabler)

// A director hands over or disbands.
class AlliancesDashboardQuitButtonView : public Component {
  void OnCreated() override {
    // The reverse of the director's case above: the button disappears for the leader and is there
    // for other roles. The frame's wait skips roles that are replaced at once.
    PlayerRoles() | Debounce(Frames(1)) |
        Subscribe(Lifetime(), [this](const Ptr<Role>& role) { Object()->SetActive(!RolesExtensions::IsLeader(role)); });
  }
};
COMPONENT(AlliancesDashboardQuitButtonView)

// ---------------------------------------------------------------- By the role of a row

class AlliancesRolesManagementObjectActivatorFunctionOfDefaultRole : public ViewOf<bool> {
 public:
  AlliancesRolesManagementObjectActivatorFunctionOfDefaultRole() : ViewOf("IsDefault", Bound::FromStart) {}

 private:
  // Hides what does not apply to the default role, and shows it again when the row is given
  // another one.
  void Show(const bool& isDefault) override { Object()->SetActive(!isDefault); }
};
COMPONENT(AlliancesRolesManagementObjectActivatorFunctionOfDefaultRole)

class AlliancesRolesManagementMentionTextView : public Component {
  void OnEnabled() override {
    GetModelObservableNotNull<Role>(this) | Subscribe(EnabledLifetime(), [this](const Ptr<Role>& role) {
      // A special role puts its Count in place of "#VALUE", so a count of 3 appears as that number
      // in the sentence. The default role has a text of its own without a number.
      Object()->Require<Engine::Label>().SetText(
          (role->IsDefault
               ? Words("Alliances/ManageRoles/Mention/DefaultRole")
               : Words("Alliances/ManageRoles/Mention/SpecialRole").Replace("#VALUE", WriteNumber(role->Count)))
              .ToString());
    });
  }
};
COMPONENT(AlliancesRolesManagementMentionTextView)

class AlliancesClearSelectedRoleOnScreenClosed : public Component {
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesClearSelectedRoleOnScreenClosed, Component, _screenElement)

  void OnCreated() override {
    // A screen that leaves the stack and returns within a frame keeps its selected role. The
    // selection is cleared once it has been out for that long.
    _screenElement->IsInStack() | Debounce(Frames(1)) | WhereFalse() |
        Subscribe(Lifetime(), [] { TheStore<SelectedRole>().ClearSelection(); });
  }
};
COMPONENT(AlliancesClearSelectedRoleOnScreenClosed)

}  // namespace
