/*
 * Fades the pages of a side panel in and out and switches the categories within them. Display
 * marks a page open at once, while Close waits for FadeDuration before CloseAction marks it
 * closed. Pages and categories look upward in the object tree for their panel and give its header
 * handler their title and help.
 */
#include "game/ui/home/SideOverlay.h"

#include "engine/ui/Motion.h"
#include "game/foundation/text/Texts.h"
#include "game/services/CrashlyticsCustomKeys.h"

COMPONENT(Overlay)
COMPONENT(SideOverlay)
COMPONENT(SideOverlayWithCat)
COMPONENT(SideOverlayCat)

void Overlay::OnCreated() { _page->SetShown(false); }

void Overlay::Display() {
  if (_closing) {
    // Otherwise the waiting routine would close the page that is just being displayed.
    _closing.Stop();
    CloseAction();  // now, not in the middle of what comes
  }
  _isOpenedObservable.SetValue(true);
  Fade(true);
  CrashlyticsCustomKeys::SetScreenKey(Object()->Name());
}

void Overlay::Hide() { Fade(false); }

void Overlay::Close() {
  _closing = Start([this]() -> Routine {
    co_await Seconds(FadeDuration);
    CloseAction();
  });
}

void Overlay::CloseAction() {
  _isOpenedObservable.SetValue(false);
  Fade(false);
}

void Overlay::Fade(bool show) {
  // Input changes at once, ahead of the fade, so a page that is fading out takes no more touches.
  _page->SetInteractable(show);
  _page->SetCatchesTouches(show);
  _fade.Kill();
  _fade = FadeTo(*_page, show ? 1.f : 0.f, FadeDuration);
}

SideOverlayPanelManager& SideOverlay::Panel() const { return Object()->RequireUpward<SideOverlayPanelManager>(true); }

void SideOverlay::OnCreated() {
  Overlay::OnCreated();
  Single<Texts>().LanguageChanges() | Subscribe(Lifetime(), [this] {
    // Only an open page may do this, as the header is shared with the panel's other pages.
    if (IsOpen()) ShowHeader(_headerMenuInfo);
  });
}

void SideOverlay::Display() {
  Overlay::Display();
  ShowHeader(_headerMenuInfo);
}

void SideOverlay::ShowHeader(const HeaderMenuInfo& header) {
  _headerMenuInfo = header;
  _headerMenuInfo.Header = Panel().HeaderHandler();
  _headerMenuInfo.ApplyHeader();
}

// ---------------------------------------------------------------- Categories

void SideOverlayWithCat::DisplayCat(int index) {
  // The page comes first, since its Display sets a screen key that the category then replaces with
  // a finer one.
  Panel().DisplayOverlay(*this);
  for (int i = 0; const Ref<SideOverlayCat>& category : categories) {
    if (category) category->Toggle(i == index);
    // Counted for empty entries too, so the later categories keep their index.
    ++i;
  }
}

void SideOverlayWithCat::CloseAction() {
  // Switching them off also clears _toggled, so the next showing applies the category's header
  // again.
  for (const Ref<SideOverlayCat>& category : categories) {
    if (category) category->Toggle(false);
  }
  SideOverlay::CloseAction();
}

void SideOverlayCat::Toggle(bool isActive) {
  root->SetActive(isActive);
  // Compares with the former state, so it has to come before the assignment below.
  if (isActive && !_toggled) UpdateHeader();
  _toggled = isActive;
  if (!isActive) return;
  const std::string& page = Object()->RequireUpward<SideOverlayWithCat>().Object()->Name();
  // A category "Credits" in a page "Options" gives "Options_Cat-Credits".
  CrashlyticsCustomKeys::SetScreenKey(page + "_Cat-" + Object()->Name());
}

void SideOverlayCat::SetHeader(std::string title, std::vector<std::string> help) {
  _headerInfo.Header = Object()->RequireUpward<SideOverlayPanelManager>(true).HeaderHandler();
  _headerInfo.HeaderTitleTranslationKey = std::move(title);
  _headerInfo.SetHelpTranslationKeys(std::move(help));
  // A header set while the category is hidden is kept and applied by the next Toggle(true).
  if (_toggled) UpdateHeader();
}

void SideOverlayCat::UpdateHeader() { Object()->RequireUpward<SideOverlayWithCat>().ShowHeader(_headerInfo); }
