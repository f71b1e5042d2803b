#include "game/api/ShopCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/shop/home/ShopHomeOffers.h"
#include "game/shop/purchase/ShopManager.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/AirlineInfo.h"

namespace {

// Fetches the offers of the home page when the player is in the game, with the fresh figures that come after a long
// absence, and after each purchase in the shop.
class ShopHomeOffersRefresher : public Component {
  Ref<LoadingManager> _loadingManager;
  FIELDS(ShopHomeOffersRefresher, Component, _loadingManager)

  void OnStart() override {
    CombineLatest(_loadingManager->IsLoadingFinished(), Single<AirlineInfo>().AirlineInfoProperty()) |
        Subscribe(Lifetime(), [this](bool isFinished, const auto&) {
          if (isFinished) Refresh();
        });
    Single<ShopEvents>().PurchaseObservable() | Subscribe(Lifetime(), [this] { Refresh(); });
  }

  // After a failure the former ones stay.
  void Refresh() {
    _request.Clear();  // one from before the purchase
    _request.Set(Api::OldShopCalls::FeaturedOffers(false) |
                 Subscribe(
                     [](const APIJSON::OLD_SHOP::FeaturedOfferMessage& reply) {
                       Single<ShopHomeOffersContainer>().SetOffers(reply.offers);
                     },
                     [](const std::exception_ptr& error) { Logs::Shop.Warning().Write(Engine::Describe(error)); }));
  }

  LifetimeSlot _request;
};
COMPONENT(ShopHomeOffersRefresher)

}  // namespace
