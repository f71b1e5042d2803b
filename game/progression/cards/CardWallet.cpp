/*
 * Fetches the player's card packs, keeps the answer in one shared cache, and fills the tiles and
 * the row of running bonuses from it. Display calls Init, which uses the cached answer or sends a
 * request; both ways end in HandleReply. A purchase or the destruction of a page empties the
 * cache, so the next Init asks the server again.
 */
#include "game/progression/cards/CardWallet.h"

#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/ShopCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Clocks.h"
#include "game/progression/cards/CardPackDetails.h"
#include "game/progression/cards/CardPackTile.h"
#include "game/progression/cards/CardsCollection.h"
#include "game/services/TrackingTools.h"
#include "game/shop/catalogue/ShopOriginTracker.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"
#include "game/world/ResourcesContainer.h"
#include "game/world/UserInfoContainer.h"

using namespace APIJSON::OLD_SHOP::CARDHOLDER;
using APIJSON::OLD_SHOP::CurrentBonus;

// An effect that runs, and how often.
class CardWalletActiveBonus : public Component {
 public:
  void Initialize(const CurrentBonus& bonus, int amount) {
    // The path is kept because OnEnabled asks for the same picture again.
    _picturePath = bonus.picturePath;
    CardImages::Show(_picturePath, *_myTexture);
    _myAmountLabel->SetText(Format("x{0}", amount));
  }

  FIELDS(CardWalletActiveBonus, Component, _myTexture, _myAmountLabel)

 private:
  void OnEnabled() override { CardImages::Show(_picturePath, *_myTexture); }

  Ref<Engine::RawImage> _myTexture;
  Ref<Engine::Label> _myAmountLabel;
  std::string _picturePath;
};
COMPONENT(CardWalletActiveBonus)

FIELDS_DEFINED(CardWalletPopupCat, CVPopupCat, _packImageDataHolder, shopCategoryPurchasableItems, container,
               _activeBonusPrefab, _noBonusHint, _cardPackDetails)
COMPONENT(CardWalletPopupCat)

namespace {

struct CardWalletCache {
  // Null until an answer has arrived and again after ResetCache, so test it before reading.
  Ptr<CardHolderList> reply;
  std::vector<Ptr<CardHolder>> packs;  // changed in place when a wait ends
};

CardWalletCache& Cache() { return Single<CardWalletCache>(); }

// The fourth pack lists every card of the game.
constexpr std::size_t PackWithAllCards = 3;

// Called from HandleReply, hence for a cached answer as well as a fresh one. Without Loading1 the
// player counts as not having paid.
void TrackOpening() {
  const auto& loading1 = Single<LoadingContainer>().Loading1();
  TrackingTools::TrackEvent(CardWalletPopupCat::CardHolderOpenEventName,
                            {{"player_id", Single<AirlineInfo>().Id()},
                             {"maxStars_number", Single<AirlineInfo>().MaxStars()},
                             {"player_tc_amount", Single<ResourcesContainer>().TravelCards.Value()},
                             {"hasAlreadyPaid", loading1 && loading1->hasAlreadyPaid}});
  TrackingTools::TrackEvent("cardHolder_enter");
}

// The server may have switched the packs off.
class RefreshCardsWalletAvailability : public Component {
  Ref<Engine::Object> _cardsWallet;
  FIELDS(RefreshCardsWalletAvailability, Component, _cardsWallet)

  void OnCreated() override {
    Single<UserInfoContainer>().Airline() | NotNull() | Subscribe(Lifetime(), [this] {
      const auto& loading1 = Single<LoadingContainer>().Loading1();
      // Without Loading1 the wallet stays hidden. The test runs again whenever a non-null airline
      // is published.
      _cardsWallet->SetActive(loading1 && loading1->cardHolderStatus.enabled);
    });
  }
};
COMPONENT(RefreshCardsWalletAvailability)

}  // namespace

std::vector<CurrentBonus> CardWalletPopupCat::GetBonusEffects(BonusEffectOrigin origin) {
  const auto& reply = Cache().reply;
  if (!reply) return {};
  return origin == BonusEffectOrigin::CardsWalletOrigin ? reply->currentBonuses : reply->currentWorkshopBonuses;
}

CVPopupCat* CardWalletPopupCat::Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) {
  CVPopupCat::Display(parent, catParams, withLoading);
  Init();
  return this;
}

