// "Services": its tabs, and what it asks of the server for its pages.
#include <algorithm>

#include "engine/ui/Button.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/ErrorDialog.h"
#include "game/api/ResearchCalls.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/world/AirlineInfo.h"
#include "game/world/models/AirlineServices.h"

namespace {

// Loads the dashboard and the service tree, then shows a page for the chosen tab: Home with the
// totals, or List with one category. Load notes the wanted tab and service, and OnFullTree goes
// there once both replies are in. Tab presses reuse the stored replies and make no new request.
class ServicesPopup : public CVPopupWithCat {
 public:
  enum class SubMenu {
    // No page chosen yet; Load returns to it before its requests.
    None,
    Home,
    Partnership,
    Infrastructure,
    OnBoardServices,
    AirportServices,
    InternalManagement,
    CommercialSupport
  };
  friend ENUM_NAMES(SubMenu, None, Home, Partnership, Infrastructure, OnBoardServices, AirportServices,
                    InternalManagement, CommercialSupport);

  struct MenuButton {
    Ref<UIStateSwitcher> tab;  // beside its button
    SubMenu subMenu = SubMenu::None;
    FIELDS(MenuButton, void, tab, subMenu)
  };

  void Init() override {
    CVPopupWithCat::Init();
    Load(SubMenu::Home, 0);
  }

  void InitWithParams(const Parameters& hash) override {
    CVPopupWithCat::InitWithParams(hash);
    // Without the List category Home opens, and the other two keys are not read.
    if (hash.Get<std::string>("category") != "List") return Load(SubMenu::Home, 0);
    Load(GetSubMenuFromCategoryId(hash.Get<int>("categoryId")), hash.Get<int>("serviceId"));
  }

  FIELDS(ServicesPopup, CVPopupWithCat, _menuButtons)

 private:
  // Searched in both directions, so a tab and an id may each appear once.
  static constexpr std::pair<SubMenu, int> Categories[] = {
      {SubMenu::Partnership, ServicesConstants::CategoryId::Partnership},
      {SubMenu::Infrastructure, ServicesConstants::CategoryId::Infrastructure},
      {SubMenu::OnBoardServices, ServicesConstants::CategoryId::OnBoardServices},
      {SubMenu::AirportServices, ServicesConstants::CategoryId::AirportServices},
      {SubMenu::InternalManagement, ServicesConstants::CategoryId::InternalManagement},
      {SubMenu::CommercialSupport, ServicesConstants::CategoryId::CommercialSupport},
  };

  // Home and None have no entry and get -1.
  static int GetCategoryId(SubMenu subMenu) {
    const auto* found = std::ranges::find(Categories, subMenu, &std::pair<SubMenu, int>::first);
    return found == std::end(Categories) ? -1 : found->second;
  }
  // An unknown id opens Home instead of an empty list.
  static SubMenu GetSubMenuFromCategoryId(int categoryId) {
    const auto* found = std::ranges::find(Categories, categoryId, &std::pair<SubMenu, int>::second);
    return found == std::end(Categories) ? SubMenu::Home : found->first;
  }
  static bool IsCargoMenu(SubMenu subMenu) {
    return subMenu == SubMenu::InternalManagement || subMenu == SubMenu::CommercialSupport;
  }
  // The two cargo tabs need an airline with cargo; the others are open to everyone.
  static bool IsAvailable(SubMenu subMenu) { return !IsCargoMenu(subMenu) || Single<AirlineInfo>().HasCargo(); }

  // ---------------------------------------------------------------- The server

  void Load(SubMenu target, int serviceId) {
    // GoToSubMenu ignores the tab that is already current, so without this reset a reload of the
    // same tab would keep its old figures.
    _currentSubMenu = SubMenu::None;
    _subMenuToGoAfterRequests = target;
    _serviceIdToFocus = serviceId;
    // While no page is up yet, Home lends its header until the replies arrive.
    if (!CurrentCategory()) GetCat("Home")->ApplyHeader();
    InitServerRequests();
  }

