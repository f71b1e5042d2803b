/*
 * Shows the popup's own header at setup and again on its return.
 */
#include "game/ui/popups/CVPopupStandard.h"

void CVPopupStandard::SetParameters() {
  CVPopup::SetParameters();
  SetHeader();
}

void CVPopupStandard::StartAfterReset() {
  CVPopup::StartAfterReset();
  SetHeader();
}

void CVPopupStandard::SetHeader() { _headerMenuInfo.ShowInMenuHeader(); }
