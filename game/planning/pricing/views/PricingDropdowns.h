/*
 * Ties each dropdown to its enum, its starting choice and its ordered items, and leaves the rest
 * to the base templates.
 */
#pragma once

#include "game/ui/lists/FilterDropdowns.h"

// What narrows and orders the routes of the mass pricing screen.

enum class MassPricingDemandValues { All, Positive, Negative };
enum class MassPricingRouteValues { Editable, NonEditable, Audited, NonAudited, SuperSimulated };
enum class MassPricingSortValues { Alphabetical, PurchaseDate };

class MassPricingDemandFilterDropdown : public FilterDropdown<MassPricingDemandValues> {
  // This value is also in the item list; keep it there, so that the starting choice can be
  // displayed.
  MassPricingDemandValues DefaultValue() const override { return MassPricingDemandValues::All; }
  std::vector<Item> GetOrderedItemList() const override;
};

class MassPricingRouteFilterDropdown : public FilterDropdown<MassPricingRouteValues> {
  MassPricingRouteValues DefaultValue() const override { return MassPricingRouteValues::Editable; }
  std::vector<Item> GetOrderedItemList() const override;
};

class MassPricingSortDropdown : public SortDropdown<MassPricingSortValues> {
  // The flag is the direction: true with Alphabetical is the A to Z item.
  std::pair<MassPricingSortValues, bool> DefaultValue() const override {
    return {MassPricingSortValues::Alphabetical, true};
  }
  std::vector<Item> GetOrderedItemList() const override;
};
