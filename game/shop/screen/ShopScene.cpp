// One visit: the shop opens, reads the catalogue, goes where it was asked to, and closes.
#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/ShopCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/Collections.h"
#include "game/shop/catalogue/ShopDataContainer.h"
#include "game/shop/catalogue/ShopOriginTracker.h"
#include "game/shop/purchase/ShopManager.h"
#include "game/shop/screen/ShopOffersAdapter.h"
#include "game/shop/screen/ShopOpener.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/popups/SceneNames.h"
#include "game/ui/recycler/RecyclerView.h"

namespace {

// Marks a wish without a particular offer; PerformRedirection compares the offer's id with it.
constexpr std::int64_t NoOffer = ShopRedirectionData::NoOffer;

// Opens its screen as soon as it is created, so loading the scene is enough to show the shop.
class ShopScreenAutoOpener : public Component {
  FIELDS(ShopScreenAutoOpener, Component, _element)
  void OnCreated() override { _element->OpenInNewFlow(ScreenLayer::FullScreen, {}, true); }

  Ref<ScreenElement> _element;
};
COMPONENT(ShopScreenAutoOpener)

class ShopDataRefresherOnAwake : public Component {
  FIELDS(ShopDataRefresherOnAwake, Component, _shopScreen, _emptyNotice)

  void OnCreated() override {
    // Runs beside the catalogue: nothing below waits for it or uses its result.
    Api::AgendaCalls::RouteIfNeeded("cv_api_shop_workshopofferlist") | SubscribeSilently(Lifetime());
    ShopDataContainer& shop = Single<ShopDataContainer>();
    // The container is shared and outlives a single visit, so it is emptied before the requests go
    // out. Otherwise the offers of the last visit would stand there during the reading, or after a
    // failed one.
    shop.Clear();
    // Concat asks for the offers only once the categories are through. Both replies are turned
    // into Unit to give the two streams one type; what was read is taken from ShopDataContainer
    // afterwards.
    const auto catalogue = Engine::Concat(Api::ShopCalls::Categories(false) | Map([](const auto&) { return Unit(); }),
                                          Api::ShopCalls::Offers(false) | Map([](const auto&) { return Unit(); }));
    // The retry stands around the whole sequence, so another attempt begins with the categories
    // again. An error that still comes through is reported first, and the shop closes after that.
    catalogue | RetryWithDefaultPopup() |
        Subscribe(
            Lifetime(), [] {},
            [this](const std::exception_ptr& error) {
              Api::WebRequest::HandleDefaultError(error);
              Start(CloseAfterDialog());
            },
            [this] { OnCatalogueRead(); });
  }

  // While it is there, the dialog leaves the page below alone: what was typed there isn't what failed.
  Routine CloseAfterDialog() {
    // Checked again and again by the coroutine, so the close comes only when no dialog is in front
    // on this screen's stack.
    co_await Until([this] { return !ScreenStackExtensions::IsDialogInFront(*_shopScreen->Stack()); });
    _shopScreen->Close();
  }

  // Called at the completion of the sequence, when categories and offers have both been read. The
  // notice is tied to the offers only from here on: the emptied container can't switch it on while
  // the reading still goes on.
  void OnCatalogueRead() {
    ShopDataContainer& shop = Single<ShopDataContainer>();
    shop.SelectFirstVisibleCategory();
    ObserveCollectionChanges(shop.Offers()) |
        Subscribe(Lifetime(), [this](const auto& offers) { _emptyNotice->SetActive(offers.Count() == 0); });
  }

  Ref<ScreenElement> _shopScreen;
  Ref<Engine::Object> _emptyNotice;
};
COMPONENT(ShopDataRefresherOnAwake)

// Takes the list to the category or the offer that the shop was opened for. A later wish moves the open shop.
class ShopRedirectionHandler : public Component {
  FIELDS(ShopRedirectionHandler, Component, _shopRedirectionData)

  static constexpr double ListSettles = 0.2;  // seconds

