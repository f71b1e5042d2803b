/*
 * Slides the panels in and out over the home page and chooses the page inside them. Open and Close
 * move a panel between _openPlace and its closed offset, fade the exitter along with it and keep
 * _isOpen and the shared _events in step. DisplayOverlay handles the pages apart from the sliding,
 * and Close passes the closing on to the current page. The static functions reach the panels
 * through their scene instances, which may be missing.
 */
#include "game/ui/home/OverlayPanelManager.h"

#include <algorithm>

#include "engine/ui/Motion.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"
#include "game/ui/home/SideOverlay.h"

using Engine::Ease;

ASSET(SideOverlayEvents)
COMPONENT(LeftOverlayPanelManager)
COMPONENT(RightOverlayPanelManager)
COMPONENT(ShortLeftOverlayPanelManager)

FIELDS_DEFINED(OverlayPanelManager, Component, _otherOverlays, _panel, _exitter, (Overlays, "overlays"), _events)
FIELDS_DEFINED(ShortLeftOverlayPanelManager, SideOverlayPanelManager, _mapOptionOverlay)

namespace {

constexpr double PanelSlideDuration = 0.25;

}  // namespace

void OverlayPanelManager::OnCreated() {
  // The layout puts the panel where it is open, so this is read before the panel is moved away.
  // With an open x of 0 and a ClosedPlace of 2048 it starts at 2048.
  _openPlace = _panel->AnchoredPosition();
  _panel->SetAnchoredPosition(_openPlace + Vector2(ClosedPlace(), 0));
  if (_exitter) _exitter->SetShown(false);
}

void OverlayPanelManager::Open(bool withSound) {
  // One open panel in the list is enough to refuse, and then nothing changes. Empty entries are
  // passed over.
  const bool isBlocked = std::any_of(_otherOverlays.begin(), _otherOverlays.end(),
                                     [](const auto& other) { return other && other->IsOpen(); });
  if (isBlocked) return;
  SlideTo(0, 1);
  EnableExitter(_enableExitter);
  // Tested before _isOpen is set, so opening an open panel again makes no sound.
  if (withSound && !_isOpen) AudioManager::Instance().PlayOneShot(SoundConstants::OpenSlider);
  _isOpen = true;
  _events->Open();
}

void OverlayPanelManager::Toggle() { _isOpen ? Close() : Open(true); }

void OverlayPanelManager::Close() {
  if (_currentOverlay) _currentOverlay->Close();
  SlideTo(ClosedPlace(), 0);
  EnableExitter(false);
  _isOpen = false;
  // _isOpen has to be false by now, or this panel would count itself. While another one is open,
  // the shared state stays Opened.
  if (!IsAnyOverlayOpened()) _events->Close();
  AudioManager::Instance().PlayOneShot(SoundConstants::CloseSlider);
  Doors::LogCurrentMapScreen();
}

void OverlayPanelManager::CloseIfOpened() {
  // Close plays its sound and logs the map screen without asking whether the panel was open, hence
  // the test.
  if (_isOpen) Close();
}

void OverlayPanelManager::EnableExitter(bool enable) {
  if (!_exitter) return;
  _exitter->SetInteractable(enable);
  _exitter->SetCatchesTouches(enable);
}

void OverlayPanelManager::SlideTo(float offset, float exitterAlpha) {
  // The running slide is stopped first, so that two don't pull at the same panel.
  _slide.Kill();
  // The target is reckoned from _openPlace, not from the present position, so interrupted slides
  // don't add up to a drift.
  _slide = MoveAnchoredTo(*_panel, _openPlace + Vector2(offset, 0), PanelSlideDuration).With(Ease::OutCubic);
  _fade.Kill();
  if (_exitter) _fade = FadeTo(*_exitter, exitterAlpha, PanelSlideDuration);
}

void OverlayPanelManager::DisplayOverlay(Overlay& overlay) {
  for (const Ref<Overlay>& page : Overlays) {
    if (page && page.Get() != &overlay) page->Hide();
  }
  _currentOverlay = &overlay;
  overlay.Display();
}

Overlay* OverlayPanelManager::GetOverlay(std::string_view pageName) const {
  const auto page = std::find_if(Overlays.begin(), Overlays.end(), [pageName](const auto& overlay) {
    return overlay && overlay->Object()->Name() == pageName;
  });
  return page == Overlays.end() ? nullptr : page->Get();
}

// ---------------------------------------------------------------- Which one

bool OverlayPanelManager::IsAnyOverlayOpened() {
  const auto isOpen = [](const OverlayPanelManager* panel) { return panel && panel->IsOpen(); };
  return isOpen(RightOverlayPanelManager::Instance()) || isOpen(LeftOverlayPanelManager::Instance()) ||
         isOpen(ShortLeftOverlayPanelManager::Instance());
}

void OverlayPanelManager::CloseAllOverlays() {
  RightOverlayPanelManager::StaticCloseIfOpened();
  LeftOverlayPanelManager::StaticCloseIfOpened();
  if (auto* panel = ShortLeftOverlayPanelManager::Instance()) panel->CloseIfOpened();
}

void SideOverlayPanelManager::EnableNavigationButtons(bool enable) {
  OverlayPanelManager::EnableNavigationButtons(enable);
  _headerHandler->EnableNavigationButtons(enable);
}

void LeftOverlayPanelManager::OnCreated() {
  SideOverlayPanelManager::OnCreated();
  Doors::ToggleLeftOverlay.Open(Lifetime(), [this](std::string_view pageName) {
    Overlay* page = GetOverlay(pageName);
    // An unknown page name leaves the panel as it is.
    if (!page) return;
    Toggle();
    DisplayOverlay(*page);
  });
}
void LeftOverlayPanelManager::StaticCloseIfOpened() {
  if (auto* panel = Instance()) panel->CloseIfOpened();
}
void RightOverlayPanelManager::StaticCloseIfOpened() {
  if (auto* panel = Instance()) panel->CloseIfOpened();
}
void RightOverlayPanelManager::StaticClose() {
  if (auto* panel = Instance()) panel->Close();
}

void ShortLeftOverlayPanelManager::Open(bool withSound) {
  SideOverlayPanelManager::Open(withSound);
  DisplayOverlay(*_mapOptionOverlay);
}