  void InitServerRequests() {
    // Drops the subscriptions of an earlier load, whose late reply could otherwise still reach
    // OnFullTree.
    _requests.Clear();
    // The tree is asked for after the dashboard has arrived, so OnFullTree can count on both.
    Api::ServicesCalls::Services() | FlatMap([this](const APIJSON::SERVICES::ServicesDashboardResult& reply) {
      _dashboard = reply.servicesDashboard;
      return Api::ServicesCalls::FullTree();
    }) |
        Subscribe(
            _requests, [this](const APIJSON::SERVICES_3_0::ServicesFullTreeResult& reply) { OnFullTree(reply); },
            [this](const std::exception_ptr& error) { OnError(error); });
  }

  void OnFullTree(const APIJSON::SERVICES_3_0::ServicesFullTreeResult& reply) {
    _tree = reply;
    InitMenuButtons();
    GoToSubMenu(_subMenuToGoAfterRequests, _serviceIdToFocus);
  }

  // There is nothing to show, however the player leaves the dialog.
  void OnError(const std::exception_ptr& error) {
    // Registered before the error is handled, so that the closing of its dialog is not missed.
    Api::WebRequest::OnErrorDialogClosed().Add(_requests, [this] {
      if (PopupPosition() == Position::Middle) CVPopupManager::ClosePopup();
    });
    Api::WebRequest::HandleDefaultError(error);
  }

  // ---------------------------------------------------------------- Tabs

  void InitMenuButtons() {
    for (const MenuButton& menuButton : _menuButtons) {
      auto& button = menuButton.tab->Object()->Require<Engine::Button>();
      button.SetInteractable(IsAvailable(menuButton.subMenu));
      // This runs after each successful load; without clearing, one press would call GoToSubMenu
      // once for each load so far.
      button.Clicked().Clear();
      button.Clicked().Add(Lifetime(), [this, subMenu = menuButton.subMenu] { GoToSubMenu(subMenu, 0); });
    }
  }

  void UpdateMenuButtonsState(SubMenu current) const {
    using State = UIStateSwitcher::State;
    for (const auto& [tab, subMenu] : _menuButtons) {
      // Locked is tested first, so a tab that is not available does not look active.
      tab->SetState(!IsAvailable(subMenu) ? State::Locked : subMenu == current ? State::Active : State::Normal);
    }
  }

  void GoToSubMenu(SubMenu subMenu, int serviceId) {
    // Stores the new tab and compares it with the old one in a single step; a press on the current
    // tab ends here.
    if (std::exchange(_currentSubMenu, subMenu) == subMenu) return;
    UpdateMenuButtonsState(subMenu);
    if (subMenu == SubMenu::Home) {
      SwitchCatExplicit("Home", true, {{"totalBonus", _dashboard.totalBonuses}});
      return;
    }
    const int categoryId = GetCategoryId(subMenu);
    Parameters params{{"servicesCaracList", _tree.caracList}, {"serviceId", serviceId}};
    for (const auto& category : _tree.serviceCategory) {
      if (category.id == categoryId) params.Set("serviceCategory", category);
    }
    for (const auto& totals : _dashboard.serviceCategoryList) {
      if (totals.id == categoryId)
        params.Set("totalCaracFullList", APIJSON::SERVICES_3_0::Utils::GetCaracFull(totals.caracList));
    }
    SwitchCatExplicit("List", true, params);
  }

  std::vector<MenuButton> _menuButtons;

  APIJSON::SERVICES::ServicesDashboard _dashboard;
  APIJSON::SERVICES_3_0::ServicesFullTreeResult _tree;
  SubMenu _currentSubMenu = SubMenu::None;
  SubMenu _subMenuToGoAfterRequests = SubMenu::Home;
  int _serviceIdToFocus = 0;
  Engine::Lifetime _requests;
};
COMPONENT(ServicesPopup)

}  // namespace
