#pragma once

#include <cstdint>
#include <string>

#include "engine/assets/Asset.h"
#include "game/foundation/utils/Components.h"
#include "game/ui/navigation/ScreenStack.h"

// Where the shop is asked to go: from whoever opens it to its list, which empties it again.
class ShopRedirectionData : public Engine::Asset {
 public:
  static constexpr std::int64_t NoOffer = -1;

  const ReadOnlyProperty<std::string>& Category() const { return _category; }
  const ReadOnlyProperty<std::int64_t>& OfferId() const { return _offerId; }
  void SetCategory(const std::string& category) { _category.SetValue(category); }
  void SetOfferId(std::int64_t offerId) { _offerId.SetValue(offerId); }
  void Reset();

  FIELDS(ShopRedirectionData, Engine::Asset)

 private:
  Property<std::string> _category{""};
  Property<std::int64_t> _offerId{NoOffer};
};

// The way into the shop: Doors::OpenShop for the floors below. The shop is a scene of its own, there for one visit.
class ShopOpener : public SceneComponentSingleton<ShopOpener> {
 public:
  // With `isMainShopButton` it opens at its top, unless an offer is named.
  void Open(const std::string& category, std::int64_t offerId, bool isMainShopButton);
  void OpenNewShop(const std::string& category, std::int64_t offerId);

  void OpenShopTravelCards() { Open("TravelCards", ShopRedirectionData::NoOffer, false); }
  void OpenShopPacks() { Open("Packs", ShopRedirectionData::NoOffer, false); }
  void OpenShopZuRedod() { Open("ZuRedod", ShopRedirectionData::NoOffer, false); }
  void OpenShopWorkshop() { Open("Workshop", ShopRedirectionData::NoOffer, false); }
  void OpenGift() { Open("Gift", ShopRedirectionData::NoOffer, false); }
  void OpenSpecialOffer() { Open("SpecialOffers", ShopRedirectionData::NoOffer, false); }
  void OpenAircraft() { Open("Aircraft", ShopRedirectionData::NoOffer, false); }

  FIELDS(ShopOpener, Component, _redirectionData, _shopScreen)

 protected:
  void OnCreated() override;

 private:
  void Load();
  void OpenOnceClosed(const std::string& category, std::int64_t offerId);

  Ref<ShopRedirectionData> _redirectionData;
  Ref<ScreenElement> _shopScreen;
  LifetimeSlot _loading;
  LifetimeSlot _reopening;
};
