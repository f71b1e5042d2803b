/*
 * Fills the home page's tiles from the list in ShopHomeOffersContainer. ShopHomeOfferDataSetter
 * hands the offers to the tiles in order, and the ShopHomeOfferDataHolder of a tile keeps one
 * offer or none. The picture, the time left, the button and the displayer read that holder and not
 * the list, so a tile can be emptied by itself: when its countdown ends, the time view empties the
 * holder and the displayer hides the content. A tap notes where the player comes from and opens
 * the shop at the offer.
 */
#include "game/shop/home/ShopHomeOffers.h"

#include "engine/ui/Graphic.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/CountdownUtils.h"
#include "game/foundation/text/Wording.h"
#include "game/shop/catalogue/ShopOriginTracker.h"
#include "game/shop/screen/ShopOpener.h"
#include "game/ui/controls/OlderButtons.h"

namespace {

using APIJSON::OLD_SHOP::FeaturedOffer;

// On a tile: what it shows, if anything. The parts of the tile follow it.
class ShopHomeOfferDataHolder : public Component {
 public:
  const ReadOnlyProperty<std::optional<FeaturedOffer>>& Property() const { return _property; }
  void Set(std::optional<FeaturedOffer> offer) { _property.SetValue(std::move(offer)); }

 private:
  Engine::Property<std::optional<FeaturedOffer>> _property;
};
COMPONENT(ShopHomeOfferDataHolder)

// Those for which there is no tile aren't shown.
class ShopHomeOfferDataSetter : public Component {
  std::vector<Ref<ShopHomeOfferDataHolder>> _offerDataList;
  FIELDS(ShopHomeOfferDataSetter, Component, _offerDataList)

  void OnStart() override {
    Single<ShopHomeOffersContainer>().Offers() |
        Subscribe(Lifetime(), [this](const std::vector<FeaturedOffer>& offers) {
          for (std::size_t i = 0; i < _offerDataList.size(); ++i) {
            // The loop runs over the tiles and not over the offers, so that tiles left over are
            // emptied: with 4 tiles and 2 offers, tiles 2 and 3 get nullopt and lose what an
            // earlier list had put there.
            _offerDataList[i]->Set(i < offers.size() ? std::optional(offers[i]) : std::nullopt);
          }
        });
  }
};
COMPONENT(ShopHomeOfferDataSetter)

// A tile without an offer leaves its place to the others.
class ShopHomeOfferDisplayer : public Component {
  Ref<Engine::Object> _content;
  FIELDS(ShopHomeOfferDisplayer, Component, _content)

  void OnStart() override {
    Object()->Require<ShopHomeOfferDataHolder>().Property() |
        Subscribe(Lifetime(), [this](const std::optional<FeaturedOffer>& offer) { _content->SetActive(!!offer); });
  }
};
COMPONENT(ShopHomeOfferDisplayer)

class ShopHomeOfferImageView : public Component {
  ImageStorageExtensions::ImagesFlow _flowTextures;
  FIELDS(ShopHomeOfferImageView, Component, _flowTextures)

  void OnStart() override {
    Object()->RequireUpward<ShopHomeOfferDataHolder>().Property() |
        Subscribe(Lifetime(), [this](const std::optional<FeaturedOffer>& offer) {
          if (!offer) return;
          // The slot holds one download: that of a new offer takes the place of the last, so a
          // slow older picture can't arrive on top of the newer one.
          _download.Set(ImageStorageExtensions::DownloadTextureObservable(Object()->Require<Engine::RawImage>(),
                                                                          _flowTextures, offer->picturePath) |
                        Subscribe());
        });
  }

  LifetimeSlot _download;
};
COMPONENT(ShopHomeOfferImageView)

class ShopHomeOfferTimeLeftView : public Component, public ICountdownDisplayer {
  void OnStart() override {
    // Set before the subscription, because the countdown that RefreshView starts ends in
    // OnCountdownExpires, which needs it.
    _data = &Object()->RequireUpward<ShopHomeOfferDataHolder>();
    _data->Property() |
        Subscribe(Lifetime(), [this](const std::optional<FeaturedOffer>& offer) { RefreshView(offer); });
  }

  void RefreshView(const std::optional<FeaturedOffer>& offer) {
    // Cleared even if the new offer has no end date. Otherwise the countdown of the previous offer
    // would run on and empty the tile of the new one.
    CountdownDisposable().Clear();
    if (offer && offer->endDate) CountdownUtils::StartCountdown(*this, offer->endDate.GetDateTime());
  }

  void OnCountdownTick(TimeSpan timeLeft) override {
    Object()->Require<Engine::Label>().SetText(Wording::TimeLeft(timeLeft));
  }
  void OnCountdownExpires() override { _data->Set({}); }

  Ref<ShopHomeOfferDataHolder> _data;
};
COMPONENT(ShopHomeOfferTimeLeftView)

class ShopHomeOfferRedirectionButton : public RazezurudButton {
  void ClickAction() override {
    const std::optional<FeaturedOffer> offer = Object()->RequireUpward<ShopHomeOfferDataHolder>().Property().Value();
    if (offer) RedirectionToShop(offer->offerType, offer->offerId);
  }

  static void RedirectionToShop(const std::string& offerType, std::int64_t offerId) {
    // Set before the shop opens, because ShopSessionTrackingHandler reads the origin once, when it
    // is enabled.
    Single<ShopOriginTracker>().SetOrigin("homeOffer");
    Ref(ShopOpener::Instance())->Open(GetShopCategoryName(offerType), offerId, false);
  }

  static std::string GetShopCategoryName(const std::string& offerType) {
    if (offerType == "inapp.shop.zuredod") return "ZuRedod";
    if (offerType == "inapp.shop.tc") return "TravelCards";
    // A type that isn't listed leads to the packs, so a new kind of offer still opens a category.
    return "Packs";
  }
};
COMPONENT(ShopHomeOfferRedirectionButton)

}  // namespace
