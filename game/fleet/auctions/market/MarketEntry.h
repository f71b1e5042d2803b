#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "game/foundation/utils/StarsHelper.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/micro/MicroPopup.h"

// The ways into the market. Each stands below a holder of the auction rules.

// Does its work only when the market is open, and open to this airline; else it says why not.
class AuctionMarketCheckAvailabilityButton : public BasicButton {
 public:
  static constexpr const char* LockedPopupTitleKey = "Popup/Auction/AuctionMarket";

  static std::optional<int> VersionNumber(std::string_view version);  // 2103 for "2.10.3"

 protected:
  void OnCreated() override;
  void OnButtonClicked() final;
  virtual void DoActionOnClicked() = 0;

  // Once with each version of the game, the player first reads how to play fair.
  void AfterGoodUseInformation(Action proceed);

 private:
  bool _isAuctionEnabled = true;
  bool _isAuctionUnlocked = true;
};

class StarSprite : public Component {
 public:
  Engine::Image& Sprite() const { return Object()->Require<Engine::Image>(); }
  void Set(StarsHelper::StarLevel starLevel) { Sprite().SetSprite(StarsHelper::GetSpriteName(starLevel)); }

  FIELDS(StarSprite, Component)
};

// How many stars it takes.
class AuctionMarketLockedPopup : public MicroPopup {
 public:
  static constexpr const char* SymbolToReplace = "#NB_STARS";

  void Set(int nbStars);
  void SetText(int starCount, StarsHelper::StarLevel starLevel);
  void SetSprites(int starCount, StarsHelper::StarLevel starLevel);

  FIELDS(AuctionMarketLockedPopup, MicroPopup, _stars)

 private:
  std::vector<Ref<StarSprite>> _stars;
};
