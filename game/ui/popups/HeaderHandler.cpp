/*
 * Implements the headers above full-screen popups and side panels: texts, icon, close button and
 * help button. Help is a stack, where SetInfoTuto pushes an action, a click runs the last one, and
 * RemoveLastPopupInfoAction uncovers the one below. The close button instead holds a single
 * action, replaced by each SetCloseAction. The static calls of the menu header go to the latest
 * registered one and do nothing without it.
 */
#include "game/ui/popups/HeaderHandler.h"

#include "engine/ui/Motion.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/logging/Logs.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"

COMPONENT(HeaderHandler)
COMPONENT(MenuHeaderHandler)
COMPONENT(MicroPopupHeaderHandler)
COMPONENT(SideOverlayHeaderHandler)

// ---------------------------------------------------------------- Common to all

void HeaderHandler::OnStart() {
  if (!InfoButton) return;
  InfoButton->Clicked().Add(Lifetime(), [this] { OnInfoClick(); });
  // While the last popup goes, its header is still there.
  InfoButton->SetPressHook([this] { return !_infoClickActions.empty(); });
}

void HeaderHandler::OnInfoClick() {
  // Runs a copy, because the action may push or pop help, and that could destroy the stored one
  // while it is running.
  if (!_infoClickActions.empty()) return Action(_infoClickActions.back())();
  Logs::Error.Error().Write(
      "You tried to invoke an info action but there is no more info action stacked: this is a bug :)");
}

void HeaderHandler::SetTitle(const std::string& title) { HeaderTitleLabel->SetText(title); }

void HeaderHandler::SetCloseAction(Action closeAction) {
  // Removes whatever listened to the cross before, so a click doesn't also close for an earlier
  // screen.
  CloseButton->Clicked().Clear();
  CloseButton->Clicked().Add(std::move(closeAction));
}

void HeaderHandler::SetInfoTuto(std::vector<std::string> headerInfoTextTranslationKeys, std::string fullHelpUrl) {
  // The closure owns the keys and the address, since the click comes long after this call returns.
  _infoClickActions.emplace_back(
      [keys = std::move(headerInfoTextTranslationKeys), url = std::move(fullHelpUrl)] { ShowInfoPopup(keys, url); });
}

void HeaderHandler::RemoveLastPopupInfoAction() {
  // An extra call on an empty stack does nothing, but one on a filled stack takes away the help of
  // another screen.
  if (!_infoClickActions.empty()) _infoClickActions.pop_back();
}

void HeaderHandler::ShowInfoPopup(const std::vector<std::string>& headerInfoTextTranslationKeys,
                                  const std::string& fullHelpUrl) {
  Doors::ShowHelp(headerInfoTextTranslationKeys, fullHelpUrl);
}

// ---------------------------------------------------------------- Full-screen popups

void MenuHeaderHandler::OnCreated() {
  SceneSingle<MenuHeaderHandler>::Register(this, Engine::Wins::Latest);
  // Transparent and inactive, in agreement with _headerOpen, which starts false.
  Fader->SetAlpha(0);
  Fader->Object()->SetActive(false);
}

void MenuHeaderHandler::DisplayHeaderStatic() {
  if (MenuHeaderHandler* header = Instance()) header->Fade(true);
}
void MenuHeaderHandler::CloseHeaderStatic() {
  if (MenuHeaderHandler* header = Instance()) header->Fade(false);
}
void MenuHeaderHandler::SetCloseActionStatic(Action closeAction) {
  if (MenuHeaderHandler* header = Instance()) header->SetCloseAction(std::move(closeAction));
}
Engine::Rect* MenuHeaderHandler::GetHeaderRect() {
  return Instance() ? &Engine::Rect::Of(*Instance()->HeaderRoot) : nullptr;
}

void MenuHeaderHandler::Fade(bool show) {
  // Closing a closed header stops here, so it plays no cancel sound.
  if (_headerOpen == show) return;
  _headerOpen = show;
  if (!show) AudioManager::Instance().PlayOneShot(SoundConstants::Cancel);
  // The object must be active during both fades to be seen; it is switched off only once a closing
  // fade has ended.
  Fader->Object()->SetActive(true);
  _fade.Kill();
  // The end reads _headerOpen and not show, so the object follows the latest state asked for.
  _fade = Engine::FadeTo(*Fader, show ? 1.f : 0.f, 0.2).OnEnd([this] { Fader->Object()->SetActive(_headerOpen); });
}

void MenuHeaderHandler::SetHeader(const std::string& iconSpriteName, const std::string& mainCategoryName,
                                  const std::string& title, const std::string& subtitle) {
  SetIcon(iconSpriteName);
  SetMainCategory(mainCategoryName);
  SetHeaderSubtitle(subtitle);
  SetTitle(title);
}
void MenuHeaderHandler::SetIcon(const std::string& iconSpriteName) {
  CVTools::ApplySprite(*HeaderIconSprite, iconSpriteName);
}
void MenuHeaderHandler::SetMainCategory(const std::string& mainCategory) {
  HeaderMainCategoryLabel->SetText(mainCategory);
}
void MenuHeaderHandler::SetHeaderSubtitle(const std::string& subtitle) { HeaderSubtitleLabel->SetText(subtitle); }
void MenuHeaderHandler::SetClockState(bool enabled) { ClockObject->SetActive(enabled); }

// ---------------------------------------------------------------- Side panels

void SideOverlayHeaderHandler::OnCreated() {
  SceneSingle<SideOverlayHeaderHandler>::Register(this, Engine::Wins::Latest);
}

void SideOverlayHeaderHandler::SetHeader(const std::string& iconSpriteName, const std::string& /*mainCategoryName*/,
                                         const std::string& title, const std::string& /*subtitle*/) {
  // Goes to the inherited two-text form, which calls SetIcon and SetTitle; category and subtitle
  // have no place here.
  SetHeader(iconSpriteName, title);
}
void SideOverlayHeaderHandler::SetIcon(const std::string& iconSpriteName) {
  if (HeaderIconSprite) CVTools::ApplySprite(*HeaderIconSprite, iconSpriteName);
}
void SideOverlayHeaderHandler::EnableNavigationButtons(bool enable) {
  // The help button is optional, the cross is required.
  if (InfoButton) InfoButton->SetInteractable(enable);
  CloseButton->SetInteractable(enable);
}
