/*
 * Fills the bar under the full-screen popups with copies of one style's buttons, and fades that
 * bar in and out. Load decides which buttons exist and whether the bar's object is active, while
 * Fade handles alpha and touches, so the two can be called apart. Load asks whether the menu
 * header is open, so open the header first if the back button is to land there. Saved choices are
 * matched to buttons by position, which is why the same style must be loaded before ReloadFooter.
 * Without a registered footer the button list is empty and GetFooterRect gives null.
 */
#include "game/ui/popups/Footer.h"

#include "engine/assets/AssetStore.h"
#include "engine/ui/Motion.h"
#include "game/foundation/logging/Logs.h"
#include "game/ui/popups/HeaderHandler.h"

COMPONENT(Footer)

namespace {

constexpr double FadeDuration = 0.2;

const FooterData* FindStyle(const std::string& footerStyle) {
  const std::string asset = "footers/" + footerStyle;
  return Single<Engine::AssetStore>().Exists(asset) ? Engine::FindAsset<FooterData>(asset) : nullptr;
}

}  // namespace

void Footer::OnCreated() {
  // The latest footer wins. It starts hidden to agree with _footerOpen, which starts false;
  // otherwise the first Fade(true) would have nothing to fade.
  SceneSingle<Footer>::Register(this, Engine::Wins::Latest);
  Fader->SetShown(false);
}

// ---------------------------------------------------------------- Its buttons

void Footer::LoadFooter(const std::string& footerStyle) {
  if (Footer* footer = Instance()) footer->Load(footerStyle);
}

void Footer::Load(const std::string& footerStyle) {
  // Their choices are written down before anybody asks for them again.
  for (const Ref<FooterButtonBehaviour>& button : std::exchange(_currentFooterButtons, {})) {
    if (button) button->Object()->DestroyNow();
  }
  const FooterData* style = FindStyle(footerStyle);
  if (!style) return Logs::Error.Error().Write(Format("There is no footer \"{0}\"", footerStyle));
  const bool hasHeader = _backPlace && MenuHeaderHandler::IsOpen();
  if (_backPlace) _backPlace->SetActive(false);
  // Under a header the style's height decides, because its back button may be the only one and
  // stands elsewhere. Without a header, one button is enough to need the bar.
  Fader->Object()->SetActive(hasHeader ? style->Height() > 0 : !style->FooterButtons().empty());
  for (const FooterButtonDatas& data : style->FooterButtons()) {
    // hasHeader already implies a _backPlace, so it can be used below without another check.
    const bool isInHeader = hasHeader && data.button->GetDownward<FooterBackButton>(true);
    if (isInHeader) _backPlace->SetActive(true);
    const Engine::Object* button =
        isInHeader ? _backInHeader->Copy(_backPlace.Get()) : data.button->Copy(_buttonsParent.Get());
    // A back button in the header is listed too, in the style's order, so positions match those of
    // saved choices.
    _currentFooterButtons.emplace_back(button->GetDownward<FooterButtonBehaviour>(true));
  }
}

std::vector<Ref<FooterButtonBehaviour>> Footer::CurrentFooterButtons() {
  return Instance() ? Instance()->_currentFooterButtons : std::vector<Ref<FooterButtonBehaviour>>{};
}

Footer::Choices Footer::CurrentChoices() {
  Choices choices;
  for (const Ref<FooterButtonBehaviour>& button : CurrentFooterButtons()) choices.push_back(button->Choice());
  return choices;
}

void Footer::ReloadFooter(const Choices& savedButtons) {
  const auto buttons = CurrentFooterButtons();
  // With 3 saved choices and 2 buttons nothing is restored, not even the first two.
  if (buttons.size() != savedButtons.size()) {
    return Logs::Error.Error().Write(
        "Cannot reload the footer, the saved footer dont have the same number of buttons.");
  }
  for (std::size_t i = 0; i < buttons.size(); ++i) buttons[i]->Load(*savedButtons[i]);
}

void Footer::ResetFooterButtons() {
  for (const Ref<FooterButtonBehaviour>& button : CurrentFooterButtons()) button->Reset();
}

void Footer::Enable(bool enabled, EnableOptions options) {
  for (const Ref<FooterButtonBehaviour>& button : CurrentFooterButtons()) {
    // Compares the exact class: a class derived from FooterBackButton doesn't count as back here.
    const bool isBack = &button->Class() == &Engine::ClassOf<FooterBackButton>();
    if (!options.keepBack || !isBack) button->Enable(enabled);
  }
}

// ---------------------------------------------------------------- The bar

void Footer::ShowFooter(bool show) {
  if (Footer* footer = Instance()) footer->Fade(show);
}
void Footer::DisplayFooter() { Fade(true); }
void Footer::CloseFooter() { Fade(false); }

void Footer::Fade(bool show) {
  if (_footerOpen == show) return;
  _footerOpen = show;
  // Touches change at once, not after the 0.2 seconds, so a bar that is fading out can't be
  // pressed.
  Fader->SetInteractable(show);
  Fader->SetCatchesTouches(show);
  _fade.Kill();
  _fade = Engine::FadeTo(*Fader, show ? 1.f : 0.f, FadeDuration);
}

float Footer::UnusedHeight() {
  const Footer* footer = Instance();
  // Gives a height only when the header is open and Load has switched the bar's object off.
  return footer && MenuHeaderHandler::IsOpen() && !footer->Fader->Object()->Active() ? GetFooterRect()->Height() : 0;
}

void Footer::CatchTouches(bool catches) {
  const Footer* footer = Instance();
  if (!footer) return;
  // The back button in the header isn't inside the bar, so both places need a gate.
  for (const auto& part : {footer->_bar, footer->_backPlace}) {
    if (part) part->GetOrAdd<Engine::TouchGate>()->SetEnabled(catches);
  }
}

Engine::Rect* Footer::GetFooterRect() { return Instance() ? &Engine::Rect::Of(*Instance()->_bar) : nullptr; }
