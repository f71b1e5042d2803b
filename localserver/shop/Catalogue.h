#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/world/records/Shop.h"
#include "localserver/accounts/Accounts.h"

// What is for sale: data/shopcategories.csv and data/shopoffers.csv.
namespace Local {

struct ShopContent {
  std::string effect;
  int amount = 0;
  int days = 0;          // of a bonus that lasts
  int before = 0;        // the amount without its promotion; 0: the same
  int livery = 0;        // of an aircraft
  bool isExtra = false;  // only the promotion gives it
  std::string size = "1x1";

  bool IsAircraft() const { return livery != 0; }
  std::string Label() const;  // in words
  std::string ShortLabel() const;
  std::string Picture() const;
};
ShopContent ReadContent(std::string text);  // as the tables write it

struct ShopOffer {
  int id = 0;
  int subCategory = 0;
  std::string kind;  // the client's template
  std::string way;   // by which it is bought: "shop", "workshop" ...
  std::string title;
  std::string description;
  std::string currency;
  int price = 0;
  int promotion = 0;  // per cent: negative lowers the price, positive adds to the contents
  int limit = 0;      // a day; 0: none
  int untilHour = 0;  // of the day, when it is over; 0: never
  std::string state;
  bool hasRays = false;
  std::string picture;
  std::vector<ShopContent> contents;

  bool IsGift() const { return kind == "gift" || kind == "aircraftGift"; }
  bool IsBoughtInShop() const { return way == "shop"; }
  int FinalPrice() const { return promotion < 0 ? price * (100 + promotion) / 100 : price; }
  std::string Name() const { return title.empty() ? contents.front().Label() : title; }
};

// Limits, gifts and offers that end are there anew each day, by the real clock.
struct ShopPurchase : Row {
  int offer = 0;
  Time at = 0;  // real

  FIELDS_DECLARED(ShopPurchase)
};

const std::vector<ShopOffer>& ShopOffers();
// How often the airline may still buy it today, none without a limit. Refuses what isn't for sale to it now.
std::optional<int> LeftToBuy(const State& state, const Airline& airline, const ShopOffer& offer);
bool IsForSale(const State& state, const Airline& airline, const ShopOffer& offer);
Time EndOf(const State& state, const ShopOffer& offer);  // real
bool IsKnownToShop(int category);
std::string PictureOf(const ShopOffer& offer);

}  // namespace Local
