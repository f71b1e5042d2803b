#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/foundation/text/Currency.h"
#include "game/world/models/AircraftLiveries.h"
#include "game/world/records/Models.h"
#include "game/world/records/Shop.h"

// What the shop sells, as the server's catalogue describes it: built by ShopOfferApiExtensions::ToShopOffer, held by
// ShopDataContainer. Only what is left, what was collected and what waits for its confirmation change later. Offers and
// categories are compared by identity.

struct ShopSubCategory {
  int DisplayOrder = 0;
  std::int64_t Id = 0;
  Vudide::LocalizedString Title;
  bool IsVisible = false;  // it has a header in the list

  static Ptr<ShopSubCategory> From(const APIJSON::Shop::SubCategoryRaw& raw);
};

struct ShopCategory : std::enable_shared_from_this<ShopCategory> {
  int AnalyticId = 0;
  std::vector<Ptr<ShopSubCategory>> SubCategories;
  int DisplayOrder = 0;
  std::int64_t Id = 0;
  Vudide::LocalizedString Title;
  bool IsVisible = false;  // it has a tab

  static Ptr<ShopCategory> From(const APIJSON::Shop::CategoryRaw& raw);
  void SelectManually();
};

struct ShopOfferPromo {
  std::string ImagePath;        // of its sticker
  int Value = 0;                // per cent
  bool IsBasedOnValue = false;  // it adds to the contents; else it lowers the price
  Models::Currency FinalPrice;  // what is paid

  bool operator==(const ShopOfferPromo&) const = default;
};

struct ShopOfferState {
  std::string ImagePath;  // of its sticker
  int Priority = 0;       // the highest one shows
  std::string Type;       // one of OfferStateTypes, or another word
  std::string Value;      // what stands on the sticker, if anything does

  bool operator==(const ShopOfferState&) const = default;
};

// What an offer gives.
struct OfferContent {
  std::string ImagePath;
  int DisplayOrder = 0;
  Vudide::LocalizedString Title;
  Vudide::LocalizedString TooltipText;
  Vudide::LocalizedString TooltipTitle;
  int Quantity = 0;
  std::string Size;                          // one of ContentSizes
  std::string EffectType;                    // one of EffectTypes
  Vudide::LocalizedString TitleBeforePromo;  // none without a promotion
  bool IsBonusContent = false;               // a promotion adds it

  virtual ~OfferContent() = default;
  virtual const Object& TooltipSceneObjectModel() const;
};

struct AircraftFigures {
  int Category = 0;  // 1 to 10
  int RangeKm = 0;
  float WearRate = 0;
  int TotalSeats = 0;
  float Payload = 0;
  int Speed = 0;

  AircraftFigures() = default;
  explicit AircraftFigures(const APIJSON::DUV_MODEL::Model& model);
  bool IsFullCargo() const { return TotalSeats == 0; }
};

struct AircraftOfferContent : OfferContent, AircraftFigures {
  std::string BigImagePath;
  Ptr<AircraftLivery> Livery;  // or none

  const Object& TooltipSceneObjectModel() const override;
};

class IShopOffer : public std::enable_shared_from_this<IShopOffer> {
 public:
  virtual ~IShopOffer() = default;

  std::int64_t Id = 0;
  std::int64_t LegacyId = 0;
  std::string LegacyOfferType;  // one of LegacyOfferTypes
  // Where it is listed; both are none when no category has the server's id.
  Ptr<::ShopCategory> ShopCategory;
  Ptr<::ShopSubCategory> ShopSubCategory;
  int DisplayOrder = 0;
  Vudide::LocalizedString Title;            // or none
  Models::Currency Price = Models::Free();  // before a promotion
  std::string BackgroundImagePath;
  std::string ImagePath;
  std::optional<DateTime> EndDate;  // none either when it had passed
  bool DisplayRayLightFx = false;
  bool IsAvailable = false;  // the player may take it now

  std::int64_t ApiId() const { return Id; }  // that a purchase names

  // The first tap on its price asks, the second one buys.
  virtual bool PurchaseNeedsConfirmation() const;
  bool IsInConfirmation() const;
  void AskToConfirm();
  void CancelConfirmation();  // whichever offer waits for it

  // What its card's buttons do: Action(offer, &IShopOffer::PurchaseAction).
  void PurchaseAction();
  void CancelAction(float animationDelay);
};

// What some kinds have beside that. Ask with Cast<ILimitedOffer>(offer).
struct ILimitedOffer {
  Property<int> Remaining;  // times that the player may still buy it
  bool IsUnlimited = false;

  virtual ~ILimitedOffer() = default;
  void SetRemaining(int remaining);  // of the server, where 0 is no limit
  void DecreaseRemainingOnPurchase();
};
struct ICanHaveShopPromo {
  std::optional<ShopOfferPromo> Promo;

  virtual ~ICanHaveShopPromo() = default;
  bool HasPromo() const { return Promo.has_value(); }
};
struct ICanHaveShopOfferStates {
  std::vector<ShopOfferState> States;  // one at most, but for special offers

  virtual ~ICanHaveShopOfferStates() = default;
};
struct IOfferContents {
  std::vector<Ptr<OfferContent>> Contents;

  virtual ~IOfferContents() = default;
};
struct IUniqueContentOffer {
  Ptr<OfferContent> Content;  // always there

  virtual ~IUniqueContentOffer() = default;
};
struct IAircraftOffer : AircraftFigures {
  std::string AircraftWheelPath;
  Ptr<::AircraftLivery> AircraftLivery;  // or none

  virtual ~IAircraftOffer() = default;
};
struct IGiftOffer : IShopOffer, IUniqueContentOffer {
  bool Collected = false;

  void SetAsCollected() { Collected = true; }
  bool PurchaseNeedsConfirmation() const override { return false; }
};

// The kinds.
struct PackShopOffer : IShopOffer, ILimitedOffer, ICanHaveShopPromo, ICanHaveShopOfferStates, IOfferContents {};
struct SpecialShopOffer : IShopOffer, ILimitedOffer, ICanHaveShopPromo, ICanHaveShopOfferStates, IOfferContents {
  Vudide::LocalizedString Description;  // or none
};
struct SwapShopOffer : IShopOffer, ILimitedOffer, ICanHaveShopPromo, IUniqueContentOffer {};
struct SingleContentShopOffer : IShopOffer, ICanHaveShopPromo, ICanHaveShopOfferStates, IUniqueContentOffer {};
struct WorkshopShopOffer : IShopOffer, ILimitedOffer, ICanHaveShopPromo, ICanHaveShopOfferStates, IUniqueContentOffer {
  std::string Template;  // "workshopBig" or "workshopSmall"
};
struct GiftShopOffer : IGiftOffer {};
struct AircraftGiftShopOffer : IGiftOffer, IAircraftOffer {};
struct AircraftShopOffer : IShopOffer, ILimitedOffer, ICanHaveShopPromo, ICanHaveShopOfferStates, IAircraftOffer {};
// Stands in for one that can't be read.
struct EmptyShopOffer : IShopOffer {
  EmptyShopOffer() { DisplayOrder = -1; }
};
