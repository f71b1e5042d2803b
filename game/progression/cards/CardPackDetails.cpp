/*
 * Shows one card pack with its price, gift gauge and content, sells it and hands the cards to the
 * opening popup. InitializeCardPackDetailsAndShow fills the view and sets the click handler; a
 * click runs through BuyCardPack and StartPurchaseCardPackRequest to OnCardPackPurchaseSuccess.
 * There the buttons are locked, the new cards are entered into the player's data, and the end of
 * the gauge's animation closes this popup and opens the next. The click handler shares the pack
 * object, whose price may change while it is shown.
 */
#include "game/progression/cards/CardPackDetails.h"

#include <utility>

#include "game/api/ConsumeCalls.h"
#include "game/api/ShopCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/Callbacks.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/notifications/badges/NotificationBadge.h"
#include "game/progression/cards/CardPackOpening.h"
#include "game/progression/cards/LegacyShopEvents.h"
#include "game/services/TrackingTools.h"
#include "game/ui/micro/MissingResources.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"

using namespace APIJSON::OLD_SHOP::CARDHOLDER;
using ImageStorageExtensions::LifecycleEvent;

FIELDS_DEFINED(CardPackDetails, MicroPopup, _modelsContainer, _titleLabel, _buyButtonLabel, _purchasableElementTexture,
               _buyButton, _cardListButton, _currentGiftProgressBar, _afterBuyGiftProgressBar, _cardPackOpeningPopup,
               _contentPerRarityViews, _cardWalletBoughtToken, _cardWalletGiftToken, _giftToken, _spentTCToken)
COMPONENT(CardPackDetails)
COMPONENT(CardDetailsCardNumberByRarityView)

namespace {

constexpr float FullGauge = 0.94f;  // the gift covers the bar's end

// Puts bought cards and gift cards into one list, so that liveries and aircraft from both are
// entered alike.
std::vector<BonusesActivated> AllCards(const CardHolderBuy& bought) {
  std::vector<BonusesActivated> cards = bought.bonusesActivated;
  cards.insert(cards.end(), bought.gift20BonusesActivated.begin(), bought.gift20BonusesActivated.end());
  return cards;
}

void AddLivery(const BonusesActivated& card) {
  const std::string& picture = card.skin.picturePath.GetDefaultResolution();
  if (Contains(card.effectType, "aircraft") && !picture.empty()) Single<DUVContainer>().AddSkin(card.skin.id, picture);
}

}  // namespace

void CardPackDetails::OnCreated() {
  MicroPopup::OnCreated();
  _dataHolder = Object()->Get<ModelHolder>();
  _imageData = &Object()->RequireUpward<CardPackImageDataHolder>(true);
}

// ---------------------------------------------------------------- Opening

void CardPackDetails::InitializeCardPackDetailsAndShow(const Ptr<CardHolder>& cardPack,
                                                       const Ptr<Engine::Texture>& cardPackTexture,
                                                       const std::string& priceText, int giftProgressValue,
                                                       Action afterBuyDelegate) {
  if (cardPack->isFree) TrackingTools::TrackEvent(FreeCardPopupOpenEventName);
  if (_dataHolder) _dataHolder->ShowModel(cardPack);
  _purchasableElementTexture->SetTexture(cardPackTexture);
  _titleLabel->SetText(cardPack->title);
  _buyButtonLabel->SetText(priceText);
  _cardPackOpeningPopup->InitializeParameters(*cardPack, cardPackTexture);
  ShowGiftGauge(*cardPack, giftProgressValue);
  ShowContent(*cardPack);
  EnableButtons(true);
  // The price is read again at each click. If it was 50 at opening and is now 80, the first click
  // buys nothing: the exchange stores 80 and the button shows it. The second click finds both
  // equal and buys. A free pack is taken at once, whatever the amount says.
  Razezuruds::SetOnClick(*_buyButton, [this, cardPack, shownPrice = cardPack->amount]() mutable {
    const bool isAsShown = std::exchange(shownPrice, cardPack->amount) == cardPack->amount;
    if (isAsShown || cardPack->isFree) return BuyCardPack(cardPack);
    _buyButtonLabel->SetText(Wording::Amount(cardPack->amount, ":tc:"));  // its promotion has ended meanwhile
  });
  Open();
  // Something callable has to be held from here on, since OnCardPackPurchaseSuccess calls it
  // without a check.
  if (!_afterBuyDelegate) _afterBuyDelegate = std::move(afterBuyDelegate);
}

void CardPackDetails::ShowGiftGauge(const CardHolder& cardPack, int giftProgressValue) {
  const float now = FullGauge * static_cast<float>(giftProgressValue) / MaxPointsUntilGift;
  const float afterwards = now + static_cast<float>(cardPack.pointsGift20) / MaxPointsUntilGift;
  const auto fill = [](Engine::Tween& tween, Engine::Image& bar, float amount) {
    // A tween left from an earlier opening would go on moving the bar after it is set to 0, so it
    // is killed first.
    tween.Kill();
    bar.SetFill(0);
    tween = FillTo(bar, amount, 1).After(0.2);
  };
  fill(_currentGiftTween, *_currentGiftProgressBar, now);
  fill(_afterBuyGiftTween, *_afterBuyGiftProgressBar, afterwards);
}

