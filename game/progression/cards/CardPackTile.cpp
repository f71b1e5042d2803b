/*
 * Keeps one tile of the wallet in step with its pack as time passes. The pack goes into the model
 * holder, the tile waits for the earliest moment at which it changes by itself, then corrects the
 * record and sends it through the holder again, which sets up the next wait. Price, button and
 * notification are written after each such round. A click does not buy; it opens the details popup
 * with what the tile shows.
 */
#include "game/progression/cards/CardPackTile.h"

#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/foundation/Doors.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/foundation/text/Wording.h"
#include "game/progression/cards/CardPackDetails.h"
#include "game/progression/cards/CardWallet.h"
#include "game/progression/cards/LegacyShopEvents.h"

using APIJSON::OLD_SHOP::CARDHOLDER::CardHolder;

COMPONENT(ShopPurchasableCardPack)

namespace {

// When the pack next changes by itself.
std::optional<DateTime> NextChange(const CardHolder& pack) {
  // Stays empty when nothing is waited for. A promotion ending at 10:00 and a free pack due at
  // 12:00 give 10:00; the later one is found in the next round.
  std::optional<DateTime> next;
  const auto consider = [&next](bool waits, const APIJSON::GLOBAL::DateTime& end) {
    if (waits && end) next = next ? std::min(*next, end.GetDateTime()) : end.GetDateTime();
  };
  consider(pack.IsInCooldownForFree(), pack.freeAfterDate);
  consider(pack.IsInCooldown(), pack.availableAfterDate);
  consider(pack.IsInTimedPromo(), pack.promoEndDate);
  return next;
}

// Writes into the pack itself, so others that hold the same record see the change as well.
void EndWaits(CardHolder& pack, const DateTime& now) {
  // An end that equals `now` counts as over, which matters because the tile refreshes with the
  // very end it waited for.
  const auto isOver = [&now](const APIJSON::GLOBAL::DateTime& end) { return end && end.GetDateTime() <= now; };
  if (pack.IsInTimedPromo() && isOver(pack.promoEndDate)) {
    // The full price comes back: with amount 80 and rawAmount 100, the pack costs 100 and
    // rawAmount becomes 0.
    pack.amount = std::exchange(pack.rawAmount, 0);
    // Without its date the promotion cannot end twice; a second pass would put the zeroed
    // rawAmount into the price.
    pack.promoEndDate = {};
  }
  if (pack.IsInCooldown() && isOver(pack.availableAfterDate)) pack.isAvailable = true;
  // A free pack must be available too, or its button would stay off.
  if (pack.IsInCooldownForFree() && isOver(pack.freeAfterDate)) pack.isFree = pack.isAvailable = true;
}

std::string WritePrice(const CardHolder& pack) {
  // Asked first, since a free pack is also available and would otherwise show its amount.
  if (pack.isFree) return Translation("BaseTranslation/Free");
  if (pack.isAvailable) return Wording::Amount(pack.amount, ":tc:");
  // A pack that can become free says so even while it waits; its button is off all the same.
  return Translation(pack.canBeFree ? "BaseTranslation/Free" : "BaseTranslation/Unavailable");
}

}  // namespace

void ShopPurchasableCardPack::OnCreated() {
  ShopPurchasable::OnCreated();
  _dataHolder = Object()->Get<ModelHolder>();
  // Without a holder the tile still shows its pack, but does not refresh itself when a wait ends.
  if (!_dataHolder) return;
  // A new model replaces the wait of the one before. The refresh takes the later of the end and
  // the server time: if the clock still read 11:59:59 for an end at 12:00:00, the wait would not
  // count as over and nothing would change.
  _dataHolder->Cast<CardHolder>().ModelObservable() | NotNull() | SwitchMap([](const Ptr<CardHolder>& pack) {
    const std::optional<DateTime> end = NextChange(*pack);
    // The optional is read without a check, which relies on no signal coming where there is no
    // end.
    return DueTimeObservable(end, false) | Map([end] { return *end; });
  }) | Subscribe(Lifetime(), [this](const DateTime& end) { RefreshState(std::max(end, Single<ServerTime>().Time())); });
}

