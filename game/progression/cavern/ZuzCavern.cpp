// The treasure cave: card packs, the repair game and the wheel.
#include "game/notifications/Doors.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/badges/NotificationBadge.h"
#include "game/progression/cards/CardPackOpening.h"
#include "game/progression/cavern/TCWheel.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/popups/PopupOpener.h"

namespace {

// The popup and its tab buttons change page through SelectCategory alone, which keeps the marked
// tab and the visible page the same.
class ZuzCavernPopup : public CVPopupWithCat {
  Ref<UIStateSwitcher> _cardWalletButtonStateSwitcher;
  Ref<UIStateSwitcher> _vizButtonStateSwitcher;
  Ref<UIStateSwitcher> _tcWheelButtonStateSwitcher;
  Ref<TCWheel> _tcWheel;
  Ref<CardPackOpening> _cardPackOpening;
  FIELDS(ZuzCavernPopup, CVPopupWithCat, _cardWalletButtonStateSwitcher, _vizButtonStateSwitcher,
         _tcWheelButtonStateSwitcher, _tcWheel, _cardPackOpening)
  OPERATIONS(ZuzCavernPopup, SelectCategory)

  void InitWithParams(const Parameters& hash) override {
    CVPopupWithCat::InitWithParams(hash);
    // This comes after the base has read the parameters, because it already switches the page.
    // Without a "catName" the card wallet opens.
    SelectCategory(hash.GetOr("catName", std::string("CardsWallet")));
  }

  // A bought pack lies over the page.
  void ReturnButtonUse() override {
    // One use of the button closes one layer: first the opened pack, and only at the next use does
    // the base handle it for the page beneath.
    _cardPackOpening->IsShown() ? _cardPackOpening->CloseCardsPackOpeningPopup() : CVPopupWithCat::ReturnButtonUse();
  }

  void SelectCategory(std::string category) {
    // A turning wheel holds the player on its page. The test stands before both steps below, so a
    // refused change moves neither the tab nor the page.
    if (_tcWheel->IsPlaying().Value()) return;
    RefreshButtonStatus(category);
    SwitchCatExplicit(category, true, {});
  }

  void RefreshButtonStatus(std::string_view category) const {
    const auto show = [category](UIStateSwitcher& tab, std::string_view page) {
      // A tab is active only if its page name equals the category. A name that fits none of the
      // three leaves them all normal.
      tab.SetState(category == page ? UIStateSwitcher::State::Active : UIStateSwitcher::State::Normal);
    };
    show(*_cardWalletButtonStateSwitcher, "CardsWallet");
    show(*_vizButtonStateSwitcher, "Viz");
    show(*_tcWheelButtonStateSwitcher, "TCWheel");
  }
};
COMPONENT(ZuzCavernPopup)

class OpenZuzCavernButton : public RazezurudButton {
  FIELDS(OpenZuzCavernButton, RazezurudButton)
  void ClickAction() override { PopupOpener::OpenZuzCavernPopup(); }
};
COMPONENT(OpenZuzCavernButton)

// Something in the cave is free.
class ZuzCavernNotificationBadge : public NotificationBadge {
  std::string _vizLockedInfo = "viz";
  FIELDS(ZuzCavernNotificationBadge, NotificationBadge, _vizLockedInfo)

  bool ShouldDisplayBadge() const override {
    const auto* handler = GameNotificationHandler::Instance();
    // The badge may be asked before there is a handler, and then stays hidden.
    if (!handler) return false;
    const auto& waiting = handler->Notifications();
    // Only the first reason is held back by a lock: a free "viz" doesn't count while that feature
    // is closed to the player. For the wheel and the card holder the notification alone decides.
    return (waiting.VizIsFree && !Doors::FeatureIsLocked(_vizLockedInfo)) || waiting.Wheel.IsAllowToPlay ||
           waiting.HasOneCardHolderFree;
  }
  void SetBadge() override { Show("!"); }
};
COMPONENT(ZuzCavernNotificationBadge)

}  // namespace
