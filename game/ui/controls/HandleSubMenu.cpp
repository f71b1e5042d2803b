/*
 * Fades sets of buttons in and out, one set for each menu. The public methods choose which menus
 * change and leave the work to Show. It sets the opened flag at once and lets the fade follow, so
 * the flag, not what is on the screen, tells the state.
 */
#include <vector>

#include "engine/ui/Motion.h"
#include "game/services/AudioManager.h"

namespace {

enum class SubMenuCategory { Reseau = 0, Finance = 1, News = 2, Avions = 3, R_D = 4 };
ENUM_NAMES(SubMenuCategory, Reseau, Finance, News, Avions, R_D)

struct SubMenu {
  SubMenuCategory subMenuCategory = SubMenuCategory::Reseau;
  std::vector<Ref<Engine::Group>> buttons;
  bool needToDisableOnClose = true;
  std::string soundEventName;
  bool opened = false;
  FIELDS(SubMenu, void, subMenuCategory, buttons, needToDisableOnClose, soundEventName)
};

class SubMenuCategoryItem : public Component {
 public:
  SubMenuCategory category = SubMenuCategory::Reseau;
  FIELDS(SubMenuCategoryItem, Component, category)
};
COMPONENT(SubMenuCategoryItem)

// Buttons that pop out of another one. One set of them is out at a time.
class HandleSubMenu : public Component {
 public:
  void PopoutButtons(SubMenuCategory category) {
    for (SubMenu& menu : _subMenus) {
      // Skips menus that are closed already, so no needless fade starts on them.
      if (menu.subMenuCategory != category && menu.opened) Show(menu, false);
    }
    for (SubMenu& menu : _subMenus) {
      if (menu.subMenuCategory != category) continue;
      Show(menu, !menu.opened);
      // The flag has just been flipped, so it picks the opening or the closing sound. Returning
      // here means that only the first menu of a category reacts.
      return AudioManager::Instance().PlayOneShot(menu.opened ? menu.soundEventName : _closeSoundEventName);
    }
  }
  void PopoutAllButtons() {
    // Each menu flips by itself: with one open and two closed, the one closes and the two open. No
    // sound is played.
    for (SubMenu& menu : _subMenus) Show(menu, !menu.opened);
  }
  bool IsAnyOpened() const { return std::ranges::any_of(_subMenus, &SubMenu::opened); }
  void CloseAllOpened() {
    for (SubMenu& menu : _subMenus) {
      if (menu.opened) Show(menu, false);
    }
  }

  void ShowDescription(const Ref<Engine::Object>& description) { description->SetActive(!description->Active()); }

  FIELDS(HandleSubMenu, Component, _subMenus, _closeSoundEventName)
  OPERATIONS(HandleSubMenu, PopoutButtons, PopoutAllButtons, CloseAllOpened, ShowDescription)

 private:
  static void Show(SubMenu& menu, bool opened) {
    menu.opened = opened;
    for (const Ref<Engine::Group>& button : menu.buttons) {
      // The object has to be active before the fade, or nothing would be seen of it.
      if (opened) button->Object()->SetActive(true);
      // Touches are cut off as soon as closing begins, not when the button has faded out.
      button->SetInteractable(opened);
      button->SetCatchesTouches(opened);
      const bool disappears = !opened && menu.needToDisableOnClose;
      Engine::FadeTo(*button, opened ? 1.f : 0.f, 0.2).OnEnd([button, disappears] {
        // The button may have been opened again during the 0.2 seconds. It is interactable then,
        // and the end of the older fade must not switch it off.
        if (disappears && !button->Interactable()) button->Object()->SetActive(false);
      });
    }
  }

  std::vector<SubMenu> _subMenus;
  std::string _closeSoundEventName;
};
COMPONENT(HandleSubMenu)

}  // namespace
