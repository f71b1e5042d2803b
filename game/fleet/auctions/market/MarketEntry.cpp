/*
 * Guards the ways into the market. A button follows the auction rules in the model holder above it
 * and on a click either explains why the market is shut, shows how many stars are needed, or does
 * its own work. The market button's work first passes through a notice that is shown until its
 * version number has been stored. A separate toggler draws the entry point as locked by the same
 * two rules.
 */
#include "game/fleet/auctions/market/MarketEntry.h"

#include "game/fleet/auctions/AuctionPopupManager.h"
#include "game/fleet/auctions/market/AuctionViews.h"
#include "game/foundation/platform/ApplicationVersion.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/popups/PopupOpener.h"

using APIJSON::LOADING::AuctionRules;

// ---------------------------------------------------------------- Is it open?

void AuctionMarketCheckAvailabilityButton::OnCreated() {
  GetModelObservableNotNull<AuctionRules>(this) | Subscribe(Lifetime(), [this](const Ptr<AuctionRules>& rules) {
    // Until the first rules arrive both flags keep their default of true, so an early click goes
    // through.
    _isAuctionEnabled = rules->isAuctionEnabled;
    _isAuctionUnlocked = rules->isAuctionUnlocked;
  });
  BasicButton::OnCreated();
}

void AuctionMarketCheckAvailabilityButton::OnButtonClicked() {
  // Order matters when both flags are false: a market that is switched off is reported as such, as
  // collecting stars wouldn't open it.
  if (!_isAuctionEnabled) {
    HomePopupManager::Tell(LockedPopupTitleKey, Translation("Popup/Auction/DisableError"));
  } else if (!_isAuctionUnlocked) {
    AuctionMarketLockedPopup& popup = *AuctionPopupManager::AuctionMarketLockedPopup();
    popup.Open();
    // The flag can turn false only through a rules model, so the holder has had one by the time
    // this is read.
    popup.Set(GetModelHolder(this).Cast<AuctionRules>().Model()->countStarsToUnlock);
  } else {
    DoActionOnClicked();
  }
}

std::optional<int> AuctionMarketCheckAvailabilityButton::VersionNumber(std::string_view version) {
  return Engine::ParseInt32(ReplaceAll(version, ".", ""));
}

void AuctionMarketCheckAvailabilityButton::AfterGoodUseInformation(Action proceed) {
  const std::optional<int> version = VersionNumber(ApplicationVersion);
  // A stored 2103 lets version 2103 proceed at once, while 2104 brings the notice back. A version
  // that can't be read as a number skips the notice, as there would be nothing to store.
  if (!version || CVPlayerPrefs::AuctionFirstInformativePopup.Value() >= *version) return proceed();

  MicroPopup& popup = *HomePopupManager::InformationPopup();
  popup.SetContent(ReplaceAll(Translation("Popup/Auction/GoodUseInformations"), "#DOLLAR", ":dollars:"));
  // The button may be destroyed while the notice is open, hence the Ref and its check. The version
  // is stored on closing, whether or not the button is left, so a notice that was never closed
  // comes back.
  popup.AddCloseAction([button = Ref(this), proceed, version] {
    if (button) proceed();
    CVPlayerPrefs::AuctionFirstInformativePopup.SetValue(*version);
  });
  popup.Open("Popup/Auction/GoodUseInformationsTitle");
}

namespace {

class AuctionMarketButton : public AuctionMarketCheckAvailabilityButton {
 public:
  void OpenAuction() { PopupOpener::OpenAuctions(); }

  FIELDS(AuctionMarketButton, BasicButton)
  OPERATIONS(AuctionMarketButton, OpenAuction)

 private:
  void DoActionOnClicked() override { AfterGoodUseInformation(Action(this, &AuctionMarketButton::OpenAuction)); }
};
COMPONENT(AuctionMarketButton)

class AuctionEntryPointToggler : public AuctionViewOf<AuctionRules> {
  Ref<Engine::Object> _lock;  // may be missing
  FIELDS(AuctionEntryPointToggler, Component, _lock)

  void Show(const AuctionRules& rules) override {
    // Either rule locks it, matching the two cases in which OnButtonClicked refuses.
    const bool isLocked = !rules.isAuctionUnlocked || !rules.isAuctionEnabled;
    Object()->Require<ButtonToggler>().SetLocked(isLocked);
    if (_lock) _lock->SetActive(isLocked);
  }
};
COMPONENT(AuctionEntryPointToggler)

}  // namespace

// ---------------------------------------------------------------- Not yet

COMPONENT(StarSprite)
COMPONENT(AuctionMarketLockedPopup)

void AuctionMarketLockedPopup::Set(int nbStars) {
  // The rules give one total number of stars; it is split into a level and a count within that
  // level, which the text and the sprites share.
  const auto [starLevel, starCount] = StarsHelper::GetStar(nbStars);
  SetText(starCount, starLevel);
  SetSprites(starCount, starLevel);
}

void AuctionMarketLockedPopup::SetText(int starCount, StarsHelper::StarLevel starLevel) {
  SetContent(ReplaceAll(Translation("Popup/Auction/StarError"), SymbolToReplace,
                        StarsHelper::GetTranslation(starCount, starLevel)));
}

void AuctionMarketLockedPopup::SetSprites(int starCount, StarsHelper::StarLevel starLevel) {
  // With a count of 3 and five sprites, indexes 0 to 2 are shown and 3 and 4 hidden. The hidden
  // ones get the level's sprite too, so a later call with a higher count finds nothing stale.
  for (int index = 0; const Ref<StarSprite>& star : _stars) {
    star->Object()->SetActive(index++ < starCount);
    star->Set(starLevel);
  }
}
