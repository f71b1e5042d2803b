/*
 * Adds one header to the popup base and hooks into its setup and return, so that derived popups
 * needn't.
 */
#pragma once

#include "game/ui/popups/CVPopup.h"
#include "game/ui/popups/HeaderInfo.h"

// A popup with one header. Most are.
class CVPopupStandard : public CVPopup {
 public:
  void SetParameters() override;
  void StartAfterReset() override;

  HeaderMenuInfo& HeaderInfo() { return _headerMenuInfo; }
  void SetHeader();

  FIELDS(CVPopupStandard, CVPopup, _headerMenuInfo)

 private:
  HeaderMenuInfo _headerMenuInfo;
};
