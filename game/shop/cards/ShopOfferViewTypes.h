#pragma once

#include <cstdint>

namespace Shop::Constants {

// The kinds of rows in the shop's list.
enum class ShopOfferViewTypes : std::uint32_t {
  SpaceBetweenOffer = 0,
  CategoryBegin = 1,
  CategoryEnd = 2,
  BigOffer = 3,
  Aircraft = 4,
  AircraftGift = 8,
  AircraftGiftCollected = 9,
  Gift = 10,
  GiftCollected = 11,
  Pack = 12,
  SingleContent = 13,
  Swap = 14,
  WorkshopBig = 15,
  WorkshopSmall = 16,
  Skeleton = 17,
  CategoryInside = 18,
  BigSkeleton = 20,
  SpaceBetweenCategories = 21,
};

}  // namespace Shop::Constants
