/*
 * Brings the player to the shop from anywhere in the game. Requests come through the doors, a
 * button or a direct call and meet in OpenNewShop, which leads to the card wallet, redirects a
 * shop that is already open, loads the scene, or waits for a closing shop to be gone and then
 * starts over. The target isn't passed to the scene but laid down in the shared
 * ShopRedirectionData, which has to be filled before loading starts.
 */
#include "game/shop/screen/ShopOpener.h"

#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/settings/Connection.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/shop/catalogue/ShopOriginTracker.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/popups/SceneNames.h"

ASSET(ShopRedirectionData)
COMPONENT(ShopOpener)

void ShopRedirectionData::Reset() {
  SetOfferId(NoOffer);
  SetCategory("");
}

void ShopOpener::OnCreated() {
  SceneComponentSingleton::OnCreated();
  Doors::OpenShop.Open(Lifetime(), [this](const std::string& category, std::int64_t offerId, bool isMainShopButton) {
    Open(category, offerId, isMainShopButton);
  });
  Doors::SetShopOrigin.Open(
      Lifetime(), [](std::string_view origin) { Single<ShopOriginTracker>().SetOrigin(std::string(origin)); });
  // Listeners outside learn that something was bought, but not which offer.
  Doors::ShopPurchases.Open(
      Lifetime(), [] { return Single<ShopDataContainer>().OnOfferPurchaseSuccess() | Map([] { return Unit(); }); });
  Doors::ShopCategoriesReceived.Open(Lifetime(), [](const APIJSON::Shop::CategoriesRaw& reply) {
    Single<ShopDataContainer>().UpdateCategories(reply);
  });
  Doors::ShopOffersReceived.Open(
      Lifetime(), [](const APIJSON::Shop::OffersRaw& reply) { Single<ShopDataContainer>().UpdateOffers(reply); });
  // A shop that was waiting to open again must not appear after the player has logged out.
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { _reopening.Clear(); });
}

void ShopOpener::Open(const std::string& category, std::int64_t offerId, bool isMainShopButton) {
  // The main button drops the category but not the offer, so a named offer is still the target.
  OpenNewShop(isMainShopButton ? "" : category, offerId);
}

namespace {

constexpr const char* CardsWallet = "CardsWallet";

// Those that lie in the card wallet's way.
void CloseCurrentPopupIfNeeded() {
  const CVPopupManager* popups = CVPopupManager::Instance();
  const Ptr<CVPopupData> popup = popups ? popups->CurrentPopupData() : nullptr;
  if (!popup) return;
  if (popup->name == "Shop Bonus Effects Popup" || popup->name == "Shop Cards Collection Popup")
    CVPopupManager::ClosePopup();
}

}  // namespace

void ShopOpener::OpenNewShop(const std::string& category, std::int64_t offerId) {
  // This name isn't a shop category: it leads to the wallet, and neither the shop scene nor the
  // redirection data is touched.
  if (category == CardsWallet) {
    CloseCurrentPopupIfNeeded();
    PopupOpener::OpenCardWallet();
    return;
  }
  const bool isThere = SceneManagerUtils::IsSceneOpened(SceneNames::Shop);
  // The scene is still loaded but its screen has left the stack, so the shop is closing. A target
  // set now would go to a shop that is about to vanish.
  if (isThere && !_shopScreen->IsInStack().Value()) return OpenOnceClosed(category, offerId);
  // For a shop that is already open, setting these two values is all that happens.
  _redirectionData->SetCategory(category);
  _redirectionData->SetOfferId(offerId);
  if (!isThere) Load();
}

void ShopOpener::Load() {
  // A second request during loading has already replaced the target, so it needs no second load.
  if (_loading.Occupied()) return;
  _loading.Set(Game::Current().Scenes().Load(SceneNames::Shop, Engine::LoadMode::Additive) | Subscribe([] {}));
}

// It is on its way out, and its end clears the origin.
void ShopOpener::OpenOnceClosed(const std::string& category, std::int64_t offerId) {
  // Read now and captured by value, because by the time the scene is unloaded the origin has been
  // cleared.
  const std::string origin = Single<ShopOriginTracker>().Origin();
  const auto isShop = [](const std::string& scene) { return scene == SceneNames::Shop; };
  // Other scenes may be unloaded in the meantime, hence the filter; First() ends the wait after
  // one match. The origin is put back before OpenNewShop runs again and looks at the scene's state
  // afresh.
  _reopening.Set(Game::Current().Scenes().Unloaded() | Where(isShop) | First() | Subscribe([=, this] {
                   Single<ShopOriginTracker>().SetOrigin(origin);
                   OpenNewShop(category, offerId);
                 }));
}

namespace {

// To the shop, from anywhere.
class OpenShopButton : public BaseButton {
 public:
  FIELDS(OpenShopButton, BaseButton, _shopCatName, _originValue)

 protected:
  void OnCreated() override {
    BaseButton::OnCreated();
    // May be null: the button also works where no switcher lies above it.
    _screenSwitcher = Object()->GetUpward<VezududUIToRazezurudScreenSwitcher>();
  }
  void OnClick() override {
    // The origin is set before either way is taken, since opening a shop that is still closing
    // reads it at once to restore it later.
    Single<ShopOriginTracker>().SetOrigin(_originValue);
    if (_screenSwitcher) return _screenSwitcher->SwitchToShop(_shopCatName);
    Ref(ShopOpener::Instance())->Open(_shopCatName, ShopRedirectionData::NoOffer, false);
  }

 private:
  std::string _shopCatName;
  std::string _originValue;
  Ref<VezududUIToRazezurudScreenSwitcher> _screenSwitcher;
};
COMPONENT(OpenShopButton)

}  // namespace
