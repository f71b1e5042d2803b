#pragma once

#include "game/company/research/ResearchRecords.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/popups/CVPopupWithCat.h"

// "Research Center". With a "researchCode" it opens on the level of that step.
class ResearchCenterPopup : public CVPopupWithCat {
 public:
  void Init() override { InitWithParams({}); }
  void InitWithParams(const Parameters& hash) override;
  void ReturnButtonUse() override;

  void GoToSubMenu(ResearchSubMenu subMenu, int level);
  void GoToDetailCat(const APIJSON::RESEARCH::Item& researchItem, ResearchCategory researchCategory);
  void GoToLabCat() { SwitchCatExplicit("Laboratory", true, {}); }
  // From the details to their list as it was left, from the laboratory to the home.
  void ReturnToSubMenu();

  FIELDS(ResearchCenterPopup, CVPopupWithCat, _menuButtons)
  OPERATIONS(ResearchCenterPopup, GoToLabCat, ReturnToSubMenu)

 private:
  struct MenuButton {
    Ref<Engine::Button> button;  // with a UIStateSwitcher
    ResearchSubMenu subMenuType = ResearchSubMenu::None;
    FIELDS(MenuButton, void, button, subMenuType)
  };

  void OnUpdate() override;
  void InitServerRequests();
  void OnLoaded();
  void ShowMenuStates(ResearchSubMenu active);
  bool IsBelowSubMenu() const;
  Parameters SharedTable() const;

  std::vector<MenuButton> _menuButtons;
  ResearchRecords _records;
  DateTime _researchRequestIRLDate;
  double _nextIrlTimeUpdateTime = 0;
  int _researchCode = -1;
  ResearchSubMenu _currentSubMenu = ResearchSubMenu::None;
  Engine::Lifetime _loading;
};
