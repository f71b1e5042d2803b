/*
 * Gathers one shop visit as a tree: SessionData holds a list of category entries, each entry holds
 * its CategoryData, and that holds the offers with their counts. The counters start at zero. Here
 * startDate is plain text, not the GLOBAL::DateTime that the shop's offers use.
 */
#pragma once

#include <string>
#include <vector>

#include "game/foundation/Engine.h"

// What a player did in the shop during one visit.
namespace ShopAnalyticsAPI {

struct OfferData {
  int purchased = 0;  // times
  int clicked = 0;
  int id = 0;
  int legacyId = 0;
  std::string legacyType;

  FIELDS_DECLARED(OfferData)
};

struct CategoryData {
  std::vector<OfferData> offers;
  int visits = 0;
  int footerClicked = 0;

  FIELDS_DECLARED(CategoryData)
};

struct DurationPerCategories {
  CategoryData data;
  int displayOrder = 0;
  int duration = 0;  // seconds
  int id = 0;
  std::string type;

  FIELDS_DECLARED(DurationPerCategories)
};

struct Data {
  std::string origin;
  int tooltipsOpened = 0;

  FIELDS_DECLARED(Data)
};

struct SessionData {
  std::string appVersion;
  bool isNewShop = false;
  std::vector<DurationPerCategories> durationPerCategories;
  ShopAnalyticsAPI::Data data;
  std::string startDate;

  FIELDS_DECLARED(SessionData)
};

}  // namespace ShopAnalyticsAPI
