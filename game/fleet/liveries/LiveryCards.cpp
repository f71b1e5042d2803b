/*
 * Fills the shop's cards and confirmation popups from livery records, and ties their buttons to
 * actions that the caller hands in. Model names, the airline's id and the artist flag come from
 * the world's containers at the moment a card is filled. The confirmation popups share one base
 * that shows picture and name, and are reached through LiveryPopupManager, which has to be in the
 * scene before either is asked for. The lock of the sell button follows a property that InitMarket
 * sets.
 */
#include "game/fleet/liveries/LiveryCards.h"

#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/Callbacks.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/LoadingContainer.h"

COMPONENT(LiveryModel)
COMPONENT(LiverySkin)
COMPONENT(MyLiveriesSkin)
COMPONENT(BuyLiveryConfirmation)
COMPONENT(DeleteLiveryConfirmationPopup)
COMPONENT(LiveryPopupManager)

namespace {

// Fills in the price only. Other placeholders stay in the text, which lets InitBuy replace #MODEL
// afterwards.
std::string WithCoins(std::string_view key, int amount) {
  return ReplaceAll(Translation(key), "#PRICE", Wording::Coins(amount));
}

}  // namespace

// A livery's aircraftListId is the id of its model. Callers add the separator themselves, so a
// livery "Blue" of an unknown model reads " / Blue".
std::string ModelNameOf(const APIJSON::SKINSSHOP::Skin& skin) {
  const auto model = Single<DUVContainer>().GetModelWithId(skin.aircraftListId);
  return model ? model->Name() : "";
}

// False as well while the loading data or the profile is absent.
bool PlayerIsArtist() {
  const auto& loading = Single<LoadingContainer>().Loading1();
  return loading && loading->profile && loading->profile->isArtist;
}

void ExplainThatOnlyArtistsSell() {
  HomePopupManager::Tell("MicroPopup/InformationPopup/LiverySell/NotAnArtist",
                         Translation("MicroPopup/InformationPopup/LiverySell/NotAnArtistContent"));
}

// ---------------------------------------------------------------- Cards

void LiveryModel::Init(const APIJSON::SKINSSHOP::Aircraft& model, Action onSelect) {
  _id = model.id;
  _button->Clicked().Add(Lifetime(), std::move(onSelect));
  // The card for all models has no name or picture to fill, so it must leave here, with its click
  // handler already added.
  if (_id == AllModels) return;
  _name->SetText(model.name);
  ImageStorageExtensions::DisplayImageFromUrl(model.skinPicture.medium, *_texture);
}

void LiverySkin::Init(const Skin& skin, const Actions& actions, bool isFree) {
  ImageStorageExtensions::DisplayImageFromUrl(skin.picture.GetDefaultResolution(), *_texture);
  _name->SetText(ModelNameOf(skin) + " /\n" + skin.name);
  _applyButton->Clicked().Add(Lifetime(), actions.apply);
  _purchased->SetActive(skin.canBeApplied);
  _purchaseButton->Object()->SetActive(!skin.canBeApplied);
  _priceLabel->Object()->SetActive(!skin.canBeApplied);
  // An owned livery shows no price and gets no purchase handler. The apply handler above is added
  // in both cases.
  if (skin.canBeApplied) return _backgroundStyleApplier->SetStyle(_purchasedStyle);
  _purchaseButton->Clicked().Add(Lifetime(), actions.purchase);
  _priceLabel->SetText(isFree ? Translation("BaseTranslation/Free") : Wording::Coins(skin.price));
}

