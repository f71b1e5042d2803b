#include "game/ui/popups/PopupOpener.h"

#include "game/ui/Doors.h"
#include "game/ui/popups/CVPopupManager.h"

namespace PopupOpener {
namespace {

void OpenCavern(const char* page, bool closeAllBefore, bool skipToBackward) {
  constexpr HashOpener open{"Zuz Cavern"};
  open({{"catName", page}}, closeAllBefore, skipToBackward);
}

}  // namespace

void Opener::operator()(bool closeAllBefore) const {
  if (CVPopupManager* manager = CVPopupManager::Instance()) manager->OpenPopup(popupName, closeAllBefore);
}

void HashOpener::operator()(const Parameters& hash, bool closeAllBefore, bool skipToBackward) const {
  if (CVPopupManager* manager = CVPopupManager::Instance()) {
    manager->OpenPopupWithParams(popupName, hash, closeAllBefore, skipToBackward);
  }
}

void OpenZuzCavernPopup(bool closeAllBefore, bool skipToBackward) {
  OpenCavern("CardsWallet", closeAllBefore, skipToBackward);
}
void OpenVizIntro(bool closeAllBefore) { OpenCavern("Viz", closeAllBefore, false); }
void OpenTCWheel(bool closeAllBefore) { OpenCavern("TCWheel", closeAllBefore, false); }

void OpenOverlayWaitingList() { Doors::ToggleLeftOverlay("WaitingList"); }
void OpenOverlayAgenda() { Doors::ToggleLeftOverlay("Agenda"); }
void OpenOverlayCashflow() { Doors::ToggleLeftOverlay("CashFlow"); }
void OpenOverlayGazette() { Doors::OpenGazette(); }
void OpenOverlayOptions() { Doors::OpenOptions(); }
void OpenOverlayProfile() { Doors::OpenMyProfile(); }
void OpenOverlayRanking() { Doors::OpenRanking(); }

}  // namespace PopupOpener
