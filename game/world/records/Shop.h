/*
 * Holds the shop's catalogue as plain records in which numbers start at 0 and flags at false. Two
 * messages bring it: OffersRaw is a flat list of offers, CategoriesRaw a tree of categories and
 * subcategories. An offer carries categoryId and subCategoryId instead of sitting inside a
 * category, so placing offers on the shop's pages takes both messages.
 */
#pragma once

#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// The shop: what is for sale, for real money or for that of the game.
namespace APIJSON::Shop {

struct StateRaw {
  int priority = 0;
  std::string type;
  std::string picturePath;
  std::string value;

  FIELDS_DECLARED(StateRaw)
};

struct PromoRaw {
  std::string picture;
  int value = 0;
  bool isBasedOnValue = false;
  // A promotion has no currency of its own, so this amount has to be read with the
  // purchaseCurrency of the offer that holds it.
  int purchaseCost = 0;

  FIELDS_DECLARED(PromoRaw)
};

struct BeforePromo {
  std::string labelLong;
  int amount = 0;

  FIELDS_DECLARED(BeforePromo)
};

struct SkinPicturePath {
  std::string medium;
  std::string big;

  FIELDS_DECLARED(SkinPicturePath)
};

struct SkinRaw {
  int id = 0;
  std::string label;
  int type = 0;
  SkinPicturePath picturePath;

  FIELDS_DECLARED(SkinRaw)
};

struct ContentRaw {
  int amount = 0;
  std::string labelShort;
  std::string labelLong;
  int displayOrder = 0;
  std::string effectType;
  std::string picturePath;
  std::string size;
  std::string tooltip;
  int aircraftModelId = 0;  // 0: it is no aircraft
  std::string aircraftWheelsPath;
  Nested<BeforePromo> beforePromo;
  Nested<SkinRaw> skin;
  bool isAdditionalPromoContent = false;

  FIELDS_DECLARED(ContentRaw)
};

struct OfferRaw {
  int id = 0;
  int legacyId = 0;
  int displayOrder = 0;
  std::string legacyOfferType;
  bool isNewSpecialOffer = false;
  int categoryId = 0;
  int subCategoryId = 0;
  GLOBAL::DateTime startDate;
  GLOBAL::DateTime endDate;
  bool withFx = false;
  int remaining = 0;  // times that it can still be bought
  std::string sku;    // of the platform's store
  // The underscore keeps the name clear of the C++ keyword template, which can't name a member.
  std::string template_;
  // It means nothing without purchaseCurrency: 500 with "tc" and 500 with "cvc" are different
  // prices.
  int purchaseCost = 0;
  std::string purchaseCurrency;  // "tc", "cvc", "free", "advertisment", "realMoney"
  bool hasBeenCollected = false;
  bool isAvailable = false;
  std::string backgroundImage;
  std::string picturePath;
  std::string title;
  std::string description;
  std::vector<StateRaw> states;
  Nested<PromoRaw> promo;
  std::vector<ContentRaw> content;

  FIELDS_DECLARED(OfferRaw)
};

struct OffersRaw : GLOBAL::BaseMessage {
  std::vector<OfferRaw> offers;

  FIELDS_DECLARED(OffersRaw)
};

struct SubCategoryRaw {
  int id = 0;
  std::string name;
  int displayOrder = 0;
  bool isVisible = false;

  FIELDS_DECLARED(SubCategoryRaw)
};

struct CategoryRaw {
  int id = 0;
  std::string name;
  int displayOrder = 0;
  bool isVisibleInFooter = false;
  // Subcategories come only within their category; their id is what an offer's subCategoryId
  // refers to.
  std::vector<SubCategoryRaw> subCategories;

  FIELDS_DECLARED(CategoryRaw)
};

struct CategoriesRaw : GLOBAL::BaseMessage {
  std::vector<CategoryRaw> categories;

  FIELDS_DECLARED(CategoriesRaw)
};

struct DescriptionRaw {
  int id = 0;
  std::string title;
  std::string description;
  std::string descriptionMini;
  std::string picturePath;
  std::string pictureMiniPath;

  FIELDS_DECLARED(DescriptionRaw)
};

}  // namespace APIJSON::Shop