// Fills the market part only; picture, name and price come from Init. At most one of the three
// states shows: for sale, not an artist, or already sold. For another airline's livery none does.
void MyLiveriesSkin::InitMarket(const Skin& skin, Action onSell, Action onDelete) {
  const bool isMyLivery = skin.from == WriteNumber(Single<AirlineInfo>().Id());
  const bool canBeSold = isMyLivery && skin.canBeSubmittedToMarket;
  // For an own livery that can't be submitted, an artist sees it as sold and anyone else sees the
  // hint about artists.
  const bool lacksRight = isMyLivery && !canBeSold && !PlayerIsArtist();
  _sellOnMarketButton->Object()->SetActive(canBeSold);
  _sellButtonIsActive.ForceSet(canBeSold);
  _notAnArtistButton->SetActive(lacksRight);
  _soldOnMarket->SetActive(isMyLivery && !canBeSold && !lacksRight);
  _sellOnMarketPrice->SetText(Wording::Coins(skin.submitToMarketPrice));
  _notAnArtistPrice->SetText(Wording::Coins(skin.submitToMarketPrice));
  _sellOnMarketButton->Clicked().Add(Lifetime(), std::move(onSell));
  _deleteButton->Clicked().Add(Lifetime(), std::move(onDelete));
}

namespace {

// Has to sit below a MyLiveriesSkin, which it looks up when created. The artist flag is read once
// at that point, so a later change of the profile doesn't reach an existing button.
class SellLiveryOnMarketButton : public BasicButton {
  bool _isArtist = false;
  FIELDS(SellLiveryOnMarketButton, BasicButton)

  void OnCreated() override {
    BasicButton::OnCreated();
    _isArtist = PlayerIsArtist();
    // The property's value isn't used, it only tells when to set the lock again.
    Object()->RequireUpward<MyLiveriesSkin>().SellButtonIsActive() |
        Subscribe(Lifetime(), [this] { Object()->Require<ButtonToggler>().SetLocked(!_isArtist); });
  }

  void OnButtonClicked() override {
    if (!_isArtist) ExplainThatOnlyArtistsSell();
  }
};
COMPONENT(SellLiveryOnMarketButton)

}  // namespace

// ---------------------------------------------------------------- Questions

void LiveryConfirmation::Show(const Skin& skin, Action onYes) {
  // Otherwise a popup that is used again would show the former livery until the new picture has
  // loaded.
  _liveryTexture->SetTexture(nullptr);
  ImageStorageExtensions::DisplayImageFromUrl(skin.picture.GetDefaultResolution(), *_liveryTexture);
  _liveryName->SetText(ModelNameOf(skin) + " / " + skin.name);
  WhenConfirmed(std::move(onYes));
}

void BuyLiveryConfirmation::InitBuy(const Skin& skin, const Offer& offer) {
  Show(skin, offer.purchaseAction);
  SetContent(ReplaceAll(WithCoins("Popup/BuyLiveryConfirmation/Confirm", offer.isFree ? 0 : skin.price), "#MODEL",
                        ModelNameOf(skin)));
  _marketButton->Object()->SetActive(offer.sendToMarket);
  _marketLabel->SetText(WithCoins("Popup/BuyLiveryConfirmation/SendToMarket", skin.submitToMarketPrice));
  Razezuruds::SetOnClick(*_marketButton, [this, marketAction = offer.marketAction] {
    // Without an action the popup stays open, and a click on a popup that is no longer open does
    // nothing. Closing comes before the action, so that a popup opened by the action isn't the one
    // that gets closed.
    if (!marketAction || !IsOpenProperty().Value()) return;
    Close();
    marketAction();
  });
}

void BuyLiveryConfirmation::InitSendToMarket(const Skin& skin, Action sendAction) {
  Show(skin, std::move(sendAction));
  SetContent(WithCoins("Popup/SendToMarketConfirmation/Confirm", skin.submitToMarketPrice));
  // An earlier InitBuy on the same popup may have left it visible.
  _marketButton->Object()->SetActive(false);
}

void LiveryPopupManager::OnCreated() {
  // The first one registered stays in charge, and a later one removes its own object.
  if (!SceneSingle<LiveryPopupManager>::Register(this, Wins::First)) Object()->Destroy();
}

BuyLiveryConfirmation& LiveryPopupManager::BuyConfirmation() {
  const Ref manager = SceneSingle<LiveryPopupManager>::Get();
  return *manager->_buyLiveryPopupFactory.PopupInstance(*manager->Object());
}

DeleteLiveryConfirmationPopup& LiveryPopupManager::DeleteLiveryConfirmation() {
  const Ref manager = SceneSingle<LiveryPopupManager>::Get();
  return *manager->_deleteLiveryPopupFactory.PopupInstance(*manager->Object());
}
