/*
 * Declares what a screen can ask of a header, and the headers that answer. HackyInspectorHeader is
 * the interface, with empty defaults for what a header may lack, and HeaderHandler adds the title,
 * cross and help stack shared by the concrete ones. Callers can therefore send an icon, category
 * or clock state without knowing which header they have. Each class that overrides one SetHeader
 * repeats the others with a using line, because in C++ an override hides the inherited overloads
 * of the same name.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "game/foundation/Engine.h"

// What a screen may ask of whatever header stands above it. A header does what it has a place for.
class HackyInspectorHeader : public Component {
 public:
  virtual void SetHeader(const std::string& title) { SetTitle(title); }
  // Works for any header: one without an icon inherits the empty SetIcon and shows just the title.
  virtual void SetHeader(const std::string& iconSpriteName, const std::string& title) {
    SetIcon(iconSpriteName);
    SetTitle(title);
  }
  // The order is icon, category, title, subtitle. All four are strings, so the compiler won't
  // notice two that are swapped.
  virtual void SetHeader(const std::string& iconSpriteName, const std::string& mainCategoryName,
                         const std::string& title, const std::string& subtitle) = 0;
  virtual void SetIcon(const std::string& /*iconSpriteName*/) {}
  virtual void SetTitle(const std::string& title) = 0;
  virtual void SetMainCategory(const std::string& /*mainCategory*/) {}
  // Adds help on a HeaderHandler and doesn't replace it, so calling it twice for one screen needs
  // two removals.
  virtual void SetInfoTuto(std::vector<std::string> headerInfoTextTranslationKeys, std::string fullHelpUrl) = 0;
  virtual void SetCloseAction(Action closeAction) = 0;
  virtual void SetClockState(bool /*enabled*/) {}

  FIELDS(HackyInspectorHeader, Component)
};

// A title, a cross, and a button with the help of the screen in front.
class HeaderHandler : public HackyInspectorHeader {
 public:
  using HackyInspectorHeader::SetHeader;
  // Does nothing unless a subclass overrides it, so a MicroPopupHeaderHandler gets its title
  // through the shorter forms or SetTitle.
  void SetHeader(const std::string&, const std::string&, const std::string&, const std::string&) override {}
  void SetTitle(const std::string& title) override;
  void SetCloseAction(Action closeAction) override;
  // The help of one more screen, until RemoveLastPopupInfoAction.
  void SetInfoTuto(std::vector<std::string> headerInfoTextTranslationKeys, std::string fullHelpUrl) override;
  // Call it once for each SetInfoTuto, in reverse order of the screens, as it removes the newest
  // whoever added it.
  void RemoveLastPopupInfoAction();
  static void ShowInfoPopup(const std::vector<std::string>& headerInfoTextTranslationKeys,
                            const std::string& fullHelpUrl);
  Engine::Button* HelpButton() const { return InfoButton.Get(); }  // null without one
  Engine::Button* Cross() const { return CloseButton.Get(); }

  // The quoted names are separate from the C++ ones: a member can be renamed as long as its string
  // stays.
  FIELDS(HeaderHandler, HackyInspectorHeader, (HeaderTitleLabel, "titleLabel"), (InfoButton, "infoButton"),
         (CloseButton, "closeButton"))

 protected:
  // Connects the help button; a subclass that overrides this must call it, or help clicks do
  // nothing.
  void OnStart() override;

  Ref<Engine::Label> HeaderTitleLabel;
  Ref<Engine::Button> InfoButton;  // may be missing
  Ref<Engine::Button> CloseButton;

 private:
  void OnInfoClick();

  // After screens A and B have added theirs, a click shows B's help; after one removal it shows
  // A's.
  std::vector<Action> _infoClickActions;  // the one of the screen in front last
};

// Above the full-screen popups.
class MenuHeaderHandler : public HeaderHandler {
 public:
  static MenuHeaderHandler* Instance() { return SceneSingle<MenuHeaderHandler>::Get(); }

  // Tells the state asked for, not what is visible: it turns false as soon as closing begins,
  // while the header is still fading. Footer relies on it to place the back button.
  static bool IsOpen() { return Instance() && Instance()->_headerOpen; }
  static void DisplayHeaderStatic();
  static void CloseHeaderStatic();
  static void SetCloseActionStatic(Action closeAction);
  // The rectangle is that of HeaderRoot, not of the Fader.
  static Engine::Rect* GetHeaderRect();  // null without a header

  using HeaderHandler::SetHeader;
  void SetHeader(const std::string& iconSpriteName, const std::string& mainCategoryName, const std::string& title,
                 const std::string& subtitle) override;
  void SetIcon(const std::string& iconSpriteName) override;
  void SetMainCategory(const std::string& mainCategory) override;
  void SetHeaderSubtitle(const std::string& subtitle);
  void SetClockState(bool enabled) override;

  FIELDS(MenuHeaderHandler, HeaderHandler, (HeaderIconSprite, "icon"), (HeaderMainCategoryLabel, "mainCategoryLabel"),
         (HeaderSubtitleLabel, "subtitleLabel"), (HeaderRoot, "root"), (ClockObject, "clock"), (Fader, "fader"))

 protected:
  void OnCreated() override;

 private:
  void Fade(bool show);

  Ref<Engine::Image> HeaderIconSprite;
  Ref<Engine::Label> HeaderMainCategoryLabel;
  Ref<Engine::Label> HeaderSubtitleLabel;
  Ref<Engine::Object> HeaderRoot;
  Ref<Engine::Object> ClockObject;
  // Carries the alpha, and its object is switched off while the header is closed.
  Ref<Engine::Group> Fader;
  bool _headerOpen = false;
  // Kept so that a new fade can kill the one before it; two at once would pull the alpha both
  // ways.
  Engine::Tween _fade;
};

// Inside micro popups.
class MicroPopupHeaderHandler : public HeaderHandler {
 public:
  FIELDS(MicroPopupHeaderHandler, HeaderHandler)
};

// On the side panels: one each.
class SideOverlayHeaderHandler : public HeaderHandler {
 public:
  static SideOverlayHeaderHandler* Instance() { return SceneSingle<SideOverlayHeaderHandler>::Registered(); }

  using HeaderHandler::SetHeader;
  void SetHeader(const std::string& iconSpriteName, const std::string& mainCategoryName, const std::string& title,
                 const std::string& subtitle) override;  // icon and title only
  void SetIcon(const std::string& iconSpriteName) override;
  // Affects the cross and, where there is one, the help button, but leaves their actions in place.
  void EnableNavigationButtons(bool enable);

  FIELDS(SideOverlayHeaderHandler, HeaderHandler, (HeaderIconSprite, "icon"))

 protected:
  void OnCreated() override;

 private:
  Ref<Engine::Image> HeaderIconSprite;  // may be missing
};
