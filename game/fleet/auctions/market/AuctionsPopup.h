#pragma once

#include "game/fleet/auctions/overview/AuctionOverviewPopup.h"
#include "game/ui/popups/CVPopupStandard.h"

// "Auctions". Its parameter "view", an AuctionsView::View, says which of its views is shown.
class AuctionsPopup : public CVPopupStandard {
 public:
  void InitWithParams(const Parameters& hash) override;
  ::AuctionOverviewPopup& AuctionOverviewPopup() const { return *_overviewPopup; }

  FIELDS(AuctionsPopup, CVPopupStandard, _overviewPopup)

 private:
  Ref<::AuctionOverviewPopup> _overviewPopup;
};
