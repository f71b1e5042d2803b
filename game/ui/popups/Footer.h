#pragma once

#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/ui/Group.h"
#include "game/foundation/Engine.h"
#include "game/ui/footers/FooterButtons.h"

// The bar of buttons under the full-screen popups, in one of the styles of assets/footers/. Under a header, the style's
// way back stands there, and a style without a height has no bar: its room goes to the popup.
class Footer : public Component {
 public:
  // What was chosen on the buttons of a footer. It outlives them, for a popup that comes back.
  using Choices = std::vector<Ptr<Parameters>>;

  // An unknown style is logged and leaves the bar empty.
  static void LoadFooter(const std::string& footerStyle);
  static void ReloadFooter(const Choices& savedButtons);
  static std::vector<Ref<FooterButtonBehaviour>> CurrentFooterButtons();
  // The first one of that class; null when the style has none.
  template <class Button>
  static Button* Find() {
    for (const Ref<FooterButtonBehaviour>& button : CurrentFooterButtons()) {
      if (auto* found = dynamic_cast<Button*>(button.Get())) return found;
    }
    return nullptr;
  }
  static Choices CurrentChoices();
  static void ResetFooterButtons();
  struct EnableOptions {
    bool keepBack;  // the back button stays as it is
  };
  static void Enable(bool enabled, EnableOptions options = {});
  static void ShowFooter(bool show);
  static Engine::Rect* GetFooterRect();
  static float UnusedHeight();  // the bar's, for the popup in front
  static void CatchTouches(bool catches);

  void DisplayFooter();
  void CloseFooter();

  FIELDS(Footer, Component, (Fader, "fader"), _bar, _buttonsParent, _backPlace, _backInHeader)

 protected:
  void OnCreated() override;

 private:
  static Footer* Instance() { return SceneSingle<Footer>::Get(); }
  void Load(const std::string& footerStyle);
  void Fade(bool show);

  Ref<Engine::Group> Fader;
  Ref<Engine::Object> _bar;
  Ref<Engine::Object> _buttonsParent;
  Ref<Engine::Object> _backPlace;     // in the header
  Ref<Engine::Object> _backInHeader;  // a template
  std::vector<Ref<FooterButtonBehaviour>> _currentFooterButtons;
  bool _footerOpen = false;
  Engine::Tween _fade;
};