void CardWalletPopupCat::Init() {
  // The temporary Ptr holds the answer for the whole call, so the reference stays valid even if
  // the cache is emptied meanwhile.
  if (Cache().reply) return HandleReply(*Ptr(Cache().reply));
  Api::OldShopCalls::CardWalletOffers() |
      SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const CardHolderList& reply) {
        Cache().reply = Make<CardHolderList>(reply);
        // Emptied first, so that a second answer replaces the packs instead of adding to them.
        // Each pack is a copy apart from the reply, shared with its tile, so a change made in
        // place is still there when the tiles are filled again.
        Cache().packs.clear();
        for (const CardHolder& pack : reply.cardHolderList) Cache().packs.push_back(Make<CardHolder>(pack));
        HandleReply(reply);
      });
}

void CardWalletPopupCat::HandleReply(const CardHolderList& reply) {
  // The index is 3, so at least four packs are needed: with three, 3 > 3 is false and the
  // collection keeps what it had.
  if (reply.cardHolderList.size() > PackWithAllCards) {
    ShopCardsCollectionPopup::SetCardsLists(reply.cardHolderList[PackWithAllCards].bonusList, *_packImageDataHolder);
  }
  // The collection popup refers to this same holder, so the images set here are the ones it looks
  // up later.
  _packImageDataHolder->SetData(reply.imagesByRarity);
  TrackOpening();
  FillTiles();
  ShowActiveBonuses();
}

void CardWalletPopupCat::FillTiles() {
  const auto& packs = Cache().packs;
  for (std::size_t i = 0; i < shopCategoryPurchasableItems.size(); ++i) {
    ShopPurchasableCardPack& tile = *shopCategoryPurchasableItems[i];
    // With six tiles and four packs, tiles 4 and 5 are hidden and left without a pack. Packs
    // beyond the last tile aren't shown.
    tile.Object()->SetActive(i < packs.size());
    if (i >= packs.size()) continue;
    tile.SetParametersAndInitialize(packs[i], Cache().reply->currentPointsGift, *this, *_cardPackDetails);
  }
}

void CardWalletPopupCat::ShowActiveBonuses() {
  // Loops over a copy of the children, since destroying an icon may change the container's own
  // list.
  for (Engine::Object* icon : std::vector(container->Children())) icon->Destroy();
  const std::vector<CurrentBonus>& bonuses = Cache().reply->currentBonuses;
  std::vector<const CurrentBonus*> distinct;
  for (const CurrentBonus& bonus : bonuses) {
    // Bonuses are the same when their labels are equal, and the first of them supplies the
    // picture. Labels A, B, A give two icons: A with x2 and B with x1. The pointers lead into the
    // cached reply, which must not be replaced before the icons are made.
    if (std::ranges::count(distinct, bonus.label, &CurrentBonus::label) == 0) distinct.push_back(&bonus);
  }
  _noBonusHint->SetActive(distinct.empty());
  // Cuts the number of icons, not the amounts: those are counted over the full list below.
  if (distinct.size() > MaxActiveBonuses) distinct.resize(MaxActiveBonuses);
  for (const CurrentBonus* bonus : distinct) {
    Engine::Copy(*_activeBonusPrefab, container.Get())
        ->Initialize(*bonus, static_cast<int>(std::ranges::count(bonuses, bonus->label, &CurrentBonus::label)));
  }
}

void CardWalletPopupCat::OpenBonusEffectsPopup() {
  PopupOpener::HashOpenShopBonusEffectsPopup(
      {{"currentShopCategory", std::string("CardsWallet")}, {"inGameDateTime", Single<GameTime>().Time()}});
}

void CardWalletPopupCat::OpenAllCardsCollection() { PopupOpener::OpenShopCardsCollectionPopup(); }

void CardWalletPopupCat::ReloadCardsWalletAfterSuccessfulBuy() {
  // The cache must go first, or Init would show the packs as they were before the purchase.
  ResetCache();
  Init();
}

// Tiles are told to initialize in full, because what they show comes from the dropped answer. A
// tile may already be gone when OnDestroyed calls this, hence the test.
void CardWalletPopupCat::ResetCache() {
  Cache() = {};
  for (const auto& tile : shopCategoryPurchasableItems) {
    if (tile) tile->FullInitializationRequired();
  }
}

void CardWalletPopupCat::Clean() {
  CVPopupCat::Clean();
  Single<ShopOriginTracker>().ClearOrigin();
}

// The cache is shared, so destroying one page drops the answer for the others too.
void CardWalletPopupCat::OnDestroyed() {
  CVPopupCat::OnDestroyed();
  ResetCache();
}