void CardPackDetails::ShowContent(const CardHolder& cardPack) {
  const std::vector<CardByRarity>& content = cardPack.minCardNbByRarity;
  for (std::size_t i = 0; i < _contentPerRarityViews.size(); ++i) {
    // Switched on before Init, which loads the picture only for an active view. Views beyond the
    // content are hidden, so a pack with 2 rarities leaves the third view off.
    _contentPerRarityViews[i]->Object()->SetActive(i < content.size());
    if (i < content.size()) _contentPerRarityViews[i]->Init(content[i], *_imageData);
  }
}

void CardPackDetails::EnableButtons(bool enabled) {
  _buyButton->SetInteractable(enabled);
  _cardListButton->SetInteractable(enabled);
}

void CardDetailsCardNumberByRarityView::Init(const CardByRarity& cardByRarity,
                                             const CardPackImageDataHolder& imageData) {
  _label->SetText(Format("x {0}", cardByRarity.nbCard));
  _backCardPath = imageData.GetBackImagePath(static_cast<CardRarity>(cardByRarity.rarity));
  // Content is filled in before the popup opens. A view that is not yet active gets its picture
  // from OnEnabled later, while one already showing has to load its new path here.
  if (Object()->ActiveInHierarchy()) OnEnabled();
}

void CardDetailsCardNumberByRarityView::OnEnabled() {
  if (_backCardPath.empty()) return;
  ImageStorageExtensions::DisplayImageFromUrl(_backCardPath, *_backCardTexture, LifecycleEvent::Disabled);
}

// ---------------------------------------------------------------- Buying

void CardPackDetails::BuyCardPack(const Ptr<CardHolder>& cardPack) {
  // When the overlay for missing resources opens, the purchase ends and no request is sent. A free
  // pack skips that check.
  if (!cardPack->isFree &&
      MissingRessourcesPopupManager::OpenedMissingResourcesOverlay(CurrencyType::TravelCards, cardPack->amount)) {
    return;
  }
  StartPurchaseCardPackRequest(cardPack);
}

void CardPackDetails::StartPurchaseCardPackRequest(const Ptr<CardHolder>& cardPack) {
  // A timeout leaves this popup open, while any other error closes it. The pointer held by the
  // handler keeps the pack alive until the answer.
  Api::OldShopCalls::BuyCardHolder(cardPack->id, false) | RetryWithDefaultPopup() |
      DoOnErrorExceptTimeout([this](const std::exception_ptr&) { Close(); }) |
      SubscribeWithDefaultError(
          Lifetime(), [this, cardPack](const CardHolderBuy& bought) { OnCardPackPurchaseSuccess(*cardPack, bought); });
}

void CardPackDetails::OnCardPackPurchaseSuccess(const CardHolder& cardPack, const CardHolderBuy& cardPackBought) {
  const bool isFree = cardPack.isFree;
  TrackingTools::TrackEvent(CardHolderBoughtEventName, {{"pack_price", cardPack.amount}, {"pack_id", cardPack.id}});
  // Buttons and manual closing are off while the gauge fills, as the end of that animation closes
  // this popup and opens the next.
  EnableButtons(false);
  DisableManualClose();
  Single<LegacyShopEvents>().NotifyOfferPurchased(cardPack.id, ShopCategory::CardsWallet);
  const std::vector<BonusesActivated> cards = AllCards(cardPackBought);
  for (const BonusesActivated& card : cards) AddLivery(card);

  _currentGiftTween.Kill();
  _currentGiftTween = FillTo(*_currentGiftProgressBar, _afterBuyGiftProgressBar->Fill(), 0.8);
  // The reply is copied into the handler, since the reference need not outlive this call and the
  // tween ends later.
  _currentGiftTween.OnEnd([this, cardPackBought] {
    Close();
    _cardPackOpeningPopup->ShowCardPackOpeningPopup(cardPackBought);
  });

  if (auto* badges = GameNotificationHandler::Instance(); badges && isFree) badges->ConsumeFreeCardHolder();
  for (const BonusesActivated& card : cards) {
    // Only a card with both an aircraft picture and a model adds to the fleet.
    if (card.aircraftPath.empty() || card.fleet.model.empty()) continue;
    Single<AirlineInfo>().AddAircraftToFleet(APIJSON::AIRLINE::AircraftProfile(card.fleet));
    _modelsContainer->AddAircraftModel(card.fleet.model);
  }
  LogAnalyticsAdjustPurchaseEvent(isFree);
  BadgeList::RefreshBadges();
  Single<ResourcesContainer>().ActualizeResources();
  _afterBuyDelegate();  // gives up the pack
}

void CardPackDetails::LogAnalyticsAdjustPurchaseEvent(bool isFree) const {
  // A purchase tracks two tokens: both gift tokens for a free pack, the bought and spent ones for
  // a paid pack.
  AdjustUtils::TrackEvent(isFree ? _giftToken : _cardWalletBoughtToken);
  AdjustUtils::TrackEvent(isFree ? _cardWalletGiftToken : _spentTCToken);
}