void ShopPurchasableCardPack::OnEnabled() {
  ShopPurchasable::OnEnabled();
  // Makes up for the picture put off while the tile was hidden, and does so once.
  if (std::exchange(_shouldRefreshTexture, false)) ShowPicture();
}

void ShopPurchasableCardPack::SetParametersAndInitialize(const Ptr<CardHolder>& cardPack, int giftProgressValue,
                                                         CardWalletPopupCat& page, CardPackDetails& cardPackDetails) {
  // A missing title is reported and the tile goes on without it; a missing pack ends the call.
  if (!cardPack || !_title) {
    Doors::ReportException(ShopCardPackCustomException(
        Format("Issue with cardPath init, cardPack null {0}, title null {1}", !cardPack, !_title)));
    if (!cardPack) return;
  }
  _myCardPack = cardPack;
  _playerGiftProgressValue = giftProgressValue;
  _cardWalletPopup = &page;
  _cardPackDetails = &cardPackDetails;
  if (_title) _title->SetText(cardPack->title);
  // A hidden tile leaves its picture until OnEnabled.
  _shouldRefreshTexture = !Object()->ActiveInHierarchy();
  if (!_shouldRefreshTexture) ShowPicture();
  // Waits that ended before the tile was filled are settled here, before Initialize writes the
  // price.
  RefreshState(Single<ServerTime>().Time());
  if (!_initialized) Initialize();
}

void ShopPurchasableCardPack::ShowPicture() { CardImages::Show(_myCardPack->image, *_cardWalletTexture); }

// The views hear of it, too, when nothing has changed.
void ShopPurchasableCardPack::RefreshState(const DateTime& now) {
  EndWaits(*_myCardPack, now);
  // Sending the same pack again is what starts the wait for its next change.
  if (_dataHolder) _dataHolder->ShowModel(_myCardPack);
  ShowPrice();
}

void ShopPurchasableCardPack::ShowPrice() {
  _buyPrice->SetText(WritePrice(*_myCardPack));
  _purchaseButtonToggler->Enable(_myCardPack->isAvailable);
  // The notification is optional, so a tile without it stops after the price and the button.
  if (!_freeNotification || !_freeNotificationScale) return;
  _freeNotification->SetActive(_myCardPack->isFree);
  _myCardPack->isFree ? _freeNotificationScale->PlayAnimation() : _freeNotificationScale->StopAnimation();
}

void ShopPurchasableCardPack::Initialize() {
  if (!_myCardPack) return;
  _christmasSkinObject->SetActive(_myCardPack->ShouldDisplayChristmasSkin());
  ShowPrice();
  ShopPurchasable::Initialize();
  // Set at the end, and not without a pack, so that a call that came too early is made good later.
  _initialized = true;
}

void ShopPurchasableCardPack::BuyPurchasable() {
  // The click is told from here, so the buttons that call ShowCardPackDetails directly do not send
  // it.
  Single<LegacyShopEvents>().NotifyOfferClicked(_myCardPack->id, ShopCategory::CardsWallet);
  ShowCardPackDetails();
}

void ShopPurchasableCardPack::ShowCardPackDetails() {
  if (!_myCardPack) return;
  // The price is read from the label, so the popup shows the same words as the tile. The action
  // holds the page and not the tile, so it does not need the tile to be there when the purchase is
  // done.
  _cardPackDetails->InitializeCardPackDetailsAndShow(
      _myCardPack, _cardWalletTexture->Texture(), _buyPrice->Text(), _playerGiftProgressValue,
      [page = _cardWalletPopup] { page->ReloadCardsWalletAfterSuccessfulBuy(); });
}