  void OnStart() override {
    _adapter = &Object()->Require<ShopOffersAdapter>();
    // Either value may change alone, and CombineLatest then gives the new pair. LastOfFrame keeps
    // the last pair of a frame: whoever sets the category and then the offer causes one jump, not
    // two.
    const auto wishes =
        CombineLatest(_shopRedirectionData->Category(), _shopRedirectionData->OfferId()) | LastOfFrame();
    // No wish is handled before the list has been initialized and has had its 0.2 seconds to
    // settle, as a jump needs positions that exist. Should the adapter report again, SwitchMap
    // drops the old subscription to the wishes and takes a new one.
    _adapter->OnAdapterInitialized() | Delay(Seconds(ListSettles)) | SwitchMap([wishes] { return wishes; }) |
        Subscribe(Lifetime(),
                  [this](const std::string& category, std::int64_t offerId) { PerformRedirection(category, offerId); });
  }

  void PerformRedirection(const std::string& category, std::int64_t offerId) {
    // Two cases end here: a pair that asks for nothing, and a shop without offers. The second
    // returns before Reset(), so the wish stays in its data and isn't lost.
    if ((offerId == NoOffer && IsBlank(category)) || Single<ShopDataContainer>().Offers().Count() == 0) return;
    const int position = _adapter->GetOfferPosition(GetMostRelevantOffer(category, offerId));
    Logs::Shop.Write(Format("PerformRedirection {0}, {1}, position: {2}", category, offerId, position));
    // A negative position means that the list doesn't hold the offer, and the list stays where it
    // is. The wish is reset all the same, or it would be tried again at the next change.
    if (position >= 0) Object()->RequireUpward<RecyclerView>().Scroller().JumpToPosition(position, 0);
    _shopRedirectionData->Reset();
  }

  // An id of zero or more wins over the category: 42 with "Packs" looks up offer 42. With a
  // negative id the category decides, by its exact spelling, and a name that isn't listed gives
  // null.
  static Ptr<IShopOffer> GetMostRelevantOffer(std::string_view category, std::int64_t offerId) {
    const ShopDataContainer& shop = Single<ShopDataContainer>();
    if (offerId >= 0) return shop.GetOffer(offerId);
    if (category == "TravelCards") return shop.GetMostRelevantTCOffer();
    if (category == "Packs") return shop.GetMostRelevantPackOffer();
    if (category == "ZuRedod") return shop.GetMostRelevantZURedodOffer();
    if (category == "Workshop") return shop.GetMostRelevantWorkshopOffer();
    if (category == "Gift") return shop.GetMostRelevantGiftOffer();
    if (category == "SpecialOffers") return shop.GetMostRelevantSpecialOffer();
    if (category == "Aircraft") return shop.GetMostRelevantAircraftWorkshopOffer();
    return nullptr;
  }

  Ref<ShopRedirectionData> _shopRedirectionData;
  // Fetched from the same object in OnStart, which is why it isn't among the FIELDS.
  Ref<ShopOffersAdapter> _adapter;
};
COMPONENT(ShopRedirectionHandler)

// The scene goes once its screen has closed and can't be seen any more.
class ShopSceneUnloader : public Component {
  FIELDS(ShopSceneUnloader, Component, _shopScreen)

  void OnStart() override {
    const auto isOver = Where([](bool isThere) { return !isThere; });
    // Skip(1) drops the state found at the start, which may be "not there yet". From false, true,
    // false the first is skipped, the second filtered out, and the third counts as the closing.
    // Only then is the visibility watched, so the scene stays until the screen is out of sight.
    // First() lets both waits end once.
    _shopScreen->IsInStack() | Skip(1) | isOver | First() |
        SwitchMap([this, isOver] { return _shopScreen->IsVisible() | isOver | First(); }) | Subscribe(Lifetime(), [] {
          // The tracker is shared and outlives the scene, so the origin of this visit is cleared
          // by hand before the unloading.
          Single<ShopOriginTracker>().ClearOrigin();
          Game::Current().Scenes().Unload(SceneNames::Shop);
        });
  }

  Ref<ScreenElement> _shopScreen;
};
COMPONENT(ShopSceneUnloader)

// Whoever leaves gives up the reply that he waits for.
class ShopManagerCleanerOnDestroy : public Component {
  FIELDS(ShopManagerCleanerOnDestroy, Component)
  void OnDestroyed() override { Single<ShopManager>().Disposes(); }
};
COMPONENT(ShopManagerCleanerOnDestroy)

}  // namespace
