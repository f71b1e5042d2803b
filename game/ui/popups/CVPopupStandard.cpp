#include "game/ui/popups/CVPopupStandard.h"

#include "game/ui/popups/PopupBackgroundHandler.h"

void CVPopupStandard::SetParameters() {
  CVPopup::SetParameters();
  SetHeader();
}

void CVPopupStandard::StartAfterReset() {
  CVPopup::StartAfterReset();
  SetHeader();
}

void CVPopupStandard::SetHeader() { _headerMenuInfo.ShowInMenuHeader(); }
