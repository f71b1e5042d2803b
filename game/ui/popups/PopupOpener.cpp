/*
 * Passes the opening requests on to whoever carries them out. Openers go to CVPopupManager, the
 * pages of the cavern become a parameter of one shared popup, and the alliance map and the
 * overlays go to Doors.
 */
#include "game/ui/popups/PopupOpener.h"

#include "game/ui/Doors.h"
#include "game/ui/popups/CVPopupManager.h"

namespace PopupOpener {
namespace {

// The pages share one popup and differ only in "catName", so OpenTCWheel(true) sends {"catName",
// "TCWheel"} with closeAllBefore set.
void OpenCavern(const char* page, PopupOpening options) {
  constexpr HashOpener open{"Zuz Cavern"};
  open({{"catName", page}}, options);
}

}  // namespace

// Without a manager the request is silently dropped, and the caller isn't told.
void Opener::operator()(bool closeAllBefore) const {
  if (CVPopupManager* manager = CVPopupManager::Instance()) manager->OpenPopup(popupName, closeAllBefore);
}

void HashOpener::operator()(const Parameters& hash, PopupOpening options) const {
  if (CVPopupManager* manager = CVPopupManager::Instance()) {
    manager->OpenPopupWithParams(popupName, hash, options);
  }
}

void OpenZuzCavernPopup(PopupOpening options) { OpenCavern("CardsWallet", options); }
// Only closeAllBefore is passed on; skipToBackward keeps its default, false.
void OpenVizIntro(bool closeAllBefore) { OpenCavern("Viz", {.closeAllBefore = closeAllBefore}); }
void OpenTCWheel(bool closeAllBefore) { OpenCavern("TCWheel", {.closeAllBefore = closeAllBefore}); }

void OpenAlliance() { Doors::StartAlliancesMap(); }

void OpenOverlayWaitingList() { Doors::ToggleLeftOverlay("WaitingList"); }
void OpenOverlayAgenda() { Doors::ToggleLeftOverlay("Agenda"); }
void OpenOverlayCashflow() { Doors::ToggleLeftOverlay("CashFlow"); }
void OpenOverlayGazette() { Doors::OpenGazette(); }
void OpenOverlayOptions() { Doors::OpenOptions(); }
void OpenOverlayProfile() { Doors::OpenMyProfile(); }
void OpenOverlayRanking() { Doors::OpenRanking(); }

}  // namespace PopupOpener
